using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Window;

/// <summary>
/// Hears of each mouse button on the way from the X Window System to the underlying library, when the library collects its events. Xlib lets
/// us convert what the server has sent to the library's connection. Of several listeners, the latest must be disposed first.
/// </summary>
sealed unsafe partial class ButtonsOfX : IDisposable
{
    const int Pressed = 4, Released = 5;

    /// <summary>Where an event has the place of the mouse on the screen, counted in halves of an integer.</summary>
    const int PlaceX = 10, PlaceY = 11;

    delegate int Converter(nint display, nint converted, byte* sent);

    readonly nint _display;

    /// <summary>Ours are kept here, because the system doesn't keep them from being collected.</summary>
    readonly List<(int Type, Converter Ours, nint Next)> _converters = [];

    /// <param name="hear">the number of the button, whether it is down now, and where on the screen</param>
    ButtonsOfX(nint display, Action<int, bool, Vector2> hear)
    {
        _display = display;
        foreach (var type in (int[])[Pressed, Released])
        {
            nint next = 0;
            Converter ours = (to, converted, sent) =>
            {
                hear(sent[1], type == Pressed, new(((short*)sent)[PlaceX], ((short*)sent)[PlaceY]));
                return ((delegate* unmanaged<nint, nint, byte*, int>)next)(to, converted, sent);
            };
            next = XESetWireToEvent(display, type, Marshal.GetFunctionPointerForDelegate(ours));
            _converters.Add((type, ours, next));
        }
    }

    /// <summary>To be called on the window's thread when the window is open. Null if it isn't a window of that system.</summary>
    public static ButtonsOfX? Listen(Action<int, bool, Vector2> hear) =>
        glXGetCurrentDisplay() is not 0 and var display ? new(display, hear) : null;

    /// <summary>To be called before the window closes.</summary>
    public void Dispose()
    {
        foreach (var (type, _, next) in _converters) XESetWireToEvent(_display, type, next);
    }

    [LibraryImport("libGL.so.1")] private static partial nint glXGetCurrentDisplay();
    [LibraryImport("libX11.so.6")] private static partial nint XESetWireToEvent(nint display, int type, nint converter);
}
