/*
 * Fills Store with what the shops sell and with the events that reward charging and consuming.
 * Flat tables come first, then child rows, whose lambdas find the parent in Store by the ids in
 * the row and give null if there is none. Some parents are single objects instead of lists; these
 * must be assigned before their children are loaded. Lists are sorted only once they are filled.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Everything that can be bought.</summary>
    void LoadShops()
    {
        LoadWares();
        LoadVip();
        LoadRoom();
        LoadLuckyShops();
        LoadPayments();
    }

    /// <summary>Goods bought from NPCs, or with honour or gems.</summary>
    void LoadWares()
    {
        Table(rows.simpleShopProducts, Store.SimpleShopProductList);
        Sort(Store.SimpleShopProductList);
        Table(rows.npcShops, Store.NpcShopList);
        Child(rows.npcShopCategories, r => Store.GetNpcShop(r.shopId)?.NpcShopCategoryList);
        // Categories are searched within their shop, so a product needs both ids, and the
        // categories must already be attached to the shops.
        Child(rows.npcShopProducts, r => Store.GetNpcShop(r.shopId)?.GetNpcShopCategory(r.categoryId)?.NpcShopProductList);
        // The categories and products lie in lists inside each shop, so sorting them takes a walk
        // over all shops, after both kinds of rows are in place. The products of each shop are
        // sorted under a Guard of their own, inside the one around the whole walk.
        Guard("block_8510 parse", () =>
        {
            foreach (var shop in Store.NpcShopList)
            {
                Sort(shop.NpcShopCategoryList);
                Guard("block_8514 parse", () => shop.NpcShopCategoryList.ForEach(category => Sort(category.NpcShopProductList)));
            }
        });
        Table(rows.diaShopCategories, Store.DiaShopCategoryList);
        Sort(Store.DiaShopCategoryList);
        Table(rows.diaShopProducts, Store.DiaShopProductList);
    }

    /// <summary>VIP levels and their rewards.</summary>
    void LoadVip()
    {
        Table(rows.vipLevels, Store.VipLevelList);
        Child(rows.vipLevelRewards, r => Store.GetVipLevel(r.vipLevel)?.VipLevelRewardList);
    }

    /// <summary>Inventory space, and recipes for composing items.</summary>
    void LoadRoom()
    {
        Table(rows.inventorySlotExtendRecipes, Store.InventorySlotExtendRecipeList);
        Sort(Store.InventorySlotExtendRecipeList);
        Table(rows.itemCompositionRecipes, Store.ItemCompositionRecipeList);
        Table(rows.warehouseSlotExtendRecipes, Store.WarehouseSlotExtendRecipeList);
    }

    /// <summary>Shops with random goods.</summary>
    void LoadLuckyShops()
    {
        // Each of these shops is one object built from one row, so there is no list to fill and no
        // id to look up.
        Store.ItemLuckyShop = new(rows.itemLuckyShop);
        Store.CreatureCardLuckyShop = new(rows.creatureCardLuckyShop);
    }

    /// <summary>Goods bought with real money, and the rewards for it.</summary>
    void LoadPayments()
    {
        Table(rows.inAppProducts, Store.InAppProductList);
        Child(rows.inAppProductPrices, r => Store.GetInAppProduct(r.inAppProductKey)?.InAppProductPriceList);
        Table(rows.cashProducts, Store.CashProductList);
        Sort(Store.CashProductList);
        // There is one such event, so its rewards ignore their row and all go to the same list.
        // The event must be assigned first, because the lambda reads it from Store without a null
        // check.
        Store.FirstChargeEvent = new(rows.firstChargeEvent);
        Child(rows.firstChargeEventRewards, _ => Store.FirstChargeEvent.FirstChargeEventRewardList);
        Store.RechargeEvent = new(rows.rechargeEvent);
        Child(rows.rechargeEventRewards, _ => Store.RechargeEvent.RechargeEventRewardList);
        Table(rows.chargeEvents, Store.ChargeEventList);
        Child(rows.chargeEventMissions, r => Store.GetChargeEvent(r.eventId)?.ChargeEventMissionList);
        // A mission is found by its number within its event: event 2, mission 1 is a different
        // parent from event 3, mission 1. Events and missions must therefore both be loaded before
        // the rewards.
        Child(rows.chargeEventMissionRewards,
            r => Store.GetChargeEvent(r.eventId)?.GetChargeEventMission(r.missionNo)?.ChargeEventMissionRewardList);
        Store.DailyChargeEvent = new(rows.dailyChargeEvent);
        Child(rows.dailyChargeEventMissions, _ => Store.DailyChargeEvent.DailyChargeEventMissionList);
        // With a single daily event the mission number alone is enough to find the parent; an
        // unknown number gives null.
        Child(rows.dailyChargeEventMissionRewards,
            r => Store.DailyChargeEvent.GetDailyChargeEventMission(r.missionNo)?.DailyChargeEventMissionRewardList);
        Table(rows.consumeEvents, Store.ConsumeEventList);
        Child(rows.consumeEventMissions, r => Store.GetConsumeEvent(r.eventId)?.ConsumeEventMissionList);
        Child(rows.consumeEventMissionRewards,
            r => Store.GetConsumeEvent(r.eventId)?.GetConsumeEventMission(r.missionNo)?.ConsumeEventMissionRewardList);
        Store.DailyConsumeEvent = new(rows.dailyConsumeEvent);
        Child(rows.dailyConsumeEventMissions, _ => Store.DailyConsumeEvent.DailyConsumeEventMissionList);
        Child(rows.dailyConsumeEventMissionRewards,
            r => Store.DailyConsumeEvent.GetDailyConsumeEventMission(r.missionNo)?.DailyConsumeEventMissionRewardList);
    }
}
