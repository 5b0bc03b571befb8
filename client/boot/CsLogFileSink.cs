#pragma warning disable RS0030 // this is the log itself

using System.Collections.Concurrent;
using System.Text;

namespace Mrvn;

/// <summary>
/// Writes the log to files. Any thread can hand over finished lines without waiting; one thread writes them in batches. A failure turns
/// file output off and is reported on standard output; callers never see an error.
/// </summary>
public sealed class CsLogFileSink
{
    const int MaxQueuedLines = 20000;
    const string FilePattern = "mrvn_*.log";

    readonly ConcurrentQueue<string> m_Queue = new();
    internal readonly object m_WriteLock = new();
    AutoResetEvent m_Signal = new(false);
    Thread? m_Thread;
    StreamWriter? m_Writer;
    string? m_Directory, m_CurrentFile;
    string m_SessionPrefix = "";
    long m_WrittenBytes, m_MaxBytes;
    int m_Part, m_Dropped;
    volatile bool m_Enabled, m_Running;

    /// <summary>The one used by the client's log.</summary>
    public static CsLogFileSink Instance => CsLog.Sink;

    public string? Directory => m_Directory;
    public string? CurrentFile => m_CurrentFile;
    public int QueuedCount => m_Queue.Count;

    /// <summary>Lines dropped since the last batch because too many were waiting.</summary>
    public int DroppedCount => m_Dropped;

    public string Describe() =>
        $"queued={QueuedCount}, dropped={DroppedCount}, file={Path.GetFileName(m_CurrentFile) ?? "none"}, bytes={m_WrittenBytes}, " +
        $"thread={(m_Thread is { IsAlive: true } ? "ON" : "OFF")}";

    /// <summary>Starts a new series of files in the folder and deletes the oldest ones.</summary>
    public void Start(string strDirectory)
    {
        Stop();
        try
        {
            m_Directory = strDirectory;
            System.IO.Directory.CreateDirectory(strDirectory);
            m_MaxBytes = Math.Max(1, CsLog.MaxFileSizeMB) * 1048576L;
            m_SessionPrefix = $"mrvn_{DateTime.Now:yyyyMMdd_HHmmss_fff}";
            m_Part = m_Dropped = 0;
            CleanupOldFiles();
            lock (m_WriteLock)
            {
                OpenWriter();
                m_Enabled = true;
            }
        }
        catch (Exception e)
        {
            Disable("初始化日志目录失败", e);
            return;
        }
        m_Signal.Dispose();
        m_Signal = new(false);
        m_Running = true;
        m_Thread = new Thread(WriteLoop) { IsBackground = true, Name = "MrvnLogWriter" };
        m_Thread.Start();
    }

    /// <summary>Writes the waiting lines and the footer, and closes the file.</summary>
    public void Stop()
    {
        m_Running = false;
        Wake();
        if (m_Thread is { IsAlive: true } thread)
            thread.Join(1000);
        m_Thread = null;
        lock (m_WriteLock)
        {
            try
            {
                DrainToWriter();
                m_Writer?.WriteLine($"-------------------- session end {DateTime.Now:yyyy-MM-dd HH:mm:ss.fff} --------------------");
                m_Writer?.Flush();
            }
            catch (Exception e) { Console.WriteLine("[CsLog] 收尾写盘失败：" + e.Message); }
            CloseWriter();
            m_Enabled = false;
        }
    }

    /// <summary>When this returns, everything logged so far is in the file.</summary>
    public void Flush()
    {
        if (!m_Enabled && m_Writer == null)
            return;
        try { WriteBatch(); }
        catch (Exception e) { Disable("Flush 失败", e); }
    }

    public void Enqueue(string? strLine)
    {
        if (!m_Enabled || string.IsNullOrEmpty(strLine))
            return;
        if (m_Queue.Count >= MaxQueuedLines)
        {
            Interlocked.Increment(ref m_Dropped);
            return;
        }
        m_Queue.Enqueue(strLine);
        Wake();
    }

    void Wake()
    {
        try { m_Signal.Set(); }
        catch (ObjectDisposedException) { } // a new series is just starting
    }

    void WriteLoop()
    {
        var nWait = Math.Max(100, (int)(Math.Max(.1f, CsLog.FlushIntervalSeconds) * 1000));
        try
        {
            while (m_Running)
            {
                m_Signal.WaitOne(nWait);
                WriteBatch();
            }
        }
        catch (ObjectDisposedException) { }
        catch (Exception e) { Disable("后台写盘失败", e); }
    }

