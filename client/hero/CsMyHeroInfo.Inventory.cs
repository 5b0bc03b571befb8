using ClientCommon;

namespace Mrvn;

/// <summary>
/// The inventory as the server describes it: only the occupied slots, in display order. After any change, the server sends the complete new
/// content of each changed slot.
/// </summary>
public partial class CsMyHeroInfo
{
    /// <summary>The inventory's capacity: the slots of the hero's level plus the purchased ones.</summary>
    public int InventorySlotCount => m_nPaidInventorySlotCount + (JobLevel?.InventorySlotAccCount ?? 0);
    public int InventorySlotMaxCount =>
        (CsGameData.Instance.JobLevelMasterList.LastOrDefault()?.InventorySlotAccCount ?? 0)
        + CsGameData.Instance.InventorySlotExtendRecipeList.Count;

    /// <param name="bEvent">Notifies the views of the stacks that the hero got.</param>
    /// <param name="bRemove">Gear that leaves its slot is lost; false when it only moves to the warehouse.</param>
    /// <param name="bShowRewardAcquire">Shows the player what was gained.</param>
    public void AddInventorySlots(PDInventorySlot?[]? inventorySlot, bool bClearAll, bool bEvent, bool bRemove, bool bShowRewardAcquire)
    {
        var dicBefore = bShowRewardAcquire ? SnapshotRewardItemCount() : null;
        if (inventorySlot != null)
        {
            if (bClearAll)
                m_listCsInventorySlot.Clear();
            List<CsHeroObject> listGot =
            [
                .. inventorySlot.OfType<PDInventorySlot>().Select(slot => MergeInventorySlot(slot, bRemove)).OfType<CsHeroItem>(),
            ];
            if (bEvent)
                CsGameEventUIToUI.Instance.OnEventHeroObjectGot(listGot);
            SortInventorySlotList();
            CsGameEventUIToUI.Instance.OnEventBagChanged();
        }
        if (dicBefore != null)
            ShowLooted(GainsSince(dicBefore));
    }

    /// <summary>The items that the hero now has more of, as the player is shown them.</summary>
    public List<CsDropObject> GainsSince(Dictionary<long, int> dicBefore) =>
        [.. from stack in SnapshotRewardItemCount()
            let nGain = stack.Value - dicBefore.GetValueOrDefault(stack.Key)
            where nGain > 0
            select new CsDropObjectItem((int)EnDropObjectType.Item, (int)(stack.Key >> 1), (stack.Key & 1) != 0, nGain)];

    /// <summary>Applies one changed slot and returns the stack if it is new or has grown.</summary>
    CsHeroItem? MergeInventorySlot(PDInventorySlot inventorySlot, bool bRemove)
    {
        var old = GetInventorySlot(inventorySlot.index);
        if (old != null)
            TakeOut(old, bRemove);
        if (inventorySlot.inventoryObject == null)
            return null;
        AddInventorySlot(inventorySlot);
        if (ItemOf(m_listCsInventorySlot[^1]) is not { } item)
            return null;
        return ItemOf(old) is { } before && before.Item?.ItemId == item.Item?.ItemId && before.Count >= item.Count
            ? null
            : new(item.Item, item.Owned, item.Count, inventorySlot.index);
    }

    static CsInventoryObjectItem? ItemOf(CsInventorySlot? slot) =>
        slot?.EnType == EnInventoryObjectType.Item ? slot.InventoryObjectItem : null;

    /// <summary>All item stacks in the slots.</summary>
    public IEnumerable<CsInventoryObjectItem> Stacks =>
        m_listCsInventorySlot.Select(ItemOf).OfType<CsInventoryObjectItem>().Where(stack => stack.Item != null);

