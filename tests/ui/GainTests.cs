/*
 * Checks what the screen shows and what the client sends when the hero receives items, gear, loot
 * or reward cards, or drinks a potion. Tests change the hero or raise events inside App.Do, let
 * time pass with Steps and find the popup through Shown. Commands are read from _peer, either by
 * Sent or directly, and _peer.Answer plays the reply of the server.
 */
using ClientCommon;
using ClientCommon.Wire;
using Mrvn;
using SampleWorld;

namespace Tests.Views;

/// <summary>What the hero receives is offered for use, flies into the bag or appears as a card.</summary>
public sealed class GainTests : HudTest
{
    /// <summary>
    /// Gives null while the popup isn't open, so the same call serves to look into a popup and to
    /// check that there is none.
    /// </summary>
    static Node? Shown(string popup) => Scenes.FindNode("Canvas2/PopupList/" + popup);

    static PDInventorySlot Slot(int index, int item, int count) =>
        new()
        {
            index = index,
            inventoryObject = new PDItemInventoryObject
            {
                itemId = item,
                owned = true,
                count = count,
            },
        };

    static void Get(params PDInventorySlot[] slots) => Hero.AddInventorySlots(slots, false, true, true, true);

    static void Lose(int item)
    {
        // An item can lie in several slots, so this goes on until the lookup finds no more.
        while (Hero.GetInventorySlotByItemId(item) is { } slot)
            Hero.RemoveInventorySlot(slot, false);
    }

    /// <summary>
    /// Picks the first command of this name and reads one number from its body. The filter comes
    /// before the decoding, so no body of another command is read as T. The result is -1 if no such
    /// command was sent, which can't be mistaken for a slot index.
    /// </summary>
    int Sent<T>(ClientCommandName name, Func<T, int> read) where T : CommandBody, new() =>
        _peer
            .Take()
            .OfType<C2S_MrvnCommand>()
            .Where(command => command.commandName == (int)name)
            .Select(command => read(Body.DeserializeRaw<T>(command.body)))
            .FirstOrDefault(-1);

