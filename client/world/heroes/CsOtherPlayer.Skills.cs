using ClientCommon;

namespace Mrvn;

// The hero's skills as reported by the server. Hits are held back until the animation's hit event. No approved hit is lost: one that has
// missed its event is shown at once.
public partial class CsOtherPlayer
{
    const int MAX_BEGINATTACKCOUNT = 3;

    /// <summary>The only common skill with an animation; the others just turn the hero.</summary>
    const int c_nMentalSkillId = 2;

    /// <summary>Seconds after which a skill is cancelled if its animation never started.</summary>
    const float c_flMaxOrderTime = 2;

    /// <summary>A cast reported by the server. ChainSkillId is the step within a chain, or 0.</summary>
    public sealed record CsNetSkill(
        int SkillId,
        int ChainSkillId,
        float RotationY,
        Vector3 HeroPos,
        Vector3 TargetPos,
        EnSkillType SkillType
    );

    /// <summary>A cast with the hits that wait for its animation.</summary>
    public class CsHeroHitSkillCast(CsNetSkill csNetSkill) : CsHitSkillCast(csNetSkill.SkillId, csNetSkill.ChainSkillId)
    {
        public CsNetSkill NetSkill => csNetSkill;
    }

    /// <summary>Oldest first.</summary>
    readonly List<CsHeroHitSkillCast> m_listHeroAttackInfo = [];

    /// <summary>
    /// The queue was full when the last cast arrived. Until the next one starts, its hits are shown with those of the newest queued cast.
    /// </summary>
    bool m_bOverAttackSkillCast;
    float m_flOrderTime;

    /// <summary>The cast that the model should play, and the one it is playing.</summary>
    CsHeroHitSkillCast? m_csOrderedCast, m_csPlayedCast;

    public void NetEventHeroSkillCast(int nSkillId, int nChainSkillId, Vector3 vtHeroPos, Vector3 vtTargetPos)
    {
        AddHeroHitSkillCast(new(nSkillId, nChainSkillId, m_flRotationY, vtHeroPos, vtTargetPos, EnSkillType.Hero));
        PlayNextSkill();
    }

    public void NetEventHeroJobCommonSkillCast(int nSkillId, Vector3 vtTargetPos)
    {
        FaceAndRest(vtTargetPos);
        if (Data.GetJobCommonSkill(nSkillId) is not { SkillId: c_nMentalSkillId })
            return;
        AddHeroHitSkillCast(new(nSkillId, 0, m_flRotationY, Node.Position, vtTargetPos, EnSkillType.Common));
        PlayNextSkill();
    }

    public void NetEventHeroRankActiveSkillCast(int nSkillId, Vector3 vtTargetPos) => FaceAndRest(vtTargetPos);

    void FaceAndRest(Vector3 vtTargetPos)
    {
        LookAtTarget(vtTargetPos, vtTargetPos);
        ChangeState(EnState.Idle);
    }

    /// <summary>
    /// Without an enemy, the target is the hero's own spot. Looking there would turn it anywhere, so it looks where the skill leads it, or
    /// where it has looked last.
    /// </summary>
    void LookAtTarget(Vector3 vtTargetPos, Vector3 vtHeroPos)
    {
        if (!IsTargetInDistance(vtTargetPos, c_flIdleTolerance))
            LookAtPosition(vtTargetPos);
        else if (!IsTargetInDistance(vtHeroPos, c_flIdleTolerance))
            LookAtPosition(vtHeroPos);
        else
            LookAsReported();
        m_flNextRotationY = null;
    }

    public void NetEventTransformationMonsterSkillCast(int nSkillId, Vector3 vtTargetPos)
    {
        if (m_csTransformationMonster == null)
            return;
        m_nTransformationMonsterSkillId = nSkillId;
        LookAtPosition(vtTargetPos);
        if (Data.GetMonsterSkill(nSkillId) is { } skill)
            m_csTransformationMonster.TransformationMonsterSkillCast(skill);
    }

    // A dead hero never plays its skills, so their hits would wait forever.
    void AddHeroHitSkillCast(CsNetSkill csNetSkill)
    {
        if (Dead)
            return;
        m_bOverAttackSkillCast = m_listHeroAttackInfo.Count >= MAX_BEGINATTACKCOUNT;
        if (!m_bOverAttackSkillCast)
            m_listHeroAttackInfo.Add(new(csNetSkill));
    }

    /// <summary>The newest cast.</summary>
    CsHeroHitSkillCast? FindSkillCast() => m_listHeroAttackInfo.Count == 0 ? null : m_listHeroAttackInfo[^1];

