/*
 * Fills the title page and binds its buttons to methods of m_intro. FindParts must have run before
 * Show, which arranges the page for one of two states, before or after a login, and has to be
 * called again when that changes. The server button serves both states: it opens the login first
 * and the server list later. ShowRecentHero and SetServerName can also update their own part
 * without touching the rest.
 */
namespace Mrvn;

/// <summary>The title page, shown above the animated landscape.</summary>
public class CsPanelLobby : CsIntroView
{
    /// <summary>
    /// These are the names of nodes in the layout. FindParts looks the parts up by them, so a node
    /// and its constant must be renamed together.
    /// </summary>
    const string KeyText = "Text";
    const string KeyTextVersion = "TextVersion";
    const string KeyTextWarning = "TextWarning";
    const string KeyImageGuard = "ImageGuard";
    const string KeyAfterLogin = "AfterLogin";
    const string KeyButtonLoginServer = "ButtonLoginServer";
    const string KeyTextLoginServer = "TextLoginServer";
    const string KeyTextTouch = "TextTouch";
    const string KeyButtonLogin = "ButtonLogin";
    const string KeyButtonNotice = "ButtonNotice";
    const string KeyButtonSetting = "ButtonSetting";
    const string KeyButtonTouch = "ButtonTouch";
    const string KeyRecentHero = "RecentHero";
    const string KeyTextRecentHero = "TextRecentHero";
    const string KeyButtonRecentHero = "ButtonRecentHero";

    CanvasGroup m_canvasGroup;
    Label m_textLanguage;
    Label m_textVersion;
    Label m_textWarning;
    /// <summary>
    /// Active only while Show rearranges the page.
    /// </summary>
    Node m_goImageGuard;
    Node m_goAfterLogin;
    Button m_buttonLoginServer;
    Label m_textButtonLoginServer;
    Label m_textTouch;
    Button m_buttonLogin;
    Button m_buttonNotice;
    Button m_buttonSetting;
    Button m_buttonTouch;
    Node m_goRecentHero;
    Label m_textRecentHero;
    Button m_buttonRecentHero;

    protected override void FindParts()
    {
        // Show sets the opacity through this group, so one is added if the layout has none.
        m_canvasGroup = Find<CanvasGroup>() ?? Node.Add<CanvasGroup>();
        (m_textLanguage, m_textVersion, m_textWarning) = (Part<Label>(KeyText), Part<Label>(KeyTextVersion), Part<Label>(KeyTextWarning));
        (m_goImageGuard, m_goAfterLogin) = (Part(KeyImageGuard), Part(KeyAfterLogin));
        (m_buttonLoginServer, m_textButtonLoginServer) = (Part<Button>(KeyButtonLoginServer), Part<Label>(KeyTextLoginServer));
        (m_buttonTouch, m_textTouch) = (Part<Button>(KeyButtonTouch), Part<Label>(KeyTextTouch));
        (m_buttonLogin, m_buttonNotice, m_buttonSetting) = (
            Part<Button>(KeyButtonLogin),
            Part<Button>(KeyButtonNotice),
            Part<Button>(KeyButtonSetting)
        );
        (m_goRecentHero, m_textRecentHero) = (Part(KeyRecentHero), Part<Label>(KeyTextRecentHero));
        m_buttonRecentHero = Part<Button>(KeyButtonRecentHero);
        // These labels get their text later, in Show and ShowRecentHero, so only the font is set
        // here.
        foreach (var label in (ReadOnlySpan<Label>)[m_textVersion, m_textWarning, m_textButtonLoginServer, m_textRecentHero])
            UI.SetFont(label);
        Write(m_textLanguage, UI.DeviceLanguage.ToString());
    }

    /// <summary>Before a login there is only one button; afterwards, the server's name and everything needed to enter the game.</summary>
    public void Show(bool bLogin, string? strServerName)
    {
        // The guard is turned off again in the last line, so code added in between must not return
        // early, or the guard stays on.
        m_goImageGuard.Active = true;
        m_textVersion.Text = Text("A01_TXT_01002", CsConfiguration.Instance.ClientVersion);
        m_textWarning.Text = Text("A01_TXT_00044");
        m_canvasGroup.Alpha = 1;
        // The name is resolved anew at each call, because the recent hero depends on the login.
        ShowRecentHero(m_intro.ResolveRecentHeroName(bLogin));
        m_goAfterLogin.Active = bLogin;
        if (bLogin)
            BindAfterLogin();
        // After a login the button carries the server's name, or an empty text if there is none;
        // before it, a caption from the text table.
        SetServerName(bLogin ? strServerName ?? "" : Text("A01_BTN_00003"));
        BindButton(m_buttonLoginServer, bLogin ? m_intro.OpenPopupSelectServer : m_intro.OnClickOpenPopupLogin);
        if (m_buttonLoginServer.Find<Shortcut>() is { } shortcut) // only some layouts have one
            shortcut.Enabled = !bLogin; // then the key enters the game
        m_goImageGuard.Active = false;
    }

    /// <summary>The hero played last on the selected server. Without a login there is no name to show.</summary>
    internal void ShowRecentHero(string? strName)
    {
        // A null or blank name hides the whole node. The old text and binding then remain, but are
        // replaced before the node's next use with a name.
        m_goRecentHero.Active = !string.IsNullOrWhiteSpace(strName);
        if (!m_goRecentHero.Active)
            return;
        m_textRecentHero.Text = strName!;
        BindButton(m_buttonRecentHero, m_intro.OnClickSelectCharacter);
    }

    /// <summary>
    /// Show calls this only with a login; without one the AfterLogin node is hidden instead.
    /// </summary>
    void BindAfterLogin()
    {
        BindButton(m_buttonLogin, m_intro.OnClickOpenPopupLogin);
        BindButton(m_buttonNotice, m_intro.OnClickOpenPopupNotice);
        BindButton(m_buttonSetting, null);
        BindButton(m_buttonTouch, m_intro.OnClickScreen);
        SetText(m_textTouch, "A01_TXT_00001");
    }

    /// <summary>
    /// Changes the caption alone, without binding the button again. The next call of Show
    /// overwrites it.
    /// </summary>
    public void SetServerName(string strServerName) => m_textButtonLoginServer.Text = strServerName;
}
