/*
 * Shows a unit inside a page, drawn by the same GameWindow, Pages and WorldView working together,
 * and saves the window after a number of frames. The page is a small template written here, whose
 * stage node becomes the parent of the unit. The optional scene is added before the page.
 */
using Engine.Window;

namespace Shots.World;

/// <summary>A unit on the stage of a page, in the real window with the world behind it.</summary>
sealed class PortraitCommand : ICommand
{
    const int Frames = 40;

    public string Name => "portrait";
    public string Help =>
        "TEMPLATE --size 340x600 --yaw 175 --scene Area1_Zarivoz --frames 200  a unit as a page shows it on its stage; with --frames, it is loaded as in the game";

    public bool Run(Arguments given)
    {
        var size = given.Size ?? new(340, 600);
        var pages = new Pages(ContentFolder.Home);
        var app = new App(new() { Sources = [new FolderSource(ContentFolder.Home)], Metrics = pages });
        using var window = new GameWindow(app, pages, new() { FixedStep = 1 / 60f });
        // Without "frames" the view waits for what it loads; with it, the picture shows how far
        // loading got by then.
        var world = new WorldView(app) { Wait = given["frames"] is null };
        (window.World, pages.StagePicture) = (world.Draw, world.StagePicture);
        app.Do(() =>
        {
            if (given["scene"] is { } scene) Scenes.Add(scene);
            // The indentation makes the stage a child of the box; invariant formatting keeps the
            // size readable for the parser under any system language.
            var page = new Template(
                app,
                Line.Read(
                    "portrait",
                    FormattableString.Invariant(
                        $"box Page\n  box at=center size={size.X}x{size.Y} style=window\n    stage 3DCharacter at=fill"
                    )
                )[0]
            ).Create();
            var unit = Assets.Get<Template>(given.Name).Create(page.Get<Node>("3DCharacter"));
            (unit.LocalPosition, unit.LocalScale, unit.LocalRotation) = (new(0, -130, 500), new(300), Pose.Yaw(given.Number("yaw", 175)));
            unit.SetLayerBelow(app.Layer("UIChar"));
        });
        for (var i = 0; i < given.Number("frames", Frames); i++) window.Frame();
        window.SavePng(given.File(given.Name));
        return true;
    }
}
