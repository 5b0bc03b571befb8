/*
 * Keeps each hero's gear and decides what is worn and what strength it gives. Wardrobe.Gears holds
 * the pieces, worn or not; the bag only refers to them by id, and a worn piece has no slot there.
 * Equipping and unequipping therefore move an id between a bag slot and Weapon or Armor and then
 * call Growth.Refresh, while Strengthen supplies the attributes of what is worn. At login Postpone
 * can hold back the bag's gear in Hoard, and Arrived delivers it in portions.
 */
using ClientCommon;

namespace Server;

/// <summary>Weapons and armour: owning and wearing them.</summary>
sealed partial class MainGears : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var wardrobe = hero.State<Wardrobe>();
        // Trimming comes first because the login carries the gear itself, with its open proposals.
        ForgetOldProposals(wardrobe);
        login.mainGears = wardrobe.Gears.ToArray();
        (login.equippedWeaponId, login.equippedArmorId) = (wardrobe.Weapon, wardrobe.Armor);
        (login.maxAcquisitionMainGearGrade, login.maxEquippedMainGearEnchantLevel) = (wardrobe.HighestGrade, wardrobe.HighestEnchant);
        (login.mainGearEnchantDailyCount, login.mainGearRefinementDailyCount, login.mainGearEnchantLevelSetNo) = (
            wardrobe.Enchants.On(Today),
            wardrobe.Refinements.On(Today),
            wardrobe.LevelSet
        );
    }

    /// <summary>
    /// Shortens a login that is too long for one message. The gear in the bag follows once the hero is in the world, as if it had just been
    /// found.
    /// </summary>
    public void Postpone(Hero hero, HeroLoginResponseBody login)
    {
        // Only gear lying in bag slots is held back; worn pieces have no slot and stay in the
        // login.
        var later = login.placedInventorySlots.Where(slot => slot.inventoryObject is PDMainGearInventoryObject).ToArray();
        var ids = later.Select(slot => ((PDMainGearInventoryObject)slot.inventoryObject).heroMainGearId).ToHashSet();
        login.placedInventorySlots = [.. login.placedInventorySlots.Except(later)];
        login.mainGears = [.. login.mainGears.Where(gear => !ids.Contains(gear.id))];
        hero.Moment<Hoard>().Rest = later;
    }

    public override void Arrived(Hero hero, Place place)
    {
        const int atOnce = 40;
        var (hoard, wardrobe) = (hero.Moment<Hoard>(), hero.Peek<Wardrobe>());
        // 95 postponed slots go out as 40, 40 and 15; an empty Rest sends nothing.
        foreach (var slots in hoard.Rest.Chunk(atOnce))
            Tell(hero, new SEBDropObjectLootedEventBody
            {
                heroMainGears =
                [
                    .. slots.Select(slot =>
                        wardrobe.Gears.Find(gear => gear.id == ((PDMainGearInventoryObject)slot.inventoryObject).heroMainGearId)!
                    ),
                ],
                changedInventorySlots = slots,
                maxAcquisitionMainGearGrade = wardrobe.HighestGrade,
            });
        // Cleared so that the next arrival doesn't send the same gear again.
        hoard.Rest = [];
    }

    public override void Describe(Hero hero, PDHero record)
    {
        var wardrobe = hero.Peek<Wardrobe>();
        (record.equippedWeapon, record.equippedArmor) = (Short(wardrobe, wardrobe.Weapon), Short(wardrobe, wardrobe.Armor));
    }

    /// <summary>
    /// Adds up four sources: base attributes of the worn pieces, their rolled bonuses, the
    /// activated level set, and the pair bonus when both pieces match.
    /// </summary>
    public override void Strengthen(Hero hero, Attrs attrs)
    {
        var wardrobe = hero.Peek<Wardrobe>();
        var worn = WornBy(wardrobe).ToArray();
        foreach (var gear in worn)
        {
            foreach (var row in Data.BaseAttrsOf(gear))
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
            foreach (var bonus in gear.optionAttrs ?? [])
                attrs.Add(bonus.attrId, Data.AttrValue(bonus.attrValueId));
        }
        foreach (var row in Data.Many(Data.Rows.mainGearEnchantLevelSetAttrs, row => row.setNo, wardrobe.LevelSet))
            attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
        // Two pieces of the same make form a set.
        if (
            worn.Select(gear => Data.MainGear(gear.mainGearId)).ToArray() is [{ } one, { } other]
            && (one.tier, one.grade, one.quality) == (other.tier, other.grade, other.quality)
        )
            foreach (
                var row in Data.Many(
                    Data.Rows.mainGearSetAttrs,
                    row => (row.tier, row.grade, row.quality),
                    (one.tier, one.grade, one.quality)
                )
            )
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    MainGearEquipResponseBody MainGearEquip(Hero hero, MainGearEquipCommandBody command)
    {
        var wardrobe = hero.State<Wardrobe>();
        // The piece must lie in the bag, so one that is already worn is refused.
        var slot = The<Inventory>()
            .Find(hero, thing => thing is PDMainGearInventoryObject gear && gear.heroMainGearId == command.heroMainGearId)
            ?? throw Refuse(Refusal.NotAllowed);
        var gear = wardrobe.Gears.Find(gear => gear.id == command.heroMainGearId) ?? throw Refuse(Refusal.NotAllowed);
        var row = Data.MainGear(gear.mainGearId) ?? throw Refuse(Refusal.NotAllowed);
        // Job 0 fits every hero; other gear needs the base job of the hero's current one.
        Require(row.jobId == 0 || row.jobId == Data.BaseJob(hero.Sheet.JobId), Refusal.NotAllowed);
        Require(hero.Sheet.Level >= Data.LevelOf(row), Refusal.NotAllowed);

        var before = Wear(wardrobe, row.mainGearType, gear.id);
        gear.owned = true;
        // The new piece leaves its slot before the old one is placed, so a swap works even with a
        // full bag.
        The<Inventory>().Empty(hero, slot.index);
        // -1 tells the client that no piece came back to the bag.
        var freed =
            before == default
                ? -1
                : The<Inventory>().Place(hero, new PDMainGearInventoryObject { heroMainGearId = before }, Refusal.NotAllowed).index;
        // Must follow Wear, because only worn pieces count for the record.
        RememberEnchants(wardrobe);
        Tell(InView(hero), new SEBHeroMainGearEquipEventBody { heroId = hero.Id, heroMainGear = Short(wardrobe, gear.id) });
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            mainGearOwned = true,
            maxEquippedMainGearEnchantLevel = wardrobe.HighestEnchant,
            changedInventorySlotIndex = freed,
            maxHp = maxHp,
            hp = hp,
        };
    }

    MainGearUnequipResponseBody MainGearUnequip(Hero hero, MainGearUnequipCommandBody command)
    {
        var wardrobe = hero.State<Wardrobe>();
        // The empty id is ruled out first: an unused Weapon or Armor holds the same value and
        // would otherwise match.
        Require(
            command.heroMainGearId != default && (wardrobe.Weapon == command.heroMainGearId || wardrobe.Armor == command.heroMainGearId),
            Refusal.NotAllowed
        );
        // Placed before the piece is taken off, so a full bag refuses with 101 while the gear is
        // still worn.
        var slot = The<Inventory>().Place(hero, new PDMainGearInventoryObject { heroMainGearId = command.heroMainGearId }, 101);
        if (wardrobe.Weapon == command.heroMainGearId)
            wardrobe.Weapon = default;
        else
            wardrobe.Armor = default;
        Tell(InView(hero), new SEBHeroMainGearUnequipEventBody { heroId = hero.Id, heroMainGearId = command.heroMainGearId });
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { changedInventorySlotIndex = slot.index, maxHp = maxHp, hp = hp };
    }

    /// <summary>Gives a new piece of gear, and returns it with its slot.</summary>
    public (PDFullHeroMainGear Gear, PDInventorySlot Slot) Give(Hero hero, int mainGearId, bool owned, int codeWhenFull)
    {
        var gear = new PDFullHeroMainGear { id = Guid.NewGuid(), mainGearId = mainGearId, owned = owned };
        // The roll looks up grade and tier through mainGearId, so that field has to be set before.
        gear.optionAttrs = RollBonuses(gear, []);
        // A full bag refuses here, before the wardrobe knows the piece, so no gear is left without
        // a slot.
        var slot = The<Inventory>().Place(hero, new PDMainGearInventoryObject { heroMainGearId = gear.id }, codeWhenFull);
        var wardrobe = hero.State<Wardrobe>();
        wardrobe.Gears.Add(gear);
        var grade = Data.MainGear(mainGearId)?.grade ?? 0;
        // The record doesn't fall: grade 2 after grade 4 leaves it at 4.
        wardrobe.HighestGrade = Math.Max(wardrobe.HighestGrade, grade);
        if (grade >= FamousGrade)
            The<Chatting>().Announce(hero, new PDMainGearAcquirementSystemMessage { mainGearId = mainGearId });
        return (gear, slot);
    }

    public int HighestGradeOf(Hero hero) => hero.Peek<Wardrobe>().HighestGrade;
    public int HighestEnchantOf(Hero hero) => hero.Peek<Wardrobe>().HighestEnchant;

    public (PDFullHeroMainGear? Weapon, PDFullHeroMainGear? Armor) Worn(Hero hero)
    {
        var wardrobe = hero.Peek<Wardrobe>();
        return (wardrobe.Gears.Find(gear => gear.id == wardrobe.Weapon), wardrobe.Gears.Find(gear => gear.id == wardrobe.Armor));
    }

    public int LevelSetOf(Hero hero) => hero.Peek<Wardrobe>().LevelSet;

    /// <summary>The best gear that champions of this job and level can wear.</summary>
    public (PDFullHeroMainGear? Weapon, PDFullHeroMainGear? Armor) Best(int jobId, int level)
    {
        // Jobs must match exactly, so rows open to every job (job 0) are left out unless jobId is
        // 0 itself. Sorting by falling level makes the first weapon and the first other piece the
        // best ones.
        var fitting = (Data.Rows.mainGears ?? [])
            .Where(row => row.jobId == jobId && Data.LevelOf(row) <= level)
            .OrderByDescending(Data.LevelOf)
            .ToArray();
        // Builds a loose piece with a fresh id that enters no wardrobe and gets no rolled bonuses;
        // null if no row fits.
        PDFullHeroMainGear? Of(bool weapon) =>
            Array.Find(fitting, row => IsWeapon(row.mainGearType) == weapon) is { } row
                ? new()
                {
                    id = Guid.NewGuid(),
                    mainGearId = row.mainGearId,
                    owned = true,
                }
                : null;
        return (Of(true), Of(false));
    }

    /// <summary>Updates the highest enchantment that the hero has ever worn.</summary>
    static void RememberEnchants(Wardrobe wardrobe) =>
        wardrobe.HighestEnchant = WornBy(wardrobe).Select(gear => gear.enchantLevel).Append(wardrobe.HighestEnchant).Max();

    /// <summary>
    /// Yields the worn pieces in the order of Gears, not weapon first. An unused place holds the
    /// empty id, which matches no piece that Give created.
    /// </summary>
    static IEnumerable<PDFullHeroMainGear> WornBy(Wardrobe wardrobe) =>
        wardrobe.Gears.Where(gear => gear.id == wardrobe.Weapon || gear.id == wardrobe.Armor);

    /// <summary>
    /// Gear without a data row is looked up as type 0; a type that has no row isn't a weapon.
    /// </summary>
    bool IsWeapon(PDFullHeroMainGear gear) => IsWeapon(Data.MainGear(gear.mainGearId)?.mainGearType ?? 0);

    bool IsWeapon(int mainGearType)
    {
        const int weapons = 1;
        return Data.One(Data.Rows.mainGearTypes, row => row.mainGearType, mainGearType)?.categoryId == weapons;
    }

    /// <summary>Equips a piece of gear and returns the id of the one it replaces.</summary>
    Guid Wear(Wardrobe wardrobe, int mainGearType, Guid id)
    {
        // Whatever isn't a weapon takes the armour place.
        var isWeapon = IsWeapon(mainGearType);
        var before = isWeapon ? wardrobe.Weapon : wardrobe.Armor;
        (wardrobe.Weapon, wardrobe.Armor) = isWeapon ? (id, wardrobe.Armor) : (wardrobe.Weapon, id);
        return before;
    }

    static PDHeroMainGear? Short(Wardrobe wardrobe, Guid id) =>
        wardrobe.Gears.Find(gear => gear.id == id) is { } gear ? new(gear.id, gear.mainGearId, gear.enchantLevel) : null;

    sealed class Hoard
    {
        public PDInventorySlot[] Rest = [];
    }

    sealed class Wardrobe
    {
        public List<PDFullHeroMainGear> Gears = [];
        /// <summary>
        /// Gear ids, the piece refined last at the end; each piece appears once.
        /// </summary>
        public List<Guid> Refined = [];
        /// <summary>
        /// The empty id means that nothing is worn in that place.
        /// </summary>
        public Guid Weapon, Armor;
        /// <summary>
        /// The two records keep their value when the gear is taken off or dismantled.
        /// </summary>
        public int HighestGrade, HighestEnchant, LevelSet;
        public DailyCount Enchants = new(), Refinements = new();
    }
}
