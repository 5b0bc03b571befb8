/*
 * Describes the arena to the dungeon menus: its data row, texts, remaining plays and way in.
 */
namespace Mrvn;

/// <summary>The arena.</summary>
sealed class FieldOfHonorKind()
    : CsDungeonKind(EnDungeon.FieldOfHonor, EnSubMenu.IndividualDungeon, (int)EnIndividualDungeonType.FieldOfHonor)
{
    public override IDungeon? Row => Data.FieldOfHonor;
    public override string Info => Text("A31_BTN_00006");
    /// <summary>
    /// The daily limit comes from the VIP level. With a limit of 5 and 3 plays used this gives (2,
    /// 5); with 6 used, Math.Max keeps it at (0, 5). Without a VIP level both numbers are 0.
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (
            Math.Max(0, (MyHero.VipLevel?.FieldOfHonorEnterCount ?? 0) - Data.FieldOfHonor!.FieldOfHonorDailyPlayCount),
            MyHero.VipLevel?.FieldOfHonorEnterCount ?? 0
        );
    public override string Page => "FieldOfHonorInfo";

    /// <param name="nStage">the rank of the challenged hero</param>
    public override void Enter(int nStage) => Manager.SendContinentExitForFieldOfHonorChallenge(nStage);

    public override (string?, string?) Area => (Text("A31_TXT_00013"), Title);
    public override bool IsAgainstHeroes => true;
    public override bool AllowsHelp => false;
}

// Interfaces of its game data.
partial class CsFieldOfHonor : IDungeonRun, IRequirement, IDungeonTarget, IDungeonPlace;
