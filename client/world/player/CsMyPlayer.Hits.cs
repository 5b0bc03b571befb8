/*
 * Decides whom an attack touches and when the player sees it. An animation event leads through
 * OnAnimTargetSelect to a search of the hit area, whose result goes to the server. The answer
 * comes to NetEventHitApprove, which keeps it in m_csHitSkillCast or shows it at once.
 * OnAnimApplyDamage later takes out the hits of its own event, and ShowRest those left when the
 * skill ends or the next record opens. Both end in Show, where damage, effect and aftermath follow
 * in that order.
 */
using ClientCommon;

namespace Mrvn;

// The targets of the hero's attacks. The client proposes hits, the server approves them, and they are shown at the animation's hit events.
public partial class CsMyPlayer
{
    /// <summary>Targets this close are hit in any direction.</summary>
    const float c_flBodyRange = 0.5f;
    const int c_nHitShake = 2;

    /// <summary>
    /// Belongs to one cast or chain step and is replaced by BeginCast. Null until a striking skill
    /// has begun.
    /// </summary>
    CsHitSkillCast? m_csHitSkillCast;

    // Proposing hits

    public void OnAnimTargetSelect(int nHitId) => FindAttackTarget(Math.Max(nHitId, 1));

    void FindAttackTarget(int nHitId)
    {
        if (m_csSkillStatus.JobSkill is not { } skill || Ingame == null) // an attack may outlast its place
            return;
        // Heroes are only looked for outside safe mode, and only by skills that can hit them.
        var nLayers =
            !m_bSafeMode && skill.HeroHitTypeEnum != EnHeroHitType.None ? Physics.Layers("Monster", "Hero") : Physics.Layers("Monster");
        // A chain step brings its own hit area, which replaces the whole area of the skill.
        var area = m_csSkillStatus.GetChainSkill() is { } step
            ? (Type: step.HitAreaType, Value1: step.HitAreaValue1, Value2: step.HitAreaValue2, step.HitAreaOffsetType, step.HitAreaOffset)
            : (
                Type: skill.HitAreaType,
                Value1: skill.HitAreaValue1,
                Value2: skill.HitAreaValue2,
                skill.HitAreaOffsetType,
                skill.HitAreaOffset
            );
        var hit = CsHitArea.Find(
            Node,
            area.Type,
            area.Value1,
            area.Value2,
            area.HitAreaOffsetType,
            area.HitAreaOffset,
            m_vtTargetPos,
            nLayers,
            c_flBodyRange
        );
        // Null sends nothing, but an empty result is still sent, without targets. Nodes that
        // HitTargetOf doesn't know drop out here.
        if (hit != null)
            SendSkillHitEvent([.. hit.Select(HitTargetOf).OfType<PDHitTarget>()], nHitId);
    }

    /// <summary>
    /// The tag decides which kind of id is sent: a hero goes by hero id, monsters and carts by
    /// instance id. Other tags give null. Ingame must exist.
    /// </summary>
    static PDHitTarget? HitTargetOf(Node tr) => tr.Tag switch
    {
        "Monster" => new PDMonsterHitTarget(Ingame!.GetInstanceId(tr)),
        "EnemyHero" => new PDHeroHitTarget(Ingame!.GetHeroId(tr)),
        "EnemyCart" => new PDCartHitTarget(Ingame!.GetInstanceId(tr)),
        _ => null,
    };

    void SendSkillHitEvent(PDHitTarget[] targets, int nHitId) => Tell(ClientEventName.SkillHit, new CEBSkillHitEventBody
    {
        heroId = HeroId,
        placeInstanceId = m_guidPlaceInstanceId,
        skillId = m_csSkillStatus.JobSkill!.SkillId,
        chainSkillId = m_csSkillStatus.GetChainSkillId(),
        hitId = nHitId,
        targets = targets,
    });