    /// <summary>
    /// How many of each item the hero has, with owned ones counted separately: the key is the item's ID times 2, plus 1 for owned ones.
    /// </summary>
    public Dictionary<long, int> SnapshotRewardItemCount()
    {
        Dictionary<long, int> dicCount = [];
        foreach (var stack in Stacks)
        {
            var lKey = (long)stack.Item.ItemId * 2 + (stack.Owned ? 1 : 0);
            dicCount[lKey] = dicCount.GetValueOrDefault(lKey) + stack.Count;
        }
        return dicCount;
    }

    public void AddInventorySlot(PDInventorySlot? inventorySlot)
    {
        if (inventorySlot != null)
            m_listCsInventorySlot.Add(new(inventorySlot));
    }

    public void AddInventorySlot(CsInventorySlot? csInventorySlot)
    {
        if (csInventorySlot == null)
            return;
        m_listCsInventorySlot.Add(csInventorySlot);
        SortInventorySlotList();
        CsGameEventUIToUI.Instance.OnEventBagChanged();
    }

    public void RemoveInventorySlot(CsInventorySlot csInventorySlot, bool bRemoveHeroGear)
    {
        TakeOut(csInventorySlot, bRemoveHeroGear);
        CsGameEventUIToUI.Instance.OnEventBagChanged();
    }

    void TakeOut(CsInventorySlot csInventorySlot, bool bRemoveHeroGear)
    {
        if (bRemoveHeroGear && csInventorySlot.EnType == EnInventoryObjectType.MainGear)
            m_listCsHeroMainGear.Remove(csInventorySlot.InventoryObjectMainGear!.HeroMainGear);
        if (bRemoveHeroGear && csInventorySlot.EnType == EnInventoryObjectType.MountGear)
            m_listCsHeroMountGear.Remove(csInventorySlot.InventoryObjectMountGear!.HeroMountGear);
        m_listCsInventorySlot.Remove(csInventorySlot);
    }

    public void RemoveInventorySlot(int nIndex, bool bRemoveHeroGear)
    {
        if (GetInventorySlot(nIndex) is { } slot)
            RemoveInventorySlot(slot, bRemoveHeroGear);
    }

    public void RemoveInventorySlot(Guid guidMainGear)
    {
        if (GetInventorySlotByHeroMainGearId(guidMainGear) is { } slot)
            RemoveInventorySlot(slot, true);
    }

    public bool IsInventoryFull => m_listCsInventorySlot.Count >= InventorySlotCount;

    public CsInventorySlot? GetInventorySlot(int nIndex) => m_listCsInventorySlot.Find(nIndex, slot => slot.Index);

    /// <summary>
    /// The current state of a slot that the player has selected, or null if the selected thing is no longer there: the bag may change at
    /// any moment, and whatever has taken its place must not be used, sold or melted down.
    /// </summary>
    public CsInventorySlot? GetSame(CsInventorySlot csChosen) =>
        GetInventorySlot(csChosen.Index) is { ThingId: { } id } slot && id.Equals(csChosen.ThingId) ? slot : null;

    public CsInventorySlot? GetInventorySlotByHeroMainGearId(Guid guidHeroGearId) => m_listCsInventorySlot.Find(slot =>
        slot.EnType == EnInventoryObjectType.MainGear && slot.InventoryObjectMainGear?.HeroMainGear?.Id == guidHeroGearId);
    public CsInventorySlot? GetInventorySlotBySubGearId(int nSubGearId) => m_listCsInventorySlot.Find(slot =>
        slot.EnType == EnInventoryObjectType.SubGear && slot.InventoryObjectSubGear?.HeroSubGear?.SubGear?.SubGearId == nSubGearId);
    public CsInventorySlot? GetInventorySlotByHeroMountGearId(Guid guidHeroMountId) => m_listCsInventorySlot.Find(slot =>
        slot.EnType == EnInventoryObjectType.MountGear && slot.InventoryObjectMountGear?.HeroMountGear?.Id == guidHeroMountId);
    public CsInventorySlot? GetInventorySlotByItemId(int nItemId) =>
        m_listCsInventorySlot.Find(slot => ItemOf(slot)?.Item?.ItemId == nItemId);

