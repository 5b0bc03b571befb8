/*
 * Runs the three riddles of a temple visit: the crystals, the chests and the question. LayOut,
 * HideChest and AskQuestion prepare them in the Visit, whose board, points, chests and right
 * answer the later handlers read. A crystal turns when its timed work finishes, but rows burst
 * only when the client sends the check command, and enough points lead to Solve. The right chest
 * leads there too, after which the reward objects are opened one by one until the last completes
 * the step. The question has no such rewards: one strike decides between Complete and GoOn.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

// The riddles to be solved before the temple's owner appears.
sealed partial class WisdomTemple
{
    // The crystals: a touch turns one to its next colour, and three of a kind in a row burst.

    PDWisdomTempleColorMatchingObjectInstance[] LayOut(Visit run)
    {
        // Points and the spirit's time start afresh with each board.
        run.Points = 0;
        run.SpiritAt = Now.AddSeconds(Row.colorMatchingMonsterSpawnInterval);
        // Draws whole boards until none has three alike in line, so that no points come without a
        // touch. The data must have enough colours for such a board, or this wouldn't end.
        do
            run.Board = [.. Data.Rows.wisdomTempleArrangePositions.Select(spot => Crystal(spot.row, spot.col))];
        while (Matches(run).Length > 0);
        return run.Board;
    }

    /// <summary>
    /// Colour 0 means a random one. With 5 colours the draw gives 0 to 4, plus 1, so object ids
    /// must run from 1 without gaps. Each crystal gets a new instance id, even when it replaces
    /// another in the same spot.
    /// </summary>
    PDWisdomTempleColorMatchingObjectInstance Crystal(int row, int col, int colour = 0) =>
        new()
        {
            instanceId = Game.NewId(),
            objectId = colour > 0 ? colour : Random.Next(Data.Rows.wisdomTempleColorMatchingObjects.Length) + 1,
            row = row,
            col = col,
            position = Spot(row, col),
        };

    static PDWisdomTempleColorMatchingObjectInstance[] Matches(Visit run)
    {
        // Two crystals in the same spot would make this throw, so each position may occur once.
        var at = run.Board.ToDictionary(crystal => (crystal.row, crystal.col));
        // Looks along columns and rows, not diagonals. A crystal where two lines cross is listed
        // once.
        return [.. run.Board.Where(crystal => IsInRow(crystal, 0, 1) || IsInRow(crystal, 1, 0))];

        // Counts the crystal itself and its like on both sides. In 2, 2, 2, 3 the first has 1 + 2
        // + 0 = 3 and the middle one 1 + 1 + 1 = 3, while the last has just 1.
        bool IsInRow(PDWisdomTempleColorMatchingObjectInstance crystal, int down, int right) =>
            1 + Alike(crystal, down, right) + Alike(crystal, -down, -right) >= 3;

        // Counts the neighbours of the same colour in one direction, up to the first gap, edge or
        // other colour.
        int Alike(PDWisdomTempleColorMatchingObjectInstance crystal, int down, int right)
        {
            var count = 0;
            while (
                at.TryGetValue((crystal.row + (count + 1) * down, crystal.col + (count + 1) * right), out var next)
                && next.objectId == crystal.objectId
            )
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
            // Looks the crystal up again because the board can change while the hero works: a
            // burst or a fallen spirit may have replaced it, or the riddle may be solved. Then the
            // touch counts as cancelled.
            if (Array.IndexOf(run.Board, crystal) is >= 0 and var index && !run.IsSolved)
            {
                // The colour moves on by one and wraps round: with 5 colours, 3 becomes 3 % 5 + 1
                // = 4, and 5 becomes 1.
                run.Board[index] = Crystal(
                    crystal.row,
                    crystal.col,
                    crystal.objectId % Data.Rows.wisdomTempleColorMatchingObjects.Length + 1
                );
                Tell(
                    hero,
                    new SEBWisdomTempleColorMatchingObjectInteractionFinishedEventBody { colorMatchingObjectInst = run.Board[index] }
                );
            }
            else
                Tell(hero, new SEBWisdomTempleColorMatchingObjectInteractionCancelEventBody());
        }, () => Tell(hero, new SEBWisdomTempleColorMatchingObjectInteractionCancelEventBody()));
    }

    /// <summary>
    /// Shared by crystals and reward objects. The conditions are checked at the start only, so
    /// whatever may change until the end must be checked again in the finish action.
    /// </summary>
    void Work(Hero hero, PDVector3 at, float range, float duration, Action finish, Action breakOff)
    {
        Require(hero.Sheet.Hp > 0, 103);
        Require(hero.Position.DistanceTo(at) <= range + Tolerance, 104);
        The<TimedWork>().Begin(this, hero, duration, finish, breakOff);
    }

    /// <summary>
    /// Serves crystals and rewards alike, as Work begins both under this same owner.
    /// </summary>
    void WisdomTempleObjectInteractionCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    WisdomTempleColorMatchingObjectCheckResponseBody WisdomTempleColorMatchingObjectCheck(
        Hero hero,
        WisdomTempleColorMatchingObjectCheckCommandBody command
    )
    {
        // A solved riddle is let through here, unlike at a touch. It then gets an answer with no
        // bursts and the points as they stand.
        var run =
            RunOf<Visit>(hero) is { IsOver: false, PuzzleId: Colours } visit && visit.Step == command.stepNo ? visit : throw Refuse(101);
        var burst = run.IsSolved ? [] : Matches(run);
        // Points are given per crystal: with 10 for each, three in a row bring 30, and a cross of
        // five brings 50.
        run.Points += burst.Length * Row.colorMatchingPoint;
        // The burst list is complete before the first crystal is replaced, so replacements can't
        // affect it. If the new random colours make another three, they count at the next check.
        var created = burst.Select(crystal => run.Board[Array.IndexOf(run.Board, crystal)] = Crystal(crystal.row, crystal.col)).ToArray();
        SolveWhenDone(hero, run);
        return new() { colorMatchingPoint = run.Points, createdColorMatchingObjectInsts = created };
    }

    void SolveWhenDone(Hero hero, Visit run)
    {
        // Points come from bursts and from spirits, so both call this. A riddle already solved
        // isn't solved again.
        if (run is { IsSolved: false } && run.Points >= Row.colorMatchingObjectivePoint)
            Solve(hero, run);
    }

    /// <summary>Now and then a spirit comes to take back its crystals. When it falls, a whole row takes its colour.</summary>
    [Every(0.5)]
    void Haunt(Hero hero)
    {
        // An unset time means that a spirit is already out.
        if (
            RunOf<Visit>(hero) is not { IsOver: false, PuzzleId: Colours, IsSolved: false } run
            || run.SpiritAt == default
            || run.SpiritAt > Now
        )
            return;
        // Cleared so that no second spirit comes while this one lives. LayToRest sets the time
        // again when it falls.
        run.SpiritAt = default;
        var spirit = Release(
            run,
            Row.colorMatchingMonsterArrangeId,
            new(Row.colorMatchingMonsterXPosition, Row.colorMatchingMonsterYPosition, Row.colorMatchingMonsterZPosition),
            MonsterInstanceType.WisdomTempleColorMatchingMonster
        );
        Tell(
            hero,
            new SEBWisdomTempleColorMatchingMonsterCreatedEventBody
            {
                monsterInst = (PDWisdomTempleColorMatchingMonsterInstance)spirit.Seen(),
            }
        );
    }

    void LayToRest(Hero hero, Visit run)
    {
        run.SpiritAt = Now.AddSeconds(Row.colorMatchingMonsterSpawnInterval);
        run.Points += Row.colorMatchingMonsterKillPoint;
        // Picking a crystal and taking its row ensures that the row isn't empty.
        var line = run.Board[Random.Next(run.Board.Length)].row;
        // The whole row gets new instance ids, so work in progress on one of its old crystals ends
        // as cancelled. A row of three or more adjacent crystals then bursts at the next check.
        for (var i = 0; i < run.Board.Length; i++)
            if (run.Board[i].row == line)
                run.Board[i] = Crystal(line, run.Board[i].col, Row.colorMatchingMonsterKillObjectId);
        Tell(
            hero,
            new SEBWisdomTempleColorMatchingMonsterKillEventBody
            {
                colorMatchingPoint = run.Points,
                createdColorMatchingObjectInsts = [.. run.Board.Where(crystal => crystal.row == line)],
            }
        );
        // Comes after the event, so the client has the new total before the riddle is solved.
        SolveWhenDone(hero, run);
    }

    // The chests: the one in the middle tells whether the right one is next to it.

    const int ChestsInRow = 3;

    PDWisdomTempleMonsterInstance[] HideChest(Visit run)
    {
        (int Row, int Col) true_;
        // Rows and columns run from 0 to 2. The middle, (1, 1), is drawn again, so the right chest
        // stands at the rim.
        do
            true_ = (Random.Next(ChestsInRow), Random.Next(ChestsInRow));
        while (true_ == (1, 1));
        // Maps each released chest to its spot, which OpenChest needs to work out the hint.
        run.Chests = (
            from row in Enumerable.Range(0, ChestsInRow)
            from col in Enumerable.Range(0, ChestsInRow)
            select (row, col)
        ).ToDictionary(spot =>
            Release(run, Row.findTreasureBoxMonsterArrangeId, Spot(spot.row, spot.col), MonsterInstanceType.WisdomTempleTreasureBoxMonster)
        );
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
        // Every wrong chest gives the hint, not just the middle one. It is true for a distance of
        // one step along a row or column: with the right chest at (0, 1), the middle (1, 1) gives
        // 1 + 0 = 1, but (1, 0) gives 1 + 1 = 2 and thus false.
        var ((row, col), (trueRow, trueCol)) = (run.Chests[chest], run.Chests[run.Right!]);
        Tell(
            hero,
            new SEBWisdomTempleFakeTreasureBoxKillEventBody
            {
                row = row,
                col = col,
                existAroundRealTreasureBox = Math.Abs(row - trueRow) + Math.Abs(col - trueCol) == 1,
            }
        );
    }

    // The reward for a riddle

    void WisdomTemplePuzzleRewardObjectInteractionStart(Hero hero, WisdomTemplePuzzleRewardObjectInteractionStartCommandBody command)
    {
        var run = RunOf<Visit>(hero) is { IsOver: false, IsSolved: true } visit ? visit : throw Refuse(101);
        // An object that was already opened is no longer in Rewards and is refused.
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
            // The step is complete only when the last reward object has been opened.
            if (run.Rewards.Count == 0)
                Complete(hero, run);
        }, () => Tell(hero, new SEBWisdomTemplePuzzleRewardObjectInteractionCancelEventBody()));
    }

    // The question: its answers appear as monsters, and the hero strikes the one it believes to be right.

    PDWisdomTempleMonsterInstance[] AskQuestion(Visit run, SEBWisdomTempleStepStartEventBody news)
    {
        var question = WisdomQuestions.All[Random.Next(WisdomQuestions.All.Length)];
        // The client gets the question's place in the list, counted from 1.
        news.quizNo = Array.IndexOf(WisdomQuestions.All, question) + 1;
        var spots = Data.Rows.wisdomTempleQuizMonsterPositions.Where(row => row.stepNo == run.Step).ToArray();
        // The right answer is always among them, and random wrong ones fill the other spots: 4
        // spots take 1 + 3.
        int[] answers =
        [
            question.Right,
            .. WisdomQuestions.Answers.Where(answer => answer != question.Right).OrderBy(_ => Random.Next()).Take(spots.Length - 1),
        ];
        // Without this the right answer would always stand at the first spot.
        Random.Shuffle(answers);
        var standing = answers
            .Zip(spots, (answer, spot) => Release(run, answer, Spot(spot.row, spot.col), MonsterInstanceType.WisdomTempleQuizMonster))
            .ToArray();
        // The monster is remembered rather than the answer's number, because Answer compares it
        // with the one that was struck.
        run.Right = Array.Find(standing, monster => monster.Row.monsterId == question.Right);
        return [.. standing.Select(monster => (PDWisdomTempleMonsterInstance)monster.Seen())];
    }

    void Answer(Hero hero, Visit run, Monster answer)
    {
        // Set for a wrong answer as well, since there is only one try.
        run.IsSolved = true;
        ForgetDebts(run);
        CallOff(run);
        if (answer == run.Right)
            Complete(hero, run);
        else
        {
            Tell(hero, new SEBWisdomTempleQuizFailEventBody());
            // The visit continues, but without Complete for this step.
            GoOn(run);
        }
    }
}
