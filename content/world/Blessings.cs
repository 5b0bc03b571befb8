/*
 * Defines the two blessings and three steps of hero level at which a blessing is due. Each step
 * carries a prospect quest, in which the blessed hero is to reach a higher level in time, with
 * rewards for its owner and its target. One pass of the loop writes a step and both kinds of
 * reward, tied together by targetLevelId = i + 1.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>
/// Blessings for heroes who have reached certain levels: a small one for gold, and a strong one for gems, which pays off when it comes
/// true.
/// </summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenBlessings()
    {
        // gold and gems serve both as blessing ids and as money types, so a new value changes
        // both.
        const int gold = 1, gems = 2, hour = 3600, fromLevel = 8;
        _data.gameConfig.blessingQuestRequiredHeroLevel = fromLevel;
        _data.blessings +=
        [
            new()
            {
                blessingId = gold,
                nameKey = "WISH_NAME_1",
                descriptionKey = "WISH_DESC_1",
                moneyType = gold,
                moneyAmount = 500,
                senderItemRewardId = Reward(Ids.Item.Potion, 2),
                receiverGoldRewardId = Gold(500),
            },
            new()
            {
                blessingId = gems,
                nameKey = "WISH_NAME_2",
                descriptionKey = "WISH_DESC_2",
                moneyType = gems,
                moneyAmount = 15,
                senderItemRewardId = Reward(Ids.Item.GoldPouch, 1),
                receiverGoldRewardId = Gold(2000),
            },
        ];
        // Each pair is the level of the step and the level to reach, four levels higher in all
        // three.
        foreach (var (i, (level, goal)) in new[] { (10, 14), (16, 20), (22, 26) }.Index())
        {
            _data.blessingTargetLevels +=
            [
                new()
                {
                    // The time is in seconds and grows by two days a step: 2 * 48 hours is 4 days
                    // for the first, then 6 and 8 days.
                    targetLevelId = i + 1,
                    targetHeroLevel = level,
                    prospectQuestObjectiveLevel = goal,
                    prospectQuestObjectiveLimitTime = (i + 2) * 48 * hour,
                },
            ];
            _data.prospectQuestOwnerRewards +=
            [
                new()
                {
                    // The owner gets 2, 3 and 4 pouches over the three steps.
                    targetLevelId = i + 1,
                    rewardNo = 1,
                    itemRewardId = Reward(Ids.Item.DiaPouch, i + 2),
                },
            ];
            _data.prospectQuestTargetRewards +=
            [
                new()
                {
                    // The target gets 1, 2 and 3 potions, while the gold pouches stay at 2. The
                    // two rewards of a step need different numbers.
                    targetLevelId = i + 1,
                    rewardNo = 1,
                    itemRewardId = Reward(Ids.Item.ExpPotion, i + 1),
                },
                new()
                {
                    targetLevelId = i + 1,
                    rewardNo = 2,
                    itemRewardId = Reward(Ids.Item.GoldPouch, 2),
                },
            ];
        }
    }
}
