/*
 * Defines the error report and the status sample, which describe the device by themselves.
 * Constructing one fills the device fields through TelemetryDevice, and a status sample then adds
 * battery and network. The creator sets only what remains, such as the content or the hero, and
 * sends it like any other request. The request object is its own payload, so its public fields are
 * what the body is made from.
 */
using System.Globalization;
using System.Text.Json.Serialization;

namespace Mrvn.Rest.Contracts;

/// <summary>A report that nobody waits for.</summary>
public abstract class TelemetryRequestBase : RestRequestBase<TelemetryResponse>
{
    public override string Method => "POST";
    /// <summary>
    /// Only 204 counts as success; RestClient reports any other status as an error. The attribute
    /// keeps this property out of the body, because the request itself is serialized.
    /// </summary>
    [JsonIgnore] public override int[] AcceptedStatusCodes => [204];
    protected override object RequestPayload => this;
}

public class TelemetryResponse : RestResponseBase;

/// <summary>A report that starts with a description of the device.</summary>
public abstract class TelemetryDeviceRequestBase : TelemetryRequestBase
{
    public string? AppId;
    public string? Udid;
    public string? Brand;
    public string? Model;
    public string? OsName;
    public string? OsVersion;
    public string? Version;
    public string? VersionCode;
    public string? Language;
    public string? Country;
    public string? CpuUsage;
    public string? FreeMemory;

    /// <summary>
    /// Runs before the constructor of the derived class, so the values are those at creation, not
    /// at sending.
    /// </summary>
    protected TelemetryDeviceRequestBase() => TelemetryDevice.Fill(this);
}

/// <summary>An error in the client.</summary>
public class LoggingRequest : TelemetryDeviceRequestBase
{
    public const string kPath = "/api/v1/telemetry/logs";

    public int ServiceId;
    public string? Content;

    public override RestServiceKind Service => RestServiceKind.Log;
    public override string BuildPath() => kPath;
}

/// <summary>A sample of how the game is currently running.</summary>
public class StatusLoggingRequest : TelemetryDeviceRequestBase
{
    public const string kPath = "/api/v1/telemetry/status-samples";

    public string? Ping;
    public string? FrameRate;
    public string? BatteryStatus;
    public string? ChargeType;
    public string? NetworkType;
    public string? SignalStrength;
    public string? UserId;
    public string? HeroId;

    public StatusLoggingRequest() => TelemetryDevice.FillNetwork(this);

    public override RestServiceKind Service => RestServiceKind.StatusLog;
    public override string BuildPath() => kPath;
}

/// <summary>Describes the device for the reports.</summary>
public static class TelemetryDevice
{
    /// <summary>
    /// The widths count UTF-16 characters; Clamp cuts off what exceeds them.
    /// </summary>
    const int kWidthAppId = 50;
    const int kWidthUdid = 50;
    const int kWidthModel = 20;
    const int kWidthShort = 20;
    const string c_strUnknown = "unknown";

    public static void Fill(TelemetryDeviceRequestBase request)
    {
        // The system text holds name and version together, so it is split before each part is cut
        // to its own width.
        var (strOsName, strOsVersion) = SplitOperatingSystem(Device.System, Device.Platform);
        var (strLanguage, strCountry) = SplitLocale(Device.Language, Device.Country);
        request.AppId = Clamp(AuthSettings.BundleIdentifier, kWidthAppId);
        request.Udid = Clamp(DeviceId(), kWidthUdid);
        request.Brand = Clamp(BrandText(), kWidthShort);
        request.Model = Clamp(Device.Model, kWidthModel);
        request.OsName = Clamp(strOsName, kWidthShort);
        request.OsVersion = Clamp(strOsVersion, kWidthShort);
        request.Version = request.VersionCode = Clamp(Device.Version, kWidthShort);
        request.Language = Clamp(strLanguage, kWidthShort);
        request.Country = Clamp(strCountry, kWidthShort);
        // Neither value is measured here.
        request.CpuUsage = request.FreeMemory = c_strUnknown;
    }

    public static void FillNetwork(StatusLoggingRequest request)
    {
        (request.BatteryStatus, request.ChargeType) = (BatteryLevelText(), ChargeTypeText());
        (request.NetworkType, request.SignalStrength) = NetworkTexts();
    }

    // A random ID for this installation; it reveals nothing about the machine.
    static string DeviceId()
    {
        // The ID is created on first use and then read from the settings. Another key would make
        // every installation look new. Its 32 hexadecimal digits fit the width of 50.
        const string c_strKey = "DeviceId";
        if (!Settings.Has(c_strKey))
            Settings.Set(c_strKey, Guid.NewGuid().ToString("N"));
        return Settings.GetString(c_strKey);
    }

    /// <summary>
    /// "iOS 17.1" gives iOS and 17.1, and "Android OS 13 / API-33" gives Android and 13, because
    /// the text is cut at the first " /". Anything else is reported whole as the version, with the
    /// platform as the name; null gives an empty version.
    /// </summary>
    public static (string Name, string Version) SplitOperatingSystem(string? strSystem, string strPlatform)
    {
        strSystem ??= "";
        if (strSystem.StartsWith("iOS ", StringComparison.OrdinalIgnoreCase))
            return ("iOS", strSystem[4..].Trim());
        return strSystem.StartsWith("Android OS ", StringComparison.OrdinalIgnoreCase)
            ? ("Android", strSystem[11..].Split(" /")[0].Trim())
            : (strPlatform, strSystem);
    }

    /// <summary>
    /// Each part is checked separately and must have two letters: "en" passes, while "fil" becomes
    /// unknown. "iv" is excluded because .NET uses it for the invariant culture, which is no real
    /// language.
    /// </summary>
    public static (string Language, string Country) SplitLocale(string strLanguage, string strCountry) =>
        (strLanguage.Length == 2 && strLanguage != "iv" ? strLanguage : c_strUnknown, strCountry.Length == 2 ? strCountry : c_strUnknown);

    /// <summary>
    /// Null becomes an empty text. With a width of 20, a text of 25 characters keeps its first 20.
    /// </summary>
    public static string Clamp(string? strText, int nWidth) =>
        string.IsNullOrEmpty(strText) ? "" : strText.Length > nWidth ? strText[..nWidth] : strText;

    public static string BrandText() => "Android";

    /// <summary>In whole percent; 0 without a battery.</summary>
    public static string BatteryLevelText() => BatteryLevelText(Device.BatteryLevel);

    /// <summary>
    /// A negative level means that there is none to report. Otherwise the level is a fraction:
    /// 0.876 becomes 87.6 and is rounded to 88, and 1.02 is limited to 100.
    /// </summary>
    internal static string BatteryLevelText(float flLevel) =>
        flLevel < 0 ? "0" : Math.Clamp((int)Math.Round(flLevel * 100), 0, 100).ToString(CultureInfo.InvariantCulture);

    public static string ChargeTypeText() => Device.Charge switch
    {
        Charge.Charging or Charge.Full => "AC",
        Charge.Discharging => "unplugged",
        _ => c_strUnknown,
    };

    /// <summary>
    /// The signal strength is a fixed text for each kind of network, not a measurement.
    /// </summary>
    public static (string Type, string SignalStrength) NetworkTexts() => Device.Network switch
    {
        Network.Local => ("WIFI", "3"),
        Network.Carrier => ("3G", "0"),
        _ => (c_strUnknown, "0"),
    };
}
