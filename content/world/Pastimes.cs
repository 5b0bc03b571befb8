using WebCommon;

namespace SampleWorld;

/// <summary>What there is to do on a quiet day: bounties and fishing.</summary>
sealed partial class WorldBuilder
{
    /// <summary>What a bounty or a daily quest of each grade is worth, in minutes of hunting.</summary>
    static readonly double[] s_gradeMinutes = [4, 5, 6, 8, 10];

    const int Angler = 15;

    [Feature]
    void Pastimes()
    {
        (int Monster, int Count)[] wanted = [(Ids.Monster.GreyBoar, 8), (Ids.Monster.MossHulk, 10), (Ids.Monster.RubyScarab, 10), (Ids.Monster.SandHulk, 12), (Ids.Monster.StairCrab, 12), (Ids.Monster.BarkHulk, 12), (Ids.Monster.IceHulk, 12)];
        _data.bountyHunterQuests += [.. wanted.Select((bounty, i) => Bounty(i + 1, Wildlife.Herds.First(herd => herd.MonsterId == bounty.Monster), bounty.Count))];
        _data.bountyHunterQuestRewards += [.. from grade in Enumerable.Range(1, 5) from level in Enumerable.Range(1, LastLevel) select new WPDBountyHunterQuestReward
        {
            questItemGrade = grade, level = level, expRewardId = Exp(Worth(level, s_gradeMinutes[grade - 1])),
        }];
        (_data.gameConfig.bountyHunterQuestRequiredHeroLevel, _data.gameConfig.bountyHunterQuestMaxCount) = (10, 5);

        // The bank below the herbs, where the brook is slow, and somebody who never leaves it.
        Person(Angler, "fisher", "figure-elder", new(-11.6f, -.2f, -29.3f, 180));
        _data.npcs[^1].interactionMaxRange = 2.5f;
        _data.fishingQuest = new()
        {
            npcId = Angler,
            requiredHeroLevel = 5,
            limitCount = 5,
            castingCount = 6,
            castingInterval = 8,
            partyRadius = 15,
            partyExpRewardFactor = .2f,
            partyRecommendPopUpDisplayDuration = 10,
            partyRecommendPopUpHideDuration = 60,
            guildExpRewardFactor = .2f,
        };
        OpenContent(2001, _data.gameConfig.bountyHunterQuestRequiredHeroLevel);
        OpenContent(2005, _data.fishingQuest.requiredHeroLevel);
        _data.fishingQuestSpots += [new() { spotId = 1, continentId = Ids.Continent.Brookhollow, xPosition = -13, yPosition = -.2f, zPosition = -33, radius = 9.5f }];
    }

    /// <summary>Each of them counts for today's points, and what was missed can be caught up the day after.</summary>
    [Feature]
    void DailyRound()
    {
        _data.todayTaskCategories += [.. Enumerable.Range(1, 3).Select(id => new WPDTodayTaskCategory { categoryId = id, nameKey = $"TASK_GROUP_{id}" })];
        DayTask(Deed.Fishing, "1", Ids.Item.Bait);
        DayTask(Deed.BountyHunter, "2", Ids.Item.BountyNotice);
        DayTask(Deed.DailyQuest, "DAILY", Ids.Item.GoldPouch);
        DayTask(Deed.WeeklyQuest, "WEEKLY", WeeklyQuestFacts.Ticket);
        (int Points, int Item, int Count)[] prizes = [(20, Ids.Item.GoldPouch, 2), (40, Ids.Item.HonourMedal, 2), (60, Ids.Item.SupplyBox, 2), (100, Ids.Item.DiaPouch, 2)];
        _data.achievementRewards += [.. prizes.Select((prize, i) => new WPDAchievementReward { rewardNo = i + 1, requiredAchievementPoint = prize.Points })];
        _data.achievementRewardEntries += [.. prizes.Select((prize, i) => new WPDAchievementRewardEntry { rewardNo = i + 1, rewardEntryNo = 1, itemRewardId = Reward(prize.Item, prize.Count) })];
    }

    /// <summary>Something that counts for today's points: the texts TASK_NAME_… and TASK_DESC_…, and what it is known to bring. What <see cref="DeedTable"/> knows to be caught up can be.</summary>
    /// <param name="caughtUpIn">the thing that makes up for a missed one instead of experience: one for gold, two for gems</param>
    void DayTask(Deed deed, string text, int item, int caughtUpIn = 0)
    {
        var numbers = DeedTable.Of(deed);
        _data.todayTasks += [new()
        {
            taskId = numbers.TodayTask, categoryId = 1, nameKey = $"TASK_NAME_{text}", descriptionKey = $"TASK_DESC_{text}", rewardTextKey = "TASK_REWARD", eventTimeTextKey = "TASK_ALL_DAY",
            lockTextKey = "TASK_LOCKED", rank = 2, achievementPoint = 10, sortNo = _data.todayTasks.Length + 1, isRecommend = _data.todayTasks.Length == 0,
        }];
        _data.todayTaskAvailableRewards += [new() { taskId = numbers.TodayTask, rewardNo = 1, itemId = item }];
        if (numbers.Retrieval == 0)
            return;
        _data.retrievals += [new()
        {
            retrievalId = numbers.Retrieval, nameKey = $"TASK_NAME_{text}", rewardDisplayType = caughtUpIn == 0 ? 1 : 2, goldRetrievalTextKey = "CATCHUP_GOLD", goldRetrievalRequiredGold = 300, diaRetrievalTextKey = "CATCHUP_DIA", diaRetrievalRequiredDia = 3,
        }];
        _data.retrievalRewards += [.. Enumerable.Range(1, LastLevel).Select(level => caughtUpIn == 0
            ? new WPDRetrievalReward { retrievalId = numbers.Retrieval, level = level, goldExpRewardId = Exp(Worth(level, 3)), diaExpRewardId = Exp(Worth(level, 6)) }
            : new WPDRetrievalReward { retrievalId = numbers.Retrieval, level = level, goldItemRewardId = Reward(caughtUpIn, 1), diaItemRewardId = Reward(caughtUpIn, 2) })];
    }

    WPDBountyHunterQuest Bounty(int id, Herd herd, int count) => new()
    {
        questId = id,
        titleKey = $"BOUNTY_NAME_{id}",
        contentKey = $"BOUNTY_TEXT_{id}",
        targetTitleKey = $"BOUNTY_NAME_{id}",
        targetContentKey = "BOUNTY_COUNT",
        descriptionKey = $"BOUNTY_TEXT_{id}",
        targetMonsterMinLevel = _data.monsters.First(monster => monster.monsterId == herd.MonsterId).level,
        targetCount = count,
        targetContinentId = herd.ContinentId,
        targetXPosition = herd.Center.X,
        targetYPosition = herd.Center.Y,
        targetZPosition = herd.Center.Z,
        targetRadius = herd.Radius,
        guideImageName = "frm_guide_npc01",
        guideTitleKey = $"BOUNTY_NAME_{id}",
        startGuideContentKey = $"BOUNTY_TEXT_{id}",
        completionGuideContentKey = "BOUNTY_THANKS",
    };
}
