/*
 * Describes the training grounds to the shared dungeon code: cost, plays, difficulties, rewards
 * and wording. Fixed values come from the game data, while the current wave comes from the
 * manager, so the target and the area name change during a run.
 */
namespace Mrvn;

/// <summary>The training grounds.</summary>
sealed class ExpDungeonKind() : CsDungeonKind(EnDungeon.ExpDungeon, EnSubMenu.IndividualDungeon, (int)EnIndividualDungeonType.Exp)
{
    public override IDungeon? Row => Data.ExpDungeon;
    public override string Info => Text("A32_BTN_00004");
    /// <summary>
    /// The VIP level sets the daily limit, which is 0 without one. With a limit of 5, 2 plays give
    /// (3, 5) and 6 plays give (0, 5), because Max stops the count from going below zero.
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (
            Math.Max(0, (MyHero.VipLevel?.ExpDungeonEnterCount ?? 0) - Data.ExpDungeon!.ExpDungeonDailyPlayCount),
            MyHero.VipLevel?.ExpDungeonEnterCount ?? 0
        );
    public override int Stamina => Data.ExpDungeon!.RequiredStamina;
    public override string Description => Data.ExpDungeon!.Description;
    public override IDungeonTarget? Target => Manager.ExpDungeonDifficultyWave;
    /// <summary>
    /// The first difficulty in the list speaks for the whole dungeon; an empty list gives null.
    /// </summary>
    protected override IRequirement? Requirement => Data.ExpDungeon?.ExpDungeonDifficultyList.FirstOrDefault();

    /// <summary>
    /// A stage carries the number of its difficulty, which is what CanSweep and Rewards expect back
    /// as nStage.
    /// </summary>
    public override IReadOnlyList<CsDungeonStage> Stages =>
    [
        .. Data.ExpDungeon!.ExpDungeonDifficultyList.Select(difficulty => new CsDungeonStage(
            difficulty.Difficulty,
            Text("INPUT_DUN_LEVEL", Title, difficulty.RequiredHeroLevel),
            NeedsLevel(difficulty.RequiredHeroLevel), CanSweep(difficulty.Difficulty))),
    ];

    /// <summary>
    /// Holds only for difficulties that were cleared before; the manager adds to this list on each
    /// first clear.
    /// </summary>
    public override bool CanSweep(int nStage) => Data.ExpDungeon!.ExpDungeonClearedDifficultyList.Contains(nStage);

    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.ExpDungeon!.GetExpDungeonDifficulty(nStage) is { } difficulty
            ? [CsDungeonReward.Exp(difficulty.ExpReward?.Value ?? 0), CsDungeonReward.Vip]
            : [];

    /// <summary>
    /// The level is that of the current wave's difficulty. Without a wave, difficulty 0 is looked
    /// up, and if nothing is found the title gets no level.
    /// </summary>
    public override (string?, string?) Area =>
        (
            Text("A32_TXT_00007"),
            WithLevel(Title, Data.ExpDungeon!.GetExpDungeonDifficulty(Manager.ExpDungeonDifficultyWave?.Difficulty ?? 0)?.RequiredHeroLevel)
        );

    /// <summary>
    /// The board does the formatting, as it holds the experience gained and the end time of the
    /// wave.
    /// </summary>
    public override (string Title, string Text) WordsOn(CsPanelDungeonQuest board, IDungeonTarget target) =>
        (target.TargetTitle, board.TextOfExpDungeon(target));
}

// Interfaces of its game data.
partial class CsExpDungeon : IDungeonWithRevival, IDungeonPlace;
partial class CsExpDungeonDifficulty : IRequirement;
partial class CsExpDungeonDifficultyWave : IDungeonTarget;
