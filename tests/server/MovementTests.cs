using ClientCommon;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Server;

/// <summary>Modified clients that report more than their heroes can have run. The server knows the ground, like the real one.</summary>
public sealed class MovementTests : BraveWorld
{
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] }, Ground = new(SceneTest.Library) });

    /// <param name="before">the seconds for which it stood still, or 0 if it was seen running all the time</param>
    /// <param name="least">how many metres of the way it must have behind it at once</param>
    [Theory]
    [InlineData(Ids.Continent.Cinder, 9, -11, 44, 60, 60, false, 10, 15)] // a leap through the air
    [InlineData(Ids.Continent.Cinder, 9, -11, 44, 0, 0, false, 0, 4)] // there was no pause in the line to make up for
    [InlineData(Ids.Continent.Cinder, 9, -11, 44, 0, 60, true, 15, 21)]
    [InlineData(Ids.Continent.Cinder, 9, -11, 10, 0, 2, false, 10, 10.1f)] // a slow line
    [InlineData(Ids.Continent.GilderWood, 46.1f, -25, -5.5f, 0, 60, false, 10, 15)] // across a river, which is a long way
    public void A_hero_gets_nowhere_sooner_than_by_running_but_always_arrives(
        int continentId,
        float x,
        float z,
        float ahead,
        float height,
        float before,
        bool rides,
        float least,
        float most
    )
    {
        var player = Join();
        player.LogIn();
        player.Create("Ayla");
        Change(player, hero =>
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.ContinentNationId, hero.Sheet.Position) = (
                30,
                continentId,
                hero.Sheet.NationId,
                new(x, .5f, z)
            )
        );
        player.EnterWorld();
        var hero = HeroOf(player);
        if (rides)
        {
            Change(player, hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
            player.Ask<MountEquipResponseBody>(new MountEquipCommandBody { mountId = Ids.Mount.Stag });
            player.Ask<MountGetOnResponseBody>(new MountGetOnCommandBody());
        }
        void Report(PDVector3 at) =>
            player.Tell(new CEBMoveEventBody { heroId = player.HeroId, placeInstanceId = player.PlaceId, position = at });
        (PDVector3, float Length, bool)? Way(PDVector3 to) => Game.Ground!.Walk(hero.Position, to, hero.Place!.Scene!, 1000);
        // The ground comes from another thread.
        Patience.Until(() => Way(hero.Position) != null);

        Pass(before);
        for (var step = 0; before == 0 && step < 40; step++)
        {
            Clock.Pass(.125);
            Report(hero.Position with { z = hero.Position.z + (step < 20 ? .65f : -.65f) });
        }
        var goal = hero.Position with { z = hero.Position.z + ahead };
        var far = Way(goal)!.Value.Length;
        Report(goal with { y = goal.y + height });
        Assert.InRange(far - Way(goal)!.Value.Length, least, most);
        Assert.InRange(hero.Position.y, -5, 5);
        Pass(60);
        Assert.InRange(hero.Position.DistanceTo(goal), 0, 1);
    }

    /// <summary>Its reports must not be taken for those from before.</summary>
    [Fact]
    public void A_hero_who_gets_up_beside_where_it_fell_can_walk_back_there()
    {
        var player = Enter("Ayla");
        var hero = HeroOf(player);
        var (x, y, z) = (hero.Position.x, hero.Position.y, hero.Position.z);
        Game.Run(() => Game.The<Movement>().Put(hero, new(x + 1, y, z), 0));
        player.Walk(new(x - 1, y, z));
        Assert.InRange(hero.Position.x, x - 1.1f, x - .9f);
    }
}
