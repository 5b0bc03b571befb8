using System.Runtime.InteropServices;

namespace Engine.Window;

/// <summary>
/// Counts the presses of the left mouse button on a thread of its own. The underlying library only compares the button's state between two
/// frames, and on a slow machine a whole click fits into one.
/// </summary>
sealed partial class ButtonWatch : IDisposable
{
    const int LeftOfX = 1 << 8, LeftOfWindows = 1, Pause = 8;

    readonly Thread _thread;
    volatile bool _ends;
    volatile int _presses;

    public ButtonWatch()
    {
        _thread = new(Watch) { IsBackground = true, Name = "mouse button" };
        _thread.Start();
    }

    public int Presses => _presses;

    void Watch()
    {
        try
        {
            if (OperatingSystem.IsWindows()) Count(static () => GetAsyncKeyState(LeftOfWindows) < 0);
            else if (OperatingSystem.IsMacOS()) Count(static () => CGEventSourceButtonState(0, 0));
            else WatchX();
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // then short clicks are lost on slow machines
    }

    void WatchX()
    {
        var display = XOpenDisplay(0);
        if (display == 0) return;
        var root = XDefaultRootWindow(display);
        Count(() => XQueryPointer(display, root, out _, out _, out _, out _, out _, out _, out var mask) && (mask & LeftOfX) != 0);
        _ = XCloseDisplay(display);
    }

    void Count(Func<bool> isDown)
    {
        for (var was = false; !_ends; Thread.Sleep(Pause))
        {
            var now = isDown();
            if (now && !was) _presses++;
            was = now;
        }
    }

    public void Dispose()
    {
        _ends = true;
        _thread.Join();
    }

    [LibraryImport("user32")] private static partial short GetAsyncKeyState(int key);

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
