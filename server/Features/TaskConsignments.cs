/*
 * Lets a hero pay to have a daily task done and collect its rewards later. TaskConsignmentStart
 * checks the task, takes the token and an optional scroll, counts the start for today and adds an
 * Order with a finishing time. TaskConsignmentComplete requires that time to have come, while
 * TaskConsignmentImmediatelyComplete charges PriceOf instead; both end in Finish, which removes
 * the order and pays out. Orders holds running orders and daily starts separately, so a start
 * still counts after its order is done.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Daily tasks that others do on the hero's behalf: for a token, and for some time, which gold can shorten.</summary>
[StoredAs("Consignments")]
sealed class TaskConsignments : Rules
{
    const int ExpScroll = 11, GoldPerInterval = 5000, Maze = TaskConsignmentFacts.Maze;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var orders = hero.State<Orders>();
        login.taskConsignments = orders.Running.Select(Shown).ToArray();
        // Entries from other days stay in the dictionary and are filtered out by their count for
        // today.
        login.taskConsignmentStartCounts = orders.Starts.Where(start => start.Value.On(Today) > 0)
            .Select(start => new PDHeroTaskConsignmentStartCount { consignmentId = start.Key, startCount = start.Value.On(Today) })
            .ToArray();
    }

    /// <summary>
    /// Whether the hero has handed over this task today. The maze and the guild's work can't be done in person on the same day.
    /// </summary>
    public bool IsGivenAway(Hero hero, int id) => hero.Peek<Orders>().Starts.GetValueOrDefault(id)?.On(Today) > 0;

    /// <summary>Tasks that the hero has already begun can't be handed over.</summary>
    bool IsUntouched(Hero hero, int id) => id switch
    {
        Maze => The<UndergroundMaze>().SecondsOf(hero) == 0 && !The<UndergroundMaze>().IsInside(hero),
        TaskConsignmentFacts.GuildHunt => The<Guilds>().GuildOf(hero) != null && !The<GuildHunting>().HasBegun(hero),
        TaskConsignmentFacts.GuildMissions => The<Guilds>().GuildOf(hero) != null && !The<GuildMissions>().HasBegun(hero),
        _ => true,
    };

    TaskConsignmentStartResponseBody TaskConsignmentStart(Hero hero, TaskConsignmentStartCommandBody command)
    {
        var (orders, row) = (hero.State<Orders>(), RowOf(command.consignmentId) ?? throw Refuse(102));
        Require(VipOf(hero).vipLevel >= Data.Config.taskConsignmentRequiredVipLevel, 101);
        // An order may outlast its day. One started yesterday and not yet collected has no start
        // today, so only this check stops a second order for the same task.
        Require(!orders.Running.Exists(order => order.Id == row.consignmentId), 103);
        var starts = orders.Starts.GetValueOrDefault(row.consignmentId) ?? new();
        Require(starts.On(Today) == 0, 104);
        Require(IsUntouched(hero, row.consignmentId), 105);
        var paid = The<Inventory>().Take(hero, row.requiredItemId, row.requiredItemCount, 106);
        if (command.useExpItemId > 0)
        {
            Require(Data.Item(command.useExpItemId)?.itemType == ExpScroll, 107);
            // The second Take has run by the time Current is called, so its result can cover both
            // payments in the reply.
            paid = The<Inventory>().Current(hero, paid, The<Inventory>().Take(hero, command.useExpItemId, 1, 107));
        }
        starts.Add(Today);
        orders.Starts[row.consignmentId] = starts;
        // Guild tasks are credited to the achievements at once and by their full limitCount, not
        // when the order finishes.
        if (row.consignmentId is TaskConsignmentFacts.GuildHunt or TaskConsignmentFacts.GuildMissions)
            The<Achievements>()
                .Credit(
                    hero,
                    row.todayTaskId,
                    row.consignmentId == TaskConsignmentFacts.GuildHunt
                        ? Data.Rows.guildHuntingQuest?.limitCount ?? 0
                        : Data.Rows.guildMissionQuest?.limitCount ?? 0
                );
        // DoneAt is a fixed moment, so time goes on while the hero is offline.
        orders.Running.Add(
            new()
            {
                InstanceId = Guid.NewGuid(),
                Id = row.consignmentId,
                ExpItemId = command.useExpItemId,
                DoneAt = Now.AddSeconds(row.completionRequiredTime),
            }
        );
        return new()
        {
            date = Today,
            achievementDailyPoint = The<Achievements>().PointsTodayOf(hero),
            startCount = new() { consignmentId = row.consignmentId, startCount = starts.On(Today) },
            taskConsignment = Shown(orders.Running[^1]),
            changedInventorySlots = paid,
        };
    }

    TaskConsignmentCompleteResponseBody TaskConsignmentComplete(Hero hero, TaskConsignmentCompleteCommandBody command)
    {
        var order = OrderOf(hero, command.instanceId) ?? throw Refuse(101);
        Require(order.DoneAt <= Now, 102);
        return Finish(hero, order).CopyTo(new TaskConsignmentCompleteResponseBody());
    }

    TaskConsignmentImmediatelyCompleteResponseBody TaskConsignmentImmediatelyComplete(
        Hero hero,
        TaskConsignmentImmediatelyCompleteCommandBody command
    )
    {
        var order = OrderOf(hero, command.instanceId) ?? throw Refuse(Refusal.NotAllowed);
        // Payment comes first, so a hero who can't pay keeps the order running.
        hero.Sheet.PayGold(PriceOf(order), Refusal.NotAllowed);
        return Finish(hero, order);
    }

    /// <summary>Immediate completion gets cheaper as time passes, but not if a scroll improves the result.</summary>
    long PriceOf(Order order)
    {
        if (RowOf(order.Id) is not { } row)
            return 0;
        // Dropping the fraction of the time left rounds elapsed up. With 3600 seconds required and
        // 1799.5 left, elapsed is 1801; at an interval of 600 that makes 3 steps, or 15000 gold
        // off.
        var elapsed = row.completionRequiredTime - (int)Math.Max(0, (order.DoneAt - Now).TotalSeconds);
        // Only the maze with a scroll keeps its full price; a scroll on another task doesn't
        // prevent the discount. The lower bound of 1 avoids a division by zero.
        var off =
            order.Id == Maze && order.ExpItemId > 0
                ? 0
                : (long)GoldPerInterval * (elapsed / Math.Max(1, row.immediateCompletionRequiredGoldReduceInterval));
        return Math.Max(0, row.immediateCompletionRequiredGold - off);
    }

    TaskConsignmentImmediatelyCompleteResponseBody Finish(Hero hero, Order order)
    {
        var sheet = hero.Sheet;
        // Once removed, the order can't be found by OrderOf, so it pays out only once.
        hero.State<Orders>().Running.Remove(order);
        var slots = The<Mails>()
            .Hand(
                hero,
                Data.Many(Data.Rows.taskConsignmentAvailableRewards, row => row.consignmentId, order.Id)
                    .Select(row => (row.itemId, 1, false))
            );
        // The level at collection counts, not the one at the start; without a row the id is 0.
        var exp = Data.ExpReward(
            Data.One(Data.Rows.taskConsignmentExpRewards, row => (row.consignmentId, row.level), (order.Id, sheet.Level))?.expRewardId ?? 0
        );
        // value2 counts in ten-thousandths: 2000 experience and a value2 of 5000 give 2000 + 1000
        // = 3000. If no item is found, the bonus is 0.
        var gained = The<Growth>().Gain(hero, exp + exp * (Data.Item(order.ExpItemId)?.value2 ?? 0) / 10_000);
        if (order.Id == TaskConsignmentFacts.GuildMissions)
            The<Guilds>().Reward(hero, TaskConsignmentFacts.Contribution, TaskConsignmentFacts.Fund, TaskConsignmentFacts.BuildingPoints);
        var guild = The<Guilds>().StateOf(hero);
        return new()
        {
            guildContributionPoint = guild.Contribution,
            totalGuildContributionPoint = guild.TotalContribution,
            giFund = guild.Fund,
            giBuildingPoint = guild.BuildingPoint,
            gold = sheet.Gold,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            changedInventorySlots = slots,
        };
    }

    WPDTaskConsignment? RowOf(int id) => Data.One(Data.Rows.taskConsignments, row => row.consignmentId, id);

    static Order? OrderOf(Hero hero, Guid instanceId) => hero.State<Orders>().Running.Find(order => order.InstanceId == instanceId);

    /// <summary>
    /// A finished order stays listed with 0 seconds left until the hero collects it.
    /// </summary>
    PDHeroTaskConsignment Shown(Order order) =>
        new()
        {
            instanceId = order.InstanceId,
            consignmentId = order.Id,
            usedExpItemId = order.ExpItemId,
            remainingTime = Math.Max(0, (float)(order.DoneAt - Now).TotalSeconds),
        };

    sealed class Orders
    {
        public List<Order> Running = [];
        /// <summary>
        /// By consignment id; an entry appears with the first start.
        /// </summary>
        public Dictionary<int, DailyCount> Starts = [];
    }

    sealed class Order
    {
        public Guid InstanceId;
        public int Id, ExpItemId;
        public DateTimeOffset DoneAt;
    }
}
