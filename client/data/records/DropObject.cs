/*
 * Describes obtained things by type, with the game data they refer to. Of chooses the subclass by
 * the packet's class, not by its type number, and returns null for a null packet too. The
 * subclasses look up their item or gear when they are constructed, so the game data must be loaded
 * by then.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Counting starts at 1, so Item is 2 and MountGear is 3.
/// </summary>
public enum EnDropObjectType { MainGear = 1, Item, MountGear }

/// <summary>Something that the hero has obtained, or had no room for.</summary>
public class CsDropObject(int nType)
{
    readonly int m_nType = nType;

    /// <summary>
    /// The cast isn't checked: a number such as 7 stays 7 and matches no named value.
    /// </summary>
    public EnDropObjectType DropObjectTypeType => (EnDropObjectType)m_nType;

    /// <summary>Null for an unknown type.</summary>
    public static CsDropObject? Of(PDDropObject? packet) => packet switch
    {
        PDMainGearDropObject gear => new CsDropObjectMainGear(gear),
        PDItemDropObject item => new CsDropObjectItem(item),
        _ => null,
    };
}

[Properties]
public partial class CsDropObjectItem(int nType, int nItemId, bool bOwned, int nCount) : CsDropObject(nType)
{
    /// <summary>
    /// Null if the game data has no item with this id.
    /// </summary>
    readonly CsItem? m_csItem = CsGameData.Instance.GetItem(nItemId);
    readonly bool m_bOwned = bOwned;
    readonly int m_nCount = nCount;

    public CsDropObjectItem(PDItemDropObject packet) : this(packet.type, packet.id, packet.owned, packet.count) { }
}

[Properties]
public partial class CsDropObjectMainGear(int nType, int nMainGearId, bool bOwned, int nEnchantLevel) : CsDropObject(nType)
{
    readonly CsMainGear? m_csMainGear = CsGameData.Instance.GetMainGear(nMainGearId);
    readonly bool m_bOwned = bOwned;
    readonly int m_nEnchantLevel = nEnchantLevel;

    public CsDropObjectMainGear(PDMainGearDropObject packet) : this(packet.type, packet.id, packet.owned, packet.enchantLevel) { }
}

[Properties]
public partial class CsDropObjectMountGear(int nType, PDHeroMountGear packet) : CsDropObject(nType)
{
    /// <summary>
    /// Of doesn't create this class, so whoever constructs it passes the type number along with the
    /// gear.
    /// </summary>
    readonly CsMountGear? m_csMountGear = CsGameData.Instance.GetMountGear(packet.mountGearId);
    readonly bool m_bOwned = packet.owned;
}
