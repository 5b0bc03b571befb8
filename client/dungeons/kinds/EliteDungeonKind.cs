/*
 * Describes the elite dungeon by its data row and stamina alone.
 */
namespace Mrvn;

/// <summary>One elite monster, alone.</summary>
sealed class EliteDungeonKind() : CsDungeonKind(EnDungeon.EliteDungeon)
{
    public override IDungeon? Row => Data.EliteDungeon;
    public override int Stamina => Data.EliteDungeon!.RequiredStamina;
}
