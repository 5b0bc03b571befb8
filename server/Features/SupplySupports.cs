/*
 * Runs a timed delivery with a cart from acceptance to reward or failure. SupplySupportQuestAccept
 * takes the deposit and the order item, sets the deadline and hands over a drawn cart;
 * SupplySupportQuestCartChange redraws it, once per way point; SupplySupportQuestComplete pays
 * out. Watch checks regularly whether time or cart is gone, and Broken handles a destroyed cart;
 * both lead to Fail. Run holds the state, and a default Until means that no run is on, so success
 * and failure both go through End, which clears it.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// Supply runs: a cart for an order, stops where it may be upgraded, and a time limit. A deposit makes sure that the cart comes back.
/// </summary>
sealed class SupplySupports : Rules
{
    /// <summary>How likely each cart is. No cart is ever exchanged for a worse one.</summary>
    static readonly int[] s_weights = [35, 30, 20, 10, 5];

    WPDSupplySupportQuest Quest => Data.Rows.supplySupportQuest is { limitCount: > 0 } quest ? quest : throw Refuse(101);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        login.dailySupplySupportQuestStartCount = hero.Peek<Run>().Starts.On(Today);
        var run = hero.Peek<Run>();
        if (run.Until == default)
            return;
        // Restore comes before the lookup, because a missing cart is read as a failed run. Until
        // stays set in that case, so Watch calls Fail afterwards.
        The<Carts>().Restore(hero);
        if (CartOf(hero) is not { } cart)
            return; // the run has failed, which the hero is about to be told
        var yard = hero.Peek<Carts.Yard>();
        login.supplySupportQuest = new()
        {
            cartInstanceId = cart.InstanceId,
            cartContinentId = yard.ContinentId,
            cartPosition = yard.Position,
            cartRotationY = yard.RotationY,
            orderId = run.OrderId,
            cartId = cart.CartId,
            remainingTime = LeftOf(hero),
            visitedWayPoints = [.. run.Visited],
        };
    }

    SupplySupportQuestAcceptResponseBody SupplySupportQuestAccept(Hero hero, SupplySupportQuestAcceptCommandBody command)
    {
        var (sheet, run) = (hero.Sheet, hero.State<Run>());
        Require(sheet.Level >= Quest.requiredHeroLevel && run.Until == default && run.Starts.On(Today) < Quest.limitCount, 101);
        var order = Data.One(Data.Rows.supplySupportQuestOrders, row => row.orderId, command.orderId) ?? throw Refuse(102);
        Require(IsBeside(hero, Quest.startNpcId) && sheet.Hp > 0 && !The<Battle>().IsFighting(hero), 103);
        Require(The<Carts>().CartOf(hero) == null, 104);
        // SupplySupportQuestComplete returns this deposit in full, Fail only the order's refund.
        sheet.PayGold(Quest.guaranteeGold, 105);
        var slots = The<Inventory>().Take(hero, order.orderItemId, 1, 102);
        run.Starts.Add(Today);
        (run.OrderId, run.Until) = (order.orderId, Now.AddSeconds(Quest.limitTime));
        // Stops from the previous run would otherwise be refused as already visited, and would
        // count towards completion.
        run.Visited.Clear();
        var cart = (PDSupplySupportQuestCartInstance)
            The<Carts>().HandOver(hero, Draw(atLeast: order.orderId), PDCartInstance.kType_SupplySupportQuest);
        return new()
        {
            cartInst = cart,
            remainingTime = LeftOf(hero),
            date = Today,
            supplySupportQuestDailyStartCount = run.Starts.On(Today),
            changedInventorySlot = slots[0],
            gold = sheet.Gold,
        };
    }

    /// <summary>
    /// The order's id is also the lowest cart that can be drawn. For order 3 and carts 1 to 5, the
    /// weights left are 20, 10 and 5, so cart 3 has a chance of 20 in 35. Ids above 5 use the last
    /// weight.
    /// </summary>
    int Draw(int atLeast) =>
        Pick(Data.Rows.supplySupportQuestCarts.Where(cart => cart.cartId >= atLeast).ToArray(), cart =>
            s_weights[Math.Clamp(cart.cartId, 1, s_weights.Length) - 1]
        ).cartId;

    SupplySupportQuestCartChangeResponseBody SupplySupportQuestCartChange(Hero hero, SupplySupportQuestCartChangeCommandBody command)
    {
        // This also refuses when there is no run, since a default Until lies far in the past.
        Require(hero.Peek<Run>().Until > Now, 101);
        var stop = Data.One(Data.Rows.supplySupportQuestWayPoints, row => row.wayPoint, command.wayPoint) ?? throw Refuse(102);
        Require(!hero.Peek<Run>().Visited.Contains(stop.wayPoint), 102);
        Require(IsBeside(hero, stop.cartChangeNpcId), 103);
        var cart = CartOf(hero) is { IsDriven: true } driven ? driven : throw Refuse(104);
        hero.State<Run>().Visited.Add(stop.wayPoint);
        // The present cart is in the draw too, so a stop may change nothing: from cart 4, weights
        // 10 and 5 give cart 5 one time in three.
        The<Carts>().Change(cart, Draw(atLeast: cart.CartId));
        return new() { cartId = cart.CartId };
    }

    SupplySupportQuestCompleteResponseBody SupplySupportQuestComplete(Hero hero)
    {
        var run = hero.State<Run>();
        Require(run.Until > Now, 101);
        Require(IsBeside(hero, Quest.completionNpcId), 102);
        var cart = CartOf(hero) is { IsDriven: true } driven ? driven : throw Refuse(103);
        // Any cart other than BestCart needs all way points. Visited holds no duplicates, so with
        // three way points a count of 3 means that each was used.
        Require(cart.CartId == SupplySupportFacts.BestCart || run.Visited.Count >= Data.Rows.supplySupportQuestWayPoints.Length, 104);
        // The reward row is found before End, so a missing one refuses while the run is still on.
        // It goes by the level before this run's experience is added.
        var (sheet, reward) = (
            hero.Sheet,
            Data.One(Data.Rows.supplySupportQuestRewards, row => (row.cartId, row.level), (cart.CartId, hero.Sheet.Level))
                ?? throw Refuse(105)
        );
        End(hero);
        sheet.Gold += Quest.guaranteeGold + Data.GoldReward(reward.goldRewardId);
        var merit = The<Ranks>()
            .GainMerit(
                hero,
                Data.One(Data.Rows.exploitPointRewards, row => row.exploitPointRewardId, reward.exploitPointRewardId)?.value ?? 0
            );
        var gained = The<Growth>().Gain(hero, Data.ExpReward(reward.expRewardId));
        Count(hero, Deed.SupplySupport);
        return new()
        {
            acquiredExp = gained,
            acquiredExploitPoint = merit,
            level = sheet.Level,
            exp = sheet.Exp,
            exploitPoint = sheet.ExploitPoint,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            gold = sheet.Gold,
            maxGold = sheet.MaxGold,
            date = Today,
            dailyExploitPoint = The<Ranks>().MeritTodayOf(hero),
        };
    }

    /// <summary>The run fails if time is up, or if the hero now has another quest's cart. Part of the deposit is paid back.</summary>
    [Every(1)]
    void Watch(Hero hero)
    {
        // Goes on waiting if there is no run, or if time is left and CartOf finds this quest's
        // cart. When Until exactly equals Now, the run fails.
        if (hero.Peek<Run>().Until is var until && (until == default || until > Now && CartOf(hero) != null))
            return;
        Fail(hero);
    }

    /// <summary>A destroyed cart is lost, and whoever destroyed it gets some loot.</summary>
    public void Broken(Cart cart, Hero by)
    {
        var find = Data.ItemReward(
            Data.One(Data.Rows.supplySupportQuestCarts, row => row.cartId, cart.CartId)?.destructionItemRewardId ?? 0
        );
        Fail(cart.Owner);
        if (find != null)
            Tell(by, new SEBSupplySupportQuestCartDestructionRewardEventBody
            {
                booty = new() { id = find.itemId, count = find.itemCount, owned = find.itemOwned },
                changedInventorySlots = The<Mails>().Hand(by, [(find.itemId, find.itemCount, find.itemOwned)]),
            });
    }

    void Fail(Hero hero)
    {
        var (sheet, order) = (hero.Sheet, Data.One(Data.Rows.supplySupportQuestOrders, row => row.orderId, hero.Peek<Run>().OrderId));
        End(hero);
        sheet.Gold += Data.GoldReward(order?.failRefundGoldRewardId ?? 0);
        Tell(hero, new SEBSupplySupportQuestFailEventBody { gold = sheet.Gold, maxGold = sheet.MaxGold });
    }

    void End(Hero hero)
    {
        hero.State<Run>().Until = default;
        // After a failure caused by another quest's cart, the yard holds that cart, which must not
        // be taken away.
        if (hero.Peek<Carts.Yard>().Type == PDCartInstance.kType_SupplySupportQuest)
            The<Carts>().TakeBack(hero);
    }

    bool IsBeside(Hero hero, int npcId) => Data.Npc(npcId) is { } npc && Transmissions.IsBeside(hero, npc);
    Cart? CartOf(Hero hero) => The<Carts>().CartOf(hero) is { Type: PDCartInstance.kType_SupplySupportQuest } cart ? cart : null;
    float LeftOf(Hero hero) => (float)(hero.Peek<Run>().Until - Now).TotalSeconds;

    internal sealed class Run
    {
        /// <summary>
        /// OrderId and Visited keep their old values after End and mean nothing until the next
        /// acceptance sets them anew.
        /// </summary>
        public int OrderId;
        public DateTimeOffset Until;
        public List<int> Visited = [];
        public DailyCount Starts = new();
    }
}
