using System.Globalization;

namespace Mrvn;

// Walking to a destination, and the effect of taps in the world.
public partial class CsMyPlayer
{
    // Frames without progress after which the speed is set again, and after which the hero gives up.
    const int c_nStuckCount = 6;
    const int c_nGiveUpCount = 31;

    /// <summary>
    /// The hero goes this far into the range of its goal, so that a push doesn't move it out again. There the button to talk is shown, too.
    /// </summary>
    public const float c_flWellWithin = 0.8f;

    const float c_flTouchStopRange = 1.5f;
    const float c_flGroundStopRange = 0.3f;
    const float c_flDefaultNpcRange = 4;

    /// <summary>A click on a well or a rock leads to its edge, if that is this near.</summary>
    const float c_flThingRange = 3;
    const float c_flLandingDelay = 0.5f;

    const float c_flRushRange = 6;
    const float c_flRushTime = 0.15f;

    int m_nSamePosMoveCount;
    bool m_bAttackRush;

    /// <summary>The player has sent the hero to an NPC or an object.</summary>
    public bool IsSent => CurrentWalk is { Target: var trGoal } && trGoal != null;

    /// <summary>Sends the hero to what the player has tapped while a skill was in progress.</summary>
    Action? m_followTap;

    /// <summary>
    /// Raised when the hero has reached a tapped target (true) or position (false). The first listener that opens a dialog stops the others
    /// from being called.
    /// </summary>
    public event Delegate<bool>? EventArrivalMoveByTouch;

    /// <summary>Set by a listener of <see cref="EventArrivalMoveByTouch"/> that has opened a dialog.</summary>
    public bool IsQuestDialog { get => m_bQuestDialog; set => m_bQuestDialog = value; }
    bool m_bQuestDialog;

    /// <summary>The model stands still until a path has been found.</summary>
    public void MoveToPos(Vector3 vtMovePos, float flStopRange, bool bTargetNpc) =>
        MoveToPos(bTargetNpc ? CsWalk.ToNpc(vtMovePos, flStopRange, flStopRange) : new(vtMovePos, flStopRange));

    public void MoveToPos(CsWalk csWalk) => Move(EnState.MoveToPos, csWalk, false);

    /// <summary>The model starts running at once.</summary>
    public void MoveToPosNear(Vector3 vtMovePos, float flStopRange) => Move(EnState.MoveToPos, vtMovePos, flStopRange, true);

    /// <summary>The player has tapped something. If a skill is in progress, the hero goes there afterwards.</summary>
    public void MoveByTouch(Vector3 vtMovePos, float flStopRange, bool bMoveByTouchTarget) =>
        MoveByTouch(new(vtMovePos, flStopRange, Target: bMoveByTouchTarget ? m_trTarget : null));

    void MoveByTouch(CsWalk csWalk)
    {
        if (IsAutoPlaying)
            SetAutoPlay(null);
        if (Move(EnState.MoveByTouch, csWalk, csWalk.Target != null && IsMovable()))
            return;
        if (m_csSkillStatus.IsStatusAnim)
            m_followTap = () => MoveByTouch(csWalk);
        ResetBattleMode(); // or he would go on striking until the end of his chain
    }

    protected override void SetDestination(CsWalk csWalk)
    {
        if (!IsAgentReady)
            return;
        base.SetDestination(csWalk);
        MyHeroMoveStart(false);
    }

    bool CheckHasPath(EnState enState)
    {
        if (m_bMoveHasPath)
            return true;
        if (!IsMovable())
            return false; // or he would run on the spot until he is free
        if (m_navMeshAgent == null || !m_navMeshAgent.HasPath)
        {
            WaitForPath();
            return false;
        }
        m_bMoveHasPath = true;
        ChangeState(enState);
        return true;
    }

    /// <summary>
    /// A path request can get lost, for example when the hero transforms. Give up after a while instead of waiting forever.
    /// </summary>
    void WaitForPath()
    {
        if ((m_navMeshAgent != null && m_navMeshAgent.PathPending) || (m_nSamePosMoveCount += Time.Beat) < c_nGiveUpCount)
            return;
        m_nSamePosMoveCount = 0;
        ChangeState(EnState.Idle);
    }

    /// <summary>Moves for one frame. Returns true on arrival. The hero may mount on the way.</summary>
    bool UpdateMove(CsWalk csWalk) => UpdateMove(csWalk.Position, csWalk.GetStopRange(IsTransformationStateNone()));

    bool UpdateMove(Vector3 vtPos, float flStopDistance)
    {
        if (!IsMovable() || m_csSkillStatus.IsStatusPlayAnim || !MakesProgress(vtPos) || m_bAttackRush)
            return false;
        if (IsTransformationStateFlight())
            return Land(vtPos, flStopDistance);
        if (IsTargetInDistance(vtPos, flStopDistance))
            return m_enState != EnState.MoveForSkill || NavMeshDirect(vtPos);
        if (IsStoryDungeon && CanRush(vtPos))
            Rush(vtPos);
        return false;
    }

    bool MakesProgress(Vector3 vtPos)
    {
        if (!Node.Position.Near(m_vtPrevPos))
            m_nSamePosMoveCount = 0;
        else if ((m_nSamePosMoveCount += Time.Beat) < c_nStuckCount)
            return true;
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
        if (m_nSamePosMoveCount < c_nGiveUpCount)
            return true;
        m_nSamePosMoveCount = 0;
        ResetPathOfNavMeshAgent();
        ChangeState(EnState.Idle);
        Log.Info("------------------------------------------------------------");
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{vtPos} , {Node.Position}"));
        return false;
    }

