using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class TraderTests : PageTest
{
    const string Wagon = "PopupNpcShop/ImageBackground/", Shelf = Wagon + "Scroll View/Viewport/Content/ButtonSaleItem";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.Position) = (30, Ids.Continent.Cinder, new(18, .44f, 4)); // beside the wagon
        Game.The<Inventory>().Give(hero, Ids.Item.CampToken, 4, owned: true, 0);
    }

    [Fact]
    public void Tokens_can_be_traded_until_too_few_are_left()
    {
        var trader = Me.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Quill)!);
        Me.Do(() => CsGameEventToUI.Instance.OnEventArrivalNpcByTouch(trader.NpcId));
        Steps(6);
        Picture("trader");
        Assert.Equal("4", Read(Wagon + "ImageGoodsback/Text"));
        Tap(Wagon + "ShopCategoryList/ToggleShopCategory1");
        Picture("trader-2");
        Tap(Shelf + "0/TextPrice"); // a whetstone for three tokens
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Assert.Equal(("1", 1), (Read(Wagon + "ImageGoodsback/Text"), Me.Hero.GetItemCount(Ids.Item.Whetstone)));
        Tap(Shelf + "0/TextPrice");
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Assert.Equal(("1", 1), (Read(Wagon + "ImageGoodsback/Text"), Me.Hero.GetItemCount(Ids.Item.Whetstone)));
        Tap(Wagon + "ButtonClose");
        Assert.False(Me.Shown("PopupNpcShop"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_hero_who_is_passing_by_waits_until_the_shop_is_closed()
    {
        var from = Me.Position;
        Me.Do(() =>
        {
            CsGameEventToIngame.Instance.OnEventNpcAutoMove(Me.Hero.Nation!.NationId, CsGameData.Instance.GetNpcInfo(Ids.Npc.Kesh)!);
            CsGameEventToIngame.Instance.OnEventRequestNpcDialog();
        });
        Steps(90);
        Assert.InRange(Vector3.Distance(Me.Position, from), 0, 1);
        Tap(Wagon + "ButtonClose");
        Until(() => Vector3.Distance(Me.Position, from) > 5);
    }
}
