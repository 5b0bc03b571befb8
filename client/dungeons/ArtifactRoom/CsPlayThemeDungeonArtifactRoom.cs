/*
 * Ties the tower's play theme to its run, centred on the start position.
 */
namespace Mrvn;

public class CsPlayThemeDungeonArtifactRoom : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.ArtifactRoom;
    protected override Vector3 Centre => Data.ArtifactRoom!.StartPosition;
}
