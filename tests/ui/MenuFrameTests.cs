/*
 * Checks the frame around the tabbed menus: which tabs it shows or locks, which pages it loads and
 * where it goes when closed. The constructor creates the frame in Canvas1 and sends popup requests
 * to Show, which calls DisplayMenu. The pages lie outside the frame, under places in Canvas2, so
 * tests look at both trees. Loading takes a few steps, so each test steps after Show before it
 * reads pages or tabs.
 */
using Mrvn;
using SampleWorld;

namespace Tests.Views;

/// <summary>The frame of the tabbed menus, with real menus of the sample world and empty pages where none are implemented.</summary>
public sealed class MenuFrameTests : UiTest
{
    readonly CsPopupMain _frame;

    public MenuFrameTests()
        : base(
            Bare(
                "PopupCharacter/CharacterEquipment",
                "PopupCharacter/Inventory",
                "PopupCharacter/CharacterInfo",
                "PopupCharacter/WareHouse",
                "PopupCharacter/PopupCostume",
                "PopupViewOtherUsers/ViewOtherUsers",
        "PopupMount/MountList", "PopupMount/MountInfo", "PopupMount/MountLevelUp",
        "PopupParty/SurroundingHero",
        "PopupParty/SurroundingParty",
        "PopupParty/PartyManagement",
        "PopupParty/MatchingManagement",
        "PopupParty/PartyBottom"
    )
)
    {
        _frame = App.Do(() => Assets.Get<Template>("GUI/PopupMain/PopupMain").Create<CsPopupMain>(Scenes.GetNode("Canvas1"), "PopupMain"));
        Hub.EventPopupOpen += (menu, tab, _) => Show(menu, tab);
    }

    /// <summary>
    /// Makes an empty box for each path, named after its last part: "PopupMount/MountInfo" becomes
    /// "box MountInfo". Static because it runs before the instance exists, for the base
    /// constructor.
    /// </summary>
    static TextSource Bare(params string[] pages)
    {
        var own = new TextSource();
        foreach (var page in pages) own[$"GUI/{page}.ui"] = "box " + Path.GetFileName(page);
        return own;
    }

    static CsMainMenu Menu(EnMainMenu menu) => CsGameData.Instance.GetMainMenu((int)menu)!;

    void Show(EnMainMenu menu, EnSubMenu tab = EnSubMenu.Default) => _frame.DisplayMenu(Menu(menu), tab);

    Node Tab(int index) => _frame.Node.Get($"ImageBackGround/ToggleList/Toggle{index}");

    /// <summary>
    /// Names of the active pages in tree order, or "" if there are none. It looks at the page's own
    /// flag, not at whether its place is visible.
    /// </summary>
    static string Pages() =>
        string.Join(
            " ",
            Scenes.GetNode("Canvas2/MainPopupSubMenu").Children.SelectMany(c => c.Children).Where(p => p.Active).Select(p => p.Name)
        );

    [Fact]
    public void Closing_another_heros_page_returns_to_the_previous_menu()
    {
        App.Do(() => Show(EnMainMenu.Party));
        Steps(2);
        App.Do(() => _frame.DisplayMenu(Menu(EnMainMenu.ViewOtherUsers), EnSubMenu.OtherUsers, null!));
        Steps(2);
        Assert.Equal(EnSubMenu.OtherUsers, _frame.GetCurrentSubMenu().EnSubMenu);
        App.Do(Hub.OnEventCloseAllPopup);
        Steps(2);
        Assert.Equal(EnSubMenu.SurroundingHero, _frame.GetCurrentSubMenu().EnSubMenu);
        App.Do(() => Hub.OnEventOpenOneToOneChat(Guid.Empty));
        Steps(1);
        // The field is readonly and was used above, so the reference itself isn't null. The
        // comparison is the frame's own operator, which reports a destroyed frame; Assert.Null
        // would compare the reference and fail.
        Assert.True(_frame == null);
    }

