/*
 * Connects the team battle to the common dungeon scene. It supplies the enter request and the
 * automatic play, and places the hero together with the other heroes when the enter event arrives.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The battle of two teams.</summary>
public class CsSceneDun25_TeamBattlefield : CsSceneIngameDungeon
{
    protected override void SendEnter() => Dungeons.TeamBattlefieldEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonTeamBattlefield();

    void OnEventTeamBattlefieldEnter(Guid guidPlaceInstanceId, PDVector3 position, float flRotationY, PDHero[] aHero) =>
        EnterAt(CsDungeonManager.TeamBattlefield?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId, aHero);
}
