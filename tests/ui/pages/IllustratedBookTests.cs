/*
 * Tests the illustrated book: pages used from the inventory earn explorer points, steps and a
 * daily reward, and enjoying a view earns a new page. The first test works through the book's
 * displays with pages given in Prepare. The other two walk the hero to a view and wait for its
 * popup and then for the page. They cover a death, leaving early and a start that comes at the
 * wrong moment.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class IllustratedBookTests : PageTest
{
    const string Page = "IllustBook/",
        Steps4 = Page + "Scroll View/Viewport/Content/ToggleIllustBookContent",
        Parts = Page + "CategoryList/ToggleIllustBookCategory";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (30, 18);
        // Two copies of each page, so that page 5 can be tried again when it is already in the
        // book.
        foreach (var page in new[] { 5, 6 })
            Game.The<Inventory>().Give(hero, IllustratedBookFacts.PageItem + page, 2, owned: true, 0);
    }

    /// <summary>
    /// Finds the slot by item id on each call, since using an item can change the inventory. It
    /// fails if no copy is left.
    /// </summary>
    void Use(int page)
    {
        Me.Do(() =>
            CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(IllustratedBookFacts.PageItem + page)!.Index, 1)
        );
        Steps(6);
    }

    [Fact]
    public void Pages_earn_explorer_steps_with_daily_rewards()
    {
        Open(EnMainMenu.Achievement, EnSubMenu.IllustBook);
        Assert.Equal(
            (false, false, "0 / 20 points"),
            (IsReady(Page + "Display0/ButtonActive"), IsReady(Page + "Display0/ButtonReward"), Read(Page + "Display0/TextGradeDescription"))
        );
        Use(5);
        Use(5); // already in the book
        Me.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
        Steps(2);
        Picture("book-steps");
        // Of the two copies one is left and the points stand at 20. The second use took neither a
        // page nor gave points, and those 20 are just what the first step asks for.
        Assert.Equal((1, 20), (Me.Hero.GetItemCount(IllustratedBookFacts.PageItem + 5), Me.Hero.ExplorationPoint));
        Tap(Page + "Display0/ButtonActive");
        Assert.Equal("Wanderer", Read(Page + "Display0/TextName"));
        // Read before the reward is taken, so the check below sees exactly the 300 shown on the
        // page.
        var gold = Me.Hero.Gold;
        Assert.Equal("300", Read(Page + "Display0/RewardGold/TextRewardGold")); // for the current step, not the next
        Tap(Page + "Display0/ButtonReward");
        Assert.Equal((gold + 300, false), (Me.Hero.Gold, IsReady(Page + "Display0/ButtonReward")));
        IsAsStrongAsTheServerSays();
        Tap(Page + "Display0/ButtonCumulative");
        Picture("book-sum");
        Assert.Equal("25", Read(Page + "CumulativeAttr/ImageBackground/Scroll View/Viewport/Content/CumulativeItem0/TextAttrValue"));
        Tap(Page + "CumulativeAttr");

        Tap(Parts + "1");
        Picture("book-pages");
        const string books = Page + "Display1/Scroll View/Viewport/Content/ToggleIllustBookItem";
        // One of three pages is found, so the first entry is open and the second still locked.
        Assert.Equal(
            ("Easy to see 1 / 3", false, true),
            (Read(Steps4 + "0/Text"), Me.Shown(books + "0/Background/ImageLock"), Me.Shown(books + "1/Background/ImageLock"))
        );
        Tap(books + "1");
        Assert.Equal("Vulture", Read(Page + "Display1/Item/TextItemName"));
        Assert.Empty(Me.Errors);

        // Returns thirteen hours later (13 * 3600 seconds), when the daily reward taken above must
        // be available again.
        var tomorrow = Return(Me, 13 * 3600);
        Assert.True(tomorrow.Do(() => CsIllustratedBookManager.Instance.IsRewardReceivable));
    }

    static readonly Vector3 s_view = new(Spots.Beacon.X, Spots.Beacon.Y, Spots.Beacon.Z);

    /// <summary>
    /// Only starts the walk, so callers have to wait for what they expect on arrival.
    /// </summary>
    void GoTo(Vector3 place) => Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().MoveToPos(place, 0.3f, false));

    /// <summary>
    /// Dying must close the view's popup. After the revival nobody walks the hero there again, so
    /// the view has to start anew while he is already standing in it.
    /// </summary>
    [Fact]
    public void A_hero_who_falls_at_a_view_can_enjoy_it_once_revived_there()
    {
        GoTo(s_view);
        Until(() => Me.Shown("Canvas/Popup/PopupSceneryQuest"), 60);
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Hp = 0);
        // Setting the hit points changes the server only. The client learns of the death from this
        // hit.
        Me.Hear(new SEBHeroHitEventBody { heroId = Me.HeroId, hitResult = new() { attacker = new PDMonsterAttacker() } });
        Until(() => Me.Shown("PopupRevive"));
        Assert.False(Me.Shown("Canvas/Popup/PopupSceneryQuest"));
        Tap("PopupRevive/ImageBackGround/ReviveList/ButtonImmediateRevive");
        Until(() => Me.Hero.GetItemCount(IllustratedBookFacts.PageItem + 1) == 1, 60);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Enjoying_a_view_for_a_while_earns_a_page()
    {
        // Everything happens in one Do, so the made-up dungeon state is gone before the game takes
        // another step. The first start is tried inside the dungeon. The second is tried with only
        // the location left to show it, and neither may begin a view.
        Me.Do(() =>
        {
            // Some dungeons use the same map.
            var continent = Me.Hero.LocationId;
            (CsDungeonManager.Instance.DungeonPlay, Me.Hero.LocationId) = (EnDungeonPlay.MainQuest, Ids.Location.MillNight);
            CsIllustratedBookManager.Instance.SceneryQuestStart(1);
            CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.None; // the hero is on the way out
            CsIllustratedBookManager.Instance.SceneryQuestStart(1);
            Assert.Equal(0, CsIllustratedBookManager.Instance.SceneryQuestId);
            // Without the real location restored, the walk below would take place under the
            // dungeon's id, where the view has just been shown not to start.
            Me.Hero.LocationId = continent;
        });
        GoTo(s_view);
        Until(() => Me.Shown("Canvas/Popup/PopupSceneryQuest"), 60);
        Steps(30);
        Picture("view");
        // Leaves before the view has been enjoyed long enough, which must close the popup and earn
        // no page.
        GoTo(new(20, 1, 20));
        Until(() => !Me.Shown("Canvas/Popup/PopupSceneryQuest"), 30);
        Assert.Equal(0, Me.Hero.GetItemCount(IllustratedBookFacts.PageItem + 1));
        // Starts the view while the hero is away from it. This must pass without a message, and
        // must not keep the proper visit below from counting.
        Me.Do(() => CsIllustratedBookManager.Instance.SceneryQuestStart(1)); // a rider has gone on before the server hears of it
        Steps(30);
        Assert.False(Me.Shown("PanelModal/CommonModal"));
        GoTo(s_view);
        Until(() => Me.Hero.GetItemCount(IllustratedBookFacts.PageItem + 1) == 1, 60);
        Assert.Equal(
            (false, 1),
            (Me.Shown("Canvas/Popup/PopupSceneryQuest"), Me.Do(() => CsIllustratedBookManager.Instance.CompletedSceneryQuestList.Single()))
        );
        Assert.Empty(Me.Errors);
    }
}
