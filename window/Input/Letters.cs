using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

/// <summary>
/// Tells which letter is on a key. The underlying library names keys after an American keyboard, which suits steering: the hands are in the
/// same place everywhere. But on a French keyboard, "Control with A" is where an American one has its Q.
/// </summary>
static unsafe partial class Letters
{
    /// <summary>The keys of an American keyboard, in the order of the numbers that keyboards send. "_" is no letter or sign.</summary>
    const string Sent = "QWERTYUIOP[]__ASDFGHJKL;'`_\\ZXCVBNM,./";

    /// <summary>The number of the first key on Windows, and how much higher all numbers are in the X Window System.</summary>
    const int First = 16, X11Offset = 8;

    /// <summary>Null for keys without a letter. To be called on the window's thread.</summary>
    public static Key? On(KeyboardKey place)
    {
        var letter = (char)place;
        try { letter = Printed(letter); }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // then its place counts
        return char.ToUpperInvariant(letter) is >= 'A' and <= 'Z' and var known ? Key.A + (known - 'A') : null;
    }

    // Where the letters are Greek or Cyrillic, the place counts. It also does on macOS, which has neither of the libraries below.
    static char Printed(char place)
    {
        var number = Sent.IndexOf(place);
        if (number < 0) return place;
        var letter = OperatingSystem.IsWindows() ? (char)MapVirtualKeyW((uint)(First + number), NumberToKey)
            : OfX((byte)(First + X11Offset + number));
        return char.IsAscii(letter) && letter != 0 ? letter : place;
    }

    const uint NumberToKey = 1;

    [LibraryImport("user32")] private static partial uint MapVirtualKeyW(uint number, uint wanted);

    const uint AnyKeyboard = 0x100;
    const int SizeOfState = 32;

    // A player may have several layouts, of which one is switched on.
    static char OfX(byte number)
    {
        var display = glXGetCurrentDisplay();
        if (display == 0) return default;
        var state = stackalloc byte[SizeOfState]; // its first byte is the layout
        XkbGetState(display, AnyKeyboard, state);
        return (char)XkbKeycodeToKeysym(display, number, group: state[0], level: 0);
    }

    [LibraryImport("libGL.so.1")] private static partial nint glXGetCurrentDisplay();
    [LibraryImport("libX11.so.6")] private static partial int XkbGetState(nint display, uint keyboard, byte* state);
    [LibraryImport("libX11.so.6")] private static partial nint XkbKeycodeToKeysym(nint display, byte number, int group, int level);
}
