/*
 * Handles gifts to a nation, who holds its offices and the call that brings its people to one
 * place. The lasting state is in Realms, one Realm per nation id: code that changes it goes
 * through Realms.Of, which stores a missing Realm, while RealmOf may return a blank one whose
 * changes would be lost. Offices change hands through Appoint and Dismiss, which refresh the hero
 * concerned and tell everybody; Crown uses both to give the throne to the hero with the most
 * merit, at midnight or after a donation. Champions fill offices without being stored, as
 * ChampionIn works them out on demand. Calls live in a separate dictionary until they expire.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Nations: donations, offices, and the call that gathers their people.</summary>
sealed class Nations : Rules
{
    /// <summary>
    /// Throne is an office id, so it is a key of Realm.Offices and of the nationNoblesses rows;
    /// being 1, it also falls to the strongest champion in ChampionIn.
    /// </summary>
    const int CallItem = 24, Throne = 1, MenuContent = 171;

    /// <summary>A ruler needs as much merit as the second rank, so that one gift can't replace a champion.</summary>
    const int MeritToRule = 300;

    /// <summary>
    /// Open calls by id. NationCall adds them, NationCallTransmission reads them and ForgetCalls
    /// removes them, so an entry found here may already have expired.
    /// </summary>
    readonly Dictionary<long, Call> _calls = [];

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        login.dailyNationDonationCount = hero.State<Citizen>().Donations.On(Today);
        login.nationInsts = (Data.Rows.nations ?? []).Select(Shown).ToArray();
        // The ranking is normally set at midnight. If there is none yet, the first login works it
        // out and stores it, and later logins get that same one.
        login.nationPowerRankings = Game.World.State<Realms>().Ranking ??= PowerRanking();
    }

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        // The bonus follows from the office held at this moment, so whoever changes an office has
        // to refresh the hero afterwards, as Appoint and Dismiss do. Without an office the key is
        // 0.
        foreach (var row in Data.Many(Data.Rows.nationNoblesseAttrs, row => row.noblesseId, OfficeOf(hero)))
            attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    /// <summary>The office that a hero holds in its nation; 0 for none.</summary>
    public int OfficeOf(Hero hero) =>
        RealmOf(hero.Peek<HeroSheet>().NationId).Offices.FirstOrDefault(office => office.Value.HeroId == hero.Id).Key;

    /// <summary>
    /// Whether the hero has reached the level of the nation's page. It keeps players from creating heroes only to donate their starting
    /// money.
    /// </summary>
    public bool MayGive(Hero hero) =>
        hero.Peek<HeroSheet>().Level >= (Data.One(Data.Rows.menuContents, row => row.contentId, MenuContent)?.requiredHeroLevel ?? 0);

    NationDonateResponseBody NationDonate(Hero hero, NationDonateCommandBody command)
    {
        const int gold = 1;
        var (sheet, citizen) = (hero.Sheet, hero.State<Citizen>());
        var entry = Data.One(Data.Rows.nationDonationEntries, row => row.entryId, command.entryId) ?? throw Refuse(104);
        Require(MayGive(hero), 104);
        // With a limit of 3 the counts 0, 1 and 2 pass, and the fourth gift of the day is refused.
        Require(citizen.Donations.On(Today) < VipOf(hero).nationDonationmaxCount, 101);
        // Any type other than gold is paid in dia. Payment comes after the other checks and before
        // the count, merit and fund are raised.
        if (entry.moneyType == gold)
            sheet.PayGold(entry.moneyAmount, 102);
        else
            sheet.PayDia((int)entry.moneyAmount, 103);
        citizen.Donations.Add(Today);
        // Merit has to be added before the throne is looked at below, because Crown compares the
        // merit points on the sheet. A missing reward row counts as 0, for the fund too.
        var merit = The<Ranks>()
            .GainMerit(
                hero,
                Data.One(Data.Rows.exploitPointRewards, row => row.exploitPointRewardId, entry.exploitPointRewardId)?.value ?? 0
            );
        Fund(
            sheet.NationId,
            Data.One(Data.Rows.nationFundRewards, row => row.nationFundRewardId, entry.nationFundRewardId)?.value ?? 0,
            except: hero
        );
        Count(hero, Deed.Donate);
        // A champion who sits there by strength has no entry in Offices, so a hero whose gift
        // brings it to 300 merit can take the throne at once. If there is an entry, a change waits
        // for midnight.
        if (!RealmOf(sheet.NationId).Offices.ContainsKey(Throne))
            Crown(sheet.NationId);
        return new()
        {
            date = Today,
            dailyNationDonationCount = citizen.Donations.On(Today),
            ownDia = sheet.OwnDia,
            unOwnDia = sheet.UnOwnDia,
            gold = sheet.Gold,
            acquiredExploitPoint = merit,
            exploitPoint = sheet.ExploitPoint,
            dailyExploitPoint = The<Ranks>().MeritTodayOf(hero),
            nationFund = RealmOf(sheet.NationId).Fund,
        };
    }

    void NationNoblesseAppoint(Hero hero, NationNoblesseAppointCommandBody command)
    {
        var nation = hero.Sheet.NationId;
        // The right depends on the pair of the hero's own office and the one to be filled, see
        // MayFill.
        Require(MayFill(hero, command.targetNoblesseId), 101);
        // The target may be a hero or a champion. Champions are searched if no hero is known by
        // that id, and null means that neither was found.
        var home = The<Profiles>().Known(command.targetHeroId)?.Peek<HeroSheet>().NationId
            ?? Game.Champions.FirstOrDefault(champion => champion.Id == command.targetHeroId)?.NationId;
        Require(home != null, 102);
        Require(home == nation, 103);
        // OfficesOf also lists champions who hold an office by strength, so they have to be
        // dismissed before they can be given another one.
        Require(!OfficesOf(nation).Exists(office => office.heroId == command.targetHeroId), 104);
        // An empty id means that neither a hero nor a champion holds the office.
        Require(Shown(nation, command.targetNoblesseId).heroId == default, 105);
        // Filled outlives a dismissal, so an office filled and vacated today stays closed until
        // tomorrow. One that was never filled yields the default date and passes.
        Require(RealmOf(nation).Filled.GetValueOrDefault(command.targetNoblesseId).Date != Today, 101);
        Appoint(nation, command.targetNoblesseId, command.targetHeroId);
    }

    void NationNoblesseDismiss(Hero hero, NationNoblesseDismissCommandBody command)
    {
        Require(MayFill(hero, command.targetNoblesseId), 101);
        // Dismiss returns false if the office was vacant already, which becomes code 102.
        Require(Dismiss(hero.Sheet.NationId, command.targetNoblesseId), 102);
    }

    NationCallResponseBody NationCall(Hero hero, NationCallCommandBody command)
    {
        // The pattern fails both for an office without the right to call and for a missing row, as
        // when the hero holds no office.
        Require(Data.One(Data.Rows.nationNoblesses, row => row.noblesseId, OfficeOf(hero)) is { nationCallEnabled: true }, 101);
        Require(hero.Place is { IsContinent: true }, 102);
        Require(hero.Sheet.Hp > 0, 103);
        // The slot must hold an item of the type for calls. The checks all come before the item is
        // taken.
        The<Inventory>().Usable(hero, command.slotIndex, CallItem);
        var slot = The<Inventory>().TakeFrom(hero, command.slotIndex);
        var call = new PDNationCall
        {
            id = Game.NewId(),
            callerId = hero.Id,
            callerName = hero.Sheet.Name,
            callerNoblesseId = OfficeOf(hero),
        };
        // Place and nation are copied now, so people arrive where the caller stood when calling,
        // even if the caller has moved on since.
        _calls[call.id] = new(
            hero.Sheet.NationId,
            hero.Sheet.ContinentId,
            hero.Sheet.ContinentNationId,
            hero.Position,
            Now.AddSeconds(Data.Config.nationCallLifetime)
        );
        // Those who couldn't enter the caller's continent aren't told; NationCallTransmission
        // makes the same check again when somebody answers.
        Tell(
            InNation(hero.Sheet.NationId).Where(other => other != hero && The<Continents>().IsOpenTo(other, hero.Sheet.ContinentId)),
            new SEBNationCallEventBody { call = call }
        );
        return new() { changedInventorySlot = slot };
    }

    NationCallTransmissionResponseBody NationCallTransmission(Hero hero, NationCallTransmissionCommandBody command)
    {
        var call = _calls.GetValueOrDefault(command.callId);
        // Expiry is checked here as well because ForgetCalls runs only from time to time. An
        // unknown id, a call of another nation and an expired call share one code.
        Require(call != null && call.NationId == hero.Sheet.NationId && call.Until > Now, 101);
        Require(
            (hero.Place is { IsContinent: true } || The<GuildTerritory>().IsInside(hero) || The<UndergroundMaze>().IsInside(hero))
                && !The<Carts>().IsDriving(hero),
            102
        );
        Require(hero.Sheet.Hp > 0, 103);
        Require(!The<Pvp>().IsUnderAttack(hero), 104);
        Require(The<Continents>().IsOpenTo(hero, call.ContinentId), 105);
        // The target is a random point around the stored position, so that those who answer don't
        // all land on one spot.
        The<Continents>()
            .Send(hero, call.ContinentId, Random.Near(call.Position, Data.Config.nationCallRadius), hero.RotationY, call.ContinentNationId);
        return new() { targetContinentId = call.ContinentId, targetNationId = Continents.NationShownTo(hero) };
    }

    /// <summary>
    /// Reads nothing from the call, so it doesn't matter here whether the call has expired since
    /// the hero was sent off.
    /// </summary>
    ContinentEnterForNationCallTransmissionResponseBody ContinentEnterForNationCallTransmission(Hero hero) =>
        new() { entranceInfo = The<Continents>().Arrive(hero) };

    /// <summary>Every night the throne goes to the hero who has earned the most merit for the nation.</summary>
    [Midnight]
    void Rule()
    {
        foreach (var nation in Data.Rows.nations ?? [])
            Crown(nation.nationId);
        // Stored as well as sent: Login and Strongest use this ranking until the next midnight.
        var ranking = Game.World.State<Realms>().Ranking = PowerRanking();
        Tell(All, new SEBDailyServerNationPowerRankingUpdatedEventBody { rankings = ranking });
    }

    [Every(10)]
    void ForgetCalls()
    {
        // An entry goes once Until is no longer after Now, the exact opposite of the test in
        // NationCallTransmission. ToArray completes the search before the first removal.
        foreach (var (id, _) in _calls.Where(call => call.Value.Until <= Now).ToArray())
            _calls.Remove(id);
    }

    /// <summary>Changes a nation's fund. Everybody is told except the giver, whose answer carries it.</summary>
    public void Fund(int nationId, long amount, Hero? except = null)
    {
        // Of stores a new Realm for a nation that has none, so the change isn't lost. A negative
        // amount is a payment; PayFund has checked by then that the fund can bear it.
        var realm = Game.World.State<Realms>().Of(nationId);
        realm.Fund += amount;
        Tell(All.Where(other => other != except), new SEBNationFundChangedEventBody { nationId = nationId, fund = realm.Fund });
    }

    /// <summary>Takes money from the fund of the hero's nation. Everybody is told except the hero, whose answer carries it.</summary>
    public void PayFund(Hero hero, long amount, int codeIfPoor)
    {
        Require(FundOf(hero.Sheet.NationId) >= amount, codeIfPoor);
        Fund(hero.Sheet.NationId, -amount, except: hero);
    }

    /// <summary>
    /// A nation without stored state has a fund of 0.
    /// </summary>
    public long FundOf(int nationId) => RealmOf(nationId).Fund;

    /// <summary>The nation that was the strongest at midnight.</summary>
    public int Strongest => (Game.World.Peek<Realms>().Ranking ?? PowerRanking()).FirstOrDefault()?.nationId ?? 0;

    /// <summary>
    /// Gives the throne to the named hero of this nation with the most merit, if that is at least
    /// 300: with 299 at best, nothing changes. Champions don't compete. Both Rule and NationDonate
    /// call it, and it does nothing when the best hero rules already.
    /// </summary>
    void Crown(int nationId)
    {
        var best = Game
            .People.Heroes.Where(hero =>
                hero.Peek<HeroSheet>() is { Name: not null, ExploitPoint: >= MeritToRule } sheet && sheet.NationId == nationId
            )
            .MaxBy(hero => hero.Peek<HeroSheet>().ExploitPoint);
        // MaxBy gives null if no hero qualifies. Without a row for the throne in the data there is
        // nothing to hold.
        if (best == null || OfficeOf(best) == Throne || Data.One(Data.Rows.nationNoblesses, row => row.noblesseId, Throne) == null)
            return;
        // A hero holds one office at a time, so the old one is freed first. If there is none, this
        // passes 0, for which Dismiss finds neither an entry nor a champion and returns false.
        Dismiss(nationId, OfficeOf(best));
        // Appoint would overwrite the entry without refreshing the former ruler, who would keep
        // the bonus of the office until some later refresh.
        Dismiss(nationId, Throne);
        Appoint(nationId, Throne, best.Id);
    }

    /// <param name="id">the id of a hero or a champion</param>
    void Appoint(int nationId, int noblesseId, Guid id)
    {
        // The entry is written before the refresh below because Strengthen looks the office up in
        // it. The caller makes sure that the office is vacant.
        var realm = Game.World.State<Realms>().Of(nationId);
        (realm.Offices[noblesseId], realm.Filled[noblesseId]) = (new() { HeroId = id, Since = Now.DateTime }, Now.DateTime);
        // The id of a champion finds no hero, so a champion gets neither a refresh nor a letter.
        if (Game.People.Hero(id) is { } hero)
        {
            // The client recalculates when told about the office, so it needs the new health first.
            The<Growth>().RefreshAndTell(hero);
            if (noblesseId == Throne)
                The<Mails>().Send(hero, "LETTER_TITLE_RULER", "LETTER_TEXT_RULER", []);
        }
        Tell(All, Shown(nationId, noblesseId).CopyTo(new SEBNationNoblesseAppointmentEventBody { nationId = nationId }));
    }

    /// <summary>
    /// Vacates an office held by a hero or a champion, and returns false if nobody held it.
    /// </summary>
    bool Dismiss(int nationId, int noblesseId)
    {
        // The champion is looked up before the entry is removed, since ChampionIn would judge by
        // strength afterwards and could name somebody who didn't hold the office.
        var (realm, champion) = (Game.World.State<Realms>().Of(nationId), ChampionIn(nationId, noblesseId));
        // A champion who holds the office by strength has no entry: Remove returns false and
        // office is null, but the dismissal still goes ahead.
        if (!realm.Offices.Remove(noblesseId, out var office) && champion == null)
            return false;
        // Without this mark the champion next in line by strength would take the office again at
        // once.
        realm.Dismissed.Add(noblesseId);
        if (office != null && Game.People.Hero(office.HeroId) is { } hero)
            The<Growth>().RefreshAndTell(hero);
        Tell(All, new SEBNationNoblesseDismissalEventBody { nationId = nationId, noblesseId = noblesseId });
        return true;
    }

    /// <summary>Frees the office of a hero who is deleted.</summary>
    public void Forget(Hero hero)
    {
        // This needs the hero's nation id, so it has to run while the sheet can still be read.
        if (OfficeOf(hero) is not 0 and var office)
            Dismiss(hero.Peek<HeroSheet>().NationId, office);
    }

    bool MayFill(Hero hero, int noblesseId) =>
        Data.One(
            Data.Rows.nationNoblesseAppointmentAuthorities,
            row => (row.noblesseId, row.targetNoblesseId),
            (OfficeOf(hero), noblesseId)
        ) != null;

    /// <summary>Includes vacant offices, which the client also shows.</summary>
    PDNationInstance Shown(WPDNation nation) =>
        new()
        {
            nationId = nation.nationId,
            fund = FundOf(nation.nationId),
            noblesseInsts = [.. OfficesOf(nation.nationId)],
        };

    List<PDNationNoblesseInstance> OfficesOf(int nationId) =>
        [.. (Data.Rows.nationNoblesses ?? []).Select(row => Shown(nationId, row.noblesseId))];

    /// <summary>
    /// Tries a hero first, then a champion, then reports a vacancy, which has an empty id and the
    /// date on which the office was last filled. An entry whose hero can't be found any more also
    /// ends as vacant.
    /// </summary>
    PDNationNoblesseInstance Shown(int nationId, int noblesseId)
    {
        var office = RealmOf(nationId).Offices.GetValueOrDefault(noblesseId);
        if (office != null && Game.People.Hero(office.HeroId)?.Peek<HeroSheet>() is { } sheet)
            return new()
            {
                noblesseId = noblesseId,
                heroId = office.HeroId,
                heroName = sheet.Name,
                heroJobId = sheet.JobId,
                appointmentDate = office.Since,
            };
        // A champion appointed by hand has the date of that appointment, one who holds the office
        // by strength the day before opening.
        return ChampionIn(nationId, noblesseId) is { } champion
            ? new()
            {
                noblesseId = noblesseId,
                heroId = champion.Id,
                heroName = champion.Name,
                heroJobId = champion.JobId,
                appointmentDate = office?.Since ?? The<Days>().Opened.AddDays(-1),
            }
            : new() { noblesseId = noblesseId, heroName = "", appointmentDate = RealmOf(nationId).Filled.GetValueOrDefault(noblesseId) };
    }

    /// <summary>
    /// An office that no hero has ever held belongs to a champion, the first office to the strongest one. The nation's ruler can dismiss
    /// champions and appoint them again.
    /// </summary>
    public Champion? ChampionIn(int nationId, int noblesseId)
    {
        // An entry in Offices decides first, then a dismissal, and only then strength: office 2
        // goes to the second strongest champion. The places don't shift when one is dismissed, and
        // an office beyond the number of champions is vacant.
        var (realm, champions) = (RealmOf(nationId), Game.Champions.Where(champion => champion.NationId == nationId));
        return realm.Offices.TryGetValue(noblesseId, out var office) ? champions.FirstOrDefault(champion => champion.Id == office.HeroId)
            : realm.Dismissed.Contains(noblesseId) ? null
            : champions.OrderByDescending(champion => champion.BattlePower).ElementAtOrDefault(noblesseId - 1);
    }

    /// <summary>A nation's power is that of all its heroes together.</summary>
    PDNationPowerRanking[] PowerRanking()
    {
        const int perPoint = 100;
        // Heroes without a name are left out. A lookup gives an empty group for a nation without
        // heroes, which adds up to 0.
        var powers = Game
            .People.Heroes.Where(hero => hero.Peek<HeroSheet>().Name != null)
            .ToLookup(hero => hero.Peek<HeroSheet>().NationId, hero => The<Growth>().BattlePowerOf(hero));
        var champions = Game.Champions.ToLookup(champion => champion.NationId, champion => champion.BattlePower);
        // A total of 250,000 adds 2,500 to the base power. The cap of half the int range leaves
        // room to add the base without overflow. Nations of equal power keep the order of their
        // rows and still get different ranks.
        return (Data.Rows.nations ?? []).Select(nation => new PDNationPowerRanking
        {
            nationId = nation.nationId,
            nationPower =
                Data.Config.nationBasePower
                + (int)Math.Min(int.MaxValue / 2, (powers[nation.nationId].Sum() + champions[nation.nationId].Sum()) / perPoint),
        }).OrderByDescending(row => row.nationPower).Select((row, i) => { row.ranking = i + 1; return row; }).ToArray();
    }

    /// <summary>For reading only.</summary>
    Realm RealmOf(int nationId) => Game.World.Peek<Realms>().All.GetValueOrDefault(nationId) ?? new();

    sealed record Call(int NationId, int ContinentId, int ContinentNationId, PDVector3 Position, DateTimeOffset Until);

    sealed class Citizen
    {
        public DailyCount Donations = new();
    }
}

/// <summary>The state of the nations.</summary>
sealed class Realms
{
    public Dictionary<int, Realm> All = [];

    /// <summary>The power of the nations at midnight.</summary>
    public PDNationPowerRanking[]? Ranking;

    /// <summary>
    /// For changes: unlike RealmOf, it stores the Realm that it creates.
    /// </summary>
    public Realm Of(int nationId)
    {
        if (!All.TryGetValue(nationId, out var realm))
            All[nationId] = realm = new();
        return realm;
    }
}

/// <summary>
/// Three collections together tell who holds an office: an entry in Offices names the holder, a
/// mark in Dismissed without an entry means vacant, and neither leaves it to the champions.
/// </summary>
sealed class Realm
{
    public long Fund;
    public Dictionary<int, Office> Offices = [];

    /// <summary>When each office was last filled. It can't be filled again on that day.</summary>
    public Dictionary<int, DateTime> Filled = [];

    /// <summary>Offices whose holder was dismissed. No champion takes them automatically any more.</summary>
    public HashSet<int> Dismissed = [];
}

sealed class Office
{
    /// <summary>
    /// May also be the id of a champion whom a ruler has appointed.
    /// </summary>
    public Guid HeroId;
    public DateTime Since;
}
