using SkiaSharp;

namespace Engine.Window;

/// <summary>Paints labels: icon, soft edge, letters in their colours.</summary>
sealed class TextPainter(Theme theme, Typeset type, Pictures pictures)
{
    readonly Dictionary<float, SKPaint> _halos = [];

    public void Draw(SKCanvas canvas, Label label, SKRect area)
    {
        var (r, style) = (label.Rect, theme.TextOf(label.Node));
        var rect = new SKRect(area.Left + r.Pad.Left, area.Top + r.Pad.Top, area.Right - r.Pad.Right, area.Bottom - r.Pad.Bottom);
        var iconRoom = label.Icon is null ? 0 : style.IconRoom;
        var block = type.Block(label, style, rect.Width - iconRoom);
        if (r.Flow == Flow.Column) rect.Bottom = rect.Top + block.Height;
        var color = label.Color is { } own ? theme.Readable(own) : r.Tint is { } c ? theme.Color(c) : style.Color;
        var y = FirstLine(rect, block, style, label.Lines);
        using var paint = new SKPaint { IsAntialias = true, Style = style.Ink > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill, StrokeWidth = style.Ink };
        foreach (var line in block.Lines)
        {
            var x = Typeset.AlignOf(label) switch
            {
                Side.Center => rect.MidX - (line.Width + iconRoom) / 2,
                Side.End => rect.Right - line.Width - iconRoom,
                _ => rect.Left,
            };
            if (iconRoom > 0) pictures.Draw(canvas, label.Icon!, SKRect.Create(x, MathF.Round(y - (style.Size * Typeset.Capitals + style.Icon) / 2), style.Icon, style.Icon), color);
            Line(canvas, line, x + iconRoom, y, style, color, paint);
            y += style.LineHeight;
        }
    }

    // Texts are centred by their capitals; one that may take several lines starts at the top.
    static float FirstLine(SKRect rect, TextBlock block, TextStyle style, int lines)
    {
        var y = MathF.Round(rect.MidY - block.Height / 2 + (style.LineHeight + style.Size * Typeset.Capitals) / 2);
        return lines > 1 && rect.Height > block.Height ? y - MathF.Round((rect.Height - block.Height) / 2) : y;
    }

    void Line(SKCanvas canvas, TextLine line, float x, float y, TextStyle style, SKColor color, SKPaint paint)
    {
        if (style.Halo > 0) Halo(canvas, line, x, y, style.Halo);
        foreach (var (blob, dx, own) in line.Runs)
        {
            paint.Color = own is { } o ? theme.Readable(o) : color;
            canvas.DrawText(blob, x + dx, y, paint);
        }
    }

    // Texts that stand on the world itself carry a soft dark edge.
    void Halo(SKCanvas canvas, TextLine line, float x, float y, float strength)
    {
        if (!_halos.TryGetValue(strength, out var paint))
        {
            using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, strength * .45f);
            _halos[strength] = paint = new() { IsAntialias = true, Color = theme.Color("night").WithAlpha(235), Style = SKPaintStyle.StrokeAndFill, StrokeWidth = strength, StrokeJoin = SKStrokeJoin.Round, MaskFilter = blur };
        }
        foreach (var (blob, dx, _) in line.Runs) canvas.DrawText(blob, x + dx, y + .5f, paint);
    }
}
