/*
 * Fills the tables of side quests and their item rewards. SubQuests is the entry point: it lists
 * the early favours and the hunts, and calls FavoursOfTheLands for the later ones. Favour and
 * Chase are two short forms of SubQuest, which writes the row, derives text keys from the quest
 * number and sets experience and gold by level. Thank adds the item in a table of its own, joined
 * by the quest number only.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Small favours alongside the main story, and hunts that start at a level.</summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// The first three are the values of the type column. FavourMinutes is the measure for the pay:
    /// experience is worked out for 4 and gold for twice that, 8.
    /// </summary>
    const int SubTouch = 1, SubHunt = 2, SubGather = 3, FavourMinutes = 4;

    [Feature]
    void SubQuests()
    {
        Favour(1, after: 3, SubGather, Ids.Npc.Linnet, Ids.Npc.Linnet, count: 3, monster: Ids.Monster.DewSlime, rate: 7000);
        Thank(1, Ids.Item.SmallPotion, 5);
        Favour(2, after: 5, SubHunt, Ids.Npc.Tamsin, Ids.Npc.Tamsin, count: 6, monster: Ids.Monster.BrookSlime);
        Thank(2, Ids.Item.Bait, 10);
        Favour(3, after: 8, SubGather, Ids.Npc.Hob, Ids.Npc.Hob, count: 4, monster: Ids.Monster.GreyBoar, rate: 6000);
        Thank(3, Ids.Item.MountFeed, 10);
        Favour(4, after: 12, SubTouch, Ids.Npc.Quill, Ids.Npc.Quill, count: 3, thing: Ids.Object.Crate);
        Thank(4, Ids.Item.CampToken, 8);
        Favour(5, after: 14, SubHunt, Ids.Npc.Dara, Ids.Npc.Kesh, count: 6, monster: Ids.Monster.RubyScarab);
        Thank(5, Ids.Item.RubySoulstone, 1);
        // Numbers 36 to 40 belong to early quests because 6 to 35 are taken by the hunts and the
        // later lands.
        Favour(36, after: 14, SubGather, Ids.Npc.Quill, Ids.Npc.Quill, count: 4, monster: Ids.Monster.Scarab, rate: 6000);
        Thank(36, Ids.Item.CampToken, 10);

        // The main story has a single short quest at this level.
        Favour(37, after: 15, SubTouch, Ids.Npc.Teodric, Ids.Npc.Teodric, count: 4, thing: Ids.Object.Waterhole);
        Thank(37, Ids.Item.SkillPage, 4);
        Favour(38, after: 15, SubGather, Ids.Npc.Dara, Ids.Npc.Dara, count: 5, monster: Ids.Monster.Vulture, rate: 7000);
        Thank(38, Ids.Item.WhetstoneShard, 8);
        Word(39, after: 15, Ids.Npc.Kesh, Ids.Npc.Wren);
        Thank(39, Ids.Item.MountFeed, 12);
        Favour(40, after: 15, SubTouch, Ids.Npc.Quill, Ids.Npc.Quill, count: 4, thing: Ids.Object.Herb);
        Thank(40, Ids.Item.SmallPotion, 15);

        FavoursOfTheLands();

        // These have no giver, and nobody to report to.
        Chase(6, level: 4, count: 12, Ids.Monster.Boar);
        Chase(7, level: 9, count: 15, Ids.Monster.Vulture);
        Chase(8, level: 12, count: 15, Ids.Monster.SandHulk);
    }

    /// <summary>
    /// Condition type 1 means that value is a story quest. _storyLevels needs an entry for after
    /// before this runs.
    /// </summary>
    void Favour(int id, int after, int type, int from, int to, int count, int monster = 0, int thing = 0, int rate = 10_000) =>
        SubQuest(id, 1, after, type, _storyLevels[after], count, monster, thing, rate, from, to);

    /// <summary>
    /// Condition type 2 means that value is a hero level, which also sets the pay. Without giver
    /// and receiver, the row gets no thanks text and can't be abandoned.
    /// </summary>
    void Chase(int id, int level, int count, int monster) => SubQuest(id, 2, level, SubHunt, level, count, monster, 0, 10_000, 0, 0);

    void SubQuest(int id, int condition, int value, int type, int level, int count, int monster, int thing, int rate, int from, int to)
    {
        // The place comes from receiver, monster and thing together, so a change to any of them
        // can move the target.
        var (continent, target, radius) = GoalOf(to, monster, thing);
        _data.subQuests += [new()
        {
            // The number must be unused, as nothing here checks for duplicates. It also names the
            // texts: 9 needs FAVOUR_NAME_9, FAVOUR_ASK_9 and, with a count and a receiver,
            // FAVOUR_GOAL_9 and FAVOUR_THANKS_9.
            questId = id,
            requiredConditionType = condition,
            requiredConditionValue = value,
            titleKey = $"FAVOUR_NAME_{id}",
            type = type,
            startNpcId = from,
            startDialogueKey = $"FAVOUR_ASK_{id}", targetTextKey = count == 0 ? "" : $"FAVOUR_GOAL_{id}", targetContinentId = continent,
            targetXPosition = target.X,
            targetYPosition = target.Y,
            targetZPosition = target.Z,
            targetRadius = radius,
            targetContinentObjectId = thing,
            targetMonsterId = monster,
            targetAcquisitionRate = rate,
            targetCount = count,
            completionNpcId = to,
            completionDialogueKey = to == 0 ? "" : $"FAVOUR_THANKS_{id}",
            abandonmentEnabled = to > 0,
            reacceptanceEnabled = true,
            expRewardId = Exp(QuestWorth(level, FavourMinutes)),
            goldRewardId = Gold(Purse(level, 2 * FavourMinutes)),
        }];
    }

    /// <summary>
    /// Call it once per quest: rewardNo is fixed at 1, so a second item would get the same key.
    /// </summary>
    void Thank(int quest, int item, int count) =>
        _data.subQuestRewards += [
            new()
            {
                questId = quest,
                rewardNo = 1,
                itemRewardId = Reward(item, count),
            },
        ];
}
