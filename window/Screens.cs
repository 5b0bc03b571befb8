using System.Runtime.InteropServices;

namespace Engine.Window;

/// <summary>Its message tells the user why the program can't start.</summary>
public sealed class NoWindowException()
    : Exception("No window can be opened: there is no screen, or the graphics driver lacks OpenGL 3.3.");

static partial class Screens
{
    /// <summary>Linux may run without a screen, on a server or in a remote shell.</summary>
    public static bool Any()
    {
        if (!OperatingSystem.IsLinux()) return true;
        try
        {
            var display = XOpenDisplay(0);
            if (display != 0) XCloseDisplay(display);
            return display != 0;
        }
        catch (DllNotFoundException) { return false; }
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
