/*
 * Moves things between a hero's bag and a warehouse, and sells more warehouse slots. Each command
 * first checks the hero's VIP level through RequireOpen. Shelves lists only the filled slots, each
 * with its own index, so taking something out frees its number and Place hands out the lowest free
 * one. Items are split over stacks by Store, while gear is converted by Stored and Carried and
 * takes a slot of its own.
 */
using ClientCommon;

namespace Server;

/// <summary>Storage for things that a hero wants to keep but not to carry.</summary>
sealed class Warehouses : Rules
{
    /// <summary>
    /// The refusal code for lack of room, in the warehouse as well as in the bag.
    /// </summary>
    const int IsFull = 101;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var store = hero.State<Shelves>();
        (login.placedWarehouseSlots, login.paidWarehouseSlotCount) = (store.Slots.ToArray(), store.PaidSlots);
    }

    WarehouseDepositResponseBody WarehouseDeposit(Hero hero, WarehouseDepositCommandBody command)
    {
        RequireOpen(hero);
        var (bag, changed) = (The<Inventory>(), new List<PDWarehouseSlot>());
        // Without Distinct an index sent twice would be stored twice, since the bag is emptied
        // only later. One empty slot refuses the whole command before anything is stored.
        var slots = (command.inventorySlotIndices ?? [])
            .Distinct()
            .Select(index => bag.SlotAt(hero, index) ?? throw Refuse(Refusal.NotAllowed))
            .ToArray();
        foreach (var slot in slots)
            changed.AddRange(Store(hero, slot.inventoryObject));
        // Two deposits can end up in the same warehouse stack, so the changed slots are reported
        // without repeats.
        return new()
        {
            changedInventorySlots = slots.Select(slot => bag.Empty(hero, slot.index)).ToArray(),
            changedWarehouseSlots = changed.Distinct().ToArray(),
        };
    }

    WarehouseWithdrawResponseBody WarehouseWithdraw(Hero hero, WarehouseWithdrawCommandBody command)
    {
        RequireOpen(hero);
        var (bag, slots) = (The<Inventory>(), hero.State<Shelves>().Slots);
        var slot = slots.Find(slot => slot.index == command.warehouseSlotIndex) ?? throw Refuse(Refusal.NotAllowed);
        slots.Remove(slot);
        // Items go back by count and gear as a single object. The warehouse slot is returned with
        // only its index, as it now holds nothing.
        return new()
        {
            cangedInvetorySlots = slot.warehouseObject is PDItemWarehouseObject item
                ? bag.Give(hero, item.itemId, item.count, item.owned, IsFull)
                : [bag.Place(hero, Carried(slot.warehouseObject), IsFull)],
            changedWarehouseSlot = new() { index = slot.index },
        };
    }

    WarehouseSlotExtendResponseBody WarehouseSlotExtend(Hero hero, WarehouseSlotExtendCommandBody command)
    {
        RequireOpen(hero);
        var (store, sheet) = (hero.State<Shelves>(), hero.Sheet);
        // Takes the price rows that follow the slots already bought: with 2 paid and 3 wanted,
        // those for slots 3, 4 and 5. This relies on the table being in ascending order.
        var prices = (Data.Rows.warehouseSlotExtendRecipes ?? [])
            .Where(row => row.slotCount > store.PaidSlots)
            .Take(command.extendSlotCount)
            .ToArray();
        // Zero has to be refused by itself, because it would match zero price rows. Fewer rows
        // than wanted means that the hero asks for more slots than are on sale.
        Require(command.extendSlotCount > 0 && prices.Length == command.extendSlotCount, 101);
        sheet.PayDia(prices.Sum(row => row.dia), 102);
        store.PaidSlots += command.extendSlotCount;
        return new() { paidWarehouseSlotCount = store.PaidSlots, ownDia = sheet.OwnDia, unOwnDia = sheet.UnOwnDia };
    }

    void RequireOpen(Hero hero) => Require(VipOf(hero).vipLevel >= Data.Config.warehouseRequiredVipLevel, Refusal.NotAllowed);

    /// <summary>Items are added to existing stacks first.</summary>
    IEnumerable<PDWarehouseSlot> Store(Hero hero, PDInventoryObject thing)
    {
        if (thing is not PDItemInventoryObject item)
            return [Place(hero, Stored(thing))];
        // At least 1 per stack, or a stack size of 0 would move nothing and the loop would never
        // end.
        var (changed, left, most) = (new List<PDWarehouseSlot>(), item.count, Math.Max(1, Data.StackOf(item.itemId)));
        // With stacks of 20, 30 items and a stack holding 15, the loop moves 5, then 20 into a new
        // slot, then 5 into another.
        while (left > 0)
        {
            // Owned and unowned items never share a stack. A new slot starts with count 0 and is
            // filled below.
            var slot = hero.State<Shelves>()
                .Slots.Find(slot =>
                    slot.warehouseObject is PDItemWarehouseObject stack
                    && stack.itemId == item.itemId
                    && stack.owned == item.owned
                    && stack.count < most
                )
                ?? Place(hero, new PDItemWarehouseObject { itemId = item.itemId, owned = item.owned });
            var stack = (PDItemWarehouseObject)slot.warehouseObject;
            var moved = Math.Min(left, most - stack.count);
            (stack.count, left) = (stack.count + moved, left - moved);
            changed.Add(slot);
        }
        return changed;
    }

    PDWarehouseSlot Place(Hero hero, PDWarehouseObject thing)
    {
        var store = hero.State<Shelves>();
        // With 10 free and 2 paid slots the indices run from 0 to 11. The cast to int? makes a
        // full warehouse give null, since a plain 0 would look like the first slot.
        var free = Enumerable
            .Range(0, Data.Config.freeWarehouseSlotCount + store.PaidSlots)
            .Except(store.Slots.Select(slot => slot.index))
            .Cast<int?>()
            .FirstOrDefault()
            ?? throw Refuse(IsFull);
        store.Slots.Add(new() { index = free, warehouseObject = thing });
        return store.Slots[^1];
    }

    static PDWarehouseObject Stored(PDInventoryObject thing) => thing switch
    {
        PDMainGearInventoryObject gear => new PDMainGearWarehouseObject { heroMainGearId = gear.heroMainGearId },
        PDSubGearInventoryObject gear => new PDSubGearWarehouseObject { subGearId = gear.subGearId },
        PDMountGearInventoryObject gear => new PDMountGearWarehouseObject { heroMountGearId = gear.heroMountGearId },
        _ => throw Refuse(Refusal.NotAllowed),
    };

    /// <summary>
    /// Mirrors Stored, so a new kind of gear needs a case in both.
    /// </summary>
    static PDInventoryObject Carried(PDWarehouseObject thing) => thing switch
    {
        PDMainGearWarehouseObject gear => new PDMainGearInventoryObject { heroMainGearId = gear.heroMainGearId },
        PDSubGearWarehouseObject gear => new PDSubGearInventoryObject { subGearId = gear.subGearId },
        PDMountGearWarehouseObject gear => new PDMountGearInventoryObject { heroMountGearId = gear.heroMountGearId },
        _ => throw Refuse(Refusal.NotAllowed),
    };

    sealed class Shelves
    {
        /// <summary>
        /// In order of storing, not of index, so look slots up by their index field.
        /// </summary>
        public List<PDWarehouseSlot> Slots = [];
        public int PaidSlots;
    }
}
