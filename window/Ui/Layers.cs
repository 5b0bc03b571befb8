using SkiaSharp;

namespace Engine.Window;

/// <summary>
/// Keeps every panel as finished pictures on the graphics card, which a frame only has to put together. A panel is painted again when
/// something in it has changed; parts that change all the time are painted between those pictures. Moving, turning, scaling and fading a
/// whole panel costs nothing.
/// </summary>
sealed class Layers(Theme theme, Painter painter, App app, GRRecordingContext? gpu) : IDisposable
{
    const int KeptUnseen = 600, Step = 64;

    /// <summary>Pixels in a row or column. What is larger is painted each time, as many graphics cards couldn't keep it.</summary>
    const float Largest = 8000;

    sealed class Picture(Sheet sheet) : IDisposable
    {
        public int From, To;
        public bool Moves;
        public ulong Stamp, Frame;

        /// <summary>In its own pixels from the panel's corner.</summary>
        public SKRectI Bounds;

        // A small one has a place on the common sheet, a large one its own surface.
        SKRectI? _place;
        SKSurface? _surface;
        SKImage? _image;

        public SKImage Image => _place is null ? _image! : sheet.Image;
        public SKPointI Corner => _place?.Location ?? default;

        /// <summary>An empty canvas for <see cref="Bounds"/>, with its corner at zero.</summary>
        public SKCanvas Begin(GRRecordingContext? gpu)
        {
            var size = _place?.Size ?? _surface?.Canvas.DeviceClipBounds.Size ?? default;
            if (size.Width < Bounds.Width || size.Height < Bounds.Height)
            {
                Dispose();
                if (Sheet.Suits(Bounds.Width, Bounds.Height)) _place = sheet.Take(Bounds.Width, Bounds.Height);
                if (_place is null)
                    _surface = NewSurface(gpu, (Bounds.Width + Step - 1) / Step * Step, (Bounds.Height + Step - 1) / Step * Step);
            }
            if (_place is { } place) return sheet.Begin(place);
            _image?.Dispose();
            _image = null;
            _surface!.Canvas.Clear();
            _surface.Canvas.Save();
            return _surface.Canvas;
        }

        /// <summary>A canvas for one part of it; the rest stays as it is.</summary>
        public SKCanvas Again(SKRectI part)
        {
            if (_place is { } place) return sheet.Again(place, part);
            _image?.Dispose();
            _image = null;
            _surface!.Canvas.Save();
            _surface.Canvas.ClipRect(part);
            _surface.Canvas.Clear();
            return _surface.Canvas;
        }

        public void End(SKCanvas canvas)
        {
            canvas.Restore();
            if (_place is null) _image = _surface!.Snapshot();
        }

        public void Dispose()
        {
            if (_place is { } place) sheet.GiveBack(place);
            _image?.Dispose();
            _surface?.Dispose();
            (_image, _surface, _place, Stamp) = (null, null, null, 0);
        }
    }

    sealed class Panel(Node node)
    {
        public readonly Node Node = node;
        public readonly List<Picture> Pictures = [];
        public int Count, LastFrame;

        /// <summary>Pixels per unit in the pictures.</summary>
        public float Pixels;

        /// <summary>
        /// The area where something is visible, and the area that has changed since the last frame, in units from the corner.
        /// </summary>
        public SKRect Shown, Fresh;
    }

    readonly Dictionary<Node, Panel> _panels = [];
    readonly List<Panel> _shown = [];
    readonly Survey _survey = new(theme, painter);
    readonly Sheet _sheet = new(gpu);
    readonly Whole _whole = new(gpu);
    int _version = -1, _frame;
    bool _moving, _hasModels;

    public App App => app;
    public GRRecordingContext? Gpu => gpu;

    /// <summary>Pictures painted anew in the last frame, for tests and the overlay.</summary>
    public int Painted { get; private set; }

    /// <summary>Pictures and moving parts put together in the last frame.</summary>
    public int Drawn { get; private set; }

    public void Dispose()
    {
        foreach (var panel in _panels.Values) panel.Pictures.ForEach(p => p.Dispose());
        _panels.Clear();
        _sheet.Dispose();
        _whole.Dispose();
    }

    public static SKSurface NewSurface(GRRecordingContext? gpu, int width, int height)
    {
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        return gpu is null ? SKSurface.Create(info) : SKSurface.Create(gpu, true, info);
    }

