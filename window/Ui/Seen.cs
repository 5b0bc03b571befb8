using SkiaSharp;

namespace Engine.Window;

/// <summary>What the painter remembers of a node from the last frame.</summary>
sealed class Seen
{
    const int Hot = 20, Step = 8;

    /// <summary>Its number in painting order within its panel, and that of the first node after it and everything below it.</summary>
    public int Start, End;

    /// <summary>Its surface has been on the screen, so it must not disappear again.</summary>
    public bool HasSurface;

    /// <summary>The picture that it has shown on the screen; that one must not disappear either.</summary>
    public string? Icon;

    ulong _look, _shown;
    SKRect _bounds;
    int _heat, _frame;

    /// <summary>The area that has to be painted again; empty if the node looks as before.</summary>
    public SKRect Change(ulong look, SKRect bounds)
    {
        var dirty = look == _shown ? SKRect.Empty : _shown == 0 ? bounds : SKRect.Union(_bounds, bounds);
        (_shown, _bounds) = (look, bounds);
        return dirty;
    }

    /// <summary>
    /// It changes in almost every frame, like a cooldown, the hand of a clock or a moving map. It is then painted each time, and its
    /// surroundings are kept.
    /// </summary>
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
