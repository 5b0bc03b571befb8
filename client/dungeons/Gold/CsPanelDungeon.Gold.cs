namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventGoldDungeonClear(long lRewardGold) => Ended(new(true) { Rewards = [CsDungeonReward.Gold(lRewardGold)] });
    void OnEventGoldDungeonFail() => Ended(new(false));
}
