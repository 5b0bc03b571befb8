/*
 * Sets up the arena, where heroes duel for a place in the ranking. OpenFieldOfHonor writes the
 * dungeon row, the honour points for winner and loser, and the prizes for each band of ranks, and
 * then opens the menu entry at the same level that the arena asks for. It adds no monsters, so
 * Dungeons has only a location id for it.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The arena: duels on the round floor, for a place in the ranking.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenFieldOfHonor()
    {
        const int fromLevel = 13, arena = 1003, forWinner = 1, forLoser = 2;
        const float floor = .5f;
        _data.fieldOfHonor = new()
        {
            nameKey = "ARENA_NAME",
            descriptionKey = "ARENA_DESC",
            targetTitleKey = "ARENA_NAME",
            targetContentKey = "ARENA_TARGET",
            sceneName = "Dun08_PVP",
            requiredConditionType = FromLevel,
            requiredHeroLevel = fromLevel,
            startDelayTime = 5,
            limitTime = 180,
            exitDelayTime = 30,
            startYPosition = floor,
            startZPosition = -9,
            targetYPosition = floor,
            targetZPosition = 9,
            targetYRotation = 180,
            winnerHonorPointRewardId = forWinner,
            loserHonorPointRewardId = forLoser,
            locationId = DungeonAt(Dungeons.Arena),
            x = -50,
            z = -50,
            xSize = 100,
            zSize = 100,
        };
        // The arena row above names these two by id. The ids are fixed numbers, so no other row of
        // this table may use 1 or 2.
        _data.honorPointRewards +=
        [
            new() { honorPointRewardId = forWinner, value = 20 },
            new() { honorPointRewardId = forLoser, value = 5 },
        ];
        // The bands must follow on each other without gap or overlap: 1, 2 to 3, 4 to 10, 11 to
        // 20, and 21 to 10000. high is the better rank and so the smaller number.
        foreach (
            var (high, low, medals, pouches) in new[] { (1, 1, 10, 10), (2, 3, 8, 7), (4, 10, 5, 5), (11, 20, 3, 3), (21, 10000, 2, 0) }
        )
        {
            _data.fieldOfHonorRankingRewards +=
            [
                new()
                {
                    highRanking = high,
                    lowRanking = low,
                    rewardNo = 1,
                    itemRewardId = Reward(Ids.Item.HonourMedal, medals),
                },
            ];
            // The last band has no pouches and gets no second row, so no prize of zero is made. In
            // all this gives nine rows: five with medals and four with pouches.
            if (pouches > 0)
                _data.fieldOfHonorRankingRewards +=
                [
                    new()
                    {
                        highRanking = high,
                        lowRanking = low,
                        rewardNo = 2,
                        itemRewardId = Reward(Ids.Item.GoldPouch, pouches),
                    },
                ];
        }
        OpenContent(arena, fromLevel);
    }
}

static partial class Dungeons
{
    public const int Arena = 132;
}
