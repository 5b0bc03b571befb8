/*
 * Plays through the bag and the pages beside it: using, buying, selling, disassembling, combining
 * and storing. Prepare fills the bag on the server, and each test then opens a page, taps cells
 * and compares the counts the client has afterwards. Cells are addressed by their position among
 * the slots shown, which shifts when things arrive or a page filters them, so CellOf has to be
 * asked again after each change. Several tests use an item by a direct command while a page is
 * open, as the game does when the hero acts on his own.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The bag and what can be done with its contents: use, sell, disassemble, combine and store.</summary>
public sealed class BagTests : PageTest
{
    /// <summary>
    /// Cells ends without a number; add the index of the cell.
    /// </summary>
    const string Page = "Inventory/ImageBack/", Cells = Page + "Scroll View/Viewport/Content/InventorySlot";
    const string Info = "PopupItemInfoRight/ImageBackground/ImageButtonBack/UseButtonList/";
    /// <summary>
    /// The three differ in grade, which decides what is put on the bench together and what needs a
    /// question.
    /// </summary>
    const int Sword = 1101, FineSword = 1102, EpicSword = 1104;

    static CsGameData World => CsGameData.Instance;

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.OwnDia, hero.Sheet.Gold) = (30, 1000, 10_000);
        Game.The<Inventory>().Give(hero, Ids.Item.LargePotion, 1, owned: true, 0); // in the first slot, which using it frees
        foreach (var gear in (int[])[Sword, Sword, FineSword, EpicSword])
            Game.The<MainGears>().Give(hero, gear, owned: true, 0);
        // Combining takes three stones. The 7 rubies are enough for two and leave one over, while
        // neither stack of jade, bound or unbound, is enough without the other.
        foreach (
            var (item, count, owned) in ((int, int, bool)[])
                [
                    (Ids.Item.SmallPotion, 20, true),
                    (Ids.Item.WeaponBox, 1, true),
                    (Ids.Item.Potion, 5, true),
                    (Ids.Item.RubySoulstone, 7, true),
                    (Ids.Item.JadeSoulstone, 2, true),
                    (Ids.Item.JadeSoulstone, 2, false),
                    (Ids.Item.Bait, 1, true),
                    (Ids.Item.BountyNotice, 1, true),
                ]
        )
            Game.The<Inventory>().Give(hero, item, count, owned, 0);
    }

    /// <summary>The cell of an item among those that the bag is showing.</summary>
    string CellOf(int item, bool owned = true, Func<CsInventorySlot, bool>? shown = null) =>
        Me.Do(() =>
            Cells
            + World
                .MyHeroInfo!.InventorySlotList.Where(shown ?? (_ => true))
                .ToList()
        .FindIndex(slot =>
            slot.EnType == EnInventoryObjectType.Item
            && slot.InventoryObjectItem!.Item.ItemId == item
            && slot.InventoryObjectItem.Owned == owned
        )
);

    /// <summary>
    /// Counts used slots and not pieces: a stack of 20 potions is one.
    /// </summary>
    int Things => Me.Do(() => World.MyHeroInfo!.InventorySlotList.Count);
    int Gears(int id) => Me.Do(() => World.MyHeroInfo!.HeroMainGearList.Count(gear => gear.MainGear.MainGearId == id));

    /// <summary>
    /// Sets both sides, as client and server keep the health separately and a potion is of no use
    /// to a healthy hero.
    /// </summary>
    void Wound()
    {
        Me.Do(() => World.MyHeroInfo!.Hp = 1);
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Hp = 1);
    }

    [Fact]
    public void The_selected_potion_is_used_even_if_new_items_have_arrived()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Picture("bag");
        Wound();
        // CellOf counts through the slots in the order of the list. For an item that isn't there
        // the index is -1, and the path leads to no cell.
        Tap(CellOf(Ids.Item.SmallPotion));
        Picture("bag-potion");
        var before = CellOf(Ids.Item.SmallPotion);
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(World.MyHeroInfo!.GetInventorySlotByItemId(Ids.Item.WeaponBox)!.Index, 1));
        Steps(8);
        // Makes sure that the contents of the box have really moved the potion; otherwise the rest
        // would prove nothing.
        Assert.NotEqual(before, CellOf(Ids.Item.SmallPotion));
        Tap(Info + "ButtonUse");
        // One small potion of 20 is gone and its neighbours are untouched, so the selection
        // followed the item and not the cell.
        Assert.Equal(
            (19, 5, 7),
            (
                Me.Hero.GetItemCount(Ids.Item.SmallPotion),
                Me.Hero.GetItemCount(Ids.Item.Potion),
                Me.Hero.GetItemCount(Ids.Item.RubySoulstone)
            )
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_click_follows_an_item_that_new_ones_have_just_moved()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        var before = CellOf(Ids.Item.SmallPotion);
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(World.MyHeroInfo!.GetInventorySlotByItemId(Ids.Item.WeaponBox)!.Index, 1));
        // Stops as soon as the cell has changed, because the tap has to come before a player could
        // have noticed.
        Until(() => CellOf(Ids.Item.SmallPotion) != before);
        Steps(1);
        TapTooSoon(before);
        // Another item is in the old cell by now, but the player aimed at the potion.
        Assert.Contains("Small potion", Read("PopupItemInfoRight/ImageBackground/TextItemName"));
    }

    [Fact]
    public void The_page_of_an_item_stays_open_while_the_hero_drinks_a_potion()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Wound();
        Tap(CellOf(Ids.Item.WeaponBox));
        Lag = 60;
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(Ids.Item.SmallPotion)!.Index, 1));
        // The request for the potion is still waiting for its answer here. Whatever becomes of
        // this tap, the page of the box must remain for the next one.
        TapQuickly(Info + "ButtonUse");
        Lag = 1;
        Steps(8);
        Tap(Info + "ButtonUse");
        Assert.Equal((19, 0), (Me.Hero.GetItemCount(Ids.Item.SmallPotion), Me.Hero.GetItemCount(Ids.Item.WeaponBox)));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_bag_closes_when_the_player_calls_the_hero_away_but_not_for_his_next_bait()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(CellOf(Ids.Item.BountyNotice));
        Tap(Info + "ButtonUse");
        Steps(8);
        // The notice sends the hero off, so the bag would be in the way.
        Assert.False(Me.Shown(Cells + 0));
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        // Sent directly and not through the page, like the bait an angler takes by himself.
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(Ids.Item.Bait)!.Index, 1));
        Steps(8);
        Assert.True(Me.Hero.GetItemCount(Ids.Item.Bait) == 0 && Me.Shown(Cells + 0));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_player_reads_on_when_the_angler_takes_his_next_bait()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(CellOf(Ids.Item.Potion));
        // With full health the potion isn't used, so the tap below gets no result that the page
        // could wait for.
        Me.Do(() => Me.Hero.Hp = Me.Hero.MaxHp);
        Tap(Info + "ButtonUse"); // he doesn't need it now
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(Ids.Item.Bait)!.Index, 1));
        Until(() => Me.Hero.GetItemCount(Ids.Item.Bait) == 0);
        Steps(3);
        // The use of the bait must not be mistaken for the answer to the tap on the potion, which
        // would close the page.
        Assert.True(Me.Shown(Info + "ButtonUse"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Details_of_an_item_close_when_the_player_goes_on_to_the_warehouse()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(CellOf(Ids.Item.Potion));
        Assert.True(Me.Shown(Info + "ButtonUse"));
        Tap("ImageBackGround/ToggleList/Toggle2");
        Assert.True(Me.Shown("WareHouse/ImageBack"));
        Assert.False(Me.Shown(Info + "ButtonUse"));
        Assert.True(Me.Shown(Cells + 0));
        Assert.Empty(Me.Errors);
    }

    /// <summary>Cells are only created as they come into view, but the scroll bar allows for all of them.</summary>
    [Fact]
    public void Scrolling_to_the_end_shows_the_last_slot_of_the_bag()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        // Cells count from 0, and the slots still for sale have cells too, so the last index is
        // the maximum less one.
        var last = Cells + (Me.Do(() => World.MyHeroInfo!.InventorySlotMaxCount) - 1);
        // Without this check the test would pass even if all cells were created at once.
        Assert.False(Me.Shown(last));
        ScrollDown(Page + "Scroll View");
        Steps(3);
        Assert.True(Me.Shown(last));
        // Zero is the lower end of the scroll range.
        Assert.Equal(0, ScrolledTo(Page + "Scroll View"));
    }

    [Fact]
    public void Items_can_be_bought_and_sold()
    {
        const string Shop = "BagWork/ImageBackground/";
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(Page + "BotFrame/ButtonShop");
        Picture("bag-buy");
        Assert.False(Me.Shown("CharacterEquipment/Equipment"));
        Tap(Shop + "Buy/Scroll View/Viewport/Content/ShopItem0/Button");
        // The popup starts with 1, so 20 potions become 21.
        Tap("PopupCalculator/ButtonBuy");
        Assert.Equal(21, Me.Hero.GetItemCount(Ids.Item.SmallPotion));

        Tap(Shop + "ToggleList/ToggleSell");
        // Noted after the purchase, so that the comparison below covers the sale alone.
        var (gold, things) = (Me.Hero.Gold, Things);
        Tap(Cells + 0);
        Tap(Cells + 1);
        Tap(Cells + 2);
        // Index 1 is the second of the three chosen things, so two remain to be sold and the used
        // slots go down by 2.
        Tap(Shop + "Sell/SellItemList/ImageItemSlot1/ItemSlot"); // take this one back
        Picture("bag-sell");
        // Taking back the second thing leaves the first one ticked.
        Assert.True(Me.Shown(Cells + "0/ImageCheck"));
        Tap(Shop + "Sell/Button");
        // The sale also has to empty the list, so the sum is back to 0 and the button locked.
        Assert.Equal(
            (things - 2, true, "0", false),
            (Things, Me.Hero.Gold > gold, Read(Shop + "Sell/ImageGetGold/TextValue"), IsReady(Shop + "Sell/Button"))
        );
        Tap(Shop + "BotFrame/ButtonPopupClose");
        Assert.True(Me.Shown("CharacterEquipment/Equipment"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void An_item_that_moves_into_the_slot_of_a_selected_one_is_not_sold()
    {
        const string Sell = "BagWork/ImageBackground/Sell/";
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(Page + "BotFrame/ButtonShop");
        Tap("BagWork/ImageBackground/ToggleList/ToggleSell");
        // Keeps the slot itself, as its index is needed after the potion has gone.
        var chosen = Me.Hero.GetInventorySlotByItemId(Ids.Item.LargePotion)!;
        // The page for selling leaves out items that can't be sold, so CellOf has to count with
        // the same filter to find the right cell.
        Tap(
            CellOf(Ids.Item.LargePotion, shown: slot =>
                slot.EnType != EnInventoryObjectType.Item || slot.InventoryObjectItem!.Item.Saleable
            )
        );
        Assert.True(IsReady(Sell + "Button"));
        Wound();
        // The order matters: drinking the potion frees its slot, and the gear from the box then
        // moves in there.
        foreach (var item in (int[])[Ids.Item.LargePotion, Ids.Item.WeaponBox])
        {
            Me.Do(() => CsCommandEventManager.Instance.SendItemUse(World.MyHeroInfo!.GetInventorySlotByItemId(item)!.Index, 1));
            Steps(8);
        }
        // Confirms that the gear took the very slot that had been selected; only then do the
        // checks below mean anything.
        Assert.Equal(EnInventoryObjectType.MainGear, Me.Hero.GetInventorySlot(chosen.Index)!.EnType);
        // The selection belonged to the potion, so nothing may be left to sell.
        Assert.Equal(
            (false, "0", false),
            (IsReady(Sell + "Button"), Read(Sell + "ImageGetGold/TextValue"), Me.Shown(Sell + "SellItemList/ImageItemSlot0/ItemSlot"))
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Plain_gear_is_disassembled_at_once_and_valuable_gear_after_a_question()
    {
        const string Bench = "BagWork/Background/";
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(Page + "BotFrame/ButtonDisassemble");
        Assert.False(IsReady(Bench + "ButtonDeCompose"));
        var limit = Me.Do(() => Scenes.GetNode(Bench + "BotFrame/Dropdown").Get<Dropdown>());
        Assert.Equal((int)EnDisassembleInputType.Legend, limit.Value);
        // Lowers the limit from Legend, so that the button for all gear takes the two plain swords
        // and the fine one but leaves the epic one.
        Me.Do(() => limit.Value = (int)EnDisassembleInputType.High);
        Tap(Bench + "BotFrame/ButtonAllInput");
        Picture("bag-melt");
        Tap(Bench + "ButtonDeCompose");
        // No question was answered in between, so gear of these grades is melted at once.
        Assert.Equal((0, 0, 1), (Gears(Sword), Gears(FineSword), Gears(EpicSword)));
        Assert.True(Me.Hero.GetItemCount(Ids.Item.WhetstoneShard) > 0);

        Tap(Cells + 0);
        Tap(Bench + "ButtonDeCompose");
        Picture("bag-melt-good");
        // The epic sword is still there, because it waits for the answer in the modal panel.
        Assert.Equal(1, Gears(EpicSword));
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Assert.Equal(0, Gears(EpicSword));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Stones_can_be_combined_and_bound_ones_mixed_with_unbound_ones()
    {
        const string Kettle = "BagWork/Background/";
        // Mirrors the filter of this page, which shows just the items that can be combined, so
        // that CellOf counts the same cells.
        static bool Fits(CsInventorySlot slot) => slot.EnType == EnInventoryObjectType.Item && slot.InventoryObjectItem!.Item.IsComposable;
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(Page + "BotFrame/ButtonCompose");
        Tap(CellOf(Ids.Item.RubySoulstone, shown: Fits));
        Picture("bag-combine");
        // One combination costs 200, and 7 stones allow two of them, hence 400.
        Assert.Equal(("200", "400"), (Read(Kettle + "ComposeGold/TextGold"), Read(Kettle + "AllComposeGold/TextGold")));
        Tap(Kettle + "ButtonAllCompose");
        // Two combinations use 6 of the 7 rubies and make two of the next stone, whose id is one
        // higher. The single one left isn't enough for another.
        Assert.Equal(
            (1, 2, false),
            (
                Me.Hero.GetItemCount(Ids.Item.RubySoulstone),
                Me.Hero.GetItemCount(Ids.Item.RubySoulstone + 1),
                IsReady(Kettle + "ButtonCompose")
            )
        );

        Tap(CellOf(Ids.Item.JadeSoulstone, owned: false, Fits));
        Picture("bag-combine-mixed");
        // The 2 bound and 2 unbound stones together allow one combination, so there is nothing for
        // the button that makes several.
        Assert.Equal((true, false), (IsReady(Kettle + "ButtonCompose"), IsReady(Kettle + "ButtonAllCompose")));
        Tap(Kettle + "ButtonCompose");
        // The 2 unbound stones and one bound stone are used up, which leaves one bound stone, and
        // the product is bound as well.
        Assert.Equal((1, 1), (Me.Hero.GetItemCount(Ids.Item.JadeSoulstone, true), Me.Hero.GetItemCount(Ids.Item.JadeSoulstone + 1, true)));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Five_slots_can_be_bought_and_several_items_stored_at_once()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        // Each recipe extends the bag by one slot, so the maximum less their number is the index
        // of the first cell for sale.
        var (count, sale) = Me.Do(() =>
            (World.MyHeroInfo!.InventorySlotCount, World.MyHeroInfo!.InventorySlotMaxCount - World.InventorySlotExtendRecipeList.Count)
        );
        ScrollDown(Page + "Scroll View");
        Steps(3);
        // The fifth cell for sale includes the four before it, which makes 5 slots.
        Me.Do(() => Scenes.GetNode(Cells + (sale + 4)).Get<Button>().Click());
        Steps(2);
        Assert.Equal("Pay 10 gems for 5 more slots?", Read("PopupInventoryExtend/ImageBackground/TextMessage"));
        Tap("PopupInventoryExtend/ImageBackground/Buttons/Button1");
        Assert.Equal(count + 5, Me.Do(() => World.MyHeroInfo!.InventorySlotCount));

        Open(EnMainMenu.Character, EnSubMenu.Warehouse);
        Tap(Page + "BotDeposit/ButtonSelectMode");
        // Selecting several things is a mode of its own, and it starts with an empty selection.
        Assert.False(IsReady(Page + "BotDeposit/ButtonDeposit")); // nothing is selected yet
        Tap(Cells + 0);
        Tap(CellOf(Ids.Item.Potion));
        Picture("bag-store");
        Tap(Page + "BotDeposit/ButtonDeposit");
        Picture("bag-stored");
        // Two things were selected, and each takes a slot of its own in the warehouse.
        Assert.Equal((0, 2), (Me.Hero.GetItemCount(Ids.Item.Potion), Me.Hero.WarehouseSlotList.Count));
        Tap("WareHouse/ImageBack/Scroll View/Viewport/Content/InventorySlot0");
        Tap("PopupItemInfoLeft/ImageBackground/ImageButtonBack/UseButtonList/ButtonWithdraw");
        // One of the two stored things has gone back to the bag.
        Assert.Single(Me.Hero.WarehouseSlotList);
        Assert.Empty(Me.Errors);
    }
}
