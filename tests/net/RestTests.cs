/*
 * Runs the REST client against fake HTTP handlers and checks what it sends, logs and hands back. A
 * test queues answers in Server, then Send steps the app until a callback brings a result or an
 * error. The asserts then look at that object, at the recorded requests or at the collected log.
 * The handler is put into the app's RestHttp by the constructor, and some tests swap in another
 * one. Addresses, names and settings live in the shared CsConfiguration.Instance, so they must be
 * set before the request that needs them. The remaining tests call the mappers and TelemetryDevice
 * directly, without a request.
 */
using System.IO.Pipelines;
using System.Net;
using System.Text;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;
using Tests;

namespace Mrvn.Tests;

public class RestTests : ClientTest
{
    /// <summary>Responds to each request with the next prepared answer, or not at all if there is none.</summary>
    sealed class Server : HttpMessageHandler
    {
        /// <summary>
        /// Taken in the order in which requests arrive, so a test must queue answers in the order
        /// of its sends.
        /// </summary>
        public readonly Queue<(int Status, string Body)> Answers = [];
        public readonly List<string> Requests = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            // Content starts with a space when there is any, which is why expected lines read "|
            // application/json {...}" with a body and end in a bare "|" without one.
            var content =
                request.Content == null ? "" : $" {request.Content.Headers.ContentType} {await request.Content.ReadAsStringAsync(cancel)}";
            // The await above may resume on another thread than the test's, hence the lock.
            lock (Requests)
                Requests.Add(
                    $"{request.Method} {request.RequestUri!.AbsoluteUri} {request.Headers.Accept}|{request.Headers.Authorization}|{content}"
                );
            // With no answer left the request hangs until the client cancels it. The delay then
            // throws, so Dequeue is not reached with an empty queue.
            if (Answers.Count == 0)
                await Task.Delay(Timeout.Infinite, cancel);
            var (status, body) = Answers.Dequeue();
            // The ETag header needs its inner quotes to be valid, and the client is expected to
            // pass them on unchanged.
            return new((HttpStatusCode)status)
            {
                Content = new ByteArrayContent(Encoding.UTF8.GetBytes(body)),
                Headers = { { "ETag", "\"7\"" } },
            };
        }
    }

    readonly Server server = new();
    readonly List<string> log;

    public RestTests() : this([]) { }

    /// <summary>
    /// The list comes in as a parameter because the log callback is built before the base
    /// constructor runs, when instance fields can't be used yet. The callback locks it since lines
    /// may come from several threads.
    /// </summary>
    RestTests(List<string> lines) : base(new() { Log = line => { lock (lines) lines.Add(line.Text); } })
    {
        log = lines;
        App.Single<RestHttp>().Client = new(server);
        // The two trailing slashes are deliberate input: the expected addresses have a single
        // slash before "api".
        CsConfiguration.Instance.AuthServerApiUrl = "http://auth.test//";
        // Debug lines are collected too, so the checks that secrets stay out of the log cover the
        // most talkative output.
        CsLog.MinLevel = CsLogLevel.Debug;
    }

    /// <summary>Returns the result or the error of a request, however many frames it takes.</summary>
    object Send<T>(RestRequestBase<T> request, float secondsAFrame = .001f) where T : class, IRestMessage, new()
    {
        object? end = null;
        // A result that comes after another end throws, so a request that succeeds twice fails the
        // test.
        RestService.Instance.Send(
            request,
            result => end = end == null ? result : throw new InvalidOperationException("a second end"),
            error => end = error
        );
        // Sleeping gives the HTTP work real time, while the app's own clock advances by
        // secondsAFrame a round. At 7 a few rounds are enough to reach a timeout; at .001 even
        // 5000 rounds are just 5 seconds of app time.
        for (var i = 0; end == null && i < 5000; i++)
        {
            Thread.Sleep(1);
            App.Step(secondsAFrame);
        }
        // Null if nothing came within the limit, which Assert.IsType in the callers rejects.
        return end!;
    }

    [Fact]
    public void A_login_gives_access_to_the_heroes_and_its_secrets_stay_out_of_the_log()
    {
        server.Answers.Enqueue((201, """{"userType":1,"accessToken":"token-1","lastVirtualGameServerId1":5}"""));
        server.Answers.Enqueue((200, """[{"virtualGameServerId":5,"heroId":"h1","name":"Ana","serverId":1}]"""));
        var user = RestVoMapper.ToVo(
            Assert.IsType<LoginResponse>(
                Send(
                    new LoginRequest
                    {
                        UserId = "u1",
                        UserSecret = "secret-1",
                        LanguageId = 11,
                    }
                )
            )
        );
        // The body has no event or reward fields, so 0 and false show that missing values fall
        // back to defaults.
        Assert.Equal((1, 5, 0, false), (user.UserType, user.LastVirtualGameServer1, user.EventId, user.Rewarded));
        // The token must be set before the next request, which sends it as "Bearer token-1";
        // without one that request fails locally.
        RestService.Instance.accessToken = user.AccessToken;
        var hero = Assert.Single(RestVoMapper.ToVo(Assert.IsType<UserHerosResponse>(Send(new UserHerosRequest()))));
        Assert.Equal((5, "Ana"), (hero.VirtualGameServerId, hero.Name));
        // The parts between the bars are authorization and content: the login has no
        // authorization, the heroes request no content.
        Assert.Equal([
            """POST http://auth.test/api/v1/sessions application/json|| application/json {"userId":"u1","userSecret":"secret-1","languageId":11}""",
            "GET http://auth.test/api/v1/users/me/heroes application/json|Bearer token-1|",
        ], server.Requests);
        Assert.Contains(log, line => line.EndsWith("[Rest] 完成 POST http://auth.test/api/v1/sessions -> HTTP 201"));
        // Covers both directions: secret-1 was sent by the client, token-1 was received.
        Assert.DoesNotContain(log, line => line.Contains("secret-1") || line.Contains("token-1"));
    }

    [Fact]
    public void Raw_and_empty_responses_are_accepted()
    {
        // "packed" is not valid JSON, so this passes only if the body is handed over unparsed.
        server.Answers.Enqueue((200, "packed"));
        server.Answers.Enqueue((201, ""));
        var raw = Assert.IsType<RestRawResponse>(Send(new GameMetaDatasRequest()));
        Assert.Equal(("packed", "\"7\""), (raw.Content, raw.ETag));
        // An empty body still gives a response object, with its fields left null.
        Assert.Null(Assert.IsType<CreateGuestUserResponse>(Send(new CreateGuestUserRequest())).UserId);
        Assert.Contains("application/octet-stream", server.Requests[0]);
    }

    /// <summary>
    /// A readable or empty error body keeps the HTTP status, and the message is the detail or else
    /// "HTTP" with the status. An unreadable one becomes a Network error with status 0. With status
    /// 200, a body of "null" counts as unparsable just like HTML.
    /// </summary>
    [Theory]
    [InlineData(410, """{"status":410,"detail":"too old","downloadUrl":"http://store"}""", "[RestError] Http status=410 code=- too old")]
    [InlineData(404, """{"code":"user_not_found"}""", "[RestError] Http status=404 code=user_not_found HTTP 404")]
    [InlineData(401, "", "[RestError] Http status=401 code=- HTTP 401")]
    [InlineData(410, "<html>", "[RestError] Network status=0 code=- HTTP 410：<html>")]
    [InlineData(200, "<html>", "[RestError] Deserialize status=0 code=- 响应解析失败：")]
    [InlineData(200, "null", "[RestError] Deserialize status=0 code=- 响应解析失败：")]
    public void Every_refusal_becomes_a_matching_error(int status, string body, string expected)
    {
        server.Answers.Enqueue((status, body));
        var error = Assert.IsType<RestError>(Send(new GameServersRequest()));
        // Compares the start only, because a parse failure appends its own details after the
        // colon.
        Assert.StartsWith(expected, error.ToString());
        // The version flag is derived from the expected text, not from the status: the 410 with an
        // HTML body ends with status=0 and must not count as an unsupported client.
        Assert.Equal((status == 401, expected.Contains("status=410")), (error.IsUnauthorized, error.IsClientVersionUnsupported));
    }

    [Fact]
    public void A_malformed_response_with_credentials_is_never_shown()
    {
        // Queued to match the sends below: 201 for the login, 500 for the Google user, then 200
        // for the system settings.
        foreach (var status in new[] { 201, 500 })
            server.Answers.Enqueue((status, "{ secret-2"));
        server.Answers.Enqueue((200, "{ secret-2"));
        object[] errors =
        [
            Send(new LoginRequest()),
            Send(new CreateGoogleUserRequest { GoogleUserId = "secret-2" }),
            Send(new SystemSettingRequest()),
        ];
        Assert.Equal(
            [RestErrorKind.Deserialize, RestErrorKind.Network, RestErrorKind.Deserialize],
            errors.Select(error => ((RestError)error).Kind)
        );
        // The body is left out here, whereas the game server request above quotes it: "HTTP
        // 410：<html>".
        Assert.Equal("HTTP 500", ((RestError)errors[1]).Message);
        Assert.DoesNotContain(log.Concat(errors.Select(error => error.ToString()!)), line => line.Contains("secret-2"));
    }

    [Fact]
    public void A_request_that_cannot_be_sent_fails_immediately()
    {
        // Bypasses the Send helper on purpose. No frame is stepped, so the error has to arrive
        // before Send returns, or error is still null in the first assert.
        RestError? error = null;
        RestService.Instance.Send(new LoggingRequest(), null, e => error = e);
        Assert.Equal("REST 基地址未配置：Log", error!.Message);
        RestService.Instance.Send(new UserHerosRequest(), null, e => error = e);
        Assert.Equal((RestErrorKind.Local, "缺少访问令牌，无法调用 GET http://auth.test/api/v1/users/me/heroes"), (error.Kind, error.Message));
        // Neither request reached the handler; both were refused before any HTTP call.
        Assert.Empty(server.Requests);
    }

    [Fact]
    public void A_silent_or_unreachable_server_ends_the_request()
    {
        // No answer is queued, so the server stays silent, and frames of 7 seconds bring the
        // timeout without a real wait.
        var error = Assert.IsType<RestError>(Send(new GameServersRequest(), secondsAFrame: 7));
        Assert.Equal((RestErrorKind.Timeout, "请求超时：http://auth.test/api/v1/game-servers"), (error.Kind, error.Message));

        // A real client takes over here, since the fake handler would accept any address. Port 1
        // on the own machine normally has no listener.
        App.Single<RestHttp>().Client = new();
        CsConfiguration.Instance.AuthServerApiUrl = "http://127.0.0.1:1";
        Assert.Equal(RestErrorKind.Network, Assert.IsType<RestError>(Send(new GameServersRequest())).Kind);
        // Not an absolute address, yet it must end as a Network error in the callback instead of
        // an exception from Send.
        CsConfiguration.Instance.AuthServerApiUrl = "nonsense";
        Assert.Equal(RestErrorKind.Network, Assert.IsType<RestError>(Send(new GameServersRequest())).Kind);
    }

    /// <summary>Delivers its response piece by piece.</summary>
    sealed class SlowLine : HttpMessageHandler
    {
        /// <summary>
        /// With both thresholds at 1, a single unread byte holds the writer back until the reader
        /// has taken everything.
        /// </summary>
        readonly Pipe pipe = new(new(pauseWriterThreshold: 1, resumeWriterThreshold: 1));

        /// <summary>Returns when the client reads this piece, so it has counted all earlier ones.</summary>
        public void Deliver(string piece) => pipe.Writer.WriteAsync(Encoding.UTF8.GetBytes(piece)).AsTask().GetAwaiter().GetResult();

        public void End() => pipe.Writer.Complete();

        /// <summary>
        /// The response is there at once while its body stays open until End, and its length isn't
        /// known in advance.
        /// </summary>
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel) =>
            Task.FromResult(new HttpResponseMessage { Content = new StreamContent(pipe.Reader.AsStream()) });
    }

    [Fact]
    public void A_response_may_take_long_if_it_keeps_arriving()
    {
        var line = new SlowLine();
        App.Single<RestHttp>().Client = new(line);
        object? end = null;
        RestService.Instance.Send(new GameMetaDatasRequest(), result => end = result, error => end = error);
        // Five rounds add up to about 50 seconds of app time, so the request survives only if
        // arriving data restarts the wait.
        for (var piece = 0; piece < 5; piece++)
        {
            App.Step(.001f);
            line.Deliver($"{piece}");
            App.Step(.001f);
            App.Step(10); // a piece may be noticed one round late
        }
        line.End();
        // Here the limit of 10000 is real milliseconds; the app's clock moves in tiny steps so
        // that it doesn't cause a timeout itself.
        SpinWait.SpinUntil(() => { App.Step(.001f); return end != null; }, 10000);
        Assert.Equal("01234", Assert.IsType<RestRawResponse>(end).Content);
    }

    [Fact]
    public void Servers_are_listed_in_their_groups_and_regions()
    {
        // Only region 1 has an entry and a name. Region 2 is known just from its groups, so it
        // must be created from them and named SERVER_REGION_2.
        CsConfiguration.Instance.Dic["REGION"] = "West";
        var regions = RestVoMapper.ToVo(new GameServersResponse
        {
            GameServerRegions = [new() { RegionId = 1, NameKey = "REGION" }],
            GameServerGroups =
            [
                new()
                {
                    GroupId = 10,
                    RegionId = 1,
                    NameKey = "G",
                },
                new() { GroupId = 20, RegionId = 2 },
                new()
                {
                    GroupId = 21,
                    RegionId = 2,
                    RecommendServerAuto = true,
                },
            ],
            GameServers = [
                new()
                {
                    // The other server names the unlisted group 99 and has an unreadable time; the
                    // mapping must get through both.
                    VirtualGameServerId = 7,
                    GroupId = 21,
                    ProxyServer = "127.0.0.1",
                    ProxyServerPort = 4530,
                    Recommendable = true,
                    OpenTime = "2026-01-02T10:00:00+09:00",
                },
                new() { VirtualGameServerId = 8, GroupId = 99, OpenTime = "soon" }],
        });
        Assert.Equal(
            ["West: 10", "SERVER_REGION_2: 20 21"],
            regions.Select(r => $"{r.Name}: {string.Join(' ', r.GameServerGroupList.Select(g => g.GroupId))}")
        );
        var group = regions[1].GetGameServerGroup(21)!;
        var gameServer = Assert.Single(group.GameServerList);
        // The opening time keeps the clock time as written, 10:00, and is not converted from
        // +09:00.
        Assert.Equal(
            ("127.0.0.1:4530", new DateTime(2026, 1, 2, 10, 0, 0), true),
            (gameServer.ServerAddress, gameServer.OpenTime, group.Recommendable)
        );
        Assert.Empty(RestVoMapper.ToVo(new GameServersResponse()));
    }

    [Fact]
    public void Languages_and_notices_are_read()
    {
        // Language 1 comes twice: the later entry replaces "a", and its missing address becomes an
        // empty string.
        var languages = RestVoMapper.ToLanguageMap(
            new() { SupportedLanguages = [new() { LanguageId = 1, MaintenanceInfoUrl = "a" }, new() { LanguageId = 1 }] }
        );
        Assert.Equal(new() { [1] = "" }, languages);
        var id = Guid.NewGuid();
        var notice = Assert.Single(
            RestVoMapper.ToVo([
                new AnnouncementsResponse.AnnouncementItem
                {
                    // Format "N" has no hyphens, so the mapper must accept an id of 32 bare
                    // digits.
                    AnnouncementId = id.ToString("N"),
                    StartTime = "2026-01-02T10:00:00Z",
                    EndTime = "2026-02-02T10:00:00+01:00",
                    SortNo = 3,
                },
            ])
        );
        Assert.Equal((id, 3, TimeSpan.FromHours(1)), (notice.Id, notice.SortNo, notice.EndTime.Offset));
        // A notice with nothing but a title must still be mapped, despite its missing id and
        // times.
        Assert.Equal("Fair", Assert.Single(RestVoMapper.ToVo([new AnnouncementsResponse.AnnouncementItem { Title = "Fair" }])).Title);
    }

    /// <summary>
    /// The known names are matched in any case, and what follows the slash is dropped. An unknown
    /// system takes the fallback name and keeps its whole text as the version.
    /// </summary>
    [Theory]
    [InlineData("Android OS 14 / API-34 (UP1A)", "Android", "14")]
    [InlineData("ios  17.2 ", "iOS", "17.2")]
    [InlineData("Debian 12", "Linux", "Debian 12")]
    [InlineData(null, "Linux", "")]
    public void The_operating_system_is_split_into_name_and_version(string? system, string name, string version) =>
        Assert.Equal((name, version), TelemetryDevice.SplitOperatingSystem(system, "Linux"));

    /// <summary>
    /// Halves go to the even number: 12.5 becomes 12 and 37.5 becomes 38. A negative level gives 0.
    /// </summary>
    [Theory]
    [InlineData(.125f, "12")]
    [InlineData(.375f, "38")]
    [InlineData(1, "100")]
    [InlineData(-1, "0")]
    public void The_battery_level_is_reported_in_percent(float level, string expected) =>
        Assert.Equal(expected, TelemetryDevice.BatteryLevelText(level));

    /// <summary>
    /// An interval of zero or less is never due, even at second 3 for -1. Otherwise the second must
    /// be a multiple of the interval: 6 fits 3, 7 doesn't.
    /// </summary>
    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(-1, 3, false)]
    [InlineData(3, 6, true)]
    [InlineData(3, 7, false)]
    public void Status_samples_are_only_due_at_their_interval(int interval, int second, bool expected) =>
        Assert.Equal(expected, RestVoMapper.ToVo(new SystemSettingResponse { StatusLoggingInterval = interval }).IsStatusSampleDue(second));

    [Fact]
    public void A_status_sample_describes_the_device()
    {
        // Status samples go to the address from the system settings, not to the one set in the
        // constructor.
        CsConfiguration.Instance.SystemSetting = RestVoMapper.ToVo(new SystemSettingResponse { StatusLoggingUrl = "http://status.test" });
        server.Answers.Enqueue((204, ""));
        Assert.IsType<TelemetryResponse>(Send(new StatusLoggingRequest { Ping = "12" }));
        Assert.StartsWith(
            """POST http://status.test/api/v1/telemetry/status-samples application/json|| application/json {"ping":"12",""",
            server.Requests[0]
        );
        Assert.Contains("\"brand\":\"Android\"", server.Requests[0]);
        Assert.DoesNotContain("acceptedStatusCodes", server.Requests[0]);
    }
}
