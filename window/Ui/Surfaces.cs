using SkiaSharp;

namespace Engine.Window;

/// <summary>
/// Paints the surfaces of the theme. Small ones, such as thirty item slots, are kept as pictures, because a graphics card draws many copies
/// of one picture at once. Larger ones are recorded once for each size.
/// </summary>
sealed class Surfaces(Pictures pictures, Latecomers latecomers) : IDisposable
{
    /// <summary>
    /// In pixels. Surfaces with notched corners are always pictures, because graphics drivers take a long time to prepare such shapes.
    /// </summary>
    const int LargestPicture = 120_000;

    /// <summary>In pixels. Painting a smaller one is faster than starting another thread for it.</summary>
    const int Small = 10_000;

    /// <summary>X and Y are quarters of a pixel.</summary>
    readonly record struct Wanted(Surface Surface, float Width, float Height, float Scale, int X, int Y);

    readonly Cache<Wanted, SKPicture> _recorded = new(2000);
    readonly Cache<Wanted, SKImage> _painted = new(long.MaxValue, image => image.Info.BytesSize64);
    readonly Dictionary<Wanted, Task<SKImage>> _begun = [];

    /// <summary>In bytes, for finished pictures; without a limit at first.</summary>
    public long Room { set => _painted.Room = value; }

    public IEnumerable<SKImage> Kept => _painted.Kept;

    /// <summary>Keeps what other threads have finished, so that it can be released although nobody asks for that size any more.</summary>
    public void TakeFinished()
    {
        foreach (var (wanted, picture) in _begun)
            if (picture.IsCompletedSuccessfully)
            {
                _begun.Remove(wanted);
                _painted.Add(wanted, picture.Result);
            }
    }

    public void Dispose()
    {
        foreach (var picture in _begun.Values)
            if (picture.IsCompleted) picture.Result.Dispose();
        _recorded.Dispose();
        _painted.Dispose();
    }

    /// <param name="tint">Dims or colours the whole; null leaves it as the theme says.</param>
    /// <param name="fresh">A node that nobody has seen yet: for a frame or two, it may show just the plain colour.</param>
    /// <returns>False if it did; it is drawn again later.</returns>
    public bool Draw(SKCanvas canvas, SKRect rect, Surface s, SKPaint? tint = null, Rect? fresh = null)
    {
        var whole = true;
        var place = canvas.TotalMatrix;
        if (
            place is { SkewX: 0, SkewY: 0, ScaleX: > 0 }
            && (s.Corner == "notch" || rect.Width * rect.Height * place.ScaleX * place.ScaleX <= LargestPicture)
        )
            whole = Put(canvas, place, rect, s, tint, fresh);
        else
        {
            canvas.Save();
            canvas.Translate(rect.Left, rect.Top);
            canvas.DrawPicture(Recorded(rect.Size, s), tint);
            canvas.Restore();
        }
        if (s.Sign is { } sign) pictures.Draw(canvas, sign, SKRect.Create(rect.Left + 6, rect.Top + 6, 15, 15), s.Line.WithAlpha(255));
        return whole;
    }

    SKPicture Recorded(SKSize size, Surface s)
    {
        var key = new Wanted(s, size.Width, size.Height, 0, 0, 0);
        return _recorded[key] ?? _recorded.Add(key, Record(size, s));
    }

    // Draws on whole pixels, with a separate picture for each quarter of a pixel by which the corner is off.
    bool Put(SKCanvas canvas, SKMatrix place, SKRect rect, Surface s, SKPaint? tint, Rect? fresh)
    {
        var (x, y, scale) = (rect.Left * place.ScaleX + place.TransX, rect.Top * place.ScaleX + place.TransY, place.ScaleX);
        var (left, top) = (MathF.Floor(x + .125f), MathF.Floor(y + .125f));
        var wanted = new Wanted(s, rect.Width, rect.Height, scale, (int)((x - left + .125f) * 4), (int)((y - top + .125f) * 4));
        if (Painted(wanted, fresh) is not { } image)
        {
            Plain(canvas, rect, s, tint);
            return false;
        }
        var margin = Margin(wanted);
        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawImage(image, left - margin, top - margin, new SKSamplingOptions(SKFilterMode.Nearest), tint);
        canvas.Restore();
        return true;
    }

    static float Margin(Wanted wanted) => MathF.Ceiling(2 * wanted.Surface.Shadow * wanted.Scale) + 1;

    static void Plain(SKCanvas canvas, SKRect rect, Surface s, SKPaint? tint)
    {
        if (s.Fill.Length == 0) return;
        using var paint = tint?.Clone() ?? new();
        paint.Color = s.Fill[0].WithAlpha((byte)(s.Fill[0].Alpha * paint.Color.Alpha / 255));
        canvas.DrawRect(rect, paint);
    }

    SKImage? Painted(Wanted wanted, Rect? fresh)
    {
        if (_painted[wanted] is { } image) return image;
        if (!_begun.TryGetValue(wanted, out var begun))
        {
            if (fresh is null || wanted.Width * wanted.Height * wanted.Scale * wanted.Scale <= Small)
                return _painted.Add(wanted, Paint(wanted));
            _begun[wanted] = begun = Task.Run(() => Paint(wanted));
        }
        if (fresh is null || begun.IsCompleted)
        {
            _begun.Remove(wanted);
            return _painted.Add(wanted, begun.Result);
        }
        latecomers.Add(begun, fresh);
        return null;
    }

