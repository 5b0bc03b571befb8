/*
 * Gives the shared dungeon theme the arena's kind and its start position as centre.
 */
namespace Mrvn;

public class CsPlayThemeDungeonFieldOfHonor : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.FieldOfHonor;
    protected override Vector3 Centre => Data.FieldOfHonor!.StartPosition;
}
