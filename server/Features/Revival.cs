using ClientCommon;

namespace Server;

/// <summary>Fallen heroes revive on the spot, a few times a day for free, or at a safe place.</summary>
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
        Require(hero.Place != null, Refusal.NotAllowed); // a hero who is on the way revives on arrival
        if (record.Free.On(Today) < Data.Config.freeImmediateRevivalDailyCount)
            record.Free.Add(Today);
        else
            Pay(sheet, record);
        sheet.Hp = The<Growth>().MaxHpOf(hero);
        ShowRevived(hero);
        The<NationWars>().RevivedAtOnce(hero);
        The<InfiniteWar>().RevivedAtOnce(hero);
        The<Pvp>().Appeared(hero, isRevived: true);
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

    /// <summary>
    /// Others remove the fallen hero and see it enter again, because only an entrance makes their clients show a hero getting up.
    /// </summary>
    public void ShowRevived(Hero hero)
    {
        var watching = hero.Place?.Showing(hero).ToArray() ?? [];
        Tell(
            watching,
            new SEBHeroRevivedEventBody
            {
                heroId = hero.Id,
                hp = hero.Sheet.Hp,
                position = hero.Position,
                rotationY = hero.RotationY,
            }
        );
        Tell(watching, new SEBHeroExitEventBody { heroId = hero.Id });
        Tell(watching, new SEBHeroEnterEventBody { hero = The<Entrance>().Describe(hero), isRevivalEnter = true });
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

    /// <summary>A fallen hero is on the way to the place where it revives.</summary>
    public void SetOut(Hero hero) => hero.Moment<Grave>().IsLeft = true;

    /// <summary>Revives a hero on arrival. One who has only logged in again is still lying where it fell.</summary>
    public void GetUp(Hero hero)
    {
        Require(hero.Place == null && hero.Sheet.Hp <= 0 && hero.Moment<Grave>().IsLeft, Refusal.NotAllowed);
        hero.Moment<Grave>().IsLeft = false;
        HelpUp(hero);
    }

    /// <summary>Revives a hero with half of its health, if it has fallen.</summary>
    public void HelpUp(Hero hero)
    {
        if (hero.Peek<HeroSheet>().Hp <= 0)
            hero.Sheet.Hp = The<Growth>().MaxHpOf(hero) / 2;
    }

    /// <summary>Whether a fallen hero has been down for this many seconds. Its client counts them too, and starts later.</summary>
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
