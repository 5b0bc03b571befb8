using ClientCommon;

namespace Server;

/// <summary>Stamina: dungeons take it, time and meals give it back.</summary>
sealed class Staminas : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var breath = StateOf(hero);
        (login.stamina, login.dailyStaminaBuyCount) = (breath.Stamina, breath.Bought.On(Today));
        login.staminaAutoRecoveryRemainingTime = breath.Stamina < Data.Config.maxStamina ? (float)(breath.NextAt - Now).TotalSeconds : 0;
    }

    /// <summary>The hero's current stamina. This only reads, so that <see cref="Recover"/> still finds what to tell the player.</summary>
    public int Of(Hero hero) =>
        hero.Peek<Breath>() is { NextAt: var next } breath && next != default ? breath.Stamina + Recovered(breath) : Data.Config.maxStamina;

    /// <summary>Takes stamina, or refuses with the code.</summary>
    public void Spend(Hero hero, int stamina, int codeWhenShort)
    {
        var breath = StateOf(hero);
        Require(breath.Stamina >= stamina, codeWhenShort);
        if (breath.Stamina >= Data.Config.maxStamina)
            breath.NextAt = Now + Interval;
        breath.Stamina -= stamina;
    }

    public void GiveBack(Hero hero, int stamina) => StateOf(hero).Stamina += stamina;

    StaminaBuyResponseBody StaminaBuy(Hero hero)
    {
        var (breath, sheet) = (StateOf(hero), hero.Sheet);
        var offer = (Data.Rows.staminaBuyCounts ?? []).LastOrDefault(row => row.buyCount <= breath.Bought.On(Today) + 1);
        Require(offer != null && breath.Bought.On(Today) < VipOf(hero).staminaBuyMaxCount, 101);
        sheet.PayDia(offer.requiredDia, 102);
        breath.Bought.Add(Today);
        breath.Stamina += offer.stamina;
        return new()
        {
            date = Today,
            dailyBuyCount = breath.Bought.On(Today),
            stamina = breath.Stamina,
            ownDia = sheet.OwnDia,
            unOwnDia = sheet.UnOwnDia,
        };
    }

    [Every(1)]
    void Recover(Hero hero)
    {
        if (Of(hero) > hero.Peek<Breath>().Stamina)
            Tell(hero, new SEBStaminaAutoRecoveryEventBody { stamina = StateOf(hero).Stamina });
        if (ServeMeals(hero))
            Tell(hero, new SEBStaminaScheduleRecoveryEventBody { stamina = Of(hero) });
    }

    /// <summary>
    /// At set times of the day everybody gets some stamina, those who are away when they come back on the same day. Whoever has enough then
    /// gets nothing: it can't be saved up.
    /// </summary>
    bool ServeMeals(Hero hero)
    {
        var breath = hero.Peek<Breath>();
        var due = (Data.Rows.staminaRecoverySchedules ?? [])
            .Where(meal => Today.AddSeconds(meal.recoveryTime) is var at && at > breath.LastMeal && at <= Now.DateTime)
            .ToArray();
        if (due.Length == 0)
            return false;
        StateOf(hero).LastMeal = Now.DateTime;
        if (hero.State<Breath>().Stamina >= Data.Config.maxStamina)
            return false;
        hero.State<Breath>().Stamina += due.Sum(meal => meal.recoveryStamina);
        return true;
    }

    TimeSpan Interval => TimeSpan.FromSeconds(Math.Max(1, Data.Config.staminaRecoveryTime));

    /// <summary>The hero's current stamina, in play or not.</summary>
    Breath StateOf(Hero hero)
    {
        var (breath, most) = (hero.State<Breath>(), Data.Config.maxStamina);
        if (breath.NextAt == default)
            (breath.Stamina, breath.NextAt, breath.LastMeal) = (most, Now, Now.DateTime);
        var points = Recovered(breath);
        (breath.Stamina, breath.NextAt) = (breath.Stamina + points, breath.NextAt + points * Interval);
        return breath;
    }

    /// <summary>How many points time has given back since the last one was counted.</summary>
    int Recovered(Breath breath) => breath.Stamina >= Data.Config.maxStamina || breath.NextAt > Now
        ? 0
        : (int)Math.Min(Data.Config.maxStamina - breath.Stamina, 1 + (Now - breath.NextAt) / Interval);

    sealed class Breath
    {
        public int Stamina;
        public DateTimeOffset NextAt;
        public DateTime LastMeal;
        public DailyCount Bought = new();
    }
}
