/*
 * Drives a client through the first stretch of the game and then lets two clients watch each other
 * fight. Hunt is the motor of both tests: it does one small action per call, and Until repeats it
 * until the wanted state is reached. Where waiting for natural progress would take too long,
 * Game.Run changes the hero's sheet on the server, and the client must then show the result.
 */
using System.Diagnostics;
using Mrvn;
using SampleWorld;
using Xunit.Abstractions;

namespace Tests.Ingame;

/// <summary>A first evening in the game: walking, hunting, a new level, a death, and the next place.</summary>
public sealed class WholeRoadTests(ITestOutputHelper output) : SceneTest
{
    /// <summary>
    /// Looked up at each use, as the hero's object may change with the scene. It is read inside
    /// client.Do, which selects the client whose singletons answer.
    /// </summary>
    static CsMyPlayer Me => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();

    [Fact]
    public void A_hero_walks_hunts_levels_up_dies_revives_and_travels()
    {
        var watch = Stopwatch.StartNew();
        var client = Play("Ayla");
        var kills = 0;
        // Counts gains of experience, which stand for kills here.
        client.Do(() => CsGameEventUIToUI.Instance.EventExpAcquisition += (_, _) => kills++);

        var (place, walked, level) = (client.Position, 0f, client.Hero.Level);
        client.Walk(client.Do(() => CsGameData.Instance.GetPortal(Ids.Portal.BeaconHill)!.ExitPosition));
        // Arguments are evaluated from left to right, so the old place is read before the new one
        // is stored. The sum is the length of the path, not the distance from the start.
        Until(() => (walked += Vector3.Distance(place, place = client.Position)) >= 50, 30);
        client.Walk(Slimes);
        Until(() => Vector3.Distance(client.Position, Slimes) < 2, 60);

        // Leaves exactly three kills to the next level, so the third one must raise it.
        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Exp = Numbers.NextLevelExp(1) - 3 * Numbers.KillExp(1));
        Until(() => client.Do(Hunt) && kills >= 3 && client.Hero.Level > level, 300);
        var reached = (kills, client.Hero.Level, client.Hero.Exp);

        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Hp = 1); // the next hit is fatal
        Until(() => client.Do(() => Hunt() && Me.Dead), 120);
        client.Do(() => CsCommandEventManager.Instance.SendImmediateRevive());
        // Health was set to 1 above, so a larger value shows that the revival has restored it.
        Until(() => client.Do(() => !Me.Dead && Me.IsStateIdle) && client.Hero.Hp > 1);

        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Level = 6); // beginners can't enter the gorge
        client.Walk(client.Do(() => CsGameData.Instance.GetPortal(Ids.Portal.BeaconHill)!.Position));
        Until(() => client.Do(() => CsIngameData.Instance.Scene?.Node.Name == "Area3_PalmirGorge") && client.Stands, 120);

        output.WriteLine($"{reached} in {watch.Elapsed.TotalSeconds:0.0} s");
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    /// <summary>
    /// "is var" only gives the quest a name for the three coordinates. First throws if no quest has
    /// this target.
    /// </summary>
    Vector3 Slimes => Data.mainQuests.First(quest => quest.targetMonsterId == Ids.Monster.DewSlime) is var hunt
        ? new(hunt.targetXPosition, hunt.targetYPosition, hunt.targetZPosition) : default;

    // Presses the skill key whenever possible, and otherwise walks to monsters.
    static bool Hunt()
    {
        // One action per call: use skill 1 on a target, or else, when idle, walk to the first
        // monster in the list, which need not be the nearest. The result is true in all cases, so
        // that the call can stand in front of a condition with &&.
        if (Me.Target != null)
            CsGameEventToIngame.Instance.OnEventUseSkill(CsGameData.Instance.MyHeroInfo!.GetHeroSkill(1)!);
        else if (Me.IsStateIdle && CsGameData.Instance.ListMonsterObjectInfo.FirstOrDefault() is { } prey)
            Me.MoveToPos(prey.GetTransform().Position, 6, false);
        return true;
    }

    [Fact]
    public void Two_heroes_see_each_other_walk_and_fight()
    {
        SceneClient[] two = [Play("Ayla"), Play("Brom", Ids.Job.Archer)];
        foreach (var client in two) client.Walk(Slimes);
        Until(() => two.All(client => Vector3.Distance(client.Position, Slimes) < 4), 60);
        Settle(30);
        // Both were less than 4 units from the same point, thus less than 8 from each other. The
        // limit of 12 leaves room for what happened while settling.
        Assert.InRange(Vector3.Distance(two[0].Position, two[0].Do(() => two[0].Sees(two[1])!.Node.Position)), 0, 12);
        // Each hero takes both roles, so the view is tested in both directions.
        foreach (var (fighter, watcher) in ((SceneClient, SceneClient)[])[(two[0], two[1]), (two[1], two[0])])
        {
            // Compares where the fighter is on his own client with where the watcher's client
            // draws him.
            Assert.InRange(Vector3.Distance(fighter.Position, watcher.Do(() => watcher.Sees(fighter)!.Node.Position)), 0, 2);
            Until(() => fighter.Do(Hunt) && watcher.Do(() => watcher.Sees(fighter)!.IsStateAttack), 60);
        }
        Assert.All(two, client => Assert.False(client.Errors.Any(), string.Join("\n", client.Errors)));
    }
}
