/*
 * Runs one timed hunt per hero. Accepting picks the time window that is open now and starts the
 * clock, Killed counts while the clock runs and the hero is abroad, and completing pays by the
 * final count. The War record holds the running quest and the windows already used today. A quest
 * stays open after its time is up, until the hero hands it in at home.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>
/// The holy war: in each of the day's time windows, a hero may hunt abroad once for a limited time. The reward depends on the number of
/// kills.
/// </summary>
sealed class HolyWar : NationErrands
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // Only read here: a list from an earlier day is shown as empty, and the next acceptance
        // clears it.
        var war = hero.Peek<War>();
        (login.dailyHolyWarQuestStartSchedules, login.holyWarQuest) = (
            war.StartedOn == Today ? [.. war.Started] : [],
            war.Until == null ? null : Seen(war)
        );
    }

    protected override (int Start, int End) HoursOfThanks =>
        Data.Rows.battlefieldSupportEvent is { } hours ? (hours.startTime, hours.endTime) : default;

    HolyWarQuestAcceptResponseBody HolyWarQuestAccept(Hero hero)
    {
        var (war, rule, second) = (hero.State<War>(), Data.Rows.holyWarQuest, (int)Now.TimeOfDay.TotalSeconds);
        // Until is null only without a quest, so one that has run out but wasn't handed in still
        // blocks a new one.
        Require(war.Until == null && hero.Sheet.Level >= rule.requiredHeroLevel && IsBesideAtHome(hero, rule.questNpcId), 101);
        // The start belongs to the window, the end doesn't: from 3600 to 7200, second 7199 is in
        // time and 7200 is refused.
        var window = (Data.Rows.holyWarQuestSchedules ?? []).FirstOrDefault(row => row.startTime <= second && second < row.endTime)
            ?? throw Refuse(102);
        if (war.StartedOn != Today)
            (war.StartedOn, war.Started) = (Today, []);
        Require(!war.Started.Contains(window.scheduleId), 103);
        // The window is used up on acceptance, whatever becomes of the quest.
        war.Started.Add(window.scheduleId);
        (war.Until, war.Kills) = (Now.AddSeconds(rule.limitTime), 0);
        return new() { date = Today, quest = Seen(war) };
    }

    public override void Killed(Hero hero, Monster monster)
    {
        // Comparing null with ">" gives false, so the negation also stops heroes without a quest.
        // Turned into "<=", the test would let them through.
        if (!(hero.Peek<War>().Until > Now) || !IsAbroad(hero))
            return;
        var kills = ++hero.State<War>().Kills;
        Tell(hero, new SEBHolyWarQuestUpdatedEventBody { killCount = kills });
    }

    HolyWarQuestCompleteResponseBody HolyWarQuestComplete(Hero hero)
    {
        var war = hero.State<War>();
        // It can be handed in only once the time is over, or at most Haste before. Without a quest
        // the comparison with null is false, and the hero is refused.
        Require(war.Until <= Now + Haste, 101);
        Require(IsBesideAtHome(hero, Data.Rows.holyWarQuest.questNpcId), Refusal.NotAllowed);
        // Kills stays untouched, because the reward below depends on it; the next acceptance sets
        // it to 0.
        war.Until = null;
        Count(hero, Deed.HolyWar);
        // The highest level reached: with levels at 10, 20 and 30 kills, 25 kills give the second.
        // Below the first, glory is null and the reward id 0.
        var glory = (Data.Rows.holyWarQuestGloryLevels ?? []).Where(row => row.requiredKillCount <= war.Kills).MaxBy(row => row.gloryLevel);
        return Pay(
                hero,
                Data.One(Data.Rows.holyWarQuestRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0,
                glory?.exploitPointRewardId ?? 0
            )
            .CopyTo(new HolyWarQuestCompleteResponseBody());
    }

    /// <summary>
    /// Needs a running quest, as Until must not be null. Once the time is over, the remaining time
    /// stays at 0.
    /// </summary>
    PDHeroHolyWarQuest Seen(War war) =>
        new() { killCount = war.Kills, remainingTime = (float)Math.Max(0, (war.Until!.Value - Now).TotalSeconds) };

    internal sealed class War
    {
        /// <summary>Null without a quest.</summary>
        public DateTimeOffset? Until;
        public int Kills;
        /// <summary>
        /// The day that Started belongs to; on any other day the list is out of date.
        /// </summary>
        public DateTime StartedOn;
        public List<int> Started = [];
    }
}
