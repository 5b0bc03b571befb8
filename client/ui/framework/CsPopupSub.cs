namespace Mrvn;

/// <summary>A frame with tabs that shows pages.</summary>
public interface IPopupMain
{
    /// <summary>The tab that is currently shown.</summary>
    CsSubMenu GetCurrentSubMenu();
}

/// <summary>Base class of the pages inside such a frame.</summary>
public abstract class CsPopupSub : Page
{
    readonly HashSet<Node> m_setPlayed = [];
    object? m_shown;
    bool m_bHasWork = true;

    protected IPopupMain m_iPopupMain;

    /// <summary>Set each time a tab shows the page: a page may belong to several tabs and look different in each.</summary>
    public IPopupMain PopupMain
    {
        set
        {
            m_iPopupMain = value;
            TabShown();
            Redraw();
        }
    }

    /// <summary>Called when a tab shows the page. Reset anything the player had started on another tab.</summary>
    protected virtual void TabShown() { }

    /// <summary>The tab in which the page is shown. Several tabs may share a page.</summary>
    protected EnSubMenu Tab => m_iPopupMain.GetCurrentSubMenu().EnSubMenu;

    /// <summary>Hides the content of a page while there is nothing to work on. Returns <c>bShow</c>.</summary>
    protected bool ShowWork(bool bShow)
    {
        if (m_bHasWork != bShow) // otherwise, a redraw would uncover the page behind an item's details
        {
            var group = Node.Find<CanvasGroup>() ?? Node.Add<CanvasGroup>();
            (group.Alpha, group.Interactable, group.TakesInput) = (bShow ? 1 : 0, bShow, bShow);
            m_bHasWork = bShow;
        }
        if (m_iPopupMain is MenuFrame frame)
            frame.GiveRoom(Node, bShow);
        return bShow;
    }

    /// <summary>Scrolls the texts and lists of the page's details back to the start if they now show something else.</summary>
    protected void StartAnew(Node details, object shown)
    {
        if (!shown.Equals(m_shown))
            foreach (var view in details.FindAll<ScrollView>())
                view.ToStart();
        m_shown = shown;
    }

    /// <summary>Sets up a window inside this page, closed by its close button or Escape.</summary>
    protected Node InitializeWindow(string strWindow)
    {
        var window = Get<Node>(strWindow);
        EscapeKey.Closes(window, () => window.Active = false);
        if (window.Find<Button>("ImageBackground/ButtonClose") is { } close)
            Bind(close, () => window.Active = false);
        return window;
    }

    /// <summary>
    /// The same for a window that asks something. It also closes when the button that opened it is disabled or changes its meaning.
    /// </summary>
    protected Node InitializeQuestion(string strWindow)
    {
        var window = InitializeWindow(strWindow);
        window.Add<AskerWindow>();
        return window;
    }

    /// <summary>Restarts an effect, or stops it.</summary>
    protected void Play(Node burst, bool bPlay = true)
    {
        burst.Active = false;
        burst.Active = bPlay;
        m_setPlayed.Add(burst);
    }

    /// <summary>
    /// Call this when the page shows something else: effects play whenever they appear, so earlier ones would be repeated.
    /// </summary>
    protected void ForgetEffects()
    {
        foreach (var burst in m_setPlayed)
            burst.Active = false;
        m_setPlayed.Clear();
    }

    protected override void Shown()
    {
        base.Shown();
        ForgetEffects();
    }
}
