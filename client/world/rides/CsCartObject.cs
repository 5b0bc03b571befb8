using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

public enum EnCartState { Idle, Move, Acceleration }
public enum EnCartQuestType { None, Main, SupplySupport, GuildSupplySupport }

/// <summary>
/// A cart that a quest has given to a hero. While driven, it is attached to its owner and follows; otherwise it stands where the server
/// says. This file covers its appearance, the other one the hits against it.
/// </summary>
public partial class CsCartObject : CsMoveUnit, ICartObjectInfo
{
    public enum EnCartAnimStatus { Idle, Walk, Move }

    const string c_strTagEnemyCart = "EnemyCart";
    const float c_flPlateAboveCart = 1;

    /// <summary>A parked wagon can be tapped wherever it is seen. The cart's own collider is only as big as a hero's.</summary>
    static readonly Vector3 s_vtWagon = new(1.7f, 2, 1.9f), s_vtWagonMiddle = new(0, 1, -1.05f);

    CsCart? m_csCart;
    CapsuleCollider? m_capsuleCollider;
    PDCartInstance? m_pDCartInstance;
    Rect? m_rtfHUD;
    Node? m_trRidindCart;
    Node? m_trCart;
    Node? m_trOwner;
    bool m_bRidingCart;
    EnCartState m_enCartState;
    EnCartQuestType m_enCartQuestType;

    public CsCart? Cart => m_csCart;
    public PDCartInstance? CartInstance { get => m_pDCartInstance; set => m_pDCartInstance = value; }
    public Node? RidindCart => m_trRidindCart;
    public Guid OwnerId => m_pDCartInstance?.ownerId ?? default;
    public string OwnerName => m_pDCartInstance?.ownerName ?? "";
    public int OwnerNationId => m_pDCartInstance?.ownerNationId ?? 0;
    public bool RidingCart => m_bRidingCart;
    public EnCartState CartState => m_enCartState;
    public EnCartQuestType CartQuestType => m_enCartQuestType;

    public long GetInstanceId() => InstanceId;
    public CsCartObject GetCartObject() => this;
    public Node GetTransform() => Node;

    static CsGameEventToUI ToUI => CsGameEventToUI.Instance;
    static CsGameData Data => CsGameData.Instance;

    bool IsMine => OwnerId == Data.MyHeroInfo?.HeroId;
    bool IsTarget => CsIngameData.Instance.TargetTransform == Node;

    protected override void Created()
    {
        (m_trRidindCart, m_trCart) = (Node.Find("Horse_Cart"), Node.Find("Cart"));
        m_animator = Find<Animator>("Horse_Cart");
        m_capsuleCollider = Find<CapsuleCollider>();
        if (m_trCart != null && m_trCart.Add<BoxCollider>() is { } wagon)
            (wagon.Size, wagon.Center) = (s_vtWagon, s_vtWagonMiddle);
    }

    public void Init(PDCartInstance pDCartInstance)
    {
        Log.Info($"CsCartObject.Init()  {pDCartInstance.instanceId}");
        m_pDCartInstance = pDCartInstance;
        InstanceId = pDCartInstance.instanceId;
        Node.Name = InstanceId.ToString(System.Globalization.CultureInfo.InvariantCulture);
        (MaxHp, Hp, Level) = (pDCartInstance.maxHP, pDCartInstance.hp, pDCartInstance.level);
        m_csCart = Data.GetCart(pDCartInstance.cartId);
        FindOwner();
        Node.Position = CsMrvnSession.Translate(pDCartInstance.position);
        ChangeEulerAngles(pDCartInstance.rotationY);
        Data.ListCartObjectInfo.Add(this);
        if (m_capsuleCollider != null)
            m_capsuleCollider.Radius = 1;
        m_rtfHUD = ToUI.OnEventCreateCartHUD(InstanceId);
        Node.Layer = m_trOwner == null ? App.Layer("Hero") : m_trOwner.Layer;
        m_enCartQuestType = (EnCartQuestType)pDCartInstance.type;
        SetTag();
    }

    /// <summary>Only carts with the enemy tag can be attacked. Which ones have it changes with the alliances.</summary>
    public void SetTag()
    {
        var bWasEnemy = Node.Tag == c_strTagEnemyCart;
        Node.Tag = !IsMine && CsNationWarManager.Instance.IsEnemyNation(OwnerNationId) ? c_strTagEnemyCart : "Cart";
        if (bWasEnemy && IsTarget && Node.Tag != c_strTagEnemyCart)
            Ingame?.TartgetReset();
    }

