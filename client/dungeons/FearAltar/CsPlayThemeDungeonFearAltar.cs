namespace Mrvn;

public class CsPlayThemeDungeonFearAltar : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.FearAltar;
    protected override bool EndsOthers => true;     // here nobody else ends it

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Begin();
    }
}
