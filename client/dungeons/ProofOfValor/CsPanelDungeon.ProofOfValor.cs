/*
 * Shows the result of the proof of valour. The creature's card is noted on entering, because the
 * shared game data already names the next creature when the clear event arrives.
 */
namespace Mrvn;

public partial class CsPanelDungeon
{
    /// <summary>The creature of this run. The server chooses the next one when the run ends.</summary>
    CsCreatureCard? m_cardOfValor;

    void OnEventProofOfValorEnter() => m_cardOfValor = Data.GetCreatureCard(Data.ProofOfValor!.CreatureCardId);

    /// <summary>
    /// Grade and soul powder come from the manager, which has set them before this event. Without a
    /// noted card the list simply ends after the soul powder.
    /// </summary>
    void OnEventProofOfValorClear(bool bLevelUp, long lExp) => Ended(new(true)
    {
        Title = Text("A13_TXT_02003"),
        Grade = Data.ProofOfValor!.ClearGrade,
        Rewards =
        [
            CsDungeonReward.Exp(lExp),
            CsDungeonReward.SoulPowder(Dungeons.ProofOfValorSoulPowder),
            .. m_cardOfValor is { } card ? [CsDungeonReward.Of(card)] : Array.Empty<CsDungeonReward>(),
        ],
    });

    /// <summary>
    /// Lists the experience alone.
    /// </summary>
    void OnEventProofOfValorFail(bool bLevelUp, long lExp) => Ended(new(false) { Rewards = [CsDungeonReward.Exp(lExp)] });
}
