namespace Mrvn;

public class CsPlayThemeDungeonExp : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Exp;
    protected override bool EndsOthers => true;     // here nobody else ends it
    protected override Vector3 Centre => Data.ExpDungeon!.StartPosition;
}
