namespace Morvane;

/// <summary>Puts the program together: the app, its pages and the window around it.</summary>
sealed class Game
{
    readonly Options _options;
    readonly List<LogLine> _faults = [];

    public Game(Options options) => _options = options;

    public int Run()
    {
        var pages = new Pages(ContentFolder.Home);
        var app = new App(new() { Sources = [new FolderSource(ContentFolder.Home)], Metrics = pages, Log = Write, LoadInBackground = _options.Shot is null });
        using var window = new GameWindow(app, pages, new() { Width = _options.Size.Width, Height = _options.Size.Height, FixedStep = _options.Shot is null ? 0 : 1 / 60f });
        app.Do(() => Assets.Get<Template>("GUI/Demo/Welcome").Create());
        if (_options.Shot is { } file) return Photograph(window, file);
        window.Run();
        return 0;
    }

    int Photograph(GameWindow window, string file)
    {
        for (var i = 0; i < _options.Frames; i++) window.Frame();
        window.SavePng(file);
        using var picture = window.Picture();
        if (picture.Pixels.Distinct().Take(16).Count() < 16) Console.Error.WriteLine("the picture is empty");
        else if (_faults.Count == 0) return 0;
        return 1;
    }

    // A machine without a sound card is no fault.
    void Write(LogLine line)
    {
        Console.Error.WriteLine(line);
        if (line.Level != LogLevel.Info && !line.Text.Contains("AUDIO")) lock (_faults) _faults.Add(line);
    }
}
