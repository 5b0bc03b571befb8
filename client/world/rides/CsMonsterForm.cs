using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// A monster as a hero's body: it moves with the hero and attacks with skills of its own. For the player's hero it also reports to the
/// server; each kind does so with different events.
/// </summary>
public abstract class CsMonsterForm : CsMoveUnit
{
    // Animation keys
    const int c_nFirstSkill = 3, c_nSecondSkill = 4;

    /// <summary>The animation status of a dead form.</summary>
    const int c_nDead = 7;

    const float c_flHitDelay = 0.4f;

    protected readonly List<CsMonsterSkill> m_listMonsterSkill = [];
    protected CsMonsterSkill? m_csMonsterSkill;
    protected SoundSource? m_audioSource;
    protected Vector3 m_vtTargetPos;
    protected Guid m_guidPlaceInstanceId;
    protected bool m_bAttack;

    /// <summary>The current blow of the player's form, and the hits that wait until it strikes.</summary>
    CsHitSkillCast? m_csHitSkillCast;

    public Vector3 TargetPos => m_vtTargetPos;
    public bool IsAttack => m_bAttack;

    /// <summary>Whether it belongs to the player. Those of other heroes are only shown.</summary>
    protected abstract bool IsMine { get; }

    protected abstract CEBClientEventBody CastNews(CsMonsterSkill csMonsterSkill);
    protected abstract CEBClientEventBody HitNews(CsMonsterSkill csMonsterSkill, int nHitId, PDHitTarget[] targets);

    protected override void Created()
    {
        m_animator = Find<Animator>();
        m_audioSource = Find<SoundSource>() ?? Node.Add<SoundSource>();
    }

    protected void LearnSkills(CsMonsterInfo csMonsterInfo)
    {
        LoadSounds();
        foreach (var own in csMonsterInfo.MonsterOwnSkillList)
            if (CsGameData.Instance.GetMonsterSkill(own.SkillId) is { } skill)
                m_listMonsterSkill.Add(skill);
        HearAnimator();
    }

    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey)
    {
        if (!IsMine)
            return;
        m_bAttack = true;
        if (nKey is c_nFirstSkill or c_nSecondSkill && m_listMonsterSkill.ElementAtOrDefault(nKey - c_nFirstSkill) is { } skill)
            m_csMonsterSkill = skill;
        Ingame?.TrasfomationAttackStart();
        PlaySound(m_asAttack.ElementAtOrDefault(nKey - c_nFirstSkill));
        if (m_csMonsterSkill is not { } cast)
            return;
        ShowRest();
        m_csHitSkillCast = new(cast.SkillId, 0);
        Tell(CastNews(cast));
        After(c_flHitDelay, () => FindAttackTarget(cast, 1));
    }

    protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey)
    {
        if (!m_bAttack)
            return;
        m_bAttack = false;
        ShowRest();
        Ingame?.TrasfomationAttackEnd();
    }

    /// <summary>The server has approved a hit. The forms of other heroes show theirs at once.</summary>
    public void NetEventHitApprove(PDHitResult hitResult, Node trTarget)
    {
        var hit = new CsHitInfoNode(trTarget, hitResult, Time.Now);
        if (m_csHitSkillCast?.Keep(hit) != true)
            Show(hit);
    }

    void ShowRest()
    {
        m_csHitSkillCast?.Rest().ForEach(Show);
        m_csHitSkillCast = null;
    }

    void Show(CsHitInfoNode hit)
    {
        if (hit.Target != null)
            Ingame?.AttackByHit(hit.Target, hit.HitResult, hit.HitTime, null, IsMine, IsMine && this is CsTameMonster);
    }

    void FindAttackTarget(CsMonsterSkill skill, int nHitId)
    {
        if (Ingame is not { } scene) // an attack may outlast its place
            return;
        var hit = CsHitArea.Find(
            Node,
            skill.HitAreaType,
            skill.HitAreaValue1,
            skill.HitAreaValue2,
            skill.HitAreaOffsetType,
            skill.HitAreaOffset,
            m_vtTargetPos,
            Physics.Layers("Monster")
        );
        Tell(
            HitNews(
                skill,
                nHitId,
                [.. (hit ?? []).Where(tr => tr.Tag == "Monster").Select(tr => new PDMonsterHitTarget(scene.GetInstanceId(tr)))]
            )
        );
    }

    static void Tell(CEBClientEventBody body) =>
        CsMrvnSession.Instance.Send(MessageNames.ClientEventOf(body.GetType()), body);

    public void SetAnimStatus(int nStatus) => m_animator.SetFormStatus(nStatus);
    public int GetAnimStatus() => m_animator.GetFormStatus();
    public bool IsAnimStatusDead() => GetAnimStatus() == c_nDead;

    // Sounds and animation events

    Sound?[] m_asAttack = [];
    Sound? m_asRunRight;
    Sound? m_asRunLeft;
    Sound? m_acHitSound;

    void LoadSounds()
    {
        m_asAttack = [LoadSound("ImusChieftain_Attack01"), LoadSound("ImusChieftain_Attack02")];
        (m_asRunRight, m_asRunLeft) = (LoadSound("ImusChieftain_Run_Right"), LoadSound("ImusChieftain_Run_Left"));
        m_acHitSound = LoadSound("Hit_Public");
    }

    static Sound? LoadSound(string strName) => CsIngameData.Instance.LoadAsset<Sound>("Sound/Monster/SFX_Mon_" + strName);

    void PlaySound(Sound? sound)
    {
        if (CsIngameData.Instance.EffectSound && m_audioSource != null && sound != null)
            m_audioSource.PlayOnce(sound);
    }

    // It has the clips of monsters, but its attack is heard when it starts, and its effect belongs to the blow.
    public void OnAnimAttackSound(int nIndex) { }
    public void OnAnimSkillEffect() { }
    public void OnAnimBulletEffect() { }
    public void OnAnimDeadSound() { }

    public void OnAnimRunRightSound() => PlaySound(m_asRunRight);
    public void OnAnimRunLeftSound() => PlaySound(m_asRunLeft);

    public void OnAnimApplyDamage(int nHitId)
    {
        if (!IsMine)
            return;
        PlaySound(m_acHitSound);
        ShowBlow();
        m_csHitSkillCast?.Strike(nHitId).ForEach(Show);
    }

    protected virtual void ShowBlow() { }

    public void OnAnimDeadEnd()
    {
        if (!IsMine)
            return;
        Run(CsDissolveHelper.LinearDissolve(Node, 0, 1, 2));
        After(3, Remove);
    }

    protected override void Destroyed()
    {
        ShowRest();
        m_listMonsterSkill.Clear();
        base.Destroyed();
    }
}
