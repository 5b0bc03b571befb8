using Mrvn;
using Server;

namespace Tests.Ingame;

/// <summary>The night outside the old gate: a closed gate on the way, a staged scene, and an enemy who calls for help.</summary>
public sealed class StagedDungeonTests : SceneTest
{
    const int StagedStep = 4;

    SceneClient _me = null!;

    Hero Hero => Game.People.Hero(_me.HeroId)!;

    static CsMainQuestDungeonManager Dungeon => CsMainQuestDungeonManager.Instance;
    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();

    int Step => _me.Do(() => Dungeon.MainQuestDungeonStep?.Step ?? 0);

    void Enter()
    {
        _me = Play("Ayla", equip: hero =>
        {
            hero.Sheet.Level = 30;
            hero.State<MainQuests.Story>().No = Data.mainQuests.First(quest => quest.targetDungeonId == SampleWorld.Ids.Dungeon.OtherSide).mainQuestNo;
        });
        _me.Do(() => Dungeon.ContinentExit());
        Until(() => Hero.Place is { IsContinent: false } && _me.Stands, seconds: 60);
    }

    void FightOn() => Game.Run(() =>
    {
        Hero.Sheet.Hp = 10 * Game.The<Growth>().MaxHpOf(Hero);
        foreach (var monster in Hero.Place!.Monsters.Values.Where(monster => monster.CanBeHurtBy(Hero)).ToArray())
            Game.The<Monsters>().Hurt(monster, Hero, Math.Max(1, monster.MaxHp / 20));
    });

    [Fact]
    public void Auto_play_leads_through_the_gate_the_staged_scene_and_the_last_fight()
    {
        Enter();
        _me.Do(() => Dungeon.StartAutoPlay());
        Until(() => Step == 2);
        Assert.Equal(1, _me.Do(() => Scenes.FindAll<Engine.Barrier>().Count(barrier => barrier.Node.Name == "1")));
        Until(() =>
        {
            FightOn();
            return Step == StagedStep;
        }, seconds: 60);
        Until(() => _me.Do(() => CsIngameData.Instance.IngameManagement is CsSceneDun01_Quest1 { IsPlayTimeline: true }));
        Until(() => Step > StagedStep, seconds: 30);
        var most = 0;
        Until(() =>
        {
            FightOn();
            most = Math.Max(most, Hero.Place!.Monsters.Count);
            return _me.Do(() => Dungeon.MainQuestDungeonClear);
        }, seconds: 60);
        Until(() => Hero.Place is { IsContinent: true } && _me.Stands, seconds: 60);
        Assert.Empty(_me.Errors);
    }
}
