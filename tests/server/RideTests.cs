/*
 * Plays the story quests of a world whose quest table is replaced by WithRides: quest 1 lends a
 * cart to take to Camp, quest 2 turns the hero into a monster for a hunt. The tests accept a
 * quest, act through client commands or directly on the game's state through Change, and then
 * check the server's side and what players have heard. Heard forgets what it returns, so a check
 * sees only news since the one before. PlaceId has to follow a change of place before the player
 * reports anything from there.
 */
using ClientCommon;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Server;

/// <summary>What the story lends to heroes: a cart to drive through the gate, and the body of a monster.</summary>
public sealed class RideTests : BraveWorld
{
    /// <summary>
    /// Hunt and Drive are values for a quest's type. Lifetime is in seconds: it goes into quest 2,
    /// and the test of the transformation waits one second longer.
    /// </summary>
    const int Hunt = 2, Drive = 6, Lifetime = 60;
    static readonly PDVector3 Camp = new(20, 0, 20);

    /// <summary>
    /// An initialiser of a derived class runs before the base constructor, so the replaced quests
    /// are in place even for code that runs there. xUnit creates the class anew for each test case,
    /// so each one calls World.Build for itself.
    /// </summary>
    protected override WPDGameDatas Data { get; } = WithRides(World.Build());
    protected override Game Open() => new(Setup with { Wild = new() });

    static WPDGameDatas WithRides(WPDGameDatas data)
    {
        // The whole table is replaced, which makes these the only main quests. Quest 1 is
        // fulfilled within 4 units of Camp. Quest 2 pays the largest experience reward in the
        // data, and the test about the new level relies on that to lift a hero above level 11.
        data.mainQuests =
        [
            new()
            {
                mainQuestNo = 1,
                type = Drive,
                cartId = Ids.Cart.Supper,
                targetContinentId = Ids.Continent.Cinder,
                targetXPosition = Camp.x,
                targetZPosition = Camp.z,
                targetRadius = 4,
                targetCount = 1,
            },
            new()
            {
                mainQuestNo = 2,
                type = Hunt,
                targetMonsterId = Ids.Monster.DewSlime,
                targetCount = 3,
                transformationMonsterId = Ids.Monster.MossHulk,
                transformationLifetime = Lifetime,
                transformationRestored = true,
                expRewardId = data.expRewards.MaxBy(reward => reward.value)!.expRewardId,
            },
        ];
        return data;
    }

    static PDVector3 At(WPDPortal portal) => new(portal.xPosition, portal.yPosition, portal.zPosition);

    MainQuestAcceptResponseBody Accept(Player player, int no) =>
        player.Ask<MainQuestAcceptResponseBody>(new MainQuestAcceptCommandBody { mainQuestNo = no });
    int Progress(Player player) => HeroOf(player).Peek<MainQuests.Story>().Progress;

