namespace Mrvn;

/// <summary>A frame with tabs that pages are shown in.</summary>
public interface IPopupMain
{
    /// <summary>What the frame shows now.</summary>
    CsSubMenu GetCurrentSubMenu();
}

/// <summary>Base of the pages inside such a frame.</summary>
public abstract class CsPopupSub : Page
{
    protected IPopupMain m_iPopupMain;

    /// <summary>Set whenever a tab shows the page: it may stand in several, and look different in each.</summary>
    public IPopupMain PopupMain
    {
        set
        {
            m_iPopupMain = value;
            TabShown();
            Redraw();
        }
    }

    /// <summary>A tab shows the page: what the player did on another one is over.</summary>
    protected virtual void TabShown() { }

    /// <summary>The tab that the page is shown in. Several tabs may share a page.</summary>
    protected EnSubMenu Tab => m_iPopupMain.GetCurrentSubMenu().EnSubMenu;

    /// <summary>A page without anything to work on is empty until there is something. Says whether it is shown.</summary>
    protected bool ShowWork(bool bShow)
    {
        var group = Node.Find<CanvasGroup>() ?? Node.Add<CanvasGroup>();
        (group.Alpha, group.Interactable, group.TakesInput) = (bShow ? 1 : 0, bShow, bShow);
        if (m_iPopupMain is MenuFrame frame)
            frame.GiveRoom(Node, bShow);
        return bShow;
    }

    /// <summary>A window of this page: its cross and Escape close it.</summary>
    protected Node InitializeWindow(string strWindow)
    {
        var window = Get<Node>(strWindow);
        EscapeKey.Closes(window, () => window.Active = false);
        if (window.Find<Button>("ImageBackground/ButtonClose") is { } close)
            Bind(close, () => window.Active = false);
        return window;
    }

    /// <summary>The piece that is worked on. A press tells more about it.</summary>
    protected void DisplayGear(Node slot, CsHeroMainGear gear)
    {
        UI.DisplayItemSlot(slot, gear);
        Bind(slot.Get<Button>(), () => CsPopupItemInfo.Show(this, gear));
    }

    protected void DisplayGear(Node slot, CsHeroSubGear gear)
    {
        UI.DisplayItemSlot(slot, gear);
        Bind(slot.Get<Button>(), () => CsPopupItemInfo.Show(this, gear));
    }

    /// <summary>Plays an effect from its beginning, or ends it.</summary>
    protected static void Play(Node burst, bool bPlay = true)
    {
        burst.Active = false;
        burst.Active = bPlay;
    }
}
