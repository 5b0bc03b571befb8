/*
 * Checks things that take time or follow a camera: tweens, motions, name plates in the world,
 * films and web pages. World.Steps moves the clock by fixed amounts, so positions and values can
 * be worked out exactly. Callbacks write to World.Heard, and Take returns what has been heard
 * since the last call, in order. Follower lets a test place nodes at the point in a step where
 * game units do it.
 */
namespace Engine.Tests;

public class MovementTests
{
    [Fact]
    public void A_tween_waits_runs_and_then_completes_or_is_killed()
    {
        using var w = new World();
        var popup = w.Create("box Page\n  box It at=bottom-left size=100").Get("It").Rect;
        w.App.Do(() =>
        {
            Tween.Move(popup, new(100, 0), .4f).With(Ease.Linear).After(.5f).Then(() => w.Heard.Add("moved"));
            Tween.Scale(popup, .5f, .4f).After(.5f).Then(() => w.Heard.Add("small"));
            // Set after the tween was made but before its wait is over: the tween starts from
            // where the node is then, 20 and not 0.
            popup.Position = new(20, 0);
        });
        w.Steps(4, .1f);
        Assert.Equal((20f, 1f), (popup.Position.X, popup.Scale));
        w.Steps(3, .1f);
        // After .7 s, .2 of the .4 s have run, so the position is halfway between 20 and 100.
        Assert.Equal(60, popup.Position.X, 1f);
        // Without With, the easing is not linear: it is already past .75, the middle between 1 and
        // .5.
        Assert.InRange(popup.Scale, .5f, .74f);
        w.Steps(3, .1f);
        Assert.Equal(("moved small", 100f, .5f), (w.Take(), popup.Position.X, popup.Scale));

        var (value, tween) = (0f, (Tween?)null);
        w.App.Do(() => tween = Tween.Value(popup, 0, 10, 1, v => value = v).With(Ease.Linear).Then(() => w.Heard.Add("never")));
        w.Steps(2, .1f);
        tween!.Kill();
        w.Steps(20, .1f);
        // The value stays where the tween was killed, 10 * .2 = 2, and Then is not called.
        // Destroying the node below ends a tween just as quietly.
        Assert.Equal(2, value, .01f);
        w.App.Do(() => Tween.Scale(popup, 0, 1).Then(() => w.Heard.Add("never")));
        popup.Node.DestroyNow();
        w.Steps(20, .1f);
        Assert.Equal("", w.Take());
    }

    /// <summary>
    /// Halfway, InQuad gives .5 * .5 = .25 and OutQuad 1 - .25 = .75, while OutBack overshoots its
    /// end. A tiny negative value would print as -0, so that sign is removed.
    /// </summary>
    [Theory]
    [InlineData(Ease.Linear, .5f)]
    [InlineData(Ease.InQuad, .25f)]
    [InlineData(Ease.OutQuad, .75f)]
    [InlineData(Ease.OutBack, 1.0877f)]
    public void Easings_go_their_ways_from_start_to_end(Ease ease, float middle) =>
        Assert.Equal(
            "0 " + middle.ToString("0.###") + " 1",
            string.Join(" ", new[] { 0, .5f, 1 }.Select(t => Tween.Shape(ease, t).ToString("0.###").Replace("-0", "0")))
        );

    [Fact]
    public void A_motion_plays_when_its_node_is_shown_or_when_it_is_called()
    {
        using var w = new World(("Ui/Panel.animator", "state Off\nstate Fade when=Fade"));
        var node = w.Create(
                "box Page\n  box It at=bottom-left size=100 motion='alpha 0:0 .5:1, y 0:0 1:60 | Fade: alpha 0:1 .2:.5' animator=Ui/Panel"
            )
            .Get("It");
        var (motion, foot) = (node.Get<Motion>(), new Vector2[4]);
        Assert.Equal(0, node.Rect.Alpha);
        w.Steps(11, .1f);
        node.Rect.Corners(foot);
        // The motion shifts what is seen by 60 but leaves Position alone, so code that places the
        // node does not conflict with it.
        Assert.Equal((1f, 60f, default), (node.Rect.Alpha, foot[0].Y, node.Rect.Position));
        // Entering the animator's state Fade starts the part of the motion with the same name.
        node.Get<Animator>().Set("Fade", true);
        w.Steps(5, .1f);
        Assert.Equal(.5f, node.Rect.Alpha);
        w.App.Do(() => motion.Play());
        Assert.Equal(0, node.Rect.Alpha);
    }

