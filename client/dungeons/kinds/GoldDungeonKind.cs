/*
 * Describes the gold vault, whose daily limit of plays comes from the hero's VIP level.
 */
namespace Mrvn;

/// <summary>The gold vault.</summary>
sealed class GoldDungeonKind() : CsDungeonKind(EnDungeon.GoldDungeon, EnSubMenu.IndividualDungeon, 7)
{
    public override IDungeon? Row => Data.GoldDungeon;
    public override string Info => Text("A39_TXT_00004");
    /// <summary>
    /// A limit of 2 with 2 plays gives (0, 2); no VIP level gives (0, 0).
    /// </summary>
    public override (int Left, int Most)? Plays => (Math.Max(0, (MyHero.VipLevel?.GoldDungeonEnterCount ?? 0) - Data.GoldDungeon!.GoldDungeonDailyPlayCount), MyHero.VipLevel?.GoldDungeonEnterCount ?? 0);
    public override int Stamina => Data.GoldDungeon!.RequiredStamina;
}
