/*
 * Describes six story dungeons as a start spot and a list of steps: go somewhere, fight, or watch
 * a scene. Dungeon writes the dungeon row, then one row per step, then a guide text for the steps
 * during which a hero can read. Gate afterwards adds an obstacle and links it to the step that
 * removes it, so it has to be called after the Dungeon call that creates that step.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>
/// The short dungeons of the main story, each for a single hero. Most use a copy of a continent's map. Staged scenes and monsters that call
/// for help need the scene Dun01_Quest1.
/// </summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// The type of a step decides what its row contains: a fight brings a monster arrangement and
    /// rewards, a scene brings a duration, and a walk has neither.
    /// </summary>
    const int GoThere = 1, FightThere = 2, WatchThere = 3;

    [Feature]
    void MainQuestDungeons()
    {
        // The steps are numbered by their order here, from 1. Two fights at the same spot are no
        // slip of copying: each is a step with its own arrangement number, so the second follows
        // the first as another wave.
        Dungeon(Ids.Dungeon.MillNight, Village, Ids.Location.MillNight, level: 3, start: new(-36, 1.48f, 21, 320),
            (GoThere, new(-43, 4.52f, 31)), (FightThere, new(-42, 4.52f, 30)), (FightThere, new(-42, 4.52f, 30)));
        Dungeon(Ids.Dungeon.OldGate, Gorge, Ids.Location.OldGate, level: 9, start: new(46, 1.4f, -43, 95),
            (GoThere, new(56, 1.02f, -45)), (FightThere, new(60, 1.02f, -45)), (FightThere, new(60, 1.02f, -45)));
        Dungeon(Ids.Dungeon.Shore, Bay, Ids.Location.Shore, level: 14, start: new(4, 1.82f, -10, 140),
            (GoThere, new(11, 1.52f, -18)),
            (FightThere, new(12, 1.27f, -28)),
            (FightThere, new(12, 1.27f, -28)),
            (FightThere, new(12, 1.27f, -28))
        );
        Dungeon(Ids.Dungeon.LampInTheWood, Wood, Ids.Location.LampInTheWood, level: 21, start: new(-30, 1.36f, 12, 330),
            (GoThere, new(-39, 8.09f, 31)),
            (FightThere, new(-36, 8.64f, 30)),
            (FightThere, new(-36, 8.64f, 30)),
            (FightThere, new(-36, 8.64f, 30))
        );
        // Steps 2 and 5 are the fights, and 4 is the scene, whose fourth number, 180, becomes the
        // rotation at which it starts.
        Dungeon(Ids.Dungeon.OtherSide, "Dun01_Quest1", Ids.Location.OtherSide, level: 27, start: new(0, .5f, 51, 180),
            (GoThere, new(0, .5f, 41)),
            (FightThere, new(0, .5f, 36)),
            (GoThere, new(0, .5f, -5)),
            (WatchThere, new(0, .5f, -3, 180)),
            (FightThere, new(0, .5f, -4))
        );
        // The gate stands at z 19, between the first fight at 36 and the walk to -5. That walk is
        // step 3, so the way opens just when it is needed; a step inserted earlier must also move
        // openFrom.
        Gate(Ids.Dungeon.OtherSide, openFrom: 3, new(0, .5f, 19));
        Dungeon(Ids.Dungeon.FifthLight, Pass, Ids.Location.FifthLight, level: 30, start: new(2.5f, 4.78f, 17.4f, 337),
            (GoThere, new(-6, 9.33f, 26)),
            (FightThere, new(-6, 9.33f, 26)),
            (FightThere, new(-6, 9.33f, 26)),
            (FightThere, new(-6, 9.33f, 26))
        );
    }

    /// <summary>Each fight is worth a minute of hunting, on top of what the quest gives.</summary>
    void Dungeon(int id, string scene, int location, int level, Spot start, params (int Type, Spot At)[] steps)
    {
        // The area is a square of 200 around the origin, from -100 to 100 on both axes, so the
        // start and the steps have to lie within it.
        _data.mainQuestDungeons += [new()
        {
            dungeonId = id,
            nameKey = $"DUNGEON_NAME_{id}",
            descriptionKey = $"DUNGEON_DESC_{id}",
            sceneName = scene,
            startDelayTime = 2,
            limitTime = 900,
            exitDelayTime = 20,
            startXPosition = start.X,
            startYPosition = start.Y,
            startZPosition = start.Z,
            startRadius = 1,
            startYRotation = start.Yaw,
            safeRevivalWaitingTime = 5,
            guideDisplayInterval = 4,
            locationId = location, x = -100, z = -100, xSize = 200, zSize = 200,
        }];
        // The arrangement number of a fight is its step number, not a count of fights: OtherSide
        // uses 2 and 5. Steps of other types get 0 there, and rewards made from 0. The level of
        // the dungeon, not that of the hero, sets what a fight pays.
        _data.mainQuestDungeonSteps += [.. steps.Select((step, i) => new WPDMainQuestDungeonStep
        {
            dungeonId = id,
            step = i + 1,
            type = step.Type,
            targetTitleKey = $"DUNGEON_NAME_{id}",
            targetContentKey = $"DUNGEON_STEP_{id}_{i + 1}",
            targetXPosition = step.At.X,
            targetYPosition = step.At.Y,
            targetZPosition = step.At.Z,
            targetRadius = 4,
            targetMonsterArrangeNo = step.Type == FightThere ? i + 1 : 0,
            directingDuration = step.Type == WatchThere ? 15 : 0,
            directingStartYRotation = step.At.Yaw,
            expRewardId = Exp(step.Type == FightThere ? Worth(level, 1) : 0),
            goldRewardId = Gold(step.Type == FightThere ? Purse(level, 1) : 0),
        })];
        // Nobody can read while a staged scene covers the screen.
        var spoken = steps.Index().Where(step => step.Item.Type != WatchThere);
        // The steps are indexed before the scenes are filtered out, so the guides keep the true
        // step numbers: OtherSide has guides for 1, 2, 3 and 5. Filtering first would attach the
        // text of step 5 to the scene.
        _data.mainQuestDungeonGuides += [.. spoken.Select(step => new WPDMainQuestDungeonGuide
        {
            dungeonId = id,
            step = step.Index + 1,
            no = 1,
            imageName = id switch
            {
                Ids.Dungeon.MillNight => "frm_guide_npc01",
                Ids.Dungeon.OldGate or Ids.Dungeon.OtherSide => "frm_guide_stones",
                Ids.Dungeon.FifthLight => "frm_guide_guard",
                _ => "frm_guide_voice",
            },
            titleKey = $"DUNGEON_NAME_{id}",
            contentKey = $"DUNGEON_GUIDE_{id}_{step.Index + 1}",
        })];
    }
    /// <summary>Closes the way until a step begins that leads through it.</summary>
    void Gate(int dungeonId, int openFrom, Spot at)
    {
        // Obstacles are numbered from 1 within each dungeon, counted before the new row is added.
        var id = 1 + _data.mainQuestDungeonObstacles.Count(row => row.dungeonId == dungeonId);
        _data.mainQuestDungeonObstacles += [new()
        {
            dungeonId = dungeonId,
            obstacleId = id,
            xPosition = at.X,
            yPosition = at.Y,
            zPosition = at.Z,
            yRotation = at.Yaw,
            scale = 1,
        }];
        // First throws if the step doesn't exist. A step holds a single obstacle id, so a second
        // gate opened by the same step would displace the first.
        _data.mainQuestDungeonSteps.First(step => step.dungeonId == dungeonId && step.step == openFrom).removeObstacleId = id;
    }
}
