/*
 * Tests the title page: title items are turned into titles, a title is displayed and activated, a
 * second player sees it, and it expires. World data is extended so that one kind has twelve
 * titles. Use turns an item into a title through a client command, Chosen reads which titles are
 * displayed and active, and the hero's strength is compared with the server's at several stages.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;
using WebCommon;

namespace Tests.Views;

/// <summary>Titles are earned, shown to others, activated and lost again. Their bonuses match those of the server.</summary>
public sealed class TitleTests : PageTest
{
    const string Page = "PopupTitle/",
        Own = Page + "PanelTitleOwn/Scroll View/Viewport/Content/ToggleTitleOwnItem",
        Groups = Page + "PanelTitleCategories/Scroll View/Viewport/Content/",
        Others = Page + "PanelTitleInfo/CumulativePassive/ImageBackground/Scroll View/Viewport/Content/";

    const int Festivals = 2, Many = 12;

    protected override WPDGameDatas Data { get; } = WithManyFestivals(World.Build());

    /// <summary>More titles of a kind than the page shows at first.</summary>
    static WPDGameDatas WithManyFestivals(WPDGameDatas data)
    {
        // Fills the first type of the category up to Many. With 3 titles there already, 9 are
        // added with ids 100 to 108. Those ids must be free, and more than 12 existing titles
        // would make Range throw on a negative count.
        var type = data.titleTypes.First(type => type.categoryId == Festivals).type;
        data.titles =
        [
            .. data.titles,
            .. Enumerable.Range(100, Many - data.titles.Count(title => title.type == type)).Select(id => new WPDTitle
            {
                titleId = id,
                type = type,
                grade = 1,
            }),
        ];
        return data;
    }

    /// <summary>Cards are created as they come into view, which some do without scrolling on a large page.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(.6f)]
    public void All_titles_of_a_kind_can_be_seen(float zoom)
    {
        Me.Do(() => Me.App.Screen.Zoom = zoom);
        Open(EnMainMenu.Achievement, EnSubMenu.Title);
        Tap(Groups + "MainCategory" + Festivals);
        if (zoom == 1)
            ScrollDown(Page + "PanelTitleList/Scroll View");
        Steps(4);
        // Cards count from 0, so the twelfth is TitleItem11.
        Assert.True(Me.Shown(Page + $"PanelTitleList/Scroll View/Viewport/Content/TitleItem{Many - 1}"));
    }

    protected override void Prepare(Hero hero)
    {
        // The second Racer item lets a test use the same title twice; the list must then hold 2
        // titles, not 3.
        Game.The<Inventory>().Give(hero, TitleFacts.TitleItem + TitleFacts.Racer, 2, owned: true, 0);
        Game.The<Inventory>().Give(hero, TitleFacts.TitleItem + TitleFacts.Guest, 1, owned: true, 0);
    }

    void Use(int title)
    {
        // An item id is TitleItem plus the title number. The item must still be in the bag, since
        // its slot is looked up here.
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(TitleFacts.TitleItem + title)!.Index, 1));
        Steps(6);
    }

    (int Shown, int Active) Chosen => Me.Do(() => (CsTitleManager.Instance.DisplayTitleId, CsTitleManager.Instance.ActivationTitleId));

    [Fact]
    public void A_title_can_be_displayed_and_activated_until_it_expires()
    {
        var bo = Play("Bo");
        Until(() => bo.Sees(Me) != null);
        // -1 stands for no event yet, which keeps it apart from 0, the value reported when the
        // title is taken away.
        var seen = -1;
        bo.Do(() => CsTitleManager.Instance.EventHeroDisplayTitleChanged += (_, nTitleId) => seen = nTitleId);
        Open(EnMainMenu.Achievement, EnSubMenu.Title);
        Assert.True(Me.Shown(Page + "PanelTitleOwn/TextNoTitle"));
        Use(TitleFacts.Racer);
        Use(TitleFacts.Racer);
        Use(TitleFacts.Guest);
        Assert.Equal(2, Me.Do(() => CsTitleManager.Instance.HeroTitleList.Count));
        IsAsStrongAsTheServerSays();

        Tap(Own + "1/ToggleDisplay");
        Tap(Own + "1/ToggleActivation");
        Tap(Own + "1/TextTitleName");
        Picture("titles");
        Assert.Equal((TitleFacts.Racer, TitleFacts.Racer), Chosen);
        Assert.Equal(TitleFacts.Racer, seen);
        Assert.Equal("13 d", Read(Page + "PanelTitleInfo/Info/TextTime/Text"));
        Tap(Page + "PanelTitleInfo/Info/ButtonCumlativePassive");
        Assert.Equal("48", Read(Others + "TitleCumulativeItem0/TextValue"));
        Tap(Page + "PanelTitleInfo/CumulativePassive");
        IsAsStrongAsTheServerSays();

        Tap(Groups + "MainCategory2");
        Picture("titles-all");
        Assert.Equal((true, false), (Me.Shown(Page + "PanelTitleList"), Me.Shown(Page + "PanelTitleOwn")));
        Tap(Groups + "ToggleAll");

        // Owned[0] is Racer because it was used first, although the page lists it in row 1. It
        // ends one second later, and display, activation and what Bo sees must all return to 0.
        Game.Run(() =>
            Game.People.Hero(Me.HeroId)!.State<Titles.TitleCollection>().Owned[0].Ends = Clock.GetUtcNow().UtcDateTime.AddSeconds(1)
        );
        Until(() => Me.Do(() => CsTitleManager.Instance.GetHeroTitle(TitleFacts.Racer)) == null);
        Steps(4);
        Assert.Equal((0, 0), Chosen);
        Assert.Equal(0, seen);
        Assert.False(Me.Shown(Own + "1"));
        IsAsStrongAsTheServerSays();
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_page_of_a_title_stays_open_while_another_title_is_on_its_way()
    {
        const string Bag = "Inventory/ImageBack/Scroll View/Viewport/Content/InventorySlot",
            Button = "PopupItemInfoRight/ImageBackground/ImageButtonBack/UseButtonList/ButtonUse";
        Open(EnMainMenu.Character, EnSubMenu.Inventory);
        Tap(Bag + 1);
        // With answers delayed, Use leaves the Racer title on its way while the item popup is
        // open. The early tap must neither close the popup nor spoil the later one, which brings
        // the second title.
        Lag = 60;
        Use(TitleFacts.Racer);
        TapQuickly(Button);
        Lag = 1;
        Steps(8);
        Tap(Button);
        Assert.Equal(2, Me.Do(() => CsTitleManager.Instance.HeroTitleList.Count));
        Assert.Empty(Me.Errors);
    }
}
