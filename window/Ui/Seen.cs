using SkiaSharp;

namespace Engine.Window;

/// <summary>What the painter remembers of a node from the last frame.</summary>
sealed class Seen
{
    const int Hot = 20, Step = 8;

    /// <summary>Place in the order of painting within its panel, and that of the first node after it and all below it.</summary>
    public int Start, End;

    /// <summary>Its surface has been on the screen, and may not vanish again.</summary>
    public bool HasSurface;

    ulong _look, _shown;
    SKRect _bounds;
    int _heat, _frame;

    /// <summary>Where the node has to be painted anew: nowhere if it looks as before.</summary>
    public SKRect Change(ulong look, SKRect bounds)
    {
        var dirty = look == _shown ? SKRect.Empty : _shown == 0 ? bounds : SKRect.Union(_bounds, bounds);
        (_shown, _bounds) = (look, bounds);
        return dirty;
    }

    /// <summary>It changes in almost every frame: a cool-down, a hand of a clock, a map that moves. It is then painted anew each time, and what lies around it is kept.</summary>
    public bool Moves { get; private set; }

    /// <param name="always">It moves without any change of the node, as models on a stage do.</param>
    public void Note(ulong look, bool always, int frame)
    {
        _heat = Math.Max(0, _heat - (frame - _frame));
        if (look != _look && _look != 0) _heat = Math.Min(_heat + Step, 2 * Hot);
        (_look, _frame) = (look, frame);
        Moves = always || _heat > Hot || Moves && _heat > 0;
    }

    public static Seen Of(Node node) => node.Rect.Drawn as Seen ?? (Seen)(node.Rect.Drawn = new Seen());
}
