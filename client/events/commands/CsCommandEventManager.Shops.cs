/*
 * Handles shop purchases and sales, slot extensions, warehouse moves, loot and the change of date.
 * The Send methods return Command's result, and those whose handler needs the slot indices or the
 * product id keep them in fields. The handlers write the balances, counts and slots from the
 * answer to MyHero and notify Hub last, so the views read the new state. Loot and the date change
 * arrive as events without a request.
 */
using ClientCommon;

namespace Mrvn;

// Buying, selling and storing, picking up loot, and the start of a new day.
public partial class CsCommandEventManager
{
    /// <summary>
    /// The slots offered for sale, kept until the answer arrives. This is the caller's own array
    /// and not a copy, so the caller must not change it in the meantime.
    /// </summary>
    int[] m_anSlotIndices = [];
    /// <summary>
    /// Shared by the dia shop, the NPC shop and the seven-day event. It holds the product of the
    /// request that wrote it last, and all three handlers read it.
    /// </summary>
    int m_nProductId;

    public bool SendSimpleShopBuy(int nProductId, int nCount) =>
        Command(new SimpleShopBuyCommandBody { productId = nProductId, count = nCount });

    public bool SendSimpleShopSell(int[] anSlotIndices) =>
        Command(new SimpleShopSellCommandBody { slotIndices = anSlotIndices }, () => m_anSlotIndices = anSlotIndices);

    public bool SendInventorySlotExtend(int nExtendSlotCount) =>
        Command(new InventorySlotExtendCommandBody { extendSlotCount = nExtendSlotCount });

    public bool SendWarehouseDeposit(int[] anInventorySlotIndices) =>
        Command(new WarehouseDepositCommandBody { inventorySlotIndices = anInventorySlotIndices });

    public bool SendWarehouseWithdraw(int nWarehouseSlotIndex) =>
        Command(new WarehouseWithdrawCommandBody { warehouseSlotIndex = nWarehouseSlotIndex });

    public bool SendWarehouseSlotExtend(int nExtendSlotCount) =>
        Command(new WarehouseSlotExtendCommandBody { extendSlotCount = nExtendSlotCount });

    public bool SendDiaShopProductBuy(int nProductId, int nCount) =>
        Command(new DiaShopProductBuyCommandBody { productId = nProductId, count = nCount }, () => m_nProductId = nProductId);

    void OnEventResSimpleShopBuy(int nReturnCode, SimpleShopBuyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_008", 2))
            return;
        MyHero.Gold = responseBody.gold;
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventSimpleShopBuy();
    }

    void OnEventResSimpleShopSell(int nReturnCode, SimpleShopSellResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_009", 1))
            return;
        MyHero.Gold = responseBody.gold;
        // The slots to empty are known from the request, not from the answer. If slots 2 and 5
        // were sold, exactly those two are removed, and only after the server has agreed.
        foreach (var nIndex in m_anSlotIndices)
            MyHero.RemoveInventorySlot(nIndex, true);
        // The server keeps the highest amount of gold for the accomplishments, so its value is
        // taken over instead of being worked out from the new balance.
        CsAccomplishmentManager.Instance.MaxGold = responseBody.maxGold;
        Hub.OnEventSimpleShopSell();
    }

    void OnEventResInventorySlotExtend(int nReturnCode, InventorySlotExtendResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_010", 2))
            return;
        // The answer holds the number of paid slots after the extension, so it is assigned. Adding
        // the requested number to it would count the new slots twice.
        MyHero.PaidInventorySlotCount = responseBody.paidInventorySlotCount;
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        Hub.OnEventInventorySlotExtend();
    }

    void OnEventResWarehouseDeposit(int nReturnCode, WarehouseDepositResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A113_ERROR_001", 1))
            return;
        MoveToOrFromWarehouse(responseBody.changedInventorySlots, responseBody.changedWarehouseSlots);
        Hub.OnEventWarehouseDeposit();
    }

