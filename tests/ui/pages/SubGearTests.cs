/*
 * Checks the accessory pages: upgrading level, quality and grade, inserting stones and runes, and
 * the ways to missing material. Prepare gives a helmet with room to grow and a belt already at the
 * hero's level, together with limited material. Wear puts pieces on through commands, and Gear
 * reads the client's copy for the assertions. Some tests need a state that play would reach
 * slowly; they write it on the server and then call Return, or write the same state on the client.
 * Others set Lag and tap quickly, to check what happens between a request and its answer.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>Accessories can be upgraded and hold stones and runes.</summary>
public sealed class SubGearTests : PageTest
{
    /// <summary>
    /// Fill is only the inner part of a path and follows Stones or Runes, since both pages build
    /// the socket panel alike; List takes an index at its end.
    /// </summary>
    const string Grow = "SubGearLevelUp/",
        Stones = "SubGearSoulstoneInfo/",
        Runes = "SubGearRuneInfo/",
        List = "SubGearList/ImageBackground/Scroll View/Viewport/Content/ToggleSubGear",
        Fill = "BotFrame/FillSocket/";
    const int Helmet = 1, Belt = 2;

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Gold, hero.State<MainQuests.Story>().No) = (12, 100_000, 20);
        // Three small rubies are enough for one to be inserted and upgraded once. The five of
        // RubySoulstone + 2 are two steps higher.
        foreach (
            var (item, count) in new[]
            {
                (Ids.Item.PolishingCloth, 60),
                (Ids.Item.RefiningSalt, 15),
                (Ids.Item.GradeThread, 2),
                (Ids.Item.RubySoulstone, 3),
                (Ids.Item.RubySoulstone + 2, 5),
                (Ids.Item.FireRune, 1),
            }
        )
            Game.The<Inventory>().Give(hero, item, count, owned: true, 0);
        // The belt is given first, yet the tests find the helmet at entry 0 and the belt at entry
        // 1, so the list doesn't follow the order of giving.
        foreach (var gear in new[] { Belt, Helmet })
            Game.The<SubGears>().Give(hero, gear, 0);
        SubGears.GearOf(hero, Helmet).level = 2;
        // The belt's level equals the hero's level of 12, so it can't be raised.
        SubGears.GearOf(hero, Belt).level = 12;
    }

    /// <summary>
    /// The piece must already be known to the client; callers use the result without a check for
    /// null.
    /// </summary>
    CsHeroSubGear Gear(int id) => Me.Do(() => CsGameData.Instance.MyHeroInfo!.GetHeroSubGear(id)!);

    /// <summary>
    /// Pieces are put on one after the other, with a few steps after each for the answer.
    /// </summary>
    void Wear(params int[] gears)
    {
        foreach (var gear in gears)
        {
            Me.Do(() => CsCommandEventManager.Instance.SendSubGearEquip(gear));
            Steps(6);
        }
    }

    [Fact]
    public void A_helmet_is_upgraded_in_level_quality_and_grade()
    {
        Open(EnMainMenu.SubGear);
        Assert.StartsWith("You aren't wearing any accessories", Read("SubGearList/ImageBackground/TextNoGear/Text"));
        Wear(Helmet, Belt); // the page is already open and fills when the first piece is equipped
        Picture("accessory");
        Assert.Equal(
            (Gear(Helmet).Name, false),
            (Read(Grow + "ItemGrid/ItemGrid2/ItemSlotMain/TextName"), Me.Shown(Grow + "ButtonQualityUp"))
        );
        Tap(Grow + "ButtonLevelUp");
        Assert.Equal(3, Gear(Helmet).Level);
        Tap(Grow + "ButtonLevelUpAll");
        Picture("accessory-quality");
        // Raising as far as possible goes from 3 to 5 and stops well below the hero's level of 12,
        // because the quality has to be improved next.
        Assert.Equal((5, 0), (Gear(Helmet).Level, Gear(Helmet).Quality));
        // Two improvements in quality come before the grade can be raised, and raising the grade
        // also lifts the level from 5 to 6.
        Tap(Grow + "ButtonQualityUp");
        Tap(Grow + "ButtonQualityUp");
        Picture("accessory-grade");
        Tap(Grow + "ButtonGradeUp");
        Assert.Equal((6, 2), (Gear(Helmet).Level, Gear(Helmet).SubGearLevel!.SubGearGrade.Grade));

        Tap("ImageBackGround/ToggleList/Toggle1");
        Assert.True(Me.Shown(List + "0/SubGearInfo/SocketList")); // the same list now shows sockets
        Tap("ImageBackGround/ToggleList/Toggle0");
        Tap(List + "1"); // the belt's level is limited by the hero's
        Picture("accessory-outgrown");
        Assert.Equal(
            (Gear(Belt).Name, false, true),
            (Read(Grow + "ItemGrid/ItemGrid2/ItemSlotMain/TextName"), IsReady(Grow + "ButtonLevelUpAll"), Me.Shown(Grow + "TextNoLevel"))
        );
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_press_for_a_finished_accessory_is_not_spent_on_the_next_one()
    {
        Game.Run(() =>
        {
            // The helmet is one level below the hero's 12, so a single press finishes it, while
            // the belt at 7 can still grow and is the one the page moves on to.
            var hero = Game.People.Hero(Me.HeroId)!;
            (SubGears.GearOf(hero, Helmet).level, SubGears.GearOf(hero, Belt).level) = (11, 7);
        });
        // The levels were changed behind the client's back, so it has to return to receive them.
        Me = Return(Me);
        Wear(Helmet, Belt);
        Open(EnMainMenu.SubGear);
        Tap(List + "0");
        Me.Tap(Grow + "ButtonLevelUp");
        Until(() => Gear(Helmet).Level == 12);
        Steps(20);
        Assert.Equal((Gear(Belt).Name, true), (Read(Grow + "ItemGrid/ItemGrid2/ItemSlotMain/TextName"), IsReady(Grow + "ButtonLevelUp")));
        // The page has just changed to the belt, so this press was meant for the helmet and must
        // leave the belt at 7. The following tap comes later and raises it to 8.
        TapTooSoon(Grow + "ButtonLevelUp");
        Assert.Equal(7, Gear(Belt).Level);
        Tap(Grow + "ButtonLevelUp");
        Assert.Equal(8, Gear(Belt).Level);
    }

    /// <summary>
    /// Entry 0 is the helmet itself, so its effect plays; with entry 1 the belt is selected before
    /// the answer comes, and the effect must not appear over it.
    /// </summary>
    [Theory, InlineData(0, true), InlineData(1, false)]
    public void The_effect_of_an_upgrade_plays_only_over_its_own_accessory(int selectedSince, bool plays)
    {
        Wear(Helmet, Belt);
        Open(EnMainMenu.SubGear);
        Lag = 20;
        TapQuickly(Grow + "ButtonLevelUp");
        TapQuickly(List + selectedSince);
        // The helmet starts at level 2, so anything higher means that the answer has arrived.
        Until(() => Gear(Helmet).Level > 2);
        Assert.Equal(plays, Me.Shown(Grow + "ItemGrid/ItemGrid2/ItemSlotMain/SubGear_Levelup_Result"));
    }

    [Fact]
    public void While_a_stone_is_being_inserted_the_next_one_can_already_be_selected()
    {
        const string stone = Stones + "SoulstoneList/ImageBackground/Scroll View/Viewport/Content/ToggleSoulstone0",
            mount = Stones + Fill + "ButtonList/ButtonMount",
            socket = Stones + "ImageSocketBack/SocketList/ToggleSocket",
            effect = "/SubGear_Soulstone_Equip";
        // The extra stone goes into the server's bag, so the client returns before it looks for
        // it.
        Game.Run(() => Game.The<Inventory>().Give(Game.People.Hero(Me.HeroId)!, Ids.Item.AmberSoulstone, 1, owned: true, 0));
        Me = Return(Me);
        Wear(Belt);
        Open(EnMainMenu.SubGear, EnSubMenu.SubGearSoulstone);
        Tap(stone);
        // The delay leaves time for selecting another socket and stone before the first insertion
        // is answered.
        Lag = 20;
        TapQuickly(mount);
        TapQuickly(socket + "1");
        TapQuickly(stone);
        TapQuickly(mount); // too early: the server hasn't answered yet
        Until(() => Gear(Belt).SoulstoneSocketList.Count > 0);
        Steps(1);
        // The effect belongs to socket 0, where the stone went, although socket 1 has been
        // selected since.
        Assert.Equal(
            ("Small amber", true, false),
            (Read(Stones + Fill + "TextName"), Me.Shown(socket + 0 + effect), Me.Shown(socket + 1 + effect))
        );
    }

    [Fact]
    public void Missing_material_is_found_in_the_story_dungeons()
    {
        Wear(Helmet);
        // The salt is removed only from the client's bag, which is enough for the page to treat it
        // as missing and offer the way to a dungeon.
        Me.Do(() => Me.Hero.RemoveInventorySlot(Me.Hero.GetInventorySlotByItemId(Ids.Item.RefiningSalt)!, false));
        Open(EnMainMenu.SubGear);
        Tap(Grow + "ButtonLevelUpAll");
        Tap(Grow + "ButtonShortCut");
        Tap("PopupDungeonCategory/Scroll View/Viewport/Content/ButtonDungeon0");
        Picture("accessory-materials");
        // Only visible labels are searched, so a hidden one can't satisfy the check.
        Assert.Contains("Refining salt", Me.Do(() =>
            Scenes.GetNode("DungeonInfo/ImageBackground/DungeonInfo/RewardList/Viewport/Content").FindAll<Label>(hidden: false).Select(label => label.Text)
        ));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_soulstone_can_be_inserted_upgraded_and_removed()
    {
        Wear(Helmet);
        Open(EnMainMenu.SubGear, EnSubMenu.SubGearSoulstone);
        Picture("stones");
        Assert.Empty(Me.Errors);
        Tap(Stones + "SoulstoneList/ImageBackground/Scroll View/Viewport/Content/ToggleSoulstone1");
        Tap(Stones + Fill + "ButtonList/ButtonMount");
        Picture("stones-set");
        Assert.Equal(("Small ruby", true), (Read(Stones + Fill + "TextName"), IsReady(Stones + Fill + "ButtonList/ButtonLevelUp")));
        Tap(Stones + Fill + "ButtonList/ButtonLevelUp");
        Picture("stones-improved");
        // Upgrading turns the stone into the item with the next number. No second upgrade is
        // possible then, although five stones of the step above are in the bag.
        Assert.Equal(
            (Ids.Item.RubySoulstone + 1, false),
            (Gear(Helmet).GetHeroSubGearSoulstoneSocket(0)!.Item.ItemId, IsReady(Stones + Fill + "ButtonList/ButtonLevelUp"))
        );
        IsAsStrongAsTheServerSays();
        Tap(Stones + Fill + "ButtonList/ButtonUnMount");
        Assert.Empty(Gear(Helmet).SoulstoneSocketList);
        // The helmet's second socket is still locked at its low level, so the page shows the lock
        // text instead of the panel for filling it.
        Tap(Stones + "ImageSocketBack/SocketList/ToggleSocket1");
        Picture("stones-locked");
        Assert.Equal((false, true), (Me.Shown(Stones + "BotFrame/FillSocket"), Me.Shown(Stones + "BotFrame/TextLock")));
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    /// <summary>
    /// The number picks the shortcut button, and the name is the page it must lead to.
    /// </summary>
    [Theory, InlineData(0, "PopupDungeonCategory"), InlineData(1, "DiaShop"), InlineData(2, "BagWork")]
    public void Whoever_has_no_fitting_stone_is_led_to_one(int way, string page)
    {
        Wear(Helmet);
        Open(EnMainMenu.SubGear, EnSubMenu.SubGearSoulstone);
        Tap(Stones + "ImageSocketBack/SocketList/ToggleSocket1");
        Tap(Stones + "SoulstoneList/ImageBackground/Nomaterial/ShortCutList/ButtonShortCut" + way);
        Until(() => Me.Shown(page));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Soulstones_add_up_to_a_set_bonus()
    {
        Game.Run(() =>
        {
            foreach (var id in new[] { Helmet, Belt })
            {
                // Three equal stones go into each of the two pieces directly, without passing
                // through the bag or the insertion page.
                var gear = SubGears.GearOf(Game.People.Hero(Me.HeroId)!, id);
                gear.equippedSoulstoneSockets =
                [
                    .. Enumerable
                        .Range(0, 3)
                        .Select(index => new ClientCommon.PDHeroSubGearSoulstoneSocket
                        {
                            index = index,
                            itemId = Ids.Item.RubySoulstone + 2,
                        }),
                ];
            }
        });
        // The same six stones are entered on the client, because writing to the server's gear
        // doesn't announce them.
        Me.Do(() =>
        {
            foreach (var id in new[] { Helmet, Belt })
                for (var index = 0; index < 3; index++)
                    Gear(id).AddSoulstoneSocket(index, Ids.Item.RubySoulstone + 2);
        });
        Wear(Helmet, Belt);
        Open(EnMainMenu.SubGear, EnSubMenu.SubGearSoulstone);
        // The notice has to appear before the bonus is activated, as the sign that one is
        // available.
        Assert.True(Me.Shown(Stones + "ButtonSetInfo/ImageNotice"));
        Tap(Stones + "ButtonSetInfo");
        Tap("PopupSetInfo/ImageBackground/ButtonActivation");
        Picture("stones-bonus");
        Assert.Equal(1, Me.Hero.SubGearSoulstoneLevelSetNo);
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_rune_can_be_inserted_and_returned_to_the_bag()
    {
        Wear(Belt);
        Open(EnMainMenu.SubGear, EnSubMenu.SubGearRune);
        Tap(Runes + "RuneList/ImageBackground/Scroll View/Viewport/Content/ToggleRuneItem0");
        Tap(Runes + Fill + "ButtonMount");
        Picture("runes");
        // Assert.Single fails unless exactly one rune is in place, and returns it for the
        // comparison.
        Assert.Equal(Ids.Item.FireRune, Assert.Single(Gear(Belt).RuneSocketList).Item.ItemId);
        IsAsStrongAsTheServerSays();
        Tap(Runes + Fill + "ButtonUnMount");
        // An emptied socket shows again what kind of rune it accepts.
        Assert.Equal((0, "Takes a rune of embers"), (Gear(Belt).RuneSocketList.Count, Read(Runes + "BotFrame/TextEmpty")));
        Assert.Empty(Me.Errors);
    }
}
