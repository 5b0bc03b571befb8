/*
 * Keeps one set of orders per nation in memory and checks, counts and times each order before it
 * is carried out. A request from an officeholder must pass its checks before anything is spent;
 * then the rest of the nation is told and HelpAt changes a post's health through Wound.
 * CallForChampions, run from GoOn, issues calls through the same Call method. EndAttacks and
 * EndAttackOn take back a chosen target when its time, its war or its post is over. Login reports
 * the same state.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>
/// The orders that officeholders can give in a war: calling the nation to their side, and choosing one post for everybody to attack or
/// defend. Both also help at once.
/// </summary>
sealed partial class NationWars
{
    /// <summary>
    /// Share of the holder's full health, so a post with 10,000 loses or regains about 1,500. Wound
    /// reduces the loss, but not the gain, by the holder's Share.
    /// </summary>
    const float Help = .15f;
    /// <summary>
    /// Begin sets the first wait and CallForChampions the later one, so a nation's champions call
    /// at the earliest 90 seconds into the war and 240 seconds after each call.
    /// </summary>
    const int FirstCallSeconds = 90, ChampionsCallSeconds = 240;

    /// <summary>
    /// Keyed by nation id and filled by OrdersOf. EndAttacks loops over it, so nothing called from
    /// that loop may add a nation.
    /// </summary>
    readonly Dictionary<int, Orders> _orders = [];

    /// <summary>
    /// A nation without orders gets a fresh entry here, which reports zero counts, no waiting time
    /// and no target.
    /// </summary>
    void TellOrders(int nationId, HeroLoginResponseBody login)
    {
        var orders = OrdersOf(nationId);
        (login.dailyNationWarCallCount, login.nationWarCallRemainingCoolTime) = (orders.Calls.On(Today), SecondsTo(orders.CallReadyAt));
        (login.dailyNationWarConvergingAttackCount, login.nationWarConvergingAttackRemainingCoolTime) = (
            orders.Attacks.On(Today),
            SecondsTo(orders.AttackReadyAt)
        );
        login.nationWarConvergingAttackTargetArrangeId = orders.Target;
    }

    /// <summary>
    /// Nothing is counted until all the checks have passed, so a refused call costs the nation
    /// neither a daily use nor a wait.
    /// </summary>
    NationWarCallResponseBody NationWarCall(Hero hero)
    {
        var (orders, office) = (OrdersOf(hero.Sheet.NationId), The<Nations>().OfficeOf(hero));
        Require(Data.One(Data.Rows.nationNoblesses, row => row.noblesseId, office) is { nationWarCallEnabled: true }, 101);
        var war = WarOf(hero) ?? throw Refuse(102);
        // The caller's position becomes the place where others arrive, so the caller has to be
        // alive and in the land of the war.
        Require(hero.Place == war.Place && hero.Sheet.Hp > 0, 102);
        Require(IsOldEnough(hero), 103);
        Require(orders.Calls.On(Today) < Row.nationCallCount, 104);
        Require(orders.CallReadyAt <= Now, 105);
        // The count and the waiting time change before Call, because Call puts both into the event
        // it sends.
        orders.Calls.Add(Today);
        orders.CallReadyAt = Now.AddSeconds(Row.nationCallCoolTime);
        Call(orders, hero.Position, InNation(hero.Sheet.NationId).Where(other => other != hero), hero.Id, hero.Sheet.Name!, office);
        // The front is a post that the defenders still hold, so a call by the attackers wounds it
        // and one by the defenders heals it. With no such post left, the call brings no help.
        if (FrontOf(war) is { } front)
            HelpAt(war, front, hero.Sheet.NationId);
        return new()
        {
            date = Today,
            dailyNationWarCallCount = orders.Calls.On(Today),
            nationWarCallRemainingCoolTime = SecondsTo(orders.CallReadyAt),
        };
    }

    /// <summary>
    /// Stores the place and the deadline that NationWarCallTransmission reads; a newer call
    /// replaces both. It doesn't touch the daily count or the waiting time, so calls by champions
    /// use up neither.
    /// </summary>
    void Call(Orders orders, PDVector3 from, IEnumerable<Hero> heroes, Guid callerId, string name, int office)
    {
        (orders.CallFrom, orders.CallUntil) = (from, Now.AddSeconds(Row.nationCallLifetime));
        Tell(heroes, new SEBNationWarCallEventBody
        {
            callerId = callerId,
            callerName = name,
            callerNoblesseId = office,
            date = Today,
            dailyNationWarCallCount = orders.Calls.On(Today),
            nationWarCallRemainingCoolTime = SecondsTo(orders.CallReadyAt),
        });
    }

    /// <summary>From time to time, a champion calls the heroes of its nation who are elsewhere.</summary>
    void CallForChampions(War war)
    {
        foreach (var nation in new[] { war.Offense, war.Defense })
        {
            // Heroes without a place, or in one that isn't a continent, are left out, as CanLeave
            // would refuse them the journey.
            var (absent, orders) = (
                InNation(nation)
                    .Where(hero => IsOldEnough(hero) && hero.Place is { IsContinent: true } place && place != war.Place)
                    .ToArray(),
                OrdersOf(nation)
            );
            // The next time is set only after a call is really made. If nobody is absent when it
            // is due, the call goes out as soon as somebody is. The last pattern also skips a
            // nation for which CallerOf finds nobody.
            if (
                absent.Length == 0
                || Now < orders.ChampionCallsAt
                || FrontOf(war) is not { } front
                || CallerOf(nation) is not var (champion, office)
            )
                continue;
            orders.ChampionCallsAt = Now.AddSeconds(ChampionsCallSeconds);
            Call(orders, SpotOf(front), absent, champion.Id, champion.Name, office);
        }
    }

    (Champion Champion, int Office)? CallerOf(int nationId) => (Data.Rows.nationNoblesses ?? []).Where(row => row.nationWarCallEnabled)
        .Select(row =>
            The<Nations>().ChampionIn(nationId, row.noblesseId) is { } champion ? (champion, row.noblesseId) : default((Champion, int)?)
        )
        .FirstOrDefault(caller => caller != null);

    /// <summary>
    /// Unlike a call, this order doesn't require the officeholder to be in the land of the war.
    /// </summary>
    NationWarConvergingAttackResponseBody NationWarConvergingAttack(Hero hero, NationWarConvergingAttackCommandBody command)
    {
        var (nation, orders) = (hero.Sheet.NationId, OrdersOf(hero.Sheet.NationId));
        Require(
            Data.One(Data.Rows.nationNoblesses, row => row.noblesseId, The<Nations>().OfficeOf(hero))
                is { nationWarConvergingAttackEnabled: true },
            101
        );
        var war = WarOf(hero) ?? throw Refuse(102);
        Require(IsOldEnough(hero), 103);
        // A post of either side will do as long as somebody holds it: the enemy's is to be
        // attacked, the nation's own defended.
        var post = war.Post(command.targetMonsterArrangeId) is { Holder: not null } standing ? standing : throw Refuse(104);
        Require(orders.Attacks.On(Today) < Row.convergingAttackCount, 105);
        Require(orders.AttackReadyAt <= Now, 106);
        orders.Attacks.Add(Today);
        (orders.Target, orders.AttackReadyAt, orders.TargetUntil) = (
            post.No,
            Now.AddSeconds(Row.convergingAttackCoolTime),
            Now.AddSeconds(Row.convergingAttackLifetime)
        );
        Tell(InNation(nation).Where(other => other != hero), new SEBNationWarConvergingAttackEventBody
        {
            targetMonsterArrangeId = post.No,
            date = Today,
            dailyNationWarConvergingAttackCount = orders.Attacks.On(Today),
            nationWarConvergingAttackReminaingCoolTime = SecondsTo(orders.AttackReadyAt),
        });
        // This must follow the storing of the target. If the blow fells the post, Fall reaches
        // EndAttackOn, which can then clear the order; in the reverse order the nation would be
        // left with a fallen target.
        HelpAt(war, post, nation);
        return new()
        {
            date = Today,
            dailyNationWarConvergingAttackCount = orders.Attacks.On(Today),
            nationWarConvergingAttackReminaingCoolTime = SecondsTo(orders.AttackReadyAt),
        };
    }

    /// <summary>Soldiers respond at once: they damage an enemy post, or strengthen one of their own.</summary>
    void HelpAt(War war, WarPost post, int nationId) => Wound(war, post, post.NationId == nationId ? -Help : Help);

    /// <summary>
    /// Covers the endings that no falling post reports: the time has run out, or the nation's war
    /// is over.
    /// </summary>
    [Every(1)]
    void EndAttacks()
    {
        foreach (var (nation, orders) in _orders)
            if (orders.Target != 0 && (orders.TargetUntil <= Now || WarOf(nation) == null))
                EndAttack(nation, orders);
    }

    /// <summary>Ends the order to attack a post that has fallen.</summary>
    void EndAttackOn(War war, int post)
    {
        // Both nations are checked, since one may have chosen the post to attack and the other the
        // same post to defend.
        foreach (var nation in new[] { war.Offense, war.Defense })
            if (OrdersOf(nation) is var orders && orders.Target == post)
                EndAttack(nation, orders);
    }

    /// <summary>
    /// Clears only the target. The daily count and the waiting time stay, so an early end doesn't
    /// allow a new order sooner.
    /// </summary>
    void EndAttack(int nationId, Orders orders)
    {
        orders.Target = 0;
        Tell(InNation(nationId), new SEBNationWarConvergingAttackFinishedEventBody());
    }

    Orders OrdersOf(int nationId)
    {
        if (!_orders.TryGetValue(nationId, out var orders))
            _orders[nationId] = orders = new();
        return orders;
    }

    /// <summary>
    /// Times in the past give 0, including the default of a time never set; one 12.5 seconds ahead
    /// gives 12.5.
    /// </summary>
    float SecondsTo(DateTimeOffset time) => (float)Math.Max(0, (time - Now).TotalSeconds);

    /// <summary>A nation's orders. Its officeholders share the daily limits.</summary>
    sealed class Orders
    {
        public readonly DailyCount Calls = new(), Attacks = new();
        /// <summary>
        /// The defaults lie far in the past, so a new nation may give orders at once and has no
        /// open call.
        /// </summary>
        public DateTimeOffset CallReadyAt, AttackReadyAt, CallUntil, TargetUntil, ChampionCallsAt;
        /// <summary>
        /// Valid only while CallUntil is ahead; it is not cleared afterwards.
        /// </summary>
        public PDVector3 CallFrom;

        /// <summary>The post that everybody is to attack or defend; 0 for none.</summary>
        public int Target;
    }
}
