/*
 * Creates the intro's panels and popups, and switches between the lobby and the other screens.
 * LoadPanelsAsync builds the five panels inactive and in a fixed order, and OpenPopupMainLobby
 * waits for it before it shows the lobby. Panels and popups both pass through OpenViewAsync, which
 * ties a view to this scene; OpenPopupAsync then also sorts the popups. Loading takes time and the
 * scene may end meanwhile, so after an await this is compared with null before the scene's state
 * is touched.
 */
namespace Mrvn;

// The screens: five panels, created once, and popups, created when first needed.
public partial class CsSceneIntro
{
    const string s_LocPanelLobby = "gui/intro/lobby";
    const string s_LocPanelCharacterCreate = "gui/intro/charactercreate";
    const string s_LocPanelCharacterSelect = "gui/intro/characterselect";
    const string s_LocPanelCharacterCustomizing = "gui/intro/charactercustomizing";
    const string s_LocPanelCountrySelect = "gui/intro/countryselect";
    const string s_LocPopupCheck = "gui/intro/popupcheck";
    const string s_LocPopupLogin = "gui/intro/popuplogin";
    const string s_LocPopupLoginAccount = "gui/intro/popuploginaccount";
    const string s_LocPopupServer = "gui/intro/popupserver";
    const string s_LocPopupNotice = "gui/intro/popupnotice";

    // Positions among the canvas's children.
    const int k_SiblingLobby = 4;
    const int k_SiblingCharacterCreate = 5;
    const int k_SiblingCharacterSelect = 6;
    const int k_SiblingCharacterCustomizing = 7;
    const int k_SiblingCountrySelect = 8;

    internal CsPanelLobby? m_csPanelLobby;
    internal CsPanelCharacterCreate? m_csPanelCharacterCreate;
    internal CsPanelCharacterSelect? m_csPanelCharacterSelect;
    internal CsPanelCharacterCustomizing? m_csPanelCharacterCustomizing;
    internal CsPanelCountrySelect? m_csPanelCountrySelect;
    /// <summary>
    /// Set once loading has been tried for all five panels, even if one of them failed. From then
    /// on WaitPanelsReadyAsync returns at once, so its callers still have to check the panels for
    /// null.
    /// </summary>
    bool m_bPanelsReady;

    internal Task WaitPanelsReadyAsync() => m_bPanelsReady ? Task.CompletedTask : LoadPanelsAsync();

    async Task LoadPanelsAsync()
    {
        // Templates can't be loaded before the boot process is ready. After that, the panels load
        // one after the other.
        await CsBoot.WaitReadyAsync();
        s_UILog.I("[Intro] 热更就绪，开始预建 Init 拆分面板");
        m_csPanelLobby = await LoadPanelAsync<CsPanelLobby>(s_LocPanelLobby, k_SiblingLobby);
        m_csPanelCharacterCreate = await LoadPanelAsync<CsPanelCharacterCreate>(s_LocPanelCharacterCreate, k_SiblingCharacterCreate);
        m_csPanelCharacterSelect = await LoadPanelAsync<CsPanelCharacterSelect>(s_LocPanelCharacterSelect, k_SiblingCharacterSelect);
        m_csPanelCharacterCustomizing = await LoadPanelAsync<CsPanelCharacterCustomizing>(
            s_LocPanelCharacterCustomizing,
            k_SiblingCharacterCustomizing
        );
        m_csPanelCountrySelect = await LoadPanelAsync<CsPanelCountrySelect>(s_LocPanelCountrySelect, k_SiblingCountrySelect);
        // If the scene ends during loading, the remaining calls return null quickly and the method
        // leaves here, without reporting an error for a scene that is gone.
        if (this == null)
            return;
        m_bPanelsReady = true;
        if (
            m_csPanelLobby != null
            && m_csPanelCharacterCreate != null
            && m_csPanelCharacterSelect != null
            && m_csPanelCharacterCustomizing != null
            && m_csPanelCountrySelect != null
        )
        {
            s_UILog.I("[Intro] Init 拆分面板就绪（5/5）");
            return;
        }
        s_UILog.E("[Intro] Init 拆分面板预建失败");
        ShowFatal(Text("Init 面板预建失败，请重试"));
    }

    async Task<T?> LoadPanelAsync<T>(string strLocation, int nSibling) where T : CsIntroView
    {
        // Created inactive, so that no panel flashes up before it is opened.
        var panel = await OpenViewAsync<T>(strLocation, m_trCanvas, false);
        if (panel != null)
            panel.Node.Order = nSibling;
        return panel;
    }

    /// <summary>
    /// The scene may have ended while the template was loading. In that case, remove the view so that the next scene doesn't find it.
    /// </summary>
    async Task<T?> OpenViewAsync<T>(string strLocation, Node? trParent, bool bActivate) where T : CsIntroView
    {
        if (this == null)
            return null;
#pragma warning disable RS0030 // the package may still be starting: nothing else can be opened before the main screen
        var view = await CsUIManager.Instance.OpenAsync<T>(strLocation, trParent, bActivate);
#pragma warning restore RS0030
        if (view == null)
            return null;
        // The view belongs to the scene in m_intro. If this scene is gone and the view has no
        // owner, it is destroyed; if it has one, such as a newer scene that already took it over,
        // it stays untouched.
        if (this != null)
            view.m_intro = this;
        else if (view.m_intro == null)
            view.Node.DestroyNow();
        return view;
    }

