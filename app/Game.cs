namespace Morvane;

/// <summary>Puts the program together: the app, its pages, its world and the window around them.</summary>
sealed class Game(Options options)
{
    readonly List<LogLine> _faults = [];

    bool IsPhoto => options.Shot is not null;

    public int Run()
    {
        using var pages = new Pages(ContentFolder.Home);
        if (!IsPhoto) _ = pages.ReadDrawings();
        var app = new App(new()
        {
            Sources = [new FolderSource(ContentFolder.Home)],
            Metrics = pages,
            Log = Write,
            LoadInBackground = !IsPhoto,
            OwnsProcess = true,
            DataFolder = options.Data ?? (IsPhoto ? null : Device.UserFolder("Morvane")),
        });
        using var window = new GameWindow(app, pages, new() { Width = options.Size.Width, Height = options.Size.Height, FixedStep = IsPhoto ? 1 / 60f : 0 });
        var world = new WorldView(app) { Wait = IsPhoto };
        (window.World, pages.StagePicture) = (world.Draw, world.StagePicture);
        window.Overlay.Lines.Add(() => $"{world.DrawCalls} draw calls of the world");
        app.Do(() => Scenes.Load("Meadow"));
        if (options.Shot is { } file) return Photograph(window, file);
        window.Run();
        return 0;
    }

    int Photograph(GameWindow window, string file)
    {
        for (var i = 0; i < options.Frames; i++) window.Frame();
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
