using Raylib_cs;

namespace Engine.Window;

public sealed unsafe partial class GameWindow
{
    /// <summary>
    /// Gives the window its icon. Drawing it takes a moment, so the first frame shouldn't wait for it. The title bar, the task bar and the
    /// list of windows each show another size.
    /// </summary>
    public void ShowIcon()
    {
        if (OperatingSystem.IsMacOS()) return; // only programs have one there
        var pictures = Array.ConvertAll([16, 24, 32, 48, 64], size => _pages.Icon(_options.Icon, size));
        var icons = Array.ConvertAll(pictures, picture => new Raylib_cs.Image
        {
            Data = (void*)picture.GetPixels(),
            Width = picture.Width,
            Height = picture.Height,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        });
        fixed (Raylib_cs.Image* first = icons) Raylib.SetWindowIcons(first, icons.Length);
        Array.ForEach(pictures, picture => picture.Dispose());
    }
}
