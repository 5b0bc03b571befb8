using Mrvn.Boot;
using Mrvn.Net;

namespace Mrvn;

// The connection is lost, or somebody else plays with this account.
public partial class CsSceneMainUI
{
    void OnEventDisconnected()
    {
        State.IsHeroAway = true;
        Hub.OnEventCloseAllPopup();
        m_csPanelModal.CloseCommonModal();      // whatever it has asked
        Hub.OnEventConfirm(Text("PUBLIC_ERROR_00002"), Text("PUBLIC_BTN_YES"), ConnectGameServerServer, Text("PUBLIC_BTN_NO"), OnCancelConnect, true);
        m_csPanelModal.MustBeAnswered();
    }

    void ConnectGameServerServer() => CsMrvnSession.Instance.Init(Configuration.GameServerSelected!.ServerAddress, "ProxyServer", 8192, 400);

    // Account, then hero: the answer raises the hero's login.
    void OnEventConnected() => CsCommandEventManager.Instance.SendLogin();

    /// <summary>The screen is still that of the hero before; what it was asked then is over.</summary>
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
