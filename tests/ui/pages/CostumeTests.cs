/*
 * Runs the wardrobe through its pages, mostly by tapping as the player does, and sends commands
 * directly where the page isn't the point. Costumes come from items in the bag, so the tests begin
 * with Use, and the order of those calls decides which entry of the list is which. What is worn is
 * read from the hero's looks, on the own client or on that of a second player, and strength is
 * compared with the server's.
 */
using System.Reflection;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>The wardrobe from the player's point of view: others see what he wears, and its bonuses match those of the server.</summary>
public sealed class CostumeTests : PageTest
{
    /// <summary>
    /// Costume ends before the number of the entry, so callers add "0/" or "1/" and the rest of the
    /// path.
    /// </summary>
    const string Page = "PopupCostume/",
        Costume = Page + "Costume/Scroll View/Viewport/Content/CostumeItem",
        Enchant = "PopupCostumeEnchant/",
        Effects = "PopupCostumeEffect/",
        Set = "PopupCostumeCollection/";

    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
        // Two of each, because one test uses the same costume twice to lengthen its time.
        foreach (var costume in new[] { CostumeFacts.Captain, CostumeFacts.Festival })
            Game.The<Inventory>().Give(hero, CostumeFacts.CostumeItem + costume, 2, owned: true, 0);
        foreach (
            var (item, count) in new[]
            {
                (CostumeFacts.Fireflies, 1),
                (CostumeFacts.SilverThread, 300),
                (CostumeFacts.PearlButton, 3),
                (CostumeFacts.DanceCard, 1),
            }
        )
            Game.The<Inventory>().Give(hero, item, count, owned: true, 0);
    }

    /// <summary>
    /// Uses a single item and waits, so that the next call finds the bag and the wardrobe up to
    /// date.
    /// </summary>
    void Use(int itemId)
    {
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(itemId)!.Index, 1));
        Steps(6);
    }

    /// <summary>The costume and effect that another player sees on a hero.</summary>
    static (int, int) WornBy(SceneClient seen, SceneClient by) => WornBy(by.Sees(seen)!);

    static (int, int) WornBy(CsHero hero)
    {
        // The looks are private, hence the reflection. Renaming that field still compiles but
        // makes these tests fail when they run.
        var looks = (CsHeroCustomData)
            typeof(CsHero).GetField("m_csHeroCustomData", BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(hero)!;
        return (looks.CostumeId, looks.CostumeEffectId);
    }

    [Fact]
    public void Costumes_and_their_effects_are_seen_by_others()
    {
        // Bo is there before anything is put on, so he has to learn of each change as it happens.
        var bo = Play("Bo");
        Until(() => bo.Sees(Me) != null);
        Open(EnMainMenu.Character, EnSubMenu.Costume);
        Picture("costumes-none");
        Assert.True(Me.Shown(Page + "Costume/TextNoCostume"));
        Use(CostumeFacts.CostumeItem + CostumeFacts.Captain);
        Use(CostumeFacts.CostumeItem + CostumeFacts.Festival);
        Use(CostumeFacts.CostumeItem + CostumeFacts.Festival);
        IsAsStrongAsTheServerSays();
        // The first costume has no end. The second was used twice and shows just under 14 days, as
        // a little time has already passed.
        Assert.Equal(
            ("Yours for ever", "13 d 23 h"),
            (Read(Costume + "0/CostumeTime/TextTimer"), Read(Costume + "1/CostumeTime/TextTimer"))
        );
        // Wearing the first after the second has to replace it, so only one of the buttons may
        // offer to take something off.
        Tap(Costume + "1/ButtonEquip");
        Tap(Costume + "0/ButtonEquip");
        Picture("costumes");
        Assert.Equal(("Take off", "Wear"), (Read(Costume + "0/ButtonEquip/Text"), Read(Costume + "1/ButtonEquip/Text")));

        Tap(Page + "Costume/ButtonEffect");
        Assert.False(Me.Shown(Page + "Costume"));
        Assert.Equal(
            "13 d 23 h",
            Read(Effects + "ImageCostumeListBack/HeroCostumeList/Viewport/Content/ToggleCostumeItem1/CostumeInfo/CostumeTime/TextTimer")
        );
        Tap(Effects + "CostumeEffectItemList/Viewport/Content/CostumeEffectItem0/ButtonItemUse");
        Tap("CommonModal/Buttons/Button1");
        Picture("costume-effects");
        Assert.Equal((CostumeFacts.Captain, 1), WornBy(Me, bo));
        Tap(Effects + "ButtonClose");
        Assert.True(Me.Shown(Page + "Costume"));

        // Cai comes after the changes and has missed them, so the looks have to be part of what a
        // newcomer is told about the hero.
        var later = Play("Cai");
        Until(() => later.Sees(Me) != null);
        Assert.Equal((CostumeFacts.Captain, 1), WornBy(Me, later));
        // The same button now takes the costume off, and the effect has to go with it.
        Tap(Costume + "0/ButtonEquip");
        Assert.Equal((0, 0), WornBy(Me, bo));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void An_effect_for_a_costume_in_the_wardrobe_isnt_shown_on_the_hero()
    {
        Use(CostumeFacts.CostumeItem + CostumeFacts.Captain);
        Use(CostumeFacts.CostumeItem + CostumeFacts.Festival);
        Me.Do(() => CsCostumeManager.Instance.SendCostumeEquip(CostumeFacts.Festival));
        Steps(6);
        Me.Do(() => CsCostumeManager.Instance.SendCostumeEffectApply(CostumeFacts.Captain, 1));
        // Waits until the effect is stored with the captain's costume. Otherwise the 0 below could
        // just mean that the answer hasn't come yet.
        Until(() => Me.Do(() => CsCostumeManager.Instance.GetHeroCostume(CostumeFacts.Captain)!.EffectId == 1));
        Assert.Equal((CostumeFacts.Festival, 0), Me.Do(() => WornBy(CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>())));
    }

    [Fact]
    public void Using_a_costume_from_the_bag_says_where_it_hangs()
    {
        var told = new List<string>();
        // Has to listen before the item is used, or the message would be missed.
        Me.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text));
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Use(CostumeFacts.CostumeItem + CostumeFacts.Captain);
        Assert.Contains("It's in your wardrobe now. Try it on!", told);
    }

    [Fact]
    public void Using_an_effect_from_the_bag_opens_the_page_for_applying_it()
    {
        Use(CostumeFacts.CostumeItem + CostumeFacts.Captain);
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        // Opens the item's window directly, as if its slot in the bag had been tapped.
        Me.Do(() =>
            CsPopupItemInfo.Show(
                CsUIManager.Instance.Get("Inventory")!,
                Me.Hero.GetInventorySlotByItemId(CostumeFacts.Fireflies)!,
                ItemPlace.Bag
            )
        );
        Steps(2);
        Tap("PopupItemInfoRight/ImageBackground/ImageButtonBack/UseButtonList/ButtonUse");
        Steps(10);
        Assert.Equal((true, false), (Me.Shown(Effects + "CostumeEffectItemList"), Me.Shown("PopupItemInfoRight")));
        Tap(Effects + "CostumeEffectItemList/Viewport/Content/CostumeEffectItem1/ButtonItemUse"); // she doesn't have this one
        Steps(10);
        // Without the item, the button leads to the shop, which takes the place of the effects.
        Assert.Equal((true, false), (Me.Shown("DiaShop"), Me.Shown(Effects + "CostumeEffectItemList")));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Enchanting_continues_to_the_last_level_and_a_complete_set_gives_its_bonus()
    {
        Use(CostumeFacts.CostumeItem + CostumeFacts.Captain);
        Use(CostumeFacts.CostumeItem + CostumeFacts.Festival);
        Me.Do(() => CsGameEventUIToUI.Instance.OnEventOpenPopupCostumeEnchant()); // the helper leads there before the page has loaded
        Open(EnMainMenu.Character, EnSubMenu.Costume);
        Picture("costume-enchant");
        Tap(Enchant + "ButtonEnchantAll");
        Until(() => Me.Shown(Enchant + "TextMaxLevel"), 60);
        Picture("costume-enchant-last");
        // The list follows the order of use, so entry 0 is the captain's costume. Enchanting
        // everything in one go must leave the other at 0.
        Assert.Equal(
            (CostumeFacts.LastLevel, 0),
            Me.Do(() =>
                (CsCostumeManager.Instance.HeroCostumeList[0].EnchantLevel, CsCostumeManager.Instance.HeroCostumeList[1].EnchantLevel)
            )
        );
        Assert.False(IsReady(Enchant + "ButtonEnchant"));
        IsAsStrongAsTheServerSays();
        Tap(Enchant + "ButtonClose");

        Tap(Page + "Costume/ButtonDyeing");
        Picture("costume-set");
        // Taken after the enchanting, so that a rise can only come from the set.
        var power = Me.Hero.BattlePower;
        Tap(Set + "ButtonActivation");
        Assert.True(Me.Hero.BattlePower > power);
        IsAsStrongAsTheServerSays();
        Tap(Set + "ButtonHelp");
        Picture("costume-sets");
        Me.App.Input.KeyDown(Key.Escape);
        Steps(2);
        Assert.Equal((false, true), (Me.Shown(Set + "PopupCostumeCollectionList"), Me.Shown(Set + "ButtonShuffle")));
        Tap(Set + "ButtonShuffle"); // for another set, whose bonuses have to be activated first
        Assert.False(Me.Do(() => CsCostumeManager.Instance.CostumeCollectionActivated));

        // A new login builds the hero from what the server has kept, so equal power shows that
        // levels and set came through.
        var again = LogInAnew(Me);
        Until(() => again.Stands);
        Assert.Equal(Me.Hero.BattlePower, again.Hero.BattlePower);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void An_expired_costume_is_removed_with_all_its_bonuses()
    {
        var power = Me.Hero.BattlePower;
        // Here the festival costume goes first, which makes it entry 0 both on the page and in the
        // server's list.
        Use(CostumeFacts.CostumeItem + CostumeFacts.Festival);
        Use(CostumeFacts.CostumeItem + CostumeFacts.Captain);
        Open(EnMainMenu.Character, EnSubMenu.Costume);
        Tap(Costume + "0/ButtonEquip");
        Tap(Page + "Costume/ButtonEnchant");
        // Moves the end to one second ahead on the server, so that the costume expires while it is
        // worn and the enchanting window is open.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.State<Costumes.Wardrobe>().Owned[0].Ends = Clock.GetUtcNow().UtcDateTime.AddSeconds(1));
        Until(() => Me.Do(() => CsCostumeManager.Instance.GetHeroCostume(CostumeFacts.Festival)) == null);
        Steps(2);
        Assert.Equal(0, Me.Do(() => CsCostumeManager.Instance.GetMyHeroCostumeId()));
        // The window is still open and has to turn to the costume that remains.
        Assert.Contains("Captain's coat", Read(Enchant + "EnchantFrame/ItemSlotCostume/TextItemName"));
        // The power was noted before the first costume, so it stays higher through the captain's
        // bonus alone.
        Assert.True(Me.Hero.BattlePower > power);
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }
}
