/*
 * Extends CsInGameCamera with a dungeon state call that has no effect.
 */
namespace Mrvn;

public class CsInGameDungeonCamera : CsInGameCamera
{
    public void ChangeDungeonCameraState(EnCameraPlay enCameraPlay, bool bHangOn = false) { }
}
