/*
 * Opens the hero's page and compares its figures with the client's hero, first after titles were
 * granted at login and then while a sword is put on and taken off. Prepare places the sword in the
 * inventory, from where the second test equips it. Expected texts are formatted from the hero's
 * live values, so they follow changes in the game's data.
 */
using Mrvn;
using Server;

namespace Tests.Views;

/// <summary>The hero's own page: equipment and attributes.</summary>
public sealed class HeroPageTests : PageTest
{
    const string Weapon = "CharacterEquipment/Equipment/ItemList/Equip4/ItemSlot", Facts = "CharacterInfo/ImageBackground/";
    const int Sword = 1104;

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.ExploitPoint) = (30, 1234);
        Game.The<MainGears>().Give(hero, Sword, owned: true, 0);
    }

    [Fact]
    public void Bonuses_from_titles_granted_at_login_are_shown_immediately()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        // Titles reach the client only after login, and an accomplishment request may still be
        // open. Reading the power earlier could catch it before the bonuses are in.
        Until(() => Me.Do(() => CsTitleManager.Instance.HeroTitleList.Count > 0 && !CsAccomplishmentManager.Instance.WaitResponse));
        Steps(60);
        var power = Me.Hero.BattlePower.ToString("#,##0");
        Assert.Equal(
            (power, power),
            (Read("PanelMyHeroInfo/MyheroInfo/TextBattlePower"), Read("CharacterEquipment/Equipment/CharacterInfo/TextBattlePower"))
        );
        Assert.Equal(Me.Hero.Hp.ToString("#,##0"), Read("PanelMyHeroInfo/MyheroInfo/TextSliderValue"));
        IsAsStrongAsTheServerSays();
        var again = LogInAnew(Me);
        Until(() => again.Stands);
        // A second login must arrive at the same power. Bonuses lost or added twice on the way
        // would show up here.
        Assert.Equal(Me.Hero.BattlePower, again.Hero.BattlePower);
    }

    [Fact]
    public void A_better_sword_changes_the_heros_look_and_attributes()
    {
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        // Kept for both ends of the test: the sword must raise the power above this value, and
        // taking it off must restore it exactly.
        var power = Me.Hero.BattlePower;
        // The sword given in Prepare is expected in the first slot.
        Tap("Inventory/ImageBack/Scroll View/Viewport/Content/InventorySlot0");
        Tap("PopupItemInfoRight/ImageBackground/ImageButtonBack/UseButtonList/ButtonUse");
        Assert.True(Me.Shown(Weapon));
        Assert.True(Me.Hero.BattlePower > power);
        Assert.Equal(Me.Hero.BattlePower.ToString("#,##0"), Read("CharacterEquipment/Equipment/CharacterInfo/TextBattlePower"));

        Open(EnMainMenu.Character, EnSubMenu.CharacterInfo);
        Picture("hero");
        Assert.Equal(
            ("1,234", Me.Hero.MaxHp.ToString("#,##0")),
            (Read(Facts + "InfoList/ImageExploit/TextValue"), Read(Facts + "AttrList/Attr0/TextAttrValue"))
        );
        Tap(Facts + "ButtonJob");
        Picture("hero-class");
        Assert.Equal(Me.Hero.Job!.Description, Read(Facts + "ButtonTip/ImageBackground/Text"));
        Tap(Facts + "ButtonTip");
        Tap(Facts + "ButtonDetailInfo");
        Picture("hero-more");
        // The details take the place of the attribute list, which must come back once they are
        // closed.
        Assert.False(Me.Shown(Facts + "AttrList"));
        Tap("CharacterDetailInfo/ImageBackground/ButtonClose");
        Assert.True(Me.Shown(Facts + "AttrList"));
        Tap(Weapon);
        Tap("PopupItemInfoLeft/ImageBackground/ImageButtonBack/UseButtonList/ButtonUse");
        Assert.Equal((false, power), (Me.Shown(Weapon), Me.Hero.BattlePower));
        Assert.Empty(Me.Errors);
    }
}
