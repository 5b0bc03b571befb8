/*
 * Moves the hero about a small world and checks how NPCs, chests, carts, trigger areas, portals,
 * quest objects, the waypoint and pooled effects respond. A typical test creates a node from a
 * template, adds components, calls the component's init method, places the hero and then steps the
 * app with Run. Its outcome is read from nodes, from events and state of the manager singletons,
 * or from the calls that Scene has recorded. Handlers, prepared answers and quest state have to be
 * in place before the Run that depends on them. Time passes only through Run, so an assertion
 * without one in between demands an immediate effect.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using static Tests.Space.Yard;

namespace Tests.Ingame;

public class UnitsPlaceTests : UnitsTest
{
    /// <summary>
    /// Holds the reports in order of arrival, so comparing the whole list also catches repeated or
    /// swapped ones. xUnit makes a new instance of the class for each test, so it starts empty.
    /// </summary>
    readonly List<(bool Enter, int Id)> _talks = [];

    /// <summary>
    /// The agent and the collider are already on the node when CsNpc is added and initialised. The
    /// id must exist in the sample data, because a missing record would fail at TemplateName. Each
    /// call makes its own parent node, so NPCs in one test are not siblings.
    /// </summary>
    CsNpc Npc(int id)
    {
        var info = Data.GetNpcInfo(id)!;
        var node = Assets.Get<Template>("Prefab/NpcObject/" + info.TemplateName).Create(new Node("Npc"));
        node.Add<Agent>();
        node.Add<CapsuleCollider>();
        var npc = node.Add<CsNpc>();
        npc.InitNpc(info);
        return npc;
    }

    [Fact]
    public void A_hero_near_an_NPC_can_talk_until_either_leaves()
    {
        // Subscribed before the NPC exists, so that not even its first report can be missed.
        CsGameEventToUI.Instance.EventNpcInteractionArea += (enter, id) => _talks.Add((enter, id));
        var npc = Npc(Ids.Npc.Wren);
        var at = npc.Node.Position;
        // Starts three units outside the range. The list must stay empty, so a hero who has never
        // come near is not reported as leaving either.
        MyHero.Position = at + new Vector3(npc.NpcInfo!.InteractionMaxRange + 3, 0, 0);
        Run(.2f);
        Assert.Empty(_talks);
        // Now 1.5 units inside the range. Several frames pass, yet a single report is expected: it
        // marks the crossing, not the presence.
        MyHero.Position = at + new Vector3(npc.NpcInfo.InteractionMaxRange - 1.5f, 0, 0);
        Run(.2f);
        Assert.Equal([(true, Ids.Npc.Wren)], _talks);
        npc.NetDialog();
        // The hero stands on the positive X side of the NPC, which makes 90 degrees the angle that
        // faces him. No frame runs after NetDialog, so the turn has to be complete when the call
        // returns.
        Assert.Equal(90, npc.Node.Angles.Y, .1f);
        Assert.Equal(at, npc.Node.Position); // it never moves at all
        // The hero stays where he is, so the second report can come only from the disappearance of
        // the NPC, which must also take itself off the list in Data.
        npc.Node.Destroy();
        Run(.1f);
        Assert.Equal([(true, Ids.Npc.Wren), (false, Ids.Npc.Wren)], _talks);
        Assert.Empty(Data.ListNpcObjectInfo);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_hero_who_turns_back_on_the_way_to_a_neighbour_can_still_talk()
    {
        // The value is discarded: the read matters only for what obtaining the instance sets off,
        // and it comes before the first NPC is created.
        _ = CsOffers.Instance;
        var (dara, quill) = (Npc(Ids.Npc.Dara).Node.Position, Npc(Ids.Npc.Quill).Node.Position);
        var seen = new List<Vector3?>();
        // Lerp does not clamp, so -.3 lies behind Dara as seen from Quill, .5 is midway between
        // them and 3 is far beyond Quill. At the midpoint both are equally near, and the one newly
        // approached is expected to win. Going back to -.3 must bring back Dara's offer, although
        // the hero never left her side by way of open ground.
        foreach (var part in (ReadOnlySpan<float>)[-.3f, .5f, -.3f, 3])
        {
            MyHero.Position = Vector3.Lerp(dara, quill, part);
            Run(.2f);
            // With no offer this adds null rather than failing, which is what the last stop
            // expects.
            seen.Add(CsOffers.Instance.Offer?.Place);
        }
        Assert.Equal([dara, quill, dara, null], seen);
    }

    [Fact]
    public void Nobody_offers_to_talk_after_he_has_become_the_next_target_of_a_raid()
    {
        _ = CsOffers.Instance;
        // Puts the hero in a nation other than his own, since the parameter differs from his own
        // nation's id by one.
        Data.MyHeroInfo!.InitEntranceLocationParam = Data.MyHeroInfo.Nation!.NationId + 1;
        var (fire, dara) = (Npc(Ids.Npc.FirstFire + 1).Node.Position, Npc(Ids.Npc.Dara).Node.Position);
        MyHero.Position = fire + Vector3.UnitX;
        Run(.2f);
        // Proves that talking works here at first. Without this check the final null could simply
        // mean that no NPC ever made an offer.
        Assert.Equal(EnInteraction.NpcDialog, CsOffers.Instance.Offer?.Interaction);
        CsDimensionRaidQuestManager.Instance.SetQuestInfo(new() { step = 2 }, 1, Data.MyHeroInfo.CurrentDateTime);
        // First exactly where Dara stands, then 20 units to the side. The offer is read only after
        // the second stop, so the test covers what is left over after passing her, not what shows
        // beside her.
        foreach (var place in (ReadOnlySpan<Vector3>)[dara, dara + 20 * Vector3.UnitX])
        {
            MyHero.Position = place;
            Run(.2f);
        }
        Assert.Null(CsOffers.Instance.Offer);
    }

    [Fact]
    public void NPCs_on_the_guild_island_talk_too()
    {
        // The guild's NPCs have their own kind of record and their own init method, so the Npc
        // helper cannot be used for them.
        var info = Data.GuildTerritory!.GuildTerritoryNpcList[0];
        var people = new Node("Npc");
        // The sound source belongs to the parent, not to the NPC's own node, and the assertion
        // looks for the playing sound there.
        people.Add<SoundSource>();
        var npc = Assets.Get<Template>("Prefab/NpcObject/" + info.TemplateName).Create(people).Add<CsNpc>();
        npc.InitGuildTerritoryNpc(info);
        // Must be on before NetDialog, because the test takes the sound as proof that the NPC has
        // spoken.
        CsIngameData.Instance.EffectSound = true;
        npc.NetDialog();
        Assert.True(people.Get<SoundSource>().IsPlaying);
    }

    /// <summary>
    /// Between 10 and 25 units the expected scale rises from .8 to 1.8, so the plate grows as the
    /// camera draws back. At 34.6 units it is hidden, and the 0 in that row is never compared
    /// because the test returns first.
    /// </summary>
    [Theory]
    [InlineData(10, true, .8f)]
    [InlineData(25, true, 1.8f)]
    [InlineData(34.6f, false, 0)]
    public void A_name_plate_stays_readable_until_it_is_too_far_away(float distance, bool shown, float scale)
    {
        var hud = Assets.Get<Template>("Plates").Create().Get<Node>("Plate");
        // The handler hands out the test's own plate, so whatever the NPC does to its name plate
        // can be read from hud. It has to be subscribed before the NPC is created.
        CsGameEventToUI.Instance.EventCreateNpcHUD += _ => hud.Rect;
        var npc = Npc(Ids.Npc.Wren);
        var camera = new Node("camera") { Position = npc.Node.Position + new Vector3(distance, 0, 0) }.Add<CsInGameCamera>();
        (CsIngameData.Instance.InGameCamera, CsIngameData.Instance.ActiveScene) = (camera, true);
        Run(.1f);
        Assert.Equal(shown, hud.Active);
        if (!shown) return;
        Assert.Equal(scale, hud.LocalScale.X, .01f);
        // The plate floats at the NPC's own height above its feet, not at a fixed offset, so tall
        // NPCs do not hide it.
        Assert.Equal(npc.Node.Position + new Vector3(0, npc.Height, 0), hud.Position);
    }

    [Fact]
    public void An_NPC_who_looks_around_does_so_to_the_end()
    {
        var hud = Assets.Get<Template>("Plates").Create().Get<Node>("Plate");
        CsGameEventToUI.Instance.EventCreateNpcHUD += _ => hud.Rect;
        var npc = Npc(Ids.Npc.Wren);
        CsIngameData.Instance.InGameCamera = new Node("camera") { Position = npc.Node.Position + 9 * Vector3.UnitX }.Add<CsInGameCamera>();
        CsIngameData.Instance.ActiveScene = true;
        var animator = npc.Get<Animator>();
        float now = 0, longest = 0;
        // Simulates 90 seconds, or 2700 frames, so that Idle02 has time to come up. If it never
        // did, longest would stay 0 and the range check would fail.
        for (var frame = 0; frame < 90 * 30; frame++)
        {
            Run(1 / 30f);
            // Adds up unbroken time in Idle02 and drops to 0 in any other state. Two stretches of
            // 2 seconds therefore give 2 and not 4, which is how an animation that is cut short
            // shows up.
            now = animator.State?.Name == "Idle02" ? now + 1 / 30f : 0;
            longest = Math.Max(longest, now);
        }
        // The lower bound catches an animation that is broken off, the upper one an NPC that stays
        // in it or repeats it without a pause.
        Assert.InRange(longest, 3.5f, 4.5f);
    }

    [Fact]
    public void A_chest_of_a_dungeon_opens_before_it_disappears()
    {
        var node = Assets.Get<Template>("Prefab/InteractionObject/chest-royal").Create();
        var chest = node.Add<CsWisdomTempleObject>();
        chest.Init(7, 3, 1, At(5, 5));
        Run(.5f);
        chest.InteractionFinish();
        // After one second the chest must still be there and show its final state; only the second
        // after that may remove it.
        Run(1);
        Assert.Equal("Finish", node.Get<Animator>().State?.Name);
        Run(1);
        // The variable still holds its reference, so this is true only because Node's own ==
        // operator treats a destroyed node as null. Assert.Null would not use that operator.
        Assert.True(node == null);
    }

    [Fact]
    public void A_parked_cart_has_its_name_above_it_even_if_its_owner_is_away()
    {
        var hud = Assets.Get<Template>("Plates").Create().Get<Node>("Plate");
        CsGameEventToUI.Instance.EventCreateCartHUD += _ => hud.Rect;
        CsIngameData.Instance.InGameCamera = new Node("camera") { Position = At(20, 0) }.Add<CsInGameCamera>();
        var cart = Assets.Get<Template>("Prefab/CartObject/cart").Create().Add<CsCartObject>();
        // A fresh Guid matches no hero here, which makes the owner absent.
        cart.Init(new PDSupplySupportQuestCartInstance { instanceId = 5, ownerId = Guid.NewGuid(), position = new(3, 0, 4) });
        cart.ChangeRiding(false);
        Run(.1f);
        Assert.Equal(cart.Node.Position + Vector3.UnitY, hud.Position);
    }

    [Fact]
    public void Areas_react_to_a_hero_entering_staying_and_leaving()
    {
        var told = new List<string>();
        CsFishingQuestManager.Instance.EventFishingZone += (enter, _) => told.Add($"fishing {enter}");
        CsTrueHeroQuestManager.Instance.EventChangeInteractionState += state => told.Add($"true hero {state}");
        // FakeScene would otherwise answer false, the default of bool, and the areas would not
        // take this place for a continent.
        Scene.Answers["IsContinent"] = _ => true;
        Data.MyHeroInfo!.InitEntranceLocationParam = Data.MyHeroInfo.Nation!.NationId;
        CsIngameData.Instance.ActiveScene = true;
        // The hero is out of reach before the areas exist, so that his entry happens during the
        // test and not at their creation.
        MyHero.Position = At(-10, 0);

        // The node's name carries the fishing box number: this area is given a 3 nowhere else, and
        // FinshingBoxNo is expected to be 3 later.
        Area<CsFishingArea>("3", At(0, 0));
        Area<CsQuestArea>("quest", At(0, 0)).Init(At(0, 0), 3);
        var light = Area<CsLightArea>("lamp", At(0, 0));
        // The lamp switches a child named "Light". The child is added after the component, but
        // before the first frame.
        var shine = new Node("Light", light.Node);
        Area<CsWaveArea>("water", At(0, 0));
        Run(.2f);
        // The areas have a radius of 2 around the origin, so At(1, 0) is inside and At(-10, 0) is
        // well outside.
        MyHero.Position = At(1, 0);
        Run(.3f);
        Assert.Equal(3, CsFishingQuestManager.Instance.FinshingBoxNo);
        Assert.True(shine.Active);
        Assert.NotNull(Scenes.FindNode("Wave(Clone)"));
        MyHero.Position = At(-10, 0);
        Run(.2f);
        Assert.False(shine.Active);
        // Sorted, because the order in which independent areas report is not part of the rule. The
        // comparison still demands one entry and one exit from each, without repeats.
        Assert.Equal(["fishing False", "fishing True", "true hero None", "true hero ViewButton"], told.Order());
        Assert.Empty(Errors);
    }

    /// <summary>
    /// While he rides, the hero's collider is off and the cart triggers the area instead. The area
    /// has a radius of 2 and the cart stops at 2.3, where it still overlaps. Getting off with aside
    /// 0 leaves him at 2.3, touching with his own capsule; with 1.4 he is at 3.7 and must count as
    /// gone, although the cart has not moved.
    /// </summary>
    [Theory, InlineData(0, true), InlineData(1.4f, false)]
    public void A_driver_who_gets_off_outside_an_area_has_left_it_although_his_cart_stands_in_it(float aside, bool inside)
    {
        var shine = new Node("Light", Area<CsLightArea>("lamp", At(0, 0)).Node);
        var cart = Assets.Get<Template>("Prefab/CartObject/cart").Create().Add<CsCartObject>();
        cart.Init(new PDMainQuestCartInstance { instanceId = 5, ownerId = MyHeroId, position = new(0, 0, 0) });
        (cart.Node.Layer, MyHero.Get<CapsuleCollider>().Enabled) = (MyHero.Layer, false);
        cart.ChangeRiding(true);
        cart.Node.Position = MyHero.Position = At(2.3f, 0);
        Run(.2f);
        Assert.True(shine.Active);

        MyHero.Get<CapsuleCollider>().Enabled = true;
        cart.ChangeRiding(false);
        MyHero.Position += At(aside, 0);
        Run(.2f);
        Assert.Equal(inside, shine.Active);
        // The cart remains at the edge of the area in both cases, so the light may not depend on
        // it once its driver has left.
        MyHero.Position = At(-10, 0);
        Run(.2f);
        Assert.False(shine.Active);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Gives the area a trigger sphere of radius 2 before the component under test is added. The
    /// targets of a tuple assignment are evaluated from left to right, so Add has already run when
    /// Get looks for the collider.
    /// </summary>
    static T Area<T>(string name, Vector3 at) where T : Component, new()
    {
        var node = new Node(name) { Position = at };
        (node.Add<SphereCollider>().Radius, node.Get<SphereCollider>().IsTrigger) = (2, true);
        return node.Add<T>();
    }

    [Fact]
    public void A_portal_reacts_only_to_the_players_hero_and_once_per_visit()
    {
        var entered = new List<int>();
        CsGameEventToUI.Instance.EventPortalEnter += entered.Add;
        var portal = Assets.Get<Template>("Prefab/Portal").Create().Get<CsPortalArea>();
        var record = Data.GetPortal(Ids.Portal.BeaconHill)!;
        portal.Init(record);
        // Stands right in the portal with a collider, but on the layer "Hero", whereas the
        // player's node is on "Player". The list must stay empty.
        var other = new Node("other") { Layer = App.Layer("Hero"), Position = record.Position };
        other.Add<CapsuleCollider>();
        Run(.5f);
        Assert.Empty(entered);
        // A visit lasts a full second, about 30 frames, and then the hero goes 30 units away. Two
        // rounds must give two entries: one per visit, and a new one after leaving.
        for (var round = 0; round < 2; round++)
        {
            MyHero.Position = record.Position;
            Run(1);
            MyHero.Position = record.Position + At(30, 0);
            Run(.5f);
        }
        Assert.Equal([Ids.Portal.BeaconHill, Ids.Portal.BeaconHill], entered);
        // The scene must be told of the same visits in the same order as the event's listeners.
        Assert.Equal(entered, Scene.Of("PortalAreaEnter").Select(call => (int)call[0]!));
    }

    [Fact]
    public void An_object_can_be_used_only_while_a_quest_requires_it()
    {
        var quest = Data.MainQuestList.First(q => q.TargetContinentObject != null && q.Type == 4);
        // Finds a spot in the sample world where the quest's object is placed, since Init takes
        // its arrangement from there.
        var arrange = Data
            .ContinentList.SelectMany(c => c.ContinentObjectArrangeList)
            .First(a => a.ObjectId == quest.TargetContinentObject.ObjectId);
        var record = quest.TargetContinentObject;
        var node = Assets.Get<Template>("Prefab/InteractionObject/" + record.TemplateName).Create();
        node.Add<Agent>();
        var thing = node.Add<CsInteractionObject>();
        thing.Init(99, arrange, "");
        MyHero.Position = arrange.Position;
        Run(1.5f);
        // The hero already stands on the object, so only the missing quest can explain why nothing
        // is offered.
        Assert.True(CsContinentObjectManager.Instance.IsInteractionStateNone);

        CsMainQuestManager.Instance.Init(new() { no = quest.GetMainQuestNo() });
        Run(1.5f);
        Assert.Equal(
            (true, 99L, EnInteractionQuestType.Main),
            (
                CsContinentObjectManager.Instance.IsInteractionStateViewButton,
                CsContinentObjectManager.Instance.InteractionInstanceId,
                thing.QuestType
            )
        );
        thing.InteractionFinish();
        Assert.True(thing.IsFinished);
        // The hero has not moved, so the offer must end because the object is used up, not because
        // he is out of reach.
        Run(1.5f);
        Assert.True(CsContinentObjectManager.Instance.IsInteractionStateNone);
        Assert.False(node.Get("RFX_Triangle(Clone)").Active);
        // No frame follows, so regeneration has to switch the effect back on within the call.
        App.Do(thing.InteractionRegeneration);
        Assert.True(node.Get("RFX_Triangle(Clone)").Active);
        Assert.Empty(Errors);
    }

    /// <summary>The cart still stands beside the object when its driver walks away from it.</summary>
    [Fact]
    public void An_object_is_no_longer_offered_to_a_driver_who_has_got_off_out_of_reach()
    {
        var quest = Data.MainQuestList.First(quest => quest.MainQuestType == EnMainQuestType.Interaction);
        App.Do(() => CsMainQuestManager.Instance.Init(new() { no = quest.GetMainQuestNo() }));
        var thing = Assets.Get<Template>("Prefab/InteractionObject/" + quest.TargetContinentObject.TemplateName).Create();
        thing.Add<CapsuleCollider>();
        thing.Add<CsInteractionObject>()
            .Init(
                99,
                Data.ContinentList.SelectMany(land => land.ContinentObjectArrangeList)
                    .First(arrange => arrange.ObjectId == quest.TargetContinentObject.ObjectId),
                ""
            );
        var cart = Assets.Get<Template>("Prefab/CartObject/cart").Create().Add<CsCartObject>();
        cart.Init(new PDMainQuestCartInstance { instanceId = 5, ownerId = MyHeroId, position = new(0, 0, 0) });
        (cart.Node.Layer, MyHero.Get<CapsuleCollider>().Enabled) = (MyHero.Layer, false);
        cart.ChangeRiding(true);
        cart.Node.Position = MyHero.Position = thing.Position + new Vector3(2, 0, 0);
        Run(.5f);
        Assert.True(CsContinentObjectManager.Instance.IsInteractionStateViewButton);

        cart.ChangeRiding(false);
        MyHero.Get<CapsuleCollider>().Enabled = true;
        // The cart stays 2 units from the object while its driver goes to 3.4 and then to 8.4. The
        // offer is checked only after the second step, when he is certainly out of reach.
        MyHero.Position += new Vector3(1.4f, 0, 0);
        Run(.5f);
        MyHero.Position += new Vector3(5, 0, 0);
        Run(.5f);
        Assert.True(CsContinentObjectManager.Instance.IsInteractionStateNone);
        Assert.Empty(Errors);
    }

    /// <summary>A lamp burns as soon as its guest has come. Jory's post is empty until the hero has brought the bell.</summary>
    [Theory]
    [InlineData(Ids.Object.FifthLamp, "Story40", true)]
    [InlineData(Ids.Object.Bell, "Thanks23", false)]
    public void The_story_changes_things_in_the_world(int id, string change, bool isAtOnce)
    {
        // The last two characters of the name are the quest's number: "Story40" gives 40 and
        // "Thanks23" gives 23.
        var no = int.Parse(change[^2..]);
        App.Do(() => CsMainQuestManager.Instance.Init(new() { no = no }));
        Assert.False(IsSeen());
        // Three stages are compared: accepted without progress, all targets reached, and
        // completed. The middle one tells the two rows apart.
        App.Do(() => CsMainQuestManager.Instance.Init(new() { no = no, progressCount = Data.GetMainQuest(no)!.TargetCount }));
        Assert.Equal(isAtOnce, IsSeen());
        App.Do(() => CsMainQuestManager.Instance.Init(new() { no = no, completed = true }));
        Assert.True(IsSeen());

        // Builds a new object at every call, so it shows what the quest's state makes of an object
        // on creation, not whether an existing one is updated.
        bool IsSeen()
        {
            var arrange = Data.ContinentList.SelectMany(land => land.ContinentObjectArrangeList).First(arrange => arrange.ObjectId == id);
            var node = Assets.Get<Template>("Prefab/InteractionObject/" + Data.GetContinentObject(id)!.TemplateName).Create();
            var thing = node.Add<CsInteractionObject>();
            thing.Init(99, arrange, "");
            thing.InteractionFinish();
            return node.Get(change).Active; // the fifth lamp's other light only flares up
        }
    }

    [Fact]
    public void Footsteps_splash_wherever_there_is_water()
    {
        var land = new Node("Map");
        new Node("Ground", land).Add<Landscape>().Location = "places/coast";
        var water = new Node("Shallows", land);
        (water.Add<BoxCollider>().Size, water.Get<BoxCollider>().IsTrigger) = (new(200), true);
        water.Add<CsShallows>();
        // The trigger is 200 units in each direction and centred on the origin, so the hero is
        // inside it at both heights. Being in the water's box must not be enough: at height 1
        // nothing splashes, at -.5 it does.
        MyHero.Position = new(0, 1, 0);
        Run(.4f);
        Assert.Null(Scenes.FindNode("Wave(Clone)"));
        MyHero.Position = new(1, -.5f, 0);
        Run(.4f);
        Assert.NotNull(Scenes.FindNode("Wave(Clone)"));
    }

    /// <summary>
    /// From height 3 the point drops to 0, while from 6 it stays at 6. The limit lies somewhere
    /// between, and these rows do not fix it more closely.
    /// </summary>
    [Theory]
    [InlineData(3, 0)] // projected onto the ground
    [InlineData(6, 6)] // too far above the ground
    public void The_waypoint_lies_on_the_ground(float height, float drawn)
    {
        var way = Assets.Get<Template>("Prefab/WayPoint").Create().Get<CsWayPointObject>();
        way.SetWayPoint(EnWayPointType.Battle, new(2, height, 3), 4);
        Assert.Equal((new Vector3(2, drawn, 3), 4f, EnWayPointType.Battle), (way.WayPointPos, way.Radius, way.WayPointType));
        Assert.True(way.Node.Get<Node>("Point").Active);
        way.SetWayPoint(EnWayPointType.None, default, 1);
        Assert.False(way.Node.Get<Node>("Point").Active);
    }

    [Fact]
    public void Effects_come_from_the_pool_and_disappear_again()
    {
        var pool = Effects();
        pool.Init(); // calling it again does nothing
        Run(1);
        Assert.Equal((84, 84, 84), (pool.TotalCount, pool.CurrentCount, pool.Node.Children.Length));
        // Only the effect with a known name may appear, so the hero has one child after both
        // calls. An unknown name must neither throw nor log an error.
        pool.PlayEffect(CsEffectPoolManager.EnEffectOwner.User, MyHero, MyHero.Position, "Gaia_Hit", .5f);
        pool.PlayEffect(CsEffectPoolManager.EnEffectOwner.None, MyHero, MyHero.Position, "No such thing", .5f);
        Assert.Single(MyHero.Children);
        // Slightly longer than the .5 seconds the effect was given.
        Run(.6f);
        Assert.Empty(MyHero.Children);
        // Two effects are named, and the pool's node goes from 84 children to 86. They must be
        // gone again after three seconds, or the pool would grow with every shot.
        pool.PlayMoveHitEffect(MyHero, At(10, 0), "Monster_3_Skill01", "Monster_Bullet_Hit", 0, false);
        Assert.Equal(86, pool.Node.Children.Length);
        Run(3);
        Assert.Equal(84, pool.Node.Children.Length);
        Assert.Empty(Errors);
    }
}
