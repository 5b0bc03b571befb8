using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

/// <summary>
/// Remembers where the mouse buttons were pressed and released. The underlying library only compares their state between two frames, and
/// on a slow machine several clicks, or a whole drag, fit into one. Windows and the X Window System tell of each press; on macOS, a thread
/// of our own looks at the buttons again and again.
/// </summary>
sealed partial class ButtonWatch : IDisposable
{
    const int Pause = 8;

    /// <summary>The first of nine messages: the left, the right and the middle button is each pressed, released or pressed twice.</summary>
    const uint FirstMessage = 0x201;

    readonly Thread? _thread;
    readonly IDisposable? _told;
    volatile bool _ends;

    /// <summary>To be created on the window's thread when the window is open.</summary>
    public ButtonWatch()
    {
        if (OperatingSystem.IsMacOS())
        {
            _thread = new(WatchMac) { IsBackground = true, Name = "mouse buttons" };
            _thread.Start();
            return;
        }
        try { _told = OperatingSystem.IsWindows() ? new MessagesOfWindows(NoteMessage) : ButtonsOfX.Listen(NoteOfX); }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // then slow machines lose short clicks
    }

    /// <summary>Whether a press is noted exactly when the library collects it. Otherwise, it may be earlier or later.</summary>
    public bool IsExact => _told is not null;

    /// <summary>The presses of each <see cref="PointerButton"/>.</summary>
    public Presses[] Buttons { get; } = [new(), new(), new()];

    // The place is counted from the window's corner, x in the lower half and y in the upper one.
    void NoteMessage(uint message, nint _, nint place)
    {
        if (message - FirstMessage is < 9 and var kind)
            Buttons[kind / 3].Note(kind % 3 != 1, Raylib.GetWindowPosition() + new Vector2((short)place, (short)(place >> 16)));
    }

    // There, the left button is 1, the middle one 2 and the right one 3.
    void NoteOfX(int button, bool isDown, Vector2 at)
    {
        if (button is 1 or 2 or 3) Buttons[button == 1 ? 0 : 4 - button].Note(isDown, at);
    }

    void WatchMac()
    {
        try
        {
            for (var before = 0; !_ends; Thread.Sleep(Pause))
            {
                var now = (IsHeldOnMac(0) ? 1 : 0) | (IsHeldOnMac(1) ? 2 : 0) | (IsHeldOnMac(2) ? 4 : 0);
                if (now == before) continue;
                var at = PlaceOnMac();
                for (var i = 0; i < Buttons.Length; i++)
                    if (((now ^ before) & 1 << i) != 0) Buttons[i].Note((now & 1 << i) != 0, at);
                before = now;
            }
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // then slow machines lose short clicks
    }

    static Vector2? PlaceOnMac()
    {
        var now = CGEventCreate(0);
        if (now == 0) return null;
        var (x, y) = CGEventGetLocation(now);
        CFRelease(now);
        return new((float)x, (float)y);
    }

    public void Dispose()
    {
        _ends = true;
        _thread?.Join();
        _told?.Dispose();
    }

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
