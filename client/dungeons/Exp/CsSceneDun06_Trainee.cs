/*
 * Runs the scene of the training grounds: it asks to enter, places the hero where the response
 * says, and adds monsters whenever a wave starts. When the time for a wave runs out, the monsters
 * are cleared away.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The training grounds: one wave after another, including one monster that is full of lak.</summary>
public class CsSceneDun06_Trainee : CsSceneIngameDungeon
{
    protected override void SendEnter() => Dungeons.SendExpDungeonEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonExp();

    void OnEventExpDungeonEnter(PDVector3 position, float flRotationY, Guid guidPlaceInstanceId) =>
        EnterAt(CsDungeonManager.ExpDungeon?.LocationId, position, flRotationY, guidPlaceInstanceId);

    void OnEventExpDungeonWaveStart(PDExpDungeonMonsterInstance[] aMonster, PDExpDungeonLakChargeMonsterInstance? lakChargeMonster)
    {
        Array.ForEach(aMonster, ShowMonster);
        // This monster is sent apart from the array, and is null in a wave without one.
        if (lakChargeMonster != null)
            ShowMonster(lakChargeMonster);
    }

    void OnEventExpDungeonWaveTimeout() => ClearMonster();
}
