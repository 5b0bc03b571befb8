/*
 * Fills the tables of the seven-day event: its days, two missions for each day with their rewards,
 * one offer a day, and the final prize for collected badges. Numbers and days come from the
 * position in the two lists at the top, so moving an entry moves its day. The missions have to be
 * added before their rewards, which are made from the finished mission rows.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>Every mission of the first seven days gives a badge. Twelve of the fourteen badges buy the snow stag's whistle.</summary>
    [Feature]
    void Open7DayEvent()
    {
        // The numbers for the type column of the missions. They name the kind of goal, while the
        // target beside them in the list says how much of it is needed.
        const int level = 1, accessory = 3, training = 4, bounty = 5, soulstones = 6, power = 7, enchant = 10, fishing = 11, rank = 12;
        (int Type, int Target)[] missions =
            [
                (level, 3),
                (power, 1500),
                (level, 6),
                (fishing, 2),
                (accessory, 4),
                (enchant, 3),
                (level, 10),
                (training, 2),
                (soulstones, 2),
                (rank, 1),
                (accessory, 8),
                (bounty, 5),
                (level, 15),
                (rank, 2),
            ];
        (int Item, int Count, int Dia)[] offers =
            [
                (Ids.Item.ExpScroll, 1, 2),
                (Ids.Item.WhetstoneShard, 20, 4),
                (Ids.Item.SkillPage, 10, 5),
                (Ids.Item.SupplyBox, 5, 8),
                (Ids.Item.ExpPotion, 5, 8),
                (Ids.Item.AmberSoulstone, 2, 10),
                (Ids.Item.MightTonic, 3, 12),
            ];
        _data.open7DayEventDaies += [.. Enumerable.Range(1, 7).Select(day => new WPDOpen7DayEventDay { day = day })];
        // Two neighbours share a day: positions 0 and 1 fall on day 1, and 12 and 13 on day 7. A
        // fifteenth mission would land on day 8, for which no day row exists.
        _data.open7DayEventMissions +=
        [
            .. missions.Select(
                (mission, i) =>
                    new WPDOpen7DayEventMission
                    {
                        missionId = i + 1,
                        day = i / 2 + 1,
                        type = mission.Type,
                        targetValue = mission.Target,
                    }
            ),
        ];
        _data.open7DayEventMissionRewards += [.. _data.open7DayEventMissions.SelectMany(mission => new WPDOpen7DayEventMissionReward[]
        {
            new()
            {
                // A badge for each mission, while the pouches below grow with the day: one on day
                // 1, seven on day 7, 56 in all.
                missionId = mission.missionId,
                rewardNo = 1,
                itemRewardId = Reward(Ids.Item.Badge, 1),
            },
            new()
            {
                missionId = mission.missionId,
                rewardNo = 2,
                itemRewardId = Reward(Ids.Item.GoldPouch, mission.day),
            },
        })];
        _data.open7DayEventProducts +=
        [
            .. offers.Select(
                (offer, i) =>
                    new WPDOpen7DayEventProduct
                    {
                        productId = i + 1,
                        day = i + 1,
                        itemId = offer.Item,
                        itemOwned = true,
                        itemCount = offer.Count,
                        requiredDia = offer.Dia,
                    }
            ),
        ];
        // Each mission gives one badge, so the count asked for here can't exceed the number of
        // missions.
        var config = _data.gameConfig;
        (config.open7DayEventCostumeRewardRequiredItemId, config.open7DayEventCostumeRewardRequiredItemCount) = (Ids.Item.Badge, 12);
        config.open7DayEventCostumeItemRewardId = Reward(Ids.Item.StagWhistle, 1);
    }
}
