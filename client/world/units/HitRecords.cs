using ClientCommon;

namespace Mrvn;

/// <summary>
/// The hits of one skill cast. Each hit waits for the animation's hit event with the same number. A hit that arrives too late isn't lost:
/// it is shown at once.
/// </summary>
public class CsHitSkillCast(int nSkillId, int nChainSkillId)
{
    /// <summary>
    /// Seconds after which a hit is shown in any case. No animation takes that long to reach its hit event, but others may be queued before
    /// it, and a slow machine plays them all late.
    /// </summary>
    const float c_flLongestWait = 2;

    /// <summary>The same for a hit that has killed somebody.</summary>
    const float c_flLongestLastWait = 0.5f;

    readonly HashSet<int> m_setStruck = [];

    public int SkillId { get; set; } = nSkillId;

    /// <summary>0 if the skill isn't a chain.</summary>
    public int ChainSkillId { get; set; } = nChainSkillId;
    public List<CsHitInfoNode> HitInfoNodeList { get; } = [];

    /// <summary>Keeps a hit until its moment. Returns false if that has passed; the caller then shows the hit at once.</summary>
    public bool Keep(CsHitInfoNode hit)
    {
        if (m_setStruck.Contains(hit.HitResult.hitId))
            return false;
        HitInfoNodeList.Add(hit);
        return true;
    }

    /// <summary>
    /// The animation has reached a hit event: returns the hits that were waiting for it. In animations with a single hit, the number may be
    /// missing.
    /// </summary>
    public List<CsHitInfoNode> Strike(int nHitId)
    {
        nHitId = Math.Max(nHitId, 1);
        m_setStruck.Add(nHitId);
        return Take(hit => hit.HitResult.hitId == nHitId);
    }

    /// <summary>The animation has ended: returns the hits still waiting.</summary>
    public List<CsHitInfoNode> Rest() => Take(_ => true);

    /// <summary>Returns hits that have waited too long. Otherwise a unit that is already dead on the server would keep fighting.</summary>
    public List<CsHitInfoNode> Overdue() => HitInfoNodeList.Exists(IsOverdue) ? Take(IsOverdue) : [];

    static bool IsOverdue(CsHitInfoNode hit) => Time.Real - hit.Told > (hit.IsLast ? c_flLongestLastWait : c_flLongestWait);

    List<CsHitInfoNode> Take(Predicate<CsHitInfoNode> match)
    {
        var taken = HitInfoNodeList.FindAll(match);
        HitInfoNodeList.RemoveAll(match);
        return taken;
    }
}

/// <summary>A hit approved by the server.</summary>
public class CsHitInfoNode(Node trTarget, PDHitResult pDHitResult, float HitTime)
{
    /// <summary>The game time at which the approval arrived.</summary>
    public float HitTime { get; set; } = HitTime;

    /// <summary>The same in real time, which the server uses.</summary>
    public float Told { get; } = Time.Real;
    public Node Target { get; set; } = trTarget;
    public PDHitResult HitResult { get; set; } = pDHitResult;

    /// <summary>Whether its target has fallen, which the player doesn't know before the hit is shown.</summary>
    public bool IsLast => HitResult.hp == 0 || AddHitResult?.hp == 0;

    /// <summary>A later result for the same target, shown together with this one.</summary>
    public PDHitResult? AddHitResult { get; set; }

    /// <summary>What else the hit does to its target: it may be stunned or burn. That begins when the hit is shown.</summary>
    public Action? Aftermath { get; set; }
}
