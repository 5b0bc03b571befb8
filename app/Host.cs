using Mrvn;
using Server;

namespace Morvane;

/// <summary>
/// The server that the program runs for its player. Another copy of the game may hold the saved heroes: then it starts as soon as that one has
/// ended, and the button "try again" leads on.
/// </summary>
sealed class Host(ServerOptions options) : IDisposable
{
    readonly CancellationTokenSource _end = new();
    Task<LocalServer?> _server = Task.Run(() => Start(options));

    public bool IsDecided => _server.IsCompleted;

    /// <summary>Tells the client where its server is, now or as soon as there is one.</summary>
    public void Introduce(App app)
    {
        if (_server.Result is { } server) CsConfiguration.Instance.GateServerApiUrl = server.GateUrl;
        else _server = StartLater(app);
    }

    async Task<LocalServer?> StartLater(App app)
    {
        while (!_end.IsCancellationRequested)
        {
            await Task.Delay(500).ConfigureAwait(false);
            if (Start(options) is not { } server) continue;
            app.Post(() => CsConfiguration.Instance.GateServerApiUrl = server.GateUrl);
            return server;
        }
        return null;
    }

    static LocalServer? Start(ServerOptions options)
    {
        try { return LocalServer.Start(options); }
        catch (Exception e) when (e is IOException or System.Net.Sockets.SocketException or Microsoft.Data.Sqlite.SqliteException)
        {
            Console.Error.WriteLine($"The server can't start: {e.Message}");
            return null;
        }
    }

    public void Dispose()
    {
        _end.Cancel();
        _server.GetAwaiter().GetResult()?.Dispose();
        _end.Dispose();
    }
}
