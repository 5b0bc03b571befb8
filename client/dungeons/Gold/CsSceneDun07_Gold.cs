/*
 * Runs the vault scene: it asks to enter, moves to the vault when the answer arrives, and shows
 * the monsters that come with each step.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The gold vault. Thieves of later waves appear like any other monster.</summary>
public class CsSceneDun07_Gold : CsSceneIngameDungeon
{
    protected override void SendEnter() => Dungeons.SendGoldDungeonEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonGold();

    /// <summary>
    /// The location id is null if the vault's data is missing; it is passed on to EnterAt as it is.
    /// </summary>
    void OnEventGoldDungeonEnter(PDVector3 position, float flRotationY, Guid guidPlaceInstanceId) =>
        EnterAt(CsDungeonManager.GoldDungeon?.LocationId, position, flRotationY, guidPlaceInstanceId);

    void OnEventGoldDungeonStepStart(PDGoldDungeonMonsterInstance[] aMonster) => Array.ForEach(aMonster, ShowMonster);
}
