/*
 * Builds a timed fight against a single boss, together with everything around it: the bosses to
 * draw from, the refreshes, the experience for each hero level, the grades for a quick win and the
 * boxes that strengthen the hero. One row in _data.proofOfValor holds the general rules, and the
 * other tables add numbered rows to it. The boxes take two tables, joined by buffBoxId.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The proof of valour: three tyrants, of which each hero faces one at a time.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenProofOfValor()
    {
        // The height of the ground, shared by the hero's start and the boxes.
        const float floor = .5f;
        const int levels = 100;
        // The x of the start isn't set and stays 0, which puts the hero in line with the middle
        // box.
        _data.proofOfValor = new()
        {
            nameKey = "VALOUR_NAME",
            descriptionKey = "VALOUR_DESC",
            requiredConditionType = FromLevel,
            requiredHeroLevel = 22,
            requiredStamina = 10,
            dailyFreeRefreshCount = 3,
            dailyPaidRefreshCount = 5,
            sceneName = "Dun19_Rondo",
            startDelayTime = 5,
            limitTime = 180,
            exitDelayTime = 30,
            startYPosition = floor,
            startZPosition = -10,
            targetTitleKey = "VALOUR_NAME",
            targetContentKey = "VALOUR_TARGET",
            guideImageName = "frm_guide_npc01",
            startGuideTitleKey = "VALOUR_NAME",
            startGuideContentKey = "VALOUR_GUIDE_START",
            buffBoxCreationGuideTitleKey = "VALOUR_NAME",
            buffBoxCreationGuideContentKey = "VALOUR_GUIDE_BOXES",
            buffBoxCreationTime = 15,
            buffBoxCreationInterval = 20,
            buffBoxLifetime = 15,
            buffDuration = 15,
            failureRewardSoulPowder = 5,
            locationId = DungeonAt(Dungeons.Valour),
            x = -50,
            z = -50,
            xSize = 100,
            zSize = 100,
        };
        // The monster's id is also written as the id of its arrangement. Soul powder grows with
        // the stars: 20, 60 and 100. Only the boss with five stars is special and adds another 50.
        _data.proofOfValorBossMonsterArranges +=
        [
            .. new[] { (Ids.Monster.Tyrant, 1), (Ids.Monster.WoodTyrant, 3), (Ids.Monster.OldTyrant, 5) }.Select(
                (boss, i) =>
                    new WPDProofOfValorBossMonsterArrange
        {
            proofOfValorBossMonsterArrangeId = i + 1,
            monsterArrangeId = boss.Item1,
            starGrade = boss.Item2,
            isSpecial = boss.Item2 == 5,
            descriptionKey = "VALOUR_DESC",
            rewardSoulPowder = 20 * boss.Item2, specialRewardSoulPowder = boss.Item2 == 5 ? 50 : 0,
        })];
        _data.proofOfValorPaidRefreshs +=
        [
            .. new[] { 5, 10, 15, 20 }.Select((dia, i) => new WPDProofOfValorPaidRefresh { refreshCount = i + 1, requiredDia = dia }),
        ];
        const int midnight = 0;
        _data.proofOfValorRefreshSchedules += [new() { scheduleId = 1, refreshTime = midnight }];
        // Winning is worth ten minutes of hunting and losing two. By the formula in Numbers, a
        // hero of level 22 gets 7 * 10 * 162 = 11340 or 2268.
        _data.proofOfValorRewards +=
        [
            .. Enumerable
                .Range(1, levels)
                .Select(level => new WPDProofOfValorReward
                {
                    heroLevel = level,
                    successExpRewardId = Exp(Worth(level, 10)),
                    failureExpRewardId = Exp(Worth(level, 2)),
                }),
        ];
        // Measured against the limit of 180, a remaining time of 60 means a win within 120, and
        // 110 a win within 70. The first grade sets no minimum, so it stays at 0 and takes in the
        // slower wins.
        _data.proofOfValorClearGrades +=
        [
            new() { clearGrade = 1 },
            new() { clearGrade = 2, minRemainTime = 60 },
            new() { clearGrade = 3, minRemainTime = 110 },
        ];
        // Each box strengthens one thing only: offence, defence or recovery. The suffixes in the
        // first tuple are needed, because its three floats give the array a type to which the
        // other tuples convert.
        foreach (var (i, (offense, defense, recovery)) in new[] { (.5f, 0f, 0f), (0, 1, 0), (0, 0, .4f) }.Index())
        {
            _data.proofOfValorBuffBoxs += [new()
            {
                buffBoxId = i + 1,
                templateName = "BuffBox",
                offenseFactor = offense,
                physicalDefenseFactor = defense,
                hpRecoveryFactor = recovery,
                useGuideTitleKey = "VALOUR_NAME",
                useGuideContentKey = $"VALOUR_BOX_{i + 1}",
            }];
            // The boxes stand in a row at x = -10, 0 and 10. The middle one is 4 away from the
            // hero's start, outside its range of 2, so nobody picks it up just by arriving.
            _data.proofOfValorBuffBoxArranges +=
            [
                new()
                {
                    arrangeId = i + 1,
                    buffBoxId = i + 1,
                    xPosition = 10 * (i - 1),
                    yPosition = floor,
                    zPosition = -14,
                    acquisitionRange = 2,
                },
            ];
        }
    }
}

static partial class Dungeons
{
    public const int Valour = 118;
}

/// <summary>
/// Each star above the first adds .15 to the factor: 1 for one star, 1.3 for three and 1.6 for
/// five.
/// </summary>
public static class ProofOfValorFacts
{
    /// <summary>
    /// How much harder it hits here than elsewhere. A player who doesn't dare to fight five stars can exchange the creature.
    /// </summary>
    public static float BlowsOf(int stars) => 1 + .15f * (stars - 1);
}
