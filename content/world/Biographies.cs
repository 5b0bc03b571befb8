/*
 * Sets up two biographies, each opened by an item from the simple shop and told as a numbered
 * chain of quests. OpenBiographies calls Life once for each biography, for its item, record and
 * rewards, and then Chapter for each quest. Chapter numbers a quest by counting those already
 * added for that life, so the order of the calls is the order of the story. LongNight adds the
 * dungeon that the last chapter needs, and Dungeons.BiographyQuestDungeon() places its monsters.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Life stories of others. A keepsake opens one, and a hero who follows in its footsteps learns how it ended.</summary>
public static class BiographyFacts
{
    /// <summary>
    /// Life uses these item ids as shop product ids and sort numbers too, so they must be free in
    /// the shop as well.
    /// </summary>
    public const int Lantern = 4201, Whistle = 4202;
    /// <summary>
    /// The kind of a chapter, written to the quest as its type. It decides which arguments a call
    /// has to give: monster for Hunt, thing for Touch, npc for Talk, dungeon for Dungeon, and here
    /// a spot for Walk.
    /// </summary>
    public const int Walk = 1, Hunt = 2, Touch = 3, Talk = 4, Dungeon = 5;
    /// <summary>
    /// The id of the dungeon among the biography dungeons; its place on the map is the separate
    /// number Dungeons.LongNight.
    /// </summary>
    public const int LongNight = 1;
}

sealed partial class WorldBuilder
{
    [Feature]
    void OpenBiographies()
    {
        // Level 17 opens the feature and the first life; the second has its own level, 23.
        const int biographies = 104, fromLevel = 17;
        // Life gives both keepsakes the item type 42 registered here.
        Type(42, Treasures, 9);
        OpenContent(biographies, fromLevel);
        Life(1, BiographyFacts.Lantern, fromLevel, gold: 2000, (Ids.Item.GoldPouch, 3), (Ids.Item.LightRune, 1));
        Chapter(1, BiographyFacts.Talk, level: 17, from: Ids.Npc.Marn, to: Ids.Npc.Maud, npc: Ids.Npc.Maud);
        // Without a giver this chapter starts by itself, and at replaces the place that GoalOf
        // would look up.
        Chapter(1, BiographyFacts.Walk, level: 17, to: Ids.Npc.Maud, at: (Ids.Continent.CandleBay, new(16, 1.32f, 83)));
        Chapter(1, BiographyFacts.Touch, level: 17, from: Ids.Npc.Maud, to: Ids.Npc.Maud, thing: Ids.Object.PathLamp, count: 4);
        // Neither giver nor receiver is named, so this chapter both starts and ends by itself.
        Chapter(1, BiographyFacts.Hunt, level: 17, monster: Ids.Monster.WreckHulk, count: 8);

        Life(2, BiographyFacts.Whistle, level: 23, gold: 4000, (Ids.Item.DiaPouch, 2), (Ids.Item.Whetstone, 4));
        Chapter(2, BiographyFacts.Hunt, level: 23, from: Ids.Npc.Dara, to: Ids.Npc.Dara, monster: Ids.Monster.SandHulk, count: 10);
        Chapter(2, BiographyFacts.Walk, level: 23, to: Ids.Npc.Ivo, at: (Ids.Continent.LanternfallPass, new(2, 7.26f, 56)));
        Chapter(2, BiographyFacts.Talk, level: 23, from: Ids.Npc.Ivo, npc: Ids.Npc.Greta);
        // LongNight() runs while the arguments are evaluated, so the dungeon is in _data before
        // the quest that points to it. The npc is given as well because GoalOf needs something
        // with a place to find the goal.
        Chapter(2, BiographyFacts.Dungeon, level: 23, from: Ids.Npc.Greta, to: Ids.Npc.Greta, npc: Ids.Npc.Greta, dungeon: LongNight());
    }

    /// <summary>The gorge behind the old gate, as it was when Corin was there alone.</summary>
    int LongNight()
    {
        // Each call adds the dungeon and its waves again, so LongNight() may be called only once.
        _data.biographyQuestDungeons += [new()
        {
            dungeonId = BiographyFacts.LongNight,
            nameKey = "LIFE_NIGHT_NAME",
            descriptionKey = "LIFE_NIGHT_DESC",
            sceneName = "Dun22_Biography",
            startDelayTime = 5,
            limitTime = 420,
            exitDelayTime = 30,
            startXPosition = 52,
            startYPosition = 1.1f,
            startZPosition = -43,
            startRadius = 1,
            startYRotation = 95,
            safeRevivalWaitingTime = 5,
            locationId = DungeonAt(Dungeons.LongNight),
            x = -100,
            z = -100,
            xSize = 200,
            zSize = 200,
        }];
        // These three waves have to match the wave numbers in BiographyQuestDungeon(). Only the
        // third, the one with the leader, gets target type 2 and arrange key 1.
        _data.biographyQuestDungeonWaves += [.. Enumerable.Range(1, 3).Select(wave => new WPDBiographyQuestDungeonWave
        {
            dungeonId = BiographyFacts.LongNight,
            waveNo = wave,
            targetTitleKey = "LIFE_NIGHT_NAME",
            targetContentKey = $"LIFE_NIGHT_{wave}",
            targetType = wave == 3 ? 2 : 1,
            targetArrangeKey = wave == 3 ? 1 : 0,
        })];
        return BiographyFacts.LongNight;
    }

    /// <summary>
    /// Adds everything about a biography except its chapters. The biography opens with the item
    /// that is put on sale here, so the item, the shop product and requiredItemId must carry the
    /// same id.
    /// </summary>
    void Life(int id, int item, int level, int gold, params (int Item, int Count)[] thanks)
    {
        // The grade comes from the id: life 1 has a keepsake of grade 4, life 2 one of grade 5. A
        // third life would get grade 6.
        Item(item, 42, grade: 3 + id, price: 50, use: 1, level: level);
        _data.simpleShopProducts += [new() { productId = item, itemId = item, itemOwned = true, saleGold = gold, sortNo = item }];
        _data.biographies += [new()
        {
            biographyId = id,
            titleKey = $"LIFE_NAME_{id}",
            nameKey = $"LIFE_NAME_{id}",
            descriptionKey = $"LIFE_STORY_{id}",
            openConditionTextKey = "LIFE_FROM",
            targetTitleKey = "LIFE_CHAPTER",
            requiredItemId = item,
            sortNo = id,
        }];
        // Rewards are numbered from 1 in the order in which the caller lists them.
        _data.biographyRewards +=
        [
            .. thanks.Select(
                (gift, i) =>
                    new WPDBiographyReward
                    {
                        biographyId = id,
                        rewardNo = i + 1,
                        itemRewardId = Reward(gift.Item, gift.Count),
                    }
            ),
        ];
    }

    /// <param name="from">who gives the chapter; without an NPC it starts automatically</param>
    /// <param name="to">who waits for the news; without an NPC it ends automatically</param>
    void Chapter(
        int life,
        int type,
        int level,
        int from = 0,
        int to = 0,
        int npc = 0,
        int monster = 0,
        int thing = 0,
        int dungeon = 0,
        int count = 1,
        (int Continent, Spot Spot)? at = null
    )
    {
        // The first chapter of a life finds none and becomes 1, the next becomes 2, and each life
        // counts for itself. The number is part of the text keys, as in LIFE_GOAL_2_3, so a
        // chapter inserted earlier shifts the texts of all later ones in that life.
        var no = _data.biographyQuests.Count(quest => quest.biographyId == life) + 1;
        // The pattern matches only when at has a value, and then the goal is that spot with a
        // radius of 5. When at is null, GoalOf finds the place from the NPC, monster or object.
        var (continent, target, radius) = at is var (land, spot) ? (land, spot, 5) : GoalOf(npc, monster, thing);
        _data.biographyQuests += [new()
        {
            biographyId = life,
            questNo = no,
            type = type,
            startNpcId = from,
            startDialogueKey = from > 0 ? $"LIFE_ASK_{life}_{no}" : "",
            targetTitleKey = "LIFE_CHAPTER",
            targetContentKey = $"LIFE_GOAL_{life}_{no}",
            completionNpcId = to,
            completionDialogueKey = to > 0 ? $"LIFE_THANKS_{life}_{no}" : "",
            targetContinentId = continent,
            targetXPosition = target.X,
            targetYPosition = target.Y,
            targetZPosition = target.Z,
            targetRadius = radius,
            targetMonsterId = monster,
            targetNpcId = npc,
            targetContinentObjectId = thing,
            targetDungeonId = dungeon,
            targetCount = count,
            expRewardId = Exp(Worth(level, 8)),
        }];
        // Only a chapter with a giver has a start dialogue. Its key must be the same as
        // startDialogueKey above, which is empty for a chapter that starts by itself.
        if (from > 0)
            _data.biographyQuestStartDialogues +=
            [
                new()
                {
                    biographyId = life,
                    questNo = no,
                    dialogueNo = 1,
                    npcId = from,
                    dialogueKey = $"LIFE_ASK_{life}_{no}",
                },
            ];
    }
}

static partial class Dungeons
{
    /// <summary>
    /// Used for the map location only; the waves below go by BiographyFacts.LongNight.
    /// </summary>
    public const int LongNight = 120;

    /// <summary>The last wave includes a leader, whom the others follow.</summary>
    static Wave[] BiographyQuestDungeon() =>
    [
        Wave("BiographyQuestDungeon", BiographyFacts.LongNight, 1, Ids.Monster.Scarab, Ring(5, 4, 60, -44, 1.02f)),
        Wave("BiographyQuestDungeon", BiographyFacts.LongNight, 2, Ids.Monster.SandHulk, Ring(3, 4, 60, -44, 1.02f)),
        Wave("BiographyQuestDungeon", BiographyFacts.LongNight, 3, Ids.Monster.Tyrant, new Spot(64, 1.02f, -45, 270)),
        Wave("BiographyQuestDungeon", BiographyFacts.LongNight, 3, Ids.Monster.Scarab, Ring(4, 4, 60, -44, 1.02f, turn: 45)),
    ];
}
