using Engine.Window;
using Mrvn;
using Mrvn.Boot;
using SampleWorld;
using Tests.Heroes;

namespace Tests.Views;

/// <summary>The main screen with our content and an experienced hero of the sample world.</summary>
public abstract class UiTest : ClientTest
{
    static readonly Dictionary<string, string> s_texts = Texts.Read(ContentFolder.Home);

    protected List<string> Errors { get; } = [];

    /// <param name="own">Pass templates of your own for pages that aren't implemented yet.</param>
    protected UiTest(params IAssetSource[] own) : base(new()
    {
        Sources = new List<IAssetSource>([.. own, new FolderSource(ContentFolder.Home)]),
        Metrics = new Engine.Window.Pages(ContentFolder.Home),
        Translate = key => s_texts.GetValueOrDefault(key, key),
        Log = _ => { },
    })
    {
        App.Logged += line => { if (line.Level == LogLevel.Error) Errors.Add(line.ToString()); };
        App.Do(() =>
        {
            CsBoot.EnableHotfix = false;
            CsBoot.EnsureStarted();
            foreach (var (key, text) in s_texts) CsConfiguration.Instance.Dic[key] = text;
            CsGameDataLoader.ParseGameMetaData(World.Build());
            var login = Veteran.Login();
            CsGameData.Instance.MyHeroInfo = new(login);
            Hero.AddBelongings(login, true);
            CsOpenToastManager.Instance.Init();
            Scenes.Load("MainUI");
        });
        Steps(2);
        // There is no server behind this screen, and the game has opened a question about that.
        Scenes.GetNode("Canvas3/PanelModal").Get<CsPanelModal>().CloseCommonModal();
        App.Input.LookUp();
    }

    protected static CsMyHeroInfo Hero => CsGameData.Instance.MyHeroInfo!;
    protected static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    /// <summary>Advances by frames of a tenth of a second each.</summary>
    protected void Steps(int count)
    {
        for (var i = 0; i < count; i++) App.Step(.1f);
    }

    protected void Tap(Node node)
    {
        App.Input.Tap(node);
        Steps(1);
    }

    /// <summary>The player can't have seen yet what is there now.</summary>
    protected void TapTooSoon(Node node)
    {
        App.Input.Tap(node, isSeen: false);
        Steps(1);
    }

    /// <summary>For visual checks: if PICTURES=FOLDER is set, saves a picture of the screen there.</summary>
    protected void Picture(string name) => Picture(App, name);

    public static void Picture(App app, string name)
    {
        if (Environment.GetEnvironmentVariable("PICTURES") is not { } folder) return;
        using var surface = SkiaSharp.SKSurface.Create(new SkiaSharp.SKImageInfo((int)app.Screen.Pixels.X, (int)app.Screen.Pixels.Y));
        surface.Canvas.Clear(new(0xFF5B7F56));
        ((Engine.Window.Pages)app.Options.Metrics).Paint(app, surface.Canvas);
        Shots.Studio.Save(surface, Path.Combine(Directory.CreateDirectory(folder).FullName, name + ".png"));
    }
}
