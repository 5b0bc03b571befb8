/*
 * Names the altar of fear as its kind of run, and begins within Init, once the base class has
 * received the player.
 */
namespace Mrvn;

public class CsPlayThemeDungeonFearAltar : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.FearAltar;
    protected override bool EndsOthers => true; // no other theme does this here

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Begin();
    }
}
