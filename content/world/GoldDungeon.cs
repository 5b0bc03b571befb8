/*
 * Describes the gold vault and fills it with monsters for three difficulties. OpenGoldDungeon
 * writes the dungeon itself, then walks through Dungeons.Vaults: each entry becomes a difficulty
 * with two steps, and each step gets three waves from the local function Wave. Wave in turn uses
 * Spot to place one group of guards and one of thieves. A new entry in Vaults is therefore enough
 * for another difficulty.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The gold vault behind the old gate: two rooms of three waves, and thieves who run for the exit.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenGoldDungeon()
    {
        // The limit for the whole dungeon is worked out from these: two steps of three waves at 40
        // + 3 each, 258 in all. The 2 and 3 there repeat the arrays looped over below, so a
        // further step or wave has to change both.
        const int waveTime = 40, pause = 3, goldVault = 1004;
        _data.goldDungeon = new()
        {
            nameKey = "VAULT_NAME",
            descriptionKey = "VAULT_DESC",
            sceneName = "Dun07_Gold",
            locationId = DungeonAt(Dungeons.GoldVault),
            requiredStamina = 10,
            startDelayTime = 4,
            limitTime = 2 * 3 * (waveTime + pause),
            exitDelayTime = 30,
            safeRevivalWaitingTime = 5,
            startXPosition = 52,
            startYPosition = 1.1f,
            startZPosition = -43,
            startYRotation = 95,
            monsterEscapeXPosition = 42,
            monsterEscapeYPosition = 2.22f,
            monsterEscapeZPosition = -44,
            monsterEscapeRadius = 2,
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        };
        // Difficulties count from 1 in the order of the list. The three vaults give 18 waves and
        // 36 groups of monsters.
        foreach (var (i, vault) in Dungeons.Vaults.Index())
        {
            _data.goldDungeonDifficulties +=
            [
                new()
                {
                    // The difficulty's reward is reckoned with 12 and that of each of its two
                    // steps with 6, both from the vault's level.
                    difficulty = i + 1,
                    requiredHeroLevel = vault.Level,
                    goldRewardId = Gold(Purse(vault.Level, 12)),
                },
            ];
            foreach (var step in new[] { 1, 2 })
            {
                _data.goldDungeonSteps += [new() { difficulty = i + 1, step = step, goldRewardId = Gold(Purse(vault.Level, 6)) }];
                foreach (var wave in new[] { 1, 2, 3 })
                    Wave(i + 1, step, wave, vault.Guard, vault.Thief);
            }
        }
        // The content opens at the level of the first vault, 14, so the easiest has to stay first
        // in the list.
        OpenContent(goldVault, Dungeons.Vaults[0].Level);

        void Wave(int difficulty, int step, int wave, int guard, int thief)
        {
            _data.goldDungeonStepWaves += [new()
            {
                difficulty = difficulty,
                step = step,
                waveNo = wave,
                limitTime = waveTime,
                nextWaveIntervalTime = pause,
                targetTitleKey = "VAULT_NAME",
                targetContentKey = $"VAULT_STEP_{step}",
                guideImageName = "frm_guide_npc01", guideTitleKey = "VAULT_NAME", guideContentKey = $"VAULT_GUIDE_{wave}",
            }];
            // Guards number step + 1, so two in the first room and three in the second; the
            // thieves are three in both. They start near x 63 and the escape point is at x 42, so
            // the heroes, who begin at x 52, stand between them and the way out.
            _data.goldDungeonStepMonsterArranges +=
            [
                Spot(1, guard, step + 1, new(62, 1.02f, -46), fugitive: false),
                Spot(2, thief, 3, new(63, 1.02f, -43), fugitive: true),
            ];

            // The number joins wave and group, so that it is unique within a step: the thieves of
            // wave 2 get 10 * 2 + 2 = 22. The group becomes active with its own wave.
            WPDGoldDungeonStepMonsterArrange Spot(int no, int monster, int count, Spot at, bool fugitive) => new()
            {
                difficulty = difficulty,
                step = step,
                arrangeNo = 10 * wave + no,
                monsterArrangeId = monster,
                monsterCount = count,
                xPosition = at.X,
                yPosition = at.Y,
                zPosition = at.Z,
                radius = 3,
                yRotation = 270,
                isFugitive = fugitive,
                activationWaveNo = wave,
            };
        }
    }
}

static partial class Dungeons
{
    /// <summary>
    /// DungeonAt turns this into the location id of the dungeon.
    /// </summary>
    public const int GoldVault = 114;

    /// <summary>The monsters that guard the gold, and those that run off with it.</summary>
    public static readonly (int Level, int Guard, int Thief)[] Vaults =
        [
            (14, Ids.Monster.StairCrab, Ids.Monster.TideToad),
            (20, Ids.Monster.HornedGrub, Ids.Monster.PondRoller),
            (26, Ids.Monster.NightWolf, Ids.Monster.FrostSlime),
        ];
}
