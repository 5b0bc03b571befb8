/*
 * Takes the card pages through sets, album, shop and packs, with the cards, powder and gems from
 * Prepare as the starting point for the expected numbers. Most steps tap the page and then compare
 * the client's manager with the amounts worked out from that start. Some tests log in again to see
 * what the server has kept, while others hand the client an event directly to control when it
 * arrives.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>
/// Cards come out of packs, complete sets and can be turned into soul powder, which buys missing ones. All of this is still there after the
/// next login.
/// </summary>
public sealed class CreatureCardTests : PageTest
{
    const string Sets = "CardCollection/",
        Album = "CardInventory/",
        Shop = "CardShop/PanelShopList/",
        Yes = "PanelModal/CommonModal/Buttons/Button1";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (20, 100_000, 100, 25);
        (hero.Sheet.SoulPowder, hero.Sheet.VipPoint) = (500, 400);
        // Three kinds make the first set complete, and the boar comes four times so that there are
        // spare ones to turn into powder.
        foreach (
            var card in new[]
            {
                Ids.Monster.Boar,
                Ids.Monster.GreyBoar,
                Ids.Monster.OldTusker,
                Ids.Monster.Boar,
                Ids.Monster.Boar,
                Ids.Monster.Boar,
            }
        )
            Game.The<CreatureCards>().Give(hero, card);
    }

    /// <summary>
    /// Instance is looked up within Do, so it belongs to the client Me. After a new login the tests
    /// have to ask through the returned client instead.
    /// </summary>
    CsCreatureCardManager Manager => Me.Do(() => CsCreatureCardManager.Instance);
    /// <summary>
    /// A card the hero doesn't own has no entry and counts as 0.
    /// </summary>
    int Count(int card) => Me.Do(() => Manager.GetHeroCreatureCard(card)?.Count ?? 0);
    int Powder => Me.Do(() => Me.Hero.SoulPowder);

    [Fact]
    public void A_complete_set_makes_the_hero_stronger()
    {
        Assert.True(Me.Do(() => Manager.CheckCreatureCardCollictionNotice()));
        Open(EnMainMenu.Collection);
        Picture("cards");
        Tap(Sets + "PanelCategories/Scroll View/Viewport/Content/CreatureCardCollectionCategory0");
        Picture("cards-sets");
        const string first = Sets + "PanelCollection/Scroll View/Viewport/Content/CreatureCardCollection0/";
        var power = Me.Do(() => Me.Hero.BattlePower);
        Tap(first + "ButtonActive");
        // Single also fails when more than one set has been activated.
        Assert.Equal((1, 10), (Manager.ActivatedCreatureCardCollectionList.Single(), Manager.CreatureCardCollectionFamePoint));
        Assert.True(Me.Do(() => Me.Hero.BattlePower) > power);
        Assert.Equal(4, Count(Ids.Monster.Boar)); // activating a set doesn't use up its cards
        Assert.False(IsReady(first + "ButtonActive")); // the next set isn't complete
        IsAsStrongAsTheServerSays();
        Tap(Sets + "PanelCollection/ButtonCumulativeAttr");
        Picture("cards-bonuses");
        Assert.Equal(
            "75",
            Read(Sets + "PopupCumulativeAttr/ImageBackground/Scroll View/Viewport/Content/CollectionCumulativeItem0/TextValue")
        );
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Tap(Sets + "PanelCollection/ButtonCategories");
        Assert.Equal("1 / 5", Read(Sets + "PanelCategories/Scroll View/Viewport/Content/CreatureCardCollectionCategory0/TextCount"));
        Tap(Sets + "PanelCategories/Scroll View/Viewport/Content/CreatureCardCollectionCategory0");
        Assert.False(Me.Shown(first + "TextComplete")); // the activated set is now at the end
        Assert.Empty(Me.Errors);
        // The same three values have to come back after a new login, so they can't have lived on
        // the client alone.
        var back = Return(Me);
        Assert.Equal(
            (1, 10, 4),
            back.Do(() =>
                (
                    CsCreatureCardManager.Instance.ActivatedCreatureCardCollectionList.Single(),
                    CsCreatureCardManager.Instance.CreatureCardCollectionFamePoint,
            CsCreatureCardManager.Instance.GetHeroCreatureCard(Ids.Monster.Boar)!.Count)));
    }

    [Fact]
    public void Spare_cards_can_be_turned_into_soul_powder_and_that_into_cards()
    {
        Open(EnMainMenu.Collection, EnSubMenu.CardInventory);
        Picture("album");
        Tap(Album + "Scroll View/Viewport/Content/CreatureCardItem0");
        Picture("album-card");
        Tap(Album + "PopupCardInfo/ImageBackground/ButtonCompose");
        // Making a boar costs 30 powder: 4 cards become 5, and 500 becomes 470.
        Assert.Equal((5, 470), (Count(Ids.Monster.Boar), Powder));
        Tap(Album + "PopupCardInfo/ImageBackground/ButtonDisassemble");
        Picture("album-powder");
        // Sends the number directly instead of choosing it in the window. Two boars bring 5 powder
        // each, so 470 becomes 480.
        Me.Do(() => Manager.SendCreatureCardDisassemble(Ids.Monster.Boar, 2));
        Steps(6);
        Assert.Equal((3, 480), (Count(Ids.Monster.Boar), Powder));
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Tap(Album + "PopupCardInfo/ImageBackground/ButtonClose");
        Tap(Album + "ButtonDisassembleAll");
        // One card of each kind is kept: two of the three boars go for 10 powder, and the only Old
        // Tusker stays.
        Assert.Equal((1, 1, 490), (Count(Ids.Monster.Boar), Count(Ids.Monster.OldTusker), Powder));
        Tap(Album + "PanelCategory/ToggleMyCard");
        Picture("album-all");
        // Hidden entries are left out, as only those the player can see should match the full list
        // of cards.
        Assert.Equal(
            Me.Do(() => CsGameData.Instance.CreatureCardList.Count),
            Me.Do(() => Scenes.GetNode(Album + "Scroll View/Viewport/Content").Children.Count(card => card.Active))
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_dealer_sells_missing_cards_and_offers_new_ones()
    {
        Open(EnMainMenu.Collection, EnSubMenu.CardShop);
        Picture("card-shop");
        // The offer is random, so card, price and count are noted before buying and the expected
        // values are worked out from them.
        var (offer, powder) = (Me.Do(() => Manager.HeroCreatureCardShopRandomProductList[0].CreatureCardShopRandomProduct), Powder);
        var (card, before) = (offer.CreatureCard, Count(offer.CreatureCard.CreatureCardId));
        Tap(Shop + "RandomProduct0/ButtonBuy");
        Assert.Equal(
            (before + 1, powder - card.CreatureCardGrade.SaleSoulPowder, true),
            (Count(card.CreatureCardId), Powder, Me.Shown(Shop + "RandomProduct0/TextSoldOut"))
        );
        Tap(Shop + "FixedProduct4/ButtonBuy");
        Assert.Equal(1, Me.Do(() => Me.Hero.GetItemCount(Ids.Item.SpiritPebble)));
        Assert.True(Me.Shown(Shop + "FixedProduct4/TextSoldOut"));
        Picture("card-shop-sold");

        Tap(Shop + "PanelBottom/ButtonRefresh");
        Picture("card-shop-ask");
        Tap("CardShop/PopupDiaRefresh/ImageBackground/ButtonYes");
        // New cards cost 10 of the 100 gems, and they also make the fixed products available
        // again.
        Assert.Equal((90, 1), (Me.Hero.OwnDia, Manager.DailyCreatureCardShopPaidRefreshCount));
        Assert.False(Me.Shown(Shop + "FixedProduct4/TextSoldOut"));

        // Bought once more so that there is a purchase to forget. Without it, the list would be
        // empty after the login in any case.
        Tap(Shop + "FixedProduct4/ButtonBuy");
        Assert.Empty(Me.Errors);
        var back = Return(Me, secondsAway: 6 * 3600); // the offer has changed by then
        Assert.Empty(back.Do(() => CsCreatureCardManager.Instance.PurchasedCreatureCardShopFixedProductList));
    }

    [Fact]
    public void The_question_about_new_cards_is_withdrawn_when_they_come_for_free()
    {
        Open(EnMainMenu.Collection, EnSubMenu.CardShop);
        Tap(Shop + "PanelBottom/ButtonRefresh");
        Assert.True(Me.Shown("CardShop/PopupDiaRefresh"));
        // The event goes straight to the client, as if the server had renewed the offer while the
        // question was open.
        Me.Hear(new SEBCreatureCardShopRefreshedEventBody { randomProducts = [new() { productId = 1 }] });
        Steps(2);
        Assert.False(Me.Shown("CardShop/PopupDiaRefresh"));
    }

    [Fact]
    public void After_new_cards_the_dealer_says_when_the_next_ones_come()
    {
        Open(EnMainMenu.Collection, EnSubMenu.CardShop);
        // Puts the client's clock at 11:59:59.7 before the event arrives. Noon is then still
        // ahead, and the 60 steps further down carry it past noon, where the text has to move on
        // to 18:00 without another event.
        Me.Do(() => Me.Hero.TimeOffset = new(Me.Hero.TimeOffset.Date.AddHours(12).AddSeconds(-.3), Me.Hero.TimeOffset.Offset));
        Me.Hear(new SEBCreatureCardShopRefreshedEventBody { randomProducts = [new() { productId = 1 }] });
        Steps(2);
        Assert.Equal("12:00", Read(Shop + "PanelBottom/TextTimeValue"));
        Steps(60);
        Assert.Equal("18:00", Read(Shop + "PanelBottom/TextTimeValue"));
    }

    [Fact]
    public void The_cards_of_a_pack_are_shown_one_after_another_and_close_the_bag()
    {
        // Buys the pack that is looked up in the bag below.
        Me.Do(() => Manager.SendCreatureCardShopFixedProductBuy(1));
        Steps(6);
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Assert.True(Me.Shown("Inventory"));
        // Adds up the copies, because a card the hero already has raises its count and not the
        // number of entries.
        var before = Me.Do(() => Manager.HeroCreatureCardList.Sum(card => card.Count));
        Me.Do(() => CsCommandEventManager.Instance.SendPickBoxUse(Me.Hero.GetInventorySlotByItemId(CreatureCardFacts.Pack)!.Index, 1));
        Until(() => Me.Shown("PopupGetCard"));
        Assert.False(Me.Shown("Inventory"));
        // The window has to close and come back, which shows that the cards appear in turn and not
        // all at once.
        Until(() => !Me.Shown("PopupGetCard"));
        Until(() => Me.Shown("PopupGetCard"));
        Assert.Equal(before + 3, Me.Do(() => Manager.HeroCreatureCardList.Sum(card => card.Count)));
        Assert.Empty(Me.Errors);
    }
}