    /// <summary>Returns true if a skill started that isn't a later step of a chain.</summary>
    bool PlayNextSkill()
    {
        if (Dead || FindSkillCast()?.NetSkill is not { } cast)
            return false;
        if (IsTargetInDistance(m_vtMovePos, c_flStopRange))
            ClearPath();
        else if (IsAgentReady)
            m_navMeshAgent!.SetDestination(m_vtMovePos);
        if (cast.SkillType == EnSkillType.Common && Data.GetJobCommonSkill(cast.SkillId) is { } common)
            SetAttack(common);
        if (cast.SkillType != EnSkillType.Hero || Data.GetJobSkill(Job!.JobId, cast.SkillId) is not { } skill)
            return false;
        if (!IsHeld)
            m_vtMovePos = m_vtSkillMovePos = cast.HeroPos;
        var bLaterStep = cast.ChainSkillId is 2 or 3;
        if (!bLaterStep && m_csSkillStatus.IsStatusAnim)
            return false;
        SetAttack(skill);
        return !bLaterStep;
    }

    void SetAttack(CsJobSkill csJobSkill)
    {
        Aim();
        m_csSkillStatus.Init(csJobSkill, true, EnSkillStarter.Net, m_csOrderedCast!.ChainSkillId - 1);
        Attack();
    }

    void SetAttack(CsJobCommonSkill csJobCommonSkill)
    {
        Aim();
        m_csSkillStatus.Init(csJobCommonSkill, true);
        Attack();
    }

    void Aim()
    {
        (m_csOrderedCast, m_flOrderTime) = (FindSkillCast(), Time.Now);
        m_vtTargetPos = m_csOrderedCast!.NetSkill.TargetPos;
        LookAtTarget(m_vtTargetPos, m_csOrderedCast.NetSkill.HeroPos);
    }

