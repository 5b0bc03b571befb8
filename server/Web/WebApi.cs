/*
 * Answers the HTTP requests of clients: version check, settings, texts and game data, server list,
 * accounts, heroes, invitations and reports. Map ties each path to a handler, and Answering wraps
 * the handler so that it either returns an Answer or throws a Problem, both of which Write turns
 * into the response. Handlers reach the game's state through game.Ask, and those for a logged-in
 * player first find the account with Owner from the access token. The allowances are shared by all
 * requests and limit password tries, new accounts and log lines. GamePort has to be set before
 * clients ask for the server list, which passes it on.
 */
using System.Net;
using System.Text.Json;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Server;

/// <summary>The web API: what a client asks before and alongside the game. Everything about accounts runs on the game's thread.</summary>
/// <param name="key">The key of a server that is open to other computers.</param>
sealed class WebApi(ServerOptions options, Game game, Task<Packed> gameData, Task<Packed> texts, string? key)
{
    /// <summary>
    /// The server list, the recommendation in the settings and each hero in the list of heroes
    /// carry this same id, so that a client can match them.
    /// </summary>
    public const int GameServerId = 1, English = 11;

    /// <summary>
    /// Only the version check lies under the gate's path. Its answer sends the client on to the
    /// base address, where the other paths begin.
    /// </summary>
    const string Gate = "/gate", RegionName = "SERVER_REGION_1";

    /// <summary>The terms that new players agree to: content files that whoever runs the server can change.</summary>
    const string Terms = "/papers/terms", Privacy = "/papers/privacy";

    /// <summary>Longer reports are cut off. Longer account names are refused.</summary>
    const int LongestReport = 4000, LongestName = 32;

    /// <summary>The most new accounts from one address per hour.</summary>
    public const int MostGuests = 30;

    /// <summary>
    /// The first two count password tries and hashes, _notes counts log lines. _newNames works the
    /// other way round: its single success marks the first attempt with a new name, and being
    /// refused within ten minutes is what confirms the second.
    /// </summary>
    readonly Allowance _guesses = new(options.Clock, 5, TimeSpan.FromMinutes(5)),
        _hashes = new(options.Clock, 50, TimeSpan.FromMinutes(5)),
        _notes = new(options.Clock, 60, TimeSpan.FromMinutes(1)),
        _newNames = new(options.Clock, 1, TimeSpan.FromMinutes(10));

    /// <summary>For a server that is open to others: enough for a house full of new players, too few to fill the disk.</summary>
    readonly Allowance _guests = new(options.Clock, MostGuests, TimeSpan.FromHours(1));

    /// <summary>The port of the game server, known once it listens.</summary>
    public int GamePort { get; set; }
    /// <summary>
    /// Only reported to clients, in the settings and the server list. Requests are answered as
    /// usual while it is set.
    /// </summary>
    public bool IsMaintenance { get; set; }

