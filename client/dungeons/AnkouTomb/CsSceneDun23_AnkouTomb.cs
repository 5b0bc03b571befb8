using ClientCommon;

namespace Mrvn;

/// <summary>The tomb of Ankou.</summary>
public class CsSceneDun23_AnkouTomb : CsSceneIngamePartyDungeon
{
    protected override void SendEnter() => Dungeons.AnkouTombEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonAnkouTomb();

    void OnEventAnkouTombEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster
    )
    {
        EnterAt(CsDungeonManager.AnkouTomb?.LocationId, position, flRotationY, guidPlaceInstanceId, aHero, aMonster);
        Run(DirectingByDungeonEnter());
    }

    void OnEventAnkouTombWaveStart(PDAnkouTombMonsterInstance[] aMonster)
    {
        foreach (var monster in aMonster)
            ShowMonster(monster, monster.monsterType == c_nBoss);
    }

    void OnEventAnkouTombClear() => ShowVictory();
    void OnEventAnkouTombFail() => LetMonstersFall();
}
