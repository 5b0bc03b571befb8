/*
 * Describes a dungeon for a company of heroes: its monsters, gates, traps, three rooms, waves and
 * prizes. The main method fills the tables, taking positions and monster ids from Dungeons and
 * items from Prizes. Rooms are matched by number alone: the room at index i is step i + 1, opens
 * obstacle i + 1 and uses the waves of that step. Gates, Chambers, the waves and the prizes must
 * therefore keep the same order, and a change to one usually needs a change to the others.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The ancient relic: three rooms by day, with traps from the second on.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenAncientRelic()
    {
        // The level is used twice, for the company's dungeon and for opening the content, so that
        // both agree.
        const int relic = 1008, level = 26, type = 2;
        const float floor = .5f;
        Monster(Dungeons.WatchingIdol, "idol", level: 25, scale: 1, height: 2, radius: .8f, Slam, alert: 7);
        Monster(Dungeons.RootWorm, "worm", level: 26, scale: 1, height: 2, radius: .8f, Bite, alert: 7);
        // The only monster here with two skills. The guide about Quake near the end of the method
        // depends on it having that skill.
        Monster(
            Dungeons.OldestTree,
            "oldwood",
            level: 27,
            scale: .6f,
            height: 7,
            radius: 1.3f,
            [Slam, Quake],
            tough: Boss,
            alert: 30,
            slow: true
        );
        // The area is a square from -100 to 100 on both axes and has to hold the start at -72 as
        // well as the rooms, the last of which is centred at 41.
        _data.ancientRelic = ForCompany(level, new WPDAncientRelic
        {
            nameKey = "RELIC_NAME",
            descriptionKey = "RELIC_DESC",
            sceneName = "Dun11_Betrayal",
            requiredStamina = 10,
            limitTime = 600,
            waveIntervalTime = 3,
            startYPosition = floor,
            startZPosition = -72,
            startRadius = 1.5f,
            trapActivateStartStep = 2,
            trapPenaltyMoveSpeed = -5000,
            trapPenaltyDuration = 4,
            trapDamage = 400,
            locationId = DungeonAt(Dungeons.Relic),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        });
        // Ids follow the order of Gates, from 1, because each step's route names the obstacle to
        // remove by that number.
        _data.ancientRelicObstacles +=
        [
            .. Dungeons.Gates.Select(
                (z, i) =>
                    new WPDAncientRelicObstacle
                    {
                        obstacleId = i + 1,
                        yPosition = floor,
                        zPosition = z,
                        scale = 1,
                    }
            ),
        ];
        // Flattens the prizes of all rooms and lists each item once, in the order of its first
        // appearance. The gold pouch, for instance, is a prize in two rooms but gets a single row,
        // number 1.
        _data.ancientRelicAvailableRewards +=
        [
            .. Prizes
                .AncientRelic.SelectMany(prizes => prizes)
                .Select(prize => prize.ItemId)
                .Distinct()
                .Select((item, i) => new WPDAncientRelicAvailableReward { rewardNo = i + 1, itemId = item }),
        ];
        // Two traps lie around the second room's centre at 0 and two around the third's at 41; the
        // first room has none, in line with trapActivateStartStep. The delays of 3, 4, 5 and 6
        // seconds keep them from starting together.
        _data.ancientRelicTraps += [.. new[] { (-5, -4), (5, 4), (-5, 38), (5, 44) }.Select((at, i) => new WPDAncientRelicTrap
        {
            trapId = i + 1,
            xPosition = at.Item1,
            yPosition = floor,
            zPosition = at.Item2,
            width = 5,
            height = 5,
            startDelayTime = 3 + i,
            regenInterval = 5,
            duration = 2,
        })];
        foreach (var (i, room) in Dungeons.Chambers.Index())
        {
            _data.ancientRelicSteps += [new()
            {
                step = i + 1,
                type = type,
                targetTitleKey = "RELIC_NAME",
                targetContentKey = $"RELIC_STEP_{i + 1}",
                targetPoint = 100,
                guideImageName = "frm_guide_npc01",
                guideTitleKey = "RELIC_NAME",
                guideContentKey = $"RELIC_GUIDE_{i + 1}",
            }];
            // Two waves in the first two rooms and one in the last. The numbers must match the
            // waves that Dungeons.AncientRelic returns.
            _data.ancientRelicStepWaves +=
            [
                .. Enumerable.Range(1, i == 2 ? 1 : 2).Select(wave => new WPDAncientRelicStepWave
                {
                    step = i + 1,
                    waveNo = wave,
                    isGuideDisplay = wave == 2, // at the first one, people still talk about the room
                    guideImageName = "frm_guide_npc01",
                    guideTitleKey = "RELIC_NAME",
                    guideContentKey = wave == 2 ? $"RELIC_GUIDE_WAVE_{i + 1}" : "",
                }),
            ];
            // The target lies around the room's centre with a radius of 8, so for the first room,
            // at -35, it reaches from -43 to -27 along z.
            _data.ancientRelicStepRoutes +=
            [
                new()
                {
                    step = i + 1,
                    routeId = 1,
                    targetYPosition = floor,
                    targetZPosition = room,
                    targetRadius = 8,
                    removeObstacleId = i + 1,
                },
            ];
        }
        // Points at the oldest tree, the single monster in the only wave of the third room. If
        // that wave moves or gains monsters, these three numbers have to follow.
        _data.ancientRelicMonsterSkillCastingGuides += [new()
        {
            step = 3,
            waveNo = 1,
            arrangeNo = 1,
            monsterSkillId = Quake,
            guideImageName = "frm_guide_npc01",
            guideTitleKey = "RELIC_NAME",
            guideContentKey = "RELIC_GUIDE_QUAKE",
        }];
        OpenContent(relic, level);
    }
}

static partial class Dungeons
{
    public const int Relic = 124;

    /// <summary>
    /// These ids tie the Monster calls above to the waves below.
    /// </summary>
    public const int WatchingIdol = 631, RootWorm = 632, OldestTree = 633;

    /// <summary>The centres of the three rooms behind the gates.</summary>
    public static readonly float[] Chambers = [-35, 0, 41];

    /// <summary>
    /// The third argument is the step, and each ring is centred on the chamber with the index one
    /// lower. The second waves are copies with No set to 2, turned by 35 so that they don't repeat
    /// the first one's places. The tree stands at 45, slightly beyond its room's centre.
    /// </summary>
    static Wave[] AncientRelic() =>
    [
        Wave("AncientRelic", 1, 1, WatchingIdol, Ring(5, 7, z: Chambers[0])),
        Wave("AncientRelic", 1, 1, RootWorm, Ring(5, 8, z: Chambers[0], turn: 35)) with { No = 2 },
        Wave("AncientRelic", 1, 2, RootWorm, Ring(5, 7, z: Chambers[1])),
        Wave("AncientRelic", 1, 2, WatchingIdol, Ring(6, 8, z: Chambers[1], turn: 35)) with { No = 2 },
        Wave("AncientRelic", 1, 3, OldestTree, new Spot(0, .5f, 45, 180)),
    ];
}

public static partial class Prizes
{
    /// <summary>For each room.</summary>
    public static readonly (int ItemId, int Count)[][] AncientRelic =
    [
        [(Ids.Item.GoldPouch, 3)],
        [(Ids.Item.ExpPotion, 2), (Ids.Item.GoldPouch, 3)],
        [(Ids.Item.ExpPotion, 2), (Ids.Item.SupplyBox, 2), (Dungeons.Horn, 1)],
    ];
}
