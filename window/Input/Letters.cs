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
    const string Sent = "QWERTYUIOP[]__ASDFGHJKL;'`_\\ZXCVBNM,./", SentByMac = "ASDFHGZXCV_BQWERYT____________]OU[IP_LJ'K;\\,/NM.";

    /// <summary>The number of the first key on Windows. The X Window System counts further.</summary>
    const int First = 16, FurtherInX = 8;

    /// <summary>Null for keys without a letter. To be called on the window's thread.</summary>
    public static Key? On(KeyboardKey place)
    {
        var letter = (char)place;
        try { letter = Printed(letter); }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // then its place counts
        return char.ToUpperInvariant(letter) is >= 'A' and <= 'Z' and var known ? Key.A + (known - 'A') : null;
    }

    // Where the letters are Greek or Cyrillic, the place counts.
    static char Printed(char place)
    {
        var number = (OperatingSystem.IsMacOS() ? SentByMac : Sent).IndexOf(place);
        if (number < 0) return place;
        var letter = OperatingSystem.IsWindows() ? (char)MapVirtualKeyW((uint)(First + number), NumberToKey)
            : OperatingSystem.IsMacOS() ? OfMac((ushort)number)
            : OfX((byte)(First + FurtherInX + number));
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

    const string Frameworks = "/System/Library/Frameworks/", Carbon = Frameworks + "Carbon.framework/Carbon";
    const ushort AsShown = 3;
    const uint WithoutDeadKeys = 1;

    static char OfMac(ushort number)
    {
        var source = TISCopyCurrentKeyboardLayoutInputSource();
        var property = *(nint*)NativeLibrary.GetExport(NativeLibrary.Load(Carbon), "kTISPropertyUnicodeKeyLayoutData");
        var (letter, dead, count) = ('\0', 0u, (nuint)0);
        if (TISGetInputSourceProperty(source, property) is not 0 and var layout)
            UCKeyTranslate(CFDataGetBytePtr(layout), number, AsShown, 0, LMGetKbdType(), WithoutDeadKeys, &dead, 1, &count, &letter);
        CFRelease(source);
        return letter;
    }

    [LibraryImport(Carbon)] private static partial nint TISCopyCurrentKeyboardLayoutInputSource();
    [LibraryImport(Carbon)] private static partial nint TISGetInputSourceProperty(nint source, nint property);
    [LibraryImport(Carbon)] private static partial byte LMGetKbdType();

    [LibraryImport(Carbon)]
    private static partial int UCKeyTranslate(
        nint layout,
        ushort number,
        ushort action,
        uint held,
        uint keyboard,
        uint options,
        uint* dead,
        nuint most,
        nuint* count,
        char* letters
    );

    [LibraryImport(Frameworks + "CoreFoundation.framework/CoreFoundation")] private static partial nint CFDataGetBytePtr(nint data);
    [LibraryImport(Frameworks + "CoreFoundation.framework/CoreFoundation")] private static partial void CFRelease(nint thing);
}
