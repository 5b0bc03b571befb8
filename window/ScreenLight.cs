using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

/// <summary>Keeps the screen from going dark while nobody touches anything, because the hero also fights on his own.</summary>
sealed partial class ScreenLight : IDisposable
{
    /// <summary>Seconds. Hardly any screen goes dark earlier, so short runs ask for nothing.</summary>
    const int Interval = 30;

    const uint UntilChanged = 1u << 31, NeedsMachine = 1, NeedsScreen = 2;

    long _asked = Stopwatch.GetTimestamp();
    Action? _release;

    /// <summary>To be called in every frame, on the window's thread.</summary>
    public void Keep()
    {
        if (Stopwatch.GetElapsedTime(_asked).TotalSeconds < Interval) return;
        _asked = Stopwatch.GetTimestamp();
        if (Raylib.IsWindowMinimized()) { Dispose(); return; }
        try
        {
            if (OperatingSystem.IsLinux() && glXGetCurrentDisplay() is not 0 and var display) XResetScreenSaver(display);
            _release ??= Ask();
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException or Win32Exception) { } // then it goes dark
    }

    static Action? Ask()
    {
        if (OperatingSystem.IsWindows())
        {
            SetThreadExecutionState(UntilChanged | NeedsMachine | NeedsScreen);
            return static () => SetThreadExecutionState(UntilChanged);
        }
        if (OperatingSystem.IsMacOS()) return Process.Start("caffeinate", ["-d", "-w", $"{Environment.ProcessId}"]).Kill;
        // With Wayland, only the desktop can do it. It does so until the connection ends.
        if (sd_bus_open_user(out var bus) < 0) return null;
        const string Name = "org.freedesktop.ScreenSaver", Path = "/org/freedesktop/ScreenSaver";
        sd_bus_call_method_async(bus, 0, Name, Path, Name, "Inhibit", 0, 0, "ss", "Morvane", "The game is running");
        sd_bus_flush(bus);
        return () => sd_bus_flush_close_unref(bus);
    }

    public void Dispose()
    {
        _release?.Invoke();
        _release = null;
    }

    [LibraryImport("kernel32")] private static partial uint SetThreadExecutionState(uint state);
    [LibraryImport("libGL.so.1")] private static partial nint glXGetCurrentDisplay();
    [LibraryImport("libX11.so.6")] private static partial int XResetScreenSaver(nint display);

    const string Bus = "libsystemd.so.0";

    [LibraryImport(Bus)] private static partial int sd_bus_open_user(out nint bus);
    [LibraryImport(Bus)] private static partial int sd_bus_flush(nint bus);
    [LibraryImport(Bus)] private static partial nint sd_bus_flush_close_unref(nint bus);

    [LibraryImport(Bus, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int sd_bus_call_method_async(
        nint bus, nint slot, string to, string path, string type, string method,
        nint answered, nint data, string types, string program, string reason
    );
}
