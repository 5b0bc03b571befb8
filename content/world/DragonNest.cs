/*
 * Sets up the dragon's nest as table rows and monster waves. OpenDragonNest fills _data with the
 * horn, the monsters, the dungeon row and then its obstacles, traps, steps and rewards, while
 * DragonNest in Dungeons gives the waves, which Dungeons.All finds by reflection. The tables are
 * joined only by numbers: a step's number comes back in the traps, the step rewards and the waves,
 * so a step that is moved or added has to be changed in all of them. Step 1 is a walk, and steps 2
 * to 4 are fights in one chamber each.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The dragon's nest: the halls again, but at night and full of eggs.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenDragonNest()
    {
        const int level = 27, walk = 1, fight = 2;
        const float floor = .5f;
        Item(Dungeons.Horn, 36, grade: 4, price: 0);
        Monster(Dungeons.Whelp, "whelp", level: 26, scale: 1, height: 1, radius: .7f, Bite, alert: 7);
        Monster(Dungeons.RubyWhelp, "whelp-ruby", level: 27, scale: 1.1f, height: 1, radius: .7f, Bite, alert: 7);
        Monster(Dungeons.Drake, "drake", level: 28, scale: .65f, height: 6, radius: 2.2f, [Magic + Slam, Havoc], tough: Boss, alert: 30, slow: true);
        // DungeonAt runs while this row is being built: it appends the location and hands back its
        // id, so no other call is needed for it here. baseMaxStep equals the four steps added
        // below.
        _data.dragonNest = ForCompany(level, new WPDDragonNest
        {
            nameKey = "NEST_NAME",
            descriptionKey = "NEST_DESC",
            sceneName = "Dun18_DragonNest",
            enterRequiredItemId = Dungeons.Horn,
            limitTime = 600,
            startYPosition = floor,
            startZPosition = -76,
            startRadius = 1.5f,
            baseMaxStep = 4,
            areaEffectTemplateName = "NestArea",
            areaEffectScale = 3,
            trapPenaltyMoveSpeed = -5000,
            trapPenaltyDuration = 4,
            locationId = DungeonAt(Dungeons.Nest),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        });
        // Holds the same four items that the step rewards below give out. An item added there
        // needs a place here too if the two lists are to agree.
        _data.dragonNestAvailableRewards +=
        [
            .. new[] { Ids.Item.ExpPotion, Ids.Item.GoldPouch, Ids.Item.SupplyBox, Ids.Item.WeaponBox }.Select(
                (item, i) => new WPDDragonNestAvailableReward { rewardNo = i + 1, itemId = item }
            ),
        ];
        // Ids count from 1 in the order of Dungeons.Gates, so a step that names obstacle 0 matches
        // no gate.
        _data.dragonNestObstacles +=
        [
            .. Dungeons.Gates.Select(
                (z, i) =>
                    new WPDDragonNestObstacle
                    {
                        obstacleId = i + 1,
                        yPosition = floor,
                        zPosition = z,
                        scale = 1,
                    }
            ),
        ];
        // Hot ground, which hurts until the room behind it is cleared.
        _data.dragonNestTraps +=
        [
            .. new[] { (-4, -47, 2, 3), (4, -28, 2, 3), (-4, -8, 3, 4), (4, 6, 3, 4), (0, 30, 4, 5) }.Select(
                (trap, i) =>
                    new WPDDragonNestTrap
        {
            trapId = i + 1,
            templateName = "Fire_Trap",
            xPosition = trap.Item1,
            yPosition = floor,
            zPosition = trap.Item2,
            radius = 1.8f,
            damage = 400,
            activationStepNo = trap.Item3,
            deactivationStepNo = trap.Item4,
        })];
        foreach (
            var (i, (type, z, radius)) in new[]
            {
                (walk, -60f, 3f),
                (fight, Dungeons.Chambers[0], 8),
                (fight, Dungeons.Chambers[1], 8),
                (fight, Dungeons.Chambers[2], 8),
            }.Index()
        )
            _data.dragonNestSteps += [new()
            {
                // The index counts from 0 and the step number from 1, so each step names the gate
                // before it: step 1 names obstacle 0, which does not exist, step 2 names the first
                // gate and step 4 the third.
                stepNo = i + 1,
                type = type,
                targetTitleKey = "NEST_NAME",
                targetContentKey = $"NEST_STEP_{i + 1}",
                startDelayTime = 1,
                targetAreaDisplayed = type == walk,
                targetYPosition = floor,
                targetZPosition = z,
                targetRadius = radius,
                removeObstacleId = i,
                guideImageName = "frm_guide_npc01",
                guideTitleKey = "NEST_NAME",
                guideContentKey = $"NEST_GUIDE_{i + 1}",
            }];
        (int Step, int Item, int Count)[] rewards =
        [
            (2, Ids.Item.GoldPouch, 4),
            (3, Ids.Item.ExpPotion, 2),
            (4, Ids.Item.ExpPotion, 2),
            (4, Ids.Item.GoldPouch, 4),
            (4, Ids.Item.SupplyBox, 2),
            (4, Ids.Item.WeaponBox, 1),
        ];
        // rewardNo runs on through the whole list and does not start again with each step: step 4
        // has the numbers 3 to 6.
        _data.dragonNestStepRewards +=
        [
            .. rewards.Select(
                (reward, i) =>
                    new WPDDragonNestStepReward
                    {
                        stepNo = reward.Step,
                        rewardNo = i + 1,
                        itemRewardId = Reward(reward.Item, reward.Count),
                    }
            ),
        ];
    }
}

static partial class Dungeons
{
    public const int Nest = 125;

    public const int Whelp = 634, RubyWhelp = 635, Drake = 636;

    /// <summary>The horn that opens the nest. It is found in the ancient relic.</summary>
    public const int Horn = 36951;

    /// <summary>
    /// Must stay non-public, without parameters and returning Wave[], or Dungeons.All passes over
    /// it. The third argument is the step: none has 1, the walk, and step 4 has two waves, the
    /// drake and three whelps around the same chamber. A yaw of 180 looks towards lower z, where
    /// heroes come from.
    /// </summary>
    static Wave[] DragonNest() =>
    [
        Wave("DragonNest", 1, 2, Whelp, Ring(7, 7, z: Chambers[0])),
        Wave("DragonNest", 1, 3, RubyWhelp, Ring(7, 7, z: Chambers[1], turn: 25)),
        Wave("DragonNest", 1, 4, Drake, new Spot(0, .5f, 45, 180)),
        Wave("DragonNest", 1, 4, Whelp, Ring(3, 8, z: Chambers[2], turn: 60)),
    ];
}
