namespace Mrvn;

/// <summary>
/// A frame with tabs. The game data defines the tabs of each menu and the pages on each tab, up to three side by side. Pages are loaded
/// when their tab is first selected and removed with their menu.
/// </summary>
public abstract partial class MenuFrame : Page, IPopupMain
{
    /// <summary>The width of the second of two pages, and the distance between them.</summary>
    const float c_flSecond = 572, c_flGap = 14;

    Node m_trToggleList;
    CsSubMenu m_csSubMenu;
    Routine? m_showing;

    protected CsMainMenu? m_csMainMenu;
    protected Label m_textPopupName;

    protected EnMainMenu MainMenu => (EnMainMenu)(m_csMainMenu?.MenuId ?? 0);

    /// <summary>The parent of the pages: the frame itself, or the canvas reserved for them.</summary>
    Node Places => Node.Find("Places") ?? Scenes.GetNode("Canvas2/MainPopupSubMenu");

    public CsSubMenu GetCurrentSubMenu() => m_csSubMenu;

    protected override void InitializeUI()
    {
        m_trToggleList = Get<Node>("ImageBackGround/ToggleList");
        m_textPopupName = GetLabel("ImageBackGround/TextPopupName");
        Bind(m_textPopupName.Get<Button>("ButtonHelp"), () => Hub.OnEventOpenPopupHelp(MainMenu));
        Bind(Get<Button>("ImageBackGround/ButtonClose"), OnClickClosePopup);
        EscapeKey.Closes(Node, OnClickClosePopup);
    }

    /// <summary>
    /// For the key of a menu that is hit while another one or a window is open: closes that, so that the key's own can open. The key of the
    /// open menu only closes it.
    /// </summary>
    /// <param name="enSubMenu">The tab to which the key leads; without one, all tabs of the menu are the same to it.</param>
    /// <returns>True if the key's menu should open now.</returns>
    public static bool MakeWay(EnMainMenu enMainMenu, EnSubMenu enSubMenu = EnSubMenu.Default)
    {
        var menus = Scenes.FindAll<Page>().FindAll(page => page is MenuFrame or CsPopupMainMenu or Popup);
        if (!EscapeKey.HasCross)
            return false;
        var bIsThere = menus.OfType<MenuFrame>().Any(menu =>
            menu.MainMenu == enMainMenu && (enSubMenu == EnSubMenu.Default || menu.m_csSubMenu.EnSubMenu == enSubMenu)
        );
        UI.PlayButtonSound();
        CsSceneMainUI.CloseMenus();
        return !bIsThere;
    }

    [Hears("EventCloseAllPopup")]
    public virtual void OnClickClosePopup() => Node.DestroyNow();

    /// <summary>Shows a menu with the given tab; 0 stands for the menu's default tab.</summary>
    public virtual void DisplayMenu(CsMainMenu csMainMenu, EnSubMenu enSubMenu)
    {
        RemovePages();
        m_csMainMenu = csMainMenu;
        m_textPopupName.Text = csMainMenu.Name;
        m_textPopupName.Get<Node>("ButtonHelp").Active = CsPopupHelp.HasHelp(MainMenu);
        foreach (var (nIndex, toggle) in m_trToggleList.Children.Index())
            PrepareTab(toggle.Get<Toggle>(), csMainMenu.SubMenuList.ElementAtOrDefault(nIndex));
        // A locked tab would show a page on which nothing can be done, so open the first available one instead.
        var offered = csMainMenu.SubMenuList.FindAll(IsOffered);
        var csSubMenu =
            enSubMenu == EnSubMenu.Default ? offered.FindLast(tab => tab.IsDefault) : offered.Find(tab => tab.EnSubMenu == enSubMenu);
        if (csSubMenu == null)
            UI.PlayUISound(EnUISoundType.ToggleGroup);
        SetSubMenuTap((csSubMenu ?? offered.FirstOrDefault() ?? csMainMenu.SubMenuList[0]).EnSubMenu);
    }

    void PrepareTab(Toggle toggle, CsSubMenu? csSubMenu)
    {
        toggle.Node.Active = csSubMenu != null;
        if (csSubMenu == null)
            return;
        GetLabel(toggle.Node, "Label").Text = csSubMenu.Name;
        toggle.Changed.Set(bOn =>
        {
            if (!bOn)
                return;
            SetSubMenuTap(csSubMenu.EnSubMenu);
            UI.PlayUISound(EnUISoundType.ToggleGroup);
        });
    }

    /// <summary>Updates the tabs to what the hero has unlocked.</summary>
    protected override void Draw()
    {
        foreach (var (nIndex, csSubMenu) in m_csMainMenu!.SubMenuList.Index())
        {
            var (toggle, strWhyLocked) = (Tab(nIndex), WhyLocked(csSubMenu));
            var bLocked = strWhyLocked != null;
            toggle.Node.Active = IsOffered(csSubMenu);
            toggle.Interactable = !bLocked;
            toggle.Get<Node>("ImageLock").Active = bLocked;
            Tip.On(toggle.Node).Text = strWhyLocked ?? "";
            toggle.Get<Node>("ImageNotice").Active = !bLocked && Notice.IsMarked(csSubMenu.EnSubMenu);
        }
    }

