/*
 * Enters the infinite war and checks how the server's champions, its herds and the score table
 * behave. The tests read champions and monsters from the hero's place on the server, change them
 * inside Game.Run, and read points and casts on the client. IsUnhurt stands first in the waiting
 * conditions, so it is called on each poll, whatever the rest of the condition says. Two tests
 * also take the hero out of the war and back in.
 */
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using Server;
using Tests.Events;

namespace Tests.Ingame;

/// <summary>Champions of the server fight where heroes are missing.</summary>
public sealed class InfiniteWarTests : DungeonTest
{
    [Fact]
    public void Champions_fill_the_places_of_missing_heroes_in_the_infinite_war()
    {
        Enter(EnDungeon.InfiniteWar, 1);
        // The comparison reads from left to right: "is this row mine" must equal own. With own
        // false, the sum covers the rows of the others.
        int PointsOf(bool own) =>
            Me.Do(() =>
                CsDungeonManager.Instance.DicInfiniteWarHeroPoint.Where(one => one.Key == Me.HeroId == own).Sum(one => one.Value.Point)
            );
        // Six rows are one hero and five champions.
        Until(() => IsUnhurt() && Me.Do(() => CsDungeonManager.Instance.DicInfiniteWarHeroPoint.Count) == 6, seconds: 30);
        Until(() => IsUnhurt() && PointsOf(own: false) > 0, seconds: 60);

        // Weakened champions are defeated like any hero, and are revived.
        Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
        var rivals = Hero.Place!.Copies.Values;
        Until(() =>
        {
            // Repeated on each poll, because a revived champion has more health again. Those at 0
            // are left out, since setting them to 1 would raise the dead.
            Game.Run(() => { foreach (var rival in rivals.Where(rival => rival.Seen.hp > 1)) rival.Seen.hp = 1; });
            return IsUnhurt() && PointsOf(own: true) >= 50;
        }, seconds: 60);
        Until(() => IsUnhurt() && rivals.All(rival => rival.Seen.hp > 0), seconds: 20);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Champions_stop_in_front_of_whom_they_strike()
    {
        Enter(EnDungeon.InfiniteWar, 1);
        Game.Run(() => { foreach (var job in Game.Data.Rows.jobs) job.moveSpeed = 4000; }); // one step would take them there
        List<float> distances = [];
        // Notes for each cast how far the striker's target position is from the point he strikes.
        // Nearly 0 would mean that he ran into his victim.
        Me.Do(() =>
            CsMrvnSession.Instance.EventEvtHeroSkillCast += cast =>
                distances.Add(cast.heroTargetPosition.DistanceTo(cast.skillTargetPosition))
        );
        Until(() => IsUnhurt() && distances.Count >= 20, seconds: 90);
        Assert.DoesNotContain(distances, distance => distance < .1f);
    }

    [Fact]
    public void Stunned_champions_stand_still()
    {
        Enter(EnDungeon.InfiniteWar, 1);
        Until(() => IsUnhurt() && Hero.Place!.Copies.Count == 5, seconds: 30);
        (PDVector3, int)[] Champions() => [.. Hero.Place!.Copies.Values.Select(one => (one.Seen.position, one.Seen.hp))];
        var called = Champions();
        // The champions must have moved or lost health first. Otherwise standing still later would
        // prove nothing, as they might not have started yet.
        Until(() => IsUnhurt() && !Champions().SequenceEqual(called), seconds: 30);
        Game.Run(() =>
        {
            foreach (var champion in Hero.Place!.Copies.Values)
                Game.The<AbnormalStates>().Leave(champion, Hero, new() { skillId = 3, hitId = 1 }, damage: 1);
        });
        // Taken after the stunning hit, so its 1 damage is already included and a difference after
        // 45 steps means that a champion moved or was hurt.
        var stunned = Champions();
        Steps(45);
        Assert.Equal(stunned, Champions());
        Until(() => IsUnhurt() && !Champions().SequenceEqual(stunned), seconds: 5);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Herds_still_come_after_the_only_hero_was_away()
    {
        Enter(EnDungeon.InfiniteWar, 1);
        Until(() => IsUnhurt() && Hero.Place!.Monsters.Count > 0, seconds: 30);
        Me.Pull();
        Until(() => Me.Shown("Canvas3/PanelModal/CommonModal/Buttons/Button1"));
        // The herd is killed while the hero is cut off. He then returns to the continent first and
        // to the war afterwards, where new monsters must be waiting.
        KillAll();
        Me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        Until(() => Hero.Place is { IsContinent: false, Monsters.Count: > 0 }, seconds: 60);
    }

    /// <summary>
    /// The hero leaves either by losing the connection or by dying and reviving at once. In both
    /// cases Bo's table must show the same name and points as before.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Everybody_still_sees_the_points_of_a_hero_who_is_back(bool wasAway)
    {
        Me = Play("Ayla");
        var bo = Play("Bo");
        foreach (var client in new[] { Me, bo })
            client.Do(() => CsDungeonKind.Of(EnDungeon.InfiniteWar)!.Search(false, 1));
        Until(() => Hero.Place is { IsContinent: false, Monsters.Count: > 0 } && IsUnhurt() && bo.Sees(Me) != null, seconds: 90);
        KillAll();
        // Until the table has a row for the hero, Seen gives the default with 0 points, so this
        // waits for the first real score.
        Until(() => IsUnhurt() && Seen().Point > 0);
        var won = Seen();
        if (wasAway)
        {
            Reconnect(Me);
            Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
            Until(() => Hero.Place is { IsContinent: false } && bo.Sees(Me) != null, seconds: 60);
        }
        else
        {
            Game.Run(() => Hero.Sheet.Hp = 0);
            Me.Do(() => CsCommandEventManager.Instance.SendImmediateRevive());
            Until(() => Hero.Sheet.Hp > 0);
        }
        Settle(5);
        Assert.Equal(won, Seen());

        (string Name, int Point) Seen() => bo.Do(() =>
            CsDungeonManager.Instance.DicInfiniteWarHeroPoint.GetValueOrDefault(Me.HeroId) is { } row ? (row.HeroName, row.Point) : default
        );
    }
}
