using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

/// <summary>
/// Adds up how far the wheel is turned. The underlying library only keeps the last event of a frame, but a fast wheel sends several, and a
/// trackpad many small ones. So this sees each event on its way to the library, and thus only those that are meant for our window.
/// </summary>
sealed unsafe partial class WheelWatch : IDisposable
{
    const uint Turned = 0x20a, TurnedSideways = 0x20e;
    const float Notch = 120, PreciseStep = .1f;

    delegate void MacHandler(nint view, nint selector, nint turn);

    readonly Action? _stop;
    Vector2 _way;

    /// <summary>To be created on the window's thread when the window is open.</summary>
    public WheelWatch()
    {
        try
        {
            _stop = OperatingSystem.IsWindows() ? new MessagesOfWindows(AddMessage).Dispose
                : OperatingSystem.IsMacOS() ? WatchMac()
                : ButtonsOfX.Listen(AddOfX) is { } buttons ? buttons.Dispose : null;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // then the library has to do
    }

    /// <summary>The notches since the last call, or parts of them; up is positive. Sideways counts if that is the longer way.</summary>
    public float Take()
    {
        if (_stop is null) return Raylib.GetMouseWheelMove();
        var way = _way;
        _way = default;
        return Math.Abs(way.X) > Math.Abs(way.Y) ? way.X : way.Y;
    }

    void AddMessage(uint message, nint what, nint _)
    {
        var notches = (short)(what >> 16) / Notch;
        if (message == Turned) _way.Y += notches;
        if (message == TurnedSideways) _way.X -= notches; // the other systems count to the left
    }

    // There, each notch is a press of the buttons 4 to 7.
    void AddOfX(int button, bool isDown, Vector2 at)
    {
        if (!isDown) return;
        _way += button switch { 4 => Vector2.UnitY, 5 => -Vector2.UnitY, 6 => Vector2.UnitX, 7 => -Vector2.UnitX, _ => default };
    }

    Action? WatchMac()
    {
        var (x, y, isPrecise) = (
            sel_registerName("scrollingDeltaX"),
            sel_registerName("scrollingDeltaY"),
            sel_registerName("hasPreciseScrollingDeltas")
        );
        var method = class_getInstanceMethod(objc_getClass("GLFWContentView"), sel_registerName("scrollWheel:"));
        if (method == 0) return null;
        nint next = 0;
        MacHandler handler = (view, selector, turn) =>
        {
            _way += new Vector2((float)NumberOf(turn, x), (float)NumberOf(turn, y)) * (IsTrue(turn, isPrecise) ? PreciseStep : 1);
            ((delegate* unmanaged<nint, nint, nint, void>)next)(view, selector, turn);
        };
        next = method_setImplementation(method, Marshal.GetFunctionPointerForDelegate(handler));
        return () =>
        {
            method_setImplementation(method, next);
            GC.KeepAlive(handler); // the system doesn't keep it from being collected
        };
    }

    /// <summary>To be called before the window closes.</summary>
    public void Dispose() => _stop?.Invoke();

    const string ObjectiveC = "/usr/lib/libobjc.A.dylib";

    [LibraryImport(ObjectiveC, StringMarshalling = StringMarshalling.Utf8)] private static partial nint objc_getClass(string name);
    [LibraryImport(ObjectiveC, StringMarshalling = StringMarshalling.Utf8)] private static partial nint sel_registerName(string name);
    [LibraryImport(ObjectiveC)] private static partial nint class_getInstanceMethod(nint type, nint selector);
    [LibraryImport(ObjectiveC)] private static partial nint method_setImplementation(nint method, nint implementation);
    [LibraryImport(ObjectiveC, EntryPoint = "objc_msgSend")] private static partial double NumberOf(nint thing, nint selector);

    [LibraryImport(ObjectiveC, EntryPoint = "objc_msgSend")]
    [return: MarshalAs(UnmanagedType.I1)]
    private static partial bool IsTrue(nint thing, nint selector);
}
