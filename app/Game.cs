using System.Runtime.InteropServices;
using Mrvn;

namespace Morvane;

/// <summary>Puts the program together: the game client in its window, and the server that it plays on.</summary>
sealed class Game(Options options)
{
    readonly string _home = options.Data ?? (options.Shot is null ? Options.Home : Directory.CreateTempSubdirectory("morvane-").FullName);

    bool IsPhoto => options.Shot is not null;

    // Pictures want everything to be there at once, and nobody to wait for them.
    bool IsHurried => IsPhoto && !options.IsInRealTime;

    public int Run()
    {
        try { return Play(); }
        finally { if (IsPhoto && options.Data is null) Directory.Delete(_home, recursive: true); }
    }

    int Play()
    {
        // Fonts, colours and drawings are looked through while the server is woken.
        var reading = Task.Run(() => new Pages(ContentFolder.Home));
        // Whoever has a picture drawn wants to know at once what was said.
        var journal = new Journal(IsPhoto ? null : Path.Combine(_home, "game.log"), IsPhoto || options.IsLogShown);
        if (!IsPhoto) Console.WriteLine($"{(options.Gate is null ? "Your heroes" : "Your settings")} and the log are kept in {_home}");
        using var host = options.Gate is null ? new Host(new(Path.Combine(_home, "server")) { Content = ContentFolder.Home, WarIn = options.WarIn }, journal) : null;
        using var pages = reading.GetAwaiter().GetResult();
        if (!IsHurried) _ = pages.ReadDrawings();
        var app = new App(new()
        {
            Sources = [new FolderSource(ContentFolder.Home)],
            Metrics = pages,
            // A machine without a sound card is no fault.
            Log = line => journal.Write(line.ToString(), line.Level > LogLevel.Info && !line.Text.Contains("AUDIO")),
            Translate = key => CsConfiguration.Instance.GetString(key),
            LoadInBackground = !IsHurried,
            OwnsProcess = true,
            DataFolder = ClientFolder.Of(_home, options.Gate),
        });
        using var window = new GameWindow(app, pages, new() { Width = options.Size.Width, Height = options.Size.Height, FixedStep = IsHurried ? 1 / 60f : 0, Sound = options.Hear is null });
        if (options.Hear is { } tape) app.Do(() => Audio.Output = new Tape(app, tape));
        var world = new WorldView(app) { Wait = IsHurried };
        window.Overlay.Lines.Add(() => $"{world.DrawCalls} draw calls of the world");
        window.Frame();
        if (IsPhoto) Script.Tell("the window");
        // The window is there before the server is, and before the graphics driver has learned the shaders of the world.
        (window.World, pages.StagePicture) = (world.Draw, world.StagePicture);
        while (host is { IsDecided: false }) window.Frame();
        PosixSignalRegistration[] ends = [.. new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }.Select(signal => PosixSignalRegistration.Create(signal, End))];
        app.Do(() => Begin(app, host));
        if (options.Shot is { } file) return Photograph(app, window, file) && !journal.HasFaults ? 0 : 1;
        window.Run();
        Array.ForEach(ends, end => end.Dispose());
        return 0;

        // Who logs out of the computer closes the game like any other window; ended at once, it would keep the saved heroes to itself.
        void End(PosixSignalContext signal)
        {
            signal.Cancel = true;
            app.AskToEnd();
        }
    }

    void Begin(App app, Host? host)
    {
        // By itself the game spares a phone's battery. At a desk it runs smoothly from the first start, until the player chooses otherwise.
        if (!Settings.Has(nameof(EnPlayerPrefsKey.Frame))) Settings.Set(nameof(EnPlayerPrefsKey.Frame), 2);
        ClientStart.Run();
        (app.Screen.Zoom, app.Screen.TextScale) = (options.Zoom / 100f, options.Texts / 100f);
        // Without a server the game says so itself, and offers to try again.
        CsConfiguration.Instance.GateServerApiUrl = options.Gate ?? "http://127.0.0.1:9/gate";
        host?.Introduce(app);
        if (options.InvitedBy is { } friend) ApiClient.InvitedBy = friend;
        Scenes.Load(options.Scene);
    }

    /// <summary>False if the way there wasn't played to its end, or nothing is to be seen.</summary>
    bool Photograph(App app, GameWindow window, string file)
    {
        var played = new Script(app, window).Run(options.Script);
        for (var i = 0; i < options.Frames; i++) window.Frame();
        window.SavePng(file);
        using var picture = window.Picture();
        if (picture.Pixels.Distinct().Take(16).Count() == 16) return played;
        Console.Error.WriteLine("the picture is empty");
        return false;
    }
}
