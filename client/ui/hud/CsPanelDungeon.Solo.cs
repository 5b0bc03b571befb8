namespace Mrvn;

// The dungeons for one.
public partial class CsPanelDungeon
{
    void OnEventMainQuestDungeonClear() => Ended(new(true) { IsAtOnce = true });
    void OnEventMainQuestDungeonFail() => Ended(new(false));

    void OnEventExpDungeonClear(bool bLevelUp, long lExp) => Ended(new(true) { Rewards = [CsDungeonReward.Exp(lExp), CsDungeonReward.Vip] });

    void OnEventGoldDungeonClear(long lRewardGold) => Ended(new(true) { Rewards = [CsDungeonReward.Gold(lRewardGold)] });
    void OnEventGoldDungeonFail() => Ended(new(false));
}
