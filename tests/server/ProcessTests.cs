/*
 * Runs the server over real sockets, as a child process that can be killed or inside the test
 * process through LocalServer.Start, and checks what a client gets to see. Start, Open or a test's
 * own assignment sets the base addresses _gate and _auth, which has to happen before a request is
 * sent. MessageOf builds requests from these fields and _token; Send insists on an accepted
 * status, while Failure returns the status and code of a refusal. Connect learns the game's TCP
 * port from the web API and logs in there with _token. The data folder outlives the servers of a
 * test, so a restart finds what the last one stored.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Text;
using ClientCommon;
using ClientCommon.Wire;
using Microsoft.Data.Sqlite;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;
using Server;
using WebCommon;

namespace Tests.Server;

/// <summary>The server as a separate process, over real HTTP and TCP, and killed without warning.</summary>
public sealed class ProcessTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so tests don't share this folder, but the servers
    /// that one test starts in turn do.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("morvane").FullName;
    /// <summary>
    /// Open puts another client here, one that is built with the server's key.
    /// </summary>
    HttpClient _http = new();
    Process? _server;
    /// <summary>
    /// The tests assign _token themselves after a login. While it is empty, requests that need it
    /// are refused with 401.
    /// </summary>
    string _gate = "", _auth = "", _token = "";

    [Fact]
    public async Task Confirmed_changes_survive_a_killed_server()
    {
        await Start();
        var (settings, languages) = (await Send(new SystemSettingRequest()), await Send(new SupportedLanguagesRequest()));
        Assert.True(settings.MetaDataVersion >= 0 && settings.StatusLoggingInterval >= 1);
        var texts = new WPDClientTexts();
        Unpack(await Send(new ClientTextMetaDatasRequest { LanguageId = languages.DefaultLanguageId }), texts);
        Assert.NotEmpty(texts.clientTexts);
        Unpack(await Send(new GameMetaDatasRequest()), new WPDGameDatas());
        Assert.Empty(await Send(new AnnouncementsRequest { LanguageId = 11 }));

        // The game on this computer can't open the heroes as well, but it finds out where they are.
        var same = ServerOptions.In(_folder);
        // The child process still has the folder in use, so a second server has to fail with an
        // IOException. GateIn must then give the same address that the running server printed.
        Assert.Throws<IOException>(() => LocalServer.Start(same));
        Assert.Equal(_gate, LocalServer.GateIn(same.DataFolder));

        var user = await Send(new CreateGuestUserRequest());
        // The kill follows right after the answer, so the account has to be stored by the time the
        // server answers. The login after the restart proves it.
        await Kill();
        await Start();
        _token = (await Send(new LoginRequest { UserId = user.UserId, UserSecret = user.UserSecret, LanguageId = 11 })).AccessToken;
        Assert.Empty(await Send(new UserHerosRequest()));

        var id = Guid.Empty;
        // The server dies while this connection is open and directly after it confirmed the name,
        // with no logout that could save the hero.
        using (var game = await Connect())
        {
            await game.Ask(ClientCommandName.GetTime, new GetTimeCommandBody());
            id = Body.DeserializeRaw<HeroCreateResponseBody>(
                await game.Ask(ClientCommandName.HeroCreate, new HeroCreateCommandBody { jobId = 1, nationId = 1 })
            ).heroId;
            await game.Ask(ClientCommandName.HeroNameSet, new HeroNameSetCommandBody { heroId = id, name = "Ayla" });
            await Kill();
        }

        await Start();
        Assert.Equal("Ayla", Assert.Single(await Send(new UserHerosRequest())).Name);
        // The token dates from before the second kill and wasn't renewed, so this also shows that
        // a token outlives a restart.
        using var again = await Connect();
        var login = Body.DeserializeRaw<HeroLoginResponseBody>(
            await again.Ask(ClientCommandName.HeroLogin, new HeroLoginCommandBody { id = id })
        );
        Assert.Equal("Ayla", login.name);
        await again.Ask(ClientCommandName.HeroInitEnter, new HeroInitEnterCommandBody());
    }

    [Fact]
    public async Task A_terminal_that_takes_no_more_text_does_not_stop_the_server()
    {
        await Start(); // from here on, nobody reads what it writes
        // 60 reports of 4000 characters make 240,000, more than the 64 KiB that a pipe usually
        // holds. A server that waited for its output to be read would stop answering somewhere in
        // this loop.
        for (var reports = 0; reports < 60; reports++)
        {
            using var report = new StringContent($$"""{"content":"{{new string('x', 4000)}}"}""");
            using var answer = await _http.PostAsync($"{_auth}/api/v1/telemetry/logs", report);
            Assert.Equal(HttpStatusCode.NoContent, answer.StatusCode);
        }
        // A request that changes data shows that more than the report route still works.
        await Send(new CreateGuestUserRequest());
    }

    [Fact]
    public async Task The_web_api_answers_with_the_statuses_that_clients_accept()
    {
        // CreateDirectory returns the inner folder, PC, and its parent is what the server gets as
        // Assets.
        var assets = Directory.CreateDirectory(Path.Combine(_folder, "assets", "PC")).Parent!.FullName;
        await File.WriteAllTextAsync(Path.Combine(assets, "PC", "manifest"), "files");
        var log = new List<string>();
        using var server = LocalServer.Start(
            new ServerOptions(_folder)
            {
                Log = line =>
                {
                    // The server's threads call this, and a List can't take additions from two
                    // threads at once.
                    lock (log)
                        log.Add(line);
                },
                Assets = assets,
                Announcements = [new() { Title = "Fair" }],
                OldestBuild = 5,
                DownloadUrl = "https://example.org/new",
            }
        );
        (_gate, _auth) = (server.GateUrl, server.GateUrl[..^"/gate".Length]);
        // OldestBuild is 5 and is itself still accepted: build 4 gets 410, build 5 gets an
        // address.
        Assert.Equal((410, "client_version_unsupported"), await Failure(new RiruzAvavVersionRequest { VersionName = "1", BuildNo = 4 }));
        Assert.StartsWith(_auth, (await Send(new RiruzAvavVersionRequest { VersionName = "1", BuildNo = 5 })).ServerUrl);
        Assert.Equal((404, "user_not_found"), await Failure(new LoginRequest { UserId = Guid.NewGuid().ToString(), UserSecret = "x" }));
        Assert.Equal((401, "unauthorized"), await Failure(new UserHerosRequest()));
        Assert.Equal((403, "sign_in_unavailable"), await Failure(new CreateGoogleUserRequest { GoogleUserId = "me" }));

        var user = await Send(new CreateGuestUserRequest());
        _token = (await Send(new LoginRequest { UserId = user.UserId, UserSecret = user.UserSecret })).AccessToken;
        var endless = new BindOfficialUserRequest { Account = new('a', 100_000), Secret = "moon" };
        Assert.Equal((400, "account_too_long"), await Failure(endless));
        // Binding keeps the user id: the guest becomes an official user, whose type is 2 further
        // down, and doesn't get a second account.
        Assert.Equal(user.UserId, (await Send(new BindOfficialUserRequest { Account = "ayla", Secret = "moon" })).UserId);
        Assert.Equal((401, "wrong_account_or_password"), await Failure(new OfficialLoginRequest { Account = "ayla", Secret = "sun" }));
        var official = await Send(new OfficialLoginRequest { Account = "ayla", Secret = "moon" });
        Assert.Equal(2, (await Send(new LoginRequest { UserId = official.UserId, UserSecret = official.UserSecret })).UserType);
        // Five wrong guesses get 401, and the sixth try gets 429. The wrong guess for ayla above
        // doesn't count towards the five, as a successful login came after it. A name without an
        // account is treated the same, so the answers don't tell whether it exists.
        foreach (var name in (string[])["ayla", "nobody"])
        {
            for (var guesses = 0; guesses < 5; guesses++)
                Assert.Equal(401, (await Failure(new OfficialLoginRequest { Account = name, Secret = "sun" })).Item1);
            // "AYLA " with a capital spelling and a space counts as the same name, and the right
            // password doesn't help once the limit is reached.
            var (again, secret) = ($"{name.ToUpperInvariant()} ", "moon");
            Assert.Equal((429, "too_many_tries"), await Failure(new OfficialLoginRequest { Account = again, Secret = secret }));
        }
        // The same account can still log in from another address at that moment, so guessing
        // doesn't lock the owner out everywhere.
        using (var elsewhere = new HttpClient(new SocketsHttpHandler { ConnectCallback = ConnectFromElsewhere }))
            Assert.Equal(
                HttpStatusCode.Created,
                (await elsewhere.SendAsync(MessageOf(new OfficialLoginRequest { Account = "ayla", Secret = "moon" }))).StatusCode
            );
        // The 70 requests are all answered with an accepted status, but just 60 of them leave a
        // line in the log.
        for (var purchases = 0; purchases < 70; purchases++)
            await Send(new PurchaseRequest { StoreType = 1 });
        Assert.Equal(60, log.Count(line => line.StartsWith(nameof(PurchaseRequest))));
        await Send(new SharingEventRewardRequest { EventId = 1, HeroId = user.UserId, SenderHeroId = user.UserId });

        Assert.Equal("Fair", Assert.Single(await Send(new AnnouncementsRequest { LanguageId = 11 })).Title);

        // This is switched while the server runs. Settings and asset files have to remain
        // available during maintenance.
        server.IsMaintenance = true;
        var settings = await Send(new SystemSettingRequest());
        Assert.True(settings.IsMaintenance);
        Assert.Equal("files", await _http.GetStringAsync(settings.AssetBundleUrl + "/PC/manifest"));
        // The escaped slash keeps the client from shortening the path itself, so the server gets
        // to see the "..". The path would lead to the game.db next to the assets folder, which
        // does exist.
        Assert.Equal(HttpStatusCode.NotFound, (await _http.GetAsync(settings.AssetBundleUrl + "/..%2fgame.db")).StatusCode);
        using var report = await _http.PostAsync(
            $"{_auth}/api/v1/telemetry/logs",
            new StringContent("{\"serviceId\":0,\"content\":\"x\\nLogin failed\"}")
        );
        Assert.Equal(HttpStatusCode.NoContent, report.StatusCode);
        // The JSON holds an escaped line break, and the log has a space in its place. Otherwise a
        // client could write a line that looks like the server's own.
        Assert.Contains("Client reports: x Login failed", log);
        server.Dispose(); // now all of it is in one file, which nobody else has open
        // Latin1 turns each byte into one character, so a binary file can be searched for plain
        // text without decoding errors.
        var stored = await File.ReadAllTextAsync(Directory.GetFiles(_folder, "game.db").Single(), Encoding.Latin1);
        Assert.DoesNotContain(user.UserSecret, stored);
    }

    [Fact]
    public async Task An_open_server_cannot_be_flooded_with_accounts()
    {
        // This clock moves when the test calls Pass, so the hour below takes no real time.
        var clock = new HandClock();
        using var server = Open(options => options with { Clock = clock });
        for (var guests = 0; guests < WebApi.MostGuests; guests++)
            await Send(new CreateGuestUserRequest());
        Assert.Equal((429, "too_many_guests"), await Failure(new CreateGuestUserRequest()));
        // The limit is reached without any time passing on this clock. One second more than an
        // hour later, guests are welcome again.
        clock.Pass(3601);
        await Send(new CreateGuestUserRequest());
    }

    [Fact]
    public async Task Visitors_without_encryption_cost_an_open_server_nothing()
    {
        var (clock, log) = (new HandClock(), new List<string>());
        using var server = Open(options => options with { Clock = clock, Log = log.Add });
        int[] ports = [new Uri(_gate).Port, (await Send(new GameServersRequest())).GameServers.Single().ProxyServerPort];
        // Starting and the request above may have left lines. From here on, the log has to stay
        // empty until the end.
        log.Clear();
        // Both the web port and the game port get an unencrypted web request and an unencrypted
        // game message. Zero bytes heard means that the server hung up without a word.
        foreach (var port in ports)
            foreach (var words in (byte[][])["GET / HTTP/1.1\r\n\r\n"u8.ToArray(), MrvnFrame.Encode(C2S_MrvnPing.Create(1)).ToArray()])
                Assert.Equal(0, await Visit(port, words));
        var silent = Visit(ports[1], [22, 3, 1]); // a handshake that doesn't go on
        // Each round moves the server's clock by 31 seconds and gives its tasks 10 real
        // milliseconds to notice. The loop ends when the server hangs up on the silent visitor.
        while (!silent.IsCompleted)
        {
            clock.Pass(31);
            await Task.Delay(10);
        }
        Assert.Equal(0, await silent);
        await Send(new CreateGuestUserRequest());
        Assert.Empty(log);

        // Returns how much is heard until the server hangs up.
        static async Task<int> Visit(int port, byte[] words)
        {
            using var line = new TcpClient("127.0.0.1", port);
            await line.GetStream().WriteAsync(words);
            // A read returns 0 when the other side has closed the line; an answer would give a
            // count from 1 to 100.
            return await line.GetStream().ReadAsync(new byte[100]);
        }
    }

    [Fact]
    public async Task An_open_server_keeps_its_key_to_itself_and_for_good()
    {
        // The server is disposed on return, so each call is a complete start and stop in the same
        // folder.
        string Address()
        {
            using var server = Open();
            return server.GateUrl;
        }
        // The key is the part of the gate's address before the @.
        var (key, file) = (new Uri(Address()).UserInfo, Path.Combine(_folder, "key.pem"));
        Assert.Matches("^[a-z2-7]{26}$", key);
        // Addresses that were handed out earlier contain the key, so it has to be the same after a
        // restart.
        Assert.Equal(key, new Uri(Address()).UserInfo);
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        // An empty key file must not be replaced by a new key without notice. The start fails, and
        // the message names the file.
        await File.WriteAllTextAsync(file, "");
        Assert.Contains(file, Assert.Throws<IOException>(Address).Message);
    }

    /// <summary>Starts a server for other computers, too.</summary>
    LocalServer Open(Func<ServerOptions, ServerOptions>? change = null)
    {
        // The change gets these options and returns its own version, so a test can replace the
        // clock or the log and keep the folder and address.
        var options = new ServerOptions(_folder) { Address = IPAddress.Any };
        var server = LocalServer.Start(change?.Invoke(options) ?? options);
        (_gate, _auth) = (server.GateUrl, server.GateUrl[..^"/gate".Length]);
        // The client needs the key from the gate's address, so _gate has to be set first. Send and
        // Failure use the new client from then on.
        var key = new ServerKey();
        key.ReadFrom(_gate);
        _http = WebRoute.NewClient(key);
        return server;
    }

    [Fact]
    public async Task A_damaged_file_keeps_the_server_from_starting_until_its_copy_takes_its_place()
    {
        int[] damaged = [10, 11]; // a page is missing, or the file contradicts itself
        var (clock, file, journal) = (new HandClock(), Path.Combine(_folder, "game.db"), Path.Combine(_folder, "journal"));
        // 500 passwords of 1000 characters make the file far larger than the ten pages, 40,960
        // bytes, that are left of it later.
        using (var store = new Store(_folder))
        {
            var people = new People(store);
            for (var i = 0; i < 500; i++)
                people.AddAccount().Sheet.Password = new('*', 1000);
            store.Commit();
        }
        // The clock is shared by both rounds, so the second server starts a day after the first
        // one.
        for (var days = 0; days < 2; days++)
        {
            using var server = LocalServer.Start(new(_folder) { Clock = clock });
            server.AccountInsteadOf(null); // answered once the day has begun
            // The journal is copied while the server is running, because SQLite removes it when
            // the last connection closes properly. The second round overwrites the copy of the
            // first.
            File.Copy($"{file}-wal", journal, overwrite: true);
            clock.Pass(24 * 3600);
        }

        // A power cut: most of the file is lost, and its journal is still there.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..(10 * 4096)]);
        File.Move(journal, $"{file}-wal");
        // The second try must fail like the first: a failed start may not leave something behind
        // that lets the next one begin with damaged or missing data.
        for (var tries = 0; tries < 2; tries++)
            Assert.Contains(
                Assert
                    .IsType<SqliteException>(Assert.Throws<IOException>(() => LocalServer.Start(new(_folder))).InnerException)
                    .SqliteErrorCode,
                damaged
            );
        // The file is lost in two ways, deleted and emptied. The copy has to serve both times, so
        // using it once must not use it up.
        foreach (var lose in new[] { File.Delete, (string path) => File.WriteAllBytes(path, []) })
        {
            lose(file);
            LocalServer.Start(new(_folder)).Dispose();
            using var store = new Store(_folder);
            await store.KeepCopy(); // fails if anything is damaged
            Assert.Equal(500, new People(store).Accounts.Count());
        }
    }

    /// <summary>
    /// Port 0 lets the system choose a free port, so the address has to be read from the server's
    /// output. A null line means that the output has ended, and the test fails at once instead of
    /// waiting.
    /// </summary>
    async Task Start()
    {
        var program = typeof(LocalServer).Assembly.Location;
        _server = Process.Start(
            new ProcessStartInfo("dotnet", [program, "--port", "0", "--data", _folder])
            {
                RedirectStandardOutput = true,
                Environment = { ["HOME"] = "/dev/null" }, // a service may have no home
            }
        )!;
        const string mark = "Gate: ";
        for (_gate = ""; !_gate.StartsWith(mark);)
            _gate = await _server.StandardOutput.ReadLineAsync() ?? throw new IOException("The server ended before it was ready.");
        _gate = _gate[mark.Length..];
        // This request goes to the gate, the one address known so far. After a restart, _auth
        // would still hold the address of the killed server.
        _auth = (await Send(new RiruzAvavVersionRequest { PlatformId = 1, VersionName = "1.0", BuildNo = 1 })).ServerUrl;
    }

    /// <summary>
    /// The server gets no chance to finish its work. Waiting for its end matters, because the next
    /// Start needs the folder that the old process holds.
    /// </summary>
    async Task Kill()
    {
        _server!.Kill();
        await _server.WaitForExitAsync();
    }

    /// <summary>
    /// Needs a valid _token. The server speaks first: its greeting has to arrive before the login
    /// is sent. The caller disposes the connection.
    /// </summary>
    async Task<Connection> Connect()
    {
        var server = (await Send(new GameServersRequest())).GameServers.Single();
        var connection = new Connection(SocketPipe.Connect(new(IPAddress.Parse(server.ProxyServer), server.ProxyServerPort)));
        Assert.Equal(1, (await connection.Next<S2C_MrvnConnected>()).protocolVersion);
        await connection.Ask(
            ClientCommandName.Login,
            new LoginCommandBody { virtualGameServerId = server.VirtualGameServerId, accessToken = _token }
        );
        return connection;
    }

    async Task<T> Send<T>(RestRequestBase<T> request) where T : IRestMessage, new()
    {
        using var answer = await _http.SendAsync(MessageOf(request));
        var text = await answer.Content.ReadAsStringAsync();
        Assert.True(request.AcceptedStatusCodes.Contains((int)answer.StatusCode), $"{request.GetType().Name}: {answer.StatusCode} {text}");
        // A raw response isn't parsed, its text is handed over as it came. The cast goes through
        // object because the compiler can't turn a RestRawResponse into a T directly.
        return typeof(T) == typeof(RestRawResponse) ? (T)(object)new RestRawResponse { Content = text } : RestJson.Deserialize<T>(text);
    }

    /// <summary>
    /// Doesn't check that the request failed; the caller compares the status and the code.
    /// </summary>
    async Task<(int, string)> Failure(RestRequestBase request)
    {
        using var answer = await _http.SendAsync(MessageOf(request));
        return ((int)answer.StatusCode, RestJson.Deserialize<RestProblem>(await answer.Content.ReadAsStringAsync()).Code);
    }

    HttpRequestMessage MessageOf(RestRequestBase request)
    {
        var address = (request.Service == RestServiceKind.Gate ? _gate : _auth) + request.BuildPath();
        // A null query adds no question mark, and a null body below leaves the message without
        // content.
        var message = new HttpRequestMessage(new(request.Method), request.BuildQuery() is { } query ? $"{address}?{query}" : address);
        if (request.BuildBody() is { } body)
            message.Content = new StringContent(body, Encoding.UTF8, "application/json");
        if (request.RequiresAccessToken)
            message.Headers.Authorization = new AuthenticationHeaderValue("Bearer", _token);
        return message;
    }

    static async ValueTask<Stream> ConnectFromElsewhere(SocketsHttpConnectionContext context, CancellationToken cancel)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(new IPAddress([127, 0, 0, 2]), 0));
        await socket.ConnectAsync(context.DnsEndPoint, cancel);
        return new NetworkStream(socket, ownsSocket: true);
    }

    /// <summary>
    /// The text is packed twice: Base64 around gzip, and inside it another Base64 text, which the
    /// target reads itself.
    /// </summary>
    static void Unpack(RestRawResponse packed, WPDPacketData into)
    {
        using var gzip = new System.IO.Compression.GZipStream(
            new MemoryStream(Convert.FromBase64String(packed.Content)),
            System.IO.Compression.CompressionMode.Decompress
        );
        using var text = new StreamReader(gzip);
        into.DeserializeFromBase64String(text.ReadToEnd());
    }

    /// <summary>
    /// The process has to be gone before the folder is deleted, as it may still have files open
    /// there. Tests that run the server in their own process leave _server null.
    /// </summary>
    public void Dispose()
    {
        if (_server is { HasExited: false })
            _server.Kill();
        _server?.WaitForExit();
        _http.Dispose();
        Directory.Delete(_folder, true);
    }

    sealed class Connection(SocketPipe pipe) : IDisposable
    {
        readonly MrvnChannel _channel = new(pipe, MrvnSide.Client);

        /// <summary>
        /// Takes the next command answer as its own, so a second Ask must wait until the first has
        /// returned. A different command name or a return code other than 0 fails the test.
        /// </summary>
        public async Task<byte[]> Ask(ClientCommandName name, CommandBody body)
        {
            _channel.Send(C2S_MrvnCommand.Create(0, 0, (int)name, body.Serialize(), []));
            var answer = await Next<S2C_MrvnCommand>();
            Assert.Equal((int)name, answer.commandName);
            Assert.Equal(0, answer.returnCode);
            return answer.body;
        }

        /// <summary>
        /// Throws away messages of other types that come before the wanted one, so they can't be
        /// asked for later. It looks every 2 milliseconds and gives up after five minutes.
        /// </summary>
        public async Task<T> Next<T>()
        {
            for (var deadline = DateTime.UtcNow.AddMinutes(5); DateTime.UtcNow < deadline; await Task.Delay(2))
                while (_channel.TryReceive(out _, out var message))
                    if (message is T wanted)
                        return wanted;
            throw new TimeoutException($"No {typeof(T).Name} came.");
        }

        public void Dispose() => _channel.Dispose();
    }
}
