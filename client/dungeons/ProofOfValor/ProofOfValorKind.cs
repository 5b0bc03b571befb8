/*
 * Adapts this dungeon's game data to the members of CsDungeonKind, reading Data and MyHero anew on
 * each call.
 */
namespace Mrvn;

/// <summary>The proof of valour, against one strong creature.</summary>
sealed class ProofOfValorKind()
    : CsDungeonKind(EnDungeon.ProofOfValor, EnSubMenu.IndividualDungeon, (int)EnIndividualDungeonType.ProofOfValor)
{
    public override IDungeon? Row => Data.ProofOfValor;
    public override string Info => Text("A89_TXT_00001");
    /// <summary>
    /// The VIP level sets the daily limit; no level counts as 0. With a limit of 3 and 4 plays, Max
    /// holds Left at 0 and the result is (0, 3).
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (
            Math.Max(0, (MyHero.VipLevel?.ProofOfValorEnterCount ?? 0) - Data.ProofOfValor!.DailyPlayCount),
            MyHero.VipLevel?.ProofOfValorEnterCount ?? 0
        );
    public override int Stamina => Data.ProofOfValor!.RequiredStamina;
    public override string Page => "ProofOfValorInfo";
    /// <summary>
    /// One flag covers the whole dungeon, so nStage makes no difference.
    /// </summary>
    public override bool CanSweep(int nStage) => Data.ProofOfValor!.ProofOfValorCleared;

    public override (string?, string?) Area => (Text("A89_TXT_03001"), Title);
    public override bool HasBuffBoxes => true;
}

// Interfaces of its game data.
partial class CsProofOfValor : IDungeonRun, IRequirement, IDungeonTarget, IDungeonPlace;
