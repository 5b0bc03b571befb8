/*
 * Sets up the war memory: a dungeon of three waves in which heroes can take on a monster's body at
 * altars. OpenWarMemory makes the monsters first, then the dungeon's row, its rewards, the factors
 * that fit the monsters to a hero's level, and the rows of each wave. Dungeons.WarMemory lists
 * where the monsters of those waves stand. The two halves share the ids in WarMemoryFacts, the
 * wave numbers and the centre of the meadow, which is written out in both.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The memory of a war: the meadow below the mill, on a night long ago.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenWarMemory()
    {
        // The names all and leader are values for a wave's targetType, and level is the one the
        // monsters are made for, which the factors below also divide by.
        const int level = 21, all = 1, leader = 2, waves = 3, wholeDay = 24 * 3600;
        // The start, the altars and the rings of monsters are laid out around this point.
        // Dungeons.WarMemory repeats the numbers, so a move has to be made there too.
        const float x = -42, y = .77f, z = -4;
        Monster(WarMemoryFacts.Boar, "boar-ash", level, scale: 1, height: 1, radius: 1.2f, Bite, alert: 20);
        Monster(WarMemoryFacts.Hulk, "golem-wreck", level, scale: 1, height: 2, radius: 1, Slam, tough: Hulk, alert: 20, slow: true);
        Monster(WarMemoryFacts.Leader, "tusker", level, scale: 1.8f, height: 2, radius: 3, [Bite, Havoc], tough: 8, alert: 30);
        Lent(WarMemoryFacts.Moss, "golem", Ids.Monster.MossHulk);
        Lent(WarMemoryFacts.Sand, "golem-sand", Ids.Monster.SandHulk);
        Lent(WarMemoryFacts.Wreck, "golem-wreck", Ids.Monster.WreckHulk);
        _data.warMemory = ForCompany(level, new WPDWarMemory
        {
            nameKey = "WARNIGHT_NAME",
            descriptionKey = "WARNIGHT_DESC",
            sceneName = "Dun20_WarMemory",
            freeEnterCount = 1,
            enterRequiredItemId = Ids.Item.CampToken,
            limitTime = 480,
            transformationGuideImageName = "frm_guide_npc01",
            transformationGuideTitleKey = "WARNIGHT_NAME",
            transformationGuideContentKey = "WARNIGHT_GUIDE_SHAPE",
            monsterSummonGuideTitleKey = "WARNIGHT_NAME",
            monsterSummonGuideContentKey = "WARNIGHT_GUIDE_HELP",
            locationId = DungeonAt(Dungeons.WarNight),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        });
        _data.warMemoryStartPositions += [new() { positionId = 1, xPosition = x, yPosition = y, zPosition = z - 7, radius = 1.5f }];
        // One schedule from 0 to 86400 seconds keeps it open all day.
        _data.warMemorySchedules += [new() { scheduleId = 1, startTime = 0, endTime = wholeDay }];
        // The numbers 1 and 2 are used again as rewardNo in the ranking rewards below, and each
        // must stand for the same item in both tables.
        _data.warMemoryAvailableRewards +=
        [
            new() { rewardNo = 1, itemId = Ids.Item.HonourMedal },
            new() { rewardNo = 2, itemId = Ids.Item.SupplyBox },
        ];
        // The brackets must join without gap or overlap: first place gets 4 medals and 2 boxes,
        // places 2 and 3 get 3 and 2, places 4 to 100 get 2 and 1.
        foreach (var (high, low, medals, boxes) in new[] { (1, 1, 4, 2), (2, 3, 3, 2), (4, 100, 2, 1) })
            _data.warMemoryRankingRewards +=
            [
                new() { highRanking = high, lowRanking = low, rewardNo = 1, itemRewardId = Reward(Ids.Item.HonourMedal, medals) },
                new() { highRanking = high, lowRanking = low, rewardNo = 2, itemRewardId = Reward(Ids.Item.SupplyBox, boxes) },
            ];
        foreach (var heroLevel in Enumerable.Range(1, 100))
        {
            _data.warMemoryRewards += [new() { level = heroLevel, expRewardId = Exp(Worth(heroLevel, 18)) }];
            // The factors are ratios to the level the monsters were made for: at hero level 21
            // both are 1, below it the monsters' base values are scaled by the curve at the lower
            // level, above it by that at the higher.
            _data.warMemoryMonsterAttrFactors +=
            [
                new()
                {
                    level = heroLevel,
                    maxHpFactor = (float)(MonsterHp(heroLevel) / MonsterHp(level)),
                    offenseFactor = (float)(MonsterAttack(heroLevel) / MonsterAttack(level)),
                },
            ];
        }
        foreach (var wave in Enumerable.Range(1, waves))
        {
            // Clearing pays 20, 40 and 60 points. The first two waves have the target type for all
            // monsters, and only the last has the one for the leader; the leader's key is filled
            // in on each of them all the same.
            _data.warMemoryWaves += [new()
            {
                waveNo = wave,
                startDelayTime = 4,
                clearPoint = 20 * wave,
                targetType = wave == waves ? leader : all,
                targetArrangeKey = WarMemoryFacts.Leader,
                guideImageName = "frm_guide_npc01", guideTitleKey = "WARNIGHT_NAME", guideContentKey = $"WARNIGHT_GUIDE_{wave}",
            }];
            // Each wave gets its own three altars, with ids 1 to 3 starting again, so a row is
            // told apart by wave and id together. They stand at x -48, -42 and -36, between the
            // start and the centre. The f on the first number makes the array's tuples hold
            // floats.
            _data.warMemoryTransformationObjects +=
            [
                .. new[] { (-6f, WarMemoryFacts.Moss), (0, WarMemoryFacts.Sand), (6, WarMemoryFacts.Wreck) }.Select(
                    (thing, i) =>
                        new WPDWarMemoryTransformationObject
            {
                waveNo = wave,
                transformationObjectId = i + 1,
                xPosition = x + thing.Item1,
                yPosition = y,
                zPosition = z - 3,
                radius = .5f,
                objectTemplateName = "altar",
                objectInteractionDuration = 2,
                objectInteractionMaxRange = 3,
                objectScale = 1,
                objectHeight = 1,
                objectRadius = .6f,
                objectInteractionTextKey = "WARNIGHT_TOUCH",
                objectLifetime = 60, transformationMonsterId = thing.Item2, transformationLifetime = 20,
            })];
        }
    }

    /// <summary>A monster that heroes are turned into. Its body has to withstand more than the hero's own.</summary>
    void Lent(int id, string body, int like)
    {
        // Level 40 against the 21 of the wave monsters is what gives the borrowed body its staying
        // power.
        Monster(id, body, level: 40, scale: 1, height: 2, radius: 1, Slam, tough: Hulk);
        // Monster has just added the last row of both tables, so this must follow it directly, or
        // another monster would be renamed. The name is that of the monster given in like, so no
        // new text is needed.
        _data.monsters[^1].nameKey = _data.monsterCharacters[^1].nameKey = $"MONSTER_NAME_{like}";
    }
}

static partial class Dungeons
{
    public const int WarNight = 133;

    /// <summary>
    /// The third number is the wave and has to run from 1 to the count in OpenWarMemory. Wave 2 has
    /// two entries, hulks and boars around the same centre; the turn of 45 sets the hulks off from
    /// the boars. The leader stands alone, 8 from the centre.
    /// </summary>
    static Wave[] WarMemory() =>
    [
        Wave("WarMemory", 1, 1, WarMemoryFacts.Boar, Ring(6, 8, x: -42, z: -4, y: .77f)),
        Wave("WarMemory", 1, 2, WarMemoryFacts.Hulk, Ring(4, 8, x: -42, z: -4, y: .77f, turn: 45)),
        Wave("WarMemory", 1, 2, WarMemoryFacts.Boar, Ring(4, 8, x: -42, z: -4, y: .77f)),
        Wave("WarMemory", 1, 3, WarMemoryFacts.Leader, new Spot(-42, .77f, 4, 180)),
    ];
}

/// <summary>The monsters that burnt the mill.</summary>
public static class WarMemoryFacts { public const int Boar = 641, Hulk = 642, Leader = 643, Moss = 644, Sand = 645, Wreck = 646; }
