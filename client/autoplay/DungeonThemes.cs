namespace Mrvn;

// The plain ones: they fight where the monsters come.

public class CsPlayThemeDungeonExp : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Exp;
    protected override Vector3 Centre => Data.ExpDungeon!.StartPosition;
    void OnEventExpDungeonWaveStart() => Begin();
}
