using System.Runtime.InteropServices;
using Engine.Art;
using Mrvn;
using Server;

namespace Morvane;

/// <summary>Puts the program together: the game client in its window, and the server that it plays on.</summary>
sealed class Game(Options options)
{
    readonly string _home =
        options.Data ?? (options.Shot is null ? ServerOptions.Home : Directory.CreateTempSubdirectory("morvane-").FullName);

    bool IsPhoto => options.Shot is not null;

    // For a picture, everything must be loaded before it is shown, and frames follow each other without a wait.
    bool IsHurried => IsPhoto && !options.IsInRealTime;

    /// <summary>True once a warning or an error was logged.</summary>
    bool _hasFaults;

    public int Run()
    {
        try { return Play(); }
        finally { if (IsPhoto && options.Data is null) Directory.Delete(_home, recursive: true); }
    }

    int Play()
    {
        if (!IsPhoto) Console.WriteLine($"{(options.Gate is null ? "Your heroes" : "Your settings")} and the log are kept in {_home}");
        var library = Library.OfContent();
        using var pages = new Pages(ContentFolder.Home);
        if (!IsHurried) _ = pages.ReadDrawings();
        var app = new App(new()
        {
            Seed = IsPhoto ? 1 : Random.Shared.Next(), // two pictures of the same page must be alike
            Sources = [new FolderSource(ContentFolder.Home)],
            Library = library,
            Metrics = pages,
            Log = Show,
            Translate = key => CsConfiguration.Instance.GetString(key),
            LoadInBackground = !IsHurried,
            OwnsProcess = true,
            DataFolder = ClientFolder.Of(_home, options.Gate),
        });
        app.Do(ClientStart.Run);
        using var host = options.Gate is null
            ? new Host(
                app,
                ServerOptions.In(_home) with
                {
                    Content = ContentFolder.Home,
                    Places = library,
                    WarIn = options.WarIn,
                }
            )
            : null;
        using var window = new GameWindow(
            app,
            pages,
            new()
            {
                Width = options.Size.Width,
                Height = options.Size.Height,
                FixedStep = IsHurried ? 1 / 60f : 0,
                Sound = options.Hear is null,
            }
        );
        if (options.Hear is { } tape) app.Do(() => Audio.Output = new Tape(app, tape));
        var world = new WorldView(app) { Wait = IsHurried };
        window.Overlay.Lines.AddRange(
            [
                () => app.Do(() => CsIngameData.Instance.Scene is CsSceneIngame place ? place.Status : ""),
                () => $"{world.DrawCalls} draw calls of the world",
                .. Memory.Lines(library, world, pages, window),
            ]
        );
        window.Frame();
        if (IsPhoto) Script.Tell("the window");
        window.ShowIcon();
        // The window appears before the server is ready, and before the graphics driver has compiled the shaders of the world.
        (window.World, pages.StagePicture) = (world.Draw, world.StagePicture);
        while (host is { IsDecided: false }) window.Frame();
        PosixSignalRegistration[] ends =
        [
            .. new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }.Select(signal =>
                PosixSignalRegistration.Create(signal, End)
            ),
        ];
        try
        {
            app.Do(() => Begin(app, host));
            if (options.Shot is { } file) return Photograph(app, window, file) && !_hasFaults ? 0 : 1;
            window.Run();
            return 0;
        }
        finally { Array.ForEach(ends, end => end.Dispose()); } // once collected as garbage, they would swallow the signals

        // When the user logs out of the computer, the game must close properly, like any other window, to release the saved heroes.
        void End(PosixSignalContext signal)
        {
            signal.Cancel = true;
            app.AskToEnd();
        }
    }

    // The terminal only shows warnings and errors, unless the whole log is wanted there.
    void Show(LogLine line)
    {
        // A missing sound card is not a fault.
        var isFault = line.Level > LogLevel.Info && !line.Text.Contains("AUDIO");
        _hasFaults |= isFault;
        if (isFault || options.IsLogShown) Console.Error.WriteLine(line);
    }

    void Begin(App app, Host? host)
    {
        // The game's own default spares a phone's battery. On a computer, it runs smoothly from the first start, until the player chooses
        // otherwise.
        if (!Settings.Has(nameof(EnPlayerPrefsKey.Frame))) Settings.Set(nameof(EnPlayerPrefsKey.Frame), 2);
        (app.Screen.Zoom, app.Screen.TextScale) = (options.Zoom / 100f, options.Texts / 100f);
        // Without a server, the game reports this itself and offers to try again.
        CsConfiguration.Instance.GateServerApiUrl = options.Gate ?? "http://127.0.0.1:9/gate";
        host?.Introduce();
        if (options.InvitedBy is { } friend) ApiClient.InvitedBy = friend;
        Scenes.Load(options.Scene);
    }

    /// <summary>False if the script was not completed or the picture is empty.</summary>
    bool Photograph(App app, GameWindow window, string file)
    {
        var played = new Script(app, window).Run(options.Script);
        for (var i = 0; i < options.Frames && !app.WantsToEnd; i++) window.Frame();
        window.SavePng(file);
        using var picture = window.Picture();
        if (picture.Pixels.Distinct().Take(16).Count() == 16) return played;
        Console.Error.WriteLine("the picture is empty");
        return false;
    }
}
