/*
 * Runs a window at 30 frames per second and looks for newer files in each frame. A newer file
 * replaces the whole studio, so nothing read before lingers, while an arrow key only builds
 * another shot in the present one.
 */
using Raylib_cs;

namespace Shots;

/// <summary>Shows a shot or template in a window and updates it when a file is saved.</summary>
sealed class WatchCommand : ICommand
{
    public string Name => "watch";
    public string Help => "[NAME]  a screen in a window, rebuilt when a file is saved; the arrow keys switch screens";

    public bool Run(Arguments given)
    {
        var size = given.Size ?? new(1280, 720);
        using var glass = new Glass((int)size.X, (int)size.Y, "watch");
        Raylib.SetTargetFPS(30);
        // The earliest possible time makes the first round open a studio, which the code after the
        // condition relies on.
        var (wanted, saved, studio) = (given.Words.FirstOrDefault(), DateTime.MinValue, (Studio?)null);
        while (!Raylib.WindowShouldClose())
        {
            var step = Raylib.IsKeyPressed(KeyboardKey.Right) ? 1 : Raylib.IsKeyPressed(KeyboardKey.Left) ? -1 : 0;
            if (Newest() is var newest && newest > saved || step != 0)
            {
                if (newest > saved) studio = Open(studio);
                // Noted before building, so a faulty file is reported once and not in each frame
                // until it is saved again.
                saved = newest;
                try { wanted = Show(studio!, wanted, step, size); }
                catch (FormatException e) { Console.WriteLine(e.Message); }
            }
            studio!.App.Step(1 / 30f);
            glass.Frame(c => studio.Pages.Paint(studio.App, c));
        }
        Close(studio);
        return true;
    }

    static Studio Open(Studio? before)
    {
        Close(before);
        return new() { Faults = fault => Console.WriteLine(fault.Message) };
    }

    /// <summary>
    /// The studio disposes only of its app, so the pages must follow here, after the app that
    /// measures with them.
    /// </summary>
    static void Close(Studio? studio)
    {
        studio?.Dispose();
        studio?.Pages.Dispose();
    }

    static DateTime Newest() =>
        Directory
            .EnumerateFiles(ContentFolder.Home, "*", SearchOption.AllDirectories)
            .Where(f => Path.GetExtension(f) is ".ui" or ".svg" or ".tsv")
            .Max(File.GetLastWriteTimeUtc);

    /// <summary>
    /// Returns the name from which the next arrow key goes on. The index wraps: of 5 shots, left
    /// from 0 gives 4 and right from 4 gives 0. A name that matches no shot is built as a template;
    /// right then leads from -1 to the first shot.
    /// </summary>
    static string? Show(Studio studio, string? name, int step, Vector2 size)
    {
        var shots = studio.Shots();
        var index = shots.FindIndex(s => name is null || s.Name.Contains(name, StringComparison.OrdinalIgnoreCase));
        if (index < 0 && step == 0) studio.Build(Studio.Alone(name!, size));
        else studio.Build(shots[(index + step + shots.Count) % shots.Count] with { Size = size, Zoom = 1 });
        return index < 0 && step == 0 ? name : shots[(index + step + shots.Count) % shots.Count].Name;
    }
}
