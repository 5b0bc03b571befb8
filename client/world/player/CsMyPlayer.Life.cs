using System.Globalization;
using ClientCommon;

namespace Mrvn;

// Damage, death and revival.
public partial class CsMyPlayer
{
    const float c_flDeathDelay = 0.2f;

    /// <summary>How long to wait for the fatal hit to be shown after the server has reported the death.</summary>
    const float c_flDeathNoticeDelay = 4;

    string? m_strKiller;
    DelayedCall? m_deathNotice;
    DelayedCall? m_fall;

    /// <summary>The hero is dead, but he hasn't reached the ground, and the player hasn't been told.</summary>
    bool m_bCollapses;

    /// <summary>For the server, the hero is already dead, but the player can't know it yet: the fatal hit is still to be shown.</summary>
    public bool IsFalling => Dead ? m_bCollapses : m_deathNotice is { IsDone: false };

    /// <summary>An effect that has ended mustn't count towards the displayed attributes either.</summary>
    public override void RemoveAbnormalEffect(long[]? alAbnormalStateEffectInstanceId)
    {
        base.RemoveAbnormalEffect(alAbnormalStateEffectInstanceId);
        CsBuffDebuffManager.Instance.Forget(alAbnormalStateEffectInstanceId);
    }

    public override void AttackByHit(PDHitResult HitResult, float flHitTime, PDHitResult? AddHitResult, bool bMyHero, bool bKnockback)
    {
        SetDamageText(HitResult, true);
        WearShields(HitResult);
        WearShields(AddHitResult);
        if (AddHitResult != null)
            SetDamageText(AddHitResult, true);
        if (Dead)
            return;
        if (flHitTime >= m_flHpChangeTime)
            SetHp(HpAfter(HitResult, flHitTime, AddHitResult), flHitTime);
        if (Hp == 0)
            MyHeroDead();
    }

    // Changes are timestamped, so that a result from before the last change can't undo it.
    void SetHp(int nHp, float flTime)
    {
        (m_flHpChangeTime, Hp) = (flTime, nHp);
        ToUI.OnEventMyHeroInfoUpdate();
    }

    protected override bool HeroAbnormalEffectHit(
        int nHp,
        Node? trAttacker,
        int nDamage,
        int nHpDamage,
        long[]? alRemovedAbnormalStateEffects
    )
    {
        ShowNumber(EnDamageTextType.None, nDamage, true);
        SetHp(nHp, Time.Now);
        return base.HeroAbnormalEffectHit(nHp, trAttacker, nDamage, nHpDamage, alRemovedAbnormalStateEffects);
    }

