/*
 * Draws a label in one of three ways: clipped and scrolled if a text field shows its text there,
 * through a mesh painter if its rectangle has a mesh, or plainly. All three end in the same layout
 * step, which asks the typesetter for a block of lines and walks down their baselines. Each line
 * is drawn edge first and letters second, or letter by letter while an effect plays. The lookup of
 * a colour at a point computes the same positions backwards, so a change to the placing of lines
 * has to suit both directions.
 */
using SkiaSharp;

namespace Engine.Window;

/// <summary>Paints labels: icon, soft edge or outline, letters in their colours.</summary>
sealed class TextPainter(Theme theme, Typeset type, Pictures pictures)
{
    /// <summary>
    /// One paint per halo strength, made at first need by Halo and kept for later lines, so that
    /// the blur isn't built again for each text.
    /// </summary>
    readonly Dictionary<float, SKPaint> _halos = [];

    /// <summary>How the letters of a label are painted, apart from their own colours.</summary>
    readonly record struct Look(TextStyle Style, SKColor Color, Outline? Outline, TextEffect? Effect);

    /// <summary>
    /// The label's own colour comes first, then the rectangle's tint, then the style's colour.
    /// White as own colour counts as none, so such a label falls through to the tint.
    /// </summary>
    public void Draw(SKCanvas canvas, Label label, SKRect area)
    {
        var (node, r) = (label.Node, label.Rect);
        var style = theme.TextOf(node);
        var rect = Room(area, r);
        var color =
            label.Color is { } own && own != Color.White ? theme.Readable(own)
            : r.Tint is { } c ? theme.Color(c)
            : style.Color;
        var look = new Look(
            style,
            color,
            node.Own<Outline>() is { Enabled: true } o ? o : null,
            node.Own<TextEffect>() is { IsPlaying: true } e ? e : null
        );
        // A field comes before a mesh, because only InField clips and scrolls. Under a mesh the
        // base colour becomes white, while runs with a colour of their own keep it in Line.
        if (Field(label) is { } field) InField(canvas, label, rect, look, field);
        else if (r.Mesh is { } mesh)
            MeshPainter.DrawUnder(canvas, r, mesh, () => Block(canvas, label, rect, look with { Color = SKColors.White }));
        else Block(canvas, label, rect, look);
    }

    static SKRect Room(SKRect area, Rect r) =>
        new(area.Left + r.Pad.Left, area.Top + r.Pad.Top, area.Right - r.Pad.Right, area.Bottom - r.Pad.Bottom);

    /// <summary>The colour that markup gives to the word at a point of a label.</summary>
    public string? ColorAt(Label label, SKPoint at)
    {
        var style = theme.TextOf(label.Node);
        // The point is relative to the label's upper left corner, so the rectangle starts at zero
        // here instead of at its place on the canvas.
        var (rect, iconRoom) = (
            Room(SKRect.Create(label.Rect.Width, label.Rect.Height), label.Rect),
            label.Icon is null ? 0 : style.IconRoom
        );
        var block = type.Block(label, style, rect.Width - iconRoom);
        // Undoes FirstLine: the first row begins half of line height plus capitals above the first
        // baseline. With line height 20, capitals 10 high and a baseline at 30, row 0 reaches from
        // 15 to 35, and a point at 40 gives 1.25, which is the second line.
        var row =
            (at.Y - FirstLine(rect, block, label.Lines) + (block.Style.LineHeight + block.Style.Size * Typeset.Capitals) / 2)
            / block.Style.LineHeight;
        if (row < 0 || row >= block.Lines.Count) return null;
        var line = block.Lines[(int)row];
        var x = at.X - Left(label, rect, line, iconRoom) - iconRoom;
        // The last run that starts at or before the point is the one hit, which needs runs ordered
        // from left to right. Points beside the letters and runs without a colour of their own
        // give null; otherwise the result is six hex digits without a leading sign.
        return x < 0 || x > line.Width || line.Runs.FindLast(run => run.X <= x).Color is not { } color
            ? null
            : $"{color.Red:X2}{color.Green:X2}{color.Blue:X2}";
    }

