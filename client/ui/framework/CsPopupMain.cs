namespace Mrvn;

/// <summary>
/// The frame of all tabbed menus. The game data says which tabs a menu has and which pages stand in them; the pages lie
/// beside the frame, in up to three places of another canvas. They are loaded when their tab is chosen for the first
/// time and go with their menu.
/// </summary>
public partial class CsPopupMain : CsUIView, IPopupMain
{
    const int c_nMostPages = 3;

    Node m_trMainPopupSubMenu;
    Node m_trBackground;
    Node m_trToggleList;
    Label m_textPopupName;
    CsMainMenu? m_csMainMenu;
    EnSubMenu m_enSubMenu;
    CsSubMenu m_csSubMenu;

    static CsUIData UI => CsUIData.Instance;
    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    EnMainMenu MainMenu => (EnMainMenu)(m_csMainMenu?.MenuId ?? 0);

    ToggleGroup Tabs => m_trToggleList.Get<ToggleGroup>();

    public CsSubMenu GetCurrentSubMenu() => m_csSubMenu;

    protected override void Created()
    {
        m_trMainPopupSubMenu = Scenes.GetNode("Canvas2/MainPopupSubMenu");
        m_trBackground = Get<Node>("ImageBackGround");
        m_trToggleList = m_trBackground.Get("ToggleList");
        m_textPopupName = m_trBackground.Get<Label>("TextPopupName");
        UI.SetFont(m_textPopupName);
        FindGoods();
        Subscribe();
    }

    protected override void OnFinalize()
    {
        Log.Info("CsPopupMain::::::OnFinalize");
        Unsubscribe();
    }

    protected override void Initialize()
    {
        SetButton(m_textPopupName.Get<Button>("ButtonHelp"), OnClickHelp);
        SetButton(m_textUnOwnDia.Get<Button>("ButtonShop"), OnClickUnownDia);
        SetButton(m_trBackground.Get<Button>("ButtonClose"), OnClickClosePopup);
        MenuGoodsCheck();
        CheckWarehouse();
    }

    static void SetButton(Button button, Action action) => button.Clicked.Set(action, UI.PlayButtonSound);

    public override void OnUpdate(float flTime)
    {
        if (Input.WasHit(Key.Escape) && !CsPanelModal.IsAsking)
            OnClickClosePopup();
        UpdateResources();
        UpdateNotices();
    }

    /// <summary>Shows a menu with one of its tabs; 0 is the menu's own choice.</summary>
    public void DisplayMenu(CsMainMenu csMainMenu, EnSubMenu enSubMenuID)
    {
        m_csMainMenu = csMainMenu;
        m_enSubMenu = enSubMenuID;
        m_textPopupName.Text = csMainMenu.Name;
        m_trToggleList.Active = MainMenu != EnMainMenu.LuckyShop;
        DisplaySubmenuTab();
    }

    /// <summary>Takes the shown menu down, before another one is shown in this frame.</summary>
    public void SubMenuClear()
    {
        Tabs.AllowNone = true;
        for (var i = 0; i < m_csMainMenu!.SubMenuList.Count; i++)
        {
            var toggle = Tab(i);
            toggle.Changed.Clear();
            toggle.On = false;
            toggle.Node.Active = false;
        }
        DestroyPages();
    }

    // At once, so that the next menu does not find them.
    void DestroyPages()
    {
        foreach (var csSubMenu in m_csMainMenu!.SubMenuList)
            foreach (var (container, strPath) in PagesOf(csSubMenu))
                container.Find(NameOf(strPath))?.DestroyNow();
    }

    /// <summary>Closes the frame, or goes back to the menu from which another hero was looked up.</summary>
    public void OnClickClosePopup()
    {
        if (IsMenuRemembered)
        {
            ReturnToRememberedMenu();
            return;
        }
        if (m_csMainMenu != null)
            DestroyPages();
        Hub.OnEventPopupClose();
        Node.Destroy();
    }

    void OnClickHelp() => Hub.OnEventOpenPopupHelp(MainMenu);

    void OnClickUnownDia() => Hub.OnEventOpenPopupCharging(false);

    /// <summary>The pages of a tab with the places they stand in.</summary>
    IEnumerable<(Node Container, string Path)> PagesOf(CsSubMenu csSubMenu)
    {
        for (var i = 0; i < Math.Min(csSubMenu.Layout, c_nMostPages); i++)
            if (!string.IsNullOrEmpty(csSubMenu.Templates[i]))
                yield return (m_trMainPopupSubMenu.Get($"SubMenu{i + 1}"), csSubMenu.Templates[i]);
    }

    static string NameOf(string strPath) => strPath[(strPath.LastIndexOf('/') + 1)..];
}