    public int GetItemCount(int nItemId) => Stacks.Where(stack => stack.Item.ItemId == nItemId).Sum(stack => stack.Count);
    public int GetItemCount(int nItemId, bool bOwned) =>
        Stacks.Where(stack => stack.Item.ItemId == nItemId && stack.Owned == bOwned).Sum(stack => stack.Count);
    public int GetItemCountByItemType(int nItemType) =>
        Stacks.Where(stack => stack.Item.ItemType?.ItemType == nItemType).Sum(stack => stack.Count);

    /// <summary>How many more of an item fit into its partly filled stacks, or the largest number if it is even more.</summary>
    public int GetRemainingItemCount(int nItemId, bool bOwned) => (int)Math.Min(
        int.MaxValue,
        Stacks
            .Where(stack => stack.Item.ItemId == nItemId && stack.Owned == bOwned)
            .Sum(stack => Math.Max(0L, (stack.Item.ItemType?.MaxCountPerInventorySlot ?? 0) - stack.Count))
    );

    /// <summary>Whether all the rewards fit together.</summary>
    public bool CheckAddItemAvailable(IEnumerable<CsItemReward> enumerableCsItemReward) =>
        SlotsNeeded(
            enumerableCsItemReward.Where(reward => reward?.Item != null).Select(reward => (reward.Item, reward.ItemOwned, reward.ItemCount))
        ) <= FreeSlotCount;

    /// <summary>
    /// The same for the rewards of a quest. Each piece of gear takes a slot, but a hero has only one of each accessory; mounts and cards
    /// take no slots.
    /// </summary>
    public bool HasRoomFor(IReadOnlyList<CsMainQuestReward> things) =>
        things.Count(thing => thing.MainGear != null || thing.SubGear is { } gear && GetHeroSubGear(gear.SubGearId) == null)
            + SlotsNeeded(things.Where(thing => thing.Item != null).Select(thing => (thing.Item!, thing.ItemOwned, thing.ItemCount)))
        <= FreeSlotCount;

    int FreeSlotCount => Math.Max(0, InventorySlotCount - m_listCsInventorySlot.Count);

    /// <summary>How many new slots the items need once the partly filled stacks are full.</summary>
    long SlotsNeeded(IEnumerable<(CsItem Item, bool Owned, int Count)> items) => items
        .GroupBy(item => (item.Item.ItemId, item.Owned))
        .Sum(group =>
        {
            var nStack = Math.Max(1L, group.First().Item.ItemType?.MaxCountPerInventorySlot ?? 1);
            var nRest = Math.Max(0, group.Sum(item => (long)item.Count) - GetRemainingItemCount(group.Key.ItemId, group.Key.Owned));
            return (nRest + nStack - 1) / nStack;
        });

    /// <summary>Gear before items, then by type, better ones first.</summary>
    public void SortInventorySlotList() => Order(m_listCsInventorySlot, list => list
        .OrderBy(slot => slot.EnType)
        .ThenBy(slot => slot.EnType switch
        {
            EnInventoryObjectType.MainGear => KeyOf(slot.InventoryObjectMainGear?.HeroMainGear),
            EnInventoryObjectType.SubGear => KeyOf(slot.InventoryObjectSubGear?.HeroSubGear),
            EnInventoryObjectType.Item => KeyOf(slot.InventoryObjectItem?.Item),
            _ => default,
        }));

    static (int?, int?, int?) KeyOf(CsHeroMainGear? gear) =>
        (gear?.MainGear?.MainGearType?.MainGearType, -gear?.MainGear?.MainGearTier?.Tier, -gear?.MainGear?.MainGearGrade?.Grade);
    static (int?, int?, int?) KeyOf(CsHeroSubGear? gear) => (gear?.SubGear?.SubGearId, 0, 0);
    static (int?, int?, int?) KeyOf(CsItem? item) => (item?.ItemType?.ItemType, -item?.RequiredMinHeroLevel, -item?.ItemGrade?.Grade);
}
