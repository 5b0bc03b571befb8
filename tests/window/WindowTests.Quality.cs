/*
 * Checks how the world is drawn at different quality levels and when parts of it are broken or not
 * ready. The tests open a small window, let a WorldView draw into it, and then look at the log,
 * the number of draw calls or the pixels. Those with Wait set rely on a fixed number of frames,
 * while the stage test leaves it out to see the time before a model is built. Gist and Difference
 * reduce whole pictures to one comparable number.
 */
using Engine.Art;
using Engine.Window;
using SkiaSharp;
using PagePainter = Engine.Window.Pages;

namespace Tests.OnScreen;

public partial class WindowTests
{
    /// <summary>A picture in so few pixels that moving grass and the edges of shadows make no difference.</summary>
    static SKColor[] Gist(GameWindow window)
    {
        using var picture = window.Picture();
        // The mipmaps average large areas, so each of the 24 pixels stands for a whole region of
        // the window and not for a single sample.
        using var small = picture.Resize(new SKImageInfo(6, 4), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return small.Pixels;
    }

    /// <summary>
    /// Returns the greatest difference in any one colour channel of any pixel, so one region that
    /// is far off is not hidden by the others.
    /// </summary>
    static int Difference(SKColor[] a, SKColor[] b) =>
        a.Zip(b, (x, y) => Math.Max(Math.Abs(x.Red - y.Red), Math.Max(Math.Abs(x.Green - y.Green), Math.Abs(x.Blue - y.Blue)))).Max();

    /// <summary>A window over several large screens would need a picture that no graphics card can draw.</summary>
    [OnScreenFact]
    public void TheCalmestEdgesAreNotDrawnLargerThanPossible()
    {
        using var pages = new PagePainter(ContentFolder.Home);
        var log = new List<LogLine>();
        var app = new App(new() { Sources = [new FolderSource(ContentFolder.Home)], Metrics = pages, Log = log.Add });
        using var window = new GameWindow(app, pages, new() { Width = 480, Height = 270, FixedStep = 1 / 60f, Sound = false });
        var world = new WorldView(app);
        // The window itself stays small. Only the world is told to draw 11520 by 100 pixels, as
        // wide as three screens of 3840.
        window.World = (_, _) => world.Draw(11520, 100);
        app.Do(() =>
        {
            Quality.Level = 2;
            new Node("Camera").Add<Camera>();
        });
        window.Frame();
        // The log is the only witness here: a picture that could not be made would have to show up
        // in it.
        Assert.Empty(log);
    }

    [OnScreenFact]
    public void APlaceIsShownWithoutTheThingsThatCannotBe()
    {
        using var pages = new PagePainter(ContentFolder.Home);
        // Each file is wrong in its own way: odd uses an unknown colour, empty has no shapes,
        // stiff has a clip for a bone Tail though its only bone is Back, and the effect has an
        // unknown word.
        var files = new TextSource
        {
            ["places/yard.place"] = "like court\nput odd 0,0\nput empty 3,0",
            ["models/odd.model"] = "size shade=1\nball color=nowhere",
            ["models/empty.model"] = "size shade=1",
            ["models/stiff.model"] = "bone Back at=0,1,0\nclips stiff\ncolor grey 808080\nball Back color=grey size=.3",
            ["clips/stiff.clips"] = "clip Idle\n  0 Tail 10",
            ["effects.txt"] = "effect Odd time=1\n  glo size=1",
            ["GUI/Mirror.ui"] = "stage Mirror size=100",
        };
        var log = new List<LogLine>();
        var app = new App(new() { Sources = [files, new FolderSource(ContentFolder.Home)], Metrics = pages, Log = log.Add });
        using var window = new GameWindow(app, pages, new() { Width = 480, Height = 270, FixedStep = 1 / 60f, Sound = false });
        var world = new WorldView(app) { Wait = true };
        window.World = world.Draw;
        app.Do(() =>
        {
            new Node("Ground").Add<Landscape>().Location = "yard";
            new Node("Camera") { Position = new(0, 10, -20), Angles = new(15, 0, 0) }.Add<Camera>();
            foreach (var model in (string[])["odd", "stiff"])
            {
                var figure = new Node(model);
                figure.Add<Figure>().Location = model;
                figure.Add<Animator>().Play("Idle");
            }
            // The odd model is now used in the place, as a figure and on a stage, yet its colour
            // may be logged only once.
            new Node("Image", Assets.Get<Template>("GUI/Mirror").Create()).Add<Figure>().Location = "odd";
            new Node("Ring around the world").Add<Projector>().Size = 1e7f;
            Effect.Play("Odd", default);
        });
        for (var i = 0; i < 3; i++) window.Frame();
        // Three frames must give exactly three lines in this order, so nothing is reported again
        // with each frame. The empty model and the huge ring must add none.
        Assert.Collection(
            log,
            line => Assert.Contains("nowhere", line.Text),
            line => Assert.Contains("Tail", line.Text),
            line => Assert.Contains("\"glo\"", line.Text)
        );
        // The rest of the place must still be drawn.
        Assert.True(world.DrawCalls > 10);
    }

    [OnScreenFact]
    public void WeakMachinesSeeTheSameWorldWithLessWorkAsSoonAsTheOptionChanges()
    {
        using var pages = new PagePainter(ContentFolder.Home);
        var app = new App(new() { Sources = [new FolderSource(ContentFolder.Home)], Metrics = pages, Log = _ => { } });
        using var window = new GameWindow(app, pages, new() { Width = 480, Height = 270, FixedStep = 1 / 60f, Sound = false });
        var world = new WorldView(app) { Wait = true };
        window.World = world.Draw;
        app.Do(() =>
        {
            new Node("Ground").Add<Landscape>().Location = "places/village";
            new Node("Air").Add<Air>().Hour = 12;
            new Node("Camera") { Position = new(0, 10, -40), Angles = new(15, 0, 0) }.Add<Camera>();
        });
        // Goes from level 1 to 0 and back. ToArray runs the steps now and once, as Select alone
        // would draw the frames again at each access.
        var seen = new[] { 1, 0, 1 }.Select(level =>
        {
            app.Do(() => Quality.Level = level);
            for (var i = 0; i < 2; i++) window.Frame();
            return (Gist: Gist(window), world.DrawCalls);
        }).ToArray();

        // Level 0 may use at most three quarters of the draw calls: if level 1 needs 400, no more
        // than 300.
        Assert.InRange(seen[1].DrawCalls, 10, seen[0].DrawCalls * 3 / 4);
        Assert.Equal(seen[0].DrawCalls, seen[2].DrawCalls);
        // At least 1 proves that the option changes the picture, at most 30 that it is still the
        // same view.
        Assert.InRange(Difference(seen[0].Gist, seen[1].Gist), 1, 30);
        // Back at level 1, the picture may differ by 2 at most, as things may have moved since.
        Assert.InRange(Difference(seen[0].Gist, seen[2].Gist), 0, 2);
    }

    /// <summary>Until then, its picture would show whatever the graphics card had in that memory.</summary>
    [OnScreenFact]
    public void AStageStaysEmptyUntilItsModelCanBeDrawn()
    {
        using var pages = new PagePainter(ContentFolder.Home);
        var files = new TextSource
        {
            ["models/globe.model"] = "size shade=1\ncolor grey 808080\nball color=grey size=.3",
            ["Page.ui"] = "stage",
        };
        var app = new App(new() { Sources = [files, new FolderSource(ContentFolder.Home)], Metrics = pages });
        using var window = new GameWindow(app, pages, new() { Width = 480, Height = 270, FixedStep = 1 / 60f, Sound = false });
        var (world, hasPicture) = (new WorldView(app), false);
        window.World = world.Draw;
        // Wraps the world's own method to note whether the latest frame got a picture for the
        // stage.
        pages.StagePicture = (stage, gpu) =>
        {
            var picture = world.StagePicture(stage, gpu);
            hasPicture = picture is not null;
            return picture;
        };
        app.Do(() => new Node("Model", Assets.Get<Template>("Page").Create()).Add<Figure>().Location = "globe");
        window.Frame(); // only now, another thread begins to build the model
        Assert.False(hasPicture);
        // Frames must go on during the wait, because hasPicture is only set while one is drawn.
        Patience.Until(() => hasPicture, window.Frame);
    }
}
