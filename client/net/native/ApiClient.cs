using System.Text.Json.Nodes;
using Mrvn.Rest.Contracts;

namespace Mrvn;

/// <summary>
/// The native client of a desktop machine. It answers in the frame after the request, as the bridge expects: the device's
/// state for real, and a test store in which every purchase succeeds and costs nothing. It knows no outside accounts, links
/// or support desk and says so.
/// </summary>
public class ApiClient
{
    readonly Queue<(int Frame, string Envelope, Action<string> OnResponse)> _answers = [];
    long _tokens;

    public ApiClient() => App.Current.Every(Phase.Start, Deliver);

    public static ApiClient getInstance() => App.Single<ApiClient>();

    /// <summary>Lets every outside sign-in succeed as this user, for tests.</summary>
    public string? TestIdentity { get; set; }

    /// <summary>Somebody else can say who the player is.</summary>
    public bool HasSignIns => TestIdentity != null;

    /// <summary>Returns the token that the answer will carry.</summary>
    public long request(string sContent, Action<string> onResponse)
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
        // Nobody collects these here, and no link has brought the player.
        "LogEvent" or "Logging" or "StatusLogging" or "FirebaseDynamicLinkReceive" or "FirebaseDynamicLinkReward" => Success(),
        "FirebaseDynamicLink" => Failure("This device cannot share links."),
        "HelpShift" => Failure("This device has no support desk."),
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

    static JsonObject NetworkStatus((string Type, string SignalStrength) texts) => Success(("networkType", texts.Type), ("signalStrength", texts.SignalStrength));

    static JsonObject ServerInfo(CsConfiguration configuration) => Success(
        ("platformId", (int)configuration.PlatformId), ("buildNo", configuration.BuildNo),
        ("gateServerApiUrl", configuration.GateServerApiUrl), ("versionName", configuration.ClientVersion));

    JsonObject SignIn(params string[] names) => HasSignIns
        ? Success([.. names.Select(name => (name, (JsonNode?)TestIdentity))])
        : Failure("This device has no such sign-in.");

    // The test store asks the price that the game data show already.
    static JsonArray Products(string strProductIds) => new([.. strProductIds.Split('/', StringSplitOptions.RemoveEmptyEntries).Select(strId => new JsonObject
    {
        ["productId"] = strId,
        ["price"] = CsGameData.Instance.CashProductList.Find(product => product.InAppProduct.InAppProductKey == strId)?.InAppProduct.GetInAppProductPrice()?.DisplayPrice ?? "0",
    })]);
}
