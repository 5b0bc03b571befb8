using System.Net;
using System.Net.Sockets;
using ClientCommon;
using ClientCommon.Wire;
using Engine;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;
using WebCommon;

namespace Server;

/// <summary>Web API, asset host and game server in one, within the process that starts it.</summary>
public sealed class LocalServer : IAsyncDisposable, IDisposable
{
    readonly CancellationTokenSource _stop = new();
    readonly Game _game;
    readonly WebApi _api;
    readonly WebApplication _web;
    readonly TcpListener _listener;
    readonly Certificate? _certificate;
    readonly Thread _thread;
    volatile bool _isClosing;

    LocalServer(ServerOptions options)
    {
        _certificate = IPAddress.IsLoopback(options.Address) ? null : new(options.DataFolder);
        // Each of these is slow to start, so they start in parallel. The packed data isn't needed right away.
        var store = Task.Run(() => new Store(options.DataFolder));
        var web = Task.Run(() => Build(options, _certificate));
        var data = SampleWorld.World.Build();
        NationWars.Schedule(data.nationWar, options.Clock.GetLocalNow(), options.WarIn);
        var gameData = Task.Run(() => Packed.From(data));
        var texts = Task.Run(() => TextsOf(options.Content));
        var packedTexts = Task.Run(async () => Packed.From(await texts));

        var places = options.Places ?? (options.Content is { } content ? new([new FolderSource(content)]) : null);

        _game = Begin(new GameSetup(store.GetAwaiter().GetResult(), data)
        {
            Clock = options.Clock,
            Random = options.Random,
            Log = options.Log,
            Unsaved = options.Unsaved,
            IsOfStory = IsOfStory,
            Ground = places != null ? new(places) : null,
        });
        _listener = new TcpListener(options.Address, options.GamePort);
        _api = new WebApi(options, _game, gameData, packedTexts, _certificate?.Key);
        _web = web.GetAwaiter().GetResult();
        _api.Map(_web);
        _thread = new Thread(() => _game.Run(_stop.Token)) { Name = "Game", IsBackground = true };

        bool IsOfStory(string name) =>
            texts.Result.clientTexts.Any(text =>
                text.name.StartsWith("NPC_NAME_", StringComparison.Ordinal) && name.Equals(text.value, StringComparison.OrdinalIgnoreCase)
            );
    }

    /// <summary>
    /// Much of the store is read here. If the file is damaged, it is released, so that it can be replaced by a copy before the next
    /// attempt.
    /// </summary>
    static Game Begin(GameSetup setup)
    {
        try
        {
            return new Game(setup with { Clock = new SteadyClock(setup.Clock, Game.LastTimeIn(setup.Store)) });
        }
        catch (SqliteException fault)
        {
            setup.Store.Dispose();
            throw new IOException($"the saved data can't be read: {fault.Message}", fault);
        }
    }

    /// <summary>The only address that a client must be given. It learns all others there.</summary>
    public string GateUrl { get; private set; } = "";

    /// <summary>While this is set, clients that start are told to come back later.</summary>
    public bool IsMaintenance
    {
        get => _api.IsMaintenance;
        set => _api.IsMaintenance = value;
    }

    /// <summary>
    /// What the client in this process needs to log in if its settings are lost, or if the saved heroes come from another computer. Null if
    /// its own account is fine, or if there are no heroes yet.
    /// </summary>
    /// <param name="userId">the account that the client knows</param>
    public (Guid Id, string Secret)? AccountInsteadOf(string? userId) =>
        _game.Ask(() => _game.The<Accounts>().InsteadOf(userId)).GetAwaiter().GetResult();

    /// <summary>Sends a notice to everybody in play.</summary>
    public void Announce(string text) => _ = _game.Ask(() =>
    {
        _game.Tell(_game.Heroes, new SEBNoticeEventBody { content = text });
        return text;
    });

    /// <summary>The address of the server that has the heroes in this data folder open, if it runs alone.</summary>
    public static string? GateIn(string dataFolder) => File.Exists(SignIn(dataFolder)) ? File.ReadAllText(SignIn(dataFolder)) : null;

    static string SignIn(string dataFolder) => Path.Combine(dataFolder, "gate");

    /// <summary>Starts a server and returns as soon as it answers.</summary>
    public static LocalServer Start(ServerOptions options)
    {
        var server = new LocalServer(options);
        try
        {
            server.Listen();
            if (options.IsAlone)
                File.WriteAllText(SignIn(options.DataFolder), server.GateUrl);
            else
                File.Delete(SignIn(options.DataFolder));
            return server;
        }
        catch
        {
            server.Dispose();
            throw;
        }
    }

    public void Dispose() => DisposeAsync().AsTask().GetAwaiter().GetResult();

    public async ValueTask DisposeAsync()
    {
        if (_stop.IsCancellationRequested)
            return;
        _isClosing = true;
        _listener.Dispose();
        // Requests in progress still need the game to answer.
        await _web.DisposeAsync().ConfigureAwait(false);
        _certificate?.Dispose();
        await _stop.CancelAsync().ConfigureAwait(false);
        _game.Wake();
        if (_thread.IsAlive)
            _thread.Join();
        _game.Dispose();
    }

    void Listen()
    {
        try
        {
            _listener.Start();
        }
        catch (SocketException fault)
        {
            throw new IOException($"the game port {((IPEndPoint)_listener.LocalEndpoint).Port} can't be opened: {fault.Message}", fault);
        }
        _api.GamePort = ((IPEndPoint)_listener.LocalEndpoint).Port;
        _thread.Start();
        _ = Task.Run(Accept); // not bound to the caller, who may be inside a client's step or a test
        _web.StartAsync().GetAwaiter().GetResult();
        // A server that listens on all addresses is reached through loopback here, because 0.0.0.0 is no address to connect to.
        var gate = new UriBuilder(_web.Urls.First()) { UserName = _certificate?.Key, Path = "/gate" };
        if (gate.Host == $"{IPAddress.Any}")
            gate.Host = $"{IPAddress.Loopback}";
        GateUrl = $"{gate}";
    }

    async Task Accept()
    {
        while (!_isClosing)
            try
            {
                var socket = await _listener.AcceptSocketAsync();
                var from = ((IPEndPoint)socket.RemoteEndPoint!).Address;
                var pipe = new SocketPipe(socket, _game.Wake, _certificate is { } known ? known.Greet : null);
                _game.Connect(new MrvnChannel(pipe, MrvnSide.Server), IPAddress.IsLoopback(from) ? null : from);
            }
            catch (Exception fault) when (!_isClosing)
            {
                // The client hung up too early, or too many files are open. The next connection may succeed.
                _game.Log($"A connection was not accepted: {fault.Message}");
                await Task.Delay(500);
            }
            catch (Exception)
            {
                // The listener is closed when the server stops.
            }
    }

    static WebApplication Build(ServerOptions options, Certificate? certificate)
    {
        // No settings files and no console logs: only what serves requests, which also starts fastest.
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(options.Address, options.Port, port => certificate?.Encrypt(port));
            kestrel.Limits.MaxRequestBodySize = 256 << 10;
        });
        builder.Services.AddRoutingCore();
        return builder.Build();
    }

    static WPDClientTexts TextsOf(string? content) =>
        content != null ? SampleWorld.Texts.Load(content, "en", WebApi.English) : new() { languageId = WebApi.English, clientTexts = [] };
}
