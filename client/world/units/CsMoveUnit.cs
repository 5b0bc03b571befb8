using ClientCommon;

namespace Mrvn;

/// <summary>
/// Base of everything that lives or drives in the world: identity and hit points, abnormal states, damage numbers, shadow, distances and
/// facing. Derived classes decide what a hit or a change does.
/// </summary>
public abstract partial class CsMoveUnit : Component
{
    /// <summary>Above tall units, damage numbers would leave the screen.</summary>
    const float c_flMaxTextHeight = 3;

    protected Animator? m_animator;
    protected Agent? m_navMeshAgent;
    protected Node? m_goShadow;
    Node? m_goArea;
    protected long m_lInstanceId;
    protected int m_nLevel;
    protected int m_nVipLevel;
    protected int m_nMaxHp;
    protected int m_nHp;
    protected string? m_strName;
    protected bool m_bApplicationQuit;
    protected float m_flRadius = 0.5f;
    protected float m_flHeght = 1;
    protected bool m_bDead;

    /// <summary>When the hit points were last set. Older results are ignored.</summary>
    protected float m_flHpChangeTime;

    protected readonly CsSimpleTimer m_timer = new();

    public long InstanceId { get => m_lInstanceId; set => m_lInstanceId = value; }
    public int VipLevel { get => m_nVipLevel; set => m_nVipLevel = value; }
    public float Radius { get => m_flRadius; set => m_flRadius = value; }

    public virtual float Height { get => m_flHeght; set => m_flHeght = value; }
    public virtual string? Name { get => m_strName; set => m_strName = value; }
    public virtual int Level { get => m_nLevel; set { m_nLevel = value; OnStateChanged(); } }
    public virtual int MaxHp { get => m_nMaxHp; set { m_nMaxHp = value; OnStateChanged(); } }
    public virtual int Hp { get => m_nHp; set { m_nHp = value; OnStateChanged(); } }
    public virtual bool Dead { get => m_bDead; set => m_bDead = value; }

    /// <summary>The scene that the unit is in; null if there is none.</summary>
    protected static IIngameManagement? Ingame => CsIngameData.Instance.IngameManagement;

    protected override void Quitting() => m_bApplicationQuit = true;

    protected override void Destroyed()
    {
        m_csAnimStateBehaviour?.End();
        if (!m_bApplicationQuit)
            m_dicAbnormalEffect.Clear();
    }

    /// <summary>Called when a state immobilizes the unit. With bSkillCancel it also interrupts the current action.</summary>
    protected virtual void DamageByAbnormal(bool bSkillCancel) { }

    /// <summary>Called when the level or hit points have changed.</summary>
    public virtual void OnStateChanged() { }

    /// <summary>Shows a hit on this unit that the server approved at flHitTime.</summary>
    public virtual void AttackByHit(PDHitResult HitResult, float flHitTime, PDHitResult? AddHitResult, bool bMyHero, bool bKnockback) { }

    /// <summary>
    /// The hit points that a hit leaves. The server lets several attackers strike at the same moment, and their hits are shown in any
    /// order: the last of them has left the fewest.
    /// </summary>
    protected int HpAfter(PDHitResult HitResult, float flHitTime, PDHitResult? AddHitResult)
    {
        var nHp = Math.Min(HitResult.hp, AddHitResult?.hp ?? int.MaxValue);
        return flHitTime == m_flHpChangeTime ? Math.Min(nHp, Hp) : nHp;
    }

    /// <summary>Sets the animation speed, where 1 is normal. The wind-up of an announced attack is slowed down.</summary>
    protected void SetClipPace(float flPace)
    {
        if (m_animator != null)
            m_animator.Speed = flPace;
    }

    /// <summary>Calls a function after some game time, if the unit still exists by then.</summary>
    protected DelayedCall Invoke(Delegate dlgtFunc, float fl) => After(fl, () => dlgtFunc());

    public float GetDistanceFormTarget(Vector3 vtTarget) => Vector3.Distance(Node.Position, vtTarget);

    public bool IsTargetInDistance(Vector3 vtTarget, float flDistance) => GetDistanceFormTarget(vtTarget) <= flDistance;

    /// <summary>Whether the position is valid. Positions from the server can be anything.</summary>
    protected static bool IsPlace(Vector3 vtPos) => float.IsFinite(vtPos.LengthSquared());