    void OnEventResWarehouseWithdraw(int nReturnCode, WarehouseWithdrawResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A113_ERROR_002", 1))
            return;
        // A withdrawal concerns one warehouse slot, which is wrapped in an array so that it can
        // take the same path as a deposit.
        MoveToOrFromWarehouse(responseBody.cangedInvetorySlots, [responseBody.changedWarehouseSlot]);
        Hub.OnEventWarehouseWithdraw();
    }

    /// <summary>Gear that only changes its place still belongs to the hero.</summary>
    static void MoveToOrFromWarehouse(PDInventorySlot[] inventorySlots, PDWarehouseSlot[] warehouseSlots)
    {
        // The items were the hero's before the move, so they are not announced as newly acquired
        // either.
        MyHero.AddInventorySlots(inventorySlots, bClearAll: false, bEvent: true, bRemove: false, bShowRewardAcquire: false);
        MyHero.AddWarehouseSlots(warehouseSlots, false);
    }

    void OnEventResWarehouseSlotExtend(int nReturnCode, WarehouseSlotExtendResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A113_ERROR_003", 2))
            return;
        MyHero.PaidWarehouseSlotCount = responseBody.paidWarehouseSlotCount;
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        Hub.OnEventWarehouseSlotExtend();
    }

    void OnEventResDiaShopProductBuy(int nReturnCode, DiaShopProductBuyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A117_ERROR_001", 9))
            return;
        // Both counts come from the server, one for the day and one in total. They are set for the
        // kept product id, unlike the NPC shop's count, which is raised on the client.
        MyHero.UpdateHeroDiaShopProductBuyCount(m_nProductId, responseBody.dailyBuyCount);
        MyHero.UpdateTotalHeroDiaShopProductBuyCount(m_nProductId, responseBody.totalBuyCount);
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventDiaShopProductBuy();
    }

    /// <summary>
    /// The inventory and the best gear grade are brought up to date first. The views then get two
    /// lists, one of what was picked up and one of what was not.
    /// </summary>
    void OnEventEvtDropObjectLooted(SEBDropObjectLootedEventBody eventBody)
    {
        MyHero.AddHeroMainGears(eventBody.heroMainGears, bClearAll: false, bEvent: true, bShowRewardAcquire: false);
        MergeSlots(eventBody.changedInventorySlots);
        CsAccomplishmentManager.Instance.MaxAcquisitionMainGearGrade = eventBody.maxAcquisitionMainGearGrade;
        Hub.OnEventDropObjectLooted(Drops(eventBody.lootedDropObjects), Drops(eventBody.notLootedDropObjects));
    }

    /// <summary>
    /// A null array gives an empty list, so the views need no null check. Drops for which Of
    /// returns null are left out by OfType.
    /// </summary>
    static List<CsDropObject> Drops(PDDropObject[]? dropObjects) => [.. (dropObjects ?? []).Select(CsDropObject.Of).OfType<CsDropObject>()];

    /// <summary>By the time the views are notified, the clock shows the new day and all daily counts have been reset.</summary>
    void OnEventEvtDateChanged(SEBDateChangedEventBody eventBody)
    {
        // The old date must be read before TimeOffset is overwritten, or the days between would be
        // lost. From the 1st to the 4th the difference is 3, so Begin runs for the 2nd, 3rd and
        // 4th, oldest first. A difference of zero or less is raised to 1, so today is begun in any
        // case. Ten days are cut to 7, from six days ago until today, which still covers each
        // weekday once.
        var (dtToday, dtBefore) = (eventBody.time.Date, MyHero.TimeOffset.Date);
        MyHero.TimeOffset = eventBody.time;
        // After several days of sleep, the computer only hears of the last midnight, but a week may have begun at one of the others.
        for (var nAgo = Math.Clamp((dtToday - dtBefore).Days, 1, 7) - 1; nAgo >= 0; nAgo--)
            CsNewDay.Begin(dtToday.AddDays(-nAgo));
        Hub.OnEventDateChanged();
    }
}
