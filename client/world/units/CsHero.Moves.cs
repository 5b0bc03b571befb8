using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

public partial class CsHero
{
    const float c_flFlightSpeed = 8;
    const float c_flFastFlightSpeed = 13;

    /// <summary>The minimum speed of a skill that moves the hero.</summary>
    const float c_flMinSkillMoveSpeed = 15;

    /// <summary>Whether the hero walks instead of running.</summary>
    protected bool m_bWalk;
    protected float m_flJoysticWalk;
    protected float m_flSkillMoveSpeed;
    protected bool m_bAcceleration;
    protected float m_flAccelerationValue;
    protected float m_flTrapMoveSpeed;

    /// <summary>The path has been found, so the hero runs. Until then the hero stands still.</summary>
    protected bool m_bMoveHasPath;

    /// <summary>Where the hero is walking, or has last walked.</summary>
    CsWalk m_csWalk = new(default, c_flStopRange);

    /// <summary>Null unless the hero is walking.</summary>
    protected CsWalk? CurrentWalk => IsStateNoJoyOfMove() ? m_csWalk : null;

    public float MoveStopRange { get => m_csWalk.StopRange; set => m_csWalk = m_csWalk with { StopRange = value }; }
    public Vector3 MovePos => m_csWalk.Position;

    /// <summary>The agent exists and is active.</summary>
    protected bool IsAgentReady => m_navMeshAgent != null && m_navMeshAgent.Enabled && Node.ActiveInTree;

    protected void SendMoveStartEvent(bool bManualMoving, bool bWalk) => Send(ClientEventName.MoveStart,
        new CEBMoveStartEventBody
        {
            heroId = HeroId,
            placeInstanceId = m_guidPlaceInstanceId,
            isWalking = bWalk,
            isManualMoving = bManualMoving,
        }
    );

    protected void SendMoveEvent(Vector3 vtLastSendPos) => Send(ClientEventName.Move,
        new CEBMoveEventBody
        {
            heroId = HeroId,
            placeInstanceId = m_guidPlaceInstanceId,
            position = CsMrvnSession.Translate(vtLastSendPos),
            rotationY = m_flRotationY,
        }
    );

    protected void SendMoveEndEvent() =>
        Send(ClientEventName.MoveEnd, new CEBMoveEndEventBody { heroId = HeroId, placeInstanceId = m_guidPlaceInstanceId });

    static void Send(ClientEventName enName, CEBClientEventBody body) => CsMrvnSession.Instance.Send(enName, body);

    /// <summary>Returns false while another response is pending. A refusal isn't shown, because the player didn't ask to mount.</summary>
    protected static bool SendMountGetOn()
    {
        Log.Info("CsMyPlayer.SendMountGetOn()");
        return CsCommandEventManager.Instance.SendMountGetOn(bSilent: true);
    }

    public void NavMeshSetting()
    {
        if (m_navMeshAgent == null)
            return;
        m_navMeshAgent.Enabled = false;
        m_navMeshAgent.Height = 2;
        m_navMeshAgent.AngularSpeed = 720;
        m_navMeshAgent.Acceleration = 100;
        m_navMeshAgent.StoppingDistance = 0.1f;
        m_navMeshAgent.AutoBrake = true;
        m_navMeshAgent.Priority = 50;
        m_navMeshAgent.AutoRepath = false;
        m_navMeshAgent.Speed = GetHeroMoveSpeed();
        m_navMeshAgent.Enabled = true;
    }

    protected virtual void SetDestination(CsWalk csWalk)
    {
        if (!IsAgentReady || !IsPlace(csWalk.Position))
            return;
        m_navMeshAgent!.SetDestination(csWalk.Position);
        m_csWalk = csWalk;
    }

    /// <summary>For heroes controlled by this client. They keep their destination and continue once they are free.</summary>
    protected void StandWhileHeld()
    {
        if (m_navMeshAgent != null)
            m_navMeshAgent.Stopped = m_bStun || m_bBlockade;
    }

    protected bool Move(EnState en, Vector3 vtMovePos, float flStopRange, bool bMoveToPosHasPath) =>
        Move(en, new(vtMovePos, flStopRange), bMoveToPosHasPath);

    protected bool Move(EnState en, CsWalk csWalk, bool bMoveToPosHasPath)
    {
        m_bMoveHasPath = bMoveToPosHasPath;
        if (!ChangeState(en))
            return false;
        SetDestination(csWalk);
        return true;
    }

    /// <summary>In units per second. On foot, each call also moves the speed one step towards the fast run or back.</summary>
    public float GetHeroMoveSpeed() => Job is { } job ? BaseSpeed(job) * (1 + m_flWindWalkMoveSpeed + m_flTrapMoveSpeed) : 0;

    // Only the speeds of mounts and of heroes on foot keep their fraction; the others are divided as integers: 550 becomes 5.
    float BaseSpeed(CsJob job) => m_enTransformationState switch
    {
        EnTransformationState.None => GetAccelerationState(),
        EnTransformationState.Mount when m_csMount != null => m_csMount.MoveSpeed / 100f,
        EnTransformationState.Cart => (m_bCartAccelerate ? CsGameConfig.Instance.CartHighSpeed : CsGameConfig.Instance.CartNormalSpeed)
            / 100,
        EnTransformationState.Flight => m_bFlightAccelerate ? c_flFastFlightSpeed : c_flFlightSpeed,
        EnTransformationState.Monster when m_csTransformationMonster != null && m_csTransformationMonster.MonsterInfo is { } monster =>
            (m_bWalk ? monster.MoveSpeed : monster.BattleMoveSpeed) / 100,
        _ => job.MoveSpeed / 100,
    };

    protected float GetAccelerationState()
    {
        StepAcceleration(m_bAcceleration ? 1 : 0);
        if (m_bAcceleration)
            return CsGameConfig.Instance.AccelerationMoveSpeed / 100f;
        SetJoysticWalk(m_bWalk ? 0 : 1);
        return (m_bWalk ? Job!.WalkMoveSpeed : Job!.MoveSpeed) / 100f;
    }

    void StepAcceleration(float flTo)
    {
        if (m_flAccelerationValue == flTo)
            return;
        // Counted in tenths, or rounding errors would keep it from ever reaching the end.
        m_flAccelerationValue = (MathF.Round(m_flAccelerationValue * 10) + (flTo > 0 ? 1 : -1)) / 10;
        m_flAccelerationValue = Math.Clamp(m_flAccelerationValue, 0, 1);
        if (m_animator != null)
            m_animator.Set(c_strAnimAcceleration, m_flAccelerationValue);
    }

    void SetJoysticWalk(float flMove)
    {
        if (m_flJoysticWalk == flMove)
            return;
        m_flJoysticWalk = flMove;
        if (m_animator != null)
            m_animator.Set(c_strAnimMove, flMove);
    }

    protected float SkillMoveSpeed(Vector3 vtPos, float flTime) =>
        flTime == 0 ? 0 : Math.Max(GetDistanceFormTarget(vtPos) / flTime, c_flMinSkillMoveSpeed);

    /// <summary>The hero is seated and from now on moves at the mount's speed.</summary>
    public void OnAnimMount()
    {
        if (IsTransformationStateMount() || IsTransformationStateCart())
            ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    protected override void OnWindWalkEnd() => RenewMoveSpeed();

    /// <summary>Not during a dash, which has a speed of its own and renews the usual one at its end.</summary>
    void RenewMoveSpeed()
    {
        if (!m_csSkillStatus.IsStatusAnimCastingMoveTypeFixed)
            ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }
}
