/*
 * Sets up a dungeon in which monsters come in waves, at three difficulties. Dungeons.Marches is
 * the single source for the levels and monsters: OpenOsirisRoom makes the difficulty and wave rows
 * from it, and Dungeons.OsirisRoom makes the monsters of the same waves. Both number difficulties
 * and waves by position, starting at 1, and so they stay in step.
 */
using WebCommon;

namespace SampleWorld;

public static class OsirisRoomFacts
{
    /// <summary>Stands for gold among the rewards of this and other dungeons. Heroes can't own this item.</summary>
    public const int Gold = 3698;
}

/// <summary>Zivezo's room: a procession through the gorge in the evening, with full pockets.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenOsirisRoom()
    {
        // Along x the hero starts at 52, between the spawn point at 66 and the target at 44. The
        // spawn point and its rotation appear again as the Spot in Dungeons.OsirisRoom, so change
        // both together.
        _data.osirisRoom = new()
        {
            nameKey = "MARCH_NAME",
            descriptionKey = "MARCH_DESC",
            requiredStamina = 10,
            sceneName = "Dun07_OsirisRoom",
            startDelayTime = 4,
            limitTime = 240,
            exitDelayTime = 30,
            startXPosition = 52,
            startYPosition = 1.1f,
            startZPosition = -43,
            startYRotation = 95,
            waveInterval = 5,
            monsterSpawnInterval = 3,
            monsterSpawnXPosition = 66,
            monsterSpawnYPosition = 1.02f,
            monsterSpawnZPosition = -46,
            monsterSpawnYRotation = 270,
            targetXPosition = 44,
            targetYPosition = 1.8f,
            targetZPosition = -44,
            targetRadius = 2,
            locationId = DungeonAt(Dungeons.MarchOfGold),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        };
        Item(OsirisRoomFacts.Gold, 36, grade: 3, price: 0);
        // The page shows this one item, whatever the difficulty.
        _data.osirisRoomAvailableRewards += [new() { rewardNo = 1, itemId = OsirisRoomFacts.Gold }];
        // The order of the marches decides the difficulty: 1 opens at level 16, 2 at 21 and 3 at
        // 26.
        foreach (var (i, march) in Dungeons.Marches.Index())
        {
            _data.osirisRoomDifficulties +=
            [
                new()
                {
                    difficulty = i + 1,
                    requiredConditionType = FromLevel,
                    requiredHeroLevel = march.Level,
                },
            ];
            // Only the number of monsters in the march matters here, not which ones they are. Four
            // entries give waves 1 to 4, and a monster that is listed twice gets a wave each time.
            // Dungeons.OsirisRoom then puts five of the monster into each wave.
            _data.osirisRoomDifficultyWaves +=
            [
                .. march.Monsters.Select((_, wave) => new WPDOsirisRoomDifficultyWave { difficulty = i + 1, waveNo = wave + 1 }),
            ];
        }
    }
}

static partial class Dungeons
{
    /// <summary>
    /// DungeonAt gets the locationId of the room from this number.
    /// </summary>
    public const int MarchOfGold = 116;

    /// <summary>The monsters that march in each wave.</summary>
    public static readonly (int Level, int[] Monsters)[] Marches =
    [
        (16, [Ids.Monster.TideToad, Ids.Monster.QuayGull, Ids.Monster.StairCrab, Ids.Monster.TideToad]),
        (21, [Ids.Monster.LeafBoar, Ids.Monster.PondRoller, Ids.Monster.HornedGrub, Ids.Monster.LeafBoar]),
        (26, [Ids.Monster.SnowBoar, Ids.Monster.FrostSlime, Ids.Monster.LampWisp, Ids.Monster.SnowBoar]),
    ];

    /// <summary>They all start from the same place, so the spots only determine their number.</summary>
    static Wave[] OsirisRoom() =>
    [
        .. from march in Marches.Index()
           from wave in march.Item.Monsters.Index()
           select Wave("OsirisRoom", march.Index + 1, wave.Index + 1, wave.Item, [.. Enumerable.Repeat(new Spot(66, 1.02f, -46, 270), 5)]),
    ];
}
