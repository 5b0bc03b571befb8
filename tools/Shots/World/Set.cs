/*
 * Holds a hidden window, an App and a WorldView, and offers the steps to build a scene and take
 * its picture. A caller runs Clear, Ground, Put and Look inside App.Do, then calls Picture or Save
 * outside it. Look moves the camera that the latest Clear created, so it must come after Clear.
 * Raylib has a single window per process, so dispose one Set before making the next.
 */
using Engine.Art;
using Engine.Window;
using Raylib_cs;

namespace Shots.World;

/// <summary>An app in its own window whose scene is built line by line, for pictures of the world.</summary>
sealed class Set : IDisposable
{
    public readonly App App;
    public readonly WorldView View;
    readonly int _width, _height;
    Camera _camera = null!;

    public Set(int width = 1280, int height = 720, Library? library = null, int quality = 2)
    {
        (_width, _height) = (width, height);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Raylib reads these flags when the window opens, so they must be set before InitWindow.
        Raylib.SetConfigFlags(ConfigFlags.HiddenWindow);
        Raylib.InitWindow(width, height, "Studio");
        // Only errors: warnings would just list the game's classes, which this tool doesn't contain.
        App = new(
            new()
            {
                Sources = [new FolderSource(ContentFolder.Home)],
                Library = library,
                Log = line =>
                {
                    if (line.Level == LogLevel.Error)
                        Console.Error.WriteLine(line.Text);
                },
            }
        );
        App.Screen.Pixels = new(width, height);
        View = new(App) { Wait = true };
        App.Do(() => Quality.Level = quality);
        // Gives _camera its first value, so Look works even if the caller never clears.
        App.Do(Clear);
    }

    public int DrawCalls => View.DrawCalls;

    /// <summary>An empty scene with a camera.</summary>
    public void Clear()
    {
        foreach (var node in Scenes.Active.Nodes) node.DestroyNow();
        _camera = new Node("Camera").Add<Camera>();
    }

    /// <summary>A place at an hour, or the studio's own floor.</summary>
    public Place? Ground(string place, float hour, string floor = "stage")
    {
        // An empty place name means the studio: the hour is ignored and null is returned, which
        // tells callers that there are no ground heights to ask for.
        if (place == "") new Node("Floor").Add<Figure>().Location = floor;
        if (place == "") return null;
        var land = new Node("Land").Add<Landscape>();
        land.Location = place;
        new Node("Air").Add<Air>().Hour = hour;
        foreach (var t in land.Place!.Things.Where(t => t.Model.Name == "portal")) Effect.Play("gate", t.At, yaw: t.Yaw);
        return land.Place;
    }

    /// <summary>
    /// Takes "name" or "name@variant" and stops with an error when the model can't be read, so
    /// callers can use the figure's model without a check.
    /// </summary>
    public static (Figure Figure, Animator Animator) Put(string model, string choices, Vector3 at, float yaw, float detail = 2)
    {
        var node = new Node(model) { Position = at, Rotation = Pose.Yaw(yaw) };
        var figure = node.Add<Figure>();
        var parts = model.Split('@');
        (figure.Location, figure.Variant, figure.Choices, figure.Detail) = (parts[0], parts.Length > 1 ? parts[1] : "", choices, detail);
        if (figure.Model is null) throw new FormatException($"{model} cannot be read");
        return (figure, node.Add<Animator>());
    }

    public void Look(CameraView view, float lens = 0)
    {
        _camera.Node.Position = view.Eye;
        _camera.Node.LookAt(view.Target);
        (_camera.FieldOfView, _camera.Focus, _camera.Lens) = (view.Fov, view.Target, lens);
    }

    /// <summary>
    /// Draws twice so that both buffers of the window hold this scene, whichever one is read back.
    /// The caller owns the image and must unload it.
    /// </summary>
    public Raylib_cs.Image Picture()
    {
        Draw();
        Draw();
        return Raylib.LoadImageFromScreen();
    }

    public void Draw()
    {
        Raylib.BeginDrawing();
        View.Draw(_width, _height);
        Raylib.EndDrawing();
    }

    public void Save(string file)
    {
        var image = Picture();
        // The full path is taken first because a bare file name has no directory part to create.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        Raylib.ExportImage(image, file);
        Raylib.UnloadImage(image);
    }

    public void Dispose()
    {
        // The app goes first, while the window's graphics context still exists.
        App.Dispose();
        Raylib.CloseWindow();
    }
}
