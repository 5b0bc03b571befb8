/*
 * Builds a tower in which each floor is a single fight, with Dungeons.Floors as the source for
 * both halves. OpenArtifactRoom writes the tower itself and one floor record for each row, while
 * ArtifactRoom() makes the matching spawn wave. Both number the floors by position in the table,
 * starting at 1, so a row put in the middle renumbers all the floors after it.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The tower of artifacts: ten floors, each a little harder than the one below.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenArtifactRoom()
    {
        // fromLevel opens the tower, its first floor and the content entry alike.
        const int artifactTower = 1006, fromLevel = 20;
        _data.artifactRoom = new()
        {
            nameKey = "TOWER_NAME",
            descriptionKey = "TOWER_DESC",
            targetTitleKey = "TOWER_NAME",
            targetContentKey = "TOWER_TARGET",
            sceneName = "Dun09_Tower",
            requiredConditionType = FromLevel,
            requiredHeroLevel = fromLevel,
            limitTime = 180,
            continuationChallengeWaitingTime = 10,
            startDelayTime = 4,
            exitDelayTime = 15,
            startYPosition = .5f,
            startZPosition = -8,
            locationId = DungeonAt(Dungeons.Tower),
            x = -50,
            z = -50,
            xSize = 100,
            zSize = 100,
        };
        // Only the position of a row counts here. Floor 1 asks for level 20 and floor 10 for level
        // 29. The pebbles rise every second floor because i / 2 drops the fraction: 2 on floors 1
        // and 2, 3 on floors 3 and 4, and 6 on floors 9 and 10.
        _data.artifactRoomFloors += [.. Dungeons.Floors.Select((_, i) => new WPDArtifactRoomFloor
        {
            floor = i + 1,
            nameKey = $"TOWER_FLOOR_{i + 1}",
            requiredHeroLevel = fromLevel + i,
            recommendBattlePower = Power(fromLevel + i),
            sweepDuration = 60,
            sweepDia = 2,
            itemRewardId = Reward(Ids.Item.SpiritPebble, 2 + i / 2),
        })];
        OpenContent(artifactTower, fromLevel);
    }
}

static partial class Dungeons
{
    public const int Tower = 115;

    /// <summary>
    /// The monsters on each floor, with their number and grade. Two of them announce a blow with a ring that the hero has to leave.
    /// </summary>
    public static readonly (int Monster, int Count, int Grade)[] Floors =
    [
        (Ids.Monster.LeafBoar, 5, 1),
        (Ids.Monster.PondRoller, 6, 1),
        (Ids.Monster.HornedGrub, 6, 1),
        (Ids.Monster.BarkHulk, 3, 1),
        (Ids.Monster.WoodTyrant, 1, 3),
        (Ids.Monster.SnowBoar, 6, 1),
        (Ids.Monster.FrostSlime, 6, 1),
        (Ids.Monster.NightWolf, 7, 1),
        (Ids.Monster.IceHulk, 4, 1),
        (Ids.Monster.OldTyrant, 1, 2),
    ];

    /// <summary>
    /// The floor number goes where other dungeons put their difficulty or dungeon id, and the wave
    /// is 1 throughout. Floors 5 and 10 have a lone monster and pass 8 to Ring instead of 12.
    /// </summary>
    static Wave[] ArtifactRoom() =>
        [.. Floors.Select((floor, i) => Wave("ArtifactRoom", i + 1, 1, floor.Monster, Ring(floor.Count, floor.Count == 1 ? 8 : 12)))];
}
