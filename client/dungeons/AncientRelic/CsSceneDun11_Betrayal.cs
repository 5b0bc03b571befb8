/*
 * Builds the scene of the ancient relic when the hero enters and then follows the manager's
 * events. Entering shows the monsters, the heroes, the obstacles that still stand and the traps.
 * Later, a step start removes an obstacle, a wave start adds monsters, and trap events refer to
 * the traps by their ids.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The ancient relic: gates that open room by room, and traps that strike at regular intervals.</summary>
public class CsSceneDun11_Betrayal : CsSceneIngamePartyDungeon
{
    static CsAncientRelic Relic => CsDungeonManager.AncientRelic!;

    protected override void SendEnter() => Dungeons.AncientRelicEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonAncientRelic();

    void OnEventAncientRelicEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster,
        Guid[] aguidSlow,
        int[] anRemovedObstacle
    )
    {
        // Null stands in the place of the heroes, because ShowHeroes adds them next, along with
        // the ids of those under a trap's effect.
        EnterAt(Relic.LocationId, position, flRotationY, guidPlaceInstanceId, null, aMonster);
        ShowHeroes(aHero, aguidSlow);
        // Obstacles that are already gone are left out: with 1, 2 and 3 in the data and 1 removed,
        // only 2 and 3 are created.
        foreach (var obstacle in Relic.AncientRelicObstacleList.Where(obstacle => !anRemovedObstacle.Contains(obstacle.ObstacleId)))
            CreateObstacle(
                obstacle.ObstacleId,
                new(obstacle.XPosition, obstacle.YPosition, obstacle.ZPosition),
                obstacle.YRotation,
                obstacle.Scale
            );
        // ShowTrap gets half the width, so 4 is passed as 2.
        foreach (var trap in Relic.AncientRelicTrapList)
            ShowTrap(trap.TrapId, trap.Position, trap.Width / 2);
    }

    void OnEventAncientRelicStepStart(int nRemoveObstacleId) => RemoveObstacle(nRemoveObstacleId);
    void OnEventAncientRelicWaveStart(PDAncientRelicMonsterInstance[] aMonster) => Array.ForEach(aMonster, ShowMonster);
    void OnEventAncientRelicFail() => ClearMonster();

    /// <summary>
    /// An id that isn't in the list gives a duration of 0 instead of an exception.
    /// </summary>
    void OnEventAncientRelicTrapActivated(int nTrapId) =>
        Run(FireTrap(nTrapId, Relic.AncientRelicTrapList.Find(trap => trap.TrapId == nTrapId)?.Duration ?? 0));

    void OnEventAncientRelicTrapHit(
        Guid guidHeroId,
        int nHp,
        int nDamage,
        int nHpDamage,
        long[] alRemoved,
        PDAbnormalStateEffectDamageAbsorbShield[] aShield
    ) => HitByTrap(guidHeroId, nHp, nDamage, nHpDamage, alRemoved, aShield, Relic.TrapPenaltyMoveSpeed);

    void OnEventAncientRelicTrapEffectFinished(Guid guidHeroId) => FreeFromTrap(guidHeroId);
}
