/*
 * Describes the temple through the overrides of CsDungeonKind. The conditions and rewards are read
 * from Data.WisdomTemple at each call, and the texts shown during play follow
 * Manager.WisdomTempleType. Row passes on a missing temple as null, while members such as Plays
 * and Stamina need it to be loaded.
 */
namespace Mrvn;

/// <summary>The temple of wisdom.</summary>
sealed class WisdomTempleKind()
    : CsDungeonKind(EnDungeon.WisdomTemple, EnSubMenu.IndividualDungeon, (int)EnIndividualDungeonType.WisdomTemple)
{
    public override IDungeon? Row => Data.WisdomTemple;
    public override string Info => Text("A105_TXT_00001");
    public override string Description => Data.WisdomTemple!.Description;
    /// <summary>
    /// One play a day: a count of 0 gives (1, 1) and a count of 1 gives (0, 1). Max keeps a higher
    /// count from going below zero.
    /// </summary>
    public override (int Left, int Most)? Plays => (Math.Max(0, 1 - Data.WisdomTemple!.DailyWisdomTemplePlayCount), 1);
    public override int Stamina => Data.WisdomTemple!.RequiredStamina;
    /// <summary>
    /// The stage makes no difference, as one flag covers the whole temple.
    /// </summary>
    public override bool CanSweep(int nStage) => Data.WisdomTemple!.WisdomTempleCleared;

    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.WisdomTemple!.AvailableRewardItem is { } item ? [CsDungeonReward.Of(item)] : [];

    public override (string?, string?) Area => (Text("A105_TXT_00005"), Title);
    public override bool IsWithFriends => true;

    /// <summary>
    /// The two stages with a text are those in which CsPlayThemeDungeonWisdomTemple.Use starts an
    /// interaction.
    /// </summary>
    public override string? WorkText => Manager.WisdomTempleType switch
    {
        EnWisdomTempleType.ColorMatching => Text("A105_TXT_00003"),
        EnWisdomTempleType.PuzzleReward => Text("A105_TXT_00004"),
        _ => null,
    };

    public override string AutoText => Manager.WisdomTempleType switch
    {
        EnWisdomTempleType.ColorMatching => Text("A105_TXT_WAITS"),
        EnWisdomTempleType.PuzzleReward => Text("A105_TXT_CHESTS"),
        _ => base.AutoText,
    };

    public override void StopWork() => CsDungeonManager.SendWisdomTempleObjectInteractionCancel();

    /// <summary>
    /// The target is ignored, because the board's own event handlers keep these texts current.
    /// </summary>
    public override (string Title, string Text) WordsOn(CsPanelDungeonQuest board, IDungeonTarget target) => board.WisdomTempleTexts;
}

// Interfaces of its game data.
partial class CsWisdomTemple : IDungeonRun, IRequirement, IDungeonTarget, IDungeonPlace
{
    string IDungeonTarget.TargetTitle => BossMonsterTargetTitle;
    string IDungeonTarget.TargetContent => BossMonsterTargetContent;
}
