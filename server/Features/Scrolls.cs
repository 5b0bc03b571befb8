/*
 * Keeps two timed effects per hero as end moments in its Light state, and compares them with the
 * clock whenever they matter. Using a scroll checks the conditions first, then counts the day's
 * use, sets the end moment and takes the scroll from its slot. Extra experience just lapses once
 * its moment has passed. The mist is visible to others, so its end has to be announced: Leave does
 * that when it is broken off, LiftMist when its time runs out.
 */
using ClientCommon;

namespace Server;

/// <summary>Scrolls that work for a while: more experience from fights, or a mist that hides the hero.</summary>
[StoredAs("Candles")]
sealed class Scrolls : Rules
{
    const int ExpScroll = 11, DistortionScroll = 16;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var light = hero.State<Light>();
        (login.expScrollDailyUseCount, login.expScrollItemId, login.expScrollRemainingTime) = (
            light.Scrolls.On(Today),
            light.ItemId,
            SecondsTo(light.Until)
        );
        (login.distortionScrollDailyUseCount, login.remainingDistortionTime) = (light.Mists.On(Today), SecondsTo(light.MistUntil));
    }

    public override void Describe(Hero hero, PDHero record) => record.isDistorting = IsHidden(hero);

    /// <summary>Whether the hero is hidden in the mist, where other heroes can't attack it.</summary>
    public bool IsHidden(Hero hero) => hero.Peek<Light>().MistUntil > Now;

    /// <summary>The factor for the experience that the hero gets from fights.</summary>
    public float FactorOf(Hero hero) =>
        hero.Peek<Light>() is var light && light.Until > Now ? 1 + (Data.Item(light.ItemId)?.value2 ?? 0) / 10_000f : 1;

    /// <summary>A second scroll of the same kind extends the first, another kind replaces it. The client has asked the player.</summary>
    ExpScrollUseResponseBody ExpScrollUse(Hero hero, ExpScrollUseCommandBody command)
    {
        var (light, item) = (hero.State<Light>(), The<Inventory>().Usable(hero, command.slotIndex, ExpScroll));
        Require(The<Growth>().CanLearn(hero), Refusal.NotAllowed);
        Require(light.Scrolls.On(Today) < VipOf(hero).expScrollUseMaxCount, 102);
        light.Scrolls.Add(Today);
        // With 300 seconds left, a scroll of the same item worth 600 ends in 900 seconds; a
        // different item, or one that has run out, counts from now and ends in 600.
        var from = light.ItemId == item.itemId && light.Until > Now ? light.Until : Now;
        (light.ItemId, light.Until) = (item.itemId, from + TimeSpan.FromSeconds(item.value1));
        return new()
        {
            date = Today,
            expScrollDailyUseCount = light.Scrolls.On(Today),
            expScrollRemainingTime = SecondsTo(light.Until),
            changedInventorySlot = The<Inventory>().TakeFrom(hero, command.slotIndex),
        };
    }

    DistortionScrollUseResponseBody DistortionScrollUse(Hero hero, DistortionScrollUseCommandBody command)
    {
        var (light, item) = (hero.State<Light>(), The<Inventory>().Usable(hero, command.slotIndex, DistortionScroll));
        Require(hero.Sheet.Hp > 0 && hero.Place is { IsContinent: true }, 101);
        Require(light.Mists.On(Today) < VipOf(hero).distortionScrollUseMaxCount, 102);
        Require(!The<Battle>().IsFighting(hero), 103);
        light.Mists.Add(Today);
        // Unlike experience, the mist isn't extended: a new scroll restarts it from now, so the
        // response can give the scroll's full time as what remains.
        light.MistUntil = Now + TimeSpan.FromSeconds(item.value1);
        Tell(InView(hero), new SEBHeroDistortionStartedEventBody { heroId = hero.Id });
        return new()
        {
            date = Today,
            distortionScrollDailyUseCount = light.Mists.On(Today),
            distortionRemainingTime = item.value1,
            changedInventorySlot = The<Inventory>().TakeFrom(hero, command.slotIndex),
        };
    }

    void DistortionCancel(Hero hero) => Leave(hero);

    /// <summary>A hero who attacks leaves the mist.</summary>
    public void StepOut(Hero hero)
    {
        if (Leave(hero))
            Tell(hero, new SEBDistortionCanceledEventBody());
    }

    /// <summary>
    /// Returns whether there was a mist to leave, so that StepOut informs the hero only of a real
    /// change.
    /// </summary>
    bool Leave(Hero hero)
    {
        if (!IsHidden(hero))
            return false;
        // The default moment also keeps LiftMist quiet, so onlookers don't hear of a second
        // ending.
        hero.State<Light>().MistUntil = default;
        Tell(InView(hero), new SEBHeroDistortionCanceledEventBody { heroId = hero.Id });
        return true;
    }

    [Every(1)]
    void LiftMist(Hero hero)
    {
        // Acts only on a moment that is set but past. Clearing it below makes the announcement
        // happen once instead of every second.
        if (hero.Peek<Light>().MistUntil == default || IsHidden(hero))
            return;
        hero.State<Light>().MistUntil = default;
        Tell(hero, new SEBDistortionCanceledEventBody());
        Tell(InView(hero), new SEBHeroDistortionFinishedEventBody { heroId = hero.Id });
    }

    /// <summary>
    /// Moments that are past or were never set give 0, not a negative time.
    /// </summary>
    float SecondsTo(DateTimeOffset moment) => Math.Max(0, (float)(moment - Now).TotalSeconds);

    sealed class Light
    {
        public DailyCount Scrolls = new(), Mists = new();
        /// <summary>
        /// Means something only while Until lies ahead; it isn't cleared when the effect runs out.
        /// </summary>
        public int ItemId;
        public DateTimeOffset Until, MistUntil;
    }
}
