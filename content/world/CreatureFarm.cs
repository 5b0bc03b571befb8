/*
 * Fills the data for the creature farm quest: the quest itself, an experience reward for each
 * level up to LastLevel, two item rewards, a fixture and four missions in Brookhollow.
 * CreatureFarm does it in one pass, and its local function Mission turns a short argument list
 * into a full mission row. The trough number ties the fixture to the mission that uses it.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>A day at the creature farm.</summary>
sealed partial class WorldBuilder
{
    void CreatureFarm()
    {
        const int walk = 1, touch = 2, fight = 3, trough = 31;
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
        // Each of the four missions gives another eighth of this.
        _data.creatureFarmQuestExpRewards +=
        [
            .. Enumerable
                .Range(1, LastLevel)
                .Select(level => new WPDCreatureFarmQuestExpReward { level = level, expRewardId = Exp(Worth(level, 4)) }),
        ];
        _data.creatureFarmQuestItemRewards +=
        [
            new() { rewardNo = 1, itemRewardId = Reward(CreatureFacts.HoneyCake, 3) },
            new() { rewardNo = 2, itemRewardId = Reward(CreatureFacts.SeedCake, 5) },
        ];

        Fixture(
            trough,
            Ids.Continent.Brookhollow,
            "barrel",
            seconds: 2.5f,
            again: 20,
            new(22, 1.14f, -2, 40),
            new(26, 1.07f, 0, 120),
            new(28, .9f, -4, 300),
            new(18, 1.2f, 4, 10)
        );
        Mission(1, walk, new(30, .9f, 14), 5);
        // The centre is the trough's second spot. With radius 6 the circle also takes in the first
        // and third, each about 4.5 away on the ground, but not the fourth at about 8.9, so three
        // troughs lie inside for a count of 3.
        Mission(2, touch, new(26, 1.07f, 0), 6, trough, 3);
        Mission(3, walk, new(40, .59f, -8), 5);
        Mission(4, fight, new(40, .59f, -8), 6);

        // Missions without a thing keep object id 0 and a count of 1.
        void Mission(int no, int type, Spot at, float radius, int thing = 0, int count = 1) => _data.creatureFarmQuestMissions += [new()
        {
            missionNo = no,
            targetType = type,
            targetTitleKey = $"CREATURES_STORY_{no}",
            targetContentKey = type == touch ? "ERRAND_GATHER" : $"CREATURES_GOAL_{no}",
            targetContinentId = Ids.Continent.Brookhollow,
            targetXPosition = at.X,
            targetYPosition = at.Y,
            targetZPosition = at.Z,
            targetRadius = radius,
            targetContinentObjectId = thing,
            targetCount = count,
        }];
    }
}
