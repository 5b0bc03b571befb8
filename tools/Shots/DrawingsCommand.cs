/*
 * Paints the chosen drawings into a grid of equal cells and saves it as one picture. Run turns
 * each word into names with Named, sizes the surface by their number, and lets Draw fill one cell
 * per name, row by row.
 */
using Engine.Window;
using SkiaSharp;

namespace Shots;

/// <summary>One sheet with every drawing, large and small, to see whether a new one fits in.</summary>
sealed class DrawingsCommand : ICommand
{
    const int Columns = 10, Width = 126, Height = 116;

    public string Name => "drawings";
    public string Help =>
        "[FAMILY or NAME or GUI/SOME/LOCATION]... [--out FOLDER]  a sheet with all drawings, those of a family such as item, or single ones";

    public bool Run(Arguments given)
    {
        using var studio = new Studio();
        // Without words, the empty string serves as a beginning that every name has.
        var names = (given.Words.Count == 0 ? [""] : given.Words).SelectMany(word => Named(studio.Pages.Pictures, word)).ToList();
        // The rows are rounded up: 23 names give (23 + 9) / 10 = 3 rows, 348 pixels high.
        using var surface = SKSurface.Create(new SKImageInfo(Columns * Width, (names.Count + Columns - 1) / Columns * Height));
        surface.Canvas.Clear(studio.Pages.Theme.Color("slate"));
        for (var i = 0; i < names.Count; i++) Draw(studio, surface.Canvas, names[i], i % Columns * Width, i / Columns * Height);
        Studio.Save(surface, given.File(given.Words is [var family] && !family.Contains('/') ? "drawings-" + family : "drawings"));
        return true;
    }

    static IEnumerable<string> Named(Pictures pictures, string word)
    {
        // A location is resolved first, then an exact name, then a beginning. A name that others
        // begin with therefore yields only itself.
        if (word.Contains('/')) return [pictures.Resolve(word).Icon ?? throw new FormatException($"no drawing stands for '{word}'")];
        if (pictures.Has(word)) return [word];
        var family = pictures.Names.Where(name => name.StartsWith(word)).Order().ToList();
        return family.Count > 0 ? family : throw new FormatException($"no drawing starts with '{word}'");
    }

    static void Draw(Studio studio, SKCanvas canvas, string name, int x, int y)
    {
        // The small copy is 2.5 times smaller: 72 becomes 28.8, which from x + 90 ends at 118.8,
        // inside the cell's 126.
        var (pages, large) = (studio.Pages, name.StartsWith("sign-") ? 40 : 72);
        var paper = pages.Theme.Color("paper");
        pages.Pictures.Draw(canvas, name, SKRect.Create(x + 8, y + 10, large, large), paper);
        pages.Pictures.Draw(canvas, name, SKRect.Create(x + 90, y + 10, large / 2.5f, large / 2.5f), paper);
        using var ink = new SKPaint { IsAntialias = true, Color = paper };
        foreach (var (blob, dx, _) in pages.Type.Block(name, pages.Theme.Text("tiny"), Width - 12, 1).Lines[0].Runs)
            canvas.DrawText(blob, x + 8 + dx, y + Height - 14, ink);
    }
}
