/*
 * Adds further item types and items, the prices of extra slots, and the bonuses from tonics and
 * mash. Rarities is the entry point and calls Tonics and MashForMounts, and all three create their
 * rows through the class's shared helpers Type, Item and Value. It also changes a row of
 * mountGearPickBoxRecipes, so that table must be filled before it runs. Bonuses is independent of
 * the rest.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    [Feature]
    void Rarities()
    {
        // The last argument is the most that fit in one slot, so types 28 and 29 don't stack.
        Type(20, Treasures, 999); Type(21, Treasures, 999); Type(24, Scrolls, 99); Type(28, Treasures, 1); Type(29, Treasures, 1);
        Type(31, Treasures, 999); Type(45, Potions, 99); Type(48, Potions, 99);

        // Types 4 and 36, used here and below, are declared in Items and must not be added again.
        // A price of 0 makes an item unsaleable.
        Item(Ids.Item.TackBox, 4, grade: 3, price: 0, use: 1, level: 8, tip: true);
        Item(Ids.Item.HonourMedal, 20, grade: 3, price: 0, use: 2, v1: 50, tip: true);
        Item(Ids.Item.MeritRibbon, 21, grade: 3, price: 0, use: 2, v1: 30, tip: true);
        Item(Ids.Item.NationHorn, 24, grade: 4, price: 0, use: 1);
        // The mount is passed as v1, so this item depends on the id in Ids.Mount.
        Item(Ids.Item.StagWhistle, 28, grade: 5, price: 100, use: 1, v1: Ids.Mount.SnowStag, tip: true);
        Item(Ids.Item.HeronWing, 29, grade: 5, price: 100, use: 1, v1: 3, tip: true);
        Item(Ids.Item.SpiritPebble, 31, grade: 3, price: 0, use: 2, v1: 5, tip: true);
        Item(Ids.Item.Badge, 36, grade: 3, price: 0);
        Item(Ids.Item.PaleMemory, 36, grade: 3, price: 15);
        Item(Ids.Item.BrightMemory, 36, grade: 4, price: 30);
        Item(Ids.Item.CloverMash, 48, grade: 3, price: 20, use: 1);
        Tonics();
        MashForMounts();
        // Only the item id of the first row is replaced. An empty table would throw here.
        _data.mountGearPickBoxRecipes[0].itemId = Ids.Item.TackBox;

        // One price per slot, a little more after every ten.
        _data.inventorySlotExtendRecipes +=
        [
            .. Enumerable.Range(1, 50).Select(slot => new WPDInventorySlotExtendRecipe { slotCount = slot, dia = 2 + (slot - 1) / 10 }),
        ];
        // The division drops the remainder: slots 1 to 10 cost 1, 11 to 20 cost 2, and 41 to 50
        // cost 5. That is one less than the inventory prices above, which run from 2 to 6.
        _data.warehouseSlotExtendRecipes +=
        [
            .. Enumerable.Range(1, 50).Select(slot => new WPDWarehouseSlotExtendRecipe { slotCount = slot, dia = 1 + (slot - 1) / 10 }),
        ];
    }

    /// <summary>
    /// One list feeds both the items and their effects, so a tonic can't get one without the other.
    /// Its order sets potionAttrId, and inserting in the middle renumbers those that follow.
    /// </summary>
    void Tonics()
    {
        (int Item, int Attr, int Amount)[] tonics =
            [
                (Ids.Item.LifeTonic, Ids.Attr.MaxHp, 15),
                (Ids.Item.MightTonic, Ids.Attr.Attack, 1),
                (Ids.Item.ShellTonic, Ids.Attr.PhysicalDefense, 1),
                (Ids.Item.WardTonic, Ids.Attr.MagicalDefense, 1),
            ];
        foreach (var (item, attr, amount) in tonics)
            Item(item, 45, grade: 4, price: 50, use: 1);
        _data.potionAttrs +=
        [
            .. tonics.Select(
                (tonic, i) =>
                    new WPDPotionAttr
                    {
                        potionAttrId = i + 1,
                        attrId = tonic.Attr,
                        incAttrValueId = Value(tonic.Amount),
                        requiredItemId = tonic.Item,
                    }
            ),
        ];
    }

    void MashForMounts()
    {
        _data.gameConfig.mountPotionAttrItemId = Ids.Item.CloverMash;
        // Gives 60 rows, two for each count. The count is the outer loop, so the numbers go up
        // through the table as Inspection.Order requires.
        _data.mountPotionAttrCounts +=
        [
            .. from count in Enumerable.Range(1, 30)
            from attr in new[] { Ids.Attr.MaxHp, Ids.Attr.PhysicalDefense }
            select new WPDMountPotionAttrCount
        {
            // Health grows by 10 per count and defense by 1, so count 30 stands for 300 and 30.
            count = count, attrId = attr, attrValueId = Value(attr == Ids.Attr.MaxHp ? 10 * count : count),
        }];
    }

    /// <summary>The bonuses that gear can roll. Their amounts have to be in the tables.</summary>
    [Feature]
    void Bonuses()
    {
        // The result of Value is dropped, because the call matters only for entering the amount.
        foreach (var bonus in Chances.Bonuses)
            Value(bonus.Amount);
    }
}
