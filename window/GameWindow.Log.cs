using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

// Warnings of the window library go to the app's log. The library calls one function for the whole process, hence the static field.
public sealed unsafe partial class GameWindow
{
    static App? s_listener;

    static void ListenToLibrary(App app)
    {
        s_listener = app;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Hear);
    }

    static void StopListening()
    {
        Raylib.SetTraceLogCallback(null);
        s_listener = null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Hear(int level, sbyte* text, sbyte* arguments)
    {
        var line = Logging.GetLogMessage((nint)text, (nint)arguments);
        s_listener?.Write((TraceLogLevel)level >= TraceLogLevel.Error ? LogLevel.Error : LogLevel.Warning, "window: " + line);
        // There is no OpenGL, not in this version, or not for this screen. The library would go on without a window, and crash. On Windows,
        // some faults of the driver have no number of their own.
        if (line.Split(' ') is ["GLFW:", "Error:", "65542" or "65543" or "65545", ..] or ["GLFW:", "Error:", _, _, "WGL:", ..]
            && !Raylib.IsWindowReady())
            throw new NoWindowException();
    }
}
