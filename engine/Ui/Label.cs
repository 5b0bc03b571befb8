namespace Engine;

/// <summary>A text. Colours inside it are written <c>&lt;color=FE9400&gt;…&lt;/color&gt;</c>.</summary>
public sealed class Label : Widget
{
    string _text = "";
    string? _icon, _font, _whole;
    Color? _color;
    float _size;
    int _lines = 1;
    Side _align;

    public string Text { get => _text; set => Set(ref _text, value ?? "", size: true); }

    /// <summary>
    /// What the text will grow to, if it's written letter by letter: each letter already stands where it will stand in the end. Meant for
    /// texts without colours.
    /// </summary>
    public string? Whole { get => _whole; set => Set(ref _whole, value, size: true); }

    /// <summary>Null takes the colour of the style.</summary>
    public Color? Color { get => _color; set => Set(ref _color, value); }

    /// <summary>0 takes the size of the style.</summary>
    public float FontSize { get => _size; set => Set(ref _size, value, size: true); }

    /// <summary>Null takes the font of the style.</summary>
    public string? Font { get => _font; set => Set(ref _font, value, size: true); }

    /// <summary>The most lines the text may take. Text that does not fit ends in "…".</summary>
    public int Lines { get => _lines; set => Set(ref _lines, value, size: true); }

    public Side Align { get => _align; set => Set(ref _align, value); }

    /// <summary>A small picture in front of the text.</summary>
    public string? Icon { get => _icon; set => Set(ref _icon, value, size: true); }

    /// <summary>Width of the current text on one line. It needs no layout.</summary>
    public float TextWidth => Measure(_text);

    /// <summary>Width of any text in this label's style, on one line.</summary>
    public float Measure(string text) => App.Options.Metrics.Width(this, text);

    /// <summary>A text that is slightly too long is set smaller, but not below this part of its size.</summary>
    internal const float Tightest = .9f;

    /// <summary>The part of its size at which the current text is set, if it's a single line.</summary>
    internal float Tightness => (Rect.Width - Rect.Pad.Width) / TextWidth is >= Tightest and < 1 and var part ? part : 1;

    /// <summary>
    /// Where the cursor stands in front of a letter: the middle of its line, from the upper left of the text. A single line may be longer
    /// than its label.
    /// </summary>
    public Vector2 CursorAt(int letter) => App.Options.Metrics.Cursor(this, letter);

    /// <summary>
    /// The colour that markup in the text gives to the word at a point of the screen, as it is written there; null for none.
    /// </summary>
    public string? ColorAt(Vector2 pixel)
    {
        var (at, local) = (Rect.FromScreen(pixel), Rect.Local);
        return App.Options.Metrics.ColorAt(this, new(at.X - local.Min.X, local.Max.Y - at.Y));
    }
}