    public void LookAtPosition(Vector3 vtPos) => Node.LookAt(vtPos, keepUpright: true);

    public void ChangeEulerAngles(float flRotationY) => Node.Angles = new(0, flRotationY, 0);

    protected void ChangeHeroMoveSpeed(float flMoveSpeed)
    {
        if (m_navMeshAgent != null)
            m_navMeshAgent.Speed = flMoveSpeed;
    }

    /// <summary>A random walkable position near another one, or the unit's own position if there is no ground.</summary>
    protected Vector3 RandomMovePos(Vector3 vtCenterPos, float flDistance)
    {
        var vtRandom = Rand.InSphere() * flDistance;
        return Navigation.Nearest(vtCenterPos + vtRandom with { Y = 0 }, flDistance, out var vtGround) ? vtGround : Node.Position;
    }

    /// <summary>Where a skill moves the unit: pushed away from the attacker, or pulled in front of him. Walls stop it.</summary>
    protected Vector3 ForcedMoveBySkill(Node trTarget, float flDistance, bool bPush)
    {
        Node.LookAt(trTarget.Position);
        var vtTo = bPush ? Node.Position - Flat(Node.Forward) * flDistance : trTarget.Position + Flat(trTarget.Forward) * flDistance;
        Navigation.Raycast(Node.Position, vtTo, out var vtEnd);
        return vtEnd;
    }

    /// <summary>The horizontal direction; zero if the vector points straight up or down.</summary>
    protected static Vector3 Flat(Vector3 vt)
    {
        vt.Y = 0;
        return vt.Length() > 0.00001f ? Vector3.Normalize(vt) : default;
    }

    protected void SetDamageText(PDHitResult HitResult, bool bMyHero)
    {
        var enType = HitResult.isBlocked ? EnDamageTextType.Blocked
            : HitResult.isCritical ? EnDamageTextType.Critical
            : HitResult.isPenetration ? EnDamageTextType.Penetration
            : HitResult.isImmortal ? EnDamageTextType.Immortal
            : EnDamageTextType.None;
        ShowNumber(enType, HitResult.damage, bMyHero);
    }

    /// <summary>Shows a number that floats up above the unit. Does nothing while the camera is asleep.</summary>
    protected void ShowNumber(EnDamageTextType enType, int nNumber, bool bMyHero)
    {
        var camera = CsIngameData.Instance.InGameCamera;
        if (camera != null && camera.SleepMode || Camera.Main == null)
            return;
        var vtScreen = Camera.Main.ToScreen(Node.Position + Vector3.UnitY * Math.Min(Height, c_flMaxTextHeight));
        if (vtScreen.Z > 0) // not behind the camera
            CsGameEventToUI.Instance.OnEventCreatDamageText(enType, nNumber, new(vtScreen.X, vtScreen.Y), bMyHero);
    }

    /// <summary>The player's hero also carries the particles in the air of the place, even while he is hidden.</summary>
    protected void CreateShadow(bool bMyHero)
    {
        if (m_goShadow != null)
            return;
        if (!bMyHero)
        {
            m_goShadow = Attach("Prefab/Shadow", bOwnLayer: true);
            return;
        }
        var scene = CsIngameData.Instance.Scene;
        var strScene = scene == null ? "" : scene.Node.Name;
        var bFirstArea = strScene == "Area1_Zarivoz";
        if (!bFirstArea && Ingame?.IsContinent() == false)
        {
            m_goShadow = Attach("Prefab/Shadow_dPlayer", bOwnLayer: false);
            return;
        }
        m_goShadow = Attach("Prefab/Shadow", bOwnLayer: false);
        if (m_goArea != null)
            return;
        var nLocationId = bFirstArea
            ? CsGameData.Instance.ContinentList.Find(continent => continent.SceneName == strScene)?.LocationId
            : CsGameData.Instance.MyHeroInfo?.LocationId;
        m_goArea = Attach($"Prefab/Area/{nLocationId}", bOwnLayer: true);
    }

    Node? Attach(string strTemplate, bool bOwnLayer)
    {
        var node = CsIngameData.Instance.LoadAsset<Template>(strTemplate)?.Create(Node);
        if (node != null && bOwnLayer)
            node.Layer = Node.Layer;
        return node;
    }
}
