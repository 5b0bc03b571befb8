using Mrvn;
using Server;

namespace Morvane;

/// <summary>Puts the program together: the game client in its window, and the server that it plays on.</summary>
sealed class Game(Options options)
{
    readonly List<LogLine> _faults = [];

    bool IsPhoto => options.Shot is not null;

    public int Run()
    {
        var server = StartServer();
        using var pages = new Pages(ContentFolder.Home);
        if (!IsPhoto) _ = pages.ReadDrawings();
        var app = new App(new()
        {
            Sources = [new FolderSource(ContentFolder.Home)],
            Metrics = pages,
            Log = Write,
            Translate = key => CsConfiguration.Instance.GetString(key),
            LoadInBackground = !IsPhoto,
            OwnsProcess = true,
            DataFolder = Folder("client"),
        });
        using var window = new GameWindow(app, pages, new() { Width = options.Size.Width, Height = options.Size.Height, FixedStep = IsPhoto ? 1 / 60f : 0 });
        var world = new WorldView(app) { Wait = IsPhoto };
        (window.World, pages.StagePicture) = (world.Draw, world.StagePicture);
        window.Overlay.Lines.Add(() => $"{world.DrawCalls} draw calls of the world");
        // The window is there before the server is.
        while (!server.IsCompleted) window.Frame();
        using var running = server.Result;
        app.Do(() => Begin(running));
        if (options.Shot is { } file) return Photograph(app, window, file);
        window.Run();
        return 0;
    }

    void Begin(LocalServer? server)
    {
        ClientStart.Run();
        // Without any server the game says so itself, and offers to try again.
        CsConfiguration.Instance.GateServerApiUrl = options.Gate ?? server?.GateUrl ?? "http://127.0.0.1:9/gate";
        Scenes.Load(options.Scene);
    }

    Task<LocalServer?> StartServer() => options.Gate is not null ? Task.FromResult<LocalServer?>(null) : Task.Run(() =>
    {
        try { return LocalServer.Start(new(Folder("server") ?? Directory.CreateTempSubdirectory("morvane").FullName) { Content = ContentFolder.Home }); }
        catch (Exception e) when (e is IOException or System.Net.Sockets.SocketException or Microsoft.Data.Sqlite.SqliteException)
        {
            Console.Error.WriteLine($"The server can't start: {e.Message}");
            return null;
        }
    });

    /// <summary>Pictures leave nothing behind unless they are told to.</summary>
    string? Folder(string part) => (options.Data ?? (IsPhoto ? null : Device.UserFolder("Morvane"))) is { } home ? Path.Combine(home, part) : null;

    int Photograph(App app, GameWindow window, string file)
    {
        var played = new Script(app, window).Run(options.Script);
        for (var i = 0; i < options.Frames; i++) window.Frame();
        window.SavePng(file);
        using var picture = window.Picture();
        if (picture.Pixels.Distinct().Take(16).Count() < 16) Console.Error.WriteLine("the picture is empty");
        else if (played && _faults.Count == 0) return 0;
        return 1;
    }

    // A machine without a sound card is no fault.
    void Write(LogLine line)
    {
        Console.Error.WriteLine(line);
        if (line.Level > LogLevel.Info && !line.Text.Contains("AUDIO")) lock (_faults) _faults.Add(line);
    }
}
