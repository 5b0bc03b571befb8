/*
 * Runs a party dungeon in waves. StartStep releases the monsters of a wave and announces them;
 * Defeated waits until the place is empty, then schedules the next wave or ends the run and hands
 * out the prizes. The overrides at the top give the shared PartyRuns code this dungeon's row, its
 * stamina price and its play limit, which depends on the hero's VIP row and counts from Monday.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The soul coveter: waves on a round floor, with a weekly limit.</summary>
sealed class SoulCoveter : PartyRuns
{
    protected override WPDSoulCoveter Row => Data.Rows.soulCoveter;
    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => VipOf(hero).soulCoveterWeeklyEnterCount;
    protected override DateTime CountedSince => ThisMonday;

    public int AllPlaysOf(Hero hero) => RecordOf(hero).AllPlays;

    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        (login.weeklySoulCoveterPlayCount, login.accSoulCoveterPlayCount) = (PlaysOf(hero), RecordOf(hero).AllPlays);

    /// <summary>
    /// An unknown difficulty is refused with 107 here, so this never returns false.
    /// </summary>
    protected override bool IsFor(Hero hero, int difficulty) =>
        Data.Rows.soulCoveterDifficulties.Any(row => row.difficulty == difficulty) ? true : throw Refuse(107);

    protected override Run Create(int difficulty) => new(new Place(Game), Row) { Difficulty = difficulty };

    protected override void Fill(Run run, Hero hero, Body body)
    {
        if (body is SoulCoveterEnterResponseBody entry)
            entry.accPlayCount = RecordOf(hero).AllPlays;
    }

    /// <summary>The grade of the second difficulty, which is also the last.</summary>
    const int Last = 3;

    protected override void StartStep(Run run) => Tell(run.Place.Heroes, new SEBSoulCoveterWaveStartEventBody
    {
        waveNo = run.Step,
        monsterInsts =
        [
            .. Release(run, MonsterInstanceType.SoulCoveterMonster, Numbers.GradeOf(run.Difficulty == 1 ? 1 : Last))
                .Select(monster => (PDSoulCoveterMonsterInstance)monster.Seen()),
        ],
    });

    public override void Defeated(Monster monster, Hero by)
    {
        if (RunIn<Run>(monster.Place) is not { IsOver: false } run || run.Place.Monsters.Count > 0)
            return;
        // Looks one wave ahead: with rows up to wave 4, wave 3 leads to another one and wave 4
        // ends the run.
        if (Data.Rows.soulCoveterDifficultyWaves.Any(row => (row.difficulty, row.waveNo) == (run.Difficulty, run.Step + 1)))
            NextStep(run, Row.waveIntervalTime);
        else
            End(run, "Clear", Win);

        Loot Win(Hero hero)
        {
            Count(hero, Deed.SoulCoveter);
            // Difficulties count from 1 and the prize list from 0.
            return Hand(hero, Prizes.SoulCoveter[run.Difficulty - 1]);
        }
    }
}
