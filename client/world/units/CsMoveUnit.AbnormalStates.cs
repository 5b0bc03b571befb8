using System.Globalization;
using ClientCommon;

namespace Mrvn;

public partial class CsMoveUnit
{
    public enum EnAbnormalState
    {
        Stun = 1, Blockade, Bleed, Burn, DecreaseAttack, DecreaseDefense, DecreaseElementDefense, IncreaseDamage, Invincible, Shield,
        WindWalk, CurseDestruction, CommonPlatelet,
        StateImmune = 101, AbsorptionShield, IncreasePDam, IncreasePDamAdd, IncreasePDamPenetrate, IncreasePDamPenetrateAdd,
        IncreasePDamCritical, IncreaseMDamDef, IncreaseMDamDefShield, IncreaseMDamDefElementDam, Suppression,
    }

    /// <summary>
    /// A suppressed unit also shows a stun effect that the server doesn't know. Its id is derived from that of the suppression and is
    /// always negative.
    /// </summary>
    static long StunLookOf(long lEffectInstanceId) => -1 - lEffectInstanceId;

    /// <summary>The increase in speed, as a fraction; 0 without wind walk.</summary>
    protected float m_flWindWalkMoveSpeed;
    protected int m_nDamageAbsorbShieldRemain;
    protected bool m_bStun;
    protected bool m_bBlockade;
    protected bool m_bSuppression;
    protected float m_flStunTimer;
    protected float m_flBlockadeTimer;
    protected float m_flSuppressionTimer;

    /// <summary>The effects shown on the unit, by the server's instance id. Each node is named after its state.</summary>
    protected readonly Dictionary<long, Node> m_dicAbnormalEffect = [];

    readonly Dictionary<EnAbnormalState, Routine> m_dicCountdown = [];
    DelayedCall? m_windWalkEnd;
    long m_lWindWalkInstanceId;

    /// <summary>Whether a state keeps the unit from acting freely.</summary>
    protected bool IsHeld => m_bStun || m_bBlockade || m_bSuppression;

    /// <summary>Called when the unit has been immobilized or is free again.</summary>
    protected virtual void OnHeldChanged() { }

    protected void AbnormalSet(
        int nAbnormalStateId, long lAbnormalStateEffectInstanceId, int nSourceJobId, int nAbnormalLevel, int nDamageAbsorbShieldRemain,
        float flRemainTime, bool bHero)
    {
        m_nDamageAbsorbShieldRemain = nDamageAbsorbShieldRemain;
        var enState = (EnAbnormalState)nAbnormalStateId;
        if (enState == EnAbnormalState.WindWalk)
            StartWindWalk(lAbnormalStateEffectInstanceId, nAbnormalLevel, flRemainTime);
        Run(ShowAbnormalEffect(enState, lAbnormalStateEffectInstanceId, flRemainTime, bHero));
        if (enState == EnAbnormalState.Suppression)
            Run(ShowAbnormalEffect(EnAbnormalState.Stun, StunLookOf(lAbnormalStateEffectInstanceId), flRemainTime, bHero));
        if (enState is EnAbnormalState.Stun or EnAbnormalState.Blockade or EnAbnormalState.Suppression)
            Hold(enState, flRemainTime);
    }

    // Ends when its time is up, whether or not an effect is shown.
    void StartWindWalk(long lEffectInstanceId, int nLevel, float flRemainTime)
    {
        var level = CsGameData.Instance.GetAbnormalState((int)EnAbnormalState.WindWalk)?.GetAbnormalStateRankSkillLevel(nLevel);
        m_flWindWalkMoveSpeed = (level?.Value1 ?? 0) / 10000f;
        m_lWindWalkInstanceId = lEffectInstanceId;
        m_windWalkEnd?.Cancel();
        m_windWalkEnd = After(flRemainTime, EndWindWalk);
    }

    void EndWindWalk()
    {
        m_windWalkEnd?.Cancel();
        (m_windWalkEnd, m_flWindWalkMoveSpeed) = (null, 0);
        OnWindWalkEnd();
    }

    /// <summary>Called when the unit's speed is back to normal.</summary>
    protected virtual void OnWindWalkEnd() { }

    // A repeated effect replaces the old one, whose end is then ignored.
    IEnumerator<Wait> ShowAbnormalEffect(EnAbnormalState enState, long lEffectInstanceId, float flRemainTime, bool bHero)
    {
        var vtPos = Node.Position + (enState == EnAbnormalState.Stun ? Vector3.UnitY * Height : default);
        var pool = CsEffectPoolManager.Instance;
        var go = pool == null ? null : pool.CreateAbnormalEffect((int)enState, Node, vtPos, bHero);
        if (go == null)
            yield break;
        go.Name = ((int)enState).ToString(CultureInfo.InvariantCulture);
        if (m_dicAbnormalEffect.TryGetValue(lEffectInstanceId, out var old))
            old.Destroy();
        m_dicAbnormalEffect[lEffectInstanceId] = go;
        yield return Wait.Seconds(flRemainTime);
        if (m_dicAbnormalEffect.GetValueOrDefault(lEffectInstanceId) == go)
            RemoveAbnormalEffect(lEffectInstanceId);
    }

