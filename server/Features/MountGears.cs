/*
 * Keeps each hero's mount gear, rolls its bonuses, and runs the recipes that turn materials and
 * gold into gear boxes. A piece is recorded once in Tack, and its id then links it either to a bag
 * slot or to the Worn list. Equipping and unequipping move the id between those two. Strengthen
 * adds up the attributes of worn pieces only, so a change to Worn or to a bonus is followed by
 * Growth's Refresh, whose HP values go into the answer. Requests are checked with Require or a
 * thrown Refuse, mostly before anything is changed.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Gear for mounts: bridle, saddle, horseshoes and blanket, one of each kind.</summary>
sealed class MountGears : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var tack = hero.State<Tack>();
        (login.mountGears, login.equippedMountGears, login.mountGearRefinementDailyCount) = (
            tack.Gears.ToArray(),
            tack.Worn.ToArray(),
            tack.Refinements.On(Today)
        );
    }

    /// <summary>
    /// Only pieces whose id is in Worn count; those in the bag give nothing. A piece without a data
    /// row adds no base attributes, but its rolled bonuses still count.
    /// </summary>
    public override void Strengthen(Hero hero, Attrs attrs)
    {
        var tack = hero.Peek<Tack>();
        foreach (var gear in tack.Gears.Where(gear => tack.Worn.Contains(gear.id)))
        {
            if (RowOf(gear) is { } row)
                attrs.Add(
                    Data,
                    row.maxHpAttrValueId,
                    row.physicalOffenseAttrValueId,
                    row.magicalOffenseAttrValueId,
                    row.physicalDefenseAttrValueId,
                    row.magicalDefenseAttrValueId
                );
            foreach (var bonus in gear.optionAttrs ?? [])
                attrs.Add(bonus.attrId, Data.AttrValue(bonus.attrValueId));
        }
    }

    /// <summary>Gives a new piece of gear, and returns it with its slot.</summary>
    public (PDHeroMountGear Gear, PDInventorySlot Slot) Give(Hero hero, int mountGearId, bool owned, int codeWhenFull)
    {
        // The new id is the link between Tack.Gears, Tack.Worn and the bag object, so two pieces
        // with the same mountGearId stay distinct.
        var gear = new PDHeroMountGear { id = Guid.NewGuid(), mountGearId = mountGearId, owned = owned };
        // Bonuses are numbered from 0, so a count of 3 gives indexes 0, 1 and 2. MountGearRefine
        // later finds a bonus by that number.
        gear.optionAttrs = Enumerable.Range(0, Data.Config.mountGearOptionAttrCount).Select(Roll).ToArray();
        hero.State<Tack>().Gears.Add(gear);
        return (gear, The<Inventory>().Place(hero, new PDMountGearInventoryObject { heroMountGearId = gear.id }, codeWhenFull));
    }

    MountGearEquipResponseBody MountGearEquip(Hero hero, MountGearEquipCommandBody command)
    {
        var (tack, gear) = (hero.State<Tack>(), GearOf(hero, command.heroMountGearId));
        var (bag, row) = (The<Inventory>(), RowOf(gear) ?? throw Refuse(Refusal.NotAllowed));
        // Worn gear has no bag slot, so equipping a piece that is already worn is refused here.
        var slot = SlotOf(hero, gear) ?? throw Refuse(Refusal.NotAllowed);
        // The higher of two levels decides: gear for level 40 in a place that opens at 55 needs
        // level 55. A place without a row in mountGearSlots asks for nothing extra.
        Require(
            hero.Sheet.Level
                >= Math.Max(
                    row.requiredHeroLevel,
                    Data.One(Data.Rows.mountGearSlots, place => place.slotIndex, PlaceOf(row))?.openHeroLevel ?? 0
                ),
            Refusal.NotAllowed
        );
        // Looks for the worn piece in the same place. It has to be found before Worn changes, or
        // the new piece itself could match.
        var before = tack.Gears.Find(other => tack.Worn.Contains(other.id) && PlaceOf(RowOf(other)) == PlaceOf(row));
        // The new piece leaves the bag first, so that the old one can go into the freed slot even
        // when the bag was full. With no old piece the client gets -1 as the slot.
        bag.Empty(hero, slot.index);
        var freed =
            before == null ? -1 : bag.Place(hero, new PDMountGearInventoryObject { heroMountGearId = before.id }, Refusal.NotAllowed).index;
        tack.Worn.Remove(before?.id ?? default);
        tack.Worn.Add(gear.id);
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { changedInventorySlotIndex = freed, maxHp = maxHp, hp = hp };
    }

    MountGearUnequipResponseBody MountGearUnequip(Hero hero, MountGearUnequipCommandBody command)
    {
        // Remove returns false for an id that isn't worn, so this one call both checks the request
        // and takes the piece off.
        Require(hero.State<Tack>().Worn.Remove(command.heroMountGearId), Refusal.NotAllowed);
        var slot = The<Inventory>().Place(hero, new PDMountGearInventoryObject { heroMountGearId = command.heroMountGearId }, 101);
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { changedInventorySlotIndex = slot.index, maxHp = maxHp, hp = hp };
    }

    /// <summary>Rerolls one bonus. The new one replaces the old one at once.</summary>
    MountGearRefineResponseBody MountGearRefine(Hero hero, MountGearRefineCommandBody command)
    {
        var (tack, gear) = (hero.State<Tack>(), GearOf(hero, command.heroMountGearId));
        // Searches by the bonus's own index, not by its position in the array. A piece without
        // bonuses gives -1 and is refused.
        var place = Array.FindIndex(gear.optionAttrs ?? [], bonus => bonus.index == command.optionAttrIndex);
        Require(place >= 0, Refusal.NotAllowed);
        // The comparison is strict: with a limit of 3, counts 0 to 2 pass and the fourth attempt
        // of the day is refused. It comes before Take, so no item is spent on a refused attempt.
        Require(tack.Refinements.On(Today) < VipOf(hero).mountGearRefinementMaxCount, 101);
        var slot = The<Inventory>().Take(hero, Data.Config.mountGearRefinementItemId, 1, 101)[0];
        tack.Refinements.Add(Today);
        // The new bonus keeps the old index, so the same bonus can be found and rerolled again.
        gear.optionAttrs![place] = Roll(command.optionAttrIndex);
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            date = Today,
            mountGearRefinementDailyCount = tack.Refinements.On(Today),
            changedHeroMountGearOptionAttr = gear.optionAttrs[place],
            changedInventorySlot = slot,
            maxHp = maxHp,
            hp = hp,
        };
    }

    MountGearPickBoxMakeResponseBody MountGearPickBoxMake(Hero hero, MountGearPickBoxMakeCommandBody command) =>
        new() { changedInventorySlots = Make(hero, RecipeOf(command.mountGearPickBoxItemId), 1), gold = hero.Sheet.Gold };

    /// <summary>Makes as many as the materials and the gold allow.</summary>
    MountGearPickBoxMakeTotallyResponseBody MountGearPickBoxMakeTotally(Hero hero, MountGearPickBoxMakeTotallyCommandBody command)
    {
        var recipe = RecipeOf(command.mountGearPickBoxItemId);
        // The scarcest ingredient decides. With 10 and 7 materials in the bag, 3 and 2 needed for
        // each box, and 500 gold at 200 each, the quotients are 3, 3 and 2, so 2 boxes are made.
        // The gold quotient is capped before the cast to int.
        var most = MaterialsOf(recipe).Select(material => The<Inventory>().CountOf(hero, material.ItemId) / material.Count)
            .Append(recipe.gold > 0 ? (int)Math.Min(int.MaxValue, hero.Sheet.Gold / recipe.gold) : int.MaxValue).Min();
        // 0 means that something is lacking. int.MaxValue is what remains when a recipe needs
        // neither materials nor gold, and would otherwise ask for an endless number of boxes.
        Require(most is > 0 and < int.MaxValue, Refusal.NotAllowed);
        return new() { changedInventorySlots = Make(hero, recipe, most), gold = hero.Sheet.Gold };
    }

    /// <summary>
    /// Both box commands end here. The level is checked first, then gold is paid, materials are
    /// taken and the boxes are given, each step with its own refusal code.
    /// </summary>
    PDInventorySlot[] Make(Hero hero, WPDMountGearPickBoxRecipe recipe, int count)
    {
        var bag = The<Inventory>();
        Require(hero.Sheet.Level >= recipe.requiredHeroLevel, 105);
        // The cast comes before the multiplication, because a product such as 50,000 * 100,000
        // doesn't fit in an int.
        hero.Sheet.PayGold((long)recipe.gold * count, 104);
        // One code per material; the fourth shares the third's.
        var taken = MaterialsOf(recipe)
            .Select((material, i) => bag.Take(hero, material.ItemId, material.Count * count, 101 + Math.Min(i, 2)))
            .ToArray();
        // ToArray has already run each Take, so the materials are gone before the boxes need room.
        return bag.Current(hero, [.. taken, bag.Give(hero, recipe.itemId, count, recipe.owned, 106)]);
    }

    /// <summary>
    /// Drops materials whose id or count is 0, which also keeps MountGearPickBoxMakeTotally from
    /// dividing by zero. Make numbers its codes by position in this shortened list.
    /// </summary>
    static (int ItemId, int Count)[] MaterialsOf(WPDMountGearPickBoxRecipe recipe) =>
        new[]
        {
            (recipe.materialItem1Id, recipe.materialItem1Count), (recipe.materialItem2Id, recipe.materialItem2Count),
            (recipe.materialItem3Id, recipe.materialItem3Count), (recipe.materialItem4Id, recipe.materialItem4Count),
        }.Where(material => material is { Item1: > 0, Item2: > 0 }).ToArray();

    /// <summary>Removes a piece of gear from the bag for good, when it is sold.</summary>
    public void Remove(Hero hero, PDHeroMountGear gear)
    {
        // Throws for a worn piece, since that has no bag slot. This keeps Worn from pointing at
        // gear that no longer exists.
        The<Inventory>().Empty(hero, (SlotOf(hero, gear) ?? throw Refuse(Refusal.NotAllowed)).index);
        hero.State<Tack>().Gears.Remove(gear);
    }

    public PDHeroMountGear GearOf(Hero hero, Guid id) =>
        hero.State<Tack>().Gears.Find(gear => gear.id == id) ?? throw Refuse(Refusal.NotAllowed);

    /// <summary>
    /// Null when the data has no such gear. Strengthen then skips the base attributes, while
    /// MountGearEquip refuses.
    /// </summary>
    public WPDMountGear? RowOf(PDHeroMountGear gear) => Data.One(Data.Rows.mountGears, row => row.mountGearId, gear.mountGearId);

    PDInventorySlot? SlotOf(Hero hero, PDHeroMountGear gear) =>
        The<Inventory>().Find(hero, thing => thing is PDMountGearInventoryObject { heroMountGearId: var id } && id == gear.id);

    WPDMountGearPickBoxRecipe RecipeOf(int itemId) =>
        Data.One(Data.Rows.mountGearPickBoxRecipes, row => row.itemId, itemId) ?? throw Refuse(Refusal.NotAllowed);

    /// <summary>
    /// Goes from the gear's type to the slot index of that type. The result is -1 if the type isn't
    /// found; a null row is looked up as type 0.
    /// </summary>
    int PlaceOf(WPDMountGear? row) => Data.One(Data.Rows.mountGearTypes, type => type.type, row?.type ?? 0)?.slotIndex ?? -1;

    /// <summary>
    /// Draws among the bonuses of tier 0, with Weight handed to Pick. Amount is stored as
    /// attrValueId, so it is a key that Strengthen looks up with Data.AttrValue, not the attribute
    /// value itself.
    /// </summary>
    PDHeroMountGearOptionAttr Roll(int index)
    {
        const int tack = 0;
        var bonus = Pick(Game.Luck.Bonuses.Where(bonus => bonus.Tier == tack).ToArray(), bonus => bonus.Weight);
        return new() { index = index, grade = bonus.Grade, attrId = bonus.AttrId, attrValueId = bonus.Amount };
    }

    /// <summary>
    /// Gears holds worn and unworn pieces alike, and Worn only ids from it. MountGearEquip keeps
    /// Worn to one piece for each place.
    /// </summary>
    sealed class Tack
    {
        public List<PDHeroMountGear> Gears = [];
        public List<Guid> Worn = [];
        public DailyCount Refinements = new();
    }
}
