/*
 * Describes the ancient relic to code that works with any CsDungeonKind. Fixed facts such as
 * stamina, description and rewards come from the game data row, progress from the manager, and
 * captions from text keys. The partial declarations at the end give the game data classes their
 * interfaces, which is what lets Target return the manager's current step directly.
 */
namespace Mrvn;

/// <summary>The ancient relic.</summary>
sealed class AncientRelicKind() : CsDungeonKind(EnDungeon.AncientRelic, EnSubMenu.PartyDungeon, (int)EnPartyDungeonType.AncientRelic)
{
    public override IDungeon? Row => Data.AncientRelic;
    public override string Info => Text("A40_BTN_00003");
    /// <summary>
    /// The VIP level sets the daily allowance, which counts as 0 while there is no VIP level.
    /// Today's plays are subtracted and the result is held at 0: 3 allowed and 1 played gives (2,
    /// 3), while 1 allowed and 2 played gives (0, 1).
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (
            Math.Max(0, (MyHero.VipLevel?.AncientRelicEnterCount ?? 0) - Data.AncientRelic!.AncientRelicDailyPlayCount),
            MyHero.VipLevel?.AncientRelicEnterCount ?? 0
        );
    public override (string Caption, string Heroes)? Company => (Text("A40_TXT_00006"), Text("A40_TXT_00007"));
    public override int Stamina => Data.AncientRelic!.RequiredStamina;
    public override string Description => Data.AncientRelic!.Description;
    public override IDungeonTarget? Target => Manager.AncientRelicStep;
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.AncientRelic!.AncientRelicAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item));

    public override (string?, string?) Area => (Text("A40_TXT_00009"), Title);
    public override bool ListsCompanions => true;

    /// <summary>Only the first room's text contains numbers.</summary>
    public override (string Title, string Text) WordsOn(CsPanelDungeonQuest board, IDungeonTarget target) =>
        (
            target.TargetTitle,
            string.Format(
                GroupedNumbers.Instance,
                target.TargetContent,
                Manager.AncientRelicCurrentPoint,
                Manager.AncientRelicStep?.TargetPoint
            )
        );
}

// Interfaces of its game data.
partial class CsAncientRelic : IDungeonWithRevival, IRequirement, IDungeonForSeveral, IDungeonPlace;
partial class CsAncientRelicStep : IDungeonTarget, IDungeonGuide;