    protected override void EverySecond() => Redraw();

    Toggle Tab(int nIndex) => m_trToggleList.Get<Toggle>($"Toggle{nIndex}");

    protected virtual bool IsOffered(CsSubMenu csSubMenu) => MenuButtons.IsOffered(csSubMenu);

    /// <summary>Null if the tab can be opened. The reason appears beside a mouse that rests on the tab.</summary>
    protected virtual string? WhyLocked(CsSubMenu csSubMenu) => null;

    /// <summary>For pages that open another menu and do something there: the page itself is removed, the frame remains.</summary>
    public void Then<T>(Action<T> act) where T : CsUIView => WhenOpen(act);

    /// <summary>
    /// For pages that lead somewhere else: also closes this frame, which would hide the destination, unless the frame itself shows it.
    /// </summary>
    /// <returns>False if the player stays here.</returns>
    public bool Leave(Func<bool> go)
    {
        var csSubMenu = m_csSubMenu;
        if (!go())
            return false;
        if (Exists(this) && m_csSubMenu == csSubMenu)
            OnClickClosePopup();
        return true;
    }

    /// <summary>Switches to a tab if the current menu has it.</summary>
    public void SetSubMenuTap(EnSubMenu enSubMenu)
    {
        if (m_csMainMenu!.GetSubMenu((int)enSubMenu) is not { } csSubMenu)
            return;
        m_csSubMenu = csSubMenu;
        foreach (var (nIndex, tab) in m_csMainMenu.SubMenuList.Index())
            Tab(nIndex).SetSilently(tab == csSubMenu);
        Redraw();
        Stop(m_showing);
        m_showing = Run(ShowPages(MenuButtons.PagesOf(csSubMenu)));
    }

    // The old tab's pages go at once; the new ones come together, as soon as all are loaded.
    IEnumerator<Wait> ShowPages(string[] astrPath)
    {
        var places = Places.Children;
        List<CsResRequest<Template>> requests = [];
        foreach (var (i, place) in places.Index())
        {
            var strPath = astrPath.ElementAtOrDefault(i) ?? "";
            foreach (var page in place.Children.Where(page => page.Name != NameOf(strPath)))
                page.Active = false;
            if (CsUIData.HasPage(strPath) && place.Find(NameOf(strPath)) == null)
                requests.Add(UI.LoadAssetAsync<Template>(strPath));
        }
        if (requests.Count > 0)
            yield return Wait.Until(() => requests.TrueForAll(request => request.PollDone()));
        foreach (var (i, place) in places.Index())
            ShowPage(place, astrPath.ElementAtOrDefault(i) ?? "");
        ShareRoom(places[0].Rect, places[1].Rect, places[2].Rect);
    }

    // Two pages: one takes the free space, the other has a fixed width (a second page is wider than a third). Three pages are a list, the
    // selected thing, and what can be done with it.
    protected virtual void ShareRoom(Rect first, Rect second, Rect third)
    {
        var bAll = second.Node.Active && third.Node.Active;
        (first.Grow, first.Width) = bAll ? (0, 290f) : (1, float.NaN);
        (second.Grow, second.Width) = bAll ? (1, float.NaN) : (0, c_flSecond);
        third.Width = bAll ? 310 : 340;
    }

    /// <summary>While the second of two pages has nothing to work on, the list beside it gets the whole width.</summary>
    public void GiveRoom(Node page, bool bNeedsIt)
    {
        var places = Places.Children;
        if (page.Parent == places[1] && !places[2].Active)
            places[1].Rect.Width = bNeedsIt ? c_flSecond : -c_flGap;
    }

    /// <summary>Places without a page take up no space.</summary>
    void ShowPage(Node place, string strPath)
    {
        place.Active = CsUIData.HasPage(strPath);
        if (place.Active && place.Find(NameOf(strPath)) == null)
            CreatePage(place, strPath);
        foreach (var other in place.Children)
            other.Active = other.Name == NameOf(strPath);
        var page = place.Active ? place.Get(NameOf(strPath)).Find<CsPopupSub>() : null;
        if (page != null)
            page.PopupMain = this;
    }

    void CreatePage(Node place, string strPath)
    {
        UI.LoadAsset<Template>(strPath)!.Create(place, NameOf(strPath));
    }

    static string NameOf(string strPath) => Path.GetFileName(strPath);

    // Removes the pages immediately, so that the next menu doesn't find them.
    protected void RemovePages()
    {
        Stop(m_showing);
        foreach (var place in Places.Children)
            place.ClearNow();
    }
}
