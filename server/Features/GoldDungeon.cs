/*
 * Runs a vault robbery from entry to payout. Entering opens a Robbery, and StartStep lets in the
 * first wave of a room. From there kills, escapes and the clock drive it: Killed and Escaped lead
 * to GoOn once the place is empty, and StepOver leads there when a wave's time is up. GoOn chooses
 * between a pause, failure and Complete, which pays for the room and then opens the next or ends
 * the run. The Robbery carries the counters between these calls.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// The gold vault: two rooms with three waves each. Some of the thieves run for the exit, and each one that escapes takes its share of the
/// gold.
/// </summary>
sealed class GoldDungeon : Runs
{
    WPDGoldDungeon Row => Data.Rows.goldDungeon;

    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => VipOf(hero).goldDungeonEnterCount;

    WPDGoldDungeonDifficulty Difficulty(int difficulty) =>
        Data.One(Data.Rows.goldDungeonDifficulties, row => row.difficulty, difficulty) ?? throw Refuse(101);

    WPDGoldDungeonStep? StepOf(Run run, int step) =>
        Data.One(Data.Rows.goldDungeonSteps, row => (row.difficulty, row.step), (run.Difficulty, step));

    /// <summary>
    /// Looks in the run's current room. Null means that the room has no such wave, which is how
    /// GoOn finds out that the last one is over.
    /// </summary>
    WPDGoldDungeonStepWave? WaveOf(Run run, int wave) =>
        Data.One(Data.Rows.goldDungeonStepWaves, row => (row.difficulty, row.step, row.waveNo), (run.Difficulty, run.Step, wave));

    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        (login.goldDungeonDailyPlayCount, login.goldDungeonClearedDifficulties) = (PlaysOf(hero), RecordOf(hero).Cleared.Keys.ToArray());

    void ContinentExitForGoldDungeonEnter(Hero hero, ContinentExitForGoldDungeonEnterCommandBody command)
    {
        var difficulty = Difficulty(command.difficulty);
        Admit(hero, difficulty);
        Open(new Robbery(new Place(Game), Row) { Difficulty = difficulty.difficulty }, hero);
    }

    protected override void StartStep(Run run)
    {
        // Begin adds one, so each room starts at wave 1.
        run.Wave = 0;
        // The first wave travels inside the step event below, while StepOver announces the thieves
        // of later waves one by one.
        var thieves = Begin((Robbery)run);
        Tell(
            run.Place.Heroes,
            new SEBGoldDungeonStepStartEventBody
            {
                stepNo = run.Step,
                monsterInsts = [.. thieves.Select(thief => (PDGoldDungeonMonsterInstance)thief.Seen())],
            }
        );
        Tell(run.Place.Heroes, new SEBGoldDungeonWaveStartEventBody { waveNo = run.Wave });
    }

    /// <summary>Sends in the room's next wave.</summary>
    Monster[] Begin(Robbery run)
    {
        run.Wave++;
        run.IsPause = false;
        // The row must exist: GoOn checks it for later waves, but wave 1 of each room has to be in
        // the data.
        run.StepEndsAt = Now.AddSeconds(WaveOf(run, run.Wave)!.limitTime);
        // Collected into an array at once, because Enter creates a monster each time it runs and
        // the callers go through the result again. A spot with a monsterCount of 3 gives three
        // thieves, each with its own random position.
        Monster[] thieves =
        [
            .. from spot in Data.Rows.goldDungeonStepMonsterArranges
               where (spot.difficulty, spot.step, spot.activationWaveNo) == (run.Difficulty, run.Step, run.Wave)
               from _ in Enumerable.Range(0, spot.monsterCount)
               select Enter(run, spot),
        ];
        // Counts guards as well as fugitives, over all waves of the room, since Killed counts both
        // too.
        run.Thieves += thieves.Length;
        return thieves;
    }

    Monster Enter(Robbery run, WPDGoldDungeonStepMonsterArrange spot) =>
        Add(
            run,
            new(
                Game.NewId(),
                Data.Arranged(spot.monsterArrangeId)!,
                run.Place,
                Random.Near(new(spot.xPosition, spot.yPosition, spot.zPosition), spot.radius),
                MonsterInstanceType.GoldDungeonMonster
            )
            {
                // A fugitive doesn't hunt and has the exit as its goal; the others hunt and have
                // no goal.
                HomeRotationY = spot.yRotation,
                Hunts = !spot.isFugitive,
                Goal = spot.isFugitive ? new(Row.monsterEscapeXPosition, Row.monsterEscapeYPosition, Row.monsterEscapeZPosition) : null,
                Detail = record =>
                {
                    var thief = (PDGoldDungeonMonsterInstance)record;
                    (thief.stepNo, thief.activationWaveNo) = (spot.step, spot.activationWaveNo);
                },
            });

    public override void Killed(Hero hero, Monster monster)
    {
        // A kill counts only in a robbery that is still going on, and only for a monster from that
        // same place.
        if (RunOf<Robbery>(hero) is not { IsOver: false } run || monster.Place != run.Place)
            return;
        // Counted before the check for an empty place, or a room whose only catch is its last
        // thief would end as a failure.
        run.Caught++;
        GoOnWhenEmpty(run);
    }

    /// <summary>A thief has got away.</summary>
    public override void Escaped(Monster monster)
    {
        if (RunIn<Robbery>(monster.Place) is { IsOver: false } run)
            GoOnWhenEmpty(run);
    }

    void GoOnWhenEmpty(Robbery run)
    {
        // The monster must have left the place by now, or the last one would keep the wave open.
        // During a pause the place is empty anyway, and going on again would restart the pause.
        if (run.Place.Monsters.Count > 0 || run.IsPause)
            return;
        Tell(run.Place.Heroes, new SEBGoldDungeonWaveCompletedEventBody());
        GoOn(run);
    }

    protected override void StepOver(Run run)
    {
        var robbery = (Robbery)run;
        // The time that ran out was the pause, so the next wave comes in.
        if (robbery.IsPause)
        {
            foreach (var thief in Begin(robbery))
                Tell(run.Place.Heroes, new SEBMonsterSpawnEventBody { monster = thief.Seen() });
            Tell(run.Place.Heroes, new SEBGoldDungeonWaveStartEventBody { waveNo = run.Wave });
            return;
        }
        // Time is up for the wave. Those still here leave without being added to Caught, so they
        // lower the share. The loop uses a copy because the thieves are taken out meanwhile.
        foreach (var thief in run.Place.Monsters.Values.ToArray())
            The<Monsters>().Remove(thief);
        Tell(run.Place.Heroes, new SEBGoldDungeonWaveTimeoutEventBody());
        GoOn(robbery);
    }

    void GoOn(Robbery run)
    {
        // The pause length comes from the wave just finished. Without a next wave the room is
        // over, and a single catch in any of its waves is enough to pass. That also keeps Complete
        // from dividing by zero, as a catch means that Thieves is above zero.
        if (WaveOf(run, run.Wave + 1) != null)
            (run.IsPause, run.StepEndsAt) = (true, Now.AddSeconds(WaveOf(run, run.Wave)!.nextWaveIntervalTime));
        else if (run.Caught == 0)
            End(run, "Fail");
        else
            Complete(run);
    }

    void Complete(Robbery run)
    {
        // With 15 of 20 thieves caught the share is 0.75, and a room reward of 1000 gold pays 750.
        var (step, share) = (StepOf(run, run.Step)!, (double)run.Caught / run.Thieves);
        var isLast = StepOf(run, run.Step + 1) == null;
        foreach (var hero in run.Place.Heroes)
            Tell(hero, Pay(hero, Data.GoldReward(step.goldRewardId), share).CopyTo(new SEBGoldDungeonStepCompletedEventBody()));
        ForgetDebts(run);
        (run.Total, run.Steps) = (run.Total + share, run.Steps + 1);
        (run.Caught, run.Thieves) = (0, 0);
        // The totals above already include this room, which Finish needs for its average.
        if (isLast)
            End(run, "Clear", hero => Finish(hero, run));
        else
            NextStep(run, 3);
    }

    Purse Finish(Hero hero, Robbery run)
    {
        // The average over the rooms: shares of 0.75 and 1 give 0.875. It scales the final reward
        // and is remembered for sweeps of this difficulty.
        var share = run.Total / run.Steps;
        Remember(hero, run.Difficulty, share);
        Count(hero, SampleWorld.Deed.GoldDungeon);
        return Pay(hero, Data.GoldReward(Difficulty(run.Difficulty).goldRewardId), share);
    }

    static Purse Pay(Hero hero, long gold, double share)
    {
        // The cast drops the fraction, so 99.9 gold pays 99.
        var paid = (long)(gold * share);
        hero.Sheet.Gold += paid;
        return new() { rewardGold = paid, gold = hero.Sheet.Gold, maxGold = hero.Sheet.MaxGold };
    }

    /// <summary>A skipped run gives everything that the rooms and the end would have given.</summary>
    GoldDungeonSweepResponseBody GoldDungeonSweep(Hero hero, GoldDungeonSweepCommandBody command)
    {
        var difficulty = Difficulty(command.difficulty);
        var skip = SkipRun(hero, difficulty, command.difficulty);
        Count(hero, SampleWorld.Deed.GoldDungeon);
        // The final reward and those of all rooms are added up first and scaled once by the
        // remembered share: 1000 + 300 + 300 at 0.5 pays 800.
        var gold =
            Data.GoldReward(difficulty.goldRewardId)
            + Data.Rows.goldDungeonSteps.Where(row => row.difficulty == command.difficulty).Sum(row => Data.GoldReward(row.goldRewardId));
        return Pay(hero, gold, RecordOf(hero).Cleared[command.difficulty]).CopyTo(skip.CopyTo(new GoldDungeonSweepResponseBody()));
    }

    sealed class Purse
    {
        public long rewardGold, gold, maxGold;
    }

    sealed class Robbery(Place place, WPDGoldDungeon row) : Run(place, row)
    {
        /// <summary>In the current room.</summary>
        public int Thieves, Caught;

        /// <summary>The sum of the shares saved in the rooms before.</summary>
        public double Total;
        /// <summary>
        /// The number of rooms in Total. Complete raises it before Finish divides by it, so it is
        /// at least 1 there.
        /// </summary>
        public int Steps;

        /// <summary>Whether it is the pause between two waves. The step then ends when the next wave comes.</summary>
        public bool IsPause;
    }
}
