using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine.Window;

/// <summary>
/// The seconds since the computer was started, including those that it has slept. On Linux, .NET's own clock stands still meanwhile.
/// </summary>
static partial class Uptime
{
    const int WithSleep = 7;

    public static double Seconds => OperatingSystem.IsLinux() && clock_gettime(WithSleep, out var time) == 0
        ? time.Seconds + time.Nanoseconds * 1e-9
        : Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    [StructLayout(LayoutKind.Sequential)]
    readonly struct Reading
    {
        public readonly nint Seconds, Nanoseconds;
    }

    [LibraryImport("libc.so.6")]
    private static partial int clock_gettime(int clock, out Reading time);
}
