using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

/// <summary>
/// Adds up how far the wheel is turned. The underlying library only keeps the last event of a frame, but a fast wheel sends several, and a
/// trackpad many small ones. So this sees each event on its way to the library, and thus only those that are meant for our window.
/// </summary>
sealed unsafe partial class WheelWatch : IDisposable
{
    const int ProcedureOfWindow = -4, Turned = 0x20a, TurnedSideways = 0x20e;
    const float Notch = 120, PreciseStep = .1f;

    delegate nint WindowsHandler(nint window, uint message, nint what, nint place);
    delegate void MacHandler(nint view, nint selector, nint turn);

    /// <summary>Kept here, because the system doesn't keep it from being collected.</summary>
    readonly Delegate? _handler;

    readonly Action? _stop;
    nint _next;
    Vector2 _way;

    /// <summary>To be created on the window's thread when the window is open.</summary>
    public WheelWatch()
    {
        try
        {
            (_handler, _stop) = OperatingSystem.IsWindows() ? WatchWindows() : OperatingSystem.IsMacOS() ? WatchMac() : WatchX();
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

    (Delegate?, Action?) WatchWindows()
    {
        var window = (nint)Raylib.GetWindowHandle();
        WindowsHandler handler = (to, message, what, place) =>
        {
            var notches = (short)(what >> 16) / Notch;
            if (message == Turned) _way.Y += notches;
            if (message == TurnedSideways) _way.X -= notches; // the other systems count to the left
            return CallWindowProcW(_next, to, message, what, place);
        };
        _next = GetWindowLongPtrW(window, ProcedureOfWindow); // the first message may come before the next line is over
        SetWindowLongPtrW(window, ProcedureOfWindow, Marshal.GetFunctionPointerForDelegate(handler));
        return (handler, () => SetWindowLongPtrW(window, ProcedureOfWindow, _next));
    }

    (Delegate?, Action?) WatchMac()
    {
        var (x, y, isPrecise) = (
            sel_registerName("scrollingDeltaX"),
            sel_registerName("scrollingDeltaY"),
            sel_registerName("hasPreciseScrollingDeltas")
        );
        var method = class_getInstanceMethod(objc_getClass("GLFWContentView"), sel_registerName("scrollWheel:"));
        if (method == 0) return default;
        MacHandler handler = (view, selector, turn) =>
        {
            _way += new Vector2((float)NumberOf(turn, x), (float)NumberOf(turn, y)) * (IsTrue(turn, isPrecise) ? PreciseStep : 1);
            ((delegate* unmanaged<nint, nint, nint, void>)_next)(view, selector, turn);
        };
        _next = method_setImplementation(method, Marshal.GetFunctionPointerForDelegate(handler));
        return (handler, () => method_setImplementation(method, _next));
    }

    // There, each notch is a press of the buttons 4 to 7.
    (Delegate?, Action?) WatchX()
    {
        var buttons = ButtonsOfX.Listen((button, isDown, _) =>
        {
            if (!isDown) return;
            _way += button switch { 4 => Vector2.UnitY, 5 => -Vector2.UnitY, 6 => Vector2.UnitX, 7 => -Vector2.UnitX, _ => default };
        });
        return (null, buttons is null ? null : buttons.Dispose);
    }

    /// <summary>To be called before the window closes.</summary>
    public void Dispose()
    {
        _stop?.Invoke();
        GC.KeepAlive(_handler);
    }

    [LibraryImport("user32")] private static partial nint GetWindowLongPtrW(nint window, int what);
    [LibraryImport("user32")] private static partial nint SetWindowLongPtrW(nint window, int what, nint value);
    [LibraryImport("user32")] private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint what, nint place);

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
