/*
 * Builds the old tales from the table in StoryDungeonFacts.All. OpenStoryDungeon adds the guard
 * and the special bosses and calls OpenTale for each tale, which writes the dungeon, its gates
 * and, for each difficulty, the rewards, steps, guides and traps. Dungeons.StoryDungeon goes
 * through the same table to place the monsters. Steps and monsters are numbered separately, in
 * OpenTale and in Dungeons.Waves, and must agree for each difficulty. Difficulties count from 1
 * and are the position of a telling in its tale, plus one.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Old tales: four rooms in a row, at three increasing difficulties. Each tale is for a different range of levels.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenStoryDungeon()
    {
        const int oldTales = 1001;
        foreach (var tale in StoryDungeonFacts.All)
            OpenTale(tale);
        // The content opens at the level of the first tale in the table, which is 6. A tale for
        // lower levels therefore has to be put first.
        OpenContent(oldTales, StoryDungeonFacts.All[0].FromLevel);
        // The reward rows in OpenTale use this item's id for each prize that is given only once,
        // so it needs a row of its own although nobody can own it.
        Item(StoryDungeonFacts.FirstWinGift, 36, grade: 3, price: 0);
        Monster(Dungeons.OldGuard, "golem", level: 14, scale: 1.2f, height: 2, radius: 1, [Slam, Quake], tough: Hulk, slow: true);
        // This changes the monster that was added last, so it must directly follow the guard. With
        // another Monster call in between, the radius would go to the wrong one.
        _data.monsters[^1].stealRadius = 4;
        // Four of the six tellings have a boss made here. The second telling of tale 1 and the
        // first of tale 2 take Tyrant and WoodTyrant from the ordinary monsters instead.
        Monster(Dungeons.Mistress, "hermit", level: 6, scale: .46f, height: 7, radius: 1.4f, [Slam, Quake], tough: Boss, alert: 30, slow: true);
        Monster(
            Dungeons.Drowned,
            "tyrant",
            level: 14,
            scale: .73f,
            height: 4,
            radius: 1.4f,
            [Slam, Quake],
            tough: Boss,
            alert: 30,
            slow: true
        );
        Monster(Dungeons.Cantor, "hermit", level: 24, scale: .46f, height: 7, radius: 1.4f, [Slam, Quake], tough: Boss, alert: 30, slow: true);
        Monster(
            Dungeons.DeepestVoice,
            "tyrant",
            level: 26,
            scale: .73f,
            height: 4,
            radius: 1.4f,
            [Slam, Quake],
            tough: Boss,
            alert: 30,
            slow: true
        );
    }

    /// <summary>
    /// The number of the tale is the key in all the rows written here and also picks the scene, as
    /// in Dun02_Story2, so no two tales may share one.
    /// </summary>
    void OpenTale(Tale tale)
    {
        const float floor = .5f;
        var no = tale.No;
        _data.storyDungeons += [new()
        {
            dungeonNo = no,
            nameKey = $"{tale.Key}_NAME",
            subNameKey = $"{tale.Key}_SUBNAME",
            enterCount = 1,
            requiredConditionType = FromLevel,
            requiredHeroMinLevel = tale.FromLevel,
            requiredHeroMaxLevel = tale.ToLevel,
            requiredStamina = 10,
            limitTime = 600,
            sceneName = $"Dun02_Story{no}",
            startYPosition = floor,
            startZPosition = -72,
            startRadius = .5f,
            startDelayTime = 5,
            exitDelayTime = 30,
            clearYPosition = floor,
            clearZPosition = 36,
            clearYRotation = 180,
            safeRevivalWaitingTime = 5,
            guideDisplayInterval = 4,
            comboDuration = 3,
            locationId = DungeonAt(tale.Location, runsFaster: true),
            x = -100, z = -100, xSize = 200, zSize = 200,
        }];
        // The gates are written once for each tale and serve all its difficulties. Their ids are
        // 1, 2 and 3 in the order of Dungeons.Gates, and the steps below refer to them by these
        // ids, so reordering that array would open the wrong gates.
        _data.storyDungeonObstacles +=
        [
            .. Dungeons.Gates.Select(
                (z, i) =>
                    new WPDStoryDungeonObstacle
                    {
                        dungeonNo = no,
                        obstacleId = i + 1,
                        yPosition = floor,
                        zPosition = z,
                        scale = 1,
                    }
            ),
        ];
        foreach (var (i, telling) in tale.Tellings.Index())
        {
            // The lambdas below have an i of their own, which counts prizes or traps and hides the
            // one of this loop. Inside them, the difficulty has to be taken from here.
            var difficulty = i + 1;
            _data.storyDungeonDifficulties +=
            [
                new()
                {
                    dungeonNo = no,
                    difficulty = difficulty,
                    nameKey = $"{tale.Key}_LEVEL_{difficulty}",
                    descriptionKey = $"{tale.Key}_DESC",
                    recommendBattlePower = Power(telling.Level),
                },
            ];
            // A prize that is given once appears as the gift item instead of itself. In the first
            // telling of tale 1, reward 4 is shown as item 3697, while the prize behind it is
            // three might tonics. The real one is found through PrizesOf.
            _data.storyDungeonAvailableRewards +=
            [
                .. telling.Prizes.Select(
                    (prize, i) =>
                        new WPDStoryDungeonAvailableReward
                        {
                            dungeonNo = no,
                            difficulty = difficulty,
                            rewardNo = i + 1,
                            itemId = prize.IsOnce ? StoryDungeonFacts.FirstWinGift : prize.ItemId,
                        }
                ),
            ];
            // Gate is the id of the obstacle that a step removes, or 0 for none. It is the one
            // between the step before and this one: gate 2 at -18 lies between the rooms at -35
            // and 0. Text is the end of the text keys, kept apart from the step number because
            // that number shifts when the ride is inserted. GetsOff takes the mount away when the
            // third room is done, so the hero meets the boss on foot.
            const int walk = 1, fight = 2, boss = 3, ride = 4;
            // At higher difficulties, the hero gets a monster to ride for the third room.
            var steps = new List<(int Type, float Z, float Radius, int Gate, string Text, bool GetsOff)>
            {
                (walk, -60, 3, 0, "1", false),
                (fight, -35, 8, 1, "2", false),
                (fight, 0, 8, 2, "3", true),
                (boss, 40, 8, 3, "4", false),
            };
            // The ride becomes step 3 and moves the third room to step 4 and the boss to step 5,
            // while their texts stay 3 and 4. Dungeons.Waves makes the same shift under the same
            // condition, so change both together. The ride removes no gate, as the guard stands at
            // -28, still in front of gate 2.
            if (difficulty > 1)
                steps.Insert(2, (ride, Dungeons.RideAt, 6, 0, "RIDE", false));
            foreach (var (at, (type, z, radius, gate, text, getsOff)) in steps.Index())
            {
                _data.storyDungeonSteps += [new()
                {
                    dungeonNo = no,
                    difficulty = difficulty,
                    step = at + 1,
                    type = type,
                    targetTitleKey = $"{tale.Key}_NAME",
                    targetContentKey = $"{tale.Key}_STEP_{text}",
                    targetYPosition = floor,
                    targetZPosition = z,
                    targetRadius = radius,
                    removeObstacleId = gate,
                    isCompletionRemoveTaming = getsOff,
                }];
                _data.storyDungeonGuides +=
                [
                    new()
                    {
                        dungeonNo = no,
                        difficulty = difficulty,
                        step = at + 1,
                        no = 1,
                        imageName = "frm_guide_npc01",
                        titleKey = $"{tale.Key}_NAME",
                        contentKey = $"{tale.Key}_GUIDE_{text}",
                    },
                ];
            }
            // Each difficulty gets the same traps with the same damage. Only the start differs
            // from trap to trap, by one more for each: the four of tale 1 begin at 2, 3, 4 and 5,
            // so they don't all burn in step.
            _data.storyDungeonTraps += [.. tale.Traps.Select((at, i) => new WPDStoryDungeonTrap
            {
                dungeonNo = no,
                difficulty = difficulty,
                trapId = i + 1,
                templateName = "Fire_Trap",
                templateScale = 2,
                xPosition = at.X,
                yPosition = floor,
                zPosition = at.Z,
                width = 5,
                height = 5,
                startDelay = 2 + i, castingStartDelay = 1.5f, castingDuration = 2, hitCount = 2, castingTerm = 4, damage = .04f,
            })];
        }
    }
}

/// <summary>An old tale, and the levels that it is for.</summary>
/// <param name="Key">the key of its texts</param>
/// <param name="Traps">where the floor burns</param>
public sealed record Tale(int No, string Key, int Location, int FromLevel, int ToLevel, (int X, int Z)[] Traps, params Telling[] Tellings);

/// <param name="Level">the hero level that it is made for</param>
/// <param name="Common">the monsters in the second and the third room</param>
public sealed record Telling(int Level, (int Second, int Third) Common, int Boss, params StoryPrize[] Prizes);

/// <summary>A reward of a tale. Some are only given the first time.</summary>
public sealed record StoryPrize(int ItemId, int Count, bool IsOnce = false);

public static class StoryDungeonFacts
{
    /// <summary>Shown on the page for a reward that is only given the first time. Heroes can't own this item.</summary>
    public const int FirstWinGift = 3697;

    /// <summary>
    /// This must stay above All. Static fields are initialized from top to bottom, so further down
    /// it would still be null when the tales take it up, and their prize lists would contain null.
    /// </summary>
    static readonly StoryPrize s_box = new(Ids.Item.WeaponBox, 1, IsOnce: true);

    /// <summary>
    /// The ranges of levels follow each other without a gap, 6 to 17 and then 18 to the last level.
    /// Within a tale, the order of the tellings is their difficulty, so inserting one renumbers
    /// those after it.
    /// </summary>
    public static readonly Tale[] All =
    [
        new(1, "HALLS", Dungeons.DrownedHalls, FromLevel: 6, ToLevel: 17, [(0, -46), (-4, -12), (4, 8), (0, 26)],
            new(
                6,
                (Ids.Monster.Scarab, Ids.Monster.Vulture),
                Dungeons.Mistress,
                new(Ids.Item.SmallExpPotion, 3),
                new(Ids.Item.GoldPouch, 2),
                new(Ids.Item.RefiningSalt, 2),
                new(Ids.Item.MightTonic, 3, IsOnce: true) // at this level, a chest could only hold what the hero wears already
            ),
            new(
                11,
                (Ids.Monster.RubyScarab, Ids.Monster.EmberSlime),
                Ids.Monster.Tyrant,
                new(Ids.Item.SmallExpPotion, 4),
                new(Ids.Item.GoldPouch, 3),
                new(Ids.Item.GradeThread, 1),
                new(Ids.Item.RubySoulstone, 1),
                s_box
            ),
            new(
                15,
                (Ids.Monster.TideToad, Ids.Monster.StairCrab),
                Dungeons.Drowned,
                new(Ids.Item.ExpPotion, 1),
                new(Ids.Item.GoldPouch, 4),
                new(Ids.Item.PolishingCloth, 5),
                new(Ids.Item.SupplyBox, 1),
                s_box
            )
        ),
        new(
            2,
            "CHOIR",
            Dungeons.FrozenChoir,
            FromLevel: 18,
            ToLevel: WorldBuilder.LastLevel,
            [(-3, -48), (3, -41), (0, -7), (-6, 5), (6, 5), (0, 27)],
            new(
                18,
                (Ids.Monster.LeafBoar, Ids.Monster.PondRoller),
                Ids.Monster.WoodTyrant,
                new(Ids.Item.ExpPotion, 2),
                new(Ids.Item.GoldPouch, 5),
                new(Ids.Item.GradeThread, 1),
                s_box
            ),
            new(
                23,
                (Ids.Monster.HornedGrub, Ids.Monster.SnowBoar),
                Dungeons.Cantor,
                new(Ids.Item.ExpPotion, 2),
                new(Ids.Item.GoldPouch, 6),
                new(Ids.Item.RefiningSalt, 5),
                new(Ids.Item.SupplyBox, 1),
                s_box
            ),
            new(
                27,
                (Ids.Monster.FrostSlime, Ids.Monster.NightWolf),
                Dungeons.DeepestVoice,
                new(Ids.Item.ExpPotion, 3),
                new(Ids.Item.GoldPouch, 8),
                new(Ids.Item.SupplyBox, 2),
                new(Ids.Item.AmberSoulstone, 1),
                s_box
            )
        ),
    ];

    /// <summary>The name under which the server finds a tale's monsters and counts its plays.</summary>
    public static string NameOf(int no) => no == 1 ? "StoryDungeon" : $"StoryDungeon{no}";

    /// <summary>
    /// Gives the prizes with their real items, also those given only once, so the caller has to
    /// look at IsOnce himself. PrizesOf(2, 3) takes the third telling of tale 2, with five prizes.
    /// An unknown tale or a difficulty outside 1 to 3 throws. The array is the one in the table,
    /// not a copy, so it must not be changed.
    /// </summary>
    public static StoryPrize[] PrizesOf(int no, int difficulty) => All.First(tale => tale.No == no).Tellings[difficulty - 1].Prizes;
}

static partial class Dungeons
{
    public const int DrownedHalls = 111, FrozenChoir = 112;

    /// <summary>Where the four rooms can be closed off.</summary>
    public static readonly float[] Gates = [-53, -18, 19];

    /// <summary>A guard of the halls, too tired to mind a rider.</summary>
    public const int OldGuard = 661;

    /// <summary>The bosses behind the last gate, which appear nowhere else.</summary>
    public const int Mistress = 662, Drowned = 663, Cantor = 664, DeepestVoice = 665;

    /// <summary>
    /// Used for the target of the ride step as well as for the place of the guard, so that the hero
    /// is led to where it stands.
    /// </summary>
    public const float RideAt = -28;

    static Wave[] StoryDungeon() =>
        [
            .. StoryDungeonFacts.All.SelectMany(tale =>
                tale.Tellings.Index().SelectMany(telling => Waves(StoryDungeonFacts.NameOf(tale.No), telling.Index + 1, telling.Item))
            ),
        ];

    /// <summary>
    /// The numbers are the steps of OpenTale. Step 1 is only a walk and has no monsters, so they
    /// begin at 2. At difficulty 1 the third room is step 3 and the boss step 4; above that the
    /// guard takes step 3, and the others become 4 and 5.
    /// </summary>
    static IEnumerable<Wave> Waves(string kind, int difficulty, Telling telling)
    {
        // The z of both rings is the middle of the room as given in the steps of OpenTale, -35 and
        // 0. Moving a room means changing both places.
        yield return Wave(kind, difficulty, 2, telling.Common.Second, Ring(5, 6, z: -35));
        var step = 3;
        if (difficulty > 1)
            yield return Wave(kind, difficulty, step++, OldGuard, new Spot(0, .5f, RideAt, 180));
        yield return Wave(kind, difficulty, step++, telling.Common.Third, Ring(6, 6, z: 0));
        // At 44 the boss stands a little behind the target of his step, which is at 40 with a
        // radius of 8, so he is still within it.
        yield return Wave(kind, difficulty, step, telling.Boss, new Spot(0, .5f, 44, 180));
    }
}
