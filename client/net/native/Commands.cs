/*
 * Defines the requests the client can send to the platform and the responses it reads back. A
 * command passes its wire name to the base constructor and, if it has data, writes it in
 * AddMembers while Run builds the request. When the answer arrives, the base class creates the
 * paired response type, whose Handle calls HandleBody only for result 0. A missing key or a value
 * of the wrong type makes HandleBody throw, and the command then finishes with kResult_Error and
 * the exception in its error.
 */
using System.Text.Json.Nodes;

namespace Mrvn;

// The platform's commands, each with its response. A command's members are written in the order given here.

public class BatteryStatusNACommand() : NativeApiCommand<BatteryStatusNAResponse>("BatteryStatus");

public class BatteryStatusNAResponse : NativeApiResponse
{
    public string? BatteryStatus { get; private set; }
    public string? ChargeType { get; private set; }

    /// <summary>
    /// Both members are read before either property is set, so a missing key leaves both null. The
    /// key must be there, but its value may be JSON's null, which is stored as null.
    /// </summary>
    protected override void HandleBody() => (BatteryStatus, ChargeType) = (Text("batteryStatus"), Text("chargeType"));
}

public class NetworkStatusNACommand() : NativeApiCommand<NetworkStatusNAResponse>("NetworkStatus");

public class NetworkStatusNAResponse : NativeApiResponse
{
    public string? NetworkType { get; private set; }
    public string? SignalStrength { get; private set; }

    protected override void HandleBody() => (NetworkType, SignalStrength) = (Text("networkType"), Text("signalStrength"));
}

public class CsAuthServerInfoNACommand() : NativeApiCommand<CsAuthServerInfoNAResponse>("AuthServerInfo");

public class CsAuthServerInfoNAResponse : NativeApiResponse
{
    public int PlatformId { get; private set; }
    public int BuildNo { get; private set; }
    public string? GateServerApiUrl { get; private set; }
    public string? ClientVersion { get; private set; }

    /// <summary>
    /// The two numbers may come as JSON numbers or as text: 3 and "3" both give 3, while null or
    /// "3a" throws. The wire name of ClientVersion is versionName, so the two can't be matched by
    /// name.
    /// </summary>
    protected override void HandleBody() =>
        (PlatformId, BuildNo, GateServerApiUrl, ClientVersion) = (
            Number("platformId"),
            Number("buildNo"),
            Text("gateServerApiUrl"),
            Text("versionName")
        );
}

// Sign-in with an external account

public class LoginWithSolvarineNACommand() : NativeApiCommand<LoginWithSolvarineNAResponse>("LoginWithSolvarine");

public class LoginWithSolvarineNAResponse : NativeApiResponse
{
    /// <summary>
    /// Arrives as an ordinary response: with {"result":101} HandleBody is skipped and the
    /// properties stay null, yet the command's own result is kResult_OK because the response could
    /// be processed. Callers therefore have to compare response.result with this value; isAllOK is
    /// false, but doesn't tell a cancellation from other failures.
    /// </summary>
    public const int kResult_Canceled = 101;

    public string? solvarineUserId { get; private set; }
    /// <summary>
    /// Masked in traces by its wire name. If the key in HandleBody changes, JsonUtil.s_secrets must
    /// change with it, or the value shows up in logs; the same goes for facebookUserId,
    /// googleUserId and userAccessToken.
    /// </summary>
    public string? solvarinePrivateKey { get; private set; }

    protected override void HandleBody() => (solvarineUserId, solvarinePrivateKey) = (Text("solvarineUserId"), Text("solvarinePrivateKey"));
}

public class LoginWithFacebookNACommand() : NativeApiCommand<LoginWithFacebookNAResponse>("LoginWithFacebook");

public class LoginWithFacebookNAResponse : NativeApiResponse
{
    public const int kResult_Canceled = 101;

    public string? facebookAppId { get; private set; }
    public string? facebookUserId { get; private set; }

    protected override void HandleBody() => (facebookAppId, facebookUserId) = (Text("facebookAppId"), Text("facebookUserId"));
}

public class LoginWithGoogleNACommand() : NativeApiCommand<LoginWithGoogleNAResponse>("LoginWithGoogle");

public class LoginWithGoogleNAResponse : NativeApiResponse
{
    public const int kResult_Canceled = 101;

