using ClientCommon;

namespace Mrvn;

/// <summary>
/// A monster that the hero has stunned. The hero can steal from it, or ride it if a story dungeon provides it for that. Only the last one
/// counts.
/// </summary>
public class CsTameMonster : CsMonsterForm
{
    /// <summary>What the hero is doing while riding.</summary>
    enum EnTameState { Idle, Walk, Run, Attack, Dead = 7, Groggy }

    enum EnTameStatus { Idle, Walk, Run, Skill01, Skill02, Skill03, Skill04, Dead, Groggy }

    const string c_strDominate = "dominate";

    /// <summary>Metres between its head and the buttons.</summary>
    const float c_flOverHead = 0.6f;

    /// <summary>The same to the ring around a tame one's head, which the camera sees from above.</summary>
    const float c_flHalo = 0.35f;

    /// <summary>
    /// A tall monster's head may be behind the map and the clock, or its side behind the buttons of the fight. These shares of the screen's
    /// height and width are free of them.
    /// </summary>
    const float c_flFree = 0.64f, c_flFreeLeft = 0.2f, c_flFreeRight = 0.68f;

    Rect? m_rtfMarker;
    Node? m_goTameEffect;

    public Guid PlaceInstanceId { get => m_guidPlaceInstanceId; set => m_guidPlaceInstanceId = value; }

    /// <summary>Whether the story dungeon intends it to be ridden.</summary>
    public bool IsRide { get; private set; }

    /// <summary>How far outside its reach the hero can still steal from it, as the server only knows roughly where he is.</summary>
    const float c_flRoughly = 3;

    /// <summary>The hero has gone away without robbing it, and may stun another. He never loses one that he is meant to ride.</summary>
    public bool IsLeftAlone => !IsRide && CsGameData.Instance.MyHeroTransform is var trMyHero && trMyHero != null
        && Vector3.Distance(trMyHero.Position, Node.Position) > TameRadius + c_flRoughly;

    /// <summary>Whether it carries anything that can be stolen.</summary>
    public bool HasLoot { get; private set; }

    protected override bool IsMine => ReferenceEquals(CsIngameData.Instance.TameMonster, this);

    public void Init(CsMonster csMonster, Guid guidTamerId)
    {
        Log.Info(
            "####################                       CsDominateObject.Init()                       ##################################"
        );
        CsIngameData.Instance.TameMonster = this;
        (m_lInstanceId, Height, IsRide) = (csMonster.InstanceId, csMonster.Height, csMonster.IsStoryTameMonster());
        if (m_animator != null)
            m_animator.Set(c_strDominate, true);
        ChangeState(EnTameState.Groggy);
        if (csMonster.GetMonsterInfo() is { } info)
        {
            (TameRadius, HasLoot) = (info.StealRadius, info.StealItemReward != null);
            LearnSkills(info);
        }
        m_rtfMarker = CsGameEventToUI.Instance.OnEventCreateTameMonster();
    }

    /// <summary>Keeps the buttons above its head.</summary>
    protected override void AfterUpdate()
    {
        if (!IsMine || m_rtfMarker == null || Camera.Main == null)
            return;
        var trMyHero = CsGameData.Instance.MyHeroTransform;
        TellReach(IsRide && trMyHero != null && Vector3.Distance(trMyHero.Position, Node.Position) <= TameRadius);
        var vtScreen = Camera.Main.ToScreen(Node.Position + Vector3.UnitY * (Height + c_flOverHead));
        var vtAll = Camera.Main.Pixels;
        m_rtfMarker.Node.Position = vtScreen.Z <= 0
            ? new(-10_000, 0, 0)
            : new(Math.Clamp(vtScreen.X, vtAll.X * c_flFreeLeft, vtAll.X * c_flFreeRight), Math.Min(vtScreen.Y, vtAll.Y * c_flFree), 0);
    }

    // Riding

    Vector3 m_vtStartTamePos;
    float m_flStartTameRotationY;

    /// <summary>How close the hero must be to mount it.</summary>
    public float TameRadius { get; private set; }

    bool m_bInReach;

    void TellReach(bool bInReach)
    {
        if (m_bInReach != bInReach)
            CsDungeonManager.Instance.StoryDungeonTameable(m_bInReach = bInReach);
    }

    /// <summary>Its position on the server when the hero mounts it. The server measures the angle in the opposite direction.</summary>
    public void SetTame(Vector3 vtPosition, float flRotationY) => (m_vtStartTamePos, m_flStartTameRotationY) = (vtPosition, -flRotationY);

