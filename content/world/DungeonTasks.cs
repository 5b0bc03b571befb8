/*
 * Adds one daily task for each of fifteen dungeons, in two groups. Names and descriptions are read
 * from the dungeon rows in _data, not written again here, so the methods that fill those rows must
 * have run before this one. The first five tasks keep the category that DayTask gave them, and the
 * ten after them are moved to category 2 at the end.
 */
namespace SampleWorld;

/// <summary>Every dungeon counts for today's points under its own name: first those that teach, then those that one leaves with full pockets.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void TasksOfDungeons()
    {
        const int items = 2, alone = 15, together = 20;
        var data = _data;
        DayTask(Deed.ExpDungeon, data.expDungeon.nameKey, data.expDungeon.descriptionKey, Ids.Item.ExpPotion, alone);
        // Story dungeons are a list, so the first one lends its name and the first difficulty its
        // description. Both lists need at least one row by now.
        DayTask(Deed.StoryDungeon, data.storyDungeons[0].nameKey, data.storyDungeonDifficulties[0].descriptionKey, Ids.Item.SupplyBox, alone);
        DayTask(Deed.FearAltar, data.fearAltar.nameKey, data.fearAltar.descriptionKey, Ids.Item.SupplyBox, together);
        DayTask(Deed.TradeShip, data.tradeShip.nameKey, data.tradeShip.descriptionKey, Prizes.TradeShip.ItemId, together);
        DayTask(Deed.AnkouTomb, data.ankouTomb.nameKey, data.ankouTomb.descriptionKey, Ids.Item.SupplyBox, together);

        // Remembers where the second group begins. With 7 tasks in the table at this point, the
        // ten that follow take the places 7 to 16, and the loop below touches just those.
        var first = _data.todayTasks.Length;
        DayTask(Deed.FieldOfHonor, data.fieldOfHonor.nameKey, data.fieldOfHonor.descriptionKey, Treats.HonourMedal, alone);
        DayTask(Deed.ProofOfValor, data.proofOfValor.nameKey, data.proofOfValor.descriptionKey, Ids.Item.SupplyBox, alone);
        DayTask(Deed.WisdomTemple, data.wisdomTemple.nameKey, data.wisdomTemple.descriptionKey, Ids.Item.SupplyBox, alone);
        DayTask(Deed.OsirisRoom, data.osirisRoom.nameKey, data.osirisRoom.descriptionKey, Ids.Item.GoldPouch, alone);
        DayTask(Deed.SoulCoveter, data.soulCoveter.nameKey, data.soulCoveter.descriptionKey, Ids.Item.SupplyBox, together);
        DayTask(Deed.AncientRelic, data.ancientRelic.nameKey, data.ancientRelic.descriptionKey, Delves.Horn, together);
        DayTask(Deed.DragonNest, data.dragonNest.nameKey, data.dragonNest.descriptionKey, Ids.Item.SupplyBox, together);
        DayTask(Deed.RuinsReclaim, data.ruinsReclaim.nameKey, data.ruinsReclaim.descriptionKey, Ids.Item.SupplyBox, together);
        DayTask(Deed.InfiniteWar, data.infiniteWar.nameKey, data.infiniteWar.descriptionKey, Ids.Item.SupplyBox, together);
        DayTask(Deed.WarMemory, data.warMemory.nameKey, data.warMemory.descriptionKey, Ids.Item.SupplyBox, together);
        // The rows are objects, so a change made through this slice reaches the table itself. A
        // task added between the mark and this loop changes category with the others.
        foreach (var task in _data.todayTasks[first..])
            task.categoryId = items;
    }
}
