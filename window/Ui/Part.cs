using SkiaSharp;

namespace Engine.Window;

/// <summary>Nodes of a panel that follow one another in the order of painting: a picture to keep, or something that moves.</summary>
sealed class Part
{
    public int From, To;
    public bool Moves;

    /// <summary>Changes with everything that is seen in it.</summary>
    public ulong Stamp;

    /// <summary>Changes with the nodes in it and with what they do to those inside them.</summary>
    public ulong Frame;

    /// <summary>Where something is seen, and where it looks different from the last time, in units from the panel's corner.</summary>
    public SKRect Bounds, Dirty;

    public void Begin(int from) => (From, Moves, Stamp, Frame, Bounds, Dirty) = (from, false, 17, 17, SKRect.Empty, SKRect.Empty);
}
