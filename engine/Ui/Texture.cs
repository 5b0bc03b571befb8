using System.Runtime.InteropServices;

namespace Engine;

/// <summary>One texel, 0 to 255 each.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Texel(byte R, byte G, byte B, byte A = 255);

/// <summary>
/// A picture that code paints at run time. Row 0 is the LOWEST row as it is seen. What was changed is shown after
/// <see cref="Upload"/>. Drawn larger than it is, neighbouring texels blend, and its edges go on outside.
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

    /// <summary>Grows with each upload, for whoever keeps a copy on the graphics card.</summary>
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

/// <summary>A picture by its location. Whether a drawing or a placeholder is seen is the business of the drawing side.</summary>
public sealed record Sprite(string Location)
{
    /// <summary>A picture that shows a texture made at run time.</summary>
    public Sprite(Texture texture) : this(texture.Name) => Own = texture;

    public string Name => Path.GetFileName(Location);

    /// <summary>Set on pictures made at run time; the drawing side shows this in place of the location.</summary>
    public Texture? Own { get; }

    /// <summary>Its texels, to be read and copied. Of a drawing this is a fresh copy.</summary>
    public Texture Texture => Own ?? App.Current.Options.Metrics.Read(this);
}

/// <summary>Shows a texture, stretched over the whole rectangle.</summary>
public sealed class RawImage : Widget
{
    Texture? _texture;
    Color _color = Color.White;

    public Texture? Texture
    {
        get => _texture;
        set
        {
            Texture.Swap(this, _texture, value);
            Set(ref _texture, value);
        }
    }

    /// <summary>Multiplies that of the texture.</summary>
    public Color Color { get => _color; set => Set(ref _color, value); }

    /// <summary>Keeps a press from reaching what lies behind.</summary>
    public bool TakesInput { get; set; } = true;
}
