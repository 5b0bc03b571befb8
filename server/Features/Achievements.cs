/*
 * Keeps two reward ladders for a hero: attainments, claimed once each in order, and achievement
 * rewards, claimed in order within a day. Did turns deeds into counts and points for today's
 * tasks, and TellProgress sends the new state to the client. Both claims compare the hero's Record
 * with the data tables, move the claimed number on and then hand out the rewards. Whatever is
 * daily is reached through TasksOn, which starts afresh when the date has changed.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>Attainments, which are goals taken one after another, and the points for today's tasks.</summary>
[StoredAs("Goals")]
sealed class Achievements : Rules
{
    /// <summary>
    /// These belong to different columns: ByLevel is compared with the type of an attainment entry,
    /// Gear with the type of a reward row. They are equal only by coincidence of numbering and
    /// can't stand in for each other.
    /// </summary>
    const int ByLevel = 1, Gear = 1;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var record = hero.State<Record>();
        login.rewardedAttainmentEntryNo = record.Attained;
        var tasks = record.TasksOn(Today);
        login.todayTasks = tasks
            .Done.Select(task => new PDHeroTodayTask { taskId = task.Key, progressCount = ProgressOf(hero, task.Key) })
            .ToArray();
        (login.achievementDailyPoint, login.receivedAchievementRewardNo) = (tasks.Points, tasks.RewardNo);
    }

    public override void Did(Hero hero, Deed deed, int count)
    {
        // A deed without a row among today's tasks ends here, with no count, no points and no
        // message.
        if (Data.One(Data.Rows.todayTasks, row => row.taskId, DeedTable.Of(deed).TodayTask) is not { } task)
            return;
        var tasks = hero.State<Record>().TasksOn(Today);
        tasks.Done[task.taskId] = tasks.Done.GetValueOrDefault(task.taskId) + count;
        // Points grow by the whole count: a task worth 5 points done with a count of 2 adds 10.
        tasks.Points += task.achievementPoint * count;
        TellProgress(hero, deed);
    }

    /// <summary>Accepted daily quests count too: the hero's client knows about them and subtracts them.</summary>
    int ProgressOf(Hero hero, int taskId) =>
        hero.State<Record>().TasksOn(Today).Done.GetValueOrDefault(taskId)
        + (taskId == DeedTable.Of(Deed.DailyQuest).TodayTask ? The<DailyQuests>().UnderwayOf(hero) : 0);

    public void TellProgress(Hero hero, Deed deed)
    {
        var (tasks, task) = (hero.State<Record>().TasksOn(Today), DeedTable.Of(deed).TodayTask);
        // Login lists only the tasks that have an entry in Done. A quest that is merely accepted
        // shows progress without having been done, so its task needs an entry even at zero.
        tasks.Done.TryAdd(task, 0);
        Tell(
            hero,
            new SEBTodayTaskUpdatedEventBody
            {
                date = Today,
                taskId = task,
                progressCount = ProgressOf(hero, task),
                achievementDailyPoint = tasks.Points,
            }
        );
    }

    /// <summary>Gives the points for a task that somebody else did for the hero. It doesn't count as the hero's own progress.</summary>
    public void Credit(Hero hero, int taskId, int count) =>
        hero.State<Record>().TasksOn(Today).Points +=
            count * (Data.One(Data.Rows.todayTasks, row => row.taskId, taskId)?.achievementPoint ?? 0);

    /// <summary>
    /// This can exceed what the counts in Done are worth, because Credit adds points without a
    /// count.
    /// </summary>
    public int PointsTodayOf(Hero hero) => hero.State<Record>().TasksOn(Today).Points;

    /// <summary>Attainments are claimed in order.</summary>
    AttainmentRewardReceiveResponseBody AttainmentRewardReceive(Hero hero, AttainmentRewardReceiveCommandBody command)
    {
        var record = hero.State<Record>();
        var entry = Data.One(Data.Rows.attainmentEntries, row => row.entryNo, command.entryNo);
        // With Attained at 4 only entry 5 passes, so an unknown number, a repeated claim and a
        // skipped entry all fail with 101.
        Require(entry != null && entry.entryNo == record.Attained + 1, 101);
        Require(
            entry.type == ByLevel
                ? hero.Sheet.Level >= entry.requiredHeroLevel
                : The<MainQuests>().HasReached(hero, entry.requiredMainQuestNo),
            102
        );
        record.Attained = entry.entryNo;

        var rewards = Data.Many(Data.Rows.attainmentEntryRewards, row => row.entryNo, entry.entryNo);
        var gears = rewards
            .Where(row => row.type == Gear)
            .Select(row => The<MainGears>().Give(hero, row.mainGearId, row.mainGearOwned, 103))
            .ToArray();
        var slots = The<Inventory>().Give(hero, rewards.Where(row => row.type != Gear).Select(row => row.itemRewardId), 103);
        // Gears and other items are given by different rules, so the slots that each of them
        // changed are joined here.
        return new()
        {
            addedMainGears = gears.Select(gear => gear.Gear).ToArray(),
            maxAcquisitionMainGearGrade = The<MainGears>().HighestGradeOf(hero),
            changedInventorySlots = [.. gears.Select(gear => gear.Slot), .. slots],
        };
    }

    AchievementRewardReceiveResponseBody AchievementRewardReceive(Hero hero, AchievementRewardReceiveCommandBody command)
    {
        var tasks = hero.State<Record>().TasksOn(Today);
        var reward = Data.One(Data.Rows.achievementRewards, row => row.rewardNo, command.rewardNo);
        // The date in the command guards midnight: a claim meant for yesterday isn't judged by
        // today's fresh record. With RewardNo at 2 and 60 points, only reward 3 passes, and only
        // if it requires at most 60. Claiming doesn't use up points.
        Require(
            command.date.Date == Today
                && reward != null
                && reward.rewardNo == tasks.RewardNo + 1
                && tasks.Points >= reward.requiredAchievementPoint,
            101
        );
        tasks.RewardNo = reward.rewardNo;
        return new()
        {
            changedInventorySlots = The<Inventory>()
                .Give(
                    hero,
                    Data.Many(Data.Rows.achievementRewardEntries, row => row.rewardNo, reward.rewardNo).Select(row => row.itemRewardId),
                    102
                ),
        };
    }

    sealed class Record
    {
        public int Attained;
        public Tasks Tasks = new();

        /// <summary>
        /// Counts, points and RewardNo are replaced together on a new day, even if the caller only
        /// wants to read. Ask again for each use instead of keeping the result, which is no longer
        /// the hero's record after midnight.
        /// </summary>
        public Tasks TasksOn(DateTime day) => Tasks.Day == day ? Tasks : Tasks = new() { Day = day };
    }

    sealed class Tasks
    {
        public DateTime Day;
        public Dictionary<int, int> Done = [];
        public int Points, RewardNo;
    }
}