    public void NetEventHeroAbnormalStateEffectHit(
        int nHp, long[]? alRemovedAbnormalStateEffects, long lAbnormalStateEffectInstanceId, int nDamage, int nHpDamage, Node? trAttacker)
    {
        if (!HeroAbnormalEffectHit(nHp, trAttacker, nDamage, nHpDamage, alRemovedAbnormalStateEffects))
        {
            m_strKiller = Ingame?.GetName(trAttacker);
            MyHeroDead();
        }
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    protected override bool HeroTrapHit(
        int nHp,
        int nDamage,
        int nHpDamage,
        long[]? alRemovedAbnormalStateEffects,
        bool bSlowMoveSpeed,
        int nTrapPenaltyMoveSpeed
    )
    {
        ShowNumber(EnDamageTextType.None, nDamage, true);
        SetHp(nHp, Time.Now);
        return base.HeroTrapHit(nHp, nDamage, nHpDamage, alRemovedAbnormalStateEffects, bSlowMoveSpeed, nTrapPenaltyMoveSpeed);
    }

    public void NetTrapHit(
        int nHp, int nDamage, int nHpDamage, long[]? alRemovedAbnormalStateEffects, bool bSlowMoveSpeed, int nTrapPenaltyMoveSpeed,
        PDAbnormalStateEffectDamageAbsorbShield[]? apDShield)
    {
        Log.Info($"MyPlayer.NetTrapHit()             nHp = {nHp} // bSlowMoveSpeed = {bSlowMoveSpeed}");
        ChangedAbnormalStateEffectDamageAbsorbShields(apDShield);
        if (!HeroTrapHit(nHp, nDamage, nHpDamage, alRemovedAbnormalStateEffects, bSlowMoveSpeed, nTrapPenaltyMoveSpeed))
            MyHeroDead();
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    public void NetTrapEffectFinished()
    {
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"##########           NetTrapEffectFinished                    m_flOffestMoveSpeed  {m_flTrapMoveSpeed}"
            )
        );
        m_flTrapMoveSpeed = 0;
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    public void NetBuffBoxAcquire(int nBuffBoxId)
    {
        Log.Info($"NetBuffBoxAcquire    nBuffBoxId = {nBuffBoxId}");
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    public void NetBuffFinish() => ChangeHeroMoveSpeed(GetHeroMoveSpeed());

    public override void NetEventChangedMaxHp(int nMaxHp, int nHp)
    {
        base.NetEventChangedMaxHp(nMaxHp, nHp);
        CsGameData.Instance.MyHeroInfo!.UpdateBattlePower(false); // battle power depends on it
        ToUI.OnEventMyHeroInfoUpdate();
    }

    public override void NetEventChangeHp(int nHp)
    {
        base.NetEventChangeHp(nHp);
        ToUI.OnEventMyHeroInfoUpdate();
    }

    void OnEventHpPotionUse()
    {
        Log.Info($"OnEventHpPotionUse : {Node.Name} hp : {Hp}");
        m_flHpChangeTime = Time.Now;
    }

    public void NetEventSafeModeStarted()
    {
        Log.Info("NetEventSafeModeStarted");
        m_bSafeMode = true;
        if (m_trTarget != null && m_trTarget.Tag is "EnemyHero" or "EnemyCart")
            ResetTarget(); // or automatic play would go on striking in vain
    }

    public void NetEventSafeModeEnded()
    {
        Log.Info("NetEventSafeModeEnded");
        m_bSafeMode = false;
    }

    public override void NetEventBattleModeEnd()
    {
        base.NetEventBattleModeEnd();
        if (IsAutoPlaying && IsStateIdle)
            m_itrAutoPlay.StateChangedToIdle();
    }

    protected override void DamageByAbnormal(bool bSkillCancel)
    {
        Log.Info($"1. DamageByAbnormal     >>          bSkillCancel = {bSkillCancel}");
        m_vtSkillMovePos = Node.Position;
        ChangeState(EnState.Idle);
        if (!bSkillCancel)
            return;
        EndSkill();
        m_csSkillStatus.ResetNextSkill();
        ChangeState(EnState.Damage);
    }

    // Death

    void MyHeroDead()
    {
        ResetBattleMode();
        if (Dead)
            return;
        Log.Info("############                    MyHeroDead()                  ##################");
        DropSkills();
        ChangeTransformationState(EnTransformationState.None, true, null);
        ResetTarget();
        SetAutoPlay(null);
        ResetPathOfNavMeshAgent(); // he may have been dashing
        SetHp(0, Time.Now);
        (Dead, m_bCollapses) = (true, true);
        m_fall = Invoke(DelayDead, c_flDeathDelay);
    }

    /// <summary>Also whatever should have followed. Auto-battle would wait for it, and a hero who is revived would run off.</summary>
    public void DropSkills()
    {
        ShowRest();
        m_followTap = null;
        m_csSkillStatus.ResetNextSkill();
        m_csSkillStatus.Reset();
    }

    /// <summary>The server reports that a hit has killed the hero.</summary>
    public void NetEventHeroDead(Node? trKiller, PDHitResult hitResult)
    {
        Log.Info("MyPlayer.NetEventHeroHit()");
        m_strKiller = Ingame?.GetName(trKiller); // it may be gone before he has fallen
        m_deathNotice?.Cancel();
        m_deathNotice = Invoke(MyHeroDead, c_flDeathNoticeDelay);
    }

    /// <summary>The hero has been healed and sent home, so ignore what is still to be shown of the last fight.</summary>
    public void NetEventSentHome()
    {
        (m_flHpChangeTime, m_strKiller) = (Time.Now, null);
        m_deathNotice?.Cancel();
    }

    /// <summary>The hero has fallen to the ground. A hero who is revived during the fall goes on with his new life.</summary>
    public void OnAnimDeadStart()
    {
        Log.Info($"OnAnimDeadStart          CsIngameData.Instance.MyHeroDead = {World.MyHeroDead}");
        m_bCollapses = false;
        if (!Dead)
            return;
        DropSkills();
        m_csHitSkillCast = null;
        ToUI.OnEventHeroDead(m_strKiller);
        ShowDeath();
        m_strKiller = null;
    }

    static void ShowDeath()
    {
        if (World.InGameCamera != null)
            World.InGameCamera.ChangeTexture(World.MyHeroDead);
    }

    public void DeadSetting(bool bDead, bool bEffect)
    {
        Dead = bDead;
        ShowDeath();
        DropSkills();
        if (bDead)
        {
            ChangeState(EnState.Dead);
            return;
        }
        m_strKiller = null;
        m_deathNotice?.Cancel(); // it belongs to the previous life
        m_fall?.Cancel();
        if (bEffect)
            HeroReviveEffect();
        ChangeState(EnState.Idle);
    }

    // Revival

    public void NetEventRevive(float flRevivalInvincibilityRemainingTime)
    {
        Log.Info($"NetEventRevive     nHp = {Hp}");
        DeadSetting(bDead: false, bEffect: true);
        m_flHpChangeTime = Time.Now;
        if (flRevivalInvincibilityRemainingTime != 0)
            AbnormalSet((int)EnAbnormalState.Invincible, 0, 0, 0, 0, flRevivalInvincibilityRemainingTime, true);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
        TellWhereHeLay();
    }

    /// <summary>Until the fatal hit was shown, the hero kept moving on this client; for the server, he stayed where he died.</summary>
    void TellWhereHeLay() => SendMoveEvent(Node.Position);

    public void NetEventRevive(Vector3 vtPos, float flRotationY)
    {
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"NetEventRuinsReclaimRevive() vtPos = {vtPos}"));
        Run(HeroMoveDirecting(vtPos, flRotationY, true));
        DeadSetting(bDead: false, bEffect: true);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    void OnEventImmediateRevived()
    {
        m_flTrapMoveSpeed = 0;
        DeadSetting(bDead: false, bEffect: true);
        m_flHpChangeTime = Time.Now;
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
        TellWhereHeLay();
    }
}
