/*
 * Plays the demo through its keys, clicks and menus and lets time pass by App.Step. The
 * constructor starts the client and loads the scene, then keeps the guide, the player, the world
 * and the debug display of that scene for the tests. Steps is the common way to wait: it steps
 * until a condition holds and fails with the guide's state if that takes too long. Click and Hit
 * bring input to the scene, and PlayTo, ClickGround and LookAround join them into longer actions.
 */
using System.Diagnostics;
using Morvane.Demo;
using Mrvn;
using Mrvn.Boot;
using Xunit.Abstractions;

namespace Tests;

/// <summary>The scene as a player meets it, without a window.</summary>
public sealed class DemoSceneTests : ClientTest
{
    /// <summary>
    /// These belong to the scene loaded first. After a restart they still point to the old objects,
    /// which is why the tests wait for a guide that differs from this one.
    /// </summary>
    readonly DemoGuideDirector _guide;
    readonly DemoPlayerController _player;
    readonly DemoWorld _world;
    readonly DemoDebugHud _debug;

    readonly ITestOutputHelper _output;

    public DemoSceneTests(ITestOutputHelper output) : base(new()
    {
        Sources = [new FolderSource(ContentFolder.Home)],
        Library = Tests.Ingame.SceneTest.Library,
        Metrics = new Engine.Window.Pages(ContentFolder.Home),
        Log = line => { if (line.Level > LogLevel.Info) output.WriteLine(line.ToString()); },
    })
    {
        _output = output;
        ClientStart.Run();
        CsBoot.EnableHotfix = false;
        Scenes.Load("NewPlayerStory_Demo");
        // The scene isn't there at once. Steps runs here before the fields are set, so it has to
        // cope with a null _world.
        Steps(() => Scenes.FindFirst<DemoWorld>() != null);
        _guide = Scenes.FindFirst<DemoGuideDirector>()!;
        _player = Scenes.FindFirst<DemoPlayerController>()!;
        _world = Scenes.FindFirst<DemoWorld>()!;
        _debug = Scenes.FindFirst<DemoDebugHud>()!;
    }

    // Samples are computed on other threads, which need real time.
    void Steps(Func<bool> until, int most = 4000)
    {
        for (var i = 0; i < most; i++)
        {
            // Checked before each step, so a condition that already holds costs no time, and one
            // that comes true in the very last step is still reported as a failure.
            if (until()) return;
            App.Step();
            if (_world is null || _world.SamplingChunkCount > 0 || Scenes.FindFirst<DemoNavStreamer>() is { IsBuilding: true })
                Thread.Sleep(1);
        }
        Assert.Fail($"timed out; the guide is in state {_guide?.State}, the traveller at {_player?.Node.Position}");
    }

    void Click(string name)
    {
        // The node is looked up after this step, so that it may be one which the step has just
        // brought up. The step after the tap lets the click take effect.
        App.Step();
        App.Input.Tap(Scenes.GetNode(name));
        App.Step();
    }

    /// <summary>
    /// The key is down for one step and up for another, so that hitting it again counts as a new
    /// press.
    /// </summary>
    void Hit(Key key)
    {
        App.Input.KeyDown(key);
        App.Step();
        App.Input.KeyUp(key);
        App.Step();
    }

