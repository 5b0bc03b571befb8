/*
 * Runs a hero's quest dungeon as a chain of steps on top of the Runs base class. StartStep spawns
 * the monsters of the current step and tells the heroes; the step then ends by reaching a point
 * (Moved), by the death of the last monster (Killed) or, for a watched scene, through StepOver.
 * These lead to Complete, which pays the reward and either moves on to the next step or ends the
 * run and reports to MainQuests. Meanwhile run.Wave records whether helpers have been called.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// A short dungeon into which a main quest leads a single hero: steps of walking and fighting, one after another. A fallen hero revives and
/// continues.
/// </summary>
sealed class MainQuestDungeon : Runs
{
    /// <summary>
    /// GoThere and Watch are values of a step's type, while Helpers is the number of a wave; wave 1
    /// appears with the step.
    /// </summary>
    const int GoThere = 1, Watch = 3, Helpers = 2;
    const float Tolerance = 1;

    void ContinentExitForMainQuestDungeonEnter(Hero hero)
    {
        var dungeon = The<MainQuests>().DungeonOf(hero) ?? throw Refuse(101);
        Admit(hero, dungeon);
        Open(new Chapter(new Place(Game), dungeon), hero);
    }

    public override void Moved(Hero hero)
    {
        // The target takes the hero's own height, so only the horizontal distance counts; a radius
        // of 3 accepts up to 4.
        if (
            StepOf(hero) is { type: GoThere } step
            && hero.Position.DistanceTo(new(step.targetXPosition, hero.Position.y, step.targetZPosition)) <= step.targetRadius + Tolerance
        )
            Complete(hero, step);
    }

    public override void Killed(Hero hero, Monster monster)
    {
        // Relies on the fallen monster being gone from the place already, since only an empty list
        // finishes the step.
        if (StepOf(hero) is { } step && hero.Place == monster.Place && monster.Place.Monsters.Count == 0)
            Complete(hero, step);
    }

    protected override void StartStep(Run run)
    {
        // A previous step may have left the wave at 2, and Tend would then call no helpers in this
        // one.
        run.Wave = 1;
        var monsters = Appear((Chapter)run, MonsterInstanceType.MainQuestDungeonMonster)
            .Select(monster => (PDMainQuestDungeonMonsterInstance)monster.Seen())
            .ToArray();
        // Heroes are moved before the message below is built, so that it carries their position in
        // the scene.
        if (Data.DungeonStep(((Chapter)run).Dungeon.dungeonId, run.Step) is { type: Watch } step)
            Stage(run, step);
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

    /// <summary>Heroes watch a staged scene from its best place. One who has fallen misses it, and stays there.</summary>
    void Stage(Run run, WPDMainQuestDungeonStep step)
    {
        foreach (var hero in run.Place.Heroes.Where(hero => hero.Peek<HeroSheet>().Hp > 0))
            The<Movement>()
                .Put(hero, new(step.targetXPosition, step.targetYPosition, step.targetZPosition), step.directingStartYRotation);
        run.StepEndsAt = Now.AddSeconds(step.directingDuration);
    }

    protected override void StepOver(Run run)
    {
        // Copied, because Complete may end the run while the loop is still going.
        foreach (var hero in run.Place.Heroes.ToArray())
            if (StepOf(hero) is { type: Watch } step)
                Complete(hero, step);
    }

    IEnumerable<Wave> WavesOf(Chapter run, int no) =>
        Game.Wild.Waves.Where(wave => wave.DungeonId == run.Dungeon.dungeonId && wave.Step == run.Step && wave.No == no);

    /// <summary>
    /// Adds one monster for each spot of the current wave. Set run.Wave before calling: it selects
    /// the wave and decides whether the monsters hunt.
    /// </summary>
    Monster[] Appear(Chapter run, MonsterInstanceType type) =>
    [
        .. WavesOf(run, run.Wave)
            .SelectMany(wave =>
                wave.Spots.Select(spot =>
                    Add(
                        run,
                        new(Game.NewId(), Data.Monster(wave.MonsterId)!, run.Place, new(spot.X, spot.Y, spot.Z), type)
                        {
                            HomeRotationY = spot.Yaw,
                            KeepsWounds = true,
                            Hunts = run.Wave == Helpers,
                        }
                    )
                )
            ),
    ];

    /// <summary>A step's strongest monster calls the second wave, if there is one, when it has lost half its health.</summary>
    protected override void Tend(Run run)
    {
        // The caller is the monster with the highest MaxHp among those in the place: with 1000 it
        // calls at 500 but not yet at 501.
        if (
            run.Wave == Helpers
            || !WavesOf((Chapter)run, Helpers).Any()
            || run.Place.Monsters.Values.MaxBy(monster => monster.MaxHp) is not { } caller
            || caller.Hp > caller.MaxHp / 2
        )
            return;
        // Set before Appear, which reads it; it also keeps the next Tend from calling the helpers
        // again.
        run.Wave = Helpers;
        var helpers = Appear((Chapter)run, MonsterInstanceType.MainQuestDungeonSummonMonster);
        Tell(
            run.Place.Heroes,
            new SEBMainQuestDungeonMonsterSummonEventBody
            {
                summonerInstanceId = caller.InstanceId,
                summonMonsterInsts = [.. helpers.Select(helper => (PDMainQuestDungeonSummonMonsterInstance)helper.Seen())],
            }
        );
    }

    void Complete(Hero hero, WPDMainQuestDungeonStep step)
    {
        var (run, sheet, story) = (RunOf<Chapter>(hero)!, hero.Sheet, hero.State<MainQuests.Story>());
        // A hero who gives up and comes back isn't paid twice.
        var isNew = step.step > story.DungeonStep;
        // A hero who has finished step 3 and repeats step 2 gets no reward and keeps the 3.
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
        // Step numbers have to run without gaps, as a missing next number means that the dungeon
        // is cleared.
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
