/*
 * Checks the log on its two ways out, the console and the files in the Logs folder. The
 * constructor collects console lines in _console, while Start writes a configuration and runs the
 * client's start, after which Files and Read show what reached the disk. A log file begins with 7
 * header lines, so its first entry has index 7, and a closed one ends with a line for the session
 * end.
 */
using Mrvn;

namespace Tests.Boot;

public class LogTests : ClientTest
{
    readonly List<string> _console = [];

    public LogTests() => App.Logged += line =>
    {
        lock (_console) _console.Add($"{line.Level}: {line.Text}");
    };

    string[] Files => Directory.GetFiles(Path.Combine(App.DataFolder, "Logs")).Order().ToArray();

    void Start(string config)
    {
        // The configuration has to be in the data folder before the start that reads it.
        File.WriteAllText(Path.Combine(App.DataFolder, "CsLog.json"), config);
        ClientStart.Run();
    }

    /// <summary>The lines of a log that is still open. Windows only shows it to readers who let the writer go on.</summary>
    static string[] Read(string file)
    {
        using var reader = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        // The final line end is trimmed, as Split would otherwise return an empty extra line and
        // spoil the counts.
        return reader.ReadToEnd().TrimEnd().Split('\n');
    }

    /// <summary>
    /// Each row has a name for the failure message, the calls to make and the console lines
    /// expected, joined by '|'. An empty text means that nothing may be written.
    /// </summary>
    public static readonly TheoryData<string, Action, string> Lines = new()
    {
        { "level and tag", () => CsLog.I("Net", "x"), "Info: [I][Net] x" },
        { "below the minimum", () => CsLog.D("Net", "x"), "" },
        {
            "a tag's own level, its case ignored",
            () =>
            {
                CsLog.SetTagLevel("NET", CsLogLevel.Debug);
                CsLog.D("net", "x");
            },
            "Info: [D][net] x"
        },
        {
            "a tag's own level raises too",
            () =>
            {
                CsLog.SetTagLevel("Net", CsLogLevel.Error);
                CsLog.W("Net", "x");
                CsLog.W("UI", "y");
            },
            "Warning: [W][UI] y"
        },
        { "off is never written", () => CsLog.Write(CsLogLevel.Off, "Net", "x"), "" },
        {
            "an empty tag obeys the minimum alone",
            () =>
            {
                // A line without a tag is logged as "App" and obeys the level of that tag, so "x"
                // is dropped. An empty tag is shown as "App" too but skips that level, so "y"
                // appears.
                CsLog.SetTagLevel("App", CsLogLevel.Off);
                CsLog.I("x");
                CsLog.I("", "y");
            },
            "Info: [I][App] y"
        },
        { "no message", () => CsLog.E("UI", (string?)null), "Error: [E][UI] " },
        { "braces without arguments", () => CsLog.Format(CsLogLevel.Info, "A", "{0}"), "Info: [I][A] {0}" },
        { "a failing factory", () => CsLog.I("A", () => throw new FormatException("no")), "Info: [I][A] <日志内容生成失败: no>" },
        {
            "an observer that logs and fails",
            () =>
            {
                CsLog.OnLog += (_, _, _) =>
                {
                    // Comes out before the line being observed, and once: the observer is not
                    // called again for what it logs itself. Its exception does not stop the line
                    // "1" either.
                    CsLog.I("B", "2");
                    throw new FormatException();
                };
                CsLog.I("A", "1");
            },
            "Info: [I][B] 2|Info: [I][A] 1"
        },
    };

    [Theory, MemberData(nameof(Lines))]
    public void A_line_on_the_console_has_its_level_and_tag(string what, Action write, string expected)
    {
        write();
        Assert.True(expected == string.Join('|', _console), $"{what}: {string.Join('|', _console)}");
    }

    [Fact]
    public void A_message_whose_format_is_wrong_is_still_logged()
    {
        CsLog.Format(CsLogLevel.Warn, "A", "x{5}", 1);
        Assert.Matches(@"^Warning: \[W\]\[A\] <日志格式化失败: .+> 原始模板: x\{5\}$", Assert.Single(_console));
    }

