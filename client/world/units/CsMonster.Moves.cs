using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

public partial class CsMonster
{
    const float c_flMaxWalkTime = 5;
    const int c_nMaxSamePosCount = 50;
    const float c_flArrival = 0.1f;

    /// <summary>Don't patrol to points closer than this.</summary>
    const float c_flMinPatrol = 2;

    protected Vector3 m_vtPrevPos;
    protected Vector3 m_vtSendPrevPos;
    protected Vector3 m_vtMovePos;
    protected Vector3 m_vtNetTartgetPos;
    protected float m_flAttackDistance = 2;
    protected float m_flPatrolTimer;
    protected float m_flWalkTimer;
    protected int m_nSamePosMoveCount;

    /// <summary>The server is sending the monster back to its starting point. It can't be attacked on the way.</summary>
    protected bool m_bReturnMode;

    /// <summary>Takes effect once all queued attacks have been played.</summary>
    protected EnOwnership m_enOwnerTypeAfterChange;
    protected int m_nStopCount;
    protected float m_flMoveTimer;

    readonly CsHaste m_csHaste = new();

    void NavmeshSetting()
    {
        if (m_navMeshAgent == null)
            return;
        var flScale = m_csMonsterInfo!.Scale;
        m_navMeshAgent.Enabled = false;
        m_navMeshAgent.AngularSpeed = 2000;
        m_navMeshAgent.Acceleration = 100;
        m_navMeshAgent.StoppingDistance = c_flArrival;
        m_navMeshAgent.AutoBrake = true;
        m_navMeshAgent.AutoRepath = true;
        m_navMeshAgent.Radius = 0.3f / flScale;
        m_navMeshAgent.Height = Height / flScale;
        m_navMeshAgent.BaseOffset = 0;
        m_navMeshAgent.Avoidance = AvoidanceQuality.Low;
        m_navMeshAgent.Priority = 40;
        m_navMeshAgent.Speed = m_csMonsterInfo.MoveSpeed / 100;
        m_navMeshAgent.Enabled = true;
        Run(Settle());
    }

    // The server's positions have no reliable height, and in a new scene the ground is available slightly later than the monsters.
    IEnumerator<Wait> Settle()
    {
        if (Navigation.Mesh == null)
            yield return Wait.Until(() => Navigation.Mesh != null);
        if (!WarpToNavMesh() && Navigation.Nearest(Node.Position, c_flGroundSearch, out var vtGround))
            Node.Position = vtGround;
    }

    bool WarpToNavMesh() => Navigation.Nearest(Node.Position, c_flGroundSearch, out var vtGround) && m_navMeshAgent!.Warp(vtGround);

    void ResetPath()
    {
        if (m_navMeshAgent != null && m_navMeshAgent.HasPath)
            m_navMeshAgent.ResetPath();
    }

    protected void ChangeState(EnState enNewState)
    {
        if (m_animator == null)
            return;
        if (!m_bAttack || enNewState == EnState.Dead)
            SetClipPace(1);
        if (enNewState is not (EnState.Walk or EnState.Run))
            ResetPath();
        switch (enNewState)
        {
            case EnState.Walk:
                m_flWalkTimer = Time.Now;
                SetPace(m_csMonsterInfo!.MoveSpeed, EnAnimStatus.Walk);
                break;
            case EnState.Run:
                SetPace(m_csMonsterInfo!.BattleMoveSpeed, EnAnimStatus.Run);
                break;
            case EnState.Idle:
                m_flPatrolTimer = Time.Now;
                SetAnimStatus(EnAnimStatus.Idle);
                break;
            case EnState.Attack:
                SetAnimStatus(EnAnimStatus.Skill01 + m_nSkillIndex);
                break;
            case EnState.Damage:
                SetAnimStatus(EnAnimStatus.Idle);
                m_animator.Trigger(c_strAnimDamage);
                break;
            case EnState.Dead:
                SetAnimStatus(EnAnimStatus.Dead);
                m_animator.Trigger(c_strAnimDead);
                break;
        }
        m_enState = enNewState;
    }

