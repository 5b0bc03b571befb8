/*
 * Works out where the label's first line begins, from alignment, padding and scrolling, and places
 * the selection bars and the cursor relative to that point. Scrolling shifts a one-line field
 * sideways and a longer one upwards. The typesetter turns a letter's index into a line and an x,
 * which Draw turns into rectangles on the canvas.
 */
using SkiaSharp;

namespace Engine.Window;

/// <summary>Paints what a text field shows behind its letters while it is edited: the selection and the cursor.</summary>
sealed class FieldPainter(Theme theme, Typeset type)
{
    public void Draw(SKCanvas canvas, TextField field)
    {
        if (!field.IsEditing || field.Label is not { } label) return;
        var style = theme.TextOf(label.Node);
        var (area, pad) = (label.Rect.Area, label.Rect.Pad);
        var width = label.Measure(label.Text);
        var (scrolled, isLine) = (field.Scrolled, label.Lines == 1);
        // Centred or right-aligned text that is wider than the field begins at the left padding,
        // so scrolling counts from there.
        var left = (isLine ? -scrolled : 0) + Typeset.AlignOf(label) switch
        {
            Side.Center => Math.Max(area.Left + pad.Left, area.MidX - width / 2),
            Side.End => Math.Max(area.Left + pad.Left, area.Right - pad.Right - width),
            _ => area.Left + pad.Left,
        };
        var (room, height) = (isLine ? 10_000 : area.Width - pad.Width, style.Size * 1.5f);
        var top = (isLine ? area.MidY : area.Top + pad.Top + style.LineHeight / 2 - scrolled) - height / 2;
        canvas.Save();
        canvas.ClipRect(new(area.Left, isLine ? top - 2 : area.Top, area.Right, isLine ? top + height + 2 : area.Bottom));
        if (field.Selection is var (from, to) && from != to) Mark(from, to);
        if (field.CursorIsSeen && At(field.Cursor) is var (line, x))
            Fill(canvas, left + x - .75f, top + line * style.LineHeight, 1.5f, height, "brass-light");
        canvas.Restore();

        void Mark(int first, int last)
        {
            var ((line, x), (lastLine, lastX)) = (At(first), At(last));
            for (; line <= lastLine; line++, x = 0)
                Fill(canvas, left + x, top + line * style.LineHeight, (line < lastLine ? room : lastX) - x, height, "brass/34");
        }

        (int Line, float X) At(int letter) => type.Cursor(label, style, room, letter);
    }

    void Fill(SKCanvas canvas, float x, float y, float width, float height, string color)
    {
        using var paint = new SKPaint { Color = theme.Color(color) };
        canvas.DrawRect(x, y, width, height, paint);
    }
}
