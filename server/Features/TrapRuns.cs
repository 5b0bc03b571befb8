using ClientCommon;

namespace Server;

/// <summary>Dungeons with traps on the floor: whoever steps on one is hurt, and slow for a while.</summary>
abstract class TrapRuns : PartyRuns
{
    /// <summary>The traps that strike now, as far as the hero is concerned: how much health it costs.</summary>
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

    /// <summary>Nobody dies of a trap alone.</summary>
    void StepOn(Run run, Hero hero)
    {
        if (hero.Peek<HeroSheet>().Hp <= 1 || DamageAt(run, hero.Position) is not { } damage)
            return;
        ((Maze)run).Slow[hero] = Now.AddSeconds(SlowFor);
        var lost = Math.Min(damage, hero.Sheet.Hp - 1);
        hero.Sheet.Hp -= lost;
        TellHit(run, new() { heroId = hero.Id, hp = hero.Sheet.Hp, damage = damage, hpDamage = lost });
    }

    protected sealed class TrapHit
    {
        public Guid heroId;
        public int hp, damage, hpDamage;
        public PDAbnormalStateEffectDamageAbsorbShield[] changedAbnormalStateEffectDamageAbsorbShields = [];
        public long[] removedAbnormalStateEffects = [];
    }

    protected class Maze(Place place, object row) : Run(place, row)
    {
        public Dictionary<Hero, DateTimeOffset> Slow { get; } = [];

        /// <summary>Won in this step.</summary>
        public int Points;

        /// <summary>The traps that go by the clock: when each goes on or off, and which are on.</summary>
        public Dictionary<int, DateTimeOffset> TrapsChangeAt { get; } = [];
        public HashSet<int> TrapsOn { get; } = [];
    }
}
