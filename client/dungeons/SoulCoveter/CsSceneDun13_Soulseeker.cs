/*
 * Builds the soul coveter's floor from the server's events. On entering, obstacles go up only if
 * no wave has begun; each wave start shows its monsters and takes the obstacles away. It relies on
 * the manager setting the current wave before it raises the enter event.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The soul coveter's floor. Until the first wave, a curtain hides what is coming.</summary>
public class CsSceneDun13_Soulseeker : CsSceneIngamePartyDungeon
{
    protected override void SendEnter() => Dungeons.SoulCoveterEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonSoulCoveter();

    /// <summary>
    /// Empty when the game data is missing, so both loops over it simply do nothing.
    /// </summary>
    static List<CsSoulCoveterObstacle> Obstacles => CsDungeonManager.SoulCoveter?.SoulCoveterObstacleList ?? [];

    void OnEventSoulCoveterEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster
    )
    {
        EnterAt(CsDungeonManager.SoulCoveter?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId, aHero, aMonster);
        // A hero who arrives during a wave finds no curtain, because the wave start that would
        // remove it has already passed.
        if (Dungeons.SoulCoveterDifficultyWave == null)
            foreach (var obstacle in Obstacles)
                CreateObstacle(
                    obstacle.ObstacleId,
                    new(obstacle.XPosition, obstacle.YPosition, obstacle.ZPosition),
                    obstacle.YRotation,
                    obstacle.Scale
                );
    }

    void OnEventSoulCoveterWaveStart(PDSoulCoveterMonsterInstance[] aMonster)
    {
        Array.ForEach(aMonster, ShowMonster);
        // Runs at every wave, though the obstacles go at the first. RemoveObstacle is therefore
        // also called with ids that are no longer there, or never were for a hero who came late.
        foreach (var obstacle in Obstacles)
            RemoveObstacle(obstacle.ObstacleId);
    }

    /// <summary>
    /// Clears the monsters at once, without the delay that the ruins use.
    /// </summary>
    void OnEventSoulCoveterFail() => ClearMonster();
}
