/*
 * Keeps each hero's accessories in a Jewelry state and turns the worn ones into attributes. Give
 * creates a gear and puts a matching object into the inventory; SubGearEquip and SubGearUnequip
 * then trade that object against the equipped flag, so a worn gear takes up no slot. Both end with
 * Growth.Refresh, and Strengthen adds what WornBy yields, plus the level set's bonus. Login
 * converts saved gears for good, while WornBy converts on the fly for heroes who are looked at
 * earlier.
 */
using ClientCommon;

namespace Server;

/// <summary>Accessories such as rings and belts: owning and wearing them.</summary>
sealed partial class SubGears : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var jewelry = hero.State<Jewelry>();
        // The converted gears replace the stored list, so later calls to GearOf change the
        // converted objects and not the old ones.
        jewelry.Gears = jewelry.Gears.ConvertAll(Renewed);
        (login.subGears, login.subGearSoulstoneLevelSetNo) = (jewelry.Gears.ToArray(), jewelry.LevelSet);
    }

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        foreach (var gear in WornBy(hero))
        {
            foreach (
                var row in Data.Many(
                    Data.Rows.subGearAttrValues,
                    row => (row.subGearId, row.level, row.quality),
                    (gear.subGearId, gear.level, gear.quality)
                )
            )
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
            StrengthenBySockets(gear, attrs);
        }
        // The set bonus depends on the stored LevelSet alone and is added once, after the loop,
        // however many gears are worn.
        foreach (var row in Data.Many(Data.Rows.subGearSoulstoneLevelSetAttrs, row => row.setNo, hero.Peek<Jewelry>().LevelSet))
            attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    /// <summary>Gives an accessory, and returns it with its slot. A hero can have only one of each kind.</summary>
    public (PDFullHeroSubGear Gear, PDInventorySlot Slot)? Give(Hero hero, int subGearId, int codeWhenFull)
    {
        var gears = hero.State<Jewelry>().Gears;
        if (gears.Exists(gear => gear.subGearId == subGearId))
            return null;
        // quality stays 0, the same value that Renewed gives to converted gears.
        var gear = new PDFullHeroSubGear { subGearId = subGearId, level = 1 };
        gears.Add(gear);
        return (gear, The<Inventory>().Place(hero, new PDSubGearInventoryObject { subGearId = subGearId }, codeWhenFull));
    }

    SubGearEquipResponseBody SubGearEquip(Hero hero, SubGearEquipCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        // A worn gear has no object in the inventory, so a second attempt to equip it finds no
        // slot and is refused.
        var slot = The<Inventory>().Find(hero, thing => thing is PDSubGearInventoryObject { subGearId: var id } && id == gear.subGearId)
            ?? throw Refuse(Refusal.NotAllowed);
        The<Inventory>().Empty(hero, slot.index);
        gear.equipped = true;
        return new() { maxHp = The<Growth>().Refresh(hero).MaxHp };
    }

    SubGearUnequipResponseBody SubGearUnequip(Hero hero, SubGearUnequipCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        Require(gear.equipped, Refusal.NotAllowed);
        var slot = The<Inventory>().Place(hero, new PDSubGearInventoryObject { subGearId = gear.subGearId }, 101);
        gear.equipped = false;
        // Refresh comes after the flag has changed, since WornBy leaves out gears that aren't
        // equipped.
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { changedInventorySlotIndex = slot.index, maxHp = maxHp, hp = hp };
    }

    public IEnumerable<PDFullHeroSubGear> AllOf(Hero hero) => hero.Peek<Jewelry>().Gears;

    public IEnumerable<PDFullHeroSubGear> WornBy(Hero hero) => hero.Peek<Jewelry>().Gears.Where(gear => gear.equipped).Select(Renewed);

    /// <summary>The accessories that a champion of this level wears.</summary>
    public PDFullHeroSubGear[] Usual(int level) =>
        (Data.Rows.subGearLevels ?? [])
            .Where(row => row.level <= level)
            .GroupBy(row => row.subGearId)
        .Select(rows => new PDFullHeroSubGear { subGearId = rows.Key, level = rows.Max(row => row.level), equipped = true }).ToArray();

    /// <summary>Converts old saved games, in which every level had several qualities. Others may look at a hero before its next login.</summary>
    PDFullHeroSubGear Renewed(PDFullHeroSubGear gear)
    {
        if (QualityOf(gear, gear.quality) != null)
            return gear;
        // The copy leaves the stored gear untouched, which matters to WornBy: it only peeks at the
        // state.
        var renewed = gear.CopyTo(new PDFullHeroSubGear());
        renewed.quality = 0;
        return renewed;
    }

    public int LevelSetOf(Hero hero) => hero.Peek<Jewelry>().LevelSet;

    /// <summary>
    /// Hands out the stored object itself, so what a caller sets on it, such as equipped, lasts in
    /// the hero's state.
    /// </summary>
    public static PDFullHeroSubGear GearOf(Hero hero, int subGearId) =>
        hero.State<Jewelry>().Gears.Find(gear => gear.subGearId == subGearId) ?? throw Refuse(Refusal.NotAllowed);

    sealed class Jewelry
    {
        public List<PDFullHeroSubGear> Gears = [];
        public int LevelSet;
    }
}
