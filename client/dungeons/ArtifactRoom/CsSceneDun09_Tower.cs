/*
 * Handles the scene of a tower floor: it requests entry, places the hero on arrival and shows the
 * monsters once the floor starts. A move to the next floor, requested or forced, marks the run as
 * going on.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>A floor of the tower. The next one uses the same scene again.</summary>
public class CsSceneDun09_Tower : CsSceneIngameDungeon
{
    /// <summary>
    /// Never reset, so it stays true for the rest of this object's life.
    /// </summary>
    bool m_bClimbing;

    protected override void SendEnter() => Dungeons.SendArtifactRoomEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonArtifactRoom();
    protected override bool IsRunGoingOn => m_bClimbing;

    void OnEventArtifactRoomEnter(Guid guidPlaceInstanceId, PDVector3 position, float flRotationY) =>
        EnterAt(CsDungeonManager.ArtifactRoom?.LocationId, position, flRotationY, guidPlaceInstanceId);

    void OnEventArtifactRoomStart(PDArtifactRoomMonsterInstance[] aMonster) => Array.ForEach(aMonster, ShowMonster);

    void OnEventArtifactRoomNextFloorChallenge() => m_bClimbing = true;
    void OnEventArtifactRoomBanishedForNextFloorChallenge() => m_bClimbing = true;
}
