using ClientCommon;

namespace Mrvn;

// The server orders every attack and decides whom it hits. The client shows the result in time with the monster's animation.
public partial class CsMonster : IClipEvents
{
    const int c_nMaxQueuedCasts = 3;
    const int c_nSkillStatusCount = 4;

    /// <summary>Monsters that attack from further away have no hit spark of their own.</summary>
    const float c_flMeleeRange = 4;

    const int c_nCommonCharacter = 19;

    /// <summary>Seconds before the hit in which a boss strikes at full speed, however long the ring takes to close.</summary>
    const float c_flBlow = .25f;

    /// <summary>
    /// The longest wind-up of an attack that isn't announced, in seconds. The server has already decided whom it hits, so a longer one would
    /// only make players believe that they could still dodge it.
    /// </summary>
    const float c_flOrdinaryWindUp = .65f;

    /// <summary>
    /// A blow that has killed a hero falls within so many seconds, however far the monster draws back otherwise. He would fight on.
    /// </summary>
    const float c_flLastBlow = .4f;

    protected readonly List<CsHitSkillCast> m_listAttackInfo = [];
    protected int m_nSkillIndex;
    protected int m_nCastSkillId;

    /// <summary>The announced attack, and when it lands.</summary>
    int m_nGreatSkillId;
    float m_flGreatBlowLands;

    /// <summary>Whether an attack animation is playing.</summary>
    protected bool m_bAttack;

    /// <summary>The queue was full when a cast arrived. Its first hit is shown with that of the newest queued cast.</summary>
    protected bool m_bOverAttackSkillCast;

    public int GetAttackInfoUserTargetCount(Node trTarget) => m_listAttackInfo.Sum(cast => GetTragetCount(cast.HitInfoNodeList, trTarget));
    static int GetTragetCount(List<CsHitInfoNode> hits, Node trTarget) => hits.Count(hit => hit.Target == trTarget);
    public bool IsTagSkill() => m_animator != null && m_animator.State?.Tag == "skill";

    public void NetEventMonsterSkillCast(Vector3 vtSkillTargetPosition, int nSkillId)
    {
        if (m_csMonsterInfo == null || m_bDead)
            return;
        (m_vtNetTartgetPos, m_nCastSkillId) = (vtSkillTargetPosition, nSkillId);
        AddMonsterHitSkillCast(nSkillId);
        if (CsGameData.Instance.GetMonsterSkill(nSkillId) is { SsStartDelay: > 0 } great)
        {
            (m_nGreatSkillId, m_flGreatBlowLands) = (nSkillId, Time.Now + great.SsStartDelay);
            CsGreatBlowArea.Show(this, vtSkillTargetPosition, great);
        }
        if (SetAttack())
            LookAtPosition(IsPlayerOwner() ? MyHero!.Position : vtSkillTargetPosition);
    }

    void AddMonsterHitSkillCast(int nSkillId)
    {
        if (m_listAttackInfo.Count >= c_nMaxQueuedCasts)
            m_bOverAttackSkillCast = true;
        else
            m_listAttackInfo.Add(new(nSkillId, 0));
    }

    void ChooseSkill(int nSkillId)
    {
        var nIndex = m_csMonsterInfo!.MonsterOwnSkillList.FindIndex(skill => skill.SkillId == nSkillId);
        if (nIndex >= 0)
            m_nSkillIndex = Math.Min(nIndex, c_nSkillStatusCount - 1);
    }

    /// <summary>Starts the oldest queued attack.</summary>
    bool SetAttack()
    {
        if (m_bAttack || m_listAttackInfo.Count == 0)
            return false;
        var nSkillId = m_listAttackInfo[0].SkillId;
        ChooseSkill(nSkillId);
        ChangeState(EnState.Attack);
        return true;
    }

    /// <summary>
    /// Sets the speed of an attack's animation until it hits. An announced attack is slowed down, so that it hits when the ring closes. Any
    /// other is sped up if its wind-up would take too long.
    /// </summary>
    void SetWindUpPace()
    {
        if (m_animator!.Clip is not { } clip)
            return;
        var flHit = StrikeTime(clip);
        var flLeft = m_flGreatBlowLands - Time.Now - c_flBlow;
        if (flLeft <= 0 || m_listAttackInfo.Count == 0 || m_listAttackInfo[0].SkillId != m_nGreatSkillId)
        {
            SetClipPace(Math.Max(1, flHit / c_flOrdinaryWindUp));
            return;
        }
        SetClipPace(Math.Clamp((flHit - c_flBlow) / flLeft, .05f, 1));
        After(flLeft, () => SetClipPace(1));
    }

