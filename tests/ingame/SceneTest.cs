using ClientCommon;
using ClientCommon.Wire;
using Engine.Window;
using Mrvn;
using Mrvn.Boot;
using Mrvn.Net;
using SampleWorld;
using Server;
using Tests.Server;
using WebCommon;

namespace Tests.Ingame;

/// <summary>Runs the sample world's server and complete clients, which enter the world after a login as real players do.</summary>
public abstract class SceneTest : Table
{
    /// <summary>Seconds of game time per frame. All clocks advance together.</summary>
    protected const float Frame = 1 / 30f;

    /// <summary>The longest frame that the game doesn't shorten. For waiting while nobody moves.</summary>
    protected const float LongFrame = .1f;

    /// <summary>Keeps all places: dozens of tests enter them at the same time, in any order.</summary>
    internal static readonly Engine.Art.Library Library = Engine.Art.Library.OfContent(keptPlaces: int.MaxValue);

    readonly List<SceneClient> _clients = [];
    readonly List<DistantLine> _lines = [];

    protected override WPDGameDatas Data { get; } = World.Build();

    /// <summary>The server knows the ground, like the real one, and so checks every step of a hero.</summary>
    protected new GameSetup Setup => base.Setup with { Ground = new(Library) };

    protected override Game Open() => new(Setup with { Wild = new() });

    /// <summary>Prepares a new hero before it is played for the first time.</summary>
    protected virtual void Prepare(Hero hero) { }

    /// <summary>A new hero on the way into the world: the intro has finished, and the main scene is loading.</summary>
    /// <param name="equip">Changes the hero's progress or belongings.</param>
    protected SceneClient Arrive(string name, int jobId = Ids.Job.Warden, Action<Hero>? equip = null)
    {
        var creator = Join();
        creator.LogIn();
        creator.Create(name, jobId);
        Game.Run(() =>
        {
            var hero = Game.People.Hero(creator.HeroId)!;
            Prepare(hero);
            equip?.Invoke(hero);
        });
        return LogIn(creator.Token, creator.HeroId);
    }

    /// <summary>The same player with another client, which knows only what the server sends.</summary>
    protected SceneClient LogInAnew(SceneClient client) => LogIn(client.Token, client.HeroId);

    SceneClient LogIn(string token, Guid heroId)
    {
        var client = new SceneClient(Data, token, heroId, () =>
        {
            var line = new DistantLine();
            _lines.Add(line);
            var channel = new MrvnChannel(line.Server, MrvnSide.Server);
            Game.Connect(channel);
            return (line.Client, channel);
        });
        _clients.Add(client);
        client.LogIn(() => Steps(1));
        return client;
    }

    /// <summary>The player's machine has crashed, and the game is started again.</summary>
    protected SceneClient Return(SceneClient left, double secondsAway = 0)
    {
        left.Pull();
        _clients.Remove(left);
        Steps(10);
        if (secondsAway > 0)
        {
            Clock.Pass(60); // the server notices that the player is gone
            Steps(10);
            Clock.Pass(secondsAway - 60);
        }
        return Return(left.Token, left.HeroId);
    }

    /// <summary>An existing hero logs in.</summary>
    protected SceneClient Return(string token, Guid heroId) => Look(LogIn(token, heroId));

    /// <summary>The same, but waits until the loading screen has closed.</summary>
    protected SceneClient Play(string name, int jobId = Ids.Job.Warden, Action<Hero>? equip = null) => Look(Arrive(name, jobId, equip));

    /// <summary>Once the loading screen has closed, the player turns from the hero's face to the world.</summary>
    SceneClient Look(SceneClient client)
    {
        Until(() => client.Stands);
        client.Do(() =>
        {
            CsIngameData.Instance.InGameCamera!.FirstEnter = false;
            CsIngameData.Instance.InGameCamera.ResetCamera();
        });
        return client;
    }

    /// <summary>Goes through a conversation until the player can answer, which may also mean declining.</summary>
    protected void HearOut(SceneClient client)
    {
        Until(() => client.Shown("PanelDialog/Frame"));
        Until(() =>
        {
            if (client.Shown("PanelDialog/Frame/ButtonCancel"))
                return true;
            client.App.Input.KeyDown(Key.Space);
            client.App.Input.KeyUp(Key.Space);
            return false;
        }, seconds: 120);
    }

    /// <summary>
    /// How many frames later a response arrives: 1 is a server in the same house, 6 one in another town. Each class plays at a distance of
    /// its own, so that every run covers them all.
    /// </summary>
    protected int Lag { get; set; }

    /// <summary>
    /// A bad line holds messages back and delivers them together, every so many frames. Tests of what only a good line allows set this
    /// to 1.
    /// </summary>
    protected int Burst { get; set; } = int.TryParse(Environment.GetEnvironmentVariable("BURST"), out var frames) ? frames : 1;

