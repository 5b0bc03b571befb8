using Mrvn;
using Mrvn.Boot;
using SampleWorld;
using Tests.Heroes;

namespace Bench;

/// <summary>
/// How long it takes to open a menu: from the player's tap until nothing moves on the page, minus what the main screen takes anyway.
/// </summary>
sealed class Menus(App app, GameWindow window)
{
    const int Frames = 8;

    static readonly (EnMainMenu Menu, EnSubMenu Tab)[] s_all =
    [
        (EnMainMenu.Mail, EnSubMenu.Default),
        (EnMainMenu.Support, EnSubMenu.AttendReward),
        (EnMainMenu.MainGear, EnSubMenu.Default),
        (EnMainMenu.Support, EnSubMenu.LevelUpReward),
    ];

    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    public void Run()
    {
        app.Do(LogIn);
        app.Do(() => Rehearsal.Begin(Veteran.Login(), World.Build));
        app.Do(Rehearsal.Await); // it is finished before a player has found his first menu
        // Meanwhile, the game reads on other threads what may be opened next, as it does for a player who looks around first.
        for (var i = 0; i < 300; i++, Thread.Sleep(5)) Frame();
        app.Do(() => Scenes.GetNode("Canvas3/PanelModal").Get<CsPanelModal>().CloseCommonModal()); // there is no server, and the game asks what to do about it
        CountingGl.Silent = true;
        foreach (var (menu, tab) in s_all) Report(menu, tab);
        ReportAll();
        CountingGl.Silent = false;
    }

    // Opens every other page behind a button or tab for the first time.
    void ReportAll()
    {
        GC.Collect();
        var all = app.Do(MenuButtons.Pages)
            .Where(page => !s_all.Any(known => page.Name.StartsWith($"{known.Menu}-")))
            .Select(page => (page.Name, Ms: Open(page.Open)))
            .OrderBy(page => page.Ms)
            .ToArray();
        Bench.Report.Line($"  {all.Length} other pages, median", "16 ms", Bench.Report.Ms(all[all.Length / 2].Ms));
        foreach (var (name, ms) in all.TakeLast(3).Reverse()) Bench.Report.Line($"  the slowest: {name}", "16 ms", Bench.Report.Ms(ms));
    }

    void Report(EnMainMenu menu, EnSubMenu tab)
    {
        GC.Collect(); // garbage from the preparations must not count for the page
        var first = Open(menu, tab);
        // Other programs can only make it slower, so the fastest try counts.
        var again = Enumerable.Range(0, 15).Select(_ => Open(menu, tab)).Min();
        Bench.Report.Line($"opening {menu}{(tab == EnSubMenu.Default ? "" : $", {tab}")}, the first time", "16 ms", Bench.Report.Ms(first));
        Bench.Report.Line("  again", "4 ms", Bench.Report.Ms(again));
    }

    double Open(EnMainMenu menu, EnSubMenu tab) => Open(() => Hub.OnEventPopupOpen(menu, tab, null));

    double Open(Action open)
    {
        var still = Enumerable.Range(0, 5).Select(_ => Frame()).Min();
        var opened = Work.Of(() => app.Do(open));
        var frames = Enumerable.Range(0, Frames).Select(_ => Frame()).ToArray();
        app.Do(() => Hub.OnEventCloseAllPopup());
        for (var i = 0; i < 5; i++) Frame();
        return opened + frames.Sum(frame => Math.Max(0, frame - still));
    }

    double Frame()
    {
        var driver = CountingGl.DriverMs;
        window.Frame();
        return window.StepMs - (CountingGl.DriverMs - driver);
    }

    // Logs in a hero who has collected things for years, with the texts of our content.
    static void LogIn()
    {
        CsBoot.EnableHotfix = false;
        CsBoot.EnsureStarted();
        foreach (var (key, text) in Texts.Read(ContentFolder.Home)) CsConfiguration.Instance.Dic[key] = text;
        CsGameDataLoader.ParseGameMetaData(World.Build());
        var login = Veteran.Login();
        CsGameData.Instance.MyHeroInfo = new(login);
        CsGameData.Instance.MyHeroInfo.AddBelongings(login, true);
        foreach (var lesson in Enum.GetValues<EnTutorialType>()) CsConfiguration.Instance.TutorialComplete(lesson);
        Scenes.Load("MainUI");
    }
}
