using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Chapters of a biography that are relived in a dungeon, in waves. Only heroes on that chapter get in, as often as they need to.
/// </summary>
sealed class BiographyQuestDungeon : Runs
{
    /// <summary>The wave is over as soon as a certain monster has fallen.</summary>
    const int OneOfThem = 2;

    WPDBiographyQuestDungeonWave? Wave(Run run, int waveNo) =>
        Data.One(Data.Rows.biographyQuestDungeonWaves, row => (row.dungeonId, row.waveNo), (run.Difficulty, waveNo));

    void ContinentExitForBiographyQuestDungeonEnter(Hero hero, ContinentExitForBiographyQuestDungeonEnterCommandBody command)
    {
        var row = Data.One(Data.Rows.biographyQuestDungeons, row => row.dungeonId, command.dungeonId) ?? throw Refuse(101);
        Require(The<Biographies>().LeadsTo(hero, row.dungeonId), 101);
        Require(hero.Place is { IsContinent: true } && hero.Sheet.Hp > 0, 102);
        Open(new Run(new Place(Game), row) { Difficulty = row.dungeonId }, hero);
    }

    protected override void StartStep(Run run)
    {
        // Numbers the monsters in the order in which they appear.
        var keys = new Dictionary<long, int>();
        var monsters = Release(run, MonsterInstanceType.BiographQuestDungeonMonster, detail: record =>
        {
            keys.TryAdd(record.instanceId, keys.Count + 1);
            ((PDBiographyQuestDungeonMonsterInstance)record).arrangeKey = keys[record.instanceId];
        });
        Tell(
            run.Place.Heroes,
            new SEBBiographyQuestDungeonWaveStartEventBody
            {
                waveNo = run.Step,
                monsterInsts = [.. monsters.Select(monster => (PDBiographyQuestDungeonMonsterInstance)monster.Seen())],
            }
        );
    }

    public override void Killed(Hero hero, Monster monster)
    {
        if (RunOf<Run>(hero) is not { IsOver: false } run || monster.Place != run.Place || Wave(run, run.Step) is not { } wave)
            return;
        if (
            run.Place.Monsters.Count > 0
            && !(
                wave.targetType == OneOfThem && ((PDBiographyQuestDungeonMonsterInstance)monster.Seen()).arrangeKey == wave.targetArrangeKey
            )
        )
            return;
        Tell(hero, new SEBBiographyQuestDungeonWaveCompletedEventBody { waveNo = run.Step });
        if (Wave(run, run.Step + 1) != null)
            NextStep(run, 3);
        else
        {
            End(run, "Clear");
            The<Biographies>().Won(hero, run.Difficulty);
        }
    }
}
