/*
 * Describes the soul coveter to the code shared by all dungeons, by overriding the members of
 * CsDungeonKind. Texts, stages and rewards come from the game data, the allowance of plays from
 * the hero's VIP level, and the target from the manager's current wave. Except for Row, the
 * members that read the data expect it to be loaded.
 */
namespace Mrvn;

/// <summary>The soul coveter.</summary>
sealed class SoulCoveterKind() : CsDungeonKind(EnDungeon.SoulCoveter, EnSubMenu.PartyDungeon, (int)EnPartyDungeonType.SoulCoveter)
{
    public override IDungeon? Row => Data.SoulCoveter;
    public override string Info => Text("A74_BTN_00001");
    /// <summary>
    /// Plays left this week and the week's allowance: 5 allowed and 2 played give (3, 5). Without a
    /// VIP level the allowance is 0 and the result (0, 0); the lower limit also holds if more was
    /// played than is now allowed.
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (
            Math.Max(0, (MyHero.VipLevel?.SoulCoveterWeeklyEnterCount ?? 0) - Data.SoulCoveter!.SoulCoveterWeeklyPlayCount),
            MyHero.VipLevel?.SoulCoveterWeeklyEnterCount ?? 0
        );
    public override (string Caption, string Heroes)? Company => (Text("A40_TXT_00006"), Text("A74_TXT_00001"));
    public override int Stamina => Data.SoulCoveter!.RequiredStamina;
    public override string Description => Data.SoulCoveter!.Description;
    /// <summary>
    /// Null before the first wave.
    /// </summary>
    public override IDungeonTarget? Target => Manager.SoulCoveterDifficultyWave;
    /// <summary>
    /// Each stage carries the number of its difficulty, not its place in the list.
    /// </summary>
    public override IReadOnlyList<CsDungeonStage> Stages =>
        [.. Data.SoulCoveter!.SoulCoveterDifficultyList.Select(difficulty => new CsDungeonStage(difficulty.Difficulty, difficulty.Name))];
    public override int DefaultStage => 1;
    /// <summary>
    /// The stage is ignored: all difficulties show the same rewards.
    /// </summary>
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.SoulCoveter!.SoulCoveterAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item));
    public override EnReviveLocationType ReviveLocation => EnReviveLocationType.SoulConveter;

    public override (string?, string?) Area => (Text("A74_TXT_00002"), Title);
    public override bool ListsCompanions => true;
}

// Interfaces of its game data.
partial class CsSoulCoveter : IDungeonWithRevival, IRequirement, IDungeonForSeveral, IDungeonPlace;
partial class CsSoulCoveterDifficultyWave : IDungeonTarget, IDungeonGuide;
