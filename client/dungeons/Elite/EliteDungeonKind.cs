namespace Mrvn;

/// <summary>One elite monster, alone.</summary>
sealed class EliteDungeonKind() : CsDungeonKind(EnDungeon.EliteDungeon)
{
    public override IDungeon? Row => Data.EliteDungeon;
    public override int Stamina => Data.EliteDungeon!.RequiredStamina;

    public override (string?, string?) Area => (Text("A87_TXT_00001"), Title);
}

// What its rows can say.
partial class CsEliteDungeon : IDungeonWithRevival, IDungeonTarget, IDungeonPlace;
