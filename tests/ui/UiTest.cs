using Engine.Window;
using Mrvn;
using Mrvn.Boot;
using SampleWorld;
using Tests.Heroes;

namespace Tests.Views;

/// <summary>The main screen of a game with our content and a hero who has seen much of the sample world.</summary>
public abstract class UiTest : ClientTest
{
    static readonly Dictionary<string, string> s_texts = Texts.Read(ContentFolder.Home);

    protected List<string> Errors { get; } = [];

    /// <param name="own">Templates of the test, in place of what nobody has written yet.</param>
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
        // There is no server behind this screen, and the game asks what to do about it.
        Scenes.GetNode("Canvas3/PanelModal").Get<CsPanelModal>().CloseCommonModal();
    }

    protected static CsMyHeroInfo Hero => CsGameData.Instance.MyHeroInfo!;
    protected static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    /// <summary>Frames of a tenth of a second.</summary>
    protected void Steps(int count)
    {
        for (var i = 0; i < count; i++) App.Step(.1f);
    }

    protected void Tap(Node node)
    {
        App.Input.Tap(node);
        Steps(1);
    }

    /// <summary>For the eye: with PICTURES=FOLDER, a test leaves pictures of its pages there.</summary>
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
