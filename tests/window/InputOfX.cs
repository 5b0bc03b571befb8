using System.Runtime.InteropServices;

namespace Tests.OnScreen;

/// <summary>Sends events of keys and mouse buttons to a window as the system does, on screens of the X Window System.</summary>
static partial class InputOfX
{
    public const int Press = 2, Release = 3;
    const int ButtonPress = 4, ButtonRelease = 5;

    [StructLayout(LayoutKind.Sequential, Size = 192)]
    struct InputEvent
    {
        public int Type;
        public nint Serial, Sent, Display, Window, Root, Child, Time;
        public int X, Y, RootX, RootY, State, Code, SameScreen;
    }

    /// <summary>Keys without a letter.</summary>
    public const char Enter = '\uff0d', Alt = '\uffe9', Control = '\uffe3';

    /// <param name="title">The window's title.</param>
    /// <param name="events">The key, a small letter or one of the above, and what happens to it. A second press is a repetition.</param>
    public static void SendKeys(string title, params (char Key, int Type)[] events) =>
        Send(title, display => events.Select(sent => (sent.Type, (int)XKeysymToKeycode(display, sent.Key))));

    /// <summary>
    /// Swaps two keys, as another keyboard layout would. The same call undoes it, also for what they type with AltGr: this may be a
    /// developer's own keyboard.
    /// </summary>
    public static void Exchange(char one, char other)
    {
        var display = XOpenDisplay(0);
        var (keyOfOne, keyOfOther) = (XKeysymToKeycode(display, one), XKeysymToKeycode(display, other));
        var onOne = XGetKeyboardMapping(display, keyOfOne, 1, out var count);
        var onOther = XGetKeyboardMapping(display, keyOfOther, 1, out _);
        XChangeKeyboardMapping(display, keyOfOne, count, onOther, 1);
        XChangeKeyboardMapping(display, keyOfOther, count, onOne, 1);
        XFree(onOne);
        XFree(onOther);
        XCloseDisplay(display);
    }

    /// <param name="title">The window's title.</param>
    /// <param name="buttons">Each is pressed and released. A notch of the wheel is button 4 (up) or 5.</param>
    public static void Click(string title, params int[] buttons) =>
        Send(title, _ => buttons.SelectMany(button => ((int, int)[])[(ButtonPress, button), (ButtonRelease, button)]));

    /// <summary>
    /// Moves the real mouse from one place of the screen to another with a button held: 1 is the left one, 3 the right one. Returns false
    /// if this machine lacks the library for that.
    /// </summary>
    public static bool Drag(uint button, Vector2 from, Vector2 to)
    {
        const int Pause = 100;
        if (!NativeLibrary.TryLoad("libXtst.so.6", out _)) return false;
        var display = XOpenDisplay(0);
        foreach (var (place, isDown) in ((Vector2, int)[])[(from, 1), (to, 0)])
        {
            XTestFakeMotionEvent(display, -1, (int)place.X, (int)place.Y, 0);
            XSync(display, 0);
            Thread.Sleep(Pause);
            XTestFakeButtonEvent(display, button, isDown, 0);
            XSync(display, 0);
            Thread.Sleep(Pause);
        }
        XCloseDisplay(display);
        return true;
    }

    static void Send(string title, Func<nint, IEnumerable<(int Type, int Code)>> events)
    {
        var display = XOpenDisplay(0);
        var root = XDefaultRootWindow(display);
        XQueryTree(display, root, out _, out _, out var windows, out var count);
        var window = Enumerable.Range(0, count).Select(i => Marshal.ReadIntPtr(windows, i * nint.Size)).Single(w =>
            XFetchName(display, w, out var name) != 0 && Marshal.PtrToStringUTF8(name) == title
        );
        var time = 0;
        foreach (var (type, code) in events(display))
        {
            var sent = new InputEvent
            {
                Type = type,
                Display = display,
                Window = window,
                Root = root,
                Time = time += 1000,
                Code = code,
                SameScreen = 1,
            };
            XSendEvent(display, window, 0, 0, ref sent);
        }
        XCloseDisplay(display); // sends them first
    }

    [LibraryImport("libXtst.so.6")] private static partial int XTestFakeMotionEvent(nint display, int screen, int x, int y, nint delay);
    [LibraryImport("libXtst.so.6")] private static partial int XTestFakeButtonEvent(nint display, uint button, int isDown, nint delay);
    [LibraryImport("libX11.so.6")] private static partial int XSync(nint display, int discards);
    [LibraryImport("libX11.so.6")] private static partial nint XOpenDisplay(nint name);
    [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XFetchName(nint display, nint window, out nint name);
    [LibraryImport("libX11.so.6")] private static partial byte XKeysymToKeycode(nint display, nint symbol);

    [LibraryImport("libX11.so.6")] private static partial int XFree(nint data);

    [LibraryImport("libX11.so.6")]
    private static partial nint XGetKeyboardMapping(nint display, byte first, int count, out int symbolsOfEach);

    [LibraryImport("libX11.so.6")]
    private static partial int XChangeKeyboardMapping(nint display, int first, int symbolsOfEach, nint symbols, int count);

    [LibraryImport("libX11.so.6")]
    private static partial int XSendEvent(nint display, nint window, int spread, nint mask, ref InputEvent sent);

    [LibraryImport("libX11.so.6")]
    private static partial int XQueryTree(nint display, nint window, out nint root, out nint parent, out nint windows, out int count);
}
