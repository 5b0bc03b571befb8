/*
 * Opens the popup for amounts, mostly from the potion button of a hero who has none, and enters
 * numbers with its buttons and the keyboard. Shown reads count, total and whether buying is
 * possible in one go, so that each input can be checked as a whole. The last test opens the popup
 * through CsPopupCalculator.Buy with a callback of its own, to see which amounts get through.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The popup in which all pages ask "how many?".</summary>
public sealed class AmountTests : PageTest
{
    const string Popup = "PopupCalculator/";

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (30, 400, 3);

    /// <summary>
    /// Gives each key a frame of its own, so that the popup handles the digits one after the other.
    /// </summary>
    void Type(params Key[] keys)
    {
        foreach (var key in keys)
        {
            Me.App.Input.KeyDown(key);
            Me.App.Input.KeyUp(key);
            Steps(1);
        }
        Steps(1);
    }

    (string Count, string Total, bool Ready) Shown =>
        (Read(Popup + "TextBuyCountValue1"), Read(Popup + "TextBuyGoldValue"), IsReady(Popup + "ButtonBuy"));

    [Fact]
    public void A_player_without_potions_is_offered_some()
    {
        var product = Me.Do(() => CsGameData.Instance.GetSimpleShopProductList(Ids.Item.SmallPotion).First());
        string Gold(int count) => (product.SaleGold * count).ToString("#,##0");

        Tap("PanelConsumItemMenu/ButtonList/ButtonPotion");
        Picture("amount");
        Assert.Equal(("1", Gold(1), true), Shown);
        // Button1 stands for the digit 2, as the buttons count from 0. It is appended to the 1
        // that is there at the start.
        Tap(Popup + "ButtonList/Button1");
        Assert.Equal(("12", Gold(12), true), Shown);
        // The 12 would become 120 and then 1205, which is cut to 999.
        Type(Key.Digit0, Key.Digit5);
        Assert.Equal(("999", Gold(999), false), Shown); // a full stack, and more than he can afford
        Picture("amount-too-much");
        Tap(Popup + "ButtonList/Button11");
        Assert.Equal(("0", "0", false), Shown);
        Type(Key.Digit8);
        Me.Do(() => Me.Hero.Hp = Me.Hero.MaxHp); // or he would drink one at once
        Tap(Popup + "ButtonBuy");
        Assert.Equal(
            (8, 400 - product.SaleGold * 8, false),
            (Me.Hero.GetItemCount(Ids.Item.SmallPotion), (int)Me.Hero.Gold, Me.Shown("PopupCalculator"))
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Backspace_takes_back_the_last_digit_and_Delete_the_whole_number()
    {
        Tap("PanelConsumItemMenu/ButtonList/ButtonPotion");
        foreach (var (key, count) in ((Key, string)[])[(Key.Digit4, "14"), (Key.Backspace, "1"), (Key.Digit2, "12"), (Key.Delete, "0")])
        {
            Type(key);
            // The key is on both sides just so that a failure tells which one it was.
            Assert.Equal((key, count), (key, Shown.Count));
        }
    }

    [Fact]
    public void The_question_stays_open_if_the_answer_was_dropped()
    {
        Tap("PanelConsumItemMenu/ButtonList/ButtonPotion");
        Lag = 60;
        Me.Do(() => CsCommandEventManager.Instance.SendServerLevelRanking());
        // The answer to the ranking request is still on its way, so this purchase is dropped: the
        // gold stays at 400 and the popup stays open for another try.
        TapQuickly(Popup + "ButtonBuy");
        Lag = 1;
        Steps(8);
        Assert.Equal((400, true), (Me.Hero.Gold, Me.Shown("PopupCalculator")));
        Tap(Popup + "ButtonBuy");
        Assert.Equal((true, false), (Me.Hero.Gold < 400, Me.Shown("PopupCalculator")));
    }

    [Fact]
    public void With_a_full_bag_only_what_fits_onto_existing_stacks_can_be_bought()
    {
        var bought = 0;
        Me.Do(() =>
        {
            var hero = CsGameData.Instance.MyHeroInfo!;
            var item = CsGameData.Instance.GetItem(Ids.Item.Whetstone)!;
            // Whetstones fill all slots, 999 in each but the first, which has 995. So exactly 4
            // more fit, and no slot is free for a new stack.
            hero.InventorySlotList.Clear();
            for (var i = 0; i < hero.InventorySlotCount; i++)
                hero.AddInventorySlot(
                    new CsInventorySlot(
                        i,
                        new CsInventoryObjectItem((int)EnInventoryObjectType.Item, item.ItemId, true, i == 0 ? 995 : 999)
                    )
                );
            // Enough that money isn't what limits the purchase.
            hero.Gold = 100_000;
        });
        // The callback must not be called for 5, which is one too many. If it were, the sum would
        // be 9 in the end.
        foreach (var count in (ReadOnlySpan<int>)[5, 4])
        {
            Me.Do(() =>
                CsPopupCalculator.Buy(
                    Scenes.FindFirst<CsSceneMainUI>()!,
                    CsGameData.Instance.GetItem(Ids.Item.Whetstone)!,
                    true,
                    Cost.Gold(1),
                    n => (bought += n) > 0
                )
            );
            // Clears the 1 from the start, or the digit would be appended to it and give 15 or 14.
            Tap(Popup + "ButtonList/Button11");
            Tap($"{Popup}ButtonList/Button{count - 1}");
            Tap(Popup + "ButtonBuy");
            Assert.False(Me.Shown("PopupCalculator"));
        }
        Assert.Equal(4, bought);
    }
}
