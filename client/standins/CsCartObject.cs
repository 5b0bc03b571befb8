/*
 * Holds the state of a cart in the world and offers it to others as ICartObjectInfo. Init fills it
 * from a PDCartInstance, places the node and enters the object in ListCartObjectInfo; Destroyed
 * takes it out again. ChangeState and ChangeRiding just store what the caller decides.
 */
namespace Mrvn;

public enum EnCartState { Idle, Move, Acceleration }

public class CsCartObject : CsMoveUnit, ICartObjectInfo
{
    public CsCart? Cart { get; private set; }
    /// <summary>
    /// Empty until Init has set CartInstance; OwnerId is the default Guid until then.
    /// </summary>
    public string OwnerName => CartInstance?.ownerName ?? "";
    long ICartObjectInfo.GetInstanceId() => InstanceId;
    Node ICartObjectInfo.GetTransform() => Node;
    CsCartObject ICartObjectInfo.GetCartObject() => this;

    protected override void Destroyed()
    {
        base.Destroyed();
        // Otherwise the shared list would go on offering a destroyed cart.
        CsGameData.Instance.ListCartObjectInfo.Remove(this);
    }

    public EnCartState CartState { get; private set; }
    public ClientCommon.PDCartInstance? CartInstance { get; private set; }
    public Guid OwnerId => CartInstance?.ownerId ?? default;
    public bool RidingCart { get; private set; }

    public void Init(ClientCommon.PDCartInstance pDCartInstance)
    {
        (CartInstance, InstanceId, Cart) = (pDCartInstance, pDCartInstance.instanceId, CsGameData.Instance.GetCart(pDCartInstance.cartId));
        (m_nLevel, m_nMaxHp, m_nHp) = (pDCartInstance.level, pDCartInstance.maxHP, pDCartInstance.hp);
        // Call Init once per object: each call adds an entry, while Destroyed removes one.
        CsGameData.Instance.ListCartObjectInfo.Add(this);
        Node.Position = Net.CsMrvnSession.Translate(pDCartInstance.position);
        // Only the turn about the vertical axis is taken over, so the cart stands upright.
        Node.Angles = new(0, pDCartInstance.rotationY, 0);
    }

    public void ChangeState(EnCartState enCartState) => CartState = enCartState;
    public void ChangeRiding(bool bRiding) => RidingCart = bRiding;
    public void NetEventCartHit(ClientCommon.PDHitResult pDHitResult) { }
    public void NetEventCartAbnormalStateEffectStart(long lId, int nAbnormalStateId, int nSourceJobId, int nLevel, int nShield, float flRemainTime, long[]? alRemoved) { }
    public void NetEventCartAbnormalStateEffectHit(int nHp, long[]? alRemoved, long lId, int nDamage, int nHpDamage, Node? trAttacker) { }
    public void NetEventCartAbnormalStateEffectFinished(long lId) { }
}
