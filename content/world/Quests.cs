/*
 * Writes the main story: seventeen quests, their dialogues and rewards, and the two dungeons that
 * the story leads into. Quest adds the row of a quest and its dialogue lines, and the short
 * helpers Bring, Wear, Saddle and Dress each add rewards through Reward, tied to the quest by its
 * number. Dungeon does the same for a dungeon and its steps. The people and monster herds must be
 * known before Quests runs, because Quest takes its targets from them.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>The road from the gate of Brookhollow to the old gate in the gorge and home again.</summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// These go into the type column of a quest. Quest itself only checks for Talk, so the caller
    /// has to pass the arguments that fit the other types.
    /// </summary>
    const int Talk = 0, Walk = 1, Hunt = 2, Gather = 3, Touch = 4, Delve = 5;

    /// <summary>
    /// Each quest begins with the person who ended the one before, so a change of the last person
    /// in one line needs the same change in the next. Where no level is given it is 1, even after a
    /// quest that asks for more: quest 7 asks for level 3 and quest 8 for 1.
    /// </summary>
    [Feature]
    void Quests()
    {
        Quest(1, Talk, Ids.Npc.Wren, Ids.Npc.Marn, exp: 60, gold: 20, say: 2, thanks: 2);
        Quest(2, Hunt, Ids.Npc.Marn, Ids.Npc.Tamsin, exp: 120, gold: 40, say: 2, thanks: 2, monster: Ids.Monster.DewSlime, count: 5);
        Bring(2, Ids.Item.SmallPotion, 10);
        // No herd belongs to this quest, so the position comes from the herbs but the continent
        // from Linnet, who ends it.
        Quest(3, Touch, Ids.Npc.Tamsin, Ids.Npc.Linnet, exp: 200, gold: 50, say: 2, thanks: 2, thing: Ids.Object.Herb, at: Spots.Herbs[0], count: 4);
        Bring(3, Ids.Item.ReturnScroll, 3);
        Quest(4, Talk, Ids.Npc.Linnet, Ids.Npc.Bram, exp: 150, gold: 50, say: 1, thanks: 2);
        Dress(4, Weapon);
        Quest(5, Gather, Ids.Npc.Bram, Ids.Npc.Bram, exp: 450, gold: 90, say: 2, thanks: 1, monster: Ids.Monster.Boar, count: 5, rate: 7000);
        Dress(5, Cloth);
        Quest(6, Walk, Ids.Npc.Bram, Ids.Npc.Pim, exp: 300, gold: 60, say: 1, thanks: 2, at: new(-43, 4.52f, 31), count: 1);
        // With neither a monster nor a spot, the target is the place where Pim stands. The dungeon
        // is only named by its id.
        Quest(7, Delve, Ids.Npc.Pim, Ids.Npc.Pim, exp: 900, gold: 200, say: 2, thanks: 2, dungeon: Ids.Dungeon.MillNight, count: 1, level: 3);
        Wear(7, Ids.SubGear.Ring);
        Quest(8, Talk, Ids.Npc.Pim, Ids.Npc.Hob, exp: 700, gold: 100, say: 1, thanks: 2);
        Saddle(8, Ids.Mount.Stag);
        Quest(9, Hunt, Ids.Npc.Hob, Ids.Npc.Ysolde, exp: 1300, gold: 180, say: 1, thanks: 1, monster: Ids.Monster.MossHulk, count: 6);
        Wear(9, Ids.SubGear.Helmet);
        Quest(10, Touch, Ids.Npc.Ysolde, Ids.Npc.Ysolde, exp: 900, gold: 200, say: 2, thanks: 2, thing: Ids.Object.Beacon, at: Spots.Beacon, count: 1);
        Bring(10, Ids.Item.WhetstoneShard, 10);
        Quest(11, Talk, Ids.Npc.Ysolde, Ids.Npc.Kesh, exp: 700, gold: 120, say: 1, thanks: 2, level: 5);
        Wear(11, Ids.SubGear.Shoes);
        Quest(12, Hunt, Ids.Npc.Kesh, Ids.Npc.Dara, exp: 1800, gold: 260, say: 1, thanks: 2, monster: Ids.Monster.Scarab, count: 8);
        Wear(12, Ids.SubGear.Gloves);
        Quest(13, Touch, Ids.Npc.Dara, Ids.Npc.Quill, exp: 1500, gold: 240, say: 1, thanks: 2, thing: Ids.Object.Waterhole, at: Spots.Waterholes[1], count: 4);
        Bring(13, Ids.Item.CampToken, 10);
        Quest(14, Gather, Ids.Npc.Quill, Ids.Npc.Dara, exp: 2400, gold: 320, say: 2, thanks: 1, monster: Ids.Monster.Vulture, count: 6, rate: 6500);
        Wear(14, Ids.SubGear.Belt);
        Quest(15, Talk, Ids.Npc.Dara, Ids.Npc.Teodric, exp: 900, gold: 150, say: 1, thanks: 2);
        Wear(15, Ids.SubGear.Necklace);
        Quest(16, Delve, Ids.Npc.Teodric, Ids.Npc.Teodric, exp: 4500, gold: 800, say: 2, thanks: 2, dungeon: Ids.Dungeon.OldGate, count: 1, level: 8);
        // Dress asks for a piece with (job, 1). The lambda drops that 1 and passes 2 instead, so
        // this weapon differs from the one of quest 4.
        Dress(16, (job, _) => Weapon(job, 2));
        Quest(17, Talk, Ids.Npc.Teodric, Ids.Npc.Marn, exp: 2000, gold: 500, say: 1, thanks: 3);
        Bring(17, Ids.Item.DiaPouch, 5);
    }

    /// <summary>
    /// Whatever a type doesn't need is left out and written as 0. The numbers of lines in say and
    /// thanks have to match the texts that exist.
    /// </summary>
    void Quest(int no, int type, int from, int to, long exp, long gold, int say, int thanks, int monster = 0, int thing = 0, int dungeon = 0,
        int count = 0, int rate = 0, int level = 1, Spot? at = null)
    {
        // Finds nothing for quests without a monster. If a monster has several herds, the first
        // one is used.
        var herd = Wildlife.Herds.FirstOrDefault(herd => herd.MonsterId == monster);
        // Throws if nobody with this id has been added yet.
        var npc = _data.npcs.First(npc => npc.npcId == to);
        // The herd wins over a given spot, and the spot over the person who ends the quest. Quest
        // 2 points at the slimes, quest 6 at the given spot near the mill, and quest 1 at Marn.
        // The continent below skips the spot, so a spot has to lie on the same continent as that
        // person.
        var target = herd?.Center ?? at ?? new(npc.xPosition, npc.yPosition, npc.zPosition);
        _data.mainQuests += [new()
        {
            mainQuestNo = no, requiredHeroLevel = level, titleKey = $"QUEST_TITLE_{no}", type = type, startNpcId = from, startTextKey = $"QUEST_START_{no}", targetTextKey = $"QUEST_TARGET_{no}",
            targetContinentId = herd?.ContinentId ?? npc.continentId, targetXPosition = target.X, targetYPosition = target.Y, targetZPosition = target.Z,
            targetRadius = herd?.Radius ?? 5, targetNpcId = type == Talk ? to : 0, targetContinentObjectId = thing, targetDungeonId = dungeon, targetMonsterId = monster,
            targetAcquisitionRate = rate, targetCount = count, completionNpcId = to, completionTextKey = $"QUEST_END_{no}", expRewardId = Exp(exp), goldRewardId = Gold(gold),
        }];
        // Line by line from 1: quest 2 with two lines needs QUEST_SAY_2_1 and QUEST_SAY_2_2, both
        // spoken by the one who gives the quest.
        _data.mainQuestStartDialogues += [.. Enumerable.Range(1, say).Select(line => new WPDMainQuestStartDialogue
        {
            mainQuestNo = no, dialogueNo = line, npcId = from, dialogueKey = $"QUEST_SAY_{no}_{line}",
        })];
        _data.mainQuestCompletionDialogues += [.. Enumerable.Range(1, thanks).Select(line => new WPDMainQuestCompletionDialogue
        {
            mainQuestNo = no, dialogueNo = line, npcId = to, dialogueKey = $"QUEST_THANKS_{no}_{line}",
        })];
    }

    /// <summary>
    /// Takes a row that names its quest, and numbers it. The overload with an item and a count is a
    /// different one: it supplies the id that Bring stores.
    /// </summary>
    void Reward(WPDMainQuestReward reward)
    {
        // Counts the rewards that the quest already has, so the order of the calls decides the
        // numbers. The four pieces that Dress adds to quest 4 become 1 to 4.
        reward.rewardNo = _data.mainQuestRewards.Count(other => other.mainQuestNo == reward.mainQuestNo) + 1;
        _data.mainQuestRewards += [reward];
    }

    /// <summary>
    /// The type tells which column holds the reward: 1 gear for a job, 2 subGearId, 3 itemRewardId
    /// and 4 mountId. Type and column have to be changed together.
    /// </summary>
    void Bring(int quest, int item, int count) => Reward(new WPDMainQuestReward { mainQuestNo = quest, type = 3, itemRewardId = Reward(item, count) });
    void Wear(int quest, int subGear) => Reward(new WPDMainQuestReward { mainQuestNo = quest, type = 2, subGearId = subGear });
    void Saddle(int quest, int mount) => Reward(new WPDMainQuestReward { mainQuestNo = quest, type = 4, mountId = mount });

    /// <summary>One piece of gear for each job.</summary>
    void Dress(int quest, Func<int, int, int> piece)
    {
        // All four rows belong to the same quest and differ in jobId and the piece made for that
        // job.
        for (var job = 1; job <= 4; job++)
            Reward(new WPDMainQuestReward { mainQuestNo = quest, type = 1, jobId = job, mainGearId = piece(job, 1), mainGearOwned = true });
    }

    const int GoThere = 1, FightThere = 2;

    /// <summary>Both play on the map of a continent, in a copy of the place for one hero.</summary>
    [Feature]
    void Dungeons()
    {
        // The first step only leads to the place, and the two fights follow there. The order of
        // the steps is their numbering, and so it also decides the text keys and the monsters.
        Dungeon(Ids.Dungeon.MillNight, Village, Ids.Location.MillNight, start: new(-36, 1.48f, 21, 320),
            (GoThere, new(-43, 4.52f, 31), 0), (FightThere, new(-42, 4.52f, 30), 60), (FightThere, new(-42, 4.52f, 30), 120));
        Dungeon(Ids.Dungeon.OldGate, Gorge, Ids.Location.OldGate, start: new(46, 1.4f, -43, 95),
            (GoThere, new(56, 1.02f, -45), 0), (FightThere, new(60, 1.02f, -45), 300), (FightThere, new(60, 1.02f, -45), 600));
    }

    void Dungeon(int id, string scene, int location, Spot start, params (int Type, Spot At, int Exp)[] steps)
    {
        _data.mainQuestDungeons += [new()
        {
            dungeonId = id, nameKey = $"DUNGEON_NAME_{id}", descriptionKey = $"DUNGEON_DESC_{id}", sceneName = scene, startDelayTime = 2, limitTime = 600, exitDelayTime = 20,
            startXPosition = start.X, startYPosition = start.Y, startZPosition = start.Z, startRadius = 1, startYRotation = start.Yaw, safeRevivalWaitingTime = 5, guideDisplayInterval = 4,
            locationId = location, x = -100, z = -100, xSize = 200, zSize = 200,
        }];
        // A fight uses its step number as the number of its monster arrangement: with the walk as
        // step 1, the fights look for 2 and 3, and a step put before them shifts both. A walk has
        // 0. Gold is a third of the experience, rounded down: 60 gives 20, and 600 gives 200.
        _data.mainQuestDungeonSteps += [.. steps.Select((step, i) => new WPDMainQuestDungeonStep
        {
            dungeonId = id, step = i + 1, type = step.Type, targetTitleKey = $"DUNGEON_NAME_{id}", targetContentKey = $"DUNGEON_STEP_{id}_{i + 1}",
            targetXPosition = step.At.X, targetYPosition = step.At.Y, targetZPosition = step.At.Z, targetRadius = 4, targetMonsterArrangeNo = step.Type == FightThere ? i + 1 : 0,
            expRewardId = Exp(step.Exp), goldRewardId = Gold(step.Exp / 3),
        })];
    }
}
