/*
 * Redraws the trade ship's points and step progress on three events; without a current step, the
 * step number is 0.
 */
namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    [Hears("EventTradeShipEnter", "EventTradeShipStepStart", "EventTradeShipPointAcquisition")]
    void DrawTradeShip() =>
        DrawPoints(Dungeons.TradeShipPoint, Dungeons.TradeShipStep?.StepNo ?? 0, Data.TradeShip.TradeShipStepList.Count);
}
