/*
 * Opens the gem shop as a prepared hero and checks the page against what the hero owns. Prepare
 * fills the hero's sheet before the test, which then looks at the first shelf, taps one that
 * doesn't open and buys out an article on another. Counts and gems are read before the purchase so
 * that the result can be compared with them.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class GemShopTests : PageTest
{
    const string Shelves = "DiaShop/ToggleList/Toggle", Goods = "DiaShop/CategoryDiaShopList/CategoryDiaShop/Scroll View/Viewport/Content/DiaShopProduct",
        Special = "DiaShop/CategoryDiaShopList/LimitEdition/";

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (30, 200, 18);

    [Fact]
    public void Gems_buy_what_the_shelf_still_has()
    {
        Open(EnMainMenu.DiaShop, EnSubMenu.DiaShop);
        Picture("gem-shop");
        Assert.Equal((true, true), (Me.Shown(Special + "Recommand/RecommandList/Product0/ItemDetail/RemainTime"), Me.Shown(Special + "Scroll View/Viewport/Content/DiaShopProduct0")));

        Tap(Shelves + "6");                                     // for good customers only: the shelf before stays
        Assert.Equal((true, false), (Me.Shown(Special + "Recommand"), Me.Shown(Goods + "0")));

        Tap(Shelves + "1");
        Picture("gem-shop-shelf");
        var (candles, gems) = (Me.Hero.GetItemCount(Ids.Item.ExpScroll), Me.Hero.Dia);
        Assert.Equal(("3 / 3", "15", false), (Read(Goods + "1/TextBuyCount"), Read(Goods + "1/ButtonBuy/Text"), Me.Shown(Goods + "1/ItemDetail/TextSale")));
        Tap(Goods + "1/ButtonBuy");
        Tap("PopupCalculator/ButtonList/Button8");              // 19, but no more than are left
        Assert.Equal("3", Read("PopupCalculator/TextBuyCountValue1"));
        Tap("PopupCalculator/ButtonBuy");
        // The price follows the capped count: 3 pieces at 15 gems take 45.
        Assert.Equal((candles + 3, gems - 45), (Me.Hero.GetItemCount(Ids.Item.ExpScroll), Me.Hero.Dia));
        // Being sold out closes the button, since 200 gems less 45 would still pay for more.
        Assert.Equal(("0 / 3", false), (Read(Goods + "1/TextBuyCount"), IsReady(Goods + "1/ButtonBuy")));
        Assert.Empty(Me.Errors);
    }
}
