/*
 * Fills the result panel after a cleared training run with the experience gained and the VIP
 * reward.
 */
namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventExpDungeonClear(bool bLevelUp, long lExp) =>
        Ended(new(true) { Rewards = [CsDungeonReward.Exp(lExp), CsDungeonReward.Vip] });
}
