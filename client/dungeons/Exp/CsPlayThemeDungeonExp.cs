namespace Mrvn;

public class CsPlayThemeDungeonExp : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Exp;
    protected override bool EndsOthers => true; // no other theme does this here
    protected override Vector3 Centre => Data.ExpDungeon!.StartPosition;
}
