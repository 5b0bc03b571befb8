/*
 * Handles two kinds of usable item. A potion heals at once in HpPotionUse, while a return scroll
 * starts a timed reading through TimedWork that ends in GoHome or, if it is broken off, in Stop.
 * In both cases the item leaves the inventory only at the end, after the checks have passed. The
 * waiting times of both are kept for each hero in Waits.
 */
using ClientCommon;

namespace Server;

/// <summary>Potions, and the scroll that leads home.</summary>
sealed class Potions : Rules
{
    const int HpPotion = 1, ReturnScroll = 2;

    /// <summary>These two items stand for their whole kind: their values determine the waiting times.</summary>
    const int AnyPotion = 101, AnyScroll = 201;

    HpPotionUseResponseBody HpPotionUse(Hero hero, HpPotionUseCommandBody command)
    {
        var (sheet, wait) = (hero.Sheet, hero.Moment<Waits>());
        var itemId = ItemIn(hero, command.inventorySlotIndex, HpPotion);
        Require(sheet.Hp > 0, 101);
        Require(wait.Potion <= Now, 102);
        var max = The<Growth>().MaxHpOf(hero);
        Require(sheet.Hp < max, 103);
        // Heals by ten-thousandths of the maximum: with a maximum of 5,000 and a value2 of 3,000
        // it adds 1,500, but never goes beyond the maximum. The product is a long because it could
        // overflow an int.
        sheet.Hp = (int)Math.Min(max, sheet.Hp + (long)max * Data.Item(itemId)!.value2 / 10_000);
        wait.Potion = Now + TimeSpan.FromSeconds(Data.Item(AnyPotion)?.value1 ?? 0);
        Tell(InView(hero), new SEBHeroHpRestoredEventBody { heroId = hero.Id, hp = sheet.Hp });
        return new() { changedInventorySlot = The<Inventory>().TakeFrom(hero, command.inventorySlotIndex), hp = sheet.Hp };
    }

    void ReturnScrollUse(Hero hero, ReturnScrollUseCommandBody command)
    {
        // The id isn't needed here. GoHome looks at the slot again when the reading ends.
        ItemIn(hero, command.inventorySlotIndex, ReturnScroll);
        Require(hero.Sheet.Hp > 0 && hero.Place is { IsContinent: true }, 101);
        Require(hero.Moment<Waits>().Scroll <= Now, 102);
        Require(!The<Battle>().IsFighting(hero), 103);
        The<Transformations>().End(hero, isOver: false); // its client shows it reading as itself
        The<TimedWork>()
            .Begin(this, hero, Data.Item(AnyScroll)?.value2 ?? 0, () => GoHome(hero, command.inventorySlotIndex), () => Stop(hero));
        Tell(InView(hero), new SEBHeroReturnScrollUseStartEventBody { heroId = hero.Id });
    }

    void ReturnScrollUseCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    void Stop(Hero hero)
    {
        Tell(hero, new SEBReturnScrollUseCancelEventBody());
        Tell(InView(hero), new SEBHeroReturnScrollUseCancelEventBody { heroId = hero.Id });
    }

    void GoHome(Hero hero, int slotIndex)
    {
        // The scroll may have been sold while it was being read.
        if (The<Inventory>().ItemIn(hero, slotIndex) is not { } scroll || Data.Item(scroll.itemId)?.itemType != ReturnScroll)
        {
            Stop(hero);
            return;
        }
        // The wait starts when the reading succeeds, so a scroll that was broken off can be tried
        // again at once.
        hero.Moment<Waits>().Scroll = Now + TimeSpan.FromSeconds(Data.Item(AnyScroll)?.value1 ?? 0);
        Tell(InView(hero), new SEBHeroReturnScrollUseFinishedEventBody { heroId = hero.Id });
        // Comes before the event, which reads the target continent from the sheet.
        The<Continents>().SendToSafety(hero);
        Tell(hero, new SEBReturnScrollUseFinishedEventBody
        {
            changedInventorySlot = The<Inventory>().TakeFrom(hero, slotIndex),
            targetContinentId = hero.Sheet.ContinentId,
            targetNationId = Continents.NationShownTo(hero),
        });
    }

    ContinentEnterForReturnScrollUseResponseBody ContinentEnterForReturnScrollUse(Hero hero) =>
        new() { entranceInfo = The<Continents>().Arrive(hero) };

    int ItemIn(Hero hero, int slotIndex, int itemType) => The<Inventory>().Usable(hero, slotIndex, itemType).itemId;

    sealed class Waits : ILasting
    {
        public DateTimeOffset Potion, Scroll;
    }
}
