namespace Mrvn;

/// <summary>Escape closes the view that was opened last, but nothing while a question is waiting for an answer.</summary>
public class EscapeKey : Component
{
    sealed class History
    {
        public readonly List<EscapeKey> Views = [];
        public int Count;
    }

    Action m_close;
    Func<bool>? m_isRead;
    bool m_bAside;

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

    public static void Closes(Node view, Action close) => view.Add<EscapeKey>().m_close = close;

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
        Views.Add(this);
        App.Single<History>().Count++;
    }

    protected override void Hidden() => Views.Remove(this);

    protected override void Update()
    {
        if (Views[^1] == this && !CsPanelModal.IsAsking && Input.Take(Key.Escape))
        {
            CsUIData.Instance.PlayButtonSound(); // like its close button
            m_close();
        }
    }
}
