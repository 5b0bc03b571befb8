/*
 * Counts the potions a hero has drunk by potionAttrId and adds the matching attributes to the
 * hero's strength. Both commands check the room left by RoomFor, let Drink raise the count and
 * take the items, and only then refresh the health, so that the answer includes the new potions.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Potions that permanently make a hero a little stronger. At each level only a limited number of each kind works.</summary>
sealed class AttrPotions : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        login.potionAttrs = hero.State<Drunk>().Counts.Select(Shown).ToArray();

    public override void StrengthenBesides(Hero hero, Attrs attrs)
    {
        // Each potion adds its value once more, so 3 potions worth 20 give 60. Counts whose row no
        // longer exists add nothing.
        foreach (var (id, count) in hero.Peek<Drunk>().Counts)
            if (RowOf(id) is { } row)
                attrs.Add(row.attrId, count * Data.AttrValue(row.incAttrValueId));
    }

    HeroAttrPotionUseResponseBody HeroAttrPotionUse(Hero hero, HeroAttrPotionUseCommandBody command)
    {
        var potion = RowOf(command.potionAttrId) ?? throw Refuse(Refusal.NotAllowed);
        Require(RoomFor(hero, potion) > 0, 101);
        var slots = Drink(hero, potion, 1);
        return new()
        {
            maxHP = The<Growth>().Refresh(hero).MaxHp,
            potionAttrCount = hero.Peek<Drunk>().Counts[potion.potionAttrId],
            changedInventorySlot = slots[0],
        };
    }

    /// <summary>Drinks as many potions of every kind as the hero has and as still work.</summary>
    HeroAttrPotionUseAllResponseBody HeroAttrPotionUseAll(Hero hero)
    {
        // With room for 3 and 5 in the bag, 3 are drunk. Kinds without room or items drop out
        // here.
        var useful = (Data.Rows.potionAttrs ?? [])
            .Select(potion => (Row: potion, Count: Math.Min(RoomFor(hero, potion), The<Inventory>().CountOf(hero, potion.requiredItemId))))
            .Where(potion => potion.Count > 0)
            .ToArray();
        Require(useful.Length > 0, Refusal.NotAllowed);
        // ToArray makes the drinking happen now. A lazy query would leave the counts and health
        // below unchanged.
        var slots = useful.Select(potion => Drink(hero, potion.Row, potion.Count)).ToArray();
        return new()
        {
            maxHP = The<Growth>().Refresh(hero).MaxHp,
            changedPotionAttrs = hero.Peek<Drunk>()
                .Counts.Where(count => useful.Any(potion => potion.Row.potionAttrId == count.Key))
                .Select(Shown)
                .ToArray(),
            changedInventorySlots = The<Inventory>().Current(hero, slots),
        };
    }

    PDInventorySlot[] Drink(Hero hero, WPDPotionAttr potion, int count)
    {
        var counts = hero.State<Drunk>().Counts;
        counts[potion.potionAttrId] = counts.GetValueOrDefault(potion.potionAttrId) + count;
        return The<Inventory>().Take(hero, potion.requiredItemId, count, 102);
    }

    /// <summary>
    /// The limit applies to the total drunk so far, not to each level separately: 10 allowed and 7
    /// drunk leave 3. Without a row for the level the limit is 0, and the result may be negative,
    /// so callers test for more than 0.
    /// </summary>
    int RoomFor(Hero hero, WPDPotionAttr potion) =>
        (Data.Level(hero.Sheet.Level)?.potionAttrMaxCount ?? 0) - hero.Peek<Drunk>().Counts.GetValueOrDefault(potion.potionAttrId);

    WPDPotionAttr? RowOf(int id) => Data.One(Data.Rows.potionAttrs, row => row.potionAttrId, id);

    static PDHeroPotionAttr Shown(KeyValuePair<int, int> count) => new() { potionAttrId = count.Key, count = count.Value };

    sealed class Drunk
    {
        /// <summary>
        /// A kind that was never drunk has no entry, hence the lookups with a default of 0.
        /// </summary>
        public Dictionary<int, int> Counts = [];
    }
}
