/*
 * Runs a party dungeon on a randomly drawn stage, whose waves each bring a relic bearer along with
 * the monsters. Create draws the stage, and StartStep releases a wave and calls SendBearer. The
 * bearer goes either in Defeated, which gives its relic to the heroes in the place, or in Tend,
 * when its time is up. Both ways end in GoOnWhenEmpty, which starts the next wave or ends the run
 * with Win once no monster is left.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The altar of fear, which is found in different places. Each wave comes with a relic bearer, who leaves after a while.</summary>
sealed class FearAltar : PartyRuns
{
    const int Common = 1, Boss = 2;

    protected override WPDFearAltar Row => Data.Rows.fearAltar;
    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => VipOf(hero).fearAltarEnterCount;

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.dailyFearAltarPlayCount = PlaysOf(hero);

    protected override Run Create(int difficulty)
    {
        // The stage is drawn evenly and the difficulty passed in isn't used. Difficulty holds the
        // stage's id instead, and WaveOf looks up the waves by it.
        var stage = Data.Rows.fearAltarStages[Random.Next(Data.Rows.fearAltarStages.Length)];
        var run = new Rite(new Place(Game), Row) { Stage = stage, Difficulty = stage.stageId };
        // Lays the stage's values over the run's row, so that whatever reads run.Row finds those
        // of the drawn stage.
        stage.CopyTo(run.Row);
        return run;
    }

    protected override void Fill(Run run, Hero hero, Body body)
    {
        // Other bodies pass through unchanged, because the stage is named in this one alone.
        if (body is SEBContinentExitForFearAltarEnterEventBody call)
            call.stageId = ((Rite)run).Stage.stageId;
    }

    /// <summary>
    /// Null past the last wave. StartStep and GoOnWhenEmpty ask for the wave after the current one
    /// to learn whether this is the last.
    /// </summary>
    WPDFearAltarStageWave? WaveOf(Run run, int wave) =>
        Data.One(Data.Rows.fearAltarStageWaves, row => (row.stageId, row.waveNo), (run.Difficulty, wave));

    protected override void StartStep(Run run)
    {
        // In the last wave all the released monsters are marked as Boss: with three waves, step 3
        // finds no wave 4.
        var type = WaveOf(run, run.Step + 1) == null ? Boss : Common;
        var monsters = Release(run, MonsterInstanceType.FearAltarMonster, detail: record =>
            ((PDFearAltarMonsterInstance)record).monsterType = type
        );
        var bearer = SendBearer((Rite)run, WaveOf(run, run.Step)!);
        Tell(run.Place.Heroes, new SEBFearAltarWaveStartEventBody
        {
            waveNo = run.Step,
            monsterInsts = [.. monsters.Select(monster => (PDFearAltarMonsterInstance)monster.Seen())],
            halidomMonsterInst = (PDFearAltarHalidomMonsterInstance)bearer.Seen(),
        });
    }

    /// <summary>The bearer fights nobody, and leaves when its time is up.</summary>
    Monster SendBearer(Rite run, WPDFearAltarStageWave wave)
    {
        // Drawn anew for each wave and set before the monster is made, because Detail reads it
        // from the run when the bearer's record is written.
        run.HalidomId = Data.Rows.fearAltarHalidoms[Random.Next(Data.Rows.fearAltarHalidoms.Length)].halidomId;
        run.BearerLeavesAt = Now.AddSeconds(Row.halidomMonsterLifetime);
        return run.Bearer = Add(
            run,
            new(
                Game.NewId(),
                Data.Monster(Dungeons.RelicBearer)!,
                run.Place,
                new(wave.halidomMonsterXPosition, wave.halidomMonsterYPosition, wave.halidomMonsterZPosition),
                MonsterInstanceType.FearAltarHalidomMonster
            )
            {
                HomeRotationY = wave.halidomMonsterYRotation,
                Detail = record => ((PDFearAltarHalidomMonsterInstance)record).halidomId = run.HalidomId,
            });
    }

    protected override void Tend(Run run)
    {
        var rite = (Rite)run;
        // A null Bearer has been killed or has already left, so there is nothing to wait for.
        if (rite.Bearer == null || rite.BearerLeavesAt > Now)
            return;
        The<Monsters>().Remove(rite.Bearer);
        rite.Bearer = null;
        // The bearer may have been the last one in the place. Without this call the wave would
        // then hang, since no further monster could fall and trigger Defeated.
        GoOnWhenEmpty(run);
    }

    public override void Defeated(Monster monster, Hero by)
    {
        if (RunIn<Rite>(monster.Place) is not { IsOver: false } run)
            return;
        if (monster == run.Bearer)
        {
            // Cleared so that Tend doesn't remove the bearer a second time.
            run.Bearer = null;
            ForgetDebts(run);
            // The relic goes to all heroes in the place, whoever struck the last blow.
            foreach (var hero in run.Place.Heroes)
                The<Halidoms>().Find(hero, run.HalidomId);
        }
        GoOnWhenEmpty(run);
    }

    void GoOnWhenEmpty(Run run)
    {
        // Relies on the fallen or departed monster being gone from Monsters before the call. A
        // living bearer holds up the next wave just as other monsters do.
        if (run.Place.Monsters.Count > 0)
            return;
        if (WaveOf(run, run.Step + 1) != null)
            NextStep(run, 3);
        else
            End(run, "Clear", hero => Win(run, hero));
    }

    Outcome Win(Run run, Hero hero)
    {
        Count(hero, Deed.FearAltar);
        // The reward depends on the hero's level before the gain. A level without a row asks for
        // reward 0.
        var gained = The<Growth>()
            .Gain(hero, Data.ExpReward(Data.One(Data.Rows.fearAltarRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0));
        // Level, exp and health are read after Gain, so they include what was just earned. The
        // pattern "is var sheet" matches anything and only names the value, so the null branch is
        // never taken.
        return new()
        {
            clearedHeroes =
            [
                .. run.Place.Heroes.Select(one =>
                    one.Peek<HeroSheet>() is var sheet
                        ? new PDFearAltarHero
                        {
                            heroId = one.Id,
                            name = sheet.Name,
                            jobId = sheet.JobId,
                            level = sheet.Level,
                        }
                        : null!
                ),
            ],
            acquiredExp = gained,
            level = hero.Sheet.Level,
            exp = hero.Sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = hero.Sheet.Hp,
        };
    }

    sealed class Outcome
    {
        public PDFearAltarHero[] clearedHeroes = [];
        public long acquiredExp, exp;
        public int level, maxHP, hp;
    }

    sealed class Rite(Place place, WPDFearAltar row) : Run(place, row)
    {
        /// <summary>
        /// Fixed when the run is created. Fill reports its id to the heroes who enter.
        /// </summary>
        public required WPDFearAltarStage Stage { get; init; }

        /// <summary>The bearer of this wave's relic, while it is there.</summary>
        public Monster? Bearer;
        /// <summary>
        /// Keeps its value after the bearer is gone, until the next wave draws another.
        /// </summary>
        public int HalidomId;
        public DateTimeOffset BearerLeavesAt;
    }
}
