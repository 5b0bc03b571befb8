using System.Text.Json.Serialization;

namespace Mrvn.Rest;

/// <summary>The web services. Each has its own base address.</summary>
public enum RestServiceKind { Auth = 0, Gate = 1, Log = 2, StatusLog = 3 }

/// <summary>Anything that the web API answers with.</summary>
public interface IRestMessage;

public abstract class RestMessageBase : IRestMessage;

/// <summary>A request and its address. Its public fields are its parameters; if the request has a body, they are sent in it.</summary>
public abstract class RestRequestBase : RestMessageBase
{
    public const float kDefaultTimeoutSeconds = 30;

    protected const string Masked = "***";

    public abstract RestServiceKind Service { get; }
    public abstract string Method { get; }

    /// <summary>The path below the service's base address, with a leading slash.</summary>
    public abstract string BuildPath();

    /// <summary>The query without the question mark; null for none.</summary>
    public virtual string BuildQuery() => null;

    [JsonIgnore] public virtual int[] AcceptedStatusCodes => [200];
    public virtual bool RequiresAccessToken => false;

    /// <summary>The object sent as JSON; null for no body.</summary>
    protected virtual object RequestPayload => null;

    /// <summary>Whether the body and the answer must stay out of all logs.</summary>
    public virtual bool CarriesCredentials => false;

    /// <summary>
    /// The path as shown in logs and messages. Some paths contain an account's outside id, which is enough to open the account.
    /// </summary>
    public virtual string BuildShownPath() => BuildPath();

    /// <summary>The longest silence, in seconds; 0 or less waits forever.</summary>
    [JsonIgnore] public float timeoutInterval { get; set; } = kDefaultTimeoutSeconds;

    public string BuildBody() => RequestPayload is { } payload ? RestJson.Serialize(payload) : null;

    protected static string Escape(string value) => Uri.EscapeDataString(value ?? "");
}

/// <summary>A request that names the record of its answer.</summary>
public abstract class RestRequestBase<TResult> : RestRequestBase where TResult : IRestMessage, new();

public abstract class RestResponseBase : RestMessageBase;

/// <summary>An answer that is a JSON array.</summary>
public abstract class RestListResponseBase<TItem> : List<TItem>, IRestMessage;

/// <summary>An answer whose content isn't parsed.</summary>
public class RestRawResponse : RestResponseBase
{
    public string Content;
    public string ETag;
}

/// <summary>The answer to a refused request.</summary>
public class RestProblem : RestMessageBase
{
    public string Type;
    public string Title;
    public int Status;
    public string Detail;
    public string Code;
    /// <summary>The address of the store page, if this version of the client is no longer supported.</summary>
    public string DownloadUrl;
    public string TraceId;
}
