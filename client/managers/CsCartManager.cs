using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>Carts.</summary>
public partial class CsCartManager : CsManager
{
    public static CsCartManager Instance => CsSingleton<CsCartManager>.GetInstance();

    public void Init() => Subscribe();

    public event Delegate? EventRemoveMyCart;
    public void RemoveMyCart() => EventRemoveMyCart?.Invoke();

    /// <summary>The hero wants to get on a cart that stands elsewhere.</summary>
    public event Delegate? EventAutoMoveToCart;
    public void OnEventAutoMoveToCart() => EventAutoMoveToCart?.Invoke();

    public void SendCartGetOn(long lInstanceId) => Command(new CartGetOnCommandBody { instanceId = lInstanceId });

    /// <summary>The own hero rides its cart.</summary>
    public bool MyHeroRidingCart { get; set; }

    public void SendCartGetOff() => Command(new CartGetOffCommandBody());

    public void SendCartMoveStartEvent(Guid guidPlaceInstanceId) => Tell(new CEBCartMoveStartEventBody { placeInstanceId = guidPlaceInstanceId });

    public void SendCartMoveEvent(Guid guidPlaceInstanceId, Vector3 vtPosition, float flRotationY) =>
        Tell(new CEBCartMoveEventBody { placeInstanceId = guidPlaceInstanceId, position = CsMrvnSession.Translate(vtPosition), rotationY = flRotationY });

    public void SendCartMoveEndEvent(Guid guidPlaceInstanceId) => Tell(new CEBCartMoveEndEventBody { placeInstanceId = guidPlaceInstanceId });

    public void CartPortalEnter(int nPortalId) => Command(new CartPortalEnterCommandBody { portalId = nPortalId });
}
