namespace Mrvn;

/// <summary>
/// Escape closes the view that was opened last, but nothing while a question is waiting for an answer. Small windows that only tell
/// something are also closed by a press on the empty space beside them.
/// </summary>
public class EscapeKey : Component
{
    /// <summary>The second half of a double click must not close what the first has opened.</summary>
    const float c_flDoubleClick = .5f;

    sealed class History
    {
        public readonly List<EscapeKey> Views = [];
        public int Count;
    }

    Action m_close;
    Func<bool>? m_isRead;
    bool m_bAside;
    Node? m_trWindow;
    float m_flShown;

    static List<EscapeKey> Views => App.Single<History>().Views;

    /// <summary>Whether the player has something open in front of the game world.</summary>
    public static bool HasWork => Views.Count > 0;

    /// <summary>The same without small cards, which the player only reads and which nobody needs to wait for.</summary>
    public static bool HasPage => Views.Exists(view => view.m_isRead?.Invoke() != true);

    /// <summary>Whoever wants to speak to the hero waits until the player has closed his page or answered the open question.</summary>
    public static bool KeepsTalksWaiting => HasPage || CsPanelModal.IsAsking;

    /// <summary>Whether any of it hides the game world. The chat is at the side, and some players keep it open for hours.</summary>
    public static bool HidesRoad => Views.Exists(view => !view.m_bAside);

    /// <summary>Whether a page is open, whose buttons may be anywhere. The chat and small cards keep to their places at the edge.</summary>
    public static bool FillsScreen => Views.Exists(view => !view.m_bAside && view.m_isRead == null);

    /// <summary>The player could close one of the views with its cross now: there is no question or lesson in front of it.</summary>
    public static bool HasCross => Views.Exists(view =>
        view.Node.FindAll<Button>(hidden: false).Exists(button => button.Node.Name == "ButtonClose" && Ui.CanBePressed(button.Node))
    );

    /// <summary>How many views have been opened so far. If it changes during a wait, the player has gone on to something else.</summary>
    public static int Opened => App.Single<History>().Count;

    /// <param name="window">The visible part of a view that closes when the player presses beside it.</param>
    public static void Closes(Node view, Action close, Node? window = null)
    {
        var key = view.Add<EscapeKey>();
        (key.m_close, key.m_trWindow) = (close, window);
    }

    /// <summary>A window that leaves the game world in view.</summary>
    public static void ClosesAside(Node view, Action close)
    {
        Closes(view, close);
        view.Get<EscapeKey>().m_bAside = true;
    }

    /// <summary>A small card at the edge. It closes when somebody starts to speak.</summary>
    /// <param name="isRead">False while the player can take something there, which others wait for as for a page.</param>
    public static void ClosesCard(Node card, Action close, Func<bool> isRead)
    {
        Closes(card, close);
        card.Get<EscapeKey>().m_isRead = isRead;
    }

    protected override void Shown()
    {
        m_flShown = Time.Real;
        Views.Add(this);
        App.Single<History>().Count++;
    }

    protected override void Hidden() => Views.Remove(this);

    protected override void Update()
    {
        if (
            Views[^1] == this
            && !CsPanelModal.IsAsking
            && (Input.Take(Key.Escape) || WasPressedBeside)
        )
        {
            CsUIData.Instance.PlayButtonSound(); // like its close button
            CsTouchInfo.Instance.TouchEnd(); // a press beside the window only closes it, and doesn't also send the hero there
            m_close();
        }
    }

    bool WasPressedBeside =>
        m_trWindow != null
        && Input.WasPressedInVain
        && Time.Real > m_flShown + c_flDoubleClick
        && !IsOnWindow(Input.PressedAt(PointerButton.Left));

    /// <summary>Two cards may be open side by side, to compare things. A press on one of them isn't beside the other.</summary>
    static bool IsOnWindow(Vector2 vtPixel) =>
        Views.Exists(view => view.m_trWindow != null && view.m_trWindow.Rect.Contains(vtPixel) && Ui.CanBePressed(view.m_trWindow));
}
