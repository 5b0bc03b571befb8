/*
 * Ties automatic play to the trade ship and centres it on the start position in the game data.
 */
namespace Mrvn;

public class CsPlayThemeDungeonTradeShip : CsPlayThemeDungeonFast
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.TradeShip;
    protected override Vector3 Centre => new(Data.TradeShip.StartXPosition, Data.TradeShip.StartYPosition, Data.TradeShip.StartZPosition);
}
