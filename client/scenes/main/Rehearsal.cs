using ClientCommon;
using WebCommon;

namespace Mrvn;

/// <summary>
/// What opens for the first time costs several times what it costs later: the runtime has yet to bind its code. So while the hero is on the way into
/// the world, another client opens every page once. It has a thread, files and a hero of its own and no server: whatever a page does there, the player,
/// the server and the stored marks hear nothing of it. It ends with the player's client at the latest.
/// </summary>
public sealed class Rehearsal : IDisposable
{
    /// <summary>Until a page is loaded, started and filled.</summary>
    const int c_nFrames = 4;

    const float c_flFrame = .1f;

    /// <summary>So many pages are painted as well. More would take memory for little: they are much alike.</summary>
    const int c_nPainted = 2;

    volatile bool m_bOver;
    int m_nOpened;
    Thread? m_thread;

    /// <summary>Once in the life of a client; the code stays bound.</summary>
    public static void Begin(HeroLoginResponseBody login, Func<WPDGameDatas> rows) => App.Single<Rehearsal>().Start(App.Current, login.Serialize(), rows);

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

    /// <summary>For measurements and tests: waits for the end, and says how many pages have been opened.</summary>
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
            // Wherever the player's client has its files from, they are there by now.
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
        // To the fully grown all pages are open.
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
