/*
 * Runs a dungeon as a row of numbered steps. StartStep looks up the step's row and sets up a
 * riddle or a question, or calls the boss once no row is left. Killed then judges each death by
 * the state kept in Visit: boss out, riddle solved, or which riddle is on. Solve swaps the
 * monsters for reward chests and sets a deadline, Complete pays for the step, and GoOn schedules
 * the next. Win pays for the boss and ends the run, while WisdomTempleSweep pays rewards without
 * opening a Visit.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The temple of wisdom: a board of crystals on which three of a kind burst, nine chests of which one is the right one, a question whose
/// answers appear as monsters, and finally the temple's owner. A solved riddle leaves chests.
/// </summary>
sealed partial class WisdomTemple : Runs
{
    /// <summary>
    /// Puzzle is a step type, while Colours and Chests are puzzle ids that clients receive. Puzzle
    /// and Colours are both 1 but are compared with different fields.
    /// </summary>
    const int Puzzle = 1, Colours = 1, Chests = 2;
    const float Tolerance = 2;

    WPDWisdomTemple Row => Data.Rows.wisdomTemple;

    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => 1;
    protected override bool EndsWithDeath => true;

    WPDWisdomTempleStep? StepOf(Run run, int stepNo) => Data.One(Data.Rows.wisdomTempleSteps, row => row.stepNo, stepNo);

    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        (login.dailyWisdomTemplePlayCount, login.wisdomTempleCleared) = (PlaysOf(hero), RecordOf(hero).Cleared.Count > 0);

    void ContinentExitForWisdomTempleEnter(Hero hero)
    {
        Admit(hero, Row);
        Open(new Visit(new Place(Game), Row), hero);
    }

    // Steps

    protected override void StartStep(Run run)
    {
        var visit = (Visit)run;
        // A step number without a row means the boss, so the step numbers in the data must have no
        // gaps, or the boss would come early.
        if (StepOf(run, run.Step) is not { } step)
        {
            CallBoss(visit);
            return;
        }
        var news = new SEBWisdomTempleStepStartEventBody { stepNo = run.Step };
        // Among puzzles the parity of the step number decides: step 3 gives Colours, step 4 gives
        // Chests. The assignment inside the condition is reached only for puzzles, so a question
        // keeps puzzleId 0, which Killed handles in its last branch.
        if (step.type != Puzzle)
            news.monsterInsts = AskQuestion(visit, news);
        else if ((news.puzzleId = run.Step % 2 == 1 ? Colours : Chests) == Colours)
            news.colorMatchingObjectInsts = LayOut(visit);
        else
            news.monsterInsts = HideChest(visit);
        (visit.PuzzleId, visit.IsSolved) = (news.puzzleId, false);
        Tell(run.Place.Heroes, news);
    }

    /// <summary>The riddle is solved. There are chests to open, but only for a while.</summary>
    void Solve(Hero hero, Visit run)
    {
        const int patience = 30;
        run.IsSolved = true;
        ForgetDebts(run);
        run.SpiritAt = default;
        CallOff(run);
        // Each entry of WisdomPrizes.Row is a sideways offset that becomes one chest. The new id
        // is its key here and its instanceId at the client.
        run.Rewards = WisdomPrizes.Row.ToDictionary(_ => Game.NewId(), side => Before(hero, side));
        run.StepEndsAt = Now.AddSeconds(patience);
        Tell(hero, Learn(hero, new SEBWisdomTemplePuzzleCompletedEventBody
        {
            puzzleRewardObjectInsts =
            [
                .. run.Rewards.Select(one => new PDWisdomTemplePuzzleRewardObjectInstance
                {
                    instanceId = one.Key,
                    position = one.Value,
                }),
            ],
        }));
    }

    /// <summary>A position in front of the hero that is still on the board.</summary>
    static PDVector3 Before(Hero hero, float side)
    {
        const float ahead = 4, board = 8;
        // The angle is in degrees. Sine goes to x and cosine to z, so 0 faces along +z and 90
        // along +x.
        var (sin, cos) = MathF.SinCos(hero.RotationY * MathF.PI / 180);
        var (x, z) = (hero.Position.x + ahead * sin, hero.Position.z + ahead * cos);
        // Pulls a point beyond 8 from the origin back to that distance. A hero at z = 6 facing +z
        // aims at z = 10, so share is 0.8 and the point lands at z = 8. At the origin itself the
        // float division gives infinity, and Min still yields 1.
        var share = Math.Min(1, board / MathF.Sqrt(x * x + z * z));
        // The sideways offset is added after the limit, at right angles to the view, so a row of
        // chests keeps its spacing at the edge. Its outer chests may lie slightly beyond 8.
        return new(x * share + side * cos, hero.Position.y, z * share - side * sin);
    }

    protected override void StepOver(Run run) => Complete(run.Heroes[0], (Visit)run);

    void Complete(Hero hero, Visit run)
    {
        The<TimedWork>().BreakOff(this, hero);
        run.Rewards = [];
        // Complete is for numbered steps only, since the boss stage has no row to read here.
        var reward = StepOf(run, run.Step)!.itemRewardId;
        Tell(
            hero,
            Learn(
                hero,
                new SEBWisdomTempleStepCompletedEventBody
                {
                    changedInventorySlots = The<Mails>().Hand(hero, [reward]),
                    booty = Booty(reward),
                }
            )
        );
        GoOn(run);
    }

    /// <summary>
    /// The delay belongs to the step that comes next. After the last one the lookup finds nothing
    /// and the boss's delay applies, matching the choice StartStep makes.
    /// </summary>
    void GoOn(Visit run) => NextStep(run, StepOf(run, run.Step + 1)?.startDelayTime ?? Row.bossMonsterSpawnDelayTime);

    /// <summary>
    /// Pays the step experience for the hero's level and writes the outcome into the given message,
    /// which it returns. Solve and Complete both call it, so a solved riddle pays at both moments.
    /// </summary>
    T Learn<T>(Hero hero, T news) where T : Body
    {
        var reward = Data.One(Data.Rows.wisdomTempleStepRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0;
        // Must come before the sheet is read below, so that the message shows level and experience
        // after the gain.
        var gained = The<Growth>().Gain(hero, Data.ExpReward(reward));
        return new Gains
        {
            acquiredExp = gained,
            level = hero.Sheet.Level,
            exp = hero.Sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = hero.Sheet.Hp,
        }.CopyTo(news);
    }

    PDItemBooty? Booty(long itemReward) =>
        Data.ItemReward(itemReward) is { } row
            ? new()
            {
                id = row.itemId,
                count = row.itemCount,
                owned = row.itemOwned,
            }
            : null;

    void CallOff(Visit run)
    {
        // Loops over a copy, because removing monsters from the collection during the loop would
        // break the enumeration.
        foreach (var monster in run.Place.Monsters.Values.ToArray())
            The<Monsters>().Remove(monster);
    }

    /// <summary>Releases a monster whose strength suits the hero's level.</summary>
    Monster Release(Visit run, long arrange, PDVector3 at, MonsterInstanceType type, float yaw = 180)
    {
        // The run's first hero sets the strength, at the level held now. Without a row for that
        // level, health keeps factor 1 and OffenseFactor stays null.
        var factor = Data.One(Data.Rows.wisdomTempleMonsterAttrFactors, row => row.level, run.Heroes[0].Sheet.Level);
        return Add(
            run,
            new(Game.NewId(), Data.Arranged(arrange)!, run.Place, at, type, factor?.maxHpFactor ?? 1)
            {
                OffenseFactor = factor?.offenseFactor,
                HomeRotationY = yaw,
                Hunts = true,
            }
        );
    }

    PDVector3 Spot(int row, int col) =>
        Data.One(Data.Rows.wisdomTempleArrangePositions, spot => (spot.row, spot.col), (row, col)) is { } spot
        ? new(spot.xPosition, spot.yPosition, spot.zPosition) : default;

    // The temple's owner

    void CallBoss(Visit run)
    {
        run.Right = Release(
            run,
            Row.bossMonsterArrangeId,
            new(Row.bossMonsterXPosition, Row.bossMonsterYPosition, Row.bossMonsterZPosition),
            MonsterInstanceType.WisdomTempleBossMonster, Row.bossMonsterYRotation);
        // From here on Killed takes any kill in this place as the win, without comparing it to
        // Right.
        run.IsBossOut = true;
        Tell(
            run.Place.Heroes,
            new SEBWisdomTempleBossMonsterCreatedEventBody { monsterInst = (PDWisdomTempleBossMonsterInstance)run.Right.Seen() }
        );
    }

    public override void Killed(Hero hero, Monster monster)
    {
        if (RunOf<Visit>(hero) is not { IsOver: false } run || monster.Place != run.Place)
            return;
        // The boss must be checked first. StartStep returns before resetting IsSolved when it
        // calls the boss, so the flag may still be true from the last riddle and would swallow the
        // kill.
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
        Tell(
            hero,
            new SEBWisdomTempleBossMonsterKillEventBody
            {
                booty = Booty(Row.bossMonsterKillItemRewardId),
                changedInventorySlots = The<Mails>().Hand(hero, [Row.bossMonsterKillItemRewardId]),
            }
        );
        End(run, "Clear");
    }

    WisdomTempleSweepResponseBody WisdomTempleSweep(Hero hero)
    {
        var skip = SkipRun(hero, Row);
        Count(hero, Deed.WisdomTemple);
        var gained = The<Growth>()
            .Gain(hero, Data.ExpReward(Data.One(Data.Rows.wisdomTempleSweepRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0));
        var slots = The<Mails>().Hand(hero, [Row.sweepItemRewardId]);
        // The fields of skip are copied first and those of Gains over them, so Gains wins where
        // both have a name.
        var answer = new Gains
        {
            acquiredExp = gained,
            level = hero.Sheet.Level,
            exp = hero.Sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = hero.Sheet.Hp,
        }.CopyTo(skip.CopyTo(new WisdomTempleSweepResponseBody()));
        answer.booty = Booty(Row.sweepItemRewardId);
        // If skipping changed a slot too, it is listed together with the reward's slots; otherwise
        // those go out alone.
        answer.changedInventorySlots = skip.changedInventorySlot is { } notes ? The<Inventory>().Current(hero, [notes, .. slots]) : slots;
        return answer;
    }

    sealed class Visit(Place place, WPDWisdomTemple row) : Run(place, row)
    {
        /// <summary>The riddle of this step; 0 for a question.</summary>
        public int PuzzleId;

        /// <summary>Whether the step's riddle is over. What happens to its monsters then no longer counts.</summary>
        public bool IsSolved, IsBossOut;

        public PDWisdomTempleColorMatchingObjectInstance[] Board = [];
        public int Points;
        public DateTimeOffset SpiritAt;

        /// <summary>The chests and their positions.</summary>
        public Dictionary<Monster, (int Row, int Col)> Chests = [];

        /// <summary>The right chest, or the right answer.</summary>
        public Monster? Right;

        /// <summary>The reward chests that haven't been opened yet.</summary>
        public Dictionary<long, PDVector3> Rewards = [];
    }

    /// <summary>
    /// CopyTo matches fields by name and exact type and silently passes over the rest, so renaming
    /// or retyping one here would drop it from the messages.
    /// </summary>
    sealed class Gains
    {
        public long acquiredExp, exp;
        public int level, maxHP, hp;
    }
}