    // A camera at the origin that looks along z: at a distance of ten metres, one metre is 50 pixels.
    static Vector3 Project(Vector3 p) => new(640 + 500 * p.X / p.Z, 360 + 500 * p.Y / p.Z, p.Z);

    [Fact]
    public void Name_plates_follow_their_units()
    {
        using var w = new World();
        var hud = w.Create(
            "box Hud canvas=world class=Follower\n  box Monster\n    box Plate size=100x20 pivot=.5,0\n      button B at=fill"
        );
        var plate = hud.Get("Monster/Plate");
        w.App.Screen.Project = Project;

        // The canvas itself turns to the camera, which moves nothing on the screen.
        hud.Position = new(3, 4, 5);
        hud.LookAt(new(100, 4, 5));
        Assert.True(hud.Position.Near(new(3, 4, 5)) && hud.Forward.X > .9f);

        // As units do it: after all updates, in metres, and larger with distance.
        hud.Get<Follower>().Then = () => (plate.Position, plate.LocalScale) = (new(2, 1, 20), new(1.5f));
        w.App.Step();
        Assert.Equal((new Vector3(2, 1, 20), 1.5f, 20f), (plate.Position, plate.LocalScale.X, plate.Rect.Depth));
        var corners = new Vector2[4];
        plate.Rect.Corners(corners);
        // At 20 metres one metre is 25 pixels, so the foot of the plate is at 640 + 50, 360 + 25.
        // A unit is one pixel at ten metres, so the width is 100 * 1.5 / 2 = 75, half of it on
        // each side, and the height is 15.
        Assert.Equal((new Vector2(690 - 37.5f, 385), new Vector2(690 + 37.5f, 400)), (corners[0], corners[2]));
        Assert.Equal("B", w.App.Do(() => Ui.Hit(new(660, 390)))!.Name);

        hud.Get<Canvas>().LargestScale = 2;
        hud.Get<Follower>().Then = () => plate.Position = new(0, 0, 1);
        w.App.Step();
        plate.Rect.Corners(corners);
        // At one metre the plate would be far larger; LargestScale holds it at 2 * 100 pixels.
        Assert.Equal(200, corners[2].X - corners[0].X);

        hud.Get<Follower>().Then = () => plate.Position = new(0, 0, -5);
        w.App.Step();
        // Behind the camera the plate takes no presses, though its position can still be read.
        Assert.True(w.App.Do(() => Ui.Hit(new(660, 390))) == null);
        Assert.Equal(new Vector3(0, 0, -5), plate.Position);
    }

    [Fact]
    public void A_film_and_a_web_page_can_be_waited_for()
    {
        using var w = new World { ErrorsExpected = true };
        var page = w.Create("box Page\n  box Film class=Video\n  box Web class=WebView at=top-left size=100");
        var (film, web) = (page.Get<Video>("Film"), page.Get<WebView>("Web"));
        web.Finished += (status, address) => w.Heard.Add($"{status}:{address}");
        web.Failed += (code, _) => w.Heard.Add($"failed:{code}");
        web.ShouldClose += () => false;
        w.App.Input.OpenPage = address => w.Heard.Add("browser:" + address);
        w.App.Do(() =>
        {
            film.Prepare();
            web.Load("https://example.org/news");
            // Neither Prepare nor Load finishes within the call; the results arrive with the next
            // step.
            Assert.False(film.IsPrepared);
            Assert.Equal("", w.Take());
        });
        w.App.Step();
        Assert.True(film.IsPrepared);
        Assert.Equal("200:https://example.org/news", w.Take());

        w.App.Do(film.Play);
        web.IsShown = true;
        w.App.Input.Tap(web.Node);
        w.Steps(30, .1f);
        Assert.True(film.IsPlaying);
        // The film still plays after 3 s and has ended by itself after 4.1 s.
        w.Steps(11, .1f);
        Assert.False(film.IsPlaying);
        web.AskToClose();
        // ShouldClose answers false, so the page stays open.
        Assert.True(web.IsShown);
        w.App.Do(() => web.Load("file:///etc/passwd"));
        w.App.Input.Tap(web.Node);
        w.App.Step();
        // The first tap opens the loaded address in the browser. The file address is refused with
        // 400, and the tap after it opens nothing.
        Assert.Equal("browser:https://example.org/news failed:400", w.Take());
    }
}

public sealed class Follower : Component
{
    /// <summary>
    /// Tests replace this between steps; it runs again in each step until then.
    /// </summary>
    public Action Then = () => { };
    protected override void AfterUpdate() => Then();
}
