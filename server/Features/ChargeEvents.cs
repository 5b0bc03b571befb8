/*
 * Counts the gems that an account buys and spends in one ledger, which its heroes share, and pays
 * rewards by those counts. Purchases arrive through Charged; spending gathers in the hero's
 * JustSpentDia until CountSpending moves it over, on a timer and at login and logout. The count
 * for an event or a day is a Progress, which gives way to an empty one once the event id or the
 * day differs, so nothing has to clear old counts. The reward commands check the goal, then
 * whether the reward was taken, and note it as taken before the items are given.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Rewards for gems that an account buys, and for those that its heroes spend: for the first purchase, for later ones, during an event, and
/// per day.
/// </summary>
[StoredAs("GemThanks")]
sealed class ChargeEvents : Rules
{
    /// <summary>
    /// Refusal codes for the client. Unknown also covers an event that isn't running, a date other
    /// than today and a hero below the required level.
    /// </summary>
    const int TooEarly = 101, Taken = 102, NoRoom = 103, Unknown = 104;

    /// <summary>
    /// The start belongs to the event and the end doesn't, so of two events that meet at noon only
    /// the later one runs at noon. If events overlap, the first row wins.
    /// </summary>
    WPDChargeEvent? ChargeNow =>
        (Data.Rows.chargeEvents ?? []).FirstOrDefault(row => row.startTime <= Now.DateTime && Now.DateTime < row.endTime);
    WPDConsumeEvent? ConsumeNow =>
        (Data.Rows.consumeEvents ?? []).FirstOrDefault(row => row.startTime <= Now.DateTime && Now.DateTime < row.endTime);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // Must come before the ledger is read, or gems spent but not yet counted would be missing
        // from the totals below.
        CountSpending(hero);
        var ledger = LedgerOf(hero);
        (login.firstChargeEventObjectiveCompleted, login.firstChargeEventRewarded) = (ledger.HasCharged, ledger.FirstTaken);
        (login.rechargeEventAccUnOwnDia, login.rechargeEventRewarded) = (ledger.Recharged, ledger.RechargeTaken);
        // A count left from an event that has ended isn't sent. With no event running the id is
        // null, which matches nothing.
        if (ledger.Charge.IsOf(ChargeNow?.eventId))
            login.chargeEvent = new()
            {
                eventId = ledger.Charge.EventId,
                accUnOwnDia = ledger.Charge.Sum,
                rewardedMissions = ledger.Charge.Taken.ToArray(),
            };
        if (ledger.Consume.IsOf(ConsumeNow?.eventId))
            login.consumeEvent = new()
            {
                eventId = ledger.Consume.EventId,
                accDia = ledger.Consume.Sum,
                rewardedMissions = ledger.Consume.Taken.ToArray(),
            };
        (login.dailyChargeEventAccUnOwnDia, login.rewardedDailyChargeEventMissions) = (
            ledger.ChargeOn(Today).Sum,
            ledger.ChargeOn(Today).Taken.ToArray()
        );
        (login.dailyConsumeEventAccDia, login.rewardedDailyConsumeEventMissions) = (
            ledger.ConsumeOn(Today).Sum,
            ledger.ConsumeOn(Today).Taken.ToArray()
        );
    }

    // What counts

    /// <summary>The first purchase completes the first event. Later purchases count for the second one.</summary>
    public void Charged(Hero hero, int gems)
    {
        // A product without gems must not complete the first event.
        if (gems <= 0)
            return;
        var ledger = LedgerOf(hero);
        // The purchase that completes the first event adds nothing to Recharged: after purchases
        // of 100 and 50 gems it is 50.
        if (!ledger.HasCharged)
        {
            ledger.HasCharged = true;
            Tell(hero, new SEBFirstChargeEventObjectiveCompletedEventBody());
        }
        else
            Tell(hero, new SEBRechargeEventProgressEventBody { accUnOwnDia = ledger.Recharged += gems });
        // For may return a new object, so it is stored back, or the sum would be lost with it. The
        // client gets the new total, not the gems just bought.
        if (ChargeNow is { } now)
            Tell(
                hero,
                new SEBChargeEventProgressEventBody
                {
                    eventId = now.eventId,
                    accUnOwnDia = (ledger.Charge = ledger.Charge.For(now.eventId)).Sum += gems,
                }
            );
        Tell(hero, new SEBDailyChargeEventProgressEventBody { date = Today, accUnOwnDia = ledger.ChargeOn(Today).Sum += gems });
    }

    /// <summary>The account's next hero may be another one, and the event may be over when this one returns.</summary>
    public override void Logout(Hero hero) => CountSpending(hero);

    /// <summary>Gems are spent in many places. What was spent since the last call is counted here.</summary>
    [Every(1)]
    void CountSpending(Hero hero)
    {
        if (hero.Peek<HeroSheet>().JustSpentDia is not (> 0 and var gems))
            return;
        // Emptied here so that the next call doesn't count the same gems again.
        hero.Sheet.JustSpentDia = 0;
        var ledger = LedgerOf(hero);
        if (ConsumeNow is { } now)
            Tell(
                hero,
                new SEBConsumeEventProgressEventBody
                {
                    eventId = now.eventId,
                    accDia = (ledger.Consume = ledger.Consume.For(now.eventId)).Sum += gems,
                }
            );
        Tell(hero, new SEBDailyConsumeEventProgressEventBody { date = Today, accDia = ledger.ConsumeOn(Today).Sum += gems });
    }

    // Rewards

    FirstChargeEventRewardReceiveResponseBody FirstChargeEventRewardReceive(Hero hero)
    {
        var ledger = LedgerOf(hero);
        Require(ledger.HasCharged, TooEarly);
        Require(!ledger.FirstTaken, Taken);
        ledger.FirstTaken = true;
        return new() { changedInventorySlots = Give(hero, (Data.Rows.firstChargeEventRewards ?? []).Select(row => row.itemRewardId)) };
    }

    RechargeEventRewardReceiveResponseBody RechargeEventRewardReceive(Hero hero)
    {
        var ledger = LedgerOf(hero);
        // Three conditions share one code: the first event's reward was taken, the second event
        // exists in the data, and enough was bought after the first purchase.
        Require(ledger.FirstTaken && Data.Rows.rechargeEvent is { } row && ledger.Recharged >= row.requiredUnOwnDia, TooEarly);
        Require(!ledger.RechargeTaken, Taken);
        ledger.RechargeTaken = true;
        return new() { changedInventorySlots = Give(hero, (Data.Rows.rechargeEventRewards ?? []).Select(row => row.itemRewardId)) };
    }

    ChargeEventMissionRewardReceiveResponseBody ChargeEventMissionRewardReceive(
        Hero hero,
        ChargeEventMissionRewardReceiveCommandBody command
    )
    {
        Require(ChargeNow?.eventId == command.eventId && hero.Sheet.Level >= Data.Config.chargeEventRequiredHeroLevel, Unknown);
        var mission = Data.Many(Data.Rows.chargeEventMissions, row => row.eventId, command.eventId)
            .FirstOrDefault(row => row.missionNo == command.missionNo);
        // If the stored count belongs to another event, For yields an empty one, whose sum of 0
        // fails a goal above 0. An unknown mission gives a null goal, which Take refuses.
        Take(LedgerOf(hero).Charge.For(command.eventId), command.missionNo, mission?.requiredUnOwnDia);
        var rewards = Data.Many(Data.Rows.chargeEventMissionRewards, row => row.eventId, command.eventId)
            .Where(row => row.missionNo == command.missionNo);
        return new() { changedInventorySlots = Give(hero, rewards.Select(row => row.itemRewardId)) };
    }

    DailyChargeEventMissionRewardReceiveResponseBody DailyChargeEventMissionRewardReceive(
        Hero hero,
        DailyChargeEventMissionRewardReceiveCommandBody command
    )
    {
        // A command for yesterday that arrives after midnight is refused instead of being measured
        // against the new day's count. Without an event row no level is required.
        Require(command.date.Date == Today && hero.Sheet.Level >= (Data.Rows.dailyChargeEvent?.requiredHeroLevel ?? 0), Unknown);
        Take(
            LedgerOf(hero).ChargeOn(Today),
            command.missionNo,
            Data.One(Data.Rows.dailyChargeEventMissions, row => row.missionNo, command.missionNo)?.requiredUnOwnDia
        );
        return new()
        {
            changedInventorySlots = Give(
                hero,
                Data.Many(Data.Rows.dailyChargeEventMissionRewards, row => row.missionNo, command.missionNo).Select(row => row.itemRewardId)
            ),
        };
    }

    ConsumeEventMissionRewardReceiveResponseBody ConsumeEventMissionRewardReceive(
        Hero hero,
        ConsumeEventMissionRewardReceiveCommandBody command
    )
    {
        Require(ConsumeNow?.eventId == command.eventId && hero.Sheet.Level >= Data.Config.consumeEventRequiredHeroLevel, Unknown);
        var mission = Data.Many(Data.Rows.consumeEventMissions, row => row.eventId, command.eventId)
            .FirstOrDefault(row => row.missionNo == command.missionNo);
        Take(LedgerOf(hero).Consume.For(command.eventId), command.missionNo, mission?.requiredDia);
        var rewards = Data.Many(Data.Rows.consumeEventMissionRewards, row => row.eventId, command.eventId)
            .Where(row => row.missionNo == command.missionNo);
        return new() { changedInventorySlots = Give(hero, rewards.Select(row => row.itemRewardId)) };
    }

    DailyConsumeEventMissionRewardReceiveResponseBody DailyConsumeEventMissionRewardReceive(
        Hero hero,
        DailyConsumeEventMissionRewardReceiveCommandBody command
    )
    {
        Require(command.date.Date == Today && hero.Sheet.Level >= (Data.Rows.dailyConsumeEvent?.requiredHeroLevel ?? 0), Unknown);
        Take(
            LedgerOf(hero).ConsumeOn(Today),
            command.missionNo,
            Data.One(Data.Rows.dailyConsumeEventMissions, row => row.missionNo, command.missionNo)?.requiredDia
        );
        return new()
        {
            changedInventorySlots = Give(
                hero,
                Data.Many(Data.Rows.dailyConsumeEventMissionRewards, row => row.missionNo, command.missionNo)
                    .Select(row => row.itemRewardId)
            ),
        };
    }

    /// <summary>
    /// Taking a reward doesn't use up the sum, so with 300 gems the missions for 100 and for 300
    /// can both be taken, once each.
    /// </summary>
    static void Take(Progress progress, int missionNo, int? goal)
    {
        Require(goal != null, Unknown);
        Require(progress.Sum >= goal, TooEarly);
        Require(!progress.Taken.Contains(missionNo), Taken);
        progress.Taken.Add(missionNo);
    }

    PDInventorySlot[] Give(Hero hero, IEnumerable<long> rewards) => The<Inventory>().Give(hero, rewards, NoRoom);

    /// <summary>
    /// Looked up by account, so a reward taken by one hero is gone for the account's other heroes.
    /// </summary>
    Ledger LedgerOf(Hero hero) =>
        Game.People.Account(hero.Peek<HeroSheet>().AccountId)?.State<Ledger>() ?? throw Refuse(Refusal.NotAllowed);

    internal sealed class Ledger
    {
        public bool HasCharged, FirstTaken, RechargeTaken;
        public int Recharged;
        public Progress Charge = new(), Consume = new(), DailyCharge = new(), DailyConsume = new();

        /// <summary>
        /// Stores the progress it returns, so changes to it last. The first call on a new day drops
        /// the previous day's sum and taken missions, so go through these methods rather than the
        /// fields. Daily progress keeps event id 0 and differs only by day.
        /// </summary>
        public Progress ChargeOn(DateTime day) => DailyCharge = DailyCharge.For(0, day);
        public Progress ConsumeOn(DateTime day) => DailyConsume = DailyConsume.For(0, day);
    }

    /// <summary>How far an account is in one event, or on one day.</summary>
    internal sealed class Progress
    {
        public int EventId, Sum;
        public DateTime Day;
        public List<int> Taken = [];

        /// <summary>
        /// Id 0 marks a progress that no event has used yet, so it never matches.
        /// </summary>
        public bool IsOf(int? eventId) => EventId == eventId && eventId != 0;

        /// <summary>This progress, or a fresh start if another event or day has begun.</summary>
        public Progress For(int eventId, DateTime day = default) =>
            EventId == eventId && Day == day ? this : new() { EventId = eventId, Day = day };
    }
}
