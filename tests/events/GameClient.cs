using ClientCommon;
using ClientCommon.Wire;
using Mrvn;
using Mrvn.Net;
using SampleWorld;
using Server;
using Tests.Server;
using WebCommon;

namespace Tests.Events;

/// <summary>The sample world's game server with complete clients, all stepped by the test.</summary>
public class Playground : Table
{
    readonly List<GameClient> _clients = [];

    protected override WPDGameDatas Data { get; } = World.Build();

    /// <summary>A client whose new hero has entered the world.</summary>
    /// <param name="equip">Prepares the hero before the login.</param>
    public GameClient Play(string name, Action<Hero>? equip = null)
    {
        var creator = Join();
        creator.LogIn();
        creator.Create(name, Ids.Job.Warden);
        Game.Run(() => equip?.Invoke(Game.People.Hero(creator.HeroId)!));
        return Play(creator.Token, creator.HeroId);
    }

    public GameClient Play(string token, Guid heroId)
    {
        var client = new GameClient(this, token, Data);
        _clients.Add(client);
        client.Enter(heroId);
        return client;
    }

    public void Reopen() => Restart();

    public Game Server => Game;

    /// <summary>The hero as the server has it.</summary>
    public Hero HeroOf(GameClient client) => Game.People.Hero(client.Hero.HeroId)!;

    /// <summary>Steps the server and all clients until no more messages are in transit.</summary>
    public void Settle()
    {
        for (var round = 0; round < 4; round++)
        {
            Clock.Pass(.05);
            Game.Step();
            _clients.ForEach(client => client.Step());
        }
    }
}

/// <summary>A client without a window. Tests play it through its managers, as the pages do.</summary>
public sealed class GameClient : IDisposable
{
    readonly Playground _ground;
    readonly string _token;
    readonly App _app;
    MrvnChannel? _channel;

    public GameClient(Playground ground, string token, WPDGameDatas data)
    {
        (_ground, _token) = (ground, token);
        _app = new(new() { Log = Log.Add });
        using var _ = _app.Enter();
        CsGameDataLoader.ParseGameMetaData(data);
        App.Single<MrvnNetBootstrap>().Connect = _ =>
        {
            var (client, server) = MemoryPipe.CreatePair();
            _ground.Server.Connect(_channel = new(server, MrvnSide.Server));
            return client;
        };
        CsConfiguration.Instance.GameServerSelected = new(1, 1, "", 1, "", "127.0.0.1", 1, 0, 0, false, false, false, false, null);
        CsConfiguration.Instance.User = new(0, token, 0, 0);
        Events.EventAlert += Alerts.Add;
        Events.EventToastMessage += (_, text) => Toasts.Add(text);
    }

    public List<LogLine> Log { get; } = [];
    public List<string> Alerts { get; } = [];
    public List<string> Toasts { get; } = [];
    public string Token => _token;
    public CsMyHeroInfo Hero => _app.Do(() => CsGameData.Instance.MyHeroInfo!);
    public CsGameEventUIToUI Events => _app.Do(() => CsGameEventUIToUI.Instance);
    public CsCommandEventManager Commands => _app.Do(() => CsCommandEventManager.Instance);

    /// <summary>The same steps as the intro: connection, account, hero, and entering the world.</summary>
    public void Enter(Guid heroId)
    {
        Connect();
        Ask<LoginResponseBody>(new LoginCommandBody { virtualGameServerId = 1, accessToken = _token });
        Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = heroId }, login => CsHeroHandOver.Run(login, bEvent: true));
        _app.Do(Commands.Initialize);
        Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
    }

    public void Connect()
    {
        _app.Do(() => CsMrvnSession.Instance.Init("127.0.0.1:1", "ProxyServer", 8192, 400));
        _ground.Settle();
    }

    /// <summary>Does something and waits until the server and all clients have reacted.</summary>
    public void Do(Action<CsCommandEventManager> action)
    {
        Now(action);
        _ground.Settle();
    }

    /// <summary>
    /// Compares what the client knows after all responses so far with what the server sends at a new login. Empty if the client has
    /// applied every response correctly.
    /// </summary>
    /// <param name="know">further knowledge of the client to compare</param>
    public string[] Misunderstandings(Func<Dictionary<string, string>>? know = null)
    {
        Dictionary<string, string>[] Know() =>
            _app.Do(() =>
                new[] { Memory.Of(CsGameData.Instance.MyHeroInfo!), Memory.Of(CsAccomplishmentManager.Instance), know?.Invoke() ?? [] }
            );
        var before = Know();
        Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = Hero.HeroId }, login => CsHeroHandOver.Run(login, bEvent: false));
        Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        return [.. before.Zip(Know()).SelectMany(pair => Memory.Differences(pair.First, pair.Second))];
    }

    /// <summary>Does something without waiting.</summary>
    public void Now(Action<CsCommandEventManager> action) => _app.Do(() => action(CsCommandEventManager.Instance));

    /// <summary>Cuts the connection without a logout.</summary>
    public void Pull() => _channel!.Dispose();

    /// <summary>Sends a command that scenes normally send themselves.</summary>
    public T Ask<T>(CommandBody command, Action<T>? handle = null) where T : ResponseBody
    {
        (int Code, T? Body) answer = (-1, null);
        var name = MessageNames.CommandOf(command.GetType());
        Mrvn.Delegate<int, T> take = (code, body) =>
        {
            answer = (code, body);
            handle?.Invoke(body);
        };
        _app.Do(() => CsMrvnSession.Instance.AddDelegate(name, take));
        _app.Do(() => CsMrvnSession.Instance.Send(name, command));
        _ground.Settle();
        _app.Do(() => CsMrvnSession.Instance.DelDelegate(name, take));
        Assert.Equal(0, answer.Code);
        return answer.Body!;
    }

    public void Step() => _app.Do(() =>
    {
        _app.Step(.05f);
        CsMrvnSession.Instance.Service();
    });

    public void Dispose() => _app.Dispose();
}
