using System.Numerics;

namespace Engine.Window;

/// <summary>The latest presses of a mouse button. One thread notes them, another reads.</summary>
sealed class Presses
{
    /// <summary>
    /// Where it began and ended, in points from the upper left of the screen. Null if the system doesn't say, or while the button is held.
    /// </summary>
    public sealed record Press(Vector2? From, Vector2? To);

    readonly Press?[] _latest = new Press?[16];
    volatile int _count;

    public int Count => _count;

    public Press? this[int press] => press >= 0 && press < _count ? _latest[press % _latest.Length] : null;

    public void Note(bool isDown, Vector2? at)
    {
        if (isDown)
        {
            _latest[_count % _latest.Length] = new(at, null);
            _count++;
        }
        else if (this[_count - 1] is { } press) _latest[(_count - 1) % _latest.Length] = press with { To = at };
    }
}
