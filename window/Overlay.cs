using SkiaSharp;

namespace Engine.Window;

/// <summary>For developers: shows where the time goes and what is under the pointer. Other code can add lines.</summary>
public sealed class Overlay : IDisposable
{
    const float Line = 16;

    readonly SKFont _font = new(SKTypeface.FromFamilyName("monospace"), 12);
    readonly SKPaint _ink = new() { Color = SKColors.White, IsAntialias = true }, _ground = new() { Color = SKColors.Black.WithAlpha(170) };

    public bool IsShown { get; set; }
    public List<Func<string>> Lines { get; } = [];

    internal void Paint(SKCanvas canvas, App app)
    {
        if (!IsShown) return;
        string[] lines = [$"frame {app.Times}", .. Lines.Select(l => l()), .. Tree(app.Input.Main.Target)];
        var width = lines.Max(l => _font.MeasureText(l)) + 16;
        var top = app.Screen.Pixels.Y - lines.Length * Line - 16;
        canvas.DrawRect(SKRect.Create(0, top, width, lines.Length * Line + 16), _ground);
        for (var i = 0; i < lines.Length; i++) canvas.DrawText(lines[i], 8, top + 8 + Line * (i + .75f), SKTextAlign.Left, _font, _ink);
    }

    // The nodes from the top of the scene down to the one under the pointer, with their components.
    static IEnumerable<string> Tree(Node? target)
    {
        var way = new Stack<Node>();
        for (var at = target; at is not null; at = at.Parent) way.Push(at);
        var depth = 0;
        foreach (var node in way)
            yield return new string(' ', depth++ * 2)
                + node.Name
                + "  "
                + string.Join(' ', node.Components.Select(c => c.GetType().Name + (c.Enabled ? "" : " (off)")));
    }

    public void Dispose()
    {
        _font.Dispose();
        _ink.Dispose();
        _ground.Dispose();
    }
}
