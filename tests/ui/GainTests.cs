using ClientCommon;
using ClientCommon.Wire;
using Mrvn;
using SampleWorld;

namespace Tests.Views;

/// <summary>What the hero gets is offered, flies into the bag or turns up as a card.</summary>
public sealed class GainTests : HudTest
{
    static Node? Shown(string popup) => Scenes.FindNode("Canvas2/PopupList/" + popup);

    static PDInventorySlot Slot(int index, int item, int count) => new() { index = index, inventoryObject = new PDItemInventoryObject { itemId = item, owned = true, count = count } };

    static void Get(params PDInventorySlot[] slots) => Hero.AddInventorySlots(slots, false, true, true, true);

    static void Lose(int item)
    {
        while (Hero.GetInventorySlotByItemId(item) is { } slot)
            Hero.RemoveInventorySlot(slot, false);
    }

    int Sent<T>(ClientCommandName name, Func<T, int> read) where T : CommandBody, new() =>
        _peer.Take().OfType<C2S_MrvnCommand>().Where(command => command.commandName == (int)name).Select(command => read(Body.DeserializeRaw<T>(command.body))).FirstOrDefault(-1);

    [Fact]
    public void A_medal_is_offered_and_used_where_it_lies_then()
    {
        App.Do(() => Lose(Ids.Item.HonourMedal));
        App.Do(() => Get(Slot(200, Ids.Item.HonourMedal, 3), Slot(201, Ids.Item.MountFeed, 5)));
        Steps(3);
        var popup = Shown("PopupQuickUse")!;
        Picture("quick-use");
        Assert.Equal("Use (8 s)", popup.Get<Label>("ImageBackground/ButtonUse/Text").Text);
        App.Do(() => CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment());
        Steps(90);
        Assert.False(popup.Get("ImageBackground").Active);       // it waits until the player has looked at the page
        App.Do(Hub.OnEventCloseAllPopup);
        Steps(1);
        Assert.True(popup.Get("ImageBackground").Active);
        App.Do(() => Get(new() { index = 200 }, Slot(230, Ids.Item.HonourMedal, 3)));       // the bag has been sorted
        Tap(popup.Get("ImageBackground/ButtonUse"));
        Assert.Equal(230, Sent<HonorPointItemUseCommandBody>(ClientCommandName.HonorPointItemUse, body => body.slotIndex));
        Steps(2);
        Assert.Null(Shown("PopupQuickUse"));
    }

    [Fact]
    public void Nothing_is_offered_that_the_hero_has_already_and_no_more_than_the_day_allows()
    {
        App.Do(() =>
        {
            Hero.Level = 30;
            Lose(ConstellationFacts.Essence);
            CsIllustratedBookManager.Instance.ActivationIllustratedBookIdList.Add(IllustratedBookFacts.Found[0].Page);
            Get(Slot(200, IllustratedBookFacts.PageItem + IllustratedBookFacts.Found[0].Page, 1), Slot(201, ConstellationFacts.Essence, 30));
        });
        Steps(3);
        Tap(Shown("PopupQuickUse")!.Get("ImageBackground/ButtonUse"));
        Assert.Equal(20, Sent<StarEssenseItemUseCommandBody>(ClientCommandName.StarEssenseItemUse, body => body.useCount));
    }

    [Fact]
    public void Who_lets_an_offer_pass_is_not_asked_for_the_rest()
    {
        App.Do(() =>
        {
            Hero.Level = 30;
            Get(Slot(200, Ids.Item.HonourMedal, 3), Slot(201, ConstellationFacts.Essence, 30));
        });
        Steps(3);
        Assert.NotNull(Shown("PopupQuickUse"));
        Steps(90);
        Assert.Null(Shown("PopupQuickUse"));
    }

    [Fact]
    public void A_box_to_choose_from_waits_until_the_hero_is_out_of_a_dungeon()
    {
        App.Do(() =>
        {
            (Hero.Level, Hero.PaidInventorySlotCount) = (30, 500);
            Get(Slot(200, CreatureCardFacts.Pack, 1));
        });
        Steps(3);
        Assert.Equal("Or later. You'll be reminded", Shown("PopupQuickUse")!.Get<Label>("ImageBackground/TextEnd").Text);
        App.Do(() => CsUIData.Instance.DungeonInNow = EnDungeon.InfiniteWar);
        Steps(3);
        Assert.Null(Shown("PopupQuickUse"));
        App.Do(() => CsUIData.Instance.DungeonInNow = EnDungeon.None);
        App.Do(() => CsGameEventToUI.Instance.OnEventSceneLoadComplete(true));
        Steps(12);
        Assert.NotNull(Shown("PopupQuickUse"));
    }

