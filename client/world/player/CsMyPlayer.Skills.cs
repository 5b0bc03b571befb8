/*
 * Turns skill requests from buttons and auto battle into attacks. A handler first checks whether
 * the hero may attack, then picks a target where the skill needs one. The skill then starts at
 * once, waits until the hero has walked into range, or is queued behind the skill being played.
 * These paths meet in m_csSkillStatus: Init gets true when the skill starts on the spot and false
 * when MoveForSkill sends the hero walking first. m_flAttackRange carries the stopping distance
 * from the range check to the walk.
 */
namespace Mrvn;

// From pressing a skill button to the animation. The server decides the result.
public partial class CsMyPlayer
{
    /// <summary>The common skill that damages a monster's mental strength. Skill 1 only affects the hero.</summary>
    const int c_nMentalSkillId = 2;
    const int c_nSelfSkillId = 1;

    /// <summary>Rank skills of this type are aimed at a target.</summary>
    const int c_nAimedRankSkillType = 1;

    /// <summary>The distance at which the hero stops when approaching a skill's target.</summary>
    float m_flAttackRange;

    static CsGameConfig Config => CsGameConfig.Instance;

    /// <summary>
    /// Without a current Ingame the comparison with true fails, so nothing can be used while no
    /// place is loaded.
    /// </summary>
    public bool IsAttackable() => !Dead && !m_bStun && !World.Directing && Ingame?.IsDungeonStart() == true;

    /// <summary>
    /// Having no target counts as allowed, so that skills which need none aren't blocked.
    /// </summary>
    public bool CheckEnemyHeroAttackAble() => m_trTarget == null || IsOpenToAttack(m_trTarget);

    /// <summary>On a continent, beginners and heroes under distortion can't be attacked.</summary>
    bool IsOpenToAttack(Node tr)
    {
        // The rule concerns enemy heroes and their carts on a continent. Monsters, and anything in
        // a dungeon, pass here.
        if (Ingame?.IsContinent() != true || tr.Tag is not ("EnemyHero" or "EnemyCart"))
            return true;
        var unit = Ingame.GetCsMoveUnit(tr);
        var hero = Ingame.GetHero(tr);
        // Both sides must have reached the minimum level. If it were 30, a hero of level 29 could
        // neither be struck by one of level 35 nor strike him. A unit or hero that isn't found
        // doesn't forbid the attack.
        return (unit == null || unit.Level >= Config.PvpMinHeroLevel)
            && Level >= Config.PvpMinHeroLevel
            && (hero == null || !hero.Distortion);
    }

    /// <summary>Without a selected enemy, a skill picks the best one nearby.</summary>
    void FindEnemyToStrike()
    {
        // The search within the standing battle range only runs if the automatic change of target
        // fails. It may find nobody either, so callers must check IsTargetEnemy again before they
        // use m_trTarget.
        if (!IsTargetEnemy && !ChangeTargetAutoToEnemy())
            SelectTargetEnemy(FindBestTarget(Config.StandingBattleRange), true);
    }

    /// <summary>
    /// Also stores the range in m_flAttackRange, which depends on the target as well as on the
    /// skill. Without a target it returns false and leaves the old value in the field.
    /// </summary>
    bool IsTargetInAttackRange(float flCastRange) =>
        m_trTarget != null && IsTargetInDistance(m_flAttackRange = GetAttackCastRange(m_trTarget, flCastRange));

    // Job skills

