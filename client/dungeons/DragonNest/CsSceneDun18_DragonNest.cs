/*
 * Shows the dragon's nest and keeps it in line with the manager's current step. Entry places the
 * player, the other heroes, the monsters and all gates; each later step adds its monsters. Both
 * end in ShowStep, which derives open gates, active traps and the target area from the step number
 * alone, so it can be repeated and also suits late arrivals.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The dragon's nest: gates that open step by step, and sharp shells on the floor.</summary>
public class CsSceneDun18_DragonNest : CsSceneIngamePartyDungeon
{
    /// <summary>Marks the place where the step wants the heroes.</summary>
    Node? m_trTargetArea;

    static CsDragonNest Nest => CsDungeonManager.DragonNest!;

    protected override void SendEnter() => Dungeons.DragonNestEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonDragonNest();
    protected override bool IsBoss(PDMonsterInstance monster) => monster is PDDragonNestMonsterInstance { monsterType: c_nBoss };

    void OnEventDragonNestEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster,
        Guid[] aguidSlow
    )
    {
        // The heroes are not passed here but created by ShowHeroes, which also knows who is slow.
        EnterAt(Nest.Location?.LocationId, position, flRotationY, guidPlaceInstanceId, null, aMonster);
        ShowHeroes(aHero, aguidSlow);
        // All gates are built first, and ShowStep then removes those already open. The other way
        // round they would stay closed.
        foreach (var obstacle in Nest.DragonNestObstacleList)
            CreateObstacle(
                obstacle.ObstacleId,
                new(obstacle.XPosition, obstacle.YPosition, obstacle.ZPosition),
                obstacle.YRotation,
                obstacle.Scale
            );
        ShowStep();
    }

    void OnEventDragonNestStepStart(PDDragonNestMonsterInstance[] aMonster)
    {
        Array.ForEach(aMonster, ShowMonster);
        ShowStep();
    }

    /// <summary>Heroes who join late find all gates open that the others have already opened.</summary>
    void ShowStep()
    {
        if (Dungeons.DragonNestStep is not { } now)
            return;
        // Earlier steps count too: at step 3, the gates of steps 1, 2 and 3 are removed.
        foreach (var step in Nest.DragonNestStepList.Where(step => step.StepNo <= now.StepNo))
            RemoveObstacle(step.RemoveObstacleId);
        // The deactivation step itself is excluded: a trap with activation 2 and deactivation 4 is
        // there in steps 2 and 3 and gone from 4 on.
        foreach (var trap in Nest.DragonNestTrapList)
            if (trap.ActivationStepNo <= now.StepNo && now.StepNo < trap.DeactivationStepNo)
                ShowTrap(trap.TrapId, new(trap.XPosition, trap.YPosition, trap.ZPosition), trap.Radius);
            else
                RemoveTrap(trap.TrapId);
        ShowTargetArea(now);
    }

    void ShowTargetArea(CsDragonNestStep step)
    {
        if (m_trTargetArea != null)
            m_trTargetArea.Destroy();
        // Cleared before the check below, so a step without a target area leaves no reference to
        // the destroyed one.
        m_trTargetArea = null;
        if (!step.TargetAreaDisplayed || Ingame.LoadAsset<Template>("Prefab/Area/" + Nest.AreaEffectTemplateName) is not { } template)
            return;
        m_trTargetArea = template.Create(Node.Get("Area"), at: new(step.TargetXPosition, step.TargetYPosition, step.TargetZPosition));
        m_trTargetArea.LocalScale = new(Nest.AreaEffectScale);
    }

    /// <summary>
    /// The slower speed is taken from the game data, as the event does not carry it.
    /// </summary>
    void OnEventHeroDragonNestTrapHit(
        Guid guidHeroId,
        int nHp,
        int nDamage,
        int nHpDamage,
        long[] alRemoved,
        PDAbnormalStateEffectDamageAbsorbShield[] aShield
    ) => HitByTrap(guidHeroId, nHp, nDamage, nHpDamage, alRemoved, aShield, Nest.TrapPenaltyMoveSpeed);

    /// <summary>
    /// The event has no hero id, so the player's own is filled in.
    /// </summary>
    void OnEventDragonNestTrapEffectFinished() => FreeFromTrap(MyHero.HeroId);
    void OnEventHeroDragonNestTrapEffectFinished(Guid guidHeroId) => FreeFromTrap(guidHeroId);
}
