namespace Mrvn;

/// <summary>
/// The path shown to the player: arrows on the ground, from just ahead of the hero to the destination. If the hero strays from it, a new
/// one is calculated. Maps draw the same path.
/// </summary>
public class CsDisplayPlayerPath : Component
{
    const float c_flPathIconDistance = 3;
    const float c_flRecreationDistance = 3.5f;
    const int c_nPathIconCount = 15;

    /// <summary>How much closer the last arrow is to the destination than the usual spacing.</summary>
    const float c_flAtGoal = 1;
    const float c_flGroundSearch = 5;
    const float c_flInterval = 0.05f;

    bool m_bEnablePath;
    Vector3 m_vtMoveTarget;
    Vector3 m_vtMoveSource;
    Vector3[] m_avt = [];
    int m_nPathInconIndex = -1;
    readonly CsSimpleTimer m_timer = new();
    readonly List<Node> m_listTrPathIcon = [];

    /// <summary>The destination of the displayed path; zero without one.</summary>
    public Vector3 MoveTarget { get => m_vtMoveTarget; set => m_vtMoveTarget = value; }

    static Node? Hero => CsGameData.Instance.MyHeroTransform;

    public static CsDisplayPlayerPath Create(string strName, Node trParent) => new Node(strName, trParent).Add<CsDisplayPlayerPath>();

    protected override void Created()
    {
        EnsurePathIcon();
        m_timer.Init(c_flInterval);
    }

    void EnsurePathIcon()
    {
        if (m_listTrPathIcon.Count > 0)
            return;
        if (CsIngameData.Instance.LoadAsset<Template>("Prefab/PathIcon") is not { } template)
        {
            CsLog.WithTag("Res").E("CsDisplayPlayerPath: Prefab/PathIcon 加载失败，路径箭头不可用");
            return;
        }
        for (var i = 0; i < c_nPathIconCount; i++)
        {
            var icon = template.Create();
            icon.Active = false;
            m_listTrPathIcon.Add(icon);
        }
    }

    public void SetPath(Vector3 vtDesination)
    {
        EnsurePathIcon();
        ResetPath();
        m_vtMoveTarget = vtDesination;
        MakePath(true);
    }

    public void ResetPath()
    {
        (m_vtMoveTarget, m_avt, m_bEnablePath) = (default, [], false);
        HideIcons();
    }

    void HideIcons()
    {
        m_nPathInconIndex = -1;
        foreach (var icon in m_listTrPathIcon)
            icon.Active = false;
    }

    void MakePath(bool bFirst)
    {
        (m_avt, m_nPathInconIndex) = ([], -1);
        m_bEnablePath = Hero != null;
        if (Hero == null)
            return;
        m_vtMoveSource = Hero.Position;
        var corners = new List<Vector3>();
        if (Hero.Find<Agent>() is not { } agent || agent.CalculatePath(m_vtMoveTarget, corners) == PathStatus.None)
        {
            HideIcons(); // there may be a path again when the hero has moved on, for example after a portal
            return;
        }
        CsGameData.Instance.PathCornerByAutoMove = [.. corners];
        m_avt = MakeTrailers(corners);
        if (bFirst && corners.Count > 1)
            LookAhead(corners[1]);
    }

    // Only turn a hero who is idle and not in a fight. A moving hero turns automatically, and on arrival faces the person he came for.
    static void LookAhead(Vector3 vtCorner)
    {
        if (
            CsIngameData.Instance.IngameManagement is { } place
            && place.IsHeroStateIdle()
            && Hero!.Find<CsMyPlayer>() is not { IsTargetEnemy: true }
            && (place.IsContinent() || CsDungeonManager.Instance.DungeonPlay != EnDungeonPlay.Story))
            place.LookAtTarget(vtCorner);
    }

    /// <summary>Points along the path, spaced from the end backwards but returned from start to end.</summary>
    static Vector3[] MakeTrailers(List<Vector3> corners)
    {
        var points = new List<Vector3>();
        var flNext = c_flPathIconDistance - c_flAtGoal;
        for (var i = corners.Count - 1; i > 0; i--)
        {
            var flLength = Vector3.Distance(corners[i], corners[i - 1]);
            for (; flNext <= flLength && flLength > 0; flNext += c_flPathIconDistance)
                points.Add(OnGround(Vector3.Lerp(corners[i], corners[i - 1], flNext / flLength)));
            flNext -= flLength;
        }
        points.Reverse();
        return [.. points];
    }

    static Vector3 OnGround(Vector3 vt) => Navigation.Nearest(vt, c_flGroundSearch, out var vtGround) ? vt with { Y = vtGround.Y } : vt;

    protected override void Update()
    {
        if (!m_timer.CheckSetTimer() || !m_bEnablePath || Hero == null)
            return;
        var nIndex = FindNearIndex2(Hero.Position, out var flDistance);
        var bBehind = nIndex < 0 || nIndex >= m_avt.Length;
        if (bBehind ? Vector3.Distance(Hero.Position, m_vtMoveSource) > c_flRecreationDistance : flDistance > c_flRecreationDistance)
            MakePath(false);
        else if (bBehind)
            HideIcons();
        else if (nIndex != m_nPathInconIndex)
            DrawPathIcon(m_nPathInconIndex = nIndex);
    }

    /// <summary>The index of the first point still ahead; the number of points if all are behind.</summary>
    int FindNearIndex2(Vector3 vtPlayer, out float flDistance)
    {
        flDistance = 0;
        if (m_avt.Length == 0)
            return -1;
        var nNear = 0;
        for (var i = 1; i < m_avt.Length; i++)
            if (Flat(m_avt[i] - vtPlayer).LengthSquared() < Flat(m_avt[nNear] - vtPlayer).LengthSquared())
                nNear = i;
        flDistance = Flat(m_avt[nNear] - vtPlayer).Length();
        var vtAhead =
            m_avt.Length == 1 ? m_vtMoveTarget - m_vtMoveSource
            : nNear == 0 ? m_avt[1] - m_avt[0]
            : m_avt[nNear] - m_avt[nNear - 1];
        var bPassed = Vector3.Dot(Flat(vtAhead), Flat(vtPlayer - m_avt[nNear])) >= 0;
        if (bPassed && ++nNear < m_avt.Length)
            flDistance = Flat(m_avt[nNear] - vtPlayer).Length();
        return nNear;
    }

    static Vector3 Flat(Vector3 vt) => vt with { Y = 0 };

    void DrawPathIcon(int nFirst)
    {
        for (var k = 0; k < m_listTrPathIcon.Count; k++)
        {
            var (icon, n) = (m_listTrPathIcon[k], nFirst + k);
            icon.Active = n < m_avt.Length;
            if (!icon.Active)
                continue;
            icon.Position = m_avt[n];
            icon.LookAt(n + 1 < m_avt.Length ? m_avt[n + 1] : m_vtMoveTarget);
        }
    }

    protected override void Destroyed()
    {
        foreach (var icon in m_listTrPathIcon)
            if (icon != null)
                icon.Destroy();
        m_listTrPathIcon.Clear();
        CsGameData.Instance.PathCornerByAutoMove = null; // otherwise the map would still show it in the next place
    }
}
