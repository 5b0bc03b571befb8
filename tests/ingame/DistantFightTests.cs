/*
 * Checks that a great blow on a delayed line is judged by where the hero stood on his own screen.
 * Put leaves one boss beside him, and the test waits for its announced blow and works out when he
 * must start running. SecondsLeft counts down to the impact, while HasStrength refills his health
 * at each poll until he runs.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>Players who live far away from the server fight as well as others.</summary>
public sealed class DistantFightTests : BusyHero
{
    [Theory, InlineData(.05f, true), InlineData(-.6f, false)]
    public void A_great_blow_spares_whoever_has_left_the_ring_on_his_own_screen(float secondsLeft, bool isSpared)
    {
        Begin(level: 30);
        (Lag, Burst) = (6, 1); // on a bad line, the server hears too late that he has left it
        var boss = Put(Ids.Monster.OldTyrant);
        Until(() => HasStrength() && boss.Announced != null, 90);
        Until(() => Ask(() => Scenes.FindAll<CsGreatBlowArea>()).Count > 0);
        var (blow, seen) = (boss.Announced!, Clock.GetUtcNow());
        var (center, reach) = (new Vector3(blow.At.x, blow.At.y, blow.At.z), blow.Skill.hitAreaValue1);
        // Seconds he needs to reach the edge, as MoveSpeed is in hundredths. With reach 8,
        // distance 4 and MoveSpeed 400 that is 4 / 4 = 1: starting 1.05 seconds ahead gets him
        // out, 0.4 seconds ahead doesn't.
        var run = (reach - Vector3.Distance(center, Me.Position)) / (Ask(() => Player.Job!.MoveSpeed) / 100f);
        Until(() => HasStrength() && SecondsLeft() <= run + secondsLeft);
        // Nothing refills his health from here on, so full health at the end means that the blow
        // missed.
        Me.Walk(center - new Vector3(reach + 4, 0, 0));
        Until(() => SecondsLeft() <= -.5);
        Assert.Equal(isSpared, Game.Run(() => MyHero.Sheet.Hp == Game.The<Growth>().MaxHpOf(MyHero)));

        double SecondsLeft() => blow.Skill.ssStartDelay - (Clock.GetUtcNow() - seen).TotalSeconds;
        bool HasStrength() => Game.Run(() => MyHero.Sheet.Hp = Game.The<Growth>().MaxHpOf(MyHero)) > 0;
    }

    /// <summary>A monster beside the hero, and no others.</summary>
    Monster Put(int monsterId) => Game.Run(() =>
    {
        var (place, at) = (MyHero.Place!, MyHero.Position);
        foreach (var other in place.Monsters.Values.ToArray())
            Game.The<Monsters>().Remove(other);
        var monster = new Monster(Game.NewId(), Data.monsters.First(row => row.monsterId == monsterId), place, at with { x = at.x + 4 });
        place.Monsters[monster.InstanceId] = monster;
        Game.Tell(place.Notice(monster), new SEBMonsterSpawnEventBody { monster = monster.Seen() });
        return monster;
    });
}
