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
    Key m_enOwnKey;
    bool m_bCard;

    static List<EscapeKey> Views => App.Single<History>().Views;

    /// <summary>Whether the player has something open in front of the game world.</summary>
    public static bool HasWork => Views.Count > 0;

    /// <summary>The same without small cards, which the player only reads and which nobody needs to wait for.</summary>
    public static bool HasPage => Views.Exists(view => !view.m_bCard);

    /// <summary>How many views have been opened so far. If it changes during a wait, the player has gone on to something else.</summary>
    public static int Opened => App.Single<History>().Count;

    /// <param name="enOwnKey">Another key that also closes the view.</param>
    public static void Closes(Node view, Action close, Key enOwnKey = Key.None)
    {
        var key = view.Add<EscapeKey>();
        (key.m_close, key.m_enOwnKey) = (close, enOwnKey);
    }

    /// <summary>A small card at the edge. It closes when somebody starts to speak.</summary>
    public static void ClosesCard(Node card, Action close)
    {
        Closes(card, close);
        card.Get<EscapeKey>().m_bCard = true;
    }

    protected override void Shown()
    {
        Views.Add(this);
        App.Single<History>().Count++;
    }

    protected override void Hidden() => Views.Remove(this);

    protected override void Update()
    {
        if (Views[^1] == this && !CsPanelModal.IsAsking && (Input.Take(Key.Escape) || !App.Input.IsWriting && Input.Take(m_enOwnKey)))
        {
            CsUIData.Instance.PlayButtonSound(); // like its close button
            m_close();
        }
    }
}
