namespace Mrvn;

public class CsPlayThemeDungeonOsirisRoom : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.OsirisRoom;
    protected override bool EndsOthers => true;     // here nobody else ends it

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Begin();
    }
}
