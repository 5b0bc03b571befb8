/*
 * Checks that a client's screen looks the same whether its long-used painter or a new one draws
 * it. Note paints now and then, which gives the client's own painter a history. Every five minutes
 * ComparePictures paints both ways and reports a fault with two saved pictures.
 */
using SkiaSharp;
using Tests.Ingame;
using PagePainter = Engine.Window.Pages;

namespace Tests.Monkey;

// The players' screens. Pictures that were released after their page was closed are there again when it opens.
public sealed partial class MonkeyTests
{
    /// <summary>
    /// All clients share these, so Paint clears first. The 1280 is also used to turn a pixel's
    /// index into coordinates.
    /// </summary>
    readonly SKBitmap _screen = new(new SKImageInfo(1280, 720)), _fresh = new(new SKImageInfo(1280, 720));

    void Paint(SceneClient client) => Paint(client, client.Pages, _screen);

    static void Paint(SceneClient client, PagePainter pages, SKBitmap screen)
    {
        using var canvas = new SKCanvas(screen);
        canvas.Clear();
        pages.PaintKept(client.App, canvas, null);
    }

    /// <summary>The screen must look as if somebody painted it who has never painted anything else.</summary>
    void ComparePictures(SceneClient client)
    {
        using var anew = new PagePainter(ContentFolder.Home);
        // Must come before painting, so that the kept painter has to show the page anew.
        client.Pages.LeaveScreen();
        Paint(client);
        Paint(client, anew, _fresh);
        var (was, now) = (_screen.Pixels, _fresh.Pixels);
        var wrong = Enumerable.Range(0, was.Length).Where(i => Differ(was[i], now[i])).ToArray();
        if (wrong.Length < 200) return;
        var file = Path.Combine(Path.GetTempPath(), $"monkey-{Seed}-{_faults.Count}");
        Save(_screen, file + "-kept.png");
        Save(_fresh, file + "-fresh.png");
        // Index 3000 is the pixel 440,2.
        Fault("picture", $"{wrong.Length} pixels around {wrong[0] % 1280},{wrong[0] / 1280} are wrong, see {file}-*.png\n  {client.Do(State)}");

        // Differences of 8 in all three colours add up to 24 and still pass.
        static bool Differ(SKColor a, SKColor b) =>
            Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue) > 24;

        static void Save(SKBitmap screen, string file)
        {
            using var stream = File.Create(file);
            screen.Encode(stream, SKEncodedImageFormat.Png, 100);
        }
    }
}
