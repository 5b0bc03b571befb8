using ClientCommon;

namespace Server;

/// <summary>
/// Safe mode, in which heroes can't attack each other: at certain hours for those who have been fighting automatically for a while, and at
/// any time for those whom rivals have to leave alone.
/// </summary>
sealed class SafeTimes : Rules
{
    void AutoHuntStart(Hero hero) => hero.Moment<Hunt>().Since = Now;

    void AutoHuntEnd(Hero hero)
    {
        hero.Moment<Hunt>().Since = default;
        Watch(hero);
    }

    public override void Describe(Hero hero, PDHero record) => record.isSafeMode = IsSafe(hero);

    public bool IsSafe(Hero hero) => hero.Moment<Hunt>().IsSafe;

    /// <summary>Clients create an arriving hero anew, and don't know that it is safe.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        hero.Moment<Hunt>().IsSafe = false;
        Watch(hero);
    }

    [Every(1)]
    public void Watch(Hero hero)
    {
        var (hunt, hours) = (hero.Moment<Hunt>(), Data.Rows.safeTimeEvent);
        var isTime = hours != null && Now.TimeOfDay.TotalSeconds >= hours.startTime && Now.TimeOfDay.TotalSeconds < hours.endTime;
        var isHunting = hunt.Since != default && Now - hunt.Since >= TimeSpan.FromSeconds(hours?.requiredAutoDuration ?? 0);
        // Not in arenas: a hero in safe mode can't strike anybody there, though his rivals strike him.
        var isSafe = The<Pvp>().IsLeftAlone(hero) || isTime && isHunting && The<Pvp>().IsInTheOpen(hero);
        if (hunt.IsSafe == isSafe)
            return;
        hunt.IsSafe = isSafe;
        Tell(hero, isSafe ? new SEBSafeModeStartedEventBody() : new SEBSafeModeEndedEventBody());
        Tell(
            InView(hero),
            isSafe ? new SEBHeroSafeModeStartedEventBody { heroId = hero.Id } : new SEBHeroSafeModeEndedEventBody { heroId = hero.Id }
        );
    }

    sealed class Hunt
    {
        public DateTimeOffset Since;
        public bool IsSafe;
    }
}