    bool OnEventUseSkill(CsHeroSkill csHeroSkill)
    {
        Log.Info($"OnEventUseSkill : {IsAttackable()}");
        if (!IsAttackable() || csHeroSkill.JobSkill is not { } skill)
            return false;
        // Done before the check for a mount, so that a press which only makes the hero get off has
        // already selected the enemy for the next one.
        FindEnemyToStrike();
        if (IsTransformationStateMount() || IsTransformationStateCart())
        {
            // This press is spent on getting off and reports false. Common and rank skills differ:
            // CanUseOtherSkill dismounts and lets the same press go on.
            ChangeTransformationState(EnTransformationState.None, true, null);
            return false;
        }
        if (IsTransformationStateTame())
            return UseSkillOnMonster(skill);
        if (m_csSkillStatus.IsStatusPlayAnim)
            return FollowUp(skill);
        if (m_enState == EnState.MoveForSkill && m_csSkillStatus.IsStatusReady && m_csSkillStatus.JobSkill == skill && IsTargetEnemy)
            return true; // already on the way; starting again with every press would make the hero stumble
        // Another skill was still waiting for the hero to arrive, or its enemy is gone. It is
        // cleared before the new one is set up.
        if (m_csSkillStatus.IsStatusReady)
            m_csSkillStatus.Reset();
        return PlayJobSkill(skill, EnSkillStarter.UI);
    }

    /// <summary>
    /// On a tamed monster the skill needs an enemy open to attack, who is in range or can be walked
    /// up to. Even in range it goes through MoveForSkill and doesn't call Attack itself.
    /// </summary>
    bool UseSkillOnMonster(CsJobSkill csJobSkill)
    {
        if (m_csSkillStatus.IsStatusReady)
            m_csSkillStatus.Reset();
        if (!IsTargetEnemy || !CheckEnemyHeroAttackAble() || (!IsTargetInAttackRange(csJobSkill.CastRange) && !IsMovable()))
            return false;
        LookAtPosition(m_trTarget!.Position);
        MoveForSkill(csJobSkill, EnSkillStarter.UI);
        return true;
    }

    /// <summary>Handles a skill button pressed during a skill: queues the next step of its chain, or the skill to use afterwards.</summary>
    bool FollowUp(CsJobSkill csJobSkill)
    {
        // Only a job skill can be followed up here, and not in the phase in which IsStatusPlay
        // holds.
        if (m_csSkillStatus.IsStatusPlay || m_csSkillStatus.JobSkill is not { } running || !CheckEnemyHeroAttackAble())
            return false;
        // A chain step aimed at an enemy out of range is refused without touching what is already
        // queued. Without an enemy the step is ordered regardless of distance.
        if (m_csSkillStatus.IsChainable(csJobSkill.SkillId))
            return (!IsTargetEnemy || IsTargetInAttackRange(csJobSkill.CastRange)) && OrderNextStep();
        // The && binds first: refused are the running skill pressed again while its next step is
        // queued, and a special skill pressed during a special skill.
        if (m_csSkillStatus.Chained && running == csJobSkill || IsSpecial(running) && IsSpecial(csJobSkill))
            return false;
        // One wish at a time may wait for the end of the attack, so the chain step and the
        // remembered tap give way to the new skill.
        BreakChain();
        m_csSkillStatus.SetNextJobSkill(csJobSkill);
        m_followTap = null;
        return true;
    }

    /// <summary>Drops the queued step of the chain. The skill chosen last follows the current attack instead.</summary>
    void BreakChain()
    {
        if (m_csSkillStatus.Chained)
            SetAnimStatus(EnAnimStatus.Idle);
    }

    /// <summary>
    /// The reverse of FollowUp's last steps: a skill queued for afterwards gives way to the next
    /// step of the chain.
    /// </summary>
    bool OrderNextStep()
    {
        m_csSkillStatus.ResetNextSkill();
        m_csSkillStatus.Chained = true;
        Attack();
        return true;
    }

    static bool IsSpecial(CsJobSkill csJobSkill) => csJobSkill.SkillId == Config.SpecialSkillId;

