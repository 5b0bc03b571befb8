/*
 * Sets the shared dungeon theme up for the elite run, centred on where the monster stands.
 */
namespace Mrvn;

public class CsPlayThemeDungeonElite : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Elite;
    protected override Vector3 Centre => Data.EliteDungeon!.MonsterPosition;
}
