/*
 * Sends the commands for using boxes, potions, scrolls and baits from an inventory slot, and
 * applies the server's answers. Each Send method passes its request to Command; the matching
 * OnEventRes handler stops if Succeeded returns false, otherwise copies the answer's values into
 * the hero and the managers, merges the changed slots and ends by raising an event on Hub.
 * SendExpScrollUse also leaves its slot index in m_nInventorySlotIndex, from which the answer's
 * handler learns which scroll was used.
 */
using ClientCommon;

namespace Mrvn;

// Items that give things or progress: boxes, experience, and the scrolls and baits that start a quest.
public partial class CsCommandEventManager
{
    public void SendMainGearBoxUse(int nSlotIndex, int nUseCount) =>
        Command(new MainGearBoxUseCommandBody { slotIndex = nSlotIndex, useCount = nUseCount });

    public void SendPickBoxUse(int nSlotIndex, int nUseCount) =>
        Command(new PickBoxUseCommandBody { slotIndex = nSlotIndex, useCount = nUseCount });

    public void SendExpPotionUse(int nSlotIndex, int nUseCount) =>
        Command(new ExpPotionUseCommandBody { slotIndex = nSlotIndex, useCount = nUseCount });

    /// <summary>
    /// The index is kept for the answer, whose handler looks up the item in this slot.
    /// </summary>
    public void SendExpScrollUse(int nSlotIndex) =>
        Command(new ExpScrollUseCommandBody { slotIndex = nSlotIndex }, () => m_nInventorySlotIndex = nSlotIndex);

    public void SendBountyHunterQuestScrollUse(int nSlotIndex) =>
        Command(new BountyHunterQuestScrollUseCommandBody { slotIndex = nSlotIndex }, () => m_nInventorySlotIndex = nSlotIndex);

    public void SendFishingBaitUse(int nSlotIndex) =>
        Command(new FishingBaitUseCommandBody { slotIndex = nSlotIndex }, () => m_nInventorySlotIndex = nSlotIndex);

    /// <summary>
    /// Null for an empty slot and for one that holds something other than an item, such as main
    /// gear.
    /// </summary>
    static CsItem? ItemIn(int nSlotIndex) =>
        MyHero.GetInventorySlot(nSlotIndex) is { EnType: EnInventoryObjectType.Item } slot ? slot.InventoryObjectItem?.Item : null;

    /// <summary>If a box changes no slot, there was no room for its contents.</summary>
    static bool IsFull(PDInventorySlot[]? changedInventorySlots) => changedInventorySlots is null or [];

    void OnEventResMainGearBoxUse(int nReturnCode, MainGearBoxUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_015", 1))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        // A box without room still arrives here as a success; only this flag tells the listeners.
        Hub.OnEventMainGearBoxUse(IsFull(responseBody.changedInventorySlots));
    }

    void OnEventResPickBoxUse(int nReturnCode, PickBoxUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_014", 1))
            return;
        // The main gear reaches the loot event below through its changed slot, by way of GearIn,
        // not from this list.
        MyHero.AddHeroMainGears(responseBody.addedHeroMainGears, bClearAll: false, bEvent: true, bShowRewardAcquire: false);
        MyHero.AddHeroMountGears(responseBody.addedHeroMountGears, false);
        // MergeDrops applies the changed slots while this list is being built, so they are merged
        // before the event is raised and needn't be merged again below.
        Hub.OnEventDropObjectLooted([
            .. responseBody.addedHeroMountGears.Select(gear => new CsDropObjectMountGear((int)EnDropObjectType.MountGear, gear)),
            .. MergeDrops(responseBody.changedInventorySlots),
        ], []);
        var cards = responseBody.changedHeroCreatureCards;
        CsCreatureCardManager.Instance.AddHeroCreatureCards(cards);
        Hub.OnEventGetHeroCreatureCard([.. cards.Select(card => new CsHeroCreatureCard(card))]);
        CsAccomplishmentManager.Instance.MaxAcquisitionMainGearGrade = responseBody.maxAcquisitionMainGearGrade;
        Hub.OnEventPickBoxUse(IsFull(responseBody.changedInventorySlots));
    }

