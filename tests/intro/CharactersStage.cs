/*
 * Sets up the intro controller so that tests can open its hero screens directly. The constructor
 * fills the client's singletons with texts, metadata and customizing data, then adds the
 * controller to an inactive node and gives it a canvas. Derived tests call View to create and
 * initialise a screen under that canvas, or Models to load the characters. Waiting happens in
 * Until, which steps the app by hand.
 */
using Mrvn;
using Mrvn.Boot;
using SampleWorld;

namespace Tests.Intro;

/// <summary>The hero selection and creation screens, with the real content and the sample world but without a server.</summary>
public abstract class CharactersStage : ClientTest
{
    static readonly Dictionary<string, string> s_texts = Texts.Read(ContentFolder.Home);

    protected List<string> Lines { get; } = [];
    protected CsSceneIntro Intro { get; }

    protected CharactersStage() : base(new()
    {
        Sources = new List<IAssetSource>
        {
            new TextSource
            {
                ["GUI/Canvas.ui"] = "box Canvas canvas",
                ["GUI/Half.ui"] = "box Half class=CsPopupCheck refs\n  label TextGridText",
            },
            new FolderSource(ContentFolder.Home),
        },
        Translate = key => s_texts.GetValueOrDefault(key, key),
        Log = _ => { },
    })
    {
        App.Logged += line => Lines.Add(line.ToString());
        CsBoot.EnableHotfix = false;
        CsBoot.EnsureStarted();
        // The texts go into the client's dictionary by hand, because no server delivers them here.
        foreach (var (key, text) in s_texts) CsConfiguration.Instance.Dic[key] = text;
        CsGameDataLoader.ParseGameMetaData(World.Build());
        CsCustomizingManager.Instance.Init();
        // While inactive, the controller serves its screens but starts nothing on its own.
        Intro = new Node("Asleep") { Active = false }.Add<CsSceneIntro>();
        Intro.m_trCanvas = Assets.Get<Template>("GUI/Canvas").Create();
    }

    protected T View<T>(string location) where T : CsIntroView
    {
        var view = Assets.Get<Template>(location).Create(Intro.m_trCanvas).Get<T>();
        view.Init(Intro);
        App.Step();
        return view;
    }

    /// <summary>Loads the scene with both models of each job.</summary>
    protected Node Models()
    {
        Scenes.Add("IntroCharacter");
        Until(() => Scenes.FindNode("CharacterList") != null);
        App.Do(Intro.CreateCharacterModel);
        Until(() => Intro.m_bIsEndLoading);
        Intro.FindCharacterScenes();
        return Scenes.GetNode("CharacterList");
    }

    /// <summary>
    /// Checks the condition before each step, so one that already holds costs none. After 2000
    /// steps of .02, 40 in total, the test fails and shows the last 20 log lines.
    /// </summary>
    protected void Until(Func<bool> happened)
    {
        for (var i = 0; !happened(); i++)
        {
            Assert.True(i < 2000, string.Join('\n', Lines.TakeLast(20)));
            App.Step(.02f);
        }
    }
}
