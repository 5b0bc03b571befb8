namespace Mrvn;

public enum EnHeroObjectType { MainGear = 1, SubGear, Item, MountGear }

/// <summary>Something that the hero can obtain and hold.</summary>
public abstract class CsHeroObject
{
    public abstract EnHeroObjectType HeroObjectType { get; }
}

/// <summary>A stack of items as shown to the player: with the total count of its slot.</summary>
[Properties]
public partial class CsHeroItem(CsItem? csItem, bool bOwned, int nCount, int nInventorySlotIndex) : CsHeroObject
{
    readonly CsItem? m_csItem = csItem;
    readonly bool m_bOwned = bOwned;
    readonly int m_nCount = nCount;
    readonly int m_nInventorySlotIndex = nInventorySlotIndex;

    public override EnHeroObjectType HeroObjectType => EnHeroObjectType.Item;
}

/// <summary>An attribute with a value.</summary>
[Properties]
public partial class CsAttrValue(CsAttr? csAttr, int nValue)
{
    readonly CsAttr? m_csAttr = csAttr;
    readonly int m_nValue = nValue;

    public long BattlePowerValue => CsAttr.BattlePower(m_csAttr, m_nValue);
}

/// <summary>One line in the preview of what disassembling the selected gear gives.</summary>
[Properties]
public partial class CsDisassembleResultItem(CsItem csItem, int nCount, bool bOwned)
{
    readonly CsItem m_csItem = csItem;
    int m_nCount = nCount;
    readonly bool m_bOwned = bOwned;
}
