using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>Chests with random contents. What doesn't fit into the bag stays in its chest.</summary>
sealed class Boxes : Rules
{
    const int MainGearBox = 3, PickBox = 4;

    /// <summary>This answer can only carry slots, so the gear itself is sent as loot.</summary>
    MainGearBoxUseResponseBody MainGearBoxUse(Hero hero, MainGearBoxUseCommandBody command)
    {
        var haul = Open(hero, command.slotIndex, MainGearBox, command.useCount);
        if (haul.Slots.Length == 0)
            return new();
        var (gears, others) = (
            haul.Slots.Where(slot => slot.inventoryObject is PDMainGearInventoryObject).ToArray(),
            haul.Slots.Where(slot => slot.inventoryObject is not PDMainGearInventoryObject).ToArray()
        );
        Tell(hero, new SEBDropObjectLootedEventBody
        {
            heroMainGears = haul.Gears.ToArray(),
            maxAcquisitionMainGearGrade = The<MainGears>().HighestGradeOf(hero),
            changedInventorySlots = gears,
            lootedDropObjects = haul.Gears.Select(gear => new PDMainGearDropObject { id = gear.mainGearId, owned = gear.owned }).ToArray(),
        });
        // A piece of gear may take the slot of the last chest. Until the loot has arrived, that slot is empty.
        return new()
        {
            changedInventorySlots = others.Any(slot => slot.index == command.slotIndex)
                ? others
                : [.. others, new() { index = command.slotIndex }],
        };
    }

    PickBoxUseResponseBody PickBoxUse(Hero hero, PickBoxUseCommandBody command)
    {
        var haul = Open(hero, command.slotIndex, PickBox, command.useCount);
        return new()
        {
            changedInventorySlots = haul.Slots,
            changedHeroCreatureCards = haul.Cards.ToArray(),
            addedHeroMainGears = haul.Gears.ToArray(),
            addedHeroMountGears = haul.MountGears.ToArray(),
            maxAcquisitionMainGearGrade = The<MainGears>().HighestGradeOf(hero),
        };
    }

    /// <summary>
    /// Opens chests as long as there is room for anything that may be in them; otherwise a full bag would influence the contents. Without
    /// any room nothing changes, which the client reads as a full bag.
    /// </summary>
    Haul Open(Hero hero, int slotIndex, int itemType, int count)
    {
        var (bag, item, haul) = (The<Inventory>(), The<Inventory>().Usable(hero, slotIndex, itemType, count), new Haul());
        var lots = Game.Luck.Chests.GetValueOrDefault(item.itemId)?.Where(lot => hero.Sheet.Level >= lot.FromLevel).ToArray()
            ?? throw Refuse(101);
        for (var opened = 0; opened < count; opened++)
        {
            if (
                !Array.TrueForAll(lots, lot =>
                    lot.Cards > 0 || (lot.ItemId > 0 ? bag.HasRoom(hero, lot.ItemId, lot.Count, owned: true) : bag.FreeSlotsOf(hero) > 0)
                )
            )
                break;
            haul.Slots = bag.Current(hero, haul.Slots, [bag.TakeFrom(hero, slotIndex)], Give(hero, Pick(lots, lot => lot.Weight), haul));
        }
        return haul;
    }

    PDInventorySlot[] Give(Hero hero, Lot lot, Haul haul)
    {
        if (lot.ItemId > 0)
            return The<Inventory>().Give(hero, lot.ItemId, lot.Count, owned: true, 101);
        for (var i = 0; i < lot.Cards; i++)
            haul.Add(The<CreatureCards>().Give(hero, The<CreatureCards>().Draw()));
        if (lot.Cards > 0)
            return [];
        if (lot.MountGearId > 0)
        {
            var tack = The<MountGears>().Give(hero, lot.MountGearId, owned: true, 101);
            haul.MountGears.Add(tack.Gear);
            return [tack.Slot];
        }
        var gear = The<MainGears>().Give(hero, WearableBy(hero), owned: true, 101);
        haul.Gears.Add(gear.Gear);
        return [gear.Slot];
    }

    /// <summary>
    /// Gear for the hero's job, of the highest tier that it can already wear. About one piece in five is of a better grade.
    /// </summary>
    int WearableBy(Hero hero)
    {
        var (job, level) = (Data.BaseJob(hero.Sheet.JobId), hero.Sheet.Level);
        var fitting = (Data.Rows.mainGears ?? [])
            .Where(gear => (gear.jobId == job || gear.jobId == 0) && Data.LevelOf(gear) <= level)
            .ToArray();
        Require(fitting.Length > 0, 101);
        var best = fitting.Where(gear => gear.tier == fitting.Max(other => other.tier)).ToArray();
        var common = best.Min(gear => gear.grade);
        return Pick(best, gear => gear.grade == common ? 4 : 1).mainGearId;
    }

    sealed class Haul
    {
        public readonly List<PDFullHeroMainGear> Gears = [];
        public readonly List<PDHeroMountGear> MountGears = [];
        public readonly List<PDHeroCreatureCard> Cards = [];
        public PDInventorySlot[] Slots = [];

        /// <summary>If a card comes up again, the later entry has the right count.</summary>
        public void Add(PDHeroCreatureCard card)
        {
            Cards.RemoveAll(other => other.creatureCardId == card.creatureCardId);
            Cards.Add(card);
        }
    }
}
