/*
 * Moves and animates a hero's creature with a small state machine that Update runs each frame.
 * Init must come first, since Update does nothing without an owner. Idle waits for the timer and
 * then turns to Attack or Walk; being too far from the owner leads to Chase, and arriving or
 * getting stuck leads back to Idle. Attack alone is ended by the animator's callbacks.
 * SetDestination starts the ways and ChangeState keeps state, animation and speed in step.
 */
namespace Mrvn;

/// <summary>
/// The small creature that accompanies a hero. It strolls around its owner, plays now and then, and runs after its owner when left behind.
/// </summary>
public class CsCreatureObject : CsMoveUnit
{
    /// <summary>
    /// These numbers differ from those of EnAnimStatus: Walk is 3 here but 1 there. ChangeState
    /// therefore maps each state by name, and a cast would pick the wrong animation.
    /// </summary>
    public enum EnState { Idle, Attack, Chase, Walk }
    public enum EnAnimStatus { Idle, Walk, Run, Skill01, Skill02 }

    const float c_flStopDistance = 0.3f;
    const float c_flChaseStopDistance = 2;
    const float c_flWalkSpeed = 1.5f;
    const float c_flSize = 0.5f;

    /// <summary>Distance from which it follows its owner, and distance at which it is content.</summary>
    const float c_flLeash = 5;
    /// <summary>
    /// Once it is this close to a walking owner, Chase stops setting new destinations and only
    /// checks whether the way has ended.
    /// </summary>
    const float c_flBesideOwner = 1;

    const float c_flStrollRange = 2;
    const float c_flRest = 10;
    /// <summary>
    /// Compared with a sum of Time.Beat, not with a number of frames.
    /// </summary>
    const int c_nStuckCount = 51;

    Node? m_trOwner;

    /// <summary>Null if the creature is the player's own, which is always shown.</summary>
    CsOtherPlayer? m_csOtherPlayer;
    Agent? m_OwerNavMeshAgent;
    Vector3 m_vtMovePos;
    Vector3 m_vtPrevPos;
    int m_nSamePosMoveCount;
    EnState m_enState;
    bool m_bAttack;

    public void Init(CsCreature csCreature, Node trOwner)
    {
        (m_trOwner, m_csOtherPlayer, Node.Name) = (trOwner, trOwner.Find<CsOtherPlayer>(), csCreature.CreatureCharacter.Name);
        Node.LocalScale = new(c_flSize);
        // The sideways turn comes first because the next line reads Node.Forward: the creature is
        // put 1.5 beside its owner and only then turned to face him.
        Node.Rotation = trOwner.Rotation * Pose.Yaw(90);
        Node.Position = trOwner.Position + Node.Forward * 1.5f;
        LookAtPosition(trOwner.Position);
        (Node.Layer, Node.Tag) = (trOwner.Layer, trOwner.Tag);
        (m_animator, m_navMeshAgent, m_OwerNavMeshAgent) = (Find<Animator>(), Find<Agent>(), trOwner.Find<Agent>());
        // Needs both agents from the line above, as the speed is taken from the owner's.
        NavMeshSetting();
        Node.Add<CsHeadLookPlayer>();
        m_timer.Init(c_flRest);
        HearAnimator();
    }

    public void NavMeshSetting()
    {
        if (m_navMeshAgent == null)
            return;
        m_navMeshAgent.Enabled = false;
        (m_navMeshAgent.Height, m_navMeshAgent.AngularSpeed, m_navMeshAgent.Acceleration, m_navMeshAgent.StoppingDistance) = (
            2,
            720,
            100,
            0.1f
        );
        (m_navMeshAgent.AutoBrake, m_navMeshAgent.AutoRepath, m_navMeshAgent.Priority) = (true, false, 50);
        (m_navMeshAgent.Avoidance, m_navMeshAgent.Ignored) = (AvoidanceQuality.None, true);
        m_navMeshAgent.Speed = OwnersSpeed;
        m_navMeshAgent.Enabled = true;
    }

