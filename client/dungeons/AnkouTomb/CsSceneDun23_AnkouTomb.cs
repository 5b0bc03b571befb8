/*
 * Shows the tomb of Ankou: entering places the heroes and monsters together, each wave adds more
 * monsters, and the end shows the victory or lets the monsters fall.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The tomb of Ankou.</summary>
public class CsSceneDun23_AnkouTomb : CsSceneIngamePartyDungeon
{
    protected override void SendEnter() => Dungeons.AnkouTombEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonAnkouTomb();
    /// <summary>
    /// Monsters of another class than the tomb's own don't count as bosses.
    /// </summary>
    protected override bool IsBoss(PDMonsterInstance monster) => monster is PDAnkouTombMonsterInstance { monsterType: c_nBoss };

    void OnEventAnkouTombEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster
    )
    {
        EnterAt(CsDungeonManager.AnkouTomb?.LocationId, position, flRotationY, guidPlaceInstanceId, aHero, aMonster);
        // Wave 0 means that none has begun. A hero who joins during wave 3 doesn't see the
        // opening.
        if (Dungeons.WaveNo == 0)
            Run(DirectingByDungeonEnter());
    }

    void OnEventAnkouTombWaveStart(PDAnkouTombMonsterInstance[] aMonster) => Array.ForEach(aMonster, ShowMonster);
    void OnEventAnkouTombClear() => ShowVictory();
    void OnEventAnkouTombFail() => LetMonstersFall();
}
