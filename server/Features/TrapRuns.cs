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

    /// <summary>Gives what a step is worth. Players see it when the run ends, so a hero who has come back hears of it again.</summary>
    protected void HandForStep(Run run, Hero hero, IEnumerable<(int ItemId, int Count)> prizes)
    {
        var loot = Hand(hero, prizes);
        ((Maze)run).Won[hero] = [.. ((Maze)run).Won.GetValueOrDefault(hero, []), .. loot.booties];
        Tell(hero, News("StepCompleted", loot));
    }

    public override void Arrived(Hero hero, Place place)
    {
        base.Arrived(hero, place);
        if (RunIn<Maze>(place)?.Won.GetValueOrDefault(hero) is { } won)
            Tell(hero, News("StepCompleted", new Loot { booties = won }));
    }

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
        public Dictionary<Hero, PDItemBooty[]> Won { get; } = [];

        /// <summary>Points won in this step.</summary>
        public int Points;

        /// <summary>The timed traps: when each one goes on or off, and which ones are on.</summary>
        public Dictionary<int, DateTimeOffset> TrapsChangeAt { get; } = [];
        public HashSet<int> TrapsOn { get; } = [];
    }
}
