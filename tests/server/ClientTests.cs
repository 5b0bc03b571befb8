/*
 * Drives the client's own session and web classes against a LocalServer, and then against a
 * listener with a foreign certificate. Send makes a web request, Connect opens the game connection
 * and logs in, and Ask sends a command and waits for its answer. All of them wait through Until,
 * which also keeps the client running meanwhile. The session, the configuration and the web
 * service are singletons, so what a test sets there stays in force for its later steps.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using System.Security.Authentication;
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;
using Server;

namespace Tests.Server;

/// <summary>The game's own client on its way from the first request into the world, over real connections.</summary>
public sealed class ClientTests : ClientTest
{
    /// <summary>
    /// Both servers of the first test use this folder, which is how the second one knows the hero
    /// and the token.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("morvane").FullName;
    LocalServer _server;

    public ClientTests() => _server = LocalServer.Start(new ServerOptions(_folder));

    [Fact]
    public void The_client_gets_from_its_first_request_into_the_world_and_back_after_a_restart()
    {
        var (session, configuration) = (CsMrvnSession.Instance, CsConfiguration.Instance);
        var disconnected = 0;
        session.EventDisconnected += () => disconnected++;
        configuration.GateServerApiUrl = _server.GateUrl;
        // The gate's address has to be set before this, as the gate's answer names the server for
        // the requests that follow.
        configuration.AuthServerApiUrl = Send(new RiruzAvavVersionRequest { PlatformId = 1, VersionName = "1.0", BuildNo = 1 }).ServerUrl;

        var guest = Send(new CreateGuestUserRequest());
        var token = RestService.Instance.accessToken = Send(
            new LoginRequest
            {
                UserId = guest.UserId,
                UserSecret = guest.UserSecret,
                LanguageId = 11,
            }
        ).AccessToken;
        var server = RestVoMapper.ToVo(Send(new GameServersRequest()))[0].GameServerGroupList[0].GameServerList[0];
        Connect(server.ProxyServer, server.ProxyServerPort, token);

        Assert.Empty(Ask<LobbyInfoResponseBody>(new LobbyInfoCommandBody()).heroes);
        var id = Ask<HeroCreateResponseBody>(new HeroCreateCommandBody { jobId = 2, nationId = 1 }).heroId;
        Ask<HeroNameSetResponseBody>(new HeroNameSetCommandBody { heroId = id, name = "Ayla" });

        _server.Dispose();
        // The client must have noticed the loss before it is told to connect again, or the old
        // connection could pass for the new one.
        Until(() => disconnected == 1);
        _server = LocalServer.Start(new ServerOptions(_folder));
        // The gate isn't asked again, so the address comes from the new server's own URL without
        // its last five characters, "/gate".
        configuration.AuthServerApiUrl = _server.GateUrl[..^"/gate".Length];
        server = RestVoMapper.ToVo(Send(new GameServersRequest()))[0].GameServerGroupList[0].GameServerList[0];
        // The token from before the restart still has to be good.
        Connect(server.ProxyServer, server.ProxyServerPort, token);
        Assert.Equal("Ayla", Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = id }).name);
        Assert.NotEqual(Guid.Empty, Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody()).placeInstanceId);
        session.Disconnect();
    }

    [Fact]
    public void A_server_with_another_key_learns_nothing()
    {
        using var stranger = new Certificate(_folder);
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        // Port 0 lets the system choose a free one, so the address is known only after Start.
        var (configuration, session, address) = (CsConfiguration.Instance, CsMrvnSession.Instance, $"{listener.LocalEndpoint}");
        (configuration.GateServerApiUrl, configuration.AuthServerApiUrl) = ($"https://{new string('a', 26)}@{address}", $"https://{address}");

        RestError? refusal = null;
        RestService.Instance.Send(new OfficialLoginRequest { Account = "ayla", Secret = "lantern-7" }, null, error => refusal = error);
        // The client must give up before it has sent the account and the secret, and the caller
        // must also hear of the refusal.
        Assert.Equal(0, Heard());
        Until(() => refusal != null);

        // The same for the game connection, where the access token is at stake.
        session.Init(address, "ProxyServer", 8192, 400);
        session.Send(ClientCommandName.Login, new LoginCommandBody { accessToken = "token" });
        Assert.Equal(0, Heard());
        Until(() => !session.HasPeer);

        // The client only moves while Until runs, so blocking on the task right away would wait
        // forever. A connection made before the accept waits in the listener's queue.
        int Heard()
        {
            var heard = Listen();
            Until(() => heard.IsCompleted);
            return heard.Result;
        }

        // Takes one connection, greets it with the foreign certificate and returns how many bytes
        // the client sends after that. A closed connection reads as 0.
        async Task<int> Listen()
        {
            using var line = new SslStream(new NetworkStream(await listener.AcceptSocketAsync(), ownsSocket: true));
            try
            {
                await stranger.Greet(line, default);
                return await line.ReadAsync(new byte[1000]);
            }
            catch (Exception fault) when (fault is IOException or AuthenticationException)
            {
                return 0; // the client has refused
            }
        }
    }

    void Connect(string host, int port, string token)
    {
        // Init only begins to connect, so the login has to wait until the session is up.
        CsMrvnSession.Instance.Init($"{host}:{port}", "ProxyServer", 8192, 400);
        Until(() => CsMrvnSession.Instance.IsConnected);
        Ask<LoginResponseBody>(new LoginCommandBody { virtualGameServerId = 1, accessToken = token });
    }

    /// <summary>
    /// Finds the event for the answer by name: the command Login is answered through EventResLogin.
    /// Any code but 0 fails the test, so this is only for commands that must succeed.
    /// </summary>
    T Ask<T>(CommandBody command) where T : ResponseBody
    {
        var (session, name) = (CsMrvnSession.Instance, MessageNames.CommandOf(command.GetType()));
        (int Code, T Body)? answer = null;
        void Take(int code, T body) => answer = (code, body);
        var news = typeof(CsMrvnSession).GetEvent($"EventRes{name}")!;
        // The event has a delegate type of its own, to which an Action can't be added directly.
        // The same handler is kept for the removal.
        var handler = System.Delegate.CreateDelegate(news.EventHandlerType!, ((Action<int, T>)Take).Target, ((Action<int, T>)Take).Method);
        // Added before the command is sent, so that the answer can't be missed, and removed later,
        // so that the next answer of this kind doesn't call it again.
        news.AddEventHandler(session, handler);
        session.Send(name, command);
        Until(() => answer != null, $"the answer to {name}");
        news.RemoveEventHandler(session, handler);
        Assert.Equal(0, answer!.Value.Code);
        return answer.Value.Body;
    }

    T Send<T>(RestRequestBase<T> request) where T : class, IRestMessage, new()
    {
        (T? Result, RestError? Error) end = default;
        // Exactly one of the callbacks is expected to fill in its half, which ends the wait. An
        // error becomes an exception with its text.
        RestService.Instance.Send(request, result => end.Result = result, error => end.Error = error);
        Until(() => end != default, $"the answer to {request.GetType().Name}");
        return end.Result ?? throw new InvalidOperationException(end.Error!.ToString());
    }

    /// <summary>Lets the client run until something has happened.</summary>
    void Until(Func<bool> happened, [CallerArgumentExpression(nameof(happened))] string what = "") => Patience.Until(happened, () =>
    {
        App.Step(.001f);
        CsMrvnSession.Instance.Service();
    }, what: what);

    public override void Dispose()
    {
        // The server goes first, as it works in the folder that is deleted at the end.
        _server.Dispose();
        base.Dispose();
        Directory.Delete(_folder, true);
    }
}