    [Fact]
    public void An_offered_medal_is_used_from_the_slot_it_has_moved_to()
    {
        // Takes away medals that the hero may have already, so that the offer can only come from
        // slot 200.
        App.Do(() => Lose(Ids.Item.HonourMedal));
        App.Do(() => Get(Slot(200, Ids.Item.HonourMedal, 3), Slot(201, Ids.Item.MountFeed, 5)));
        Steps(3);
        var popup = Shown("PopupQuickUse")!;
        Picture("quick-use");
        App.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Mail, EnSubMenu.Default, null));
        // Ninety steps outlast the countdown of an open offer, as the test of better gear shows.
        // This one is hidden meanwhile and must not run out.
        Steps(90);
        Assert.False(popup.Get("ImageBackground").Active); // the offer waits until the player has closed the page
        // The count changes while the offer is hidden, and the offer has to show 5, not the 3 it
        // started with.
        App.Do(() => Get(Slot(200, Ids.Item.HonourMedal, 5)));
        App.Do(Hub.OnEventCloseAllPopup);
        Steps(1);
        Assert.True(popup.Get("ImageBackground").Active);
        Assert.Equal("5", popup.Get<Label>("ImageBackground/ItemSlot/Item/TextCount").Text);
        // The slot without an object empties 200. The offer must look for the medal again when it
        // is tapped, and send 230.
        App.Do(() => Get(new() { index = 200 }, Slot(230, Ids.Item.HonourMedal, 5))); // the bag has been sorted
        Tap(popup.Get("ImageBackground/ButtonUse"));
        Assert.Equal(230, Sent<HonorPointItemUseCommandBody>(ClientCommandName.HonorPointItemUse, body => body.slotIndex));
        Steps(2);
        Assert.True(popup == null);
    }

    [Fact]
    public void Items_the_hero_already_has_are_not_offered_and_daily_limits_are_respected()
    {
        App.Do(() =>
        {
            Hero.Level = 30;
            Lose(ConstellationFacts.Essence);
            // Marks the page as found beforehand, so the page item in slot 200 must be passed over
            // and the essence offered first.
            CsIllustratedBookManager.Instance.ActivationIllustratedBookIdList.Add(IllustratedBookFacts.Found[0].Page);
            Get(
                Slot(200, IllustratedBookFacts.PageItem + IllustratedBookFacts.Found[0].Page, 1),
                Slot(201, ConstellationFacts.Essence, 30)
            );
        });
        Steps(3);
        Tap(Shown("PopupQuickUse")!.Get("ImageBackground/ButtonUse"));
        // Thirty lie in the slot, but only the daily limit of 20 may be asked for. If the page
        // item had been offered instead, no such command would have been sent and the result would
        // be -1.
        Assert.Equal(20, Sent<StarEssenseItemUseCommandBody>(ClientCommandName.StarEssenseItemUse, body => body.useCount));
    }

    [Fact]
    public void Each_offer_counts_down_and_leaves_the_item_in_the_bag()
    {
        App.Do(() =>
        {
            Hero.Level = 30;
            Get(Slot(200, Ids.Item.HonourMedal, 3), Slot(201, ConstellationFacts.Essence, 30));
        });
        List<string> counted = [];
        for (var i = 0; i < 180; i++)
        {
            Steps(1);
            // Looks once per step but keeps a text only when it differs from the last one, so the
            // list doesn't depend on how many steps a second takes.
            if (Shown("PopupQuickUse")?.Get<Label>("ImageBackground/ButtonUse/Text").Text is { } text && text != counted.LastOrDefault())
                counted.Add(text);
        }
        string[] once = [.. Enumerable.Range(1, 8).Reverse().Select(seconds => $"Use ({seconds} s)")];
        // The second offer starts at 8 s only after the first has come down to 1 s, so the two
        // never share a countdown.
        Assert.Equal([.. once, .. once], counted);
        // Running out is not using: no command for the medals has been sent.
        Assert.Equal(-1, Sent<HonorPointItemUseCommandBody>(ClientCommandName.HonorPointItemUse, body => body.slotIndex));
    }

    [Fact]
    public void Choice_boxes_are_offered_again_after_each_journey()
    {
        App.Do(() =>
        {
            (Hero.Level, Hero.PaidInventorySlotCount) = (30, 500);
            Get(Slot(200, CreatureCardFacts.Pack, 1));
        });
        Steps(90);
        Assert.Null(Shown("PopupQuickUse"));
        // The pack is still in the bag after its offer has run out. Arriving in a scene is what
        // brings the offer back.
        App.Do(() => CsGameEventToUI.Instance.OnEventSceneLoadComplete(true));
        Steps(12);
        Assert.NotNull(Shown("PopupQuickUse"));
    }

    [Fact]
    public void Better_gear_waits_for_a_tap_but_gear_for_an_empty_slot_is_equipped_automatically()
    {
        var weapon = Hero.HeroMainGearEquippedList[0]!;
        // The same weapon under a new id, without extra attributes, so only the enchant level can
        // make it better than the one worn.
        PDFullHeroMainGear Copy(int enchant) =>
            new()
            {
                id = Guid.NewGuid(),
                mainGearId = weapon.MainGear!.MainGearId,
                enchantLevel = enchant,
                optionAttrs = [],
                refinements = [],
            };
        App.Do(() => Hero.AddHeroMainGears([Copy(0)], false, true, false));
        Steps(3);
        Assert.Null(Shown("PopupQuickUse")); // no better than what he wears

        App.Do(() => Hero.AddHeroMainGears([Copy(12)], false, true, false));
        Steps(3);
        Assert.NotNull(Shown("PopupQuickUse"));
        Steps(90);
        Assert.Null(Shown("PopupQuickUse"));
        // For a filled slot, the end of the countdown must only withdraw the offer and equip
        // nothing.
        Assert.DoesNotContain(_peer.Take().OfType<C2S_MrvnCommand>(), command =>
            command.commandName == (int)ClientCommandName.MainGearEquip
        );

        // With the slot empty, even the plain copy that was turned down before is good enough.
        App.Do(() => { Hero.HeroMainGearEquippedList[0] = null; Hero.AddHeroMainGears([Copy(0)], false, true, false); });
        Steps(3);
        Assert.Equal("Equip (8 s)", Shown("PopupQuickUse")!.Get<Label>("ImageBackground/ButtonUse/Text").Text);
        // Unlike the mail page in the test of the medals, this panel must not hold the countdown
        // up, and the weapon is equipped while it is open.
        App.Do(() => CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment()); // it may stay open for long
        Steps(90);
        Assert.Contains(_peer.Take().OfType<C2S_MrvnCommand>(), command => command.commandName == (int)ClientCommandName.MainGearEquip);
    }

    [Fact]
    public void Loot_flies_into_the_bag_piece_by_piece()
    {
        App.Do(() =>
            Hub.OnEventDropObjectLooted(
                [
                    .. new[] { 1, 2, 3, 2 }.Select(item => new CsDropObjectItem(
                        2,
                        item == 1 ? Ids.Item.Whetstone
                            : item == 2 ? Ids.Item.Horseshoe
                            : Ids.Item.MountFeed,
                        true,
                        4
                    )),
                ],
                []
            )
        );
        Steps(2);
        var popup = Shown("PopupDropObject")!;
        Picture("drop");
        for (var i = 0; i < 7; i++)
        {
            // Switched on again before each step, so that the button is active during the flight
            // whatever the game does to it in between.
            Panel("Canvas/PanelMenuTop/MenuList/ButtonMenuTop1").Active = true;
            Steps(1);
        }
        Assert.True(popup.Rect.Position is { X: > 50, Y: > -180 });
        Steps(4);
        // The first piece has landed and the second hasn't appeared yet: the pieces come one at a
        // time.
        Assert.Null(Shown("PopupDropObject"));
        Steps(5);
        // The second piece is a horseshoe with its own count of 4. The other horseshoe entry isn't
        // added to it, or it would show 8.
        Assert.Equal(
            ("Silver horseshoe", "4"),
            (
                Shown("PopupDropObject")!.Get<Label>("ImageBackground/TextObjectName").Text,
                Shown("PopupDropObject")!.Get<Label>("ImageBackground/ItemSlot/Item/TextCount").Text
            )
        );
    }

    [Fact]
    public void One_card_can_be_taken_even_if_the_reward_pool_is_small()
    {
        var cards = App.Do(() =>
        {
            var pool = Data.RuinsReclaim!.RuinsReclaimRandomRewardPoolEntryList;
            // Keeps the first two entries, fewer than there are cards, and the third card is
            // tapped all the same. The pool must have at least two entries, or the count becomes
            // negative and RemoveRange throws.
            pool.RemoveRange(2, pool.Count - 2);
            var popup = Popup.Open<CsPopupRuinsReclaimClear>("GUI/MainUI/PopupRuinsReclaimClear")!;
            popup.Show([], new() { id = Ids.Item.Whetstone, count = 1 }, "", "", "", () => { });
            return popup.Get<Node>("FrameTop/RewardCardList").Children;
        });
        Steps(1);
        Tap(cards[2].Get("ImageButtonBack"));
        Assert.Equal(
            "ImageFront,ImageFront,ImageSelected,,",
            List(cards.Select(card => List(card.Children.Where(face => face.Active).Select(face => face.Name))))
        );
    }

    // The player hasn't pressed anything, so he isn't told.
    [Fact]
    public void An_automatic_potion_is_refused_silently()
    {
        var alerts = 0;
        Hub.EventAlert += _ => alerts++;
        // The potion is drunk here without a press, and below at the player's wish. Both get the
        // same answer from the server, so only the way of asking can explain why just the second
        // raises an alert.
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
