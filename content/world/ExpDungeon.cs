/*
 * Sets up the training grounds in three difficulties of five waves. OpenExpDungeon writes the
 * dungeon row, then a difficulty row and five wave rows for each entry of TrainingLevels, and at
 * last opens the menu entry. The monsters come from ExpDungeon in Dungeons, which numbers
 * difficulties and waves by their place in s_trainees. Nothing checks that the two lists agree, so
 * their order and length must be kept the same.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The training grounds: five waves from all sides of a round floor.</summary>
sealed partial class WorldBuilder
{
    /// <summary>A run takes four minutes, six at the most.</summary>
    [Feature]
    void OpenExpDungeon()
    {
        // The time limit is made from these: 5 * (60 + 3) = 315 seconds, so it follows when the
        // number or length of waves changes.
        const int waves = 5, waveTime = 60, pause = 3, trainingGrounds = 1002;
        _data.expDungeon = new()
        {
            nameKey = "TRAINING_NAME",
            descriptionKey = "TRAINING_DESC",
            sceneName = "Dun06_Trainee",
            locationId = DungeonAt(Dungeons.TrainingGrounds),
            requiredStamina = 10,
            startDelayTime = 4,
            limitTime = waves * (waveTime + pause),
            exitDelayTime = 30,
            waveIntervalTime = pause,
            safeRevivalWaitingTime = 5,
            sweepExpRewardFactor = .8f,
            startYPosition = .5f,
            startZPosition = -6,
            x = -50,
            z = -50,
            xSize = 100,
            zSize = 100,
            guideImageName = "frm_guide_npc01",
            guideTitleKey = "TRAINING_GUIDE",
            startGuideContentKey = "TRAINING_GUIDE_START",
            lakChargeMonsterAppearContentKey = "TRAINING_GUIDE_SPARK",
            lakChargeMonsterKillContentKey = "TRAINING_GUIDE_CHARGED",
        };
        foreach (var (i, level) in Dungeons.TrainingLevels.Index())
        {
            _data.expDungeonDifficulties +=
            [
                new()
                {
                    difficulty = i + 1,
                    requiredConditionType = FromLevel,
                    requiredHeroLevel = level,
                    expRewardId = Exp(Worth(level, 12)),
                },
            ];
            // Only the third wave carries a charge, and it is the full amount from gameConfig,
            // which must be filled before this runs.
            _data.expDungeonDifficultyWaves += [.. Enumerable.Range(1, waves).Select(wave => new WPDExpDungeonDifficultyWave
            {
                difficulty = i + 1,
                waveNo = wave,
                waveLimitTime = waveTime,
                targetTitleKey = "TRAINING_NAME",
                targetContentKey = "TRAINING_WAVE",
                lakChargeAmount = wave == 3 ? _data.gameConfig.specialSkillMaxLak : 0,
            })];
        }
        // The menu opens at the lowest level, so TrainingLevels has to begin with it. OpenContent
        // changes only rows that are there already and does nothing if it finds none.
        OpenContent(trainingGrounds, Dungeons.TrainingLevels[0]);
    }
}

static partial class Dungeons
{
    public const int TrainingGrounds = 113;

    /// <summary>
    /// The place in this list is the difficulty: level 17 stands second and goes with the second
    /// row of s_trainees.
    /// </summary>
    public static readonly int[] TrainingLevels = [8, 17, 25];

    /// <summary>The monsters of each difficulty, from the first wave to the last.</summary>
    static readonly int[][] s_trainees =
    [
        [Ids.Monster.Scarab, Ids.Monster.Vulture, Ids.Monster.RubyScarab, Ids.Monster.Vulture, Ids.Monster.SandHulk],
        [Ids.Monster.LeafBoar, Ids.Monster.WreckHulk, Ids.Monster.PondRoller, Ids.Monster.HornedGrub, Ids.Monster.BarkHulk],
        [Ids.Monster.SnowBoar, Ids.Monster.FrostSlime, Ids.Monster.NightWolf, Ids.Monster.LampWisp, Ids.Monster.IceHulk],
    ];

    /// <summary>
    /// Seven monsters stand in a ring of radius 15 in the first four waves and five in the last, 33
    /// in a run. Each ring is turned 20 degrees further, from 0 to 80, so that the waves don't all
    /// come from the same spots.
    /// </summary>
    static Wave[] ExpDungeon() =>
    [
        .. from difficulty in s_trainees.Index()
           from wave in difficulty.Item.Index()
           select Wave(
               "ExpDungeon",
               difficulty.Index + 1,
               wave.Index + 1,
               wave.Item,
               Ring(wave.Index == 4 ? 5 : 7, 15, turn: 20 * wave.Index)
           ),
    ];
}
