/*
 * Draws a shaft of light at two quality levels and reads one row of pixels across it, to see that
 * it is visible but has soft edges.
 */
using Engine.Art;
using Engine.Window;
using PagePainter = Engine.Window.Pages;

namespace Tests.OnScreen;

public partial class WindowTests
{
    [OnScreenTheory]
    [InlineData(0), InlineData(1)]
    public void APillarOfLightHasNoEdgesLikeAGlass(int quality)
    {
        using var pages = new PagePainter(ContentFolder.Home);
        var files = new TextSource { ["effects.txt"] = "effect Pillar time=0\n  shaft color=60a0ff r=2.6 height=4.5 alpha=.55 power=1" };
        var app = new App(new() { Sources = [files, new FolderSource(ContentFolder.Home)], Metrics = pages, Log = _ => { } });
        using var window = new GameWindow(app, pages, new() { Width = 480, Height = 270, FixedStep = 1 / 60f, Sound = false });
        window.World = new WorldView(app) { Wait = true }.Draw;
        app.Do(() =>
        {
            Quality.Level = quality;
            var camera = new Node("Camera") { Position = new(0, 5, -11) };
            camera.Add<Camera>();
            camera.LookAt(new(0, 1, 0));
            Effect.Play("Pillar", default).Get<Effect>().Age = 1;
        });
        window.Frame();
        using var picture = window.Picture();
        int[] across = [.. Enumerable.Range(0, picture.Width).Select(x => (int)picture.GetPixel(x, 130).Red)];
        // The lower bound proves that the shaft is there at all, the upper one that it does not
        // glare.
        Assert.InRange(across.Max() - across.Min(), 15, 40);
        // Compares each pixel with the one four to its right. A hard edge would jump by more than
        // 8 within that distance.
        Assert.InRange(across.Zip(across.Skip(4), (one, next) => Math.Abs(one - next)).Max(), 1, 8);
    }
}
