/*
 * Handles the scene of a biography dungeon: it requests entry, places the hero on arrival and
 * shows the monsters of each wave as it starts.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>A chapter of a biography.</summary>
public class CsSceneDun22_Biography : CsSceneIngameDungeon
{
    protected override void SendEnter() => Dungeons.BiographyQuestDungeonEnter();
    protected override CsPlayThemeDungeon? CreateTheme() => null;

    /// <summary>
    /// The location comes from the record stored at departure; without one, EnterAt gets a null id.
    /// </summary>
    void OnEventBiographyQuestDungeonEnter(Guid guidPlaceInstanceId, PDVector3 position, float flRotationY) =>
        EnterAt(Dungeons.BiographyQuestDungeon?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId);

    void OnEventBiographyQuestDungeonWaveStart(PDBiographyQuestDungeonMonsterInstance[] aMonster) => Array.ForEach(aMonster, ShowMonster);
}