    float OwnersSpeed => m_OwerNavMeshAgent == null ? c_flWalkSpeed : m_OwerNavMeshAgent.Speed;

    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey) => m_bAttack = true;

    /// <summary>
    /// Resting starts the idle animation too, so only an idle that follows a started attack may
    /// change the state. Otherwise each one would restart the timer.
    /// </summary>
    protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey)
    {
        if (!m_bAttack)
            return;
        m_bAttack = false;
        ChangeState(EnState.Idle);
    }

    protected override void Update()
    {
        if (m_trOwner == null)
            return;
        if (m_csOtherPlayer != null && Find<Figure>() is { } figure)
            figure.Enabled = m_csOtherPlayer.View; // it goes on following an owner whom the player has hidden
        // Attack has no case here, as it waits for OnEventAnimStartIdle.
        switch (m_enState)
        {
            case EnState.Idle: Rest(); break;
            case EnState.Walk when HasEnded(): ChangeState(EnState.Idle); break;
            case EnState.Chase: Chase(); break;
        }
        // A running attack is played to its end before the creature follows. In Chase the method
        // above has already dealt with the destination.
        if (!m_bAttack && m_enState != EnState.Chase && !IsTargetInDistance(m_trOwner.Position, c_flLeash))
            SetDestination(m_trOwner.Position, EnState.Chase);
        // Stored last, so that HasEnded compares with the position of the previous update.
        m_vtPrevPos = Node.Position;
    }

    void Rest()
    {
        if (!m_timer.CheckSetTimer())
            return;
        if (Rand.Range(0, 3) == 2)
            ChangeState(EnState.Attack);
        else
            SetDestination(RandomMovePos(m_trOwner!.Position, c_flStrollRange), EnState.Walk);
    }

    /// <summary>
    /// While the owner walks on, the destination moves with him; once he stands still, coming
    /// within c_flChaseStopDistance of it ends the chase.
    /// </summary>
    void Chase()
    {
        if (!m_trOwner!.Position.Near(m_vtMovePos) && !IsTargetInDistance(m_trOwner.Position, c_flBesideOwner))
            SetDestination(m_trOwner.Position, EnState.Chase);
        else if (HasEnded())
            ChangeState(EnState.Idle);
    }

    /// <summary>It has arrived or is stuck.</summary>
    bool HasEnded()
    {
        // Standing still is counted before arrival is tested. The count isn't cleared by moving,
        // so pauses on the same way add up until a new destination is set.
        if (Node.Position.Near(m_vtPrevPos))
        {
            if ((m_nSamePosMoveCount += Time.Beat) < c_nStuckCount)
                return false;
            SetDestination(Node.Position, m_enState);
            // Cleared here as well, because SetDestination returns early if the creature is
            // already near its goal and has a path.
            m_nSamePosMoveCount = 0;
            return true;
        }
        if (IsTargetInDistance(m_vtMovePos, m_enState == EnState.Walk ? c_flStopDistance : c_flChaseStopDistance))
            return true;
        // Repeated on the way, so that a chase keeps up with an owner whose speed changes.
        SetSpeed();
        return false;
    }

    void SetDestination(Vector3 vtPos, EnState enNewState)
    {
        // Asking again for the same goal keeps the present path and also the present state.
        // Without an agent nothing happens, so the creature never starts to walk or chase.
        if (m_navMeshAgent == null || vtPos.Near(m_vtMovePos) && m_navMeshAgent.HasPath)
            return;
        (m_vtMovePos, m_nSamePosMoveCount) = (vtPos, 0);
        // Still uses the old state. It serves a new goal within the same state; for a new state,
        // ChangeState sets the speed again.
        SetSpeed();
        m_navMeshAgent.SetDestination(vtPos);
        if (enNewState != m_enState)
            ChangeState(enNewState);
    }

    void ChangeState(EnState enNewState)
    {
        switch (enNewState)
        {
            case EnState.Idle:
                if (m_navMeshAgent != null && m_navMeshAgent.HasPath)
                    m_navMeshAgent.ResetPath();
                m_timer.ResetTimer();
                // Forgets the goal, so that the next one isn't compared with a finished way.
                m_vtMovePos = default;
                SetAnimStatus(EnAnimStatus.Idle);
                break;
            case EnState.Attack: SetAnimStatus(Rand.Range(0, 3) < 2 ? EnAnimStatus.Skill02 : EnAnimStatus.Skill01); break;
            case EnState.Chase: SetAnimStatus(EnAnimStatus.Run); break;
            case EnState.Walk: SetAnimStatus(EnAnimStatus.Walk); break;
        }
        // Must be set before SetSpeed, which chooses by it.
        m_enState = enNewState;
        SetSpeed();
    }

    /// <summary>
    /// A chase is a tenth faster than the owner, or the gap would never close: at 5 he is followed
    /// at 5.5. Idle and Attack leave the speed as it was.
    /// </summary>
    void SetSpeed()
    {
        if (m_enState == EnState.Chase)
            ChangeHeroMoveSpeed(OwnersSpeed * 1.1f);
        else if (m_enState == EnState.Walk)
            ChangeHeroMoveSpeed(c_flWalkSpeed);
    }

    public void SetAnimStatus(EnAnimStatus en) => m_animator.SetFormStatus((int)en);
    public EnAnimStatus GetAnimStatus() => (EnAnimStatus)m_animator.GetFormStatus();

    protected override void Destroyed()
    {
        (m_trOwner, m_csOtherPlayer, m_OwerNavMeshAgent) = (null, null, null);
        base.Destroyed();
    }

    // It uses the clips of monsters but only plays: its attacks do no damage, make no sounds and have no projectiles.

    public void OnAnimApplyDamage(int nHitId) { }
    public void OnAnimSkillEffect() { }
    public void OnAnimBulletEffect() { }
    public void OnAnimAttackSound(int nIndex) { }
    public void OnAnimRunRightSound() { }
    public void OnAnimRunLeftSound() { }
    public void OnAnimDeadSound() { }
    public void OnAnimDeadEnd() { }
}
