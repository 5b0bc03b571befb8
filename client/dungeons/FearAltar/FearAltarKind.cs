/*
 * Describes the altar of fear to the shared dungeon code. Cost, limit and reward come from the
 * game data, but the target and the place come from the stage that the server has chosen.
 */
namespace Mrvn;

/// <summary>The altar of fear.</summary>
sealed class FearAltarKind() : CsDungeonKind(EnDungeon.FearAltar, EnSubMenu.PartyDungeon, (int)EnPartyDungeonType.FearAltar)
{
    public override IDungeon? Row => Data.FearAltar;
    public override string Info => Text("A116_TXT_00001");
    /// <summary>
    /// The VIP level sets the daily limit, 0 without one. With a limit of 3, 1 play gives (2, 3)
    /// and 4 plays give (0, 3).
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (
            Math.Max(0, (MyHero.VipLevel?.FearAltarEnterCount ?? 0) - Data.FearAltar!.DailyFearAltarPlayCount),
            MyHero.VipLevel?.FearAltarEnterCount ?? 0
        );
    public override int Stamina => Data.FearAltar!.RequiredStamina;
    public override IDungeonTarget? Target => Manager.FearAltarStage;
    public override string Description => Data.FearAltar!.Description;
    /// <summary>
    /// The reward doesn't depend on the stage, so nStage isn't consulted; without a reward in the
    /// data the list is empty.
    /// </summary>
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.FearAltar!.GetFearAltarReward() is { } reward ? [CsDungeonReward.Exp(reward.ExpReward?.Value ?? 0)] : [];
    /// <summary>
    /// An extra button with its label and action: the way to the relic collection from outside a
    /// run, opened with true where the panel in the dungeon passes false.
    /// </summary>
    public override (string, Action)? Besides =>
        (Text("A116_BTN_00001"), () => CsGameEventUIToUI.Instance.OnEventOpenPopupHalidomCollection(true));

    public override IDungeonPlace? Place => Manager.FearAltarStage;
    /// <summary>
    /// Until a stage is known, the first part is null and only the title remains.
    /// </summary>
    public override (string?, string?) Area => (Place?.Name, Title);
}

// Interfaces of its game data.
partial class CsFearAltar : IDungeonWithRevival, IRequirement, IDungeonForSeveral;
partial class CsFearAltarStage : IDungeonTarget, IDungeonPlace;
