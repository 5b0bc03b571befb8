using ClientCommon;

namespace Server;

/// <summary>
/// Work that takes a while, such as drawing water or picking a lock. A hero does one thing at a time. The work is interrupted when the hero
/// begins something else, falls, walks away or leaves the game, or when its feature says so.
/// </summary>
sealed class TimedWork : Rules
{
    /// <summary>
    /// How far the hero may move. Clients report their position only a few times a second, so the last steps towards the work may still
    /// come in.
    /// </summary>
    const float Elbowroom = 6;

    /// <param name="finish">called when the time is up</param>
    /// <param name="breakOff">called if the work is interrupted; exactly one of the two is called</param>
    public void Begin(Rules feature, Hero hero, double seconds, Action finish, Action? breakOff = null)
    {
        Require(hero.Place != null, Refusal.NotAllowed);
        BreakOff(hero);
        hero.Moment<Bench>().Job = new(feature, hero.Position, Now.AddSeconds(seconds), finish, breakOff);
    }

    /// <summary>Whether the hero is working on something for this feature.</summary>
    public bool IsAt(Rules feature, Hero hero) => hero.Moment<Bench>().Job?.Feature == feature;

    /// <summary>The same for a family of features.</summary>
    public bool IsAt<T>(Hero hero) where T : Rules => hero.Moment<Bench>().Job?.Feature is T;

    /// <summary>Interrupts the hero's work for this feature. Work for others continues.</summary>
    public void BreakOff(Rules feature, Hero hero)
    {
        if (IsAt(feature, hero))
            BreakOff(hero);
    }

    [Every(0.1)]
    void Watch(Hero hero)
    {
        if (hero.Moment<Bench>().Job is not { } job)
            return;
        if (hero.Position.DistanceTo(job.At) > Elbowroom || hero.Peek<HeroSheet>().Hp <= 0)
            BreakOff(hero);
        else if (job.Until <= Now)
        {
            hero.Moment<Bench>().Job = null;
            job.Finish();
        }
    }

    /// <summary>Call this before a hero leaves a place, so that those who stay see the work end.</summary>
    public static void BreakOff(Hero hero)
    {
        var job = hero.Moment<Bench>().Job;
        hero.Moment<Bench>().Job = null;
        job?.BreakOff?.Invoke();
    }

    sealed record Job(Rules Feature, PDVector3 At, DateTimeOffset Until, Action Finish, Action? BreakOff);

    sealed class Bench
    {
        public Job? Job;
    }
}
