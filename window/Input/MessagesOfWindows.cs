using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

/// <summary>
/// Hears each message that Windows sends to our window on its way to the underlying library. Of several listeners, the latest must be
/// disposed first.
/// </summary>
sealed unsafe partial class MessagesOfWindows : IDisposable
{
    const int ProcedureOfWindow = -4;

    delegate nint Procedure(nint window, uint message, nint what, nint place);

    readonly nint _window = (nint)Raylib.GetWindowHandle(), _next;

    /// <summary>Kept here, because the system doesn't keep it from being collected.</summary>
    readonly Procedure _ours;

    /// <summary>To be created on the window's thread when the window is open.</summary>
    /// <param name="hear">the message and its two parameters</param>
    public MessagesOfWindows(Action<uint, nint, nint> hear)
    {
        _next = GetWindowLongPtrW(_window, ProcedureOfWindow); // the first message may come before the last line is over
        _ours = (window, message, what, place) =>
        {
            hear(message, what, place);
            return CallWindowProcW(_next, window, message, what, place);
        };
        SetWindowLongPtrW(_window, ProcedureOfWindow, Marshal.GetFunctionPointerForDelegate(_ours));
    }

    /// <summary>To be called before the window closes.</summary>
    public void Dispose() => SetWindowLongPtrW(_window, ProcedureOfWindow, _next);

    [LibraryImport("user32")] private static partial nint GetWindowLongPtrW(nint window, int what);
    [LibraryImport("user32")] private static partial nint SetWindowLongPtrW(nint window, int what, nint value);
    [LibraryImport("user32")] private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint what, nint place);
}
