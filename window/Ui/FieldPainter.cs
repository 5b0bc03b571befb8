using SkiaSharp;

namespace Engine.Window;

/// <summary>
/// Paints what a text field shows behind its letters while it is edited: the selection, the cursor, and the text that an input method is
/// still composing.
/// </summary>
sealed class FieldPainter(Theme theme, Typeset type)
{
    public void Draw(SKCanvas canvas, TextField field)
    {
        if (!field.IsEditing || field.Label is not { } label) return;
        var style = theme.TextOf(label.Node);
        var (area, pad) = (label.Rect.Area, label.Rect.Pad);
        var width = label.Measure(label.Text);
        var left = -field.Scrolled + Typeset.AlignOf(label) switch
        {
            Side.Center => Math.Max(area.Left + pad.Left, area.MidX - width / 2),
            Side.End => Math.Max(area.Left + pad.Left, area.Right - pad.Right - width),
            _ => area.Left + pad.Left,
        };
        var (top, height) = (area.MidY - style.Size * .75f, style.Size * 1.5f);
        canvas.Save();
        canvas.ClipRect(new(area.Left, top - 2, area.Right, top + height + 2));
        if (field.Selection is var (from, to) && from != to) Fill(canvas, left + To(from), top, To(to) - To(from), height, "brass/34");
        if (field.Composition is var (start, end) && start != end)
            Fill(canvas, left + To(start), top + height - 1, To(end) - To(start), 1, "fog");
        if (field.CursorIsSeen) Fill(canvas, left + To(field.Cursor) - .75f, top, 1.5f, height, "brass-light");
        canvas.Restore();

        float To(int letter) =>
            letter <= 0 ? 0 : type.Block(label.Text[..Math.Min(letter, label.Text.Length)], style, 10_000, 1).Width + Blanks(letter);

        // The width of a text doesn't include the blanks at its end.
        float Blanks(int letter)
        {
            var text = label.Text.AsSpan(0, Math.Min(letter, label.Text.Length));
            var blanks = text.Length - text.TrimEnd(' ').Length;
            return blanks == 0 ? 0 : blanks * (type.Block("n n", style, 10_000, 1).Width - type.Block("nn", style, 10_000, 1).Width);
        }
    }

    void Fill(SKCanvas canvas, float x, float y, float width, float height, string color)
    {
        using var paint = new SKPaint { Color = theme.Color(color) };
        canvas.DrawRect(x, y, width, height, paint);
    }
}
