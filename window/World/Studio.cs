/*
 * Makes image files of models, clips and places by drawing them in a window and reading the screen
 * back. Sheet, Moves and View each open a window, create a renderer in it, which needs the
 * graphics context, hand camera, light and actors to Shot, and close the window. Shot therefore
 * needs a window that is already open. Moves calls it once per cell and joins the results into one
 * page.
 */
using Raylib_cs;

namespace Engine.Art;

using Color = Raylib_cs.Color;

/// <summary>Pictures for people who make models and clips.</summary>
public static class Studio
{
    public static readonly Light Light = new() { Zenith = new(.05f, .09f, .13f), Horizon = new(.16f, .22f, .26f), Glow = default, Cloud = default, Bloom = .2f };

    public static void Shot(Renderer r, CameraView c, Light l, Scenery? s, List<Actor> actors, float time, string file)
    {
        // EndDrawing swaps the buffers and the screen is read after that, so the same picture is
        // drawn into both of them.
        for (int i = 0; i < 2; i++) { Raylib.BeginDrawing(); r.Draw(c, l, s, actors, time); Raylib.EndDrawing(); }
        var image = Raylib.LoadImageFromScreen();
        // The full path gives a bare file name a directory too; without it CreateDirectory would
        // get an empty string and throw.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        Raylib.ExportImage(image, file);
        Raylib.UnloadImage(image);
    }

    static Actor Floor() => new Actor(Model.Load("stage"), default, 0).Show("", 0);

    /// <summary>One model from four sides; near shows the head.</summary>
    public static void Sheet(string name, string file, string clip, bool near, (string, string)[] choices)
    {
        Raylib.InitWindow(1280, 720, "World");
        var r = new Renderer(1280, 720, 2);
        var model = Model.Load(name, 2, choices);
        Console.WriteLine($"{name}: {model.Vertices.Length} vertices, {model.Indices.Length / 3} triangles, world quality {Model.Load(name, 1, choices).Vertices.Length}");
        // The height or .62 of the longer horizontal side, whichever is larger, so that long
        // models fit too: 2 high, 1 wide and 4 long at scale 1 gives 2.48.
        float h = MathF.Max(model.High.Y, MathF.Max(model.High.X - model.Low.X, model.High.Z - model.Low.Z) * .62f) * model.Scale;
        float[] yaws = [180, 215, 270, 0];
        int eye = model.Rig.Find("R_Eye");
        float top = eye >= 0 ? model.Rig.Bones[eye].Rest.Y * model.Scale : h * .8f;
        // Subtracting 1.5 centres the row: near, the four stand at -.93, -.31, .31 and .93. Each
        // is .3 seconds further into the clip than the one before.
        var list = yaws.Select((yaw, i) => new Actor(model, new((i - 1.5f) * (near ? .62f : h * .78f), 0, 0), yaw).Show(clip, .3f * i)).ToList();
        list.Add(Floor());
        var camera = near ? new CameraView(new(0, top + .25f, -6.4f), new(0, top - .02f, 0), 13) : new CameraView(new(0, h * .9f, -h * 6.6f), new(0, h * .5f, 0), 15);
        Shot(r, camera, Light, null, list, 0, file);
        Raylib.CloseWindow();
    }

    /// <summary>Every clip of a model as a row of eight moments, glued together below each other.</summary>
    public static void Moves(string name, string file, string only, float yaw, (string, string)[] choices)
    {
        const int cell = 200, count = 8;
        Raylib.InitWindow(cell, cell, "World");
        var r = new Renderer(cell, cell, 2);
        var model = Model.Load(name, 1, choices);
        // An empty string keeps all clips; otherwise names between the commas must match exactly,
        // spaces included.
        var clips = model.Moves.Values.Where(c => only == "" || only.Split(',').Contains(c.Name)).ToList();
        var page = Raylib.GenImageColor(cell * count, cell * clips.Count, Color.Black);
        float h = MathF.Max(model.Rig.Bones.Max(b => b.Rest.Y) * 1.3f, (model.High.X - model.Low.X) * .8f) * model.Scale;
        for (int row = 0; row < clips.Count; row++)
            for (int i = 0; i < count; i++)
            {
                var c = clips[row];
                // A loop ends where it began, so its eight moments leave out the end; other clips
                // include it. With 1.4 seconds, the last moment is 1.225 in a loop and 1.4
                // otherwise.
                var actor = new Actor(model, default, yaw).Show(c.Name, c.Length * i / (c.Loop ? count : count - 1), c.Name == "Run" ? 6 : c.Name == "Walk" ? 2 : 0);
                // Shot only writes files, so each cell passes through one beside the result: a.png
                // gives a.part.png.
                string part = Path.ChangeExtension(file, ".part.png");
                Shot(r, new CameraView(new(0, h * 1.2f, -h * 5.2f), new(0, h * .5f, 0), 18), Light, null, [actor, Floor()], 0, part);
                var image = Raylib.LoadImage(part);
                Raylib.ImageDraw(ref page, image, new Rectangle(0, 0, cell, cell), new Rectangle(i * cell, row * cell, cell, cell), Color.White);
                Raylib.UnloadImage(image);
                File.Delete(part);
            }
        Raylib.ExportImage(page, file);
        Console.WriteLine(string.Join(", ", clips.Select(c => $"{c.Name} {c.Length:0.00}s")));
        Raylib.CloseWindow();
    }

    /// <summary>A place as the camera behind a hero shows it.</summary>
    public static void View(string name, string file, string where, float yaw, float pitch, float distance, float hour)
    {
        Raylib.InitWindow(1280, 720, "World");
        var r = new Renderer(1280, 720, 2);
        var watch = System.Diagnostics.Stopwatch.StartNew();
        var place = new Place(name);
        Console.WriteLine($"{name}: {watch.ElapsedMilliseconds} ms, {place.Things.Count} things");
        var p = where.Split(',');
        var at = place.On(float.Parse(p[0]), float.Parse(p[1]));
        var hero = new Actor(Model.Load("gaia"), at, yaw).Show("Run", .1f, 6);
        Shot(r, CameraView.Follow(at, yaw, pitch, distance), Light.At(place.Day, hour), new Scenery(place, r), [hero], 3, file);
        Console.WriteLine($"{r.DrawCalls} draw calls");
        Raylib.CloseWindow();
    }
}
