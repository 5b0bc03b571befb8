/*
 * Places one monster near one hero and checks how it moves when the server, not the hero's client,
 * leads it. Each test adds its herd to the list shared with the server setup and adjusts the
 * monster's data row where needed, and only then lets Ayla join. After that it reads the monster
 * twice, as the server's object and as the node on the client's screen. Waiting is done on states
 * of the server's monster, since the number of frames a way takes is not fixed.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>Monsters that the server leads after a hero, because his client has kept them away from him.</summary>
public sealed class MonsterWayTests : SceneTest
{
    /// <summary>
    /// Open puts this very list into the setup, so a test must add its herd before it calls Play.
    /// </summary>
    readonly List<Herd> _herds = [];

    protected override Game Open() => new(Setup with { Wild = new() { Herds = _herds } });

    [Theory]
    [InlineData(Ids.Continent.Cinder, 9.2f, -11.6f, 7, -17, true)]
    [InlineData(Ids.Continent.GilderWood, 46.1f, -25, 46.5f, -30.5f, false)]
    public void A_monster_comes_around_a_rock_but_not_around_a_river_and_is_seen_where_it_strikes(
        int continentId,
        float x,
        float z,
        float heroX,
        float heroZ,
        bool comes
    )
    {
        Burst = 1; // on a bad line, the player sees its way a second later
        // A tiny radius and a count of one fix the starting point and allow Single() below; the
        // long respawn time keeps a second monster from appearing during the test.
        _herds.Add(new(continentId, Ids.Monster.PondRoller, new(x, .5f, z), Radius: .01f, Count: 1, RespawnSeconds: 600));
        Data.monsters.Single(row => row.monsterId == Ids.Monster.PondRoller).patrolRange = 0;
        var client = Play("Ayla", equip: hero =>
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.ContinentNationId, hero.Sheet.Position) = (
                29,
                continentId,
                hero.Sheet.NationId,
                new(heroX, .5f, heroZ)
            )
        );
        var hero = Game.People.Hero(client.HeroId)!;
        var monster = hero.Place!.Monsters.Values.Single();
        var seen = client.Do(() => CsIngameData.Instance.Scene!.Node.FindAll<CsMonster>().Single());

        // One point of damage draws the monster to the hero without bringing it near death.
        void Hit() => Game.Run(() => Game.The<global::Server.Monsters>().Hurt(monster, hero, 1));
        Hit();
        Until(() => monster.OwnerType == MonsterOwnerType.Target);
        // The ground comes from another thread, which may be slow on a busy machine.
        Patience.Until(() =>
            Game.Ground!.Toward(hero.Position, monster.Position, monster.Place.Scene!, 1) is not { } next
            || next.DistanceTo(monster.Position) > 0
        );
        monster.KeptOff = 10;
        Hit();
        // The blows were dealt directly on the server, so the client's figure is set to the same
        // value here. The comparison at the end then shows whether later changes, such as healing,
        // reached the client.
        client.Do(() => seen.Hp = monster.Hp);
        for (var frame = 0; frame < 300; frame++)
        {
            Steps(1);
            var (shown, at) = (client.Do(() => seen.Node.Position), monster.Position);
            // Height is left out: only the distance on the ground between the shown and the real
            // place counts, and it may not exceed 3 in any of the 300 frames.
            Assert.InRange(Vector2.Distance(new(shown.X, shown.Z), new(at.x, at.z)), 0, 3);
        }
        // A monster that finds a way has a cast planned and still lacks the points it lost. One
        // stopped by the river has no cast and is back at full health.
        Assert.Equal((comes, !comes), (monster.NextCast != default, monster.Hp == monster.MaxHp));
        Assert.Equal(monster.Hp, client.Do(() => seen.Hp));
    }

    [Fact]
    public void A_monster_that_has_struck_its_last_blow_gets_all_the_way_home()
    {
        const float x = -34, z = -52, away = 12;
        _herds.Add(new(Ids.Continent.GilderWood, Ids.Monster.WoodTyrant, new(x, .7f, z), Radius: .01f, Count: 1, RespawnSeconds: 600));
        // One blow kills the hero, which leaves the monster without a target and sends it home.
        Data.monsters.Single(row => row.monsterId == Ids.Monster.WoodTyrant).physicalOffense = 1_000_000;
        var client = Play("Ayla", equip: hero =>
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.ContinentNationId, hero.Sheet.Position) = (
                29,
                Ids.Continent.GilderWood,
                hero.Sheet.NationId,
                new(x, .7f, z + away)
            )
        );
        var monster = Game.People.Hero(client.HeroId)!.Place!.Monsters.Values.Single();
        var seen = client.Do(() => CsIngameData.Instance.Scene!.Node.FindAll<CsMonster>().Single());
        float Away() => client.Do(() => Vector2.Distance(new(seen.Node.Position.X, seen.Node.Position.Z), new(x, z)));
        Until(() => monster.HomeAt != default);
        // The hero stood 12 from the herd, so the monster must turn back between 6 and 12 from
        // home; less would mean that it had hardly set out.
        Assert.InRange(Away(), away / 2, away);
        Until(() => monster.HomeAt == default);
        Settle();
        Assert.InRange(Away(), 0, 1);
    }

    [Fact]
    public void A_monster_of_a_herd_on_a_slope_stands_on_the_ground()
    {
        const float hill = 63;
        _herds.Add(new(Ids.Continent.LanternfallPass, Ids.Monster.NightWolf, new(0, .59f, hill), Radius: .01f, Count: 1, RespawnSeconds: 600));
        var client = Play("Ayla", equip: hero =>
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.ContinentNationId, hero.Sheet.Position) = (
                29,
                Ids.Continent.LanternfallPass,
                hero.Sheet.NationId,
                new(0, .59f, hill + 25)
            )
        );
        // The herd's height is only a rough value for the slope, so the client's agent must find
        // the mesh there by itself.
        Until(() => client.Do(() => CsIngameData.Instance.Scene!.Node.FindAll<CsMonster>().Single().Node.Get<Agent>().OnMesh));
    }
}
