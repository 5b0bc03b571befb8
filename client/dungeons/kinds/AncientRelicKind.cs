/*
 * Describes the ancient relic as a party dungeon, with its matching state taken from the manager
 * and its limit of plays from the hero's VIP level.
 */
namespace Mrvn;

/// <summary>The ancient relic.</summary>
sealed class AncientRelicKind() : CsDungeonKind(EnDungeon.AncientRelic, EnSubMenu.PartyDungeon, 2)
{
    public override IDungeon? Row => Data.AncientRelic;
    public override (EnDungeonMatchingState State, float EndsAt) Matching => (Manager.AncientRelicState, Manager.AncientRelicMatchingRemainingTime);
    public override string Info => Text("A40_TXT_00009");
    /// <summary>
    /// A limit of 3 with 1 play gives (2, 3); without a VIP level it is (0, 0).
    /// </summary>
    public override (int Left, int Most)? Plays => (Math.Max(0, (MyHero.VipLevel?.AncientRelicEnterCount ?? 0) - Data.AncientRelic!.AncientRelicDailyPlayCount), MyHero.VipLevel?.AncientRelicEnterCount ?? 0);
    public override int Stamina => Data.AncientRelic!.RequiredStamina;
}
