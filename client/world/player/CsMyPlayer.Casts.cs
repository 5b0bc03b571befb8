/*
 * Takes a skill from the first frame of its animation to its end. The animation's start aims the
 * hero, tells the server and, for a skill that strikes, opens the record in which approved hits
 * wait for their moment. The usual end is OnAttackEnd, which clears the skill and then chooses
 * between death, a queued skill, a tapped destination and idling. GiveUpUnheardSkill leaves by the
 * same door when no animation reports, while OnAnimAttackTargetCheck breaks off a chain by a
 * shorter way.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// A skill's animation: its start, its steps and its end, and what the server is told.
public partial class CsMyPlayer
{
    /// <summary>
    /// Seconds after which a skill is cancelled if its animation never started. Otherwise it would block the hero for good.
    /// </summary>
    const float c_flMaxOrderTime = 2;

    /// <summary>
    /// The last time at which no ordered skill was waiting for its animation, so the time since
    /// then is how long the present one has waited.
    /// </summary>
    float m_flOrderTime = Time.Now;

    /// <summary>Raised when a skill has ended and nothing follows it.</summary>
    public event Delegate? EventAttackEnd;

    /// <summary>
    /// Has to be called regularly, because the time is only refreshed by calls made while nothing
    /// waits. If the last such call was at 10.0, the first call after 12.0 gives the skill up.
    /// </summary>
    void GiveUpUnheardSkill()
    {
        if (!m_csSkillStatus.IsStatusPlay)
            m_flOrderTime = Time.Now;
        else if (Time.Now - m_flOrderTime > c_flMaxOrderTime)
        {
            Log.Error($"The model of {Node.Name} has no animation for {GetAnimStatus()}");
            OnAttackEnd();
        }
    }

    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey)
    {
        ResetPathOfNavMeshAgent();
        // The animation may start after the hero has died. Nothing is cast then, and a state that
        // has moved on is put back to Dead.
        if (Dead)
        {
            if (m_enState != EnState.Dead)
                ChangeState(EnState.Dead);
            return;
        }
        (m_vtSkillMovePos, m_vtTargetPos) = (Node.Position, IsTargetEnemy ? m_trTarget!.Position : Node.Position);
        if (IsTargetEnemy && m_csSkillStatus.IsChainSkill)
            LookAtPosition(m_vtTargetPos); // it may be somebody else than at the first step
        // Skills of other types send nothing from here; a rank skill has its own
        // SendRankActiveSkillCast.
        if (m_csSkillStatus.IsSkillTypeCommon)
        {
            SendJobCommonSkillCast(m_csSkillStatus.JobCommonSkill);
            m_csSkillStatus.OnSkillAnimStarted();
        }
        else if (m_csSkillStatus.IsSkillTypeHero && m_csSkillStatus.JobSkill is { } skill)
            BeginCast(skill);
    }

    void BeginCast(CsJobSkill csJobSkill)
    {
        m_csSkillStatus.OnSkillAnimStarted();
        SetSkillCastingFixedMoveTypeData(TargetEnemy, false);
        SendSkillCastEvent(m_vtSkillMovePos);
        CsCommandEventManager.Instance.NoteSkill();
        if (IsSpecial(csJobSkill))
            m_csMyHeroInfo!.IsSpendingLak = true; // or he would begin it again before a distant server's answer
        // These open no record of hits. NetEventHitApprove shows the hits of an area skill as they
        // arrive.
        if (csJobSkill.FormTypeEnum == EnFormType.Buff || csJobSkill.TypeEnum == EnJobSkillType.AreaOfEffect)
            return;
        // Must come before the record is replaced, or hits still waiting in the old one would be
        // lost. Each chain step gets a record of its own.
        ShowRest();
        m_csHitSkillCast = new(csJobSkill.SkillId, m_csSkillStatus.GetChainSkillId());
    }

    void SendSkillCastEvent(Vector3 vtSkillMovePos)
    {
        var skill = m_csSkillStatus.JobSkill!;
        // An area skill aimed too far lands at the limit of its range, straight ahead: with a
        // range of 10 and a target at 14, it is placed 10 in front of the hero. The changed
        // position is also the one that FindAttackTarget uses later.
        if (skill.TypeEnum == EnJobSkillType.AreaOfEffect && !IsTargetInDistance(m_vtTargetPos, skill.CastRange))
            m_vtTargetPos = Node.Position + Node.Forward * skill.CastRange;
        var bAtHero = skill.HeroHitTypeEnum != EnHeroHitType.None && IsTargetEnemy && m_trTarget!.Tag is "EnemyHero" or "EnemyCart";
        Tell(ClientEventName.SkillCast, new CEBSkillCastEventBody
        {
            heroId = HeroId,
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            chainSkillId = m_csSkillStatus.GetChainSkillId(),
            heroTargetPosition = CsMrvnSession.Translate(vtSkillMovePos),
            heroTargetRotationY = Node.Angles.Y,
            skillTargetPosition = CsMrvnSession.Translate(m_vtTargetPos),
            targetHeroId = bAtHero ? Ingame!.GetHeroId(m_trTarget) : default,
        });
    }

    /// <summary>
    /// Without an argument, the skill in progress is sent; if there is none either, nothing is.
    /// </summary>
    void SendJobCommonSkillCast(CsJobCommonSkill? csJobCommonSkill)
    {
        if ((csJobCommonSkill ?? m_csSkillStatus.JobCommonSkill) is not { } skill)
            return;
        Log.Info($"CsMyPlayer.SendJobCommonSkillCast()      {skill.SkillId}");
        Tell(ClientEventName.JobCommonSkillCast, new CEBJobCommonSkillCastEventBody
        {
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            skillTargetPosition = CsMrvnSession.Translate(m_trTarget == null ? Node.Position : m_trTarget.Position),
        });
    }

    void SendRankActiveSkillCast()
    {
        if (m_csSkillStatus.RankActiveSkill is not { } skill)
            return;
        Log.Info($"CsMyPlayer.SendRankActiveSkillCast()  RankActiveSkill = {skill.SkillId}");
        // Other types ignore a selected target and are cast at the hero's own position.
        var trTarget = skill.Type == c_nAimedRankSkillType ? m_trTarget : null;
        Tell(ClientEventName.RankActiveSkillCast, new CEBRankActiveSkillCastEventBody
        {
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            target = trTarget == null ? null : HitTargetOf(trTarget),
            skillTargetPosition = CsMrvnSession.Translate(trTarget == null ? Node.Position : trTarget.Position),
        });
    }

    /// <summary>The skill moves the hero.</summary>
    public virtual void OnAnimSkillMove(int nMoveCount)
    {
        if (IsTargetEnemy)
            LookAtPosition(m_vtTargetPos);
        // The agent must not turn the hero away from the target while it moves him. The ends of
        // the skill give turning back to it.
        TurnByAgent(false);
        if (m_csSkillStatus.JobSkill == null)
            return;
        ChangeHeroMoveSpeed(m_flSkillMoveSpeed);
        if (IsAgentReady)
            m_navMeshAgent!.SetDestination(m_vtSkillMovePos);
    }

    /// <summary>Starts the next step of the current chain, in auto-battle.</summary>
    void ChainSkillAbility(CsJobSkill? csJobSkill)
    {
        // The range is that of the skill in progress, not of the next step. IsChainable is asked
        // before JobSkill is read, which must not be null there.
        if (csJobSkill == null || !IsAttackable() || !IsTargetEnemy || !m_csSkillStatus.IsChainable(csJobSkill.SkillId)
            || !IsTargetInAttackRange(m_csSkillStatus.JobSkill!.CastRange) || !CheckEnemyHeroAttackAble())
            return;
        m_csSkillStatus.Chained = true;
        ToUI.OnEventUseAutoSkill(csJobSkill.SkillId);
        Attack();
    }

    /// <summary>Ends a chain whose next step would miss, or from which the player steers away.</summary>
    public void OnAnimAttackTargetCheck()
    {
        if (!m_csSkillStatus.Chained || m_csSkillStatus.JobSkill is not { } skill
            || (!Data.JoystickDragging && IsTargetEnemy && IsTargetInAttackRange(skill.CastRange)))
            return;
        // This way out bypasses OnAttackEnd, so waiting hits have to be shown here. It neither
        // plays a queued skill nor raises EventAttackEnd.
        ShowRest();
        m_csSkillStatus.Reset();
        TurnByAgent(true);
        if (!FollowTap())
            ChangeState(EnState.Idle);
    }

    protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey)
    {
        // The idle animation is the sign that the attack's animation is over, if the skill still
        // counts as animated.
        if (m_csSkillStatus.IsStatusAnim)
            OnAttackEnd();
        else if (m_bDungeonClear)
        {
            m_bDungeonClear = false;
            ChangeState(EnState.Idle);
        }
    }

    void OnAttackEnd()
    {
        // Comes first because the steps below may begin another skill, whose state it would wipe.
        EndSkill();
        // The hero ran out of health during the skill, so his death is dealt with now, and nothing
        // queued or tapped is followed.
        if (Hp == 0)
        {
            Log.Info("MyPlayer.OnAttckEnd()      攻击结束时追加Dead处理流程 ");
            ChangeState(EnState.Idle);
            MyHeroDead();
            return;
        }
        if (PlayNextSkill())
            return;
        m_csSkillStatus.ResetNextSkill();
        if (FollowTap())
            return;
        ChangeState(EnState.Idle);
        EventAttackEnd?.Invoke();
    }

    /// <summary>Goes to the place or person that the player has tapped during the skill, if any. Returns false if the hero stays.</summary>
    bool FollowTap()
    {
        var followTap = m_followTap;
        // Cleared even if the hero can't move now, so that an old tap doesn't send him off after a
        // later skill.
        m_followTap = null;
        if (followTap == null || !IsMovable())
            return false;
        followTap();
        return true;
    }

    void EndSkill()
    {
        ShowRest();
        TurnByAgent(true);
        ResetPathOfNavMeshAgent();
        m_csSkillStatus.Reset();
        m_flAttackRange = 0;
    }

    /// <summary>Returns true if something was queued, whether or not it could be used.</summary>
    bool PlayNextSkill()
    {
        // A tap outranks the queue: false makes OnAttackEnd drop the queued skill and follow the
        // tap.
        if (!IsAttackable() || m_followTap != null || !m_csSkillStatus.IsNextSkill)
            return false;
        var bPlays = m_csSkillStatus.NextJobSkill is { } job ? PlayJobSkill(job, EnSkillStarter.UI)
            : m_csSkillStatus.NextJobCommonSkill is { } common ? PlayCommonSkill(common)
            : PlayRankActiveSkill(m_csSkillStatus.NextRankActiveSkill);
        // A refused skill is forgotten, or it would be tried again after the next one.
        if (!bPlays)
            m_csSkillStatus.ResetNextSkill();
        return true;
    }
}
