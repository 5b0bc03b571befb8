/*
 * Gives the shared play theme its dungeon and, as centre, the start position from the game data,
 * which must be loaded.
 */
namespace Mrvn;

public class CsPlayThemeDungeonSoulCoveter : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.SoulCoveter;
    protected override Vector3 Centre => Data.SoulCoveter!.StartPosition;
}
