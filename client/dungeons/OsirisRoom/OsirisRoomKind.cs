/*
 * Describes the room to the common dungeon screens: plays left, stamina, stages, rewards and lock.
 * Row may be null, but most other members read Data.OsirisRoom without a check, so the game data
 * must be loaded first.
 */
namespace Mrvn;

/// <summary>Zivezo's room.</summary>
sealed class OsirisRoomKind() : CsDungeonKind(EnDungeon.OsirisRoom, EnSubMenu.IndividualDungeon, (int)EnIndividualDungeonType.OsirisRoom)
{
    public override IDungeon? Row => Data.OsirisRoom;
    public override string Info => Text("A39_BTN_00002");
    /// <summary>
    /// Both numbers depend on the VIP level. With 3 entries allowed and 1 used this is (2, 3); if
    /// more were used than the level allows, the rest stays at 0.
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (
            Math.Max(0, (MyHero.VipLevel?.OsirisRoomEnterCount ?? 0) - Data.OsirisRoom!.DailyPlayCount),
            MyHero.VipLevel?.OsirisRoomEnterCount ?? 0
        );
    public override int Stamina => Data.OsirisRoom!.RequiredStamina;
    public override string Description => Data.OsirisRoom!.Description;
    /// <summary>
    /// The room opens with the level of its first listed difficulty, so the list is expected to
    /// begin with the easiest. An empty list asks for level 0.
    /// </summary>
    public override string? Lock =>
        NeedsLevel(Data.OsirisRoom!.OsirisRoomDifficultyList.FirstOrDefault()?.RequiredHeroLevel ?? 0, "A17_BTN_00010");

    /// <summary>A panel of its own shows the progress.</summary>
    public override bool HasEntry => false;

    /// <summary>
    /// One stage per difficulty in the order of the data, each with its own level lock, so later
    /// ones can be closed while the room is open.
    /// </summary>
    public override IReadOnlyList<CsDungeonStage> Stages =>
    [
        .. Data.OsirisRoom!.OsirisRoomDifficultyList.Select(difficulty => new CsDungeonStage(
            difficulty.Difficulty,
            Text("INPUT_DUN_LEVEL", Title, difficulty.RequiredHeroLevel),
            NeedsLevel(difficulty.RequiredHeroLevel))),
    ];

    /// <summary>
    /// The rewards are the same for all stages, so nStage is not used.
    /// </summary>
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.OsirisRoom!.OsirisRoomAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item));

    public override (string?, string?) Area => (Text("A39_TXT_00004"), Title);
    public override EnDungeonView View => EnDungeonView.Along;
    public override float StartYaw => Data.OsirisRoom!.StartYRotation;
    public override bool HasMoneyBuffs => true;
}

// Interfaces of its game data.
partial class CsOsirisRoom : IDungeonRun, IDungeonPlace;