    public void Map(WebApplication app)
    {
        if (options.Assets != null)
            AssetHost.Map(app, options.Assets);
        Get(app, $"{Gate}/api/v1/client-releases", Release);
        Get(app, "/api/v1/settings", Settings);
        Get(app, "/api/v1/languages", _ =>
            Ok(
                new SupportedLanguagesResponse
                {
                    DefaultLanguageId = English,
                    SupportedLanguages = [new() { LanguageId = English, MaintenanceInfoUrl = "" }],
                }
            )
        );
        // The language in the path must be a number but makes no difference: there is one set of
        // texts. Requests that come before it is packed wait for the task, later ones get the
        // finished result at once.
        Get(app, "/api/v1/client-texts/{language:int}", async _ => new(200, await texts));
        Get(app, "/api/v1/game-data", async _ => new(200, await gameData));
        Get(app, "/api/v1/asset-bundles", _ => Ok(new GameAssetBundlesResponse()));
        Get(app, "/api/v1/game-servers", Servers);
        // The file is looked up at each request, so a changed or deleted paper takes effect
        // without a restart.
        foreach (var paper in (string[])[Terms, Privacy])
            Get(app, paper, async _ =>
                FileOf(paper) is { } file
                    ? new(200, await File.ReadAllTextAsync(file))
                    : throw new Problem(404, "no_such_page", "There is no such page.")
            );
        Get(app, "/api/v1/announcements", _ => Ok(options.Announcements));

        app.MapPost("/api/v1/users", Answering(CreateGuest));
        // The prefix keeps ids of different providers apart: the id 7 becomes "google:7" here and
        // "publisher:7" below, so they can't meet in one account.
        app.MapPut(
            "/api/v1/users/google/{id}",
            Answering(http => CreateFor<CreateGoogleUserResponse>(Accounts.Google, $"google:{http.Request.RouteValues["id"]}"))
        );
        app.MapPut("/api/v1/users/facebook/{app}/{id}",
            Answering(http =>
                CreateFor<CreateFacebookUserResponse>(
                    Accounts.Facebook,
                    $"facebook:{http.Request.RouteValues["app"]}:{http.Request.RouteValues["id"]}"
                )
            )
        );
        app.MapPut(
            "/api/v1/users/solvarine/{id}",
            Answering(http => CreateFor<CreateSolvarineUserResponse>(Accounts.Publisher, $"publisher:{http.Request.RouteValues["id"]}"))
        );
        app.MapPost("/api/v1/sessions", Answering(Login));
        app.MapPost("/api/v1/sessions/official", Answering(OfficialLogin));
        app.MapPost("/api/v1/sessions/official/bind", Answering(Bind));
        Get(app, "/api/v1/users/me/heroes", Heroes);
        app.MapPost("/api/v1/sharing-events/rewards", Answering(ThankForLink));
        Get(app, "/invitations/{hero:guid}", Invite);
        app.MapPost("/api/v1/purchases", Answering(http => Purchase<PurchaseRequest>(http, new PurchaseResponse())));
        app.MapPost(
            "/api/v1/purchase-exceptions",
            Answering(http => Purchase<PurchaseExceptionalLogRequest>(http, new PurchaseExceptionalLogResponse()))
        );

        app.MapPost("/api/v1/telemetry/logs", Answering(Report));
        // Samples are accepted and dropped, because the settings name this server as the place to
        // send them.
        app.MapPost("/api/v1/telemetry/status-samples", Answering(_ => Task.FromResult(new Answer(204, null))));
    }

    /// <summary>
    /// Only a readable number below OldestBuild is refused. With OldestBuild 120, build 119 gets a
    /// 410 with the download address, while 120 or a missing buildNo passes.
    /// </summary>
    Task<Answer> Release(HttpContext http) =>
        int.TryParse(http.Request.Query["buildNo"], out var build) && build < options.OldestBuild
            ? throw new Problem(410, "client_version_unsupported", "This version is no longer supported.")
            {
                DownloadUrl = options.DownloadUrl,
            }
            : Ok(new RiruzAvavVersionResponse { FarmId = 1, Name = "Local", ServerUrl = BaseUrl(http) });

    /// <summary>
    /// An empty address tells the client that there is nothing to fetch. The two versions come from
    /// the same Packed objects that the texts and game data are served from, so they match the ETag
    /// there. The answer waits until both are packed.
    /// </summary>
    async Task<Answer> Settings(HttpContext http) => new(200, new SystemSettingResponse
    {
        AssetBundleUrl = options.Assets == null ? "" : $"{BaseUrl(http)}/assets",
        TermsOfServiceUrl = FileOf(Terms) == null ? "" : BaseUrl(http) + Terms,
        PrivacyPolicyUrl = FileOf(Privacy) == null ? "" : BaseUrl(http) + Privacy,
        ClientVersion = "",
        ClientTextVersion = (await texts).Version,
        MetaDataVersion = (await gameData).Version,
        IsMaintenance = IsMaintenance,
        MaintenanceInfoUrl = "",
        RecommendGameServerId = GameServerId,
        LoggingUrl = BaseUrl(http),
        LoggingEnabled = true,
        StatusLoggingUrl = BaseUrl(http),
        StatusLoggingInterval = 60,
        GooglePublicKey = "",
        AssetCryptoSeed = options.AssetCryptoSeed,
        HelpshiftUrl = "",
        AppStoreId = "",
        AuthUrl = SharedUrl(http),
        CsUrl = "",
        HomepageUrl = "",
    });

    /// <summary>
    /// The paper's path begins with a slash, so it can be appended to the folder directly:
    /// "/papers/terms" becomes "papers/terms.txt" inside the content folder. Null if there is no
    /// content folder or no such file.
    /// </summary>
    string? FileOf(string paper) => options.Content is { } content && File.Exists($"{content}{paper}.txt") ? $"{content}{paper}.txt" : null;