    bool Land(Vector3 vtPos, float flStopDistance)
    {
        if (!IsTargetInDistance(vtPos, flStopDistance + (m_navMeshAgent == null ? 0 : m_navMeshAgent.BaseOffset)))
            return false;
        After(c_flLandingDelay, () => ChangeTransformationState(EnTransformationState.None, true, null));
        return true;
    }

    bool CanRush(Vector3 vtPos) => IsTransformationStateNone() && m_enState == EnState.MoveForSkill && m_csSkillStatus.IsChainSkill
        && (EnJob)BaseJobId is EnJob.Gaia or EnJob.Witch && !m_bAcceleration
        && GetDistanceFormTarget(vtPos) is var flFar && flFar > m_flAttackRange + 1 && flFar <= c_flRushRange;

    /// <summary>The hero leaps forward and attacks.</summary>
    void Rush(Vector3 vtPos)
    {
        m_bAttackRush = true;
        ChangeDungeonCamera(EnCameraPlay.AttackRush);
        LookAtPosition(vtPos);
        var pool = CsEffectPoolManager.Instance;
        if (pool != null)
            pool.PlayEffect(CsEffectPoolManager.EnEffectOwner.None, Node, vtPos - Node.Forward, "Dash01", 1.5f);
        var vtTo = Node.Position + Node.Forward * (GetDistanceFormTarget(vtPos) - m_flAttackRange);
        m_navMeshAgent!.Enabled = false;
        Node.Position = vtTo;
        m_navMeshAgent.Enabled = true;
        m_csSkillStatus.SetStatusToPlay();
        Attack();
        After(c_flRushTime, EndRush);
    }

    void EndRush()
    {
        m_bAttackRush = false;
        ChangeDungeonCamera(EnCameraPlay.Normal);
    }

    void ResetPathOfNavMeshAgent()
    {
        if (IsAgentReady)
        {
            m_navMeshAgent!.ResetPath();
            StandStill();
            ChangeHeroMoveSpeed(GetHeroMoveSpeed());
        }
        (m_bJoyAutoMove, m_bWalk) = (false, false);
        MyHeroMoveEnd();
    }

    // Stops immediately: sliding on after the last report would require another one.
    void StandStill()
    {
        if (m_navMeshAgent != null)
            m_navMeshAgent.Velocity = default;
    }

    void RaiseArrivalMoveByTouch(bool bMoveByTouchTarget)
    {
        m_bQuestDialog = false;
        foreach (var listener in EventArrivalMoveByTouch?.GetInvocationList() ?? [])
        {
            ((Delegate<bool>)listener)(bMoveByTouchTarget);
            if (m_bQuestDialog)
                return;
        }
    }

    // Taps in the world

    void OnEventClickByTouch(Vector3 vtTouchPos, Node? goTouchObject, bool bDoubleClick)
    {
        if (IsOnAttackingMonster)
            return;
        var bStops = IsAutoPlaying && bDoubleClick;
        if (bStops)
            SetAutoPlay(null);
        if (goTouchObject == null)
            return;
        if (goTouchObject == Node)
        {
            ResetTarget();
            ChangeState(EnState.Idle);
            return;
        }
        if (goTouchObject.Tag == "NavMesh" && Input.IsMouse)
            GoTo(vtTouchPos);
        else
            Tap(goTouchObject, bStrike: !bStops);
    }

    void GoTo(Vector3 vtPos)
    {
        if (Navigation.Nearest(vtPos, c_flThingRange, out var vtGround))
            vtPos = vtGround;
        Effect.Play("way-mark", vtPos);
        MoveByTouch(vtPos, c_flGroundStopRange, false);
    }

    /// <param name="bStrike">Whether a tap on the marked enemy is an attack. On others, it marks them.</param>
    void Tap(Node go, bool bStrike)
    {
        switch (go.Tag)
        {
            case "Hero" when go != m_trTarget: SelectTarget(go, true); break;
            case "EnemyHero" or "EnemyCart" or "Monster":
                bStrike &= go == m_trTarget && IsOpenToAttack(go);
                SelectTargetEnemy(go, true);
                if (bStrike)
                    Strike();
                break;
            case "Cart" when IsTransformationStateCart() && m_csCartObject != null && m_csCartObject.Node == go: break;
            case "InteractionObject" when IsUsing(go): break;
            case "Cart" or "InteractionObject": GoToTarget(new(go.Position, c_flTouchStopRange, Target: go)); break;
            case "Npc":
                var flRange = Ingame?.GetNpcInfo(go)?.InteractionMaxRange ?? c_flDefaultNpcRange;
                GoToTarget(CsWalk.ToNpc(go.Position, flRange, flRange * c_flWellWithin, go));
                break;
        }
    }

    void Strike()
    {
        var enBefore = World.AutoBattleMode;
        ToUI.OnEventStrikeTarget();
        if (enBefore == EnBattleMode.None && World.Fight == CsFight.AgainstEverybody)
            World.Fight = CsFight.AgainstThisOne;
    }

    /// <summary>
    /// A hero whom the player is still steering obeys, too. If a quest was leading him, its end makes him forget his target, so he only
    /// chooses it then.
    /// </summary>
    void GoToTarget(CsWalk csWalk)
    {
        ToUI.OnEventJoystickReset();
        MoveByTouch(csWalk);
        SelectTarget(csWalk.Target, true);
    }
}
