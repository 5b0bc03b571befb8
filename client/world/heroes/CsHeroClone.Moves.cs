/*
 * Decides each frame what the clone does next and reports its walking to the server. Update gives
 * up a skill whose animation didn't begin, lets UpdateAutoPlay chain or pick a skill, then moves
 * the clone. PlaySkill attacks at once or enters MoveForSkill, from which WalkToCast attacks on
 * arrival. GoOver guards state changes and judges them by the skill status, so the status has to
 * be set first. m_bMoving ties the reports together: SetDestination opens a walk, the
 * SendMoveState coroutine sends positions, and MyHeroMoveEnd closes it.
 */
namespace Mrvn;

// The clone's decisions and movement.
public partial class CsHeroClone
{
    const float c_flEngageDistance = 50;
    const float c_flAimTolerance = 0.1f;
    const int c_nFramesStuck = 31;

    /// <summary>Seconds after which a skill is cancelled if its animation never started.</summary>
    const float c_flMaxOrderTime = 2;

    int m_nSamePosMoveCount;
    Vector3 m_vtLastSendPos;
    float m_flLastSendAngle;
    float m_flOrderTime = Time.Now;

    /// <summary>Whether the server has been told that the clone is walking.</summary>
    bool m_bMoving;

    protected override void Update()
    {
        if (!m_bDungeonStart || Dead)
            return;
        GiveUpUnheardSkill();
        UpdateAutoPlay();
        if (m_enState == EnState.MoveToPos && CheckHasPath(EnState.MoveToPos) && UpdateMove(MovePos, MoveStopRange))
            ChangeState(EnState.Idle);
        else if (m_enState == EnState.MoveForSkill)
            WalkToCast();
        // Stored last, since UpdateMove compares the position with that of the frame before.
        m_vtPrevPos = Node.Position;
    }

    void GiveUpUnheardSkill()
    {
        // The clock is pushed forward while no skill waits for its animation, so the difference is
        // the waiting time: a skill ordered at 10.0 and still waiting at 12.1 is ended.
        if (!m_csSkillStatus.IsStatusPlay)
            m_flOrderTime = Time.Now;
        else if (Time.Now - m_flOrderTime > c_flMaxOrderTime)
            OnAttackEnd();
    }

    void UpdateAutoPlay()
    {
        if (!IsStateIdle && !(IsStateAttack && m_csSkillStatus.IsCurrentChainable))
            return;
        m_trTargetEnemy = Data.MyHeroTransform;
        if (
            m_trTargetEnemy != null
            && IsTargetInDistance(m_trTargetEnemy.Position, c_flEngageDistance)
            && Ingame?.GetCsMoveUnit(m_trTargetEnemy) is CsMoveUnit enemy
            && !enemy.Dead
        )
            PlayBattle();
    }

    /// <summary>
    /// GetUsableSkill starts the cooldown of the skill it returns, so the other conditions here are
    /// tested first.
    /// </summary>
    void PlayBattle()
    {
        if (m_csSkillStatus.IsChainSkill)
        {
            if (m_csSkillStatus.IsStatusAnim && !m_csSkillStatus.Chained)
                ChainSkillAbility(m_csSkills.GetUsableSkill());
        }
        else if (IsStateIdle && !m_csSkillStatus.IsStatusPlayAnim && m_csSkills.GetUsableSkill() is { } skill)
            PlaySkill(skill);
    }

    bool IsInCastRange(float flCastRange) =>
        m_trTargetEnemy != null && IsTargetInDistance(m_trTargetEnemy.Position, GetAttackCastRange(m_trTargetEnemy, flCastRange));

    void ChainSkillAbility(CsJobSkill? csJobSkill)
    {
        if (
            Dead
            || m_bStun
            || csJobSkill == null
            || !m_csSkillStatus.IsChainable(csJobSkill.SkillId)
            || !IsInCastRange(m_csSkillStatus.JobSkill!.CastRange)
        )
            return;
        m_csSkillStatus.Chained = true;
        Attack();
    }

    void PlaySkill(CsJobSkill csJobSkill)
    {
        if (m_bStun || m_trTargetEnemy == null)
            return;
        ForgetSkill();
        // Buffs need no range. Other skills need the target in range and a direct way to it over
        // the nav mesh, or the clone walks first.
        if (csJobSkill.FormTypeEnum != EnFormType.Buff && !(IsInCastRange(csJobSkill.CastRange) && NavMeshDirect(m_trTargetEnemy.Position)))
        {
            m_csSkillStatus.Init(csJobSkill, false, EnSkillStarter.Net, 0);
            Move(EnState.MoveForSkill, m_trTargetEnemy.Position, GetAttackCastRange(m_trTargetEnemy, csJobSkill.CastRange), true);
            return;
        }
        m_csSkillStatus.Init(csJobSkill, true, EnSkillStarter.Net, 0);
        Attack();
    }

    /// <summary>Doesn't raise the event for dropped skills, which is meant for the player's skill buttons.</summary>
    void ForgetSkill() => m_csSkillStatus = new();

