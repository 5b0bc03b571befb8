/*
 * Sets up the daily quests and the menu links to the daily and weekly ones. DailyQuests writes the
 * general rules, the rewards by level, the five grades and then fourteen missions through Daily,
 * which asks GoalOf where each target is. OpenErrands adds the menu content and two submenu
 * entries. It reads the required level from _data.dailyQuest, so DailyQuests has to run before it.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The three daily quests.</summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// Daily writes one of these as the mission's type, depending on whether it was given a
    /// monster.
    /// </summary>
    const int DailyHunt = 1, DailyTouch = 2;

    [Feature]
    void DailyQuests()
    {
        // The required level equals the lowest mission level below, and at level 12 every grade
        // already has at least one mission.
        _data.dailyQuest = new()
        {
            titleKey = "DAILY_TITLE",
            playCount = 5,
            requiredHeroLevel = 12,
            freeRefreshCount = 2,
            refreshRequiredGold = 400,
            slotCount = 3,
        };
        // There is one experience reward for each hero level and none for each quest grade; the
        // third entry of s_gradeMinutes sets the amount for all of them.
        _data.dailyQuestRewards +=
        [
            .. Enumerable
                .Range(1, LastLevel)
                .Select(level => new WPDDailyQuestReward { level = level, expRewardId = Exp(Worth(level, s_gradeMinutes[2])) }),
        ];

        // What each grade gives besides experience: gold and a useful item.
        (int Item, int Count)[] thanks =
        [
            (Ids.Item.Potion, 2),
            (Ids.Item.SkillPage, 3),
            (Ids.Item.FeatherDust, 6),
            (WeeklyQuestFacts.Ticket, 1),
            (Ids.Item.DiaPouch, 1),
        ];
        // The order of the gifts decides the grade, and most figures are multiples of it: grade 1
        // has 600 gold, time 20 and 2 VIP points, grade 5 has 3000, 100 and 10. The gold pouches
        // stand both as the item reward and as the first available reward, while the gift appears
        // only as the second.
        _data.dailyQuestGrades += [.. thanks.Select((gift, i) => new WPDDailyQuestGrade
        {
            grade = i + 1,
            colorCode = s_gradeColors[i],
            immediateCompletionRequiredGold = 600 * (i + 1),
            autoCompletionRequiredTime = 20 * (i + 1),
            rewardVipPoint = 2 * (i + 1),
            itemRewardId = Reward(Ids.Item.GoldPouch, i + 1),
            availableItemRewardId1 = Reward(Ids.Item.GoldPouch, i + 1),
            availableItemRewardId2 = Reward(gift.Item, gift.Count),
        })];

        // Each call names either a monster or a thing, never both. The id also selects the texts,
        // so a new mission needs its own DAILY_NAME and DAILY_TEXT.
        Daily(1, grade: 1, level: 12, monster: Ids.Monster.MossHulk, count: 10);
        Daily(2, grade: 1, level: 12, thing: Ids.Object.Herb, count: 5);
        Daily(3, grade: 2, level: 12, monster: Ids.Monster.Vulture, count: 12);
        Daily(4, grade: 2, level: 12, thing: Ids.Object.Crate, count: 3);
        Daily(5, grade: 3, level: 12, monster: Ids.Monster.SandHulk, count: 8);
        Daily(6, grade: 3, level: 12, monster: Ids.Monster.TideToad, count: 12);
        Daily(7, grade: 4, level: 12, monster: Ids.Monster.StairCrab, count: 12);
        Daily(8, grade: 4, level: 17, monster: Ids.Monster.LeafBoar, count: 12);
        Daily(9, grade: 4, level: 23, monster: Ids.Monster.SnowBoar, count: 12);
        Daily(10, grade: 5, level: 12, monster: Ids.Monster.Gull, count: 12);
        Daily(11, grade: 5, level: 17, monster: Ids.Monster.PondRoller, count: 12);
        Daily(12, grade: 5, level: 23, monster: Ids.Monster.FrostSlime, count: 12);

        // With these, there are as many legendary quests as slots from the start: one can always come up, whatever the hero has accepted.
        Daily(13, grade: 5, level: 12, monster: Ids.Monster.RubyScarab, count: 15);
        // Together with mission 10 this makes three grade 5 missions at level 12, equal to
        // slotCount. Raising slotCount, or the level of one of the three, breaks that balance.
        Daily(14, grade: 5, level: 12, monster: Ids.Monster.EmberSlime, count: 15);
    }

    /// <summary>What opens with a level, and links from the quest list to the daily and the weekly quests.</summary>
    [Feature]
    void OpenErrands()
    {
        // The content numbers are used twice, in Content and as contentId of the submenus, and
        // that is what ties a link to the level at which it opens.
        const int daily = 2011, weekly = 2012, quests = 8;
        Content(4, "today", (daily, _data.dailyQuest.requiredHeroLevel, 0), (weekly, WeeklyQuestFacts.Level, 0));
        _data.subMenus +=
        [
            new()
            {
                menuId = quests,
                subMenuId = 803,
                nameKey = "SMENU_NAME_2401",
                template1 = "GUI/PopupDailyQuest/DailyQuest",
                template2 = "",
                template3 = "",
                layout = 1,
                sortNo = 3,
                contentId = daily,
            },
            new()
            {
                menuId = quests,
                subMenuId = 804,
                nameKey = "SMENU_NAME_2501",
                template1 = "GUI/PopupWeeklyQuest/WeeklyQuest",
                template2 = "",
                template3 = "",
                layout = 1,
                sortNo = 4,
                contentId = weekly,
            },
        ];
    }

    void Daily(int id, int grade, int level, int count, int monster = 0, int thing = 0)
    {
        // Place and radius come from the monster or thing itself, so no mission repeats
        // coordinates that could drift from the world.
        var (continent, target, radius) = GoalOf(0, monster, thing);
        _data.dailyQuestMissions += [new()
        {
            // A monster id above 0 decides both the goal text and the type, so the two can't
            // disagree; without one the mission is about touching a thing.
            missionId = id,
            titleKey = $"DAILY_NAME_{id}",
            targetTitleKey = $"DAILY_TEXT_{id}",
            targetContentKey = monster > 0 ? "ERRAND_HUNT" : "ERRAND_GATHER",
            targetDescriptionKey = $"DAILY_TEXT_{id}",
            requiredHeroLevel = level, grade = grade, type = monster > 0 ? DailyHunt : DailyTouch, targetContinentId = continent,
            targetXPosotion = target.X,
            targetYPosition = target.Y,
            targetZPosition = target.Z,
            targetRadius = radius,
            targetMonsterId = monster,
            targetContinentObjectId = thing,
            targetCount = count,
        }];
    }
}
