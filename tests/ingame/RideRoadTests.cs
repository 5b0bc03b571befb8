/*
 * Plays a server and up to three scene clients against each other to check that a hero's form (on
 * foot, mount, flight, cart or monster) agrees between his own client, other players' clients and
 * the server. The quests, mounts or items a test needs are set up first. Requests then go out
 * through a client's managers and events, server state is changed inside Game.Run, and some events
 * are fed to a client directly with Hear. Until waits for an expected state, whereas Steps and
 * Settle let time pass before checking that something has not happened. The client singletons must
 * be read inside Do, which picks the client they belong to.
 */
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using SampleWorld;
using Server;
using WebCommon;
using static Mrvn.CsHero;

namespace Tests.Ingame;

/// <summary>Mounts, carts and transformations, as seen by the player and by a friend.</summary>
public sealed class RideRoadTests : SceneTest
{
    /// <summary>
    /// Hunt and Drive are written to the quests' type field. Lifetime is how long the monster shape
    /// of quest 2 lasts, and the test that waits for its end allows 8 + 5 = 13.
    /// </summary>
    const int Hunt = 2, Drive = 6, Lifetime = 8;

    /// <summary>
    /// An initializer of a derived class runs before the base constructor, so the data is complete
    /// even if that constructor reads it. xUnit makes a new instance for each test case, so
    /// WithRides runs anew for each one.
    /// </summary>
    protected override WPDGameDatas Data { get; } = WithRides(World.Build());
    /// <summary>
    /// Without herds, no wandering monster can pull a hero into a fight and off his mount in the
    /// middle of a test. Tests that need an attacker create one themselves.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    /// <summary>
    /// Changes the given data in place and returns the same object, which lets it serve inside the
    /// property's initializer. Quest 1 puts a hero on a cart and quest 2 turns him into a monster;
    /// a test that needs the second marks quest 1 as completed at login.
    /// </summary>
    static WPDGameDatas WithRides(WPDGameDatas data)
    {
        data.mainQuests =
        [
            new()
            {
                // The target lies in another area than the one where the heroes start, so autoplay
                // left running takes the cart through the portal. Tests that need the cart to stay
                // nearby end autoplay first.
                mainQuestNo = 1,
                type = Drive,
                cartId = Ids.Cart.Supper,
                targetContinentId = Ids.Continent.Cinder,
                targetXPosition = 20,
                targetZPosition = 20,
                targetRadius = 4,
                targetCount = 1,
                titleKey = "QUEST_TITLE_1",
                startTextKey = "QUEST_START_1",
                targetTextKey = "QUEST_TARGET_1",
                completionTextKey = "QUEST_END_1",
            },
            new()
            {
                mainQuestNo = 2,
                type = Hunt,
                targetMonsterId = Ids.Monster.DewSlime,
                targetCount = 3,
                transformationMonsterId = Ids.Monster.MossHulk,
                transformationLifetime = Lifetime,
                titleKey = "QUEST_TITLE_2",
                startTextKey = "QUEST_START_2",
                targetTextKey = "QUEST_TARGET_2",
                completionTextKey = "QUEST_END_2",
            },
        ];
        (data.mainQuestRewards, data.mainQuestStartDialogues, data.mainQuestCompletionDialogues) = ([], [], []);
        // With no quest required, a new hero can use his skills at once. Strike depends on this
        // for skill 1 and the dash test for skill 4.
        foreach (var skill in data.jobSkillMasters)
            skill.openRequiredMainQuestNo = 0;
        return data;
    }

