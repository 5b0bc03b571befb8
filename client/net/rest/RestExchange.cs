using System.Net.Http.Headers;
using System.Text;

namespace Mrvn.Rest;

/// <summary>The connection to the web services. Tests may substitute their own.</summary>
public sealed class RestHttp : IDisposable
{
    /// <summary>The requests handle their own timeouts.</summary>
    public HttpClient Client { get; set; } = WebRoute.NewClient();

    public void Dispose() => Client.Dispose();
}

/// <summary>An HTTP request in progress, with the complete response once it is done.</summary>
sealed class RestExchange : IDisposable
{
    readonly CancellationTokenSource _abort = new();
    readonly Task<(int Status, string Text, string? ETag)> _answer;

    public RestExchange(RestRequestBase request, string url, string? body, string? accessToken, bool isRaw)
    {
        var client = App.Single<RestHttp>().Client;
        // Outside the game's step, so that the response can arrive while the game does something else.
        _answer = Task.Run(() => SendAsync(client, () => Make(request.Method, url, body, accessToken, isRaw)));
    }

    public bool IsDone => _answer.IsCompleted;

    /// <summary>Why there is no response.</summary>
    public Exception? Failure => _answer.Exception?.InnerException ?? (_answer.IsCanceled ? new OperationCanceledException() : null);

    public int Status => _answer.Result.Status;
    public string Text => _answer.Result.Text;
    public string? ETag => _answer.Result.ETag;

    static HttpRequestMessage Make(string method, string url, string? body, string? accessToken, bool isRaw)
    {
        var message = new HttpRequestMessage(new(method), url);
        message.Headers.Accept.Add(new(isRaw ? "application/octet-stream" : "application/json"));
        if (accessToken != null)
            message.Headers.Authorization = new("Bearer", accessToken);
        if (body != null)
            message.Content = new ByteArrayContent(Encoding.UTF8.GetBytes(body))
            {
                Headers = { ContentType = new MediaTypeHeaderValue("application/json") },
            };
        return message;
    }

    async Task<(int, string, string?)> SendAsync(HttpClient client, Func<HttpRequestMessage> make)
    {
        using var message = make();
        using var answer = await client.SendAsync(message, _abort.Token);
        return (
            (int)answer.StatusCode,
            Encoding.UTF8.GetString(await answer.Content.ReadAsByteArrayAsync(_abort.Token)),
            answer.Headers.NonValidated.TryGetValues("ETag", out var tag) ? tag.ToString() : null
        );
    }

    /// <summary>Abandons a response that hasn't arrived.</summary>
    public void Dispose()
    {
        _abort.Cancel();
        // Nobody will ask how it ended, so its error is observed here.
        _answer.ContinueWith(static answer => answer.Exception, TaskScheduler.Default);
    }
}