    /// <summary>Applies changed slots, and returns the main gear and items gained with them, as the player is shown them.</summary>
    static List<CsDropObject> MergeDrops(PDInventorySlot[]? changedInventorySlots)
    {
        // The counts have to be taken before the merge, because gains are measured against them: 3
        // of an item before and 5 after make a gain of 2.
        var dicBefore = MyHero.SnapshotRewardItemCount();
        MergeSlots(changedInventorySlots);
        // Null counts as no slots. GearIn gives null for slots without main gear, and OfType drops
        // those.
        return [.. (changedInventorySlots ?? []).Select(GearIn).OfType<CsDropObject>(), .. MyHero.GainsSince(dicBefore)];
    }

    /// <summary>
    /// Needs both the slot type and a HeroMainGear; a main gear slot without one yields no drop
    /// rather than an exception.
    /// </summary>
    static CsDropObjectMainGear? GearIn(PDInventorySlot changed) =>
        new CsInventorySlot(changed) is { EnType: EnInventoryObjectType.MainGear, InventoryObjectMainGear.HeroMainGear: { } gear }
            ? new((int)EnDropObjectType.MainGear, gear.MainGear.MainGearId, gear.Owned, gear.EnchantLevel)
            : null;

    void OnEventResExpPotionUse(int nReturnCode, ExpPotionUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_01501", "A02_ERROR_01602"))
            return;
        (MyHero.ExpPotionUseCountDate, MyHero.ExpPotionDailyUseCount) = (responseBody.date, responseBody.expPotinDailyUseCount);
        MergeSlots(responseBody.changedInventorySlot);
        // The result is passed on to the listeners, who couldn't tell a new level from the gained
        // experience alone.
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        Hub.OnEventExpPotionUse(bLevelUp, responseBody.acquiredExp);
    }

    /// <summary>
    /// If the remembered slot holds no item when the answer comes, the previous ExpScrollItemId
    /// stays.
    /// </summary>
    void OnEventResExpScrollUse(int nReturnCode, ExpScrollUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_018", 2))
            return;
        (MyHero.ExpScrollUseCountDate, MyHero.ExpScrollDailyUseCount) = (responseBody.date, responseBody.expScrollDailyUseCount);
        MyHero.ExpScrollRemainingTime = responseBody.expScrollRemainingTime;
        // The scroll is still in its slot; the merge removes it.
        MyHero.ExpScrollItemId = ItemIn(m_nInventorySlotIndex)?.ItemId ?? MyHero.ExpScrollItemId;
        MergeSlots(responseBody.changedInventorySlot);
        Hub.OnEventExpScrollUse();
    }

    void OnEventResBountyHunterQuestScrollUse(int nReturnCode, BountyHunterQuestScrollUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A45_ERROR_001", 2))
            return;
        CsBountyHunterQuestManager.Instance.SetQuestInfo(
            responseBody.quest,
            responseBody.bountyHunterQuestDailyStartCount,
            responseBody.date
        );
        MergeSlots(responseBody.changedInventorySlot);
        Hub.OnEventBountyHunterQuestScrollUse();
    }

    void OnEventResFishingBaitUse(int nReturnCode, FishingBaitUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A46_ERROR_001", 2))
            return;
        CsFishingQuestManager.Instance.SetQuestInfo(responseBody.quest, responseBody.fishingQuestDailyStartCount, responseBody.date);
        MergeSlots(responseBody.changedInventorySlot);
        // The answer carries whole counts, so they replace the old values instead of being added
        // to them.
        var accomplishments = CsAccomplishmentManager.Instance;
        (accomplishments.AccEpicBaitItemUseCount, accomplishments.AccLegendBaitItemUseCount) = (
            responseBody.accEpicBaitItemUseCount,
            responseBody.accLegendBaitItemUseCount
        );
        Hub.OnEventFishingBaitUse();
    }
}
