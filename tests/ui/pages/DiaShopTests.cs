/*
 * Buys goods in the gem shop and tries on costumes there, comparing what the page shows with the
 * hero's items and gems. Both classes start with 200 gems at level 30 and open the same page, then
 * pick a category by its toggle. The first covers purchase limits and prices paid in items. The
 * second watches the figure in the mirror, whose look, child nodes and angle reveal what is being
 * worn. Rows are addressed by number, so the tests depend on the order of the products.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class DiaShopTests : PageTest
{
    /// <summary>
    /// Shelves takes the number of a category and Goods the number of a row. Special is a category
    /// with its own layout, which is why its presence tells whether the page has switched.
    /// </summary>
    const string Shelves = "DiaShop/ToggleList/Toggle",
        Goods = "DiaShop/CategoryDiaShopList/CategoryDiaShop/Scroll View/Viewport/Content/DiaShopProduct",
        Special = "DiaShop/CategoryDiaShopList/LimitEdition/";

    /// <summary>
    /// Three seals are enough for one barter at a price of 2, with one left to show that no more
    /// were taken.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (30, 200, 18);
        Game.The<Inventory>().Give(hero, Ids.Item.RefiningSeal, 3, owned: true, 0);
    }

    [Fact]
    public void Gems_buy_products_up_to_their_limit()
    {
        Open(EnMainMenu.DiaShop, EnSubMenu.DiaShop);
        Picture("gem-shop");
        Assert.Equal(
            (true, true),
            (
                Me.Shown(Special + "Recommand/RecommandList/Product0/ItemDetail/RemainTime"),
                Me.Shown(Special + "Scroll View/Viewport/Content/DiaShopProduct0")
            )
        );

        Tap(Shelves + "6"); // for VIP players only, so the previous category stays
        Assert.Equal((true, false), (Me.Shown(Special + "Recommand"), Me.Shown(Goods + "0")));

        Tap(Shelves + "1");
        Picture("gem-shop-shelf");
        // Taken before the first attempt, so that the refused and the successful purchase are both
        // measured against the same start.
        var (candles, gems) = (Me.Hero.GetItemCount(Ids.Item.ExpScroll), Me.Hero.Dia);
        Assert.Equal(
            ("3 / 3", "15", false),
            (Read(Goods + "1/TextBuyCount"), Read(Goods + "1/ButtonBuy/Text"), Me.Shown(Goods + "1/ItemDetail/TextSale"))
        );
        Tap(Goods + "1/ButtonBuy");
        Tap("PopupCalculator/ButtonList/Button8"); // 9 are more than are left
        Tap("PopupCalculator/ButtonBuy");
        Assert.Equal((candles, gems), (Me.Hero.GetItemCount(Ids.Item.ExpScroll), Me.Hero.Dia));
        Tap(Goods + "1/ButtonBuy");
        // The number buttons count from 0: Button8 above entered 9, so Button2 enters 3, exactly
        // what is left.
        Tap("PopupCalculator/ButtonList/Button11");
        Tap("PopupCalculator/ButtonList/Button2");
        Tap("PopupCalculator/ButtonBuy");
        // Three pieces at 15 gems each make 45.
        Assert.Equal((candles + 3, gems - 45), (Me.Hero.GetItemCount(Ids.Item.ExpScroll), Me.Hero.Dia));
        Assert.Equal(("0 / 3", false), (Read(Goods + "1/TextBuyCount"), IsReady(Goods + "1/ButtonBuy")));
        Assert.Empty(Me.Errors);
    }

    /// <summary>
    /// The price text is a bare number, so the icon beside it has to tell gems from other items. A
    /// row without an icon makes this throw.
    /// </summary>
    bool IsForGems(int row) => Me.Do(() =>
        Scenes.GetNode(Goods + row + "/ButtonBuy/Image").Get<Image>().Sprite!.Name.StartsWith("ico_goods")
    );

    [Fact]
    public void Some_products_are_paid_for_with_other_items()
    {
        Open(EnMainMenu.DiaShop, EnSubMenu.DiaShop);
        Tap(Shelves + "2");
        Picture("gem-shop-barter");
        ScrollDown("DiaShop/CategoryDiaShopList/CategoryDiaShop/Scroll View");
        // Takes the first of 20 rows that costs 2 of something other than gems, and throws if
        // there is none. The row is searched for because its number isn't fixed here.
        var barter = Goods + Enumerable.Range(0, 20).First(row => Read(Goods + row + "/ButtonBuy/Text") == "2" && !IsForGems(row));
        Tap(barter + "/ButtonBuy");
        Picture("gem-shop-barter-buy");
        Tap("PopupCalculator/ButtonBuy");
        // Two of three seals are gone, one mount heart has arrived, and the 200 gems are
        // untouched.
        Assert.Equal((1, 1, 200), (Me.Hero.GetItemCount(Ids.Item.RefiningSeal), Me.Hero.GetItemCount(Ids.Item.MountHeart), Me.Hero.Dia));
        Assert.Empty(Me.Errors);
    }
}

/// <summary>Costumes are tried on in the shop's mirror; other players don't see it.</summary>
public sealed class FittingRoomTests : PageTest
{
    /// <summary>
    /// In expressions Hero is the path of the figure in the mirror. As the type of Prepare's
    /// parameter it still means the server's hero.
    /// </summary>
    const string Room = "DiaShop/CategoryDiaShopList/Costume/",
        Rows = Room + "Scroll View/Viewport/Content/CostumeProduct",
        Hero = Room + "3DCharacter/Character1";

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (30, 200, 18);

    CsHeroCustomData Look => Me.Do(() => Scenes.GetNode(Hero).Get<CsEquipment>().Look!);

    [Fact]
    public void A_costume_an_effect_and_a_mount_can_be_tried_on_and_taken_off()
    {
        Open(EnMainMenu.DiaShop, EnSubMenu.DiaShop);
        Tap("DiaShop/ToggleList/Toggle5");
        Until(() => Me.Shown(Hero));
        // An effect shows up as one more child of the figure, so the count before and after tells
        // whether it was put on. The angle is rounded to whole degrees to be comparable.
        int Parts() => Me.Do(() => Scenes.GetNode(Hero).Children.Length);
        int Turned() => Me.Do(() => (int)MathF.Round(Scenes.GetNode(Hero).Angles.Y));
        var bare = Parts();
        Tap(Rows + "2/ToggleCostumeProduct");
        Assert.Equal(bare + 1, Parts()); // only the effect
        Tap(Rows + "0/ToggleCostumeProduct");
        Picture("fitting-room");
        Assert.Equal((CostumeFacts.Captain, 1), (Look.CostumeId, Look.CostumeEffectId));
        Tap(Rows + "1/ToggleCostumeProduct"); // replaces the other costume
        Assert.Equal(
            (CostumeFacts.Winter, 1, false),
            (Look.CostumeId, Look.CostumeEffectId, Me.Do(() => Scenes.GetNode(Rows + "0/ToggleCostumeProduct").Get<Toggle>().On))
        );
        Tap(Rows + "4/ToggleCostumeProduct");
        Picture("fitting-room-mount");
        Assert.Equal((true, 150), (Me.Shown(Hero + "/Mount"), Turned())); // the mount's neck doesn't hide the costume

        // This toggle narrows the list: the costume in row 1 stays, and the effect in row 2
        // disappears.
        Tap(Room + "ToggleList/Toggle2");
        Assert.Equal((true, false), (Me.Shown(Rows + "1"), Me.Shown(Rows + "2")));
        Tap(Room + "ButtonReset");
        // Resetting takes off costume, effect and mount, and turns the figure from 150 back to 180
        // degrees.
        Assert.Equal((0, 0, false, 180), (Look.CostumeId, Look.CostumeEffectId, Me.Shown(Hero + "/Mount"), Turned()));
        // Trying things on must not make the hero own them.
        Assert.Empty(Me.Do(() => CsCostumeManager.Instance.HeroCostumeList));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Nobody_pays_twice_for_a_costume_that_lasts_for_ever()
    {
        // The item that unlocks a costume has the costume's number added to a common base.
        const int coat = CostumeFacts.CostumeItem + CostumeFacts.Captain;
        Open(EnMainMenu.DiaShop, EnSubMenu.DiaShop);
        Tap("DiaShop/ToggleList/Toggle5");
        Until(() => Me.Shown(Rows + "0"));
        Tap(Rows + "0/ButtonBuy");
        Tap("PopupCalculator/ButtonList/Button8");
        // Button8 enters 9, but the amount is cut to 1.
        Assert.Equal("1", Read("PopupCalculator/TextBuyCountValue1"));
        Tap("PopupCalculator/ButtonBuy");
        Tap(Rows + "0/ButtonBuy");
        Assert.False(Me.Shown("PopupCalculator"));
        // Using the item removes it from the bag. The refusal below therefore rests on the costume
        // being owned, while the one above rested on the unused item.
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(coat)!.Index, 1));
        Settle(9);
        Tap(Rows + "0/ButtonBuy");
        Assert.Equal((0, false), (Me.Hero.GetItemCount(coat), Me.Shown("PopupCalculator")));
    }
}
