/*
 * Puts a boss beside veteran heroes and checks how it fights, recovers, changes its target and
 * pays out. Boss places the monster straight into the hero's place, and the tests then let time
 * pass and look at the hits that the clients hear. Heroes are wounded, felled or healed by writing
 * to their sheet through Change, so the outcome does not hang on real fights. The last two tests
 * skip the fight and call Loot.Killed directly, because only the reward matters there.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>Bosses announce their great blow, and have to be beaten in one go.</summary>
public sealed class GreatBlowTests : BraveWorld
{
    /// <summary>
    /// The boss appears three units from the hero under the fixed id 500, which some tests use to
    /// hit it. A second boss in the same place would replace the first.
    /// </summary>
    Monster Boss(Player near, bool keepsWounds = false, bool hunts = true)
    {
        var hero = HeroOf(near);
        var row = Data.monsters.First(monster => monster.monsterId == Ids.Monster.OldTyrant);
        return hero.Place!.Monsters[500] = new(500, row, hero.Place, new(hero.Position.x + 3, hero.Position.y, hero.Position.z))
        {
            Hunts = hunts,
            KeepsWounds = keepsWounds,
        };
    }

    [Fact]
    public void A_great_blow_hits_everybody_who_is_still_there_when_it_lands()
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        var boss = Boss(ayla);
        // The time of the first great blow isn't fixed, so this waits up to 200 steps of .1
        // seconds. Both heroes are healed in each step, or ordinary blows might fell them first.
        for (var i = 0; boss.Announced == null; i++)
        {
            Assert.True(i < 200, "It never announces anything.");
            Pass(.1);
            Change(ayla, hero => hero.Sheet.Hp = 4000);
            Change(bo, hero => hero.Sheet.Hp = 4000);
        }
        var (skill, at) = (boss.Announced.Skill, boss.Announced.At);
        Assert.Contains(ayla.Heard<SEBMonsterSkillCastEventBody>(), cast =>
            cast.skillId == skill.skillId && cast.skillTargetPosition.DistanceTo(at) == 0
        );
        // Ayla steps out and back to the centre of the blow and then sends nothing more. She must
        // be hit although her last message is old by the time it lands.
        ayla.Walk(at with { z = at.z + 1 });
        ayla.Walk(at); // and stays, without saying so
        ayla.Heard<SEBHeroHitEventBody>();
        Pass(skill.ssStartDelay - 1.7);
        Assert.DoesNotContain(ayla.Heard<SEBHeroHitEventBody>(), hit => hit.hitResult.skillId == skill.skillId);
        // Bo stands one unit beyond hitAreaValue1 from the centre. The expected list holds Ayla
        // once, so he must be missed and she must not be hit twice.
        bo.Walk(new(at.x, at.y, at.z - skill.hitAreaValue1 - 1));
        Pass(1);
        Assert.Equal(
            [ayla.HeroId],
            ayla.Heard<SEBHeroHitEventBody>().Where(hit => hit.hitResult.skillId == skill.skillId).Select(hit => hit.heroId)
        );
    }

    [Fact]
    public void A_hero_who_holds_a_boss_off_and_shoots_is_reached_anyway()
    {
        var ayla = Veteran("Ayla");
        var boss = Boss(ayla);
        var away = boss.Position with { z = boss.Position.z + 12 };
        for (var blow = 0; blow < 10; blow++)
        {
            // The client reports the boss 12 or 13 units off in turn, so that each report moves
            // it. Ten such pushes, each with a shot, must not keep the boss from striking back
            // within five seconds.
            ayla.Tell(new CEBMonsterMoveEventBody { instanceId = boss.InstanceId, position = away with { z = away.z + blow % 2 } });
            ayla.Hit(boss.InstanceId, skillId: 1);
        }
        ayla.Heard<SEBHeroHitEventBody>();
        Pass(5);
        Assert.NotEmpty(ayla.Heard<SEBHeroHitEventBody>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_boss_recovers_when_everybody_has_fallen_but_not_in_the_story(bool keepsWounds)
    {
        var ayla = Veteran("Ayla");
        var boss = Boss(ayla, keepsWounds);
        Pass(.6);
        ayla.Hit(500, skillId: 1);
        Assert.True(boss.Hp < boss.MaxHp);
        Change(ayla, hero => hero.Sheet.Hp = 0);
        Pass(1);
        // An ordinary boss is back at full health a second after the last hero fell; one that
        // keeps its wounds is not.
        Assert.Equal(!keepsWounds, boss.Hp == boss.MaxHp);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_monster_stays_wounded_while_a_companion_of_the_fallen_hero_fights_on(bool hunts)
    {
        var (ayla, bo) = (Veteran("Ayla"), Veteran("Bo"));
        var boss = Boss(ayla, hunts: hunts);
        foreach (var player in (Player[])[ayla, bo])
            player.Hit(500, skillId: 1);
        Pass(.6);
        var hp = boss.Hp;
        // Both heroes have hit the boss, so either may own it. The owner is the one to fall, which
        // forces the boss to pass to the survivor with its health unchanged.
        Change(boss.Owner == HeroOf(ayla) ? ayla : bo, hero => hero.Sheet.Hp = 0);
        Pass(1);
        Assert.Equal((hp, true), (boss.Hp, boss.Owner is { Sheet.Hp: > 0 }));
    }

    [Fact]
    public void A_revived_hero_is_safe_for_a_moment_unless_it_attacks()
    {
        var ayla = Veteran("Ayla");
        ayla.Ask<ContinentExitForExpDungeonEnterResponseBody>(new ContinentExitForExpDungeonEnterCommandBody { difficulty = 1 });
        ayla.PlaceId = ayla.Ask<ExpDungeonEnterResponseBody>(new ExpDungeonEnterCommandBody()).placeInstanceId;
        var boss = Boss(ayla);
        // After getting up, four seconds must pass without a hit, and a hit must come within the
        // next five. The second time an attack gives the protection away, and the same four
        // seconds bring a hit.
        GetUp();
        Pass(4);
        Assert.Empty(ayla.Heard<SEBHeroHitEventBody>());
        Pass(5);
        Assert.NotEmpty(ayla.Heard<SEBHeroHitEventBody>());

        GetUp();
        ayla.Hit(boss.InstanceId, skillId: 1);
        Pass(4);
        Assert.NotEmpty(ayla.Heard<SEBHeroHitEventBody>());

        // Fells the hero by hand, so the fall has to be told by hand too. The revival is asked for
        // only after the waiting time, and the hits heard until then are dropped so that they
        // don't count against the protection.
        void GetUp()
        {
            Change(ayla, hero =>
            {
                hero.Sheet.Hp = 0;
                Game.The<Battle>().TellFall(hero.Place!, hero.Id, new PDHeroAttacker());
            });
            Pass(Data.expDungeon.safeRevivalWaitingTime);
            ayla.Heard<SEBHeroHitEventBody>();
            ayla.Ask<ExpDungeonReviveResponseBody>(new ExpDungeonReviveCommandBody());
        }
    }

    [Theory]
    [InlineData(Ids.Monster.OldTyrant, 7)]
    [InlineData(Ids.Monster.IceHulk, 1)]
    public void A_monster_as_tough_as_a_herd_gives_as_much_experience(int monsterId, int kills)
    {
        var ayla = Veteran("Ayla");
        var row = Data.monsters.First(monster => monster.monsterId == monsterId);
        // With Exp at 0, the sheet afterwards shows exactly what the kill gave: seven ordinary
        // kills of its level for OldTyrant, one for IceHulk.
        Change(ayla, hero => (hero.Sheet.Level, hero.Sheet.Exp) = (28, 0));
        Change(ayla, hero => Game.The<Loot>().Killed(hero, new(Game.NewId(), row, hero.Place!, hero.Position)));
        Assert.Equal(kills * Numbers.KillExp(row.level), HeroOf(ayla).Sheet.Exp);
    }

    [Fact]
    public void A_hero_with_plenty_of_an_item_finds_purses_instead()
    {
        var ayla = Veteran("Ayla");
        var boar = Data.monsters.First(monster => monster.monsterId == Ids.Monster.LeafBoar);
        void Hunt(int count)
        {
            for (var i = 0; i < count; i++)
                Change(ayla, hero => Game.The<Loot>().Killed(hero, new(Game.NewId(), boar, hero.Place!, hero.Position)));
        }
        Hunt(40);
        var found = CountOf(ayla, Ids.Item.FeatherDust);
        Assert.True(found > 0);
        Give(ayla, (Ids.Item.FeatherDust, 200));
        var purses = CountOf(ayla, Ids.Item.GoldPouch);
        // With more than 200 pieces in the bag, 400 further kills must add none. What turns up
        // instead is a matter of chance, so the purses are only held to a range of 2 to 20.
        Hunt(400);
        Assert.Equal(found + 200, CountOf(ayla, Ids.Item.FeatherDust));
        Assert.InRange(CountOf(ayla, Ids.Item.GoldPouch) - purses, 2, 20);
        Assert.DoesNotContain(IllustratedBookFacts.Found, page => CountOf(ayla, IllustratedBookFacts.PageItem + page.Page) > 1);
    }
}
