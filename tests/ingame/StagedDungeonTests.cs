/*
 * Plays the client through the main quest dungeon and compares what it shows with the state of the
 * server. Enter sends a level 30 hero into the dungeon; from there auto-play leads him while
 * FightOn wears the monsters down on the server. One test follows the steps to the clear and the
 * way home, the other breaks the connection while the timeline plays. The tests read the client
 * through _me, which Enter must set first.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>The night outside the old gate: a closed gate on the way, a staged scene, and an enemy who calls for help.</summary>
public sealed class StagedDungeonTests : SceneTest
{
    const int StagedStep = 4, LastStep = 5;

    SceneClient _me = null!;

    Hero Hero => Game.People.Hero(_me.HeroId)!;

    static CsMainQuestDungeonManager Dungeon => CsMainQuestDungeonManager.Instance;

    /// <summary>
    /// Counts as 0 while the client has no dungeon step, so waits that compare it simply go on.
    /// </summary>
    int Step => _me.Do(() => Dungeon.MainQuestDungeonStep?.Step ?? 0);

    /// <summary>The monsters that the player sees.</summary>
    int Foes => _me.Do(() => CsGameData.Instance.ListMonsterObjectInfo.Count);

    void Enter()
    {
        _me = Play("Ayla", equip: hero =>
        {
            hero.Sheet.Level = 30;
            hero.State<MainQuests.Story>().No = Data.mainQuests.First(quest => quest.targetDungeonId == Ids.Dungeon.OtherSide).mainQuestNo;
        });
        _me.Do(() => Dungeon.ContinentExit());
        Until(() => Hero.Place is { IsContinent: false } && _me.Stands, seconds: 60);
    }

    /// <summary>
    /// One call takes a two-hundredth of each monster's health, but at least 1, so a monster with
    /// 150 MaxHp still falls. Ten times the maximum health keeps the hero alive meanwhile. The copy
    /// made by ToArray lets Hurt change the collection during the loop.
    /// </summary>
    void FightOn() => Game.Run(() =>
    {
        Hero.Sheet.Hp = 10 * Game.The<Growth>().MaxHpOf(Hero);
        foreach (var monster in Hero.Place!.Monsters.Values.Where(monster => monster.CanBeHurtBy(Hero)).ToArray())
            Game.The<Monsters>().Hurt(monster, Hero, Math.Max(1, monster.MaxHp / 200));
    });

    [Fact]
    public void Auto_play_leads_through_the_gate_the_staged_scene_and_the_last_fight()
    {
        Enter();
        _me.Do(() => Dungeon.StartAutoPlay());
        Until(() => Step == 2);
        Assert.True(_me.Shown("Object/1"));
        Until(() =>
        {
            FightOn();
            return Step == StagedStep;
        }, seconds: 60);
        Until(() => _me.Do(() => CsIngameData.Instance.IngameManagement is CsSceneDun01_Quest1 { IsPlayTimeline: true }));
        Until(() => Step > StagedStep, seconds: 30);
        // Monsters die while the wait runs, so the peak is kept and compared with the spots of the
        // last step's waves.
        var most = 0;
        Until(() =>
        {
            most = Math.Max(most, Foes);
            FightOn();
            return _me.Do(() => Dungeon.MainQuestDungeonClear);
        }, seconds: 60);
        var last = Wildlife.Waves.Where(wave => (wave.DungeonId, wave.Step) == (Ids.Dungeon.OtherSide, LastStep));
        Assert.Equal(last.Sum(wave => wave.Spots.Length), most);
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.Empty(_me.Errors);
    }

    void ReachTheStage()
    {
        Enter();
        _me.Do(() => Dungeon.StartAutoPlay());
        Until(() =>
        {
            // Fighting stops at the staged step, so only the dungeon itself can start the
            // timeline.
            if (Step < StagedStep)
                FightOn();
            return _me.Do(() => CsIngameData.Instance.IngameManagement is CsSceneDun01_Quest1 { IsPlayTimeline: true });
        }, seconds: 90);
    }

    [Fact]
    public void A_connection_lost_during_the_staged_scene_leaves_a_hero_who_can_act()
    {
        ReachTheStage();
        Reconnect(_me);
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Steps(60);
        Assert.False(_me.Do(() => CsIngameData.Instance.Directing));
        Assert.True(_me.Shown("Canvas/PanelQuest/QuestPartyPanel/Quest"));
        Assert.Empty(_me.Errors);
    }
}
