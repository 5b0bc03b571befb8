/*
 * Handles each kind of trade in a command of its own, all along the same path: find the product,
 * check count and conditions, take the payment, then hand over the goods while building the
 * response. A failed check throws a refusal with a code for the client, so checks belong before
 * the first change. Bills remembers how much a hero has bought where products are limited; Login
 * sends these tallies to the client, and the purchases check and update them.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Buying and selling: for gold, for the items that a trader asks for, for diamonds and for honour.</summary>
sealed class Shops : Rules
{
    /// <summary>
    /// Bounds the count that a client may send, which also keeps price times count well within a
    /// long.
    /// </summary>
    const int MostAtOnce = 9999;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var bills = hero.State<Bills>();
        login.heroNpcShopProducts = bills
            .Traded.Select(bill => new PDHeroNpcShopProduct { productId = bill.Key, buyCount = bill.Value })
            .ToArray();
        // Products with nothing bought today stay in the dictionary but are left out here.
        login.dailyDiaShopProductBuyCounts = bills
            .Daily.Select(bill => new PDHeroDiaShopProductBuyCount { productId = bill.Key, buyCount = bill.Value.On(Today) })
            .Where(bill => bill.buyCount > 0).ToArray();
        login.totalDiaShopProductBuyCounts = bills
            .Total.Select(bill => new PDHeroDiaShopProductBuyCount { productId = bill.Key, buyCount = bill.Value })
            .ToArray();
    }

    SimpleShopBuyResponseBody SimpleShopBuy(Hero hero, SimpleShopBuyCommandBody command)
    {
        var product = Data.One(Data.Rows.simpleShopProducts, row => row.productId, command.productId) ?? throw Refuse(Refusal.NotAllowed);
        Require(command.count is > 0 and <= MostAtOnce, Refusal.NotAllowed);
        // The cast comes before the multiplication: 1,000,000 gold times 9999 is 9,999,000,000,
        // too much for an int.
        hero.Sheet.PayGold((long)product.saleGold * command.count, 101);
        return new()
        {
            changedInventorySlots = The<Inventory>().Give(hero, product.itemId, command.count, product.itemOwned, 102),
            gold = hero.Sheet.Gold,
        };
    }

    SimpleShopSellResponseBody SimpleShopSell(Hero hero, SimpleShopSellCommandBody command)
    {
        // Distinct keeps a slot that is named twice from being sold twice. The array is complete
        // before anything is sold, so an unknown slot refuses the whole sale while the inventory
        // is still untouched.
        var slots = (command.slotIndices ?? [])
            .Distinct()
            .Select(index => The<Inventory>().SlotAt(hero, index) ?? throw Refuse(Refusal.NotAllowed))
            .ToArray();
        Require(slots.Length > 0 && slots.Length <= Math.Max(1, Data.Config.simpleShopSellSlotCount), Refusal.NotAllowed);
        // The old gold is read before the sum runs, so Sell must only return its proceeds; gold
        // that it added itself would be overwritten.
        hero.Sheet.Gold += slots.Sum(slot => Sell(hero, slot));
        return new() { gold = hero.Sheet.Gold, maxGold = hero.Sheet.MaxGold };
    }

    NpcShopProductBuyResponseBody NpcShopProductBuy(Hero hero, NpcShopProductBuyCommandBody command)
    {
        var (product, bills) = (
            Data.One(Data.Rows.npcShopProducts, row => row.productId, command.productId) ?? throw Refuse(Refusal.NotAllowed),
            hero.State<Bills>()
        );
        var shop = Data.One(Data.Rows.npcShops, row => row.shopId, product.shopId);
        Require(Data.Npc(shop?.npcId ?? 0) is { } trader && Transmissions.IsBeside(hero, trader), Refusal.NotAllowed);
        var bought = bills.Traded.GetValueOrDefault(product.productId);
        // A limit of 0 means none. With a limit of 3 and 2 bought, this purchase passes and the
        // next is refused. Nothing here resets the tally, so the limit isn't a daily one.
        Require(product.limitCount == 0 || bought < product.limitCount, 103);
        // The category says which item the trader wants, the product how many of it.
        var wanted = Data.One(
            Data.Rows.npcShopCategories,
            row => (row.shopId, row.categoryId),
            (product.shopId, product.categoryId)
        )?.requiredItemId
            ?? 0;
        var paid = The<Inventory>().Take(hero, wanted, product.requiredItemCount, 102);
        bills.Traded[product.productId] = bought + 1;
        return new()
        {
            changedInventorySlots = The<Inventory>()
                .Current(hero, paid, The<Inventory>().Give(hero, product.itemId, 1, product.itemOwned, 101)),
        };
    }

    DiaShopProductBuyResponseBody DiaShopProductBuy(Hero hero, DiaShopProductBuyCommandBody command)
    {
        var (product, bills, count) = (
            Data.One(Data.Rows.diaShopProducts, row => row.productId, command.productId) ?? throw Refuse(101),
            hero.State<Bills>(),
            command.count
        );
        Require(count is > 0 and <= MostAtOnce, 106);
        Require(
            VipOf(hero).vipLevel
                >= (Data.One(Data.Rows.diaShopCategories, row => row.categoryId, product.categoryId)?.requiredVipLevel ?? 0),
            102
        );
        Require(IsOffered(product), 103);
        // A fresh daily count isn't in the dictionary yet; it is stored only after payment, so a
        // refused purchase leaves no trace in the bills.
        var (daily, total) = (bills.Daily.GetValueOrDefault(product.productId) ?? new(), bills.Total.GetValueOrDefault(product.productId));
        // Both numbers include this purchase: with a limit of 5 and 3 bought, 2 more pass but 3
        // more don't.
        RequireWithinLimit(product, daily.On(Today) + count, total + count);
        var paid = Pay(hero, product, count);
        daily.Add(Today, count);
        (bills.Daily[product.productId], bills.Total[product.productId]) = (daily, total + count);
        return new()
        {
            changedInventorySlots = The<Inventory>()
                .Current(hero, paid, The<Inventory>().Give(hero, product.itemId, count, product.itemOwned, 109)),
            date = Today,
            dailyBuyCount = daily.On(Today),
            totalBuyCount = total + count,
            ownDia = hero.Sheet.OwnDia,
            unOwnDia = hero.Sheet.UnOwnDia,
        };
    }

    HonorShopProductBuyResponseBody HonorShopProductBuy(Hero hero, HonorShopProductBuyCommandBody command)
    {
        var product = Data.One(Data.Rows.honorShopProducts, row => row.productId, command.productId) ?? throw Refuse(Refusal.NotAllowed);
        Require(command.count is > 0 and <= MostAtOnce, Refusal.NotAllowed);
        var price = (long)product.requiredHonorPoint * command.count;
        Require(hero.Sheet.HonorPoint >= price, 101);
        // The check above has bounded the price by the hero's points, so narrowing it loses
        // nothing.
        hero.Sheet.HonorPoint -= (int)price;
        return new()
        {
            changedInventorySlots = The<Inventory>().Give(hero, product.itemId, command.count, product.itemOwned, 102),
            honorPoint = hero.Sheet.HonorPoint,
        };
    }

    /// <summary>Empties a slot and returns what its content sells for.</summary>
    long Sell(Hero hero, PDInventorySlot slot)
    {
        const int cannotBeSold = 101;
        // Only item stacks have to be marked saleable. Gear is always accepted, and brings 0 if
        // its row is missing; anything else, including an empty slot, is refused.
        switch (slot.inventoryObject)
        {
            case PDItemInventoryObject stack when Data.Item(stack.itemId) is { saleable: true } item:
                The<Inventory>().Empty(hero, slot.index);
                return (long)item.saleGold * stack.count;
            case PDMainGearInventoryObject { heroMainGearId: var id }:
                // The gear is looked up before its removal because the price is found through it.
                var gear = The<MainGears>().GearOf(hero, id);
                The<MainGears>().Remove(hero, gear);
                return Data.MainGear(gear.mainGearId)?.saleGold ?? 0;
            case PDMountGearInventoryObject { heroMountGearId: var id }:
                var tack = The<MountGears>().GearOf(hero, id);
                The<MountGears>().Remove(hero, tack);
                return The<MountGears>().RowOf(tack)?.saleGold ?? 0;
            default:
                throw Refuse(cannotBeSold);
        }
    }

    bool IsOffered(WPDDiaShopProduct product)
    {
        const int whileItLasts = 1, oneDayAWeek = 2;
        // The period includes its start but not its end. Days of the week count from Sunday as 0
        // to Saturday as 6. Other period types are always on offer.
        return product.periodType switch
        {
            whileItLasts => Now.DateTime >= product.periodStartTime && Now.DateTime < product.periodEndTime,
            oneDayAWeek => (int)Now.DayOfWeek == product.periodDayOfWeek,
            _ => true,
        };
    }

    /// <summary>
    /// Expects totals that already include the purchase. A product has one limit type, so at most
    /// one of the two checks can refuse it; a limit count of 0 switches both off.
    /// </summary>
    static void RequireWithinLimit(WPDDiaShopProduct product, int daily, int total)
    {
        const int perDay = 1, ever = 2;
        Require(product.buyLimitCount == 0 || product.buyLimitType != perDay || daily <= product.buyLimitCount, 104);
        Require(product.buyLimitCount == 0 || product.buyLimitType != ever || total <= product.buyLimitCount, 105);
    }

    PDInventorySlot[] Pay(Hero hero, WPDDiaShopProduct product, int count)
    {
        const int boughtDia = 2, item = 3;
        var (sheet, price) = (hero.Sheet, (long)product.price * count);
        // Without the cap, 300,000 times 9999 would turn negative in the cast to int; so it
        // becomes 2,147,483,647.
        if (product.moneyType == item)
            return The<Inventory>().Take(hero, product.moneyItemId, (int)Math.Min(int.MaxValue, price), 108);
        // Products for bought diamonds accept only UnOwnDia, the others both kinds together: with
        // 30 OwnDia and 50 UnOwnDia, a price of 60 passes only for the latter.
        Require((product.moneyType == boughtDia ? sheet.UnOwnDia : sheet.OwnDia + sheet.UnOwnDia) >= price, 107);
        if (product.moneyType == boughtDia)
            sheet.PayUnOwnDia((int)price);
        else
            sheet.PayDia((int)price);
        // Diamonds take up no slot, so only the goods change the inventory.
        return [];
    }

    sealed class Bills
    {
        /// <summary>
        /// Keyed by product id: Traded belongs to the traders' shops, Total to the diamond shop,
        /// where it grows alongside Daily.
        /// </summary>
        public Dictionary<int, int> Traded = [], Total = [];
        public Dictionary<int, DailyCount> Daily = [];
    }
}