    public void OnAnimMentalSkill()
    {
        // The hit is sent even if effects are turned off; that setting only affects the picture
        // below.
        SendJobCommonSkillHit(1);
        var pool = CsEffectPoolManager.Instance;
        if (World.Effect != 0 && m_trTarget != null && pool != null)
            pool.PlayHitEffect(
                CsEffectPoolManager.EnEffectOwner.None,
                m_trTarget,
                m_trTarget.Position,
                m_trTarget.Rotation,
                "MetalSkill",
                0.8f
            );
    }

    void SendJobCommonSkillHit(int nHit)
    {
        // Unlike the cast, which falls back on the hero's position, a hit needs a target.
        if (!m_csSkillStatus.IsSkillTypeCommon || m_trTarget == null || Ingame == null)
            return;
        Log.Info("CsMyPlayer.SendJobCommonSkillHit()");
        Tell(ClientEventName.JobCommonSkillHit, new CEBJobCommonSkillHitEventBody
        {
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = m_csSkillStatus.JobCommonSkill!.SkillId,
            hitId = nHit,
            targetMonsterInstanceId = Ingame.GetInstanceId(m_trTarget),
        });
    }

    // Approved hits

    public void NetEventHitApprove(PDHitResult hitResult, Node trTarget)
    {
        var hit = new CsHitInfoNode(trTarget, hitResult, Time.Now);
        // Only hits of the skill in progress can wait for its animation. An answer that arrives
        // after another skill has begun is shown at once.
        var bWaits =
            m_csSkillStatus.JobSkill is { } skill && skill.TypeEnum != EnJobSkillType.AreaOfEffect && skill.SkillId == hitResult.skillId;
        // A missing record and a refusal by Keep both count as not kept, so the hit is shown now.
        if (!bWaits || m_csHitSkillCast?.Keep(hit) != true)
            Show(hit);
    }

    /// <summary>The animation has reached a hit event.</summary>
    public void OnAnimApplyDamage(int nHitId) => WhenShotLands(() => Strike(nHitId));

    void Strike(int nHitId)
    {
        // WhenShotLands decides when this runs, so the skill may be over by then.
        if (m_csSkillStatus.JobSkill is not { } skill || m_csHitSkillCast == null)
            return;
        DamgaeSound(skill.SkillId);
        var hits = m_csHitSkillCast.Strike(nHitId);
        // The camera shakes even if no hit has been approved yet.
        if (World.InGameCamera != null)
            World.InGameCamera.DoShake(c_nHitShake, !m_csSkillStatus.IsChainSkill);
        foreach (var hit in hits)
        {
            if (hit.Target != null)
                ToUI.OnEventHitCombo();
            Show(hit);
        }
    }

    /// <summary>Called when hits of a skill land.</summary>
    protected virtual void DamgaeSound(int nSkill) { }

    /// <summary>Shows the hits whose moment in the animation will never come, so that none is lost.</summary>
    void ShowRest()
    {
        foreach (var hit in m_csHitSkillCast?.Rest() ?? [])
            Show(hit);
    }

    void Show(CsHitInfoNode hit)
    {
        // A target that is gone takes the hit's aftermath with it.
        if (hit.Target == null)
            return;
        Ingame?.AttackByHit(hit.Target, hit.HitResult, hit.HitTime, hit.AddHitResult, bMyHero: true, bKnockback: false);
        AttackHitEffect(hit.Target);
        hit.Aftermath?.Invoke();
    }

    /// <summary>Does something to a unit, but not before the player sees the blow that has caused it.</summary>
    public void FollowHit(Node trTarget, Action aftermath)
    {
        // The newest blow counts: with two on the same monster in the list, the aftermath comes
        // with the second. Without any, it happens at once.
        if (m_csHitSkillCast?.HitInfoNodeList.FindLast(hit => hit.Target == trTarget) is { } hit)
            hit.Aftermath += aftermath;
        else
            aftermath();
    }
}
