using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>What a hero carries. Other features give and take items through this and include the changed slots in their answers.</summary>
sealed class Inventory : Rules
{
    /// <summary>The number of slots if the game data doesn't say otherwise.</summary>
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
        sheet.PayDia(price, 102);
        bag.PaidSlots += command.extendSlotCount;
        return new() { paidInventorySlotCount = bag.PaidSlots, ownDia = sheet.OwnDia, unOwnDia = sheet.UnOwnDia };
    }

    /// <summary>Adds an item to existing stacks, then to free slots. Refuses with the code if not all of it fits.</summary>
    public PDInventorySlot[] Give(Hero hero, int itemId, int count, bool owned, int codeWhenFull)
    {
        var (bag, changed, most) = (hero.State<Bag>(), new List<PDInventorySlot>(), Math.Max(1, Data.StackOf(itemId)));
        while (count > 0)
        {
            var slot = bag.Slots.Find(slot =>
                slot.inventoryObject is PDItemInventoryObject item && item.itemId == itemId && item.owned == owned && item.count < most
            ) ?? Place(hero, new PDItemInventoryObject { itemId = itemId, owned = owned }, codeWhenFull);
            var stack = (PDItemInventoryObject)slot.inventoryObject;
            var moved = Math.Min(count, most - stack.count);
            (stack.count, count) = (stack.count + moved, count - moved);
            changed.Add(slot);
        }
        return changed.ToArray();
    }

    /// <summary>Gives the item rewards with these ids.</summary>
    public PDInventorySlot[] Give(Hero hero, IEnumerable<long> itemRewardIds, int codeWhenFull) =>
        Current(
            hero,
            itemRewardIds
                .Select(Data.ItemReward)
                .OfType<WPDItemReward>()
                .SelectMany(reward => Give(hero, reward.itemId, reward.itemCount, reward.itemOwned, codeWhenFull))
                .ToArray()
        );

    /// <summary>
    /// Takes an item, bound ones first, or only bound or only unbound ones. Refuses with the code if there aren't enough.
    /// </summary>
    public PDInventorySlot[] Take(Hero hero, int itemId, int count, int codeWhenShort, bool? owned = null)
    {
        var (bag, changed) = (hero.State<Bag>(), new List<PDInventorySlot>());
        var stacks = bag
            .Slots.Where(slot =>
                slot.inventoryObject is PDItemInventoryObject item && item.itemId == itemId && (owned ?? item.owned) == item.owned
            )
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

    /// <summary>Takes items from a slot. The caller has checked that it holds enough.</summary>
    public PDInventorySlot TakeFrom(Hero hero, int slotIndex, int count = 1)
    {
        var slot = hero.State<Bag>().Slots.Find(slot => slot.index == slotIndex)!;
        return (((PDItemInventoryObject)slot.inventoryObject).count -= count) > 0 ? slot : Empty(hero, slotIndex);
    }

    /// <summary>
    /// Checks the item that a hero wants to use: it must be of this type, be there in this number, and fit the hero's level.
    /// </summary>
    public WPDItem Usable(Hero hero, int slotIndex, int itemType, int count = 1)
    {
        Require(count > 0 && ItemIn(hero, slotIndex)?.count >= count, Refusal.NotAllowed);
        var (item, level) = (Data.Item(ItemIn(hero, slotIndex)!.itemId), hero.Peek<HeroSheet>().Level);
        Require(
            item?.itemType == itemType
                && level >= item.requiredMinHeroLevel
                && (item.requiredMaxHeroLevel == 0 || level <= item.requiredMaxHeroLevel),
            Refusal.NotAllowed
        );
        return item;
    }

    /// <summary>Merges the slots changed by several steps: each appears once, in its final state.</summary>
    public PDInventorySlot[] Current(Hero hero, params PDInventorySlot[][] changes) =>
        changes
            .SelectMany(slots => slots)
            .Select(slot => slot.index)
            .Distinct()
            .Select(index => SlotAt(hero, index) ?? new() { index = index })
            .ToArray();

    public PDInventorySlot? SlotAt(Hero hero, int index) => hero.State<Bag>().Slots.Find(slot => slot.index == index);

    public int CountOf(Hero hero, int itemId, bool? owned = null) =>
        hero.Peek<Bag>()
            .Slots.Select(slot => slot.inventoryObject)
            .OfType<PDItemInventoryObject>()
            .Where(item => item.itemId == itemId && (owned ?? item.owned) == item.owned)
            .Sum(item => item.count);

    public PDItemInventoryObject? ItemIn(Hero hero, int slotIndex) =>
        hero.Peek<Bag>().Slots.Find(slot => slot.index == slotIndex)?.inventoryObject as PDItemInventoryObject;

    public int FreeSlotsOf(Hero hero) => SlotsOf(hero) - hero.Peek<Bag>().Slots.Count;

    public bool HasRoom(Hero hero, int itemId, int count, bool owned) => SlotsFor(hero, itemId, count, owned) <= FreeSlotsOf(hero);

    /// <summary>How many free slots this many items need beyond existing stacks.</summary>
    public int SlotsFor(Hero hero, int itemId, int count, bool owned)
    {
        var (slots, most) = (hero.Peek<Bag>().Slots, Math.Max(1, Data.StackOf(itemId)));
        var onStacks = slots
            .Select(slot => slot.inventoryObject)
            .OfType<PDItemInventoryObject>()
            .Where(item => item.itemId == itemId && item.owned == owned)
            .Sum(item => most - item.count);
        return count <= onStacks ? 0 : (count - onStacks - 1) / most + 1;
    }

    /// <summary>Puts something into the first free slot.</summary>
    public PDInventorySlot Place(Hero hero, PDInventoryObject thing, int codeWhenFull)
    {
        var slots = hero.State<Bag>().Slots;
        var free = Enumerable.Range(0, SlotsOf(hero)).Except(slots.Select(slot => slot.index)).Cast<int?>().FirstOrDefault()
            ?? throw Refuse(codeWhenFull);
        var slot = new PDInventorySlot { index = free, inventoryObject = thing };
        slots.Add(slot);
        return slot;
    }

    /// <summary>The slot whose content matches, or null.</summary>
    public PDInventorySlot? Find(Hero hero, Predicate<PDInventoryObject> fits) =>
        hero.State<Bag>().Slots.Find(slot => fits(slot.inventoryObject));

    /// <summary>Clears a slot. The client is told by a slot without content.</summary>
    public PDInventorySlot Empty(Hero hero, int index)
    {
        hero.State<Bag>().Slots.RemoveAll(slot => slot.index == index);
        return new() { index = index };
    }

    int SlotsOf(Hero hero) => Math.Max(LeastSlots, Data.Level(hero.Sheet.Level)?.inventorySlotAccCount ?? 0) + hero.State<Bag>().PaidSlots;

    internal sealed class Bag
    {
        public List<PDInventorySlot> Slots = [];
        public int PaidSlots;
    }
}
