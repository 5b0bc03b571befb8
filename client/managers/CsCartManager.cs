using ClientCommon;

namespace Mrvn;

/// <summary>Carts.</summary>
public class CsCartManager : CsManager
{
    public static CsCartManager Instance => CsSingleton<CsCartManager>.GetInstance();

    public void Init() => Subscribe();

    /// <summary>The own hero rides its cart.</summary>
    public bool MyHeroRidingCart { get; set; }

    public void CartPortalEnter(int nPortalId) => Command(new CartPortalEnterCommandBody { portalId = nPortalId });
}
