using ClientCommon;
using WebCommon;

namespace Mrvn;

/// <summary>
/// Opening a page for the first time takes several times as long as later, because the runtime still has to prepare its code. While the
/// hero is entering the world, a second client therefore opens every page once. It has its own thread, files and hero, and no server
/// connection, so nothing a page does there affects the player, the server or saved settings. It ends with the player's client at the
/// latest.
/// </summary>
public sealed class Rehearsal : IDisposable
{
    /// <summary>Frames until a page is loaded, started and filled.</summary>
    const int c_nFrames = 4;

    const float c_flFrame = .1f;

    /// <summary>
    /// The number of pages that are also drawn. Drawing more would use memory for little benefit, since they are very similar.
    /// </summary>
    const int c_nPainted = 2;

    volatile bool m_bOver;
    int m_nOpened;
    Thread? m_thread;

    /// <summary>Runs once per client; the code stays ready afterwards.</summary>
    public static void Begin(HeroLoginResponseBody login, Func<WPDGameDatas> rows) =>
        App.Single<Rehearsal>().Start(App.Current, login.Serialize(), rows);

    void Start(App app, byte[] abyLogin, Func<WPDGameDatas> rows)
    {
        if (m_thread != null)
            return;
        var texts = new Dictionary<string, string>(CsConfiguration.Instance.Dic);
        m_thread = new(() =>
        {
            try { Play(app, texts, abyLogin, rows); }
            catch (Exception e) { app.Post(() => Log.Info($"The pages were not rehearsed: {e.Message}")); }
        })
        { Name = "Rehearsal", IsBackground = true, Priority = ThreadPriority.BelowNormal };
        m_thread.UnsafeStart();
    }

    /// <summary>For measurements and tests: waits for the end and returns the number of pages opened.</summary>
    public static int Await()
    {
        var rehearsal = App.Single<Rehearsal>();
        rehearsal.m_thread?.Join();
        return rehearsal.m_nOpened;
    }

    public void Dispose()
    {
        m_bOver = true;
        m_thread?.Join();
    }

    void Play(App stage, Dictionary<string, string> texts, byte[] abyLogin, Func<WPDGameDatas> rows)
    {
        using var app = new App(new()
        {
            // By now the files are available, wherever the player's client got them from.
            Sources = [new TextSource { ["PkgConfig.json"] = $$"""{ "EPlayMode": {{(int)EPlayMode.OfflinePlayMode}} }""" }, stage.Files],
            Library = stage.Library,
            Metrics = stage.Options.Metrics,
            Translate = key => texts.GetValueOrDefault(key, key),
            Log = _ => { },
        });
        app.Screen.Pixels = stage.Screen.Pixels;
        app.Do(() => Enter(texts, abyLogin, rows()));
        Step(app);
        foreach (var (_, open) in app.Do(MenuButtons.Pages))
        {
            if (m_bOver)
                return;
            app.Do(open);
            Step(app);
            if (m_nOpened < c_nPainted)
                app.Options.Metrics.Rehearse(app);
            app.Do(() => CsGameEventUIToUI.Instance.OnEventCloseAllPopup());
            m_nOpened++;
        }
    }

    static void Enter(Dictionary<string, string> texts, byte[] abyLogin, WPDGameDatas rows)
    {
        (CsBoot.EnableHotfix, CsBoot.PackedFolder) = (false, Device.DataFolder);
        CsBoot.EnsureStarted();
        foreach (var (strKey, strText) in texts)
            CsConfiguration.Instance.Dic[strKey] = strText;
        CsGameDataLoader.ParseGameMetaData(rows);
        var login = new HeroLoginResponseBody();
        login.Deserialize(abyLogin);
        // At the maximum level all pages are available.
        (login.level, login.currentMainQuest) = (CsGameData.Instance.JobLevelMasterList[^1].Level, null);
        CsHeroHandOver.Run(login, bEvent: true);
        Scenes.Load("MainUI");
    }

    static void Step(App app)
    {
        for (var i = 0; i < c_nFrames; i++)
            app.Step(c_flFrame);
    }
}
