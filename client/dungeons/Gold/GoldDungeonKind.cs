/*
 * Describes the gold vault to the dungeon menus, with one stage per difficulty. Plays, lock,
 * stages and rewards come from the game data, while the target and the area title follow the run
 * held by the manager.
 */
namespace Mrvn;

/// <summary>The gold vault.</summary>
sealed class GoldDungeonKind() : CsDungeonKind(EnDungeon.GoldDungeon, EnSubMenu.IndividualDungeon, (int)EnIndividualDungeonType.Gold)
{
    public override IDungeon? Row => Data.GoldDungeon;
    public override string Info => Text("A39_BTN_00002");
    /// <summary>
    /// With a VIP limit of 3 and 1 play used this gives (2, 3). The left count never drops below 0,
    /// even if the limit is lower than the plays used.
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (
            Math.Max(0, (MyHero.VipLevel?.GoldDungeonEnterCount ?? 0) - Data.GoldDungeon!.GoldDungeonDailyPlayCount),
            MyHero.VipLevel?.GoldDungeonEnterCount ?? 0
        );
    public override int Stamina => Data.GoldDungeon!.RequiredStamina;
    public override string Description => Data.GoldDungeon!.Description;
    public override IDungeonTarget? Target => Manager.GoldDungeonStepWave;
    /// <summary>
    /// The vault as a whole is locked by the first difficulty in the list, so that one has to be
    /// the easiest. An empty list asks for level 0.
    /// </summary>
    public override string? Lock =>
        NeedsLevel(Data.GoldDungeon!.GoldDungeonDifficultyList.FirstOrDefault()?.RequiredHeroLevel ?? 0, "A17_BTN_00010");

    public override IReadOnlyList<CsDungeonStage> Stages =>
    [
        .. Data.GoldDungeon!.GoldDungeonDifficultyList.Select(difficulty => new CsDungeonStage(
            difficulty.Difficulty,
            Text("INPUT_DUN_LEVEL", Title, difficulty.RequiredHeroLevel),
            NeedsLevel(difficulty.RequiredHeroLevel), CanSweep(difficulty.Difficulty))),
    ];

    /// <summary>
    /// A difficulty can be swept once it is in the cleared list, which the manager extends on each
    /// first clear.
    /// </summary>
    public override bool CanSweep(int nStage) => Data.GoldDungeon!.GoldDungeonClearedDifficultyList.Contains(nStage);

    /// <summary>
    /// Sums the final reward and those of all steps, as a full clear would give: 500 plus steps of
    /// 100 and 150 make 750. A missing reward counts as 0, and an unknown difficulty gives an empty
    /// list.
    /// </summary>
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.GoldDungeon!.GetGoldDungeonDifficulty(nStage) is { } difficulty
            ? [
                CsDungeonReward.Gold(
                    (difficulty.GoldReward?.Value ?? 0) + difficulty.GoldDungeonStepList.Sum(step => step.GoldReward?.Value ?? 0)
                ),
            ]
            : [];

    public override (string?, string?) Area => (Text("A39_TXT_00004"), WithLevel(Title, Manager.GoldDungeonDifficulty?.RequiredHeroLevel));
}

// Interfaces of its game data.
partial class CsGoldDungeon : IDungeonWithRevival, IDungeonPlace;
partial class CsGoldDungeonStepWave : IDungeonTarget, IDungeonGuide;
