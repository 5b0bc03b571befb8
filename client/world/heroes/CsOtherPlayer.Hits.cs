/*
 * Applies damage, effects and death to another player's hero. HP reaches the hero through
 * ChangeHp, which also records the time it is valid for, so a hit shown late can't overwrite a
 * newer value. Death ends in DelayDead, called directly when a shown hit finds the HP at 0, or by
 * Invoke after a report of death, a lethal effect or a trap. Several of these may come for one
 * death, and the Dead flag lets only the first take effect.
 */
using ClientCommon;

namespace Mrvn;

// Damage, effects and death.
public partial class CsOtherPlayer
{
    const float c_flDeadDelay = 2;
    const float c_flDeadDelayByEffect = 0.2f;

    /// <summary>A rival who hasn't hit the player's hero for so many seconds has turned to something else.</summary>
    const float c_flGrudge = 8;

    /// <summary>
    /// Set when the server approves a hit on the player's hero. The initial value lies so far back
    /// that IsAfterMyHero is false until then.
    /// </summary>
    float m_flStruckMyHero = float.MinValue;

    /// <summary>Whether this hero is attacking the player's hero, who can strike back.</summary>
    public bool IsAfterMyHero => !Dead && Node.Tag == c_strTagEnemyHero && Time.Now - m_flStruckMyHero < c_flGrudge;

    /// <summary>
    /// Without the null test, an unknown attacker would match while the player's hero doesn't
    /// exist.
    /// </summary>
    static bool IsByMyHero(Node? trAttacker) => trAttacker != null && trAttacker == Data.MyHeroTransform;

    public override void AttackByHit(PDHitResult HitResult, float flHitTime, PDHitResult? AddHitResult, bool bMyHero, bool bKnockback)
    {
        if (IsByMyHero(Ingame?.GetAttacker(HitResult.attacker)))
        {
            SetDamageText(HitResult, false);
            if (AddHitResult != null)
                SetDamageText(AddHitResult, false);
        }
        // Shields wear even if the hit is too old to change the HP or the hero is already dead.
        WearShields(HitResult);
        WearShields(AddHitResult);
        if (Dead)
            return;
        // flHitTime is when the hit was approved, not when it is shown. If a hit from 10.0 is
        // shown at 10.6 and healing was reported at 10.3, the healed HP stays. Hits with equal
        // times both count.
        if (flHitTime >= m_flHpChangeTime)
            ChangeHp(HpAfter(HitResult, flHitTime, AddHitResult), flHitTime);
        if (Hp == 0)
            DelayDead();
    }

    void ChangeHp(int nHp) => ChangeHp(nHp, Time.Now);

    void ChangeHp(int nHp, float flTime)
    {
        m_flHpChangeTime = flTime;
        Hp = nHp;
    }

    public void NetEventHeroAbnormalStateEffectHit(
        int nHp, long[]? alRemovedAbnormalStateEffects, long lAbnormalStateEffectInstanceId, int nDamage, int nHpDamage, Node? trAttacker)
    {
        if (!HeroAbnormalEffectHit(nHp, trAttacker, nDamage, nHpDamage, alRemovedAbnormalStateEffects))
            DieSoon();
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    protected override bool HeroAbnormalEffectHit(
        int nHp,
        Node? trAttacker,
        int nDamage,
        int nHpDamage,
        long[]? alRemovedAbnormalStateEffects
    )
    {
        if (IsByMyHero(trAttacker))
            ShowNumber(EnDamageTextType.None, nDamage, false);
        // Stamped with the current time, so hits approved earlier but still waiting for their
        // animation no longer change the HP.
        ChangeHp(nHp);
        return base.HeroAbnormalEffectHit(nHp, trAttacker, nDamage, nHpDamage, alRemovedAbnormalStateEffects);
    }

    public void NetTrapHit(
        int nHp, int nDamage, int nHpDamage, long[]? alRemovedAbnormalStateEffects, bool bSlowMoveSpeed, int nTrapPenaltyMoveSpeed,
        PDAbnormalStateEffectDamageAbsorbShield[]? apDAbnormalStateEffectDamageAbsorbShield)
    {
        ChangedAbnormalStateEffectDamageAbsorbShields(apDAbnormalStateEffectDamageAbsorbShield);
        if (!HeroTrapHit(nHp, nDamage, nHpDamage, alRemovedAbnormalStateEffects, bSlowMoveSpeed, nTrapPenaltyMoveSpeed))
            DieSoon();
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
        ChangeHp(nHp);
        return base.HeroTrapHit(nHp, nDamage, nHpDamage, alRemovedAbnormalStateEffects, bSlowMoveSpeed, nTrapPenaltyMoveSpeed);
    }

    /// <summary>The hero was already slowed by a trap when it came into view.</summary>
    public void NetStartTrap() => m_flTrapMoveSpeed = (Data.AncientRelic?.TrapPenaltyMoveSpeed ?? 0) / 10000f;

    public void NetTrapEffectFinished()
    {
        m_flTrapMoveSpeed = 0;
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    void DieSoon()
    {
        // The target is released at once, though the hero falls only 0.2 seconds later.
        Invoke(DelayDead, c_flDeadDelayByEffect);
        ResetTarget();
    }

    /// <summary>Delayed, so that the final hit is seen before the hero falls.</summary>
    public void NetEventHeroDead(PDHitResult? pDHitResult)
    {
        Invoke(DelayDead, c_flDeadDelay);
        ResetTarget();
    }

    public void NetEventEvtHeroHpRestored(int nHp) => ChangeHp(nHp);

    protected override void DelayDead()
    {
        if (Dead)
            return;
        ChangeHp(0);
        // Set before the casts end: AddHeroHitSkillCast refuses a dead hero, so the emptied queue
        // stays empty.
        Dead = true;
        SetCollider(false);
        ResetTarget();
        EndAllCasts();
        base.DelayDead();
    }

    public void OnAnimDeadStart()
    {
        m_csSkillStatus.Reset();
        EndAllCasts();
    }

    /// <summary>A state that immobilizes the hero also cancels its pending skills for good, and ends a dash.</summary>
    protected override void DamageByAbnormal(bool bSkillCancel)
    {
        (m_vtSkillMovePos, m_vtMovePos) = (Node.Position, m_vtSeenPos);
        if (m_csSkillStatus.IsStatusPlayAnim)
            ClearPath();
        ChangeState(EnState.Idle);
        if (!bSkillCancel)
            return;
        // Must come in addition to EndSkill, which forgets the current cast but leaves the queue
        // and its waiting hits alone.
        EndAllCasts();
        EndSkill();
        ChangeState(EnState.Damage);
    }
}
