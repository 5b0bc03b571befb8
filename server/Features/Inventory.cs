using ClientCommon;

namespace Server;

/// <summary>What a hero carries. Other features give and take items here and send the changed slots along.</summary>
sealed class Inventory : Rules
{
    /// <summary>How much fits while the game data says nothing about it.</summary>
    const int LeastSlots = 30;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var bag = hero.State<Bag>();
        (login.placedInventorySlots, login.paidInventorySlotCount) = (bag.Slots.ToArray(), bag.PaidSlots);
    }

    InventorySlotExtendResponseBody InventorySlotExtend(Hero hero, InventorySlotExtendCommandBody command)
    {
        var (bag, sheet) = (hero.State<Bag>(), hero.Sheet);
        Require(command.extendSlotCount > 0 && Data.SlotPrice(bag.PaidSlots, command.extendSlotCount) != null, 101);
        var price = Data.SlotPrice(bag.PaidSlots, command.extendSlotCount)!.Value;
        Require(sheet.OwnDia + sheet.UnOwnDia >= price, 102);
        sheet.PayDia(price);
        bag.PaidSlots += command.extendSlotCount;
        return new() { paidInventorySlotCount = bag.PaidSlots, ownDia = sheet.OwnDia, unOwnDia = sheet.UnOwnDia };
    }

    /// <summary>Puts an item on its stacks and then into free slots. Refused with the code when not all of it fits.</summary>
    public PDInventorySlot[] Give(Hero hero, int itemId, int count, bool owned, int codeWhenFull)
    {
        var (bag, changed, most) = (hero.State<Bag>(), new List<PDInventorySlot>(), Math.Max(1, Data.StackOf(itemId)));
        while (count > 0)
        {
            var slot = bag.Slots.Find(slot => slot.inventoryObject is PDItemInventoryObject item && item.itemId == itemId && item.owned == owned && item.count < most)
                ?? Place(hero, new PDItemInventoryObject { itemId = itemId, owned = owned }, codeWhenFull);
            var stack = (PDItemInventoryObject)slot.inventoryObject;
            var moved = Math.Min(count, most - stack.count);
            (stack.count, count) = (stack.count + moved, count - moved);
            changed.Add(slot);
        }
        return changed.ToArray();
    }

    /// <summary>Takes an item, what is bound to the hero first. Refused with the code when there is too little.</summary>
    public PDInventorySlot[] Take(Hero hero, int itemId, int count, int codeWhenShort)
    {
        var (bag, changed) = (hero.State<Bag>(), new List<PDInventorySlot>());
        var stacks = bag.Slots.Where(slot => slot.inventoryObject is PDItemInventoryObject item && item.itemId == itemId)
            .OrderByDescending(slot => ((PDItemInventoryObject)slot.inventoryObject).owned).ToArray();
        Require(stacks.Sum(slot => ((PDItemInventoryObject)slot.inventoryObject).count) >= count, codeWhenShort);
        foreach (var slot in stacks.TakeWhile(_ => count > 0))
        {
            var stack = (PDItemInventoryObject)slot.inventoryObject;
            var taken = Math.Min(count, stack.count);
            (stack.count, count) = (stack.count - taken, count - taken);
            changed.Add(stack.count > 0 ? slot : Empty(hero, slot.index));
        }
        return changed.ToArray();
    }

    /// <summary>Takes one item out of a slot.</summary>
    public PDInventorySlot TakeFrom(Hero hero, int slotIndex)
    {
        var slot = hero.State<Bag>().Slots.Find(slot => slot.index == slotIndex)!;
        return --((PDItemInventoryObject)slot.inventoryObject).count > 0 ? slot : Empty(hero, slotIndex);
    }

    public PDItemInventoryObject? ItemIn(Hero hero, int slotIndex) => hero.Peek<Bag>().Slots.Find(slot => slot.index == slotIndex)?.inventoryObject as PDItemInventoryObject;

    public bool HasRoom(Hero hero, int itemId, int count, bool owned)
    {
        var (slots, most) = (hero.Peek<Bag>().Slots, Math.Max(1, Data.StackOf(itemId)));
        var onStacks = slots.Select(slot => slot.inventoryObject).OfType<PDItemInventoryObject>().Where(item => item.itemId == itemId && item.owned == owned).Sum(item => most - item.count);
        return onStacks + (SlotsOf(hero) - slots.Count) * most >= count;
    }

    /// <summary>Puts something into the first free slot.</summary>
    public PDInventorySlot Place(Hero hero, PDInventoryObject thing, int codeWhenFull)
    {
        var slots = hero.State<Bag>().Slots;
        var free = Enumerable.Range(0, SlotsOf(hero)).Except(slots.Select(slot => slot.index)).Cast<int?>().FirstOrDefault() ?? throw Refuse(codeWhenFull);
        var slot = new PDInventorySlot { index = free, inventoryObject = thing };
        slots.Add(slot);
        return slot;
    }

    /// <summary>The slot that holds something, if one does.</summary>
    public PDInventorySlot? Find(Hero hero, Predicate<PDInventoryObject> fits) => hero.State<Bag>().Slots.Find(slot => fits(slot.inventoryObject));

    /// <summary>Clears a slot; the client is told by a slot with nothing in it.</summary>
    public PDInventorySlot Empty(Hero hero, int index)
    {
        hero.State<Bag>().Slots.RemoveAll(slot => slot.index == index);
        return new() { index = index };
    }

    int SlotsOf(Hero hero) => Math.Max(LeastSlots, Data.Level(hero.Sheet.Level)?.inventorySlotAccCount ?? 0) + hero.State<Bag>().PaidSlots;

    sealed class Bag
    {
        public List<PDInventorySlot> Slots = [];
        public int PaidSlots;
    }
}
