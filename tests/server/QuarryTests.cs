/*
 * Checks two things that features share: a quarry, which is a monster for one hero, and timed
 * work. Both report their end through callbacks, which the tests collect in _ends, while Pass
 * moves the game's time. The list is compared as a whole, so a missing, doubled or misplaced
 * report fails.
 */
using ClientCommon;
using Server;

namespace Tests.Server;

/// <summary>What features are built on: monsters for a single hero, and work that takes a while.</summary>
public sealed class QuarryTests : Table
{
    readonly List<string> _ends = [];
    Rules Quest => Game.The<MainQuests>();

    Hero HeroOf(Player player) => Game.People.Hero(player.HeroId)!;

    /// <summary>Releases a monster that is too far away to bite.</summary>
    Quarry Release(Player player, double lifetime = 20) =>
        Game.Run(() =>
            Game.The<Quarries>()
                .Release(
                    Quest,
                    HeroOf(player),
                    SmallWorld.Slime,
        new(HeroOf(player).Position.x, 0, 15),
        MonsterInstanceType.TreatOfFarmQuestMonster,
        lifetime,
        won => _ends.Add(won ? "won" : "lost")
    )
);

    [Fact]
    public void A_quarry_is_there_for_one_hero_and_for_a_limited_time()
    {
        var (player, friend) = (Enter("Ayla"), Enter("Bo"));
        var quarry = Release(player);
        var seen = Assert.Single(friend.Heard<SEBMonsterSpawnEventBody>()).monster;
        Assert.Equal(
            (quarry.Monster.InstanceId, true, player.HeroId, "Ayla"),
            (seen.instanceId, seen.isExclusive, seen.exclusiveHeroId, seen.exclusiveHeroName)
        );
        // Somebody else's blow takes no health from the quarry, however close he stands.
        friend.Hit(quarry.Monster.InstanceId, 1);
        Assert.Equal(quarry.Monster.MaxHp, quarry.Monster.Hp);
        while (quarry.Monster.Hp > 0)
            player.Hit(quarry.Monster.InstanceId, 1);
        Assert.Equal(["won"], _ends);
        Assert.Null(Game.The<Quarries>().Of(Quest, HeroOf(player)));

        var late = Release(player, lifetime: 3);
        Pass(2);
        // 3 seconds minus the 2 that passed leave about 1; the range allows for the steps in which
        // time moves.
        Assert.InRange(late.LifetimeLeft(Clock.GetLocalNow()), .5f, 1.5f);
        Pass(2);
        Assert.Equal(late.Monster.InstanceId, player.Heard<SEBMonsterRemovedEventBody>().Last().monsterInstanceId);
        var left = Release(player);
        // The place is remembered before the logout, to look there afterwards for a monster that
        // should be gone.
        var place = left.Monster.Place;
        player.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        Assert.Equal(["won", "lost", "lost"], _ends);
        Assert.DoesNotContain(left.Monster, place.Monsters.Values);
    }

    [Theory]
    [InlineData("done", "")]
    [InlineData("broken", "cancel")]
    [InlineData("broken", "fall")]
    [InlineData("broken", "leave")]
    [InlineData("broken", "other work")]
    [InlineData("done", "cancel of another feature")]
    public void Work_is_either_finished_or_interrupted(string end, string why)
    {
        var player = Enter("Ayla");
        var (work, hero) = (Game.The<TimedWork>(), HeroOf(player));
        // The work takes 2 seconds. It is interrupted after 1, and 2 more pass, beyond its planned
        // end, so work that was broken off would show if it were also finished.
        Game.Run(() => work.Begin(Quest, hero, 2, () => _ends.Add("done"), () => _ends.Add("broken")));
        Pass(1);
        Assert.Empty(_ends);
        // Breaking off is tied to the feature that began the work: the main quests' work goes on
        // when the sub quests cancel, but ends when they begin work of their own.
        Game.Run(() =>
        {
            if (why == "cancel") work.BreakOff(Quest, hero);
            if (why == "fall") hero.Sheet.Hp = 0;
            if (why == "leave") Game.The<Continents>().Leave(hero);
            if (why == "other work") work.Begin(Game.The<SubQuests>(), hero, 9, () => { });
            if (why == "cancel of another feature") work.BreakOff(Game.The<SubQuests>(), hero);
        });
        Pass(2);
        Assert.Equal([end], _ends);
    }
}
