/*
 * Leads a party through the steps of the dragon's nest. StartStep releases a step's monsters, and
 * the step ends when a hero reaches its target or when no monsters are left. Both ways lead to
 * Complete, which hands out the step's rewards and then schedules the next step or, after the last
 * one, ends the run. The traps depend on the current step too.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The dragon's nest: a walk, rooms full of young dragons, and their mother. Getting in takes a horn.</summary>
sealed class DragonNest : TrapRuns
{
    const int GoThere = 1, Common = 1, Boss = 2;
    const float Tolerance = 1;

    protected override WPDDragonNest Row => Data.Rows.dragonNest;
    protected override int PlaysAllowed(Hero hero) => 0;
    protected override int TicketId => Row.enterRequiredItemId;

    WPDDragonNestStep? StepOf(int step) => Data.One(Data.Rows.dragonNestSteps, row => row.stepNo, step);

    protected override void Fill(Run run, Hero hero, Body body)
    {
        if (body is DragonNestEnterResponseBody entry)
            entry.trapEffectHeroes = SlowIn(run);
    }

    protected override void StartStep(Run run)
    {
        // The last step is the one without a successor in the table, and its monsters are marked
        // as the boss. A gap in the step numbers would end the run early, here and in Complete.
        var type = StepOf(run.Step + 1) == null ? Boss : Common;
        var monsters = Release(run, MonsterInstanceType.DragonNestMonster, hunts: false, detail: record =>
            ((PDDragonNestMonsterInstance)record).monsterType = type
        );
        Tell(
            run.Place.Heroes,
            new SEBDragonNestStepStartEventBody
            {
                stepNo = run.Step,
                monsterInsts = [.. monsters.Select(monster => (PDDragonNestMonsterInstance)monster.Seen())],
            }
        );
    }

    public override void Moved(Hero hero)
    {
        // One hero's arrival is enough for the whole party. The test of NextStepAt keeps further
        // moves from completing the step again while the next one is pending. The hero's own
        // height is used for the target, so distance is measured on the ground: a radius of 5
        // accepts up to 6.
        if (RunOf<Run>(hero) is { IsOver: false } run && run.NextStepAt == default && StepOf(run.Step) is { type: GoThere } step
            && hero.Position.DistanceTo(new(step.targetXPosition, hero.Position.y, step.targetZPosition)) <= step.targetRadius + Tolerance)
            Complete(run);
    }

    public override void Defeated(Monster monster, Hero by)
    {
        // Completes the step when the place is empty of monsters, whoever struck the last blow.
        if (RunIn<Run>(monster.Place) is { IsOver: false } run && run.Place.Monsters.Count == 0)
            Complete(run);
    }

    void Complete(Run run)
    {
        // Rewards go to the heroes present when the step ends, whether or not they fought.
        var rewards = Data.Rows.dragonNestStepRewards.Where(row => row.stepNo == run.Step)
            .Select(row => Data.ItemReward(row.itemRewardId)!).Select(reward => (reward.itemId, reward.itemCount)).ToArray();
        foreach (var hero in run.Place.Heroes)
            if (rewards.Length > 0)
                HandForStep(run, hero, rewards);
        if (StepOf(run.Step + 1) is { } next)
        {
            NextStep(run, next.startDelayTime);
            return;
        }
        // Reached after the last step alone, because the branch above returns.
        foreach (var hero in run.Place.Heroes)
            Count(hero, Deed.DragonNest);
        End(run, "Clear", _ => new Winners { clearedHeroes = [.. run.Place.Heroes.Select(The<Profiles>().Short)] });
    }

    // Traps

    protected override int SlowFor => Row.trapPenaltyDuration;

    /// <summary>
    /// A trap works from its activation step up to, but not including, its deactivation step: 2 and
    /// 4 mean steps 2 and 3. Height is ignored, the first matching trap counts, and null means that
    /// none was hit.
    /// </summary>
    protected override int? DamageAt(Run run, PDVector3 position) =>
        Data
            .Rows.dragonNestTraps.FirstOrDefault(row =>
                row.activationStepNo <= run.Step
                && run.Step < row.deactivationStepNo
                && position.DistanceTo(new(row.xPosition, position.y, row.zPosition)) <= row.radius
            )
            ?.damage;

    protected override void TellHit(Run run, TrapHit hit) => Tell(run.Place.Heroes, hit.CopyTo(new SEBHeroDragonNestTrapHitEventBody()));

    /// <summary>
    /// The hero concerned and the others get different events, since the others need the hero's id.
    /// </summary>
    protected override void TellOver(Run run, Hero hero)
    {
        Tell(hero, new SEBDragonNestTrapEffectFinishedEventBody());
        Tell(run.Place.Heroes.Where(other => other != hero), new SEBHeroDragonNestTrapEffectFinishedEventBody { heroId = hero.Id });
    }

    sealed class Winners
    {
        public PDSimpleHero[] clearedHeroes = [];
    }
}