    /// <summary>
    /// Gives the left end of icon and letters together; callers add the icon's room to reach the
    /// letters. In a rectangle from 0 to 100, a line of 40 with 20 for the icon starts at 20 when
    /// centred and its letters at 40.
    /// </summary>
    static float Left(Label label, SKRect rect, TextLine line, float iconRoom) => Typeset.AlignOf(label) switch
    {
        Side.Center => rect.MidX - (line.Width + iconRoom) / 2,
        Side.End => rect.Right - line.Width - iconRoom,
        _ => rect.Left,
    };

    // The field that shows its text here, if that is being edited or may have several lines.
    static TextField? Field(Label label)
    {
        // A label with several lines looks for a field above itself, selected or not; a single
        // line only counts while the selected node's field shows exactly this label.
        var field = label.Lines > 1 ? label.Node.FindAbove<TextField>() : label.Node.App.Input.Selected?.Own<TextField>();
        return ReferenceEquals(field?.Label, label) ? field : null;
    }

    // A line isn't cut short while it is edited, and several lines never leave their field. The part with the cursor is kept visible.
    void InField(SKCanvas canvas, Label label, SKRect rect, Look look, TextField field)
    {
        canvas.Save();
        canvas.ClipRect(new(rect.Left - 1, rect.Top, rect.Right + 1, rect.Bottom));
        // Measured on one line with ample width. If it's too long, the rectangle grows to the full
        // width, so that Block doesn't cut the text, and moves left by the scrolled distance.
        // Several lines do the same downwards, with the height of the block.
        if (label.Lines == 1 && type.Block(label.Text, look.Style, 10_000, 1).Width is var width && width > rect.Width)
            rect = SKRect.Create(rect.Left - field.Scrolled, rect.Top, width + 1, rect.Height);
        else if (label.Lines > 1 && type.Block(label, look.Style, rect.Width).Height is var height && height > rect.Height)
            rect = SKRect.Create(rect.Left, rect.Top - field.Scrolled, rect.Width, height);
        Block(canvas, label, rect, look);
        canvas.Restore();
    }

    void Block(SKCanvas canvas, Label label, SKRect rect, Look look)
    {
        var style = look.Style;
        var iconRoom = label.Icon is null ? 0 : style.IconRoom;
        var block = type.Block(label, style, rect.Width - iconRoom);
        var size = block.Style.Size;
        // With the rectangle as high as the block, centring puts the first line at the top edge.
        // The rectangle is a copy, so the caller's stays as it was.
        if (label.Rect.Flow == Flow.Column) rect.Bottom = rect.Top + block.Height;
        var y = FirstLine(rect, block, label.Lines);
        foreach (var line in block.Lines)
        {
            var x = Left(label, rect, line, iconRoom);
            // Only the first line has the icon, centred on its capitals, but the other lines keep
            // its room free too. Room above zero also means that the icon isn't null.
            if (iconRoom > 0 && line == block.Lines[0])
                pictures.Draw(
                    canvas,
                    label.Icon!,
                    SKRect.Create(x, MathF.Round(y - (size * Typeset.Capitals + style.Icon) / 2), style.Icon, style.Icon),
                    look.Color
                );
            if (look.Effect is { } effect) Letters(canvas, label.Text, x + iconRoom, y, look, effect);
            else Line(canvas, line, x + iconRoom, y, look);
            y += block.Style.LineHeight;
        }
    }