    [Fact]
    public void Without_a_configuration_no_file_is_written()
    {
        ClientStart.Run();
        CsLog.E("Net", "x");
        Assert.False(Directory.Exists(Path.Combine(App.DataFolder, "Logs")));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void The_file_contains_a_whole_session(bool capture)
    {
        using var folder = new TempFolder();
        // Mixes in values that must do no harm: a null entry, a file count of -5, which gives way
        // to the default 7, and the level "5", which does not hold back the debug line of "Net".
        File.WriteAllText(Path.Combine(folder, "CsLog.json"), $$"""
            {"enableFile":1,"captureEngineLogs":{{(capture ? 1 : 0)}},"minLevel":"debug","maxFileCount":-5,
            "tagLevels":[null,{"tag":"Quiet","level":"off"},{"tag":"UI","level":"verbose"},{"tag":"Net","level":"5"}]}
            """);
        using (var app = new App(new() { DataFolder = folder, Log = _ => { } }))
            app.Do(() =>
            {
                ClientStart.Run();
                CsLog.D("Net", "here");
                CsLog.E("Quiet", "never");
                // Logs from another thread but waits for it, so the order of the entries stays
                // fixed.
                Task.Run(() => CsLog.W("Net", "elsewhere")).Wait();
                Log.Warning("engine");
                Log.Failure(new FormatException("bad"), "owner");
            });
        // Read after the client is disposed, when the closing line has been written.
        var lines = File.ReadAllLines(Assert.Single(Directory.GetFiles(Path.Combine(folder, "Logs"))));
        Assert.Equal("==================== Morvane Dusk log session ====================", lines[0]);
        Assert.Equal($"config   : minLevel=Debug, captureEngine={capture}, maxFileMB=8, maxFiles=7", lines[5]);
        Assert.Matches("^-{20} session end .* -{20}$", lines[^1]);
        string[] own = [@"\[D\]\[Net\] here", @"\[W\]\[Net\] elsewhere"];
        string[] engine = [@"\[W\]\[Warning\]\[Engine\] engine", @"\[F\]\[Exception\]\[Engine\] owner: FormatException: bad"];
        string[] expected = [.. own, .. capture ? engine : []];
        // The 8 are the 7 header lines and the closing line.
        Assert.Equal(expected.Length, lines.Length - 8);
        for (var i = 0; i < expected.Length; i++) Assert.Matches(@"^\d\d:\d\d:\d\d\.\d{3} \[\d+\] " + expected[i] + "$", lines[7 + i]);
    }

    [Fact]
    public void A_full_file_is_continued_in_another_and_old_files_are_deleted()
    {
        Start("""{"enableFile":1,"captureEngineLogs":0,"maxFileSizeMB":1,"maxFileCount":2}""");
        // Four lines of 262,144 characters reach the limit of 1 MB, so nine fill two files and
        // leave one line for a third. With two files allowed, the oldest is deleted.
        var line = new string('x', 1 << 18);
        for (var i = 0; i < 9; i++) CsLog.I("A", line);
        CsLog.Flush();
        Assert.Equal(2, Files.Length);
        Assert.EndsWith("_part2.log", Files[1]);
        Assert.Equal(7 + 1, Read(Files[1]).Length);
        var before = Files;

        CsLog.Shutdown();
        CsLog.EnsureStarted();
        Assert.Equal(2, Files.Length);
        // The new session adds one file, and an old one goes to keep the count at 2.
        Assert.Single(Files.Except(before));
    }

    [Fact]
    public void Too_many_lines_are_dropped_and_counted()
    {
        Start("""{"enableFile":1,"captureEngineLogs":0,"flushIntervalSeconds":100}""");
        var sink = CsLog.Sink;
        // Holding the write lock keeps the writer from emptying the queue meanwhile. The queue
        // takes 20,000 lines, so 3 of the 20,003 are dropped.
        lock (sink.m_WriteLock)
            for (var i = 0; i < 20003; i++) sink.Enqueue("x");
        CsLog.Flush();
        Assert.Contains("[W][System] 日志队列溢出，已丢弃 3 条", Read(CsLog.CurrentLogFile!)[7]);
    }

    [Fact]
    public void A_crash_is_recorded_in_the_log_file()
    {
        Start("""{"enableFile":1}""");
        CsLog.CaptureUnhandledException(new FormatException("the end"));
        // Read without a Flush, so the crash must be on disk when the call returns.
        Assert.Contains(Read(CsLog.CurrentLogFile!), line => line.Contains("[F][Crash] System.FormatException: the end"));
    }

    [Fact]
    public void A_damaged_configuration_leaves_the_defaults()
    {
        Start("{\"enableFile\":1,");
        // Even enableFile, which stands before the break, is not taken over.
        Assert.Equal(
            (false, 8, 7, 1f, CsLogLevel.Info),
            (CsLog.EnableFile, CsLog.MaxFileSizeMB, CsLog.MaxFileCount, CsLog.FlushIntervalSeconds, CsLog.MinLevel)
        );
    }
}
