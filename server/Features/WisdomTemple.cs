using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The temple of wisdom: a board of crystals in which three alike burst, nine chests of which one is true, a question whose answers stand there, and
/// whoever lives in the temple. A solved riddle leaves chests.
/// </summary>
sealed class WisdomTemple : Runs
{
    const int Puzzle = 1, Colours = 1, Chests = 2;
    const float Tolerance = 2;

    WPDWisdomTemple Row => Data.Rows.wisdomTemple;

    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => 1;
    protected override bool EndsWithDeath => true;

    WPDWisdomTempleStep? StepOf(Run run, int stepNo) => Data.One(Data.Rows.wisdomTempleSteps, row => row.stepNo, stepNo);

    public override void Login(Hero hero, HeroLoginResponseBody login) => (login.dailyWisdomTemplePlayCount, login.wisdomTempleCleared) = (PlaysOf(hero), RecordOf(hero).Cleared.Count > 0);

    void ContinentExitForWisdomTempleEnter(Hero hero)
    {
        Admit(hero, Row);
        Open(new Visit(new Place(Game), Row), hero);
    }

    // Steps

    protected override void StartStep(Run run)
    {
        var visit = (Visit)run;
        if (StepOf(run, run.Step) is not { } step)
        {
            CallBoss(visit);
            return;
        }
        var news = new SEBWisdomTempleStepStartEventBody { stepNo = run.Step };
        if (step.type != Puzzle)
            news.monsterInsts = AskQuestion(visit, news);
        else if ((news.puzzleId = run.Step % 2 == 1 ? Colours : Chests) == Colours)
            news.colorMatchingObjectInsts = LayOut(visit);
        else
            news.monsterInsts = HideChest(visit);
        (visit.PuzzleId, visit.IsSolved) = (news.puzzleId, false);
        Tell(run.Place.Heroes, news);
    }

    /// <summary>The riddle is solved: there are chests to open, but nobody has to wait for ever for those who don't.</summary>
    void Solve(Hero hero, Visit run)
    {
        const int patience = 30;
        run.IsSolved = true;
        run.SpiritAt = default;
        CallOff(run);
        run.Rewards = WisdomPrizes.Row.ToDictionary(_ => Game.NewId(), side => Before(hero, side));
        run.StepEndsAt = Now.AddSeconds(patience);
        Tell(hero, Learn(hero, new SEBWisdomTemplePuzzleCompletedEventBody
        {
            puzzleRewardObjectInsts = [.. run.Rewards.Select(one => new PDWisdomTemplePuzzleRewardObjectInstance { instanceId = one.Key, position = one.Value })],
        }));
    }

    /// <summary>A place before the hero's eyes, and still on the board.</summary>
    static PDVector3 Before(Hero hero, float side)
    {
        const float ahead = 4, board = 8;
        var (sin, cos) = MathF.SinCos(hero.RotationY * MathF.PI / 180);
        var (x, z) = (hero.Position.x + ahead * sin, hero.Position.z + ahead * cos);
        var share = Math.Min(1, board / MathF.Sqrt(x * x + z * z));
        return new(x * share + side * cos, hero.Position.y, z * share - side * sin);
    }

    protected override void StepOver(Run run) => Complete(run.Heroes[0], (Visit)run);

    void Complete(Hero hero, Visit run)
    {
        The<TimedWork>().BreakOff(this, hero);
        run.Rewards = [];
        var reward = StepOf(run, run.Step)!.itemRewardId;
        Tell(hero, Learn(hero, new SEBWisdomTempleStepCompletedEventBody { changedInventorySlots = The<Mails>().Hand(hero, [reward]), booty = Booty(reward) }));
        GoOn(run);
    }

    void GoOn(Visit run) => NextStep(run, StepOf(run, run.Step + 1)?.startDelayTime ?? Row.bossMonsterSpawnDelayTime);

