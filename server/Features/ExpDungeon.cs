/*
 * Runs a solo dungeon of timed waves and pays experience by the share of waves won. Entering opens
 * a Lesson, and StartStep releases the monsters of the current wave. A wave ends in Killed once
 * the place is empty, which raises Won, or in StepOver when its time is up, which doesn't. Both
 * call GoOn, which starts the next wave or, after the last one, calls Finish. Finish goes through
 * Learn, which records the result, while ExpDungeonSweep skips the fight and pays from that record
 * through Gain.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// The training grounds: waves that come whether or not the last one has fallen. The share of waves won determines the experience.
/// </summary>
sealed class ExpDungeon : Runs
{
    WPDExpDungeon Row => Data.Rows.expDungeon;

    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => VipOf(hero).expDungeonEnterCount;

    WPDExpDungeonDifficulty Difficulty(int difficulty) =>
        Data.One(Data.Rows.expDungeonDifficulties, row => row.difficulty, difficulty) ?? throw Refuse(101);

    /// <summary>
    /// Null means that there is no such wave, which is how GoOn recognizes the end.
    /// </summary>
    WPDExpDungeonDifficultyWave? Wave(int difficulty, int waveNo) =>
        Data.One(Data.Rows.expDungeonDifficultyWaves, row => (row.difficulty, row.waveNo), (difficulty, waveNo));

    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        (login.expDungeonDailyPlayCount, login.expDungeonClearedDifficulties) = (PlaysOf(hero), RecordOf(hero).Cleared.Keys.ToArray());

    void ContinentExitForExpDungeonEnter(Hero hero, ContinentExitForExpDungeonEnterCommandBody command)
    {
        // An unknown difficulty is refused here, before a place is created for the run.
        var difficulty = Difficulty(command.difficulty);
        Admit(hero, difficulty);
        Open(new Lesson(new Place(Game), Row) { Difficulty = difficulty.difficulty }, hero);
    }

    protected override void StartStep(Run run)
    {
        var wave = Wave(run.Difficulty, run.Step)!;
        var monsters = Release(run, MonsterInstanceType.ExpDungeonMonster);
        // The charged monster borrows row and position from the first monster of the wave, so the
        // wave must release at least one. It isn't part of the monsters list and is sent in a
        // field of its own.
        var lak =
            wave.lakChargeAmount > 0
                ? Add(
                    run,
                    new(Game.NewId(), monsters[0].Row, run.Place, monsters[0].Home, MonsterInstanceType.ExpDungeonLakChargeMonster)
                    {
                        Hunts = true,
                    }
                )
                : null;
        ((Lesson)run).Charged = lak;
        run.StepEndsAt = Now.AddSeconds(wave.waveLimitTime);
        Tell(run.Place.Heroes, new SEBExpDungeonWaveStartEventBody
        {
            waveNo = run.Step,
            monsterInsts = [.. monsters.Select(monster => (PDExpDungeonMonsterInstance)monster.Seen())],
            lakChargeMonsterInst = (PDExpDungeonLakChargeMonsterInstance?)lak?.Seen(),
        });
    }

    public override void Killed(Hero hero, Monster monster)
    {
        // Kills outside the run's own place, or after its end, don't count for the wave.
        if (RunOf<Lesson>(hero) is not { IsOver: false } run || monster.Place != run.Place)
            return;
        if (monster == run.Charged)
            The<Battle>().GainLak(hero, Wave(run.Difficulty, run.Step)!.lakChargeAmount);
        // Expects the fallen monster to have left Monsters already, otherwise the last kill would
        // never complete the wave.
        if (run.Place.Monsters.Count > 0)
            return;
        // Has to come before GoOn, because after the last wave Finish reads Won at once.
        run.Won++;
        Tell(hero, new SEBExpDungeonWaveCompletedEventBody());
        GoOn(run);
    }

    protected override void StepOver(Run run)
    {
        // The copy allows monsters to be taken out of the collection while the loop runs.
        foreach (var monster in run.Place.Monsters.Values.ToArray())
            run.Place.Forget(monster);
        Tell(run.Place.Heroes, new SEBExpDungeonWaveTimeoutEventBody());
        GoOn((Lesson)run);
    }

    /// <summary>
    /// The waves won until then still count.
    /// </summary>
    protected override void TimeOver(Run run) => Finish((Lesson)run);

    void GoOn(Lesson run)
    {
        if (Wave(run.Difficulty, run.Step + 1) != null)
            NextStep(run, Row.waveIntervalTime);
        else
            Finish(run);
    }

    /// <summary>Nobody fails here, but a hero who hasn't won any wave gets no experience and is sent home.</summary>
    void Finish(Lesson run)
    {
        // The cast to double keeps the fraction: 7 of 10 waves give a share of 0.7, where whole
        // numbers would give 0.
        if (run.Won == 0)
            Banish(run);
        else
            End(run, "Clear", hero =>
                Learn(
                    hero,
                    run.Difficulty,
                    (double)run.Won / Data.Rows.expDungeonDifficultyWaves.Count(row => row.difficulty == run.Difficulty)
                )
            );
    }

    Learned Learn(Hero hero, int difficulty, double share)
    {
        // A sweep calls Gain directly, so it leaves this record as it is.
        Remember(hero, difficulty, share);
        Count(hero, SampleWorld.Deed.ExpDungeon);
        return Gain(hero, difficulty, share);
    }

    Learned Gain(Hero hero, int difficulty, double share)
    {
        // The share and the VIP bonus multiply, and the cast drops the fraction. A reward of 1000,
        // a share of 0.5 and a factor of 0.5 give 1000 * 0.5 * 1.5 = 750. The result below is read
        // afterwards, so it shows the level and exp after the gain.
        var gained = The<Growth>()
            .Gain(
                hero,
                (long)(Data.ExpReward(Difficulty(difficulty).expRewardId) * share * (1 + VipOf(hero).expDungeonAdditionalExpRewardFactor))
            );
        return new()
        {
            acquiredExp = gained,
            level = hero.Sheet.Level,
            exp = hero.Sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = hero.Sheet.Hp,
        };
    }

    ExpDungeonSweepResponseBody ExpDungeonSweep(Hero hero, ExpDungeonSweepCommandBody command)
    {
        var skip = SkipRun(hero, Difficulty(command.difficulty), command.difficulty);
        Count(hero, SampleWorld.Deed.ExpDungeon);
        // Needs an entry in Cleared for this difficulty. Its value is the share that was won,
        // which sweepExpRewardFactor scales. Both results are then copied into one response.
        return Gain(hero, command.difficulty, RecordOf(hero).Cleared[command.difficulty] * Row.sweepExpRewardFactor)
            .CopyTo(skip.CopyTo(new ExpDungeonSweepResponseBody()));
    }

    sealed class Learned
    {
        public long acquiredExp, exp;
        public int level, maxHP, hp;
    }

    sealed class Lesson(Place place, WPDExpDungeon row) : Run(place, row)
    {
        /// <summary>Waves defeated in time.</summary>
        public int Won;

        /// <summary>Fills the lak of whoever kills it.</summary>
        public Monster? Charged;
    }
}