    async Task<Answer> Servers(HttpContext http)
    {
        // Both values are taken in one call, so they belong to the same moment of the game.
        var (players, opened) = await game.Ask(() => (game.PlayerCount, game.The<Days>().Opened));
        return new(200, new GameServersResponse
        {
            GameServerRegions = [new() { RegionId = 1, NameKey = RegionName }],
            GameServerGroups =
            [
                new()
                {
                    // The numbers have to agree across the answer: the group names region 1, and
                    // the server below names group 1.
                    GroupId = 1,
                    NameKey = RegionName,
                    RegionId = 1,
                    RecommendServerAuto = true,
                    RecommendServerConditionType = 1,
                    AccessAllowed = true,
                },
            ],
            GameServers =
            [
                new()
                {
                    // The game is offered under the host name that the client used for this
                    // request, since that is one it can reach. Only the port differs.
                    VirtualGameServerId = GameServerId,
                    ServerId = GameServerId,
                    Name = "Lakewatch",
                    GroupId = 1,
                    ApiUrl = BaseUrl(http),
                    ProxyServer = http.Request.Host.Host,
                    ProxyServerPort = GamePort,
                    CurrentUserCount = players,
                    Status = 1,
                    Recommendable = true,
                    IsRecommend = true,
                    IsMaintenance = IsMaintenance,
                    OpenTime = new DateTimeOffset(opened, TimeSpan.Zero).ToString("o"),
                },
            ],
        });
    }

    Task<Answer> CreateGuest(HttpContext http)
    {
        // Checked before the account is made, so a refused request leaves nothing behind.
        RequireRoomForAccount(http);
        return Create<CreateGuestUserResponse>(Accounts.Guest);
    }

    void RequireRoomForAccount(HttpContext http)
    {
        // On loopback the count isn't touched at all. Otherwise guests and newly registered names
        // share it: after 30 of them from one address, the next one within the hour gets a 429.
        if (!IPAddress.IsLoopback(options.Address) && !_guests.Take($"{http.Connection.RemoteIpAddress}"))
            throw new Problem(429, "too_many_guests", "Too many new accounts. Try again in an hour.");
    }

    async Task<Answer> Create<T>(int userType, string? name = null) where T : CreateUserResponse, new()
    {
        // The user types differ only in the class of the response. The client keeps the id and
        // secret and exchanges them for an access token in Login.
        var (id, secret) = await game.Ask(() => game.The<Accounts>().Create(userType, name));
        return new(201, new T { UserId = id.ToString(), UserSecret = secret });
    }

    /// <summary>
    /// This may throw before there is a task. Answering calls the handler inside its try block, so
    /// the Problem is still caught.
    /// </summary>
    Task<Answer> CreateFor<T>(int userType, string name) where T : CreateUserResponse, new() =>
        options.TrustsOutsideIds
            ? Create<T>(userType, name)
            : throw new Problem(403, "sign_in_unavailable", "This server only knows guests and official accounts.");

    async Task<Answer> Login(HttpContext http)
    {
        var request = await Read<LoginRequest>(http);
        // An unknown user and a wrong secret both come back as null and get the same answer.
        var (sheet, token) = await game.Ask(() => game.The<Accounts>().LogIn(request.UserId, request.UserSecret))
            ?? throw new Problem(404, "user_not_found", "There is no such user, or the secret is wrong.");
        return new(201, new LoginResponse
        {
            UserType = sheet.UserType,
            AccessToken = token,
            LastVirtualGameServerId1 = sheet.LastServer1,
            LastVirtualGameServerId2 = sheet.LastServer2,
            SharingEventReceive = sheet.SharingEventId == 0 ? null : new() { EventId = sheet.SharingEventId, Rewarded = true },
        });
    }

