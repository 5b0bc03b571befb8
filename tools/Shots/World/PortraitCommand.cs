using Engine.Art;
using Raylib_cs;

namespace Shots.World;

/// <summary>A unit as a page shows it on its stage.</summary>
sealed class PortraitCommand : ICommand
{
    public string Name => "portrait";
    public string Help => "TEMPLATE --size 340x600  a unit as a page shows it on its stage";

    public bool Run(Arguments given)
    {
        var size = given.Size ?? new(340, 600);
        using var stage = new Set();
        stage.App.Screen.Pixels = new(1280, 720);
        var box = stage.App.Do(() =>
        {
            var page = new Node("Page");
            page.MakeUi();
            var box = new Node("3DCharacter", page);
            (box.Rect.Kind, box.Rect.FixedWidth, box.Rect.FixedHeight) = ("stage", size.X, size.Y);
            var unit = Assets.Get<Template>(given.Words[0]).Create(box);
            (unit.LocalPosition, unit.LocalScale, unit.LocalRotation) = (new(0, -130, 500), new(300), Pose.Yaw(175));
            unit.SetLayerBelow(stage.App.Layer("UIChar"));
            return box;
        });
        stage.App.Step();
        stage.Draw();
        var target = stage.View.StageTarget(box)!;
        var image = Raylib.LoadImageFromTexture(new Texture2D { Id = target.Color, Width = target.Width, Height = target.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 });
        Raylib.ImageFlipVertical(ref image);
        Raylib.ExportImage(image, given.File(given.Words[0]));
        return true;
    }
}
