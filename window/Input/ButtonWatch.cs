using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Window;

/// <summary>
/// Counts the presses of the left mouse button on a thread of its own, and remembers where they were. The underlying library only compares
/// the button's state between two frames, and on a slow machine several clicks fit into one.
/// </summary>
sealed partial class ButtonWatch : IDisposable
{
    const int LeftOfX = 1 << 8, LeftOfWindows = 1, Pause = 8;

    readonly Thread _thread;
    readonly Vector2?[] _places = new Vector2?[16];
    volatile bool _ends;
    volatile int _presses;

    public ButtonWatch()
    {
        _thread = new(Watch) { IsBackground = true, Name = "mouse button" };
        _thread.Start();
    }

    public int Presses => _presses;

    /// <summary>Where one of the latest presses was, in points from the upper left of the screen. Null if the system doesn't say.</summary>
    public Vector2? PlaceOf(int press) => _places[press % _places.Length];

    void Watch()
    {
        try
        {
            if (OperatingSystem.IsWindows())
                Count(
                    static () => GetAsyncKeyState(LeftOfWindows) < 0,
                    static () => GetCursorPos(out var place) ? new((int)place, (int)(place >> 32)) : null
                );
            else if (OperatingSystem.IsMacOS()) Count(static () => CGEventSourceButtonState(0, 0), static () => null);
            else WatchX();
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // then short clicks are lost on slow machines
    }

    void WatchX()
    {
        var display = XOpenDisplay(0);
        if (display == 0) return;
        var root = XDefaultRootWindow(display);
        var (x, y) = (0, 0);
        Count(
            () => XQueryPointer(display, root, out _, out _, out x, out y, out _, out _, out var mask) && (mask & LeftOfX) != 0,
            () => new(x, y)
        );
        _ = XCloseDisplay(display);
    }

    void Count(Func<bool> isDown, Func<Vector2?> place)
    {
        for (var was = false; !_ends; Thread.Sleep(Pause))
        {
            var now = isDown();
            if (now && !was)
            {
                _places[_presses % _places.Length] = place();
                _presses++;
            }
            was = now;
        }
    }

    public void Dispose()
    {
        _ends = true;
        _thread.Join();
    }

    [LibraryImport("user32")] private static partial short GetAsyncKeyState(int key);

    /// <param name="place">x in the lower half, y in the upper one</param>
    [LibraryImport("user32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool GetCursorPos(out long place);

    [LibraryImport("/System/Library/Frameworks/CoreGraphics.framework/CoreGraphics")]
    [return: MarshalAs(UnmanagedType.I1)]
    private static partial bool CGEventSourceButtonState(int state, uint button);

    [LibraryImport("libX11.so.6")] private static partial nint XOpenDisplay(nint name);
    [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool XQueryPointer(
        nint display,
        nint window,
        out nint root,
        out nint child,
        out int rootX,
        out int rootY,
        out int x,
        out int y,
        out uint mask
    );
}