    async Task<Answer> OfficialLogin(HttpContext http)
    {
        var (request, accounts) = (await Read<OfficialLoginRequest>(http), game.The<Accounts>());
        // For an unknown name, account and hash are both null, and the checks below decide whether
        // that is a new account or a failure.
        var (account, hash) = await game.Ask(() =>
            accounts.Officially(request.Account) is { } known ? (known, known.Peek<AccountSheet>().Password) : default
        );
        // Counted per address, so that guesses from elsewhere don't lock the owner out.
        var name = string.GetHashCode(request.Account.AsSpan().Trim(), StringComparison.OrdinalIgnoreCase);
        // Spaces around the name and its case don't matter, so " Anna" and "anna" share one count.
        // The hash code differs from one run of the program to the next, which does no harm, as
        // the counts are only kept in memory.
        var guess = $"{name} {http.Connection.RemoteIpAddress}";
        // The order matters: a try that is refused for its name and address isn't charged to the
        // address's allowance for hashes.
        if (!(_guesses.Take(guess) && MayHash(http)))
            throw new Problem(429, "too_many_tries", "Too many wrong passwords. Try again in a few minutes.");
        if (account == null && IsFitForNewAccount(request))
        {
            // The first try takes the only allowance and gets the 404 that asks for a repetition.
            // The same name, password and address within ten minutes find it used up and go on to
            // Register. Another password has another key and so counts as a first try again.
            if (_newNames.Take($"{guess} {request.Secret!.GetHashCode()}"))
                throw new Problem(404, "new_name", "Nobody has this name yet. To begin a new account, enter the same name and password again.");
            account = await Register(http, request);
        }
        else if (!Password.Fits(request.Secret ?? "", hash) || account == null)
            throw new Problem(401, "wrong_account_or_password", "The account name or the password is wrong.");
        // A success clears the tries for this name and address, so earlier slips don't add up. The
        // hashes of the address stay counted.
        _guesses.Forget(guess);
        // The client gets a secret, not an access token: it goes on to Login with it, as a guest
        // does.
        var secret = await game.Ask(() => accounts.NewSecret(account));
        return new(
            201,
            new OfficialLoginResponse
            {
                UserId = account.Id.ToString(),
                UserSecret = secret,
                UserType = Accounts.Official,
                Registered = true,
            }
        );
    }

    /// <summary>Clients check this before they send anything.</summary>
    static bool IsFitForNewAccount(OfficialLoginRequest request) =>
        request is { Account: { } name, Secret.Length: >= 6 } && name.Trim().Length is >= 4 and <= LongestName;

    /// <summary>
    /// Whoever logs in with a new name begins an account, so that several people can play on one computer. Only the second time, though: the
    /// first may be a slip of an owner, who would miss his heroes in the new one.
    /// </summary>
    async Task<Account> Register(HttpContext http, OfficialLoginRequest request)
    {
        // The limit comes first, so that a refused request costs no hashing. The hash is worked
        // out before game.Ask, which keeps the slow part off the game's thread.
        RequireRoomForAccount(http);
        var (name, hash) = (request.Account!.Trim(), Password.Hash(request.Secret!));
        // The name was free when OfficialLogin looked, but another request may have taken it
        // since. Register then gives null.
        return await game.Ask(() => game.The<Accounts>().Register(name, hash))
            ?? throw new Problem(409, "account_taken", "This account name is taken.");
    }

    async Task<Answer> Bind(HttpContext http)
    {
        // The body is read before the token is checked, so an unreadable body gets a 400 even
        // without a valid token.
        var (request, account) = (await Read<BindOfficialUserRequest>(http), await Owner(http));
        if (string.IsNullOrWhiteSpace(request.Account) || string.IsNullOrEmpty(request.Secret))
            throw new Problem(400, "empty_account_or_password", "An account needs a name and a password.");
        if (request.Account.Trim().Length > LongestName)
            throw new Problem(400, "account_too_long", "This account name is too long.");
        // Comes after the cheap checks, so that a request with an empty or overlong name doesn't
        // use up the allowance.
        if (!MayHash(http))
            throw new Problem(429, "too_many_tries", "Too many new passwords. Try again in a few minutes.");
        var (name, hash) = (request.Account.Trim(), Password.Hash(request.Secret));
        // False means that the name can't be had, and the client gets a 409. The trimmed name is
        // what is stored and sent back.
        if (!await game.Ask(() => game.The<Accounts>().Bind(account, name, hash)))
            throw new Problem(409, "account_taken", "This account name is taken.");
        return new(200, new BindOfficialUserResponse { Account = name, UserId = account.Id.ToString() });
    }

    /// <summary>
    /// Hashing a password is slow, and one password could be tried on many accounts, so attempts are also limited per address.
    /// </summary>
    bool MayHash(HttpContext http) => _hashes.Take($"{http.Connection.RemoteIpAddress}");

