namespace Mrvn;

/// <summary>A single elite monster, for a single hero.</summary>
sealed class EliteDungeonKind() : CsDungeonKind(EnDungeon.EliteDungeon)
{
    public override IDungeon? Row => Data.EliteDungeon;
    public override int Stamina => Data.EliteDungeon!.RequiredStamina;

    public override (string?, string?) Area => (Text("A87_TXT_00001"), Title);
}

// Interfaces of its game data.
partial class CsEliteDungeon : IDungeonWithRevival, IDungeonTarget, IDungeonPlace;
