/*
 * Handles the requests that change or destroy gear a hero already owns. Pieces are looked up
 * through GearOf, which refuses ids outside the hero's own wardrobe, and conditions are checked
 * with Require. Changes that can affect worn gear or its level set are followed by Growth.Refresh,
 * whose health values go into the response. Remove takes a piece out of both bag and wardrobe, so
 * that no slot points to missing gear.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Improving gear: enchanting it, transferring properties to another piece, and dismantling it.</summary>
sealed partial class MainGears
{
    /// <summary>From this level on, successes are announced to all players.</summary>
    const int Famous = 10;

    /// <summary>The same for the grade of gear that a hero gets.</summary>
    const int FamousGrade = 4;

    MainGearEnchantResponseBody MainGearEnchant(Hero hero, MainGearEnchantCommandBody command)
    {
        var (wardrobe, gear) = (hero.State<Wardrobe>(), GearOf(hero, command.heroMainGearId));
        var level = EnchantLevel(gear.enchantLevel);
        // The current level needs a chance above zero and a row for the level after it; the
        // topmost level has no next row and is refused.
        Require(level is { nextSuccessRate: > 0 } && EnchantLevel(gear.enchantLevel + 1) != null, 101);
        Require(wardrobe.Enchants.On(Today) < VipOf(hero).mainGearEnchantMaxCount, 103);
        var slots = PayForEnchant(hero, level, command.usePenaltyPreventItem);
        // Payment and the daily count come before the roll, so a failed attempt uses them up as
        // well.
        wardrobe.Enchants.Add(Today);

        // The roll is 0 to 9999, so a rate of 2500 succeeds in a quarter of cases and 10000 in
        // all. A failure costs one level only where the level has a penalty and the player didn't
        // ask for the protecting item.
        var succeeds = Random.Next(10_000) < level.nextSuccessRate;
        if (succeeds)
            Raise(hero, wardrobe, gear);
        else if (level.penaltyPreventEnabled && !command.usePenaltyPreventItem)
            gear.enchantLevel--;
        Count(hero, Deed.Enchant);
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            date = Today,
            isSuccess = succeeds,
            enchantLevel = gear.enchantLevel,
            maxEquippedMainGearEnchantLevel = wardrobe.HighestEnchant,
            enchantDailyCount = wardrobe.Enchants.On(Today),
            changedInventorySlots = slots,
            maxHp = maxHp,
            hp = hp,
        };
    }

    /// <summary>Swaps the enchantment, the bonuses or both between two pieces of the same kind. Nothing is lost.</summary>
    MainGearTransitResponseBody MainGearTransit(Hero hero, MainGearTransitCommandBody command)
    {
        var (target, material) = (GearOf(hero, command.targetHeroMainGearId), GearOf(hero, command.materialHeroMainGearId));
        Require(target != material && IsWeapon(target) == IsWeapon(material), Refusal.NotAllowed);
        Require(command.isEnchantLevelTransit || command.isOptionAttrTransit, Refusal.NotAllowed);
        if (command.isEnchantLevelTransit)
            (target.enchantLevel, material.enchantLevel) = (material.enchantLevel, target.enchantLevel);
        if (command.isOptionAttrTransit)
        {
            Require(target.optionAttrs?.Length == material.optionAttrs?.Length, Refusal.NotAllowed);
            (target.optionAttrs, material.optionAttrs) = (material.optionAttrs, target.optionAttrs);
            // Open proposals belonged to the bonuses that have just moved away.
            target.refinements = material.refinements = [];
        }
        target.owned = material.owned = true;
        // A worn piece may have received the higher level, so the record is checked after the
        // swap.
        RememberEnchants(hero.State<Wardrobe>());
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            targetOwned = true,
            targetEnchantLevel = target.enchantLevel,
            targetOptionAttrs = target.optionAttrs,
            materialOwned = true,
            materialEnchantLevel = material.enchantLevel,
            materialOptionAttrs = material.optionAttrs,
            maxHp = maxHp,
            hp = hp,
        };
    }

    MainGearDisassembleResponseBody MainGearDisassemble(Hero hero, MainGearDisassembleCommandBody command)
    {
        // Distinct keeps an id sent twice from being paid for twice; ToArray resolves every id
        // before the first piece is removed.
        var gears = (command.targetHeroMainGearIds ?? []).Distinct().Select(id => GearOf(hero, id)).ToArray();
        Require(gears.Length > 0 && gears.Length <= Math.Max(1, Data.Config.mainGearDisassembleSlotCount), Refusal.NotAllowed);
        // Slots are emptied first, so the results can use the freed room.
        var slots = gears.Select(gear => Remove(hero, gear)).ToArray();
        var gains = gears.Select(gear => Data.MainGear(gear.mainGearId)).OfType<WPDMainGear>()
            .SelectMany(row =>
                Data.Many(Data.Rows.mainGearDisassembleAvailableResultEntries, entry => (entry.tier, entry.grade), (row.tier, row.grade))
            )
            .SelectMany(entry => The<Inventory>().Give(hero, entry.itemId, entry.itemCount, entry.itemOwned, Refusal.NotAllowed)).ToArray();
        return new() { changedInventorySlots = The<Inventory>().Current(hero, slots, gains) };
    }

    MainGearEnchantLevelSetActivateResponseBody MainGearEnchantLevelSetActivate(
        Hero hero,
        MainGearEnchantLevelSetActivateCommandBody command
    )
    {
        var wardrobe = hero.State<Wardrobe>();
        var set = Data.One(Data.Rows.mainGearEnchantLevelSets, row => row.setNo, command.setNo) ?? throw Refuse(Refusal.NotAllowed);
        // The worn pieces count together: levels 7 and 6 give 13, enough for a set that requires
        // 12.
        Require(WornBy(wardrobe).Sum(gear => gear.enchantLevel) >= set.requiredTotalEnchantLevel, Refusal.NotAllowed);
        wardrobe.LevelSet = set.setNo;
        return new() { maxHp = The<Growth>().Refresh(hero).MaxHp };
    }

    /// <summary>Removes a piece of gear from the bag for good, when it is sold or dismantled.</summary>
    public PDInventorySlot Remove(Hero hero, PDFullHeroMainGear gear)
    {
        // Worn gear has no slot in the bag, so it is refused here and has to be taken off first.
        var slot = The<Inventory>().Find(hero, thing => thing is PDMainGearInventoryObject { heroMainGearId: var id } && id == gear.id)
            ?? throw Refuse(Refusal.NotAllowed);
        hero.State<Wardrobe>().Gears.Remove(gear);
        return The<Inventory>().Empty(hero, slot.index);
    }

    public PDFullHeroMainGear GearOf(Hero hero, Guid id) =>
        hero.State<Wardrobe>().Gears.Find(gear => gear.id == id) ?? throw Refuse(Refusal.NotAllowed);

    PDInventorySlot[] PayForEnchant(Hero hero, WPDMainGearEnchantLevel level, bool isProtected)
    {
        var step = Data.One(Data.Rows.mainGearEnchantSteps, row => row.step, level.step) ?? throw Refuse(101);
        var slots = The<Inventory>().Take(hero, step.nextEnchantMaterialItemId, 1, 102);
        // The protecting item is taken only at levels that have a penalty; elsewhere asking for it
        // costs nothing.
        return isProtected && level.penaltyPreventEnabled
            ? The<Inventory>().Current(hero, slots, The<Inventory>().Take(hero, step.nextEnchantPenaltyPreventItemId, 1, 102))
            : slots;
    }

    /// <summary>
    /// Raises the level before updating the record and comparing with Famous, so both see the new
    /// value: going from 9 to 10 is the first success that is announced.
    /// </summary>
    void Raise(Hero hero, Wardrobe wardrobe, PDFullHeroMainGear gear)
    {
        gear.enchantLevel++;
        RememberEnchants(wardrobe);
        if (gear.enchantLevel >= Famous)
            The<Chatting>()
                .Announce(hero, new PDMainGearEnchantmentSystemMessage { mainGearId = gear.mainGearId, enchantLevel = gear.enchantLevel });
    }

    WPDMainGearEnchantLevel? EnchantLevel(int level) => Data.One(Data.Rows.mainGearEnchantLevels, row => row.enchantLevel, level);
}