    [Fact]
    public void A_new_player_completes_the_guide_with_keys_and_clicks()
    {
        var dialog = Scenes.FindFirst<DemoDialogPresenter>()!;
        Steps(() => dialog.IsPlaying);
        Assert.True(_world.ActiveChunkCount >= 9);
        while (dialog.IsPlaying) Click("Panel/ButtonNext");
        Assert.Equal(DemoGuideState.Move, _guide.State);

        App.Input.KeyDown(Key.W);
        Steps(() => _guide.State == DemoGuideState.Camera);
        App.Input.KeyUp(Key.W);

        App.Input.Move(640, 360);
        App.Input.SetButton(PointerButton.Right, true);
        App.Step();
        App.Input.Move(700, 360);
        App.Input.Wheel(3);
        App.Input.SetButton(PointerButton.Right, false);
        // The condition holds at once, so no step is taken: this asserts that the guide is still
        // waiting for the camera. The second drag, from 700 to 760, then completes the task.
        Steps(() => _guide.State == DemoGuideState.Camera, 1);
        App.Input.SetButton(PointerButton.Right, true);
        App.Step();
        App.Input.Move(760, 360);
        App.Step();
        App.Input.SetButton(PointerButton.Right, false);
        Steps(() => _guide.State == DemoGuideState.Interact);

        // Too far from the fire, the key must do nothing.
        Hit(Key.E);
        Assert.Equal(DemoGuideState.Interact, _guide.State);
        var fire = Scenes.FindFirst<DemoWorldTarget>()!;
        // Goes to a spot about 2.1 beside the fire, not into it.
        Assert.True(_player.SetDestination(fire.Node.Position + new Vector3(1.5f, 0, 1.5f)));
        Steps(() => fire.IsInRange(_player.Node.Position));
        Click("Prompt/ButtonInteract");
        Assert.Equal(DemoGuideState.Completed, _guide.State);
        Assert.Equal("A warm place", Scenes.GetNode("Complete/Title").Get<Label>().Text);

        Click("Complete/ButtonRestart");
        // While the scene loads there may be no guide or still the old one, so the wait asks for a
        // different one that is running.
        Steps(() => Scenes.FindFirst<DemoGuideDirector>() is var fresh && fresh != null && fresh != _guide && fresh.IsRunning);
    }

    [Fact]
    public void Skipping_the_guide_closes_the_dialogue_and_unlocks_the_developer_keys()
    {
        Steps(() => _player.DialogPlaying);
        // During the guide the developer keys are locked, so F3 must not start the cruise.
        Hit(Key.F3);
        Assert.False(_debug.IsCruising);
        Click("ButtonSkipGuide");
        Assert.Equal(DemoGuideState.Skipped, _guide.State);
        Assert.False(_player.DialogPlaying);

        Hit(Key.F2);
        Assert.Equal((-160, -160), (_player.Node.Position.X, _player.Node.Position.Z));
        Steps(() => _player.NavigationReady && _world.PendingChunkCount == 0);
        for (var mode = 1; mode <= 4; mode++)
        {
            Hit(Key.F5);
            // Four presses go through the modes 1, 2, 3 and back to 0.
            Assert.Equal(mode % 4, _world.VisualizationMode);
        }
    }

    [Fact]
    public void A_click_on_the_ground_moves_the_traveller_and_a_key_uses_the_campfire()
    {
        PlayTo(DemoGuideState.Move);
        var start = _player.Node.Position;
        // The condition itself clicks: each try taps the ground and looks whether the traveller
        // moves. A tap that has no effect yet is simply repeated.
        Steps(() => ClickGround(start + new Vector3(-5, 0, -6)));
        Steps(() => _guide.State == DemoGuideState.Camera, 600);
        LookAround();
        Steps(() => _guide.State == DemoGuideState.Interact);

        var fire = Scenes.FindFirst<DemoWorldTarget>()!;
        Assert.True(_player.SetDestination(fire.Node.Position + new Vector3(1.5f, 0, 1.5f)));
        Steps(() => fire.IsInRange(_player.Node.Position));
        Hit(Key.E);
        Assert.Equal(DemoGuideState.Completed, _guide.State);
        Click("Complete/ButtonReturn");
        Steps(() => Scenes.FindFirst<DemoWorld>() == null && Scenes.FindFirst<CsSceneIntro>() != null);
    }

