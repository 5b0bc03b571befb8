using ClientCommon;

namespace Mrvn;

/// <summary>
/// The hits of one skill cast. They wait for the moments at which the attacker's movement strikes, each moment having a
/// number. A hit that comes too late for its moment must not get lost: it is shown at once.
/// </summary>
public class CsHitSkillCast(int nSkillId, int nChainSkillId)
{
    /// <summary>Seconds within which a hit is seen. No movement takes longer until it strikes, but others may come first, and a slow machine plays all of them late.</summary>
    const float c_flLongestWait = 2;

    readonly HashSet<int> m_setStruck = [];

    public int SkillId { get; set; } = nSkillId;

    /// <summary>0 if the skill is no chain.</summary>
    public int ChainSkillId { get; set; } = nChainSkillId;
    public List<CsHitInfoNode> HitInfoNodeList { get; } = [];

    /// <summary>Keeps a hit for its moment. False if that has passed: the caller shows it now.</summary>
    public bool Keep(CsHitInfoNode hit)
    {
        if (m_setStruck.Contains(hit.HitResult.hitId))
            return false;
        HitInfoNodeList.Add(hit);
        return true;
    }

    /// <summary>The movement strikes: gives out the hits that waited for it. A movement with one hit may leave it without a number.</summary>
    public List<CsHitInfoNode> Strike(int nHitId)
    {
        nHitId = Math.Max(nHitId, 1);
        m_setStruck.Add(nHitId);
        return Take(hit => hit.HitResult.hitId == nHitId);
    }

    /// <summary>The movement is over: gives out what still waits.</summary>
    public List<CsHitInfoNode> Rest() => Take(_ => true);

    /// <summary>Gives out the hits that have waited for too long: whoever is dead for the server would fight on meanwhile.</summary>
    public List<CsHitInfoNode> Overdue() => HitInfoNodeList.Exists(IsOverdue) ? Take(IsOverdue) : [];

    static bool IsOverdue(CsHitInfoNode hit) => Time.Real - hit.Told > c_flLongestWait;

    List<CsHitInfoNode> Take(Predicate<CsHitInfoNode> match)
    {
        var taken = HitInfoNodeList.FindAll(match);
        HitInfoNodeList.RemoveAll(match);
        return taken;
    }
}

/// <summary>One hit that the server has approved.</summary>
public class CsHitInfoNode(Node trTarget, PDHitResult pDHitResult, float HitTime)
{
    /// <summary>Game time at which the approval came.</summary>
    public float HitTime { get; set; } = HitTime;

    /// <summary>The same in real time, which is the server's.</summary>
    public float Told { get; } = Time.Real;
    public Node Target { get; set; } = trTarget;
    public PDHitResult HitResult { get; set; } = pDHitResult;

    /// <summary>A later result for the same target that is shown along.</summary>
    public PDHitResult? AddHitResult { get; set; }
}