    /// <summary>Seconds from the start of an attack's clip to its blow.</summary>
    static float StrikeTime(Clip clip) => clip.Events.FirstOrDefault(call => call.Method == nameof(OnAnimApplyDamage)).Time;

    /// <summary>Speeds up the attack that is playing, if it has killed somebody.</summary>
    void HurryLastBlow()
    {
        if (!m_bAttack || m_listAttackInfo.Count == 0 || m_listAttackInfo[0].HitInfoNodeList.Find(hit => hit.IsLast) is not { } last)
            return;
        var flLeft = Math.Max(last.HitTime + c_flLastBlow - Time.Now, Time.Delta);
        var clip = m_animator!.Clip!;
        var flHit = StrikeTime(clip) - m_animator.Played * clip.Length;
        if (flHit > flLeft)
            SetClipPace(flHit / flLeft);
    }

    /// <summary>One of this monster's skills has hit a hero.</summary>
    public void NetEventHitApprove(PDHitResult hitResult, Node trTarget)
    {
        var hit = new CsHitInfoNode(trTarget, hitResult, Time.Now);
        if (m_bOverAttackSkillCast && m_listAttackInfo.Count > 0)
        {
            m_bOverAttackSkillCast = false;
            if (m_listAttackInfo[^1].HitInfoNodeList.FindLast(waiting => waiting.Target == trTarget) is { } newest)
                newest.AddHitResult = hitResult;
            else
                Show(hit);
        }
        // A blow that has struck may still be ending; the hit then belongs to the next one.
        else if (HasLanded(hitResult.skillId) || !m_listAttackInfo.Exists(cast => cast.SkillId == hitResult.skillId && cast.Keep(hit)))
            Show(hit);
        HurryLastBlow();
    }

    /// <summary>
    /// Whether the ring of this announced attack has closed. Its hits are then shown at once: the monster may still be busy with its last
    /// blow, or run after somebody.
    /// </summary>
    bool HasLanded(int nSkillId) => nSkillId == m_nGreatSkillId && Time.Now >= m_flGreatBlowLands;

    static void Show(CsHitInfoNode hit)
    {
        if (hit.Target != null)
            Ingame?.AttackByHit(hit.Target, hit.HitResult, hit.HitTime, hit.AddHitResult, bMyHero: false, bKnockback: false);
    }

    void ShowOverdueHits()
    {
        for (var i = 0; i < m_listAttackInfo.Count; i++)
        {
            var cast = m_listAttackInfo[i];
            (HasLanded(cast.SkillId) ? cast.Rest() : cast.Overdue()).ForEach(Show);
        }
    }

    /// <summary>They count even if the monster dies, is tamed or disappears.</summary>
    internal void ShowWaitingHits()
    {
        if (m_listAttackInfo.Count > 0)
            Log.Info($"DelayDead   m_listAttackInfo  = {m_listAttackInfo.Count} // OwnerType = {m_enOwnerType}");
        foreach (var cast in m_listAttackInfo.ToArray())
            cast.Rest().ForEach(Show);
        m_listAttackInfo.Clear();
    }

