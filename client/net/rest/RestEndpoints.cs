/*
 * Joins the base address of a request's service with the request's path and query. BuildUrl and
 * BuildShownUrl differ only in the path, so whatever BuildQuery returns also appears in logs.
 */
namespace Mrvn.Rest;

public static class RestEndpoints
{
    /// <summary>
    /// Evaluated on each call, because the two logging addresses are null until the system settings
    /// have arrived.
    /// </summary>
    public static string? BaseUrlOf(RestServiceKind kind) => Normalize(kind switch
    {
        RestServiceKind.Auth => CsConfiguration.Instance.AuthServerApiUrl,
        RestServiceKind.Gate => CsConfiguration.Instance.GateServerApiUrl,
        RestServiceKind.Log => CsConfiguration.Instance.SystemSetting?.LoggingUrl,
        RestServiceKind.StatusLog => CsConfiguration.Instance.SystemSetting?.StatusLoggingUrl,
        _ => "",
    });

    /// <summary>
    /// Join appends the path directly, so "host/" and "/api" must give "host/api" with one slash.
    /// </summary>
    public static string? Normalize(string? url) => url?.TrimEnd('/');

    /// <summary>Null while the service's address is unknown.</summary>
    public static string? BuildUrl(RestRequestBase request) => Join(request, request.BuildPath());

    /// <summary>The address without secrets, for logs and messages.</summary>
    public static string? BuildShownUrl(RestRequestBase request) => Join(request, request.BuildShownPath());

    static string? Join(RestRequestBase request, string path)
    {
        if (BaseUrlOf(request.Service) is not { Length: > 0 } url)
            return null;
        var query = request.BuildQuery();
        return url + path + (string.IsNullOrEmpty(query) ? "" : "?" + query);
    }
}
