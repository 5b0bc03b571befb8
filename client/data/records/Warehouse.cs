/*
 * Mirrors the inventory's records for the warehouse, with packet types and classes of its own. A
 * slot hands its packet to CsWarehouseObject.Of, which chooses a subclass by the packet's runtime
 * type, and the subclass resolves its gear or item through CsGameData while it is constructed. The
 * hero's gear therefore has to be known before the warehouse is read. The two families share no
 * base class, so a change to one usually has to be repeated in the other.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Has the same numbers as EnInventoryObjectType but is a separate type, so comparing the two needs
/// a cast. The values come straight from the packet and have to keep their order.
/// </summary>
public enum EnWarehouseObjectType { MainGear = 1, SubGear, Item, MountGear }

/// <summary>The content of a warehouse slot. Gear refers to the hero's own record, so that a slot always shows its current state.</summary>
public class CsWarehouseObject(int nType)
{
    readonly int m_nType = nType;

    public CsWarehouseObject(PDWarehouseObject packet) : this(packet.type) { }

    /// <summary>
    /// An unknown number passes through the cast unchanged and matches no case in ThingId.
    /// </summary>
    public EnWarehouseObjectType EnType => (EnWarehouseObjectType)m_nType;

    /// <summary>Null for an unknown type.</summary>
    public static CsWarehouseObject? Of(PDWarehouseObject? packet) => packet switch
    {
        PDMainGearWarehouseObject gear => new CsWarehouseObjectMainGear(gear),
        PDSubGearWarehouseObject gear => new CsWarehouseObjectSubGear(gear),
        PDItemWarehouseObject item => new CsWarehouseObjectItem(item),
        PDMountGearWarehouseObject gear => new CsWarehouseObjectMountGear(gear),
        _ => null,
    };
}

[Properties]
public partial class CsWarehouseObjectMainGear(int nType, Guid guidHeroMainGearId) : CsWarehouseObject(nType)
{
    /// <summary>
    /// Stays null if MyHeroInfo is null at this moment, even when the hero's data arrives later;
    /// the slot then has to be built again.
    /// </summary>
    readonly CsHeroMainGear? m_csHeroMainGear = CsGameData.Instance.MyHeroInfo?.GetHeroMainGear(guidHeroMainGearId);

    public CsWarehouseObjectMainGear(PDMainGearWarehouseObject packet) : this(packet.type, packet.heroMainGearId) { }
}

[Properties]
public partial class CsWarehouseObjectSubGear(int nType, int nSubGearId) : CsWarehouseObject(nType)
{
    /// <summary>
    /// The id is that of the sub gear itself, so no Guid is needed to find the hero's record.
    /// </summary>
    readonly CsHeroSubGear? m_csHeroSubGear = CsGameData.Instance.MyHeroInfo?.GetHeroSubGear(nSubGearId);

    public CsWarehouseObjectSubGear(PDSubGearWarehouseObject packet) : this(packet.type, packet.subGearId) { }
}

[Properties]
public partial class CsWarehouseObjectItem(int nType, int nItemId, bool bOwned, int nCount) : CsWarehouseObject(nType)
{
    /// <summary>
    /// Shared by all stacks of this item; only the two fields below belong to this one.
    /// </summary>
    readonly CsItem? m_csItem = CsGameData.Instance.GetItem(nItemId);
    /// <summary>
    /// Separates otherwise equal stacks in ThingId: item 7 gives (7, true) when owned and (7,
    /// false) when not.
    /// </summary>
    readonly bool m_bOwned = bOwned;
    readonly int m_nCount = nCount;

    public CsWarehouseObjectItem(PDItemWarehouseObject packet) : this(packet.type, packet.itemId, packet.owned, packet.count) { }
}

[Properties]
public partial class CsWarehouseObjectMountGear(int nType, CsHeroMountGear? csHeroMountGear) : CsWarehouseObject(nType)
{
    /// <summary>
    /// Already resolved by the caller; only the packet constructor starts from an id.
    /// </summary>
    readonly CsHeroMountGear? m_csHeroMountGear = csHeroMountGear;

    public CsWarehouseObjectMountGear(PDMountGearWarehouseObject packet)
        : this(packet.type, CsGameData.Instance.MyHeroInfo?.GetHeroMountGear(packet.heroMountGearId)) { }
}

/// <summary>A slot of the warehouse. Check <see cref="EnType"/> before accessing its object.</summary>
[Properties]
public partial class CsWarehouseSlot(int nIndex, CsWarehouseObject? csWarehouseObject)
{
    readonly int m_nIndex = nIndex;
    /// <summary>
    /// Null for an empty slot. It is readonly, so a change of content means building a new slot
    /// with the same index.
    /// </summary>
    [As(null)] readonly CsWarehouseObject? m_csWarehouseObject = csWarehouseObject;

    public CsWarehouseSlot(PDWarehouseSlot packet) : this(packet.index, packet.warehouseObject) { }
    /// <summary>
    /// Serves a single changed slot, where index and content come separately; the constructor above
    /// ends up here too. Null content makes an empty slot.
    /// </summary>
    public CsWarehouseSlot(int nIndex, PDWarehouseObject? packet) : this(nIndex, CsWarehouseObject.Of(packet)) { }

    /// <summary>Identifies the thing in this slot, like <see cref="CsInventorySlot.ThingId"/>.</summary>
    public object? ThingId => EnType switch
    {
        EnWarehouseObjectType.MainGear => WarehouseObjectMainGear!.HeroMainGear?.Id,
        EnWarehouseObjectType.SubGear => WarehouseObjectSubGear!.HeroSubGear?.SubGear.SubGearId,
        EnWarehouseObjectType.Item => (WarehouseObjectItem!.Item?.ItemId, WarehouseObjectItem.Owned),
        EnWarehouseObjectType.MountGear => WarehouseObjectMountGear!.HeroMountGear?.Id,
        _ => null,
    };

    /// <summary>0 for a slot without an object.</summary>
    public EnWarehouseObjectType EnType => m_csWarehouseObject?.EnType ?? 0;
    /// <summary>
    /// Each of these four casts throws InvalidCastException when the slot holds another type and
    /// gives null only when it is empty, so they can't be used to test for a type. ThingId's tuples
    /// and ids compare by value, so they can be matched with Equals, but not with ==, which
    /// compares references on object.
    /// </summary>
    public CsWarehouseObjectMainGear? WarehouseObjectMainGear => (CsWarehouseObjectMainGear?)m_csWarehouseObject;
    public CsWarehouseObjectSubGear? WarehouseObjectSubGear => (CsWarehouseObjectSubGear?)m_csWarehouseObject;
    public CsWarehouseObjectItem? WarehouseObjectItem => (CsWarehouseObjectItem?)m_csWarehouseObject;
    public CsWarehouseObjectMountGear? WarehouseObjectMountGear => (CsWarehouseObjectMountGear?)m_csWarehouseObject;
}
