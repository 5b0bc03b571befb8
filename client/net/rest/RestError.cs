using System.Security.Authentication;

namespace Mrvn.Rest;

/// <summary>How far a request got.</summary>
public enum RestErrorKind
{
    /// <summary>Never sent.</summary>
    Local,
    /// <summary>No usable exchange with a server.</summary>
    Network,
    Timeout,
    /// <summary>The server refused.</summary>
    Http,
    /// <summary>The server accepted the request, but its response can't be read.</summary>
    Deserialize,
}

public sealed class RestError
{
    public readonly RestErrorKind Kind;
    /// <summary>The HTTP status of a refusal, otherwise 0.</summary>
    public readonly int Status;
    public readonly string Message;
    public readonly RestProblem? Problem;
    public readonly Exception? Exception;

    RestError(RestErrorKind kind, string message, int status = 0, RestProblem? problem = null, Exception? exception = null) =>
        (Kind, Message, Status, Problem, Exception) = (kind, message, status, problem, exception);

    public string? Code => Problem?.Code;
    public string? DownloadUrl => Problem?.DownloadUrl;
    public bool IsUnauthorized => Status == 401;
    public bool IsClientVersionUnsupported => Status == 410;

    /// <summary>
    /// The server hasn't proved who it is, or hung up because it was asked in plain text: what happens when an address lacks its key.
    /// </summary>
    public bool IsFromStranger => Exception?.InnerException is AuthenticationException or HttpIOException;

    public static RestError Local(string message) => new(RestErrorKind.Local, message);
    public static RestError Network(string message, Exception? exception) => new(RestErrorKind.Network, message, exception: exception);
    public static RestError Timeout(string url) => new(RestErrorKind.Timeout, $"请求超时：{url}");
    public static RestError Deserialize(string message, Exception exception) =>
        new(RestErrorKind.Deserialize, message, exception: exception);

    public static RestError Http(int status, RestProblem? problem) =>
        new(RestErrorKind.Http, problem?.Detail is { Length: > 0 } detail ? detail : $"HTTP {status}", status, problem);

    public override string ToString() => $"[RestError] {Kind} status={Status} code={Code ?? "-"} {Message}";
}
