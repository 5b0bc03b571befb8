using Mrvn.Boot;
using Mrvn.Net;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn;

// Handles a lost connection, or a login with the same account elsewhere.
public partial class CsSceneMainUI
{
    /// <summary>Seconds to wait for the check of the game data's version before the hero logs in again without it.</summary>
    const float c_flPatience = 5;

    int m_nConnections;

    internal static bool IsHeroAway => State.IsHeroAway;

    void OnEventDisconnected()
    {
        State.IsHeroAway = true;
        CloseMenus();
        AskQuestions(); // other players' questions would cover ours, and can't be answered
        m_csPanelModal.CloseCommonModal(); // closes whatever question was open
        if (CsMrvnSession.Instance.IsOtherVersion)
            HangUp(Text("INTRO_OTHER_VERSION"));
        else
            AskToReconnect();
    }

    void AskToReconnect()
    {
        Hub.OnEventConfirm(
            Text("PUBLIC_ERROR_00002"),
            Text("PUBLIC_BTN_YES"),
            ConnectGameServerServer,
            Text("PUBLIC_BTN_NO"),
            OnCancelConnect,
            true
        );
        m_csPanelModal.MustBeAnswered();
    }

    void ConnectGameServerServer()
    {
        var session = CsMrvnSession.Instance;
        session.Init(Configuration.GameServerSelected!.ServerAddress, "ProxyServer", 8192, 400);
        // An invalid address fails without raising an event.
        if (!session.HasPeer)
            OnEventDisconnected();
    }

    /// <summary>
    /// A restarted server may have different game data, such as the times of a war, so this is checked first. Its records take their names
    /// from the texts, so both are renewed. Then the account and the hero log in; the response raises the hero's login event.
    /// </summary>
    void OnEventConnected()
    {
        var nConnection = ++m_nConnections;
        CsCommandEventManager.Instance.PrepareLogin();
        Ask(new SystemSettingRequest { timeoutInterval = c_flPatience }, response =>
        {
            var settings = RestVoMapper.ToVo(response);
            if (settings.MetaDataVersion == Configuration.SystemSetting?.MetaDataVersion)
                LogIn();
            else
                Ask(
                    new ClientTextMetaDatasRequest { LanguageId = (int)CsUIData.Instance.Language },
                    texts => Ask(new GameMetaDatasRequest(), data => Renew(settings, texts, data))
                );
        });

        void Ask<T>(RestRequestBase<T> request, Action<T> take)
            where T : IRestMessage, new() => RestService.Instance.Send(request, take, _ => LogIn());

        void Renew(CsSystemSetting settings, RestRawResponse texts, RestRawResponse data)
        {
            try
            {
                CsSceneIntro.TakeTexts(texts, settings.ClientTextVersion);
                CsSceneIntro.TakeGameData(data, settings.MetaDataVersion);
                Configuration.SystemSetting = settings;
            }
            catch (Exception e)
            {
                Log.Error("[MetaData] ParseGameMetaData failed: " + e);
            }
            LogIn();
        }

        // Skipped if the connection has been lost again.
        void LogIn()
        {
            if (this != null && nConnection == m_nConnections && CsMrvnSession.Instance.IsConnected)
                CsCommandEventManager.Instance.SendLogin();
        }
    }

    /// <summary>The screen still shows the state before the connection was lost; its open questions are outdated.</summary>
    void OnEventHeroLogin()
    {
        State.IsHeroAway = false;
        CsAccomplishmentManager.Instance.CheckAccomplishmentComplete();
        AskQuestions();
        LoadInGameScene();
    }

    void OnCancelConnect() => ReturnToIntro(EnIntroShortCutType.LogOut, "断线取消");

    void OnEventAccountLoginDuplicated() => HangUp(Text("PUBLIC_DUALCONNECT"));
    void OnEventLoginRefused(string strMessage) => HangUp(strMessage);

    /// <summary>
    /// The server has ended the session. Disconnect first: if the server closed the connection, the offer to reconnect would replace the
    /// reason.
    /// </summary>
    void HangUp(string strReason)
    {
        CsMrvnSession.Instance.Disconnect();
        m_csPanelModal.Choice(strReason, OnCancelConnect, Text("PUBLIC_BTN_YES"));
        m_csPanelModal.MustBeAnswered();
    }

    /// <summary>The server currently has no place for this hero. The account is fine, so the player can choose another hero.</summary>
    void OnEventEnterRefused(string strMessage)
    {
        m_csPanelModal.Choice(strMessage, () => ReturnToIntro(EnIntroShortCutType.CharacterSelect, "切换角色"), Text("PUBLIC_BTN_YES"));
        m_csPanelModal.MustBeAnswered();
    }

    /// <summary>
    /// Returns to the hero or account selection. Disconnects first; otherwise the intro would mistake the end of this connection for its
    /// own.
    /// </summary>
    public static void ReturnToIntro(EnIntroShortCutType enShortCut, string strReason)
    {
        CsMrvnSession.Instance.Disconnect();
        CsUIData.Instance.IntroShortCutType = enShortCut;
        CsIngameData.ClearRuntimeAssets(true, strReason);
        CsRes.LoadScene("Init");
    }
}
