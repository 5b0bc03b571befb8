/*
 * Places the camera inside a mill, draws one frame and tests two pixels, to see that the mill
 * gives way to the hero but does not vanish as a whole.
 */
using Engine.Art;
using Engine.Window;
using PagePainter = Engine.Window.Pages;

namespace Tests.OnScreen;

public partial class WindowTests
{
    [OnScreenFact]
    public void TheFootOfAMillStaysWhereItHidTheHero()
    {
        using var pages = new PagePainter(ContentFolder.Home);
        var app = new App(new() { Sources = [new FolderSource(ContentFolder.Home)], Metrics = pages, Log = _ => { } });
        using var window = new GameWindow(app, pages, new() { Width = 640, Height = 360, FixedStep = 1 / 60f, Sound = false });
        window.World = new WorldView(app) { Wait = true }.Draw;
        app.Do(() =>
        {
            var land = new Node("Land").Add<Landscape>();
            land.Location = "places/village";
            new Node("Air").Add<Air>().Hour = 12;
            var view = CameraView.Follow(land.Place!.On(-45.5f, 34.5f), yaw: 140, pitch: 20, distance: 9); // from inside the mill
            // The location has to be set before this line, which reads the land's Place to find
            // the ground at that point.
            var camera = new Node("Camera") { Position = view.Eye }.Add<Camera>();
            camera.Node.LookAt(view.Target);
            camera.Focus = view.Target;
        });
        window.Frame();
        using var picture = window.Picture();

        Assert.True(IsGrass(x: 480, y: 200), "the view of the hero is clear");
        Assert.False(IsGrass(x: 320, y: 333), "the mill has left no trace");

        // Grass is clearly more green than blue: with a blue of 100, green must be above 130.
        bool IsGrass(int x, int y) => picture.GetPixel(x, y) is var color && color.Green > color.Blue * 1.3f;
    }
}
