/*
 * Fills the tables for the missions of the day and for the series, whose steps have rising
 * targets. Both start from a short list of deeds, and DeedTable supplies the mission's number for
 * each deed, so a deed used here needs an entry there. Rewards are stored in tables of their own
 * and refer to their mission by that number.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary><see cref="DeedTable"/> says what counts for a mission.</summary>
    [Feature]
    void Missions()
    {
        (Deed Deed, int Target, int Item, int Count)[] today =
        [
            (Deed.Kill, 30, Ids.Item.HonourMedal, 1),
            (Deed.Gather, 5, Ids.Item.SupplyBox, 1),
            (Deed.Enchant, 3, Ids.Item.WhetstoneShard, 5),
            (Deed.Refine, 2, Ids.Item.RefiningSalt, 2), (Deed.Compose, 2, Ids.Item.GoldPouch, 1), (Deed.Donate, 1, Ids.Item.MeritRibbon, 1),
        ];
        // The key comes from the deed's name, as in TODAY_KILL, so renaming a Deed also changes
        // the text that is looked up.
        _data.todayMissions +=
        [
            .. today.Select(mission => new WPDTodayMission
            {
                missionId = DeedTable.Of(mission.Deed).TodayMission,
                nameKey = $"TODAY_{mission.Deed}".ToUpperInvariant(),
                targetCount = mission.Target,
            }),
        ];
        _data.todayMissionRewards +=
        [
            .. today.Select(mission => new WPDTodayMissionReward
            {
                missionId = DeedTable.Of(mission.Deed).TodayMission,
                rewardNo = 1,
                itemRewardId = Reward(mission.Item, mission.Count),
            }),
        ];

        (Deed Deed, int[] Targets)[] series = [(Deed.Kill, [20, 100, 400, 1500]), (Deed.Gather, [5, 25, 100]), (Deed.Enchant, [3, 15, 50])];
        // The keys count the places in the list, not the mission numbers: reordering the series
        // would swap their texts.
        _data.seriesMissions +=
        [
            .. series.Select(
                (mission, i) =>
                    new WPDSeriesMission
                    {
                        missionId = DeedTable.Of(mission.Deed).Series,
                        nameKey = $"SERIES_NAME_{i + 1}",
                        descriptionKey = $"SERIES_DESC_{i + 1}",
                        sortNo = i + 1,
                    }
            ),
        ];
        // Steps count from 1 and targets from 0: step 3 of Kill takes Targets[2], which is 400.
        _data.seriesMissionSteps +=
        [
            .. from mission in series
            from step in Enumerable.Range(1, mission.Targets.Length)
            select new WPDSeriesMissionStep
            {
                missionId = DeedTable.Of(mission.Deed).Series,
                step = step,
                targetCount = mission.Targets[step - 1],
            },
        ];
        // Reads back the steps added just above, so it has to come after them.
        _data.seriesMissionStepRewards +=
        [
            .. from step in _data.seriesMissionSteps
            from reward in new[] { Ids.Item.HonourMedal, Ids.Item.DiaPouch }.Select((item, i) => (Item: item, No: i + 1))
            select new WPDSeriesMissionStepReward
        {
            // The step is also the amount: step 3 gives 3 HonourMedal as reward 1 and 3 DiaPouch
            // as reward 2.
            missionId = step.missionId, step = step.step, rewardNo = reward.No, itemRewardId = Reward(reward.Item, step.step),
        }];
    }
}
