/*
 * Moves a single hero by joystick, walking orders, touches and server notices, and checks where he
 * ends up and what the client tells the server. A test gives its input, lets time pass with
 * App.Step, Run or Until, and then compares Place, Hero.State and the events from Sent. Hero,
 * Place, Stick and Sent come from the base class. Reading Sent also empties it, so each call
 * covers only what has happened since the one before.
 */
using ClientCommon;
using Mrvn;
using static Mrvn.CsHero;

namespace Tests.Ingame;

public class PlayerMoveTests : PlayerTest
{
    [Fact]
    public void The_joystick_starts_and_stops_the_hero_without_delay()
    {
        // The angle is in radians, and a quarter turn leads along Z here. MoveSpeed counts
        // hundredths of a unit per second: a value of 600 would mean 6 units a second and 0.1 in
        // this first frame.
        Stick(MathF.PI / 2);
        App.Step(1 / 60f);
        Assert.Equal(Hero.Job!.MoveSpeed / 100f / 60, Place.Z, 3);
        Assert.Equal((EnState.MoveByJoystic, EnAnimStatus.Run), (Hero.State, Hero.GetAnimStatus()));

        // Each frame is compared on its own, because a pause followed by a leap would still give
        // the right total.
        var (last, steps) = (Place.Z, new List<float>());
        for (var frame = 0; frame < 60; frame++)
        {
            App.Step(1 / 60f);
            steps.Add(Place.Z - last);
            last = Place.Z;
        }
        Assert.All(steps, step => Assert.Equal(Hero.Job.MoveSpeed / 100f / 60, step, 3));

        Stick(null);
        App.Step(1 / 60f);
        App.Step(1 / 60f);
        // The value of last was taken before the stick was released, so the hero may not slide on
        // even for one frame.
        Assert.Equal((last, EnState.Idle), (Place.Z, Hero.State));

        var sent = Sent();
        Assert.True(Assert.IsType<CEBMoveStartEventBody>(sent[0]).isManualMoving);
        Assert.IsType<CEBMoveEndEventBody>(sent[^1]);
        var reports = sent.OfType<CEBMoveEventBody>().ToList();
        // The run lasted about one second, so this allows roughly one report every tenth of a
        // second. The last one must carry the final position, or the server would place him short
        // of it.
        Assert.InRange(reports.Count, 8, 10);
        Assert.Equal(last, reports[^1].position.z, 3);
        Run(1);
        Assert.Empty(Sent());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Late_news_of_a_theft_stops_no_run()
    {
        var isCalledOff = false;
        CsGameEventToUI.Instance.EventGroggyMonsterItemStealCancel += () => isCalledOff = true;
        Stick(0);
        Run(.2f);
        Hero.NetGroggyMonsterItemStealStart(false);
        Assert.Equal((EnState.MoveByJoystic, false), (Hero.State, isCalledOff));
        Hero.NetGroggyMonsterItemStealStart(true);
        Assert.Equal((EnState.MoveByJoystic, true), (Hero.State, isCalledOff));
    }

    [Fact]
    public void Only_the_run_that_the_server_speaks_of_gets_faster()
    {
        var fast = CsGameConfig.Instance.AccelerationMoveSpeed / 100f;
        // Delivers the server's notice before it reads the speed, so each call asks whether a
        // notice that arrives now would count.
        float Speed()
        {
            Hero.NetEventAccelerationStarted();
            return Hero.MyHeroNavMeshAgent!.Speed;
        }
        Stick(0);
        Run(CsGameConfig.Instance.AccelerationRequiredMoveDuration);
        Assert.Equal(fast, Speed());
        // The notice now reaches a hero who has let go, and then one on a run that is only a tenth
        // of a second old. Both times it comes too late for the run that earned it.
        Stick(null);
        Run(.1f);
        Assert.NotEqual(fast, Speed());
        Stick(0);
        Run(.1f);
        Assert.NotEqual(fast, Speed());
    }

    [Fact]
    public void The_joystick_follows_the_direction_of_the_camera()
    {
        var camera = new Node("Camera") { Tag = "MainCamera" };
        camera.Add<Camera>();
        // With the camera turned by a quarter, the same stick angle that leads along Z in the
        // first test must lead along X.
        camera.Add<CsInGameCamera>().RightAndLeft = MathF.PI / 2;
        Run(.1f);
        Stick(MathF.PI / 2);
        Run(.5f);
        Assert.True(Place.X > 2 && MathF.Abs(Place.Z) < .5f, $"{Place}");
    }

    [Fact]
    public void A_walk_ends_within_its_range_and_a_blocked_hero_gives_up()
    {
        Hero.MoveToPos(new(8, 0, 0), 1, false);
        Until(() => Hero.IsStateIdle);
        Assert.InRange(Place.X, 6.9f, 7.2f);
        Assert.False(Sent<CEBMoveStartEventBody>().Single().isManualMoving);

        Hero.MoveToPosNear(new(-8, 0, 0), 1);
        Run(.2f);
        // The stopped agent plays the obstacle: the hero still has his order but gets no nearer.
        // Until returns how long it waited for him to give up.
        Hero.MyHeroNavMeshAgent!.Stopped = true;
        Run(.1f);
        Assert.InRange(Until(() => Hero.IsStateIdle), 25, 35);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Asking_for_the_way_to_another_nation_leaves_the_current_walk_as_it_is()
    {
        var envoy = Data.NpcInfoList.First(npc => npc.NpcType == (int)EnNpcType.NationTransmission);
        Data.MyHeroInfo!.LocationId = envoy.ContinentId;
        Hero.MoveToPos(new(8, 0, 0), 3, false);
        Run(.2f);
        // A nation other than the hero's own is reached through the envoy, who is on this
        // continent, so his position is the answer. The walk to 8 with range 3 must still end near
        // 5.
        Assert.Equal(envoy.Position, Hero.ChaseContinent(Data.MyHeroInfo.InitEntranceLocationParam + 1, envoy.ContinentId));
        Until(() => Hero.IsStateIdle);
        Assert.InRange(Place.X, 4.9f, 5.3f);
    }

    /// <summary>At first, a stunned hero still staggers.</summary>
    [Theory, InlineData(1, .6f, false), InlineData(1, .1f, false), InlineData(1, .1f, true), InlineData(2, .6f, true)]
    public void An_immobilized_hero_continues_once_free(int state, float sentAfter, bool isTapped)
    {
        Hero.NetEventHeroAbnormalStateEffectStart(1, state, 1, 1, 0, 2, 0, null);
        Run(sentAfter);
        if (isTapped)
            Hero.MoveByTouch(new(3, 0, 0), 1, true);
        else
            Hero.MoveToPos(new(3, 0, 0), 1, false);
        Run(1);
        Assert.Equal((default, CsHero.EnAnimStatus.Idle), (Place, Hero.GetAnimStatus()));
        // No second order is given, so he must have kept the first. It ends about 1 short of 3, so
        // at 1.5 he is still on his way and has to be running.
        Until(() => Place.X > 1.5f);
        Assert.Equal(CsHero.EnAnimStatus.Run, Hero.GetAnimStatus());
    }

    [Fact]
    public void The_new_position_of_an_idle_hero_who_was_pushed_is_reported()
    {
        Hero.Node.Position = new(.1f, 0, 0);
        // A push of .1 is too small to report, one to .4 is not. The report takes the form of a
        // whole move with start, position and end.
        Run(.2f);
        Assert.Empty(Sent());
        Hero.Node.Position = new(.4f, 0, 0);
        Run(.2f);
        Assert.Equal(
            [typeof(CEBMoveStartEventBody), typeof(CEBMoveEventBody), typeof(CEBMoveEndEventBody)],
            Sent().Select(e => e.GetType())
        );
    }

    /// <summary>Names can be seen, and tapped, from farther away than a target otherwise stays one.</summary>
    [Theory, InlineData(0), InlineData(-14)]
    public void The_hero_walks_to_a_tapped_NPC_and_talks(float from)
    {
        Hero.Node.Position = new(from, 0, 0);
        var talks = new List<int>();
        CsGameEventToUI.Instance.EventArrivalNpcByTouch += talks.Add;
        var npc = new Node("npc") { Tag = "Npc", Layer = App.Layer("Npc"), Position = new(10, 0, 0) };
        npc.Add<CapsuleCollider>();
        Scene.Answers["GetNpcId"] = _ => 7;
        CsTouchInfo.Instance.OnEventClickByTouch(default, npc, false);
        Until(() => Hero.IsStateIdle);
        Assert.InRange(Place.X, 7.4f, 7.7f);
        Assert.Equal([7], talks);
        Assert.Equal(npc, Hero.Target);

        // The talk button does the same without walking, and turns the hero. If a theme opens its own dialog, that takes precedence.
        Hero.Node.Angles = new(0, 180, 0);
        CsGameEventToIngame.Instance.OnEventRequestNpcDialog();
        // The NPC stands in the direction of positive X, which is an angle of 90 degrees.
        Assert.Equal(90, Hero.Node.Angles.Y, 1);

        var other = new Node("other") { Tag = "Npc", Layer = App.Layer("Npc"), Position = Place - new Vector3(1.5f, 0, 0) };
        other.Add<CapsuleCollider>();
        Run(.1f);
        CsGameEventToIngame.Instance.OnEventRequestNpcDialog();
        Assert.Equal(other, Hero.Target); // he is nearer
        talks.Clear();
        // The handler plays a theme that opens its own dialog on arrival. The flag must therefore
        // be looked at after this event and before the talk is announced.
        Hero.EventArrivalMoveByTouch += _ => Hero.IsQuestDialog = true;
        CsGameEventToIngame.Instance.OnEventRequestNpcDialog();
        Assert.Empty(talks);
    }

    [Fact]
    public void Routes_to_other_continents_begin_at_a_portal()
    {
        var portal = Data.PortalList.First(p => p.ContinentId == Data.MyHeroInfo!.LocationId && Data.GetPortal(p.LinkedPortalId) != null);
        Assert.Equal(portal.Position, Hero.ChaseContinent(1, Data.GetPortal(portal.LinkedPortalId)!.ContinentId));
        // An unknown continent yields the default position and no exception.
        Assert.Equal(default, Hero.ChaseContinent(1, 999));
    }

    [Fact]
    public void A_new_hero_replaces_the_old_one()
    {
        Hero.SetWayPoint(new(.5f, 0, 0), EnWayPointType.Move, 1);
        Assert.True(CsGameEventToIngame.Instance.OnEventCheckQuestAreaInHero());
        // The event singletons also serve the next hero. A handler or way point left behind by the
        // destroyed one would show up in the checks below.
        Hero.Node.DestroyNow();
        CsIngameData.Instance.ActiveScene = true;
        Enter();
        Run(.5f);
        Assert.True(CsGameEventToIngame.Instance.OnEventIsStateIdle());
        Assert.Null(Scenes.FindNode("WayPoint"));
        Assert.Empty(Errors);
    }
}
