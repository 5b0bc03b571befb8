using Mrvn;
using Server;

namespace Morvane;

/// <summary>
/// The server that the program runs for its player. If another copy of the game is using the saved heroes, the server starts as soon as
/// that one has ended, and the button "try again" then works. If a server that runs alone is using them, the player joins it.
/// </summary>
sealed class Host : IDisposable
{
    // SQLite's codes for a file that is in use, and for a damaged one
    const int Busy = 5, Corrupt = 11, NoDatabase = 26;

    static readonly TimeSpan s_reminder = TimeSpan.FromSeconds(30);

    readonly ServerOptions _options;
    readonly App _app;
    readonly CancellationTokenSource _end = new();
    Task<LocalServer?> _server;
    string? _trouble, _otherGate;
    bool _isDamaged;
    DateTime _warnedAt;

    public Host(App app, ServerOptions options)
    {
        _app = app;
        _options = options with { Log = line => app.Post(() => Log.Info($"Server: {line}")), Unsaved = WarnOfUnsaved };
        _server = Task.Run(Start);
    }

    public bool IsDecided => _server.IsCompleted;

    /// <summary>Tells the client where its server is, now or as soon as there is one.</summary>
    public void Introduce()
    {
        if (_server.Result is { } server) LeadTo(server);
        else
        {
            Explain();
            _server = StartLater();
        }
    }

    void Explain()
    {
        var client = CsConfiguration.Instance;
        client.ServerTrouble = _trouble;
        if (_otherGate is not { } gate) return;
        // Whoever is already playing doesn't ask at the gate again, only at the address that he was given there.
        (client.GateServerApiUrl, client.AuthServerApiUrl) = (gate, new Uri(gate).GetLeftPart(UriPartial.Authority));
    }

    /// <summary>The heroes on this machine belong to its player, even if the client's settings are damaged or gone.</summary>
    void LeadTo(LocalServer server)
    {
        var client = CsConfiguration.Instance;
        (client.GateServerApiUrl, client.ServerTrouble) = (server.GateUrl, null);
        var hasSecret = Secrets.Get(client.PlayerPrefsKeyUserCredentialSecret) is { Length: > 0 };
        try
        {
            if (server.AccountInsteadOf(hasSecret ? Settings.GetString(client.PlayerPrefsKeyUserCredentialId) : null) is not { } account)
                return;
            Settings.Set(client.PlayerPrefsKeyUserCredentialId, $"{account.Id}");
            Secrets.Set(client.PlayerPrefsKeyUserCredentialSecret, account.Secret);
            Settings.Save();
            Log.Info("The client didn't know its account any more and has it back.");
        }
        catch (Exception e) when (e is Microsoft.Data.Sqlite.SqliteException or InvalidDataException)
        {
            Log.Error($"The client doesn't know its account any more, and it can't be given back: {e.Message}");
        }
    }

    async Task<LocalServer?> StartLater()
    {
        // A damaged file is replaced while the game is closed. Otherwise a new one would be made as soon as it has been moved away.
        while (!_end.IsCancellationRequested && !_isDamaged && _otherGate is null)
        {
            await Task.Delay(500).ConfigureAwait(false);
            if (Start() is not { } server)
            {
                _app.Post(Explain);
                continue;
            }
            _app.Post(() =>
            {
                // The other copy may have made an account. Without reading it, this one would replace it.
                Settings.Reload();
                Secrets.Reload();
                LeadTo(server);
            });
            return server;
        }
        while (!_end.IsCancellationRequested && !_isDamaged)
        {
            await Task.Delay(500).ConfigureAwait(false);
            Follow();
        }
        return null;
    }

    // A server must be restarted to be opened to friends, and then has another address.
    void Follow()
    {
        try
        {
            if (LocalServer.GateIn(_options.DataFolder) is not { Length: > 0 } gate || gate == _otherGate) return;
            _otherGate = gate;
            _app.Post(Explain);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // it is just being written
    }

    LocalServer? Start()
    {
        try { return LocalServer.Start(_options); }
        catch (Exception e)
            when (e
                    is IOException
                        or UnauthorizedAccessException
                        or System.Net.Sockets.SocketException
                        or Microsoft.Data.Sqlite.SqliteException
            )
        {
            var code = (e.InnerException as Microsoft.Data.Sqlite.SqliteException)?.SqliteErrorCode;
            if (code is Busy && LocalServer.GateIn(_options.DataFolder) is { Length: > 0 } gate)
            {
                _app.Post(() => Log.Info($"The heroes are in use on {gate}, so the game plays there."));
                // Only shown while that server doesn't answer. It may be about to come back, so this game doesn't take its place by itself.
                (_otherGate, _trouble) = (
                    gate,
                    "Your own server isn't answering. Start it again, then press OK. To play without it, close the game and open it again."
                );
                return null;
            }
            if (_trouble is null) _app.Post(() => Log.Error($"The server can't start: {e.Message}"));
            _isDamaged = code is Corrupt or NoDatabase;
            _trouble = code switch
            {
                Busy => "The game is already open in another window. Close that one, then press OK.",
                Corrupt or NoDatabase =>
                    $"The file with your saved heroes, game.db, is damaged. Close the game, then {Remedy}.\n\n{_options.DataFolder}",
                _ =>
                    $"Your saved heroes can't be opened. Can the game write to this folder, and is there room on the disk?\n\n{_options.DataFolder}",
            };
            return null;
        }
    }

    string Remedy =>
        new FileInfo(Store.CopyIn(_options.DataFolder)) is { Exists: true } copy
            ? $"move it away, and the copy from {copy.LastWriteTime:d MMMM} takes its place"
            : "put a copy in its place, or move it away to begin anew";

    /// <summary>
    /// Nothing that the player does is kept while it can't be saved, so he is told why: now and then, and whenever something that he asked
    /// for fails.
    /// </summary>
    void WarnOfUnsaved(bool isAwaited)
    {
        if (!isAwaited && DateTime.UtcNow - _warnedAt < s_reminder) return;
        _warnedAt = DateTime.UtcNow;
        _app.Post(() =>
            CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Normal, CsConfiguration.Instance.GetString("PUBLIC_UNSAVED"))
        );
    }

    public void Dispose()
    {
        _end.Cancel();
        _server.GetAwaiter().GetResult()?.Dispose();
        _end.Dispose();
    }
}
