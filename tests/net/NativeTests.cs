/*
 * Runs the native commands against an in-process ApiClient and checks their answers, traces and
 * failures, along with some UI and text helpers that need a running app. The constructor starts an
 * app whose log lines go into a list that the tests can read. Most command tests go through Run,
 * which starts a command and steps the app by one frame to let it finish. Tests that need other
 * answers or settings must replace them before the command runs, since the client and the
 * configuration are shared through the app.
 */
using System.Text.Json.Nodes;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;
using Tests;

namespace Mrvn.Tests;

public class NativeTests : ClientTest
{
    /// <summary>A native client that responds with a text given by the test.</summary>
    sealed class Scripted(string answer) : ApiClient
    {
        /// <summary>
        /// Ignores the command and the request, and parses the text anew on each call, so every
        /// caller gets its own object. The text must hold a JSON object, or this throws.
        /// </summary>
        protected override JsonObject Answer(string sCommand, JsonObject request) => JsonNode.Parse(answer)!.AsObject();
    }

    readonly List<string> log;

    public NativeTests() : this([]) { }

    /// <summary>
    /// A base constructor argument can't use instance fields, so the list is created by the public
    /// constructor and passed in. The logging callback and the log field then share the same list.
    /// </summary>
    NativeTests(List<string> lines)
        : base(new() { Sources = [new FolderSource(ContentFolder.Home)], Log = line => lines.Add(line.Text) }) => log = lines;

    /// <summary>
    /// Checks the timing as well as the result: Run must leave the command running with no callback
    /// yet, and one App.Step must raise Finished exactly once. Answering at once or a frame late
    /// fails here. The command is returned so that callers can inspect its response.
    /// </summary>
    T Run<T>(T command) where T : NativeApiCommand
    {
        var nFinished = 0;
        command.Finished += (_, _) => nFinished++;
        command.Run();
        Assert.Equal((0, true), (nFinished, command.running));
        App.Step();
        Assert.Equal((1, true), (nFinished, command.finished));
        return command;
    }

    [Fact]
    public void Every_command_is_answered_one_frame_later()
    {
        CsConfiguration.Instance.SystemSetting = RestVoMapper.ToVo(new SystemSettingResponse { LoggingUrl = "http://log" });
        // External_sign_ins_need_a_service sets neither this identity nor the system settings, and
        // its sign-in fails.
        ApiClient.getInstance().TestIdentity = "me";
        NativeApiCommand[] commands = [
            new BatteryStatusNACommand(), new NetworkStatusNACommand(), new CsAuthServerInfoNACommand(), new LoginWithSolvarineNACommand(),
            new LoginWithFacebookNACommand(), new LoginWithGoogleNACommand(), new FirebaseDynamicLinkReceiveNACommand(),
            new FirebaseDynamicLinkRewardNACommand(), new LogEventNACommand(), new LoggingNACommand(), new StatusLoggingNACommand(),
            new StoreKitInitNACommand(),
            new StoreKitGetProductsNACommand { Products = ["a", "b"] },
            new StoreKitPurchaseNACommand { LogId = "log-1" },
        ];
        Assert.All(commands, command => Assert.True(Run(command).isAllOK, command.Trace()));
        // The purchase has to stay last in the array, because it is picked by position to check
        // that its LogId comes back in the response.
        Assert.Equal("log-1", ((StoreKitPurchaseNAResponse)commands[^1].response!).logId);
        // Commands that this device doesn't support are refused, not ignored.
        Assert.All<NativeApiCommand>([new FirebaseDynamicLinkNACommand(), new HelpshiftNACommand()], command =>
            Assert.Equal((true, false), (Run(command).isOK, command.isAllOK))
        );
        // A command can be run only once; starting a finished one throws.
        Assert.Throws<InvalidOperationException>(commands[0].Run);
    }

    [Fact]
    public void External_sign_ins_need_a_service() => Assert.False(Run(new LoginWithGoogleNACommand()).isAllOK);

    /// <summary>
    /// isOK tells whether the answer could be read, isAllOK whether the command also succeeded.
    /// Result 101 is readable without a googleUserId, so isOK holds and there is no error. With
    /// result 0 the id is required, and its absence becomes the command's error instead of an
    /// exception thrown at the caller.
    /// </summary>
    [Theory]
    [InlineData("""{"result":101,"errMsg":null}""", true, 101, null)]
    [InlineData("""{"result":0}""", false, 0, "JSON 对象里没有该键：googleUserId")]
    [InlineData("{}", false, 0, "JSON 对象里没有该键：result")]
    [InlineData("""{"result":null}""", false, 0, "result is not of type Int32.")]
    public void A_malformed_response_is_reported_as_an_error(string answer, bool isOK, int result, string? error)
    {
        // Has to come before Run, so that the command gets the scripted answer.
        App.SetSingle<ApiClient>(new Scripted(answer));
        var command = Run(new LoginWithGoogleNACommand());
        Assert.Equal(
            (isOK, result, error, null),
            (command.isOK, command.response!.result, command.error?.Message, command.response.errorMessage)
        );
        Assert.False(command.isAllOK);
    }

