/*
 * Opens a Raylib window and lets Skia paint into its framebuffer, while counting draw calls on the
 * way to the OpenGL driver. The constructor gives Skia the method Find as its source of OpenGL
 * functions; for the draw functions it knows, Find returns a method of this class that adds one to
 * DrawCalls and then calls the real function kept in s_real. The counter is static and is never
 * reset, so a caller has to take the difference of two readings.
 */
using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace Shots;

/// <summary>A bare window whose graphics context Skia draws into. It counts what reaches the driver.</summary>
sealed unsafe class Glass : IDisposable
{
    /// <summary>
    /// Addresses of the driver's own functions by name, filled by Find and read by the counting
    /// methods. It is static because unmanaged callbacks have no instance to take it from.
    /// </summary>
    static readonly ConcurrentDictionary<string, nint> s_real = [];
    /// <summary>
    /// Stays 0 where the library can't be loaded; Skia then finds its functions itself and
    /// DrawCalls remains 0.
    /// </summary>
    static readonly nint s_driver = NativeLibrary.TryLoad("libGL.so.1", out var library) ? library : 0;

    readonly GRContext _gpu;
    readonly SKSurface _surface;

    public Glass(int width, int height, string title)
    {
        // The window must come first: opening it creates the OpenGL context that Skia attaches to
        // below.
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        Raylib.InitWindow(width, height, title);
        // Draw calls are only counted on Linux.
        var gl = s_driver == 0 ? GRGlInterface.Create() : GRGlInterface.CreateOpenGl(Find);
        _gpu = GRContext.CreateGl(gl) ?? throw new IOException("Skia cannot use this graphics context");
        // Framebuffer 0 is the window's own. OpenGL counts its rows from the bottom, hence the
        // origin; with the other one the picture would be upside down.
        _surface = SKSurface.Create(
            _gpu,
            new GRBackendRenderTarget(width, height, 0, 8, new GRGlFramebufferInfo(0, 0x8058)),
            GRSurfaceOrigin.BottomLeft,
            SKColorType.Rgba8888
        );
    }

    /// <summary>Draw calls since the start.</summary>
    public static int DrawCalls { get; private set; }