    /// <summary>Uses a skill, either at once or after walking to its target.</summary>
    public bool PlayJobSkill(CsJobSkill? csJobSkill, EnSkillStarter enSkillStarter)
    {
        if (csJobSkill == null)
            return GiveUpSkill();
        StayOnFoot();
        FindEnemyToStrike();
        // A buff needs no approach. The branches below add further reasons to start on the spot,
        // and give up if auto battle has no enemy or the starter is neither auto battle nor the
        // player.
        var bAtOnce = csJobSkill.FormTypeEnum == EnFormType.Buff;
        if (enSkillStarter == EnSkillStarter.AutoBattle && IsTargetEnemy)
        {
            ToUI.OnEventUseAutoSkill(csJobSkill.SkillId);
            bAtOnce |= IsSpecial(csJobSkill);
        }
        else if (enSkillStarter == EnSkillStarter.UI)
            bAtOnce |= !csJobSkill.IsRequireTarget || !IsTargetEnemy;
        else
            return GiveUpSkill();

        if (bAtOnce)
        {
            m_csSkillStatus.Init(csJobSkill, true, enSkillStarter, 0);
            Attack();
            return true;
        }
        // There is an enemy from here on, because a press without one has set bAtOnce. Being in
        // range isn't enough: if NavMeshDirect fails, the hero has to walk although the distance
        // would do.
        var bInReach = IsTargetInAttackRange(csJobSkill.CastRange) && NavMeshDirect(m_trTarget!.Position);
        if (!IsMovable() && !bInReach)
            return GiveUpSkill();
        // If the hero is already being steered and the enemy is out of reach, this returns false
        // without GiveUpSkill, whose change to Idle would interrupt the steering.
        if (enSkillStarter == EnSkillStarter.UI && IsJoystickHeld && (bInReach || m_enState == EnState.MoveByJoystic))
            return bInReach && StrikeInPassing(csJobSkill);
        LookAtPosition(m_trTarget!.Position);
        MoveForSkill(csJobSkill, enSkillStarter);
        return true;
    }

    /// <summary>While the player is steering, the hero walks up to nobody, so the skill must start at once.</summary>
    bool StrikeInPassing(CsJobSkill csJobSkill)
    {
        LookAtPosition(m_trTarget!.Position);
        m_csSkillStatus.Init(csJobSkill, true, EnSkillStarter.UI, 0);
        Attack();
        return true;
    }

    /// <summary>
    /// Returns false in every case, so that callers can give up and report the failure in one
    /// statement.
    /// </summary>
    bool GiveUpSkill()
    {
        m_csSkillStatus.ResetNextSkill();
        ChangeState(EnState.Idle);
        return false;
    }

    // Common and rank skills

    bool OnEventUseCommonSkill(CsJobCommonSkill csJobCommonSkill)
    {
        if (!CanUseOtherSkill())
            return false;
        if (!m_csSkillStatus.IsStatusPlayAnim)
            return PlayCommonSkill(csJobCommonSkill);
        // An animation is running, so the skill is queued and replaces a waiting chain step or
        // tap.
        BreakChain();
        m_csSkillStatus.SetNextCommonSkill(csJobCommonSkill);
        m_followTap = null;
        return true;
    }

    bool OnEventUseRankActiveSkill(CsRankActiveSkill csRankActiveSkill)
    {
        if (!CanUseOtherSkill())
            return false;
        if (!m_csSkillStatus.IsStatusPlayAnim)
            return PlayRankActiveSkill(csRankActiveSkill);
        BreakChain();
        m_csSkillStatus.SetNextRankActiveSkill(csRankActiveSkill);
        m_followTap = null;
        return true;
    }

    /// <summary>Dismounts first if necessary. In another form these skills aren't available.</summary>
    bool CanUseOtherSkill()
    {
        if (!IsAttackable())
            return false;
        // The caller will queue the skill. Going on would clear the queue and take the hero out of
        // his form in the middle of an attack.
        if (m_csSkillStatus.IsStatusPlayAnim)
            return true;
        if (IsTransformationStateMount() || IsTransformationStateCart())
            ChangeTransformationState(EnTransformationState.None, true, null);
        else if (!IsTransformationStateNone())
            return false;
        StayOnFoot();
        m_csSkillStatus.ResetNextSkill();
        return true;
    }

