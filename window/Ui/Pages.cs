using SkiaSharp;

namespace Engine.Window;

/// <summary>
/// Draws the pages of an app, and measures their texts with the same typesetter. It needs no window: any Skia canvas will
/// do. One object may serve many apps.
/// </summary>
public sealed class Pages : IMetrics, IDisposable
{
    /// <summary>Pictures that would fill the whole screen this many times are kept for pages that are opened again; surfaces too.</summary>
    const int KeptScreens = 4;

    // The typesetter caches its results, so apps on different threads take turns.
    readonly object _gate = new();

    internal readonly Theme Theme;
    internal readonly Typeset Type;
    internal readonly Pictures Pictures;
    internal readonly Surfaces Surfaces;
    readonly Textures _textures = new();
    readonly Latecomers _latecomers = new();
    readonly Maps _maps;
    readonly Painter _painter, _groundPainter;

    /// <param name="home">The folder with theme.ui and pictures/.</param>
    public Pages(string home)
    {
        Theme = new(Path.Combine(home, "theme.ui"));
        Type = new(Theme);
        Pictures = new(Path.Combine(home, "pictures"), Theme, Type, _latecomers);
        _maps = new(_latecomers);
        Surfaces = new(Pictures, _latecomers);
        _painter = new(Theme, Type, Pictures, Surfaces, _textures, _maps);
        _groundPainter = new(Theme, Type, Pictures, Surfaces, _textures, _maps) { Texts = false };
    }

    /// <summary>Number and bytes of the finished pictures in memory, for measurements.</summary>
    public (int Count, long Bytes) Kept
    {
        get
        {
            lock (_gate)
            {
                SKImage[] all = [.. Pictures.Kept, .. Surfaces.Kept];
                return (all.Length, all.Sum(picture => picture.Info.BytesSize64));
            }
        }
    }

    Layers? _layers;

    /// <summary>
    /// Paints all pages in their order. Call it in the phase Draw, or between two steps. If the canvas belongs to a graphics context,
    /// panels are kept there as finished pictures; call <see cref="LeaveScreen"/> before the context is disposed.
    /// </summary>
    public void Paint(App app, SKCanvas canvas)
    {
        if (canvas.Context is { } gpu) PaintKept(app, canvas, gpu);
        else Paint(app, canvas, _painter);
    }

    /// <summary>
    /// Provides the picture of the models on a "stage" of a page, drawn in this frame on the same graphics context: <c>pages.StagePicture =
    /// worldView.StagePicture</c>.
    /// </summary>
    public Func<Node, GRContext, SKImage?>? StagePicture { get; set; }

    internal Layers PaintKept(App app, SKCanvas canvas, GRRecordingContext? gpu, Func<Node, SKImage?>? stage = null)
    {
        _painter.Stage = stage ?? (StagePicture is { } models && gpu is GRContext context ? node => models(node, context) : null);
        if (_layers is null || _layers.App != app || _layers.Gpu?.Handle != gpu?.Handle)
        {
            _layers?.Dispose();
            _layers = new(Theme, _painter, app, gpu);
        }
        Paint(app, pages => _layers.Paint(canvas, pages));
        return _layers;
    }

    /// <summary>Releases what is kept on the graphics card.</summary>
    public void LeaveScreen()
    {
        _layers?.Dispose();
        _layers = null;
    }

    public void Dispose()
    {
        LeaveScreen();
        _textures.Dispose();
        _maps.Dispose();
        Surfaces.Dispose();
        Pictures.Dispose();
        Type.Dispose();
    }

    /// <summary>Paints the pages without their texts, to check the background behind these.</summary>
    internal void PaintGround(App app, SKCanvas canvas) => Paint(app, canvas, _groundPainter);

    void Paint(App app, SKCanvas canvas, Painter painter) => Paint(app, pages =>
    {
        canvas.Save();
        canvas.Scale(app.Screen.Scale);
        foreach (var page in pages) painter.Paint(canvas, page);
        canvas.Restore();
    });

    void Paint(App app, Action<List<Node>> paint) => app.Do(() =>
    {
        // The app is locked before the gate, in the same order as when it measures a text inside a step.
        app.Arrange();
        lock (_gate)
        {
            _latecomers.Refresh();
            Pictures.TakeFinished();
            Surfaces.TakeFinished();
            Pictures.Room = Surfaces.Room = (long)(KeptScreens * 4 * app.Screen.Pixels.X * app.Screen.Pixels.Y);
            var pages = app.Rent();
            app.Pages(pages);
            paint(pages);
            app.Return(pages);
        }
    });

    /// <summary>Reads all drawings while there is nothing else to do, for example during the login. Pages then open faster.</summary>
    public Task ReadDrawings() => Task.Run(Pictures.ReadAll);

    /// <summary>A drawing as an icon of this many pixels, for the desktop.</summary>
    public SKBitmap Icon(string drawing, int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888));
        lock (_gate) Pictures.Draw(surface.Canvas, drawing, SKRect.Create(size, size), default);
        var picture = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        surface.ReadPixels(picture.Info, picture.GetPixels(), picture.RowBytes, 0, 0);
        return picture;
    }

    void IMetrics.Rehearse(App app)
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)app.Screen.Pixels.X, (int)app.Screen.Pixels.Y));
        // Nothing that is painted here is kept: the player's pages have other sizes and numbers, and there are many.
        using var surfaces = new Surfaces(Pictures, _latecomers);
        using var layers = new Layers(Theme, new(Theme, Type, Pictures, surfaces, _textures, _maps) { HasMaps = false }, app, null);
        Paint(app, pages => layers.Paint(surface.Canvas, pages));
    }

    Vector2 IMetrics.Text(Label label, float width)
    {
        lock (_gate)
        {
            Type.Age(label.App.Real);
            var style = Theme.TextOf(label.Node);
            var icon = label.Icon is null ? 0 : style.IconRoom;
            var block = Type.Block(label, style, width - icon);
            return new(MathF.Ceiling(block.Width) + icon, Math.Max(block.Height, icon > 0 ? style.Icon : 0));
        }
    }

    float IMetrics.Width(Label label, string text)
    {
        lock (_gate) return text == "" ? 0 : Type.Block(text, Theme.TextOf(label.Node), 10_000, int.MaxValue).Width;
    }

    Vector2 IMetrics.Cursor(Label label, int letter)
    {
        lock (_gate)
        {
            var style = Theme.TextOf(label.Node);
            var (line, x) = Type.Cursor(label, style, label.Lines == 1 ? 10_000 : label.Rect.Width - label.Rect.Pad.Width, letter);
            return new(x, (line + .5f) * style.LineHeight);
        }
    }

    string? IMetrics.ColorAt(Label label, Vector2 at)
    {
        lock (_gate) return _painter.ColorAt(label, new(at.X, at.Y));
    }

    Texture IMetrics.Read(Sprite sprite)
    {
        lock (_gate)
        {
            if (Pictures.Resolve(sprite.Location).Icon is not { } icon)
                return Textures.Write(sprite.Name, 64, 64, c => Pictures.Placeholder(c, sprite.Location, SKRect.Create(64, 64)));
            var size = Pictures.SizeOf(icon);
            return Textures.Write(sprite.Name, (int)size.Width, (int)size.Height, c =>
                Pictures.Draw(c, icon, SKRect.Create(size), SKColors.White)
            );
        }
    }

    Vector2 IMetrics.Picture(Image image)
    {
        lock (_gate) return Pictures.NaturalSize(image) is var size ? new(size.Width, size.Height) : default;
    }
}
