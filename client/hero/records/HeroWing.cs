/*
 * Keeps the hero's wings with their memory piece slots, and the wing parts with the enchantments
 * made to them. A part's attribute value and battle power are worked out from its enchantments on
 * each read, so an update needs no recalculation.
 */
using ClientCommon;

namespace Mrvn;

[Packet<PDHeroWing>]
public partial class CsHeroWing
{
    readonly CsWing m_csWing;
    int m_nMemoryPieceStep;
    [From("memoryPieceSlots")] readonly List<CsHeroWingMemoryPieceSlot> m_listCsHeroWingMemoryPieceSlot;

    public CsHeroWingMemoryPieceSlot? GetHeroWingMemoryPieceSlot(int nIndex) =>
        m_listCsHeroWingMemoryPieceSlot.Find(nIndex, slot => slot.Index);
}

[Packet<PDHeroWingMemoryPieceSlot>]
public partial class CsHeroWingMemoryPieceSlot
{
    int m_nAccAttrValue;
}

/// <summary>A part of the hero's wings with the enchantments made at each step and level.</summary>
[Packet<PDHeroWingPart>]
public partial class CsHeroWingPart
{
    [From("enchants")] readonly List<CsHeroWingEnchant> m_listCsHeroWingEnchant;

    /// <summary>
    /// Step and level together form the key; null means that nothing is recorded for that pair yet.
    /// </summary>
    public CsHeroWingEnchant? GetHeroWingEnchant(int nStep, int nLevel) =>
        m_listCsHeroWingEnchant.Find((nStep, nLevel), enchant => (enchant.Step, enchant.Level));

    public void UpdateHeroWingEnchant(PDHeroWingEnchant heroWingEnchant)
    {
        // The packet carries the new count, not an increase: 3 followed by a packet with 5 gives
        // 5.
        if (GetHeroWingEnchant(heroWingEnchant.step, heroWingEnchant.level) is { } enchant)
            enchant.EnchantCount = heroWingEnchant.enchantCount;
        else
            m_listCsHeroWingEnchant.Add(new(heroWingEnchant));
    }

    /// <summary>All enchantments ever made to this part.</summary>
    public int EnchantCount => m_listCsHeroWingEnchant.Sum(enchant => enchant.EnchantCount);

    /// <summary>What the enchantments add to the part's attribute.</summary>
    public long AttrValue => m_listCsHeroWingEnchant.Sum(enchant =>
        (long)enchant.EnchantCount
        * (CsGameData.Instance.GetWingStep(enchant.Step)?.GetWingStepPart(m_nPartId)?.IncreaseAttrValueInfo?.Value ?? 0)
    );

    /// <summary>
    /// Four enchantments worth 25 each and two worth 40 give an AttrValue of 180. Steps without
    /// data for this part add 0.
    /// </summary>
    public long GetBattlePower() => CsAttr.BattlePower(CsGameData.Instance.GetWingPart(m_nPartId)?.Attr, AttrValue);
}

[Packet<PDHeroWingEnchant>]
public partial class CsHeroWingEnchant
{
    int m_nEnchantCount;
}
