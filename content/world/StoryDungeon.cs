using WebCommon;

namespace SampleWorld;

/// <summary>The drowned halls: four rooms in a row. Each difficulty is for a later part of the way.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenStoryDungeon()
    {
        const int story = 1, oldTales = 1001, fromLevel = 7;
        const float floor = .5f;
        _data.storyDungeons += [new()
        {
            dungeonNo = story, nameKey = "HALLS_NAME", subNameKey = "HALLS_SUBNAME", enterCount = 1, requiredConditionType = FromLevel, requiredHeroMinLevel = fromLevel, requiredHeroMaxLevel = 99,
            requiredStamina = 10, limitTime = 600, sceneName = "Dun02_Story1", startYPosition = floor, startZPosition = -72, startRadius = .5f, startDelayTime = 5, exitDelayTime = 30,
            clearYPosition = floor, clearZPosition = 36, clearYRotation = 180, safeRevivalWaitingTime = 5, guideDisplayInterval = 4, comboDuration = 3, locationId = DelveAt(Delves.DrownedHalls),
            x = -100, z = -100, xSize = 200, zSize = 200,
        }];
        _data.storyDungeonObstacles += [.. Delves.Gates.Select((z, i) => new WPDStoryDungeonObstacle { dungeonNo = story, obstacleId = i + 1, yPosition = floor, zPosition = z, scale = 1 })];
        foreach (var (i, level) in new[] { fromLevel, 18, 27 }.Index())
            OpenTale(i + 1, Power(level));
        OpenContent(oldTales, fromLevel);
        Monster(Delves.OldGuard, "golem", level: 14, scale: 1.2f, height: 2, radius: 1, [Slam, Quake], tough: Hulk, slow: true);
        _data.monsters[^1].stealRadius = 4;
        Monster(Delves.Mistress, "hermit", level: fromLevel, scale: .9f, height: 2, radius: 1, [Slam, Quake], tough: Boss, alert: 30, slow: true);

        void OpenTale(int difficulty, long power)
        {
            _data.storyDungeonDifficulties += [new() { dungeonNo = story, difficulty = difficulty, nameKey = $"HALLS_LEVEL_{difficulty}", descriptionKey = "HALLS_DESC", recommendBattlePower = power }];
            _data.storyDungeonAvailableRewards += [.. StoryPrize.All.Where(prize => prize.Difficulty == difficulty).Select((prize, i) => new WPDStoryDungeonAvailableReward { dungeonNo = story, difficulty = difficulty, rewardNo = i + 1, itemId = prize.ItemId })];
            const int walk = 1, fight = 2, boss = 3, ride = 4;
            // Harder tales lend the hero a monster for the third room.
            var steps = new List<(int Type, float Z, float Radius, int Gate, string Text, bool GetsOff)> { (walk, -60, 3, 0, "1", false), (fight, -35, 8, 1, "2", false), (fight, 0, 8, 2, "3", true), (boss, 40, 8, 3, "4", false) };
            if (difficulty > 1)
                steps.Insert(2, (ride, Delves.RideAt, 6, 0, "RIDE", false));
            foreach (var (i, (type, z, radius, gate, text, getsOff)) in steps.Index())
            {
                _data.storyDungeonSteps += [new()
                {
                    dungeonNo = story, difficulty = difficulty, step = i + 1, type = type, targetTitleKey = "HALLS_NAME", targetContentKey = $"HALLS_STEP_{text}",
                    targetYPosition = floor, targetZPosition = z, targetRadius = radius, removeObstacleId = gate, isCompletionRemoveTaming = getsOff,
                }];
                _data.storyDungeonGuides += [new() { dungeonNo = story, difficulty = difficulty, step = i + 1, no = 1, imageName = "guide_npc01", titleKey = "HALLS_NAME", contentKey = $"HALLS_GUIDE_{text}" }];
            }
            _data.storyDungeonTraps += [.. new[] { (0, -46), (-4, -12), (4, 8), (0, 26) }.Select((at, i) => new WPDStoryDungeonTrap
            {
                dungeonNo = story, difficulty = difficulty, trapId = i + 1, templateName = "Fire_Trap", templateScale = 2, xPosition = at.Item1, yPosition = floor, zPosition = at.Item2, width = 5, height = 5,
                startDelay = 2 + i, castingStartDelay = 1.5f, castingDuration = 2, hitCount = 2, castingTerm = 4, damage = .04f,
            })];
        }
    }
}

/// <summary>What a tale brings; the box only the first time.</summary>
public sealed record StoryPrize(int Difficulty, int ItemId, int Count, bool IsOnce = false)
{
    public static readonly StoryPrize[] All =
    [
        new(1, Ids.Item.SmallExpPotion, 3), new(1, Ids.Item.GoldPouch, 2), new(1, Ids.Item.WeaponBox, 1, IsOnce: true),
        new(2, Ids.Item.ExpPotion, 2), new(2, Ids.Item.GoldPouch, 5), new(2, Ids.Item.WeaponBox, 1, IsOnce: true),
        new(3, Ids.Item.ExpPotion, 3), new(3, Ids.Item.GoldPouch, 8), new(3, Ids.Item.WeaponBox, 1, IsOnce: true),
    ];
}

static partial class Delves
{
    public const int DrownedHalls = 111;

    /// <summary>Where the four rooms can be closed.</summary>
    public static readonly float[] Gates = [-53, -18, 19];

    /// <summary>A guard of the halls who is too tired to mind a rider, and where it sits.</summary>
    public const int OldGuard = 661;

    /// <summary>Who waits behind the last gate for those who come for the first time.</summary>
    public const int Mistress = 662;

    public const float RideAt = -28;

    /// <summary>Of each difficulty: who waits in the second, the third and the last room.</summary>
    static readonly int[][] s_halls =
    [
        [Ids.Monster.Scarab, Ids.Monster.Vulture, Mistress],
        [Ids.Monster.LeafBoar, Ids.Monster.PondRoller, Ids.Monster.WoodTyrant],
        [Ids.Monster.FrostSlime, Ids.Monster.NightWolf, Ids.Monster.OldTyrant],
    ];

    static Wave[] StoryDungeon() =>
    [
        .. from hall in s_halls.Index()
           from wave in new[]
           {
               Wave("StoryDungeon", hall.Index + 1, 2, hall.Item[0], Ring(5, 6, z: -35)),
               Wave("StoryDungeon", hall.Index + 1, hall.Index > 0 ? 4 : 3, hall.Item[1], Ring(6, 6, z: 0)),
               Wave("StoryDungeon", hall.Index + 1, hall.Index > 0 ? 5 : 4, hall.Item[2], new Spot(0, .5f, 44, 180)),
           }
           select wave,
        Wave("StoryDungeon", 2, 3, OldGuard, new Spot(0, .5f, RideAt, 180)),
        Wave("StoryDungeon", 3, 3, OldGuard, new Spot(0, .5f, RideAt, 180)),
    ];
}
