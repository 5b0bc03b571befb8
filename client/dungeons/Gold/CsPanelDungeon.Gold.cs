/*
 * Adds up the gold of a vault run for its result window. Entering resets the sum, each completed
 * step adds to it, and a fail shows no rewards.
 */
namespace Mrvn;

public partial class CsPanelDungeon
{
    /// <summary>What the rooms have given so far.</summary>
    long m_lVaultGold;

    void OnEventGoldDungeonEnter() => m_lVaultGold = 0;
    void OnEventGoldDungeonStepCompleted(long lRewardGold) => m_lVaultGold += lRewardGold;

    /// <summary>
    /// Steps of 100 and 150 followed by a final reward of 500 show 750.
    /// </summary>
    void OnEventGoldDungeonClear(long lRewardGold) =>
        Ended(new(true) { Rewards = [CsDungeonReward.Gold(m_lVaultGold + lRewardGold)] });
    void OnEventGoldDungeonFail() => Ended(new(false));
}
