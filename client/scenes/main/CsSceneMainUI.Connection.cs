using Mrvn.Boot;
using Mrvn.Net;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn;

// The connection is lost, or somebody else plays with this account.
public partial class CsSceneMainUI
{
    /// <summary>Seconds after which the hero comes back without knowing whether the game data still hold.</summary>
    const float c_flPatience = 5;

    int m_nConnections;

    /// <summary>The hero was in a dungeon, and wakes on the road.</summary>
    bool m_bLostInDungeon;

    void OnEventDisconnected()
    {
        m_bLostInDungeon |= CsUIData.Instance.DungeonInNow != EnDungeon.None;
        State.IsHeroAway = true;
        Hub.OnEventCloseAllPopup();
        m_csPanelModal.CloseCommonModal();      // whatever it has asked
        Hub.OnEventConfirm(Text("PUBLIC_ERROR_00002"), Text("PUBLIC_BTN_YES"), ConnectGameServerServer, Text("PUBLIC_BTN_NO"), OnCancelConnect, true);
        m_csPanelModal.MustBeAnswered();
    }

    void ConnectGameServerServer() => CsMrvnSession.Instance.Init(Configuration.GameServerSelected!.ServerAddress, "ProxyServer", 8192, 400);

    /// <summary>A server that was started anew may have other game data, the hours of a war for one: they come first. Then account and hero: the answer raises the hero's login.</summary>
    void OnEventConnected()
    {
        var nConnection = ++m_nConnections;
        Ask(new SystemSettingRequest { timeoutInterval = c_flPatience }, response =>
        {
            var settings = RestVoMapper.ToVo(response);
            if (settings.MetaDataVersion == Configuration.SystemSetting?.MetaDataVersion)
                LogIn();
            else
                Ask(new GameMetaDatasRequest(), data => Renew(settings, data));
        });

        void Ask<T>(RestRequestBase<T> request, Action<T> take) where T : IRestMessage, new() => RestService.Instance.Send(request, take, _ => LogIn());

        void Renew(CsSystemSetting settings, RestRawResponse data)
        {
            try
            {
                CsSceneIntro.TakeGameData(data, settings.MetaDataVersion);
                Configuration.SystemSetting = settings;
            }
            catch (Exception e)
            {
                Log.Error("[MetaData] ParseGameMetaData failed: " + e);
            }
            LogIn();
        }

        // Unless the connection was lost again.
        void LogIn()
        {
            if (this != null && nConnection == m_nConnections && CsMrvnSession.Instance.IsConnected)
                CsCommandEventManager.Instance.SendLogin();
        }
    }

    /// <summary>The screen is still that of the hero before; what it was asked then is over.</summary>
    void OnEventHeroLogin()
    {
        State.IsHeroAway = false;
        CsAccomplishmentManager.Instance.CheckAccomplishmentComplete();
        AskQuestions();
        LoadInGameScene();
    }

    void TellOfLostDungeon()
    {
        if (m_bLostInDungeon && CsUIData.Instance.DungeonInNow == EnDungeon.None)
            Toast("A13_TXT_LOST");
        m_bLostInDungeon = false;
    }

    void OnCancelConnect() => ReturnToIntro(EnIntroShortCutType.LogOut, "断线取消");

    void OnEventAccountLoginDuplicated() => HangUp(Text("PUBLIC_DUALCONNECT"));
    void OnEventLoginRefused(string strMessage) => HangUp(strMessage);

    /// <summary>The server has no more to say. If it were the one to end the connection, the question whether to try again would take the place of the reason.</summary>
    void HangUp(string strReason)
    {
        CsMrvnSession.Instance.Disconnect();
        m_csPanelModal.Choice(strReason, OnCancelConnect, Text("PUBLIC_BTN_YES"));
        m_csPanelModal.MustBeAnswered();
    }

    /// <summary>There is no place for this hero now. The account is fine, so the player may choose another one.</summary>
    void OnEventEnterRefused(string strMessage)
    {
        m_csPanelModal.Choice(strMessage, () => ReturnToIntro(EnIntroShortCutType.CharacterSelect, "切换角色"), Text("PUBLIC_BTN_YES"));
        m_csPanelModal.MustBeAnswered();
    }

    /// <summary>Back to the choice of heroes or accounts. The hero says goodbye first: the intro would take a late end of his connection for its own.</summary>
    public static void ReturnToIntro(EnIntroShortCutType enShortCut, string strReason)
    {
        CsMrvnSession.Instance.Disconnect();
        CsUIData.Instance.IntroShortCutType = enShortCut;
        CsIngameData.ClearRuntimeAssets(true, strReason);
        CsRes.LoadScene("Init");
    }
}
