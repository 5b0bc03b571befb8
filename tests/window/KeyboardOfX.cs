/*
 * Finds another program's window by its title over its own connection to the X server and sends it
 * made-up key events, one for each entry of types.
 */
using System.Runtime.InteropServices;

namespace Tests.OnScreen;

/// <summary>Sends key events to a window as the system does, on screens of the X Window System.</summary>
static partial class KeyboardOfX
{
    public const int Press = 2, Release = 3;

    /// <summary>
    /// The layout follows Xlib's key event on 64-bit systems. Xlib copies a whole XEvent, which is
    /// 24 longs or 192 bytes, so the struct is padded to that size.
    /// </summary>
    [StructLayout(LayoutKind.Sequential, Size = 192)]
    struct KeyEvent
    {
        public int Type;
        public nint Serial, Sent, Display, Window, Root, Child, Time;
        public int X, Y, RootX, RootY, State, Key, SameScreen;
    }

    /// <param name="title">The window's title.</param>
    /// <param name="letter">The key: a small letter.</param>
    /// <param name="types">A second press without a release is a repetition.</param>
    public static void Send(string title, char letter, params int[] types)
    {
        var display = XOpenDisplay(0);
        var root = XDefaultRootWindow(display);
        XQueryTree(display, root, out _, out _, out var windows, out var count);
        // Only direct children of the root window are searched, and Single throws unless exactly
        // one of them has the title.
        var window = Enumerable.Range(0, count).Select(i => Marshal.ReadIntPtr(windows, i * nint.Size)).Single(w =>
            XFetchName(display, w, out var name) != 0 && Marshal.PtrToStringUTF8(name) == title
        );
        for (var i = 0; i < types.Length; i++)
        {
            // Times are in milliseconds, so events lie a second apart: 1000, 2000, 3000. A small
            // letter's character code is also its key symbol, which the server's layout turns into
            // a key code.
            var key = new KeyEvent
            {
                Type = types[i],
                Display = display,
                Window = window,
                Root = root,
                Time = 1000 * (i + 1),
                Key = XKeysymToKeycode(display, letter),
                SameScreen = 1,
            };
            // With an empty mask, the event goes to the client that created the window.
            XSendEvent(display, window, 0, 0, ref key);
        }
        XCloseDisplay(display); // sends them first
    }

    [LibraryImport("libX11.so.6")] private static partial nint XOpenDisplay(nint name);
    [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XFetchName(nint display, nint window, out nint name);
    [LibraryImport("libX11.so.6")] private static partial byte XKeysymToKeycode(nint display, nint symbol);
    [LibraryImport("libX11.so.6")] private static partial int XSendEvent(nint display, nint window, int spread, nint mask, ref KeyEvent sent);

    [LibraryImport("libX11.so.6")]
    private static partial int XQueryTree(nint display, nint window, out nint root, out nint parent, out nint windows, out int count);
}
