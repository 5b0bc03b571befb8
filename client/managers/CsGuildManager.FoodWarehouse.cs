/*
 * Asks the server about the guild's food warehouse and applies the replies. The info reply is only
 * passed on to listeners; the stock, collect and reward replies first update the hero, the guild
 * or the fields here and then raise their event, so listeners read the new values. The id of the
 * current distribution is kept on the guild, and the hero's own collect reply and the server event
 * both write it. The gift list compares it with the last received id.
 */
using ClientCommon;

namespace Mrvn;

// The guild's food warehouse. The server reports its stock whenever a member looks.
public partial class CsGuildManager
{
    [Daily] int m_nDailyGuildFoodWarehouseStockCount;
    [Daily] DateTime m_dtGuildFoodWarehouseStockCountDate;

    /// <summary>The last distribution that the hero received a share of.</summary>
    Guid m_guidReceivedGuildFoodWarehouseCollectionId;

    public event Delegate<int, int>? EventGuildFoodWarehouseInfo;
    /// <summary>
    /// Carries, in order: whether the hero levelled up, the experience gained, the experience added
    /// to the warehouse, then the warehouse's level and experience.
    /// </summary>
    public event Delegate<bool, long, int, int, int>? EventGuildFoodWarehouseStock;
    public event Delegate? EventGuildFoodWarehouseCollect;
    public event Delegate? EventGuildFoodWarehouseRewardReceive;
    public event Delegate? EventGuildFoodWarehouseCollected;

    static CsGuildFoodWarehouse? Pantry => CsGameData.Instance.GuildFoodWarehouse;

    /// <summary>
    /// False without a guild, and while the guild's collection id is still the default Guid; the
    /// gift row then shows Later.
    /// </summary>
    bool IsShareGiven => m_csGuild != null && m_csGuild.FoodWarehouseCollectionId != default;

    public void SendGuildFoodWarehouseInfo() => WhenFree(() => Command(new GuildFoodWarehouseInfoCommandBody()));
    public void SendGuildFoodWarehouseStock(int nItemId) => Command(new GuildFoodWarehouseStockCommandBody { itemId = nItemId });
    public void SendGuildFoodWarehouseCollect() => Command(new GuildFoodWarehouseCollectCommandBody());
    public void SendGuildFoodWarehouseRewardReceive() => Command(new GuildFoodWarehouseRewardReceiveCommandBody());

    void OnEventResGuildFoodWarehouseInfo(int nReturnCode, GuildFoodWarehouseInfoResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "", 0))
            EventGuildFoodWarehouseInfo?.Invoke(responseBody.level, responseBody.exp);
    }

    void OnEventResGuildFoodWarehouseStock(int nReturnCode, GuildFoodWarehouseStockResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A65_ERROR_002", 2))
            return;
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        MergeSlots(responseBody.changedInventorySlot);
        (m_nDailyGuildFoodWarehouseStockCount, m_dtGuildFoodWarehouseStockCountDate) = (responseBody.dailyStockCount, responseBody.date);
        EventGuildFoodWarehouseStock?.Invoke(
            bLevelUp,
            responseBody.acquiredExp,
            responseBody.addedFoodWarehouseExp,
            responseBody.foodWarehouseLevel,
            responseBody.foodWarehouseExp
        );
    }

    void OnEventResGuildFoodWarehouseCollect(int nReturnCode, GuildFoodWarehouseCollectResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A65_ERROR_003", 2))
            return;
        // Skipped when the hero has no guild any more, but the event below is raised all the same.
        m_csGuild?.FoodWarehouseCollectionId = responseBody.collectionId;
        EventGuildFoodWarehouseCollect?.Invoke();
    }

    void OnEventResGuildFoodWarehouseRewardReceive(int nReturnCode, GuildFoodWarehouseRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A65_ERROR_004", 3))
            return;
        // Makes the two ids equal, so the gift turns to Taken. A later distribution brings a
        // different id, which makes it Ready again with no reset here.
        m_guidReceivedGuildFoodWarehouseCollectionId = responseBody.receivedCollectionId;
        MergeRewards(responseBody.changedInventorySlots);
        EventGuildFoodWarehouseRewardReceive?.Invoke();
    }

    void OnEventEvtGuildFoodWarehouseCollected(SEBGuildFoodWarehouseCollectedEventBody eventBody)
    {
        m_csGuild?.FoodWarehouseCollectionId = eventBody.collectionId;
        EventGuildFoodWarehouseCollected?.Invoke();
    }
}