    // Texts are centred by their capitals; one that may take several lines starts at the top.
    static float FirstLine(SKRect rect, TextBlock block, int lines)
    {
        // The result is a baseline. In a rectangle 60 high, a block of one line of 20 with
        // capitals of 10 gets 30 - 10 + 15 = 35, so the capitals fill 25 to 35 around the middle.
        // If several lines are allowed, 20 is taken off again, and the line starts at the top.
        var y = MathF.Round(rect.MidY - block.Height / 2 + (block.Style.LineHeight + block.Style.Size * Typeset.Capitals) / 2);
        return lines > 1 && rect.Height > block.Height ? y - MathF.Round((rect.Height - block.Height) / 2) : y;
    }

    void Line(SKCanvas canvas, TextLine line, float x, float y, Look look)
    {
        // The edge of the whole line comes before its letters, or it would cover them. An outline
        // replaces the halo.
        if (look.Outline is { } outline) Outline(canvas, line, x, y, outline);
        else if (look.Style.Halo > 0) Halo(canvas, line, x, y, look.Style.Halo);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = look.Style.Ink > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill,
            StrokeWidth = look.Style.Ink,
        };
        foreach (var (blob, dx, own) in line.Runs)
        {
            paint.Color = own is { } o ? theme.Readable(o) : look.Color;
            canvas.DrawText(blob, x + dx, y, paint);
        }
    }

    // Each letter has its own size and alpha while the text jumps in.
    void Letters(SKCanvas canvas, string text, float x, float y, Look look, TextEffect effect)
    {
        for (var i = 0; i < text.Length; i++)
        {
            var (scale, alpha) = effect.Letter(i);
            if (alpha <= 0 || text[i] == ' ') continue;
            // The width up to and including this letter, less the letter's own width, respects the
            // spacing between pairs: if "AV" is 18 wide and "V" 10, the V starts at 8.
            var left =
                x
                + (
                    i == 0
                        ? 0
                        : type.Block(text[..(i + 1)], look.Style, 10_000, 1).Width
                            - type.Block(text[i..(i + 1)], look.Style, 10_000, 1).Width
                );
            var letter = type.Block(text[i..(i + 1)], look.Style, 10_000, 1).Lines[0];
            var state = canvas.Save();
            var size = look.Style.Size;
            // Scales around the middle of the capital's height, so that a letter grows in place
            // instead of away from its baseline.
            canvas.Scale(scale, scale, left + letter.Width / 2, y - size * Typeset.Capitals / 2);
            // The letter fades together with its edge, which would otherwise be seen through it.
            using var veil = new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * alpha)) };
            if (alpha < 1) canvas.SaveLayer(new(left - size, y - 2 * size, left + letter.Width + size, y + size), veil);
            Line(canvas, letter, left, y, look);
            // Undoes the scaling and, if there was one, the layer, which is blended in at this
            // moment.
            canvas.RestoreToCount(state);
        }
    }

    void Outline(SKCanvas canvas, TextLine line, float x, float y, Outline outline)
    {
        // A stroke lies half inside the letter, where the fill covers it later, so the width is
        // doubled to show fully outside.
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = Theme.Of(outline.Color),
            Style = SKPaintStyle.StrokeAndFill,
            StrokeWidth = 2 * outline.Width,
            StrokeJoin = SKStrokeJoin.Round,
        };
        foreach (var (blob, dx, _) in line.Runs) canvas.DrawText(blob, x + dx, y, paint);
    }

    // Texts directly on the world have a soft dark edge.
    void Halo(SKCanvas canvas, TextLine line, float x, float y, float strength)
    {
        if (!_halos.TryGetValue(strength, out var paint))
        {
            // The paint holds its own reference to the blur, so this one can be released at once.
            using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, strength * .45f);
            _halos[strength] = paint = new()
            {
                IsAntialias = true,
                Color = theme.Color("night").WithAlpha(235),
                Style = SKPaintStyle.StrokeAndFill,
                StrokeWidth = strength,
                StrokeJoin = SKStrokeJoin.Round,
                MaskFilter = blur,
            };
        }
        foreach (var (blob, dx, _) in line.Runs) canvas.DrawText(blob, x + dx, y + .5f, paint);
    }
}
