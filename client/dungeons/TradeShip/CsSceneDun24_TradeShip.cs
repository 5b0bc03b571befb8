/*
 * Runs the trade ship's scene. SendEnter asks to enter, the enter event then places the heroes,
 * the monsters and the obstacles that still stand, and a step start removes that step's obstacles
 * and shows its monsters. Both handlers read the current step from the manager, so it has to be
 * set before these events are raised.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The trade ship: the way to the next deck opens when the current one is clear.</summary>
public class CsSceneDun24_TradeShip : CsSceneIngamePartyDungeon
{
    static CsTradeShip Ship => CsDungeonManager.TradeShip!;

    protected override void SendEnter() => Dungeons.TradeShipEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonTradeShip();

    void OnEventTradeShipEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster
    )
    {
        EnterAt(Ship.LocationId, position, flRotationY, guidPlaceInstanceId, aHero, aMonster);
        if (Dungeons.TradeShipStep == null)
            Run(DirectingByDungeonEnter());
        // An obstacle stands while the current step is below its RemoveStepNo. A hero who joins
        // during step 3 gets those with 4 or more; without a step, 0 is compared.
        foreach (
            var obstacle in Ship.TradeShipObstacleList.Where(obstacle => (Dungeons.TradeShipStep?.StepNo ?? 0) < obstacle.RemoveStepNo)
        )
            CreateObstacle(
                obstacle.ObstacleId,
                new(obstacle.XPosition, obstacle.YPosition, obstacle.ZPosition),
                obstacle.YRotation,
                obstacle.Scale
            );
    }

    void OnEventTradeShipStepStart(
        PDTradeShipMonsterInstance[] aMonster,
        PDTradeShipAdditionalMonsterInstance[] aAdditional,
        PDTradeShipObjectInstance[] aObject
    )
    {
        foreach (var obstacle in Ship.TradeShipObstacleList.Where(obstacle => obstacle.RemoveStepNo == Dungeons.TradeShipStep?.StepNo))
            RemoveObstacle(obstacle.ObstacleId);
        // The three arrays have different element types, so they are joined as their common base,
        // objects first.
        foreach (var monster in (PDMonsterInstance[])[.. aObject, .. aMonster, .. aAdditional])
            ShowMonster(monster);
    }

    void OnEventTradeShipClear() => ShowVictory();
    void OnEventTradeShipFail() => LetMonstersFall();
}
