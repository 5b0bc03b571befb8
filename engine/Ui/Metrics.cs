namespace Engine;

/// <summary>
/// Measures texts and pictures for the layout. The object that draws the texts also measures them, with or without a window.
/// </summary>
public interface IMetrics
{
    /// <summary>Size of a label's text and icon when it may be at most this wide.</summary>
    Vector2 Text(Label label, float width);

    /// <summary>Width of any text in the label's style, on one line.</summary>
    float Width(Label label, string text);

    /// <summary>
    /// Where the cursor stands in front of a letter: the middle of its line, from the upper left of the text. A single line may be longer
    /// than its label.
    /// </summary>
    Vector2 Cursor(Label label, int letter);

    /// <summary>The colour that markup gives to a word of a label, as it is written there; null for none.</summary>
    /// <param name="at">from the upper left of the label</param>
    string? ColorAt(Label label, Vector2 at) => null;

    /// <summary>Natural size of a picture.</summary>
    Vector2 Picture(Image image);

    /// <summary>
    /// Paints the pages of an app in the background, so that everything is ready when they are shown. May be called from other threads.
    /// </summary>
    void Rehearse(App app) { }

    /// <summary>The texels of a picture; plain white if there is nothing to draw it.</summary>
    Texture Read(Sprite sprite)
    {
        var texture = new Texture(64, 64, sprite.Name);
        texture.Texels.Fill(new(255, 255, 255));
        return texture;
    }
}

/// <summary>Assumes letters of equal width, without any font, for bots and tests that don't depend on widths.</summary>
public sealed class RoughMetrics : IMetrics
{
    public Vector2 Text(Label label, float width)
    {
        var lines = 0f;
        foreach (var line in label.Text.Split('\n')) lines += Lines(label, line, width);
        return new(Math.Min(width, label.Text.Split('\n').Max(l => Width(label, l))), lines * LineHeight(label));
    }

    public Vector2 Cursor(Label label, int letter)
    {
        var room = label.Lines == 1 ? float.MaxValue : Math.Max(1, label.Rect.Width - label.Rect.Pad.Width);
        var paragraphs = label.Text[..Math.Min(letter, label.Text.Length)].Split('\n');
        var x = Width(label, paragraphs[^1]);
        var above = paragraphs[..^1].Sum(p => Lines(label, p, room)) + MathF.Floor(x / room);
        return new(x % room, (above + .5f) * LineHeight(label));
    }

    float Lines(Label label, string paragraph, float width) =>
        label.Lines == 1 ? 1 : Math.Max(1, MathF.Ceiling(Width(label, paragraph) / Math.Max(1, width)));

    static float LineHeight(Label label) => 20 * label.App.Screen.TextScale;

    public float Width(Label label, string text)
    {
        var width = 0f;
        for (var i = 0; i < text.Length; i++)
            if (
                text[i] == '<'
                && (text.AsSpan(i).StartsWith("<color=") || text.AsSpan(i).StartsWith("</color>"))
                && text.IndexOf('>', i) is > 0 and var end
            )
                i = end;
            else width += text[i] > '\u2E80' ? 15 : 7.5f;
        return width * label.App.Screen.TextScale;
    }

    public Vector2 Picture(Image image) => new(24);
}
