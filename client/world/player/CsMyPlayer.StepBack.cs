namespace Mrvn;

// In auto-battle, archers and witches keep enemies at a distance.
public partial class CsMyPlayer
{
    /// <summary>Heroes whose basic attack reaches this far don't need to stand next to an enemy.</summary>
    const float c_flFarReach = 8;
    const float c_flTooClose = 3;
    const float c_flStepBack = 5;
    const float c_flArrived = 0.5f;

    /// <summary>Seconds between two steps back. In between, the hero attacks.</summary>
    const float c_flStandsFirm = 5;

    float m_flNextStepBack;

    /// <summary>Moves the hero a few steps away from the target if there is room behind. Returns true if it does.</summary>
    bool StepBack()
    {
        if (Time.Now < m_flNextStepBack || !IsTargetEnemy || !IsTargetInDistance(c_flTooClose) || !IsMovable()
            || m_csMyHeroInfo!.GetHeroSkill(1)?.JobSkill is not { CastRange: >= c_flFarReach })
            return false;
        var vtAway = (Node.Position - m_trTarget!.Position) with { Y = 0 };
        if (vtAway.Near(default))
            return false;
        var vtPos = Node.Position + Vector3.Normalize(vtAway) * c_flStepBack;
        if (!NavMeshDirect(vtPos))
            return false;
        m_flNextStepBack = Time.Now + c_flStandsFirm;
        MoveToPos(EndOfWay(vtPos), c_flArrived, false); // on a slope, the ground there isn't as high as here
        return true;
    }
}