    ref bool HeldBy(EnAbnormalState enState)
    {
        if (enState == EnAbnormalState.Stun)
            return ref m_bStun;
        if (enState == EnAbnormalState.Blockade)
            return ref m_bBlockade;
        return ref m_bSuppression;
    }

    ref float TimerOf(EnAbnormalState enState)
    {
        if (enState == EnAbnormalState.Stun)
            return ref m_flStunTimer;
        if (enState == EnAbnormalState.Blockade)
            return ref m_flBlockadeTimer;
        return ref m_flSuppressionTimer;
    }

    // If the state is already active, only its time is reset.
    void Hold(EnAbnormalState enState, float flSeconds)
    {
        TimerOf(enState) = flSeconds;
        if (HeldBy(enState))
            return;
        Stop(m_dicCountdown.GetValueOrDefault(enState));
        m_dicCountdown[enState] = Run(Countdown(enState));
    }

    IEnumerator<Wait> Countdown(EnAbnormalState enState)
    {
        HeldBy(enState) = true;
        OnHeldChanged();
        DamageByAbnormal(enState != EnAbnormalState.Blockade);
        for (; TimerOf(enState) > 0; TimerOf(enState) -= Time.Delta)
            yield return Wait.Frame;
        AbnormalEffectFinish(enState);
    }

    void AbnormalEffectFinish(EnAbnormalState enAbnormalState)
    {
        if (enAbnormalState is not (EnAbnormalState.Stun or EnAbnormalState.Blockade or EnAbnormalState.Suppression))
            return;
        (HeldBy(enAbnormalState), TimerOf(enAbnormalState)) = (false, 0);
        OnHeldChanged();
    }

    public virtual void RemoveAbnormalEffect(long[]? alAbnormalStateEffectInstanceId)
    {
        foreach (var lId in alAbnormalStateEffectInstanceId ?? [])
            RemoveAbnormalEffect(lId);
    }

    public void RemoveAbnormalEffect(long lAbnormalStateEffectInstanceId)
    {
        if (m_windWalkEnd != null && m_lWindWalkInstanceId == lAbnormalStateEffectInstanceId)
            EndWindWalk();
        if (!m_dicAbnormalEffect.Remove(lAbnormalStateEffectInstanceId, out var go))
            return;
        go.Destroy();
        // The unit stays immobilized while another effect of the same kind is active.
        var enState = StateOf(go);
        if (!m_dicAbnormalEffect.Values.Any(other => StateOf(other) == enState))
            AbnormalEffectFinish(enState);
        if (enState == EnAbnormalState.Suppression)
            RemoveAbnormalEffect(StunLookOf(lAbnormalStateEffectInstanceId));
    }

    static EnAbnormalState StateOf(Node goEffect) => (EnAbnormalState)int.Parse(goEffect.Name, CultureInfo.InvariantCulture);

    public void ChangedAbnormalStateEffectDamageAbsorbShields(
        PDAbnormalStateEffectDamageAbsorbShield[]? apDAbnormalStateEffectDamageAbsorbShield
    )
    {
        foreach (var shield in apDAbnormalStateEffectDamageAbsorbShield ?? [])
            if (m_dicAbnormalEffect.ContainsKey(shield.abnormalStateEffectInstanceId))
                m_nDamageAbsorbShieldRemain = shield.remainingAbsorbShieldAmount;
    }

    /// <summary>A hit wears down the unit's shields. Those that are used up disappear with it.</summary>
    protected void WearShields(PDHitResult? hitResult)
    {
        ChangedAbnormalStateEffectDamageAbsorbShields(hitResult?.changedAbnormalStateEffectDamageAbsorbShields);
        RemoveAbnormalEffect(hitResult?.removedAbnormalStateEffects);
    }

    /// <summary>
    /// One tick of damage over time. Returns false if it has killed the unit, even if the attacker is no longer in view.
    /// </summary>
    protected virtual bool HeroAbnormalEffectHit(
        int nHp,
        Node? trAttacker,
        int nDamage,
        int nHpDamage,
        long[]? alRemovedAbnormalStateEffects
    )
    {
        RemoveAbnormalEffect(alRemovedAbnormalStateEffects);
        return nHp != 0 || Dead;
    }
}
