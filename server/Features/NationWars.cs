using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// Wars between nations: declared by an officeholder, and fought at a set hour in the land of the attacked nation. All heroes of the two
/// nations who are there and have the required level take part. Soldiers played by the server push forward too, so that a single hero
/// matters but isn't alone.
/// </summary>
sealed partial class NationWars : Rules
{
    const int HistoryLength = 30, DeclaredBefore = 300;

    readonly List<War> _wars = [];

    WPDNationWar Row => Data.Rows.nationWar ?? new();
    Chronicle Told => Game.World.Peek<Chronicle>();
    Chronicle Written => Game.World.State<Chronicle>();

    /// <summary>
    /// Schedules a war to begin this many minutes after the server's start, or early the next day if it would last beyond midnight.
    /// </summary>
    public static void Schedule(WPDNationWar row, DateTimeOffset now, double minutes)
    {
        const int length = 20 * 60, day = 24 * 3600;
        var start = (int)(now.TimeOfDay.TotalSeconds + minutes * 60);
        row.startTime = start + length < day ? start : (int)(minutes * 60) % (day - length);
        row.endTime = row.startTime + length;
    }

    /// <summary>
    /// If a stop of the server cut a war short, the attackers have lost it, but nobody is paid. Wars already declared take place on the
    /// next day of war.
    /// </summary>
    public override void Start()
    {
        if (Told.Declarations.Exists(one => one.Status != Ended))
            foreach (var one in Written.Declarations)
                if (one.Status == Running)
                    Close(one, one.Target, isCutShort: true);
                else if (one.Status == Coming)
                    one.Day = NextDay;
    }

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var nation = hero.Peek<HeroSheet>().NationId;
        login.nationWarDeclarations = Told.Declarations.Select(Shown).ToArray();
        login.weeklyNationWarDeclarationCount = DeclaredBy(nation);
        (login.dailyNationWarFreeTransmissionCount, login.dailyNationWarPaidTransmissionCount) = (
            hero.State<Veteran>().Free.On(Today),
            hero.State<Veteran>().Paid.On(Today)
        );
        TellDeeds(hero, login);
        TellOrders(nation, login);
        login.nationWarMonsterInsts = WarOf(nation)?.Posts.Select(Shown).OfType<PDSimpleNationWarMonsterInstance>().ToArray();
    }

    /// <summary>Whether two nations are at war or will be.</summary>
    public bool AreFoes(int nationId, int otherId) =>
        Told.Declarations.Exists(one => one.Status != Ended && one.Has(nationId) && one.Has(otherId));

    // Declaring

    NationWarDeclarationResponseBody NationWarDeclaration(Hero hero, NationWarDeclarationCommandBody command)
    {
        var (own, target, second) = (hero.Sheet.NationId, command.targetNationId, Now.TimeOfDay.TotalSeconds);
        Require(MayDeclare(The<Nations>().OfficeOf(hero)), 101);
        Require(
            second >= Row.declarationStartTime
                && second <= Row.declarationEndTime
                && (Today - The<Days>().Opened.Date).Days >= Row.declarationAvailableServerOpenDayCount,
            102
        );
        Require(Data.Nation(target) != null && target != own, 103);
        Require(!IsEngaged(own), 104);
        Require(!IsEngaged(target), 105);
        Require(The<NationAlliances>().AllyOf(own) != target, 106);
        Require(DeclaredBy(own) < Row.weeklyDeclarationMaxCount, 107);
        The<Nations>().PayFund(hero, Row.declarationRequiredNationFund, 108);
        var declaration = Declare(own, target, except: hero);
        Written.Declared[own] = new() { Day = ThisMonday, Count = DeclaredBy(own) + 1 };
        return new()
        {
            declaration = Shown(declaration),
            weeklyNationWarDeclarationCount = DeclaredBy(own),
            nationFund = The<Nations>().FundOf(own),
        };
    }

    NationWarHistoryResponseBody NationWarHistory(Hero hero) => new() { histories = [.. Told.History] };

    Declaration Declare(int nationId, int targetId, Hero? except)
    {
        var declaration = new Declaration { Id = Guid.NewGuid(), Nation = nationId, Target = targetId, Day = NextDay };
        Written.Declarations.Add(declaration);
        Tell(All.Where(hero => hero != except), new SEBNationWarDeclarationEventBody { nationWarDeclaration = Shown(declaration) });
        return declaration;
    }

    /// <summary>If players of a nation are in play and nobody has declared war on it, the champions of another one attack.</summary>
    void DeclareForChampions()
    {
        if (Row.startTime - Now.TimeOfDay.TotalSeconds is <= 0 or > DeclaredBefore || NextDay != Today)
            return;
        int[] nations = [.. (Data.Rows.nations ?? []).Select(row => row.nationId)];
        foreach (var nation in nations)
            if (
                InNation(nation).Any(hero => hero.Place != null && hero.Peek<HeroSheet>().Level >= NationWarFacts.Level)
                && !IsEngaged(nation)
                && !HasFoughtToday(nation)
                && nations.Where(other => other != nation && MayAttack(other, nation)).ToArray() is { Length: > 0 } foes)
                Declare(foes[Random.Next(foes.Length)], nation, except: null);
    }

    bool MayAttack(int nationId, int targetId) =>
        !IsEngaged(nationId) && The<NationAlliances>().AllyOf(nationId) != targetId && !InNation(nationId).Any()
        && (Data.Rows.nationNoblesses ?? []).Any(office =>
            MayDeclare(office.noblesseId) && The<Nations>().ChampionIn(nationId, office.noblesseId) != null
        );

    bool MayDeclare(int office) =>
        Data.One(Data.Rows.nationNoblesses, row => row.noblesseId, office) is { nationWarDeclarationEnabled: true };
    bool IsEngaged(int nationId) => Told.Declarations.Exists(one => one.Status != Ended && one.Has(nationId));
    bool HasFoughtToday(int nationId) =>
        Told.Declarations.Exists(one => one is { Status: Ended, IsCutShort: false } && one.Day == Today && one.Has(nationId));
    int DeclaredBy(int nationId) => Told.Declared.GetValueOrDefault(nationId)?.On(ThisMonday) ?? 0;

    /// <summary>The day on which the next war begins.</summary>
    DateTime NextDay
    {
        get
        {
            var day = Now.TimeOfDay.TotalSeconds < Row.startTime ? Today : Today.AddDays(1);
            for (var i = 0; i < 7 && !IsDayOfWar(day); i++)
                day = day.AddDays(1);
            return day;
        }
    }

    bool IsDayOfWar(DateTime day) => (Data.Rows.nationWarAvailableDayOfWeeks ?? []).Any(row => row.dayOfWeek == (int)day.DayOfWeek);

    // Beginning and end

    [Every(1)]
    void Watch()
    {
        if (Row.endTime == 0)
            return;
        DeclareForChampions();
        foreach (
            var due in Told.Declarations.Where(one => one.Status == Coming && one.Day.AddSeconds(Row.startTime) <= Now.DateTime).ToArray()
        )
            BeginOrPostpone(Written.Declarations.Find(one => one.Id == due.Id)!);
        foreach (var war in _wars.ToArray())
            if (war.IsWon || Now >= war.Until)
                Finish(war, war.IsWon ? war.Offense : war.Defense);
            else
                GoOn(war);
    }

    /// <summary>A war that the server's computer has slept through takes place on the next day of war, as after a restart.</summary>
    void BeginOrPostpone(Declaration declaration)
    {
        if (declaration.Day.AddSeconds(Row.endTime) > Now.DateTime)
            Begin(declaration);
        else
            declaration.Day = NextDay;
    }

    void Begin(Declaration declaration)
    {
        declaration.Status = Running;
        ForgetOldWars();
        var war = new War(
            declaration.Id,
            declaration.Nation,
            declaration.Target,
            The<Continents>().PlaceOf(Row.offenseStartContinentId, declaration.Target)
        )
        {
            Until = Now.AddSeconds(Row.endTime - Now.TimeOfDay.TotalSeconds),
        };
        _wars.Add(war);
        Game.Store.OrElse(() => Clear(war)); // it begins as soon as that can be saved
        ManPosts(war);
        foreach (var nation in new[] { war.Offense, war.Defense })
            OrdersOf(nation).ChampionCallsAt = Now.AddSeconds(FirstCallSeconds); // the start of the war has just called everybody
        Tell(All, new SEBNationWarStartEventBody { declarationId = declaration.Id });
    }

    /// <summary>Keeps each nation's last war, so that players can read how it went until its next one begins.</summary>
    void ForgetOldWars()
    {
        var last = (Data.Rows.nations ?? []).Select(nation => LastOf(nation.nationId)).ToArray();
        Written.Declarations.RemoveAll(one => one.Status == Ended && !last.Contains(one));
    }

    /// <summary>The war that a nation is fighting, or else its last one.</summary>
    Declaration? LastOf(int nationId) => Told.Declarations.FindLast(one => one.Status != Coming && one.Has(nationId));

    /// <summary>Removes a war and its monsters.</summary>
    void Clear(War war)
    {
        _wars.Remove(war);
        foreach (var body in war.Bodies.Keys)
            The<Monsters>().Remove(body);
    }

    void Finish(War war, int winner)
    {
        Clear(war);
        Game.Store.OrElse(() => _wars.Add(war)); // it ends as soon as that can be saved
        var declaration = Written.Declarations.Find(one => one.Id == war.Id)!;
        (declaration.OffenseRanking, declaration.DefenseRanking) = (RankingOf(war, war.Offense), RankingOf(war, war.Defense));
        Close(declaration, winner, isCutShort: false);
        Tell(All, new SEBNationWarFinishedEventBody { declarationId = war.Id, winNationId = winner });
        foreach (var hero in war.Soldiers.Select(Game.People.Hero).OfType<Hero>())
            Reward(hero, declaration);
    }

    void Close(Declaration declaration, int winner, bool isCutShort)
    {
        (declaration.Status, declaration.Winner, declaration.IsCutShort) = (Ended, winner, isCutShort);
        var history = Written.History;
        history.Insert(
            0,
            new()
            {
                date = declaration.Day,
                offenseNationId = declaration.Nation,
                defenseNationId = declaration.Target,
                winNationId = winner,
            }
        );
        if (history.Count > HistoryLength)
            history.RemoveAt(HistoryLength);
    }

    War? WarOf(int nationId) => _wars.Find(war => war.Has(nationId));
    War? WarOf(Hero hero) => WarOf(hero.Peek<HeroSheet>().NationId);

    bool IsOldEnough(Hero hero) => hero.Peek<HeroSheet>().Level >= Data.Config.pvpMinHeroLevel;

    /// <summary>All heroes of the two nations who may fight.</summary>
    IEnumerable<Hero> Concerned(War war) => InNation(war.Offense).Concat(InNation(war.Defense)).Where(IsOldEnough);

    static PDNationWarDeclaration Shown(Declaration one) => new()
    {
        declarationId = one.Id,
        nationId = one.Nation,
        targetNationId = one.Target,
        time = new(one.Day, TimeSpan.Zero),
        status = one.Status,
    };

    const int Coming = 0, Running = 1, Ended = 2;

    sealed class Chronicle
    {
        public List<Declaration> Declarations = [];
        public List<PDNationWarHistory> History = [];

        /// <summary>How many wars a nation has declared in the week that began on that Monday.</summary>
        public Dictionary<int, DailyCount> Declared = [];
    }

    sealed class Declaration
    {
        public Guid Id;
        public int Nation, Target, Status, Winner;

        /// <summary>The day on which the war is fought.</summary>
        public DateTime Day;
        public bool IsCutShort;
        public PDNationWarRanking[] OffenseRanking = [], DefenseRanking = [];

        public bool Has(int nationId) => Nation == nationId || Target == nationId;
    }
}