    static SKImage Paint(Wanted wanted)
    {
        var (s, size, scale, margin) = (wanted.Surface, new SKSize(wanted.Width, wanted.Height), wanted.Scale, Margin(wanted));
        using var surface = SKSurface.Create(
            new SKImageInfo(
                (int)(MathF.Ceiling(size.Width * scale) + 2 * margin + 1),
                (int)(MathF.Ceiling(size.Height * scale) + 2 * margin + 1),
                SKColorType.Rgba8888,
                SKAlphaType.Premul
            )
        );
        surface.Canvas.Translate(margin + wanted.X / 4f, margin + wanted.Y / 4f);
        surface.Canvas.Scale(scale);
        Paint(surface.Canvas, SKRect.Create(size), s);
        return surface.Snapshot();
    }

    static SKPicture Record(SKSize size, Surface s)
    {
        using var recorder = new SKPictureRecorder();
        var own = SKRect.Create(size);
        Paint(recorder.BeginRecording(SKRect.Inflate(own, 2 * s.Shadow, 2 * s.Shadow)), own, s);
        return recorder.EndRecording();
    }

    static void Paint(SKCanvas canvas, SKRect rect, Surface s)
    {
        using var shape = Shape(rect, s.Corner, s.Radius);
        using var paint = new SKPaint { IsAntialias = true };
        if (s.Shadow > 0) Shadow(canvas, shape, s.Shadow);
        if (s.Fill.Length > 1) Fade(canvas, shape, paint, Down(rect, s.Fill));
        else if (s.Fill.Length > 0)
        {
            paint.Color = s.Fill[0];
            canvas.DrawPath(shape, paint);
        }
        if (s.Wash.Alpha > 0) Fade(canvas, shape, paint, Down(rect, [s.Wash.WithAlpha(0), s.Wash]));
        if (s.Glow.Alpha > 0)
            Fade(
                canvas,
                shape,
                paint,
                SKShader.CreateRadialGradient(
                    new(rect.MidX, rect.Top),
                    Math.Min(rect.Width * .55f, 420),
                    [s.Glow, s.Glow.WithAlpha((byte)(s.Glow.Alpha * .4f)), s.Glow.WithAlpha(0)], // without a visible edge
                    SKShaderTileMode.Clamp
                )
            );
        Edges(canvas, rect, s, paint);
    }

    static void Edges(SKCanvas canvas, SKRect rect, Surface s, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        if (s.Rim.Alpha > 0)
        {
            using var inner = Shape(SKRect.Inflate(rect, -1.5f, -1.5f), s.Corner, Math.Max(0, s.Radius - 1));
            Fade(canvas, inner, paint, Down(SKRect.Create(0, rect.Top, 0, Math.Min(rect.Height, 40) * .6f), [s.Rim, s.Rim.WithAlpha(0)]));
        }
        if (s.Line.Alpha > 0) Edge(canvas, rect, s, paint, s.Line, s.LineWidth, s.LineWidth / 2, Math.Max(0, s.Radius - s.LineWidth / 2));
        if (s.Frame.Alpha > 0) Edge(canvas, rect, s, paint, s.Frame, 1, 5.5f, s.Radius);
    }

    static void Edge(SKCanvas canvas, SKRect rect, Surface s, SKPaint paint, SKColor color, float width, float inset, float radius)
    {
        using var edge = Shape(SKRect.Inflate(rect, -inset, -inset), s.Corner, radius);
        (paint.Color, paint.StrokeWidth) = (color, width);
        canvas.DrawPath(edge, paint);
    }

    static void Fade(SKCanvas canvas, SKPath shape, SKPaint paint, SKShader colors)
    {
        (paint.Color, paint.Shader) = (SKColors.White, colors);
        canvas.DrawPath(shape, paint);
        paint.Shader = null;
        colors.Dispose();
    }

    static SKShader Down(SKRect r, SKColor[] colors) =>
        SKShader.CreateLinearGradient(new(0, r.Top), new(0, r.Bottom), colors, SKShaderTileMode.Clamp);

    static void Shadow(SKCanvas canvas, SKPath shape, float size)
    {
        canvas.Save();
        canvas.ClipPath(shape, SKClipOperation.Difference, true);
        canvas.Translate(0, size * .25f);
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, size * .4f);
        using var paint = new SKPaint { IsAntialias = true, Color = new(0, 0, 0, 120), MaskFilter = blur };
        canvas.DrawPath(shape, paint);
        canvas.Restore();
    }

    /// <summary>round: arcs outwards; notch: arcs inwards, as on an old book plate; cut: straight; pill: half circles.</summary>
    public static SKPath Shape(SKRect r, string corner, float radius)
    {
        using var b = new SKPathBuilder();
        if (corner == "pill") radius = Math.Min(r.Width, r.Height) / 2;
        if (corner is "round" or "pill") b.AddRoundRect(r, radius, radius);
        else
        {
            b.MoveTo(r.Left + radius, r.Top);
            b.LineTo(r.Right - radius, r.Top);
            Corner(b, corner, radius, r.Right, r.Top + radius);
            b.LineTo(r.Right, r.Bottom - radius);
            Corner(b, corner, radius, r.Right - radius, r.Bottom);
            b.LineTo(r.Left + radius, r.Bottom);
            Corner(b, corner, radius, r.Left, r.Bottom - radius);
            b.LineTo(r.Left, r.Top + radius);
            Corner(b, corner, radius, r.Left + radius, r.Top);
            b.Close();
        }
        return b.Detach();
    }

    static void Corner(SKPathBuilder b, string corner, float radius, float x, float y)
    {
        if (corner == "notch") b.ArcTo(radius, radius, 0, SKPathArcSize.Small, SKPathDirection.CounterClockwise, x, y);
        else b.LineTo(x, y);
    }
}
