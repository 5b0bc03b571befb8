using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Window;

/// <summary>
/// Remembers where the mouse buttons were pressed and released. The underlying library only compares their state between two frames, and on a
/// slow machine several clicks, or a whole drag, fit into one. The X Window System tells of each press; on other systems, a thread of our own
/// looks at the buttons again and again.
/// </summary>
sealed partial class ButtonWatch : IDisposable
{
    const int Pause = 8, AreSwapped = 23;

    readonly Thread? _thread;
    readonly ButtonsOfX? _told;
    volatile bool _ends;

    /// <summary>To be created on the window's thread when the window is open.</summary>
    public ButtonWatch()
    {
        if (OperatingSystem.IsWindows() || OperatingSystem.IsMacOS())
        {
            _thread = new(Watch) { IsBackground = true, Name = "mouse buttons" };
            _thread.Start();
            return;
        }
        try { _told = ButtonsOfX.Listen(Note); }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // then slow machines lose short clicks
    }

    /// <summary>Whether a press is noted exactly when the library collects it. Otherwise, it may be earlier or later.</summary>
    public bool IsExact => _told is not null;

    /// <summary>The presses of each <see cref="PointerButton"/>.</summary>
    public Presses[] Buttons { get; } = [new(), new(), new()];

    void Watch()
    {
        try
        {
            if (OperatingSystem.IsWindows())
                Follow(HeldOnWindows, static () => GetCursorPos(out var at) ? new((int)at, (int)(at >> 32)) : null);
            else Follow(static () => Held(IsHeldOnMac(0), IsHeldOnMac(1), IsHeldOnMac(2)), PlaceOnMac);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // then slow machines lose short clicks
    }

    // Windows names the buttons by their places on the mouse, which the left-handed swap.
    static int HeldOnWindows()
    {
        var (one, other) = (GetAsyncKeyState(1) < 0, GetAsyncKeyState(2) < 0);
        return GetSystemMetrics(AreSwapped) != 0 ? Held(other, one, GetAsyncKeyState(4) < 0) : Held(one, other, GetAsyncKeyState(4) < 0);
    }

    static Vector2? PlaceOnMac()
    {
        var now = CGEventCreate(0);
        if (now == 0) return null;
        var (x, y) = CGEventGetLocation(now);
        CFRelease(now);
        return new((float)x, (float)y);
    }

    // There, the left button is 1, the middle one 2 and the right one 3.
    void Note(int button, bool isDown, Vector2 at)
    {
        if (button is 1 or 2 or 3) Buttons[button == 1 ? 0 : 4 - button].Note(isDown, at);
    }

    static int Held(bool left, bool right, bool middle) => (left ? 1 : 0) | (right ? 2 : 0) | (middle ? 4 : 0);

    void Follow(Func<int> held, Func<Vector2?> place)
    {
        for (var before = 0; !_ends; Thread.Sleep(Pause))
        {
            var now = held();
            if (now == before) continue;
            var at = place();
            for (var i = 0; i < Buttons.Length; i++)
                if (((now ^ before) & 1 << i) != 0) Buttons[i].Note((now & 1 << i) != 0, at);
            before = now;
        }
    }

    public void Dispose()
    {
        _ends = true;
        _thread?.Join();
        _told?.Dispose();
    }

    [LibraryImport("user32")] private static partial short GetAsyncKeyState(int key);
    [LibraryImport("user32")] private static partial int GetSystemMetrics(int what);

    /// <param name="place">x in the lower half, y in the upper one</param>
    [LibraryImport("user32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool GetCursorPos(out long place);

    const string Frameworks = "/System/Library/Frameworks/", Graphics = Frameworks + "CoreGraphics.framework/CoreGraphics";

    static bool IsHeldOnMac(uint button) => CGEventSourceButtonState(0, button);

    [LibraryImport(Graphics)]
    [return: MarshalAs(UnmanagedType.I1)]
    private static partial bool CGEventSourceButtonState(int state, uint button);

    readonly record struct MacPoint(double X, double Y);

    [LibraryImport(Graphics)] private static partial nint CGEventCreate(nint source);
    [LibraryImport(Graphics)] private static partial MacPoint CGEventGetLocation(nint happened);
    [LibraryImport(Frameworks + "CoreFoundation.framework/CoreFoundation")] private static partial void CFRelease(nint thing);
}
