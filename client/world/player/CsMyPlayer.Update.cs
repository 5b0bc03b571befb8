/*
 * Drives the hero from frame to frame. Update first lets a held joystick take over, then advances
 * the kind of movement that m_enState names, gives both auto-play themes their turn and, when the
 * timer is due, refreshes the automatic target. On arrival the movement methods pass on what
 * follows: a conversation, the next step of auto-play or a strike. While a skill blocks a newly
 * held joystick, the frame ends before all of this.
 */
namespace Mrvn;

// The hero's frame update.
public partial class CsMyPlayer
{
    const float c_flSearchRange = 20;

    /// <summary>How far a target may move before the hero aims again.</summary>
    const float c_flAimTolerance = 0.2f;

    protected override void Update()
    {
        if (Job == null)
            return;
        // The press that ends a lesson may have started what it taught.
        if (IsAutoPlaying && CsGameEventToIngame.Instance.IsTutorialShowing && !Input.WasReleased)
            PauseAutoPlayForTutorial();
        GiveUpUnheardSkill();
        if (IsJoystickHeld && m_enState != EnState.MoveByJoystic && IsMovable() && !World.Directing && !FollowJoystick())
            return;

        // Read before the movement step, which may switch to Idle. In the frame of arrival, the
        // themes are thus still told that the hero was moving.
        var bMoving = IsStateKindOfMove();
        UpdateMoveState();
        m_itrAutoPlay.Update(bMoving);
        m_itrAutoBattlePlay.Update(bMoving);
        if (m_timer.CheckSetTimer())
        {
            AutoSelectTarget(c_flSearchRange);
            OverDistanceResetTarget();
        }
        m_vtPrevPos = Node.Position;
    }

    static bool IsJoystickHeld => Data.JoystickDragging || Data.JoystickDown;

    /// <summary>
    /// Lets the joystick take over. Returns false while a skill blocks the hero; then nothing else happens in this frame.
    /// </summary>
    bool FollowJoystick()
    {
        if (m_csSkillStatus.IsStatusPlay || m_csSkillStatus.IsStatusAnimWithNoMove || IsOnAttackingMonster)
        {
            // Only dragging gives up auto-play here. A mere press leaves it running.
            if (Data.JoystickDragging)
                EndAutoPlayAfterSkill();
            return false;
        }
        if (m_csSkillStatus.IsStatusAnim)
        {
            // The state doesn't become MoveByJoystic here, so this branch is taken again in each
            // frame of the animation and sets the speed anew. A CastingMoveValue1 of 100 gives 1.
            ChangeHeroMoveSpeed(m_csSkillStatus.JobSkill!.CastingMoveValue1 / 100);
            if (UpdateMoveByJoystick(Data.JoystickAngle))
                ChangeState(EnState.Idle);
            return true;
        }
        m_nJoyAutoWaitCount = 0;
        ChangeState(EnState.MoveByJoystic);
        UpdateMoveByJoystick(Data.JoystickAngle);
        return true;
    }

    bool IsOnAttackingMonster => IsTransformationStateTame() && m_csTameMonster != null && m_csTameMonster.IsAttack;

    void UpdateMoveState()
    {
        switch (m_enState)
        {
            case EnState.MoveByJoystic:
                if (UpdateMoveByJoystick(Data.JoystickAngle))
                    ChangeState(EnState.Idle);
                break;
            case EnState.MoveByTouch: UpdateMoveByTouch(); break;
            case EnState.MoveForSkill: UpdateMoveForSkill(); break;
            case EnState.MoveToPos: UpdateMoveToPos(); break;
        }
    }

    void UpdateMoveByTouch()
    {
        if (!CheckHasPath(EnState.MoveByTouch) || CurrentWalk is not { Target: var trGoal } walk || !UpdateMove(walk))
            return;
        ChangeState(EnState.Idle);
        RaiseArrivalMoveByTouch(trGoal != null);
        // A goal that is no longer the selected target is not addressed. The dialog flag counts
        // for one arrival only, so it is cleared after this test.
        if (!m_bQuestDialog && trGoal != null && trGoal == m_trTarget)
            Meet(trGoal);
        m_bQuestDialog = false;
    }

    void Meet(Node tr)
    {
        if (tr.Tag == "Npc")
            TalkTo(tr);
        else if (tr.Tag == "InteractionObject")
            Use(tr);
    }

    void UpdateMoveToPos()
    {
        if (!CheckHasPath(EnState.MoveToPos) || CurrentWalk is not { } walk)
            return;
        if (!UpdateMove(walk))
        {
            AutoRidingStart();
            return;
        }
        ChangeState(EnState.Idle);
        m_bQuestDialog = false;
        // Comes last: if the theme starts another move in here, the change to Idle can't undo it.
        m_itrAutoPlay.ArrivalMoveToPos();
    }

    void UpdateMoveForSkill()
    {
        if (!IsTargetEnemy)
        {
            ChangeState(EnState.Idle);
            return;
        }
        var vtTarget = m_trTarget!.Position;
        // A target 0.15 away from MovePos keeps the present path, one 0.3 away gets a new one.
        // Arrival is measured below against the target's current position either way.
        if (Vector3.Distance(vtTarget, MovePos) > c_flAimTolerance)
            SetDestination(new(vtTarget, m_flAttackRange));
        if (UpdateMove(vtTarget, m_flAttackRange))
            StrikeOnArrival(vtTarget);
        else
            CheckHasPath(EnState.MoveForSkill);
    }

    void StrikeOnArrival(Vector3 vtTarget)
    {
        if (m_csSkillStatus.IsSkillTypeNone)
        {
            ChangeState(EnState.Idle);
            return;
        }
        m_csSkillStatus.SetStatusToPlay();
        // Riders dismount first, so that the next test finds them untransformed and they strike at
        // once. On a cart quest the hero stays on the cart and ends up dropping the skill.
        if (IsTransformationStateMount() || IsTransformationStateCart() && !IsOnCartQuest)
            ChangeTransformationState(EnTransformationState.None, true, null);
        if (IsTransformationStateNone())
        {
            LookAtPosition(vtTarget);
            if (!m_csSkillStatus.IsSkillTypeRank)
            {
                // The state is left to Attack. Only the branches that reach the end of this method
                // switch to Idle here.
                Attack();
                return;
            }
            SendRankActiveSkillCast();
            ConfirmWithoutMovement();
            return;
        }
        else if (IsTransformationStateMonster() && m_csSkillStatus.IsSkillTypeTransformation && m_csTransformationMonster != null)
        {
            m_csTransformationMonster.TransformationMonsterSkillCast(m_csSkillStatus.TransformationMonsterSkill!);
            m_csSkillStatus.OnSkillAnimStarted();
        }
        else
            DropSkills(); // there is no animation that would end it
        ChangeState(EnState.Idle);
    }
}
