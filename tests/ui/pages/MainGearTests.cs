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

    CsHeroMainGear Gear(int id) => Me.Do(() => CsGameData.Instance.MyHeroInfo!.HeroMainGearList.First(gear => gear.MainGear.MainGearId == id));

    [Fact]
    public void Somebody_enchants_what_he_wears_and_is_asked_before_he_can_lose_a_level()
    {
        Me.Do(() => CsCommandEventManager.Instance.SendMainGearEquip(Gear(Sword).Id));
        Open(EnMainMenu.MainGear);
        Picture("enchant");
        Assert.Equal(("3 / 1", true), (Read(Work + "ItemGrid/ItemSlotMaterial/Item/TextCount"), IsReady(Work + "ButtonEnchant")));

        Tap(Work + "ButtonEnchant");
        Picture("enchant-asks");
        Assert.Equal("3 / 1", Read(Work + "ItemGrid/ItemSlotMaterial/Item/TextCount"));
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Assert.Equal((false, true), (Me.Shown("PopupProtect"), Me.Shown("MainGearEnchant")));
        Tap(Work + "ButtonEnchant");
        Tap("PopupProtect/ImageBackground/ButtonBuy");
        Assert.Equal(("1 / 1", false), (Read(Work + "ItemGrid/ItemSlotProtect/Item/TextCount"), Me.Shown("PopupProtect")));
        Tap(Work + "ProtectDescription/ToggleProtect");

        Tap(Work + "ButtonEnchant");
        Assert.False(IsReady("PopupProtect/ImageBackground/ButtonBuy"));        // 5 gems are left
        Tap("PopupProtect/ImageBackground/OptionSetting");
        Tap("PopupProtect/ImageBackground/ButtonForcedEnchant");
        Assert.Equal("2 / 1", Read(Work + "ItemGrid/ItemSlotMaterial/Item/TextCount"));
        Assert.NotEqual(14, Gear(Sword).EnchantLevel);
        Picture("enchant-after");

        Tap("MainGearList/Toggle");
        Picture("enchant-all");
        Tap(List + "1/ItemSlot");
        Assert.Equal(Gear(Spare).MainGear.Name, Read(Work + "ItemGrid/ItemSlotMain/TextName"));
        Tap("MainGearList/Toggle");
        Assert.Equal(Gear(Sword).MainGear.Name, Read(Work + "ItemGrid/ItemSlotMain/TextName"));
        Assert.Empty(Me.Errors);
    }
}
