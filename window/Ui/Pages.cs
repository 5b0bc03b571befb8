using System.Numerics;
using Look;
using SkiaSharp;

namespace Engine.Window;

/// <summary>
/// Draws the pages of an app with the painter of the UI prototype, and measures texts with the same typesetter. It needs
/// no window: any Skia canvas will do. One object may serve many apps.
/// </summary>
public sealed class Pages : IMetrics
{
    // The typesetter keeps what it has shaped; apps on other threads take turns.
    readonly object _gate = new();
    readonly Theme _theme;
    readonly Typeset _type;
    readonly Pictures _pictures;
    readonly Painter _painter;

    /// <param name="home">The folder with theme.ui and pictures/.</param>
    public Pages(string home)
    {
        _theme = new(Path.Combine(home, "theme.ui"));
        _type = new(_theme);
        _pictures = new(Path.Combine(home, "pictures"), _theme, _type);
        _painter = new(_theme, _type, _pictures);
    }

    /// <summary>Paints all pages in their order. Call it in the phase Draw, or between two steps.</summary>
    public void Paint(App app, SKCanvas canvas)
    {
        // The app's turn comes first, as when it measures a text inside a step.
        app.Do(() =>
        {
            app.Arrange();
            lock (_gate)
            {
                canvas.Save();
                canvas.Scale(app.Screen.Scale);
                var pages = new List<Node>();
                app.Pages(pages);
                foreach (var page in pages) _painter.Paint(canvas, Twin(page, below: true));
                canvas.Restore();
            }
        });
    }

    public void SavePng(App app, string file)
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)app.Screen.Pixels.X, (int)app.Screen.Pixels.Y));
        Paint(app, surface.Canvas);
        using var stream = File.Create(file);
        surface.Snapshot().Encode(SKEncodedImageFormat.Png, 100).SaveTo(stream);
    }

    Vector2 IMetrics.Text(Label label, float width)
    {
        lock (_gate)
        {
            var twin = Twin(label.Node);
            var style = _theme.TextOf(twin);
            var icon = twin.Icon is null ? 0 : style.IconRoom;
            var block = _type.Block(twin, style, width - icon);
            return new(MathF.Ceiling(block.Width) + icon, Math.Max(block.Height, icon > 0 ? style.Icon : 0));
        }
    }

    float IMetrics.Width(Label label, string text)
    {
        lock (_gate) return text == "" ? 0 : _type.Block(text, _theme.TextOf(Twin(label.Node)), 10_000, int.MaxValue).Width;
    }

    Vector2 IMetrics.Picture(Image image)
    {
        lock (_gate) return _pictures.NaturalSize(Twin(image.Node)) is var size ? new(size.Width, size.Height) : default;
    }

    // The painter's own node for one of ours. It is written anew only after a change.
    Look.Node Twin(Node node, bool below = false)
    {
        var rect = node.Rect;
        var drawn = rect.Drawn as Drawn ?? new(new(rect.Kind, new("", 0)));
        rect.Drawn = drawn;
        var twin = drawn.Node;
        twin.Parent = node.Outer is { IsUi: true } outer ? Twin(outer) : null;
        if (drawn.Version != rect.Version)
        {
            drawn.Version = rect.Version;
            Copy(node, rect, twin);
        }
        if (!below) return twin;
        twin.Children.Clear();
        foreach (var child in node.Inner)
            if (child is { Active: true, IsUi: true }) twin.Children.Add(Twin(child, below: true));
        return twin;
    }

    sealed class Drawn(Look.Node node)
    {
        public readonly Look.Node Node = node;
        public int Version = -1;
    }

    void Copy(Node node, Rect rect, Look.Node twin)
    {
        twin.Rect = new(rect.Area.Left, rect.Area.Top, rect.Area.Right, rect.Area.Bottom);
        (twin.Turn, twin.Scale, twin.Alpha, twin.Clip, twin.When) = (rect.Turn, rect.Scale, rect.Alpha, rect.Clip, rect.When);
        (twin.Flow, twin.Gap, twin.Align) = ((Look.Flow)rect.Flow, rect.Gap, (Look.Side)rect.Align);
        twin.Pad = new(rect.Pad.Left, rect.Pad.Top, rect.Pad.Right, rect.Pad.Bottom);
        (twin.Hidden, twin.Style, twin.Color) = (!node.Active, rect.Look, rect.Tint);

        var control = node.Own<Control>();
        twin.On = node.Own<Toggle>()?.On == true;
        twin.Disabled = control is { Interactable: false } and not Slider;
        twin.State = rect.State ?? (control is { IsPressed: true } ? "pressed" : control is { IsOver: true } ? "over" : null);

        var image = rect.Image;
        (twin.Icon, twin.Sprite, twin.Fit, twin.Fill) = (image?.Icon, image?.Sprite?.Location, image?.Fit, image?.Cut);
        if (image?.Color is { } tint) twin.Color = Write(tint);
        if (image is { Enabled: false }) (twin.Style, twin.Icon, twin.Sprite) = (null, null, null);
        (twin.Min, twin.Max, twin.Value) = (0, 1, image?.Fill ?? 1);

        if (node.Own<Slider>() is { } slider) (twin.Min, twin.Max, twin.Value) = (slider.Min, slider.Max, slider.Value);
        if (node.Own<ScrollBar>() is { } bar) (twin.Part, twin.Value) = (bar.Size, bar.Value);
        if (rect.Label is { } label)
        {
            (twin.Text, twin.Icon, twin.Lines) = (label.Enabled ? label.Text : null, label.Icon, label.Lines);
            if (label.Align != Side.Auto) twin.Align = (Look.Side)label.Align;
            if (label.Color is { } color) twin.Color = Write(color);
        }
    }

    // Colours that the code writes are shown in their readable shade.
    string Write(Color c) => _theme.Readable(new SKColor((byte)(c.R * 255 + .5f), (byte)(c.G * 255 + .5f), (byte)(c.B * 255 + .5f), (byte)(c.A * 255 + .5f))).ToString();
}