    protected SceneTest() => Lag =
        int.TryParse(Environment.GetEnvironmentVariable("LAG"), out var lag) ? lag : 1 + GetType().Name.Sum(letter => letter) % 6;

    /// <summary>Waits until everything sent so far has been answered, and some frames more for the player to see it.</summary>
    protected void Settle(int frames = 1) => Steps(Lag + 2 * (Burst - 1) + frames);

    /// <summary>Kills all monsters around a hero.</summary>
    protected void KillAll(Hero hero) => Game.Run(() =>
    {
        foreach (var monster in hero.Place!.Monsters.Values.Where(monster => monster.CanBeHurtBy(hero)).ToArray())
            Game.The<Monsters>().Hurt(monster, hero, monster.Hp);
    });

    /// <summary>The connection is lost, and the player wants it back.</summary>
    /// <param name="meanwhile">what happens in between</param>
    protected void Reconnect(SceneClient client, Action? meanwhile = null)
    {
        client.Pull();
        meanwhile?.Invoke();
        // Another question may be open.
        Until(() => client.Do(() => Scenes.FindNode("Canvas3/PanelModal")?.Get<CsPanelModal>().IsAwaited == true));
        client.Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
    }

    protected void Steps(int count, float frame = Frame)
    {
        for (var i = 0; i < count; i++)
        {
            Clock.Pass(frame);
            _lines.ForEach(line => line.CarryUp((Lag - 1) / 2, Burst));
            Game.Step();
            _lines.ForEach(line => line.CarryDown(Lag / 2, Burst));
            _clients.ForEach(client => client.App.Step(frame));
        }
    }

    /// <summary>Runs everything until something has happened. Returns the seconds of game time that it took.</summary>
    protected float Until(Func<bool> happened, float seconds = 20, float frame = Frame)
    {
        var passed = 0f;
        for (; !happened(); passed += frame)
        {
            Assert.True(
                passed < seconds,
                $"Nothing happens with LAG={Lag} BURST={Burst}. "
                    + string.Join("\n", _clients.SelectMany(client => client.Log).Where(line => line.Level >= LogLevel.Warning).Take(20))
                    + string.Join("\n", Log.TakeLast(5))
            );
            Steps(1, frame);
        }
        return passed;
    }
}

/// <summary>A player's client without a window.</summary>
public sealed class SceneClient
{
    /// <summary>How many steps the server may take to answer a login, even a distant one.</summary>
    const int LongestAnswer = 1000;

    static readonly Dictionary<string, string> s_texts = Texts.Read(ContentFolder.Home);

    string _token = "";
    Guid _heroId;
    MrvnChannel? _channel;

    public SceneClient(WPDGameDatas data, string token, Guid heroId, Func<(MemoryPipe, MrvnChannel)> connect)
    {
        App = new(new()
        {
            Sources = [new FolderSource(ContentFolder.Home)],
            Library = SceneTest.Library,
            Metrics = Pages,
            Translate = key => CsConfiguration.Instance.GetString(key),
            Log = line => { lock (Log) Log.Add(line); },
        });
        Do(() =>
        {
            CsBoot.EnableHotfix = false;
            CsBoot.EnsureStarted();
            foreach (var (key, text) in s_texts) CsConfiguration.Instance.Dic[key] = text;
            CsGameDataLoader.ParseGameMetaData(data);
            App.Single<MrvnNetBootstrap>().Connect = _ =>
            {
                (var stream, _channel) = connect();
                return stream;
            };
            CsConfiguration.Instance.GameServerSelected = new(1, 1, "", 1, "", "127.0.0.1", 1, 0, 0, false, false, false, false, null);
            foreach (var content in CsGameData.Instance.MenuContentList) content.MenuContentTutorialStepList.Clear();
        });
        Choose(token, heroId);
    }

    void Choose(string token, Guid heroId)
    {
        (_token, _heroId) = (token, heroId);
        Do(() =>
        {
            CsConfiguration.Instance.User = new(0, token, 0, 0) { UserId = token };
            // Tutorials would stop the hero, so mark all of them as seen.
            foreach (var lesson in Enum.GetValues<EnTutorialType>()) Settings.Set($"{heroId}{lesson}", 0);
        });
    }

    /// <summary>The player returns to the intro and enters with another hero, possibly from another account.</summary>
    public void Change(string token, Guid heroId, Action step)
    {
        Do(() => CsSceneMainUI.ReturnToIntro(EnIntroShortCutType.CharacterSelect, "test"));
        for (var i = 0; i < 20; i++)
            step();
        Choose(token, heroId);
        LogIn(step);
    }

    public App App { get; }
    public Engine.Window.Pages Pages { get; } = new(ContentFolder.Home);
    public List<LogLine> Log { get; } = [];
    public IEnumerable<string> Errors
    {
        get
        {
            lock (Log)
                return [.. Log.Where(line => line.Level >= LogLevel.Error).Select(line => line.ToString())];
        }
    }

