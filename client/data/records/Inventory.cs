/*
 * Turns inventory packets into slots with typed contents. A slot passes its packet to
 * CsInventoryObject.Of, which picks the subclass by the packet's runtime type; the subclass then
 * looks up the hero's gear or the item in CsGameData. These lookups happen once, in the
 * constructor, so the hero's gear has to be registered before the slots that refer to it are
 * built. Readers ask the slot for EnType first and then use the matching typed property.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The numbers are those of the packet's type field, running from 1 to 4, so the order matters. 0
/// stays free for an empty slot.
/// </summary>
public enum EnInventoryObjectType { MainGear = 1, SubGear, Item, MountGear }

/// <summary>
/// The content of an inventory slot. Gear refers to the hero's own record, so that a slot always shows its current state.
/// </summary>
public class CsInventoryObject(int nType)
{
    readonly int m_nType = nType;

    public CsInventoryObject(PDInventoryObject packet) : this(packet.type) { }

    /// <summary>
    /// The cast isn't checked: a number outside 1 to 4 gives a value without a name, which ThingId
    /// answers with null.
    /// </summary>
    public EnInventoryObjectType EnType => (EnInventoryObjectType)m_nType;

    /// <summary>Null for an unknown type.</summary>
    public static CsInventoryObject? Of(PDInventoryObject? packet) => packet switch
    {
        PDMainGearInventoryObject gear => new CsInventoryObjectMainGear(gear),
        PDSubGearInventoryObject gear => new CsInventoryObjectSubGear(gear),
        PDItemInventoryObject item => new CsInventoryObjectItem(item),
        PDMountGearInventoryObject gear => new CsInventoryObjectMountGear(gear),
        _ => null,
    };
}

[Properties]
public partial class CsInventoryObjectMainGear(int nType, Guid guidHeroMainGearId) : CsInventoryObject(nType)
{
    /// <summary>
    /// Null while there is no MyHeroInfo. The reference isn't looked up again later.
    /// </summary>
    readonly CsHeroMainGear? m_csHeroMainGear = CsGameData.Instance.MyHeroInfo?.GetHeroMainGear(guidHeroMainGearId);

    public CsInventoryObjectMainGear(PDMainGearInventoryObject packet) : this(packet.type, packet.heroMainGearId) { }
}

[Properties]
public partial class CsInventoryObjectSubGear(int nType, int nSubGearId) : CsInventoryObject(nType)
{
    /// <summary>
    /// Found by an int id rather than a Guid; ThingId uses the same kind of id to identify sub
    /// gear.
    /// </summary>
    readonly CsHeroSubGear? m_csHeroSubGear = CsGameData.Instance.MyHeroInfo?.GetHeroSubGear(nSubGearId);

    public CsInventoryObjectSubGear(PDSubGearInventoryObject packet) : this(packet.type, packet.subGearId) { }
}

[Properties]
public partial class CsInventoryObjectItem(int nType, int nItemId, bool bOwned, int nCount) : CsInventoryObject(nType)
{
    /// <summary>
    /// Items come from the shared game data, not from the hero, so what is particular to this
    /// stack, its count and whether it is owned, is kept here.
    /// </summary>
    readonly CsItem? m_csItem = CsGameData.Instance.GetItem(nItemId);
    /// <summary>
    /// Part of ThingId, unlike the count: 5 and 90 owned pieces of item 7 both give (7, true),
    /// while unowned pieces give (7, false).
    /// </summary>
    readonly bool m_bOwned = bOwned;
    readonly int m_nCount = nCount;

    public CsInventoryObjectItem(PDItemInventoryObject packet) : this(packet.type, packet.itemId, packet.owned, packet.count) { }
}

[Properties]
public partial class CsInventoryObjectMountGear(int nType, CsHeroMountGear? csHeroMountGear) : CsInventoryObject(nType)
{
    /// <summary>
    /// Takes the record itself instead of an id; the packet constructor below does the lookup.
    /// </summary>
    readonly CsHeroMountGear? m_csHeroMountGear = csHeroMountGear;

    public CsInventoryObjectMountGear(PDMountGearInventoryObject packet)
        : this(packet.type, CsGameData.Instance.MyHeroInfo?.GetHeroMountGear(packet.heroMountGearId)) { }
}

/// <summary>A slot of the inventory. Check <see cref="EnType"/> before accessing its object.</summary>
[Properties]
public partial class CsInventorySlot(int nIndex, CsInventoryObject? csInventoryObject)
{
    readonly int m_nIndex = nIndex;
    [As(null)] readonly CsInventoryObject? m_csInventoryObject = csInventoryObject;

    public CsInventorySlot(PDInventorySlot packet) : this(packet.index, packet.inventoryObject) { }
    /// <summary>
    /// A null or unknown packet leaves a slot that has its index but no object, so its EnType is 0.
    /// </summary>
    public CsInventorySlot(int nIndex, PDInventoryObject? packet) : this(nIndex, CsInventoryObject.Of(packet)) { }

    /// <summary>Identifies the thing in this slot. Stacks of the same item count as the same thing, whatever their size.</summary>
    public object? ThingId => EnType switch
    {
        EnInventoryObjectType.MainGear => InventoryObjectMainGear!.HeroMainGear?.Id,
        EnInventoryObjectType.SubGear => InventoryObjectSubGear!.HeroSubGear?.SubGear.SubGearId,
        EnInventoryObjectType.Item => (InventoryObjectItem!.Item?.ItemId, InventoryObjectItem.Owned),
        EnInventoryObjectType.MountGear => InventoryObjectMountGear!.HeroMountGear?.Id,
        _ => null,
    };

    /// <summary>0 for a slot without an object.</summary>
    public EnInventoryObjectType EnType => m_csInventoryObject?.EnType ?? 0;
    /// <summary>
    /// A direct cast, as in the three properties below: an empty slot gives null, but an object of
    /// another type throws InvalidCastException. ThingId therefore switches on EnType first, which
    /// relies on the type number agreeing with the subclass that Of has chosen.
    /// </summary>
    public CsInventoryObjectMainGear? InventoryObjectMainGear => (CsInventoryObjectMainGear?)m_csInventoryObject;
    public CsInventoryObjectSubGear? InventoryObjectSubGear => (CsInventoryObjectSubGear?)m_csInventoryObject;
    public CsInventoryObjectItem? InventoryObjectItem => (CsInventoryObjectItem?)m_csInventoryObject;
    public CsInventoryObjectMountGear? InventoryObjectMountGear => (CsInventoryObjectMountGear?)m_csInventoryObject;
}
