/*
 * Defines the ruins dungeon for a company of heroes: its monsters, its map objects, four steps in
 * a row along the z axis, and its rewards. OpenRuinsReclaim writes the tables, which refer to each
 * other by numbers taken from array positions, so reordering an array changes what other rows
 * point at. Dungeons.RuinsReclaim places the monsters for the waves of steps 3 and 4, Prizes holds
 * the reward lists, and RuinsReclaimFacts holds the ids that these parts share.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The ruins: a camp with a portal, a garden full of chests, and two cursed rooms.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenRuinsReclaim()
    {
        // The level is the base for the monsters, the entry rules, the chest gold and the scaling
        // factors below, so changing it moves them together. The next three constants are step
        // types, not step numbers: fight is used by both step 3 and step 4.
        const int level = 26, walk = 1, chests = 2, fight = 3, wholeDay = 24 * 3600;
        const float floor = .5f;
        Monster(RuinsReclaimFacts.Idol, "idol", level, scale: 1, height: 2, radius: .8f, Bite, alert: 12);
        Monster(RuinsReclaimFacts.Worm, "worm", level, scale: 1, height: 2, radius: .8f, Bite, alert: 12);
        Monster(
            RuinsReclaimFacts.Lord,
            "oldwood",
            level,
            scale: .58f,
            height: 7,
            radius: 1.3f,
            [Slam, Quake],
            tough: Boss,
            alert: 30,
            slow: true
        );
        // The debuff area is centred at z 40, the same depth as the target of step 4, where it
        // switches on. It switches off at step 5, one past the last step made below. The start at
        // z -76 lies inside the square from -100 to 100 that the last four values span.
        _data.ruinsReclaim = ForCompany(level, new WPDRuinsReclaim
        {
            nameKey = "RUINS_NAME",
            descriptionKey = "RUINS_DESC",
            sceneName = "Dun15_RuinsReclaim",
            freeEnterCount = 1,
            enterRequiredItemId = Ids.Item.CampToken,
            limitTime = 600,
            exitDelayTime = 60,
            startYPosition = floor,
            startZPosition = -76,
            startRadius = 1.5f,
            debuffAreaActivationStepNo = 4,
            debuffAreaDeactivationStepNo = 5,
            debuffAreaXPosition = -10,
            debuffAreaYPosition = floor,
            debuffAreaZPosition = 40,
            debuffAreaWidth = 12,
            debuffAreaHeight = 12,
            debuffAreaOffenseFactor = -.3f,
            summonMonsterHpRecoveryInterval = 5,
            summonMonsterHpRecoveryGuideImageName = "frm_guide_npc01",
            summonMonsterHpRecoveryGuideTitleKey = "RUINS_NAME",
            summonMonsterHpRecoveryGuideContentKey = "RUINS_GUIDE_HELP",
            locationId = DungeonAt(Dungeons.Ruins),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        });
        Item(RuinsReclaimFacts.Card, 36, grade: 3, price: 0);
        _data.ruinsReclaimOpenSchedules += [new() { scheduleId = 1, startTime = 0, endTime = wholeDay }];
        // Takes only the item ids of the prizes, not their counts. The numbers follow the order of
        // the chain: two prizes, then supply box, gold and card as 3, 4 and 5. A further prize
        // would push those three up.
        _data.ruinsReclaimAvailableRewards +=
        [
            .. Prizes
                .RuinsReclaim.Select(prize => prize.ItemId)
                .Append(Ids.Item.SupplyBox)
                .Append(OsirisRoomFacts.Gold)
                .Append(RuinsReclaimFacts.Card)
                .Select((item, i) => new WPDRuinsReclaimAvailableReward { rewardNo = i + 1, itemId = item }),
        ];
        // The order of Dungeons.Gates sets the obstacle ids, and the steps below remove obstacles
        // 2 and 3 by number. Reordering the gates would therefore open the wrong one.
        _data.ruinsReclaimObstacles +=
        [
            .. Dungeons.Gates.Select(
                (z, i) =>
                    new WPDRuinsReclaimObstacle
                    {
                        obstacleId = i + 1,
                        yPosition = floor,
                        zPosition = z,
                        scale = 1,
                    }
            ),
        ];
        // Carries heroes from z -66 to z -47, just short of the first step's target at z -42. Step
        // 1 switches it on by the id 1.
        _data.ruinsReclaimPortals +=
        [
            new()
            {
                portalId = 1,
                xPosition = 5,
                yPosition = floor,
                zPosition = -66,
                radius = 1.5f,
                exitYPosition = floor,
                exitZPosition = -47,
                exitRadius = 1,
            },
        ];
        _data.ruinsReclaimTraps += [new() { trapId = 1, yPosition = floor, zPosition = -14, radius = 1.6f, damage = 250 }];
        // Heroes revive in the room before the fight.
        _data.ruinsReclaimRevivalPoints +=
        [
            .. new[] { -72, -44, -25, 24 }.Select(
                (z, i) =>
                    new WPDRuinsReclaimRevivalPoint
                    {
                        revivalPointId = i + 1,
                        yPosition = floor,
                        zPosition = z,
                        radius = 1,
                    }
            ),
        ];
        // The index gives the step number, the text key and the revival point, so this list and
        // the four revival points above must stay the same length and order. Only the first step
        // activates the portal, and the two fights remove an obstacle: step 3 removes number 2,
        // step 4 number 3. A 0 stands for no obstacle or portal.
        foreach (var (i, (type, z, radius)) in new[] { (walk, -42f, 4f), (chests, -35, 9), (fight, 0, 8), (fight, 40, 8) }.Index())
        {
            _data.ruinsReclaimSteps += [new()
            {
                stepNo = i + 1,
                type = type,
                targetTitleKey = "RUINS_NAME",
                targetContentKey = $"RUINS_STEP_{i + 1}",
                targetYPosition = floor,
                targetZPosition = z,
                targetRadius = radius,
                removeObstacleId = i is 2 or 3 ? i : 0, activationPortalId = i == 0 ? 1 : 0, revivalPointId = i + 1,
            }];
            _data.ruinsReclaimStepRewards += [new() { stepNo = i + 1, rewardNo = 1, itemRewardId = Reward(Ids.Item.GoldPouch, 1 + i) }];
        }
        // The chests belong to step 2 and stand inside its target circle (z -35, radius 9): the
        // one at (-7, -38) is about 7.6 from the centre. Even positions get the plain chest, so
        // those on the left are plain and those on the right silver.
        _data.ruinsReclaimObjectArranges +=
        [
            .. new[] { (-7, -38), (7, -38), (-6, -30), (6, -30) }.Select(
                (at, i) =>
                    new WPDRuinsReclaimObjectArrange
        {
            stepNo = 2,
            arrangeNo = i + 1,
            templateName = i % 2 == 0 ? "chest" : "chest-silver",
            xPosition = at.Item1,
            yPosition = floor,
            zPosition = at.Item2,
            radius = .5f,
            objectInteractionDuration = 2,
            objectInteractionMaxRange = 3,
            objectScale = 1,
            objectHeight = 1,
            objectRadius = .6f,
            objectInteractionTextKey = "RUINS_CHEST",
            goldRewardId = Gold(Purse(level, 2)),
            itemRewardId = Reward(Ids.Item.SupplyBox, 1),
        })];
        // Step 3 has two waves and step 4 has one. These pairs must agree with the waves listed in
        // Dungeons.RuinsReclaim, and z repeats the target depth of the step.
        foreach (var (step, wave, z) in new[] { (3, 1, 0f), (3, 2, 0), (4, 1, 40) })
        {
            _data.ruinsReclaimStepWaves +=
            [
                new()
                {
                    stepNo = step,
                    waveNo = wave,
                    targetTitleKey = "RUINS_NAME",
                    targetContentKey = $"RUINS_STEP_{step}",
                    targetType = 1,
                },
            ];
            // The transformation (10) and the well (15) both last less than the casting interval
            // (18), so the effects of one cast run out before the next.
            _data.ruinsReclaimStepWaveSkills += [new()
            {
                stepNo = step,
                waveNo = wave,
                castingInterval = 18,
                guideImageName = "frm_guide_npc01",
                guideTitleKey = "RUINS_NAME",
                guideContentKey = "RUINS_GUIDE_CURSE",
                yPosition = floor,
                zPosition = z,
                radius = 4,
                transformationMonsterId = Ids.Monster.DewSlime,
                transformationLifetime = 10,
                objectTemplateName = "well",
                objectInteractionDuration = 1.5f,
                objectInteractionMaxRange = 3,
                objectScale = 1,
                objectHeight = 1,
                objectRadius = .8f,
                objectInteractionTextKey = "RUINS_WELL",
                objectLifetime = 15,
            }];
        }
        _data.ruinsReclaimRandomRewardPoolEntries +=
        [
            .. Prizes.RuinsCards.Select(
                (prize, i) => new WPDRuinsReclaimRandomRewardPoolEntry { entryNo = i + 1, itemRewardId = Reward(prize.ItemId, prize.Count) }
            ),
        ];
        // Scales the monsters from their base level to levels 1 to 100. At level 26 both factors
        // are exactly 1; below it they shrink or grow with the same curves that MonsterHp and
        // MonsterAttack give.
        foreach (var heroLevel in Enumerable.Range(1, 100))
            _data.ruinsReclaimMonsterAttrFactors +=
            [
                new()
                {
                    level = heroLevel,
                    maxHpFactor = (float)(MonsterHp(heroLevel) / MonsterHp(level)),
                    offenseFactor = (float)(MonsterAttack(heroLevel) / MonsterAttack(level)),
                },
            ];
    }
}

static partial class Dungeons
{
    public const int Ruins = 134;

    /// <summary>
    /// Both waves of step 3 are centred at z 0, like the step's target; the copy made by the with
    /// expression changes only the wave number. The lord stands at z 48, on the edge of the target
    /// circle of step 4 (z 40, radius 8).
    /// </summary>
    static Wave[] RuinsReclaim() =>
    [
        Wave("RuinsReclaim", 1, 3, RuinsReclaimFacts.Idol, Ring(5, 7, z: 0)),
        Wave("RuinsReclaim", 1, 3, RuinsReclaimFacts.Worm, Ring(5, 7, z: 0, turn: 30)) with { No = 2 },
        Wave("RuinsReclaim", 1, 4, RuinsReclaimFacts.Lord, new Spot(0, .5f, 48, 180)),
    ];
}

public static partial class Prizes
{
    public static readonly (int ItemId, int Count)[] RuinsReclaim = [(Ids.Item.ExpPotion, 4), (Ids.Item.GoldPouch, 8)];

    /// <summary>For each of the three heroes who have done the most.</summary>
    public static readonly (int ItemId, int Count) Thanks = (Ids.Item.HonourMedal, 2);

    /// <summary>The possible cards at the end.</summary>
    public static readonly (int ItemId, int Count)[] RuinsCards =
    [
        (Ids.Item.WeaponBox, 1),
        (Ids.Item.SupplyBox, 2),
        (Ids.Item.FeatherDust, 10),
        (Ids.Item.Whetstone, 2),
        (Ids.Item.DiaPouch, 1),
        (Ids.Item.SkillPage, 4),
        (Ids.Item.GradeThread, 2),
        (Ids.Item.RefiningSalt, 10),
    ];
}

/// <summary>The monsters of the ruins.</summary>
public static class RuinsReclaimFacts
{
    /// <summary>
    /// Shared by the monster definitions and the waves, so that both name the same monster.
    /// </summary>
    public const int Idol = 651, Worm = 652, Lord = 653;

    /// <summary>Shown on the page for the card that each hero turns at the end. Heroes can't own this item.</summary>
    public const int Card = 3699;

    /// <summary>The share of his health that the lord recovers at each interval while he has helpers.</summary>
    public const float Recovery = .02f;
}
