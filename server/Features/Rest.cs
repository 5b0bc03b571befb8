using ClientCommon;

namespace Server;

/// <summary>Heroes gain experience while their players are away: some for free, more for gold or diamonds.</summary>
sealed class Rest : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var bed = hero.State<Bed>();
        if (bed.Since != default)
            (bed.Minutes, bed.Since) = (Math.Min(Most, bed.Minutes + Math.Max(0, (int)(Now - bed.Since).TotalMinutes)), default);
        login.restTime = TimeOf(hero);
    }

    public override void Logout(Hero hero) => hero.State<Bed>().Since = Now;

    public override void Interrupted(Hero hero, DateTimeOffset since, DateTimeOffset until) => hero.State<Bed>().Since = until;

    RestRewardReceiveFreeResponseBody RestRewardReceiveFree(Hero hero) =>
        Wake(hero, 101, 10_000).CopyTo(new RestRewardReceiveFreeResponseBody());

    RestRewardReceiveGoldResponseBody RestRewardReceiveGold(Hero hero)
    {
        var price = Data.One(Data.Rows.restRewardTimes, row => row.restTime, TimeOf(hero)) ?? throw Refuse(101);
        hero.Sheet.PayGold(price.requiredGold, 102);
        return Wake(hero, 101, Data.Config.restRewardGoldReceiveExpRate);
    }

    RestRewardReceiveDiaResponseBody RestRewardReceiveDia(Hero hero)
    {
        var price = Data.One(Data.Rows.restRewardTimes, row => row.restTime, TimeOf(hero)) ?? throw Refuse(101);
        hero.Sheet.PayDia(price.requiredDia, 102);
        var answer = Wake(hero, 101, Data.Config.restRewardDiaReceiveExpRate).CopyTo(new RestRewardReceiveDiaResponseBody());
        (answer.ownDia, answer.unOwnDia) = (hero.Sheet.OwnDia, hero.Sheet.UnOwnDia);
        return answer;
    }

    /// <summary>Turns the rest into experience. The rate is in hundredths of a percent.</summary>
    RestRewardReceiveGoldResponseBody Wake(Hero hero, int codeWithoutRest, int rate)
    {
        var (sheet, time) = (hero.Sheet, TimeOf(hero));
        Require(time > 0, codeWithoutRest);
        // Calculated in the same steps as in the client, so that the player gets what was shown.
        var worth = (long)((Int128)time * Data.ExpReward(Data.Level(sheet.Level)?.restMaxExpRewardId ?? 0) / Most);
        var gained = The<Growth>().Gain(hero, worth * (rate / 100) / 100);
        hero.State<Bed>().Minutes = 0;
        return new()
        {
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            gold = sheet.Gold,
        };
    }

    /// <summary>The longest rest time in the table that the hero has reached. Anything beyond it doesn't count yet.</summary>
    int TimeOf(Hero hero) => hero.Sheet.Level < Data.Config.restRewardRequiredHeroLevel || !The<Growth>().CanLearn(hero) ? 0
        : (Data.Rows.restRewardTimes ?? [])
            .Select(row => row.restTime)
            .Where(time => time <= hero.Peek<Bed>().Minutes)
            .DefaultIfEmpty()
            .Max();

    int Most => Math.Max(1, (Data.Rows.restRewardTimes ?? []).Select(row => row.restTime).DefaultIfEmpty().Max());

    internal sealed class Bed
    {
        public DateTimeOffset Since;
        public int Minutes;
    }
}
