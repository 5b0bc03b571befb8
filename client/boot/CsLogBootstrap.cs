#pragma warning disable RS0030 // this is the log itself

using System.Text.Json;

namespace Mrvn;

/// <summary>The kinds of messages on the engine's console.</summary>
public enum EnConsoleKind { Error, Assert, Warning, Log, Exception }

// How the log starts, captures other output, and shuts down.
public static partial class CsLog
{
    /// <summary>Resets everything to the state before the start.</summary>
    public static void ResetForDomainReload()
    {
        CsLogBootstrap.Uninstall();
        Sink.Stop();
        var here = Here;
        here.Started = here.Notifying = false;
        here.TagLevels.Clear();
        (here.MinLevel, here.EnableFile, here.CaptureEngineLogs) = (CsLogLevel.Info, false, true);
        (here.MaxFileSizeMB, here.MaxFileCount, here.FlushIntervalSeconds) = (8, 7, 1);
    }

    public static void EnsureStarted()
    {
        if (Started)
            return;
        Here.Started = true;
        LoadOptionalConfig();
        if (EnableFile)
            Sink.Start(GetLogRootDir());
        CsLogBootstrap.Install();
    }

    static string GetLogRootDir() => Path.Combine(Device.DataFolder, "Logs");

    public static void Flush() => Sink.Flush();

    /// <summary>Writes the footer and closes the file. A later start creates a new one.</summary>
    public static void Shutdown()
    {
        if (!Started)
            return;
        Here.Started = false;
        CsLogBootstrap.Uninstall();
        Sink.Stop();
    }

    static void LoadOptionalConfig()
    {
        var strPath = Path.Combine(Device.DataFolder, ConfigFileName);
        if (!File.Exists(strPath))
            return;
        try { JsonSerializer.Deserialize<CsLogConfig>(File.ReadAllText(strPath), CsLogConfig.Json)?.Apply(); }
        catch (Exception e) { Console.WriteLine($"[CsLog] 读取 {strPath} 失败，使用默认配置：{e.Message}"); }
    }

    /// <summary>Copies a line of the engine's console to the file, from any thread.</summary>
    public static void CaptureEngineLog(string? strCondition, string? strStackTrace, EnConsoleKind enKind)
    {
        if (!CaptureEngineLogs || !EnableFile)
            return;
        var enLevel = enKind switch
        {
            EnConsoleKind.Error => CsLogLevel.Error,
            EnConsoleKind.Assert or EnConsoleKind.Exception => CsLogLevel.Fatal,
            EnConsoleKind.Warning => CsLogLevel.Warn,
            _ => CsLogLevel.Info,
        };
        if (enLevel >= CsLogLevel.Error || CsLogFileSink.IsCsLogLine(strCondition) || IsEnabled(enLevel))
            Sink.Enqueue(
                CsLogFileSink.FormatCapturedLine(enLevel, enKind, strCondition, enKind == EnConsoleKind.Exception ? strStackTrace : null)
            );
    }

    /// <summary>Records the error that is about to end the client.</summary>
    public static void CaptureUnhandledException(object? error)
    {
        if (!EnableFile)
            return;
        try
        {
            Sink.Enqueue(CsLogFileSink.FormatRawLine(CsLogLevel.Fatal, "Crash", error?.ToString() ?? "(null exception object)"));
            Sink.Flush();
        }
        catch (Exception) { } // the original error is the one that matters
    }
}

/// <summary>Starts the log before any scene or manager asks for it, and connects it to the engine and the process.</summary>
public static class CsLogBootstrap
{
    sealed class State
    {
        public bool Installed;
        public CsLogRunner? Runner;
        public App? App;
        public UnhandledExceptionEventHandler? Crashed;
    }

    static State Here => App.Single<State>();

    /// <summary>The very first step of the client's startup.</summary>
    public static void OnSubsystemRegistration() => CsLog.ResetForDomainReload();

    /// <summary>Runs when all code is loaded, before the first scene.</summary>
    public static void OnAfterAssembliesLoaded() => CsLog.EnsureStarted();

    public static void Install()
    {
        var here = Here;
        if (here.Installed)
            return;
        here.Installed = true;
        here.App = App.Current;
        here.App.Logged += OnLogged;
        if (here.App.Options.OwnsProcess)
            AppDomain.CurrentDomain.UnhandledException += here.Crashed = Home(OnUnhandledException);
        if (here.Runner == null)
            here.Runner = Node.Lasting("[CsLog]").Add<CsLogRunner>();
        here.Runner.Enabled = true;
    }

    // A crash is reported on the thread where it happened, which may not belong to this client.
    static UnhandledExceptionEventHandler Home(UnhandledExceptionEventHandler handler)
    {
        var context = ExecutionContext.Capture()!;
        return (sender, args) => ExecutionContext.Run(context, _ => handler(sender, args), null);
    }

    static void OnUnhandledException(object sender, UnhandledExceptionEventArgs? args) =>
        CsLog.CaptureUnhandledException(args?.ExceptionObject);

    public static void Uninstall()
    {
        var here = Here;
        if (!here.Installed)
            return;
        here.Installed = false;
        here.App!.Logged -= OnLogged;
        AppDomain.CurrentDomain.UnhandledException -= here.Crashed;
        if (here.Runner != null)
            here.Runner.Enabled = false;
    }

    static void OnLogged(LogLine line) => CsLog.CaptureEngineLog(line.Text, line.Error?.StackTrace,
        line.Error != null ? EnConsoleKind.Exception : line.Level switch
        {
            LogLevel.Error => EnConsoleKind.Error,
            LogLevel.Warning => EnConsoleKind.Warning,
            _ => EnConsoleKind.Log,
        });
}

/// <summary>Keeps the log file complete whenever the player leaves the window or ends the game.</summary>
public sealed class CsLogRunner : Component
{
    protected override void LostFocus() => CsLog.Flush();
    protected override void Quitting() => CsLog.Shutdown();
    protected override void Destroyed() => CsLog.Flush();
}

/// <summary>The optional file "CsLog.json". Settings that it omits stay as they are.</summary>
public sealed class CsLogConfig
{
    internal static readonly JsonSerializerOptions Json = new() { IncludeFields = true };

    public string? minLevel;
    public int enableFile = -1;
    public int captureEngineLogs = -1;
    public int maxFileSizeMB = -1;
    public int maxFileCount = -1;
    public float flushIntervalSeconds = -1;
    public CsLogTagLevel?[]? tagLevels;

    internal void Apply()
    {
        if (IsLevel(minLevel, out var enLevel)) CsLog.MinLevel = enLevel;
        if (enableFile is 0 or 1) CsLog.EnableFile = enableFile == 1;
        if (captureEngineLogs is 0 or 1) CsLog.CaptureEngineLogs = captureEngineLogs == 1;
        if (maxFileSizeMB > 0) CsLog.MaxFileSizeMB = maxFileSizeMB;
        if (maxFileCount > 0) CsLog.MaxFileCount = maxFileCount;
        if (flushIntervalSeconds > 0) CsLog.FlushIntervalSeconds = flushIntervalSeconds;
        foreach (var tagLevel in tagLevels ?? [])
            if (IsLevel(tagLevel?.level, out var enTagLevel))
                CsLog.SetTagLevel(tagLevel!.tag, enTagLevel);
    }

    static bool IsLevel(string? strName, out CsLogLevel enLevel) =>
        Enum.TryParse(strName, ignoreCase: true, out enLevel) && strName!.Equals(enLevel.ToString(), StringComparison.OrdinalIgnoreCase);
}

public sealed class CsLogTagLevel
{
    public string? tag;
    public string? level;
}
