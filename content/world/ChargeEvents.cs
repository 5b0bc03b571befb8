/*
 * Fills the tables of the gem events: rewards for a first purchase and for a recharge of 1000,
 * then missions for buying and for spending, by calendar year and by day. A mission row and its
 * reward row come from separate arrays and meet only through missionNo, which is the array index
 * plus one. At the end the hero level for the yearly events goes into gameConfig. Growth sets the
 * same two fields to Never, so ChargeEvents has to run after Config, or those events stay closed.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>Rewards for buying and spending gems, per year and per day.</summary>
    void ChargeEvents()
    {
        _data.firstChargeEvent = new() { nameKey = "A125_BTN_00001", descriptionKey = "A125_TXT_00002" };
        (int Item, int Count)[] first = [(Ids.Item.SupplyBox, 3), (Ids.Item.Whetstone, 10), (Ids.Item.GoldPouch, 5)];
        // Reward gives the id under which the row refers to an item and its count. rewardNo
        // follows the order of the array, so the supply boxes are 1, the whetstones 2 and the
        // pouches 3; an insertion in the middle renumbers the rest.
        _data.firstChargeEventRewards +=
        [
            .. first.Select(
                (reward, i) => new WPDFirstChargeEventReward { rewardNo = i + 1, itemRewardId = Reward(reward.Item, reward.Count) }
            ),
        ];
        _data.rechargeEvent = new() { nameKey = "A125_BTN_00003", descriptionKey = "A125_TXT_00003", requiredUnOwnDia = 1000 };
        (int Item, int Count)[] second = [(Ids.Item.HeronWing, 1), (Ids.Item.SupplyBox, 5), (Ids.Item.ExpPotion, 5)];
        _data.rechargeEventRewards +=
        [
            .. second.Select(
                (reward, i) => new WPDRechargeEventReward { rewardNo = i + 1, itemRewardId = Reward(reward.Item, reward.Count) }
            ),
        ];

        const int firstYear = 2020, years = 30, level = 5;
        // Thresholds and rewards are paired by index: 300 gems bought in a year bring byYear[0],
        // three supply boxes, and 3000 bring byYear[2], five mount hearts. Keep the arrays equally
        // long. An extra reward would name a missionNo without a mission, an extra threshold a
        // mission without a reward.
        int[] bought = [300, 1000, 3000], boughtToday = [30, 100, 300], spent = [100, 500, 2000], spentToday = [10, 30, 100];
        (int Item, int Count)[] byYear = [(Ids.Item.SupplyBox, 3), (Ids.Item.AmberSoulstone, 2), (Ids.Item.MountHeart, 5)],
            byDay = [(Ids.Item.GoldPouch, 2), (Ids.Item.SupplyBox, 1), (Ids.Item.ExpPotion, 1)];
        // Done once before the loop, so that all the years, and buying as well as spending, share
        // the same three ids.
        long[] yearly = [.. byYear.Select(reward => Reward(reward.Item, reward.Count))],
            daily = [.. byDay.Select(reward => Reward(reward.Item, reward.Count))];
        // The second argument of Range is a count, so this runs from 2020 to 2049. Later years get
        // no event unless the count is raised.
        foreach (var year in Enumerable.Range(firstYear, years))
        {
            // The last whole second of December 31, so that one year's event is over before the
            // next begins at midnight.
            var (from, to) = (new DateTime(year, 1, 1), new DateTime(year, 12, 31, 23, 59, 59));
            _data.chargeEvents +=
            [
                new()
                {
                    // The year doubles as the id, and the mission and reward rows below find their
                    // event by it.
                    eventId = year,
                    nameKey = "A125_BTN_00004",
                    descriptionKey = "A125_TXT_00017",
                    startTime = from,
                    endTime = to,
                },
            ];
            _data.chargeEventMissions +=
            [
                .. bought.Select(
                    (gems, i) =>
                        new WPDChargeEventMission
                        {
                            eventId = year,
                            missionNo = i + 1,
                            requiredUnOwnDia = gems,
                        }
                ),
            ];
            _data.chargeEventMissionRewards +=
            [
                .. yearly.Select(
                    (reward, i) =>
                        new WPDChargeEventMissionReward
                        {
                            eventId = year,
                            missionNo = i + 1,
                            rewardNo = 1,
                            itemRewardId = reward,
                        }
                ),
            ];
            // The same years serve as ids again. They don't clash with those above, since spending
            // has tables of its own.
            _data.consumeEvents +=
            [
                new()
                {
                    eventId = year,
                    nameKey = "A125_BTN_00008",
                    descriptionKey = "A125_TXT_00018",
                    startTime = from,
                    endTime = to,
                },
            ];
            _data.consumeEventMissions +=
            [
                .. spent.Select(
                    (gems, i) =>
                        new WPDConsumeEventMission
                        {
                            eventId = year,
                            missionNo = i + 1,
                            requiredDia = gems,
                        }
                ),
            ];
            _data.consumeEventMissionRewards +=
            [
                .. yearly.Select(
                    (reward, i) =>
                        new WPDConsumeEventMissionReward
                        {
                            eventId = year,
                            missionNo = i + 1,
                            rewardNo = 1,
                            itemRewardId = reward,
                        }
                ),
            ];
        }
        // A single row without id or dates. It carries its level itself, while the yearly events
        // take theirs from gameConfig.
        _data.dailyChargeEvent = new() { nameKey = "A125_BTN_00007", descriptionKey = "A125_TXT_00004", requiredHeroLevel = level };
        _data.dailyChargeEventMissions +=
        [
            .. boughtToday.Select((gems, i) => new WPDDailyChargeEventMission { missionNo = i + 1, requiredUnOwnDia = gems }),
        ];
        _data.dailyChargeEventMissionRewards +=
        [
            .. daily.Select(
                (reward, i) =>
                    new WPDDailyChargeEventMissionReward
                    {
                        missionNo = i + 1,
                        rewardNo = 1,
                        itemRewardId = reward,
                    }
            ),
        ];
        _data.dailyConsumeEvent = new() { nameKey = "A125_BTN_00010", descriptionKey = "A125_TXT_00006", requiredHeroLevel = level };
        _data.dailyConsumeEventMissions +=
        [
            .. spentToday.Select((gems, i) => new WPDDailyConsumeEventMission { missionNo = i + 1, requiredDia = gems }),
        ];
        _data.dailyConsumeEventMissionRewards +=
        [
            .. daily.Select(
                (reward, i) =>
                    new WPDDailyConsumeEventMissionReward
                    {
                        missionNo = i + 1,
                        rewardNo = 1,
                        itemRewardId = reward,
                    }
            ),
        ];
        (_data.gameConfig.chargeEventRequiredHeroLevel, _data.gameConfig.consumeEventRequiredHeroLevel) = (level, level);
    }
}
