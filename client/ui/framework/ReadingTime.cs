namespace Mrvn;

/// <summary>
/// Takes away a text that has come up by itself. Until it has been read, only the time counts during which the player can see it, not that
/// behind the black screen between two places or while the main screen is hidden.
/// </summary>
public class ReadingTime : Component
{
    /// <summary>A player needs a second to notice a text, and then this long for each word.</summary>
    const float c_flNotice = 1, c_flWord = .25f;

    float m_flSeen, m_flShown;
    float? m_flNeeded; // known from the first frame on, when the texts have been set
    Action? m_end;

    /// <summary>Whether the player has had the time to read it.</summary>
    public bool IsRead { get; private set; }

    public static float Of(IEnumerable<string> strTexts) =>
        c_flNotice + c_flWord * strTexts.Sum(strText => strText.Split(' ').Count(strWord => strWord.Any(char.IsLetter)));

    /// <param name="end">Without it, the text goes away in another way.</param>
    public static ReadingTime Start(Node text, float flShown = float.MaxValue, Action? end = null)
    {
        var time = text.Find<ReadingTime>() ?? text.Add<ReadingTime>();
        (time.m_flSeen, time.m_flShown, time.m_flNeeded, time.m_end, time.IsRead) = (0, flShown, null, end, false);
        return time;
    }

    /// <summary>Whether a text is in the player's view that he hasn't had the time to read.</summary>
    public static bool IsNeededFor(Node? text) =>
        text != null && text.ActiveInTree && text.Find<ReadingTime>() is { IsRead: false } time && time.IsInView;

    bool IsInView => !CsPanelFade.IsDark && IsVisible(Node);

    static bool IsVisible(Node? node) => node == null || !node.IsUi || node.Rect.Alpha > 0 && IsVisible(node.Parent);

    protected override void Update()
    {
        if (!IsRead && !IsInView)
            return;
        m_flSeen += Time.Delta;
        m_flNeeded ??= Of(Node.FindAll<Label>(hidden: false).Select(label => label.Text));
        IsRead = IsRead || m_flSeen >= m_flNeeded;
        if (m_flSeen >= m_flShown)
            m_end?.Invoke();
    }
}
