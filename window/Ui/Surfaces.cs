using SkiaSharp;

namespace Engine.Window;

/// <summary>Paints the surfaces of the theme. Each is recorded once for each size.</summary>
sealed class Surfaces(Pictures pictures) : IDisposable
{
    readonly Cache<(Surface, SKSize), SKPicture> _recorded = new(2000);

    public void Dispose() => _recorded.Dispose();

    /// <param name="tint">Dims or colours the whole; null leaves it as the theme says.</param>
    public void Draw(SKCanvas canvas, SKRect rect, Surface s, SKPaint? tint = null)
    {
        var picture = _recorded[(s, rect.Size)] ?? _recorded.Add((s, rect.Size), Record(rect.Size, s));
        canvas.Save();
        canvas.Translate(rect.Left, rect.Top);
        canvas.DrawPicture(picture, tint);
        canvas.Restore();
        if (s.Sign is { } sign) pictures.Draw(canvas, sign, SKRect.Create(rect.Left + 6, rect.Top + 6, 15, 15), s.Line.WithAlpha(255));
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
            Fade(canvas, shape, paint, SKShader.CreateRadialGradient(new(rect.MidX, rect.Top), Math.Min(rect.Width * .55f, 420), [s.Glow, s.Glow.WithAlpha(0)], SKShaderTileMode.Clamp));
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
