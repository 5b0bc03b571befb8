/*
 * Turns items from the bag into values on the hero's sheet or into other items. The use commands
 * go through Open, which lets the Inventory check the slot, takes the items and returns their
 * total worth for the handler to credit. Merit and experience are credited through Ranks and
 * Growth instead, and have daily limits that are checked before Open takes anything. Composing
 * takes another path: ItemCompose makes one piece, ItemComposeTotally works out the largest
 * number, and both leave payment and exchange to Compose.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>Items that turn into something else at once: gold, diamonds, points, experience, or a better item.</summary>
[StoredAs("Pouches")]
sealed class ItemUse : Rules
{
    /// <summary>
    /// Item types as the game data has them. Usable compares them with the item in the slot, so a
    /// command can't open an item of another type.
    /// </summary>
    const int ExpPotion = 6, Gold = 18, OwnDia = 19, HonorPoint = 20, ExploitPoint = 21, SpiritStone = 31;

    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        login.expPotionDailyUseCount = hero.State<Thirst>().ExpPotions.On(Today);

    GoldItemUseResponseBody GoldItemUse(Hero hero, GoldItemUseCommandBody command)
    {
        var (worth, slot) = Open(hero, command.slotIndex, Gold, command.useCount);
        hero.Sheet.Gold += worth;
        return new() { gold = hero.Sheet.Gold, maxGold = hero.Sheet.MaxGold, changedInventorySlot = slot };
    }

    OwnDiaItemUseResponseBody OwnDiaItemUse(Hero hero, OwnDiaItemUseCommandBody command)
    {
        var (worth, slot) = Open(hero, command.slotIndex, OwnDia, command.useCount);
        return new() { ownDia = hero.Sheet.OwnDia += worth, changedInventorySlot = slot };
    }

    HonorPointItemUseResponseBody HonorPointItemUse(Hero hero, HonorPointItemUseCommandBody command)
    {
        var (worth, slot) = Open(hero, command.slotIndex, HonorPoint, command.useCount);
        return new() { honorPoint = hero.Sheet.HonorPoint += worth, changedInventorySlot = slot };
    }

    /// <summary>Items whose merit would be beyond the daily limit stay in the bag.</summary>
    ExploitPointItemUseResponseBody ExploitPointItemUse(Hero hero, ExploitPointItemUseCommandBody command)
    {
        var left = The<Ranks>().MeritLeftOf(hero);
        Require(left > 0, 101);
        // The hero must hold the full number asked for, even if fewer are used up in the end.
        var item = The<Inventory>().Usable(hero, command.slotIndex, ExploitPoint, command.useCount);
        // Rounds up to the number of items that reach the limit. With 250 left and 100 per item,
        // 249 / 100 + 1 gives 3; with 200 left it gives 2. This relies on left being above 0, as
        // required before, and an item worth 0 can't cause a division by zero.
        var needed = (left - 1) / Math.Max(1, item.value1) + 1;
        var (worth, slot) = Open(hero, command.slotIndex, ExploitPoint, Math.Min(command.useCount, needed));
        // The last item may reach beyond the limit: in the example with 250 left, three items pass
        // on a worth of 300.
        The<Ranks>().GainMerit(hero, worth);
        return new()
        {
            date = Today,
            exploitPoint = hero.Sheet.ExploitPoint,
            dailyExploitPoint = The<Ranks>().MeritTodayOf(hero),
            changedInventorySlot = slot,
        };
    }

    SpiritStoneItemUseResponseBody SpiritStoneItemUse(Hero hero, SpiritStoneItemUseCommandBody command)
    {
        var (worth, slot) = Open(hero, command.slotIndex, SpiritStone, command.useCount);
        return new() { spiritStone = hero.Sheet.SpiritStone += worth, changedInventorySlot = slot };
    }

    ExpPotionUseResponseBody ExpPotionUse(Hero hero, ExpPotionUseCommandBody command)
    {
        var thirst = hero.State<Thirst>();
        // With 5 allowed and 3 used today, at most 2 more pass. A count of zero or less gets
        // through here but is refused by Usable inside Open.
        Require(command.useCount <= VipOf(hero).expPotionUseMaxCount - thirst.ExpPotions.On(Today), 102);
        var (worth, slot) = Open(hero, command.slotIndex, ExpPotion, command.useCount);
        var gained = The<Growth>().Gain(hero, worth);
        // Whether the hero can gain anything is known only from the result of Gain, so this check
        // follows it. The daily count grows only after it has passed.
        Require(gained > 0, 101);
        thirst.ExpPotions.Add(Today, command.useCount);
        var sheet = hero.Sheet;
        return new()
        {
            date = Today,
            expPotinDailyUseCount = thirst.ExpPotions.On(Today),
            changedInventorySlot = slot,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
        };
    }

    ItemComposeResponseBody ItemCompose(Hero hero, ItemComposeCommandBody command) =>
        new() { changedInventorySlots = Compose(hero, command.materialItemId, command.owned, 1), gold = hero.Sheet.Gold };

    /// <summary>Composes as many as the material and the gold allow.</summary>
    ItemComposeTotallyResponseBody ItemComposeTotally(Hero hero, ItemComposeTotallyCommandBody command)
    {
        var recipe = Data.One(Data.Rows.itemCompositionRecipes, row => row.materialItemId, command.materialItemId)
            ?? throw Refuse(Refusal.NotAllowed);
        // Counts only the chosen kind, bound or unbound, so Compose won't have to fall back on the
        // other one here.
        var most = The<Inventory>().CountOf(hero, recipe.materialItemId, command.owned) / Math.Max(1, recipe.materialItemCount);
        // The scarcer of material and gold decides. 25 pieces at 10 each allow 2, but 900 gold at
        // 500 each allows only 1. A recipe without a price is limited by the material alone, which
        // also avoids dividing by zero.
        var count = recipe.gold > 0 ? (int)Math.Min(most, hero.Sheet.Gold / recipe.gold) : most;
        Require(count > 0, Refusal.NotAllowed);
        return new() { changedInventorySlots = Compose(hero, command.materialItemId, command.owned, count), gold = hero.Sheet.Gold };
    }

    PDInventorySlot[] Compose(Hero hero, int materialItemId, bool owned, int count)
    {
        var recipe = Data.One(Data.Rows.itemCompositionRecipes, row => row.materialItemId, materialItemId)
            ?? throw Refuse(Refusal.NotAllowed);
        var (bag, need) = (The<Inventory>(), recipe.materialItemCount * count);
        // The chosen kind is used first. The rest may be of the other kind, and then the result is bound.
        var chosen = Math.Min(need, bag.CountOf(hero, materialItemId, owned));
        // Widened to long before multiplying, because price times count could exceed an int.
        hero.Sheet.PayGold((long)recipe.gold * count, 102);
        var taken = bag.Take(hero, materialItemId, chosen, 101, owned);
        // Fills up from the other kind. If 5 are needed and 3 of the chosen kind are there, 2 come
        // from here; if nothing is missing, Take gets 0 and changes no slot.
        var added = bag.Take(hero, materialItemId, need - chosen, 101, !owned);
        Count(hero, Deed.Compose, count);
        // The result is unbound only if all the material was. Taking may empty a slot that the new
        // item then fills, so Current reports each slot once, as it is at the end.
        return bag.Current(hero, taken, added, bag.Give(hero, recipe.itemId, count, owned || chosen < need, 101));
    }

    /// <summary>Takes the items and returns their total value.</summary>
    (int Worth, PDInventorySlot Slot) Open(Hero hero, int slotIndex, int itemType, int count)
    {
        var item = The<Inventory>().Usable(hero, slotIndex, itemType, count);
        // TakeFrom doesn't check the slot itself and relies on Usable having done so just before.
        return (item.value1 * count, The<Inventory>().TakeFrom(hero, slotIndex, count));
    }

    /// <summary>
    /// Potions used, counted per day, so the limit starts afresh with a new date.
    /// </summary>
    sealed class Thirst
    {
        public DailyCount ExpPotions = new();
    }
}
