using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Bench;

/// <summary>
/// The milliseconds that the calling thread has worked. Time taken by other programs doesn't count, so a measurement gives the same result
/// on a busy machine.
/// </summary>
static partial class Work
{
    const int Linux = 3, Mac = 16;

    [StructLayout(LayoutKind.Sequential)]
    struct Moment
    {
        public nint Seconds, Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int Read(int clock, out Moment moment);

    public static double Ms => OperatingSystem.IsWindows() || Read(OperatingSystem.IsMacOS() ? Mac : Linux, out var now) != 0
        ? Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency
        : now.Seconds * 1000.0 + now.Nanoseconds / 1e6;

    public static double Of(Action work)
    {
        var start = Ms;
        work();
        return Ms - start;
    }
}
