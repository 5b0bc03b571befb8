/*
 * Builds two biographies, each opened by an item that a shop sells for gold and told in chapters
 * that are quests. Life creates the item, the product, the biography and its final rewards;
 * Chapter then appends one quest at a time and numbers it by counting those already there. The
 * order of the Chapter calls is therefore the order of the story.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Lives of others: a find opens one, and whoever walks in its footsteps may read how it ended.</summary>
public static class Lives
{
    public const int Lantern = 4201, Whistle = 4202;
    /// <summary>
    /// Types of chapters, written to the type of the quest row.
    /// </summary>
    public const int Walk = 1, Hunt = 2, Touch = 3, Talk = 4, Dungeon = 5;
}

sealed partial class WorldBuilder
{
    [Feature]
    void OpenLives()
    {
        const int biographies = 104, fromLevel = 17;
        // 42 is the item type that Life gives to the finds.
        Type(42, Treasures, 9);
        OpenContent(biographies, fromLevel);
        Life(1, Lives.Lantern, fromLevel, gold: 2000, (Ids.Item.GoldPouch, 3), (Ids.Item.LightRune, 1));
        Chapter(1, Lives.Talk, level: 17, from: Ids.Npc.Marn, npc: Ids.Npc.Maud);
        Chapter(1, Lives.Walk, level: 17, to: Ids.Npc.Maud, at: (Ids.Continent.CandleBay, new(16, 1.32f, 83)));
        Chapter(1, Lives.Touch, level: 17, from: Ids.Npc.Maud, to: Ids.Npc.Maud, thing: Ids.Object.PathLamp, count: 3);
        Chapter(1, Lives.Hunt, level: 17, monster: Ids.Monster.WreckHulk, count: 8);

        // The content opens at level 17, but this find carries level 23, so the second life comes
        // later than the first.
        Life(2, Lives.Whistle, level: 23, gold: 4000, (Ids.Item.DiaPouch, 2), (Ids.Item.Whetstone, 4));
        Chapter(2, Lives.Hunt, level: 23, from: Ids.Npc.Dara, to: Ids.Npc.Dara, monster: Ids.Monster.SandHulk, count: 10);
        Chapter(2, Lives.Walk, level: 23, to: Ids.Npc.Ivo, at: (Ids.Continent.LanternfallPass, new(2, 7.26f, 56)));
        Chapter(2, Lives.Talk, level: 23, from: Ids.Npc.Ivo, npc: Ids.Npc.Greta);
    }

    void Life(int id, int item, int level, int gold, params (int Item, int Count)[] thanks)
    {
        // The grade rises with the id of the life: 4 for the first and 5 for the second. A third
        // life would ask for grade 6.
        Item(item, 42, grade: 3 + id, price: 50, use: 1, level: level);
        // The item's id is reused as product id and as sort number, so it must not collide with
        // another product.
        _data.simpleShopProducts += [new() { productId = item, itemId = item, itemOwned = true, saleGold = gold, sortNo = item }];
        _data.biographies += [new()
        {
            biographyId = id, titleKey = $"LIFE_NAME_{id}", nameKey = $"LIFE_NAME_{id}", descriptionKey = $"LIFE_STORY_{id}", openConditionTextKey = "LIFE_FROM", targetTitleKey = "LIFE_CHAPTER", requiredItemId = item, sortNo = id,
        }];
        // Rewards are numbered from 1 in the order in which the gifts are passed.
        _data.biographyRewards += [.. thanks.Select((gift, i) => new WPDBiographyReward { biographyId = id, rewardNo = i + 1, itemRewardId = Reward(gift.Item, gift.Count) })];
    }

    /// <param name="from">who asks for it; without one the chapter follows by itself</param>
    /// <param name="to">who waits for the news; without one it ends by itself</param>
    void Chapter(int life, int type, int level, int from = 0, int to = 0, int npc = 0, int monster = 0, int thing = 0, int count = 1, (int Continent, Spot Spot)? at = null)
    {
        // The third chapter of life 2 finds two rows and becomes number 3. The number is also part
        // of the text keys, so inserting a chapter shifts the texts of those after it.
        var no = _data.biographyQuests.Count(quest => quest.biographyId == life) + 1;
        // An explicit place wins and gets a radius of 5; otherwise the goal is looked up from the
        // npc, monster or thing. Walk chapters have none of these and so must pass a place.
        var (continent, target, radius) = at is var (land, spot) ? (land, spot, 5) : GoalOf(npc, monster, thing);
        // The level only sets the experience here; it doesn't keep a hero from starting the
        // chapter.
        _data.biographyQuests += [new()
        {
            biographyId = life, questNo = no, type = type, startNpcId = from, startDialogueKey = from > 0 ? $"LIFE_ASK_{life}_{no}" : "", targetTitleKey = "LIFE_CHAPTER", targetContentKey = $"LIFE_GOAL_{life}_{no}",
            completionNpcId = to, completionDialogueKey = to > 0 ? $"LIFE_THANKS_{life}_{no}" : "", targetContinentId = continent, targetXPosition = target.X, targetYPosition = target.Y, targetZPosition = target.Z, targetRadius = radius,
            targetMonsterId = monster, targetNpcId = npc, targetContinentObjectId = thing, targetCount = count, expRewardId = Exp(Worth(level, 8)),
        }];
        // A chapter that nobody asks for has no opening talk, hence no row. The key must equal the
        // startDialogueKey above, as both name the same text.
        if (from > 0)
            _data.biographyQuestStartDialogues += [new() { biographyId = life, questNo = no, dialogueNo = 1, npcId = from, dialogueKey = $"LIFE_ASK_{life}_{no}" }];
    }
}
