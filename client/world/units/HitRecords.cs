using ClientCommon;

namespace Mrvn;

/// <summary>
/// The hits of one skill cast. They wait for the moments at which the attacker's movement strikes, each moment having a
/// number. A hit that comes too late for its moment must not get lost: it is shown at once.
/// </summary>
public class CsHitSkillCast(int nSkillId, int nChainSkillId)
{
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
    public Node Target { get; set; } = trTarget;
    public PDHitResult HitResult { get; set; } = pDHitResult;

    /// <summary>A later result for the same target that is shown along.</summary>
    public PDHitResult? AddHitResult { get; set; }
}