    async Task<Answer> Heroes(HttpContext http)
    {
        var account = await Owner(http);
        var heroes = new UserHerosResponse();
        // ToArray makes the query run inside game.Ask. Without it, the heroes would only be read
        // in AddRange, outside the game's thread.
        heroes.AddRange(await game.Ask(() => game.The<Lobby>().HeroesOf(account).Select(hero => new UserHerosResponse.UserHeroItem
        {
            VirtualGameServerId = GameServerId,
            ServerId = GameServerId,
            HeroId = hero.Id.ToString(),
            Name = hero.Peek<HeroSheet>().Name ?? "",
        }).ToArray()));
        return new(200, heroes);
    }

    /// <summary>The page that a shared link shows in a browser. The game itself accepts the same address.</summary>
    async Task<Answer> Invite(HttpContext http)
    {
        // The route only matches a GUID, so parsing can't fail here.
        var hero = Guid.Parse((string)http.Request.RouteValues["hero"]!);
        // A hero that isn't found and one without a name both end in the 404.
        var name = await game.Ask(() => game.People.Hero(hero)?.Peek<HeroSheet>().Name)
            ?? throw new Problem(404, "no_such_invitation", "Whoever made this link doesn't play here any more.");
        return new(
            200,
            $"{name} would like to play with you. Start the game with this address:\n\n./play --gate {SharedUrl(http)}{http.Request.Path}\n"
        );
    }

    async Task<Answer> ThankForLink(HttpContext http)
    {
        var (account, request) = (await Owner(http), await Read<SharingEventRewardRequest>(http));
        // Only the form of the ids is checked here; what they refer to is left to Thank.
        if (!Guid.TryParse(request.HeroId, out var hero) || !Guid.TryParse(request.SenderHeroId, out var sender))
            throw new Problem(400, "unreadable", "Two heroes have to be named.");
        await game.Ask(() => game.The<SharingEvents>().Thank(account, hero, sender, request.EventId));
        return new(201, new SharingEventRewardResponse());
    }

    /// <summary>Logs a purchase for whoever has to look into it. The goods themselves come through the game.</summary>
    async Task<Answer> Purchase<T>(HttpContext http, RestResponseBase done) where T : class
    {
        // The body has to be readable JSON, but its content isn't used: the log names only the
        // type of request and the account. As the account is also the subject of the limit, one
        // player's purchases can't use up the log lines of another.
        var (account, _) = (await Owner(http), await Read<T>(http));
        Note($"{account.Id}", $"{typeof(T).Name} of account {account.Id}");
        return new(201, done);
    }

    /// <summary>A report is written as a single log line.</summary>
    async Task<Answer> Report(HttpContext http)
    {
        var text = (await Read<ErrorReport>(http)).Content ?? "";
        // Control characters become spaces, so a line break in a report can't start what looks
        // like another log entry. All clients share the subject "reports", and the answer is 204
        // even if the line is dropped.
        Note(
            "reports",
            $"Client reports: {string.Concat(text.Take(LongestReport).Select(letter => char.IsControl(letter) ? ' ' : letter))}"
        );
        return new(204, null);
    }

    /// <summary>Anybody can cause these log lines, so their number per minute and subject is limited.</summary>
    void Note(string about, string line)
    {
        // Lines over the limit are dropped without a trace: of 70 faults in one minute, 60 are
        // logged.
        if (_notes.Take(about))
            game.Log(line);
    }

    async Task<Account> Owner(HttpContext http)
    {
        const string scheme = "Bearer ";
        var header = http.Request.Headers.Authorization.ToString();
        // The scheme's case doesn't matter: "bearer abc" gives "abc". A missing header or another
        // scheme gives null, and if no account is found for the token, the answer is 401.
        var token = header.StartsWith(scheme, StringComparison.OrdinalIgnoreCase) ? header[scheme.Length..] : null;
        return await game.Ask(() => game.The<Accounts>().OwnerOf(token))
            ?? throw new Problem(401, "unauthorized", "The access token is missing or not valid.");
    }

    /// <summary>The address under which this client reached the server, used for everything it is sent on to.</summary>
    static string BaseUrl(HttpContext http) => $"{http.Request.Scheme}://{http.Request.Host}";