    public bool PlayCommonSkill(CsJobCommonSkill? csJobCommonSkill)
    {
        Log.Info($"PlayCommonSkill     csJobCommonSkill  {csJobCommonSkill?.SkillId}");
        // A missing skill has no id and ends in the default branch, like an unknown one.
        switch (csJobCommonSkill?.SkillId)
        {
            case c_nMentalSkillId: return PlayMentalSkill(csJobCommonSkill) || GiveUpSkill();
            case c_nSelfSkillId:
                // Idle must come before the coroutine sets up the skill: leaving MoveForSkill for
                // Idle calls StopSkill, which is meant for the skill he was walking for.
                ChangeState(EnState.Idle);
                Run(DelayConfirmUseCommonSkill(csJobCommonSkill));
                return true;
            default: return GiveUpSkill();
        }
    }

    bool PlayMentalSkill(CsJobCommonSkill csJobCommonSkill)
    {
        if (!IsTargetEnemy)
            ChooseMentalTarget(csJobCommonSkill);
        if (!IsTargetEnemy)
            return false;
        if (IsTargetInAttackRange(csJobCommonSkill.CastRange))
        {
            LookAtPosition(m_trTarget!.Position);
            m_csSkillStatus.Init(csJobCommonSkill, true);
            Attack();
            return true;
        }
        if (IsMovable())
            MoveForSkill(csJobCommonSkill, EnSkillStarter.UI);
        // False for a hero who is out of range and can't walk, which makes PlayCommonSkill give
        // up.
        return IsMovable();
    }

    void ChooseMentalTarget(CsJobCommonSkill csJobCommonSkill)
    {
        if (m_trTarget == null || IsSelectable(m_trTarget)) // a friend doesn't become an enemy
            m_enTarget = EnPlayerTarget.Enemy;
        var tr = FindMentalStrengthSkillTarget(csJobCommonSkill);
        if (tr == null)
            Log.Info("PlayCommonSkill     精神技没有可用目标（半径内没有活着的怪物）");
        else
            SelectTargetEnemy(tr, true);
    }

    public bool PlayRankActiveSkill(CsRankActiveSkill? csRankActiveSkill)
    {
        Log.Info($"PlayRankActiveSkill          SkillId = {csRankActiveSkill?.SkillId}");
        if (csRankActiveSkill == null)
            return GiveUpSkill();
        // An aimed skill needs an enemy and may need a walk. In range, it joins the other types
        // below and is cast on the spot.
        if (csRankActiveSkill.Type == c_nAimedRankSkillType)
        {
            FindEnemyToStrike();
            if (!IsTargetEnemy)
                return GiveUpSkill();
            if (!IsTargetInAttackRange(csRankActiveSkill.CastRange))
            {
                if (!IsMovable())
                    return GiveUpSkill();
                MoveForSkill(csRankActiveSkill, EnSkillStarter.UI);
                return true;
            }
        }
        ChangeState(EnState.Idle);
        if (csRankActiveSkill.Type == c_nAimedRankSkillType)
            LookAtPosition(m_trTarget!.Position);
        Run(DelayConfirmUseRankActiveSkill(csRankActiveSkill));
        return true;
    }

    // These skills have no animation, so they count as started a moment later. They have been used even if the hero is stunned by then.
    IEnumerator<Wait> DelayConfirmUseCommonSkill(CsJobCommonSkill csJobCommonSkill)
    {
        m_csSkillStatus.Init(csJobCommonSkill, true);
        SendJobCommonSkillCast(csJobCommonSkill);
        yield return Wait.Frame;
        // If another skill has taken over the status during the wait, only the use of this one is
        // confirmed, by its id, and the newer skill's status is left alone.
        if (m_csSkillStatus.JobCommonSkill == csJobCommonSkill)
            ConfirmWithoutMovement();
        else
            m_csSkillStatus.ConfirmUseCommonSkill(true, csJobCommonSkill.SkillId);
    }

    IEnumerator<Wait> DelayConfirmUseRankActiveSkill(CsRankActiveSkill csRankActiveSkill)
    {
        m_csSkillStatus.Init(csRankActiveSkill, true);
        SendRankActiveSkillCast();
        yield return Wait.EndOfFrame;
        if (m_csSkillStatus.RankActiveSkill == csRankActiveSkill)
            ConfirmWithoutMovement();
        else
            m_csSkillStatus.ConfirmUseRankActiveSkill(true, csRankActiveSkill.SkillId);
    }

