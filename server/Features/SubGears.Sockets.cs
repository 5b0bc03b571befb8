/*
 * Moves soulstones and runes between the bag and the sockets of accessories, upgrades a stone in
 * its socket and activates the bonus set for the total stone level. A socket exists as a data row,
 * and what it holds is an entry with the same index in the gear's array; an empty socket has no
 * entry, and the array may be null. StrengthenBySockets turns the contents into attributes, so
 * each command changes the gear first and then calls Refresh for the new maximum HP.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>Soulstones and runes are put into the sockets of accessories, and can be taken out again.</summary>
sealed partial class SubGears
{
    /// <summary>
    /// Two meanings share 101, so the code can be understood only together with the command it
    /// answers: mounting uses DoesNotFit and unmounting BagIsFull.
    /// </summary>
    const int BagIsFull = 101, DoesNotFit = 101, IsMissing = 102;

    SoulstoneSocketMountResponseBody SoulstoneSocketMount(Hero hero, SoulstoneSocketMountCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        var socket = Data.One(
            Data.Rows.subGearSoulstoneSockets,
            row => (row.subGearId, row.socketIndex),
            (gear.subGearId, command.socketIndex)
        ) ?? throw Refuse(DoesNotFit);
        // An unknown item has no type and a gear without a level row has no grade. Both
        // comparisons are then false and the request is refused.
        Require(Data.Item(command.itemId)?.itemType == socket.itemType && LevelOf(gear)?.grade >= socket.requiredSubGearGrade, DoesNotFit);
        // The index must be free, as mounting doesn't replace a stone. A null array counts as
        // empty.
        Require(gear.equippedSoulstoneSockets?.Any(stone => stone.index == command.socketIndex) != true, DoesNotFit);
        // All checks on the socket come before this, so a stone that doesn't fit never leaves the
        // bag.
        var slot = The<Inventory>().Take(hero, command.itemId, 1, IsMissing)[0];
        gear.equippedSoulstoneSockets =
        [
            .. gear.equippedSoulstoneSockets ?? [],
            new() { index = command.socketIndex, itemId = command.itemId },
        ];
        return new() { changedInventorySlot = slot, maxHp = The<Growth>().Refresh(hero).MaxHp };
    }

    SoulstoneSocketUnmountResponseBody SoulstoneSocketUnmount(Hero hero, SoulstoneSocketUnmountCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        var stone = gear.equippedSoulstoneSockets?.FirstOrDefault(stone => stone.index == command.socketIndex)
            ?? throw Refuse(Refusal.NotAllowed);
        gear.equippedSoulstoneSockets = gear.equippedSoulstoneSockets.Except([stone]).ToArray();
        var slot = The<Inventory>().Give(hero, stone.itemId, 1, owned: true, BagIsFull)[0];
        // Refreshed after the stone has left the array, so that its attributes no longer count.
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { changedInventorySlot = slot, maxHp = maxHp, hp = hp };
    }

    /// <summary>Combines the stone in the socket with others from the bag to make the next size.</summary>
    MountedSoulstoneComposeResponseBody MountedSoulstoneCompose(Hero hero, MountedSoulstoneComposeCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        // The command's slotIndex is compared with the socket's index; it doesn't point into the
        // bag.
        var stone = gear.equippedSoulstoneSockets?.FirstOrDefault(stone => stone.index == command.slotIndex)
            ?? throw Refuse(Refusal.NotAllowed);
        // A stone that is no recipe's material can't grow any further and is refused.
        var recipe = Data.One(Data.Rows.itemCompositionRecipes, row => row.materialItemId, stone.itemId)
            ?? throw Refuse(Refusal.NotAllowed);
        hero.Sheet.PayGold(recipe.gold, 102);
        // The stone in the socket is one of the materials: a recipe for 3 takes 2 from the bag.
        var slots = The<Inventory>().Take(hero, stone.itemId, recipe.materialItemCount - 1, 101);
        // The entry is changed in place, so the new stone stays in the same socket.
        stone.itemId = recipe.itemId;
        Count(hero, Deed.Compose);
        return new() { changedInventorySlots = slots, gold = hero.Sheet.Gold, maxHp = The<Growth>().Refresh(hero).MaxHp };
    }

    RuneSocketMountResponseBody RuneSocketMount(Hero hero, RuneSocketMountCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        var socket = Data.One(Data.Rows.subGearRuneSockets, row => (row.subGearId, row.socketIndex), (gear.subGearId, command.socketIndex))
            ?? throw Refuse(DoesNotFit);
        // Unlike a soulstone socket, which has one item type, a rune socket can accept several,
        // listed in rows of their own. It also asks for a level of the gear instead of a grade.
        var types = Data.Many(
            Data.Rows.subGearRuneSocketAvailableItemTypes,
            row => (row.subGearId, row.socketIndex),
            (gear.subGearId, command.socketIndex)
        );
        Require(
            types.Any(row => row.itemType == Data.Item(command.itemId)?.itemType) && gear.level >= socket.requiredSubGearLevel,
            DoesNotFit
        );
        Require(gear.equippedRuneSockets?.Any(rune => rune.index == command.socketIndex) != true, DoesNotFit);
        var slot = The<Inventory>().Take(hero, command.itemId, 1, IsMissing)[0];
        gear.equippedRuneSockets = [.. gear.equippedRuneSockets ?? [], new() { index = command.socketIndex, itemId = command.itemId }];
        return new() { changedInventorySlot = slot, maxHp = The<Growth>().Refresh(hero).MaxHp };
    }

    RuneSocketUnmountResponseBody RuneSocketUnmount(Hero hero, RuneSocketUnmountCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        var rune = gear.equippedRuneSockets?.FirstOrDefault(rune => rune.index == command.socketIndex) ?? throw Refuse(Refusal.NotAllowed);
        gear.equippedRuneSockets = gear.equippedRuneSockets.Except([rune]).ToArray();
        // The rune goes back to the bag as an owned item, whatever it was before it was mounted.
        var slot = The<Inventory>().Give(hero, rune.itemId, 1, owned: true, BagIsFull)[0];
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { changedInventorySlot = slot, maxHp = maxHp, hp = hp };
    }

    SubGearSoulstoneLevelSetActivateResponseBody SubGearSoulstoneLevelSetActivate(
        Hero hero,
        SubGearSoulstoneLevelSetActivateCommandBody command
    )
    {
        var jewelry = hero.State<Jewelry>();
        var set = Data.One(Data.Rows.subGearSoulstoneLevelSets, row => row.setNo, command.setNo) ?? throw Refuse(Refusal.NotAllowed);
        // Adds up the levels of the stones in equipped gears: stones of level 3, 4 and 5 make 12,
        // enough for a set that requires 12. Gears that aren't worn and unknown items add nothing.
        var total = jewelry
            .Gears.Where(gear => gear.equipped)
            .SelectMany(gear => gear.equippedSoulstoneSockets ?? [])
            .Sum(stone => Data.Item(stone.itemId)?.level ?? 0);
        Require(total >= set.requiredTotalLevel, Refusal.NotAllowed);
        // One number is stored, so activating a set replaces the one before.
        jewelry.LevelSet = set.setNo;
        return new() { maxHp = The<Growth>().Refresh(hero).MaxHp };
    }

    /// <summary>Adds what the sockets hold: an item's first value is the attribute, its first long value the amount.</summary>
    void StrengthenBySockets(PDFullHeroSubGear gear, Attrs attrs)
    {
        // Stones and runes count alike, and items without a data row are skipped. longValue1 isn't
        // added directly but goes through Data.AttrValue, which supplies the amount.
        foreach (
            var itemId in (gear.equippedSoulstoneSockets ?? [])
                .Select(stone => stone.itemId)
                .Concat((gear.equippedRuneSockets ?? []).Select(rune => rune.itemId))
        )
            if (Data.Item(itemId) is { } item)
                attrs.Add(item.value1, Data.AttrValue(item.longValue1));
    }
}
