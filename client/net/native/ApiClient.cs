using System.Text.Json.Nodes;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn;

/// <summary>
/// The native client of a desktop machine. It responds in the frame after the request, as the bridge expects: with the real state of the
/// device, with links that are shared by copying them, and with a test store in which every purchase succeeds and costs nothing. It
/// supports no external accounts and says so.
/// </summary>
public class ApiClient
{
    const string c_strInvitedBy = "InvitedBy";

    readonly Queue<(int Frame, string Envelope, Action<string> OnResponse)> _answers = [];
    long _tokens;

    public ApiClient() => App.Current.Every(Phase.Start, Deliver);

    public static ApiClient getInstance() => App.Single<ApiClient>();

    /// <summary>Lets every external sign-in succeed as this user, for tests.</summary>
    public string? TestIdentity { get; set; }

    /// <summary>External sign-ins are available.</summary>
    public bool HasSignIns => TestIdentity != null;

    /// <summary>Returns the token that the response will carry.</summary>
    public virtual long request(string sContent, Action<string> onResponse)
    {
        var jo = JsonNode.Parse(sContent)!.AsObject();
        var envelope = new JsonObject { ["asyncToken"] = ++_tokens, ["content"] = Answer((string)jo["cmd"]!, jo).ToJsonString() };
        _answers.Enqueue((Time.Frame, envelope.ToJsonString(), onResponse));
        return _tokens;
    }

    void Deliver()
    {
        while (_answers.TryPeek(out var answer) && answer.Frame < Time.Frame)
        {
            _answers.Dequeue();
            try
            {
                answer.OnResponse(answer.Envelope);
            }
            catch (Exception failure)
            {
                Log.Failure(failure, this);
            }
        }
    }

    protected virtual JsonObject Answer(string sCommand, JsonObject request) => sCommand switch
    {
        "BatteryStatus" => Success(("batteryStatus", TelemetryDevice.BatteryLevelText()), ("chargeType", TelemetryDevice.ChargeTypeText())),
        "NetworkStatus" => NetworkStatus(TelemetryDevice.NetworkTexts()),
        "AuthServerInfo" => ServerInfo(CsConfiguration.Instance),
        "LoginWithGoogle" => SignIn("googleUserId"),
        "LoginWithFacebook" => SignIn("facebookAppId", "facebookUserId"),
        "LoginWithSolvarine" => SignIn("solvarineUserId", "solvarinePrivateKey"),
        "StoreKitInit" => Success(),
        "StoreKitGetProducts" => Success(("products", Products((string)request["products"]!))),
        "StoreKitPurchase" => Success(("logId", (string?)request["developerPayload"])),
        "FirebaseDynamicLink" => Share((string?)request["content"], (string?)request["authUrl"], (string?)request["heroId"]),
        "FirebaseDynamicLinkReward" => TellWhoInvited((int)request["eventId"]!, (string?)request["heroId"]),
        // Nothing collects these here, and who invited the player is reported together with the reward.
        "LogEvent" or "Logging" or "StatusLogging" or "FirebaseDynamicLinkReceive" => Success(),
        "HelpShift" => OpenSupportPage((EnHelpshiftType)(int)request["processType"]!),
        _ => Failure($"unknown command {sCommand}"),
    };

    static JsonObject Success(params (string Name, JsonNode? Value)[] members)
    {
        var jo = new JsonObject { ["result"] = NativeApiResponse.kResult_OK };
        foreach (var (name, value) in members)
            jo[name] = value;
        return jo;
    }

    static JsonObject Failure(string strMessage) => new() { ["result"] = NativeApiResponse.kResult_Error, ["errMsg"] = strMessage };

    static JsonObject NetworkStatus((string Type, string SignalStrength) texts) =>
        Success(("networkType", texts.Type), ("signalStrength", texts.SignalStrength));

    static JsonObject ServerInfo(CsConfiguration configuration) => Success(
        ("platformId", (int)configuration.PlatformId), ("buildNo", configuration.BuildNo),
        ("gateServerApiUrl", configuration.GateServerApiUrl), ("versionName", configuration.ClientVersion));

    JsonObject SignIn(params string[] names) => HasSignIns
        ? Success([.. names.Select(name => (name, (JsonNode?)TestIdentity))])
        : Failure("This device doesn't support this sign-in.");

    /// <summary>On a desktop, copied text can be pasted into any message.</summary>
    static JsonObject Share(string? strContent, string? strServer, string? strHeroId)
    {
        if (string.IsNullOrEmpty(strServer))
            return Failure("The server has no address to share.");
        var link = new Uri($"{strServer}/invitations/{strHeroId}");
        App.Current.Input.Clipboard.Write($"{strContent}\n{link}".TrimStart());
        CsGameEventUIToUI.Instance.OnEventToastMessage(
            EnToastType.Normal,
            CsConfiguration.Instance.GetString(link.IsLoopback ? "A166_TXT_COPIED_HERE" : "A166_TXT_COPIED")
        );
        return Success();
    }

    /// <summary>The hero whose link brought the player here, kept until the server has been told.</summary>
    public static string? InvitedBy
    {
        get => Settings.GetString(c_strInvitedBy);
        set => Settings.Set(c_strInvitedBy, value ?? "");
    }

    // The reward arrives by mail.
    static JsonObject TellWhoInvited(int nEventId, string? strHeroId)
    {
        if (InvitedBy is { Length: > 0 } strSender)
            RestService.Instance.Send(
                new SharingEventRewardRequest
                {
                    EventId = nEventId,
                    HeroId = strHeroId,
                    SenderHeroId = strSender,
                },
                _ => InvitedBy = null,
                null
            );
        return Success();
    }

    /// <summary>
    /// The support page of the server's operator. The player is shown the address instead of an opened page, because the first notice
    /// appears unasked.
    /// </summary>
    static JsonObject OpenSupportPage(EnHelpshiftType enType)
    {
        var setting = CsConfiguration.Instance.SystemSetting;
        if ((enType == EnHelpshiftType.CS ? setting?.CsUrl : setting?.HelpshiftUrl) is not { Length: > 0 } strUrl)
            return Failure("This server has no support desk.");
        CsGameEventUIToUI.Instance.OnEventOpenWebView(strUrl);
        return Success();
    }

    // The test store uses the prices that the game data already shows.
    static JsonArray Products(string strProductIds) =>
        new([
            .. strProductIds
                .Split('/', StringSplitOptions.RemoveEmptyEntries)
                .Select(strId => new JsonObject
    {
        ["productId"] = strId,
        ["price"] = CsGameData
            .Instance.CashProductList.Find(product => product.InAppProduct?.InAppProductKey == strId)
            ?.InAppProduct.GetInAppProductPrice()
            ?.DisplayPrice
            ?? "0",
    })]);
}
