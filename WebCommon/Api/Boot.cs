/*
 * Defines the GET requests that a client can send before login, and the records that their answers
 * are read into. A request class gives the service, path and query, and names its answer type
 * through the generic base class. The version check goes to the Gate service; the others derive
 * from ContentRequest, which fixes the Auth service and takes the path from its constructor. No
 * request here overrides RequestPayload, so BuildBody returns null, and a public field reaches the
 * server only if BuildPath or BuildQuery writes it into the address.
 */
namespace Mrvn.Rest.Contracts;

// What the client asks before anybody has logged in.

/// <summary>Asks whether this version is still supported, and where its servers are.</summary>
public class RiruzAvavVersionRequest : RestRequestBase<RiruzAvavVersionResponse>
{
    public int PlatformId;
    public string VersionName;
    public int BuildNo;

    public override RestServiceKind Service => RestServiceKind.Gate;
    public override string Method => "GET";
    public override string BuildPath() => "/api/v1/client-releases";
    /// <summary>
    /// Escape percent-encodes the name and turns null into an empty value. For example, 3, "1.0 b"
    /// and 7 give platformId=3&amp;versionName=1.0%20b&amp;buildNo=7.
    /// </summary>
    public override string BuildQuery() => $"platformId={PlatformId}&versionName={Escape(VersionName)}&buildNo={BuildNo}";
}

public class RiruzAvavVersionResponse : RestResponseBase
{
    public int FarmId;
    public string Name;
    /// <summary>The base address of the auth service.</summary>
    public string ServerUrl;
}

/// <summary>A request to the auth service that has no parameters except its path.</summary>
public abstract class ContentRequest<TResult>(string path) : RestRequestBase<TResult> where TResult : IRestMessage, new()
{
    public override RestServiceKind Service => RestServiceKind.Auth;
    public override string Method => "GET";
    /// <summary>
    /// Returns the constructor's path unchanged; a subclass with a variable part overrides this and
    /// appends to it.
    /// </summary>
    public override string BuildPath() => path;
}

public class SystemSettingRequest() : ContentRequest<SystemSettingResponse>("/api/v1/settings")
{
    /// <summary>The answer contains the seed of the asset encryption.</summary>
    public override bool CarriesCredentials => true;
}

/// <summary>
/// The field names in camel case are the JSON keys, so renaming a field cuts it off from its value.
/// A key that is missing from the answer raises no error: texts stay null, numbers 0 and flags
/// false.
/// </summary>
public class SystemSettingResponse : RestResponseBase
{
    public string AssetBundleUrl;
    public string TermsOfServiceUrl;
    public string PrivacyPolicyUrl;
    public string ClientVersion;
    public int ClientTextVersion;
    public int MetaDataVersion;
    public bool IsMaintenance;
    public string MaintenanceInfoUrl;
    public int RecommendGameServerId;
    public string LoggingUrl;
    public bool LoggingEnabled;
    public string StatusLoggingUrl;
    /// <summary>Seconds between two status samples; below 1 means none.</summary>
    public int StatusLoggingInterval;
    public string GooglePublicKey;
    public string AssetCryptoSeed;
    public bool HelpshiftSdkEnabled;
    public bool HelpshiftWebViewEnabled;
    public string HelpshiftUrl;
    public string AppStoreId;
    public string AuthUrl;
    public string CsUrl;
    public string HomepageUrl;
}

public class SupportedLanguagesRequest() : ContentRequest<SupportedLanguagesResponse>("/api/v1/languages");

public class SupportedLanguagesResponse : RestResponseBase
{
    public int DefaultLanguageId;
    public SupportedLanguageItem[] SupportedLanguages;

    public class SupportedLanguageItem : RestMessageBase
    {
        public int LanguageId;
        public string MaintenanceInfoUrl;
    }
}

/// <summary>The packed texts of one language.</summary>
public class ClientTextMetaDatasRequest() : ContentRequest<RestRawResponse>("/api/v1/client-texts/")
{
    public int LanguageId;

    /// <summary>
    /// The path given to the constructor must keep its trailing slash, since the number is appended
    /// directly: language 2 gives /api/v1/client-texts/2. An unset field asks for language 0.
    /// </summary>
    public override string BuildPath() => base.BuildPath() + LanguageId;
}

/// <summary>The packed game data.</summary>
public class GameMetaDatasRequest() : ContentRequest<RestRawResponse>("/api/v1/game-data");

public class GameAssetBundlesRequest() : ContentRequest<GameAssetBundlesResponse>("/api/v1/asset-bundles");

/// <summary>
/// The record is itself the list, because the answer is a bare JSON array. The serializer treats it
/// as a collection, so a field added here, beside the items, would not be filled.
/// </summary>
public class GameAssetBundlesResponse : RestListResponseBase<GameAssetBundlesResponse.GameAssetBundleItem>
{
    public class GameAssetBundleItem : RestMessageBase
    {
        public int BundleNo;
        public string FileName;
        public int AndroidVer;
        public int IosVer;
    }
}

public class GameServersRequest() : ContentRequest<GameServersResponse>("/api/v1/game-servers");

public class GameServersResponse : RestResponseBase
{
    /// <summary>
    /// The three lists are flat: a server carries a GroupId and a group a RegionId, so a reader has
    /// to match ids to find what belongs together.
    /// </summary>
    public GameServerRegionItem[] GameServerRegions;
    public GameServerGroupItem[] GameServerGroups;
    public GameServerItem[] GameServers;

    public class GameServerRegionItem : RestMessageBase
    {
        public int RegionId;
        public string NameKey;
    }

    public class GameServerGroupItem : RestMessageBase
    {
        public int GroupId;
        public string NameKey;
        public int RegionId;
        public bool RecommendServerAuto;
        /// <summary>1: by the number of players, 2: by the opening date.</summary>
        public int RecommendServerConditionType;
        public bool IsAccessRestriction;
        public bool AccessAllowed;
    }

    public class GameServerItem : RestMessageBase
    {
        public int VirtualGameServerId;
        public int ServerId;
        public string Name;
        public int GroupId;
        public string ApiUrl;
        public string ProxyServer;
        public int ProxyServerPort;
        public int CurrentUserCount;
        public int Status;
        public bool IsNew;
        public bool IsMaintenance;
        public bool Recommendable;
        public string OpenTime;
        public bool IsRecommend;
    }
}

public class AnnouncementsRequest() : ContentRequest<AnnouncementsResponse>("/api/v1/announcements")
{
    public int? LanguageId;

    /// <summary>
    /// Null leaves the query out altogether, while 0 is sent as languageId=0, so the field must
    /// stay nullable to keep the two apart.
    /// </summary>
    public override string BuildQuery() => LanguageId is { } id ? $"languageId={id}" : null;
}

public class AnnouncementsResponse : RestListResponseBase<AnnouncementsResponse.AnnouncementItem>
{
    public class AnnouncementItem : RestMessageBase
    {
        public string AnnouncementId;
        public string Title;
        public string ContentUrl;
        /// <summary>
        /// Kept as the text that was sent; a malformed time passes deserialization and only shows
        /// where it is parsed.
        /// </summary>
        public string StartTime;
        public string EndTime;
        public int SortNo;
    }
}
