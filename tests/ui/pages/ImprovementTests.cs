/*
 * Walks through the improvement guide as a player would: open it from the character page, pick a
 * category, then follow a suggestion's button to its page. Prepare fixes the hero's level, sword
 * and story progress, on which the expected rank and suggestions depend. Each test opens the guide
 * through OpenGuide and finds its nodes by adding a number to the shared path prefixes. What
 * counts in the end is which page is shown and that the guide no longer covers it.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The guide shows the hero's progress and leads to every improvement with one click.</summary>
public sealed class ImprovementTests : PageTest
{
    const string Guide = "PopupImprovement/ImageBackground/",
        Categories = Guide + "CategoryScrollView/Viewport/Content/",
        Ways = Guide + "ContentScrollView/Viewport/Content/";
    const int Sword = 1104;

    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
        // The sword's level 10 is the numerator in the "10 of the 20" check below, so the two have
        // to change together.
        Game.The<MainGears>().Give(hero, Sword, owned: true, 0).Gear.enchantLevel = 10;
        hero.State<MainQuests.Story>().No = 20;
    }

    void OpenGuide()
    {
        Open(EnMainMenu.Character, EnSubMenu.CharacterInfo);
        Tap("CharacterEquipment/Equipment/ButtonImprovment");
    }

    [Fact]
    public void One_click_leads_to_where_the_hero_can_improve()
    {
        Me.Do(() =>
            CsCommandEventManager.Instance.SendMainGearEquip(Me.Hero.HeroMainGearList.First(gear => gear.MainGear.MainGearId == Sword).Id)
        );
        Steps(6);
        OpenGuide();
        Picture("advice");
        Assert.Equal("frm_dungeon_rank_4", Rank());
        // 10 of the 20 levels recommended at level 30.
        Assert.Contains("On the way", Read(Ways + "10/TextDetail"));
        // Subcategories stay hidden until their parent has been tapped, so "2" must come before
        // "Sub21".
        Assert.False(Me.Shown(Categories + "Sub21"));
        Tap(Categories + "2");
        Tap(Categories + "Sub21");
        Picture("advice-gear");
        Assert.Equal((true, false), (Me.Shown(Ways + "6"), Me.Shown(Ways + "11")));
        Tap(Ways + "6/ButtonMove");
        Assert.Equal((true, false), (Me.Shown("MainGearRefine"), Me.Shown("PopupImprovement")));

        OpenGuide();
        Tap(Categories + "4");
        Tap(Ways + "26/ButtonMove");
        Assert.True(Me.Shown("PopupImprovement")); // this one only shows a message
        Tap(Ways + "27/ButtonMove");
        Picture("advice-combine");
        Assert.Equal((true, false), (Me.Shown("BagWork"), Me.Shown("PopupImprovement")));

        // Only the client's hero changes here. The guide has to be opened again, because the rank
        // is read from the picture it shows after opening.
        Me.Do(() => Me.Hero.Level = 1); // her strength is more than enough for a beginner
        OpenGuide();
        Assert.Equal("frm_dungeon_rank_5", Rank());
        Assert.Empty(Me.Errors);

        string Rank() => Me.Do(() => Scenes.GetNode(Guide + "ImageRank").Get<Image>().Sprite!.Name);
    }

    [Theory]
    [InlineData(21, false)]
    [InlineData(22, true)]
    public void Only_what_the_hero_has_unlocked_is_suggested(int level, bool hasStars)
    {
        // Levels 21 and 22 lie on either side of one unlock: suggestion 9 appears at both,
        // suggestion 8 only from 22 on.
        Me.Do(() => Me.Hero.Level = level);
        OpenGuide();
        Tap(Categories + "3");
        Tap(Categories + "Sub31");
        Assert.Equal((true, hasStars), (Me.Shown(Ways + "9"), Me.Shown(Ways + "8")));
    }

    [Fact]
    public void The_page_behind_the_guide_does_not_hide_the_destination()
    {
        OpenGuide();
        Tap(Categories + "4");
        // Category 5 must start at the top although category 4 was left scrolled down, which is
        // why the list is scrolled a second time before suggestion 19 is tapped.
        ScrollDown(Guide + "ContentScrollView");
        Tap(Categories + "5");
        Assert.Equal(1, ScrolledTo(Guide + "ContentScrollView"));
        ScrollDown(Guide + "ContentScrollView");
        Tap(Ways + "19/ButtonMove");
        Assert.Equal((true, false), (Me.Shown("PopupFieldBoss"), Me.Shown("CharacterEquipment")));
    }

    /// <summary>A hero who hunts meanwhile finds something every few seconds.</summary>
    [Fact]
    public void Loot_that_arrives_during_a_click_does_not_undo_it()
    {
        OpenGuide();
        // Press and release are sent separately so that the gold changes between them. The release
        // reuses the point measured before, so the click only counts if the button is still the
        // same one in the same place.
        var at = Me.Do(() => InputFeed.Middle(Scenes.GetNode(Ways + "10/ButtonMove")));
        Me.App.Input.LookUp();
        Me.App.Input.Press(at.X, at.Y);
        Steps(1);
        Me.Do(() => Me.Hero.Gold++);
        Steps(2);
        Me.App.Input.Release(at.X, at.Y);
        Settle(9);
        Assert.True(Me.Shown("MainGearEnchant"));
    }
}
