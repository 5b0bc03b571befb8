using ClientCommon;
using SampleWorld;

namespace Server;

// Who may enter and what it costs, and how a dungeon is skipped.
abstract partial class Runs
{
    /// <summary>How often a hero may enter on one day.</summary>
    protected virtual int PlaysAllowed(Hero hero) => int.MaxValue;

    /// <summary>The stamina for an entry or a skip, on top of one of the day's plays.</summary>
    protected virtual int StaminaFor(Hero hero) => 0;

    /// <summary>An item that lets in heroes who have no plays left.</summary>
    protected virtual int TicketId => 0;

    /// <summary>The day from which on plays are counted.</summary>
    protected virtual DateTime CountedSince => Today;

    /// <summary>
    /// The name under which the world keeps the monsters and the hero's record. A kind with several dungeons has a name for each.
    /// </summary>
    protected virtual string NameFor(Hero hero) => GetType().Name;

    /// <summary>The hero's record in this kind of dungeon.</summary>
    protected Record RecordOf(Hero hero) =>
        hero.State<Records>().Kinds.TryGetValue(NameFor(hero), out var record)
            ? record
            : hero.State<Records>().Kinds[NameFor(hero)] = new();

    protected int PlaysOf(Hero hero) => PlaysOf(hero, NameFor(hero));
    protected int PlaysOf(Hero hero, string name) => KnownOf(hero, name)?.Plays.On(CountedSince) ?? 0;

    /// <summary>The same as <see cref="RecordOf"/>, but read-only; null if the hero was never there.</summary>
    protected static Record? KnownOf(Hero hero, string name) => hero.Peek<Records>().Kinds.GetValueOrDefault(name);

    protected bool HasEntry(Hero hero) =>
        PlaysOf(hero) < PlaysAllowed(hero) || TicketId != 0 && The<Inventory>().CountOf(hero, TicketId) > 0;

    protected bool CanPay(Hero hero) => The<Staminas>().Of(hero) >= StaminaFor(hero) && HasEntry(hero);

    /// <summary>
    /// Lets in only heroes who are alive and on a continent (102) and far enough in the game (103), with stamina (104) and an entry left
    /// (105).
    /// </summary>
    /// <param name="condition">a row with requiredConditionType, requiredHeroLevel and requiredMainQuestNo, or some of them</param>
    /// <param name="codeOffRoad">for commands whose clients have no text for 102</param>
    protected void Admit(Hero hero, object condition, int codeOffRoad = 102)
    {
        Require(hero.Place is { IsContinent: true } && hero.Sheet.Hp > 0, codeOffRoad);
        RequireMeans(hero, condition, 103);
    }

    protected bool MayGo(Hero hero, object condition) =>
        hero.Place is { IsContinent: true } && hero.Peek<HeroSheet>().Hp > 0 && IsOpen(hero, condition) && CanPay(hero);

    /// <summary>
    /// Checks that the hero is far enough in the game (the first code), has stamina and has an entry left (the next two).
    /// </summary>
    protected void RequireMeans(Hero hero, object condition, int firstCode)
    {
        Require(IsOpen(hero, condition), firstCode);
        Require(The<Staminas>().Of(hero) >= StaminaFor(hero), firstCode + 1);
        Require(HasEntry(hero), firstCode + 2);
    }

    bool IsOpen(Hero hero, object condition)
    {
        const int byQuest = 2;
        var asked = condition.CopyTo(new Condition());
        return asked.requiredConditionType == byQuest
            ? The<MainQuests>().HasReached(hero, asked.requiredMainQuestNo)
            : hero.Sheet.Level >= asked.requiredHeroLevel;
    }

    /// <summary>The entry is charged when the hero first steps into the dungeon. A hero who never gets there loses nothing.</summary>
    protected virtual void Pay(Run run, Hero hero)
    {
        Require(HasEntry(hero), 105);
        The<Staminas>().Spend(hero, StaminaFor(hero), 104);
        var (record, bag, isPlayLeft) = (RecordOf(hero), The<Inventory>(), TicketId == 0 || PlaysOf(hero) < PlaysAllowed(hero));
        record.Ticket = isPlayLeft ? null : new() { id = TicketId, count = 1, owned = bag.CountOf(hero, TicketId, owned: true) > 0 };
        if (!isPlayLeft)
            run.Tickets[hero] = bag.Take(hero, TicketId, 1, 105)[0];
        record.Plays.Add(CountedSince, isPlayLeft ? 1 : 0);
        record.AllPlays++;
        record.Debt = GivesBack ? StaminaFor(hero) : null;
        if (run.PaidBack.Remove(hero))
            record.PaidBack.Add(record.PaidBack.Day, -1);
    }

    /// <summary>
    /// Whether a hero who drops out of the game gets an unused entry back. Not where defeat costs something, so that nobody escapes it by
    /// pulling the plug.
    /// </summary>
    protected virtual bool GivesBack => true;

    /// <summary>From now on no entry is given back, because the heroes have got something for it or have lost it.</summary>
    protected static void ForgetDebts(Run run) => run.Heroes.ForEach(hero => ForgetDebt(hero, run));

