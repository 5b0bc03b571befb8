using ClientCommon;

namespace Tests.Server;

/// <summary>What an entry into a dungeon is worth when the connection breaks in the middle of it.</summary>
public sealed class LostEntryTests : BraveWorld
{
    (int Plays, int Stamina) Means(Player player)
    {
        var login = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        player.PlaceId = player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody()).placeInstanceId;
        return (login.expDungeonDailyPlayCount, login.stamina);
    }

    [Fact]
    public void It_is_given_back_once_a_day()
    {
        var player = Veteran("Ayla", level: 25);
        var (_, rested) = Means(player);
        var price = Data.expDungeon.requiredStamina;
        (int, int)[] after = [(0, rested), (1, rested - price)];
        foreach (var expected in after)
        {
            player.Ask<ContinentExitForExpDungeonEnterResponseBody>(new ContinentExitForExpDungeonEnterCommandBody { difficulty = 1 });
            var entry = player.Ask<ExpDungeonEnterResponseBody>(new ExpDungeonEnterCommandBody());
            Assert.Equal((1, rested - price), (entry.playCount, entry.stamina));
            Assert.Equal(expected, Means(player));
        }
    }
}
