using System.Runtime.InteropServices;

namespace Engine.Window;

/// <summary>The large blocks of memory that native libraries reserve, such as pictures.</summary>
static partial class Blocks
{
    const int SeparateFrom = -3, Bytes = 128 * 1024;

    /// <summary>
    /// Makes Linux take back each large block as soon as it is freed. By default, the C library soon starts to keep them for itself, and
    /// the game would never shrink again after pages were closed.
    /// </summary>
    public static void ReturnWhenFreed()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { _ = SetOption(SeparateFrom, Bytes); }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { } // another C library
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
