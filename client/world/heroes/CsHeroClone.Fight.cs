/*
 * Runs the clone's attacks from animation events and applies the hits made against it. The start
 * of an attack animation reports the cast to the server and opens a record in m_csHitSkillCast.
 * Hits that the server approves wait in that record until the animation's damage event strikes,
 * and OnAttackEnd shows whatever is left. Hits on the clone change Hp and can lead to Fall, after
 * which the death animation ends the dungeon. m_csSkillStatus must hold the chosen skill before
 * Attack is called.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// The clone's attacks, and hits against it.
public partial class CsHeroClone
{
    const float c_flDeadDelay = 2;
    /// <summary>
    /// Seconds before the death animation when an abnormal state effect kills; c_flDeadDelay
    /// applies when the server reports the death itself.
    /// </summary>
    const float c_flDeadDelayByEffect = 0.2f;

    /// <summary>The hits of the current cast.</summary>
    CsHitSkillCast? m_csHitSkillCast;

    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey)
    {
        if (Dead || m_csSkillStatus.JobSkill is not { } skill || m_trTargetEnemy == null)
            return;
        // Stops the walk and sends its end to the server before the cast is reported, so that the
        // reports go out in the order move, stop, cast.
        ResetPathOfNavMeshAgent();
        (m_vtTargetPos, m_vtSkillMovePos) = (m_trTargetEnemy.Position, Node.Position);
        LookAtPosition(m_vtTargetPos);
        m_csSkillStatus.OnSkillAnimStarted();
        // Advances the chain before the event is sent and the hit record is made, because both
        // take the id from GetChainSkillId and must name the step that now starts.
        if (m_csSkillStatus.Chained)
            m_csSkillStatus.MoveNextChainSkill();
        SetSkillCastingFixedMoveTypeData(m_trTargetEnemy, false);
        SendSkillCastEvent(skill);
        if (skill.FormTypeEnum != EnFormType.Buff && skill.TypeEnum != EnJobSkillType.AreaOfEffect)
            m_csHitSkillCast = new(skill.SkillId, m_csSkillStatus.GetChainSkillId());
    }

    static void Tell(ClientEventName enName, CEBClientEventBody body) => CsMrvnSession.Instance.Send(enName, body);
    static Guid MyHeroId => Data.MyHeroInfo!.HeroId;

    void SendSkillCastEvent(CsJobSkill csJobSkill) => Tell(ClientEventName.SkillCast, new CEBSkillCastEventBody
    {
        heroId = HeroId,
        placeInstanceId = m_guidPlaceInstanceId,
        skillId = csJobSkill.SkillId,
        chainSkillId = m_csSkillStatus.GetChainSkillId(),
        heroTargetPosition = CsMrvnSession.Translate(m_vtSkillMovePos),
        heroTargetRotationY = Node.Angles.Y,
        skillTargetPosition = CsMrvnSession.Translate(m_vtTargetPos),
        targetHeroId = csJobSkill.HeroHitTypeEnum != EnHeroHitType.None ? MyHeroId : default,
    });

    /// <summary>The skill moves the clone.</summary>
    public virtual void OnAnimSkillMove(int nMoveCount)
    {
        // The move data is worked out again on the first move event of a cast; a later count keeps
        // the position already set.
        if (nMoveCount == 1)
            SetSkillCastingFixedMoveTypeData(m_trTargetEnemy, true);
        LookAtPosition(m_vtTargetPos);
        ChangeHeroMoveSpeed(m_flSkillMoveSpeed);
        TurnByAgent(false);
        if (IsAgentReady)
            m_navMeshAgent!.SetDestination(m_vtSkillMovePos);
    }

    public void OnAnimRun()
    {
        TurnByAgent(true);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    public void OnAnimTargetSelect(int nHitId)
    {
        // Ids below 1 are reported as 1, so an event with 0 sends hitId 1 and one with 3 sends 3.
        if (m_csSkillStatus.IsStatusAnim)
            FindAttackTarget(Math.Max(nHitId, 1));
    }

    void FindAttackTarget(int nHitId)
    {
        if (m_csSkillStatus.JobSkill is not { } skill)
            return;
        var area = m_csSkillStatus.GetChainSkill() is { } step
            ? (Type: step.HitAreaType, Value1: step.HitAreaValue1, Value2: step.HitAreaValue2, step.HitAreaOffsetType, step.HitAreaOffset)
            : (
                Type: skill.HitAreaType,
                Value1: skill.HitAreaValue1,
                Value2: skill.HitAreaValue2,
                skill.HitAreaOffsetType,
                skill.HitAreaOffset
            );
        // A null result becomes an empty list, so the server hears of the hit even when it strikes
        // nobody.
        var hit = CsHitArea.Find(
            Node,
            area.Type,
            area.Value1,
            area.Value2,
            area.HitAreaOffsetType,
            area.HitAreaOffset,
            m_vtTargetPos,
            Physics.Layers("Player")
        ) ?? [];
        Tell(ClientEventName.SkillHit, new CEBSkillHitEventBody
        {
            heroId = HeroId,
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            chainSkillId = m_csSkillStatus.GetChainSkillId(),
            hitId = nHitId,
            targets = [.. hit.Where(tr => tr.Tag == "Player").Select(_ => new PDHeroHitTarget(MyHeroId))],
        });
    }

    /// <summary>Ends a chain whose next step would miss.</summary>
    public void OnAnimAttackTargetCheck()
    {
        // The range is the skill's, not the step's, and a lost target counts as out of range. The
        // idle animation then ends the attack through OnEventAnimStartIdle.
        if (m_csSkillStatus.Chained && !IsInCastRange(m_csSkillStatus.JobSkill!.CastRange))
            SetAnimStatus(EnAnimStatus.Idle);
    }

    /// <summary>The server has approved a hit by the clone.</summary>
    public void NetEventHitApprove(PDHitResult HitResult, Node trTarget)
    {
        // Stamped on arrival, not when shown: AttackByHit uses this time to tell which of two hits
        // has the newer HP.
        var hit = new CsHitInfoNode(trTarget, HitResult, Time.Now);
        var bWaits =
            Data.GetJobSkill(Job?.JobId ?? 0, HitResult.skillId)?.TypeEnum != EnJobSkillType.AreaOfEffect
            && m_csSkillStatus.JobSkill != null;
        // Shown at once if no cast waits for it or the record doesn't keep it; a missing record
        // gives null, which also differs from true.
        if (!bWaits || m_csHitSkillCast?.Keep(hit) != true)
            Show(hit);
    }

    public void OnAnimApplyDamage(int nHitId) => WhenShotLands(() => Strike(nHitId));

    void Strike(int nHitId)
    {
        // The skill may have ended before the shot landed; OnAttackEnd has then shown the kept
        // hits already.
        if (m_csSkillStatus.JobSkill is not { } skill)
            return;
        DamgaeSound(skill.SkillId);
        m_csHitSkillCast?.Strike(nHitId).ForEach(Show);
    }

    void Show(CsHitInfoNode hit)
    {
        if (hit.Target == null)
            return;
        Ingame?.AttackByHit(hit.Target, hit.HitResult, hit.HitTime, hit.AddHitResult, bMyHero: false, bKnockback: false);
        AttackHitEffect(hit.Target);
    }

    /// <summary>Called when hits of a skill land.</summary>
    protected virtual void DamgaeSound(int nSkill) { }

    protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey)
    {
        if (m_csSkillStatus.IsStatusAnim)
            OnAttackEnd();
    }

    void OnAttackEnd()
    {
        // Order matters: kept hits are shown first, and ForgetSkill must come before ChangeState,
        // since GoOver refuses Idle while the old status still plays an attack.
        m_csHitSkillCast?.Rest().ForEach(Show);
        ForgetSkill();
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
        TurnByAgent(true);
        ResetPathOfNavMeshAgent();
        ChangeState(EnState.Idle);
    }

    // Hits against the clone

    public override void AttackByHit(PDHitResult HitResult, float flHitTime, PDHitResult? AddHitResult, bool bMyHero, bool bKnockback)
    {
        SetDamageText(HitResult, false);
        WearShields(HitResult);
        WearShields(AddHitResult);
        if (AddHitResult != null)
            SetDamageText(AddHitResult, false);
        if (Dead)
            return;
        // Hits can be shown in another order than they arrived. A hit stamped 10.0 that is shown
        // after one stamped 10.2 leaves Hp alone, so an older value can't undo a newer one.
        if (flHitTime >= m_flHpChangeTime)
            (m_flHpChangeTime, Hp) = (flHitTime, HpAfter(HitResult, flHitTime, AddHitResult));
        if (Hp == 0)
            Fall(0);
    }

    public void NetEventHeroAbnormalStateEffectHit(
        int nHp,
        long[]? alRemovedAbnormalStateEffects,
        long lAbnormalStateEffectInstanceId,
        int nDamage,
        int nHpDamage,
        Node? trAttacker
    )
    {
        if (!HeroAbnormalEffectHit(nHp, trAttacker, nDamage, nHpDamage, alRemovedAbnormalStateEffects))
            Fall(c_flDeadDelayByEffect);
    }

    /// <summary>Delayed, so that the final hit is seen before the clone falls.</summary>
    public void NetEventHeroDead(Node? trKiller, PDHitResult? pDHitResult) => Fall(c_flDeadDelay);

    void Fall(float flDelay)
    {
        Dead = true;
        MyHeroMoveEnd();
        if (m_capsuleCollider != null)
            m_capsuleCollider.Enabled = false;
        Ingame?.TartgetReset();
        if (flDelay > 0)
            Invoke(DelayDead, flDelay);
        else
            DelayDead();
    }

    protected override void DamageByAbnormal(bool bSkillCancel)
    {
        m_vtSkillMovePos = Node.Position;
        ChangeState(EnState.Idle);
        if (!bSkillCancel)
            return;
        // Clears the skill status first, or GoOver would refuse the change to Damage during an
        // attack.
        OnAttackEnd();
        ChangeState(EnState.Damage);
    }

    public void OnAnimDeadStart()
    {
        m_csHitSkillCast = null;
        ForgetSkill();
        Invoke(DeadEnd, 1);
    }

    static void DeadEnd() => CsDungeonManager.Instance.DungeonClear();
}

// The templates in Prefab/Player/Clone refer to these classes by name.

public abstract class CsHeroCloneOfJob : CsHeroClone
{
    protected override void DamgaeSound(int nSkill) => JobEffects!.PlaySoundDamage(m_audioSource);
}

public class CsHeroCloneGaia : CsHeroCloneOfJob
{
    protected override CsEffectHero JobEffects => CsEffectHeroGaia.Instance;
}

public class CsHeroCloneDeva : CsHeroCloneOfJob
{
    protected override CsEffectHero JobEffects => CsEffectHeroDeva.Instance;
}

public class CsHeroCloneAsura : CsHeroCloneOfJob
{
    protected override CsEffectHero JobEffects => CsEffectHeroAsura.Instance;
    protected override Node? FindHudPivot() => Node.Find("Bip01");
}

public class CsHeroCloneWitch : CsHeroCloneOfJob
{
    protected override CsEffectHero JobEffects => CsEffectHeroWitch.Instance;

    public override void OnAnimSkillMove(int nMoveCount)
    {
        // A blink jumps straight to the spot. Otherwise 0 is passed on, which skips the
        // recalculation that the base does for a count of 1.
        if (IsBlink)
            Node.Position = m_vtSkillMovePos;
        else
            base.OnAnimSkillMove(0);
    }
}
