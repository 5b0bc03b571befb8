/*
 * Sets up two daily jobs at Brookhollow: watching the fields and a day at the creature farm.
 * OpenFarmWork calls a method for each, which writes the quest, its missions and its rewards into
 * _data, and then opens the menu entries and adds the daily tasks. Both start at FarmLevel, and
 * the rewards have one row for each hero level. TreatOfFarmFacts picks the beast that comes to the
 * fields by the hero's level.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>What comes out of the wood to Brookhollow's fields, and is in no table.</summary>
public static class TreatOfFarmFacts
{
    public const int Trough = 31;

    /// <summary>It has eaten well: so many times the health of its kind. It strikes like others: who meets it is alone.</summary>
    public const float Strength = 2;

    /// <summary>
    /// Must stay sorted by level, since Of takes the last entry that fits.
    /// </summary>
    static readonly (int Level, int MonsterId)[] s_guests =
    [
        (1, Ids.Monster.GreyBoar), (12, Ids.Monster.Gull), (17, Ids.Monster.LeafBoar), (19, Ids.Monster.HornedGrub), (23, Ids.Monster.SnowBoar), (27, Ids.Monster.NightWolf),
    ];

    /// <summary>
    /// A hero of level 18 meets the LeafBoar, because 17 is the last level not above 18. From 27 on
    /// it is the NightWolf. Below 1 no entry fits and Last throws.
    /// </summary>
    public static int Of(int heroLevel) => s_guests.Last(guest => guest.Level <= heroLevel).MonsterId;
}

/// <summary>Work at home for heroes who have seen the world: watching the fields, and a day at the creature farm.</summary>
sealed partial class WorldBuilder
{
    const int FarmLevel = 24;

    [Feature]
    void OpenFarmWork()
    {
        const int watch = 2008, creatures = 2081;
        WatchTheFields();
        RunTheCreatureFarm();
        OpenContent(watch, FarmLevel);
        Content(4, "today", (creatures, FarmLevel, 0));
        DayTask(Deed.TreatOfFarm, "WATCH", Ids.Item.GoldPouch);
        DayTask(Deed.CreatureFarm, "CREATURES", CreatureFacts.HoneyCake);
        // Reaches the creature farm's task by its place at the end of the table, so it must follow
        // that DayTask call directly.
        _data.todayTasks[^1].achievementPoint = 30;
    }

    void WatchTheFields()
    {
        _data.treatOfFarmQuest = new()
        {
            requiredHeroLevel = FarmLevel,
            titleKey = "WATCH_TITLE",
            targetMovingTextKey = "WATCH_GO",
            targetKillTextKey = "WATCH_FIGHT",
            limitCount = 3,
            questNpcId = Ids.Npc.Tamsin,
            monsterKillLimitTime = 180,
            targetMovingDescriptionKey = "WATCH_STORY",
            targetKillDescriptionKey = "WATCH_STORY_BEAST",
            startDialogueKey = "WATCH_ASK",
            completionDialogueKey = "WATCH_THANKS",
            completionTextKey = "WATCH_DONE",
        };
        // Each field becomes one mission, numbered from 1. Its point serves both as the place to
        // go and as the place where the beast appears, so a field that is moved takes its beast
        // along.
        Spot[] fields = [new(-24, 1, -6), new(28, .9f, -4), new(26, .74f, 32), new(-26, .51f, 22)];
        _data.treatOfFarmQuestMissions += [.. fields.Select((field, i) => new WPDTreatOfFarmQuestMission
        {
            missionId = i + 1, targetPositionNameKey = $"WATCH_FIELD_{i + 1}", targetContinentId = Ids.Continent.Brookhollow, targetXPosition = field.X, targetYPosition = field.Y, targetZPosition = field.Z, targetRadius = 6,
            monsterSpawnXPosition = field.X, monsterSpawnYPosition = field.Y, monsterSpawnZPosition = field.Z, monsterYRotationType = FixedYaw,
        })];
        _data.treatOfFarmQuestRewards += [.. Enumerable.Range(1, LastLevel).Select(level => new WPDTreatOfFarmQuestReward
        {
            level = level, missionCompletionExpRewardId = Exp(Worth(level, 2)), missionCompletionItemRewardId = Reward(Ids.Item.GoldPouch, 1), questCompletionItemRewardId = Reward(Ids.Item.SupplyBox, 1),
        })];
    }

    void RunTheCreatureFarm()
    {
        const int walk = 1, touch = 2, fight = 3;
        _data.creatureFarmQuest = new()
        {
            nameKey = "CREATURES_TITLE",
            requiredHeroLevel = FarmLevel,
            startNpcId = Ids.Npc.Hob,
            completionNpcId = Ids.Npc.Hob,
            limitCount = 1,
            startDialogueKey = "CREATURES_ASK",
            completionDialogueKey = "CREATURES_THANKS",
        };
        // Each of the four missions teaches an eighth of it besides.
        _data.creatureFarmQuestExpRewards += [.. Enumerable.Range(1, LastLevel).Select(level => new WPDCreatureFarmQuestExpReward { level = level, expRewardId = Exp(Worth(level, 4)) })];
        _data.creatureFarmQuestItemRewards += [new() { rewardNo = 1, itemRewardId = Reward(CreatureFacts.HoneyCake, 3) }, new() { rewardNo = 2, itemRewardId = Reward(CreatureFacts.SeedCake, 5) }];

        // Three of the four troughs lie inside the ring of radius 6 that mission 2 draws around
        // (26, 0), and that mission asks for three. The first, for one, is about 4.5 away, and the
        // last, about 8.9 away, lies outside. Keep this in mind when moving them.
        Thing(TreatOfFarmFacts.Trough, Ids.Continent.Brookhollow, "barrel", seconds: 2.5f, again: 20, new(22, 1.14f, -2, 40), new(26, 1.07f, 0, 120), new(28, .9f, -4, 300), new(18, 1.2f, 4, 10));
        Mission(1, walk, new(30, .9f, 14), 5);
        Mission(2, touch, new(26, 1.07f, 0), 6, TreatOfFarmFacts.Trough, 3);
        // Ends at the very point where mission 4 begins its fight, so the two have to move
        // together.
        Mission(3, walk, new(40, .59f, -8), 5);
        Mission(4, fight, new(40, .59f, -8), 6);

        // Walks and fights leave thing at 0 and count at 1. A touch uses the common text
        // "ERRAND_GATHER", so there is a CREATURES_GOAL text for missions 1, 3 and 4 but none for
        // 2.
        void Mission(int no, int type, Spot at, float radius, int thing = 0, int count = 1) => _data.creatureFarmQuestMissions += [new()
        {
            missionNo = no, targetType = type, targetTitleKey = $"CREATURES_STORY_{no}", targetContentKey = type == touch ? "ERRAND_GATHER" : $"CREATURES_GOAL_{no}", targetContinentId = Ids.Continent.Brookhollow,
            targetXPosition = at.X, targetYPosition = at.Y, targetZPosition = at.Z, targetRadius = radius, targetContinentObjectId = thing, targetCount = count,
        }];
    }
}
