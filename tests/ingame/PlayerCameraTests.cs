/*
 * Checks how the in-game camera follows the hero, turns and zooms, and what a tap or click through
 * its picture is taken to mean. In PlayerCameraTests, Camera() has to run before anything is aimed
 * or tapped, because positions are measured from its node and taps go to the middle of
 * Engine.Camera.Main. Pointer input reaches CsTouchInfo in two ways: some tests call OnPointerDown
 * and OnPointerUp themselves, others create the PanelTouch template and feed App.Input alone. The
 * picking tests put things on the line of sight and learn the outcome from EventClickByTouch.
 * DungeonCameraTests builds its own node and goes through the staged modes in one sequence.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;

namespace Tests.Ingame;

public class PlayerCameraTests : PlayerTest
{
    /// <summary>
    /// Builds the camera node and lets a second pass, so that the view has come to rest before a
    /// test measures yaw, zoom or offsets. The node needs the engine's Camera as well as the game's
    /// component.
    /// </summary>
    CsInGameCamera Camera()
    {
        var node = new Node("Main Camera") { Tag = "MainCamera" };
        node.Add<Camera>();
        var camera = node.Add<CsInGameCamera>();
        Run(1);
        return camera;
    }

    [Fact]
    public void The_camera_stays_behind_a_running_hero()
    {
        var camera = Camera();
        Assert.Equal(camera, CsIngameData.Instance.InGameCamera);
        Stick(MathF.PI / 2);
        Run(.5f);
        // The offset from the hero is taken after half a second of running, so the start of the
        // run does not count. From here on it may drift by less than two centimetres.
        var (way, at) = (camera.Node.Position - Place, camera.Node.Position);
        for (var frame = 0; frame < 30; frame++)
        {
            App.Step(1 / 60f);
            Assert.True(Vector3.Distance(way, camera.Node.Position - Place) < .02f, $"{way} {camera.Node.Position - Place}");
        }
        // Guards against a hero who stands still, for whom the loop would pass trivially. Thirty
        // frames are half a second, so 2 to 4 metres mean a speed of 4 to 8 metres per second.
        Assert.InRange(Vector3.Distance(at, camera.Node.Position), 2, 4);
        Assert.InRange(way.Length(), 6, 11);
        Assert.True(Vector3.Dot(camera.Node.Forward, Vector3.Normalize(-way)) > .95f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_view_swings_round_to_an_enemy_behind_it(bool isAutomatic)
    {
        var camera = Camera();
        Hero.SelectTargetEnemy(Monster(Ids.Monster.DewSlime, new(0, 0, -2)).Node, true);
        Run(3);
        // Automatic fighting and fighting by hand must both swing the view, so the mode is set
        // before the key press that starts the fight.
        CsIngameData.Instance.Fight = isAutomatic ? CsFight.None.Switch(EnBattleMode.Auto) : CsFight.None;
        Press(1);
        var yaw = camera.RightAndLeft;
        Run(.5f);
        // The remainder brings the difference into the range from -π to π, so a yaw that wraps
        // past a full turn is not taken for a big swing. A raw difference of 6, for example,
        // becomes about -0.28 and fails.
        Assert.InRange(MathF.Abs(MathF.IEEERemainder(camera.RightAndLeft - yaw, MathF.Tau)), 2, 4);
    }

    /// <summary>At the distance from which a blade strikes it. Its health is shown in the upper tenth of the picture.</summary>
    [Fact]
    public void The_head_of_every_monster_is_in_the_picture()
    {
        // The range is added to the monster's radius, so it is the gap between the hero and the
        // body's edge. Screen height counts from the bottom: in a picture 1000 pixels high, a head
        // at 950 lies above the limit of 900 and is reported.
        const float range = 1.8f, free = .9f;
        var camera = Camera();
        App.Do(camera.ResetCamera);
        Run(.1f);
        var view = camera.Camera!;
        // Offenders are collected instead of asserted one by one, so a single run names all the
        // monsters whose heads are cut off, with their height as a share of the picture.
        var hidden = new List<string>();
        foreach (var row in World.Build().monsters)
        {
            var monster = Monster(row.monsterId, Place + Hero.Node.Forward * (row.radius + range));
            var head = Place + Hero.Node.Forward * (row.radius + range) + Vector3.UnitY * monster.Node.Get<Figure>().Height;
            if (view.ToScreen(head).Y > free * view.Pixels.Y)
                hidden.Add($"{row.monsterId} {monster.Name}: {view.ToScreen(head).Y / view.Pixels.Y:0.00}");
            // Removed at once, so that the next monster does not share its place in front of the
            // hero.
            monster.Node.DestroyNow();
        }
        Assert.Empty(hidden);
    }

    [Fact]
    public void After_a_flight_the_player_has_his_own_view_again()
    {
        var camera = Camera();
        App.Do(() => camera.ChangeNewState(EnCameraMode.Camera2D));
        Run(1);
        // Read only after the 2D mode has had a second to settle, since this is the value that
        // must come back after the flight.
        var zoom = camera.Zoom;
        App.Do(() => camera.SetFlightCamera(EnCameraMode.CameraAuto));
        Run(1);
        // The flight changes the camera's own mode but must leave the player's choice in
        // CsIngameData alone. ResetCamera can then find it again.
        Assert.Equal(EnCameraMode.Camera2D, CsIngameData.Instance.CameraMode); // in case the flight ends in another place
        App.Do(camera.ResetCamera);
        Run(1);
        Assert.Equal((EnCameraMode.Camera2D, zoom), (camera.CameraMode, camera.Zoom));
    }

    [Fact]
    public void The_camera_stays_above_the_terrain_behind_the_hero()
    {
        var camera = Camera();
        Run(1);
        // The height difference is removed before normalizing, so the dot product in Height gives
        // metres along the ground.
        var behind = Vector3.Normalize((camera.Node.Position - Place) with { Y = 0 });
        // A ten-metre wall, three metres behind the hero.
        float Height(int i) => Vector3.Dot(new(i % 41 - 20, 0, i / 41 - 20), behind) > 3 ? 10 : -1;
        // The grid has 41 by 41 samples, one metre apart, and starts 20 metres before the hero on
        // both axes. Sample 840 (840 % 41 = 20, 840 / 41 = 20) therefore lies under him, gets the
        // product 0 and the height -1.
        var rocks = new Engine.Space.Terrain([.. Enumerable.Range(0, 41 * 41).Select(Height)], 41, 1, new(Place.X - 20, Place.Z - 20));
        new Node("Rocks") { Layer = App.Layer("Terrain") }.Add<GroundCollider>().Terrain = rocks;
        Run(2);
        var eye = camera.Node.Position;
        // The eye has to clear the terrain at its own spot by half a metre, whether it has risen
        // above the wall or moved in front of it. The next check makes sure that it still looks at
        // the hero, at a metre above his feet.
        Assert.InRange(eye.Y - rocks.HeightAt(eye.X, eye.Z), .5f, 12);
        Assert.True(Vector3.Dot(camera.Node.Forward, Vector3.Normalize(Place + Vector3.UnitY - eye)) > .95f);
    }

    [Fact]
    public void Fingers_turn_and_zoom_the_camera()
    {
        var camera = Camera();
        var touch = CsTouchInfo.Instance;
        // No touch panel exists here, so the test itself calls Update, once for each frame it
        // wants counted.
        void Frame()
        {
            App.Do(touch.Update);
            App.Step(1 / 60f);
        }
        // Steps a frame after the input, so that the finger's new state is there when Frame calls
        // Update.
        void Finger(Action action)
        {
            action();
            App.Step(1 / 60f);
        }
        var (yaw, zoom) = (camera.RightAndLeft, camera.Zoom);
        Finger(() => App.Input.Press(300, 300));
        touch.OnPointerDown();
        Frame();
        // Sixty moves of two pixels each. The drag has to be recognized by its total length, since
        // no single frame covers much.
        for (var x = 302; x <= 420; x += 2) // in each frame slower than the threshold
        {
            Finger(() => App.Input.Move(x, 300));
            Frame();
        }
        Assert.True(touch.DragByTouch);
        // 120 pixels at .004 radians each make .48.
        Assert.Equal(.48f, camera.RightAndLeft - yaw, 3);
        touch.OnPointerUp();
        Finger(() => App.Input.Release(420, 300));

        Finger(() => App.Input.Press(300, 300));
        touch.OnPointerDown();
        // The last argument numbers the finger. With a second finger down, the distance between
        // the two counts, and no longer the drag of one.
        Finger(() => App.Input.Press(400, 300, 1));
        touch.OnPointerDown();
        Frame();
        Finger(() => App.Input.Move(500, 300, 1));
        Frame();
        // The fingers were 100 pixels apart and are now 200 apart, so a pixel is worth .001 of
        // zoom.
        Assert.Equal(zoom + .1f, camera.Zoom, 2);
        Finger(() => App.Input.Move(1200, 300, 1));
        Frame();
        // Another 700 pixels would add .7 at that rate, but the zoom stops at its upper limit.
        Assert.Equal(1.28f, camera.Zoom, 3);
        touch.OnPointerUp();
    }

    [Theory]
    [InlineData(PointerButton.Left), InlineData(PointerButton.Right)]
    public void A_quick_drag_within_a_long_frame_turns_the_camera_by_its_length(PointerButton button)
    {
        var (camera, touch, taps) = (Camera(), CsTouchInfo.Instance, 0);
        // Counts taps, because a press and release within one frame could be mistaken for one in
        // spite of the 100 pixels between them.
        touch.EventClickByTouch += (_, _, _) => taps++;
        Assets.Get<Template>("GUI/MainUI/PanelTouch").Create();
        Frame();
        var yaw = camera.RightAndLeft;
        for (var i = 1; i <= 18; i++) // more than once around the hero
        {
            Down(300, 300);
            // Press, move and release all come before the next Frame(), so the whole movement must
            // be worked out from a single step.
            App.Input.Move(400, 300);
            App.Input.WaitForFrame();
            Up(400, 300);
            Frame();
            // The yaw starts again at 6.28, not at the exact full turn. From a yaw of 0, the
            // sixteenth drag gives 6.4 and is expected as .12.
            Assert.Equal((yaw + .4f * i) % 6.28f, camera.RightAndLeft, 3);
        }
        // One more frame without input must change nothing: no leftover turning, no touch still
        // held, and no tap reported.
        yaw = camera.RightAndLeft;
        Frame();
        Assert.Equal((0, false, false, yaw), (taps, touch.Touching, touch.DragByTouch, camera.RightAndLeft));

        void Down(float x, float y)
        {
            // SetButton carries no position, so the pointer is moved first. Otherwise the way back
            // from 400 to 300 would fall into the next drag.
            App.Input.Move(x, y);
            if (button == PointerButton.Left) App.Input.Press(x, y);
            else App.Input.SetButton(button, true);
        }

        void Up(float x, float y)
        {
            if (button == PointerButton.Left) App.Input.Release(x, y);
            else App.Input.SetButton(button, false);
        }

        void Frame() => App.Step(1 / 60f);
    }

    [Fact]
    public void A_click_while_the_right_button_is_held_leaves_the_view_where_it_is()
    {
        var camera = Camera();
        Assets.Get<Template>("GUI/MainUI/PanelTouch").Create();
        App.Input.Move(300, 300);
        App.Input.SetButton(PointerButton.Right, true);
        Run(.1f);
        // Taken while the right button is already held, so any jump caused by the left button
        // going down or up at the same spot would show.
        var (yaw, pitch) = (camera.RightAndLeft, camera.UpAndDown);
        App.Input.Press(300, 300);
        Run(.1f);
        App.Input.Release(300, 300);
        Run(.1f);
        Assert.Equal((yaw, pitch), (camera.RightAndLeft, camera.UpAndDown));
        // The right button must still be in charge after the click: 100 pixels turn the view by .4
        // as usual.
        App.Input.Move(400, 300);
        Run(.1f);
        Assert.Equal(yaw + .4f, camera.RightAndLeft, 3);
    }

    [Theory, InlineData(PointerButton.Left), InlineData(PointerButton.Right)]
    public void The_wheel_zooms_at_once_also_while_a_button_turns_the_camera(PointerButton button)
    {
        var camera = Camera();
        Assets.Get<Template>("GUI/MainUI/PanelTouch").Create();
        App.Input.Move(300, 300);
        Run(.1f);
        if (button == PointerButton.Left) App.Input.Press(300, 300);
        else App.Input.SetButton(button, true);
        Run(.1f);
        // This first move gets the drag going, so that the wheel below is turned in the middle of
        // it.
        App.Input.Move(400, 300);
        Run(.1f);
        var (yaw, zoom) = (camera.RightAndLeft, camera.Zoom);
        App.Input.Wheel(1);
        App.Input.Move(500, 300);
        Run(.1f);
        // Compared without tolerance: one notch is worth .06, and the zoom must have arrived there
        // in a tenth of a second instead of gliding towards it.
        Assert.Equal((yaw + .4f, zoom + .06f), (camera.RightAndLeft, camera.Zoom));
    }

    [Fact]
    public void The_mark_of_a_thing_is_not_hidden_inside_it()
    {
        // Room between a thing's stated height and the lower edge of its mark. A thing with a
        // height of 1 may have a figure up to 1.35 high; one of 1.4 would reach into the mark and
        // is listed. Templates without a Figure are passed over.
        const float MarkBottom = .35f;
        var things = Data.ContinentList.SelectMany(land => land.ContinentObjectArrangeList).Select(place => place.ObjectId).Distinct();
        Assert.Empty(things.Select(id => Data.GetContinentObject(id)!).Where(thing =>
            Assets.Get<Template>("Prefab/InteractionObject/" + thing.TemplateName).Create().Find<Figure>() is { } figure
            && figure.Height > thing.Height + MarkBottom
        ).Select(thing => thing.TemplateName));
    }

    [Theory]
    [InlineData(Ids.Object.Herb, 1.57f)] // its mark
    [InlineData(Ids.Object.Beacon, 3), InlineData(Ids.Object.Beacon, .3f)]
    public void A_tap_on_any_part_of_a_thing_or_on_its_mark_means_the_thing(int id, float up)
    {
        // The thing comes from a main quest of type 4 that targets it, and that quest is made the
        // current one below, so that the thing is wanted and can carry its mark.
        var camera = Camera();
        var quest = Data.MainQuestList.First(quest => quest is { Type: 4 } && quest.TargetContinentObject?.ObjectId == id);
        var thing = Assets.Get<Template>("Prefab/InteractionObject/" + quest.TargetContinentObject!.TemplateName).Create();
        thing.Add<CsInteractionObject>().Init(
            99,
            Data.ContinentList.SelectMany(land => land.ContinentObjectArrangeList)
                .First(place => place.ObjectId == quest.TargetContinentObject.ObjectId),
            ""
        );
        App.Do(() => CsMainQuestManager.Instance.Init(new() { no = quest.GetMainQuestNo() }));
        Run(1.5f);
        // Placed once the camera has settled. The line of sight then meets the thing `up` metres
        // above its foot, which chooses the part that is tapped.
        thing.Position = camera.Node.Position + camera.Node.Forward * 5 - Vector3.UnitY * up;
        Node? tapped = null;
        CsTouchInfo.Instance.EventClickByTouch += (_, go, _) => tapped = go;
        var middle = Engine.Camera.Main!.Pixels / 2;
        App.Input.Press(middle.X, middle.Y);
        App.Step(1 / 60f);
        CsTouchInfo.Instance.OnPointerDown();
        CsTouchInfo.Instance.OnPointerUp();
        Assert.Equal(thing, tapped);
    }

    [Theory]
    [InlineData(0, 0, true), InlineData(12, 0, true), InlineData(20, 0, false)]
    [InlineData(0, .3f, true), InlineData(4, .3f, true), InlineData(8, .3f, false)]
    public void A_finger_that_hardly_moves_taps(int way, float seconds, bool taps)
    {
        var camera = Camera();
        var thing = new Node("thing")
        {
            Tag = "Monster",
            Layer = App.Layer("Monster"),
            Position = camera.Node.Position + camera.Node.Forward * 5,
        };
        thing.Add<SphereCollider>().Radius = 1;
        var heard = new List<(Node?, bool)>();
        CsTouchInfo.Instance.EventClickByTouch += (_, go, twice) => heard.Add((go, twice));
        var middle = Engine.Camera.Main!.Pixels / 2;
        // Tapping twice in a row also checks the flag for a double tap: false for the first, true
        // for the second. If the finger slips too far, neither may be heard.
        for (var i = 0; i < 2; i++)
        {
            App.Input.Press(middle.X, middle.Y);
            App.Step(1 / 60f);
            CsTouchInfo.Instance.OnPointerDown();
            CsTouchInfo.Instance.Update();
            Run(seconds);
            App.Input.Move(middle.X + way, middle.Y);
            App.Step(1 / 60f);
            CsTouchInfo.Instance.Update();
            CsTouchInfo.Instance.OnPointerUp();
            App.Input.Release(middle.X + way, middle.Y);
            App.Step(1 / 60f);
        }
        Assert.Equal(taps ? [(thing, false), (thing, true)] : [], heard);
    }

    /// <summary>The hero may have to escape to the ground behind him. A finger is less exact, and can't send the hero there.</summary>
    [Theory, InlineData(.6f, true, "boar"), InlineData(1.7f, true, "ground"), InlineData(1.7f, false, "boar")]
    public void A_click_means_a_monster_only_where_he_is_seen(float up, bool isMouse, string expected)
    {
        App.Input.IsMouse = isMouse;
        var eye = Camera().Node;
        new Node("ground") { Tag = "NavMesh", Position = eye.Position + eye.Forward * 12 }.Add<SphereCollider>();
        var boar = Assets.Get<Template>("Prefab/MonsterObject/boar").Create(at: eye.Position + eye.Forward * 6 - up * Vector3.UnitY);
        boar.Name = "boar";
        // The collider is wider than the body. At 1.7 metres above the boar's foot the line of
        // sight still passes through this sphere of radius 2, but no longer meets the animal
        // itself, so a mouse click goes through to the ground.
        boar.Add<SphereCollider>().Radius = 2;
        Assert.Equal(expected, Tap());
    }

    /// <summary>They need less room than they fill. The hero would go to the ground behind them.</summary>
    [Theory]
    [InlineData("Head", 12, "giant"), InlineData("Tail1", 12, "giant"), InlineData("Head", 5, "ground"), InlineData(null, 12, "ground")]
    public void A_click_on_any_part_of_a_giant_means_him(string? part, float ground, string expected)
    {
        App.Input.IsMouse = true;
        var eye = Camera().Node;
        new Node("ground") { Tag = "NavMesh", Position = eye.Position + eye.Forward * ground }.Add<SphereCollider>();
        // Starts nine metres below the line of sight. Without a chosen part he stays there, and
        // the click must go past him to the ground.
        var giant = Monster(Ids.Monster.Tyrant, eye.Position + eye.Forward * 8 - Vector3.UnitY * 9).Node;
        giant.Name = "giant";
        Run(1.2f); // a new monster can't be attacked yet
        // Shifts the whole giant so that the chosen bone lies on the line of sight, eight metres
        // away. Ground at 12 metres is behind him; ground at 5 metres is in front and gets the
        // click.
        if (part != null)
            giant.Position += eye.Position + eye.Forward * 8 - giant.Get<Figure>().Bone(part)!.Position;
        Assert.Equal(expected, Tap());
    }

    [Fact]
    public void A_parked_wagon_can_be_tapped_at_its_top()
    {
        var eye = Camera().Node;
        new Node("ground") { Tag = "NavMesh", Position = eye.Position + eye.Forward * 12 }.Add<SphereCollider>();
        var cart = Assets.Get<Template>("Prefab/CartObject/cart").Create().Add<CsCartObject>();
        cart.Init(new PDMainQuestCartInstance { instanceId = 5, cartId = Ids.Cart.Supper });
        cart.ChangeRiding(false);
        // Adding the cart's own forward direction makes the line of sight meet it a metre behind
        // its origin, 1.8 metres up. The expected name is the instance id given to Init.
        cart.Node.Position = eye.Position + eye.Forward * 6 + cart.Node.Forward - 1.8f * Vector3.UnitY;
        Assert.Equal("5", Tap());
    }

    /// <summary>A rider would hide much of the way ahead.</summary>
    [Theory, InlineData(true, "ground"), InlineData(false, "hero")]
    public void For_a_mouse_the_hero_covers_nothing(bool isMouse, string expected)
    {
        App.Input.IsMouse = isMouse;
        var eye = Camera().Node;
        new Node("ground") { Tag = "NavMesh", Layer = App.Layer("Object"), Position = eye.Position + eye.Forward * 6 }.Add<SphereCollider>();
        // A plain sphere takes the hero's role, one metre nearer than the ground and in the same
        // layer. What sets it apart is its tag and being MyHeroTransform.
        Data.MyHeroTransform = new Node("hero") { Tag = "Player", Layer = App.Layer("Object"), Position = eye.Position + eye.Forward * 5 };
        Data.MyHeroTransform.Add<SphereCollider>();
        Assert.Equal(expected, Tap());
    }

    /// <summary>Taps the middle of the screen. Returns the name of what is meant.</summary>
    string Tap()
    {
        // Single also fails if the tap is reported twice or not at all.
        var heard = new List<string>();
        CsTouchInfo.Instance.EventClickByTouch += (_, go, _) => heard.Add(go!.Name);
        TapMiddle();
        return Assert.Single(heard);
    }

    /// <summary>
    /// Plays one short tap. The press needs a frame before OnPointerDown, and the release another
    /// one, so that the input is back to rest afterwards.
    /// </summary>
    void TapMiddle()
    {
        var at = Engine.Camera.Main!.Pixels / 2;
        App.Input.Press(at.X, at.Y);
        App.Step(1 / 60f);
        CsTouchInfo.Instance.OnPointerDown();
        CsTouchInfo.Instance.Update();
        CsTouchInfo.Instance.OnPointerUp();
        App.Input.Release(at.X, at.Y);
        App.Step(1 / 60f);
    }
}

/// <summary>The camera of story dungeons: its own view, and its staged modes.</summary>
public class DungeonCameraTests : PlayerTest
{
    [Fact]
    public void A_camera_mode_applies_and_restores_all_its_settings()
    {
        // Set before the camera is created, so that it starts out with the view of a story
        // dungeon.
        CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.Story;
        var node = new Node("Main Camera") { Tag = "MainCamera" };
        node.Add<Camera>();
        var camera = node.Add<CsInGameDungeonCamera>();
        Run(3);
        Assert.Equal(40, node.Get<Camera>().FieldOfView);

        App.Do(() => camera.ChangeDungeonCameraState(EnCameraPlay.BossDead));
        // Slow motion must end with the next mode, which sets the time scale back to 1 below.
        // Time.Scale is read inside App.Do, like the other calls that depend on the app.
        Assert.Equal(.5f, App.Do(() => Time.Scale));
        App.Do(() => camera.ChangeDungeonCameraState(EnCameraPlay.EnterAction1));
        Assert.Equal((1f, 1.25f), (App.Do(() => Time.Scale), camera.Zoom));
        Assert.Equal(2, node.Get<Camera>().Lens); // the hero is in focus
        Run(1.2f);
        Assert.Equal(1.25f, camera.Zoom); // it waits for the hero to run in
        // The zoom is held for at least 1.2 seconds and has reached its end value 2.7 seconds
        // after the mode began.
        Run(1.5f);
        Assert.Equal(1.05f, camera.Zoom, .001f);

        App.Do(() => camera.ChangeDungeonCameraState(EnCameraPlay.AttackRush));
        // In this mode the camera stays where it is: the hero runs for half a second and the
        // position must be exactly the same.
        var at = node.Position;
        Stick(MathF.PI / 2);
        Run(.5f);
        Assert.Equal(at, node.Position);
        App.Do(() => camera.ChangeDungeonCameraState(EnCameraPlay.Normal));
        // Returning to the normal mode drops the focus at once, while the zoom gets time to glide
        // to the dungeon's own value.
        Assert.Equal(0, node.Get<Camera>().Lens);
        Run(2.5f);
        Assert.Equal(1.15f, camera.Zoom, .001f);
    }
}
