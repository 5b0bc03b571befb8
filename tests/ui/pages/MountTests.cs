/*
 * Plays through the mount pages with a stock of items whose counts the tests rely on. Prepare
 * gives two mounts, the materials and one unworn piece of gear; the tests then tap buttons and
 * check the hero on the client, the texts on the page and what is left in the bag. The pages act
 * on the selected mount or gear, which need not be the equipped one, so several checks compare it
 * with its neighbour to see that only one has changed.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The stable: mounts are fed, awakened, strengthened with potions and equipped, and the hero changes to another one.</summary>
public sealed class MountTests : PageTest
{
    /// <summary>
    /// List ends without a number, and the caller adds the row, as in List + "1/ButtonEquip". The
    /// other paths end with a slash and take the name of a child.
    /// </summary>
    const string List = "MountList/MountListPanel/ImageBackground/Scroll View/Viewport/Content/ToggleMount",
        Info = "MountInfo/",
        Grow = "MountLevelUp/",
        Refine = "MountGearRefine/RefinePanel/",
        Make = "MountGearPickBoxMake/MakePanel/";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (25, 100_000, 25);
        // The rows of the list follow this order in the tests: row 0 is the stag and row 1 the
        // snow stag.
        foreach (var mount in new[] { Ids.Mount.Stag, Ids.Mount.SnowStag })
            Game.The<Mounts>().Give(hero, mount);
        foreach (
            var (item, count) in new[]
            {
                (Ids.Item.MountFeed, 30),
                (Ids.Item.MountHeart, 3),
                (Ids.Item.CloverMash, 2),
                (Ids.Item.SaddleStrap, 12),
                (Ids.Item.Horseshoe, 5),
                (Ids.Item.PolishingCloth, 12),
                (Ids.Item.WhetstoneShard, 8),
            }
        )
            Game.The<Inventory>().Give(hero, item, count, owned: true, 0);
        // The gear goes into the bag and isn't put on, so the refining page starts with nothing
        // equipped.
        Game.The<MountGears>().Give(hero, 101, true, 0);
    }

    CsHeroMount Mount(int id) => Me.Do(() => Me.Hero.GetHeroMount(id)!);

    [Fact]
    public void A_resting_mouse_learns_names_and_why_nothing_can_be_done()
    {
        Open(EnMainMenu.Mount);
        // Tips are for a mouse that rests on something, so the input has to count as a mouse
        // before Told can find one.
        Me.App.Input.IsMouse = true;
        Steps(90); // the screen fades in
        var feed = Me.Do(() => CsGameData.Instance.GetItem(Ids.Item.MountFeed)!.Name);
        Assert.Equal("Gold", Told(Me.Do(() => CsUIManager.Instance.Get<CsPopupMain>()!.Node.Name) + "/ImageBackGround/TextGold"));
        Assert.Equal(feed, Told(Grow + "ButtonLevelUp/ImageMaterial"));
        // While the mount can be fed, the button has nothing to explain and shows no tip.
        Assert.Equal("", Told(Grow + "ButtonLevelUp"));
        // Taking the feed from the client's hero is enough to block the button, and its tip must
        // then name the missing item and the number needed.
        Me.Do(() => Me.Hero.RemoveInventorySlot(Me.Hero.GetInventorySlotByItemId(Ids.Item.MountFeed)!, true));
        Assert.Equal($"Still needed: {feed} x 1", Told(Grow + "ButtonLevelUp"));
        var mouse = Me.Do(() => Input.Position);
        // A press hides the tip and the release brings it back, without the mouse having moved.
        Me.App.Input.Press(mouse.X, mouse.Y);
        Steps(2);
        Assert.False(Me.Shown("PanelTip/Tip"));
        Me.App.Input.Release(mouse.X, mouse.Y);
        Steps(2);
        Assert.True(Me.Shown("PanelTip/Tip"));
        Me.App.Input.KeyDown(Key.Escape);
        Me.App.Input.KeyUp(Key.Escape);
        Steps(20);
        Open(EnMainMenu.Mount);
        Steps(90);
        Assert.False(Me.Shown("PanelTip/Tip")); // the page has come to the mouse
        // However long the page stays under a mouse that hasn't moved, it shows no tip. Moving
        // aside by 2 pixels makes Told's move a real one, since the mouse already is at the
        // button's middle.
        Steps(300);
        Assert.NotEqual("", Told(Grow + "ButtonLevelUp", aside: 2));
        // The tip lies above the page, so a hit test at its middle must find something else, or it
        // would swallow presses meant for what is below.
        Assert.Null(Me.Do(() => Ui.Hit(InputFeed.Middle(Scenes.GetNode("PanelTip/Tip")))?.FindAbove<CsPanelTip>())); // no press ends there

        // Moves the mouse to the middle of the node, lets it rest for 20 steps and reads the tip.
        // An empty string means that no tip came up.
        string Told(string path, float aside = 0)
        {
            var at = Me.Do(() => InputFeed.Middle(Scenes.GetNode(path)));
            Me.App.Input.Move(at.X + aside, at.Y);
            Steps(20);
            return Me.Shown("PanelTip/Tip") ? Read("PanelTip/Tip/TextName") : "";
        }
    }

    [Fact]
    public void One_click_feeds_the_selected_mount_up_to_its_next_level()
    {
        Open(EnMainMenu.Mount);
        Picture("mounts-unridden");
        // Using the mash from its details only opens the treats window, here while no mount is
        // equipped. The count of 0 / 10 shows that none has been eaten yet.
        Me.Do(() =>
        {
            var mash = CsPopupItemInfo.Show(
                Scenes.GetNode("MountInfo").Get<CsMountInfo>(),
                Me.Hero.GetInventorySlotByItemId(Ids.Item.CloverMash)!,
                ItemPlace.Bag
            );
            CsPopupItemInfo.Use(mash, Me.Hero.GetInventorySlotByItemId(Ids.Item.CloverMash)!);
        });
        Settle(3);
        Assert.Equal("0 / 10", Read("PopupMountAttrPotion/ImageBackground/ImagePotionAttrUseCount/TextValue"));
        Tap("PopupMountAttrPotion/ImageBackground/ButtonClose");
        Tap(List + "1/ButtonEquip"); // the page works even if no mount has been equipped yet
        Assert.Equal((Ids.Mount.SnowStag, true), (Me.Hero.EquippedMountId, Me.Shown(List + "1/TextEquip")));
        // Selects the stag while the snow stag stays equipped, so the following steps tell the
        // selected mount from the equipped one.
        Tap(List + "0");
        Assert.Equal("At home it gives 10 %", Read(Info + "ImageIcoMark/TextEquipmentAttrFactor"));
        Tap(Grow + "ButtonLevelUp");
        Until(() => Mount(Ids.Mount.Stag).Level == 2);
        Steps(60);
        Picture("mounts");
        // One tap spent 8 of the 30 feeds, leaving 22, and stopped at level 2 although there was
        // feed left. The equipped snow stag is still at level 1.
        Assert.Equal(
            (2, 1, 22),
            (Mount(Ids.Mount.Stag).Level, Mount(Ids.Mount.SnowStag).Level, Me.Do(() => Me.Hero.GetItemCount(Ids.Item.MountFeed)))
        );
        IsAsStrongAsTheServerSays();

        Tap(Info + "ButtonPotionAttr");
        Tap("PopupMountAttrPotion/ImageBackground/ButtonPotionAttr");
        Picture("mounts-treats");
        Assert.Equal(
            ("1 / 10", "20", "10"),
            (
                Read("PopupMountAttrPotion/ImageBackground/ImagePotionAttrUseCount/TextValue"),
                Read("PopupMountAttrPotion/ImageBackground/ImageNextMaxPotionAttrUseCount/TextValue"),
                Read("PopupMountAttrPotion/ImageBackground/ImageAttrBack/Attr0/TextValue")
            )
        );
        Tap("PopupMountAttrPotion/ImageBackground/ButtonClose");
        IsAsStrongAsTheServerSays();

        Open(EnMainMenu.Mount, EnSubMenu.MountAwakening);
        Tap("MountAwakeningLevelUp/ButtonAwakening");
        // A single tap uses all three hearts. They give the selected stag 30 points, 10 for each
        // heart, and the snow stag none.
        Until(() => Me.Do(() => Me.Hero.GetItemCount(Ids.Item.MountHeart)) == 0);
        Picture("mounts-awaken");
        Assert.Equal((30, 0), (Mount(Ids.Mount.Stag).AwakeningExp, Mount(Ids.Mount.SnowStag).AwakeningExp));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Mount_gear_is_refined_one_bonus_at_a_time_and_crafted_in_chests()
    {
        Open(EnMainMenu.Mount, EnSubMenu.MountGearRefine);
        Assert.False(Me.Shown("MountGearRefine/RefinePanel")); // nothing is equipped
        Tap("MountGearRefine/MountGearListPanel/ToggleMountGearAll");
        // Picks the second of the bonuses, index 1, which is the only one that the refining below
        // may change.
        Tap(Refine + "MountGearAttrList/GearAttr1");
        var before = Bonuses();
        Tap(Refine + "ButtonRefine");
        Picture("mounts-tack");
        // The neighbours at index 0 and 2 must be as before, and one of the 5 horseshoes is gone.
        // The refined bonus itself isn't compared.
        Assert.Equal((before[0], before[2], 4), (Bonuses()[0], Bonuses()[2], Me.Do(() => Me.Hero.GetItemCount(Ids.Item.Horseshoe))));
        // The choice survives the refresh of the list, so the player can refine the same bonus
        // again at once.
        Assert.True(Me.Do(() => Scenes.GetNode(Refine + "MountGearAttrList/GearAttr1").Get<Toggle>().On));

        Open(EnMainMenu.Mount, EnSubMenu.MountGearPickBoxMake);
        Picture("mounts-chests");
        Tap(Make + "ButtonMakeTotally");
        // The stock is enough for two boxes. After that the button for a single one is blocked,
        // and the filter for what can be made leaves an empty list, so its message takes the place
        // of the panel.
        Assert.Equal((2, false), (Me.Do(() => Me.Hero.GetItemCount(Ids.Item.TackBox)), IsReady(Make + "ButtonMake")));
        Tap("MountGearPickBoxMake/MakeListPanel/ToggleMakePossibleList");
        Assert.Equal(
            (false, true),
            (Me.Shown("MountGearPickBoxMake/MakePanel"), Me.Shown("MountGearPickBoxMake/MakeListPanel/TextNoMakeList"))
        );
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    /// <summary>A bridle that isn't worn is only listed while it is selected, and the page forgets that when it closes.</summary>
    [Fact]
    public void Mount_gear_in_the_bag_can_be_refined_straight_from_its_details()
    {
        Open(EnMainMenu.Mount, EnSubMenu.MountGearRefine);
        // The details are opened with the refining page as their owner, and their first button
        // leads back to it with this gear selected. The panel must then show although the gear
        // isn't worn.
        Me.Do(() => CsPopupItemInfo.Show(Scenes.GetNode("MountGearRefine").Get<CsMountGearRefine>(), Me.Hero.HeroMountGearList[0], ItemPlace.Bag));
        Settle(2);
        Tap("PopupItemInfoRight/ImageBackground/LeftButtonList/MountGear/Button0");
        Assert.True(Me.Shown("MountGearRefine/RefinePanel"));
    }

    (string, int)[] Bonuses() =>
        Me.Do(() =>
            Me.Hero.HeroMountGearList[0].HeroMountGearOptionAttrList.Select(attr => (attr.Attr.Name, attr.AttrValueInfo.Value)).ToArray()
        );
}
