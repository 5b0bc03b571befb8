/*
 * Sends monsters one at a time towards a goal inside a dungeon and pays gold for each one killed
 * on the way. Entering opens a March; StartStep fills its queue with one wave, and each StepOver
 * sends a single monster or, with the queue empty, moves on to the next wave. Killed and Escaped
 * both lead to FinishWhenEmpty, which ends the run once the last wave is out and no monster is
 * left in the place.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Zivezo's room: monsters march through it one by one, ignoring everybody. Each one killed on its way leaves gold.</summary>
sealed class OsirisRoom : Runs
{
    /// <summary>All of them together are worth this many minutes of hunting.</summary>
    const double Minutes = 16;

    WPDOsirisRoom Row => Data.Rows.osirisRoom;

    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => VipOf(hero).osirisRoomEnterCount;
    protected override bool EndsWithDeath => true;

    WPDOsirisRoomDifficulty Difficulty(int difficulty) =>
        Data.One(Data.Rows.osirisRoomDifficulties, row => row.difficulty, difficulty) ?? throw Refuse(101);

    /// <summary>
    /// StepOver and FinishWhenEmpty take this count as the number of the last wave, so steps have
    /// to count up to it without gaps.
    /// </summary>
    int WavesOf(int difficulty) => Data.Rows.osirisRoomDifficultyWaves.Count(row => row.difficulty == difficulty);

    IEnumerable<Wave> MarchersOf(int difficulty) =>
        Game.Wild.Waves.Where(wave => wave.Kind == nameof(OsirisRoom) && wave.Difficulty == difficulty);

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.dailyOsirisRoomPlayCount = PlaysOf(hero);

    void ContinentExitForOsirisRoomEnter(Hero hero, ContinentExitForOsirisRoomEnterCommandBody command)
    {
        var difficulty = Difficulty(command.difficulty);
        Admit(hero, difficulty);
        Open(new March(new Place(Game), Row) { Difficulty = difficulty.difficulty }, hero);
    }

    protected override void StartStep(Run run)
    {
        var march = (March)run;
        // Each spot only stands for one monster; where it lies doesn't matter, since Send starts
        // them all at the same point.
        foreach (var wave in MarchersOf(run.Difficulty).Where(wave => wave.Step == run.Step))
            for (var i = 0; i < wave.Spots.Length; i++)
                march.Waiting.Enqueue(wave.MonsterId);
        // Sent before StepOver takes the first monster off the queue, so a wave of 12 is announced
        // as 12 and not 11.
        Tell(run.Place.Heroes, new SEBOsirisRoomWaveStartEventBody { waveNo = run.Step, monsterCount = march.Waiting.Count });
        StepOver(run);
    }

    /// <summary>Sends off the next monster. When the whole wave is on its way, the next one follows.</summary>
    protected override void StepOver(Run run)
    {
        var march = (March)run;
        if (march.Waiting.TryDequeue(out var monsterId))
        {
            Send(march, monsterId);
            run.StepEndsAt = Now.AddSeconds(Row.monsterSpawnInterval);
        }
        else if (run.Step < WavesOf(run.Difficulty))
            NextStep(run, Row.waveInterval);
        else
            FinishWhenEmpty(march);
    }

    void Send(March run, int monsterId)
    {
        var monster = new Monster(Game.NewId(), Data.Monster(monsterId)!, run.Place,
            new(Row.monsterSpawnXPosition, Row.monsterSpawnYPosition, Row.monsterSpawnZPosition), MonsterInstanceType.OsirisMonster)
        {
            HomeRotationY = Row.monsterSpawnYRotation,
            Goal = new(Row.targetXPosition, Row.targetYPosition, Row.targetZPosition),
        };
        Add(run, monster);
        Tell(run.Place.Heroes, new SEBOsirisRoomMonsterSpawnEventBody { monsterInst = (PDOsirisRoomMonsterInstance)monster.Seen() });
    }

    public override void Killed(Hero hero, Monster monster)
    {
        if (RunOf<March>(hero) is not { IsOver: false } run || monster.Place != run.Place)
            return;
        run.Fallen++;
        ForgetDebts(run);
        // The purse is split evenly over the monsters of all waves, not just this one: a purse of
        // 1000 and waves of 10 and 15 spots give 40 for each kill. The cast drops any fraction.
        hero.Sheet.Gold += (long)(
            Numbers.Purse(Difficulty(run.Difficulty).requiredHeroLevel, Minutes) / MarchersOf(run.Difficulty).Sum(wave => wave.Spots.Length)
        );
        Tell(hero, new SEBOsirisRoomRewardGoldAcquisitionEventBody { gold = hero.Sheet.Gold, maxGold = hero.Sheet.MaxGold });
        FinishWhenEmpty(run);
    }

    public override void Escaped(Monster monster)
    {
        if (RunIn<March>(monster.Place) is { IsOver: false } run)
            FinishWhenEmpty(run);
    }

    void FinishWhenEmpty(March run)
    {
        // The monster that was killed or has escaped must already be gone from the place, or the
        // count holds the run open.
        if (run.Step != WavesOf(run.Difficulty) || run.Waiting.Count > 0 || run.Place.Monsters.Count > 0)
            return;
        // One kill is enough for a clear that counts for every hero present; if all escape, the
        // run fails and isn't counted.
        if (run.Fallen > 0)
            foreach (var hero in run.Place.Heroes)
                Count(hero, SampleWorld.Deed.OsirisRoom);
        End(run, run.Fallen > 0 ? "Clear" : "Fail");
    }

    sealed class March(Place place, WPDOsirisRoom row) : Run(place, row)
    {
        /// <summary>The monsters of the current wave that haven't set out yet.</summary>
        public Queue<int> Waiting { get; } = [];
        public int Fallen;
    }
}