    // Monster speeds are divided as integers: 250 becomes 2.
    void SetPace(int nSpeed, EnAnimStatus enAnimStatus)
    {
        ChangeHeroMoveSpeed(nSpeed / 100);
        SetAnimStatus(enAnimStatus);
    }

    protected void SetDestination(Vector3 vtPos, EnState enNewState)
    {
        if (m_navMeshAgent == null || !IsPlace(vtPos) || !m_navMeshAgent.OnMesh && !WarpToNavMesh() || vtPos.Near(m_vtMovePos) && HasWay)
            return;
        (m_vtMovePos, m_nSamePosMoveCount) = (vtPos, 0);
        m_navMeshAgent.StoppingDistance = c_flArrival;
        m_navMeshAgent.SetDestination(vtPos);
        if (enNewState == m_enState)
            return;
        m_nStopCount = 0;
        ChangeState(enNewState);
    }

    // A path that is still being calculated counts too.
    bool HasWay => m_navMeshAgent!.HasPath || m_navMeshAgent.PathPending;

    protected override void Update()
    {
        if (m_csMonsterInfo == null)
            return;
        Live();
        ShowOverdueHits();
        KeepRoom();
        FollowPushes();
        m_vtPrevPos = Node.Position;
    }

    /// <summary>The monster's behaviour for one frame, depending on its owner.</summary>
    protected virtual void Live()
    {
        if (m_bAppear)
            return;
        if (m_timer.CheckSetTimer())
            MoveSendToServer();
        if (m_bReturnMode)
            ReturnState();
        else if (m_enOwnerType == EnOwnership.Target)
            TargetUpdate();
        else if (m_enOwnerType == EnOwnership.Controller)
            ControllerUpdate();
        else if (m_enState == EnState.Dead && GetAnimStatus() != EnAnimStatus.Dead)
            ChangeState(EnState.Dead);
    }

    void ReturnState()
    {
        if (m_enState == EnState.Idle)
            StartReturn();
        else if (m_enState == EnState.Run && IsTargetInDistance(m_vtSpawnedPosition, c_flStopRange))
        {
            EndReturn();
            ChangeState(EnState.Idle);
        }
    }

    /// <summary>The blow that has ended the fight comes first, or the monster would glide home in the middle of it.</summary>
    void StartReturn()
    {
        EnableCollider(false);
        ResetSelection();
        if (!m_bAttack && m_enState != EnState.Attack)
            SetDestination(m_vtSpawnedPosition, EnState.Run);
    }

    void EndReturn()
    {
        m_bReturnMode = false;
        EnableCollider(true);
    }

    void TargetUpdate()
    {
        switch (m_enState)
        {
            case EnState.Idle or EnState.Walk when !IsPlayerOwner():
                if (!SetAttack()) // nobody else would start the queued attacks
                    GoOn(EnState.Run);
                break;
            case EnState.Idle or EnState.Walk:
                if (m_listAttackInfo.Count == 0 && m_enOwnerTypeAfterChange == EnOwnership.Controller)
                {
                    (m_enOwnerType, m_enOwnerTypeAfterChange) = (EnOwnership.Controller, EnOwnership.None);
                    m_flPatrolTimer = Rand.Range(0, Time.Now);
                }
                else if (m_bAttackAble)
                    ChangeState(EnState.Chase);
                break;
            case EnState.Chase: ChaseState(); break;
            case EnState.Run: RunState(); break;
        }
    }

    /// <summary>
    /// Moved by the server itself, because the owner's client could keep the monster away from a hero who is shooting at it. Where the
    /// server doesn't know the terrain, the monster may still have to walk round a house or a river to where the server has it.
    /// </summary>
    bool IsAlone => m_enOwnerType == EnOwnership.Target && m_guidOwnerId == default;

    /// <summary>Continues after a blow or a hit has stopped the monster, because nobody will tell it again where to go.</summary>
    void GoOn(EnState enState)
    {
        var vtWay = (m_vtMovePos - Node.Position) with { Y = 0 }; // before the first report, its height isn't reliable
        if (IsMoveAble() && vtWay.Length() > m_flAttackDistance)
            SetDestination(m_vtMovePos, enState);
    }

