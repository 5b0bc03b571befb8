/*
 * Fills the main quest tables: a row for each quest, its lines of dialogue and its rewards.
 * MainQuests lists the story in order; each Quest call finds its target through GoalOf, and the
 * Bring, Wear, Saddle and Dress calls beside it add rewards through Reward, which numbers them.
 * Rewards are tied to their quest only by its number. GoalOf reads the people and the arranged
 * objects from _data, so these have to be there before the first Quest call.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The first part of the story: from the gate of Brookhollow to the old gate in the gorge, and home again.</summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// These numbers go into the type column as they are. Quest itself only tests for Talk, Delve
    /// and Drive; the other types differ just in the arguments that they are given.
    /// </summary>
    const int Talk = 0, Walk = 1, Hunt = 2, Gather = 3, Touch = 4, Delve = 5, Drive = 6;

    [Feature]
    void MainQuests()
    {
        Quest(1, Talk, Ids.Npc.Wren, Ids.Npc.Marn, level: 1, minutes: 1, say: 2, thanks: 2);
        Bring(1, Ids.Item.SmallPotion, 10); // before the first fight
        Quest(2, Hunt, Ids.Npc.Marn, Ids.Npc.Tamsin, level: 1, minutes: 2, say: 2, thanks: 2, monster: Ids.Monster.DewSlime, count: 5);
        Bring(2, Ids.Item.SmallPotion, 10);
        Quest(3, Touch, Ids.Npc.Tamsin, Ids.Npc.Linnet, level: 1, minutes: 2, say: 2, thanks: 2, thing: Ids.Object.Herb, count: 4);
        Bring(3, Ids.Item.ReturnScroll, 3);
        Quest(4, Talk, Ids.Npc.Linnet, Ids.Npc.Bram, level: 1, minutes: 1, say: 1, thanks: 2);
        Dress(4, Weapon, tier: 1);
        // Nobody else is needed here, as Bram both gives and ends the quest. The rate goes
        // unchanged into targetAcquisitionRate, and in this list only the two Gather quests pass
        // one.
        Quest(
            5,
            Gather,
            Ids.Npc.Bram,
            Ids.Npc.Bram,
            level: 2,
            minutes: 3,
            say: 2,
            thanks: 1,
            monster: Ids.Monster.Boar,
            count: 5,
            rate: 7000
        );
        Dress(5, Cloth, tier: 1);
        // Has neither a monster nor a thing, so the goal falls back to Pim. The spot replaces only
        // Pim's position; the continent and the radius of 5 are still Pim's, so the spot has to be
        // on the same continent.
        Quest(6, Walk, Ids.Npc.Bram, Ids.Npc.Pim, level: 2, minutes: 1, say: 1, thanks: 2, at: new(-43, 4.52f, 31), count: 1);
        Quest(7, Delve, Ids.Npc.Pim, Ids.Npc.Pim, level: 3, minutes: 5, say: 2, thanks: 2, dungeon: Ids.Dungeon.MillNight, count: 1);
        Wear(7, Ids.SubGear.Ring);
        Quest(8, Talk, Ids.Npc.Pim, Ids.Npc.Hob, level: 4, minutes: 1, say: 1, thanks: 2);
        Saddle(8, Ids.Mount.Stag);
        Quest(9, Hunt, Ids.Npc.Hob, Ids.Npc.Ysolde, level: 4, minutes: 4, say: 1, thanks: 1, monster: Ids.Monster.MossHulk, count: 6);
        Wear(9, Ids.SubGear.Helmet);
        Quest(10, Touch, Ids.Npc.Ysolde, Ids.Npc.Ysolde, level: 5, minutes: 2, say: 2, thanks: 3, thing: Ids.Object.Beacon, count: 1);
        Bring(10, Ids.Item.WhetstoneShard, 10);
        Quest(11, Talk, Ids.Npc.Ysolde, Ids.Npc.Kesh, level: 6, minutes: 2, say: 1, thanks: 2);
        Wear(11, Ids.SubGear.Shoes);
        Quest(12, Hunt, Ids.Npc.Kesh, Ids.Npc.Dara, level: 6, minutes: 4, say: 1, thanks: 2, monster: Ids.Monster.Scarab, count: 8);
        Wear(12, Ids.SubGear.Gloves);
        Quest(13, Touch, Ids.Npc.Dara, Ids.Npc.Quill, level: 7, minutes: 3, say: 1, thanks: 2, thing: Ids.Object.Waterhole, count: 4);
        Bring(13, Ids.Item.CampToken, 10);
        Quest(
            14,
            Gather,
            Ids.Npc.Quill,
            Ids.Npc.Dara,
            level: 7,
            minutes: 5,
            say: 2,
            thanks: 1,
            monster: Ids.Monster.Vulture,
            count: 6,
            rate: 6500
        );
        Wear(14, Ids.SubGear.Belt);
        Quest(15, Talk, Ids.Npc.Dara, Ids.Npc.Teodric, level: 8, minutes: 1, say: 1, thanks: 2);
        Wear(15, Ids.SubGear.Necklace);
        // Past FirstWithLevel, so this dungeon quest requires its own level 9, not the 3 of the
        // mill.
        Quest(16, Delve, Ids.Npc.Teodric, Ids.Npc.Teodric, level: 9, minutes: 7, say: 2, thanks: 2, dungeon: Ids.Dungeon.OldGate, count: 1);
        Dress(16, Weapon, tier: 2);
        Quest(17, Talk, Ids.Npc.Teodric, Ids.Npc.Marn, level: 9, minutes: 2, say: 1, thanks: 3);
        Bring(17, Ids.Item.DiaPouch, 5);
        FiveLights();
    }

    /// <summary>The hero level that each main quest is made for.</summary>
    readonly Dictionary<int, int> _storyLevels = [];

    /// <summary>From this quest on, a level is required. Before, on the first evening, only the dungeon at the mill requires one.</summary>
    const int FirstWithLevel = 11;

    /// <param name="minutes">how long it takes; the reward is worth twice as many minutes of hunting</param>
    /// <param name="at">where to go, if it isn't where the monsters, the things or the people are</param>
    /// <param name="shape">the monster that the hero is turned into for the quest. The transformation ends on the way to another land, so
    /// the
    /// quest has to begin where its targets live</param>
    void Quest(
        int no,
        int type,
        int from,
        int to,
        int level,
        double minutes,
        int say,
        int thanks,
        int monster = 0,
        int thing = 0,
        int dungeon = 0,
        int count = 0, int rate = 0, Spot? at = null, int shape = 0, int cart = 0)
    {
        // A number used twice would overwrite the level here, but add a second row below, so each
        // quest needs its own number.
        _storyLevels[no] = level;
        // The person only matters if there is no monster or placed thing. A dungeon quest then
        // points to the one who gives it, the others to the one who ends it.
        var (continent, target, radius) = GoalOf(type == Delve ? from : to, monster, thing);
        if (at is { } spot)
            target = spot;
        _data.mainQuests += [new()
        {
            // The required level: quest 6 is made for level 2 but requires 1, quest 7 is a Delve
            // and requires 3, quest 12 requires its own 6. For the reward, level still counts in
            // full: quest 9, with level 4 and 4 minutes, gets the gold of Purse(4, 8). The fields
            // of the transformation stay 0 and false unless a shape is given.
            mainQuestNo = no,
            requiredHeroLevel =
                no >= FirstWithLevel ? level
                : type == Delve ? 3
                : 1,
            titleKey = $"QUEST_TITLE_{no}",
            type = type,
            startNpcId = from,
            startTextKey = $"QUEST_START_{no}",
            targetTextKey = $"QUEST_TARGET_{no}",
            targetContinentId = continent,
            targetXPosition = target.X,
            targetYPosition = target.Y,
            targetZPosition = target.Z,
            targetRadius = type == Drive ? 10 : radius, // drivers stop at the edge of a camp
            targetNpcId = type == Talk ? to : 0, targetContinentObjectId = thing, targetDungeonId = dungeon, targetMonsterId = monster,
            targetAcquisitionRate = rate,
            targetCount = count,
            completionNpcId = to,
            completionTextKey = $"QUEST_END_{no}",
            cartId = cart,
            transformationMonsterId = shape,
            transformationLifetime = shape > 0 ? 600 : 0,
            transformationRestored = shape > 0,
            expRewardId = Exp(QuestWorth(level, minutes)), goldRewardId = Gold(Purse(level, 2 * minutes)),
        }];
        // Lines count from 1 and are all spoken by the giver. With say: 2, quest 10 needs the
        // texts QUEST_SAY_10_1 and QUEST_SAY_10_2, so the count has to change together with the
        // texts.
        _data.mainQuestStartDialogues += [.. Enumerable.Range(1, say).Select(line => new WPDMainQuestStartDialogue
        {
            mainQuestNo = no, dialogueNo = line, npcId = from, dialogueKey = $"QUEST_SAY_{no}_{line}",
        })];
        _data.mainQuestCompletionDialogues += [.. Enumerable.Range(1, thanks).Select(line => new WPDMainQuestCompletionDialogue
        {
            mainQuestNo = no, dialogueNo = line, npcId = to, dialogueKey = $"QUEST_THANKS_{no}_{line}",
        })];
    }

    /// <summary>Where a quest's monsters live, where the first of its things stands, or else where the person is.</summary>
    (int Continent, Spot At, float Radius) GoalOf(int npcId, int monsterId, int objectId)
    {
        // A monster goes before a thing. If it has several herds, the first one listed is the
        // goal; if it has none, building stops here with an error.
        if (monsterId > 0)
            return Wildlife.Herds.FirstOrDefault(herd => herd.MonsterId == monsterId) is { } herd
                ? (herd.ContinentId, herd.Center, herd.Radius)
                : throw new InvalidOperationException($"A quest asks for monster {monsterId}, which has no herd in Wildlife.cs");
        // Without a thing, objectId is 0 and normally matches nothing. A thing that isn't placed
        // also falls through to the person, without an error.
        if (_data.continentObjectArranges.FirstOrDefault(arrange => arrange.objectId == objectId) is { } thing)
            return (thing.continentId, new(thing.xPosition, thing.yPosition, thing.zPosition), 5);
        // First throws if nobody has this number, so a quest can't point to a person who is
        // missing from the data.
        var npc = _data.npcs.First(npc => npc.npcId == npcId);
        return (npc.continentId, new(npc.xPosition, npc.yPosition, npc.zPosition), 5);
    }

    /// <summary>
    /// Numbers the rewards of a quest from 1 in the order of the calls, by counting those already
    /// there. Dress(4, ...) therefore makes numbers 1 to 4, and another reward for quest 4 would be
    /// number 5.
    /// </summary>
    void Reward(WPDMainQuestReward reward)
    {
        reward.rewardNo = _data.mainQuestRewards.Count(other => other.mainQuestNo == reward.mainQuestNo) + 1;
        _data.mainQuestRewards += [reward];
    }

    /// <summary>
    /// The type of a reward says which of its fields is filled: 1 gear, 2 sub gear, 3 items, 4 a
    /// mount, 5 a creature card. The inner Reward is the overload that takes an item and a count
    /// and returns the id to store.
    /// </summary>
    void Bring(int quest, int item, int count) =>
        Reward(
            new WPDMainQuestReward
            {
                mainQuestNo = quest,
                type = 3,
                itemRewardId = Reward(item, count),
            }
        );
    void Wear(int quest, int subGear) => Reward(new WPDMainQuestReward { mainQuestNo = quest, type = 2, subGearId = subGear });
    void Saddle(int quest, int mount) => Reward(new WPDMainQuestReward { mainQuestNo = quest, type = 4, mountId = mount });

    void Show(int quest, int card) => Reward(new WPDMainQuestReward { mainQuestNo = quest, type = 5, creatureCardId = card });

    /// <summary>One piece of gear for each job.</summary>
    void Dress(int quest, Func<int, int, int> piece, int tier)
    {
        // The function piece turns a job and a tier into the id of the gear, so the same loop
        // serves Weapon and Cloth. Each of the four rows carries its jobId.
        for (var job = 1; job <= 4; job++)
            Reward(
                new WPDMainQuestReward
                {
                    mainQuestNo = quest,
                    type = 1,
                    jobId = job,
                    mainGearId = piece(job, tier),
                    mainGearOwned = true,
                }
            );
    }
}
