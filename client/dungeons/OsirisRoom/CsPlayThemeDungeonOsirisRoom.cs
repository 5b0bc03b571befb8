/*
 * Play theme of the room, which needs no trigger: Init calls Begin as soon as the base has taken
 * the player.
 */
namespace Mrvn;

public class CsPlayThemeDungeonOsirisRoom : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.OsirisRoom;
    protected override bool EndsOthers => true; // no other theme does this here

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Begin();
    }
}
