/*
 * Runs one web request from its address to one of its two handlers. Process checks the address and
 * the token, starts a RestExchange and then yields frame by frame until the exchange is done or
 * has been silent too long. Read turns the outcome into an error or null, and that alone decides
 * which handler is called. BuildHttpError does the same for a status that the request doesn't
 * accept. Both handlers are optional, and log lines use the shown address instead of the one
 * requested.
 */
namespace Mrvn.Rest;

/// <summary>
/// Performs requests. Each ends with exactly one call to one of its handlers. Texts with credentials never reach a log or a message.
/// </summary>
public static class RestClient
{
    static CsLogScope s_Log => CsLog.WithTag("Net");

    /// <summary>A request as a routine: the first step sends it, and the later ones check whether it is done.</summary>
    public static IEnumerator<Wait> Process<TResult>(
        RestRequestBase<TResult> request,
        string? accessToken,
        Action<TResult>? onResult,
        Action<RestError>? onError
    )
        where TResult : IRestMessage, new()
    {
        var url = RestEndpoints.BuildUrl(request);
        if (string.IsNullOrEmpty(url))
        {
            // A local error reaches the handler in the routine's first step, before any exchange
            // exists.
            Fail(onError, RestError.Local($"REST 基地址未配置：{request.Service}"));
            yield break;
        }
        var line = $"{request.Method} {RestEndpoints.BuildShownUrl(request)}";
        if (request.RequiresAccessToken && string.IsNullOrEmpty(accessToken))
        {
            Fail(onError, RestError.Local($"缺少访问令牌，无法调用 {line}"));
            yield break;
        }

        var body = request.BuildBody();
        using var exchange = new RestExchange(
            request,
            url,
            body,
            request.RequiresAccessToken ? accessToken : null,
            typeof(TResult) == typeof(RestRawResponse)
        );
        // The body is logged only for requests without credentials; the token is never part of the
        // line.
        s_Log.D($"[Rest] {line}{(body == null || request.CarriesCredentials ? "" : "  body=" + body)}");
        // On a slow line, the game data may take longer than the limit. It is only exceeded if nothing arrives for that long.
        var (heard, received) = (Time.ExactReal, 0L);
        // The wait precedes the first check, so a response is handled one frame after sending at
        // the earliest. Each arrival of bytes restarts the limit: with a limit of 10 seconds and
        // data seen at second 8, the request gives up at second 18. A limit of 0 or less waits
        // until the exchange ends by itself.
        do
        {
            yield return Wait.Frame;
            if (exchange.Received > received)
                (heard, received) = (Time.ExactReal, exchange.Received);
        }
        while (!exchange.IsDone && (request.timeoutInterval <= 0 || Time.ExactReal - heard < request.timeoutInterval));

        if (Read(request, exchange, line, out TResult? result) is { } error)
            Fail(onError, error);
        else
            onResult?.Invoke(result!);
    }

    /// <summary>
    /// Returns null on success. The order of the checks matters: Status and Text take the result of
    /// the exchange's task, which would block while it is running and throw after it failed.
    /// </summary>
    static RestError? Read<TResult>(RestRequestBase request, RestExchange exchange, string line, out TResult? result)
        where TResult : IRestMessage, new()
    {
        result = default;
        if (!exchange.IsDone)
        {
            s_Log.E($"[Rest] 超时 {line}");
            return RestError.Timeout(RestEndpoints.BuildShownUrl(request)!);
        }
        if (exchange.Failure is { } failure)
            return RestError.Network(failure.Message, failure);
        if (!request.AcceptedStatusCodes.Contains(exchange.Status))
            return BuildHttpError(request, exchange.Status, exchange.Text);
        try
        {
            result = ReadResponse<TResult>(exchange);
        }
        catch (Exception exception)
        {
            s_Log.E($"[Rest] 解析失败 {line}{Unless(request.CarriesCredentials, "\n" + exchange.Text)}");
            return RestError.Deserialize($"响应解析失败：{exception.Message}", exception);
        }
        s_Log.D($"[Rest] 完成 {line} -> HTTP {exchange.Status}");
        return null;
    }

    static TResult ReadResponse<TResult>(RestExchange exchange) where TResult : IRestMessage, new()
    {
        // The first pattern matches whatever it gets and only names the new instance. A raw
        // response receives the text and ETag without JSON parsing. An empty body, as with status
        // 204, leaves the instance with its defaults.
        if (new TResult() is var empty && empty is RestRawResponse raw)
            (raw.Content, raw.ETag) = (exchange.Text, exchange.ETag);
        else if (exchange.Text is { Length: > 0 } text)
            return RestJson.Deserialize<TResult>(text);
        return empty;
    }

    /// <summary>
    /// An empty body gives an Http error without a problem, with a message such as "HTTP 404". A
    /// body that can't be parsed gives a Network error, whose Status is 0 and which has the HTTP
    /// status only in its message.
    /// </summary>
    static RestError BuildHttpError(RestRequestBase request, int status, string text)
    {
        var url = RestEndpoints.BuildShownUrl(request);
        RestProblem? problem = null;
        try
        {
            if (text.Length > 0)
                problem = RestJson.Deserialize<RestProblem>(text);
        }
        catch (Exception exception)
        {
            s_Log.E($"[Rest] 错误响应不是 problem+json {url}{Unless(request.CarriesCredentials, "\n" + text)}");
            return RestError.Network($"HTTP {status}{Unless(request.CarriesCredentials, "：" + text)}", exception);
        }
        s_Log.E(
            $"[Rest] 失败 {url} -> HTTP {status} code={(problem == null ? "-" : problem.Code)} detail={(problem == null ? "-" : problem.Detail)}"
        );
        return RestError.Http(status, problem);
    }

    static string Unless(bool isSecret, string text) => isSecret ? "" : text;

    static void Fail(Action<RestError>? onError, RestError error) => onError?.Invoke(error);
}
