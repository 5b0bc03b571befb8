/*
 * Exercises refining, enchantment transfer and the set bonus at the smithy, from the taps on the
 * page to the values on client and server. Prepare stocks four swords and a measured amount of
 * material, and each test first puts on the piece it works with, because the pages act on worn
 * gear. Gear and BonusesOf read the client's current state, so tests take a copy before an action
 * and compare it afterwards. Refining has two stages, which the tests keep apart: a result is
 * produced first and changes the gear only when it is saved.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>
/// Refining and transferring from the player's point of view: locked bonuses stay, the marked result is kept, and only what was selected is
/// transferred.
/// </summary>
public sealed class SmithyTests : PageTest
{
    /// <summary>
    /// Select ends where a row number follows, as in TransitMainGear0.
    /// </summary>
    const string Refine = "MainGearRefine/",
        Tries = "PopupMultiRefine/ImageBackground/",
        Transit = "MainGearTransit/",
        Select = "PopupSelectTransitMainGear/ImageBackground/Scroll View/Viewport/Content/TransitMainGear";
    const int Sword = 1104, Better = 1114, Plain = 1101, LikeSword = 1113; // the last has as many bonuses as the sword

    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
        // The amount is counted out for the first test: one single refinement leaves 4, three at
        // once leave 1, and that is too little for another three.
        Game.The<Inventory>().Give(hero, Ids.Item.RefiningSalt, 5, owned: true, 0);
        Game.The<Inventory>().Give(hero, Ids.Item.RefiningSeal, 4, owned: true, 0);
        foreach (var gear in new[] { Plain, Better })
            Game.The<MainGears>().Give(hero, gear, owned: true, 0);
        // Only this sword is enchanted, so level 7 can be followed through the transfer and is the
        // whole sum for the set bonus.
        Game.The<MainGears>().Give(hero, Sword, owned: true, 0).Gear.enchantLevel = 7;
        Game.The<MainGears>().Give(hero, LikeSword, owned: true, 0);
        hero.State<MainQuests.Story>().No = 20;
    }

    /// <summary>
    /// Pieces are found by their kind, which works because Prepare gives one of each; a kind that
    /// the hero doesn't own makes First throw.
    /// </summary>
    CsHeroMainGear Gear(int id) =>
        Me.Do(() => CsGameData.Instance.MyHeroInfo!.HeroMainGearList.First(gear => gear.MainGear.MainGearId == id));

    /// <summary>
    /// The bonuses are turned into an array of texts such as name and value, so a list taken before
    /// refining doesn't change with the gear.
    /// </summary>
    string[] BonusesOf(int id) => Me.Do(() => Gear(id).OptionAttrList.Select(attr => $"{attr.Attr.Name} {attr.Value}").ToArray());

    /// <summary>
    /// The command needs the identifier of the hero's own piece, not the number of its kind, hence
    /// the lookup. The steps let the answer arrive before a page is opened.
    /// </summary>
    void Wear(int id)
    {
        Me.Do(() => CsCommandEventManager.Instance.SendMainGearEquip(Gear(id).Id));
        Steps(6);
    }

    [Fact]
    public void Of_three_results_the_selected_one_is_kept()
    {
        Wear(Sword);
        Open(EnMainMenu.MainGear, EnSubMenu.MainGearRefine);
        var before = BonusesOf(Sword);
        // Locking one bonus is what uses up a seal: the counts below fall from 5 to 4 for salt and
        // from 4 to 3 for seals.
        Tap(Refine + "ToggleList/Toggle1");
        Tap(Refine + "ButtonInherit");
        Picture("refine");
        Assert.Equal(
            ("4 / 1", "3 / 1"),
            (Read(Refine + "ItemGrid/ItemSlotMaterial/Item/TextCount"), Read(Refine + "ItemGrid/ItemSlotProtect/Item/TextCount"))
        );
        // Refining alone must not touch the sword; its bonuses change only on saving.
        Assert.Equal(before, BonusesOf(Sword));

        Tap(Refine + "ButtonInheritMulti");
        // Nothing can be saved until one of the three results has been marked.
        Assert.False(IsReady(Tries + "ButtonSave"));
        Tap(Tries + "ToggleList/Toggle0");
        Tap(Tries + "ButtonMultiInherit");
        Tap(Tries + "ChangeInheritList/ToggleInheritAttr1");
        Tap(Tries + "ChangeInheritList/ToggleInheritAttr1"); // it stays marked
        Assert.True(Me.Do(() => Scenes.GetNode(Tries + "ChangeInheritList/ToggleInheritAttr1").Get<Toggle>().On));
        Picture("refine-three");
        // Index 1 is the result marked above. It is read before saving, so that the comparison
        // afterwards isn't between the sword and itself.
        var marked = Me.Do(() =>
            Gear(Sword)
                .HeroMainGearRefinementList[1]
                .HeroMainGearRefinementAttrList.Select(attr => $"{attr.Attr.Name} {attr.Value}")
                .ToArray()
        );
        Tap(Tries + "ButtonSave");
        Assert.Equal(marked, BonusesOf(Sword));
        // The first bonus was locked in this popup, so the saved result has to carry it over
        // unchanged.
        Assert.Equal(before[0], marked[0]);
        Assert.False(IsReady(Tries + "ButtonSave"));
        Assert.False(IsReady(Tries + "ButtonMultiInherit")); // only one grain of salt is left
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_result_that_is_already_being_replaced_is_not_kept()
    {
        Wear(Sword);
        Open(EnMainMenu.MainGear, EnSubMenu.MainGearRefine);
        var before = BonusesOf(Sword);
        Tap(Refine + "ButtonInherit");
        // With a long delay the second refinement is still unanswered when saving is pressed, so
        // the first result is already on its way out.
        Lag = 60;
        TapQuickly(Refine + "ButtonInherit");
        TapQuickly(Refine + "ButtonInheritSave");
        Lag = 1;
        Steps(8);
        // The early press must have saved neither the old result nor the new one. The next tap
        // saves the new one, which shows that saving still works.
        Assert.Equal(before, BonusesOf(Sword));
        Tap(Refine + "ButtonInheritSave");
        Assert.NotEqual(before, BonusesOf(Sword));
    }

    [Fact]
    public void One_bonus_always_stays_unlocked()
    {
        Wear(Plain);
        Open(EnMainMenu.MainGear, EnSubMenu.MainGearRefine);
        var count = BonusesOf(Plain).Length;
        // All bonuses are tapped, but at most three may be locked and one must stay free: of two
        // bonuses 1 is locked, of three 2, of five 3.
        for (var i = 0; i < count; i++)
            Me.Tap($"{Refine}ToggleList/Toggle{i}"); // faster than the page is redrawn
        Steps(6);
        Assert.Equal(
            Math.Min(3, count - 1),
            Me.Do(() => Scenes.GetNode(Refine + "ToggleList").Children.Count(child => child.Get<Toggle>().On))
        );
        Tap(Refine + "ButtonInherit");
        Assert.True(IsReady(Refine + "ButtonInheritSave"));
    }

    [Fact]
    public void An_enchantment_can_be_transferred_to_a_better_sword()
    {
        // The worn sword receives the enchantment; the source is chosen from the others.
        Wear(Better);
        Open(EnMainMenu.MainGear, EnSubMenu.MainGearTransit);
        Tap(Transit + "ToggleEnchantLevel");
        Assert.False(IsReady(Transit + "ButtonTransition")); // no source has been selected
        Tap(Transit + "ItemGrid/ItemSlotMaterial");
        Picture("transfer-choose");
        // Four swords were given and one is worn, which leaves three rows. The source is found by
        // name so that the test doesn't depend on their order.
        var row = Enumerable.Range(0, 3).First(i => Read($"{Select}{i}/TextGearName") == Gear(Sword).MainGear.Name);
        Tap($"{Select}{row}/ButtonSelectGear");
        // The first tap on this toggle came before there was a source, so it is tapped again now
        // that there is one.
        Tap(Transit + "ToggleEnchantLevel");
        Picture("transfer");
        Tap(Transit + "ButtonTransition");
        Picture("transfer-done");
        Assert.Equal((7, 0), (Gear(Better).EnchantLevel, Gear(Sword).EnchantLevel));
        // The highest worn enchantment has to be 7 in the client's records and in the server's
        // calculation alike.
        Assert.Equal(
            (7, 7),
            (
                Me.Do(() => CsAccomplishmentManager.Instance.MaxEquippedMainGearEnchantLevel),
                Game.The<MainGears>().HighestEnchantOf(Game.People.Hero(Me.HeroId)!)
            )
        );
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_arrow_beside_a_piece_tells_what_its_bonuses_would_bring()
    {
        Wear(Sword);
        Open(EnMainMenu.MainGear, EnSubMenu.MainGearTransit);
        Tap(Transit + "ItemGrid/ItemSlotMaterial");
        // The search stops at the first matching name, so the upper limit is never reached if the
        // sword stands in an earlier row.
        var row = Enumerable.Range(0, 5).First(i => Read($"{Select}{i}/TextGearName") == Gear(LikeSword).MainGear.Name);
        // The test doesn't assume a direction: it notes what the arrow promises and later compares
        // that with the real change in battle power.
        var isGain = IsUp($"{Select}{row}/OptionBattlePower/Image");
        var before = Me.Do(() => Me.Hero.BattlePower);
        Tap($"{Select}{row}/ButtonSelectGear");
        Assert.Equal(isGain, IsUp(Transit + "MainGear/ImageAttr/Attr/ImageArrow"));
        Tap(Transit + "ToggleAttr");
        Tap(Transit + "ButtonTransition");
        // Equal power counts as no gain, so an upward arrow demands a strictly higher value, and
        // any other arrow demands that the value doesn't rise.
        Assert.Equal(isGain, Me.Do(() => Me.Hero.BattlePower) > before);

        bool IsUp(string arrow) => Me.Do(() => Scenes.GetNode(arrow).Get<Image>().Sprite!.Name == "ico_up");
    }

    [Fact]
    public void The_enchant_levels_of_equipped_gear_add_up_to_a_set_bonus()
    {
        Wear(Sword);
        Open(EnMainMenu.MainGear);
        Tap("MainGearEnchant/ImageBack/ButtonSetEquipment");
        Picture("gear-set");
        Tap("PopupSetInfo/ImageBackground/ButtonActivation");
        Picture("gear-set-active");
        // The single worn sword contributes all 7 levels, which is enough for the first set.
        Assert.Equal(
            (1, "Enchantment levels 7 / 12"),
            (Me.Hero.MainGearEnchantLevelSetNo, Read("PopupSetInfo/ImageBackground/TextActivation"))
        );
        IsAsStrongAsTheServerSays();
        // Cancelling must close only the popup and leave the enchantment page beneath it open.
        Tap("PopupSetInfo/ButtonCancel");
        Assert.Equal((false, true), (Me.Shown("PopupSetInfo"), Me.Shown("MainGearEnchant")));
        Assert.Empty(Me.Errors);
    }
}
