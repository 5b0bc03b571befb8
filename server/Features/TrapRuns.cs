using ClientCommon;

namespace Server;

/// <summary>Dungeons with traps on the floor. A hero who steps on one is hurt, and slowed for a while.</summary>
abstract class TrapRuns : PartyRuns
{
    /// <summary>The damage that active traps deal at this position; null for none.</summary>
    protected abstract int? DamageAt(Run run, PDVector3 position);

    protected abstract int SlowFor { get; }

    protected abstract void TellHit(Run run, TrapHit hit);
    protected abstract void TellOver(Run run, Hero hero);

    protected override Run Create(int difficulty) => new Maze(new Place(Game), Row) { Difficulty = difficulty };

    protected static Guid[] SlowIn(Run run) => [.. ((Maze)run).Slow.Keys.Select(hero => hero.Id)];

    protected override void Tend(Run run)
    {
        var slow = ((Maze)run).Slow;
        foreach (var hero in run.Place.Heroes)
            if (!slow.TryGetValue(hero, out var until))
                StepOn(run, hero);
            else if (until <= Now)
            {
                slow.Remove(hero);
                TellOver(run, hero);
            }
    }

    void StepOn(Run run, Hero hero)
    {
        if (!The<Traps>().CanHurt(hero) || DamageAt(run, hero.Position) is not { } damage)
            return;
        ((Maze)run).Slow[hero] = Now.AddSeconds(SlowFor);
        TellHit(run, The<Traps>().Hurt(hero, damage));
    }

    protected class Maze(Place place, object row) : Run(place, row)
    {
        public Dictionary<Hero, DateTimeOffset> Slow { get; } = [];

        /// <summary>Points won in this step.</summary>
        public int Points;

        /// <summary>The timed traps: when each one goes on or off, and which ones are on.</summary>
        public Dictionary<int, DateTimeOffset> TrapsChangeAt { get; } = [];
        public HashSet<int> TrapsOn { get; } = [];
    }
}
