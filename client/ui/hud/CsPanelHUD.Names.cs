namespace Mrvn;

// Where NPC names overlap, only the nearest one is shown, and none below a banner. The hero's own name fades out when it covers such a name
// or the enemy he is targeting.
public partial class CsPanelHUD
{
    /// <summary>Duration of the fade in seconds.</summary>
    const float c_flNameFade = 0.25f;

    /// <summary>Anything closer than this counts as behind the camera.</summary>
    const float c_flBehind = 0.1f;

    /// <summary>The area around an enemy to keep free, in metres: on each side, and above his head for his name.</summary>
    const float c_flBeside = 0.9f, c_flAbove = 0.8f;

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
        if (CsPanelToast.Banner is var banner && banner != null)
            m_listRead.Add(AreaOf(banner.Rect));
        var flStep = c_flNameFade <= flTime ? 1 : flTime / c_flNameFade;
        // Quest marks stay visible above each other's names.
        foreach (var plate in m_listPerson)
            Fade(plate.Get("QuestMark").Rect, flStep);
        foreach (var plate in m_listPerson)
            ShowName(plate, flStep);
        foreach (var plate in m_trMyHero.Children)
            ShowOwnName(plate, flStep);
    }

    // Speech bubbles and carried items stay visible.
    void ShowOwnName(Node plate, float flStep)
    {
        if (!plate.Active)
            return;
        var bFree = !HidesEnemy(plate.Position);
        foreach (var strPart in s_astrOwnName)
            bFree &= plate.Find(strPart) is not { Active: true } part || IsFree(AreaOf(part.Rect));
        var flChange = bFree ? flStep : -flStep;
        foreach (var strPart in s_astrOwnName)
            if (plate.Find(strPart) is { } part)
                part.Rect.Alpha = Math.Clamp(part.Rect.Alpha + flChange, 0, 1);
    }

    static bool HidesEnemy(Vector3 vtName)
    {
        var (camera, trTarget) = (CsIngameData.Instance.InGameCamera, CsIngameData.Instance.TargetTransform);
        if (
            camera == null
            || trTarget == null
            || trTarget.Tag is not ("Monster" or "EnemyHero")
            || trTarget.Find<Figure>() is not { } figure
        )
            return false;
        var (vtEye, vtEnemy) = (camera.Node.Position, trTarget.Position);
        var (vtWay, vtTo) = (vtName - vtEye, vtEnemy - vtEye);
        var flNear = new Vector2(vtWay.X, vtWay.Z).Length();
        var flFar = new Vector2(vtTo.X, vtTo.Z).Length();
        if (flNear < c_flBehind || flFar < flNear)
            return false;
        var vtSeen = vtEye + vtWay * (flFar / flNear);
        var flRadius = trTarget.Find<CsMonster>() is { } monster ? monster.Radius : 0;
        return (vtSeen - vtEnemy) with { Y = 0 } is var vtAside && vtAside.Length() < c_flBeside + flRadius
            && vtSeen.Y > vtEnemy.Y && vtSeen.Y < vtEnemy.Y + figure.Height + c_flAbove;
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

    void Fade(Rect mark, float flStep) => mark.Alpha = Math.Clamp(mark.Alpha + (IsFree(AreaOf(mark)) ? flStep : -flStep), 0, 1);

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
