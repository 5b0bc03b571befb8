#pragma warning disable RS0030 // the log itself

namespace Mrvn;

/// <summary>The log of what lies below <see cref="CsLog"/>: lines straight to the engine's console.</summary>
public static class CoreLog
{
#if DEBUG
    public static bool IsDevelopmentBuild => true;     // says more and checks more
#else
    public static bool IsDevelopmentBuild => false;     // what players get
#endif

    public static void D(string strTag, string strMessage) => D(strTag, () => strMessage);

    /// <summary>Only in development builds; otherwise the text is not even made.</summary>
    public static void D(string strTag, Func<string> factory)
    {
        if (IsDevelopmentBuild)
            Log.Info($"[{strTag}] {factory()}");
    }

    public static void W(string strTag, string strMessage) => Log.Warning($"[{strTag}] {strMessage}");
    public static void E(string strTag, string strMessage) => Log.Error($"[{strTag}] {strMessage}");
}
