using System.Runtime.InteropServices;

namespace Engine;

/// <summary>One texel, 0 to 255 each.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Texel(byte R, byte G, byte B, byte A = 255);

/// <summary>
/// A picture that code paints at run time. Row 0 is the LOWEST row on the screen. Changes are shown after <see cref="Upload"/>. When
/// enlarged, neighbouring texels blend; beyond the edges, the outermost texels are repeated.
/// </summary>
public sealed class Texture(int width, int height, string name = "")
{
    readonly Texel[] _texels = new Texel[width * height];
    readonly List<Widget> _shownBy = [];

    public string Name => name;
    public int Width => width;
    public int Height => height;

    /// <summary>Row by row from the lower left.</summary>
    public Span<Texel> Texels => _texels;

    public Texel this[int x, int y] { get => _texels[y * width + x]; set => _texels[y * width + x] = value; }

    /// <summary>Increases with each upload, for code that keeps a copy on the graphics card.</summary>
    public int Version { get; private set; }

    public void Upload()
    {
        Version++;
        _shownBy.RemoveAll(static w => w.Gone);
        foreach (var widget in _shownBy) widget.Rect.Redraw();
    }

    internal static void Swap(Widget widget, Texture? before, Texture? after)
    {
        before?._shownBy.Remove(widget);
        after?._shownBy.Add(widget);
    }
}