    T Learn<T>(Hero hero, T news) where T : Body
    {
        var reward = Data.One(Data.Rows.wisdomTempleStepRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0;
        var gained = The<Growth>().Gain(hero, Data.ExpReward(reward));
        return new Gains { acquiredExp = gained, level = hero.Sheet.Level, exp = hero.Sheet.Exp, maxHP = The<Growth>().MaxHpOf(hero), hp = hero.Sheet.Hp }.CopyTo(news);
    }

    PDItemBooty? Booty(long itemReward) => Data.ItemReward(itemReward) is { } row ? new() { id = row.itemId, count = row.itemCount, owned = row.itemOwned } : null;

    void CallOff(Visit run)
    {
        foreach (var monster in run.Place.Monsters.Values.ToArray())
            The<Monsters>().Remove(monster);
    }

    /// <summary>As strong as the hero needs it.</summary>
    Monster Release(Visit run, long arrange, PDVector3 at, MonsterInstanceType type, float yaw = 180)
    {
        var factor = Data.One(Data.Rows.wisdomTempleMonsterAttrFactors, row => row.level, run.Heroes[0].Sheet.Level);
        return Add(run, new(Game.NewId(), Data.Monster(Data.MonsterOf(arrange))!, run.Place, at, type, factor?.maxHpFactor ?? 1) { OffenseFactor = factor?.offenseFactor, RotationY = yaw, Hunts = true });
    }

    PDVector3 Spot(int row, int col) => Data.One(Data.Rows.wisdomTempleArrangePositions, spot => (spot.row, spot.col), (row, col)) is { } spot
        ? new(spot.xPosition, spot.yPosition, spot.zPosition) : default;

    // The crystals: a touch turns one to its next colour, and three alike in a row burst.

    PDWisdomTempleColorMatchingObjectInstance[] LayOut(Visit run)
    {
        run.Points = 0;
        run.SpiritAt = Now.AddSeconds(Row.colorMatchingMonsterSpawnInterval);
        do
            run.Board = [.. Data.Rows.wisdomTempleArrangePositions.Select(spot => Crystal(spot.row, spot.col))];
        while (Matches(run).Length > 0);
        return run.Board;
    }

    PDWisdomTempleColorMatchingObjectInstance Crystal(int row, int col, int colour = 0) =>
        new() { instanceId = Game.NewId(), objectId = colour > 0 ? colour : Random.Next(Data.Rows.wisdomTempleColorMatchingObjects.Length) + 1, row = row, col = col, position = Spot(row, col) };

    static PDWisdomTempleColorMatchingObjectInstance[] Matches(Visit run)
    {
        var at = run.Board.ToDictionary(crystal => (crystal.row, crystal.col));
        return [.. run.Board.Where(crystal => IsInRow(crystal, 0, 1) || IsInRow(crystal, 1, 0))];

        bool IsInRow(PDWisdomTempleColorMatchingObjectInstance crystal, int down, int right) => 1 + Alike(crystal, down, right) + Alike(crystal, -down, -right) >= 3;

        int Alike(PDWisdomTempleColorMatchingObjectInstance crystal, int down, int right)
        {
            var count = 0;
            while (at.TryGetValue((crystal.row + (count + 1) * down, crystal.col + (count + 1) * right), out var next) && next.objectId == crystal.objectId)
                count++;
            return count;
        }
    }

    void WisdomTempleColorMatchingObjectInteractionStart(Hero hero, WisdomTempleColorMatchingObjectInteractionStartCommandBody command)
    {
        var run = RunOf<Visit>(hero) is { IsOver: false, PuzzleId: Colours, IsSolved: false } visit ? visit : throw Refuse(101);
        var crystal = Array.Find(run.Board, crystal => crystal.instanceId == command.instanceId) ?? throw Refuse(102);
        var row = Data.One(Data.Rows.wisdomTempleColorMatchingObjects, row => row.objectId, crystal.objectId)!;
        Work(hero, crystal.position, row.interactionMaxRange, row.interactionDuration, () =>
        {
            if (Array.IndexOf(run.Board, crystal) is >= 0 and var index && !run.IsSolved)
            {
                run.Board[index] = Crystal(crystal.row, crystal.col, crystal.objectId % Data.Rows.wisdomTempleColorMatchingObjects.Length + 1);
                Tell(hero, new SEBWisdomTempleColorMatchingObjectInteractionFinishedEventBody { colorMatchingObjectInst = run.Board[index] });
            }
            else
                Tell(hero, new SEBWisdomTempleColorMatchingObjectInteractionCancelEventBody());
        }, () => Tell(hero, new SEBWisdomTempleColorMatchingObjectInteractionCancelEventBody()));
    }

    void Work(Hero hero, PDVector3 at, float range, float duration, Action finish, Action breakOff)
    {
        Require(hero.Sheet.Hp > 0, 103);
        Require(hero.Position.DistanceTo(at) <= range + Tolerance, 104);
        The<TimedWork>().Begin(this, hero, duration, finish, breakOff);
    }

    void Cancel(Hero hero, CEBWisdomTempleObjectInteractionCancelEvnetBody cancel) => The<TimedWork>().BreakOff(this, hero);

    WisdomTempleColorMatchingObjectCheckResponseBody WisdomTempleColorMatchingObjectCheck(Hero hero, WisdomTempleColorMatchingObjectCheckCommandBody command)
    {
        var run = RunOf<Visit>(hero) is { IsOver: false, PuzzleId: Colours } visit && visit.Step == command.stepNo ? visit : throw Refuse(101);
        var burst = run.IsSolved ? [] : Matches(run);
        run.Points += burst.Length * Row.colorMatchingPoint;
        var created = burst.Select(crystal => run.Board[Array.IndexOf(run.Board, crystal)] = Crystal(crystal.row, crystal.col)).ToArray();
        SolveWhenDone(hero, run);
        return new() { colorMatchingPoint = run.Points, createdColorMatchingObjectInsts = created };
    }

    void SolveWhenDone(Hero hero, Visit run)
    {
        if (run is { IsSolved: false } && run.Points >= Row.colorMatchingObjectivePoint)
            Solve(hero, run);
    }

    /// <summary>Now and then a spirit comes that wants its crystals back. Where it falls, a whole line takes its colour.</summary>
    [Every(0.5)]
    void Haunt(Hero hero)
    {
        if (RunOf<Visit>(hero) is not { IsOver: false, PuzzleId: Colours, IsSolved: false } run || run.SpiritAt == default || run.SpiritAt > Now)
            return;
        run.SpiritAt = default;
        var spirit = Release(run, Row.colorMatchingMonsterArrangeId, new(Row.colorMatchingMonsterXPosition, Row.colorMatchingMonsterYPosition, Row.colorMatchingMonsterZPosition), MonsterInstanceType.WisdomTempleColorMatchingMonster);
        Tell(hero, new SEBWisdomTempleColorMatchingMonsterCreatedEventBody { monsterInst = (PDWisdomTempleColorMatchingMonsterInstance)spirit.Seen() });
    }

    void LayToRest(Hero hero, Visit run)
    {
        run.SpiritAt = Now.AddSeconds(Row.colorMatchingMonsterSpawnInterval);
        run.Points += Row.colorMatchingMonsterKillPoint;
        var line = run.Board[Random.Next(run.Board.Length)].row;
        for (var i = 0; i < run.Board.Length; i++)
            if (run.Board[i].row == line)
                run.Board[i] = Crystal(line, run.Board[i].col, Row.colorMatchingMonsterKillObjectId);
        Tell(hero, new SEBWisdomTempleColorMatchingMonsterKillEventBody { colorMatchingPoint = run.Points, createdColorMatchingObjectInsts = [.. run.Board.Where(crystal => crystal.row == line)] });
        SolveWhenDone(hero, run);
    }

    // The chests: the one in the middle knows whether the true one stands next to it.

    const int ChestsInRow = 3;

    PDWisdomTempleMonsterInstance[] HideChest(Visit run)
    {
        (int Row, int Col) true_;
        do
            true_ = (Random.Next(ChestsInRow), Random.Next(ChestsInRow));
        while (true_ == (1, 1));
        run.Chests = (from row in Enumerable.Range(0, ChestsInRow) from col in Enumerable.Range(0, ChestsInRow) select (row, col))
            .ToDictionary(spot => Release(run, Row.findTreasureBoxMonsterArrangeId, Spot(spot.row, spot.col), MonsterInstanceType.WisdomTempleTreasureBoxMonster));
        run.Right = run.Chests.First(chest => chest.Value == true_).Key;
        return [.. run.Chests.Keys.Select(chest => (PDWisdomTempleMonsterInstance)chest.Seen())];
    }

    void OpenChest(Hero hero, Visit run, Monster chest)
    {
        if (chest == run.Right)
        {
            Solve(hero, run);
            return;
        }
        var ((row, col), (trueRow, trueCol)) = (run.Chests[chest], run.Chests[run.Right!]);
        Tell(hero, new SEBWisdomTempleFakeTreasureBoxKillEventBody { row = row, col = col, existAroundRealTreasureBox = Math.Abs(row - trueRow) + Math.Abs(col - trueCol) == 1 });
    }

    // What a riddle leaves

    void WisdomTemplePuzzleRewardObjectInteractionStart(Hero hero, WisdomTemplePuzzleRewardObjectInteractionStartCommandBody command)
    {
        var run = RunOf<Visit>(hero) is { IsOver: false, IsSolved: true } visit ? visit : throw Refuse(101);
        Require(run.Rewards.TryGetValue(command.instanceId, out var at), 102);
        Work(hero, at, Row.puzzleRewardObjectInteractionMaxRange, Row.puzzleRewardObjectInteractionDuration, () =>
        {
            run.Rewards.Remove(command.instanceId);
            var (item, count) = WisdomPrizes.Chest[Random.Next(WisdomPrizes.Chest.Length)];
            Tell(hero, new SEBWisdomTemplePuzzleRewardObjectInteractionFinishedEventBody
            {
                booty = new() { id = item, count = count, owned = true },
                changedInventorySlots = The<Mails>().Hand(hero, [(item, count, true)]),
            });
            if (run.Rewards.Count == 0)
                Complete(hero, run);
        }, () => Tell(hero, new SEBWisdomTemplePuzzleRewardObjectInteractionCancelEventBody()));
    }

    // The question: its answers stand there, and the hero strikes the one that he believes.

    PDWisdomTempleMonsterInstance[] AskQuestion(Visit run, SEBWisdomTempleStepStartEventBody news)
    {
        var question = WisdomQuestions.All[Random.Next(WisdomQuestions.All.Length)];
        news.quizNo = Array.IndexOf(WisdomQuestions.All, question) + 1;
        var spots = Data.Rows.wisdomTempleQuizMonsterPositions.Where(row => row.stepNo == run.Step).ToArray();
        int[] answers = [question.Right, .. WisdomQuestions.Answers.Where(answer => answer != question.Right).OrderBy(_ => Random.Next()).Take(spots.Length - 1)];
        Random.Shuffle(answers);
        var standing = answers.Zip(spots, (answer, spot) => Release(run, answer, Spot(spot.row, spot.col), MonsterInstanceType.WisdomTempleQuizMonster)).ToArray();
        run.Right = Array.Find(standing, monster => monster.Row.monsterId == question.Right);
        return [.. standing.Select(monster => (PDWisdomTempleMonsterInstance)monster.Seen())];
    }

    void Answer(Hero hero, Visit run, Monster answer)
    {
        run.IsSolved = true;
        CallOff(run);
        if (answer == run.Right)
            Complete(hero, run);
        else
        {
            Tell(hero, new SEBWisdomTempleQuizFailEventBody());
            GoOn(run);
        }
    }

    // Whoever lives here

    void CallBoss(Visit run)
    {
        run.Right = Release(run, Row.bossMonsterArrangeId, new(Row.bossMonsterXPosition, Row.bossMonsterYPosition, Row.bossMonsterZPosition),
            MonsterInstanceType.WisdomTempleBossMonster, Row.bossMonsterYRotation);
        run.IsBossOut = true;
        Tell(run.Place.Heroes, new SEBWisdomTempleBossMonsterCreatedEventBody { monsterInst = (PDWisdomTempleBossMonsterInstance)run.Right.Seen() });
    }

    public override void Killed(Hero hero, Monster monster)
    {
        if (RunOf<Visit>(hero) is not { IsOver: false } run || monster.Place != run.Place)
            return;
        if (run.IsBossOut)
            Win(hero, run);
        else if (run.IsSolved)
            return;
        else if (run.PuzzleId == Colours)
            LayToRest(hero, run);
        else if (run.PuzzleId == Chests)
            OpenChest(hero, run, monster);
        else
            Answer(hero, run, monster);
    }

    void Win(Hero hero, Visit run)
    {
        Remember(hero, 1);
        Count(hero, Deed.WisdomTemple);
        Tell(hero, new SEBWisdomTempleBossMonsterKillEventBody { booty = Booty(Row.bossMonsterKillItemRewardId), changedInventorySlots = The<Mails>().Hand(hero, [Row.bossMonsterKillItemRewardId]) });
        End(run, "Clear");
    }

    WisdomTempleSweepResponseBody WisdomTempleSweep(Hero hero)
    {
        var skip = SkipRun(hero, Row);
        Count(hero, Deed.WisdomTemple);
        var gained = The<Growth>().Gain(hero, Data.ExpReward(Data.One(Data.Rows.wisdomTempleSweepRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0));
        var slots = The<Mails>().Hand(hero, [Row.sweepItemRewardId]);
        var answer = new Gains { acquiredExp = gained, level = hero.Sheet.Level, exp = hero.Sheet.Exp, maxHP = The<Growth>().MaxHpOf(hero), hp = hero.Sheet.Hp }.CopyTo(skip.CopyTo(new WisdomTempleSweepResponseBody()));
        answer.booty = Booty(Row.sweepItemRewardId);
        answer.changedInventorySlots = skip.changedInventorySlot is { } notes ? The<Inventory>().Current(hero, [notes, .. slots]) : slots;
        return answer;
    }

    sealed class Visit(Place place, WPDWisdomTemple row) : Run(place, row)
    {
        /// <summary>Of the step; 0 for a question.</summary>
        public int PuzzleId;

        /// <summary>The step's riddle is over; what happens to its monsters counts no more.</summary>
        public bool IsSolved, IsBossOut;

        public PDWisdomTempleColorMatchingObjectInstance[] Board = [];
        public int Points;
        public DateTimeOffset SpiritAt;

        /// <summary>The chests by where they stand.</summary>
        public Dictionary<Monster, (int Row, int Col)> Chests = [];

        /// <summary>The true chest, or the right answer.</summary>
        public Monster? Right;

        /// <summary>Chests that wait to be opened.</summary>
        public Dictionary<long, PDVector3> Rewards = [];
    }

    sealed class Gains
    {
        public long acquiredExp, exp;
        public int level, maxHP, hp;
    }
}
