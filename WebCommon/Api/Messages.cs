using System.Text.Json.Serialization;

namespace Mrvn.Rest;

/// <summary>The web services. Each has its own base address.</summary>
public enum RestServiceKind { Auth = 0, Gate = 1, Log = 2, StatusLog = 3 }

/// <summary>What the web API answers with.</summary>
public interface IRestMessage;

public abstract class RestMessageBase : IRestMessage;

/// <summary>A request with its address. Its public fields are its values; those of a request with a body travel in it.</summary>
public abstract class RestRequestBase : RestMessageBase
{
    public const float kDefaultTimeoutSeconds = 30;

    protected const string Masked = "***";

    public abstract RestServiceKind Service { get; }
    public abstract string Method { get; }

    /// <summary>Below the service's base address, with a leading slash.</summary>
    public abstract string BuildPath();

    /// <summary>Without the question mark; null for none.</summary>
    public virtual string BuildQuery() => null;

    [JsonIgnore] public virtual int[] AcceptedStatusCodes => [200];
    public virtual bool RequiresAccessToken => false;

    /// <summary>What is sent as JSON; null for no body.</summary>
    protected virtual object RequestPayload => null;

    /// <summary>Neither the body nor the answer may be written anywhere.</summary>
    public virtual bool CarriesCredentials => false;

    /// <summary>The path as logs and messages show it: an account's outside id alone opens the account.</summary>
    public virtual string BuildShownPath() => BuildPath();

    /// <summary>In seconds; 0 or less waits without limit.</summary>
    [JsonIgnore] public float timeoutInterval { get; set; } = kDefaultTimeoutSeconds;

    public string BuildBody() => RequestPayload is { } payload ? RestJson.Serialize(payload) : null;

    protected static string Escape(string value) => Uri.EscapeDataString(value ?? "");
}

/// <summary>A request that names the record of its answer.</summary>
public abstract class RestRequestBase<TResult> : RestRequestBase where TResult : IRestMessage, new();

public abstract class RestResponseBase : RestMessageBase;

/// <summary>An answer that is an array.</summary>
public abstract class RestListResponseBase<TItem> : List<TItem>, IRestMessage;

/// <summary>An answer that is taken as it comes.</summary>
public class RestRawResponse : RestResponseBase
{
    public string Content;
    public string ETag;
}

/// <summary>What a refused request is answered with.</summary>
public class RestProblem : RestMessageBase
{
    public string Type;
    public string Title;
    public int Status;
    public string Detail;
    public string Code;
    /// <summary>The store page, when this version of the client is no longer served.</summary>
    public string DownloadUrl;
    public string TraceId;
}