    public string? googleUserId { get; private set; }

    protected override void HandleBody() => googleUserId = Text("googleUserId");
}

// Links of a sharing event

/// <summary>The event data that all three commands contain.</summary>
public abstract class DynamicLinkNACommand<TResponse>(string sCommand) : NativeApiCommand<TResponse>(sCommand)
    where TResponse : NativeApiResponse, new()
{
    public int EventId { get; set; }
    public int VirtualGameServerId { get; set; }
    public string? HeroId { get; set; }
    public string? AuthUrl { get; set; }

    /// <summary>
    /// AddContent is called before authUrl is written to keep the wire order: cmd, eventId,
    /// virtualGameServerId, heroId, then the subclass's members, then authUrl. A property left null
    /// is still sent, as a key with JSON's null.
    /// </summary>
    protected override void AddMembers(JsonObject jo)
    {
        jo["eventId"] = EventId;
        jo["virtualGameServerId"] = VirtualGameServerId;
        jo["heroId"] = HeroId;
        AddContent(jo);
        jo["authUrl"] = AuthUrl;
    }

    /// <summary>
    /// Does nothing by default, so a command without an override sends authUrl straight after
    /// heroId.
    /// </summary>
    protected virtual void AddContent(JsonObject jo) { }
}

public class FirebaseDynamicLinkNACommand() : DynamicLinkNACommand<FirebaseDynamicLinkNAResponse>("FirebaseDynamicLink")
{
    public string? Content { get; set; }
    public string? AppStoreId { get; set; }

    /// <summary>
    /// A tuple assignment stores from left to right, so content is added before appStoreId.
    /// </summary>
    protected override void AddContent(JsonObject jo) => (jo["content"], jo["appStoreId"]) = (Content, AppStoreId);
}

public class FirebaseDynamicLinkNAResponse : NativeApiResponse;

public class FirebaseDynamicLinkReceiveNACommand()
    : DynamicLinkNACommand<FirebaseDynamicLinkReceiveNAResponse>("FirebaseDynamicLinkReceive");
public class FirebaseDynamicLinkReceiveNAResponse : NativeApiResponse;

public class FirebaseDynamicLinkRewardNACommand() : DynamicLinkNACommand<FirebaseDynamicLinkRewardNAResponse>("FirebaseDynamicLinkReward");
public class FirebaseDynamicLinkRewardNAResponse : NativeApiResponse;

/// <summary>
/// The wire name is spelled HelpShift, unlike the class name, so it can't be derived from the type.
/// </summary>
public class HelpshiftNACommand() : NativeApiCommand<HelpshiftNAResponse>("HelpShift")
{
    /// <summary>Only here is this number a text.</summary>
    public string? VirtualGameServerId { get; set; }
    public string? HeroId { get; set; }
    /// <summary>An <see cref="EnHelpshiftType"/>.</summary>
    public int ProcessType { get; set; }

    protected override void AddMembers(JsonObject jo)
    {
        jo["virtualGameServerId"] = VirtualGameServerId;
        jo["heroId"] = HeroId;
        jo["processType"] = ProcessType;
    }
}

public class HelpshiftNAResponse : NativeApiResponse;

// Reports to the operator

public class LogEventNACommand() : NativeApiCommand<LogEventNAResponse>("LogEvent")
{
    public string? Name { get; set; }
    public string? Value { get; set; }

    protected override void AddMembers(JsonObject jo)
    {
        jo["name"] = Name;
        jo["value"] = Value;
    }
}

public class LogEventNAResponse : NativeApiResponse;

public class LoggingNACommand() : NativeApiCommand<LoggingNAResponse>("Logging")
{
    public string? Content { get; set; }

    protected override void AddMembers(JsonObject jo)
    {
        jo["content"] = Content;
        // Read from the settings each time the content is built, which happens in Run and again in
        // Trace. Without settings the url is sent as null instead of throwing, and a trace shows
        // the values current at that moment, not necessarily those sent.
        jo["url"] = CsConfiguration.Instance.SystemSetting?.LoggingUrl;
    }
}

public class LoggingNAResponse : NativeApiResponse;

