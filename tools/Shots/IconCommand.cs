using Engine.Window;
using SkiaSharp;

namespace Shots;

/// <summary>Writes the icon of the program file, from the drawing that its window shows too.</summary>
sealed class IconCommand : ICommand
{
    public string Name => "icon";
    public string Help => "  draws the icon of the program file again, app/Morvane.ico";

    public bool Run(Arguments given)
    {
        using var studio = new Studio();
        int[] sizes = [16, 24, 32, 48, 64, 256];
        var pictures = Array.ConvertAll(sizes, size =>
        {
            using var picture = studio.Pages.Icon(new WindowOptions().Icon, size);
            using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
            return png.ToArray();
        });
        using var file = new BinaryWriter(File.Create(Path.Combine(ContentFolder.Home, "../app/Morvane.ico")));
        foreach (var word in new[] { 0, 1, sizes.Length }) file.Write((short)word); // 1 stands for icons
        var at = 6 + 16 * sizes.Length;
        foreach (var (size, picture) in sizes.Zip(pictures))
        {
            // Width and height, of which 0 is 256; no palette; one plane of 32 bits per pixel.
            file.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]);
            file.Write(picture.Length);
            file.Write(at);
            at += picture.Length;
        }
        foreach (var picture in pictures) file.Write(picture);
        return true;
    }
}