    void WalkToCast()
    {
        if (m_trTargetEnemy == null || m_csSkillStatus.JobSkill is not { } skill)
        {
            ChangeState(EnState.Idle);
            return;
        }
        var vtEnemy = m_trTargetEnemy.Position;
        var flRange = GetAttackCastRange(m_trTargetEnemy, skill.CastRange);
        // A new path is asked for when the enemy has strayed more than 0.1 from the goal: 0.05
        // keeps the path, 0.3 replaces it.
        if (Vector3.Distance(vtEnemy, MovePos) > c_flAimTolerance)
            SetDestination(new(vtEnemy, flRange));
        if (!UpdateMove(vtEnemy, flRange))
            return;
        // Must come before Attack: on leaving MoveForSkill, GoOver forgets a skill that is merely
        // ready.
        m_csSkillStatus.SetStatusToPlay();
        Attack();
    }

    /// <summary>Returns true on arrival. A clone that makes no progress gives up.</summary>
    bool UpdateMove(Vector3 vtPos, float flStopDistance)
    {
        if (m_bStun || m_bBlockade || m_csSkillStatus.IsStatusPlayAnim)
            return false;
        // 1e-10 is a squared distance, so a step under 0.00001 counts as standing still. With a
        // beat of 1, the 31st such call in a row gives up; a longer step starts again from 0.
        m_nSamePosMoveCount = Vector3.DistanceSquared(Node.Position, m_vtPrevPos) < 1e-10f ? m_nSamePosMoveCount + Time.Beat : 0;
        if (m_nSamePosMoveCount >= c_nFramesStuck)
        {
            m_nSamePosMoveCount = 0;
            ResetPathOfNavMeshAgent();
            ChangeState(EnState.Idle);
            return false;
        }
        // A walk to cast also needs a direct way at the end, so being in range alone isn't
        // arrival.
        return IsTargetInDistance(vtPos, flStopDistance) && (m_enState != EnState.MoveForSkill || NavMeshDirect(vtPos));
    }

    bool CheckHasPath(EnState enState)
    {
        if (!m_bMoveHasPath && m_navMeshAgent != null && m_navMeshAgent.HasPath)
        {
            m_bMoveHasPath = true;
            ChangeState(enState);
        }
        return m_bMoveHasPath;
    }

    /// <summary>An attack that has started is finished, unless the clone dies.</summary>
    protected override bool GoOver(EnState enNewState)
    {
        // False refuses the change. A chained step is called off by the idle animation, whose
        // start then ends the attack.
        if (enNewState is not (EnState.Attack or EnState.Dead) && m_csSkillStatus.IsStatusPlayAnim)
        {
            if (m_csSkillStatus.IsStatusAnim && m_csSkillStatus.Chained)
                SetAnimStatus(EnAnimStatus.Idle);
            return false;
        }
        if (m_enState is EnState.MoveForSkill or EnState.MoveToPos && enNewState != m_enState)
        {
            ResetPathOfNavMeshAgent();
            if (m_csSkillStatus.IsStatusReady)
                ForgetSkill();
        }
        return base.GoOver(enNewState);
    }

    protected override void OnHeldChanged() => StandWhileHeld();

    // Movement reports to the server

    protected override void SetDestination(CsWalk csWalk)
    {
        base.SetDestination(csWalk);
        if (m_bMoving)
            return;
        m_bMoving = true;
        SendMoveStartEvent(bManualMoving: false, bWalk: false);
    }

    bool MyHeroMove()
    {
        if (!m_bMoving || Vector3.DistanceSquared(Node.Position, m_vtLastSendPos) < 1e-10f && Node.Angles.Y == m_flLastSendAngle)
            return false;
        (m_vtLastSendPos, m_flLastSendAngle) = (Node.Position, Node.Angles.Y);
        // Brings the angle into the range from 0 to below 360: -90 gives 270 and 725 gives 5.
        // Adding 360 is needed because % keeps the sign.
        m_flRotationY = (m_flLastSendAngle % 360 + 360) % 360;
        SendMoveEvent(m_vtLastSendPos);
        return true;
    }

    void MyHeroMoveEnd()
    {
        if (!m_bMoving)
            return;
        // The last position goes out before the end event, and m_bMoving is cleared last because
        // MyHeroMove sends nothing without it.
        MyHeroMove();
        SendMoveEndEvent();
        m_bMoving = false;
    }

    void ResetPathOfNavMeshAgent()
    {
        if (IsAgentReady)
            m_navMeshAgent!.ResetPath();
        MyHeroMoveEnd();
    }

    /// <summary>
    /// Waits a frame at a time until a walk opens, tries every 0.08 seconds until a first position
    /// is sent, then checks for a change every 0.125 seconds, about eight times a second.
    /// </summary>
    IEnumerator<Wait> SendMoveState()
    {
        const float c_flFirst = 0.08f, c_flNext = 0.125f;
        while (true)
        {
            yield return Wait.Frame;
            while (m_bMoving)
            {
                yield return Wait.Seconds(c_flFirst);
                if (!MyHeroMove())
                    continue;
                while (m_bMoving)
                {
                    yield return Wait.Seconds(c_flNext);
                    MyHeroMove();
                }
            }
        }
    }
}
