/*
 * Writes the data of the wisdom temple dungeon: its main record, the crystals, a 5 by 5 grid of
 * positions, three steps, the quiz, and rewards and monster strength for levels 1 to 100.
 * World.Build invokes OpenWisdomTemple by reflection, and that calls TempleMonsters for the
 * spirit, the keeper, the chest and the answer idols. Rewards are registered through Reward and
 * Exp, which return the ids stored here, while Finish writes the reward rows. WisdomQuestions ties
 * each question to the monster that is its right answer.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The temple of wisdom: crystals, chests, a question, and an owner who wants it quiet.</summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// Required hero level, level of the temple's monsters and divisor of the level factors at
    /// once, so changing it moves all three together.
    /// </summary>
    const int TempleLevel = 12;

    /// <summary>From this level on, its owner is no longer kind to heroes who stay in the ring.</summary>
    const int GrownUp = 15;

    /// <summary>
    /// The search in World.Build covers non-public instance methods and passes no arguments, so
    /// this must stay private and without parameters.
    /// </summary>
    [Feature]
    void OpenWisdomTemple()
    {
        const float floor = .5f, touch = 3;
        const int patience = 30, puzzle = 1, question = 2;
        // The temple is a single record, not a table, so it is assigned and replaces the blank one
        // that Empty made.
        _data.wisdomTemple = new()
        {
            nameKey = "TEMPLE_NAME",
            descriptionKey = "TEMPLE_DESC",
            sceneName = "Dun16_WisdomTemple",
            requiredConditionType = FromLevel,
            requiredHeroLevel = TempleLevel,
            requiredStamina = 10,
            startDelayTime = 4,
            limitTime = 600,
            exitDelayTime = 30,
            startYPosition = floor,
            startZPosition = -13,
            availableRewardItemId = Ids.Item.GoldPouch,
            guideImageName = "frm_guide_npc01",
            colorMatchingPoint = 1,
            colorMatchingObjectivePoint = 12,
            colorMatchingMonsterSpawnInterval = patience,
            colorMatchingMonsterArrangeId = Dungeons.TempleSpirit,
            colorMatchingMonsterYPosition = floor,
            colorMatchingMonsterZPosition = 12,
            colorMatchingMonsterKillPoint = 3,
            colorMatchingMonsterKillObjectId = 4,
            colorMatchingMonsterSpawnGuideTitleKey = "TEMPLE_NAME",
            colorMatchingMonsterSpawnGuideContentKey = "TEMPLE_GUIDE_SPIRIT",
            findTreasureBoxMonsterArrangeId = Dungeons.RestlessChest,
            findTreasureBoxSuccessGuideTitleKey = "TEMPLE_NAME",
            findTreasureBoxSuccessGuideContentKey = "TEMPLE_GUIDE_FOUND",
            puzzleRewardTargetTitleKey = "TEMPLE_NAME",
            puzzleRewardTargetContentKey = "TEMPLE_OPEN",
            puzzleRewardGuideTitleKey = "TEMPLE_NAME",
            puzzleRewardGuideContentKey = "TEMPLE_GUIDE_SOLVED",
            puzzleRewardObjectTemplateName = "chest-royal",
            puzzleRewardObjectInteractionDuration = 1.5f,
            puzzleRewardObjectInteractionMaxRange = touch,
            puzzleRewardObjectScale = 1,
            puzzleRewardObjectHeight = 1,
            puzzleRewardObjectRadius = .6f,
            quizRightAnswerGuideTitleKey = "TEMPLE_NAME",
            quizRightAnswerGuideContentKey = "TEMPLE_GUIDE_RIGHT",
            quizWrongAnswerGuideTitleKey = "TEMPLE_NAME",
            quizWrongAnswerGuideContentKey = "TEMPLE_GUIDE_WRONG",
            bossMonsterSpawnDelayTime = 4,
            bossMonsterArrangeId = Dungeons.TempleKeeper,
            bossMonsterYPosition = floor,
            bossMonsterZPosition = 10,
            bossMonsterYRotation = 180,
            bossMonsterTargetTitleKey = "TEMPLE_NAME",
            bossMonsterTargetContentKey = "TEMPLE_BOSS",
            bossMonsterSpawnGuideTitleKey = "TEMPLE_NAME",
            bossMonsterSpawnGuideContentKey = "TEMPLE_GUIDE_BOSS",
            bossMonsterKillItemRewardId = Reward(Ids.Item.GoldPouch, 6),
            sweepItemRewardId = Reward(Ids.Item.GoldPouch, 8),
            locationId = DungeonAt(Dungeons.Temple),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        };
        // The ids run from 1 to 4, and colorMatchingMonsterKillObjectId above is 4, so fewer
        // crystals would leave that id without a row.
        _data.wisdomTempleColorMatchingObjects += [.. Enumerable.Range(1, 4).Select(colour => new WPDWisdomTempleColorMatchingObject
        {
            objectId = colour,
            templateName = "crystal",
            interactionDuration = .8f,
            interactionMaxRange = touch,
            scale = 1,
            height = 1,
            radius = .5f,
        })];
        // The grid is centred on the origin with 3.2 between neighbours. Row 0, column 0 lies at x
        // = -6.4, z = 6.4, and row 2, column 2 at 0, 0; a higher row means a lower z, nearer to
        // the start at z = -13.
        _data.wisdomTempleArrangePositions +=
        [
            .. from row in Enumerable.Range(0, 5)
            from col in Enumerable.Range(0, 5)
            select new WPDWisdomTempleArrangePosition
        {
            row = row, col = col, xPosition = 3.2f * (col - 2), yPosition = floor, zPosition = 3.2f * (2 - row), yRotation = 180,
        }];
        _data.wisdomTemplePuzzles +=
        [
            new()
            {
                puzzleId = 1,
                targetTitleKey = "TEMPLE_COLOURS",
                targetContentKey = "TEMPLE_COLOURS_COUNT",
            },
            new()
            {
                puzzleId = 2,
                targetTitleKey = "TEMPLE_CHESTS",
                targetContentKey = "TEMPLE_CHESTS_COUNT",
            },
        ];
        (int Type, int Prize, int Count)[] steps =
        [
            (puzzle, Ids.Item.RefiningSalt, 5), (puzzle, Ids.Item.Whetstone, 3), (question, Ids.Item.WeaponBox, 1),
        ];
        // The order of the array gives the step numbers and with them the text keys. The question
        // comes third, and the quiz tables below say stepNo = 3 outright, so they must change
        // along with any new order.
        foreach (var (i, (type, prize, count)) in steps.Index())
            _data.wisdomTempleSteps += [new()
            {
                stepNo = i + 1,
                type = type,
                targetTitleKey = "TEMPLE_NAME",
                targetContentKey = $"TEMPLE_STEP_{i + 1}",
                guideTitleKey = "TEMPLE_NAME",
                guideContentKey = $"TEMPLE_GUIDE_{i + 1}",
                startDelayTime = 3,
                itemRewardId = Reward(prize, count),
            }];
        // Every other column of row 1 leaves a gap between the idols: x is -6.4, 0 and 6.4, and z
        // is 3.2. That is three places, though there are four possible answers.
        _data.wisdomTempleQuizMonsterPositions +=
        [
            .. new[] { 0, 2, 4 }.Select(col => new WPDWisdomTempleQuizMonsterPosition
            {
                stepNo = 3,
                row = 1,
                col = col,
            }),
        ];
        // Only the number and the text key go into the table; the right answer stays in
        // WisdomQuestions.All at index quizNo - 1. Inserting a question in the middle renumbers
        // those after it, so their texts have to move too.
        _data.wisdomTempleQuizPoolEntries +=
        [
            .. WisdomQuestions.All.Select(
                (_, i) =>
                    new WPDWisdomTempleQuizPoolEntry
                    {
                        stepNo = 3,
                        quizNo = i + 1,
                        questionKey = $"TEMPLE_QUESTION_{i + 1}",
                    }
            ),
        ];
        TempleMonsters();
        foreach (var level in Enumerable.Range(1, 100))
        {
            // Exp returns the amount itself as the id, so levels with equal amounts share one
            // reward row.
            _data.wisdomTempleStepRewards += [new() { level = level, expRewardId = Exp(Worth(level, 2)) }];
            _data.wisdomTempleSweepRewards += [new() { level = level, expRewardId = Exp(Worth(level, 8)) }];
            _data.wisdomTempleMonsterAttrFactors += [new()
            {
                // Factors are relative to TempleLevel, where health is exactly 1. Offense is
                // halved below GrownUp, so it is .5 at level 12 and reaches the full ratio only at
                // 15.
                level = level,
                maxHpFactor = (float)(MonsterHp(level) / MonsterHp(TempleLevel)),
                offenseFactor = (float)(MonsterAttack(level) / MonsterAttack(TempleLevel)) * (level < GrownUp ? .5f : 1),
            }];
        }
    }

    void TempleMonsters()
    {
        Monster(Dungeons.TempleSpirit, "wisp", TempleLevel, scale: 1, height: 2, radius: .6f, Spark, tough: .7f, alert: 30);
        Monster(
            Dungeons.TempleKeeper,
            "hermit",
            TempleLevel,
            scale: .6f,
            height: 7,
            radius: 1.8f,
            [Slam, Havoc],
            tough: 8,
            alert: 30,
            slow: true
        );
        // The empty list gives the chest no skills, as with the idols below.
        Monster(Dungeons.RestlessChest, "chest", TempleLevel, scale: 1.2f, height: 1, radius: .6f, [], tough: .2f);
        foreach (var answer in WisdomQuestions.Answers)
            Monster(answer, "idol", TempleLevel, scale: .9f, height: 2, radius: .7f, [], tough: .3f);
        // This looks the rows up by id, so it must follow the Monster calls that create them. The
        // spirit and the keeper are left out and keep their settings.
        foreach (
            var monster in _data.monsters.Where(monster =>
                monster.monsterId == Dungeons.RestlessChest || WisdomQuestions.Answers.Contains(monster.monsterId)
            )
        )
            monster.moveEnabled = monster.attackEnabled = false;
    }
}

/// <summary>The temple's questions. All answers are numbers, and each number has a monster of that name.</summary>
public sealed record WisdomQuestions(int Right)
{
    /// <summary>
    /// The values are monster ids, not the numbers they are named after: new(Five) holds 616, not
    /// 5. They follow on from 611 to 613 in Dungeons and must not overlap them.
    /// </summary>
    const int Three = 614, Four = 615, Five = 616, Six = 617;

    /// <summary>
    /// TempleMonsters makes one idol for each entry, so a new answer must be listed here or its
    /// question has no monster.
    /// </summary>
    public static readonly int[] Answers = [Three, Four, Five, Six];

    /// <summary>Their texts are TEMPLE_QUESTION_1 and so on.</summary>
    public static readonly WisdomQuestions[] All = [new(Five), new(Six), new(Three), new(Four), new(Five)];
}

/// <summary>The contents of the chests that a solved riddle leaves, and their positions side by side.</summary>
public static class WisdomPrizes
{
    public static readonly (int ItemId, int Count)[] Chest =
    [
        (Ids.Item.GoldPouch, 2),
        (Ids.Item.SmallExpPotion, 1),
        (Ids.Item.RefiningSalt, 2),
        (Ids.Item.Potion, 5),
    ];
    /// <summary>
    /// These are places, not partners of the entries in Chest: there are three of them against four
    /// items.
    /// </summary>
    public static readonly float[] Row = [-3.5f, 0, 3.5f];
}

static partial class Dungeons
{
    public const int Temple = 131;
    public const int TempleSpirit = 611, RestlessChest = 612, TempleKeeper = 613;
}