    void ConfirmWithoutMovement()
    {
        // Start and end follow each other directly, since no animation will report them.
        m_csSkillStatus.OnSkillAnimStarted();
        OnAttackEnd(); // another skill may have been pressed in the meantime
    }

    // Skills of the monster that the hero has turned into

    bool OnEventUseTransformationMonsterSkillCast(CsMonsterSkill csMonsterSkill) =>
        IsAttackable()
        && !m_csSkillStatus.IsStatusPlayAnim
        && IsTransformationStateMonster()
        && (IsOnWayFor(csMonsterSkill) || PlayTransformationMonsterSkill(csMonsterSkill));

    /// <summary>
    /// A repeated press on the way counts as success but doesn't start the walk again.
    /// </summary>
    bool IsOnWayFor(CsMonsterSkill csMonsterSkill) =>
        m_enState == EnState.MoveForSkill && IsTargetEnemy && m_csSkillStatus.TransformationMonsterSkill == csMonsterSkill;

    public bool PlayTransformationMonsterSkill(CsMonsterSkill? csMonsterSkill)
    {
        if (csMonsterSkill == null || m_csTransformationMonster == null || m_csTransformationMonster.IsAttack)
            return false;
        FindEnemyToStrike();
        // Without an enemy the monster still performs its skill, just without turning or walking
        // first.
        if (IsTargetEnemy)
        {
            if (!IsTargetInAttackRange(csMonsterSkill.CastRange))
            {
                if (IsMovable())
                    MoveForSkill(csMonsterSkill, EnSkillStarter.UI);
                return IsMovable();
            }
            LookAtPosition(m_trTarget!.Position);
        }
        m_csTransformationMonster.TransformationMonsterSkillCast(csMonsterSkill);
        return true;
    }

    public void TrasfomationAttackStart()
    {
        ResetPathOfNavMeshAgent();
        if (IsTransformationStateMonster())
            ChangeState(EnState.Attack);
    }

    public void TrasfomationAttackEnd()
    {
        // The skill is ended before a new state is asked for, because GoOver refuses anything but
        // Attack while one is being played. A remembered tap takes precedence over standing idle.
        EndSkill();
        m_csSkillStatus.ResetNextSkill();
        if (!FollowTap())
            ChangeState(EnState.Idle);
    }

    // Approaching the target

    void MoveForSkill(CsJobSkill csJobSkill, EnSkillStarter enSkillStarter)
    {
        m_csSkillStatus.Init(csJobSkill, false, enSkillStarter, 0);
        MoveForSkill(csJobSkill.CastRange, false);
    }

    void MoveForSkill(CsJobCommonSkill csJobCommonSkill, EnSkillStarter _)
    {
        m_csSkillStatus.Init(csJobCommonSkill, false);
        MoveForSkill(csJobCommonSkill.CastRange, true);
    }

    void MoveForSkill(CsRankActiveSkill csRankActiveSkill, EnSkillStarter _)
    {
        m_csSkillStatus.Init(csRankActiveSkill, false);
        MoveForSkill(csRankActiveSkill.CastRange, true);
    }

    void MoveForSkill(CsMonsterSkill csMonsterSkill, EnSkillStarter _)
    {
        m_csSkillStatus.Init(csMonsterSkill, false);
        MoveForSkill(csMonsterSkill.CastRange, true);
    }

    /// <summary>
    /// The target must exist; callers make sure of it with IsTargetEnemy. The range is worked out
    /// again for the current target, then serves as the distance at which the walk stops.
    /// </summary>
    void MoveForSkill(float flCastRange, bool bHasPath)
    {
        m_flAttackRange = GetAttackCastRange(m_trTarget, flCastRange);
        Move(EnState.MoveForSkill, m_trTarget!.Position, m_flAttackRange, bHasPath);
    }
}
