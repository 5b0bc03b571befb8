using SkiaSharp;

namespace Shots;

/// <summary>One sheet with every drawing, large and small, to see whether a new one fits in.</summary>
sealed class DrawingsCommand : ICommand
{
    const int Columns = 10, Width = 126, Height = 116;

    public string Name => "drawings";
    public string Help => "[FAMILY] [--out FOLDER]  a sheet with all drawings, or those of a family such as item or sign";

    public bool Run(Arguments given)
    {
        using var studio = new Studio();
        var family = given.Words.FirstOrDefault("");
        var names = Directory.GetFiles(Path.Combine(studio.Home, "pictures"), family + "*.svg").Select(f => Path.GetFileNameWithoutExtension(f)).Order().ToList();
        if (names.Count == 0) throw new FormatException($"no drawing starts with '{family}'");
        using var surface = SKSurface.Create(new SKImageInfo(Columns * Width, (names.Count + Columns - 1) / Columns * Height));
        surface.Canvas.Clear(studio.Pages.Theme.Color("slate"));
        for (var i = 0; i < names.Count; i++) Draw(studio, surface.Canvas, names[i], i % Columns * Width, i / Columns * Height);
        Studio.Save(surface, given.File("drawings" + (family == "" ? "" : "-" + family)));
        return true;
    }

    static void Draw(Studio studio, SKCanvas canvas, string name, int x, int y)
    {
        var (pages, large) = (studio.Pages, name.StartsWith("sign-") ? 40 : 72);
        var paper = pages.Theme.Color("paper");
        pages.Pictures.Draw(canvas, name, SKRect.Create(x + 8, y + 10, large, large), paper);
        pages.Pictures.Draw(canvas, name, SKRect.Create(x + 90, y + 10, large / 2.5f, large / 2.5f), paper);
        using var ink = new SKPaint { IsAntialias = true, Color = paper };
        foreach (var (blob, dx, _) in pages.Type.Block(name, pages.Theme.Text("tiny"), Width - 12, 1).Lines[0].Runs)
            canvas.DrawText(blob, x + 8 + dx, y + Height - 14, ink);
    }
}
