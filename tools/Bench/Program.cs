using System.Diagnostics;
using Bench;
using Mrvn;
using Mrvn.Boot;
using SampleWorld;
using Tests.Heroes;

// Prints the budgets of the client beside what this machine measured. Nothing here fails.
using var pages = new Pages(ContentFolder.Home);
pages.ReadDrawings().Wait();    // the program does so while the title page is shown
Report.Head();
Headless();
Messages.Run();
InTheWindow();

AppOptions Options() => new()
{
    Sources = [new FolderSource(ContentFolder.Home)],
    Metrics = pages,
    Log = line => { if (line.Level == LogLevel.Error) Console.Error.WriteLine(line); },
};

void Headless()
{
    using var app = new App(Options());
    var place = new BusyPlace(app);
    app.Do(place.Fill);
    place.Wait(() => app.Step());
    var clock = Stopwatch.StartNew();
    for (var i = 0; i < 10_000; i++) app.Step();
    Report.Line("10,000 frames of the busy place, no window", "10 s", $"{clock.Elapsed.TotalSeconds:0.0} s");
}

void InTheWindow()
{
    using var app = new App(Options());
    using var window = new GameWindow(app, pages, new() { Title = "Bench", FixedStep = 1 / 60f, Sound = false, Gl = CountingGl.Create });
    OpenPages(app, window);
    var view = new WorldView(app) { Wait = true };
    window.World = view.Draw;
    var place = new BusyPlace(app);
    app.Do(place.Fill);
    window.Frame();
    Only(own: true);
    place.Wait(window.Frame);

    double Frame()
    {
        CountingGl.Calls = 0;
        window.Frame();
        return window.StepMs;
    }

    void Only(bool own) => CountingGl.Silent = view.Renderer!.Bare = own;

    Frames.Run(120, Frame);
    var ours = Frames.Run(600, Frame);
    var (world, ui) = (view.DrawCalls, CountingGl.Calls);
    Only(own: false);
    var all = Frames.Run(10, Frame);
    if (args is [var picture]) window.SavePng(picture);
    Report.Line("200 characters, 200 name plates, 1,000 units", "8 ms", Report.Ms(ours.Middle), Report.Ms(all.Middle));
    Report.Line("  the longest frame", "33 ms", Report.Ms(ours.Worst), Report.Ms(all.Worst));
    Report.Line("  draw calls of the world", "1,000", $"{world}");
    Report.Line("  draw calls of the pages", "60", $"{ui}");
    Report.Line("  memory taken in a frame", "10 KB", $"{ours.Bytes / 1024.0:0.0} KB");
}

// A hero who has collected for years, with the words of our content.
void LogIn()
{
    CsBoot.EnableHotfix = false;
    CsBoot.EnsureStarted();
    foreach (var (key, text) in Texts.Read(ContentFolder.Home)) CsConfiguration.Instance.Dic[key] = text;
    CsGameDataLoader.ParseGameMetaData(World.Build());
    CsHeroHandOver.Run(Veteran.Login(), bEvent: false);
}

// While nothing else is shown.
void OpenPages(App app, GameWindow window)
{
    app.Do(LogIn);
    Frames.Run(20, Frame);
    Open("GUI/Intro/Lobby");    // nobody gets to another page without the title page
    foreach (var page in new[] { "GUI/PopupSupport/AttendReward", "GUI/PopupMail/MailList" })
    {
        CountingGl.Silent = true;
        var first = Open(page);
        var again = Frames.Run(9, () => Open(page)).Middle;
        CountingGl.Silent = false;
        var driver = Frames.Run(9, () => Open(page)).Middle;
        Report.Line($"opening {Path.GetFileName(page)}, the first time", "16 ms", Report.Ms(first));
        Report.Line("  again", "4 ms", Report.Ms(again), Report.Ms(driver));
    }

    double Frame()
    {
        window.Frame();
        return window.StepMs;
    }

    // Its nodes and its first picture.
    double Open(string page)
    {
        var clock = Stopwatch.StartNew();
        var node = app.Do(() => Assets.Get<Template>(page).Create());
        var built = clock.Elapsed.TotalMilliseconds;
        var shown = Frame();
        app.Do(node.DestroyNow);
        Frame();
        return built + shown;
    }
}