    /// <summary>
    /// The address for links that players share, with the server's key. A player on the server's own computer uses a loopback address that
    /// is no good to others, so links get one that they can reach.
    /// </summary>
    string SharedUrl(HttpContext http)
    {
        // Without a key the server isn't open to other computers, so the address the client used
        // is good enough.
        if (key == null)
            return BaseUrl(http);
        var (host, port) = (http.Request.Host.Host, http.Request.Host.Port);
        // The key stands before the @, where a URL has its user name. For a request to
        // localhost:8080, the host becomes the first entry of Networks.Hosts, which has at least
        // the computer's name, and the port stays 8080.
        return $"https://{key}@{(new Uri(BaseUrl(http)).IsLoopback ? Networks.Hosts()[0] : host)}:{port}";
    }

    static Task<Answer> Ok(object body) => Task.FromResult(new Answer(200, body));

    static async Task<T> Read<T>(HttpContext http) where T : class
    {
        try
        {
            // The JSON text "null" is valid but gives no object, so it is treated like broken
            // JSON. Handlers therefore never get null from here, though properties of the object
            // can still be null.
            return await JsonSerializer.DeserializeAsync<T>(http.Request.Body, RestJson.kDeserializeSettings, http.RequestAborted)
                ?? throw new JsonException();
        }
        catch (JsonException)
        {
            throw new Problem(400, "unreadable", "The request's body is not the JSON object that belongs here.");
        }
    }

    void Get(WebApplication app, string path, Func<HttpContext, Task<Answer>> answer) => app.MapGet(path, Answering(answer));

    RequestDelegate Answering(Func<HttpContext, Task<Answer>> answer) => async http =>
    {
        try
        {
            // The handler is both called and awaited inside the try block, so a Problem is caught
            // whether it is thrown at once or later in a task.
            await Write(http, await answer(http));
        }
        catch (Problem problem)
        {
            await Write(http, problem);
        }
        catch (BadHttpRequestException bad)
        {
            // The web server's own complaints about a request, such as a body that is too large,
            // keep their status code.
            await Write(http, new Problem(bad.StatusCode, "unreadable", bad.Message));
        }
        catch (Exception fault) when (!http.RequestAborted.IsCancellationRequested)
        {
            // The details go to the log only, and the client gets a general message. If the client
            // has already gone, the filter lets the exception pass, as nobody would read the
            // answer.
            Note("faults", $"{http.Request.Method} {http.Request.Path} failed: {fault}");
            await Write(http, new Problem(500, "fault", "The server could not answer."));
        }
    };

    static Task Write(HttpContext http, Problem problem) => Write(http, new Answer(problem.Status, new RestProblem
    {
        Status = problem.Status,
        Code = problem.Code,
        Detail = problem.Message,
        DownloadUrl = problem.DownloadUrl,
    }));

    static async Task Write(HttpContext http, Answer answer)
    {
        // The status and headers have to be set before the body, because they are sent with its
        // first bytes.
        http.Response.StatusCode = answer.Status;
        if (answer.Body is Packed packed)
        {
            // The bytes are sent as they were packed at the start, without going through the
            // serializer.
            http.Response.ContentType = "application/octet-stream";
            http.Response.Headers.ETag = $"\"{packed.Version}\"";
            await http.Response.Body.WriteAsync(packed.Text);
        }
        else if (answer.Body is string text)
        {
            // Strings have to be handled before the JSON case, which would put them in quotes.
            http.Response.ContentType = "text/plain; charset=utf-8";
            await http.Response.WriteAsync(text);
        }
        else if (answer.Body != null)
        {
            // A null body ends up in neither branch, so only the status is sent, as with 204. The
            // serializer is given the actual type, since Body is declared as object.
            http.Response.ContentType = answer.Body is RestProblem ? "application/problem+json" : "application/json";
            await JsonSerializer.SerializeAsync(http.Response.Body, answer.Body, answer.Body.GetType(), RestJson.kSerializeSettings);
        }
    }

    sealed record Answer(int Status, object? Body);

    sealed class ErrorReport
    {
        public string? Content = null;
    }

    /// <summary>
    /// Thrown to end a request from any depth of a handler. The detail becomes the exception's
    /// message and is sent to the client, so it must be fit for players to read.
    /// </summary>
    sealed class Problem(int status, string code, string detail) : Exception(detail)
    {
        public int Status => status;
        public string Code => code;
        public string? DownloadUrl { get; init; }
    }
}
