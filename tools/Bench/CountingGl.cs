/*
 * Replaces chosen functions of the graphics driver by wrappers. Create hands the painter a lookup:
 * Ask gets the driver's address for a name, and Wrap keeps that address and returns a wrapper's
 * instead, or leaves the choice to Time. Wrappers of draw calls go through Passes, which counts
 * and may hold the call back; wrappers of functions that can't be skipped pass the call on and add
 * its duration to DriverMs. As all state is static, a second Create overwrites the addresses kept
 * by the first, and counts and times go on from where they were.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Bench;

#pragma warning disable ENG009     // static, as the driver is

/// <summary>
/// Sits between the painter of the pages and the graphics driver. It counts the draw calls and, on request, keeps them from the driver, so
/// that only our own work is measured. There is one per process, like the driver itself.
/// </summary>
static unsafe class CountingGl
{
    /// <summary>
    /// The driver's addresses, one for each kind of draw call. Wrap fills a field before it hands
    /// out the matching wrapper, so no wrapper meets an empty field of its own. The types must
    /// agree with the driver's functions exactly, as nothing checks them at run time.
    /// </summary>
    static delegate* unmanaged<uint, int, int, void> s_arrays;
    static delegate* unmanaged<uint, int, uint, nint, void> s_elements;
    static delegate* unmanaged<uint, uint, uint, int, uint, nint, void> s_range;
    static delegate* unmanaged<uint, int, int, int, uint, void> s_arraysCopies;
    static delegate* unmanaged<uint, int, uint, nint, int, int, uint, void> s_elementsCopies;
    static delegate* unmanaged<uint, nint, int, int, void> s_arraysList;
    static delegate* unmanaged<uint, uint, nint, int, int, void> s_elementsList;

    /// <summary>
    /// Grows until somebody sets it back. For a count per frame, set it to 0 before the frame and
    /// read it afterwards.
    /// </summary>
    public static int Calls { get; set; }
    /// <summary>
    /// Holds back the seven kinds of draw calls only. Clearing, uploads, shaders and the rest still
    /// reach the driver, which is why their time is kept in DriverMs for callers to subtract. Calls
    /// are counted either way.
    /// </summary>
    public static bool Silent { get; set; }

    /// <summary>Null if the driver's functions can't be found; the pages are then drawn without being counted.</summary>
    public static GRGlInterface? Create()
    {
        if (!NativeLibrary.TryLoad("libGL.so.1", out var driver) || !NativeLibrary.TryGetExport(driver, "glXGetProcAddress", out var find))
            return null;
        // The driver makes up an address even for functions that it doesn't have.
        return GRGlInterface.Create(name => name.StartsWith("egl") ? 0 : Wrap(name, Ask(find, name)));
    }

    /// <summary>
    /// The driver expects a C string, hence the zero at the end. The bytes are pinned only during
    /// the call, which is enough for a lookup by name.
    /// </summary>
    static nint Ask(nint find, string name)
    {
        fixed (byte* text = System.Text.Encoding.ASCII.GetBytes(name + '\0')) return ((delegate* unmanaged<byte*, nint>)find)(text);
    }

    /// <summary>
    /// Gives the painter the address to call for a name. A new draw function needs four things that
    /// agree: a field, a case that fills it, a wrapper with the same parameters, and the call
    /// through the field. Without a case here, draw calls reach the driver uncounted and even when
    /// Silent is set.
    /// </summary>
    static nint Wrap(string name, nint real)
    {
        switch (name)
        {
            case "glDrawArrays":
                s_arrays = (delegate* unmanaged<uint, int, int, void>)real;
                return (nint)(delegate* unmanaged<uint, int, int, void>)&Arrays;
            case "glDrawElements":
                s_elements = (delegate* unmanaged<uint, int, uint, nint, void>)real;
                return (nint)(delegate* unmanaged<uint, int, uint, nint, void>)&Elements;
            case "glDrawRangeElements":
                s_range = (delegate* unmanaged<uint, uint, uint, int, uint, nint, void>)real;
                return (nint)(delegate* unmanaged<uint, uint, uint, int, uint, nint, void>)&Range;
            case "glDrawArraysInstancedBaseInstance":
                s_arraysCopies = (delegate* unmanaged<uint, int, int, int, uint, void>)real;
                return (nint)(delegate* unmanaged<uint, int, int, int, uint, void>)&ArraysCopies;
            case "glDrawElementsInstancedBaseVertexBaseInstance":
                s_elementsCopies = (delegate* unmanaged<uint, int, uint, nint, int, int, uint, void>)real;
                return (nint)(delegate* unmanaged<uint, int, uint, nint, int, int, uint, void>)&ElementsCopies;
            case "glMultiDrawArraysIndirect":
                s_arraysList = (delegate* unmanaged<uint, nint, int, int, void>)real;
                return (nint)(delegate* unmanaged<uint, nint, int, int, void>)&ArraysList;
            case "glMultiDrawElementsIndirect":
                s_elementsList = (delegate* unmanaged<uint, uint, nint, int, int, void>)real;
                return (nint)(delegate* unmanaged<uint, uint, nint, int, int, void>)&ElementsList;
            default: return Time(name, real);
        }
    }

    // The real functions with which the driver itself does work, such as compiling shaders and copying pictures.
    static readonly nint[] s_own = new nint[12];

    /// <summary>How long the driver has worked on our thread, in functions that can't be skipped.</summary>
    public static double DriverMs { get; private set; }

    /// <summary>
    /// The number of the slot is the only link between a case and its wrapper: glLinkProgram is
    /// kept in s_own[1], and Link calls s_own[1]. With a wrong number, a function would be called
    /// with another one's parameters. Names without a case get the driver's own address, so the
    /// painter calls these directly, with neither count nor time.
    /// </summary>
    static nint Time(string name, nint real)
    {
        switch (name)
        {
            case "glCompileShader": s_own[0] = real; return (nint)(delegate* unmanaged<uint, void>)&Compile;
            case "glLinkProgram": s_own[1] = real; return (nint)(delegate* unmanaged<uint, void>)&Link;
            case "glGetProgramiv": s_own[2] = real; return (nint)(delegate* unmanaged<uint, uint, nint, void>)&AskProgram;
            case "glTexSubImage2D":
                s_own[3] = real;
                return (nint)(delegate* unmanaged<uint, int, int, int, int, int, uint, uint, nint, void>)&Upload;
            case "glTexImage2D":
                s_own[4] = real;
                return (nint)(delegate* unmanaged<uint, int, int, int, int, int, uint, uint, nint, void>)&NewTexture;
            case "glClear": s_own[5] = real; return (nint)(delegate* unmanaged<uint, void>)&Clear;
            case "glBufferData": s_own[6] = real; return (nint)(delegate* unmanaged<uint, nint, nint, uint, void>)&Fill;
            case "glFlush": s_own[7] = real; return (nint)(delegate* unmanaged<void>)&Flush;
            case "glTexStorage2D": s_own[8] = real; return (nint)(delegate* unmanaged<uint, int, uint, int, int, void>)&Reserve;
            case "glRenderbufferStorage": s_own[9] = real; return (nint)(delegate* unmanaged<uint, uint, int, int, void>)&ReserveBuffer;
            case "glRenderbufferStorageMultisample":
                s_own[10] = real;
                return (nint)(delegate* unmanaged<uint, int, uint, int, int, void>)&ReserveSamples;
            case "glCheckFramebufferStatus": s_own[11] = real; return (nint)(delegate* unmanaged<uint, uint>)&Check;
            default: return real;
        }
    }

    /// <summary>
    /// Adds the time between its creation and the end of the enclosing method to DriverMs. The sum
    /// is never set back, so a reader notes it before a frame and takes the difference: 12 ms
    /// before and 15 ms after mean 3 ms in the driver.
    /// </summary>
    readonly ref struct Watch
    {
        /// <summary>
        /// Work.Ms at the start; both readings must come from the same clock for the difference to
        /// mean anything.
        /// </summary>
        readonly double _start;
        public Watch() => _start = Work.Ms;
        public void Dispose() => DriverMs += Work.Ms - _start;
    }

    /// <summary>
    /// The attribute gives the method an address that native code can call, and forbids calling it
    /// from C#. It allows no captured state, so wrappers find the driver's functions in static
    /// fields.
    /// </summary>
    [UnmanagedCallersOnly]
    static void Compile(uint shader)
    {
        using var _ = new Watch();
        ((delegate* unmanaged<uint, void>)s_own[0])(shader);
    }
    [UnmanagedCallersOnly]
    static void Link(uint program)
    {
        using var _ = new Watch();
        ((delegate* unmanaged<uint, void>)s_own[1])(program);
    }
    /// <summary>
    /// A driver may put off the work of linking until somebody asks for the result, so the question
    /// is timed as well as glLinkProgram.
    /// </summary>
    [UnmanagedCallersOnly]
    static void AskProgram(uint program, uint what, nint answer)
    {
        using var _ = new Watch();
        ((delegate* unmanaged<uint, uint, nint, void>)s_own[2])(program, what, answer);
    }
    /// <summary>
    /// The last parameter is passed on untouched: it is an address or, while a pixel buffer is
    /// bound, an offset into that buffer.
    /// </summary>
    [UnmanagedCallersOnly]
    static void Upload(uint target, int level, int x, int y, int w, int h, uint format, uint type, nint data)
    {
        using var _ = new Watch();
        ((delegate* unmanaged<uint, int, int, int, int, int, uint, uint, nint, void>)s_own[3])(
            target,
            level,
            x,
            y,
            w,
            h,
            format,
            type,
            data
        );
    }
    [UnmanagedCallersOnly]
    static void NewTexture(uint target, int level, int kept, int w, int h, int border, uint format, uint type, nint data)
    {
        using var _ = new Watch();
        ((delegate* unmanaged<uint, int, int, int, int, int, uint, uint, nint, void>)s_own[4])(
            target,
            level,
            kept,
            w,
            h,
            border,
            format,
            type,
            data
        );
    }
    [UnmanagedCallersOnly] static void Clear(uint what) { using var _ = new Watch(); ((delegate* unmanaged<uint, void>)s_own[5])(what); }
    [UnmanagedCallersOnly]
    static void Fill(uint target, nint size, nint data, uint use)
    {
        using var _ = new Watch();
        ((delegate* unmanaged<uint, nint, nint, uint, void>)s_own[6])(target, size, data, use);
    }
    /// <summary>
    /// Drivers may collect commands and work on them only now, so this can include time for earlier
    /// calls.
    /// </summary>
    [UnmanagedCallersOnly] static void Flush() { using var _ = new Watch(); ((delegate* unmanaged<void>)s_own[7])(); }

    // Without a graphics card, the driver clears all memory that it reserves, on our thread.
    [UnmanagedCallersOnly]
    static void Reserve(uint target, int levels, uint format, int w, int h)
    {
        using var _ = new Watch();
        ((delegate* unmanaged<uint, int, uint, int, int, void>)s_own[8])(target, levels, format, w, h);
    }
    [UnmanagedCallersOnly]
    static void ReserveBuffer(uint target, uint format, int w, int h)
    {
        using var _ = new Watch();
        ((delegate* unmanaged<uint, uint, int, int, void>)s_own[9])(target, format, w, h);
    }
    [UnmanagedCallersOnly]
    static void ReserveSamples(uint target, int samples, uint format, int w, int h)
    {
        using var _ = new Watch();
        ((delegate* unmanaged<uint, int, uint, int, int, void>)s_own[10])(target, samples, format, w, h);
    }
    [UnmanagedCallersOnly]
    static uint Check(uint target)
    {
        using var _ = new Watch();
        // The watch is disposed after the driver has answered and before the caller gets the
        // result, so the whole call is timed.
        return ((delegate* unmanaged<uint, uint>)s_own[11])(target);
    }

    /// <summary>
    /// Counts first and decides then, so that silent frames have the same count as drawn ones. Ask
    /// it exactly once per draw call, since each question raises Calls.
    /// </summary>
    static bool Passes()
    {
        Calls++;
        return !Silent;
    }

    [UnmanagedCallersOnly] static void Arrays(uint mode, int first, int count) { if (Passes()) s_arrays(mode, first, count); }
    [UnmanagedCallersOnly]
    static void Elements(uint mode, int count, uint type, nint at)
    {
        if (Passes())
            s_elements(mode, count, type, at);
    }
    [UnmanagedCallersOnly]
    static void Range(uint mode, uint low, uint high, int count, uint type, nint at)
    {
        if (Passes())
            s_range(mode, low, high, count, type, at);
    }
    /// <summary>
    /// Copies drawn together count as one call: 200 copies raise Calls by 1, not by 200.
    /// </summary>
    [UnmanagedCallersOnly]
    static void ArraysCopies(uint mode, int first, int count, int copies, uint from)
    {
        if (Passes())
            s_arraysCopies(mode, first, count, copies, from);
    }
    [UnmanagedCallersOnly]
    static void ElementsCopies(uint mode, int count, uint type, nint at, int copies, int vertex, uint from)
    {
        if (Passes())
            s_elementsCopies(mode, count, type, at, copies, vertex, from);
    }
    /// <summary>
    /// A whole list is one call, too, however many draws it holds, because the count is about calls
    /// to the driver.
    /// </summary>
    [UnmanagedCallersOnly]
    static void ArraysList(uint mode, nint list, int count, int step)
    {
        if (Passes())
            s_arraysList(mode, list, count, step);
    }
    [UnmanagedCallersOnly]
    static void ElementsList(uint mode, uint type, nint list, int count, int step)
    {
        if (Passes())
            s_elementsList(mode, type, list, count, step);
    }
}
