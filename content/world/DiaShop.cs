/*
 * Stocks the gem shop with three shelves and four groups of products. The usual goods come first,
 * then one offer for each weekday, a few rare things and two products with other means of payment.
 * The weekday offers and the rare things look up their item in the usual goods, for the shelf or
 * the former price, so that list has to hold every item they name. Product ids are kept apart by
 * group: from 1, from 101, from 111 and from 121.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// Two shelves for everybody and one for VIPs. Special offers come first: today's offer, and a few things with a limit for each hero.
    /// </summary>
    [Feature]
    void DiaShop()
    {
        // These numbers belong to different fields, so equal values don't clash: the first three
        // are money types, eachDay and once are limit types, onThatWeekday is a period type, and
        // the next three are tags.
        const int gemsPay = 1,
            boughtGemsPay = 2,
            thingsPay = 3,
            eachDay = 1,
            once = 2,
            onThatWeekday = 2,
            isNew = 1,
            specialOffer = 4,
            fewLeft = 5,
            vipShelf = 6;
        // The id also gives the name and the order, and the VIP shelf alone asks for VIP level 1.
        _data.diaShopCategories +=
        [
            .. new[] { 1, 2, vipShelf }.Select(id => new WPDDiaShopCategory
            {
                categoryId = id,
                nameKey = $"GEMSHOP_SHELF_{id}",
                requiredVipLevel = id == vipShelf ? 1 : 0,
                sortNo = id,
            }),
        ];
        (int Shelf, int Item, int Dia, int Limit)[] goods =
        [
            (1, Ids.Item.SupplyBox, 20, 5), (1, Ids.Item.ExpScroll, 15, 3), (1, Ids.Item.ExpPotion, 12, 5), (1, Ids.Item.GoldPouch, 5, 20),
            (2, Ids.Item.MendingOil, 10, 0),
            (2, Ids.Item.RefiningSeal, 12, 0),
            (2, Ids.Item.MountHeart, 25, 0),
            (2, Ids.Item.AmberSoulstone, 18, 0),
            (vipShelf, Ids.Item.SupplyBox, 15, 5), (vipShelf, Ids.Item.MountHeart, 20, 2), (vipShelf, Ids.Item.AmberSoulstone, 14, 2),
            (1, Ids.Item.SweepTicket, 8, 5), (2, Ids.Item.FireRune, 12, 0), (2, Ids.Item.LightRune, 12, 0),
            (1, Ids.Item.BrightCandle, 12, 3), (2, Ids.Item.WhetstoneShard, 2, 0), (2, Ids.Item.RubySoulstone, 18, 0),
            (2, Ids.Item.JadeSoulstone, 18, 0), (2, Ids.Item.GradeThread, 14, 0), (2, Ids.Item.Whetstone, 10, 0),
            (1, Ids.Item.Bait, 1, 0), (1, Ids.Item.MistScroll, 6, 0), // the quick menu leads here for more
        ];
        // Ids follow the order of the list, now 1 to 22, so new goods belong at the end; at the
        // 101st they would meet the weekday offers. Being first also matters: the first product is
        // tagged as new, and the first two are recommended and shown among the limited ones.
        _data.diaShopProducts += [.. goods.Select((product, i) => new WPDDiaShopProduct
        {
            productId = i + 1,
            categoryId = product.Shelf,
            itemId = product.Item,
            itemOwned = true,
            moneyType = gemsPay,
            price = product.Dia,
            tagType = i == 0 ? isNew : 0,
            buyLimitType = eachDay,
            buyLimitCount = product.Limit,
            recommended = i < 2,
            isLimitEdition = i < 2,
            categorySortNo = i + 1,
            limitEditionSortNo = 10 + i,
        })];

        // From Sunday to Saturday.
        (int Item, int Before, int Dia)[] week =
        [
            (Ids.Item.SupplyBox, 20, 14), (Ids.Item.MountHeart, 25, 17), (Ids.Item.AmberSoulstone, 18, 12), (Ids.Item.RefiningSeal, 12, 8),
            (Ids.Item.ExpPotion, 12, 8), (Ids.Item.MendingOil, 10, 7), (Ids.Item.ExpScroll, 15, 10),
        ];
        // The index is the weekday, with Sunday as 0. First takes the earliest match: SupplyBox is
        // on shelf 1 and on the VIP shelf, and lands on shelf 1 because that row comes first. An
        // item missing from the goods would throw. The former price is typed in by hand, so change
        // it along with the price in the goods.
        _data.diaShopProducts += [.. week.Select((offer, day) => new WPDDiaShopProduct
        {
            productId = 101 + day,
            categoryId = goods.First(product => product.Item == offer.Item).Shelf, // beside the usual price
            itemId = offer.Item,
            itemOwned = true,
            moneyType = gemsPay,
            originalPrice = offer.Before,
            price = offer.Dia,
            tagType = specialOffer,
            buyLimitType = eachDay,
            buyLimitCount = 2,
            periodType = onThatWeekday,
            periodDayOfWeek = day,
            recommended = true,
            isLimitEdition = true,
            limitEditionSortNo = 1 + day,
        })];

        (int Item, int Dia, int Limit)[] rare =
        [
            (Ids.Item.JadeSoulstone, 15, 3),
            (Ids.Item.GradeThread, 10, 5),
            (Ids.Item.Whetstone, 8, 10),
        ];
        // Here the former price is looked up, so JadeSoulstone shows 18 beside 15. The limited
        // sort numbers start at 21, after 1 to 7 for the weekdays and 10 and 11 for the first two
        // goods.
        _data.diaShopProducts += [.. rare.Select((product, i) => new WPDDiaShopProduct
        {
            productId = 111 + i,
            categoryId = 2,
            itemId = product.Item,
            itemOwned = true,
            moneyType = gemsPay,
            originalPrice = goods.First(usual => usual.Item == product.Item).Dia,
            price = product.Dia,
            tagType = fewLeft,
            buyLimitType = once,
            buyLimitCount = product.Limit,
            isLimitEdition = true,
            categorySortNo = 111 + i,
            limitEditionSortNo = 21 + i,
        })];

        // One product costs another item, and one costs purchased gems.
        _data.diaShopProducts +=
        [
            new()
            {
                // With thingsPay the price counts pieces of moneyItemId, here two seals. At 12
                // gems each they come to 24, just under the 25 that a MountHeart usually costs.
                productId = 121,
                categoryId = 2,
                itemId = Ids.Item.MountHeart,
                itemOwned = true,
                moneyType = thingsPay,
                moneyItemId = Ids.Item.RefiningSeal,
                price = 2,
                buyLimitType = eachDay,
                buyLimitCount = 1,
                categorySortNo = 121,
            },
            new()
            {
                productId = 122,
                categoryId = vipShelf,
                itemId = Ids.Item.SupplyBox,
                itemOwned = true,
                moneyType = boughtGemsPay,
                price = 12,
                buyLimitType = eachDay,
                buyLimitCount = 3,
                categorySortNo = 122,
            },
        ];
    }
}
