/*
 * Opens the item details popup for mail attachments, bag items, worn gear and warehouse items,
 * presses its action buttons and checks the result in the hero's data. The place passed to the
 * popup decides where it appears and which buttons it offers. Most tests open a page first and
 * then call Press, which needs the MainGearEnchant node as the popup's owner. Game.Run works on
 * the server's state and Me.Do on the client's, so a test that gives loot on the server also hands
 * the resulting slots to the client.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The item details popup and its actions.</summary>
public sealed class ItemInfoTests : PageTest
{
    /// <summary>
    /// These paths start with a slash because they are appended to the name of a popup, which
    /// differs with the item's place.
    /// </summary>
    const string Window = "/ImageBackground/",
        Body = Window + "Scroll View/Viewport/Content/",
        Buttons = Window + "ImageButtonBack/UseButtonList/";
    /// <summary>
    /// Bag items open on the right and items without a place in the centre. Worn gear and warehouse
    /// items use "PopupItemInfoLeft", so two popups can stand side by side.
    /// </summary>
    const string Bag = "PopupItemInfoRight", Shown = "PopupItemInfoCenter";
    const int Sword = 1104;

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (26, 0, 15);
        // The counts matter below: 12 pouches and 40 potions are what the calculator offers at
        // first. Gold starts at 0, so whatever the hero has later came from pouches.
        foreach (
            var (item, count) in (ReadOnlySpan<(int, int)>)
                [(Ids.Item.GoldPouch, 12), (Ids.Item.SmallExpPotion, 40), (Ids.Item.MistScroll, 1), (Ids.Item.Whetstone, 5)]
        )
            Game.The<Inventory>().Give(hero, item, count, owned: true, 0);
        Game.The<MainGears>().Give(hero, Sword, owned: true, 0).Gear.enchantLevel = 5;
        Game.The<SubGears>().Give(hero, Ids.SubGear.Necklace, 0);
    }

    /// <summary>Opens the popup for an item in the bag, with the current page as its owner.</summary>
    void Press(Func<CsInventorySlot, bool> which, ItemPlace? place = null)
    {
        // The owner is looked up on the current page, so the main gear page must be open before
        // this is called. First throws if no slot matches.
        Me.Do(() =>
            CsPopupItemInfo.Show(
                Scenes.GetNode("MainGearEnchant").Get<CsMainGearEnchant>(),
                CsGameData.Instance.MyHeroInfo!.InventorySlotList.First(which),
                place ?? ItemPlace.Bag
            )
        );
        Steps(2);
    }

    /// <summary>
    /// The type is compared first, so the item is read only from slots that hold one.
    /// </summary>
    void Press(int item) => Press(slot => slot.EnType == EnInventoryObjectType.Item && slot.InventoryObjectItem!.Item!.ItemId == item);
    static bool IsSword(CsInventorySlot slot) =>
        slot.EnType == EnInventoryObjectType.MainGear && slot.InventoryObjectMainGear!.HeroMainGear!.MainGear.MainGearId == Sword;

    [Fact]
    public void The_details_of_an_attachment_are_shown()
    {
        Game.Run(() => Game.The<Mails>().Send(Game.People.Hero(Me.HeroId)!, "Gift", "LETTER_TEXT_REST", [(Ids.Item.ExpPotion, 5)]));
        Steps(4);
        Open(EnMainMenu.Mail);
        Tap("MailInfo/MailInfo/Scroll View/Viewport/Content/ItemSlot0");
        Picture("item-gift");
        Assert.Contains(Me.Do(() => CsGameData.Instance.GetItem(Ids.Item.ExpPotion)!.Name), Read(Shown + Window + "TextItemName"));
        // An attachment isn't in the bag yet, so the popup has no row of action buttons.
        Assert.False(Me.Shown(Shown + Window + "ImageButtonBack"));
        // Escape may close only the popup on top; the mail page beneath has to stay.
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Assert.Equal((false, true), (Me.Shown(Shown), Me.Shown("MailInfo")));
        Me.Do(() => CsPopupItemInfo.Show(Scenes.GetNode("MailInfo").Get<CsMailInfo>(), CsGameData.Instance.GetItem(Ids.Item.ExpPotion)!));
        Assert.False(Me.Shown(Shown + Buttons + "ButtonUse")); // not even before the first redraw
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Several_items_can_be_used_at_once_but_not_more_potions_than_the_day_allows()
    {
        Open(EnMainMenu.MainGear);
        Press(Ids.Item.GoldPouch);
        Picture("item-pouch");
        Tap(Bag + Buttons + "ButtonMultyUse");
        Picture("item-several");
        Assert.Equal("12", Read("PopupCalculator/TextBuyCountValue1"));
        // The calculator starts with the whole stack. One step down makes 11 of 12, which leaves 1
        // pouch and brings 11 x 500 = 5500 gold.
        Tap("PopupCalculator/ButtonMinus");
        Tap("PopupCalculator/ButtonBuy");
        Assert.Equal((1, 5500L, false), (Me.Hero.GetItemCount(Ids.Item.GoldPouch), Me.Hero.Gold, Me.Shown(Bag)));

        Press(Ids.Item.SmallExpPotion);
        Picture("item-potion");
        Tap(Bag + Buttons + "ButtonMultyUse");
        Assert.Equal("40", Read("PopupCalculator/TextBuyCountValue1"));
        Tap("PopupCalculator/ButtonBuy");
        // The calculator offers all 40, but that is more than the day allows. The request is
        // refused as a whole, so not even a part of the stack is used up.
        Assert.Equal(40, Me.Hero.GetItemCount(Ids.Item.SmallExpPotion));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void An_item_that_is_gone_is_not_confused_with_the_one_now_in_its_slot()
    {
        Open(EnMainMenu.MainGear);
        Press(Ids.Item.GoldPouch);
        // The index is kept so that the other item lands in exactly the slot the open popup was
        // made for.
        var slot = Me.Hero.GetInventorySlotByItemId(Ids.Item.GoldPouch)!.Index;
        Me.Do(() =>
        {
            // Only the client's bag is changed, while the server still has the pouches in this
            // slot. If the click sent a request for the slot anyway, the gold would no longer be
            // 0. Removal, replacement and click share one call so that no redraw can close the
            // popup in between.
            Me.Hero.RemoveInventorySlot(slot, false);
            Me.Hero.AddInventorySlot(
                new CsInventorySlot(slot, new CsInventoryObjectItem((int)EnInventoryObjectType.Item, Ids.Item.DiaPouch, true, 1))
            );
            Scenes.GetNode(Bag + Buttons + "ButtonUse").Get<Button>().Click(); // before the next redraw
        });
        Steps(6);
        Assert.Equal((false, 0L, 0), (Me.Shown(Bag), Me.Hero.Gold, Me.Hero.OwnDia));

        // Loot that merely moves items around in the bag makes no difference.
        Press(Ids.Item.SmallExpPotion);
        PDInventorySlot[] loot = [];
        Game.Run(() => loot = Game.The<Inventory>().Give(Game.People.Hero(Me.HeroId)!, Ids.Item.SmallPotion, 3, owned: true, 0));
        // The server returns the slots it changed, and the client takes them over here while the
        // popup is open. The potion is still in the bag, so using it must work: 40 - 1 = 39.
        Me.Do(() => Me.Hero.AddInventorySlots(loot, false, true, true, false));
        Tap(Bag + Buttons + "ButtonUse");
        Assert.Equal(39, Me.Hero.GetItemCount(Ids.Item.SmallExpPotion));

        Press(Ids.Item.SmallPotion);
        // With full health there is nothing to heal, so the press has no effect and the popup
        // stays open.
        Me.Do(() => Me.Hero.Hp = Me.Hero.MaxHp);
        Tap(Bag + Buttons + "ButtonUse");
        Assert.True(Me.Shown(Bag));
    }

    [Fact]
    public void Gear_can_be_equipped_opened_for_work_and_taken_off()
    {
        Open(EnMainMenu.MainGear);
        Press(IsSword);
        Picture("item-sword");
        Assert.Contains("+", Read(Bag + Body + "MainGear/BaseOption/BaseOptionList/TextBaseOptionName0/TextValue"));
        Tap(Bag + Buttons + "ButtonUse");
        Assert.False(Me.Shown(Bag));
        // Places where nothing is worn are null in this list, hence the "?.". The object itself is
        // kept so that the last check can ask whether this very piece is still worn.
        var sword = Me.Do(() => Me.Hero.HeroMainGearEquippedList.First(gear => gear?.MainGear.MainGearId == Sword)!);
        Me.Do(() => CsPopupItemInfo.Show(Scenes.GetNode("MainGearEnchant").Get<CsMainGearEnchant>(), sword, ItemPlace.Worn));
        Steps(2);
        Picture("item-worn");
        // The same button that equips a piece from the bag takes it off when the popup was opened
        // for worn gear.
        Tap("PopupItemInfoLeft" + Buttons + "ButtonUse");
        Assert.Equal((false, false), (Me.Shown("PopupItemInfoLeft"), Me.Do(() => Me.Hero.HeroMainGearEquippedList.Contains(sword))));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Worn_gear_can_be_compared_with_a_new_piece()
    {
        // Any piece other than the sword will do. It has to be worn before the sword from the bag
        // is opened beside it.
        var worn = Me.Do(() => Me.Hero.HeroMainGearList.First(gear => gear.MainGear.MainGearId != Sword));
        Me.Do(() => CsCommandEventManager.Instance.SendMainGearEquip(worn.Id));
        // The equip command needs its answer before the popup can treat this piece as worn.
        Settle();
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Me.Do(() => CsPopupItemInfo.Show(Scenes.FindFirst<CsCharacterEquipment>()!, worn, ItemPlace.Worn));
        Me.Do(() => CsPopupItemInfo.Show(Scenes.FindFirst<CsInventory>()!, Me.Hero.InventorySlotList.First(IsSword), ItemPlace.Bag));
        Steps(20);
        Me.App.Input.KeyDown(Key.Enter); // could mean either
        Settle(3);
        // Both popups have an action for Enter, so the key must trigger neither. Either action
        // would have closed its popup.
        Assert.Equal((true, true), (Me.Shown("PopupItemInfoLeft"), Me.Shown(Bag)));
    }

    [Fact]
    public void An_accessory_shows_its_stones_in_brief_or_in_detail()
    {
        Open(EnMainMenu.MainGear);
        Press(slot => slot.EnType == EnInventoryObjectType.SubGear);
        Picture("item-necklace");
        // The toggle swaps the brief list for the detailed one; the two are never meant to be
        // visible together.
        Tap(Bag + Body + "SubGear/SoulStone/ToggleSoulStone");
        Picture("item-necklace-more");
        Assert.Equal(
            (false, true),
            (Me.Shown(Bag + Body + "SubGear/SoulStone/SoulStoneList"), Me.Shown(Bag + Body + "SubGear/SoulStone/SoulStoneInfoList"))
        );
        Tap(Bag + Buttons + "ButtonUse");
        Assert.True(Me.Hero.GetHeroSubGear(Ids.SubGear.Necklace)!.Equipped);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void An_item_can_be_stored_in_the_warehouse_and_taken_out_again()
    {
        Open(EnMainMenu.MainGear);
        // With this place the popup offers to deposit the item instead of using it.
        Press(IsSword, ItemPlace.BagAtWarehouse);
        Picture("item-store");
        Tap(Bag + Buttons + "ButtonDeposit");
        // Single also proves that nothing else was stored, and it returns the slot that the
        // warehouse popup needs next.
        var stored = Assert.Single(Me.Hero.WarehouseSlotList);
        Assert.False(Me.Shown(Bag));
        Me.Do(() => CsPopupItemInfo.Show(Scenes.GetNode("MainGearEnchant").Get<CsMainGearEnchant>(), stored, ItemPlace.Warehouse));
        Steps(2);
        Tap("PopupItemInfoLeft" + Buttons + "ButtonWithdraw");
        Assert.Empty(Me.Hero.WarehouseSlotList);
        Assert.Contains(Me.Hero.InventorySlotList, IsSword);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void An_attribute_potion_opens_the_page_where_it_is_used()
    {
        PDInventorySlot[] loot = [];
        // The tonic is given while the hero is already playing, so the client has to be told about
        // the slots before Press can find it.
        Game.Run(() => loot = Game.The<Inventory>().Give(Game.People.Hero(Me.HeroId)!, Ids.Item.LifeTonic, 1, owned: true, 0));
        Me.Do(() => Me.Hero.AddInventorySlots(loot, false, true, true, false));
        Open(EnMainMenu.MainGear);
        Press(Ids.Item.LifeTonic);
        Tap(Bag + Buttons + "ButtonUse");
        // Using the tonic leads to another page, which takes longer to appear than a popup takes
        // to close.
        Steps(20);
        Picture("tonic-leads");
        Assert.True(Me.Shown("PopupHeroAttrPotion"));
        Assert.Empty(Me.Errors);
    }
}
