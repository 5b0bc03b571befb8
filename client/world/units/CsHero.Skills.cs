namespace Mrvn;

public partial class CsHero
{
    /// <summary>
    /// Seconds from the hit event of a shot to its end. By then, the hero must know whether his enemy has fallen, or he would shoot at him
    /// once more.
    /// </summary>
    const float c_flRestOfShot = 0.19f;

    protected CsSkillStatus m_csSkillStatus = new();

    public CsSkillStatus SkillStatus { get => m_csSkillStatus; set => m_csSkillStatus = value; }

    /// <summary>When the arrow that the hero has shot last reaches its target.</summary>
    public float ShotLands { get; set; }

    /// <summary>A blow strikes at the hit event of its animation, but an arrow that has left the bow when it gets there.</summary>
    protected void WhenShotLands(Action strike)
    {
        var flLongest = c_flRestOfShot - 2 * Time.Delta; // a delay ends up to a frame late, and the enemy falls in the next one
        var flFlight = Math.Min(ShotLands - Time.Now, flLongest);
        if (flFlight > 0)
            After(flFlight, strike);
        else
            strike();
    }

    /// <summary>
    /// Determines where the skill that has just started moves the hero, and how fast. The second movement of a skill is a small step back.
    /// </summary>
    protected void SetSkillCastingFixedMoveTypeData(Node? trTargetEnemy, bool bSecondMove)
    {
        if (m_csSkillStatus.JobSkill is not { } skill || m_bStun || m_bBlockade)
            return;
        m_vtSkillMovePos = Node.Position;
        if (skill.CastingMoveTypeEnum == EnCastingMoveType.Manual)
            ChangeHeroMoveSpeed(skill.CastingMoveValue1 / 100f);
        if (skill.CastingMoveTypeEnum != EnCastingMoveType.Fixed)
            return;
        var flForward = bSecondMove ? -0.6f : skill.CastingMoveValue1 / 100f;
        var vtTo = flForward != 0 ? Node.Position + Node.Forward * flForward
            : trTargetEnemy == null ? Node.Position + Node.Forward
            : BesideTarget(trTargetEnemy, skill.CastRange);
        if (IsAgentReady)
            Navigation.Raycast(Node.Position, vtTo, out vtTo);
        m_vtSkillMovePos = vtTo;
        m_flSkillMoveSpeed = SkillMoveSpeed(m_vtSkillMovePos, bSecondMove ? 3 : skill.CastingMoveValue2 / 100f);
        ChangeHeroMoveSpeed(m_flSkillMoveSpeed);
    }

    /// <summary>
    /// Whether the agent turns the hero and leads him around others. While a skill moves him, it does neither: among monsters, he would
    /// dash on the spot.
    /// </summary>
    protected void TurnByAgent(bool bTurn)
    {
        if (m_navMeshAgent != null)
            (m_navMeshAgent.TurnsModel, m_navMeshAgent.Avoidance) = (bTurn, bTurn ? AvoidanceQuality.High : AvoidanceQuality.None);
    }

    Vector3 BesideTarget(Node trTarget, float flCastRange)
    {
        var vtDir = Flat(Node.Position - trTarget.Position);
        if (!IsTargetInDistance(m_vtTargetPos, GetAttackCastRange(trTarget, flCastRange)))
            return Node.Position - vtDir * flCastRange;
        var flBeside = RadiusOf(trTarget) + 1;
        return GetDistanceFormTarget(m_vtTargetPos) > flBeside ? m_vtTargetPos + vtDir * flBeside : Node.Position;
    }

    static float RadiusOf(Node trTarget)
    {
        var unit = Ingame?.GetCsMoveUnit(trTarget);
        return unit == null ? 0 : unit.Radius;
    }

    /// <summary>A monster counts as reached at its edge, everyone else at the centre.</summary>
    public static float GetAttackCastRange(Node? trTarget, float flJobSkillCastRange) =>
        trTarget != null && trTarget.Tag == "Monster" ? flJobSkillCastRange + RadiusOf(trTarget) : flJobSkillCastRange;

    /// <summary>Cancels a skill that hasn't started yet.</summary>
    protected bool StopSkill()
    {
        if (!m_csSkillStatus.IsStatusReady)
            return false;
        m_csSkillStatus.Reset();
        m_csSkillStatus.ResetNextSkill();
        return true;
    }

    protected void Attack() => ChangeState(EnState.Attack);
}
