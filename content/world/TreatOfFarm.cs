using WebCommon;

namespace SampleWorld;

/// <summary>The beasts that come out of the forest to Brookhollow's fields: server data that is in no table.</summary>
public static class TreatOfFarmFacts
{
    /// <summary>
    /// They have eaten well, so they have this many times the health of their kind. They don't hit harder, because the hero is alone.
    /// </summary>
    public const float Strength = 2;

    static readonly (int Level, int MonsterId)[] s_guests =
    [
        (1, Ids.Monster.GreyBoar),
        (12, Ids.Monster.Gull),
        (17, Ids.Monster.LeafBoar),
        (19, Ids.Monster.HornedGrub),
        (23, Ids.Monster.SnowBoar),
        (27, Ids.Monster.NightWolf),
    ];

    public static int Of(int heroLevel) => s_guests.Last(guest => guest.Level <= heroLevel).MonsterId;
}

/// <summary>Work at home for experienced heroes: guarding the fields, and a day at the creature farm.</summary>
sealed partial class WorldBuilder
{
    const int FarmLevel = 24;

    [Feature]
    void OpenFarmWork()
    {
        const int watch = 2008, creatures = 2081;
        TreatOfFarm();
        CreatureFarm();
        OpenContent(watch, FarmLevel);
        Content(4, "today", (creatures, FarmLevel, 0));
        DayTask(Deed.TreatOfFarm, "WATCH", Ids.Item.GoldPouch);
        DayTask(Deed.CreatureFarm, "CREATURES", CreatureFacts.HoneyCake);
        _data.todayTasks[^1].achievementPoint = 30;
    }

    void TreatOfFarm()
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
        Spot[] fields = [new(-24, 1, -6), new(28, .9f, -4), new(26, .74f, 32), new(-26, .51f, 22)];
        _data.treatOfFarmQuestMissions += [.. fields.Select((field, i) => new WPDTreatOfFarmQuestMission
        {
            missionId = i + 1,
            targetPositionNameKey = $"WATCH_FIELD_{i + 1}",
            targetContinentId = Ids.Continent.Brookhollow,
            targetXPosition = field.X,
            targetYPosition = field.Y,
            targetZPosition = field.Z,
            targetRadius = 6,
            monsterSpawnXPosition = field.X,
            monsterSpawnYPosition = field.Y,
            monsterSpawnZPosition = field.Z,
            monsterYRotationType = FixedYaw,
        })];
        _data.treatOfFarmQuestRewards += [.. Enumerable.Range(1, LastLevel).Select(level => new WPDTreatOfFarmQuestReward
        {
            level = level,
            missionCompletionExpRewardId = Exp(Worth(level, 2)),
            missionCompletionItemRewardId = Reward(Ids.Item.GoldPouch, 1),
            questCompletionItemRewardId = Reward(Ids.Item.SupplyBox, 1),
        })];
    }
}
