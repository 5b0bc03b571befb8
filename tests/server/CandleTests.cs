/*
 * Checks how candles add up: a second one of the same kind lengthens the time left, another kind
 * starts afresh.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

public sealed class CandleTests : BraveWorld
{
    [Fact]
    public void A_candle_extends_one_of_its_kind_and_replaces_another()
    {
        var player = Veteran("Ayla", level: 20);
        Give(player, (Ids.Item.ExpScroll, 2), (Ids.Item.BrightCandle, 1));
        (float Left, float Factor) Light(int item) => (
            player
                .Ask<ExpScrollUseResponseBody>(new ExpScrollUseCommandBody { slotIndex = SlotOf(player, item) })
                .expScrollRemainingTime,
            Game.The<Scrolls>().FactorOf(HeroOf(player))
        );
        // The elements are evaluated in order: 1800, then 1800 + 1800 = 3600, then 600 with factor
        // 2, nothing carried over.
        Assert.Equal(
            [(1800, 1.5f), (3600, 1.5f), (600, 2)],
            new[] { Light(Ids.Item.ExpScroll), Light(Ids.Item.ExpScroll), Light(Ids.Item.BrightCandle) }
        );
    }
}
