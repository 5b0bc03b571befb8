/*
 * Drives the warehouse page and the potion window through the client's interface and compares the
 * texts shown with the hero's state on the server side. Prepare stocks the hero with 20 potions
 * and 2 tonics, and the exact counts in both tests rest on those numbers. Within a test each tap
 * builds on the state that the one before it left.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class WarehouseTests : PageTest
{
    const string Page = "WareHouse/ImageBack/", Cells = Page + "Scroll View/Viewport/Content/InventorySlot";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.OwnDia) = (30, 1000);
        Game.The<Inventory>().Give(hero, Ids.Item.SmallPotion, 20, owned: true, 0);
        Game.The<Inventory>().Give(hero, Ids.Item.LifeTonic, 2, owned: true, 0);
    }

    [Fact]
    public void Items_can_be_taken_out_and_more_slots_bought()
    {
        Open(EnMainMenu.MainGear);
        Me.Do(() =>
        {
            CsCommandEventManager.Instance.SendWarehouseDeposit([
                CsGameData.Instance.MyHeroInfo!.GetInventorySlotByItemId(Ids.Item.SmallPotion)!.Index,
            ]);
            // The page is put into the sub menu by hand after its siblings are hidden. The node's
            // name has to stay "WareHouse", since Page and Cells start with it.
            var place = Scenes.GetNode("MainPopupSubMenu/SubMenu1");
            foreach (var page in place.Children) page.Active = false;
            Assets.Get<Template>("GUI/PopupCharacter/WareHouse").Create(place, "WareHouse");
        });
        Steps(8);
        Picture("warehouse");
        var places = Me.Do(() => CsGameConfig.Instance.FreeWarehouseSlotCount);
        // The text counts free slots: the whole stack of 20 takes one, and withdrawing it gives
        // that one back.
        Assert.Equal((places - 1).ToString(), Read(Page + "TextWareHouseSlot"));

        Tap(Cells + "0");
        Picture("warehouse-thing");
        Tap("PopupItemInfoLeft/ImageBackground/ImageButtonBack/UseButtonList/ButtonWithdraw");
        Assert.Equal((20, places.ToString()), (Me.Hero.GetItemCount(Ids.Item.SmallPotion), Read(Page + "TextWareHouseSlot")));

        // Slots count from 0, so places is the first one to buy and places + 2 the third. With 10
        // free slots, clicking slot 12 also ticks slot 10, and three are bought.
        Me.Do(() => Scenes.GetNode(Cells + (places + 2)).Get<Button>().Click()); // this slot is further down in the list
        Steps(2);
        Picture("warehouse-more");
        Assert.True(Me.Shown(Cells + places + "/ImageCheck"));
        Tap("PopupInventoryExtend/ImageBackground/Buttons/Button1");
        Assert.Equal(
            (3, (places + 3).ToString(), false),
            (Me.Hero.PaidWarehouseSlotCount, Read(Page + "TextWareHouseSlot"), Me.Shown(Cells + places + "/ImageCheck"))
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Attribute_potions_make_the_hero_stronger_for_good()
    {
        const string Window = "PopupHeroAttrPotion/ImageBackground/";
        var health = Me.Hero.MaxHp;
        Me.Do(() => Hub.OnEventOpenPopupHeroPotionAttr());
        Steps(4);
        Picture("tonics");
        Tap(Window + "HeroAttrPotionList/HeroAttrPotion0/ButtonHeroAttrPotionUse");
        // One of the two tonics is used here, so "use all" has one left to take and then goes
        // dead.
        Assert.Equal((1, true), (Me.Hero.GetItemCount(Ids.Item.LifeTonic), Me.Hero.MaxHp > health));
        Tap(Window + "ImageLine/ButtonHeroAttrPotionUseAll");
        Assert.Equal((0, false), (Me.Hero.GetItemCount(Ids.Item.LifeTonic), IsReady(Window + "ImageLine/ButtonHeroAttrPotionUseAll")));
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }
}
