using ClientCommon;

namespace Server;

/// <summary>Dead heroes come back: at once, a few times a day for nothing, or at a safe place.</summary>
sealed class Revival : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var record = hero.State<Record>();
        (login.freeImmediateRevivalDailyCount, login.paidImmediateRevivalDailyCount) = (record.Free.On(Today), record.Paid.On(Today));
    }

    public int PaidCountOf(Hero hero) => hero.State<Record>().Paid.On(Today);

    ImmediateReviveResponseBody ImmediateRevive(Hero hero)
    {
        var (sheet, record) = (hero.Sheet, hero.State<Record>());
        Require(sheet.Hp <= 0, 101);
        Require(hero.Place != null, Refusal.NotAllowed);        // who is on his way gets up at its end
        if (record.Free.On(Today) < Data.Config.freeImmediateRevivalDailyCount)
            record.Free.Add(Today);
        else
            Pay(sheet, record);
        sheet.Hp = The<Growth>().MaxHpOf(hero);
        ShowRevived(hero);
        The<NationWars>().RevivedAtOnce(hero);
        return new()
        {
            hp = sheet.Hp,
            date = Now.DateTime,
            freeImmediateRevivalDailyCount = record.Free.On(Today),
            paidImmediateRevivalDailyCount = record.Paid.On(Today),
            ownDia = sheet.OwnDia,
            unOwnDia = sheet.UnOwnDia,
        };
    }

    /// <summary>Others take the dead one away and see it come anew: their clients make a hero who gets up from nothing but its entrance.</summary>
    public void ShowRevived(Hero hero)
    {
        Tell(InView(hero), new SEBHeroRevivedEventBody { heroId = hero.Id, hp = hero.Sheet.Hp, position = hero.Position, rotationY = hero.RotationY });
        Tell(InView(hero), new SEBHeroExitEventBody { heroId = hero.Id });
        Tell(InView(hero), new SEBHeroEnterEventBody { hero = The<Entrance>().Describe(hero), isRevivalEnter = true });
    }

    ContinentSaftyReviveResponseBody ContinentSaftyRevive(Hero hero)
    {
        Require(hero.Sheet.Hp <= 0, Refusal.NotAllowed);
        The<Continents>().SendToSafety(hero);
        SetOut(hero);
        return new() { revivalTargetContinentId = hero.Sheet.ContinentId, revivalTargetNationId = Continents.NationShownTo(hero) };
    }

    ContinentEnterForSaftyRevivalResponseBody ContinentEnterForSaftyRevival(Hero hero)
    {
        GetUp(hero);
        return new()
        {
            entranceInfo = The<Continents>().Arrive(hero, isRevival: true),
            hp = hero.Sheet.Hp,
            date = Now.DateTime,
            paidImmediateRevivalDailyCount = PaidCountOf(hero),
        };
    }

    /// <summary>A fallen hero is on his way to where he gets up.</summary>
    public void SetOut(Hero hero) => hero.Moment<Grave>().IsLeft = true;

    /// <summary>There he does. Who has only logged in anew still lies where he fell.</summary>
    public void GetUp(Hero hero)
    {
        Require(hero.Place == null && hero.Sheet.Hp <= 0 && hero.Moment<Grave>().IsLeft, Refusal.NotAllowed);
        hero.Moment<Grave>().IsLeft = false;
        HelpUp(hero);
    }

    /// <summary>Whoever lies there is on his feet again, with half of his health.</summary>
    public void HelpUp(Hero hero)
    {
        if (hero.Peek<HeroSheet>().Hp <= 0)
            hero.Sheet.Hp = The<Growth>().MaxHpOf(hero) / 2;
    }

    /// <summary>Whether a fallen hero has lain there for so many seconds. His client counts them, too, and begins later.</summary>
    public bool HasLain(Hero hero, int seconds) => hero.Moment<Grave>().Since.AddSeconds(seconds) <= Now;

    public override void Fallen(Place place, Guid heroId, PDAttacker by)
    {
        if (place.Heroes.Find(hero => hero.Id == heroId) is { } fallen)
            fallen.Moment<Grave>().Since = Now;
    }

    void Pay(HeroSheet sheet, Record record)
    {
        var price = Data.RevivalPrice(record.Paid.On(Today) + 1) ?? throw Refuse(102);
        sheet.PayDia(price, 102);
        record.Paid.Add(Today);
    }

    sealed class Grave
    {
        public DateTimeOffset Since;
        public bool IsLeft;
    }

    sealed class Record
    {
        public DailyCount Free = new(), Paid = new();
    }
}
