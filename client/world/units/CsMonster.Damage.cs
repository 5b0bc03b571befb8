/*
 * Applies hits, abnormal states, taming and dungeon events to a monster and carries out its death.
 * HP changes carry a time in m_flHpChangeTime, so that a hit stamped earlier than the last change
 * no longer alters HP. The ways to die meet in the DelayDead coroutine, which marks the monster
 * dead, switches off its agent and collider, tells the dungeon or scene and finally calls
 * SendMonsterDead. Taming also sets Dead, but goes through Tamed and skips the death steps.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsMonster
{
    /// <summary>The only kind of monster that is just an obstacle. It disappears at once.</summary>
    const string c_strBarricade = "mon_11001_Barricade";

    bool IsBarricade => m_csMonsterInfo!.MonsterCharacter.TemplateName == c_strBarricade;

    public override void AttackByHit(PDHitResult HitResult, float flHitTime, PDHitResult? AddHitResult, bool bMyHero, bool bKnockback)
    {
        // Comes before the checks below, so even a late hit, or one on a dead monster, still ends
        // the effects it removes.
        RemoveAbnormalEffect(HitResult.removedAbnormalStateEffects);
        RemoveAbnormalEffect(AddHitResult?.removedAbnormalStateEffects);
        if (MyHero != null && Ingame?.GetAttacker(HitResult.attacker) == MyHero)
        {
            SetDamageText(HitResult, false);
            if (AddHitResult != null)
                SetDamageText(AddHitResult, false);
        }
        // Only HP and reactions depend on the order of hits. With the last change at 10.0, a hit
        // stamped 9.8 stops here, while one stamped exactly 10.0 still counts.
        if (m_bDead || flHitTime < m_flHpChangeTime)
            return;
        (m_flHpChangeTime, Hp) = (flHitTime, HpAfter(HitResult, flHitTime, AddHitResult));
        if (bMyHero)
            ShowHitByMyHero();
        // Death outranks the flinch. The three states form a single pattern, so bMyHero and
        // CanFlinch apply to Walk and Run as well as to Idle.
        if (m_nHp == 0)
            Run(DelayDead(0));
        else if (bMyHero && CanFlinch && m_enState is EnState.Idle or EnState.Walk or EnState.Run)
            m_animator!.Trigger(c_strAnimRunDamage);
    }

    /// <summary>
    /// Queued or running attacks rule out the flinch, so its trigger doesn't cut into a blow. The
    /// caller relies on the null check here when it uses m_animator.
    /// </summary>
    bool CanFlinch =>
        m_enMonsterInstanceType != MonsterInstanceType.OsirisMonster
        && m_listAttackInfo.Count == 0
        && m_animator != null
        && !m_bAttack
        && !m_bBoss;

    void ShowHitByMyHero()
    {
        ShowParticleEffect();
        // A HUD already made, for example by a dungeon event, is kept.
        if (!m_bBoss && m_rtfHUD == null)
            CreateHUD("", false);
    }

    void ShowParticleEffect() => Run(CsDissolveHelper.Brilliantly(CsDissolveHelper.MaterialOf(Node), 100, 0.2f));

    protected override void DamageByAbnormal(bool bSkillCancel)
    {
        if (bSkillCancel && m_animator != null && !m_bBoss)
            m_animator.Trigger(c_strAnimRunDamage);
    }

    /// <summary>
    /// Stamping the change with the current time means that a hit from before the restoration can't
    /// overwrite the restored HP.
    /// </summary>
    public void NetEventMonsterHpRestored(int nHp)
    {
        if (!m_bDead)
            (m_flHpChangeTime, Hp) = (Time.Now, nHp);
    }

    // Abnormal states

    public void NetEventMonsterAbnormalStateEffectStart(
        long lAbnormalStateEffectInstanceId,
        int nAbnormalStateId,
        int nSourceJobId,
        int nLevel,
        int nDamageAbsorbShieldRemainingAbsorbAmount,
        float flRemainTime, long[]? alRemovedAbnormalStateEffects)
    {
        RemoveAbnormalEffect(alRemovedAbnormalStateEffects);
        AbnormalSet(nAbnormalStateId, lAbnormalStateEffectInstanceId, nSourceJobId, nLevel, 0, flRemainTime, true);
        // IsHeld is read after AbnormalSet so that it can reflect the new effect. TurnTo leaves a
        // monster in the Attack state alone, so a blow under way is finished.
        if (!m_bDead && IsHeld)
            TurnTo(EnState.Idle);
    }

    public void NetEventMonsterAbnormalStateEffectHit(
        int nHp,
        long[]? alRemovedAbnormalStateEffects,
        long lAbnormalStateEffectInstanceId,
        int nDamage,
        int nHpDamage,
        PDAttacker? attacker
    )
    {
        Log.Info($"NetEventMonsterAbnormalStateEffectHit      Hp = {m_nHp}  //  nHp = {nHp}  //  nHpDamage = {nHpDamage}");
        ShowNumber(EnDamageTextType.None, nDamage, false);
        RemoveAbnormalEffect(alRemovedAbnormalStateEffects);
        // A dead monster still shows the number and loses the effects, but its HP stays as it is
        // and no second death starts.
        if (m_bDead)
            return;
        (m_flHpChangeTime, Hp) = (Time.Now, nHp);
        if (nHp == 0)
            Run(DelayDead(0));
    }

    public void NetEventMonsterAbnormalStateEffectFinished(long lAbnormalStateEffectInstanceId) =>
        RemoveAbnormalEffect(lAbnormalStateEffectInstanceId);

    // Taming

    public void NetEventMonsterMentalHit(
        Guid guidTamerId,
        int nMentalStrength,
        int nMentalStrengthDamage,
        long[]? alRemovedAbnormalStateEffects
    )
    {
        MentalStrength = nMentalStrength;
        ShowNumber(EnDamageTextType.None, nMentalStrengthDamage, false);
        RemoveAbnormalEffect(alRemovedAbnormalStateEffects);
        // At zero or below the monster is tamed; m_bDead keeps a repeated message from taming it
        // twice.
        if (nMentalStrength > 0)
            ShowParticleEffect();
        else if (!m_bDead)
            Tamed(guidTamerId);
    }

    // The monster continues to exist as the mount of the hero who tamed it, and no longer attacks anyone.
    void Tamed(Guid guidTamerId)
    {
        // Idle comes first because ChangeState also clears the path, which needs to happen before
        // SwitchOff disables the agent.
        ChangeState(EnState.Idle);
        Dead = true;
        SwitchOff();
        ResetSelection();
        if (guidTamerId == MyHeroId)
        {
            // Only the tamer's own client attaches the mount component; on the others the monster
            // just leaves the list.
            var tame = Node.Add<CsTameMonster>();
            Enabled = false;
            tame.Init(this, guidTamerId);
        }
        ShowWaitingHits();
        LeaveList();
    }

    void SwitchOff()
    {
        if (m_navMeshAgent != null)
            m_navMeshAgent.Enabled = false;
        if (m_capsuleCollider != null)
            (m_capsuleCollider.IsTrigger, m_capsuleCollider.Enabled) = (false, false);
    }

    // Death

    /// <summary>The server reports the death. The fatal hit is usually shown first, so wait a little.</summary>
    public void NetEventMonsterDead() => Run(DelayDead(2.5f));

    /// <summary>
    /// Can be started for several reasons; the first one to finish counts. It never takes effect within the call that starts it, because
    /// the scene may be iterating over its monsters.
    /// </summary>
    protected IEnumerator<Wait> DelayDead(float flDelay)
    {
        yield return Wait.Seconds(flDelay);
        // Checked after the wait, as another death may have overtaken this one. If the server's
        // report waits 2.5 seconds and the fatal hit starts DelayDead(0) after 1 second, the hit
        // wins and the report ends here.
        if (m_bDead)
            yield break;
        Dead = true;
        (m_flHpChangeTime, Hp) = (Time.Now, 0);
        SwitchOff();
        CsDissolveHelper.ResetBrilliantly(CsDissolveHelper.MaterialOf(Node));
        TellDeath();
        ResetSelection();
        ShowWaitingHits();
        // An ordinary monster with an animator takes 2.5 + 1.5 = 4 seconds until SendMonsterDead,
        // a story boss 3 + 1.5 = 4.5. A barricade that is no story boss skips both waits.
        if (IsStoryBossMonster())
        {
            BossDead();
            yield return Wait.Seconds(3);
        }
        else if (!IsBarricade && m_enState != EnState.Dead && m_animator != null)
        {
            ChangeState(EnState.Dead);
            yield return Wait.Seconds(2.5f);
        }
        if (!IsBarricade)
            yield return Wait.Seconds(1.5f);
        SendMonsterDead();
    }

    /// <summary>
    /// Reached once per death, behind the m_bDead check in DelayDead. Tamed doesn't call it, so
    /// taming yields neither gold nor a halidom kill.
    /// </summary>
    void TellDeath()
    {
        if (m_enMonsterInstanceType == MonsterInstanceType.ExpDungeonLakChargeMonster)
            CsDungeonManager.Instance.LakMonsterDead();
        else if (m_enMonsterInstanceType == MonsterInstanceType.OsirisMonster)
            Ingame?.CreateGold(Node);
        else if (m_enMonsterInstanceType == MonsterInstanceType.FearAltarHalidomMonster)
            CsDungeonManager.Instance.OnEventFearAltarHalidomMonsterKill();
    }

    void BossDead()
    {
        // Entering Dead again would fire the death trigger a second time.
        if (m_enState != EnState.Dead)
            ChangeState(EnState.Dead);
        var camera = CsIngameData.Instance.InGameDungeonCamera;
        if (camera != null)
            camera.ChangeDungeonCameraState(EnCameraPlay.BossDead);
        CsGameEventToUI.Instance.OnEventHideMainUI(true);
    }

    protected virtual void SendMonsterDead()
    {
        m_listAttackInfo.Clear();
        Ingame?.MonsterDead(m_lInstanceId);
    }

    public virtual void OnAnimDeadEnd()
    {
        m_listAttackInfo.Clear();
        Run(CsDissolveHelper.LinearDissolve(Node, 0, 1, 2));
        // Worked out before LeaveList, while this monster may still be in the list, so a count of
        // 1 means that no other is left. The relic boss counts as last however many remain.
        var bLast =
            CsGameData.Instance.ListMonsterObjectInfo.Count < 2 || m_enMonsterInstanceType == MonsterInstanceType.AncientRelicBossMonster;
        if (m_bDungeonClear && !IsStoryBossMonster() && bLast)
            CsDungeonManager.Instance.DungeonClear();
        LeaveList();
        if (!IsStoryBossMonster())
            Invoke(SendMonsterDead, 4);
    }

    public void EscapeMonsterDead() => Node.DestroyNow();

    // Dungeons

    void OnEventDungeonResult(bool bSuccess)
    {
        // A failed dungeon leaves the monsters as they are. After a success, m_bDungeonClear also
        // lets IdleState start a death and OnAnimDeadEnd report the clear.
        if (!bSuccess)
            return;
        (m_bDungeonClear, m_guidOwnerId, m_enOwnerType) = (true, MyHeroId, EnOwnership.Controller);
        Run(DelayDead(0));
    }

    public void NetEventDungeonClear() => Run(DelayDead(0));

    public void NetEventStartEliteDungeon() => StartDungeon();
    public void NetEventStartProofOfValor() => StartDungeon();

    void StartDungeon()
    {
        if (m_guidOwnerId == m_guidExclusiveHeroId)
            EnableCollider(true);
    }

    public void NetEventSetStoryDungeonMoneter(EnStoryMonsterType enStoryMonsterType)
    {
        m_enStoryMonsterType = enStoryMonsterType;
        if (MyHero != null)
            Node.LookAt(MyHero.Position);
        // A boss is announced to the UI and leaves m_rtfHUD unset, while the others keep their HUD
        // there, which stops ShowHitByMyHero from creating another.
        if (enStoryMonsterType == EnStoryMonsterType.Boss)
            CsGameEventToUI.Instance.OnEventCreateBossMonster(m_lInstanceId, m_csMonsterInfo!, 1);
        else
            m_rtfHUD = CsDungeonManager.Instance.OnEventCreateMonsterHUD(m_lInstanceId, m_csMonsterInfo!, false, m_nHalidomId);
    }

    /// <summary>
    /// The type set here later makes TellDeath report the kill to the dungeon manager.
    /// </summary>
    public void NetEventSetFearAltarHalidomMonster(int nHalidomId)
    {
        (m_enMonsterInstanceType, m_nHalidomId) = (MonsterInstanceType.FearAltarHalidomMonster, nHalidomId);
        m_rtfHUD = CsDungeonManager.Instance.OnEventCreateMonsterHUD(m_lInstanceId, m_csMonsterInfo!, false, nHalidomId);
    }

    public void NetEventMonsterSummonSkillCast() => Log.Info("NetMonsterSummonSkillCast()    怪物召唤技能施放开始。");
}
