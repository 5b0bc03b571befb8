/*
 * Keeps the warehouse slots in step with the server and sorted by kind. AddWarehouseSlots replaces
 * a batch of slots and sorts once at the end. For this reason the overload for a PDWarehouseSlot
 * does not sort, while the one for a CsWarehouseSlot does.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The warehouse: like the inventory, except that gear leaving a slot always stays with the hero.</summary>
public partial class CsMyHeroInfo
{
    public void AddWarehouseSlots(PDWarehouseSlot?[]? warehouseSlot, bool bClearAll)
    {
        if (warehouseSlot == null)
            return;
        if (bClearAll)
            m_listCsWarehouseSlot.Clear();
        foreach (var slot in warehouseSlot.OfType<PDWarehouseSlot>())
        {
            // Removing the old entry first keeps a single entry per index. A slot sent without an
            // object is thereby emptied.
            if (GetWarehouseSlot(slot.index) is { } old)
                RemoveWarehouseSlot(old);
            if (slot.warehouseObject != null)
                AddWarehouseSlot(slot);
        }
        SortWarehouseSlotList();
    }

    public CsWarehouseSlot? GetWarehouseSlot(int nIndex) => m_listCsWarehouseSlot.Find(nIndex, slot => slot.Index);

    /// <summary>A slot that the player has selected, if it still contains the same thing.</summary>
    public CsWarehouseSlot? GetSame(CsWarehouseSlot csChosen) =>
        GetWarehouseSlot(csChosen.Index) is { ThingId: { } id } slot && id.Equals(csChosen.ThingId) ? slot : null;

    public void AddWarehouseSlot(PDWarehouseSlot? warehouseSlot)
    {
        if (warehouseSlot != null)
            m_listCsWarehouseSlot.Add(new(warehouseSlot));
    }

    public void AddWarehouseSlot(CsWarehouseSlot? csWarehouseSlot)
    {
        if (csWarehouseSlot == null)
            return;
        m_listCsWarehouseSlot.Add(csWarehouseSlot);
        SortWarehouseSlotList();
    }

    public void RemoveWarehouseSlot(CsWarehouseSlot csWarehouseSlot) => m_listCsWarehouseSlot.Remove(csWarehouseSlot);

    /// <summary>
    /// The type is compared first, so keys from KeyOf only decide between slots of the same type;
    /// an unknown type gets the default key.
    /// </summary>
    public void SortWarehouseSlotList() => Order(m_listCsWarehouseSlot, list => list
        .OrderBy(slot => slot.EnType)
        .ThenBy(slot => slot.EnType switch
        {
            EnWarehouseObjectType.MainGear => KeyOf(slot.WarehouseObjectMainGear?.HeroMainGear),
            EnWarehouseObjectType.SubGear => KeyOf(slot.WarehouseObjectSubGear?.HeroSubGear),
            EnWarehouseObjectType.Item => KeyOf(slot.WarehouseObjectItem?.Item),
            _ => default,
        }));
}
