/*
 * Sets up the supply run as data: five grades of order to buy, carts to match, the quest with its
 * three stops, and the rewards. OpenSupplySupports builds it all from the same range of grades, 1
 * to 5, so an order, its item and its shop entry are linked by arithmetic on
 * SupplySupportFacts.Order. The rewards depend on the cart and the hero's level, not on the order.
 * At the end the run is opened as content and put on the daily list.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Supply runs: an order, a cart, three stops where the cart may be upgraded, and a time limit.</summary>
public static class SupplySupportFacts
{
    /// <summary>The first of the five orders, from plain to legendary.</summary>
    public const int Order = 1701;

    /// <summary>The best cart can't be upgraded.</summary>
    public const int BestCart = 5;
}

sealed partial class WorldBuilder
{
    [Feature]
    void OpenSupplySupports()
    {
        // The level is used for the order items, the quest and the content, so that all three open
        // together at 14. Raising grades also needs more entries in s_gradeColors.
        const int level = 14, content = 2003, grades = 5;
        Type(17, Scrolls, 99);
        // Grade 1 is item 1701 and grade 5 is 1705, priced from 20 to 100.
        for (var grade = 1; grade <= grades; grade++)
            Item(SupplySupportFacts.Order + grade - 1, 17, grade: grade, price: 20 * grade, level: level);
        // Counts from 0 where the loop above counts from 1, so the ids agree. The sale price
        // climbs by 400 a grade, from 400 to 2000.
        _data.simpleShopProducts +=
        [
            .. Enumerable
                .Range(0, grades)
                .Select(i => new WPDSimpleShopProduct
                {
                    productId = SupplySupportFacts.Order + i,
                    itemId = SupplySupportFacts.Order + i,
                    itemOwned = true,
                    saleGold = 400 * (i + 1),
                    sortNo = SupplySupportFacts.Order + i,
                }),
        ];
        // Adds just the grades that are still missing, because another feature may have put some
        // in already. The carts below are treated the same way.
        _data.cartGrades +=
        [
            .. Enumerable
                .Range(1, grades)
                .Where(grade => !_data.cartGrades.Any(row => row.grade == grade))
                .Select(grade => new WPDCartGrade
                {
                    grade = grade,
                    nameKey = $"CART_GRADE_{grade}",
                    colorCode = s_gradeColors[grade - 1],
                }),
        ];
        _data.carts +=
        [
            .. Enumerable
                .Range(1, grades)
                .Where(id => !_data.carts.Any(row => row.cartId == id))
                .Select(id => Cart(id, id, id % 2 == 0 ? "cart-post" : "cart")),
        ];

        _data.supplySupportQuest = new()
        {
            targetTitleKey = "SUPPLY_TITLE",
            targetContentKey = "SUPPLY_GOAL",
            requiredHeroLevel = level,
            startNpcId = Ids.Npc.Hob,
            completionNpcId = Ids.Npc.Wren,
            limitCount = 3,
            guaranteeGold = 300,
            limitTime = 600,
            startDialogueKey = "SUPPLY_ASK",
            completionDialogueKey = "SUPPLY_THANKS",
            completionTextKey = "SUPPLY_DONE",
            failGuideImageName = "frm_guide_npc01",
            failGuideTitleKey = "SUPPLY_TITLE",
            failGuideContentKey = "SUPPLY_FAILED",
        };
        // Order 3 uses item 1703. The refund is the same 150 for each grade, however dear the
        // order was.
        _data.supplySupportQuestOrders +=
        [
            .. Enumerable
                .Range(1, grades)
                .Select(grade => new WPDSupplySupportQuestOrder
                {
                    orderId = grade,
                    orderItemId = SupplySupportFacts.Order + grade - 1,
                    failRefundGoldRewardId = Gold(150),
                }),
        ];
        // The order of the array is the order of the stops: Pim is 1, Tamsin 2, Ysolde 3.
        _data.supplySupportQuestWayPoints +=
        [
            .. new[] { Ids.Npc.Pim, Ids.Npc.Tamsin, Ids.Npc.Ysolde }.Select(
                (npc, i) => new WPDSupplySupportQuestWayPoint { wayPoint = i + 1, cartChangeNpcId = npc }
            ),
        ];
        _data.supplySupportQuestCarts +=
        [
            .. Enumerable
                .Range(1, grades)
                .Select(cart => new WPDSupplySupportQuestCart
                {
                    cartId = cart,
                    destructionItemRewardId = Reward(Ids.Item.GoldPouch, 1),
                    sortNo = cart,
                }),
        ];
        // One row for each pair of cart and level, 5 times LastLevel in all, including levels
        // below the 14 that the quest asks for.
        _data.supplySupportQuestRewards +=
        [
            .. from cart in Enumerable.Range(1, grades)
            from hero in Enumerable.Range(1, LastLevel)
            select new WPDSupplySupportQuestReward
        {
            // Cart 1 is paid with 14 for experience, 12 for gold and 10 for merit; cart 5 with 22,
            // 20 and 50. Merit doesn't depend on the level.
            cartId = cart,
            level = hero,
            expRewardId = Exp(Worth(hero, 12 + 2 * cart)),
            goldRewardId = Gold(Purse(hero, 10 + 2 * cart)),
            exploitPointRewardId = WarMerit(10 * cart),
        }];
        OpenContent(content, level);
        // The text part leads to the keys TASK_NAME_SUPPLY and TASK_DESC_SUPPLY.
        DayTask(Deed.SupplySupport, "SUPPLY", OrdealQuestFacts.Lesson);
    }
}
