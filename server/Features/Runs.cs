using ClientCommon;

namespace Server;

/// <summary>
/// Short adventures in a place of their own: the way in, a series of steps, the end, and the way home. A kind is a feature named as in the
/// protocol, such as MainQuestDungeon. The commands and events that all kinds share are found by that name.
/// </summary>
abstract partial class Runs : Rules
{
    readonly List<Run> _running = [];

    /// <summary>Begins the next step, whose number is in the run.</summary>
    protected abstract void StartStep(Run run);

    /// <summary>
    /// Adds what only this kind has in its answers to "*Enter", "*Exit", "*Abandon" and "*Revive", and in the event that sends a hero home.
    /// </summary>
    protected virtual void Fill(Run run, Hero hero, Body body) { }

    /// <summary>The time for a step is up; see <see cref="Run.StepEndsAt"/>.</summary>
    protected virtual void StepOver(Run run) { }

    /// <summary>
    /// Takes care of everything that depends on the clock. Called four times a second, from the first step until the end.
    /// </summary>
    protected virtual void Tend(Run run) { }

    /// <summary>The time for the whole run is up.</summary>
    protected virtual void TimeOver(Run run) => End(run, "Fail");

    /// <summary>A hero who revives where it fell may be right beside a monster, so it can't be hurt for this many seconds.</summary>
    const int PeaceAfterRevival = 5;

    /// <summary>How far a hero may dash before the server hears of it, in metres.</summary>
    const float Dash = 5;

    /// <summary>Whether heroes can't revive here, so that the run is lost when one falls.</summary>
    protected virtual bool EndsWithDeath => false;

    /// <summary>Where fallen heroes get up; null for where they fell.</summary>
    protected virtual (PDVector3 At, float RotationY)? GetsUpAt(Run run) => null;

    /// <summary>Opens a run for heroes who may go there. Their clients load the scene and then enter.</summary>
    protected void Open(Run run, params IEnumerable<Hero> heroes)
    {
        foreach (var hero in heroes)
        {
            Join(run, hero);
            run.Payers.Add(hero);
        }
        StartClock(run);
        (run.Place.LocationId, run.Place.Scene) = (run.Row.locationId, run.Row.sceneName);
        _running.Add(run);
    }

    protected void Join(Run run, Hero hero)
    {
        The<Continents>().Leave(hero);
        var visit = hero.Moment<Visit>();
        if (visit.Run is { } before)
            Forget(hero, before);
        Game.Store.OrElse(() =>
        {
            run.Heroes.Remove(hero);
            visit.Run = null;
        });
        (visit.Run, run.Name) = (run, NameFor(hero));
        run.Heroes.Add(hero);
    }

    /// <summary>The time limit counts from the first step, which starts the players' timers.</summary>
    void StartClock(Run run)
    {
        run.NextStepAt = Now.AddSeconds(run.Row.startDelayTime);
        run.EndsAt = run.NextStepAt.AddSeconds(run.Row.limitTime);
    }

    /// <summary>The run that the hero is in, if it is of this kind.</summary>
    protected T? RunOf<T>(Hero hero) where T : Run => hero.Moment<Visit>().Run is T run && _running.Contains(run) ? run : null;

    /// <summary>The run that the hero has dropped out of and may return to.</summary>
    protected Run? RunWithout(Hero hero) => _running.Find(run => !run.IsOver && run.Missed.Contains(hero));

    /// <summary>The run in this place, if it is of this kind.</summary>
    protected T? RunIn<T>(Place place) where T : Run => _running.Find(run => run.Place == place) as T;

    [Command("*Enter")]
    Body Enter(Hero hero) => Enter(hero, "Enter");

    /// <param name="command">the end of the command's name, which differs in some kinds</param>
    protected Body Enter(Hero hero, string command)
    {
        var run = hero.Place == null && RunOf<Run>(hero) is { } open ? open : throw Refuse(101);
        if (run.Payers.Remove(hero))
        {
            Game.Store.OrElse(() => run.Payers.Add(hero));
            Require(!run.IsOver, 101);
            Pay(run, hero);
        }
        // The clock waits for the first hero to arrive, because scenes take time to load.
        if (run.Place.Heroes.Count == 0 && run.Step == 0)
            StartClock(run);
        var row = run.Row;
        var entrance = The<Continents>()
            .Enter(
                hero,
                run.Place,
                Random.Near(new(row.startXPosition, row.startYPosition, row.startZPosition), row.startRadius),
                row.startYRotation
            );
        return Answer(run, hero, command, new Entry
        {
            hp = hero.Sheet.Hp,
            date = Now.DateTime,
            paidImmediateRevivalDailyCount = The<Revival>().PaidCountOf(hero),
            stamina = The<Staminas>().Of(hero),
            playCount = PlaysOf(hero),
            placeInstanceId = entrance.placeInstanceId,
            position = entrance.position,
            rotationY = entrance.rotationY,
            heroes = entrance.heroes,
            monsterInsts = entrance.monsters,
            remainingStartTime = run.Step == 0 ? (float)(run.NextStepAt - Now).TotalSeconds : 0,
            remainingLimitTime = (float)Math.Min((run.EndsAt - Now).TotalSeconds, row.limitTime),
            stepNo = run.Step,
            waveNo = run.Wave > 0 ? run.Wave : run.Step,
            changedInventorySlot = run.Tickets.Remove(hero, out var slot) ? slot : null,
        });
    }