    void WriteBatch()
    {
        lock (m_WriteLock)
        {
            DrainToWriter();
            m_Writer?.Flush();
        }
    }

    void DrainToWriter()
    {
        if (m_Writer == null)
            return;
        if (Interlocked.Exchange(ref m_Dropped, 0) is > 0 and var nDropped)
            m_Writer.WriteLine(FormatRawLine(CsLogLevel.Warn, "System", $"日志队列溢出，已丢弃 {nDropped} 条（单帧日志风暴或磁盘过慢）"));
        while (m_Queue.TryDequeue(out var strLine))
        {
            m_Writer.WriteLine(strLine);
            m_WrittenBytes += strLine.Length + 2;
            RotateIfNeeded();
        }
    }

    void RotateIfNeeded()
    {
        if (m_WrittenBytes < m_MaxBytes)
            return;
        CloseWriter();
        CleanupOldFiles(); // a fault in every frame must not fill the disk
        m_Part++;
        OpenWriter();
    }

    void OpenWriter()
    {
        m_CurrentFile = Path.Combine(m_Directory!, m_SessionPrefix + (m_Part == 0 ? "" : $"_part{m_Part}") + ".log");
        m_Writer = new(new FileStream(m_CurrentFile, FileMode.Append, FileAccess.Write, FileShare.ReadWrite), new UTF8Encoding(false));
        m_WrittenBytes = 0;
        foreach (var strLine in Header())
            m_Writer.WriteLine(strLine);
    }

    void CloseWriter()
    {
        try { m_Writer?.Dispose(); }
        catch (Exception) { } // anything that couldn't be written was reported when it failed
        m_Writer = null;
    }

    static string[] Header() =>
    [
        "==================== Morvane Dusk log session ====================",
        $"started  : {DateTime.Now:yyyy-MM-dd HH:mm:ss.fff zzz}",
        $"app      : {Device.Product} {Device.Version} (Engine {typeof(App).Assembly.GetName().Version?.ToString(3)})",
        $"platform : {Device.Platform} | {Device.Model} | {Device.System}",
        $"build    : editor=False, dev={CoreLog.IsDevelopmentBuild}, persistentDataPath={Device.DataFolder}",
        $"config   : minLevel={CsLog.MinLevel}, captureEngine={CsLog.CaptureEngineLogs}, maxFileMB={CsLog.MaxFileSizeMB}, maxFiles={CsLog.MaxFileCount}",
        new('=', 68),
    ];

    // Leaves room for the file that is about to be opened.
    void CleanupOldFiles()
    {
        try
        {
            var files = new DirectoryInfo(m_Directory!).GetFiles(FilePattern).OrderByDescending(file => file.LastWriteTimeUtc);
            foreach (var file in files.Skip(Math.Max(1, CsLog.MaxFileCount) - 1).ToList())
                file.Delete();
        }
        catch (Exception e) { Console.WriteLine("[CsLog] 清理旧日志失败（忽略）：" + e.Message); }
    }

    void Disable(string strReason, Exception? error)
    {
        m_Enabled = false;
        Console.WriteLine($"[CsLog] {strReason}，文件日志已关闭：{error?.Message}");
    }

    static string TimePrefix() => $"{DateTime.Now:HH:mm:ss.fff} [{Environment.CurrentManagedThreadId}] ";

    public static string FormatRawLine(CsLogLevel enLevel, string strTag, string? strText) =>
        $"{TimePrefix()}[{CsLog.LevelCode(enLevel)}][{strTag}] {strText}";

    /// <summary>A line of the engine's console. Lines written by this log already have their level and tag.</summary>
    public static string FormatCapturedLine(CsLogLevel enLevel, EnConsoleKind enKind, string? strCondition, string? strStackTrace) =>
        TimePrefix() + (IsCsLogLine(strCondition) ? "" : $"[{CsLog.LevelCode(enLevel)}][{enKind}][Engine] ") + strCondition +
        (string.IsNullOrEmpty(strStackTrace) ? "" : Environment.NewLine + strStackTrace);

    public static bool IsCsLogLine(string? strText) => strText is ['[', 'T' or 'D' or 'I' or 'W' or 'E' or 'F', ']', '[', _, ..];
}