    /// <summary>Opens a popup above all panels. Logs an error and returns null if that fails.</summary>
    async Task<T?> OpenPopupAsync<T>(string strLocation) where T : CsIntroView
    {
        var popup = await OpenViewAsync<T>(strLocation, m_trPopup, true);
        // The end of the scene isn't a loading error, so nothing is logged for it.
        if (this == null)
            return null;
        if (popup == null)
        {
            s_UILog.E($"[{LabelOf(strLocation)}] 加载失败 loc={strLocation}");
            return null;
        }
        ReorderPopups();
        return popup;
    }

    /// <summary>
    /// The default stands for the notice, the one popup location not listed above it. A new popup
    /// needs its own line, or its errors are logged under the wrong name.
    /// </summary>
    static string LabelOf(string strLocation) => strLocation switch
    {
        s_LocPopupCheck => "PopupCheck",
        s_LocPopupLogin => "PopupLogin",
        s_LocPopupLoginAccount => "PopupLoginAccount",
        s_LocPopupServer => "PopupServer",
        _ => "PopupNotice",
    };

    /// <summary>Popups later in this order are displayed on top.</summary>
    void ReorderPopups()
    {
        // Popups that don't exist take no number, so the positions have no gaps: with just the
        // login and the notice, they get 0 and 1. A new popup type has to be added here to get a
        // defined place.
        var nIndex = 0;
        Place(CsUIManager.Instance.Get<CsPopupCheck>(), ref nIndex);
        Place(CsUIManager.Instance.Get<CsPopupLogin>(), ref nIndex);
        Place(CsUIManager.Instance.Get<CsPopupLoginAccount>(), ref nIndex);
        Place(CsUIManager.Instance.Get<CsPopupServerSelect>(), ref nIndex);
        Place(CsUIManager.Instance.Get<CsPopupNotice>(), ref nIndex);
    }

    static void Place(CsUIView? popup, ref int nIndex)
    {
        if (popup != null)
            popup.Node.Order = nIndex++;
    }

    internal Task<CsPopupCheck?> OpenPopupCheckAsync() => OpenPopupAsync<CsPopupCheck>(s_LocPopupCheck);

    /// <summary>
    /// The name input and the deletion check use the same popup type, so ShowInput sets the texts
    /// and handlers again each time.
    /// </summary>
    async Task OpenPopupCreateNameAsync()
    {
        var popup = await OpenPopupCheckAsync();
        if (popup != null)
            popup.ShowInput("A01_TXT_00013", "A01_TXT_00014", 8, OnClickCheckCharacterName, null);
    }

    async Task OpenPopupCharacterDeleteCheckAsync()
    {
        var popup = await OpenPopupCheckAsync();
        if (popup != null)
            popup.ShowInput("A01_TXT_00010", "A01_TXT_00011", 0, OnClickCharacterDeleteCheck, OnClickCancleCharacterDelete);
    }

    /// <summary>Hides all screens, but not fades, popups and messages.</summary>
    internal void CloseAll()
    {
        // Works by name: a new child of the canvas that should survive a change of screen has to
        // be added to this list.
        foreach (var child in m_trCanvas!.Children)
            if (child.Name is not ("ImageFade" or "Popup" or "PanelToast" or "PanelModal"))
                child.Active = false;
        Init3DCharacter();
    }

    /// <summary>
    /// The way back to the lobby after a lost or refused connection. The player stays logged in,
    /// hence true.
    /// </summary>
    internal void OnClickServerContact()
    {
        CloseAll();
        ClosePopupCheck();
        OpenPopupMainLobby(true);
    }

    internal void OpenPopupMainLobby(bool bLogin)
    {
        // Runs before the first wait, so the old connection and its pending command are already
        // gone while the panels are loading.
        LeaveSession();
        OpenPopupMainLobbyAsync(bLogin).Forget();
    }

    async Task OpenPopupMainLobbyAsync(bool bLogin)
    {
        await WaitPanelsReadyAsync();
        if (this == null)
            return;
        PlayBGM(EnSoundTypeIntro.Main);
        Show(m_trLightList, false);
        Show(m_trLoading, false);
        if (Scenes.Find(LobbySceneName) is { } scene)
            Scenes.Active = scene;
        Quality.ShadowDistance = 150;
        // Makes the lobby usable again: server selection, entering and news are blocked as long as
        // this is set.
        m_bIsTouched = false;
        // Has to be visible before the video starts, because PlayLobbyVideoAsync doesn't play on
        // an inactive node.
        Show(m_trIntroRobby, true);
        StartLobbyVideo();
        Show(m_trCanvas!.Find("ResourcesLoad"), false);
        m_csPanelLobby = CsUIManager.Instance.Open<CsPanelLobby>();
        // ResolveRecentServerName also selects the server, so after a login this call decides
        // where the next click on the screen connects to.
        if (m_csPanelLobby != null)
            m_csPanelLobby.Show(bLogin, ResolveRecentServerName(bLogin));
        StartFadeIn();
        // Announcements come up unasked only when the intro started with the logo, not when it was
        // entered by one of the shortcuts.
        if (CsUIData.Instance.IntroShortCutType == EnIntroShortCutType.Logo)
            SendAnnouncementList();
        CompleteBootStep();
    }

    void ClosePopupMainLobby()
    {
        // The notice is a popup outside the panel, so it would stay open if just the lobby were
        // closed.
        OnClickClosePopupNotice();
        CsUIManager.Instance.Close<CsPanelLobby>();
        StopLobbyVideo();
        Show(m_trIntroRobby, false);
    }

    static void Show(Node? node, bool bShow)
    {
        if (node != null)
            node.Active = bShow;
    }

    /// <summary>
    /// Additional scenes may bring their own input system, of which only one should remain. Ours belongs to the app itself.
    /// </summary>
    internal static void KeepSingleEventSystem() { }
}
