/*
 * Devices looks up newly hit keys here with Of, and walks through the whole table to find keys
 * that repeat or were released.
 */
using Raylib_cs;

namespace Engine.Window;

/// <summary>Maps the system's keys to ours. Letters, digits and function keys are consecutive on both sides.</summary>
static class Keys
{
    /// <summary>
    /// Several system keys may share one of ours, but each should stand here once: Of stops at the
    /// first match, while a loop would report it twice.
    /// </summary>
    public static readonly (KeyboardKey From, Key To)[] All =
    [
        (KeyboardKey.Escape, Key.Escape), (KeyboardKey.Back, Key.Escape), (KeyboardKey.Enter, Key.Enter), (KeyboardKey.KpEnter, Key.Enter),
        (KeyboardKey.Tab, Key.Tab), (KeyboardKey.Backspace, Key.Backspace), (KeyboardKey.Space, Key.Space),
        (KeyboardKey.Left, Key.Left), (KeyboardKey.Right, Key.Right), (KeyboardKey.Up, Key.Up), (KeyboardKey.Down, Key.Down),
        (KeyboardKey.LeftShift, Key.Shift), (KeyboardKey.RightShift, Key.Shift), (KeyboardKey.LeftControl, Key.Control),
        (KeyboardKey.RightControl, Key.Control), (KeyboardKey.LeftAlt, Key.Alt), (KeyboardKey.RightAlt, Key.Alt),
        (KeyboardKey.Delete, Key.Delete), (KeyboardKey.Home, Key.Home), (KeyboardKey.End, Key.End),
        .. Row(KeyboardKey.A, Key.A, 26), .. Row(KeyboardKey.Zero, Key.Digit0, 10), .. Row(KeyboardKey.F1, Key.F1, 12),
    ];

    /// <summary>
    /// Null if the key has no entry; Devices then passes on its letter at most.
    /// </summary>
    public static Key? Of(KeyboardKey from)
    {
        foreach (var (known, key) in All)
            if (known == from) return key;
        return null;
    }

    /// <summary>
    /// Both sides get the same offset: from F1, i = 2 pairs F3 with F3.
    /// </summary>
    static IEnumerable<(KeyboardKey, Key)> Row(KeyboardKey from, Key to, int count) =>
        Enumerable.Range(0, count).Select(i => (from + i, to + i));
}
