/*
 * Compares the PNG files that two folders have in common by name, and prints a line for each pair
 * that differs. Run pairs the files, and Same compares first the sizes and then the pixels. A
 * picture that only the first folder has is passed over, and one that only the second has isn't
 * looked for.
 */
using SkiaSharp;

namespace Shots;

/// <summary>Reports which pictures of two folders differ, and where.</summary>
sealed class CompareCommand : ICommand
{
    public string Name => "compare";
    public string Help => "FOLDER FOLDER [--near 3]  which pictures have changed, with the number of pixels and the rectangle around them";

    public bool Run(Arguments given)
    {
        if (given.Words is not [var before, var after]) throw new FormatException("compare needs two folders");
        var (same, near) = (true, (int)given.Number("near", 3));
        // The &= calls Same even after a difference was found, so one run lists them all.
        foreach (var file in Directory.GetFiles(before, "*.png").Order())
            if (Path.Combine(after, Path.GetFileName(file)) is var other && File.Exists(other))
                same &= Same(Path.GetFileName(file), file, other, near);
        return same;
    }

    static bool Same(string name, string before, string after, int near)
    {
        using var a = SKBitmap.Decode(before);
        using var b = SKBitmap.Decode(after);
        if (a.Info.Size != b.Info.Size) return Tell($"{name}: {a.Width}x{a.Height} became {b.Width}x{b.Height}");
        var (pixels, area) = (0, SKRectI.Empty);
        for (var y = 0; y < a.Height; y++)
            for (var x = 0; x < a.Width; x++)
            {
                // The limit is for the sum of three channels, without alpha: with 3, a change of
                // 1,1,1 passes and one of 2,2,0 counts.
                if (Far(a.GetPixel(x, y), b.GetPixel(x, y)) <= near) continue;
                // The first pixel starts the rectangle, as a union with the empty one would pull
                // in the corner 0,0. Right and bottom are exclusive: one pixel at 5,7 gives 5,7 to
                // 6,8.
                area = pixels++ == 0 ? SKRectI.Create(x, y, 1, 1) : SKRectI.Union(area, SKRectI.Create(x, y, 1, 1));
            }
        return pixels == 0 || Tell($"{name}: {pixels} pixels in {area.Left},{area.Top} to {area.Right},{area.Bottom}");
    }

    static bool Tell(string difference)
    {
        Console.WriteLine(difference);
        return false;
    }

    static int Far(SKColor a, SKColor b) => Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue);
}
