using ClientCommon;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Server;

public sealed class CandleTests : BraveWorld
{
    const int Bright = 1102;

    protected override WPDGameDatas Data { get; } = WithBrightCandle(World.Build());

    /// <summary>The sample world has only one kind of candle.</summary>
    internal static WPDGameDatas WithBrightCandle(WPDGameDatas data)
    {
        data.items =
        [
            .. data.items,
            new()
            {
                itemId = Bright,
                itemType = data.items.Single(item => item.itemId == Ids.Item.ExpScroll).itemType,
                requiredMaxHeroLevel = 30,
                usingType = 1,
                value1 = 60,
                value2 = 10_000,
            },
        ];
        return data;
    }

    [Fact]
    public void A_candle_extends_one_of_its_kind_and_replaces_another()
    {
        var player = Veteran("Ayla", level: 20);
        Give(player, (Ids.Item.ExpScroll, 2), (Bright, 1));
        (float Left, float Factor) Light(int item) => (
            player
                .Ask<ExpScrollUseResponseBody>(new ExpScrollUseCommandBody { slotIndex = SlotOf(player, item) })
                .expScrollRemainingTime,
            Game.The<Scrolls>().FactorOf(HeroOf(player))
        );
        Assert.Equal([(1800, 1.5f), (3600, 1.5f), (60, 2)], new[] { Light(Ids.Item.ExpScroll), Light(Ids.Item.ExpScroll), Light(Bright) });
    }
}