    public T Do<T>(Func<T> what) => App.Do(what);
    public void Do(Action what) => App.Do(what);

    public CsMyHeroInfo Hero => Do(() => CsGameData.Instance.MyHeroInfo!);
    public CsSceneIngame Place => Do(() => (CsSceneIngame)CsIngameData.Instance.Scene!);
    public Vector3 Position => Do(() => CsGameData.Instance.MyHeroTransform!.Position);

    public Guid HeroId => _heroId;
    public string Token => _token;

    /// <summary>The world has loaded and the loading screen is gone.</summary>
    public bool Stands => Do(() => CsIngameData.Instance.ActiveScene && Scenes.FindNode("PanelLoading") == null);

    /// <summary>The children of a part of the place.</summary>
    public Node[] Children(string part) =>
        Do(() => CsIngameData.Instance.Scene == null ? [] : CsIngameData.Instance.Scene.Node.Get(part).Children.ToArray());

    /// <summary>Another player's hero as seen by this client.</summary>
    public CsOtherPlayer? Sees(SceneClient other) =>
        Do(() => CsIngameData.Instance.IngameManagement?.GetHero(other._heroId) as CsOtherPlayer);

    /// <summary>Everything visible on the main screen, except menus, banners and gifts that appear automatically.</summary>
    public string[] Screen =>
        Do(() =>
            ((string[])["Canvas", "Canvas2", "Canvas3"])
                .SelectMany(canvas => Seen(Scenes.GetNode("MainUI").Get(canvas), canvas, 3))
                .ToArray()
        );

    static readonly string[] s_fleeting =
    [
        "PopupMiniChat",
        "PressEffect",
        "ImageDungeonNpcDialog",
        "AreaToast",
        "FrameAccessTime",
        "PanelToast",
        "PanelWarning",
        "PanelPopup",
        "LeftMenuList",
        "MainPopupSubMenu",
    ];

    static IEnumerable<string> Seen(Node node, string path, int depth) => !node.Active || s_fleeting.Contains(node.Name) ? []
        : depth == 0 ? [path] : node.Children.SelectMany(child => Seen(child, $"{path}/{child.Name}", depth - 1)).Prepend(path);

    public void Walk(Vector3 to) => Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().MoveToPos(to, 0.3f, false));

    /// <summary>Delivers an event as if the server had sent it.</summary>
    public void Hear(SEBServerEventBody news) => Do(() => Deliver(news));

    /// <summary>The same for code that is already running inside the client.</summary>
    public static void Deliver(SEBServerEventBody news) => CsMrvnSession.Instance.OnEvent(new()
    {
        Parameters = new()
        {
            [(byte)EventParameterCode.EventName] = (short)MessageNames.ServerEventOf(news.GetType()),
            [(byte)EventParameterCode.Body] = news.Serialize(),
        },
    });

    public bool Shown(string path) => Do(() => Scenes.FindNode(path) != null);
    public void Tap(string path) => Do(() => App.Input.Tap(Scenes.GetNode(path)));

    /// <summary>Does what the intro does between selecting a hero and loading the main scene.</summary>
    public void LogIn(Action step)
    {
        Do(() => CsMrvnSession.Instance.Init("127.0.0.1:1", "ProxyServer", 8192, 400));
        Ask<LoginResponseBody>(new LoginCommandBody { virtualGameServerId = 1, accessToken = _token }, step, _ => { });
        Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = _heroId }, step, login => CsHeroHandOver.Run(login, bEvent: true));
        Do(() => { CsRes.LoadScene("MainUI"); });
    }

    /// <param name="then">runs before any event that has arrived together with the answer</param>
    void Ask<T>(CommandBody command, Action step, Action<T> then) where T : ResponseBody
    {
        int? answer = null;
        var name = MessageNames.CommandOf(command.GetType());
        Mrvn.Delegate<int, T> take = (code, body) =>
        {
            if (answer != null) return; // a client that reconnects has asked too
            answer = code;
            if (code == 0) then(body);
        };
        Do(() => CsMrvnSession.Instance.AddDelegate(name, take));
        var sent = false;
        for (var steps = 0; answer == null && steps < LongestAnswer; steps++)
        {
            step();
            Do(() => CsMrvnSession.Instance.Service());
            if (!sent && (sent = Do(() => CsMrvnSession.Instance.IsConnected)))
                Do(() => CsMrvnSession.Instance.Send(name, command));
        }
        Do(() => CsMrvnSession.Instance.DelDelegate(name, take));
        // The session would only log an exception thrown by a handler.
        if (answer != 0) throw new InvalidOperationException($"{name} {(answer == null ? "gets no answer" : $"is refused with {answer}")}");
    }

    /// <summary>Cuts the connection without a goodbye.</summary>
    public void Pull() => _channel!.Dispose();
}
