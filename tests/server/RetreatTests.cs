/*
 * Brings a hero and a monster together and then takes the hero away, by walking or by cutting the
 * connection. Whether the monster has given up is read from its owner and health on the server and
 * from the hits that the hero's client has heard. Heard also forgets what it returns, so a check
 * covers only the time since the one before.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>Where monsters give up a hero who withdraws, and where they don't.</summary>
public sealed class RetreatTests : BraveWorld
{
    [Fact]
    public void The_boss_of_a_tale_stays_wounded_however_far_the_hero_backs_away()
    {
        var ayla = Veteran("Ayla", level: 10);
        ayla.Ask<ContinentExitForStoryDungeonEnterResponseBody>(
            new ContinentExitForStoryDungeonEnterCommandBody { dungeonNo = 1, difficulty = 1 }
        );
        ayla.PlaceId = ayla.Ask<StoryDungeonEnterResponseBody>(new StoryDungeonEnterCommandBody()).placeInstanceId;
        var place = HeroOf(ayla).Place!;
        Pass(6);
        ayla.Walk(new(0, 0, -60));
        Monster? boss = null;
        // The boss isn't there at first. Each round without her kills everything in the place, and
        // the next one waits two seconds before looking again; after four rounds the range check
        // ends the test instead of letting it loop for ever.
        for (var room = 0; boss == null; room++)
        {
            Assert.InRange(room, 0, 3);
            Pass(2);
            boss = place.Monsters.Values.SingleOrDefault(monster => monster.Row.monsterId == Dungeons.Mistress);
            if (boss == null)
                Change(ayla, hero => Array.ForEach([.. place.Monsters.Values], monster => Game.The<Monsters>().Hurt(monster, hero, monster.Hp)));
        }
        ayla.Walk(boss.Home with { z = boss.Home.z - 3 });
        ayla.Hit(boss.InstanceId, skillId: 1);
        var wounded = boss.Hp;
        Assert.True(wounded < boss.MaxHp);
        foreach (var z in new[] { 10, -20, -50, -70 })
        {
            ayla.Walk(new(0, 0, z));
            Pass(1);
            // Health is refilled at each stop, because the boss must not lose her target through
            // the hero's death.
            Change(ayla, hero => hero.Sheet.Hp = 100_000);
        }
        Assert.Equal((wounded, MonsterOwnerType.Target, HeroOf(ayla)), (boss.Hp, boss.OwnerType, boss.Owner));
    }

    [Fact]
    public void A_herd_leaves_heroes_alone_who_have_come_to_talk_unless_they_attack()
    {
        var ayla = Veteran("Ayla");
        var place = HeroOf(ayla).Place!;
        var npc = Data.npcs.First(npc => npc.continentId == place.ContinentId);
        var row = Data.monsters.Single(monster => monster.monsterId == Ids.Monster.RubyScarab);
        // At 14 units from the NPC the scarab attacks; at 3 units, further down, it leaves the
        // hero alone.
        var home = new PDVector3(npc.xPosition + 14, 0, npc.zPosition);
        var scarab = place.Monsters[500] = new(500, row, place, home)
        {
            Herd = new(place.ContinentId, row.monsterId, new(home.x, home.y, home.z), 1, 1, 60),
        };
        ayla.Walk(home);
        Pass(1);
        Assert.NotEmpty(ayla.Heard<SEBHeroHitEventBody>());

        ayla.Walk(new(npc.xPosition + 3, 0, npc.zPosition));
        // The scarab is set on top of the hero, so that distance is no reason for the quiet. Hits
        // already under way get half a second and are then thrown out unread.
        scarab.Position = HeroOf(ayla).Position;
        Pass(.5);
        ayla.Heard<SEBHeroHitEventBody>();
        Pass(10);
        Assert.Empty(ayla.Heard<SEBHeroHitEventBody>());

        scarab.Position = HeroOf(ayla).Position;
        ayla.Hit(scarab.InstanceId, skillId: 1);
        Pass(1);
        Assert.NotEmpty(ayla.Heard<SEBHeroHitEventBody>());
    }

    /// <summary>Nobody else is in the land meanwhile.</summary>
    [Theory, InlineData(5, true), InlineData(900, false)]
    public void A_peaceful_monster_fights_on_after_a_broken_line_but_not_for_ever(double secondsAway, bool fightsOn)
    {
        var ayla = Veteran("Ayla");
        ayla.Walk(new(0, 0, -60));
        var (place, at) = (HeroOf(ayla).Place!, HeroOf(ayla).Position);
        var row = Data.monsters.Single(monster => monster.monsterId == Ids.Monster.DewSlime);
        var slime = place.Monsters[500] = new(500, row, place, at with { x = 2 }, strength: 99) { OffenseFactor = .01f };
        ayla.Hit(slime.InstanceId, skillId: 1);
        Pass(1);
        Assert.Equal((MonsterOwnerType.Target, true), (slime.OwnerType, slime.Hp < slime.MaxHp));

        // The connection breaks without a farewell, and the same token logs in again later. After
        // 5 seconds the slime is still wounded and hits; after 900 it has its full health back and
        // stays peaceful.
        ayla.Channel.Dispose();
        Pass(secondsAway);
        var again = Join(ayla.Token);
        again.LogIn();
        again.EnterWorld(ayla.HeroId);
        Pass(10);
        Assert.Equal((fightsOn, fightsOn), (again.Heard<SEBHeroHitEventBody>().Length > 0, slime.Hp < slime.MaxHp));
    }
}
