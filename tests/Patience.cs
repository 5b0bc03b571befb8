using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Tests;

/// <summary>
/// Waits for other threads, a server or the network. A test that is blocked, and thus can't give up by itself, is ended by its runner; see
/// Tests.csproj.
/// </summary>
static class Patience
{
    /// <summary>Nothing takes this long, not even on a busy machine.</summary>
    static readonly TimeSpan s_longest = TimeSpan.FromMinutes(5);

    /// <param name="act">what to do in the meantime, such as running the client</param>
    /// <param name="report">tells more about a wait in vain</param>
    public static void Until(
        Func<bool> happened,
        Action? act = null,
        Func<string>? report = null,
        [CallerArgumentExpression(nameof(happened))] string what = ""
    )
    {
        for (var start = Stopwatch.GetTimestamp(); !happened(); Thread.Sleep(1))
        {
            Assert.True(Stopwatch.GetElapsedTime(start) < s_longest, $"Waited in vain for {what}. {report?.Invoke()}");
            act?.Invoke();
        }
    }
}
