/*
 * Filters messages by level and tag and passes the accepted ones to observers, the engine's
 * console and the log file. The short methods and CsLogScope all lead to Write, which calls the
 * observers first and the console last. The file is reached by one of two routes: Write queues the
 * line itself, or, with CaptureEngineLogs on, the line comes back from the console through
 * CaptureEngineLog. Settings live in a State that is looked up again on each access. EnsureStarted
 * has to run before the file can receive lines, since the sink ignores them until it is started.
 */
#pragma warning disable RS0030 // this is the log itself

using System.Globalization;

namespace Mrvn;

/// <summary>
/// The order matters: levels are compared as numbers and LevelCode uses them as an index. Off must
/// stay above Fatal, so that a threshold of Off rejects every message.
/// </summary>
public enum CsLogLevel { Trace, Debug, Info, Warn, Error, Fatal, Off }

/// <summary>
/// The client's only log. Each message has a level and a short tag, and goes to the engine's console and, if file output is on, to the log
/// file. Any thread started by a step of the client may use it.
/// </summary>
public static partial class CsLog
{
    /// <summary>
    /// EnsureStarted looks for this file in Device.DataFolder and keeps the current settings if it
    /// doesn't exist.
    /// </summary>
    public const string ConfigFileName = "CsLog.json";

    const string c_strDefaultTag = "App";

    /// <summary>The settings of one client's log.</summary>
    sealed class State : IDisposable
    {
        /// <summary>
        /// ResetForDomainReload repeats the defaults of these settings, so a new default has to be
        /// entered in both places.
        /// </summary>
        public CsLogLevel MinLevel = CsLogLevel.Info;
        public bool EnableFile, CaptureEngineLogs = true, Started, Notifying;
        public int MaxFileSizeMB = 8, MaxFileCount = 7;
        public float FlushIntervalSeconds = 1;
        public Delegate<CsLogLevel, string, string>? OnLog;
        /// <summary>
        /// Tags differing only in case share one entry, so a level set for "net" also applies to
        /// "Net".
        /// </summary>
        public readonly Dictionary<string, CsLogLevel> TagLevels = new(StringComparer.OrdinalIgnoreCase);
        public readonly CsLogFileSink Sink = new();

        public void Dispose() => Shutdown();
    }

    /// <summary>
    /// Without a current client, each access gets a new State with the defaults. A setting changed
    /// then is lost at once, but messages from Info upwards still reach the console.
    /// </summary>
    static State Here => App.Origin?.Own<State>() ?? new();

    public static CsLogLevel MinLevel { get => Here.MinLevel; set => Here.MinLevel = value; }
    /// <summary>
    /// The file is opened in EnsureStarted, so turning this on later opens none until the next
    /// start. Turning it off stops new lines at once, while an open file stays open until the sink
    /// stops.
    /// </summary>
    public static bool EnableFile { get => Here.EnableFile; set => Here.EnableFile = value; }

    /// <summary>The file gets everything on the engine's console, including the lines of this log, instead of these lines alone.</summary>
    public static bool CaptureEngineLogs { get => Here.CaptureEngineLogs; set => Here.CaptureEngineLogs = value; }
    /// <summary>
    /// Sink.Start reads this once, so a change counts from the next start. MaxFileCount is read
    /// again at each cleanup.
    /// </summary>
    public static int MaxFileSizeMB { get => Here.MaxFileSizeMB; set => Here.MaxFileSizeMB = value; }
    public static int MaxFileCount { get => Here.MaxFileCount; set => Here.MaxFileCount = value; }
    /// <summary>
    /// The writer thread reads this when it begins and waits at least 0.1 seconds. Each queued line
    /// wakes it earlier.
    /// </summary>
    public static float FlushIntervalSeconds { get => Here.FlushIntervalSeconds; set => Here.FlushIntervalSeconds = value; }
    public static bool Started => Here.Started;
    public static string? LogDirectory => Sink.Directory;
    public static string? CurrentLogFile => Sink.CurrentFile;
    internal static CsLogFileSink Sink => Here.Sink;

    /// <summary>Raised for every accepted message, with its level and tag.</summary>
    public static event Delegate<CsLogLevel, string, string> OnLog
    {
        add => Here.OnLog += value;
        remove => Here.OnLog -= value;
    }