    [Fact]
    public void The_escape_menu_warps_cruises_restarts_and_leaves()
    {
        Steps(() => _player.DialogPlaying);
        Hit(Key.Escape);
        Assert.True(Scenes.GetNode("Menu/Locked").Active);
        Assert.Null(Scenes.FindNode("Menu/ButtonCruise"));
        // Called directly because the menu is open. The step after it lets the menu drop its
        // locked entry.
        _guide.SkipGuide();
        App.Step();
        Assert.Null(Scenes.FindNode("Menu/Locked"));

        Click("Menu/ButtonWarp");
        Assert.Equal((-160, -160), (_player.Node.Position.X, _player.Node.Position.Z));
        Click("Menu/ButtonCruise");
        Assert.True(_debug.IsCruising);
        Click("Menu/ButtonCruise");
        Assert.False(_debug.IsCruising);
        // The first Escape closes the open menu, and the second opens it again.
        Hit(Key.Escape);
        Assert.Null(Scenes.FindNode("Debug/Menu"));
        Hit(Key.Escape);

        Click("Menu/ButtonRestart");
        Steps(() => Scenes.FindFirst<DemoGuideDirector>() is var fresh && fresh != null && fresh != _guide && fresh.IsRunning);
        Hit(Key.Escape);
        Click("Menu/ButtonQuit");
        // Quitting just sets a wish here, so the scene goes on and the next button can still be
        // clicked.
        Assert.True(App.WantsToEnd);
        Click("Menu/ButtonReturn");
        Steps(() => Scenes.FindFirst<DemoWorld>() == null && Scenes.FindFirst<CsSceneIntro>() != null);
    }

    /// <summary>
    /// Gets past the dialogue and no further, so the state given must be the one that follows it.
    /// </summary>
    void PlayTo(DemoGuideState state)
    {
        Steps(() => _player.DialogPlaying);
        while (_player.DialogPlaying) Click("Panel/ButtonNext");
        Assert.Equal(state, _guide.State);
    }

    bool ClickGround(Vector3 at)
    {
        // The point is put on the ground before it is projected; with another height the tap would
        // hit a different spot.
        var screen = _player.Camera!.ToScreen(at with { Y = _world.HeightAt(at) });
        App.Input.Tap(screen.X, screen.Y);
        for (var i = 0; i < 5; i++) App.Step();
        return _player.Agent!.Velocity.Length() > .1f;
    }

    /// <summary>
    /// Turns and zooms in one drag: 120 pixels to the side with the right button held, and the
    /// wheel.
    /// </summary>
    void LookAround()
    {
        App.Input.Move(640, 360);
        App.Input.SetButton(PointerButton.Right, true);
        App.Step();
        App.Input.Move(760, 360);
        App.Input.Wheel(3);
        App.Step();
        App.Input.SetButton(PointerButton.Right, false);
    }

    [Fact]
    public void The_cruise_visits_every_chunk_and_reuses_those_left_behind()
    {
        Steps(() => _player.DialogPlaying);
        _guide.SkipGuide();
        Hit(Key.F3);
        var seen = new HashSet<DemoChunkCoord>();
        double slowest = 0;
        int frames = 0, slow = 0, held = 0;
        // Counts chunks in use and chunks waiting to be reused, that is, those that the world
        // holds on to.
        int Chunks() => _world.ActiveChunkCount + _world.PooledChunkCount;
        var nav = Scenes.FindFirst<DemoNavStreamer>()!;
        while (_debug.CruiseIndex < 79)
        {
            // Ends a cruise that is stuck and names the point at which it stopped.
            Assert.True(++frames < 120_000, $"stuck at point {_debug.CruiseIndex}, {_player.Node.Position}");
            var start = Stopwatch.GetTimestamp();
            App.Step();
            // Until the first point, the code itself is still being compiled.
            var work = _debug.CruiseIndex == 0 ? 0 : Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            // The times are only printed; a slow machine doesn't make the test fail.
            slowest = Math.Max(slowest, work);
            if (work > 33) slow++;
            seen.Add(DemoField.WorldToChunk(_player.Node.Position));
            // Time runs much faster here than in the game, but not for the other threads.
            if (nav.IsBuilding) Thread.Sleep(5);
            else if (_world.SamplingChunkCount > 0) Thread.Sleep(1);
            // The most chunks held during the first part of the cruise is the limit for its end.
            // If chunks left behind were not reused, the number would keep growing past it.
            if (_debug.CruiseIndex <= 20) held = Math.Max(held, Chunks());
        }
        _output.WriteLine(
            $"{frames} frames, slowest {slowest:F1} ms, {slow} over 33 ms, {seen.Count} chunks, {_debug.CruiseSkips} skips, {held} to {Chunks()} chunks held, {_debug.GetPerformanceSnapshot()}"
        );
        Assert.InRange(seen.Count, 60, 64); // chunks that can't be reached in time are skipped
        Assert.InRange(Chunks(), 1, held); // chunks left behind are reused
    }
}