    void ControllerUpdate()
    {
        if (m_enState == EnState.Idle)
            IdleState();
        else if (m_enState == EnState.Walk)
        {
            KeepUp();
            WalkState();
        }
        else if (m_enState is EnState.Attack or EnState.Chase or EnState.Run)
            ChangeState(EnState.Idle);
    }

    // The patrol range also serves as the waiting time in seconds.
    void IdleState()
    {
        if (m_animator == null)
            return;
        if (m_bDungeonClear)
        {
            Run(DelayDead(0));
            return;
        }
        if (SetAttack())
            return;
        if (!IsPlayerOwner())
        {
            GoOn(EnState.Walk);
            return;
        }
        var flRange = m_csMonsterInfo!.PatrolRange;
        if (!IsMoveAble() || m_bBoss || flRange == 0 || Time.Now - m_flPatrolTimer <= flRange)
            return;
        var vtPos = RandomMovePos(m_vtSpawnedPosition, flRange);
        if (IsTargetInDistance(vtPos, c_flMinPatrol))
            return;
        m_flPatrolTimer = Time.Now;
        SetDestination(vtPos, EnState.Walk);
    }

    /// <summary>
    /// A walking monster may be late here after a blow. Those that the server leads to a goal also walk a little faster than whole metres per
    /// second.
    /// </summary>
    protected void KeepUp()
    {
        if (!IsPlayerOwner())
            ChangeHeroMoveSpeed(
                m_csHaste.Hurry(
                    m_csMonsterInfo!.MoveSpeed / 100,
                    GetDistanceFormTarget(m_vtMovePos),
                    m_csMonsterInfo.BattleMoveSpeed / 100
                )
            );
    }

    protected void WalkState()
    {
        if (!IsMoveAble())
            return;
        if (IsPlayerOwner() && Time.Now - m_flWalkTimer > c_flMaxWalkTime)
            StayHere();
        else if (UpdataeMove(m_vtMovePos, c_flStopRange))
            ChangeState(EnState.Idle);
    }

    void StayHere()
    {
        m_vtMovePos = Node.Position;
        ChangeState(EnState.Idle);
    }

    void ChaseState()
    {
        if (!IsPlayerOwner())
            return;
        if (!m_bAttackAble)
            ChangeState(EnState.Idle);
        else if (!IsTargetInDistance(MyHero!.Position, m_flAttackDistance))
            ChaseMyHero();
        else if (SetAttack())
            LookAtPosition(MyHero.Position);
    }

    void ChaseMyHero()
    {
        if (!IsMoveAble())
            return;
        SetDestination(MyHero!.Position, EnState.Run);
        if (m_navMeshAgent != null)
            m_navMeshAgent.StoppingDistance = Radius + c_flHeroRadius; // keeps a long frame from moving it into the hero
    }

    void RunState()
    {
        if (!IsMoveAble())
        {
            if (!m_bDead)
                ChangeState(EnState.Idle);
            return;
        }
        if (!IsPlayerOwner())
            ChangeHeroMoveSpeed(m_csHaste.Hurry(m_csMonsterInfo!.BattleMoveSpeed / 100, GetDistanceFormTarget(m_vtMovePos)));
        else if (!MyHero!.Position.Near(m_vtMovePos) && !IsTargetInDistance(MyHero.Position, m_flAttackDistance))
            ChaseMyHero();
        if (!UpdataeMove(m_vtMovePos, m_flAttackDistance) || SetAttack())
            return;
        m_flPatrolTimer = Time.Now;
        ChangeState(EnState.Idle);
    }

    /// <summary>Returns true on arrival. Gives up if something is in the way.</summary>
    bool UpdataeMove(Vector3 vtPos, float flStopRange)
    {
        if (IsTargetInDistance(vtPos, flStopRange))
            return IsPlayerOwner() || HasFollowed(flStopRange);
        if (!IsPlayerOwner() && !IsAlone || !Node.Position.Near(m_vtPrevPos))
            return false;
        if ((m_nSamePosMoveCount += Time.Beat) <= c_nMaxSamePosCount)
            return false;
        m_nSamePosMoveCount = 0;
        StayHere();
        return false;
    }

