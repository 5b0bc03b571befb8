/*
 * Works on the enchanting page with a sword at level 14, where a failed attempt can cost a level.
 * The tests check when the page asks for confirmation, that each attempt uses one whetstone, and
 * which piece is selected when the list switches between worn and all gear. The list shows only
 * worn gear at first, so most tests equip the sword before opening the page. Gear reads the piece
 * from the client's hero each time it is called, so levels are current.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class MainGearTests : PageTest
{
    const string Work = "MainGearEnchant/ImageBack/", List = "MainGearList/Scroll View/Viewport/Content/ToggleMainGear";
    const int Sword = 1104, Spare = 1101;

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.OwnDia, hero.State<MainQuests.Story>().No) = (30, 15, 20);
        Game.The<Inventory>().Give(hero, Ids.Item.Whetstone, 3, owned: true, 0);
        Game.The<MainGears>().Give(hero, Spare, owned: true, 0);
        Game.The<MainGears>().Give(hero, Sword, owned: true, 0).Gear.enchantLevel = 14;
    }

    CsHeroMainGear Gear(int id) =>
        Me.Do(() => CsGameData.Instance.MyHeroInfo!.HeroMainGearList.First(gear => gear.MainGear.MainGearId == id));

    [Fact]
    public void Enchanting_asks_before_the_player_can_lose_a_level()
    {
        Me.Do(() => CsCommandEventManager.Instance.SendMainGearEquip(Gear(Sword).Id));
        Open(EnMainMenu.MainGear);
        Picture("enchant");
        Assert.Equal(("3 / 1", true), (Read(Work + "ItemGrid/ItemSlotMaterial/Item/TextCount"), IsReady(Work + "ButtonEnchant")));

        Tap(Work + "ButtonEnchant");
        Picture("enchant-asks");
        // The question alone must not use up a whetstone.
        Assert.Equal("3 / 1", Read(Work + "ItemGrid/ItemSlotMaterial/Item/TextCount"));
        Me.App.Input.KeyDown(Key.Escape);
        Me.App.Input.KeyUp(Key.Escape);
        Steps(2);
        Assert.Equal((false, true), (Me.Shown("PopupProtect"), Me.Shown("MainGearEnchant")));
        Tap(Work + "ButtonEnchant");
        Tap("PopupProtect/ImageBackground/ButtonBuy");
        Assert.Equal((true, false), (Me.Shown("DiaShop"), Me.Shown("PopupProtect")));
        // Buying protection has led to the diamond shop, so the gear page must be opened again.
        Open(EnMainMenu.MainGear);

        Tap(Work + "ButtonEnchant");
        Tap("PopupProtect/ImageBackground/OptionSetting");
        Lag = 60;
        // This unrelated command is still waiting for its slow answer when the button is pressed,
        // and the press is dropped rather than kept for later.
        Me.Do(() => CsCommandEventManager.Instance.SendServerLevelRanking());
        TapQuickly("PopupProtect/ImageBackground/ButtonForcedEnchant"); // dropped
        Lag = 1;
        // The pending answer has to arrive first, or the next press would be dropped as well.
        Steps(8);
        Tap("PopupProtect/ImageBackground/ButtonForcedEnchant");
        // One whetstone less, not two, proves that the dropped press was never sent.
        Assert.Equal("2 / 1", Read(Work + "ItemGrid/ItemSlotMaterial/Item/TextCount"));
        // The attempt may raise or lower the level, so only a change is certain.
        Assert.NotEqual(14, Gear(Sword).EnchantLevel);
        Picture("enchant-after");

        Tap("MainGearList/Toggle");
        Picture("enchant-all");
        // The spare is second in the full list. Switching back to worn gear hides it, so the
        // selection has to return to the sword.
        Tap(List + "1/ItemSlot");
        Assert.Equal(Gear(Spare).MainGear.Name, Read(Work + "ItemGrid/ItemSlotMain/TextName"));
        Tap("MainGearList/Toggle");
        Assert.Equal(Gear(Sword).MainGear.Name, Read(Work + "ItemGrid/ItemSlotMain/TextName"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_hero_who_wears_nothing_finds_his_gear_under_show_all()
    {
        Open(EnMainMenu.MainGear);
        Assert.Equal((true, false), (Me.Shown("MainGearList/TextEmpty"), Me.Shown("MainGearEnchant/ImageBack")));
        Tap("MainGearList/Toggle");
        Assert.Equal(
            (false, Me.Do(() => Me.Hero.HeroMainGearList[0].MainGear.Name)),
            (Me.Shown("MainGearList/TextEmpty"), Read(Work + "ItemGrid/ItemSlotMain/TextName"))
        );
        // The piece just selected isn't worn, so hiding it must leave the page empty again.
        Tap("MainGearList/Toggle");
        Assert.Equal((true, false), (Me.Shown("MainGearList/TextEmpty"), Me.Shown("MainGearEnchant/ImageBack")));
    }

    bool IsProtected => Me.Do(() => Scenes.GetNode(Work + "ProtectDescription/ToggleProtect").Get<Toggle>().On);

    void BuyOil() => Me.Do(() =>
        CsCommandEventManager.Instance.SendDiaShopProductBuy(
            CsGameData.Instance.DiaShopProductList.First(product => product.Item.ItemId == Ids.Item.MendingOil).ProductId,
            1
        )
    );

    [Fact]
    public void Pressing_Enter_again_and_again_does_not_risk_a_level()
    {
        Me.Do(() => CsCommandEventManager.Instance.SendMainGearEquip(Gear(Sword).Id));
        Open(EnMainMenu.MainGear);
        Me.App.Input.LookUp();
        // The first Enter opens the question. The second must not answer it, so the level is still
        // 14.
        for (var i = 0; i < 2; i++)
        {
            Me.App.Input.KeyDown(Key.Enter);
            Me.App.Input.KeyUp(Key.Enter);
            Steps(30);
        }
        Assert.Equal((true, 14), (Me.Shown("PopupProtect"), Gear(Sword).EnchantLevel));
    }

    [Fact]
    public void A_player_who_owns_protection_but_does_not_use_it_is_not_asked()
    {
        Me.Do(() => CsCommandEventManager.Instance.SendMainGearEquip(Gear(Sword).Id));
        // The purchase would be dropped if the equip command were still waiting for its answer.
        Settle(5);
        BuyOil();
        Open(EnMainMenu.MainGear);
        Tap(Work + "ButtonEnchant");
        // One whetstone is used, the oil stays at 1 and no question appears: owning protection
        // shows that the player left it off on purpose.
        Assert.Equal(
            ("2 / 1", "1 / 1", false),
            (
                Read(Work + "ItemGrid/ItemSlotMaterial/Item/TextCount"),
                Read(Work + "ItemGrid/ItemSlotProtect/Item/TextCount"),
                Me.Shown("PopupProtect")
            )
        );
        IsAsStrongAsTheServerSays();

        // Protection is chosen for one piece at a time. Going to the spare and back to the sword
        // must switch it off again.
        Tap(Work + "ProtectDescription/ToggleProtect");
        Assert.True(IsProtected);
        Tap("MainGearList/Toggle");
        Tap(List + "1/ItemSlot");
        Tap("MainGearList/Toggle");
        Assert.Equal((false, Gear(Sword).MainGear.Name), (IsProtected, Read(Work + "ItemGrid/ItemSlotMain/TextName")));
    }
}
