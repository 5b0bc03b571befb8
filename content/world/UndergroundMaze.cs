/*
 * Builds the maze's tables from two arrays in Dungeons: MazeFloors gives each floor's level and
 * monsters, Rooms the places along the Z axis. The feature writes the maze itself, then goes
 * through the floors to add entrance, guide and monsters, and then links neighbouring floors by
 * pairs of portals. A floor added to MazeFloors gets its rows, guide and portals without other
 * changes here, but needs its own name text.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The underground maze: three floors, joined by portals at their ends, with a guide on each.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenUndergroundMaze()
    {
        const int maze = 1007;
        // This is the height of the ground, not a storey. The storey is the number called no
        // below, which is what the rows' floor field gets.
        const float floor = .5f;
        _data.undergroundMaze = new()
        {
            nameKey = "MAZE_NAME",
            descriptionKey = "MAZE_DESC",
            targetTitleKey = "MAZE_NAME",
            targetContentKey = "MAZE_TARGET",
            sceneName = "Dun10_Hunting",
            requiredConditionType = FromLevel,
            requiredHeroLevel = Dungeons.MazeFloors[0].Level,
            limitTime = 1800,
            startYPosition = floor,
            startZPosition = -70,
            startRadius = 1,
            locationId = DungeonAt(Dungeons.Maze),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        };
        // Floor numbers in the tables start at 1 while the array starts at 0, hence the i + 1.
        foreach (var (i, (level, monsters)) in Dungeons.MazeFloors.Index())
        {
            var no = i + 1;
            _data.undergroundMazeEntrances += [new() { floor = no, requiredHeroLevel = level }];
            _data.undergroundMazeFloors += [new() { floor = no, nameKey = $"MAZE_FLOOR_{no}" }];
            _data.undergroundMazeNpcs += [new()
            {
                // The ids come out as 901, 902 and 903, and the transmission entries below must
                // use the same sum to belong to this guide.
                npcId = Dungeons.MazeGuide + no,
                floor = no,
                nameKey = "MAZE_GUIDE",
                dialogueKey = "MAZE_GUIDE_TALK",
                xPosition = -6,
                yPosition = floor,
                zPosition = -70,
                yRotation = 90,
                interactionMaxRange = 4, templateName = "elder-scholar", scale = 1, height = 2, radius = .5f,
            }];
            // A guide offers the floors other than his own: the one on floor 2 gets rows for 1 and
            // 3. Three floors make six rows.
            _data.undergroundMazeNpcTransmissionEntries +=
            [
                .. Enumerable
                    .Range(1, Dungeons.MazeFloors.Length)
                    .Where(other => other != no)
                    .Select(other => new WPDUndergroundMazeNpcTransmissionEntry { npcId = Dungeons.MazeGuide + no, floor = other }),
            ];
            // Both tables below take the same room and height, so the map shows the monsters where
            // they are arranged. Room 0 here is Rooms[1] at -35, because the first room, at -72,
            // is where heroes start and the guide stands. A fourth monster on a floor would run
            // past the end of Rooms and throw.
            foreach (var (room, monster) in monsters.Index())
            {
                _data.undergroundMazeMonsterArranges +=
                [
                    new()
                    {
                        // The arrangement is named by the monster's own id, so a monster used on
                        // two floors, such as SnowBoar, shares one arrangement id.
                        floor = no,
                        arrangeNo = room + 1,
                        monsterArrangeId = monster,
                        monsterCount = 5,
                        yPosition = floor,
                        zPosition = Dungeons.Rooms[room + 1],
                        radius = 8,
                    },
                ];
                _data.undergroundMazeMapMonsters +=
                [
                    new()
                    {
                        floor = no,
                        monsterId = monster,
                        yPosition = floor,
                        zPosition = Dungeons.Rooms[room + 1],
                    },
                ];
            }
        }
        // The last room of each floor leads to the first of the next.
        for (var no = 1; no < Dungeons.MazeFloors.Length; no++)
            _data.undergroundMazePortals +=
            [
                Portal(10 * no, no, new(0, floor, 50), exit: new(0, floor, 44, 180), 10 * no + 1),
                Portal(10 * no + 1, no + 1, new(6, floor, -74), exit: new(1, floor, -70), 10 * no),
            ];
        // The first floor's level, 23, opens the content as well as the maze, so the two can't
        // drift apart.
        OpenContent(maze, Dungeons.MazeFloors[0].Level);

        // Ids are 10 times the lower floor, and that plus 1 for the upper end: 10 and 11 join
        // floors 1 and 2, 20 and 21 join 2 and 3. Each portal must name the other as linked. The
        // exit lies on the portal's own floor, about 6 away and so outside its radius of 1.5.
        static WPDUndergroundMazePortal Portal(int id, int no, Spot at, Spot exit, int linked) => new()
        {
            portalId = id,
            floor = no,
            nameKey = "MAZE_PORTAL",
            xPosition = at.X,
            yPosition = at.Y,
            zPosition = at.Z,
            radius = 1.5f,
            exitXPosition = exit.X,
            exitYPosition = exit.Y,
            exitZPosition = exit.Z,
            exitRadius = .5f,
            exitYRotation = exit.Yaw,
            linkedPortalId = linked,
        };
    }
}

static partial class Dungeons
{
    public const int Maze = 117;

    /// <summary>A guide's id is this plus the floor.</summary>
    public const int MazeGuide = 900;

    /// <summary>The centres of the four rooms in a row.</summary>
    public static readonly float[] Rooms = [-72, -35, 0, 42];

    /// <summary>The monsters in the second, the third and the last room of each floor.</summary>
    public static readonly (int Level, int[] Monsters)[] MazeFloors =
    [
        (23, [Ids.Monster.HornedGrub, Ids.Monster.BarkHulk, Ids.Monster.SnowBoar]),
        (25, [Ids.Monster.SnowBoar, Ids.Monster.FrostSlime, Ids.Monster.LampWisp]),
        (28, [Ids.Monster.FrostSlime, Ids.Monster.NightWolf, Ids.Monster.IceHulk]),
    ];
}