    /// <summary>
    /// The commands are created before the test class and its app exist, so their constructors
    /// can't depend on either. Unset members still appear, as null, "" or 0, and the products are
    /// joined with slashes.
    /// </summary>
    public static TheoryData<NativeApiCommand, string> Requests => new()
    {
        { new StoreKitGetProductsNACommand { Products = ["A", "B", "C"] }, """{"cmd":"StoreKitGetProducts","products":"A/B/C"}""" },
        { new StoreKitInitNACommand(), """{"cmd":"StoreKitInit","publicKey":null}""" },
        { new StoreKitPurchaseNACommand { UserAccessToken = "token-1" },
            """{"cmd":"StoreKitPurchase","url":"","userAccessToken":"***","virtualGameServerId":0,"heroId":"","productId":"","developerPayload":""}"""
        },
        {
            new HelpshiftNACommand
            {
                VirtualGameServerId = "3",
                HeroId = "h",
                ProcessType = 2,
            },
            """{"cmd":"HelpShift","virtualGameServerId":"3","heroId":"h","processType":2}"""
        },
        {
            new FirebaseDynamicLinkNACommand
            {
                EventId = 1,
                VirtualGameServerId = 2,
                HeroId = "h",
                Content = "c",
                AppStoreId = "s",
                AuthUrl = "a",
            },
            """{"cmd":"FirebaseDynamicLink","eventId":1,"virtualGameServerId":2,"heroId":"h","content":"c","appStoreId":"s","authUrl":"a"}"""
        },
    };

    /// <summary>
    /// Compares the whole text, so the order of members counts, and "token-1" must show up only as
    /// "***". The command isn't run for this.
    /// </summary>
    [Theory, MemberData(nameof(Requests))]
    public void A_request_has_its_members_in_order_and_its_trace_hides_secrets(NativeApiCommand command, string expected) =>
        Assert.Equal(expected, command.TraceRequestContent());

    [Fact]
    public void Without_a_native_client_a_command_never_finishes()
    {
        // This second app has an empty isNativeBuild and writes to the same list as the first,
        // which is why its message can be looked up in log.
        using var bare = new App(
            new() { Sources = [new TextSource { ["PubKit/Config.txt"] = "<PubKit isNativeBuild=''/>" }], Log = line => log.Add(line.Text) }
        );
        bare.Do(() =>
        {
            var command = new BatteryStatusNACommand();
            command.Run();
            // isAllOK is true here although no response has arrived, so it must be read together
            // with running or finished.
            Assert.True(command.running && command.isAllOK);
        });
        Assert.Contains("此功能可在原生构建中使用。", log);
    }

    [Fact]
    public void The_support_desk_opens_its_pages_but_the_notice_only_once()
    {
        var pages = new List<string>();
        CsGameEventUIToUI.Instance.EventOpenWebView += pages.Add;
        // Called before any settings are given, this must open nothing; otherwise "cs" would come
        // first in the list of pages.
        CsHelpshiftManager.Instance.DisplayHelpshift(EnHelpshiftType.CS);
        CsConfiguration.Instance.SystemSetting = RestVoMapper.ToVo(
            new SystemSettingResponse
            {
                HelpshiftSdkEnabled = true,
                HelpshiftWebViewEnabled = true,
                CsUrl = "cs",
                HelpshiftUrl = "notice",
            }
        );
        foreach (
            var enType in new[]
            {
                EnHelpshiftType.FirstAccessNotice,
                EnHelpshiftType.FirstAccessNotice,
                EnHelpshiftType.CS,
                EnHelpshiftType.CS,
            }
        )
            CsHelpshiftManager.Instance.DisplayHelpshift(enType);
        // Without an address, no page is opened.
        CsConfiguration.Instance.SystemSetting = RestVoMapper.ToVo(
            new SystemSettingResponse { HelpshiftSdkEnabled = true, HelpshiftWebViewEnabled = true }
        );
        // The notice was already shown above, so it is made due again. Without this line the
        // once-only rule would suppress it, and the missing address would not be tested.
        CsHelpshiftManager.Instance.DisplayNoticeFirstTime = true;
        CsHelpshiftManager.Instance.DisplayHelpshift(EnHelpshiftType.FirstAccessNotice);
        Assert.Equal(["notice", "cs", "cs"], pages);
    }

    [Fact]
    public void A_message_box_shows_its_text_and_closes()
    {
        _ = new Node("PopupLayer", new Node("RootCanvas"));
        var nClosed = 0;
        var box = UIMessageBox.Show("Read this.", (_, _) => nClosed++);
        Assert.Equal(("Read this.", true), (box.messageLabel.Text, box.opened));
        box.Get<UIButton>("Frame/Body/OKButton").button.Click();
        Assert.Equal((1, true), (nClosed, box.closed));
        // The click closes the box at once, but it lives on until the next step; in between,
        // opening it again must throw.
        Assert.Throws<InvalidOperationException>(box.Open);
        App.Step();
        // The variable still holds the object, so this relies on the type's own == operator, which
        // treats a destroyed box as null. Assert.Null looks at the reference and would fail.
        Assert.True(box == null);
    }

    [Fact]
    public void A_text_is_encrypted_with_the_devices_pass_phrase()
    {
        // Must run before the pass phrase is set, since it checks that encrypting without one
        // throws.
        Assert.Throws<InvalidOperationException>(() => Util.GetHashValue("x", "E"));
        Secrets.Set(Util.HashPassPhrase, "thirteen-char");
        // Despite its name the method is reversible: "E" encrypts and "D" decrypts. The umlaut and
        // the ß show that text beyond ASCII survives the round trip.
        var hidden = Util.GetHashValue("Grüße", "E");
        Assert.Equal("Grüße", Util.GetHashValue(hidden, "D"));
        Assert.ThrowsAny<Exception>(() => Util.GetHashValue("no Base64!", "D"));
    }
}
