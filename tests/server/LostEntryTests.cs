using ClientCommon;
using Server;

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

    /// <summary>The vault pays each room at once.</summary>
    [Fact]
    public void It_is_not_given_back_to_who_has_been_paid()
    {
        var player = Veteran("Ayla", level: 25);
        Means(player);
        player.Ask<ContinentExitForGoldDungeonEnterResponseBody>(new ContinentExitForGoldDungeonEnterCommandBody { difficulty = 1 });
        player.Ask<GoldDungeonEnterResponseBody>(new GoldDungeonEnterCommandBody());
        for (var seconds = 0; seconds < 300 && player.Heard<SEBGoldDungeonStepCompletedEventBody>().Length == 0; seconds++)
        {
            Change(player, hero => Array.ForEach(hero.Place!.Monsters.Values.ToArray(), thief => Game.The<Monsters>().Hurt(thief, hero, thief.Hp)));
            Pass(1);
        }
        Assert.Equal(1, player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }).goldDungeonDailyPlayCount);
    }
}
