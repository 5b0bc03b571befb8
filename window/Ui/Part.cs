using SkiaSharp;

namespace Engine.Window;

/// <summary>Consecutive nodes of a panel in painting order: either a picture to keep, or something that changes all the time.</summary>
sealed class Part
{
    public int From, To;
    public bool Moves;

    /// <summary>Changes with everything that is visible in it.</summary>
    public ulong Stamp;

    /// <summary>Changes with the nodes in it and with the way they transform their children.</summary>
    public ulong Frame;

    /// <summary>
    /// The area where something is visible, and the area that has changed since the last time, in units from the panel's corner.
    /// </summary>
    public SKRect Bounds, Dirty;

    public void Begin(int from) => (From, Moves, Stamp, Frame, Bounds, Dirty) = (from, false, 17, 17, SKRect.Empty, SKRect.Empty);
}