    public void Frame(Action<SKCanvas> paint)
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(new Raylib_cs.Color(11, 18, 22, 255));
        // Raylib collects its drawing in a batch, which has to go out before Skia draws.
        Rlgl.DrawRenderBatchActive();
        // Skia remembers the OpenGL state it has set. Raylib has changed that state since, so Skia
        // must forget it before painting.
        _gpu.ResetContext();
        paint(_surface.Canvas);
        // Skia's commands must be sent before EndDrawing, which swaps the buffers; otherwise they
        // would miss this frame.
        _surface.Flush(true, false);
        Raylib.EndDrawing();
    }

    public void Dispose()
    {
        // The surface depends on the Skia context, and that on the OpenGL context, which goes away
        // with the window. So they are released in this order.
        _surface.Dispose();
        _gpu.Dispose();
        Raylib.CloseWindow();
    }

    [DllImport("libGL.so.1")]
    static extern nint glXGetProcAddress([MarshalAs(UnmanagedType.LPStr)] string name);

    static nint Find(string name)
    {
        // These belong to EGL, not GLX, and glXGetProcAddress may return an address even for a
        // function that doesn't exist.
        if (name.StartsWith("egl")) return 0;
        var real = glXGetProcAddress(name);
        // A missing function stays 0, so that Skia doesn't take it for present. Names that don't
        // begin with one of the two prefixes go straight to the driver.
        if (real == 0 || !name.StartsWith("glDraw") && !name.StartsWith("glMultiDraw")) return real;
        s_real[name] = real;
        // Each pointer type must match the parameters of its method and of the OpenGL function.
        // Other names with these prefixes, such as glDrawBuffers, get the real address and aren't
        // counted.
        return name switch
        {
            "glDrawArrays" => (nint)(delegate* unmanaged<uint, int, int, void>)&DrawArrays,
            "glDrawElements" => (nint)(delegate* unmanaged<uint, int, uint, nint, void>)&DrawElements,
            "glDrawRangeElements" => (nint)(delegate* unmanaged<uint, uint, uint, int, uint, nint, void>)&DrawRangeElements,
            "glDrawArraysInstanced" => (nint)(delegate* unmanaged<uint, int, int, int, void>)&DrawArraysInstanced,
            "glDrawElementsInstanced" => (nint)(delegate* unmanaged<uint, int, uint, nint, int, void>)&DrawElementsInstanced,
            "glMultiDrawArraysIndirect" => (nint)(delegate* unmanaged<uint, nint, int, int, void>)&MultiDrawArrays,
            "glMultiDrawElementsIndirect" => (nint)(delegate* unmanaged<uint, uint, nint, int, int, void>)&MultiDrawElements,
            "glDrawArraysInstancedBaseInstance" => (nint)(delegate* unmanaged<uint, int, int, int, uint, void>)&DrawArraysFrom,
            "glDrawElementsInstancedBaseVertexBaseInstance" => (nint)
                (delegate* unmanaged<uint, int, uint, nint, int, int, uint, void>)&DrawElementsFrom,
            _ => real,
        };
    }

    /// <summary>
    /// Only native code can call a method marked like this, and no exception may leave it. The
    /// look-up succeeds because Find stores the address before it hands out the method.
    /// </summary>
    [UnmanagedCallersOnly]
    static void DrawArrays(uint mode, int first, int count)
    {
        DrawCalls++;
        ((delegate* unmanaged<uint, int, int, void>)s_real["glDrawArrays"])(mode, first, count);
    }

    [UnmanagedCallersOnly]
    static void DrawElements(uint mode, int count, uint type, nint indices)
    {
        DrawCalls++;
        ((delegate* unmanaged<uint, int, uint, nint, void>)s_real["glDrawElements"])(mode, count, type, indices);
    }

    [UnmanagedCallersOnly]
    static void DrawRangeElements(uint mode, uint start, uint end, int count, uint type, nint indices)
    {
        DrawCalls++;
        ((delegate* unmanaged<uint, uint, uint, int, uint, nint, void>)s_real["glDrawRangeElements"])(
            mode,
            start,
            end,
            count,
            type,
            indices
        );
    }

    [UnmanagedCallersOnly]
    static void DrawArraysInstanced(uint mode, int first, int count, int copies)
    {
        // Counts as one call, however many copies it draws.
        DrawCalls++;
        ((delegate* unmanaged<uint, int, int, int, void>)s_real["glDrawArraysInstanced"])(mode, first, count, copies);
    }

    [UnmanagedCallersOnly]
    static void DrawElementsInstanced(uint mode, int count, uint type, nint indices, int copies)
    {
        DrawCalls++;
        ((delegate* unmanaged<uint, int, uint, nint, int, void>)s_real["glDrawElementsInstanced"])(mode, count, type, indices, copies);
    }

    [UnmanagedCallersOnly]
    static void MultiDrawArrays(uint mode, nint commands, int count, int stride)
    {
        // One call too, although the driver carries out as many draws as count says.
        DrawCalls++;
        ((delegate* unmanaged<uint, nint, int, int, void>)s_real["glMultiDrawArraysIndirect"])(mode, commands, count, stride);
    }

    [UnmanagedCallersOnly]
    static void MultiDrawElements(uint mode, uint type, nint commands, int count, int stride)
    {
        DrawCalls++;
        ((delegate* unmanaged<uint, uint, nint, int, int, void>)s_real["glMultiDrawElementsIndirect"])(mode, type, commands, count, stride);
    }

    [UnmanagedCallersOnly]
    static void DrawArraysFrom(uint mode, int first, int count, int copies, uint start)
    {
        DrawCalls++;
        ((delegate* unmanaged<uint, int, int, int, uint, void>)s_real["glDrawArraysInstancedBaseInstance"])(
            mode,
            first,
            count,
            copies,
            start
        );
    }

    [UnmanagedCallersOnly]
    static void DrawElementsFrom(uint mode, int count, uint type, nint indices, int copies, int vertex, uint start)
    {
        DrawCalls++;
        ((delegate* unmanaged<uint, int, uint, nint, int, int, uint, void>)s_real["glDrawElementsInstancedBaseVertexBaseInstance"])(
            mode,
            count,
            type,
            indices,
            copies,
            vertex,
            start
        );
    }
}
