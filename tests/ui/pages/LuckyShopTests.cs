/*
 * Follows a hero with a fixed purse through the lucky shop: a free draw, a paid one, five cards at
 * once and a draw that costs too much. Each step relies on the diamonds left by the one before, so
 * the order cannot change. At the end the hero returns hours later to find the next draw free.
 */
using Mrvn;
using Server;

namespace Tests.Views;

public sealed class LuckyShopTests : PageTest
{
    const string Items = "LuckyShop/ImageBackground/LuckyShopItem/",
        Cards = "LuckyShop/ImageBackground/LuckyShopCard/",
        Result = "PopupLuckyShopResult/";

    /// <summary>
    /// The 67 diamonds are chosen to run out: the free draw leaves 67, the paid one 57, the five
    /// cards 2, and the next 55 can't be paid.
    /// </summary>
    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (30, 67, 18);

    [Fact]
    public void A_draw_is_free_now_and_then_and_five_at_once_cost_less()
    {
        Open(EnMainMenu.LuckyShop, EnSubMenu.LuckyShop);
        Picture("luck");
        Assert.True(Me.Do(() => CsLuckyShopManager.Instance.CheckNoticeLuckyShop()));
        Tap(Items + "ButtonPick1Time");
        Picture("luck-result");
        Assert.Equal(
            (67, true, false),
            (Me.Hero.Dia, Me.Shown(Result + "ResultArea/Result/ResultItem0"), Me.Shown(Result + "ResultArea/Result/ResultItem1"))
        );
        Tap(Result + "ButtonMore"); // another draw, which isn't free
        // The paid draw asks first, and Enter confirms it.
        Me.App.Input.KeyDown(Key.Enter);
        Settle(9);
        Assert.Equal((57, false), (Me.Hero.Dia, Me.Shown(Result + "ButtonMore")));
        Assert.StartsWith("Free again in 03:59", Read(Items + "ImageFree/Text"));
        // Two draws were made but only one was deducted from the 20, so the free one doesn't
        // count.
        Assert.Equal("19 / 20", Read(Items + "ButtonPick1Time/TextAllow"));

        Tap(Cards + "ButtonPick5Time");
        Picture("luck-cards");
        Assert.Equal((2, true), (Me.Hero.Dia, Me.Shown(Result + "ResultArea/Result/ResultCard4")));
        // The same card may be drawn twice and then shares an entry, so the counts are added up
        // instead of the entries.
        Assert.Equal(5, Me.Do(() => CsCreatureCardManager.Instance.HeroCreatureCardList.Sum(card => card.Count)));
        Assert.Equal("55", Read(Result + "ButtonMore/TextDia"));
        Tap(Result + "ButtonMore"); // too expensive, so nothing happens
        Assert.Equal(2, Me.Hero.Dia);
        Tap(Result + "ButtonBack");
        Assert.Empty(Me.Errors);

        // Four hours, just past the 03:59 shown above.
        var later = Return(Me, 4 * 3600);
        Assert.True(later.Do(() => CsLuckyShopManager.Instance.ItemLuckyShopFreePickRemainingTime <= Time.Real));
        Assert.Equal(1, later.Do(() => CsLuckyShopManager.Instance.ItemLuckyShopFreePickCount));
    }
}
