/*
 * Hands out several kinds of gifts and notes on each hero's Shelf what has been taken, so that
 * nothing is given twice. Each command checks the claim against the data rows and the shelf, then
 * passes the items to Mails or Inventory. Time played today is the sum of the seconds saved in
 * Access and those of the running visit, which starts at Visit.Since. Login has to set that moment
 * before it reports the time, and Logout saves the sum.
 */
using ClientCommon;

namespace Server;

/// <summary>Gifts for levels reached, for days and time played, and for patience.</summary>
sealed class Gifts : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var shelf = hero.State<Shelf>();
        // Set before PlayedToday is called below, which counts from this moment.
        hero.Moment<Visit>().Since = Now;
        (login.receivedLevelUpRewards, login.receivedVipLevelRewards) = (shelf.Levels.ToArray(), shelf.VipLevels.ToArray());
        (login.receivedDailyAcessRewards, login.dailyAccessTime) = (shelf.AccessOn(Today).Taken.ToArray(), PlayedToday(hero));
        (login.receivedAttendRewardDate, login.receivedAttendRewardDay) = (shelf.AttendDate, shelf.AttendDay);
        (login.rookieGiftNo, login.rookieGiftRemainingTime) = (RookieOf(hero).RookieNo, SecondsTo(shelf.RookieAt));
        (login.receivedOpenGiftRewards, login.rewardedLimitationGiftScheduleIds) = (
            shelf.OpenDays.ToArray(),
            shelf.HoursDay == Today ? shelf.Hours.ToArray() : []
        );
    }

    /// <summary>
    /// Assigned, not added, because PlayedToday already includes the seconds saved earlier today.
    /// </summary>
    public override void Logout(Hero hero) => hero.State<Shelf>().AccessOn(Today).Seconds = PlayedToday(hero);

    /// <summary>
    /// Adds to the saved seconds, since OnLastDay yields only the given stretch of time. The day
    /// credited is the one on which it ends.
    /// </summary>
    public override void Interrupted(Hero hero, DateTimeOffset since, DateTimeOffset until) =>
        hero.State<Shelf>().AccessOn(until.Date).Seconds += OnLastDay(since, until);

    LevelUpRewardReceiveResponseBody LevelUpRewardReceive(Hero hero, LevelUpRewardReceiveCommandBody command)
    {
        var (shelf, entry) = (hero.State<Shelf>(), Data.One(Data.Rows.levelUpRewardEntries, row => row.entryId, command.entryId));
        // The null check has to come first, as the rest reads the entry.
        Require(entry != null && hero.Sheet.Level >= entry.level && !shelf.Levels.Contains(entry.entryId), Refusal.NotAllowed);
        shelf.Levels.Add(entry.entryId);
        return new()
        {
            changedInventorySlots = The<Mails>()
                .Hand(hero, Data.Many(Data.Rows.levelUpRewardItems, row => row.entryId, entry.entryId).Select(row => row.itemRewardId)),
        };
    }

    DailyAccessTimeRewardReceiveResponseBody DailyAccessTimeRewardReceive(Hero hero, DailyAccessTimeRewardReceiveCommandBody command)
    {
        var (access, entry) = (
            hero.State<Shelf>().AccessOn(Today),
            Data.One(Data.Rows.accessRewardEntries, row => row.entryId, command.entryId)
        );
        // Taken belongs to one day's Access, so the same entry can be claimed again on the next
        // day.
        Require(entry != null && PlayedToday(hero) >= entry.accessTime && !access.Taken.Contains(entry.entryId), 101);
        access.Taken.Add(entry.entryId);
        return new()
        {
            changedInventorySlots = The<Mails>()
                .Hand(hero, Data.Many(Data.Rows.accessRewardItems, row => row.entryId, entry.entryId).Select(row => row.itemRewardId)),
        };
    }

    /// <summary>One day of the calendar after another, then from the start again. Weekends give a little more.</summary>
    AttendRewardReceiveResponseBody AttendRewardReceive(Hero hero, AttendRewardReceiveCommandBody command)
    {
        var shelf = hero.State<Shelf>();
        // With rows for days 1 to 28, a hero at 27 gets 28, and one at 28 finds no row 29 and gets
        // the first row again. The restart takes the first row as the table lists it.
        var next = Data.One(Data.Rows.dailyAttendRewardEntries, row => row.day, shelf.AttendDay + 1)
            ?? (Data.Rows.dailyAttendRewardEntries ?? []).FirstOrDefault();
        // AttendDay moves only when a reward is taken, so a missed day delays the calendar but
        // skips nothing. The client has to name the same day as the server works out.
        Require(next != null && command.attendDay == next.day && shelf.AttendDate != Today, Refusal.NotAllowed);
        (shelf.AttendDay, shelf.AttendDate) = (next.day, Today);
        var isWeekend = (Data.Rows.weekendAttendRewardAvailableDayOfWeeks ?? []).Any(row => row.dayOfWeek == (int)Today.DayOfWeek);
        return new()
        {
            changedInventorySlots = The<Mails>()
                .Hand(hero, isWeekend ? [next.itemRewardId, Data.Config.weekendAttendItemRewardId] : [next.itemRewardId]),
        };
    }

    VipLevelRewardReceiveResponseBody VipLevelRewardReceive(Hero hero, VipLevelRewardReceiveCommandBody command)
    {
        var taken = hero.State<Shelf>().VipLevels;
        // Levels may be claimed in any order, each one once, up to the hero's present level.
        Require(command.vipLevel > 0 && VipOf(hero).vipLevel >= command.vipLevel && !taken.Contains(command.vipLevel), 101);
        taken.Add(command.vipLevel);
        return new()
        {
            changedInventorySlots = The<Inventory>()
                .Give(
                    hero,
                    Data.Many(Data.Rows.vipLevelRewards, row => row.vipLevel, command.vipLevel).Select(row => row.itemRewardId),
                    102
                ),
        };
    }

    /// <summary>New heroes get one gift after another, each after a short wait, whose last second clients no longer count.</summary>
    RookieGiftReceiveResponseBody RookieGiftReceive(Hero hero)
    {
        // RookieOf starts the series if need be. After the last gift RookieNo points past the
        // table, no row is found, and further commands are refused.
        var shelf = RookieOf(hero);
        Require(shelf.RookieAt < Now.AddSeconds(1) && Data.One(Data.Rows.rookieGifts, row => row.giftNo, shelf.RookieNo) != null, 101);
        // Given before the shelf moves on: if Give throws, the number and time stay as they are
        // and the same gift remains due.
        var slots = The<Inventory>()
            .Give(hero, Data.Many(Data.Rows.rookieGiftRewards, row => row.giftNo, shelf.RookieNo).Select(row => row.itemRewardId), 102);
        (shelf.RookieNo, shelf.RookieAt) = (shelf.RookieNo + 1, Now.AddSeconds(WaitFor(shelf.RookieNo + 1)));
        return new() { rookieGiftNo = shelf.RookieNo, rookieGiftRemainingTime = SecondsTo(shelf.RookieAt), changedInventorySlots = slots };
    }

    /// <summary>One gift for each day since the hero was created. Missed ones can still be taken.</summary>
    OpenGiftReceiveResponseBody OpenGiftReceive(Hero hero, OpenGiftReceiveCommandBody command)
    {
        var (taken, sheet) = (hero.State<Shelf>().OpenDays, hero.Sheet);
        var rewards = Data.Many(Data.Rows.openGiftRewards, row => row.day, command.day);
        Require(rewards.Count > 0 && sheet.Level >= Data.Config.openGiftRequiredHeroLevel && !taken.Contains(command.day), 101);
        // The day of creation is day 1. A hero created on the 1st can claim days up to 3 on the
        // 3rd, since 2 days have passed and 1 is added.
        Require(command.day <= (Today - sheet.Created.Date).Days + 1, 102);
        taken.Add(command.day);
        return new() { changedInventorySlots = The<Inventory>().Give(hero, rewards.Select(row => row.itemRewardId), 103) };
    }

    /// <summary>At set hours on certain days, one of the gifts on show. A full bag doesn't allow a second draw.</summary>
    LimitationGiftRewardReceiveResponseBody LimitationGiftRewardReceive(Hero hero, LimitationGiftRewardReceiveCommandBody command)
    {
        var (shelf, schedule) = (
            hero.State<Shelf>(),
            Data.One(Data.Rows.limitationGiftRewardSchedules, row => row.scheduleId, command.scheduleId) ?? throw Refuse(102)
        );
        Require(
            hero.Sheet.Level >= (Data.Rows.limitationGift?.requiredHeroLevel ?? 0)
                && (Data.Rows.limitationGiftRewardDayOfWeeks ?? []).Any(row => row.dayOfWeek == (int)Today.DayOfWeek),
            101
        );
        // The start belongs to the window and the end doesn't, so of two windows that meet, only
        // the later is open at that second.
        Require(Now.TimeOfDay.TotalSeconds >= schedule.startTime && Now.TimeOfDay.TotalSeconds < schedule.endTime, 103);
        // Hours is valid only for HoursDay, so the first claim on another day starts an empty
        // list. Login follows the same rule without changing the shelf.
        if (shelf.HoursDay != Today)
            (shelf.HoursDay, shelf.Hours) = (Today, []);
        Require(!shelf.Hours.Contains(schedule.scheduleId), 104);
        shelf.Hours.Add(schedule.scheduleId);
        // Every row has the weight 1, so none is favoured.
        var reward = Pick(Data.Many(Data.Rows.limitationGiftAvailableRewards, row => row.scheduleId, schedule.scheduleId), _ => 1);
        return new() { date = Today, changedInventorySlots = The<Mails>().Hand(hero, [(reward.itemId, 1, true)]) };
    }

    float PlayedToday(Hero hero)
    {
        // Without a visit only the saved seconds count. For a visit from 23:50 to 00:10, OnLastDay
        // starts at midnight and yields 600 seconds, not 1200.
        var since = hero.Moment<Visit>().Since;
        return hero.State<Shelf>().AccessOn(Today).Seconds + (since == default ? 0 : OnLastDay(since, Now));
    }

    /// <summary>How many seconds of a visit belong to the day on which it ends.</summary>
    static float OnLastDay(DateTimeOffset since, DateTimeOffset until) =>
        (float)(until - (since.Date == until.Date ? since : new DateTimeOffset(until.Date, until.Offset))).TotalSeconds;

    /// <summary>The wait for the first gift begins when the hero first enters the game.</summary>
    Shelf RookieOf(Hero hero)
    {
        var shelf = hero.State<Shelf>();
        // Number 0 means that the series hasn't begun. Without any gift rows it stays 0, so the
        // series can still begin once there are some.
        if (shelf.RookieNo == 0 && Data.Rows.rookieGifts is { Length: > 0 })
            (shelf.RookieNo, shelf.RookieAt) = (1, Now.AddSeconds(WaitFor(1)));
        return shelf;
    }

    int WaitFor(int giftNo) => Data.One(Data.Rows.rookieGifts, row => row.giftNo, giftNo)?.waitingTime ?? 0;
    /// <summary>
    /// Never negative: a gift that is overdue shows 0.
    /// </summary>
    float SecondsTo(DateTimeOffset moment) => Math.Max(0, (float)(moment - Now).TotalSeconds);

    sealed class Visit
    {
        public DateTimeOffset Since;
    }

    sealed class Shelf
    {
        public List<int> Levels = [], VipLevels = [], OpenDays = [], Hours = [];
        public DateTime AttendDate, HoursDay;
        public int AttendDay, RookieNo;
        public DateTimeOffset RookieAt;
        public Access Access = new();

        /// <summary>
        /// Keeps one day only. Asking for a different day replaces the object, and the seconds and
        /// claims of the former day are gone, so callers should pass the current day.
        /// </summary>
        public Access AccessOn(DateTime day) => Access.Day == day ? Access : Access = new() { Day = day };
    }

    sealed class Access
    {
        public DateTime Day;
        public float Seconds;
        public List<int> Taken = [];
    }
}
