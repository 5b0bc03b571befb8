using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The memory that native libraries reserve, such as pictures.</summary>
static partial class Blocks
{
    const int SeparateFrom = -3, Bytes = 128 * 1024;

    /// <summary>
    /// Makes Linux take back each large block as soon as it is freed. By default, the C library soon starts to keep them for itself, and
    /// the game would never shrink again after pages were closed.
    /// </summary>
    public static void ReturnWhenFreed() => Ask(static () => SetOption(SeparateFrom, Bytes));

    /// <summary>Gives the small blocks that are free back to Linux. The C library itself only does so with those at its end.</summary>
    public static void ReturnNow() => Ask(static () => Trim(0));

    static void Ask(Func<int> library)
    {
        if (!OperatingSystem.IsLinux()) return;
        try { library(); }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // another C library
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc.so.6", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint kept);
}
