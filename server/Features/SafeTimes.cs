using ClientCommon;

namespace Server;

/// <summary>At certain hours, heroes who have been fighting automatically for a while can't be attacked by other heroes.</summary>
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

    [Every(1)]
    void Watch(Hero hero)
    {
        var (hunt, hours) = (hero.Moment<Hunt>(), Data.Rows.safeTimeEvent);
        var isSafe = hunt.Since != default && hours != null && Now - hunt.Since >= TimeSpan.FromSeconds(hours.requiredAutoDuration)
            && Now.TimeOfDay.TotalSeconds >= hours.startTime && Now.TimeOfDay.TotalSeconds < hours.endTime;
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
