namespace Mrvn;

// Moving the hero to its reported position. The frame counts assume 30 frames per second or more.
public partial class CsOtherPlayer
{
    /// <summary>A hero who stands still ignores position reports that are this close.</summary>
    const float c_flIdleTolerance = 0.4f;

    /// <summary>
    /// A hero who is so far ahead of his picture is no longer slowed by a trap. His own client ends that when he stops. On a poor line, one
    /// who still limps gets nearly as far ahead.
    /// </summary>
    const float c_flOutrun = 2.6f;
    const int c_nFramesOffGoal = 4;
    const int c_nFramesAtGoal = 6;
    const int c_nFramesStuck = 31;

    readonly CsHaste m_csHaste = new();

    /// <summary>Where the hero belongs: where the server has last seen it, or where its latest skill leads.</summary>
    Vector3 m_vtMovePos;

    /// <summary>Where the server has last seen the hero.</summary>
    Vector3 m_vtSeenPos;

    /// <summary>Where the hero will look after what it is doing, if that has been reported in the meantime.</summary>
    float? m_flNextRotationY;

    protected override void Update()
    {
        if (Data.MyHeroTransform == null || Job == null || m_enState == EnState.Dead)
            return;
        GiveUpUnheardSkill();
        ShowOverdueHits();
        switch (m_enState)
        {
            case EnState.Idle: IdleState(); break;
            case EnState.MoveToPos: MoveToPosState(); break;
            default:
                if (!IsAtWork && !m_csSkillStatus.IsStatusPlayAnim)
                    ChangeState(EnState.Idle);
                break;
        }
        m_vtPrevPos = Node.Position;
    }

    bool IsAtGoal => IsTargetInDistance(m_vtMovePos, MoveStopRange);

    /// <summary>Counts frames. Returns true and starts over once the given number is reached.</summary>
    bool IsWaitOver(int nFrames)
    {
        if ((m_nMoveStopWaitCount += Time.Beat) < nFrames)
            return false;
        m_nMoveStopWaitCount = 0;
        return true;
    }

    // A hero that was pushed away from its position, or couldn't reach it, walks back there.
    void IdleState()
    {
        if (IsAtGoal)
            LookAsReported();
        else if (m_navMeshAgent != null && m_navMeshAgent.HasPath && !Node.Position.Near(m_vtPrevPos))
            ChangeState(EnState.MoveToPos); // it has got off its mount on the way, for example
        else if (IsWaitOver(c_nFramesOffGoal) && (m_navMeshAgent == null || !m_navMeshAgent.HasPath))
            Move(EnState.MoveToPos, m_vtMovePos, c_flStopRange, true);
    }

    void LookAsReported()
    {
        if (m_flNextRotationY is { } flRotationY)
            ChangeEulerAngles(flRotationY);
        m_flNextRotationY = null;
    }

    void MoveToPosState()
    {
        if (IsAtGoal)
        {
            if (m_bAfterInteraction)
                ClearPath(); // which leads to the middle of the object, perhaps around it
            if (FindSkillCast() != null)
                PlayNextSkill();
            else if (IsWaitOver(c_nFramesAtGoal))
                ChangeState(EnState.Idle);
        }
        else if (!Node.Position.Near(m_vtPrevPos))
        {
            if (!IsTargetInDistance(m_vtMovePos, c_flOutrun))
                m_flTrapMoveSpeed = 0;
            Hurry();
        }
        else if (IsWaitOver(c_nFramesStuck))
        {
            ChangeState(EnState.Idle);
            ClearPath();
        }
    }

    // A hero who is late walks through others. Where the way is narrow, he would queue behind them.
    void Hurry()
    {
        var flOwnSpeed = GetHeroMoveSpeed();
        var flSpeed = m_csHaste.Hurry(flOwnSpeed, GetDistanceFormTarget(m_vtMovePos));
        ChangeHeroMoveSpeed(flSpeed);
        if (m_navMeshAgent != null)
            m_navMeshAgent.Avoidance = flSpeed > flOwnSpeed ? AvoidanceQuality.None : AvoidanceQuality.High;
    }

    void ClearPath()
    {
        if (IsAgentReady)
            m_navMeshAgent!.ResetPath();
    }

    public void NetEventHeroMove(Vector3 vtPos, float flRotationY)
    {
        (m_nMoveStopWaitCount, m_flRotationY, m_flNextRotationY) = (0, Node.Angles.Y, flRotationY);
        m_vtMovePos = m_vtSeenPos = vtPos;
        m_csHaste.Hear();
        if (m_csSkillStatus.IsStatusPlayAnimWithNoMove)
            return;
        if (
            vtPos.Near(Node.Position) && flRotationY != m_flRotationY
            || (IsStateIdle || IsAtWork) && IsTargetInDistance(vtPos, c_flIdleTolerance)
        )
            ChangeEulerAngles(m_flRotationY = flRotationY);
        else
            Move(EnState.MoveToPos, vtPos, c_flStopRange, true);
    }

    public void NetEventCartMove(Vector3 vtPos, float flRotationY)
    {
        if (m_csCartObject == null)
        {
            Log.Info("NetEventCartMove     m_csCartObject == null");
            return;
        }
        (m_flRotationY, m_nMoveStopWaitCount) = (flRotationY, 0);
        m_vtMovePos = m_vtSeenPos = vtPos;
        m_csHaste.Hear();
        if (m_listHeroAttackInfo.Count == 0 && !(IsStateIdle && IsTargetInDistance(vtPos, c_flIdleTolerance)))
            Move(EnState.MoveToPos, vtPos, c_flStopRange, true);
    }

    void MoveToPos(Vector3 vtMovePos, float flStopRange)
    {
        m_nMoveStopWaitCount = 0;
        Move(EnState.MoveToPos, vtMovePos, flStopRange, true);
    }

    /// <summary>Whether the hero has arrived and isn't busy with a skill.</summary>
    public bool UpdateMove(Vector3 vtPos, float flDistance) => !m_csSkillStatus.IsStatusPlayAnim && IsTargetInDistance(vtPos, flDistance);

    /// <summary>Moves the hero to another position at once.</summary>
    public void NetEventPortalEnter(Vector3 vtPos, float flRotationY) => Run(HeroMoveDirecting(vtPos, flRotationY));

    IEnumerator<Wait> HeroMoveDirecting(Vector3 vtPos, float flRotationY)
    {
        if (m_navMeshAgent != null)
            m_navMeshAgent.Enabled = false;
        // Otherwise its old destination would pull it back.
        (Node.Position, m_flRotationY) = (vtPos, flRotationY);
        m_vtMovePos = m_vtSeenPos = vtPos;
        ChangeEulerAngles(flRotationY);
        yield return Wait.Seconds(0.2f);
        if (m_navMeshAgent != null)
            m_navMeshAgent.Enabled = true;
        if (!Dead)
            ChangeState(EnState.Idle);
    }
}
