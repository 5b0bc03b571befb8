namespace Mrvn;

/// <summary>
/// A frame with tabs. The game data says which tabs a menu has and which pages stand in them, in up to three places beside each
/// other. Pages are loaded when their tab is chosen for the first time and go with their menu.
/// </summary>
public abstract partial class MenuFrame : Page, IPopupMain
{
    /// <summary>How wide the second of two pages is.</summary>
    const float c_flSecond = 572;

    Node m_trToggleList;
    CsSubMenu m_csSubMenu;
    Routine? m_showing;

    protected CsMainMenu? m_csMainMenu;
    protected Label m_textPopupName;

    protected EnMainMenu MainMenu => (EnMainMenu)(m_csMainMenu?.MenuId ?? 0);

    /// <summary>Where the pages stand: in the frame itself, or in the canvas that is kept for them.</summary>
    Node Places => Node.Find("Places") ?? Scenes.GetNode("Canvas2/MainPopupSubMenu");

    public CsSubMenu GetCurrentSubMenu() => m_csSubMenu;

    protected override void InitializeUI()
    {
        m_trToggleList = Get<Node>("ImageBackGround/ToggleList");
        m_textPopupName = GetLabel("ImageBackGround/TextPopupName");
        Bind(m_textPopupName.Get<Button>("ButtonHelp"), () => Hub.OnEventOpenPopupHelp(MainMenu));
        Bind(Get<Button>("ImageBackGround/ButtonClose"), OnClickClosePopup);
        EscapeKey.Closes(Node, OnClickClosePopup, OwnKey);
    }

    /// <summary>The key that opens a menu also closes it.</summary>
    protected virtual Key OwnKey => App.Input.LastShortcut;

    [Hears("EventCloseAllPopup")]
    public virtual void OnClickClosePopup() => Node.DestroyNow();

    /// <summary>Shows a menu with one of its tabs; 0 is the menu's own choice.</summary>
    public virtual void DisplayMenu(CsMainMenu csMainMenu, EnSubMenu enSubMenu)
    {
        RemovePages();
        m_csMainMenu = csMainMenu;
        m_textPopupName.Text = csMainMenu.Name;
        m_textPopupName.Get<Node>("ButtonHelp").Active = CsPopupHelp.HasHelp(MainMenu);
        foreach (var (nIndex, toggle) in m_trToggleList.Children.Index())
            PrepareTab(toggle.Get<Toggle>(), csMainMenu.SubMenuList.ElementAtOrDefault(nIndex));
        // A tab that isn't open yet would show a page on which nothing can be done: the first open one takes its place.
        var offered = csMainMenu.SubMenuList.FindAll(IsOffered);
        var csSubMenu = enSubMenu == EnSubMenu.Default ? offered.FindLast(tab => tab.IsDefault) : offered.Find(tab => tab.EnSubMenu == enSubMenu);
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

    /// <summary>What the tabs are to the hero now.</summary>
    protected override void Draw()
    {
        foreach (var (nIndex, csSubMenu) in m_csMainMenu!.SubMenuList.Index())
        {
            var (toggle, bLocked) = (Tab(nIndex), IsLocked(csSubMenu));
            toggle.Node.Active = IsOffered(csSubMenu);
            toggle.Interactable = !bLocked;
            toggle.Get<Node>("ImageLock").Active = bLocked;
            toggle.Get<Node>("ImageNotice").Active = !bLocked && Notice.IsMarked(csSubMenu.EnSubMenu);
        }
    }

    protected override void EverySecond() => Redraw();

    Toggle Tab(int nIndex) => m_trToggleList.Get<Toggle>($"Toggle{nIndex}");

    protected virtual bool IsOffered(CsSubMenu csSubMenu) => MenuButtons.IsOffered(csSubMenu);

    protected virtual bool IsLocked(CsSubMenu csSubMenu) => false;

    /// <summary>For pages that lead to another menu and do something there: they go, the frame stays.</summary>
    public void Then<T>(Action<T> act) where T : CsUIView => WhenOpen(act);

    /// <summary>For pages that lead elsewhere: the frame goes, too, unless it shows the place itself. It would only hide it.</summary>
    /// <returns>False if the player stays.</returns>
    public bool Leave(Func<bool> go)
    {
        var csSubMenu = m_csSubMenu;
        if (!go())
            return false;
        if (Exists(this) && m_csSubMenu == csSubMenu)
            OnClickClosePopup();
        return true;
    }

    /// <summary>Goes to a tab if the shown menu has it.</summary>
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

    // The last tab stays until the new one is complete: nothing flickers.
    IEnumerator<Wait> ShowPages(string[] astrPath)
    {
        var places = Places.Children;
        List<CsResRequest<Template>> requests = [];
        foreach (var (i, place) in places.Index())
            if (astrPath.ElementAtOrDefault(i) is { } strPath && CsUIData.HasPage(strPath) && place.Find(NameOf(strPath)) == null)
                requests.Add(UI.LoadAssetAsync<Template>(strPath));
        if (requests.Count > 0)
            yield return Wait.Until(() => requests.TrueForAll(request => request.PollDone()));
        foreach (var (i, place) in places.Index())
            ShowPage(place, astrPath.ElementAtOrDefault(i) ?? "");
        ShareRoom(places[0].Rect, places[1].Rect, places[2].Rect);
    }

    // Beside each other stand a page and a second one, or a narrow one. All three are a list, the chosen thing and what can be done with it.
    protected virtual void ShareRoom(Rect first, Rect second, Rect third)
    {
        var bAll = second.Node.Active && third.Node.Active;
        (first.Grow, first.Width) = bAll ? (0, 290f) : (1, float.NaN);
        (second.Grow, second.Width) = bAll ? (1, float.NaN) : (0, c_flSecond);
        third.Width = bAll ? 310 : 340;
    }

    /// <summary>While the second of two pages has nothing to work on, the list beside it has all the room.</summary>
    public void GiveRoom(Node page, bool bNeedsIt)
    {
        var places = Places.Children;
        if (page.Parent == places[1] && !places[2].Active)
            places[1].Rect.Width = bNeedsIt ? c_flSecond : 0;
    }

    /// <summary>Only a place with a page takes room.</summary>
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

    // At once, so that the next menu does not find them.
    protected void RemovePages()
    {
        Stop(m_showing);
        foreach (var place in Places.Children)
            place.ClearNow();
    }
}