    public static void T(string strTag, string? strMessage) => Write(CsLogLevel.Trace, strTag, strMessage);
    public static void D(string strTag, string? strMessage) => Write(CsLogLevel.Debug, strTag, strMessage);
    public static void I(string strTag, string? strMessage) => Write(CsLogLevel.Info, strTag, strMessage);
    public static void W(string strTag, string? strMessage) => Write(CsLogLevel.Warn, strTag, strMessage);
    public static void E(string strTag, string? strMessage) => Write(CsLogLevel.Error, strTag, strMessage);
    public static void F(string strTag, string? strMessage) => Write(CsLogLevel.Fatal, strTag, strMessage);

    /// <summary>
    /// The overloads with a factory build the text after the level check, so a rejected message
    /// costs no formatting.
    /// </summary>
    public static void T(string strTag, Func<string>? factory) => WriteLazy(CsLogLevel.Trace, strTag, factory);
    public static void D(string strTag, Func<string>? factory) => WriteLazy(CsLogLevel.Debug, strTag, factory);
    public static void I(string strTag, Func<string>? factory) => WriteLazy(CsLogLevel.Info, strTag, factory);
    public static void W(string strTag, Func<string>? factory) => WriteLazy(CsLogLevel.Warn, strTag, factory);
    public static void E(string strTag, Func<string>? factory) => WriteLazy(CsLogLevel.Error, strTag, factory);
    public static void F(string strTag, Func<string>? factory) => WriteLazy(CsLogLevel.Fatal, strTag, factory);

    public static void I(string? strMessage) => Write(CsLogLevel.Info, c_strDefaultTag, strMessage);
    public static void W(string? strMessage) => Write(CsLogLevel.Warn, c_strDefaultTag, strMessage);
    public static void E(string? strMessage) => Write(CsLogLevel.Error, c_strDefaultTag, strMessage);

    public static void Exception(string? strTag, Exception? exception)
    {
        // Write checks the level again; checking here first avoids building the stack trace text
        // for a message that would be rejected.
        if (exception != null && IsEnabled(CsLogLevel.Error, strTag))
            Write(CsLogLevel.Error, strTag, exception.ToString());
    }

    /// <summary>A message with {0} for the first argument and so on. Without arguments, braces are left as they are.</summary>
    public static void Format(CsLogLevel enLevel, string? strTag, string strFormat, params object?[]? args)
    {
        if (IsEnabled(enLevel, strTag))
            Write(enLevel, strTag, args is null or [] ? strFormat : Fill(strFormat, args));
    }

    static string Fill(string strFormat, object?[] args)
    {
        // A template that doesn't fit its arguments, such as "{1}" with one argument, throws. The
        // message is then logged as the error plus the raw template, so the caller never sees the
        // exception. The invariant culture keeps 1.5 from becoming "1,5" on some systems.
        try { return string.Format(CultureInfo.InvariantCulture, strFormat, args); }
        catch (Exception e) { return $"<日志格式化失败: {e.Message}> 原始模板: {strFormat}"; }
    }

    public static void WriteLazy(CsLogLevel enLevel, string? strTag, Func<string>? factory)
    {
        if (factory == null || !IsEnabled(enLevel, strTag))
            return;
        string strMessage;
        // A failing factory still leaves a line in the log, and its exception doesn't reach the
        // code that logs.
        try { strMessage = factory(); }
        catch (Exception e) { strMessage = $"<日志内容生成失败: {e.Message}>"; }
        Write(enLevel, strTag, strMessage);
    }

    public static void Write(CsLogLevel enLevel, string? strTag, string? strMessage)
    {
        if (!IsEnabled(enLevel, strTag))
            return;
        strMessage ??= "";
        strTag = string.IsNullOrEmpty(strTag) ? c_strDefaultTag : strTag;
        var here = Here;
        // Observers run on the calling thread, before the message reaches the file or the console.
        Notify(here, enLevel, strTag, strMessage);
        // With capture on, the console line returns through CaptureEngineLog, so queuing it here
        // too would write it to the file twice.
        if (here is { CaptureEngineLogs: false, EnableFile: true })
            here.Sink.Enqueue(CsLogFileSink.FormatRawLine(enLevel, strTag, strMessage));
        // CsLogFileSink.IsCsLogLine recognizes this "[I][" beginning, so both must change
        // together. The match spares a captured line a second prefix and a second level check:
        // with MinLevel at Warn and tag Net at Debug, "[D][Net] x" returns as Info but is still
        // written.
        WriteToConsole(enLevel, $"[{LevelCode(enLevel)}][{strTag}] {strMessage}");
    }

