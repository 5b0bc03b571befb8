/*
 * Runs the scene of an old tale on top of the common dungeon scene. Started places the gates and
 * the traps of the current difficulty, and entering puts the hero in place and plays the opening.
 * Each step start then creates its monsters and removes one gate. Trap casts find their trap by id
 * in m_dicTrap, and a skipped boss entrance uses the routine and the monster remembered at the
 * step start.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>An old tale: gates that open step by step, traps, and a boss who makes an entrance on the hardest difficulty.</summary>
public class CsSceneDun02_Story1 : CsSceneIngameDungeon
{
    /// <summary>
    /// Compared for equality: the boss makes an entrance on difficulty 3 and on no other.
    /// </summary>
    const int c_nShownFromDifficulty = 3;

    readonly Dictionary<int, CsTrapObject> m_dicTrap = [];
    CsStoryDungeonDifficulty? m_csStoryDungeonDifficulty;
    /// <summary>
    /// The monster created last by a step start, kept so that skipping the entrance can reach it.
    /// </summary>
    CsMonster? m_csMonster;
    Routine? m_bossAppearance;

    protected override void SendEnter() => Dungeons.SendStoryDungeonEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonStory();

    protected override void Started()
    {
        base.Started();
        foreach (var obstacle in Dungeons.StoryDungeon?.StoryDungeonObstacleList ?? [])
            CreateObstacle(
                obstacle.ObstacleId,
                new(obstacle.XPosition, obstacle.YPosition, obstacle.ZPosition),
                obstacle.YRotation,
                obstacle.Scale
            );
        // The difficulty is taken from the current step, or is 0 without one. If no row is found
        // for it, the scene gets no traps.
        m_csStoryDungeonDifficulty = Dungeons.StoryDungeon?.GetStoryDungeonDifficulty(Dungeons.StoryDungeonStep?.Difficulty ?? 0);
        m_csStoryDungeonDifficulty?.StoryDungeonTrapList.ForEach(CreateTrap);
    }

    void CreateTrap(CsStoryDungeonTrap csTrap)
    {
        // An id that is already placed or a template that can't be loaded is passed over. Casts
        // for a trap that was never placed are then ignored, because OnEventStoryDungeonTrapCast
        // looks the id up first.
        if (
            m_dicTrap.ContainsKey(csTrap.TrapId)
            || Ingame.LoadAsset<Template>("Prefab/TrapObject/" + csTrap.TemplateName) is not { } template
        )
            return;
        var trap = m_dicTrap[csTrap.TrapId] = template.Create(Node.Get("Object"), csTrap.TemplateName).Add<CsTrapObject>();
        trap.Init(csTrap);
    }

    void OnEventStoryDungeonEnter(PDVector3 position, float flRotationY, Guid guidPlaceInstanceId)
    {
        EnterAt(Dungeons.StoryDungeon?.LocationId, position, flRotationY, guidPlaceInstanceId);
        Run(DirectingByDungeonEnter());
    }

    void OnEventStoryDungeonStepStart(PDStoryDungeonMonsterInstance[] aMonster)
    {
        foreach (var instance in aMonster)
        {
            // Immediately, because the next event may be about it.
            var monster = CreateMonster(instance);
            // A monster that couldn't be created is skipped without holding up the others or the
            // gate below.
            if (monster == null)
                continue;
            m_csMonster = monster;
            var enType = (CsMonster.EnStoryMonsterType)instance.monsterType;
            // The routine is kept because OnEventBossAppearSkip has to stop it.
            if (enType == CsMonster.EnStoryMonsterType.Boss && Dungeons.StoryDungeonStep?.Difficulty == c_nShownFromDifficulty)
                m_bossAppearance = Run(BossAppearanceDirection(monster));
            monster.NetEventSetStoryDungeonMoneter(enType);
        }
        // The step names the gate that it opens, so the manager must already hold the new step
        // when this event arrives.
        if (Dungeons.StoryDungeonStep is { } step)
            RemoveObstacle(step.RemoveObstacleId);
    }

    void OnEventStoryDungeonMonsterTame() => Mine(hero => hero.NetEventTameGetOn());

    /// <summary>Getting off ends automatic play. It continues on foot, or the hero would stand idle in front of the boss.</summary>
    void OnEventStoryDungeonRemoveTaming() => Mine(hero =>
    {
        // Must be read before getting off, since that ends the automatic play this asks about.
        var bAuto = hero.AutoPlay is CsPlayThemeDungeonStory;
        hero.NetEventTameGetOff();
        if (bAuto)
            Dungeons.StartAutoPlay();
    });

    void OnEventBossAppearSkip()
    {
        // The routine is stopped first, so that it can't go on directing after the cleanup below.
        // Automatic play resumes last, when the camera is back to normal and the fight has been
        // taken up.
        Stop(m_bossAppearance);
        EndDirecting();
        if (m_csMonster != null)
            m_csMonster.BossAppearSkip();
        Play(EnCameraPlay.Normal);
        TakeUpFight();
        Dungeons.ResumeAutoPlay();
    }

    void OnEventStoryDungeonTrapCast(int nTrapId)
    {
        if (m_dicTrap.TryGetValue(nTrapId, out var trap))
            Run(FireTrap(trap));
    }

    /// <summary>
    /// With a start delay of 1 second and a duration of 2, the trap gets ready at 0, strikes from 1
    /// and stops at 3. Each cast runs as a routine of its own.
    /// </summary>
    static IEnumerator<Wait> FireTrap(CsTrapObject trap)
    {
        trap.ReadyTrap();
        yield return Wait.Seconds(trap.StoryDungeonTrap!.CastingStartDelay);
        trap.StartTrap(true);
        yield return Wait.Seconds(trap.StoryDungeonTrap.CastingDuration);
        trap.StartTrap(false);
    }

    void OnEventStoryDungeonTrapHit(
        int nHp,
        int nDamage,
        int nHpDamage,
        long[] alRemovedAbnormalStateEffects,
        PDAbnormalStateEffectDamageAbsorbShield[] aShield
    ) => Mine(hero => hero.NetTrapHit(nHp, nDamage, nHpDamage, alRemovedAbnormalStateEffects, false, 0, aShield));

    void OnEventStoryDungeonClear()
    {
        // The camera returns to normal even if there is no dungeon row and the clear scene can't
        // be played.
        Play(EnCameraPlay.Normal);
        if (Dungeons.StoryDungeon is { } dungeon)
            Run(
                DungeonClearDirection(
                    new(dungeon.ClearXPosition, dungeon.ClearYPosition, dungeon.ClearZPosition),
                    dungeon.ClearYRotation,
                    2
                )
            );
    }
}
