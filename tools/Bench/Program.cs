/*
 * Chooses the benchmarks by the first argument and runs all of them if it knows no such word. The
 * pages are read once and shared by every app and window made here, while each benchmark gets an
 * app of its own. A single unknown argument is taken as the path for a picture of the busy place.
 */
using System.Diagnostics;
using Bench;

// Prints the budgets next to the measurements on this machine. Exceeding one is no error.
if (args is ["rounds"])
{
    Rounds.Run();
    return;
}
using var pages = new Pages(ContentFolder.Home);
pages.ReadDrawings().Wait(); // the program does so while the title page is shown
Report.Head();
if (args is ["pages"]) OpenPages();
else if (args is ["start"]) Start.Run();
else if (args is ["crowd"]) Crowds();
else
{
    Start.Run();
    Headless();
    Messages.Run();
    Crowds();
    OpenPages();
    InTheWindow();
}

void Crowds()
{
    Crowd.Run();
    FullServer.Measure();
}

void OpenPages()
{
    using var app = new App(Options());
    // Disposed before the app, since using variables go in reverse order.
    using var window = Window(app);
    new Menus(app, window).Run();
}

GameWindow Window(App app) =>
    new(
        app,
        pages,
        new()
        {
            Title = "Bench",
            FixedStep = 1 / 60f,
            Sound = false,
            Gl = CountingGl.Create,
            Clock = () => Work.Ms,
        }
    );

AppOptions Options() => new()
{
    Sources = [new FolderSource(ContentFolder.Home)],
    Metrics = pages,
    LoadInBackground = true,
    Log = line => { if (line.Level == LogLevel.Error) Console.Error.WriteLine(line); },
};

void Headless()
{
    using var app = new App(Options());
    var place = new BusyPlace(app);
    app.Do(place.Fill);
    place.Wait(() => app.Step());
    var clock = Stopwatch.StartNew();
    // The budget of 10 s for these frames is 1 ms each.
    for (var i = 0; i < 10_000; i++) app.Step();
    Report.Line("10,000 frames of the busy place, no window", "10 s", $"{clock.Elapsed.TotalSeconds:0.0} s");
}

void InTheWindow()
{
    using var app = new App(Options());
    using var window = Window(app);
    var view = new WorldView(app) { Wait = true };
    window.World = view.Draw;
    var place = new BusyPlace(app);
    app.Do(place.Fill);
    // Only uses view.Renderer without checking for null, so this frame has to come first.
    window.Frame();
    Only(own: true);
    place.Wait(window.Frame);

    double Frame()
    {
        CountingGl.Calls = 0;
        window.Frame();
        return window.StepMs;
    }

    // Switches pages and world together; otherwise one of them would still draw in the frames
    // meant for our own work.
    void Only(bool own) => CountingGl.Silent = view.Renderer!.Bare = own;

    // Warms up; the result is dropped.
    Frames.Run(120, Frame);
    var ours = Frames.Run(600, Frame);
    // Frame sets the count to 0 each time, so this is the last frame's. Read it before more frames
    // run.
    var (world, ui) = (view.DrawCalls, CountingGl.Calls);
    Only(own: false);
    var all = Frames.Run(10, Frame);
    // Has to follow the frames with drawing switched on, or the pages' draw calls would be
    // missing.
    if (args is [var picture]) window.SavePng(picture);
    Report.Line("200 characters, 200 name plates, 1,000 units", "8 ms", Report.Ms(ours.Middle), Report.Ms(all.Middle));
    Report.Line("  the longest frame", "33 ms", Report.Ms(ours.Worst), Report.Ms(all.Worst));
    Report.Line("  draw calls of the world", "1,000", $"{world}");
    Report.Line("  draw calls of the pages", "60", $"{ui}");
    Report.Line("  memory allocated per frame", "10 KB", $"{ours.Bytes / 1024.0:0.0} KB");
}