    /// <summary>The answer to a command of the family, including what only this kind adds.</summary>
    Body Answer(Run run, Hero hero, string command, object filling)
    {
        var body = filling.CopyTo((Body)Activator.CreateInstance(Bodies.ResponseOf(GetType().Name + command)!)!);
        Fill(run, hero, body);
        return body;
    }

    /// <summary>Leaves the dungeon after the end. The hero may already be on the way to its next floor.</summary>
    [Command("*Exit")]
    Body Exit(Hero hero)
    {
        var run = RunOf<Run>(hero) is { } last && (last.IsOver || hero.Place != last.Place) ? last : throw Refuse(101);
        return Answer(run, hero, "Exit", SendHome(hero));
    }

    [Command("*Abandon")]
    Body Abandon(Hero hero)
    {
        var run = RunOf<Run>(hero) ?? throw Refuse(101);
        return Answer(run, hero, "Abandon", SendHome(hero));
    }

    [Command("*Revive", "*SaftyRevive")]
    Body Revive(Hero hero)
    {
        var run = RunOf<Run>(hero) ?? throw Refuse(101);
        Require(hero.Sheet.Hp <= 0 && The<Revival>().HasLain(hero, run.Row.safeRevivalWaitingTime), 102);
        hero.Sheet.Hp = The<Growth>().MaxHpOf(hero);
        if (GetsUpAt(run) is var (at, rotationY))
            The<Movement>().Put(hero, at, rotationY);
        The<Revival>().ShowRevived(hero);
        The<AbnormalStates>().Spare(hero, PeaceAfterRevival);
        return Answer(run, hero, Bodies.ResponseOf(GetType().Name + "Revive") != null ? "Revive" : "SaftyRevive",
            new Life
            {
                hp = hero.Sheet.Hp,
                date = Now.DateTime,
                paidImmediateRevivalDailyCount = The<Revival>().PaidCountOf(hero),
                position = hero.Position,
                rotationY = hero.RotationY,
            });
    }

    public override void Fallen(Place place, Guid heroId, PDAttacker by)
    {
        if (EndsWithDeath && place.Heroes.Find(hero => hero.Id == heroId) is { } hero && RunOf<Run>(hero) is { IsOver: false } run)
            End(run, "Fail");
    }