    /// <summary>
    /// Looks the hero up again on each call instead of keeping him, because his transform can be
    /// another one after a change of area. It throws if the client has no hero yet.
    /// </summary>
    static CsMyPlayer Me(SceneClient client) => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>());
    static EnTransformationState Form(SceneClient client) => Me(client).TransformationState;
    /// <summary>
    /// Gives null while the friend doesn't see the hero. A comparison with any form, None included,
    /// is then false, so Until goes on waiting instead of passing too early.
    /// </summary>
    static EnTransformationState? Seen(SceneClient friend, SceneClient client) => friend.Sees(client)?.TransformationState;

    static Vector3 Portal(SceneClient client) =>
        client.Do(() => CsGameData.Instance.PortalList.First(portal => portal.ContinentId == Ids.Continent.Brookhollow).Position);

    /// <summary>
    /// Raises the skill event directly instead of pressing a button, so it also works on a cart,
    /// where the skill buttons are hidden.
    /// </summary>
    static void Strike(SceneClient client) =>
        client.Do(() =>
        {
            CsGameEventToIngame.Instance.OnEventUseSkill(CsGameData.Instance.MyHeroInfo!.GetHeroSkill(1)!);
        });

    /// <summary>
    /// Presses and releases with no step in between. A key that has to be held, like Space in the
    /// monster test, is therefore pressed and released by the test itself.
    /// </summary>
    static void Hit(SceneClient client, Key key)
    {
        client.App.Input.KeyDown(key);
        client.App.Input.KeyUp(key);
    }

    /// <summary>
    /// Called last, because a client can reach the expected state and still have recorded errors on
    /// the way. The errors themselves become the failure message.
    /// </summary>
    static void Well(params SceneClient[] clients) =>
        Assert.All(clients, client => Assert.False(client.Errors.Any(), string.Join("\n", client.Errors)));

    [Fact]
    public void A_hero_mounts_automatically_on_long_walks_and_dismounts_for_a_skill()
    {
        // The hero owns two mounts, so he can change from one to the other in the saddle. The snow
        // stag's level and satiety are set so that a single level-up request with the one feed
        // gives it another model.
        var client = Play("Ayla", equip: hero =>
        {
            Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
            Game.The<Inventory>().Give(hero, Ids.Item.MountFeed, 1, owned: true, 0);
            var mount = Game.The<Mounts>().Give(hero, Ids.Mount.SnowStag)!;
            (mount.level, mount.satiety) = (10, 299);
        });
        var friend = Play("Brom");
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Hero.EquippedMountId == Ids.Mount.Stag);
        // Measured on foot, so that the check after the skill can show that dismounting restores
        // it.
        var height = client.Do(() => Me(client).Height);

        // No request to get on is sent here: the length of the walk alone must bring the mount.
        client.Walk(Portal(client));
        Until(() => Form(client) == EnTransformationState.Mount && Seen(friend, client) == EnTransformationState.Mount);
        // Called on the hero's own client; the server starts no fight. The wait for the mount
        // further down can thus be met as soon as battle mode is over and a new walk is ordered.
        client.Do(() => Me(client).NetEventBattleModeStart()); // attacked, the hero continues on foot and mounts again afterwards
        Until(() => Form(client) == EnTransformationState.None);
        client.Do(() => Me(client).NetEventBattleModeEnd());
        client.Walk(Portal(client));
        Until(() => Form(client) == EnTransformationState.Mount && Seen(friend, client) == EnTransformationState.Mount);
        client.Do(() => Me(client).ChangeState(EnState.Idle)); // before he gets to the portal
        Assert.Equal("stag", client.Do(() => Saddle(client).Name));
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.SnowStag));
        // The rider's client is asked which node carries the seat, the friend's whether a node of
        // that name hangs below the hero. Both must change while he stays mounted.
        Until(() =>
            client.Do(() => Saddle(client).Name) == "stag-snow" && friend.Do(() => friend.Sees(client)!.Node.Find("stag-snow")) != null
        );
        client.Do(() => CsCommandEventManager.Instance.SendMountLevelUp(Ids.Mount.SnowStag));
        Until(() =>
            client.Do(() => Saddle(client).Name) == "stag-snow-swift"
            && friend.Do(() => friend.Sees(client)!.Node.Find("stag-snow-swift")) != null
        );

        Strike(client);
        Until(() => Form(client) == EnTransformationState.None && Seen(friend, client) == EnTransformationState.None);
        Assert.Equal((height, false), client.Do(() => (Me(client).Height, CsGameData.Instance.MyHeroInfo!.IsRiding)));

        // The server lets the hero mount in the middle of an attack.
        Until(() => Me(client).IsStateIdle);
        // Both calls share one Do, so the request to mount leaves while the attack is still
        // running.
        client.Do(() =>
        {
            CsGameEventToIngame.Instance.OnEventUseSkill(CsGameData.Instance.MyHeroInfo!.GetHeroSkill(1)!);
            CsCommandEventManager.Instance.SendMountGetOn();
        });
        Until(() => Form(client) == EnTransformationState.Mount);
        // Five steps after mounting, the hero must already be idle, so the attack has to be broken
        // off and not played to its end in the saddle. The 70 steps after that give anything left
        // over from it time to cause an error that Well would report.
        Steps(5);
        Assert.True(Me(client).IsStateIdle);
        Steps(70);
        Well(client, friend);
    }

    [Theory, InlineData(EnBattleMode.None), InlineData(EnBattleMode.Auto)]
    public void A_hero_who_begins_to_fight_before_the_server_lets_him_mount_stays_on_foot(EnBattleMode mode)
    {
        const string toggle = "PanelConsumItemMenu/ToggleRide";
        var (client, friend) = (Play("Ayla", equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag)), Play("Brom"));
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Shown(toggle) && friend.Sees(client) != null);
        // The fight begins five steps after the tap, and a lag of 15 keeps the server's answer on
        // its way until after that. The client then has to deal with a permission that comes too
        // late.
        Lag = 15;
        client.Tap(toggle);
        Steps(5);
        if (mode == EnBattleMode.None)
            Strike(client);
        else
            client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(mode));
        Until(() => Me(client).IsStateIdle);
        // The hero is on foot from the start, so waiting for None would pass at once. Time has to
        // pass first, in which a late answer could still put him on the mount.
        Settle();
        Assert.Equal((EnTransformationState.None, EnTransformationState.None), (Form(client), Seen(friend, client)));
        // The tap has switched the toggle on, so it must go back by itself when the ride doesn't
        // come about.
        Assert.False(client.Do(() => Scenes.GetNode(toggle).Get<Toggle>().On));
        // In the Auto case, giving up the ride must not end the automatic battle as well.
        Assert.Equal(mode, client.Do(() => CsIngameData.Instance.AutoBattleMode));
        Well(client, friend);
    }

    /// <summary>
    /// The numbers are the steps between the dash and the request to mount. With 0, the request
    /// follows before a single step of the dash has run; 1 and 6 break it off further on.
    /// </summary>
    [Theory, InlineData(0), InlineData(1), InlineData(6)]
    public void A_hero_who_mounts_during_a_dash_is_seen_where_it_broke_off(int frames)
    {
        const int dash = 4;
        var (client, friend) = (Play("Ayla", equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag)), Play("Brom"));
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Hero.EquippedMountId == Ids.Mount.Stag && friend.Sees(client) != null);
        client.Do(() => CsGameEventToIngame.Instance.OnEventUseSkill(CsGameData.Instance.MyHeroInfo!.GetHeroSkill(dash)!));
        Steps(frames);
        client.Do(() => CsCommandEventManager.Instance.SendMountGetOn());
        Until(() => Form(client) == EnTransformationState.Mount && Seen(friend, client) == EnTransformationState.Mount);
        // The forms are compared again after a pause, because the wait above also passes if one
        // client shows the mount for just a moment. The pause also lets the friend's picture of
        // the hero come to rest before the distance is measured.
        Settle(60);
        Assert.Equal((EnTransformationState.Mount, EnTransformationState.Mount), (Form(client), Seen(friend, client)));
        Assert.InRange(Vector3.Distance(client.Position, friend.Do(() => friend.Sees(client)!.Node.Position)), 0, .5f);
        Well(client, friend);
    }

    [Fact]
    public void A_mount_called_while_the_hero_drinks_a_potion_can_be_called_again()
    {
        const string toggle = "PanelConsumItemMenu/ToggleRide";
        var client = Play("Ayla", equip: hero =>
        {
            Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
            Game.The<Inventory>().Give(hero, Ids.Item.SmallPotion, 1, owned: true, 0);
            // Leaves him about seven tenths of his health, so that the potion has something to
            // heal.
            hero.Sheet.Hp = hero.Sheet.Hp / 10 * 7;
        });
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Shown(toggle));
        // The lag holds back the answer to the potion, so the tap on the toggle falls into the
        // time in which he is still drinking.
        Lag = 15;
        // The request names a slot and not an item, so the slot is looked up by the item's id.
        client.Do(() =>
            CsCommandEventManager.Instance.SendHpPotionUse(client.Hero.GetInventorySlotByItemId(Ids.Item.SmallPotion)!.Index)
        );
        client.Tap(toggle);
        // The count drops to zero once the potion is used up. The first call must have come to
        // nothing by then, and it must not leave the toggle or a pending request in a state that
        // blocks the second tap.
        Until(() => client.Hero.GetItemCount(Ids.Item.SmallPotion) == 0);
        Assert.Equal(EnTransformationState.None, Form(client));
        client.Tap(toggle);
        Until(() => Form(client) == EnTransformationState.Mount);
    }

    [Fact]
    public void A_hero_who_mounts_on_the_way_to_somebody_leaves_room_for_the_mount()
    {
        const float range = 3;
        var client = Play("Ayla", equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Hero.EquippedMountId == Ids.Mount.Stag);
        var ysolde = client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Ysolde)!.Position);
        // He sets off on foot and changes his form on the way, so the distance at which he stops
        // has to be right for the mount and not just for the hero who was sent.
        client.Do(() => Me(client).MoveToPos(ysolde, range, true));
        Until(() => Form(client) == EnTransformationState.Mount);
        Until(() => Me(client).IsStateIdle, 60);
        // Accepts 2.3 to 3.1. The lower limit catches a mount that runs too close to her, the
        // upper one a hero who stops out of reach.
        Assert.InRange(client.Do(() => Vector3.Distance(Me(client).Node.Position, ysolde)), range - .7f, range + .1f);
    }

    [Fact]
    public void A_hero_rides_back_to_somebody_he_has_ridden_to_before()
    {
        var client = Play("Ayla", equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Hero.EquippedMountId == Ids.Mount.Stag);
        // The starting point is kept because the second ride leads back there. The third then has
        // the same goal as the first, which is the case under test.
        var (start, ysolde) = (client.Position, client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Ysolde)!.Position));
        RideTo(ysolde);
        RideTo(start);
        client.Do(() => Me(client).ChangeTransformationState(EnTransformationState.None, true, null)); // to gather something
        Until(() => Form(client) == EnTransformationState.None && Me(client).IsStateIdle);
        RideTo(ysolde);

        // If he is still in the saddle from the ride before, the first wait is over at once. After
        // the forced dismount it proves that he mounts again, since a hero who went the whole way
        // on foot would never meet it.
        void RideTo(Vector3 to)
        {
            client.Do(() => Me(client).MoveToPos(to, 3, true));
            Until(() => Form(client) == EnTransformationState.Mount);
            Until(() => Me(client).IsStateIdle, 60);
        }
    }

    [Fact]
    public void A_player_who_wants_to_ride_away_from_an_enemy_is_told_that_he_cannot()
    {
        var client = Play("Ayla", equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Shown("PanelConsumItemMenu/ToggleRide"));
        // Runs on the server, with an attacker standing where the hero stands. Single works
        // because one player is in the game.
        Game.Run(() =>
        {
            var hero = Game.Heroes.Single();
            Game.The<Battle>().Attack(new(500, Game.Data.Rows.monsters[0], hero.Place!, hero.Position, strength: 1), hero);
        });
        // The server knows of the fight before the client does. A tap before the client is in
        // battle mode would test an ordinary mounting.
        Until(() => client.Do(() => Me(client).BattleMode));
        client.Tap("PanelConsumItemMenu/ToggleRide");
        // IsAsking comes first, so the label isn't looked up before there is a question on the
        // screen. The beginning of the text is enough to tell this message from others.
        Until(() => client.Do(() =>
            CsPanelModal.IsAsking && Scenes.GetNode("PanelModal/CommonModal/TextMessage").Get<Label>().Text.StartsWith("Not in the")
        ));
        Well(client);
    }

    [Fact]
    public void A_rider_dismounts_at_the_water()
    {
        var client = Play("Ayla", equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Hero.EquippedMountId == Ids.Mount.Stag);
        client.Do(() => CsCommandEventManager.Instance.SendMountGetOn());
        Until(() => Form(client) == EnTransformationState.Mount);
        // Reports the zone to the quest manager directly, so the hero doesn't have to ride to the
        // water.
        client.Do(() => CsFishingQuestManager.Instance.FishingZone(true, 1, 1));
        Until(() => Form(client) == EnTransformationState.None);
        Well(client);
    }

    [Fact]
    public void A_ride_that_began_during_a_cutscene_is_reported_to_its_end()
    {
        var client = Play("Ayla", equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Hero.EquippedMountId == Ids.Mount.Stag);
        // The walk is ordered while the flag for a cutscene is set, and the flag is cleared ten
        // steps later. Whatever is held back in between has to be made up for, or the server would
        // lose track of the ride.
        client.Do(() => CsIngameData.Instance.Directing = true);
        client.Walk(client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Pim)!.Position));
        Steps(10);
        client.Do(() => CsIngameData.Instance.Directing = false);
        Until(() => Form(client) == EnTransformationState.Mount);
        Until(() => client.Do(() => Me(client).IsStateIdle), 60);
        Settle(10);
        // The server has its own type of vector, so the position is copied by component before it
        // is compared. The pause before it gives the last report of his movement time to arrive.
        var believed = Game.Run(() => Game.People.Hero(client.HeroId)!.Position);
        Assert.InRange(Vector3.Distance(client.Position, new(believed.x, believed.y, believed.z)), 0, .5f);
        Well(client);
    }

    /// <summary>
    /// The node that carries the seat is the mount's model, and its name tells which one is loaded.
    /// This throws while there is no seat, so call it when the mount is already standing.
    /// </summary>
    static Node Saddle(SceneClient client) => Me(client).Node.Get<Figure>().Seat!.Parent!;

    [Fact]
    public void The_eagle_rises_on_a_long_flight_and_sets_the_hero_down()
    {
        var client = Play("Ayla", equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        var height = client.Do(() => Me(client).Height);
        // The offset of the agent from the navigation ground, which is how the flight raises the
        // hero. The value before take-off is kept because landing must restore it exactly.
        float Lift() => client.Do(() => Me(client).Node.Get<Agent>().BaseOffset);
        var ground = Lift();
        client.Do(() =>
        {
            Me(client).ChangeTransformationState(EnTransformationState.Flight, false, null);
            Me(client).ChangeTransformationState(EnTransformationState.Mount, false, null); // follows after the flight
        });
        // The form changes before the eagle's model is there; the seat shows that it has been
        // built.
        Until(() => Form(client) == EnTransformationState.Flight && client.Do(() => Me(client).Node.Get<Figure>().Seat != null));

        var (goal, highest) = (Portal(client), 0f);
        // A condition of the test and not its result: on a shorter way the eagle might not rise,
        // and the failure would then be hard to understand.
        Assert.True(Vector3.Distance(goal, client.Position) > 60);
        client.Do(() => Me(client).MoveToPosNear(goal + new Vector3(0, 0, -8), 1));
        // Keeps the greatest height so far and passes once the eagle has come down more than 5
        // from it. With heights of 10, 18, 14 and 12, it still waits at 14, since 18 - 5 = 13, and
        // passes at 12.
        Until(() => (highest = Math.Max(highest, Lift())) > 0 && Lift() < highest - 5, 40);
        Until(() => client.Do(() => CsIngameData.Instance.Directing), 40);
        // While the landing is directed, the hero must already stand idle and not go on with the
        // animation of the flight.
        Steps(5);
        Assert.Equal(EnAnimStatus.Idle, client.Do(() => Me(client).GetAnimStatus()));
        Until(() => Form(client) == EnTransformationState.Mount);
        // The hero is one unit higher than on foot because the stag has followed the eagle. The
        // offset must be that of the ground again, or the mount would float.
        Assert.Equal((true, ground, height + 1), (highest > 15, Lift(), client.Do(() => Me(client).Height)));
        Well(client);
    }

    [Fact]
    public void A_cart_passes_through_a_portal_and_waits_where_it_is_left()
    {
        var (client, friend) = (Play("Ayla"), Play("Brom"));
        Game.Run(() => { foreach (var one in Game.Heroes) one.Sheet.Level = 20; });
        // Autoplay takes on quest 1 and gets the hero on the cart, so no request to get on is
        // needed.
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart && Seen(friend, client) == EnTransformationState.Cart);

        // After getting off, the hero stays off, and the cart remains for both players.
        Hit(client, Key.R);
        Until(() => Form(client) == EnTransformationState.None);
        Settle(60);
        Assert.Equal((EnTransformationState.None, true), (Form(client), client.Do(() => Cart.Node.ActiveInTree)));

        // A friend doesn't see the hero on the cart either if the ride was over before it was shown.
        Hit(client, Key.C);
        Until(() => Form(client) == EnTransformationState.Cart);
        // Sent as soon as his own client shows him on the cart, without waiting for the friend's.
        // News of getting on and off can then reach the friend close together.
        client.Do(() => CsCartManager.Instance.SendCartGetOff());
        Settle(60);
        Assert.Equal((EnTransformationState.None, EnTransformationState.None), (Form(client), Seen(friend, client)));
        client.Do(() => CsCartManager.Instance.SendCartGetOn(Cart.InstanceId));
        Until(() => Form(client) == EnTransformationState.Cart && Seen(friend, client) == EnTransformationState.Cart);
        // Gives a late effect of the earlier getting off time to hide the cart under the driver.
        Steps(60);
        Assert.True(client.Do(() => Cart.Node.ActiveInTree));

        client.Walk(Portal(client));
        Hit(client, Key.Space);
        // Waits for the acceleration first and then for the normal drive. Waiting for Move alone
        // would prove nothing, because a cart that never hurried is in that state too.
        Until(() => friend.Do(() => Cart.CartState) == EnCartState.Acceleration);
        Until(() => friend.Do(() => Cart.CartState) == EnCartState.Move);
        Until(
            () =>
                client.Do(() => CsIngameData.Instance.Scene?.Node.Name == "Area3_PalmirGorge")
                && client.Stands
                && Form(client) == EnTransformationState.Cart,
            90
        );
        // The cart has left for another area, so the friend's client must drop it from its list as
        // well.
        Until(() => friend.Do(() => CsGameData.Instance.ListCartObjectInfo.Count) == 0);
        Assert.Equal((true, false), (client.Shown("PanelSkill/ButtonCartGetOff"), client.Shown("PanelSkill/ButtonCommonSkill1"))); // no potions or skills while driving

        var left = client.Position;
        // On a cart, using a skill means getting off. The wait below also covers the manager's
        // outstanding answer, so that the walk doesn't begin in the middle of the exchange.
        Strike(client);
        Until(() => Form(client) == EnTransformationState.None && !client.Do(() => CsCartManager.Instance.WaitResponse));
        client.Walk(left + new Vector3(6, 0, 0));
        Until(() => Vector3.Distance(client.Position, left) > 4);
        // The hero is more than 4 away by now, so a cart that was still tied to him would be
        // clearly out of this range.
        Assert.InRange(Vector3.Distance(left, client.Do(() => Cart.Node.Position)), 0, 1);

        // When the cart comes back into view, it isn't the hero's ride yet. If requested from far away, the hero walks back to it first.
        client.Hear(
            new SEBCartInterestAreaEnterEventBody
            {
                cartInst = new PDMainQuestCartInstance
                {
                    instanceId = client.Do(() => Cart.InstanceId),
                    cartId = Ids.Cart.Supper,
                    ownerId = client.HeroId,
                },
            }
        );
        // The event names him as the owner, but owning a cart in view must not count as driving
        // it.
        Assert.Null(client.Hero.CartInstance);
        client.Do(() => CsCartManager.Instance.SendCartGetOn(Cart.InstanceId));
        Until(() => Form(client) == EnTransformationState.Cart);
        Well(client, friend);
    }

    [Fact]
    public void A_boosted_cart_is_also_fast_for_those_who_see_it_only_then()
    {
        // Set before the first player joins, and long enough for the boost to be still running
        // when Brom comes in. He then has to learn of it from what he is told on arrival and not
        // from the event that started it.
        Data.gameConfig.cartHighSpeedDuration = 60;
        var client = Play("Ayla");
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart);
        client.Do(() =>
        {
            // Without autoplay, the cart doesn't drive on to the quest's target before Brom has
            // arrived.
            Me(client).SetAutoPlay(null);
            CsCartManager.Instance.SendCartAccelerate();
        });
        Until(() => client.Do(() => CsCartManager.Instance.MyHeroAccelerate));
        var friend = Play("Brom");
        Until(() => Seen(friend, client) == EnTransformationState.Cart);
        // The configured speed is a hundred times the one the client uses, hence the division.
        Assert.Equal(Data.gameConfig.cartHighSpeed / 100, friend.Do(() => friend.Sees(client)!.GetHeroMoveSpeed()));
        Well(client, friend);
    }

    [Fact]
    public void A_friend_sees_a_driver_where_he_is_from_the_first_metre()
    {
        Burst = 1; // on a bad line, the friend hears of him a second later
        var (client, friend) = (Play("Ayla"), Play("Brom"));
        Until(() => friend.Sees(client) != null);
        var hero = Game.People.Hero(client.HeroId)!;
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        var farthest = 0f;
        // Counts just the steps in which the friend sees him on the cart, but measures in the
        // others too. If he is seated after 40 steps, the loop runs about 100 times, so the moment
        // of getting on and the first metres are both included.
        for (var seated = 0; seated < 60; seated += Seen(friend, client) == EnTransformationState.Cart ? 1 : 0)
        {
            Steps(1);
            var seen = friend.Do(() => friend.Sees(client)!.Node.Position);
            // Translate turns the server's position into the client's vector. The friend is
            // compared with the server and not with the driver's own client.
            farthest = Math.Max(farthest, Vector3.Distance(seen, CsMrvnSession.Translate(hero.Position)));
        }
        // The lower limit shows that the friend really did lag behind at some point; if nothing
        // had moved, the upper one would be met without proving anything.
        Assert.InRange(farthest, .1f, 2.5f);
        Well(client, friend);
    }

    [Fact]
    public void A_driver_hears_when_his_cart_can_hurry_again()
    {
        (Data.gameConfig.cartHighSpeedDuration, Data.gameConfig.cartAccelCoolTime) = (1, 1);
        // Duration and cool time have both been set to 1, so the 90 steps below must cover the end
        // of the boost and the return of the button.
        var client = Play("Ayla");
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart);
        client.Do(() =>
        {
            Me(client).SetAutoPlay(null);
            CsCartManager.Instance.SendCartAccelerate();
        });
        Until(() => client.Do(() => CsCartManager.Instance.MyHeroAccelerate));
        // Collects the messages from here on, when the boost is already running, so that a hint
        // shown earlier can't satisfy the check.
        var told = new List<string>();
        client.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text));
        Steps(90);
        Assert.Contains("The cart can hurry whenever its button is bright.", told);
        Well(client);
    }

    /// <summary>The cart's model is still loading.</summary>
    [Theory, InlineData("gets off"), InlineData("speeds up"), InlineData("gets a better cart")]
    public void Whoever_arrives_just_then_also_sees_that_a_driver(string what)
    {
        // The boost must outlast the friend's loading, or the two speeds compared at the end would
        // be the normal ones.
        Data.gameConfig.cartHighSpeedDuration = 60;
        var client = Play("Ayla");
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart);
        client.Do(() => Me(client).SetAutoPlay(null));
        // Arrive returns before the friend stands in the scene. The next wait ends as soon as the
        // server has given him a place, so the change below reaches a client that is still
        // loading.
        var friend = Arrive("Brom");
        Until(() => Game.People.Hero(friend.HeroId)?.Place != null);
        // The server's own cart is kept, so that after the change its state can be compared with
        // what the friend shows.
        var cart = Game.Run(() => Game.The<Carts>().CartOf(Game.People.Hero(client.HeroId)!)!);
        if (what == "gets off") client.Do(() => Me(client).ChangeTransformationState(EnTransformationState.None, true, null));
        if (what == "speeds up") client.Do(() => CsCartManager.Instance.SendCartAccelerate());
        if (what == "gets a better cart") Game.Run(() => Game.The<Carts>().Change(cart, Ids.Cart.Post));
        Until(() => friend.Stands);
        Steps(60);
        // After "gets off", this expects no driver and the old cart; after "gets a better cart", a
        // driver and the post cart. The speeds compared below matter for "speeds up".
        Assert.Equal((cart.IsDriven, cart.CartId), friend.Do(() => (Cart.RidingCart, Cart.Cart!.CartId)));
        Assert.Equal(Form(client), Seen(friend, client));
        Assert.Equal(client.Do(() => Me(client).GetHeroMoveSpeed()), friend.Do(() => friend.Sees(client)!.GetHeroMoveSpeed()));
        Well(client, friend);
    }

    [Theory, InlineData(0), InlineData(200)]
    public void Mounts_and_carts_stand_on_the_ground_however_long_the_riders_legs_are(int legs)
    {
        var client = Play("Ayla", equip: hero =>
        {
            // Set on the sheet at login, so both clients build the body with these legs. The
            // length may move the rider, but not what he rides.
            hero.Sheet.Looks.customBodyLegsLength = legs;
            Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
        });
        var friend = Play("Brom");
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Hero.EquippedMountId == Ids.Mount.Stag);
        client.Walk(Portal(client));
        Until(() => Form(client) == EnTransformationState.Mount && Seen(friend, client) == EnTransformationState.Mount);
        Steps(30);
        Assert.InRange(client.Do(() => Gap(Me(client).Form!.Node)), 0, .05f);
        Assert.InRange(friend.Do(() => Gap(friend.Sees(client)!.Form!.Node)), 0, .05f);

        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart && Seen(friend, client) == EnTransformationState.Cart);
        Steps(60);
        Assert.All([client, friend], who => Assert.InRange(who.Do(() => Gap(Cart.Node)), 0, .05f));
        client.Do(() => CsCartManager.Instance.SendCartGetOff());
        // From here on the cart stands without a driver. Cora comes in after that, so her client
        // has never seen it driven and must place it from its resting state alone.
        Until(() => Seen(friend, client) == EnTransformationState.None);
        var late = Play("Cora");
        Until(() => late.Do(() => CsGameData.Instance.ListCartObjectInfo.Count) == 1);
        Steps(5);
        Assert.All([client, friend, late], who => Assert.InRange(who.Do(() => Gap(Cart.Node)), 0, .05f));
        Well(client, friend, late);

        // The distance in height between the ride and the nearest walkable point. A ride at 4.03
        // over ground at 4.00 gives .03 and passes. If there is no such point within reach, the
        // result is 1, which fails the check.
        static float Gap(Node ride) => Navigation.Nearest(ride.Position, 1, out var ground) ? MathF.Abs(ride.Position.Y - ground.Y) : 1;
    }

    [Fact]
    public void A_driver_who_gets_off_to_go_elsewhere_is_not_stopped_by_the_servers_answer()
    {
        var client = Play("Ayla");
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart);
        // The new walk is ordered in the same Do as the getting off, so it has begun before the
        // server can answer. The 30 steps after it let that answer arrive, and it must not end the
        // walk.
        client.Do(() =>
        {
            Me(client).ChangeTransformationState(EnTransformationState.None, true, null);
            CsGameEventToIngame.Instance.OnEventNpcAutoMove(client.Hero.Nation!.NationId, CsGameData.Instance.GetNpcInfo(Ids.Npc.Pim)!);
        });
        Steps(30);
        Assert.True(client.Do(() => Me(client) is { IsAutoPlaying: true, State: EnState.MoveToPos }));
        Well(client);
    }

    [Fact]
    public void A_driver_whose_cart_breaks_is_thrown_off_and_drives_on_after_the_fight()
    {
        var (client, robber) = (Play("Ayla"), Play("Brom"));
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart && Seen(robber, client) == EnTransformationState.Cart);
        Game.Run(() =>
        {
            var cart = Game.The<Carts>().CartOf(Game.People.Hero(client.HeroId)!)!;
            // The value is what the cart has left and not the damage, so 0 breaks it.
            Game.The<Carts>().Hurt(cart, new() { hp = 0 }, Game.People.Hero(robber.HeroId)!);
        });
        Until(() => Form(client) == EnTransformationState.None && Seen(robber, client) == EnTransformationState.None);
        client.Do(() => Me(client).SetAutoPlay(null)); // or he would get on by himself
        // The breaking is over when both clients show the cart with health and without a driver.
        // Getting on is tried after that, and after the end of battle mode.
        Until(() => IsWhole(client) && IsWhole(robber)); // it stands there again, for everybody
        Until(() => !client.Do(() => Me(client).BattleMode));
        Settle();
        client.Do(() => CsCartManager.Instance.SendCartGetOn(Cart.InstanceId));
        Until(() => Form(client) == EnTransformationState.Cart && Seen(robber, client) == EnTransformationState.Cart);
        Well(client, robber);

        // Searches the list with Any and doesn't use Cart, which would throw if the cart were gone
        // for a moment. The pattern is also false for an entry that has no object yet.
        static bool IsWhole(SceneClient client) =>
            client.Do(() => CsGameData.Instance.ListCartObjectInfo.Any(cart => cart.GetCartObject() is { Hp: > 0, RidingCart: false }));
    }

    [Theory, InlineData("attack"), InlineData("button")]
    public void A_driver_gets_off_beside_the_cart_and_a_tap_on_it_leads_back(string reason)
    {
        var (client, friend) = (Play("Ayla"), Play("Brom"));
        var hero = Game.People.Hero(client.HeroId)!;
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart && Seen(friend, client) == EnTransformationState.Cart);
        client.Do(() => Me(client).SetAutoPlay(null));
        // Lets the cart come to rest, so that the position kept below is the one where he gets
        // off.
        Steps(30);
        var left = client.Position;
        // The attack begins on the server and throws him off from there, while the button starts
        // from his own client. Both ways must end with the same positions.
        if (reason == "attack")
            Game.Run(() => Game.The<Battle>().StartFight(hero));
        else
            client.Do(() => CsCartManager.Instance.SendCartGetOff());
        Until(() => Form(client) == EnTransformationState.None);
        Settle(60);
        Assert.InRange(Vector3.Distance(left, client.Do(() => Cart.Node.Position)), 0, .3f);
        // He must stand next to the cart, neither inside it nor far away. The checks below ask the
        // same place of the server and of the friend, so nobody sees him still sitting there.
        Assert.InRange(Vector3.Distance(left, client.Position), 1, 2);
        Assert.InRange(Vector3.Distance(client.Position, new(hero.Position.x, hero.Position.y, hero.Position.z)), 0, .3f);
        Assert.InRange(Vector3.Distance(client.Position, friend.Do(() => friend.Sees(client)!.Node.Position)), 0, .5f);

        client.Walk(left + new Vector3(8, 0, 0));
        Until(() => Vector3.Distance(client.Position, left) > 6 && !client.Do(() => Me(client).BattleMode));
        // A tap on the cart from more than 6 away. No request to get on is sent by the test; the
        // tap has to bring him back and seat him.
        client.Do(() => CsTouchInfo.Instance.OnEventClickByTouch(default, Cart.Node, false));
        Until(() => Form(client) == EnTransformationState.Cart);
        Well(client, friend);
    }

    [Fact]
    public void A_driver_who_gets_off_on_a_bad_line_finds_his_cart_where_he_has_got_off()
    {
        var (client, friend) = (Play("Ayla"), Play("Brom"));
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart && Seen(friend, client) == EnTransformationState.Cart);
        Steps(30);
        // Changed when the drive is already under way, so that just the getting off and what
        // follows happen on the bad line. Autoplay is still on, so the cart is moving at that
        // moment.
        Burst = 60;
        client.Do(() => CsCartManager.Instance.SendCartGetOff());
        Until(() => Form(client) == EnTransformationState.None);
        Settle(30);
        Assert.InRange(Vector3.Distance(client.Position, client.Do(() => Cart.Node.Position)), 0, 3);
        Assert.InRange(Vector3.Distance(client.Position, friend.Do(() => Cart.Node.Position)), 0, 3);
        client.Do(() => CsCartManager.Instance.SendCartGetOn(Cart.InstanceId));
        Until(() => Form(client) == EnTransformationState.Cart && Seen(friend, client) == EnTransformationState.Cart);
        Well(client, friend);
    }

    /// <summary>His client drives on until it shows the fatal hit. In the second case, the line has also paused before.</summary>
    [Theory, InlineData(0), InlineData(5)]
    public void A_driver_who_dies_gets_on_his_cart_again_after_his_revival(int pause)
    {
        // A lag so long that nothing gets through before the old value is put back.
        const int never = 10_000;
        var (client, friend) = (Play("Ayla", equip: hero => hero.Sheet.Level = 20), Play("Brom"));
        var (hero, lag) = (Game.People.Hero(client.HeroId)!, Lag);
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart);
        Steps(120);
        Lag = never;
        // With 0, the line is restored at once; with 5, it stands still for 150 steps while the
        // client drives on and the server hears nothing of it.
        Steps(pause * 30);
        Lag = lag;
        // The death is set directly on the server, and TellFall announces it. The hero's own
        // client is given the hit separately below, since that is what makes him fall there.
        Game.Run(() =>
        {
            hero.Sheet.Hp = 0;
            Game.The<Battle>().TellFall(hero.Place!, hero.Id, new PDMonsterAttacker());
        });
        client.Hear(new SEBHeroHitEventBody { heroId = hero.Id, hitResult = new() { attacker = new PDMonsterAttacker() } });
        Until(() => Me(client).Dead);
        Settle();
        client.Do(() => CsCommandEventManager.Instance.SendImmediateRevive());
        Until(() => !Me(client).Dead);
        // The client had driven further than the server knew, so its cart must have been put back
        // to where the friend sees it.
        Assert.InRange(Vector3.Distance(client.Do(() => Cart.Node.Position), friend.Do(() => Cart.Node.Position)), 0, .1f);
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart);
        Well(client, friend);
    }

    [Fact]
    public void A_better_cart_has_its_own_name_plate()
    {
        var (client, friend) = (Play("Ayla"), Play("Brom"));
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart && Seen(friend, client) == EnTransformationState.Cart);
        Game.Run(() => Game.The<Carts>().Change(Game.The<Carts>().CartOf(Game.People.Hero(client.HeroId)!)!, Ids.Cart.Post));
        Until(() => friend.Do(() => Cart.Cart?.CartId) == Ids.Cart.Post);
        Steps(2);
        // The cart keeps its instance id when it is exchanged, so the plate is found under the
        // same path and must show the new name.
        Assert.Equal("Post cart", friend.Do(() => Scenes.FindFirst<CsPanelHUD>()!.Get<Label>($"Cart/{Cart.InstanceId}/TextCartName").Text));
        Assert.Equal(EnTransformationState.Cart, Seen(friend, client));

        // While he drives it, it is only in the way there.
        Node? tapped = null;
        client.Do(() => CsTouchInfo.Instance.EventClickByTouch += (_, go, _) => tapped = go);
        // The handler above keeps the node that was hit. Nothing hit at all is as good as another
        // node; what counts is that the plate doesn't pass the tap on to the cart.
        client.Tap($"PanelHUD/Cart/{client.Do(() => Cart.InstanceId)}/TextCartName");
        Steps(2);
        Assert.NotEqual(client.Do(() => Cart.Node), tapped);

        // News about the driver doesn't give it back its own plate.
        client.Do(() => Me(client).NetEventNationWarChangeState());
        // Raised on both clients directly, because this news refreshes the hero's display and
        // could bring back the plate that is hidden during the drive.
        friend.Do(() => friend.Sees(client)!.NetEventNationWarChangeState());
        Assert.Equal((false, false), (HasPlate(client), HasPlate(friend)));
        client.Do(() => CsCartManager.Instance.SendCartGetOff());
        Until(() => HasPlate(client) && HasPlate(friend));
        Well(client, friend);

        // A client keeps the plate of its own hero under another node than those of other heroes,
        // so the path depends on who is looking.
        bool HasPlate(SceneClient who) => who.Shown($"PanelHUD/{(who == client ? "MyHero" : "Hero")}/{client.HeroId}");
    }

    [Fact]
    public void A_better_cart_and_one_behind_a_gate_still_show_what_robbers_have_done()
    {
        var (client, robber) = (Play("Ayla"), Play("Brom"));
        Game.Run(() => { foreach (var one in Game.Heroes) one.Sheet.Level = 20; });
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart && Seen(robber, client) == EnTransformationState.Cart);
        // Damage, exchange and reading happen in one run on the server, so the value kept is the
        // health after the exchange, whatever the better cart makes of it.
        var left = Game.Run(() =>
        {
            var cart = Game.The<Carts>().CartOf(Game.People.Hero(client.HeroId)!)!;
            Game.The<Carts>().Hurt(cart, new() { hp = cart.MaxHp / 2 }, Game.People.Hero(robber.HeroId)!);
            Game.The<Carts>().Change(cart, Ids.Cart.Post);
            return cart.Hp;
        });
        Until(() => robber.Do(() => Cart.Cart?.CartId) == Ids.Cart.Post);
        Assert.Equal(left, robber.Do(() => Cart.Hp));
        // Autoplay was never stopped and drives the cart through the gate. The client then builds
        // it anew and must take its health from the server instead of showing it whole.
        Until(() => client.Do(() => CsIngameData.Instance.Scene?.Node.Name == "Area3_PalmirGorge"), 90);
        Until(() => client.Stands && Form(client) == EnTransformationState.Cart);
        Assert.Equal(left, client.Do(() => Cart.Hp));
        Well(client, robber);
    }

    [Fact]
    public void A_cart_leans_with_the_slope()
    {
        var client = Play("Ayla");
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart);
        client.Do(() =>
        {
            Me(client).SetAutoPlay(null);
            // Puts the cart on the slope. The assertion stops the test if the spot can't be
            // reached, for on level ground the checks below would pass without any leaning.
            Assert.True(Me(client).Node.Get<Agent>().Warp(new(58, 4, 67)));
        });
        // Turns to 0, 90, 180 and 270 degrees, so that the cart stands uphill, downhill and across
        // the slope.
        for (var turn = 0; turn < 4; turn++)
        {
            client.Do(() => Me(client).ChangeEulerAngles(90 * turn));
            Steps(40);
            var (horse, ground) = client.Do(() =>
            {
                var cart = Cart.RidindCart!;
                // A point 2.5 ahead of the cart's middle, about where the horse is. Forward tilts
                // with the cart: if its Y is .2, the point lies .5 higher than the middle. On
                // ground that rises as much, a cart that stayed level would miss the limit of .3.
                var at = cart.Position + cart.Forward * 2.5f;
                Assert.True(Navigation.Nearest(at, 2, out var below));
                return (at.Y, below.Y);
            });
            Assert.InRange(horse - ground, -.3f, .3f);
        }
    }

    [Fact]
    public void An_alliance_protects_a_cart_that_is_already_in_sight()
    {
        var client = Play("Ayla");
        // Picks another nation than the player's own: 1 gives 2, 2 gives 3 and 3 gives 1.
        var ally = client.Hero.Nation!.NationId % 3 + 1;
        var alliance = new PDNationAlliance { id = Guid.NewGuid(), nationIds = [client.Hero.Nation.NationId, ally] };
        client.Hear(new SEBCartEnterEventBody
        {
            cartInst = new PDSupplySupportQuestCartInstance { instanceId = 1, cartId = Ids.Cart.Post, hp = 1, ownerNationId = ally },
        });
        // The count is checked first because Tag reads Cart, which throws while the list is empty.
        Until(() => client.Do(() => CsGameData.Instance.ListCartObjectInfo.Count) == 1 && Tag() == "EnemyCart");
        // Hear has its effect before it returns, so the tag is checked without a wait. The cart
        // was there before the alliance, so its tag must be changed afterwards and not just chosen
        // when it appears.
        client.Hear(new SEBNationAllianceConcludedEventBody { nationAlliance = alliance });
        Assert.Equal("Cart", Tag());
        // This event carries the id alone, so the client must still know which nations belonged to
        // the alliance.
        client.Hear(new SEBNationAllianceBrokenEventBody { nationAllianceId = alliance.id });
        Assert.Equal("EnemyCart", Tag());
        Well(client);

        string? Tag() => client.Do(() => Cart.Node.Tag);
    }

    /// <summary>
    /// The one cart the current client knows. Single throws if there is none or more than one, so
    /// use it inside Do and while exactly one cart is in view.
    /// </summary>
    static CsCartObject Cart => CsGameData.Instance.ListCartObjectInfo.Single().GetCartObject();

    [Fact]
    public void A_hero_turned_into_a_monster_can_attack_and_turns_back()
    {
        var (client, friend) = (
            Play("Ayla", equip: hero => (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (1, true)),
            Play("Brom")
        );
        var own = client.Hero.MaxHp;
        client.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        Until(() => Form(client) == EnTransformationState.Monster);
        // The form changes before the monster's body is ready. The check after the next wait asks
        // that he is still moving, so the finished body must not stop a walk begun before it.
        client.Walk(client.Position + new Vector3(3, 0, 0)); // the monster is still being built
        Until(() => client.Do(() => Body(Me(client))) != null && friend.Do(() => friend.Sees(client) is { } ayla && Body(ayla) != null));
        Assert.True(Me(client).IsStateKindOfMove());
        Assert.NotEqual(own, client.Hero.MaxHp);

        // The monster has its own skills, used through another event than the hero's. The friend
        // has no IsAttack to go by here, so the tag of the animation shows that he sees the blow.
        client.Do(() => CsGameEventToIngame.Instance.OnEventUseTransformationMonsterSkillCast(Body(Me(client))!.DefaultMonsterSkill!));
        Until(() => client.Do(() => Body(Me(client))!.IsAttack));
        Until(() => friend.Do(() => Body(friend.Sees(client)!)!.Node.Get<Animator>().State?.Tag == "skill"));
        Until(() => !client.Do(() => Body(Me(client))!.IsAttack) && Me(client).IsStateIdle);
        client.App.Input.KeyDown(Key.Space);
        // Space stays down for both rounds, so one press must lead to repeated blows. Waiting for
        // the start and then the end of each keeps one long blow from being counted twice.
        for (var blows = 0; blows < 2; blows++)
        {
            Until(() => client.Do(() => Body(Me(client))!.IsAttack));
            Until(() => !client.Do(() => Body(Me(client))!.IsAttack));
        }
        client.App.Input.KeyUp(Key.Space);

        // Nothing asks for the change back: the shape has to end by itself when its time is up.
        Until(() => Form(client) == EnTransformationState.None && Seen(friend, client) == EnTransformationState.None, Lifetime + 5);
        Assert.Equal(own, client.Hero.MaxHp);
        Assert.True(client.Do(() => Me(client).Node.Get<Figure>().HasBody));
        Assert.Single(Me(client).Node.Children, child => child.Name == "1(Clone)"); // the petals in the air of Brookhollow
        Well(client, friend);
    }

    [Fact]
    public void The_key_for_riding_leaves_a_rider_in_the_shape_of_a_monster()
    {
        var client = Play("Ayla", equip: hero =>
        {
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (1, true);
            Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
        });
        client.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => client.Hero.EquippedMountId == Ids.Mount.Stag);
        client.Do(() => CsCommandEventManager.Instance.SendMountGetOn());
        Until(() => Form(client) == EnTransformationState.Mount);
        client.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        Until(() => Form(client) == EnTransformationState.Monster && client.Do(() => Body(Me(client))) != null);
        Hit(client, Key.R);
        // He already has the monster's form, so a wait for it would pass at once. The steps give
        // the key time to do harm, such as taking the shape away or putting him on the stag.
        Steps(30);
        Assert.Equal(EnTransformationState.Monster, Form(client));
        Well(client);
    }

    [Fact]
    public void A_hero_who_falls_in_the_shape_of_a_monster_lies_there_as_himself()
    {
        var (client, friend) = (
            Play("Ayla", equip: hero => (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (1, true)),
            Play("Brom")
        );
        var own = client.Hero.MaxHp;
        client.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        Until(() => Seen(friend, client) == EnTransformationState.Monster);
        Game.Run(() =>
        {
            var hero = Game.People.Hero(client.HeroId)!;
            // With one point left, the weak attack below kills him, and the death takes the normal
            // way through the server.
            hero.Sheet.Hp = 1;
            Game.The<Battle>().Attack(new(500, Game.Data.Rows.monsters[0], hero.Place!, hero.Position, strength: 1), hero);
        });
        Until(() => Seen(friend, client) == EnTransformationState.None && friend.Sees(client)!.Dead);
        // His own maximum must be back as well, or he would be revived with the monster's health.
        Until(() => client.Do(() => Me(client).Dead) && client.Hero.MaxHp == own);
        Until(() => client.Shown("PopupRevive"));
        client.Tap("PopupRevive/ImageBackGround/ReviveList/ButtonImmediateRevive");
        Until(() => client.Do(() => Me(client).IsStateIdle) && friend.Sees(client) is { Dead: false });
        Assert.Equal(EnTransformationState.None, Form(client));
        Well(client, friend);
    }

    /// <summary>For the server, the shape lasts as long as the quest.</summary>
    [Fact]
    public void A_hero_who_leaves_the_shape_of_a_monster_early_is_neither_held_back_nor_without_skills()
    {
        // Long enough that the shape can't run out during the test. The server then still takes
        // him for a monster while his client already shows him on foot.
        Data.mainQuests.Single(quest => quest.mainQuestNo == 2).transformationLifetime = 600;
        var client = Play("Ayla", equip: hero =>
        {
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (1, true);
            Game.The<Inventory>().Give(hero, Ids.Item.ReturnScroll, 1, owned: true, 0);
        });
        var (own, hero) = (client.Hero.MaxHp, Game.People.Hero(client.HeroId)!);
        client.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        Until(() => client.Do(() => Body(Me(client))) != null);
        Steps(60);
        client.Do(() => Me(client).ChangeTransformationState(EnTransformationState.None, true, null)); // to get on a cart
        Until(() => Form(client) == EnTransformationState.None);
        client.Walk(Portal(client));
        Steps(300);
        client.Do(() => Me(client).ChangeState(EnState.Idle));
        Settle(10);
        // The server must have followed the walk, although by its own account he still has the
        // other shape. If it had refused the steps, he would be left behind near the start.
        Assert.InRange(Vector3.Distance(CsMrvnSession.Translate(hero.Position), client.Position), 0, 3);

        client.Do(() =>
            CsCommandEventManager.Instance.SendItemUse(client.Hero.GetInventorySlotByItemId(Ids.Item.ReturnScroll)!.Index, 1)
        );
        // Using the item must end the shape on the server too, which gives back his health and his
        // skills. The state checked below shows that this doesn't break off the use of the scroll.
        Until(() => client.Hero.MaxHp == own && client.Shown("PanelSkill/ButtonCommonSkill1"));
        Assert.Equal(EnState.ReturnScroll, Me(client).State);
        Well(client);
    }

    [Fact]
    public void A_hero_who_gets_on_his_cart_in_the_shape_of_a_monster_stays_on_it()
    {
        var (client, friend) = (Play("Ayla"), Play("Brom"));
        var (own, hero) = (client.Hero.MaxHp, Game.People.Hero(client.HeroId)!);
        client.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Form(client) == EnTransformationState.Cart);
        client.Do(() => CsCartManager.Instance.SendCartGetOff());
        Until(() => Form(client) == EnTransformationState.None);
        // The server turns him and the friend hears of it from there. His own client is told by
        // the direct call below, with an empty list as its last argument.
        Game.Run(() => Game.The<Transformations>().Turn(hero, Ids.Monster.MossHulk, 600));
        client.Do(() => Me(client).NetEventTransformationMonster(Ids.Monster.MossHulk, hero.Sheet.Hp, hero.Sheet.Hp, []));
        Until(() => client.Do(() => Body(Me(client))) != null && Seen(friend, client) == EnTransformationState.Monster);
        client.Do(() => CsCartManager.Instance.SendCartGetOn(Cart.InstanceId));
        Until(() => Form(client) == EnTransformationState.Cart && Seen(friend, client) == EnTransformationState.Cart);
        // His own maximum health shows that getting on has ended the shape and not merely covered
        // it with the cart.
        Assert.Equal((EnTransformationState.Cart, own), (Form(client), client.Hero.MaxHp));
        Well(client, friend);
    }

    /// <summary>
    /// Searches below each of the hero's children for the monster's component. The result is null
    /// while the model is still being built and when he has no such shape, so tests wait for it
    /// before they use a skill.
    /// </summary>
    static CsTransformationMonster? Body(CsHero hero) =>
        hero.Node.Children.Select(node => node.Find<CsTransformationMonster>()).FirstOrDefault(body => body != null);

    [Fact]
    public void Arrows_show_the_way_when_the_player_steers()
    {
        var client = Play("Ayla");
        client.Do(() => CsIngameData.Instance.PlayerAutoMode = EnPlayerAutoMode.Manual);
        client.Do(() => Me(client).DisplayPath!.SetPath(Portal(client)));
        // The path is set without a walk, so the full row of 15 arrows can be seen before any of
        // them is passed.
        Until(() => Arrows(client).Length == 15);
        var (first, start) = (Arrows(client)[0], client.Position);
        client.Walk(Portal(client));
        Until(() => Vector3.Distance(client.Position, start) > 12);
        Steps(5);
        // After more than 12 units, the first arrow must again be close to him, so those he has
        // passed are taken away and the row moves on with him.
        Assert.InRange(Vector3.Distance(Arrows(client)[0], client.Position), 0, 4.5f);
        Assert.NotEqual(first, Arrows(client)[0]);
        client.Do(() => Me(client).SetAutoPlay(null));
        Assert.Empty(Arrows(client));
        Well(client);
    }

    /// <summary>
    /// Leaves out arrows that exist but are hidden, so the length is what the player sees. The
    /// order is that in which the scene finds them, and the test takes the first to be the nearest.
    /// </summary>
    static Vector3[] Arrows(SceneClient client) =>
        client.Do(() =>
            Scenes
                .FindAll<Figure>()
                .Where(figure => figure.Node.Name.StartsWith("PathIcon", StringComparison.Ordinal) && figure.Node.ActiveInTree)
                .Select(figure => figure.Node.Position)
                .ToArray()
        );
}
