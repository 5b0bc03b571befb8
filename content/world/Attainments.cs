using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    const int ByLevel = 1, ByQuest = 2;

    /// <summary>
    /// The goals that the hero is shown next. A quest is reached as soon as it is the hero's next one, so a goal names the quest after the
    /// one to finish.
    /// </summary>
    [Feature]
    void Attainments()
    {
        (int Type, int Value, int Item, int Count)[] goals =
        [
            (ByQuest, 5, Ids.Item.SkillPage, 3),
            (ByLevel, 4, Ids.Item.WhetstoneShard, 5),
            (ByQuest, 8, Ids.Item.PolishingCloth, 5),
            (ByQuest, 11, Ids.Item.SkillPage, 5),
            (ByLevel, 8, Ids.Item.SupplyBox, 1),
            (ByQuest, 15, Ids.Item.RubySoulstone, 1),
            (ByQuest, 18, Ids.Item.DiaPouch, 3),
            (ByLevel, 15, Ids.Item.Whetstone, 5),
            (ByLevel, 20, Ids.Item.ExpPotion, 3), (ByLevel, 30, Ids.Item.DiaPouch, 20),
        ];
        _data.attainmentEntries += [.. goals.Select((goal, i) => new WPDAttainmentEntry
        {
            entryNo = i + 1, nameKey = $"GOAL_NAME_{i + 1}", descriptionKey = $"GOAL_DESC_{i + 1}", type = goal.Type,
            requiredHeroLevel = goal.Type == ByLevel ? goal.Value : 0, requiredMainQuestNo = goal.Type == ByQuest ? goal.Value : 0,
        })];
        _data.attainmentEntryRewards +=
        [
            .. goals.Select(
                (goal, i) =>
                    new WPDAttainmentEntryReward
                    {
                        entryNo = i + 1,
                        rewardNo = 1,
                        type = 2,
                        itemRewardId = Reward(goal.Item, goal.Count),
                    }
            ),
        ];
    }
}