    [Fact]
    public void Closing_another_heros_page_closes_the_frame_if_there_was_no_menu_before()
    {
        // Shown twice, so that the page before the last one is the same page. Closing must not
        // take it for a menu to return to.
        for (var i = 0; i < 2; i++)
        {
            App.Do(() => _frame.DisplayMenu(Menu(EnMainMenu.ViewOtherUsers), EnSubMenu.OtherUsers, null!));
            Steps(2);
        }
        App.Do(Hub.OnEventCloseAllPopup);
        Steps(2);
        Assert.True(_frame == null);
    }

    // Tabs for features the hero hasn't unlocked yet, in the warehouse and party menus.
    [Fact]
    public void Tabs_unlock_with_the_heros_progress()
    {
        var data = World.Build();
        data.gameConfig.warehouseRequiredVipLevel = 1;
        // The changed data has to be parsed before the menu is shown, so that the tab starts out
        // locked.
        App.Do(() => { CsGameDataLoader.ParseGameMetaData(data); Show(EnMainMenu.Character, EnSubMenu.Inventory); });
        Steps(3);
        Assert.Equal((true, false), (Tab(2).Get("ImageLock").Active, Tab(2).Get<Toggle>().Interactable));
        Hero.VipPoint = CsGameData.Instance.VipLevelList[^1].RequiredAccVipPoint;
        // The test raises no event after changing the points; 1.2 seconds give the open frame time
        // to notice them.
        Steps(12);
        Assert.Equal((false, true), (Tab(2).Get("ImageLock").Active, Tab(2).Get<Toggle>().Interactable));
        App.Do(() => Show(EnMainMenu.Party));
        Steps(1);
        Assert.Equal([true, true, false, false], Enumerable.Range(0, 4).Select(i => Tab(i).Active));
    }

    [Fact]
    public void Tabs_load_their_pages_and_can_share_them()
    {
        App.Do(() => Show(EnMainMenu.Character, EnSubMenu.Inventory));
        Steps(3);
        // Kept across the tab changes, to prove that the same node is hidden and shown again
        // rather than replaced.
        var shared = Scenes.GetNode("Canvas2/MainPopupSubMenu/SubMenu1/CharacterEquipment");
        Assert.Equal("CharacterEquipment Inventory", Pages());
        Picture("frame-live");
        // More than a 32-bit integer can hold.
        Assert.Equal("5,000,000,000", _frame.Get<Label>("ImageBackGround/TextGold").Text);
        Tap(Tab(3));
        Steps(3);
        Assert.False(shared.Active);
        Tap(Tab(1));
        Steps(3);
        Assert.True(shared.Active);
        Assert.Equal((EnSubMenu.Inventory, "CharacterEquipment Inventory"), (_frame.GetCurrentSubMenu().EnSubMenu, Pages()));
        Tap(_frame.Node.Get("ImageBackGround/ButtonClose"));
        Assert.True(_frame == null);
        // Destroying the frame doesn't remove the pages by itself, as they aren't its children;
        // closing has to clear them too.
        Assert.Equal("", Pages());
    }

    [Theory]
    [InlineData(EnMainMenu.Character, EnSubMenu.Costume, "1248")]
    [InlineData(EnMainMenu.Character, EnSubMenu.Inventory, "662 572")]
    [InlineData(EnMainMenu.Mount, EnSubMenu.MountLevelUp, "290 620 310")]
    public void Only_places_with_a_page_take_up_space(EnMainMenu menu, EnSubMenu tab, string widths)
    {
        App.Do(() => Show(menu, tab));
        Steps(3);
        // Hidden places are left out, and the rest share the width: 662 + 572 and 290 + 620 + 310
        // each reach 1248 with 14 added per gap.
        Assert.Equal(
            widths,
            string.Join(
                " ",
                Scenes.GetNode("Canvas2/MainPopupSubMenu").Children.Where(place => place.Active).Select(place => place.Rect.Width)
            )
        );
    }
}
