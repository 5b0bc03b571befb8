using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// Carts handed out by quests: getting on and off, boosting, and passing through portals. The cart objects themselves belong to the scene,
/// which gets all its news about them here.
/// </summary>
public partial class CsCartManager : CsManager
{
    const int c_nGetOnRefusals = 7, c_nAccelerateRefusals = 2, c_nPortalRefusals = 1;
    const int c_nNotThere = 101, c_nPatience = 10;

    bool m_bMyHeroRidingCart;
    int m_nPortalId;
    int m_nLate;

    public static CsCartManager Instance => CsSingleton<CsCartManager>.GetInstance();

    /// <summary>Whether the player's hero is riding a cart.</summary>
    public bool IsMyHeroRidingCart
    {
        get => m_bMyHeroRidingCart;
        set
        {
            if (m_bMyHeroRidingCart == value)
                return;
            m_bMyHeroRidingCart = value;
            EventMyHeroRidingCartChanged?.Invoke();
        }
    }

    /// <summary>Raised however the change came about. Quests let the hero get on and off a moment after their own event.</summary>
    public event Delegate? EventMyHeroRidingCartChanged;

    /// <summary>Whether the cart is currently boosted. Stored with the cart, so that the next one doesn't inherit it.</summary>
    public bool MyHeroAccelerate
    {
        get => MyHero.CartInstance is { isHighSpeed: true };
        set
        {
            if (MyHero.CartInstance is { } cart)
                cart.isHighSpeed = value;
        }
    }

    /// <summary>The hero wants to get on a cart that is out of reach.</summary>
    public event Delegate? EventAutoMoveToCart;
    public event Delegate? EventRemoveMyCart;
    public event Delegate<PDCartInstance>? EventMyHeroCartGetOn;
    public event Delegate? EventMyHeroCartGetOff;
    public event Delegate<bool, float>? EventCartAccelerate;
    public event Delegate<int>? EventCartPortalEnter;
    public event Delegate<PDContinentEntranceInfo>? EventCartPortalExit;

    public override void Login(HeroLoginResponseBody login) => Init();

    public void Init() => Subscribe();

    /// <summary>The quest is over, and its cart disappears.</summary>
    public void RemoveMyCart()
    {
        MyHero.CartInstance = null;
        EventRemoveMyCart?.Invoke();
    }

    public void SendCartGetOn(long lInstanceId)
    {
        if (WaitResponse)
            return;
        if (CsIngameData.Instance.IngameManagement?.MyHeroRequestRidingCart() == true)
            Command(new CartGetOnCommandBody { instanceId = lInstanceId });
        else
            EventAutoMoveToCart?.Invoke();
    }

    /// <summary>Must not be dropped: on screen the hero has already dismounted.</summary>
    public void SendCartGetOff() => WhenFree(() => Command(new CartGetOffCommandBody()));

    public void SendCartAccelerate() => Command(new CartAccelerateCommandBody());

    public void CartPortalEnter(int nPortalId) => SendCartPortalEnter(nPortalId);

    /// <summary>
    /// The portal that the cart has entered on screen but, according to the server, not yet, or while another command was pending. The
    /// portal retries; the first few failures are silent.
    /// </summary>
    public int LatePortalId { get; private set; }

    public void SendCartPortalEnter(int nPortalId)
    {
        if (!Command(new CartPortalEnterCommandBody { portalId = nPortalId }, () => m_nPortalId = nPortalId))
            LatePortalId = nPortalId;
    }

    public void SendCartPortalExit() => Enter(() => Command(new CartPortalExitCommandBody()));

    public void SendCartMoveStartEvent(Guid guidPlaceIntanceId) =>
        Tell(new CEBCartMoveStartEventBody { placeInstanceId = guidPlaceIntanceId });

    public void SendCartMoveEvent(Guid guidPlaceIntanceId, Vector3 vtPos, float flRotationY) =>
        Tell(
            new CEBCartMoveEventBody
            {
                placeInstanceId = guidPlaceIntanceId,
                position = CsMrvnSession.Translate(vtPos),
                rotationY = flRotationY,
            }
        );

    public void SendCartMoveEndEvent(Guid guidPlaceIntanceId) => Tell(new CEBCartMoveEndEventBody { placeInstanceId = guidPlaceIntanceId });

    void OnEventResCartGetOn(int nReturnCode, CartGetOnResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A63_ERROR_001", c_nGetOnRefusals))
            return;
        (IsMyHeroRidingCart, MyHero.CartInstance) = (true, responseBody.cartInst);
        EventMyHeroCartGetOn?.Invoke(responseBody.cartInst);
    }

    void OnEventResCartGetOff(int nReturnCode, CartGetOffResponseBody responseBody)
    {
        MyHeroAccelerate = false;
        if (!Succeeded(nReturnCode))
            return;
        (IsMyHeroRidingCart, MyHero.CartInstance) = (false, null);
        EventMyHeroCartGetOff?.Invoke();
    }

    void OnEventResCartAccelerate(int nReturnCode, CartAccelerateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A63_ERROR_003", c_nAccelerateRefusals))
            return;
        MyHeroAccelerate = responseBody.isSuccess;
        EventCartAccelerate?.Invoke(responseBody.isSuccess, responseBody.remainingAccelCoolTime);
    }

    void OnEventResCartPortalEnter(int nReturnCode, CartPortalEnterResponseBody responseBody)
    {
        (var nPortalId, m_nPortalId) = (m_nPortalId, 0);
        m_nLate = nReturnCode == c_nNotThere ? m_nLate + 1 : 0;
        LatePortalId = m_nLate is > 0 and < c_nPatience ? nPortalId : 0;
        if (LatePortalId != 0)
            return;
        m_nLate = 0;
        if (!Succeeded(nReturnCode, "A63_ERROR_004", c_nPortalRefusals))
            return;
        MyHero.MyHeroEnterType = EnMyHeroEnterType.Portal;
        EventCartPortalEnter?.Invoke(nPortalId);
    }

    void OnEventResCartPortalExit(int nReturnCode, CartPortalExitResponseBody responseBody)
    {
        if (HasArrived(nReturnCode))
            EventCartPortalExit?.Invoke(responseBody.entranceInfo);
    }

    protected override void Alert(string strMessage) => CsErrorMessageManager.Instance.OnEventAlert(strMessage);
}
