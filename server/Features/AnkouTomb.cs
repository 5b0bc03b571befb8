/*
 * Runs the tomb as a series of waves, one for each step of the run, and supplies PointRuns with
 * the tomb's limits, hours, prices and prize. StartStep releases a wave and announces it. Defeated
 * scores each fallen monster and, when none is left, moves on to the next step or wins the run
 * after the last one.
 */
using ClientCommon;
using SampleWorld;
using WPDAnkouTomb = WebCommon.WPDAnkouTomb;

namespace Server;

/// <summary>The tomb of Ankou, who appears in the last of five waves.</summary>
sealed class AnkouTomb : PointRuns
{
    /// <summary>
    /// These are sent to the clients as the monsterType of each monster in a wave.
    /// </summary>
    const int Common = 1, Boss = 2;

    protected override WPDAnkouTomb Row => Data.Rows.ankouTomb;
    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => Row.enterCount;
    protected override IEnumerable<(int Start, int End)> Hours => Data.Rows.ankouTombSchedules.Select(row => (row.startTime, row.endTime));
    protected override IEnumerable<object> Difficulties => Data.Rows.ankouTombDifficulties;
    protected override (int ItemId, int Count) Prize => Prizes.AnkouTomb;
    protected override (int Twice, int Thrice) Prices => (Row.exp2xRewardRequiredUnOwnDia, Row.exp3xRewardRequiredUnOwnDia);
    protected override Body RecordNews(Best best) =>
        new SEBAnkouTombServerBestRecordUpdatedEventBody { record = best.CopyTo(new PDHeroAnkouTombBestRecord()) };

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        login.dailyAnkouTombPlayCount = PlaysOf(hero);
        (login.myAnkouTombBestRecords, login.serverAnkouTombBestRecords) = (Shown(BestOf(hero)), Shown(BestOfAll));

        static PDHeroAnkouTombBestRecord[] Shown(IEnumerable<Best> all) =>
            [.. all.Select(best => best.CopyTo(new PDHeroAnkouTombBestRecord()))];
    }

    protected override void StartStep(Run run)
    {
        // The type depends on the wave alone, so everything released in the last one is shown as a
        // boss. With a waveCount of 5, waves 1 to 4 are common.
        var type = run.Step == Row.waveCount ? Boss : Common;
        var monsters = Release(run, MonsterInstanceType.AnkouTombMonster, detail: record =>
            ((PDAnkouTombMonsterInstance)record).monsterType = type
        );
        Tell(
            run.Place.Heroes,
            new SEBAnkouTombWaveStartEventBody
            {
                waveNo = run.Step,
                monsterInsts = [.. monsters.Select(monster => (PDAnkouTombMonsterInstance)monster.Seen())],
            }
        );
    }

    public override void Defeated(Monster monster, Hero by)
    {
        if (RunIn<Match>(monster.Place) is not { IsOver: false } run)
            return;
        // Points go by the wave as well. They are added before the check for an empty place, so
        // that the last monster counts before the run is won.
        Score(run, run.Step == Row.waveCount ? Row.bossMonsterPoint : Row.monsterPoint);
        if (run.Place.Monsters.Count > 0)
            return;
        if (run.Step < Row.waveCount)
        {
            // The argument is fixed here, whereas the ancient relic takes its wave interval from
            // the data.
            NextStep(run, 3);
            return;
        }
        // Only heroes who are in the place at this moment have the deed counted.
        foreach (var hero in run.Place.Heroes)
            Count(hero, Deed.AnkouTomb);
        Win(run, Row.clearPoint);
    }
}
