/*
 * Plays through the three wing pages: choosing a look, enchanting parts and inserting memory
 * pieces. Prepare gives wings 1 and 2, 200 dust and 3 bright pieces, from which the expected texts
 * follow. Taps go through node paths built from the constants, and the local functions at the end
 * of each test read the texts back.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class WingTests : PageTest
{
    const string Looks = "WingAppearance/",
        Parts = "WingEnchant/",
        Memories = "WingEquipment/EquipmentFrame/",
        Kinds = Memories + "MemoryPieceList/ItemSlot";
    const string LookList = Looks + "Scroll View/Viewport/Content/",
        MemoryList = "WingEquipment/ImageBackground/Scroll View/Viewport/Content/";

    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
        Game.The<Inventory>().Give(hero, Ids.Item.FeatherDust, 200, owned: true, 0);
        Game.The<Inventory>().Give(hero, Ids.Item.BrightMemory, 3, owned: true, 0);
        foreach (var wing in new[] { 1, 2 })
            Game.The<Wings>().Give(hero, wing);
    }

    [Fact]
    public void Wings_can_be_tried_on_and_worn()
    {
        var bo = Play("Bo");
        // The second player has to see the hero before the change of wings can be checked on his
        // screen.
        Until(() => bo.Sees(Me) != null);
        Open(EnMainMenu.Wing, EnSubMenu.WingAppearance);
        Assert.Equal(("", false), (Read(Looks + "ImageFrameName/TextWingName"), IsReady(Looks + "ButtonEquipment")));
        // Toggles in this list count from 0 and wings from 1: ToggleWing2 is wing 3, which the
        // hero lacks, so it can be looked at but not worn.
        Tap(LookList + "ToggleWing2");
        Assert.Equal((Name(3), false), (Read(Looks + "ImageFrameName/TextWingName"), IsReady(Looks + "ButtonEquipment")));
        Tap(LookList + "ToggleWing1");
        Tap(Looks + "ButtonEquipment");
        Assert.Equal(
            ("Worn", "-", false, 2),
            (
                Read(LookList + "ToggleWing1/TextEquipment"),
                Read(LookList + "ToggleWing0/TextEquipment"),
                IsReady(Looks + "ButtonEquipment"),
                Me.Do(() => Me.Hero.EquippedWingId)
            )
        );
        // The look has to reach the other client too: its figure of the hero must contain a node
        // named after the template of wing 2.
        Assert.True(
            bo.Do(() =>
                bo.Sees(Me)!.Node.FindAll<Component>().Exists(part => part.Node.Name == CsGameData.Instance.GetWing(2)!.TemplateName)
            )
        );
        // With two wings owned, the heading for the missing ones stands at place 2, counted from
        // 0.
        Assert.Equal(2, Me.Do(() => Scenes.GetNode(LookList + "TextNoPossesion").Order));
        Picture("wings-looks");
        Tap(Looks + "ButtonDetail");
        Assert.Equal(("300", "30"), (Sum(0), Sum(1)));
        Picture("wings-bonuses");
        // Escape closes the popup only. The page beneath it has to stay open.
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Assert.Equal((false, true), (Me.Shown(Looks + "PopupAccumAttr"), Me.Shown("WingAppearance")));
        Assert.Empty(Me.Errors);

        string Sum(int row) => Read($"{Looks}PopupAccumAttr/ImageBackground/Scroll View/Viewport/Content/OptionAttr{row}/TextAttrValue");
        string Name(int wing) => Me.Do(() => CsGameData.Instance.GetWing(wing)!.Name);
    }

    [Fact]
    public void Wing_parts_can_be_enchanted_up_to_the_limit_of_the_wing_level()
    {
        Me.Do(() => CsCommandEventManager.Instance.SendWingEquip(1));
        Open(EnMainMenu.Wing, EnSubMenu.WingEnchant);
        Tap(Parts + "ButtonEnchant");
        // No part was tapped yet, so the enchantment went to part 0. It cost one of the 200 dust
        // and left part 1 untouched.
        Assert.Equal(("199 / 1", "1 / 6", "0 / 6"), (Read(Parts + "ImageFrameMaterial/TextCount"), Count(0), Count(1)));
        Tap(Parts + "WingAttrPartList/ToggleWingAttr1");
        Tap(Parts + "ButtonEnchantAll");
        Picture("wings");
        // Only a change is demanded, not a certain level.
        Assert.NotEqual("0 / 6", Count(1));
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);

        string Count(int part) => Read($"{Parts}WingAttrPartList/ToggleWingAttr{part}/UpgradeGuage/TextCount");
    }

    [Fact]
    public void Memory_pieces_are_inserted_until_they_run_out()
    {
        Open(EnMainMenu.Wing, EnSubMenu.WingEquipment);
        // Numbers in this list don't match those of LookList: there ToggleWing1 is wing 2, which
        // the hero owns, while here it brings up the message for wings he lacks.
        Tap(MemoryList + "ToggleWing1");
        Assert.Equal("These wings aren't yours yet.", Read(Memories + "TextNoInstall"));
        Tap(MemoryList + "ToggleWing0");
        Assert.Equal("0 / 200", Value(0));
        Tap(Memories + "ButtonEquipment");
        Assert.Equal(("0 / 1", "0 / 200"), (Read(Kinds + "0/Text"), Value(0))); // there are none of the plain kind
        Tap(Kinds + "1");
        Tap(Memories + "ButtonAllEquipment");
        // Read right after the tap, when just the first of three pieces is in: 2 are left and the
        // value rose by 40.
        Assert.Equal(
            ("2 / 1", "40 / 200", "+40"),
            (Read(Kinds + "1/Text"), Value(0), Read(Memories + "WingMemoryPieceSlotList/MemoryPieceSlot0/Image/TextCount"))
        );
        Picture("wings-memories");
        // The remaining pieces follow by themselves during these frames: 3 times 40 makes 120, and
        // none is left.
        Steps(240);
        Assert.Equal(("0 / 1", "120 / 200"), (Read(Kinds + "1/Text"), Value(0)));
        // Leaves the page for another and comes back, so that it is filled anew.
        Tap("ImageBackGround/ToggleList/Toggle0");
        Tap("ImageBackGround/ToggleList/Toggle2");
        Assert.Equal("-", Read(Memories + "WingMemoryPieceSlotList/MemoryPieceSlot0/Image/TextCount")); // the gain isn't announced again
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);

        string Value(int slot) => Read($"{Memories}WingMemoryPieceSlotList/MemoryPieceSlot{slot}/WingAttrInfo/Text");
    }
}