    public void StartTaming()
    {
        (Node.Position, Node.Angles) = (m_vtStartTamePos, new(0, m_flStartTameRotationY, 0));
        if (Find<CsMonster>() is { } monster)
            monster.Remove();
        var trMyHero = CsGameData.Instance.MyHeroTransform;
        if (trMyHero != null)
        {
            Node.SetLayerBelow(trMyHero.Layer);
            Node.Tag = trMyHero.Tag;
        }
        RemoveMarker();
    }

    public void TameMonsterView(bool bView)
    {
        Node.Active = bView;
        if (!bView)
            return;
        Run(CsDissolveHelper.LinearDissolve(Node, 0.5f, 0, 1.5f));
        m_goTameEffect = CsIngameData.Instance.LoadAsset<Template>("Prefab/Effect/RFX_tayming_head")?.Create(Node, "TameEffect");
        if (m_goTameEffect != null && Find<Figure>() is { } body)
            m_goTameEffect.Position = Node.Position + Vector3.UnitY * (body.Height + c_flHalo);
    }

    public void TameEnd()
    {
        CsGameEventToUI.Instance.OnEventTameButton(false);
        if (m_goTameEffect != null)
            m_goTameEffect.Active = false;
        PlayEffect("Tayming03", Node.Position, 1);
        Node.Destroy();
    }

    /// <summary>The first skill shakes the ground; the other one hits targets far ahead.</summary>
    protected override void ShowBlow()
    {
        if (m_csMonsterSkill == null)
            return;
        if (CsIngameData.Instance.InGameCamera is var camera && camera != null)
            camera.DoShake(4, false);
        if (m_csMonsterSkill == m_listMonsterSkill[0])
            PlayEffect("Gaia_Skill_01_03", Node.Position, 1.5f);
        else
            PlayEffect("Witch_Attack_03_02", Node.Position + Node.Forward * 5, 1);
    }

    void PlayEffect(string strEffect, Vector3 vtPos, float flSeconds)
    {
        var pool = CsEffectPoolManager.Instance;
        if (pool != null)
            pool.PlayEffect(CsEffectPoolManager.EnEffectOwner.None, Node, vtPos, strEffect, flSeconds);
    }

    public void ChangeState(int nState) => ChangeState((EnTameState)nState);

    void ChangeState(EnTameState enState)
    {
        if (IsMine && StatusOf(enState) is { } enStatus)
            SetAnimStatus((int)enStatus);
    }

    // It never runs while being ridden.
    static EnTameStatus? StatusOf(EnTameState enState) => enState switch
    {
        EnTameState.Idle => EnTameStatus.Idle,
        EnTameState.Walk or EnTameState.Run => EnTameStatus.Walk,
        EnTameState.Attack => EnTameStatus.Skill01,
        EnTameState.Dead => EnTameStatus.Dead,
        EnTameState.Groggy => EnTameStatus.Groggy,
        _ => null,
    };

    public float GetCastRange() => m_listMonsterSkill.FirstOrDefault()?.CastRange ?? 0;

    public void PlayBattle(Node? trTarget)
    {
        if (m_bAttack)
            return;
        m_vtTargetPos = (trTarget == null ? Node : trTarget).Position;
        m_csMonsterSkill = m_listMonsterSkill.FirstOrDefault();
        ChangeState(EnTameState.Attack);
    }

    protected override CEBClientEventBody CastNews(CsMonsterSkill skill) =>
        new CEBTamingMonsterSkillCastEventBody
        {
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            skillTargetPosition = Net.CsMrvnSession.Translate(m_vtTargetPos),
        };

    protected override CEBClientEventBody HitNews(CsMonsterSkill skill, int nHitId, PDHitTarget[] targets) =>
        new CEBTamingMonsterSkillHitEventBody
        {
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            hitId = nHitId,
            targets = targets,
        };

    // The buttons stay if they now belong to a monster that was stunned later.
    void RemoveMarker()
    {
        if (IsMine && m_rtfMarker != null)
            CsGameEventToUI.Instance.OnEventDeleteTameMonster();
        m_rtfMarker = null;
        TellReach(false);
    }

    protected override void Destroyed()
    {
        RemoveMarker();
        if (IsMine)
            CsIngameData.Instance.TameMonster = null;
        base.Destroyed();
    }
}