    // A skill whose animation never started mustn't block the hero for good.
    void GiveUpUnheardSkill()
    {
        if (m_csSkillStatus.IsStatusPlay && Time.Now - m_flOrderTime > c_flMaxOrderTime)
            OnAttackEnd();
    }

    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey)
    {
        m_csPlayedCast = m_csOrderedCast;
        while (m_listHeroAttackInfo.IndexOf(m_csPlayedCast!) > 0)
            EndCast(m_listHeroAttackInfo[0]);
        m_bOverAttackSkillCast = false;
        TurnByAgent(false);
        m_csSkillStatus.ChangeStatusAnim();
        SetSkillCastingFixedMoveTypeData(null, false);
        DashAsReported();
    }

    /// <summary>The player has aimed a dash at an enemy, or past him, which can't be told from the skill alone.</summary>
    void DashAsReported()
    {
        if (IsHeld || m_csPlayedCast is not { NetSkill: { SkillType: EnSkillType.Hero } cast }
            || m_csSkillStatus.JobSkill is not { CastingMoveTypeEnum: EnCastingMoveType.Fixed } skill)
            return;
        m_vtSkillMovePos = cast.HeroPos;
        m_flSkillMoveSpeed = SkillMoveSpeed(cast.HeroPos, skill.CastingMoveValue2 / 100f);
        ChangeHeroMoveSpeed(m_flSkillMoveSpeed);
    }

    /// <summary>The skill moves the hero.</summary>
    public virtual void OnAnimSkillMove(int nMoveCount)
    {
        if (!m_csSkillStatus.IsStatusPlayAnim)
            return; // it was broken off
        LookAtTarget(m_vtTargetPos, m_vtSkillMovePos);
        ChangeHeroMoveSpeed(m_flSkillMoveSpeed);
        TurnByAgent(false);
        if (IsAgentReady)
            m_navMeshAgent!.SetDestination(m_vtSkillMovePos);
    }

    public void OnAnimRun() => TurnByAgent(true);

    public void OnAnimTargetSelect(int nHitId) { } // the server has already chosen the targets
    public void OnAnimAttackTargetCheck() { } // likewise

    public void OnAnimApplyDamage(int nHitId)
    {
        if (m_csPlayedCast is { } cast)
            WhenShotLands(() => Apply(cast.Strike(nHitId)));
        else
            Log.Info("OnAnimApplyDamage      no skill is played");
    }

    CsHeroHitSkillCast? FindCast(int nSkillId, int nChainSkillId) =>
        m_listHeroAttackInfo.Find(cast => cast.SkillId == nSkillId && cast.ChainSkillId == nChainSkillId);

    public int GetAttackInfoUserTargetCount(Node trTarget) =>
        m_listHeroAttackInfo.Sum(cast => cast.HitInfoNodeList.Count(hit => hit.Target == trTarget));

    static void Apply(List<CsHitInfoNode> hits)
    {
        foreach (var hit in hits)
            Apply(hit.Target, hit.HitResult, hit.HitTime, hit.AddHitResult);
    }

    static void Apply(Node trTarget, PDHitResult result, float flHitTime, PDHitResult? add = null)
    {
        if (trTarget != null)
            Ingame?.AttackByHit(trTarget, result, flHitTime, add, bMyHero: false, bKnockback: false);
    }

    void ShowOverdueHits()
    {
        for (var i = 0; i < m_listHeroAttackInfo.Count; i++)
            Apply(m_listHeroAttackInfo[i].Overdue());
    }

    /// <summary>Removes a cast from the queue and shows the hits still waiting for it.</summary>
    void EndCast(CsHeroHitSkillCast? cast)
    {
        if (cast != null && m_listHeroAttackInfo.Remove(cast))
            Apply(cast.Rest());
    }

    /// <summary>Shows all hits that still wait. They count even if the hero dies or leaves.</summary>
    internal void EndAllCasts()
    {
        while (m_listHeroAttackInfo.Count > 0)
            EndCast(m_listHeroAttackInfo[0]);
        m_bOverAttackSkillCast = false;
    }

    public void OnAnimMentalSkill()
    {
        var current = FindSkillCast();
        var pool = CsEffectPoolManager.Instance;
        if (CsIngameData.Instance.Effect != 0 && pool != null && current?.NetSkill is { SkillType: EnSkillType.Common } cast)
            pool.PlayEffect(false, Node, cast.TargetPos, "MetalSkill", 0.8f);
        EndCast(current);
    }

    protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey)
    {
        if (m_csSkillStatus.IsStatusAnim)
            OnAttackEnd();
        else
            BeginInteraction();
    }

    void OnAttackEnd()
    {
        EndCast(m_csSkillStatus.IsStatusPlay ? m_csOrderedCast : m_csPlayedCast);
        EndSkill();
        if (PlayNextSkill())
            return;
        if (Hp == 0 || Dead)
            DelayDead();
        else if (!m_csSkillStatus.IsStatusPlay)
            ChangeState(EnState.Idle);
    }

    protected override void BreakOffSkill()
    {
        if (!m_csSkillStatus.IsStatusPlayAnim)
            return;
        EndAllCasts();
        OnAttackEnd();
    }

    void EndSkill()
    {
        (m_csOrderedCast, m_csPlayedCast, m_bOverAttackSkillCast) = (null, null, false);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
        TurnByAgent(true);
        ClearPath();
        m_csSkillStatus.Reset();
    }

    /// <summary>The server has approved a hit by this hero.</summary>
    public void NetEventHitApprove(PDHitResult HitResult, Node trTarget)
    {
        if (trTarget == Data.MyHeroTransform)
            m_flStruckMyHero = Time.Now;
        var skill = Data.GetJobSkill(Job?.JobId ?? 0, HitResult.skillId);
        var cast = FindCast(HitResult.skillId, HitResult.chainSkillId);
        if (skill?.TypeEnum == EnJobSkillType.AreaOfEffect)
        {
            Apply(trTarget, HitResult, Time.Now);
            EndCast(cast);
        }
        else if (!(cast?.Keep(new(trTarget, HitResult, Time.Now)) ?? JoinNewest(HitResult, trTarget)))
            Apply(trTarget, HitResult, Time.Now);
    }

    // A hit from a cast that didn't fit into the queue is added to the last hit on the same target.
    bool JoinNewest(PDHitResult HitResult, Node trTarget)
    {
        if (
            !m_bOverAttackSkillCast
            || FindSkillCast()?.HitInfoNodeList.FindLast(hit => hit.Target == trTarget && hit.AddHitResult == null) is not { } hit
        )
            return false;
        hit.AddHitResult = HitResult;
        return true;
    }

    /// <summary>Shows all pending hits on a hero who dies.</summary>
    public void NetEventTargetHeroDead(Node trTarget)
    {
        foreach (var cast in m_listHeroAttackInfo)
            foreach (var hit in cast.HitInfoNodeList.FindAll(hit => hit.Target == trTarget))
            {
                cast.HitInfoNodeList.Remove(hit);
                Apply(hit.Target, hit.HitResult, Time.Now, hit.AddHitResult);
            }
    }
}