public class StatusLoggingNACommand() : NativeApiCommand<StatusLoggingNAResponse>("StatusLogging")
{
    public string? ping { get; set; }
    public string? frameRate { get; set; }
    public string? UserId { get; set; }
    public string? HeroId { get; set; }

    protected override void AddMembers(JsonObject jo)
    {
        jo["userId"] = UserId;
        jo["heroId"] = HeroId;
        jo["ping"] = ping;
        jo["frameRate"] = frameRate;
        // Takes the address for status reports, a different setting from the one LoggingNACommand
        // uses.
        jo["url"] = CsConfiguration.Instance.SystemSetting?.StatusLoggingUrl;
    }
}

public class StatusLoggingNAResponse : NativeApiResponse;

// The store

public class StoreKitInitNACommand() : NativeApiCommand<StoreKitInitNAResponse>("StoreKitInit")
{
    public string? PublicKey { get; set; }

    protected override void AddMembers(JsonObject jo) => jo["publicKey"] = PublicKey;
}

public class StoreKitInitNAResponse : NativeApiResponse
{
    public const int kResult_Cancled = 101;
}

public class StoreKitGetProductsNACommand() : NativeApiCommand<StoreKitGetProductsNAResponse>("StoreKitGetProducts")
{
    /// <summary>The store's own product IDs.</summary>
    public string[] Products { get; set; } = [];

    /// <summary>
    /// Sends one text instead of a JSON array: ["a", "b"] becomes "a/b". A product ID must
    /// therefore not contain a slash itself.
    /// </summary>
    protected override void AddMembers(JsonObject jo) => jo["products"] = string.Join('/', Products);
}

/// <summary>Writes the store's prices into the game data.</summary>
public class StoreKitGetProductsNAResponse : NativeApiResponse
{
    public const int kResult_Cancled = 101;

    /// <summary>
    /// Runs inside Handle, so the prices are in the game data before the command raises Finished.
    /// Each price is written as soon as it is read; if a later entry throws, the earlier products
    /// keep their new prices although the command ends with kResult_Error.
    /// </summary>
    protected override void HandleBody()
    {
        var products = JsonUtil.GetArrayProperty(content, "products") ?? throw new InvalidOperationException("products is null.");
        foreach (var jo in products)
        {
            var sProductId = JsonUtil.GetStringProperty(jo, "productId");
            var sPrice = JsonUtil.GetStringProperty(jo, "price");
            // Cash products without an InAppProduct are passed over by the null check. A store ID
            // that no cash product uses is skipped below and is not an error.
            var csCashProduct = CsGameData.Instance.CashProductList.Find(product => product.InAppProduct?.InAppProductKey == sProductId);
            if (csCashProduct == null)
                continue;
            // A matched product must have a price entry to write to. Without one the exception
            // stops the loop, so the entries after it are not read.
            var csPrice = csCashProduct.InAppProduct.GetInAppProductPrice()
                ?? throw new InvalidOperationException($"{sProductId} has no price for this store.");
            csPrice.DisplayPrice = sPrice!;
        }
    }
}

public class StoreKitPurchaseNACommand() : NativeApiCommand<StoreKitPurchaseNAResponse>("StoreKitPurchase")
{
    public string AuthServerUrl { get; set; } = "";
    public string UserAccessToken { get; set; } = "";
    public int VirtualGameServerId { get; set; }
    public string HeroId { get; set; } = "";
    public string ProductId { get; set; } = "";
    public string LogId { get; set; } = "";

    /// <summary>
    /// Some wire names differ from the properties: AuthServerUrl goes out as url and LogId as
    /// developerPayload. The server ID is written as a number here, while HelpshiftNACommand sends
    /// it as text.
    /// </summary>
    protected override void AddMembers(JsonObject jo)
    {
        jo["url"] = AuthServerUrl;
        jo["userAccessToken"] = UserAccessToken;
        jo["virtualGameServerId"] = VirtualGameServerId;
        jo["heroId"] = HeroId;
        jo["productId"] = ProductId;
        jo["developerPayload"] = LogId;
    }
}

public class StoreKitPurchaseNAResponse : NativeApiResponse
{
    public const int kResult_Canceled = 101;

    public string? logId { get; private set; }

    /// <summary>
    /// Stays null when the purchase was cancelled or failed, since this only runs for result 0.
    /// </summary>
    protected override void HandleBody() => logId = Text("logId");
}
