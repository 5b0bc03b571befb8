/*
 * Covers buying for tokens in an NPC's shop and how an open shop holds back a hero who is moving
 * on his own. The first test opens the shop by an arrival event and buys until the tokens run
 * short. The other two have automatic movement or the story running, close the shop, and wait for
 * the hero to go on.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

public sealed class TraderTests : PageTest
{
    const string Wagon = "PopupNpcShop/ImageBackground/", Shelf = Wagon + "Scroll View/Viewport/Content/ButtonSaleItem";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.Position) = (30, Ids.Continent.Cinder, new(18, .44f, 4)); // beside the wagon
        // Four tokens pay for one whetstone at three and leave one, too few for the second try.
        Game.The<Inventory>().Give(hero, Ids.Item.CampToken, 4, owned: true, 0);
    }

    [Fact]
    public void Tokens_can_be_traded_until_too_few_are_left()
    {
        var trader = Me.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Quill)!);
        Me.Do(() => CsGameEventToUI.Instance.OnEventArrivalNpcByTouch(trader.NpcId));
        Steps(6);
        Picture("trader");
        Assert.Equal("4", Read(Wagon + "ImageGoodsback/Text"));
        Tap(Wagon + "ShopCategoryList/ToggleShopCategory1");
        Picture("trader-2");
        Tap(Shelf + "0/TextPrice"); // a whetstone for three tokens
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Assert.Equal(("1", 1), (Read(Wagon + "ImageGoodsback/Text"), Me.Hero.GetItemCount(Ids.Item.Whetstone)));
        // The question is confirmed this time too, so the unchanged 1 token and 1 whetstone show
        // that the purchase itself is turned down.
        Tap(Shelf + "0/TextPrice");
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Assert.Equal(("1", 1), (Read(Wagon + "ImageGoodsback/Text"), Me.Hero.GetItemCount(Ids.Item.Whetstone)));
        Tap(Wagon + "ButtonClose");
        Assert.False(Me.Shown("PopupNpcShop"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_hero_who_is_passing_by_waits_until_the_shop_is_closed()
    {
        var from = Me.Position;
        Me.Do(() =>
        {
            CsGameEventToIngame.Instance.OnEventNpcAutoMove(Me.Hero.Nation!.NationId, CsGameData.Instance.GetNpcInfo(Ids.Npc.Kesh)!);
            CsGameEventToIngame.Instance.OnEventRequestNpcDialog();
        });
        Steps(90);
        // After 90 steps the hero may be at most 1 away; more than 5 after closing shows that the
        // walk was kept and resumed.
        Assert.InRange(Vector3.Distance(Me.Position, from), 0, 1);
        Tap(Wagon + "ButtonClose");
        Until(() => Vector3.Distance(Me.Position, from) > 5);
    }

    /// <summary>Dara, who has the next quest, stands so close to the trader that the hero needn't walk any further.</summary>
    [Fact]
    public void The_story_goes_on_once_the_shop_beside_its_next_step_is_closed()
    {
        Game.Run(() =>
        {
            var story = Game.People.Hero(Me.HeroId)!.State<MainQuests.Story>();
            (story.No, story.IsCompleted) = (12, true);
        });
        // The story was changed on the server. Coming back gives a new client with that state, so
        // the lookups below must follow this line.
        Me = Return(Me);
        var (dara, player) = Me.Do(() => (CsGameData.Instance.GetNpcInfo(Ids.Npc.Dara)!, CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>()));
        Me.Do(() => player.Get<Agent>().Warp(new(17, .44f, 9)));
        Me.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Vector3.Distance(Me.Position, dara.Position) < dara.InteractionMaxRange);
        Me.Do(() =>
        {
            // Stopping him and opening the shop in one call leaves no frame between them in which
            // the dialog could start.
            player.ChangeState(CsHero.EnState.Idle);
            Popup.Open<CsPopupNpcShop>("GUI/PopupNpcShop/PopupNpcShop", Popup.Here)!.DisplayPopupNpcShop(Ids.Npc.Quill);
        });
        Steps(60);
        Tap(Wagon + "ButtonClose");
        Until(() => Me.Shown("PanelDialog/Frame"));
    }
}
