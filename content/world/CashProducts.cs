/*
 * Stocks the store with gem packs and item packs. Both loops in OpenCashProducts build a product
 * and hand it with its price to Sell, which completes it and writes it to three tables joined by
 * inAppProductKey. The gem packs take the product ids from 1 and the item packs those from 11.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>What the test store sells for play coins. Each gem also gives a VIP point.</summary>
    [Feature]
    void OpenCashProducts()
    {
        (int Gems, int Coins)[] gems = [(30, 100), (100, 300), (200, 550), (300, 750), (400, 900), (500, 1000)];
        // Packs 4, 5 and 6 share the image gems_4, since the number is capped. The first-purchase
        // bonus is as large as the pack, so 30 gems become 60.
        foreach (var (i, pack) in gems.Index())
            Sell(
                new()
                {
                    productId = i + 1,
                    nameKey = "STORE_GEMS",
                    imageName = $"gems_{Math.Min(i + 1, 4)}",
                    type = 1,
                    unOwnDia = pack.Gems,
                    vipPoint = pack.Gems,
                    firstPurchaseBonusUnOwnDia = pack.Gems,
                },
                pack.Coins
            );
        (int Item, int Count, int Points, string Image, int Coins)[] things =
            [
                (Ids.Item.SupplyBox, 3, 10, "pack_chest", 60),
                (Ids.Item.ExpScroll, 3, 20, "pack_candle", 120),
                (Ids.Item.JadeSoulstone, 2, 30, "pack_jade", 200),
            ];
        // Starting at 11 leaves ids 7 to 10 for more gem packs; an eleventh gem pack would collide
        // with the first item pack.
        foreach (var (i, thing) in things.Index())
            Sell(
                new()
                {
                    productId = 11 + i,
                    nameKey = $"STORE_NAME_{11 + i}",
                    imageName = thing.Image,
                    type = 2,
                    itemId = thing.Item,
                    itemOwned = true,
                    itemCount = thing.Count,
                    vipPoint = thing.Points,
                },
                thing.Coins
            );
        ChargeEvents();
        const int gemEvents = 32;
        // First throws when the menu is missing, so the menus must be filled before this runs.
        _data.menus.First(menu => menu.menuId == gemEvents).requiredHeroLevel = 3;
    }

    /// <summary>
    /// Sets the key and sort number on the product passed in, so callers leave both empty. The key
    /// ends in productId and is unique only as long as the ids are.
    /// </summary>
    void Sell(WPDCashProduct product, int coins)
    {
        const int thisStore = 1;
        (product.inAppProductKey, product.sortNo) = ($"morvane.play.{product.productId}", product.productId);
        _data.inAppProducts += [new() { inAppProductKey = product.inAppProductKey }];
        _data.inAppProductPrices +=
        [
            new()
            {
                // The price is stored as text and hangs on the key, not on the product id.
                inAppProductKey = product.inAppProductKey,
                storeType = thisStore,
                currencyCode = "play coins",
                displayPrice = $"{coins}",
            },
        ];
        _data.cashProducts += [product];
    }
}
