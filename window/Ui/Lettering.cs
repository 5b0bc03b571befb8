/*
 * Typesets the text behind a name's prefix in the "numeral" style and records it as a vector
 * picture, which the indexer keeps under the full name, so a later request skips Make.
 */
using SkiaSharp;

namespace Engine.Window;

/// <summary>Brass letters as a drawing, such as "word-12", for places where the game asks for a picture of a number.</summary>
sealed class Lettering(Theme theme, Typeset type)
{
    public const string Mark = "word-";

    readonly Dictionary<string, SKPicture> _made = [];

    /// <summary>
    /// The prefix is cut off by length alone, so callers must pass a name that starts with Mark.
    /// </summary>
    public SKPicture this[string name] => _made.TryGetValue(name, out var made) ? made : _made[name] = Make(name[Mark.Length..]);

    SKPicture Make(string text)
    {
        var style = theme.Text("numeral");
        var line = type.Block(text, style, 10_000, 1).Lines[0];
        // Half of a stroke lies outside the outline: at size 50, edge is 4 and the stroke 8 wide,
        // so 4 units of margin hold it.
        var edge = style.Size * .08f;
        var room = SKRect.Create(line.Width + 2 * edge, style.Size * Typeset.Capitals + 2 * edge);
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(room);
        using var shine = SKShader.CreateLinearGradient(
            new(0, 0),
            new(0, room.Height),
            [theme.Color("white"), theme.Color("brass-light"), theme.Color("brass")],
            [0, .45f, 1],
            SKShaderTileMode.Clamp
        );
        using var metal = new SKPaint { IsAntialias = true, Shader = shine };
        using var dark = new SKPaint
        {
            IsAntialias = true,
            Color = theme.Color("night"),
            Style = SKPaintStyle.Stroke,
            StrokeWidth = 2 * edge,
            StrokeJoin = SKStrokeJoin.Round,
        };
        // Dark goes first, so that the metal covers the inner half of its stroke and leaves only a
        // rim.
        foreach (var paint in new[] { dark, metal })
            foreach (var (blob, x, _) in line.Runs) canvas.DrawText(blob, edge + x, room.Height - edge, paint);
        return recorder.EndRecording();
    }
}
