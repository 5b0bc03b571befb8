/*
 * Keeps a daily and a weekly goal for each guild and pays members by how many have helped. PlanOf
 * is the entry to the guild's Plan: it rolls the plan over to a new day or week on first use, so
 * it has to run before the plan is read or changed. Did matches a hero's deeds with the task of
 * the day and records the helper once, which also adds one to the week. The reward methods compare
 * these counts with the thresholds in the data, and the hero's Share remembers what was claimed.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The guild's goals. Each day has one, and the more members have helped, the larger the rewards for everybody. The help of all days counts
/// for the week's goal, which an officer chooses on Monday.
/// </summary>
[StoredAs("GuildGoals")]
sealed class GuildObjectives : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var share = hero.Peek<Share>();
        (login.guildDailyObjectiveRewardReceivedNo, login.guildWeeklyObjectiveRewardReceivedDate) = (share.Taken.On(Today), share.Week);
        // A cool time that has run out, or was never set, gives a negative difference and is shown
        // as 0.
        login.guildDailyObjectiveNoticeRemainingCoolTime = Math.Max(0, (float)(share.NoticeAgainAt - Now).TotalSeconds);
    }

    public override void Describe(Guild guild, PDGuild record)
    {
        // Describing a guild can itself start its new day, since PlanOf updates a plan that is out
        // of date.
        var plan = PlanOf(guild);
        (record.dailyObjectiveDate, record.dailyObjectiveContentId, record.dailyObjectiveCompletionMemberCount) = (
            plan.Day,
            plan.ContentId,
            plan.Helpers.Count
        );
        (record.weeklyObjectiveDate, record.weeklyObjectiveId, record.weeklyObjectiveCompletionMemberCount) = (
            plan.Week,
            plan.WeekGoalId,
            plan.HelpOfWeek
        );
    }

    [Midnight]
    void BeginDay()
    {
        // Calling PlanOf here starts the day for the existing guilds even if nobody does anything,
        // and present members hear of it at once.
        foreach (var guild in The<Guilds>().Existing.ToArray())
        {
            var (plan, present) = (PlanOf(guild), The<Guilds>().Present(guild).ToArray());
            Tell(present, new SEBGuildDailyObjectiveSetEventBody { date = plan.Day, contentId = plan.ContentId });
            Tell(present, new SEBGuildDailyObjectiveCompletionMemberCountUpdatedEventBody { count = 0 });
            Tell(present, new SEBGuildWeeklyObjectiveSetEventBody { date = plan.Week, objectiveId = plan.WeekGoalId });
            // The week's help carries over from day to day, so its real value is sent.
            Tell(present, new SEBGuildWeeklyObjectiveCompletionMemberCountUpdatedEventBody { count = plan.HelpOfWeek });
        }
    }

    /// <summary>The guild's plan, updated to today. If nobody chose a goal on Monday, the first one applies.</summary>
    Plan PlanOf(Guild guild)
    {
        var plan = guild.Peek<Plan>();
        if (plan.Day == Today)
            return plan;
        // From here on the plan is changed, so it is fetched with State instead of Peek.
        plan = guild.State<Plan>();
        // Yesterday's content is left out so that it does not come twice in a row. A ContentId of
        // 0 excludes nothing, and it is also the result when no candidate remains.
        var goals = (Data.Rows.guildContents ?? [])
            .Where(row => row.isDailyObjective && (row.guildContentId != plan.ContentId || plan.ContentId == 0))
            .ToArray();
        (plan.Day, plan.ContentId, plan.Helpers) = (Today, goals.Length > 0 ? goals[Random.Next(goals.Length)].guildContentId : 0, []);
        if (plan.Week != ThisMonday)
            (plan.Week, plan.WeekGoalId, plan.HelpOfWeek) = (ThisMonday, 0, 0);
        // On Monday the goal stays 0 to leave the officer time to choose. If the guild's plan is
        // first used on Wednesday, the week is reset above and gets the default here in the same
        // call.
        if (plan.WeekGoalId == 0 && Today != ThisMonday)
            plan.WeekGoalId = Data.Config.defaultGuildWeeklyObjectiveId;
        return plan;
    }

    public override void Did(Hero hero, Deed deed, int count)
    {
        // A task of 0 marks a deed that has no part in daily goals. The count is not looked at:
        // one matching deed makes the hero a helper.
        var task = DeedTable.Of(deed).TodayTask;
        if (task == 0 || The<Guilds>().GuildOf(hero) is not { } guild)
            return;
        var plan = PlanOf(guild);
        // If the content has no row, its taskId is null and differs from the task, so the deed is
        // ignored.
        if (Data.One(Data.Rows.guildContents, row => row.guildContentId, plan.ContentId)?.taskId != task || plan.Helpers.Contains(hero.Id))
            return;
        // PlanOf may have returned the plan from Peek, so State is asked for before writing.
        plan = guild.State<Plan>();
        // Helpers are kept by id and stay listed after leaving the guild. Someone who returns on
        // the same day is not counted twice.
        plan.Helpers.Add(hero.Id);
        plan.HelpOfWeek++;
        Tell(InGuild(hero), new SEBGuildDailyObjectiveCompletionMemberCountUpdatedEventBody { count = plan.Helpers.Count });
        Tell(InGuild(hero), new SEBGuildWeeklyObjectiveCompletionMemberCountUpdatedEventBody { count = plan.HelpOfWeek });
    }

    GuildDailyObjectiveNoticeResponseBody GuildDailyObjectiveNotice(Hero hero)
    {
        var (plan, share) = (PlanOf(GuildOf(hero)), hero.State<Share>());
        // The cool time belongs to the hero, not the guild, so several members can send a notice
        // shortly after one another.
        Require(share.NoticeAgainAt <= Now, 102);
        share.NoticeAgainAt = Now.AddSeconds(Data.Config.guildDailyObjectiveNoticeCoolTime);
        Tell(InGuild(hero), new SEBGuildDailyObjectiveNoticeEventBody { hero = The<Profiles>().Short(hero), contentId = plan.ContentId });
        return new() { remainingCoolTime = Data.Config.guildDailyObjectiveNoticeCoolTime };
    }

    GuildDailyObjectiveCompletionMemberListResponseBody GuildDailyObjectiveCompletionMemberList(Hero hero) => new()
    {
        completionMembers = PlanOf(GuildOf(hero)).Helpers.Select(Game.People.Hero).OfType<Hero>()
            .Select(helper => new PDGuildDailyObjectiveCompletionMember { id = helper.Id, name = helper.Peek<HeroSheet>().Name }).ToArray(),
    };

    /// <summary>The rewards are claimed in order.</summary>
    GuildDailyObjectiveRewardReceiveResponseBody GuildDailyObjectiveRewardReceive(Hero hero)
    {
        var (plan, share) = (PlanOf(GuildOf(hero)), hero.State<Share>());
        // The number of claims made today points to the next row: after two claims, reward 3 is
        // looked up. Past the last reward there is no row and the claim is refused.
        var step = Data.One(Data.Rows.guildDailyObjectiveRewards, row => row.rewardNo, share.Taken.On(Today) + 1);
        Require(step != null && plan.Helpers.Count >= step.completionMemberCount, 102);
        share.Taken.Add(Today);
        return new()
        {
            date = Today,
            rewardNo = step.rewardNo,
            changedInventorySlots = The<Mails>().Hand(hero, [step.itemReward1Id, step.itemReward2Id, step.itemReward3Id]),
        };
    }

    void GuildWeeklyObjectiveSet(Hero hero, GuildWeeklyObjectiveSetCommandBody command)
    {
        var guild = GuildOf(hero);
        Require(The<Guilds>().RightsOf(hero).weeklyObjectiveSettingEnabled, 101);
        // PlanOf has to run first, because it clears last week's goal. A goal other than 0 means
        // that the choice has been made, and it cannot be changed.
        Require(Today == ThisMonday && PlanOf(guild).WeekGoalId == 0, 102);
        Require(GoalOf(command.objectiveId) != null, 103);
        var plan = guild.State<Plan>();
        plan.WeekGoalId = command.objectiveId;
        Tell(InGuild(hero), new SEBGuildWeeklyObjectiveSetEventBody { date = plan.Week, objectiveId = plan.WeekGoalId });
    }

    /// <summary>The date returned is that of the goal, from which clients know whether this week's reward was claimed.</summary>
    GuildWeeklyObjectiveRewardReceiveResponseBody GuildWeeklyObjectiveRewardReceive(Hero hero)
    {
        var (plan, share) = (PlanOf(GuildOf(hero)), hero.State<Share>());
        // Refuses on a Monday on which no goal has been chosen yet, as the id is still 0.
        var goal = GoalOf(plan.WeekGoalId) ?? throw Refuse(102);
        Require(plan.HelpOfWeek >= goal.completionMemberCount, 103);
        // The claimed week is stored with the hero, so moving to another guild brings no second
        // reward in the same week.
        Require(share.Week != plan.Week, 104);
        share.Week = plan.Week;
        return new()
        {
            rewardReceivedDate = plan.Week,
            changedInventorySlots = The<Mails>().Hand(hero, [goal.itemReward1Id, goal.itemReward2Id, goal.itemReward3Id]),
        };
    }

    Guild GuildOf(Hero hero) => The<Guilds>().GuildOf(hero) ?? throw Refuse(101);
    WPDGuildWeeklyObjective? GoalOf(int id) => Data.One(Data.Rows.guildWeeklyObjectives, row => row.objectiveId, id);

    /// <summary>The guild's goals, and who has helped. Weeks are identified by their Monday.</summary>
    sealed class Plan
    {
        public DateTime Day, Week;
        /// <summary>
        /// HelpOfWeek adds up the helpers of each day: 5 members helping on 3 days make 15.
        /// </summary>
        public int ContentId, WeekGoalId, HelpOfWeek;
        public List<Guid> Helpers = [];
    }

    /// <summary>The rewards that a member has claimed.</summary>
    sealed class Share
    {
        /// <summary>
        /// Today's count is also the number of the last daily reward claimed.
        /// </summary>
        public DailyCount Taken = new();
        public DateTime Week;
        public DateTimeOffset NoticeAgainAt;
    }
}
