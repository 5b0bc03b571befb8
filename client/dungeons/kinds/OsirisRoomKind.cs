/*
 * Describes a room whose daily plays are limited by the VIP level and which reports that it has no
 * entry.
 */
namespace Mrvn;

/// <summary>Zivezo's room.</summary>
sealed class OsirisRoomKind() : CsDungeonKind(EnDungeon.OsirisRoom, EnSubMenu.IndividualDungeon, 2)
{
    public override IDungeon? Row => Data.OsirisRoom;
    public override string Info => Text("A39_TXT_00004");
    /// <summary>
    /// A limit of 4 with 1 play gives (3, 4).
    /// </summary>
    public override (int Left, int Most)? Plays => (Math.Max(0, (MyHero.VipLevel?.OsirisRoomEnterCount ?? 0) - Data.OsirisRoom!.DailyPlayCount), MyHero.VipLevel?.OsirisRoomEnterCount ?? 0);
    public override int Stamina => Data.OsirisRoom!.RequiredStamina;
    public override bool HasEntry => false;
}
