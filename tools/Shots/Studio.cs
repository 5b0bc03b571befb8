using Engine.Window;
using SkiaSharp;

namespace Shots;

/// <summary>Builds screens from templates with their sample data, in the real toolkit, and makes pictures of them.</summary>
sealed class Studio : IDisposable
{
    public readonly string Home;
    public readonly Pages Pages;
    public readonly App App;

    /// <summary>The app's log, which tells of damaged files.</summary>
    public readonly List<LogLine> Log = [];

    /// <summary>Receives the faults of a shot, which is then built without the faulty parts.</summary>
    public Action<FormatException>? Faults { get; init; }

    /// <param name="home">The folder content/ if none is given.</param>
    public Studio(string? home = null, bool previews = true)
    {
        Home = home ?? ContentFolder.Home;
        Pages = new(Home);
        var texts = SampleWorld.Texts.Read(Home);
        App = new(new()
        {
            Sources = [new FolderSource(Home)],
            Metrics = Pages,
            Previews = previews,
            Translate = key => texts.GetValueOrDefault(key, key),
            Log = Log.Add,
        });
    }

    public void Dispose() => App.Dispose();

    /// <summary>
    /// The compositions of shots.ui and of shots/, which has one file per menu: name, size in units, pixels per unit, and the line that
    /// builds it.
    /// </summary>
    public List<Shot> Shots()
    {
        var shots = new List<Shot>();
        foreach (
            var line in Compositions()
                .SelectMany(file => Line.Read(Path.GetRelativePath(Home, file).Replace('\\', '/'), File.ReadAllText(file)))
        )
        {
            if (!line.Values.Remove("name", out var name)) throw line.Error("a shot needs a name");
            line.Values.Remove("zoom", out var zoom);
            var size = (line["size"] ?? "1280x720").Split('x');
            shots.Add(new(name, new(Rect.Number(size[0]), Rect.Number(size[1])), Rect.Number(zoom ?? "1"), line));
        }
        return shots;
    }

    IEnumerable<string> Compositions() =>
        Directory
            .EnumerateFiles(Home, "shots.ui")
            .Concat(
                Directory.Exists(Path.Combine(Home, "shots")) ? Directory.EnumerateFiles(Path.Combine(Home, "shots"), "*.ui").Order() : []
            );

    /// <summary>Clears the stage, sets the screen and builds the shot on it.</summary>
    public Node Build(Shot shot)
    {
        var root = App.Do(() => Put(shot));
        // By then, lists have found their length, and fading in is over.
        for (var i = 0; i < 5; i++) App.Step(.1f);
        return root;
    }

    Node Put(Shot shot)
    {
        App.SceneList.Clear(survivors: true);
        (App.Screen.Pixels, App.Screen.Zoom) = (shot.Size * shot.Zoom, 1 / Math.Min(shot.Size.X / 1280, shot.Size.Y / 720));
        shot.Line.Values["size"] = FormattableString.Invariant($"{shot.Size.X}x{shot.Size.Y}");
        return new Template(App, shot.Line, Faults).Create(name: shot.Name);
    }

    /// <summary>A single template on a plain background.</summary>
    public static Shot Alone(string location, Vector2 size, float zoom = 1) =>
        Of(location, $"box style=ground\n  {location}", size, zoom);

    public static Shot Of(string name, string text, Vector2 size, float zoom = 1) => new(name, size, zoom, Line.Read(name, text)[0]);

    /// <param name="part">Only this part of the screen, in units.</param>
    public void Save(string file, Area? part = null)
    {
        var scale = App.Screen.Scale;
        var area = part ?? Area.At(0, 0, App.Screen.Units.X, App.Screen.Units.Y);
        using var surface = SKSurface.Create(
            new SKImageInfo((int)MathF.Ceiling(area.Width * scale), (int)MathF.Ceiling(area.Height * scale))
        );
        surface.Canvas.Translate(-area.Left * scale, -area.Top * scale);
        Pages.Paint(App, surface.Canvas);
        Save(surface, file);
    }

    public static void Save(SKSurface surface, string file)
    {
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        using var stream = File.Create(file);
        data.SaveTo(stream);
        Console.WriteLine(file);
    }
}

sealed record Shot(string Name, Vector2 Size, float Zoom, Line Line);