    protected static void ForgetDebt(Hero hero, Run run)
    {
        if (KnownOf(hero, run.Name)?.Debt != null)
            hero.State<Records>().Kinds[run.Name].Debt = null;
    }

    /// <summary>Gives back the entry for a run that ended with the server, as after a lost connection.</summary>
    public static void PayDebts(Hero hero, Staminas staminas, Mails mails)
    {
        if (hero.Peek<Records>().Kinds.Values.Any(record => record.Debt != null))
            foreach (var record in hero.State<Records>().Kinds.Values)
                PayBack(hero, record, staminas, mails);
    }

    /// <summary>
    /// Gives back what <see cref="Pay"/> took, but only once a day: a connection may break, but nobody can peek behind the first doors
    /// again and again.
    /// </summary>
    /// <returns>whether anything was given back</returns>
    protected bool PayBack(Hero hero) => PayBack(hero, RecordOf(hero), The<Staminas>(), The<Mails>());

    static bool PayBack(Hero hero, Record record, Staminas staminas, Mails mails)
    {
        var (debt, day) = (record.Debt, record.Plays.Day);
        record.Debt = null;
        if (debt == null || record.PaidBack.On(day) > 0 || record is { Ticket: null, Plays.Count: 0 })
            return false;
        record.PaidBack.Add(day);
        if (record.Ticket is { } ticket)
            mails.Hand(hero, [(ticket.id, ticket.count, ticket.owned)]);
        else
            record.Plays.Add(day, -1);
        record.AllPlays--;
        staminas.GiveBack(hero, debt.Value);
        return true;
    }

    /// <summary>
    /// Skips a dungeon that the hero has cleared before (101). It costs the same as an entry, plus one of the day's free skips or a set of
    /// guide's notes (105). The result is copied to the answer.
    /// </summary>
    protected Skip SkipRun(Hero hero, object condition, int difficulty = 1)
    {
        Require(KnownOf(hero, NameFor(hero))?.Cleared.ContainsKey(difficulty) == true, 101);
        RequireMeans(hero, condition, 102);
        var slot = The<Sweeps>().Spend(hero, 105);
        The<Staminas>().Spend(hero, StaminaFor(hero), 103);
        RecordOf(hero).Plays.Add(CountedSince);
        return new()
        {
            date = Now.DateTime,
            stamina = The<Staminas>().Of(hero),
            playCount = PlaysOf(hero),
            freeSweepDailyCount = The<Sweeps>().Of(hero),
            changedInventorySlot = slot,
        };
    }

    /// <summary>Records that a difficulty was cleared and which share of it was won. A skip gives that share.</summary>
    protected void Remember(Hero hero, int difficulty, double share = 1)
    {
        var cleared = RecordOf(hero).Cleared;
        cleared[difficulty] = Math.Max(share, cleared.GetValueOrDefault(difficulty));
    }

    /// <summary>Releases the monsters that the world has for this step of the run.</summary>
    /// <param name="strength">multiplies the health and damage of their rows</param>
    /// <param name="hunts">whether they go for the heroes wherever those are, or wait until somebody comes near</param>
    protected Monster[] Release(
        Run run,
        MonsterInstanceType type,
        float strength = 1,
        bool hunts = true,
        Action<PDMonsterInstance>? detail = null
    ) => Release(run, type, (strength, strength), hunts, detail);

    /// <param name="grade">separate factors for their health and damage</param>
    protected Monster[] Release(
        Run run,
        MonsterInstanceType type,
        (float Health, float Blows) grade,
        bool hunts = true,
        Action<PDMonsterInstance>? detail = null
    ) =>
    [
        .. Game
            .Wild.Waves.Where(wave =>
                wave.Kind == run.Name && wave.Difficulty == run.Difficulty && wave.Step == run.Step && wave.No == Math.Max(1, run.Wave)
            )
            .SelectMany(wave =>
                wave.Spots.Select(spot =>
                    Add(
                        run,
                        new(Game.NewId(), Data.Monster(wave.MonsterId)!, run.Place, new(spot.X, spot.Y, spot.Z), type, grade.Health)
                        {
                            HomeRotationY = spot.Yaw,
                            Hunts = hunts,
                            OffenseFactor = grade.Blows,
                            Detail = detail ?? (_ => { }),
                        }
                    )
                )
            ),
    ];

    protected sealed class Condition
    {
        public int requiredConditionType, requiredHeroLevel, requiredMainQuestNo;
    }

    protected sealed class Skip
    {
        public DateTime date;
        public int stamina, playCount, freeSweepDailyCount;
        public PDInventorySlot? changedInventorySlot;
    }

    /// <summary>The records of all kinds of dungeons, by name.</summary>
    public sealed class Records
    {
        public Dictionary<string, Record> Kinds = [];
    }

    public sealed class Record
    {
        public DailyCount Plays = new(), PaidBack = new();
        public int AllPlays;

        /// <summary>The stamina paid for an entry that has brought nothing yet.</summary>
        public int? Debt;

        /// <summary>The item that paid for the last entry, if it wasn't one of the day's plays.</summary>
        public PDItemBooty? Ticket;

        /// <summary>The difficulties cleared, each with the share that was won.</summary>
        public Dictionary<int, double> Cleared = [];
    }
}