    // The next report may already be on its way, so wait a moment before stopping.
    bool HasFollowed(float flStopRange)
    {
        if (m_enState == EnState.Run && IsTargetInDistance(m_vtNetTartgetPos, flStopRange))
            return true;
        if (m_nStopCount == 0)
            (m_nStopCount, m_flMoveTimer) = (1, Time.Now);
        if (Time.Now - m_flMoveTimer <= 0.3f)
            return false;
        m_nStopCount = 0;
        return true;
    }

    protected void MoveSendToServer()
    {
        if (!IsPlayerOwner())
            return;
        if (!Node.Position.Near(m_vtSendPrevPos) || Node.Angles.Y != m_flRotationY)
            SendMonsterMoveEvent();
        m_vtSendPrevPos = Node.Position;
    }

    void SendMonsterMoveEvent()
    {
        m_flRotationY = Node.Angles.Y;
        var body = new CEBMonsterMoveEventBody
        {
            instanceId = m_lInstanceId,
            position = CsMrvnSession.Translate(Node.Position),
            rotationY = m_flRotationY,
        };
        CsMrvnSession.Instance.Send(ClientEventName.MonsterMove, body);
    }

    // Server events

    public void NetEventMonsterMove(Vector3 vtPos, float flRotationY)
    {
        if (IsPlayerOwner() || !IsPlace(vtPos))
            return;
        (m_nStopCount, m_flRotationY) = (0, flRotationY);
        m_csHaste.Hear();
        if (vtPos.Near(m_vtMovePos))
            ChangeEulerAngles(flRotationY);
        else if (IsMoveAble() && m_enState != EnState.Attack && m_enOwnerType != EnOwnership.None)
            SetDestination(vtPos, m_enOwnerType == EnOwnership.Controller ? EnState.Walk : EnState.Run);
        else
            m_vtMovePos = vtPos; // it glides there, or goes there after its blow
    }

    public void NetEventChangeOwnership(Guid guidOwnerId, EnOwnership enOwnership)
    {
        if (m_csMonsterInfo == null)
            return;
        var enBefore = m_enOwnerType;
        if (IsPlayerOwner())
            m_vtMovePos = Node.Position; // it no longer runs after the player's hero
        (m_guidOwnerId, m_enOwnerType, m_enOwnerTypeAfterChange, m_flAttackDistance) = (
            guidOwnerId,
            enOwnership,
            EnOwnership.None,
            c_flStopRange
        );
        if (m_bExclusive && guidOwnerId == m_guidExclusiveHeroId)
            EnableCollider(true);
        if (m_bDead)
            return;
        if (enOwnership == EnOwnership.None)
            TurnTo(EnState.Idle);
        else if (IsPlayerOwner())
            TakeOver(enBefore);
    }

    /// <summary>A blow that the server has ordered is struck before, even if nobody is left to fight. It may have ended that fight.</summary>
    void TurnTo(EnState enNewState)
    {
        if (m_enState != EnState.Attack)
            ChangeState(enNewState);
    }

    void TakeOver(EnOwnership enBefore)
    {
        m_vtSendPrevPos = new(float.NaN); // its last owner's client may have led it on, and nobody else has heard of that
        if (m_enOwnerType == EnOwnership.Target)
        {
            if (m_bAttackAble)
                m_flAttackDistance = m_csMonsterInfo!.AttackStopRange;
            TurnTo(m_bAttackAble ? EnState.Chase : EnState.Idle);
        }
        else if (enBefore == EnOwnership.Target && m_listAttackInfo.Count > 0)
            (m_enOwnerType, m_enOwnerTypeAfterChange, m_flAttackDistance) = (
                EnOwnership.Target,
                EnOwnership.Controller,
                m_csMonsterInfo!.AttackStopRange
            );
        else
            m_flPatrolTimer = Rand.Range(0, Time.Now);
    }

    public void NetEventMonsterReturnToSpawnedPosition(bool bReturnMode)
    {
        m_bReturnMode = bReturnMode;
        if (bReturnMode)
            StartReturn();
        else
        {
            EnableCollider(true);
            StayHere();
        }
    }
}
