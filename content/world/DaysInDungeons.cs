/*
 * Adds fifteen dungeon visits to the daily tasks, six done alone and nine with others.
 * OpenDaysInDungeons lists them, and Visit has DayTask create each task, then adjusts the row just
 * added. Deeds with a retrieval number get the dungeon's name on their retrieval row as well.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Dungeons count for today's points like everything else that a day holds: alone, or with others.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenDaysInDungeons()
    {
        const int alone = 1, withOthers = 2;
        Visit(Deed.ExpDungeon, "TRAINING", alone, Ids.Item.SupplyBox);
        Visit(Deed.StoryDungeon, "HALLS", alone, Ids.Item.SupplyBox);
        Visit(Deed.ProofOfValor, "VALOUR", alone, Ids.Item.SupplyBox);
        Visit(Deed.FieldOfHonor, "ARENA", alone, Ids.Item.HonourMedal);
        Visit(Deed.WisdomTemple, "TEMPLE", alone, Ids.Item.SupplyBox);
        Visit(Deed.OsirisRoom, "MARCH", alone, Ids.Item.GoldPouch);
        Visit(Deed.SoulCoveter, "SOULS", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.FearAltar, "ALTAR", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.AncientRelic, "RELIC", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.DragonNest, "NEST", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.RuinsReclaim, "RUINS", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.WarMemory, "WARNIGHT", withOthers, Ids.Item.SupplyBox);
        Visit(Deed.TradeShip, "SHIP", withOthers, Ids.Item.GoldPouch);
        Visit(Deed.AnkouTomb, "TOMB", withOthers, Ids.Item.GoldPouch);
        Visit(Deed.InfiniteWar, "FRAY", withOthers, Ids.Item.SupplyBox);
    }

    /// <summary>It is called what the dungeon is called.</summary>
    void Visit(Deed deed, string dungeon, int category, int item)
    {
        DayTask(deed, dungeon, item);
        // This counts on DayTask having appended its task as the last one. Anything added to the
        // list in between would be changed instead.
        var task = _data.todayTasks[^1];
        (task.categoryId, task.nameKey, task.descriptionKey, task.isRecommend) = (category, dungeon + "_NAME", dungeon + "_DESC", deed is Deed.ExpDungeon or Deed.SoulCoveter);
        // The check below matters because only a few deeds here, such as FearAltar with number 3,
        // have a retrieval. For the others the last retrieval row belongs to another deed and must
        // keep its name.
        task.rewardTextKey = "TASK_LOOT";
        if (DeedTable.Of(deed).Retrieval > 0)
            _data.retrievals[^1].nameKey = task.nameKey;
    }
}