    static void WriteToConsole(CsLogLevel enLevel, string strLine)
    {
        // The console calls used here have three severities: Fatal goes out as an error, Trace and
        // Debug as info. The letter in the line keeps the exact level.
        if (enLevel >= CsLogLevel.Error) Log.Error(strLine);
        else if (enLevel == CsLogLevel.Warn) Log.Warning(strLine);
        else Log.Info(strLine);
    }

    // An observer that logs isn't notified of its own message.
    static void Notify(State here, CsLogLevel enLevel, string strTag, string strMessage)
    {
        if (here.OnLog is not { } observers || here.Notifying)
            return;
        here.Notifying = true;
        try { observers(enLevel, strTag, strMessage); }
        catch (Exception) { } // a failing observer must not keep a message out of the log
        finally { here.Notifying = false; }
    }

    /// <summary>
    /// Trace is 0 and gives 'T', Fatal is 5 and gives 'F'. Off or an undefined value gives '-'
    /// instead of an index error.
    /// </summary>
    internal static char LevelCode(CsLogLevel enLevel) =>
        enLevel is >= CsLogLevel.Trace and <= CsLogLevel.Fatal ? "TDIWEF"[(int)enLevel] : '-';

    public static bool IsEnabled(CsLogLevel enLevel) => IsEnabled(enLevel, null);

    public static bool IsEnabled(CsLogLevel enLevel, string? strTag)
    {
        // Off is a threshold, not a level for messages. Without this check, a message at Off would
        // pass a threshold of Off.
        if (enLevel > CsLogLevel.Fatal)
            return false;
        var here = Here;
        // A tag's own level replaces MinLevel in both directions. With MinLevel at Info, a tag set
        // to Debug lets Debug through, and a tag set to Error holds back Warn.
        return enLevel
            >= (!string.IsNullOrEmpty(strTag) && here.TagLevels.TryGetValue(strTag, out var enTagLevel) ? enTagLevel : here.MinLevel);
    }

    /// <summary>
    /// This asks without a tag, so it can be false while a tag with a lower level of its own still
    /// accepts Trace.
    /// </summary>
    public static bool IsTraceEnabled => IsEnabled(CsLogLevel.Trace);
    public static bool IsDebugEnabled => IsEnabled(CsLogLevel.Debug);

    /// <summary>
    /// An empty tag is ignored, and a second call for the same tag replaces the first.
    /// </summary>
    public static void SetTagLevel(string? strTag, CsLogLevel enLevel)
    {
        if (!string.IsNullOrEmpty(strTag))
            Here.TagLevels[strTag] = enLevel;
    }

    public static void ClearTagLevels() => Here.TagLevels.Clear();

    public static CsLogScope WithTag(string? strTag) => new(string.IsNullOrEmpty(strTag) ? c_strDefaultTag : strTag);

    /// <summary>One line that describes the log itself.</summary>
    public static string Describe() =>
        $"CsLog(started={Started}, min={MinLevel}, captureEngine={CaptureEngineLogs}, " +
        $"file={(EnableFile ? CurrentLogFile ?? "(pending)" : "OFF")}, tagOverrides={Here.TagLevels.Count}, {Sink.Describe()})";
}

/// <summary>The log with a fixed tag.</summary>
public readonly struct CsLogScope
{
    /// <summary>
    /// The scope stores no level, so later calls of SetTagLevel affect scopes already handed out.
    /// In a default instance this is null, and Write then uses "App".
    /// </summary>
    readonly string m_Tag;

    internal CsLogScope(string strTag) => m_Tag = strTag;

    public string Tag => m_Tag;
    public bool IsEnabled(CsLogLevel enLevel) => CsLog.IsEnabled(enLevel, m_Tag);

    public void T(string strMessage) => CsLog.T(m_Tag, strMessage);
    public void D(string strMessage) => CsLog.D(m_Tag, strMessage);
    public void I(string strMessage) => CsLog.I(m_Tag, strMessage);
    public void W(string strMessage) => CsLog.W(m_Tag, strMessage);
    public void E(string strMessage) => CsLog.E(m_Tag, strMessage);
    public void F(string strMessage) => CsLog.F(m_Tag, strMessage);
    public void D(Func<string> factory) => CsLog.D(m_Tag, factory);
    public void I(Func<string> factory) => CsLog.I(m_Tag, factory);
    public void Exception(Exception? exception) => CsLog.Exception(m_Tag, exception);
    public void Format(CsLogLevel enLevel, string strFormat, params object?[]? args) => CsLog.Format(enLevel, m_Tag, strFormat, args);
}
