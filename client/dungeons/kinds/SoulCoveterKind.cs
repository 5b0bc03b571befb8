/*
 * Describes a party dungeon that counts its plays by the week and names its own place of revival.
 */
namespace Mrvn;

/// <summary>The soul coveter.</summary>
sealed class SoulCoveterKind() : CsDungeonKind(EnDungeon.SoulCoveter, EnSubMenu.PartyDungeon, 3)
{
    public override IDungeon? Row => Data.SoulCoveter;
    public override string Info => Text("A74_TXT_00002");
    /// <summary>
    /// Both numbers are weekly: a limit of 5 with 2 plays gives (3, 5).
    /// </summary>
    public override (int Left, int Most)? Plays => (Math.Max(0, (MyHero.VipLevel?.SoulCoveterWeeklyEnterCount ?? 0) - Data.SoulCoveter!.SoulCoveterWeeklyPlayCount), MyHero.VipLevel?.SoulCoveterWeeklyEnterCount ?? 0);
    public override int Stamina => Data.SoulCoveter!.RequiredStamina;
    public override EnReviveLocationType ReviveLocation => EnReviveLocationType.SoulConveter;
}
