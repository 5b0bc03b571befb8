/*
 * Opens the menu grid over a small set of pages and checks which buttons are shown, locked or able
 * to open something. The constructor sets the level before it creates the grid, then collects
 * opened menus in _opened and messages in _told. Tests change the hero, raise an event or show the
 * grid again so that it is updated, and step before they look at the buttons.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>The grid of all menus.</summary>
public sealed class MainMenuTests : UiTest
{
    /// <summary>
    /// Static because it is handed to the base constructor, where instance members can't be used
    /// yet. The two creature pages name a class that doesn't exist, which makes their button
    /// disappear instead of being locked.
    /// </summary>
    static readonly TextSource s_own = new()
    {
        ["GUI/PopupSkill/SkillList.ui"] = "box SkillList",
        ["GUI/PopupSkill/SkillLevelUp.ui"] = "box SkillLevelUp",
        ["GUI/PopupWing/WingEnchant.ui"] = "box WingEnchant",
        ["GUI/PopupCreature/CreatureList.ui"] = "box CreatureList class=CsNobodyHasWrittenThis",
        ["GUI/PopupCreature/CreatureComposition.ui"] = "box CreatureComposition class=CsNobodyHasWrittenThis",
        ["GUI/PopupDungeon/PopupDungeonCategory.ui"] = "box PopupDungeonCategory",
    };

    readonly List<(EnMainMenu, EnSubMenu)> _opened = [];
    readonly List<string> _told = [];
    readonly Node _grid;

    public MainMenuTests() : base(s_own)
    {
        Hero.Level = 12;
        _grid = App.Do(() => Assets.Get<Template>("GUI/PopupMainMenu/MainMenu").Create(Scenes.GetNode("Canvas/Popup"), "PopupMainMenu"));
        Hub.EventPopupOpen += (menu, tab, _) => _opened.Add((menu, tab));
        Hub.EventToastMessage += (_, text) => _told.Add(text);
        Steps(1);
    }

    /// <summary>
    /// The path uses the number of the menu id, and the group must be the list that holds the
    /// button.
    /// </summary>
    Node Button(int group, EnMenuId menu) => _grid.Get($"ImageDim/ImageBackground/List/ButtonList{group}/Button{(int)menu}");

    [Fact]
    public void Buttons_open_their_menus_once_they_are_unlocked()
    {
        Picture("grid-live");
        Assert.False(Button(3, EnMenuId.Wing).Get<Button>().Interactable);
        Assert.False(Button(3, EnMenuId.Creature).Active); // its pages aren't implemented
        Tap(Button(2, EnMenuId.Skill));
        Assert.Equal([(EnMainMenu.Skill, EnSubMenu.Skill)], _opened);
        Assert.False(_grid.Active);

        Hero.Level = 20;
        App.Do(Hub.OnEventCloseAllPopup);
        Steps(1);
        // The level was changed directly, so the event has to tell the grid, which closed itself
        // when a menu was opened.
        App.Do(() => { Hub.OnEventMyHeroLevelUp(); Hub.OnEventMainButtonUpdate(3, (int)EnMenuId.Wing, true); _grid.Active = true; });
        Steps(1);
        Assert.True(Button(3, EnMenuId.Wing).Get("ImageNotice").Active);
        Tap(Button(3, EnMenuId.Wing));
        Assert.Equal((EnMainMenu.Wing, EnSubMenu.WingEnchant), _opened[^1]);

        // The next goal is announced before its menu unlocks.
        Hero.Level = 1;
        App.Do(() => { Hub.OnEventMyHeroLevelUp(); _grid.Active = true; });
        Steps(1);
        Assert.Equal((true, false), (Button(1, EnMenuId.Attaniment).Active, Button(1, EnMenuId.Attaniment).Get<Button>().Interactable));
    }

    // Dungeons can only be opened in the hero's own nation.
    [Fact]
    public void Dungeons_depend_on_where_the_hero_is()
    {
        Hero.LocationId = CsGameData.Instance.ContinentList[0].LocationId;
        App.Do(() => { _grid.Active = false; _grid.Active = true; });
        Steps(1);
        // Set after the grid was drawn: the button is still there, and the nation is checked when
        // it is tapped.
        Hero.InitEntranceLocationParam = Hero.Nation!.NationId + 1;
        Tap(Button(1, EnMenuId.Dungeon));
        Assert.Equal((0, "You can only enter dungeons from your own nation."), (_opened.Count, _told.Single()));
        Hero.LocationId = -1;
        App.Do(() => _grid.Active = true);
        Steps(1);
        Assert.False(Button(1, EnMenuId.Dungeon).Active);
    }
}