    [Fact]
    public void Better_gear_waits_for_a_tap_and_the_first_is_put_on_by_itself()
    {
        var weapon = Hero.HeroMainGearEquippedList[0]!;
        PDFullHeroMainGear Copy(int enchant) => new() { id = Guid.NewGuid(), mainGearId = weapon.MainGear!.MainGearId, enchantLevel = enchant, optionAttrs = [], refinements = [] };
        App.Do(() => Hero.AddHeroMainGears([Copy(0)], false, true, false));
        Steps(3);
        Assert.Null(Shown("PopupQuickUse"));       // no better than what is worn

        App.Do(() => Hero.AddHeroMainGears([Copy(12)], false, true, false));
        Steps(3);
        Assert.NotNull(Shown("PopupQuickUse"));
        Steps(90);
        Assert.Null(Shown("PopupQuickUse"));
        Assert.DoesNotContain(_peer.Take().OfType<C2S_MrvnCommand>(), command => command.commandName == (int)ClientCommandName.MainGearEquip);

        App.Do(() => { Hero.HeroMainGearEquippedList[0] = null; Hero.AddHeroMainGears([Copy(0)], false, true, false); });
        Steps(90);
        Assert.Contains(_peer.Take().OfType<C2S_MrvnCommand>(), command => command.commandName == (int)ClientCommandName.MainGearEquip);
    }

    [Fact]
    public void Loot_flies_into_the_bag_and_equal_things_fly_together()
    {
        App.Do(() => Hub.OnEventDropObjectLooted([.. new[] { 1, 2, 3, 2 }.Select(item => new CsDropObjectItem(2, item == 1 ? Ids.Item.Whetstone : item == 2 ? Ids.Item.Horseshoe : Ids.Item.MountFeed, true, 4))], []));
        Steps(2);
        var popup = Shown("PopupDropObject")!;
        Picture("drop");
        for (var i = 0; i < 7; i++)
        {
            Panel("Canvas/PanelMenuTop/MenuList/ButtonMenuTop1").Active = true;
            Steps(1);
        }
        Assert.True(popup.Rect.Position is { X: > 50, Y: > -180 });
        Steps(4);
        Assert.Null(Shown("PopupDropObject"));
        Steps(5);
        Assert.Equal(("Silver horseshoe", "8"), (Shown("PopupDropObject")!.Get<Label>("ImageBackground/TextObjectName").Text, Shown("PopupDropObject")!.Get<Label>("ImageBackground/ItemSlot/Item/TextCount").Text));
    }

    [Fact]
    public void One_card_is_taken_even_if_there_is_little_to_choose_from()
    {
        var cards = App.Do(() =>
        {
            var pool = Data.RuinsReclaim!.RuinsReclaimRandomRewardPoolEntryList;
            pool.RemoveRange(2, pool.Count - 2);
            var popup = Popup.Open<CsPopupRuinsReclaimClear>("GUI/MainUI/PopupRuinsReclaimClear")!;
            popup.Show([], new() { id = Ids.Item.Whetstone, count = 1 }, "", "", "", () => { });
            return popup.Get<Node>("FrameTop/RewardCardList").Children;
        });
        Steps(1);
        Tap(cards[2].Get("ImageButtonBack"));
        Assert.Equal("ImageFront,ImageFront,ImageSelected,,", List(cards.Select(card => List(card.Children.Where(face => face.Active).Select(face => face.Name)))));
    }

    // Nobody has pressed anything, so nobody is told.
    [Fact]
    public void A_potion_drunk_by_itself_is_refused_in_silence()
    {
        var alerts = 0;
        Hub.EventAlert += _ => alerts++;
        App.Do(() => CsCommandEventManager.Instance.DrinkHpPotionByItself(0));
        Steps(1);
        _peer.Answer(ClientCommandName.HpPotionUse, 102);
        Steps(1);
        Assert.Equal(0, alerts);
        App.Do(() => CsCommandEventManager.Instance.SendHpPotionUse(0));
        Steps(1);
        _peer.Answer(ClientCommandName.HpPotionUse, 102);
        Steps(1);
        Assert.Equal(1, alerts);
    }
}
