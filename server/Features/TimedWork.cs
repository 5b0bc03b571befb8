using ClientCommon;

namespace Server;

/// <summary>
/// Work that takes a while: drawing water, picking a lock. A hero does one thing at a time. It is broken off when the hero begins something else,
/// falls, goes away or leaves the game, and when its feature says so.
/// </summary>
sealed class TimedWork : Rules
{
    /// <summary>Clients report where they are a few times a second, so the last steps towards the work may still come.</summary>
    const float Elbowroom = 6;

    /// <param name="finish">what happens when the time is over</param>
    /// <param name="breakOff">what happens when it doesn't come to that; exactly one of the two is called</param>
    public void Begin(Rules feature, Hero hero, double seconds, Action finish, Action? breakOff = null)
    {
        Require(hero.Place != null, Refusal.NotAllowed);
        BreakOff(hero);
        hero.Moment<Bench>().Job = new(feature, hero.Place, hero.Position, Now.AddSeconds(seconds), finish, breakOff);
    }

    /// <summary>Whether the hero is busy with something of this feature.</summary>
    public bool IsAt(Rules feature, Hero hero) => hero.Moment<Bench>().Job?.Feature == feature;

    /// <summary>Ends what the hero does for this feature; what it does for others goes on.</summary>
    public void BreakOff(Rules feature, Hero hero)
    {
        if (IsAt(feature, hero))
            BreakOff(hero);
    }

    public override void Logout(Hero hero) => BreakOff(hero);

    [Every(0.1)]
    void Watch(Hero hero)
    {
        if (hero.Moment<Bench>().Job is not { } job)
            return;
        if (hero.Place != job.Place || hero.Position.DistanceTo(job.At) > Elbowroom || hero.Peek<HeroSheet>().Hp <= 0)
            BreakOff(hero);
        else if (job.Until <= Now)
        {
            hero.Moment<Bench>().Job = null;
            job.Finish();
        }
    }

    static void BreakOff(Hero hero)
    {
        var job = hero.Moment<Bench>().Job;
        hero.Moment<Bench>().Job = null;
        job?.BreakOff?.Invoke();
    }

    sealed record Job(Rules Feature, Place? Place, PDVector3 At, DateTimeOffset Until, Action Finish, Action? BreakOff);

    sealed class Bench
    {
        public Job? Job;
    }
}
