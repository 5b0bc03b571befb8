using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// A short dungeon into which a main quest leads a single hero: steps of walking and fighting, one after another. A fallen hero revives and
/// continues.
/// </summary>
sealed class MainQuestDungeon : Runs
{
    const int GoThere = 1;
    const float Tolerance = 1;

    void ContinentExitForMainQuestDungeonEnter(Hero hero)
    {
        var dungeon = The<MainQuests>().DungeonOf(hero) ?? throw Refuse(101);
        Admit(hero, dungeon);
        Open(new Chapter(new Place(Game), dungeon), hero);
    }

    public override void Moved(Hero hero)
    {
        if (
            StepOf(hero) is { type: GoThere } step
            && hero.Position.DistanceTo(new(step.targetXPosition, hero.Position.y, step.targetZPosition)) <= step.targetRadius + Tolerance
        )
            Complete(hero, step);
    }

    public override void Killed(Hero hero, Monster monster)
    {
        if (StepOf(hero) is { } step && hero.Place == monster.Place && monster.Place.Monsters.Count == 0)
            Complete(hero, step);
    }

    protected override void StartStep(Run run)
    {
        var monsters = Game.Wild.Waves.Where(wave => wave.DungeonId == ((Chapter)run).Dungeon.dungeonId && wave.Step == run.Step)
            .SelectMany(wave =>
                wave.Spots.Select(spot =>
                    Add(
                        run,
                        new(
                            Game.NewId(),
                            Data.Monster(wave.MonsterId)!,
                            run.Place,
                            new(spot.X, spot.Y, spot.Z),
                            MonsterInstanceType.MainQuestDungeonMonster
                        )
                        {
                            HomeRotationY = spot.Yaw,
                            KeepsWounds = true,
                        }
                    )
                )
            )
            .Select(monster => (PDMainQuestDungeonMonsterInstance)monster.Seen()).ToArray();
        foreach (var hero in run.Place.Heroes)
            Tell(
                hero,
                new SEBMainQuestDungeonStepStartEventBody
                {
                    stepNo = run.Step,
                    monsterInsts = monsters,
                    heroPosition = hero.Position,
                    heroRotationY = hero.RotationY,
                }
            );
    }

    void Complete(Hero hero, WPDMainQuestDungeonStep step)
    {
        var (run, sheet, story) = (RunOf<Chapter>(hero)!, hero.Sheet, hero.State<MainQuests.Story>());
        // A hero who gives up and comes back isn't paid twice.
        var isNew = step.step > story.DungeonStep;
        story.DungeonStep = Math.Max(story.DungeonStep, step.step);
        sheet.Gold += isNew ? Data.GoldReward(step.goldRewardId) : 0;
        var gained = isNew ? The<Growth>().Gain(hero, Data.ExpReward(step.expRewardId)) : 0;
        Tell(hero, new SEBMainQuestDungeonStepCompletedEventBody
        {
            stepNo = step.step,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            gold = sheet.Gold,
            maxGold = sheet.MaxGold,
        });
        if (Data.DungeonStep(run.Dungeon.dungeonId, step.step + 1) != null)
        {
            NextStep(run);
            return;
        }
        End(run, "Clear");
        The<MainQuests>().Cleared(hero, run.Dungeon.dungeonId);
    }

    /// <summary>The step that the hero is on; null between two steps.</summary>
    WPDMainQuestDungeonStep? StepOf(Hero hero) =>
        RunOf<Chapter>(hero) is { IsOver: false } run && run.NextStepAt == default
            ? Data.DungeonStep(run.Dungeon.dungeonId, run.Step)
            : null;

    sealed class Chapter(Place place, WPDMainQuestDungeon dungeon) : Run(place, dungeon)
    {
        public WPDMainQuestDungeon Dungeon => dungeon;
    }
}
