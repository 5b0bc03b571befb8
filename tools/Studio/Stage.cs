/*
 * Holds a hidden window, an app and its view, so that the tools can build a scene and take a
 * picture of it. Changes to the scene go through App.Do; Picture or Save then draws and reads the
 * window. Raylib keeps one window for the whole process, so a stage must be disposed before the
 * next is made.
 */
using Engine.Window;
using Raylib_cs;

namespace Tools;

/// <summary>An app in a window of its own whose scene is put together line by line, for pictures of the world.</summary>
sealed class Stage : IDisposable
{
    public readonly App App;
    public readonly WorldView View;
    readonly int _width, _height;
    /// <summary>
    /// Set by Clear, which the constructor runs. Each Clear makes a new camera, so Look has to be
    /// called again afterwards.
    /// </summary>
    Camera _camera = null!;

    public Stage(int width = 1280, int height = 720, Library? library = null)
    {
        (_width, _height) = (width, height);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.HiddenWindow);
        Raylib.InitWindow(width, height, "Studio");
        App = new(new() { Sources = [new FolderSource(ContentFolder.Home)], Library = library });
        App.Screen.Pixels = new(width, height);
        View = new(App) { Wait = true, Sharpness = 2 };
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
        if (place == "") new Node("Floor").Add<Figure>().Location = floor;
        if (place == "") return null;
        var land = new Node("Land").Add<Landscape>();
        land.Location = place;
        new Node("Air").Add<Air>().Hour = hour;
        foreach (var t in land.Place!.Things.Where(t => t.Model.Name == "portal")) Effect.Play("gate", t.At, yaw: t.Yaw);
        return land.Place;
    }

    public void Look(CameraView view, float lens = 0)
    {
        _camera.Node.Position = view.Eye;
        _camera.Node.LookAt(view.Target);
        (_camera.FieldOfView, _camera.Focus, _camera.Lens) = (view.Fov, view.Target, lens);
    }

    public Raylib_cs.Image Picture()
    {
        // EndDrawing swaps the window's two buffers. After two draws of the same scene both hold
        // it, whichever one is read. The caller owns the image and must unload it.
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
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        Raylib.ExportImage(image, file);
        Raylib.UnloadImage(image);
    }

    public void Dispose()
    {
        // The app goes first, while the window and its graphics context still exist.
        App.Dispose();
        Raylib.CloseWindow();
    }
}
