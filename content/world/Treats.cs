/*
 * Fills the shared _data tables with items that come from gifts, chests and shops, and with what
 * some of them do. Rarities sets up item types, then the items, then calls Tonics and
 * MashForMounts for the effect rows of the potions, and ends with the prices of extra inventory
 * and warehouse places. Bonuses is a feature of its own that adds no items.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Items that gifts, chests and shops for more than gold hand out.</summary>
public static class Treats
{
    public const int TackBox = 402, HonourMedal = 2001, MeritRibbon = 2101, NationHorn = 2401, StagWhistle = 2801, HeronWing = 2902, SpiritPebble = 3101,
        Badge = 3605, PaleMemory = 3606, BrightMemory = 3607, LifeTonic = 4501, MightTonic = 4502, ShellTonic = 4503, WardTonic = 4504, CloverMash = 4801;
}

sealed partial class WorldBuilder
{
    [Feature]
    void Rarities()
    {
        Type(20, Treasures, 999); Type(21, Treasures, 999); Type(24, Scrolls, 99); Type(28, Treasures, 1); Type(29, Treasures, 1);
        Type(31, Treasures, 999); Type(45, Potions, 99); Type(48, Potions, 99);

        Item(Treats.TackBox, 4, grade: 3, price: 0, use: 1, level: 8, tip: true);
        Item(Treats.HonourMedal, 20, grade: 3, price: 0, use: 2, v1: 50, tip: true);
        Item(Treats.MeritRibbon, 21, grade: 3, price: 0, use: 2, v1: 30, tip: true);
        Item(Treats.NationHorn, 24, grade: 4, price: 0, use: 1);
        Item(Treats.StagWhistle, 28, grade: 5, price: 0, use: 1, v1: Ids.Mount.SnowStag, tip: true);
        Item(Treats.HeronWing, 29, grade: 5, price: 0, use: 1, v1: 3, tip: true);
        Item(Treats.SpiritPebble, 31, grade: 3, price: 0, use: 2, v1: 5, tip: true);
        Item(Treats.Badge, 36, grade: 3, price: 0);
        Item(Treats.PaleMemory, 36, grade: 3, price: 15);
        Item(Treats.BrightMemory, 36, grade: 4, price: 30);
        Item(Treats.CloverMash, 48, grade: 3, price: 20);
        Tonics();
        MashForMounts();
        // Only the item of an existing recipe is replaced, so the table must already hold a recipe
        // when this runs: index 0 throws on an empty one.
        _data.mountGearPickBoxRecipes[0].itemId = Treats.TackBox;

        // One price a place, a little more after every ten.
        _data.inventorySlotExtendRecipes += [.. Enumerable.Range(1, 50).Select(slot => new WPDInventorySlotExtendRecipe { slotCount = slot, dia = 2 + (slot - 1) / 10 })];
        // Whole-number division makes the steps: places 1 to 10 cost 1, place 11 costs 2 and place
        // 50 costs 1 + 49 / 10 = 5.
        _data.warehouseSlotExtendRecipes += [.. Enumerable.Range(1, 50).Select(slot => new WPDWarehouseSlotExtendRecipe { slotCount = slot, dia = 1 + (slot - 1) / 10 })];
    }

    void Tonics()
    {
        (int Item, int Attr, int Amount)[] tonics =
            [(Treats.LifeTonic, Ids.Attr.MaxHp, 15), (Treats.MightTonic, Ids.Attr.Attack, 1), (Treats.ShellTonic, Ids.Attr.PhysicalDefense, 1), (Treats.WardTonic, Ids.Attr.MagicalDefense, 1)];
        foreach (var (item, attr, amount) in tonics)
            Item(item, 45, grade: 4, price: 50, use: 1);
        // The ids follow the order of the array from 1, so a tonic put in the middle renumbers
        // those behind it.
        _data.potionAttrs += [.. tonics.Select((tonic, i) => new WPDPotionAttr { potionAttrId = i + 1, attrId = tonic.Attr, incAttrValueId = Value(tonic.Amount), requiredItemId = tonic.Item })];
    }

    void MashForMounts()
    {
        _data.gameConfig.mountPotionAttrItemId = Treats.CloverMash;
        // Two rows for each count from 1 to 30, so 60 in all. After 7 mashes the rows give 70
        // health and 7 physical defence.
        _data.mountPotionAttrCounts += [.. from count in Enumerable.Range(1, 30) from attr in new[] { Ids.Attr.MaxHp, Ids.Attr.PhysicalDefense } select new WPDMountPotionAttrCount
        {
            count = count, attrId = attr, attrValueId = Value(attr == Ids.Attr.MaxHp ? 10 * count : count),
        }];
    }

    /// <summary>The bonuses that gear can roll: their amounts have to be in the tables.</summary>
    [Feature]
    void Bonuses()
    {
        // The result is dropped on purpose: the call is made for the row it leaves behind.
        foreach (var bonus in Chances.Bonuses)
            Value(bonus.Amount);
    }
}
