/*
 * Fills the table of presents and the weekly prizes of two rankings, one by popularity points and
 * one by contribution points. Both rankings are made from the same list of places, so a change
 * there affects both. Each has a table of groups, which hold the range of ranks, and a table of
 * rewards, and groupNo joins the two.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>The presents that heroes can give each other, and the weekly rewards for the best of each nation.</summary>
    [Feature]
    void Presents()
    {
        // A gem is worth a point to both sides. Expensive presents give a little more. They are announced to everybody,
        // and everybody nearby sees them.
        (int Vip, int Dia, int Points)[] tokens = [(0, 10, 10), (0, 40, 42), (1, 100, 110), (3, 300, 345)];
        // The position gives the id, the texts and the picture, so a new present belongs at the
        // end of the list. The points per gem rise from 1 for the first to 1.05, 1.1 and 1.15 for
        // the last. A VIP level above 0 is also what switches on the message and the effect:
        // presents 3 and 4 have both, while 1 and 2 have neither and leave the names empty.
        _data.presents += [.. tokens.Select((token, i) => new WPDPresent
        {
            presentId = i + 1,
            nameKey = $"TOKEN_NAME_{i + 1}",
            descriptionKey = $"TOKEN_DESC_{i + 1}",
            imageName = $"ico_present_item_{i + 1}",
            requiredVipLevel = token.Vip,
            displayCount = 1,
            requiredDia = token.Dia,
            popularityPoint = token.Points,
            contributionPoint = token.Points,
            isMessageSend = token.Vip > 0,
            messageTextKey = token.Vip > 0 ? $"TOKEN_NEWS_{i + 1}" : "",
            isEffectDisplay = token.Vip > 0,
            effectTemplateName = token.Vip > 0 ? $"Present_{i + 1}" : "",
        })];

        (int First, int Last, int Item, int Count)[] places =
        [
            (1, 1, Ids.Item.DiaPouch, 10),
            (2, 3, Ids.Item.DiaPouch, 5),
            (4, 10, Ids.Item.SupplyBox, 3),
        ];
        // The high ranking is the better place and therefore the smaller number: group 2 runs from
        // 2 to 3. The ranges follow each other without gaps or overlaps up to place 10, and no
        // group covers place 11 or below.
        _data.weeklyPresentPopularityPointRankingRewardGroups +=
        [
            .. places.Select(
                (place, i) =>
                    new WPDWeeklyPresentPopularityPointRankingRewardGroup
                    {
                        groupNo = i + 1,
                        highRanking = place.First,
                        lowRanking = place.Last,
                    }
            ),
        ];
        // One reward for each group. The groupNo is counted from the same list as above and has to
        // match it.
        _data.weeklyPresentPopularityPointRankingRewards +=
        [
            .. places.Select(
                (place, i) =>
                    new WPDWeeklyPresentPopularityPointRankingReward
                    {
                        groupNo = i + 1,
                        rewardNo = 1,
                        itemRewardId = Reward(place.Item, place.Count),
                    }
            ),
        ];
        // The same ranges once more, for those who give instead of those who receive.
        _data.weeklyPresentContributionPointRankingRewardGroups +=
        [
            .. places.Select(
                (place, i) =>
                    new WPDWeeklyPresentContributionPointRankingRewardGroup
                    {
                        groupNo = i + 1,
                        highRanking = place.First,
                        lowRanking = place.Last,
                    }
            ),
        ];
        // Reward is called anew for these rows, with the same items and counts as for popularity.
        _data.weeklyPresentContributionPointRankingRewards +=
        [
            .. places.Select(
                (place, i) =>
                    new WPDWeeklyPresentContributionPointRankingReward
                    {
                        groupNo = i + 1,
                        rewardNo = 1,
                        itemRewardId = Reward(place.Item, place.Count),
                    }
            ),
        ];
    }
}
