using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

/// <summary>Its message tells the user why the program can't start.</summary>
public sealed class NoWindowException()
    : Exception("No window can be opened: there is no screen, or the graphics driver lacks OpenGL 3.3.");

static partial class Screens
{
    /// <summary>How much of the screen a new window may take. The rest is for its title and the task bar.</summary>
    const float Most = .85f;

    /// <summary>Enlarges the new window as the user has chosen for all programs. Only on macOS, the system does it.</summary>
    public static void EnlargeWindow()
    {
        if (OperatingSystem.IsMacOS()) return;
        var screen = Raylib.GetCurrentMonitor();
        var (before, room) = (
            new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()),
            new Vector2(Raylib.GetMonitorWidth(screen), Raylib.GetMonitorHeight(screen))
        );
        var size = Enlarged(before, Raylib.GetWindowScaleDPI().X, room);
        if (size == before) return;
        var at = Raylib.GetMonitorPosition(screen) + (room - size) / 2;
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        Raylib.SetWindowPosition((int)at.X, (int)at.Y);
    }

    internal static Vector2 Enlarged(Vector2 size, float scale, Vector2 room) =>
        size * Math.Max(1, Math.Min(scale, Most * Math.Min(room.X / size.X, room.Y / size.Y)));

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