    public void Paint(SKCanvas canvas, List<Node> pages)
    {
        (Painted, Drawn) = (0, 0);
        _frame++;
        if (_version != app.Screen.Version || _moving || _hasModels != (painter.Stage is not null))
        {
            (_version, _moving, _hasModels) = (app.Screen.Version, false, painter.Stage is not null);
            _shown.Clear();
            foreach (var page in pages) Collect(page);
            foreach (var panel in _shown) Refresh(panel);
            DropUnseen();
        }
        if (IsCovered()) DrawWhole(canvas);
        else
        {
            _whole.Dispose();
            Draw(canvas);
        }
        foreach (var panel in _shown) panel.Fresh = SKRect.Empty;
    }

    void DrawWhole(SKCanvas canvas)
    {
        _whole.Begin(app.Screen.Pixels);
        foreach (var panel in _shown)
            _whole.Add(
                panel,
                Place(panel).PreConcat(SKMatrix.CreateScale(app.Screen.Scale, app.Screen.Scale)),
                panel.Node.Rect.Alpha,
                panel.Shown,
                panel.Fresh
            );
        _whole.Draw(canvas, Draw);
    }

    void Draw(SKCanvas canvas)
    {
        foreach (var panel in _shown) Draw(canvas, panel);
    }

    // An open page hides many panels. Putting all of them together in each frame would take longer than drawing the page itself.
    bool IsCovered() =>
        _shown.Exists(panel => panel.Node.Rect.Area.Width >= app.Screen.Units.X && panel.Node.Rect.Area.Height >= app.Screen.Units.Y);

    static SKRect Union(SKRect a, SKRect b) => a.IsEmpty ? b : b.IsEmpty ? a : SKRect.Union(a, b);

    // Boxes that only contain panels are skipped.
    void Collect(Node node)
    {
        var r = node.Rect;
        if (!r.Visible || r.Alpha <= 0) return;
        if (
            r is { Alpha: >= 1, Turn: 0, Scale: 1, Clip: null }
            && !theme.IsSeen(node)
            && r.Area.Width * r.Area.Height * 2 > app.Screen.Units.X * app.Screen.Units.Y
        )
        {
            foreach (var child in new InOrder(node)) Collect(child);
            return;
        }
        if (!_panels.TryGetValue(node, out var panel)) _panels[node] = panel = new(node);
        panel.LastFrame = _frame;
        _shown.Add(panel);
    }

    void DropUnseen()
    {
        foreach (var (node, panel) in _panels)
            if (panel.LastFrame < _frame - KeptUnseen || node.Gone)
            {
                panel.Pictures.ForEach(p => p.Dispose());
                _panels.Remove(node);
            }
    }

    void Refresh(Panel panel)
    {
        var parts = _survey.Read(panel.Node, _frame);
        var before = (panel.Count, panel.Pixels, panel.Shown);
        var whole = false;
        _moving |= _survey.FoundMoving;
        // Painted larger if the panel is shown larger, in few steps so that growing costs little.
        var pixels = app.Screen.Scale * Math.Clamp(MathF.Ceiling(panel.Node.Rect.Scale * 2 - .01f) / 2, .5f, 3);
        if (pixels != panel.Pixels) panel.Pictures.ForEach(p => p.Stamp = 0);
        (panel.Pixels, panel.Count, panel.Shown) = (pixels, 0, SKRect.Empty);
        foreach (var part in parts)
        {
            if (part.Bounds.IsEmpty) continue;
            part.Moves |= Math.Max(part.Bounds.Width, part.Bounds.Height) * pixels > Largest;
            if (panel.Count == panel.Pictures.Count) panel.Pictures.Add(new(_sheet));
            var picture = panel.Pictures[panel.Count++];
            var same = picture.Stamp == part.Stamp && !part.Moves;
            panel.Shown = Union(panel.Shown, part.Bounds);
            if (!same) panel.Fresh = Union(panel.Fresh, part.Moves ? Union(part.Bounds, part.Dirty) : part.Dirty);
            whole |= !same && (picture.Frame != part.Frame || picture.Stamp == 0 && !part.Moves);
            (picture.From, picture.To, picture.Moves) = (part.From, part.To, part.Moves);
            if (!same && !part.Moves)
                Paint(panel, picture, part.Bounds, picture.Stamp != 0 && picture.Frame == part.Frame ? part.Dirty : null);
            picture.Frame = part.Frame;
            picture.Stamp = part.Moves ? 0 : part.Stamp;
        }
        // Unused pictures are not kept up to date, so they must be painted again before the next use.
        for (var i = panel.Count; i < panel.Pictures.Count; i++) panel.Pictures[i].Stamp = 0;
        if (whole || before != (panel.Count, panel.Pixels, panel.Shown)) panel.Fresh = Union(before.Shown, panel.Shown);
    }

