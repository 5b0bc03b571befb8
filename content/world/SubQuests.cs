using WebCommon;

namespace SampleWorld;

/// <summary>Small favours beside the story's road, and hunts that come with a level.</summary>
sealed partial class WorldBuilder
{
    const int SubTouch = 1, SubHunt = 2, SubGather = 3;

    [Feature]
    void SubQuests()
    {
        Favour(1, after: 3, SubTouch, Ids.Npc.Linnet, Ids.Npc.Linnet, exp: 180, gold: 60, count: 3, thing: Ids.Object.Herb, at: Spots.Herbs[0]);
        Thank(1, Ids.Item.Potion, 5);
        Favour(2, after: 5, SubHunt, Ids.Npc.Tamsin, Ids.Npc.Tamsin, exp: 420, gold: 110, count: 6, monster: Ids.Monster.BrookSlime);
        Thank(2, Ids.Item.Bait, 10);
        Favour(3, after: 8, SubGather, Ids.Npc.Hob, Ids.Npc.Hob, exp: 700, gold: 150, count: 4, monster: Ids.Monster.GreyBoar, rate: 6000);
        Thank(3, Ids.Item.MountFeed, 10);
        Favour(4, after: 12, SubTouch, Ids.Npc.Quill, Ids.Npc.Quill, exp: 1100, gold: 220, count: 3, thing: Ids.Object.Crate, at: Spots.Crates[0]);
        Thank(4, Ids.Item.CampToken, 8);
        Favour(5, after: 14, SubHunt, Ids.Npc.Dara, Ids.Npc.Kesh, exp: 2000, gold: 300, count: 6, monster: Ids.Monster.RubyScarab);
        Thank(5, Ids.Item.RubySoulstone, 1);

        // Nobody gives these, and nobody waits for the news.
        Chase(6, level: 4, exp: 400, gold: 120, count: 12, Ids.Monster.Boar);
        Chase(7, level: 9, exp: 1500, gold: 300, count: 15, Ids.Monster.Vulture);
        Chase(8, level: 12, exp: 2600, gold: 500, count: 15, Ids.Monster.SandHulk);
    }

    void Favour(int id, int after, int type, int from, int to, long exp, long gold, int count, int monster = 0, int thing = 0, int rate = 10_000, Spot at = default) =>
        SubQuest(id, 1, after, type, exp, gold, count, monster, thing, rate, at, from, to);

    void Chase(int id, int level, long exp, long gold, int count, int monster) => SubQuest(id, 2, level, SubHunt, exp, gold, count, monster, 0, 10_000, default, 0, 0);

    void SubQuest(int id, int condition, int value, int type, long exp, long gold, int count, int monster, int thing, int rate, Spot at, int from, int to)
    {
        var herd = Wildlife.Herds.FirstOrDefault(herd => herd.MonsterId == monster);
        var target = herd?.Center ?? at;
        _data.subQuests += [new()
        {
            questId = id, requiredConditionType = condition, requiredConditionValue = value, titleKey = $"FAVOUR_NAME_{id}", type = type, startNpcId = from,
            startDialogueKey = $"FAVOUR_ASK_{id}", targetTextKey = $"FAVOUR_GOAL_{id}", targetContinentId = herd?.ContinentId ?? _data.npcs.First(npc => npc.npcId == to).continentId,
            targetXPosition = target.X, targetYPosition = target.Y, targetZPosition = target.Z, targetRadius = herd?.Radius ?? 5, targetContinentObjectId = thing,
            targetMonsterId = monster, targetAcquisitionRate = rate, targetCount = count, completionNpcId = to, completionDialogueKey = to == 0 ? "" : $"FAVOUR_THANKS_{id}",
            abandonmentEnabled = to > 0, reacceptanceEnabled = true, expRewardId = Exp(exp), goldRewardId = Gold(gold),
        }];
    }

    void Thank(int quest, int item, int count) => _data.subQuestRewards += [new() { questId = quest, rewardNo = 1, itemRewardId = Reward(item, count) }];
}
