using WebCommon;

namespace SampleWorld;

/// <summary>The tasks that give points for the day.</summary>
sealed partial class WorldBuilder
{
    /// <summary>Each of these gives points for the day, and a missed one can be made up for on the next day.</summary>
    [Feature]
    void DailyRound()
    {
        _data.todayTaskCategories +=
        [
            .. Enumerable.Range(1, 3).Select(id => new WPDTodayTaskCategory { categoryId = id, nameKey = $"TASK_GROUP_{id}" }),
        ];
        DayTask(Deed.Fishing, "1", OrdealQuestFacts.Lesson);
        DayTask(Deed.BountyHunter, "2", OrdealQuestFacts.Lesson);
        DayTask(Deed.DailyQuest, "DAILY", Ids.Item.GoldPouch);
        DayTask(Deed.WeeklyQuest, "WEEKLY", WeeklyQuestFacts.Ticket);
        // The presents are evenly spaced along a bar of 100 points.
        (int Points, int Item, int Count)[] prizes =
        [
            (25, Ids.Item.GoldPouch, 2),
            (50, Ids.Item.HonourMedal, 2),
            (75, Ids.Item.SupplyBox, 2),
            (100, Ids.Item.DiaPouch, 2),
        ];
        _data.achievementRewards +=
        [
            .. prizes.Select((prize, i) => new WPDAchievementReward { rewardNo = i + 1, requiredAchievementPoint = prize.Points }),
        ];
        _data.achievementRewardEntries +=
        [
            .. prizes.Select(
                (prize, i) =>
                    new WPDAchievementRewardEntry
                    {
                        rewardNo = i + 1,
                        rewardEntryNo = 1,
                        itemRewardId = Reward(prize.Item, prize.Count),
                    }
            ),
        ];
    }

    /// <summary>
    /// A task that gives points for the day, with the texts TASK_NAME_… and TASK_DESC_… and an item that it pays, or a lesson if it pays
    /// experience but no items. It can be made up for on the next day if <see cref="DeedTable"/> has a number for that.
    /// </summary>
    /// <param name="caughtUpIn">the item that makes up for a missed task, instead of experience: one for gold, two for gems</param>
    void DayTask(Deed deed, string text, int item, int caughtUpIn = 0)
    {
        var numbers = DeedTable.Of(deed);
        _data.todayTasks += [new()
        {
            taskId = numbers.TodayTask,
            categoryId = 1,
            nameKey = $"TASK_NAME_{text}",
            descriptionKey = $"TASK_DESC_{text}",
            rewardTextKey = "TASK_REWARD",
            eventTimeTextKey = "TASK_ALL_DAY",
            lockTextKey = "TASK_LOCKED",
            rank = 2,
            achievementPoint = 10,
            sortNo = _data.todayTasks.Length + 1,
            isRecommend = _data.todayTasks.Length == 0,
        }];
        _data.todayTaskAvailableRewards += [new() { taskId = numbers.TodayTask, rewardNo = 1, itemId = item }];
        if (numbers.Retrieval == 0)
            return;
        _data.retrievals += [new()
        {
            retrievalId = numbers.Retrieval,
            nameKey = $"TASK_NAME_{text}",
            rewardDisplayType = caughtUpIn == 0 ? 1 : 2,
            goldRetrievalTextKey = "CATCHUP_GOLD",
            goldRetrievalRequiredGold = 300,
            diaRetrievalTextKey = "CATCHUP_DIA",
            diaRetrievalRequiredDia = 3,
        }];
        _data.retrievalRewards += [.. Enumerable.Range(1, LastLevel).Select(level => caughtUpIn == 0
            ? new WPDRetrievalReward
            {
                retrievalId = numbers.Retrieval,
                level = level,
                goldExpRewardId = Exp(Worth(level, 3)),
                diaExpRewardId = Exp(Worth(level, 6)),
            }
            : new WPDRetrievalReward
            {
                retrievalId = numbers.Retrieval,
                level = level,
                goldItemRewardId = Reward(caughtUpIn, 1),
                diaItemRewardId = Reward(caughtUpIn, 2),
            }
    ),
];
    }

    [Feature]
    void OpenDaysInDungeons()
    {
        const int alone = 1, withOthers = 2;
        Visit(Deed.ExpDungeon, "TRAINING", alone, OrdealQuestFacts.Lesson);
        Visit(Deed.StoryDungeon, "TALE", alone, Ids.Item.GoldPouch);
        Visit(Deed.ProofOfValor, "VALOUR", alone, OrdealQuestFacts.Lesson);
        Visit(Deed.FieldOfHonor, "ARENA", alone, Ids.Item.HonourMedal);
        Visit(Deed.WisdomTemple, "TEMPLE", alone, Ids.Item.GoldPouch);
        Visit(Deed.OsirisRoom, "MARCH", alone, OsirisRoomFacts.Gold);
        Visit(Deed.SoulCoveter, "SOULS", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.FearAltar, "ALTAR", withOthers, OrdealQuestFacts.Lesson);
        Visit(Deed.AncientRelic, "RELIC", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.DragonNest, "NEST", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.RuinsReclaim, "RUINS", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.WarMemory, "WARNIGHT", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.TradeShip, "SHIP", withOthers, Ids.Item.GoldPouch);
        Visit(Deed.AnkouTomb, "TOMB", withOthers, Prizes.AnkouTomb.ItemId);
        Visit(Deed.InfiniteWar, "FRAY", withOthers, Ids.Item.SupplyBox);
    }

    /// <summary>Has the name of its dungeon. There are several tales for heroes of different levels, so they share a common name.</summary>
    void Visit(Deed deed, string dungeon, int category, int item)
    {
        DayTask(deed, dungeon, item);
        var task = _data.todayTasks[^1];
        (task.categoryId, task.nameKey, task.descriptionKey, task.isRecommend) = (
            category,
            dungeon + "_NAME",
            dungeon + "_DESC",
            deed is Deed.ExpDungeon or Deed.SoulCoveter
        );
        task.rewardTextKey = "TASK_LOOT";
        if (DeedTable.Of(deed).Retrieval > 0)
            _data.retrievals[^1].nameKey = task.nameKey;
    }
}