    void FindOwner()
    {
        var owner = Ingame?.GetHero(OwnerId);
        m_trOwner = owner == null ? null : owner.Node;
    }

    public void ChangeState(EnCartState enNewCartState)
    {
        if (enNewCartState is >= EnCartState.Idle and <= EnCartState.Acceleration)
            m_animator.SetFormStatus((int)enNewCartState);
        m_enCartState = enNewCartState;
    }

    /// <summary>While driven, the cart has a horse; otherwise only the cart is shown.</summary>
    public void ChangeRiding(bool bRiding)
    {
        m_bRidingCart = bRiding;
        FindOwner();
        if (IsTarget)
        {
            ToUI.OnEventSelectCartInfoStop();
            Ingame?.TartgetReset();
        }
        if (bRiding && m_trRidindCart != null && CsForms.ScaleOf(OwnersJob) is { } flScale)
            m_trRidindCart.LocalScale = new(flScale);
        if (m_capsuleCollider != null)
        {
            (m_capsuleCollider.Height, m_capsuleCollider.Center) = bRiding ? (2, Vector3.UnitY) : (1, default);
            m_capsuleCollider.Enabled = false; // so that its driver enters the areas it was parked in
            m_capsuleCollider.Enabled = true;
        }
        if (m_trRidindCart != null)
            m_trRidindCart.Active = bRiding;
        if (m_trCart != null)
            m_trCart.Active = !bRiding;
        if (!bRiding)
            PutOnGround();
    }

    /// <summary>The server only knows the height of its last driver, which depends on his legs.</summary>
    void PutOnGround()
    {
        if (Navigation.Nearest(Node.Position, 1, out var vtGround))
            Node.Position = Node.Position with { Y = vtGround.Y };
    }

    /// <summary>The horse is so far in front of the driver that it would sink into a slope.</summary>
    void LeanWithSlope()
    {
        const float c_flHorse = 2.5f, c_flWheels = 0.5f, c_flReach = 1.5f, c_flPerSecond = 6;
        if (m_trRidindCart == null
            || !Navigation.Nearest(Node.Position + Node.Forward * c_flHorse, c_flReach, out var vtHorse)
            || !Navigation.Nearest(Node.Position - Node.Forward * c_flWheels, c_flReach, out var vtWheels))
            return;
        var flLean = MathF.Atan2(vtWheels.Y - vtHorse.Y, c_flHorse + c_flWheels) * 180 / MathF.PI;
        var flNow = m_trRidindCart.LocalAngles.X;
        m_trRidindCart.LocalAngles = new(flNow + Pose.Between(flNow, flLean) * Math.Min(1, c_flPerSecond * Time.Delta), 0, 0);
    }

    int OwnersJob => Ingame?.GetHeroJob(m_trOwner) is { } job ? job.ParentJobId == 0 ? job.JobId : job.ParentJobId : 0;

    protected override void AfterUpdate()
    {
        if (m_bRidingCart)
            LeanWithSlope();
        var camera = CsIngameData.Instance.InGameCamera;
        if (camera == null || m_rtfHUD == null)
            return;
        m_rtfHUD.Node.Active = !camera.FirstEnter; // the camera shows the hero's face, which the plate would cover
        if (m_trOwner == null)
            FindOwner();
        var vtPos = Node.Position;
        if (!m_bRidingCart)
            vtPos.Y += c_flPlateAboveCart; // its owner may be far away
        else if (m_trOwner != null)
            vtPos.Y = m_trOwner.Position.Y + (Ingame?.GetHeroHeight(OwnerId) ?? 0);
        else
            return;
        m_rtfHUD.Node.Position = vtPos;
        m_rtfHUD.Node.LocalScale = new((Vector3.Distance(camera.Node.Position, Node.Position) - 10) / 25 + 0.6f);
    }

    protected override void Destroyed()
    {
        if (m_bApplicationQuit)
            return;
        Data.ListCartObjectInfo.Remove(this);
        if (IsTarget)
        {
            ToUI.OnEventSelectCartInfoStop();
            Ingame?.TartgetReset();
        }
        if (m_rtfHUD != null)
            ToUI.OnEventDeleteCartHUD(InstanceId);
        (m_rtfHUD, m_animator, m_trRidindCart, m_trCart) = (null, null, null, null);
        base.Destroyed();
    }
}