    /// <summary>Drops pending hits on a hero who has died.</summary>
    public void NetEventTargetHeroDead(Node trTarget) =>
        m_listAttackInfo.ForEach(cast => cast.HitInfoNodeList.RemoveAll(hit => hit.Target == trTarget));

    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey)
    {
        m_bAttack = true;
        SetWindUpPace();
        HurryLastBlow();
    }

    protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey)
    {
        if (!m_bAttack)
        {
            m_bAppear = false; // an idle monster has finished its appearance
            return;
        }
        AttackEnd();
        ChangeState(EnState.Idle);
        if (m_nHp == 0)
            Run(DelayDead(0));
    }

    void AttackEnd()
    {
        (m_bOverAttackSkillCast, m_bAttack) = (false, false);
        if (m_listAttackInfo.Count == 0)
            return;
        var cast = m_listAttackInfo[0];
        m_listAttackInfo.RemoveAt(0);
        cast.Rest().ForEach(Show);
    }

    // Called by the clips

    public void OnAnimApplyDamage(int nHitId)
    {
        SetClipPace(1);
        PlayHitSound();
        if (m_listAttackInfo.Count == 0)
            return;
        var hits = m_listAttackInfo[0].Strike(nHitId);
        var bMyPlayerTarget = MyHero != null && hits.Exists(hit => hit.Target == MyHero);
        hits.ForEach(Show);
        if (bMyPlayerTarget)
            ShowAttackToMyHero();
        if (IsPlayerOwner())
            HitEffect(MyHero!.Position);
    }

    void PlayHitSound()
    {
        if (!CsIngameData.Instance.EffectSound || m_audioSource == null)
            return;
        if (Ingame?.GetMonsterSound("SFX_Mon_Hit_Public") is { } sound)
            m_audioSource.PlayOnce(sound);
        else
            Log.Info("OnAnimApplyDamage    acHitSound == null");
    }

    void ShowAttackToMyHero()
    {
        Log.Info($"OnAnimApplyDamage   >>>   bMyPlayerTarget   : {(m_rtfHUD == null ? "" : m_rtfHUD.Node.Name)}");
        if (m_rtfHUD == null)
            CreateHUD("", false);
        else
            CsGameEventToUI.Instance.OnEventMonsterAttackToMyHero(m_lInstanceId);
    }

    void HitEffect(Vector3 vtTargetPos)
    {
        var pool = CsEffectPoolManager.Instance;
        if (CsIngameData.Instance.Effect == 0 || m_csMonsterInfo!.AttackStopRange >= c_flMeleeRange || pool == null)
            return;
        var flDistance = GetDistanceFormTarget(vtTargetPos);
        var vtPos = Node.Position + Node.Forward with { Y = 0 } * (flDistance > 1 ? flDistance - 1 : 1) + Vector3.UnitY * (Height / 2);
        pool.PlayHitEffect(CsEffectPoolManager.EnEffectOwner.None, Node, vtPos, Quaternion.Identity, "Monster_Hit", 0.5f);
    }

    /// <summary>The name of the skill's effect. Most monsters have none of their own and share the common one.</summary>
    string SkillEffectName(CsEffectPoolManager pool)
    {
        var strOwn = EffectOf(m_csMonsterInfo!.MonsterCharacter.MonsterCharacterId);
        return pool.Has(strOwn) ? strOwn : EffectOf(c_nCommonCharacter);

        string EffectOf(int nCharacterId) => $"Monster_{nCharacterId}_Skill0{m_nSkillIndex + 1}";
    }

    public void OnAnimSkillEffect()
    {
        var pool = CsEffectPoolManager.Instance;
        if (CsIngameData.Instance.Effect != 0 && pool != null)
            pool.PlayEffect(CsEffectPoolManager.EnEffectOwner.None, Node, Node.Position, SkillEffectName(pool), 0.8f);
    }

    public void OnAnimBulletEffect()
    {
        var pool = CsEffectPoolManager.Instance;
        if (CsIngameData.Instance.Effect == 0 || pool == null || VictimPosition() is not { } vtTarget)
            return;
        LookAtPosition(vtTarget);
        var (nCharacterId, strBullet) = (m_csMonsterInfo!.MonsterCharacter.MonsterCharacterId, SkillEffectName(pool));
        var strHit = nCharacterId == 3 && m_nSkillIndex == 0 ? strBullet + "_Hit" : "Monster_Bullet_Hit";
        pool.PlayMoveHitEffect(Node, vtTarget, strBullet, strHit, nCharacterId switch { 3 => -0.35f, 67 => 0.7f, _ => 0 }, true);
    }

    /// <summary>The position of the hero who is being attacked; null if he isn't in view.</summary>
    protected Vector3? VictimPosition()
    {
        if (IsPlayerOwner())
            return MyHero!.Position;
        if (IsAlone)
            return m_vtNetTartgetPos;
        var hero = Ingame?.GetHero(m_guidOwnerId);
        return hero == null ? null : hero.Node.Position;
    }

    /// <summary>Clip events that need no handler. Soldiers use the footsteps of heroes, wolves those of mounts.</summary>
    static readonly HashSet<string> s_setUnanswered =
    [
        "OnAnimRightWalk",
        "OnAnimLeftWalk",
        "OnAnimWalk",
        "OnAnimRun",
        "OnAnimLeftRunSound",
        "OnAnimRightRunSound",
        "OnAnimDeadStart",
        "OnAnimAttackSound",
        "OnAnimDeadSound",
        "OnAnimRunRightSound",
        "OnAnimRunLeftSound",
        "OnAnimBossAppaer",
        "OnAnimLandStandingEnd",
        "OnAnimCreateProjectile",
        "OnAnimCastingProjectileStart", "OnAnimCastingProjectileEnd", "OnAnimCastingTrampleStart", "OnAnimCastingTrampleEnd",
        "OnAnimCustomCastProjectileShot",
        "OnAnimEventCreateFieldInfo",
        "OnAnimEventCreateSkill",
        "OnAnimEventCreateSkillInfo",
        "OnAnimEventStartMonSkill",
        "OnAnimSkillSwipe", "OnAnimSkillTrample", "OnAnimInteractionSound", "OnAnimInteractionSoundEnd",
    ];

    bool IClipEvents.Hear(string method, int number) => s_setUnanswered.Contains(method);
}
