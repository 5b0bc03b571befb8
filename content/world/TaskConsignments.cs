/*
 * Defines five jobs that helpers can do for the hero, paid with sealed letters.
 * OpenTaskConsignments first makes the letter and sells it, then adds a task row for the maze. The
 * table called hands holds one line per job, and three data tables are filled from it: the job
 * itself, the item shown as its reward, and the experience for each level. A new job therefore
 * needs a constant in TaskConsignmentFacts and a line in hands.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Helpers who take over some of the day's work for a sealed letter.</summary>
public static class TaskConsignmentFacts
{
    /// <summary>
    /// The five small numbers are the keys of the jobs in all three tables.
    /// </summary>
    public const int SealedLetter = 3621, Maze = 1, Fishing = 2, GuildHunt = 3, GuildMissions = 4, Bounties = 5;

    /// <summary>What the guild gets for missions done by helpers. It is less than for the hero's own five.</summary>
    public const int Contribution = 30, Fund = 300, BuildingPoints = 30;
}

sealed partial class WorldBuilder
{
    [Feature]
    void OpenTaskConsignments()
    {
        // The maze has no entry in DeedTable to take a task number from, so it is given here and
        // must not clash with the TodayTask of any deed.
        const int mazeTask = 8, minute = 60;
        _data.gameConfig.taskConsignmentRequiredVipLevel = 1;
        Item(TaskConsignmentFacts.SealedLetter, 36, grade: 3, price: 0);
        _data.diaShopProducts += [new()
        {
            productId = 460,
            categoryId = 2,
            itemId = TaskConsignmentFacts.SealedLetter,
            itemOwned = true,
            moneyType = 1,
            price = 8,
            buyLimitType = 1,
            categorySortNo = 20,
        }];

        // The maze gives no points, so it isn't on the daily list. This row only provides its name.
        _data.todayTasks += [new()
        {
            // The length is read before the row is added, so the maze comes after all tasks
            // present at that moment. Which ones those are depends on the order in which the
            // features run.
            taskId = mazeTask,
            nameKey = "MAZE_NAME",
            descriptionKey = "MAZE_DESC",
            rewardTextKey = "TASK_REWARD",
            eventTimeTextKey = "TASK_ALL_DAY",
            lockTextKey = "TASK_LOCKED",
            rank = 2,
            sortNo = _data.todayTasks.Length + 1,
        }];

        // Immediate completion gets cheaper by 5000 per interval.
        (int Id, int Task, string Text, int Letters, int Minutes, int Gold, int Interval, int Worth, int Item)[] hands =
        [
            (TaskConsignmentFacts.Maze, mazeTask, "MAZE_{0}", 2, 60, 10_000, 30, 15, Ids.Item.SupplyBox),
            (TaskConsignmentFacts.Fishing, DeedTable.Of(Deed.Fishing).TodayTask, "TASK_{0}_1", 1, 30, 5_000, 30, 6, Ids.Item.Bait),
            (
                TaskConsignmentFacts.Bounties,
                DeedTable.Of(Deed.BountyHunter).TodayTask,
                "TASK_{0}_2",
                1,
                40,
                7_500,
                30,
                8,
                Ids.Item.GoldPouch
            ),
            (
                TaskConsignmentFacts.GuildMissions,
                DeedTable.Of(Deed.GuildMission).TodayTask,
                "TASK_{0}_GUILD_1",
                1,
                40,
                7_500,
                30,
                8,
                Ids.Item.GoldPouch
            ),
            (
                TaskConsignmentFacts.GuildHunt,
                DeedTable.Of(Deed.GuildHunting).TodayTask,
                "TASK_{0}_GUILD_2",
                1,
                30,
                5_000,
                30,
                4,
                GuildQuestFacts.Trophy
            ),
        ];
        // The placeholder sits inside the key: "TASK_{0}_GUILD_1" becomes TASK_NAME_GUILD_1 and
        // TASK_DESC_GUILD_1, and "MAZE_{0}" becomes the keys of the maze row above. Times are
        // written in minutes and stored in seconds, so the maze's 60 becomes 3600 and each
        // interval of 30 becomes 1800. The id comes from the line, not from its position, so the
        // lines may stand in any order.
        _data.taskConsignments += [.. hands.Select(hand => new WPDTaskConsignment
        {
            consignmentId = hand.Id,
            nameKey = string.Format(hand.Text, "NAME"),
            descriptionKey = string.Format(hand.Text, "DESC"),
            requiredItemId = TaskConsignmentFacts.SealedLetter,
            requiredItemCount = hand.Letters,
            completionRequiredTime = hand.Minutes * minute,
            immediateCompletionRequiredGold = hand.Gold,
            immediateCompletionRequiredGoldReduceInterval = hand.Interval * minute,
            todayTaskId = hand.Task,
        })];
        // Only names the item, without a count; rewardNo can stay 1 because each job has a single
        // one.
        _data.taskConsignmentAvailableRewards +=
        [
            .. hands.Select(hand => new WPDTaskConsignmentAvailableReward
            {
                consignmentId = hand.Id,
                rewardNo = 1,
                itemId = hand.Item,
            }),
        ];
        // Every job gets a row for each level from 1 to LastLevel. At the same level the maze is
        // worth most with 15, and the guild hunt least with 4.
        _data.taskConsignmentExpRewards +=
        [
            .. from hand in hands
            from level in Enumerable.Range(1, LastLevel)
            select new WPDTaskConsignmentExpReward
        {
            consignmentId = hand.Id, level = level, expRewardId = Exp(Worth(level, hand.Worth)),
        }];
    }
}
