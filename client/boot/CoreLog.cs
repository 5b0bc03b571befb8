#pragma warning disable RS0030 // this is the log itself

namespace Mrvn;

/// <summary>The log for code below <see cref="CsLog"/>: writes straight to the engine's console.</summary>
public static class CoreLog
{
#if DEBUG
    public static bool IsDevelopmentBuild => true;     // with more logging and checks
#else
    public static bool IsDevelopmentBuild => false; // the build for players
#endif

    public static void D(string strTag, string strMessage) => D(strTag, () => strMessage);

    /// <summary>Only in development builds; otherwise the text isn't even created.</summary>
    public static void D(string strTag, Func<string> factory)
    {
        if (IsDevelopmentBuild)
            Log.Info($"[{strTag}] {factory()}");
    }

    public static void W(string strTag, string strMessage) => Log.Warning($"[{strTag}] {strMessage}");
    public static void E(string strTag, string strMessage) => Log.Error($"[{strTag}] {strMessage}");
}
