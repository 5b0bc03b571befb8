/*
 * Plays supply runs through a client, Me, and checks what the player sees as well as what the
 * server in Game holds. Begin gives the hero orders and sends him to the quest, and Load then
 * takes him from the list of carts to a running quest, so Load needs an order in the bag and a
 * hero already sent off. Ask reads the client, Game.Run reads or changes the server, and Until
 * waits for a change to arrive. Tests that need other game data change it before Begin. Those that
 * need another point in the story write it on the server and then log in again through Return,
 * which hands back the client to use from there on.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Managers;

/// <summary>
/// Supply runs: an order loads a cart, which auto-play drives past its stops. The reward depends on the cart, unless the time runs out.
/// </summary>
public sealed class SupplySupportTests : QuestRoad
{
    /// <summary>
    /// Reads Instance afresh at each use, so a test that has replaced Me does not go on with a
    /// manager it fetched earlier.
    /// </summary>
    static CsSupplySupportQuestManager Supply => CsSupplySupportQuestManager.Instance;

    /// <summary>
    /// Lets auto-play walk until the list of carts exists, picks the first entry and accepts it. It
    /// returns once the quest state has left None, so callers may rely on a run being under way,
    /// but not yet on the hero sitting on the cart; tests that need that wait for
    /// IsTransformationStateCart themselves.
    /// </summary>
    void Load()
    {
        Play("SupplySupport", EnQuestType.SupplySupport, () => Scenes.FindNode("PopupCart") != null);
        Tap("PopupCart/ImageBackground/FlagList/ToggleFlag0");
        Views.UiTest.Picture(Me.App, "order");
        Tap("PopupCart/ImageBackground/ButtonAccept");
        Until(() => Ask(() => Supply.QuestState != EnSupplySupportState.None));
    }

    /// <summary>The potion and skill buttons, which are replaced by the cart's own buttons.</summary>
    static (bool Potions, bool Skills) OwnButtons() =>
        (
            Scenes.GetNode("Canvas/PanelConsumItemMenu").Get("ButtonList").Active,
            Scenes.GetNode("Canvas/PanelSkill").Get("ButtonSkill0").Active
        );

    /// <summary>
    /// Loading uses up one of the two orders. The other is left for a second run, which the test of
    /// the late driver needs.
    /// </summary>
    void Begin()
    {
        Begin(level: 20, (SupplySupportFacts.Order, 2));
        Me.Do(() => GoTo.Go(EnTodayTaskType.SupplySupportQuest));
    }

    [Fact]
    public void A_supply_cart_passes_three_stops_and_arrives()
    {
        // With the best cart there would be no reason to stop.
        Game.Data.Rows.supplySupportQuestCarts = [.. Data.supplySupportQuestCarts.Where(cart => cart.cartId < SupplySupportFacts.BestCart)];
        // The rows are already filtered when the hero sets off, so no cart with the id BestCart or
        // above can be loaded.
        Begin();
        Load();
        // The gold left after paying the deposit is the baseline for the other tests: a failed run
        // ends at 99,850, which is 150 more than this.
        Assert.Equal((99_700, 1), (Me.Hero.Gold, Me.Hero.GetItemCount(SupplySupportFacts.Order)));
        Play("SupplySupport", EnQuestType.SupplySupport, () => Supply.CsSupplySupportQuestWayPointList.Count == 2);
        // Nothing is tapped here: the window has to open at the stop and close again while the
        // test merely waits.
        Until(() => Me.Shown("PopupCartUpgrade"));
        Until(() => !Me.Shown("PopupCartUpgrade"));
        Views.UiTest.Picture(Me.App, "cart");
        // The stops already passed must survive a new login, so the count of two is checked again
        // on the new client.
        Me = Return(Me);
        Assert.Equal(2, Ask(() => Supply.CsSupplySupportQuestWayPointList.Count));
        // Taken before the last stretch, because the reward on arrival is measured as a gain over
        // this value.
        var merit = Me.Hero.ExploitPoint;
        Play("SupplySupport", EnQuestType.SupplySupport, () => Supply.QuestState == EnSupplySupportState.None);
        Steps(20);
        // Starting from 99,700, more than 300 gold must have come in, which is well above the 150
        // that a failed run returns.
        Assert.True(Me.Hero.Gold > 100_000 && Me.Hero.ExploitPoint > merit);
        Assert.Equal((true, true), Ask(OwnButtons));
        Assert.Equal((1, false, false), Ask(() => (Supply.DailySupplySupportQuestCount, Supply.Auto, Player.IsTransformationStateCart())));
        AssertNoErrors();
    }

    /// <summary>A hero who is attacked on the way to it lowers the weapon while it is open.</summary>
    [Fact]
    public void The_list_of_orders_stays_closed_once_the_player_has_closed_it()
    {
        Begin();
        Until(() => Me.Shown("PopupCart"), 300);
        // The fight starts with the list open and must be over before the list is closed, since
        // the case at hand is a weapon lowered behind an open list.
        Game.Run(() => Game.The<Battle>().StartFight(MyHero));
        Until(() => !Game.The<Battle>().IsFighting(MyHero));
        Settle(9);
        Tap("PopupCart/ImageBackground/ButtonClose");
        Assert.False(Me.Shown("PopupCart"));
    }

    [Fact]
    public void A_driver_who_goes_on_with_the_story_can_still_get_off()
    {
        // Quest 30 becomes a plain hunt with no NPC to visit, no change of shape and no real level
        // limit, so it can be accepted from the seat of the cart.
        var next = Data.mainQuests.First(quest => quest.mainQuestNo == 30);
        (next.type, next.startNpcId, next.transformationMonsterId, next.requiredHeroLevel) = ((int)EnMainQuestType.Kill, 0, 0, 1);
        Begin(level: 20, (SupplySupportFacts.Order, 1));
        // With quest 29 completed, quest 30 is the next to accept. This is written straight into
        // the server's state, and the login that follows brings it to the client.
        Game.Run(() => (MyHero.State<MainQuests.Story>().No, MyHero.State<MainQuests.Story>().IsCompleted) = (29, true));
        Me = Return(Me);
        Me.Do(() => GoTo.Go(EnTodayTaskType.SupplySupportQuest));
        Load();
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        Me.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        Until(() => Ask(() => CsMainQuestManager.Instance.IsAccepted));
        Tap("Canvas/PanelSkill/ButtonCartGetOff");
        Until(() => Ask(() => !Player.IsTransformationStateCart()));
        AssertNoErrors();
    }

    /// <summary>
    /// The story's cart may arrive while the hero sits on the supply cart or after he has got off
    /// it. Both cases must end the same way: the run is over and he drives the story's cart.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_hero_keeps_the_cart_of_the_story_though_it_ends_his_supply_run(bool isDriving)
    {
        // The last cart quest in the data is used, whatever its number, and the hero's story is
        // set to the number just before it.
        var drive = Data.mainQuests.Last(quest => quest.type == (int)EnMainQuestType.Cart);
        (drive.startNpcId, drive.requiredHeroLevel) = (0, 1);
        Begin(level: 20, (SupplySupportFacts.Order, 1));
        Game.Run(() =>
            (MyHero.State<MainQuests.Story>().No, MyHero.State<MainQuests.Story>().IsCompleted) = (drive.mainQuestNo - 1, true)
        );
        Me = Return(Me);
        Me.Do(() => GoTo.Go(EnTodayTaskType.SupplySupportQuest));
        Load();
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        if (!isDriving)
        {
            Tap("Canvas/PanelSkill/ButtonCartGetOff");
            Until(() => Ask(() => !Player.IsTransformationStateCart()));
        }
        Me.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        Until(() => Ask(() => Supply.QuestState == EnSupplySupportState.None));
        // The run has already ended here. The extra steps give a late removal of the supply cart
        // time to show up, should it take the hero off his new cart as well.
        Steps(60);
        // Server and client are asked separately, because either could believe alone that the hero
        // is still driving.
        Assert.Equal((true, true), (Game.Run(() => Game.The<Carts>().IsDriving(MyHero)), Ask(() => Player.IsTransformationStateCart())));
        // Single fails if the supply cart is still listed beside the new one, and the id proves
        // that the remaining cart is the story's.
        Assert.Equal(drive.cartId, Assert.Single(Ask(() => CsGameData.Instance.ListCartObjectInfo)).GetCartObject().Cart!.CartId);
        AssertNoErrors();
    }

    /// <summary>
    /// Differs from the test above in comparing instances rather than kinds of cart: the very cart
    /// that the server holds for the hero must be the one his client shows him on.
    /// </summary>
    [Fact]
    public void A_driver_keeps_the_cart_that_the_story_gives_in_place_of_the_supplies()
    {
        var next = Data.mainQuests.First(quest => quest.mainQuestNo == 34);
        (next.startNpcId, next.requiredHeroLevel) = (0, 1);
        Begin(level: 20, (SupplySupportFacts.Order, 1));
        Game.Run(() => (MyHero.State<MainQuests.Story>().No, MyHero.State<MainQuests.Story>().IsCompleted) = (33, true));
        Me = Return(Me);
        Me.Do(() => GoTo.Go(EnTodayTaskType.SupplySupportQuest));
        Load();
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        Me.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        Until(() => Ask(() => Supply.QuestState == EnSupplySupportState.None));
        Steps(60);
        var cart = Game.Run(() => Game.The<Carts>().CartOf(MyHero)!);
        // The cast gives both tuples the same type, since the client's id is nullable through the
        // ?. operator.
        Assert.Equal(
            ((long?)cart.InstanceId, 1, true),
            Ask(() => (Me.Hero.CartInstance?.instanceId, CsGameData.Instance.ListCartObjectInfo.Count, Player.IsTransformationStateCart()))
        );
        AssertNoErrors();
    }

    [Fact]
    public void A_driver_whom_the_story_turns_into_a_monster_can_drive_on_afterwards()
    {
        var hunt = Data.mainQuests.First(quest => quest.mainQuestNo == 31);
        (hunt.startNpcId, hunt.requiredHeroLevel) = (0, 1);
        Begin(level: 20, (SupplySupportFacts.Order, 1));
        // The number of the quest is left alone, so 31 comes next only if Begin has left the hero
        // at quest 30.
        Game.Run(() => MyHero.State<MainQuests.Story>().IsCompleted = true);
        Me = Return(Me);
        Me.Do(() => GoTo.Go(EnTodayTaskType.SupplySupportQuest));
        Load();
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        Me.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        Until(() => Ask(() => Player.Form is CsTransformationMonster));
        Steps(30);
        // While he is a monster the server must not count him as driving, although his cart has to
        // remain for the button tapped below.
        Assert.False(Game.Run(() => Game.The<Carts>().IsDriving(MyHero)));
        // Ends the change of shape on the server instead of playing the hunt to its end.
        Game.Run(() => Game.The<Transformations>().End(MyHero, isOver: true));
        Until(() => Ask(() => Player.IsTransformationStateNone()));
        Tap("Canvas/PanelSkill/ButtonCartGetOn");
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        AssertNoErrors();
    }

    [Fact]
    public void A_driver_who_has_gone_to_another_land_walks_back_to_his_cart()
    {
        Begin();
        Load();
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        Me.Do(() =>
        {
            // Auto-play stops before he gets off, so that it does not compete with the walk abroad
            // that follows.
            Supply.StopAutoPlay(this);
            CsCartManager.Instance.SendCartGetOff();
        });
        Until(() => Ask(() => Player.IsTransformationStateNone()));
        // The land is noted before he leaves, as both later waits compare his location with it.
        var (land, abroad) = (Me.Hero.LocationId, Ask(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Dara)!));
        Me.Do(() => CsGameEventToIngame.Instance.OnEventNpcAutoMove(Me.Hero.Nation!.NationId, abroad));
        Until(() => Me.Hero.LocationId != land && Me.Stands, seconds: 200);
        // Clears the walk to the NPC, so that the way back can come from nothing but the button.
        Me.Do(() => Player.SetAutoPlay(null));
        Tap("Canvas/PanelSkill/ButtonCartGetOn");
        // First the right land, then the seat: the button has to start a journey, and the hero
        // mounts at its end.
        Until(() => Me.Hero.LocationId == land && Me.Stands, seconds: 200);
        Until(() => Ask(() => Player.IsTransformationStateCart()), seconds: 60);
        AssertNoErrors();
    }

    [Fact]
    public void The_quest_is_offered_only_to_heroes_with_an_order()
    {
        Data.supplySupportQuest!.startNpcId = Ids.Npc.Wren; // an NPC without any other quests
        Begin(level: 20);
        Assert.False(IsCalled());
        Me.Do(() => CsCommandEventManager.Instance.SendSimpleShopBuy(SupplySupportFacts.Order, 1));
        Until(() => Me.Hero.GetItemCount(SupplySupportFacts.Order) == 1);
        // The order is already in the bag, but the mark over the NPC gets two steps to follow.
        Steps(2);
        Assert.True(IsCalled());

        bool IsCalled() =>
            Ask(() => Scenes.FindFirst<CsPanelHUD>()!.Node.Get($"Npc/{Ids.Npc.Wren}/QuestMark/RFX_npcExclamationMark2").Active);
    }

    /// <summary>
    /// The first argument of Subset is the larger set, so the shop may sell other things too, but
    /// an order missing from it fails the test.
    /// </summary>
    [Fact]
    public void The_shop_sells_every_order_that_a_cart_is_loaded_for() =>
        Assert.Subset(
            Data.simpleShopProducts.Select(product => product.itemId).ToHashSet(),
            Data.supplySupportQuestOrders.Select(order => order.orderItemId).ToHashSet()
        );

    [Fact]
    public void A_late_driver_gets_part_of_the_deposit_back_and_can_try_again()
    {
        Begin();
        Load();
        // The time limit is left as it is in the data; it is the 700 given to Return that makes
        // this driver late.
        Me = Return(Me, 700);
        // 99,850 is 150 more than the 99,700 left after loading. State and gold are awaited
        // together, as they need not change in the same step.
        Until(() => Ask(() => Supply.QuestState == EnSupplySupportState.None && Me.Hero.Gold == 99_850));
        Steps(30);
        Assert.False(IsOnBoard("SupplySupport"));
        Me.Do(() => GoTo.Go(EnTodayTaskType.SupplySupportQuest));
        Play("SupplySupport", EnQuestType.SupplySupport, () => Scenes.FindNode("PopupCart") != null);
        // The reward for resting covers the list, so accept without it.
        Me.Do(() => Supply.SendSupplySupportQuestAccept(1));
        Until(() => Ask(() => Supply.QuestState != EnSupplySupportState.None));
        AssertNoErrors();
    }

    [Fact]
    public void The_driver_can_get_off_and_back_on_by_tapping_the_cart()
    {
        Begin();
        Load();
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        Steps(30);
        Me.Tap("Canvas/PanelSkill/ButtonCartGetOff");
        Until(() => Ask(() => !Player.IsTransformationStateCart()));
        // Long enough to show that auto-play neither puts him back on the cart nor stays switched
        // on.
        Steps(60);
        Assert.Equal((false, false), Ask(() => (Player.IsTransformationStateCart(), Supply.Auto)));
        Me.Walk(Me.Position + new Vector3(5, 0, 0));
        Until(() => Ask(() => Player.IsStateIdle));
        // Hands the cart's node directly to the touch handler, so the test does not depend on
        // where the cart appears on the screen. The cart's id must therefore still be known while
        // nobody sits on it.
        Me.Do(() =>
            CsTouchInfo.Instance.OnEventClickByTouch(
                default,
                CsIngameData.Instance.IngameManagement!.GetCsCartObject(Supply.CartInstanceId)!.Node,
                false
            )
        );
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        AssertNoErrors();
    }

    /// <summary>
    /// The first request merely takes him off the cart and leaves him idle with the hunt switched
    /// off. The same request made again, now on foot, must lead to an attack.
    /// </summary>
    [Fact]
    public void A_driver_sent_hunting_gets_off_and_fights_once_he_is_sent_again()
    {
        Begin();
        Load();
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        var hunt = Ask(() => CsQuestKinds.Instance.Get(EnQuestType.SubQuest));
        Send();
        Until(() => Ask(() => !Player.IsTransformationStateCart()), 90);
        Until(() => Ask(() => Player.IsStateIdle && !hunt.Auto));
        Send();
        Until(() => Ask(() => Player.State == CsHero.EnState.Attack && hunt.Auto), 90);
        AssertNoErrors();

        void Send() =>
            Assert.True(Ask(() => CsQuestAutoPlayDispatcher.StartAutoPlay(hunt.Type, hunt.Running.First().Param, false)));
    }

    [Fact]
    public void When_the_run_ends_its_cart_disappears_even_after_a_new_login()
    {
        // Shortened before the run begins, so that the wait of 80 below outlasts it.
        Data.supplySupportQuest.limitTime = 60;
        Begin();
        Load();
        Me = Return(Me);
        // Shows that the cart is there after the login; without this, the empty list at the end
        // would prove nothing.
        Assert.Single(Ask(() => CsGameData.Instance.ListCartObjectInfo));
        Until(() => Ask(() => Supply.QuestState == EnSupplySupportState.None), 80, LongFrame);
        Steps(2);
        Assert.Empty(Ask(() => CsGameData.Instance.ListCartObjectInfo));
    }

    [Fact]
    public void A_cart_destroyed_by_a_rival_ends_the_run_and_rewards_the_robber()
    {
        Begin();
        Load();
        Until(() => Ask(() => Player.IsTransformationStateCart()));
        // Fetched from the owner's client, because the robber's client has to find this same cart
        // by its id.
        var id = Ask(() => Supply.CartInstanceId);
        // The robber is set beside the owner, in the same place but in nation 2, before he enters
        // the game.
        var robber = Play("Brom", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.NationId, hero.Sheet.Position) = (20, 2, MyHero.Position);
            (hero.Sheet.ContinentId, hero.Sheet.ContinentNationId) = (MyHero.Sheet.ContinentId, MyHero.Sheet.ContinentNationId);
            hero.State<MainQuests.Story>().No = 30;
        });
        Until(() => Cart() != null);
        // Lowers the cart's strength on the server so that the robber's attacks can destroy it
        // soon.
        Game.Run(() => Game.The<Carts>().CartOf(MyHero)!.Hp = 100);
        robber.Do(() => CsTouchInfo.Instance.OnEventClickByTouch(default, Cart()!.Node, false));
        // The condition itself attacks: each check uses the skill once more, until the owner's run
        // has ended.
        Until(() =>
        {
            robber.Do(() => CsGameEventToIngame.Instance.OnEventUseSkill(CsGameData.Instance.MyHeroInfo!.GetHeroSkill(1)!));
            return Ask(() => Supply.QuestState == EnSupplySupportState.None);
        });
        Until(() => Ask(() => Me.Hero.Gold == 99_850 && !Player.IsTransformationStateCart()));
        Assert.Equal((true, true), Ask(OwnButtons));
        Until(() => robber.Hero.GetItemCount(Ids.Item.GoldPouch) == 1);
        Assert.Equal(0, Me.Hero.GetItemCount(Ids.Item.GoldPouch));
        AssertNoErrors();

        // Gives null until the cart has appeared on the robber's client, which is why the test
        // waits for it before aiming.
        CsCartObject? Cart() => robber.Do(() => CsIngameData.Instance.IngameManagement!.GetCsCartObject(id));
    }
}
