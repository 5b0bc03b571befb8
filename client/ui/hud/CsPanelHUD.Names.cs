namespace Mrvn;

// Where the names of people overlap, only the nearest one can be read, so only that one is shown. The hero's own name makes way for theirs.
public partial class CsPanelHUD
{
    /// <summary>Duration of the fade in seconds.</summary>
    const float c_flNameFade = 0.25f;

    /// <summary>Anything closer than this counts as behind the camera.</summary>
    const float c_flBehind = 0.1f;

    static readonly string[] s_astrOwnName = ["Title", "WorldClass", "TextGuild", "Name"];

    readonly List<Node> m_listPerson = [];
    readonly List<Area> m_listRead = [];

    public override void OnUpdate(float flTime)
    {
        if (m_bBagChanged)
            QuestMarkQuestAllCheck();
        m_listPerson.Clear();
        foreach (var plate in m_trNpc.Children)
            if (plate.Active && plate.Rect.Depth > c_flBehind)
                m_listPerson.Add(plate);
        m_listPerson.Sort(static (a, b) => a.Rect.Depth.CompareTo(b.Rect.Depth));
        m_listRead.Clear();
        var flStep = c_flNameFade <= flTime ? 1 : flTime / c_flNameFade;
        foreach (var plate in m_listPerson)
            ShowName(plate, flStep);
        foreach (var plate in m_trMyHero.Children)
            ShowOwnName(plate, flStep);
    }

    void ShowName(Node plate, float flStep)
    {
        var (name, nickname) = (plate.Get("TextName").Rect, plate.Get("TextNickname").Rect);
        var area = AreaOf(name);
        if (nickname.Node.Active && AreaOf(nickname) is var above)
            area = new(
                Math.Min(area.Left, above.Left),
                Math.Min(area.Top, above.Top),
                Math.Max(area.Right, above.Right),
                Math.Max(area.Bottom, above.Bottom)
            );
        var bFree = IsFree(area);
        if (bFree)
            m_listRead.Add(area);
        name.Alpha = nickname.Alpha = Math.Clamp(name.Alpha + (bFree ? flStep : -flStep), 0, 1);
    }

    // Speech bubbles and carried items stay visible.
    void ShowOwnName(Node plate, float flStep)
    {
        if (!plate.Active)
            return;
        var bFree = true;
        foreach (var strPart in s_astrOwnName)
            bFree &= plate.Find(strPart) is not { Active: true } part || IsFree(AreaOf(part.Rect));
        foreach (var strPart in s_astrOwnName)
            if (plate.Find(strPart) is { } part)
                part.Rect.Alpha = Math.Clamp(part.Rect.Alpha + (bFree ? flStep : -flStep), 0, 1);
    }

    /// <summary>No name that can be read is there.</summary>
    bool IsFree(Area area)
    {
        foreach (var other in m_listRead)
            if (area.Left < other.Right && area.Right > other.Left && area.Top < other.Bottom && area.Bottom > other.Top)
                return false;
        return true;
    }

    static Area AreaOf(Rect rect)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        rect.Corners(corners);
        var (a, b) = (corners[0], corners[2]);
        return new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
    }
}