    /// <summary>A hero who gets to a continent in any other way has left the run.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        if (place.IsContinent && RunOf<Run>(hero) is { } run)
            Forget(hero, run);
    }

    public override void Logout(Hero hero)
    {
        if (RunOf<Run>(hero) is not { } run)
            return;
        if (HasBegun(run, hero))
            GaveUp(run, hero);
        Forget(hero, run);
    }

    /// <summary>Called when a hero leaves the game in the middle of a run.</summary>
    protected virtual void GaveUp(Run run, Hero hero) => PayBack(hero);

    /// <summary>Whether there is still something to win or lose, and the hero has paid.</summary>
    protected static bool HasBegun(Run run, Hero hero) => !run.IsOver && !run.Payers.Contains(hero);

    [Every(0.25)]
    void Watch()
    {
        _running.RemoveAll(run => run.Heroes.Count == 0 && (run.IsOver || run.Missed.Count == 0));
        foreach (var run in _running.ToArray())
            Game.Try($"{GetType().Name}.{nameof(Watch)}", () => Watch(run));
    }

    void Watch(Run run)
    {
        EndBlessings(run);
        if (run is { Step: > 0, IsOver: false })
            Tend(run);
        if (run.NextStepAt != default && run.NextStepAt <= Now && run.Place.Heroes.Count > 0)
        {
            (run.Step, run.NextStepAt) = (run.Step + 1, default);
            StartStep(run);
        }
        else if (run.EndsAt <= Now && run.IsOver)
            Banish(run);
        else if (run.EndsAt <= Now)
            TimeOver(run);
        else if (run.StepEndsAt != default && run.StepEndsAt <= Now && run.Place.Heroes.Count > 0)
        {
            run.StepEndsAt = default;
            StepOver(run);
        }
    }

    protected void NextStep(Run run, double seconds = 1) => (run.NextStepAt, run.StepEndsAt) = (Now.AddSeconds(seconds), default);

    /// <summary>Ends the run, cleared or failed, as the event's name says. After that there is a little time to look around.</summary>
    /// <param name="filling">what the event tells each hero</param>
    protected void End(Run run, string how, Func<Hero, object?>? filling = null)
    {
        foreach (var monster in run.Place.Monsters.Values)
            monster.Sleeps = true;
        run.Place.Copies.Clear(); // they can neither hit nor be hit any more
        foreach (var hero in run.Place.Heroes)
        {
            The<AbnormalStates>().PutOut(hero);
            The<TimedWork>().BreakOff(this, hero);
            Tell(hero, News(how, filling?.Invoke(hero)));
        }
        ForgetDebts(run);
        (run.IsOver, run.NextStepAt, run.StepEndsAt, run.EndsAt) = (true, default, default, Now.AddSeconds(run.Row.exitDelayTime));
    }

    /// <summary>Sends everybody home who is still there.</summary>
    protected virtual void Banish(Run run)
    {
        foreach (var hero in run.Heroes.ToArray())
        {
            var news = News("Banished", SendHome(hero));
            Fill(run, hero, news);
            Tell(hero, news);
        }
    }

    /// <summary>Adds a monster to the run, in sight of everybody there. It won't go home and recover because the fight moves.</summary>
    protected Monster Add(Run run, Monster monster)
    {
        monster.Follows = true;
        run.Place.Monsters[monster.InstanceId] = monster;
        run.Place.Notice(monster);
        return monster;
    }

    /// <summary>Whether a hero can take this box.</summary>
    protected static bool IsAt(PDVector3 box, Hero hero, float range) =>
        hero.Sheet.Hp > 0 && hero.Position.DistanceTo(new(box.x, hero.Position.y, box.z)) <= range + Dash;

    /// <summary>Creates an event of this kind from the end of its name, filled from a record with fields of the same names.</summary>
    protected Body News(string name, object? filling = null) => Bodies.Event(GetType().Name + name, filling);

    /// <summary>Sends a hero back to where it came from, and revives it if it has fallen.</summary>
    Home SendHome(Hero hero)
    {
        The<Continents>().Leave(hero);
        Forget(hero, RunOf<Run>(hero)!);
        The<Revival>().HelpUp(hero);
        return new()
        {
            previousContinentId = hero.Sheet.ContinentId,
            previousNationId = Continents.NationShownTo(hero),
            hp = hero.Sheet.Hp,
        };
    }

    protected void Forget(Hero hero, Run run)
    {
        ForgetDebt(hero, run);
        Game.Store.OrElse(() =>
        {
            if (hero.Session == null)
                return; // it has left the game
            run.Heroes.Add(hero);
            hero.Moment<Visit>().Run = run;
        });
        run.Heroes.Remove(hero);
        run.Blessings.Remove(hero);
        hero.Moment<Visit>().Run = null;
    }

    /// <summary>One run, for one hero or several.</summary>
    /// <param name="row">the dungeon's row in the game data</param>
    protected class Run(Place place, object row)
    {
        public Place Place => place;
        public Plan Row { get; } = row.CopyTo(new Plan());

        /// <summary>See <see cref="NameFor"/>.</summary>
        public string Name = "";

        /// <summary>All heroes of the run, including those whose clients are still loading.</summary>
        public List<Hero> Heroes { get; } = [];

        /// <summary>
        /// Heroes who have lost the connection and may come back. While there are any, the run continues even if nobody is there, until its
        /// time is up.
        /// </summary>
        public HashSet<Hero> Missed { get; } = [];

        /// <summary>Heroes who haven't paid for their entry yet.</summary>
        public HashSet<Hero> Payers { get; } = [];

        /// <summary>
        /// Heroes who got their entry back when they dropped out. If one returns and pays again, that refund no longer counts.
        /// </summary>
        public HashSet<Hero> PaidBack { get; } = [];

        /// <summary>The slots that tickets were taken from, until the heroes are told.</summary>
        public Dictionary<Hero, PDInventorySlot> Tickets { get; } = [];

        /// <summary>The blessings that heroes have bought inside, with their end times.</summary>
        public Dictionary<Hero, (WebCommon.WPDMoneyBuff Buff, DateTimeOffset EndsAt)> Blessings { get; } = [];

        /// <summary>The number of the difficulty in the game data. Harder fights give more.</summary>
        public int Difficulty { get; init; } = 1;

        /// <summary>The step and, in kinds that count both, the wave within it.</summary>
        public int Step, Wave;
        public DateTimeOffset NextStepAt, EndsAt;

        /// <summary>When the step ends, if it has a time limit of its own.</summary>
        public DateTimeOffset StepEndsAt;
        public bool IsOver;
    }

    /// <summary>The fields that the rows of all kinds of dungeons have in common.</summary>
    protected sealed class Plan
    {
        public string? sceneName;
        public int locationId, startDelayTime, limitTime, exitDelayTime, safeRevivalWaitingTime;
        public float startXPosition, startYPosition, startZPosition, startRadius, startYRotation;
    }

    sealed class Visit
    {
        public Run? Run;
    }

    // The fields that the answers of all kinds have in common.

    class Life
    {
        public int hp, paidImmediateRevivalDailyCount;
        public DateTime date;
        public PDVector3 position;
        public float rotationY;
    }

    sealed class Entry : Life
    {
        public Guid placeInstanceId;
        public float remainingStartTime, remainingLimitTime;
        public int stepNo, waveNo, stamina, playCount;
        public PDHero[]? heroes;
        public PDMonsterInstance[]? monsterInsts;
        public PDInventorySlot? changedInventorySlot;
    }

    sealed class Home
    {
        public int previousContinentId, previousNationId, hp;
    }
}