    void Paint(Panel panel, Picture picture, SKRect bounds, SKRect? dirty)
    {
        Painted++;
        var k = panel.Pixels;
        var before = picture.Bounds;
        picture.Bounds = SKRectI.Create(
            (int)MathF.Floor(bounds.Left * k),
            (int)MathF.Floor(bounds.Top * k),
            (int)MathF.Ceiling(bounds.Width * k) + 1,
            (int)MathF.Ceiling(bounds.Height * k) + 1
        );
        var canvas = dirty is { } d && before == picture.Bounds
            ? picture.Again(
                SKRectI.Create(
                    (int)MathF.Floor(d.Left * k) - picture.Bounds.Left,
                    (int)MathF.Floor(d.Top * k) - picture.Bounds.Top,
                    (int)MathF.Ceiling(d.Width * k) + 1,
                    (int)MathF.Ceiling(d.Height * k) + 1
                )
            )
            : picture.Begin(gpu);
        canvas.Translate(-picture.Bounds.Left, -picture.Bounds.Top);
        PaintPart(canvas, panel, picture, k);
        picture.End(canvas);
    }

    void PaintPart(SKCanvas canvas, Panel panel, Picture part, float scale)
    {
        var area = panel.Node.Rect.Area;
        canvas.Scale(scale);
        canvas.Translate(-area.Left, -area.Top);
        painter.PaintPart(canvas, panel.Node, part.From, part.To);
    }

    // Pictures lie on whole pixels of the screen unless the panel is turned or scaled.
    SKMatrix Place(Panel panel)
    {
        var (r, area, scale) = (panel.Node.Rect, panel.Node.Rect.Area, app.Screen.Scale);
        var place = SKMatrix.CreateTranslation(MathF.Round(area.Left * scale), MathF.Round(area.Top * scale));
        if (r.Turn != 0) place = place.PreConcat(SKMatrix.CreateRotationDegrees(r.Turn, area.Width * scale / 2, area.Height * scale / 2));
        if (r.Scale != 1) place = place.PreConcat(SKMatrix.CreateScale(r.Scale, r.Scale, area.Width * scale / 2, area.Height * scale / 2));
        return place;
    }

    void Draw(SKCanvas canvas, Panel panel)
    {
        if (panel.Count == 0) return;
        var (r, k) = (panel.Node.Rect, app.Screen.Scale);
        var state = canvas.Save();
        canvas.Concat(Place(panel));
        // Skips panels outside the part of the screen that is being drawn.
        if (canvas.QuickReject(SKMatrix.CreateScale(k, k).MapRect(panel.Shown)))
        {
            canvas.RestoreToCount(state);
            return;
        }
        using var veil = r.Alpha < 1 ? new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * r.Alpha)) } : null;
        var together = veil is not null && (panel.Count > 1 || panel.Pictures[0].Moves);
        if (together) canvas.SaveLayer(veil);
        for (var i = 0; i < panel.Count; i++) Draw(canvas, panel, panel.Pictures[i], together ? null : veil);
        canvas.RestoreToCount(state);
    }

    void Draw(SKCanvas canvas, Panel panel, Picture picture, SKPaint? veil)
    {
        Drawn++;
        if (picture.Moves)
        {
            canvas.Save();
            PaintPart(canvas, panel, picture, app.Screen.Scale);
            canvas.Restore();
            return;
        }
        var (b, k) = (picture.Bounds, app.Screen.Scale / panel.Pixels);
        var plain = k == 1 && panel.Node.Rect is { Turn: 0, Scale: 1 };
        canvas.DrawImage(picture.Image, SKRect.Create(picture.Corner.X, picture.Corner.Y, b.Width, b.Height),
            SKRect.Create(b.Left * k, b.Top * k, b.Width * k, b.Height * k),
            new SKSamplingOptions(plain ? SKFilterMode.Nearest : SKFilterMode.Linear),
            veil
        );
    }
}