    [Fact]
    public void A_cart_can_be_driven_through_the_gate_left_and_found_again()
    {
        var (player, friend) = (Veteran("Ayla"), Veteran("Brom"));
        var cart = Accept(player, 1).cartInst;
        Assert.Equal((player.HeroId, player.HeroId, Ids.Cart.Supper), (cart.ownerId, cart.rider.id, cart.cartId));
        Pass(1);
        Assert.Equal(
            cart.instanceId,
            Assert.Single(friend.Heard<SEBInterestTargetChangeEventBody>().SelectMany(news => news.addedCartInsts)).instanceId
        );
        // Not his cart.
        Assert.Equal(101, friend.CodeOf<CartGetOnResponseBody>(new CartGetOnCommandBody { instanceId = cart.instanceId }));

        var gate = Data.portals.First(portal => portal.portalId == Ids.Portal.BeaconHill);
        Assert.Equal(101, player.CodeOf<CartPortalEnterResponseBody>(new CartPortalEnterCommandBody { portalId = gate.portalId })); // too far away
        player.Walk(At(gate));
        player.Ask<CartPortalEnterResponseBody>(new CartPortalEnterCommandBody { portalId = gate.portalId });
        // Passing a gate takes two commands: the first leaves the old place, the second enters the
        // new one and tells its id. Without the new PlaceId, later reports would still name the
        // place left behind.
        player.PlaceId = player.Ask<CartPortalExitResponseBody>(new CartPortalExitCommandBody()).entranceInfo.placeInstanceId;

        // A fight on the way: the cart waits, even across a restart, and arriving without it doesn't count.
        var left = HeroOf(player).Position;
        player.Ask<CartGetOffResponseBody>(new CartGetOffCommandBody());
        player.Walk(Camp);
        // Camp is the goal, but the hero came on foot. The same walk at the end of the test
        // counts, because then he has the cart with him.
        Assert.Equal(0, Progress(player));
        player = AfterRestart(player);
        // After the restart the cart is found through the login answer. Its instance id is taken
        // from there too, and not from the cart met before the restart.
        var quest = player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }).currentMainQuest;
        Assert.Equal((Ids.Continent.Cinder, left.x, left.z), (quest.cartContinentId, quest.cartPosition.x, quest.cartPosition.z));
        var entered = player.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        player.PlaceId = entered.placeInstanceId;
        // The answer is 103 while the hero is not yet beside the cart; the same command works once
        // he has walked back to where he left it.
        Assert.Equal(103, player.CodeOf<CartGetOnResponseBody>(new CartGetOnCommandBody { instanceId = quest.cartInstanceId }));
        player.Walk(left);
        Change(player, hero => Game.The<Transformations>().Turn(hero, Ids.Monster.DewSlime, 600));
        player.Ask<CartGetOnResponseBody>(new CartGetOnCommandBody { instanceId = quest.cartInstanceId });
        Assert.False(Game.The<Transformations>().HasOne(HeroOf(player))); // he drives as himself

        Assert.True(player.Ask<CartAccelerateResponseBody>(new CartAccelerateCommandBody()).isSuccess);
        // Accelerating again while the first burst lasts is no refusal: the command is answered
        // normally, with isSuccess false.
        Assert.False(player.Ask<CartAccelerateResponseBody>(new CartAccelerateCommandBody()).isSuccess);
        Pass(Data.gameConfig.cartHighSpeedDuration + 1);
        Assert.Single(player.Heard<SEBMyCartHighSpeedEndEventBody>());
        player.Walk(Camp);
        Assert.Equal(1, Progress(player));
        player.Ask<MainQuestCompleteResponseBody>(new MainQuestCompleteCommandBody { mainQuestNo = 1 });
        Assert.Empty(HeroOf(player).Place!.Carts);
    }

    [Fact]
    public void A_driver_thrown_off_can_get_on_again_as_soon_as_nobody_attacks_any_more()
    {
        var player = Veteran("Ayla", 30);
        var slime = HeroOf(player).Place!.Monsters.Values.First(monster => monster.Row.monsterId == Ids.Monster.DewSlime);
        player.Walk(slime.Position);
        var getOn = new CartGetOnCommandBody { instanceId = Accept(player, 1).cartInst.instanceId };
        Hurt(1);
        player.Ask<CartGetOffResponseBody>(new CartGetOffCommandBody());
        Pass(4);
        // Getting off was allowed in the fight, getting on is not: 4 seconds later the slime is
        // still alive and the answer is 105. Its death does not lift this at once, but after 3
        // more seconds the answer is 0.
        Assert.Equal(105, player.CodeOf<CartGetOnResponseBody>(getOn));
        Hurt(slime.Hp);
        Assert.Equal(105, player.CodeOf<CartGetOnResponseBody>(getOn)); // there may be another one
        Pass(3);
        Assert.Equal(0, player.CodeOf<CartGetOnResponseBody>(getOn));

        // Deals the damage directly instead of through a hit command, so StartFight is called here
        // as well. Hurt(slime.Hp) takes exactly what is left and kills the slime.
        void Hurt(int damage) => Change(player, hero =>
        {
            Game.The<Battle>().StartFight(hero);
            Game.The<Monsters>().Hurt(slime, hero, damage);
        });
    }

    /// <summary>His client still reports from the cart until it has heard that he is off, but not after anything he does on foot.</summary>
    [Theory, InlineData("walks"), InlineData("mounts"), InlineData("returns")]
    public void A_cart_does_not_follow_a_driver_who_has_got_off_and(string does)
    {
        var player = Veteran("Ayla");
        Change(player, hero =>
        {
            Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
            hero.State<Mounts.Stable>().Equipped = Ids.Mount.Stag;
        });
        Accept(player, 1);
        player.Ask<CartGetOffResponseBody>(new CartGetOffCommandBody());
        var (cart, left) = (Game.The<Carts>().CartOf(HeroOf(player))!, HeroOf(player).Position);
        if (does == "walks")
            player.Walk(left with { x = left.x + 20 });
        else if (does == "mounts")
            player.Ask<MountGetOnResponseBody>(new MountGetOnCommandBody());
        else
        {
            Change(player, hero => Game.The<Continents>().SendToSafety(hero));
            player.PlaceId = player.Ask<PortalExitResponseBody>(new PortalExitCommandBody()).entranceInfo.placeInstanceId;
        }
        // Ten seconds of late reports, one every half second, each 2 units further along z than
        // the hero is. If one of them were still accepted, the cart would leave its place and the
        // distance at the end would not be 0.
        for (var i = 0; i < 20; i++)
        {
            Pass(.5);
            var at = HeroOf(player).Position;
            player.Tell(new CEBCartMoveEventBody { placeInstanceId = player.PlaceId, position = at with { z = at.z + 2 } });
        }
        player.Tell(new CEBCartMoveEndEventBody { placeInstanceId = player.PlaceId });
        Assert.Equal(0, left.DistanceTo(cart.Position));
    }

    [Fact]
    public void After_a_lost_connection_in_a_gate_the_cart_is_on_the_other_side()
    {
        var (player, gate) = (Veteran("Ayla"), Data.portals.First(portal => portal.portalId == Ids.Portal.BeaconHill));
        Accept(player, 1);
        player.Walk(At(gate));
        player.Ask<CartPortalEnterResponseBody>(new CartPortalEnterCommandBody { portalId = gate.portalId });
        // Logging in again without CartPortalExit stands for the lost connection. The tuple is
        // evaluated from left to right, so the sheet is read after the login and shows where that
        // has put the hero.
        var (login, hero) = (player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId }), HeroOf(player).Sheet);
        Assert.Equal(
            (hero.ContinentId, hero.Position.x, hero.Position.z),
            (login.currentMainQuest.cartContinentId, login.currentMainQuest.cartPosition.x, login.currentMainQuest.cartPosition.z)
        );
    }

    [Fact]
    public void A_driver_whose_arrival_cannot_be_saved_drives_back()
    {
        var (player, gate) = (Veteran("Ayla"), Data.portals.First(portal => portal.portalId == Ids.Portal.BeaconHill));
        Accept(player, 1);
        player.Walk(At(gate));
        player.Ask<CartPortalEnterResponseBody>(new CartPortalEnterCommandBody { portalId = gate.portalId });
        FillDisk(true);
        // The hero has left one place and cannot be saved in the next, so the arrival is answered
        // with a fault. The way out is PrevContinentEnter, which has to bring back the cart under
        // him as well.
        Assert.Equal(Refusal.Fault, player.CodeOf<CartPortalExitResponseBody>(new CartPortalExitCommandBody()));
        FillDisk(false);
        player.Ask<PrevContinentEnterResponseBody>(new PrevContinentEnterCommandBody());
        Assert.True(Game.The<Carts>().IsDriving(HeroOf(player)));
    }

    [Fact]
    public void A_full_disk_neither_leaves_carts_behind_nor_takes_them_away()
    {
        var (player, friend) = (Veteran("Ayla"), Veteran("Brom"));
        Fails(new MainQuestAcceptCommandBody { mainQuestNo = 1 });
        // The friend is the witness: a cart shown to others before the failed save would be in his
        // news.
        Assert.Empty(Seen().Added);
        var cart = Accept(player, 1).cartInst.instanceId;
        Pass(1);
        Assert.Equal([cart], Seen().Added);

        var getOn = new CartGetOnCommandBody { instanceId = cart };
        player.Ask<CartGetOffResponseBody>(new CartGetOffCommandBody());
        player.Walk(HeroOf(player).Position with { x = HeroOf(player).Position.x + 2 });
        Fails(getOn);
        player.Ask<CartGetOnResponseBody>(getOn);
        // One is the target count of quest 1, so the quest is ready to be completed and the full
        // disk is what stops it.
        Change(player, hero => hero.State<MainQuests.Story>().Progress = 1);
        Fails(new MainQuestCompleteCommandBody { mainQuestNo = 1 });
        // Two changes to the cart and then an exception in the same Game.Run: both must be undone
        // together. The checks below look at the living cart and compare its CartId with the one
        // in the hero's Yard.
        Assert.Throws<IOException>(() => Game.Run(() =>
        {
            Game.The<Carts>().Change(CartOf(player), CartOf(player).CartId + 1);
            Game.The<Carts>().Wear(CartOf(player), 0, by: HeroOf(friend));
            throw new IOException("The disk is full.");
        }));
        Assert.Equal((true, CartOf(player).MaxHp), (CartOf(player).IsDriven, CartOf(player).Hp));
        Assert.Equal(HeroOf(player).Peek<Carts.Yard>().CartId, CartOf(player).CartId);
        var (added, removed) = Seen();
        Assert.Empty(added.Concat(removed));

        FillDisk(true);
        player.Channel.Dispose();
        Pass(1);
        // A lost connection takes the cart out of the friend's sight even when nothing can be
        // saved.
        Assert.Equal([cart], Seen().Removed);
        FillDisk(false);

        Cart CartOf(Player player) => Game.The<Carts>().CartOf(HeroOf(player))!;

        // The disk stays full for another second after the refusal, so that news of a half-done
        // change would have time to reach the friend before saving works again.
        void Fails(CommandBody command)
        {
            FillDisk(true);
            Assert.Equal(Refusal.Fault, player.CodeOf(command));
            Pass(1);
            FillDisk(false);
        }

        (long[] Added, long[] Removed) Seen()
        {
            // Heard is called once for both lists, since a second call would find nothing.
            var changes = friend.Heard<SEBInterestTargetChangeEventBody>();
            return (
                [.. changes.SelectMany(change => change.addedCartInsts).Select(one => one.instanceId)],
                [.. changes.SelectMany(change => change.removedCartInsts)]
            );
        }
    }

    [Fact]
    public void A_cart_waits_where_its_driver_has_left_it_for_a_dungeon()
    {
        var player = Veteran("Ayla", 30);
        Accept(player, 1);
        // Moves the cart away from where it was handed out, so that the check at the end asks for
        // its latest position and not for its first.
        player.Walk(new(HeroOf(player).Position.x + 8, 0, HeroOf(player).Position.z));
        var left = HeroOf(player).Position;
        player.Ask<ContinentExitForGoldDungeonEnterResponseBody>(new ContinentExitForGoldDungeonEnterCommandBody { difficulty = 1 });
        player.Ask<GoldDungeonEnterResponseBody>(new GoldDungeonEnterCommandBody());
        Assert.Equal(0, left.DistanceTo(Game.The<Carts>().CartOf(HeroOf(player))!.Position));
    }

    [Fact]
    public void A_cart_given_to_a_hero_in_the_body_of_a_monster_is_as_tough_as_the_hero()
    {
        var player = Veteran("Ayla", 30);
        var own = Game.The<Growth>().MaxHpOf(HeroOf(player));
        Change(player, hero => Game.The<Transformations>().Turn(hero, Ids.Monster.MossHulk, 600));
        // Without this difference the test would prove nothing, for the cart's health could then
        // come from either body.
        Assert.NotEqual(own, Game.The<Growth>().MaxHpOf(HeroOf(player)));
        Assert.Equal(own, Accept(player, 1).cartInst.maxHP);
    }

    [Theory]
    [InlineData("time"), InlineData("death"), InlineData("leaving")]
    public void A_transformation_hits_hard_and_ends(string end)
    {
        var player = Veteran("Ayla");
        Change(player, hero => (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (1, true));
        var own = Game.The<Growth>().MaxHpOf(HeroOf(player));
        var hulk = Data.monsters.First(monster => monster.monsterId == Ids.Monster.MossHulk);
        var accepted = Accept(player, 2);
        Assert.Equal((hulk.monsterId, hulk.maxHp, hulk.maxHp), (accepted.transformationMonsterId, accepted.maxHP, accepted.hp));

        var skill = Data.monsterOwnSkills.First(row => row.monsterId == hulk.monsterId).skillId;
        var slime = HeroOf(player).Place!.Monsters.Values.First(monster => monster.Row.monsterId == Ids.Monster.DewSlime);
        player.Walk(slime.Position);
        player.Tell(
            new CEBMainQuestTransformationMonsterSkillHitEventBody
            {
                placeInstanceId = player.PlaceId,
                skillId = skill,
                hitId = 1,
                targets = [new PDMonsterHitTarget(slime.InstanceId)],
            }
        );
        Assert.Equal(slime.MaxHp, slime.Hp); // nothing was cast
        player.Tell(new CEBMainQuestTransformationMonsterSkillCastEventBody { placeInstanceId = player.PlaceId, skillId = skill });
        player.Tell(
            new CEBMainQuestTransformationMonsterSkillHitEventBody
            {
                placeInstanceId = player.PlaceId,
                skillId = skill,
                hitId = 1,
                targets = [new PDMonsterHitTarget(slime.InstanceId)],
            }
        );
        Assert.Equal((0, 1), (slime.Hp, Progress(player)));

        if (end == "time")
            Pass(Lifetime + 1);
        else if (end == "death")
            Change(player, hero => hero.Sheet.Hp = 0);
        else
            Change(player, hero => Game.The<Continents>().SendToSafety(hero));
        if (end == "leaving")
            player.Ask<PortalExitResponseBody>(new PortalExitCommandBody());
        Pass(1);
        // Running out of time is told as finished, death and leaving as cancelled. Each way the
        // hero gets his own maximum back, but the change of body doesn't revive him: after "death"
        // his health is still 0.
        var max = end == "time" ? player.Heard<SEBMainQuestMonsterTransformationFinishedEventBody>().Single().maxHP
            : player.Heard<SEBMainQuestMonsterTransformationCanceledEventBody>().Single().maxHP;
        Assert.Equal((own, end == "death"), (max, HeroOf(player).Sheet.Hp == 0));
        Assert.False(Game.The<Transformations>().HasOne(HeroOf(player)));
    }
    /// <summary>The player hears that he is himself again after the answer, which already knows the new level.</summary>
    [Fact]
    public void A_hero_who_gets_a_new_level_for_what_he_did_as_a_monster_is_told_his_new_health()
    {
        var player = Veteran("Ayla", level: 11);
        Change(player, hero => (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (1, true));
        Accept(player, 2);
        // Three of three makes the quest ready without a hunt. Health is halved first, so that the
        // full health checked below can only have come afterwards.
        Change(player, hero => (hero.State<MainQuests.Story>().Progress, hero.Sheet.Hp) = (3, hero.Sheet.Hp / 2));
        var answer = player.Ask<MainQuestCompleteResponseBody>(new MainQuestCompleteCommandBody { mainQuestNo = 2 });
        var self = player.Heard<SEBMainQuestMonsterTransformationFinishedEventBody>().Single();
        Assert.True(answer.level > 11);
        Assert.Equal((answer.maxHp, answer.maxHp, answer.maxHp), (answer.hp, self.maxHP, self.hp));
    }
}
