using System.Net.Http.Headers;
using System.Text;

namespace Mrvn.Rest;

/// <summary>The connection to the web services. Tests may substitute their own.</summary>
public sealed class RestHttp : IDisposable
{
    /// <summary>The requests handle their own timeouts.</summary>
    public HttpClient Client { get; set; } = WebRoute.NewClient(App.Single<ServerKey>());

    public void Dispose() => Client.Dispose();
}

/// <summary>An HTTP request in progress, with the complete response once it is done.</summary>
sealed class RestExchange : IDisposable
{
    readonly CancellationTokenSource _abort = new();
    readonly Task<(int Status, string Text, string? ETag)> _answer;
    long _received;

    public RestExchange(RestRequestBase request, string url, string? body, string? accessToken, bool isRaw)
    {
        var client = App.Single<RestHttp>().Client;
        // Outside the game's step, so that the response can arrive while the game does something else.
        _answer = Task.Run(() => SendAsync(client, () => Make(request.Method, url, body, accessToken, isRaw)));
    }

    public bool IsDone => _answer.IsCompleted;

    /// <summary>The bytes of the response that have arrived so far.</summary>
    public long Received => Interlocked.Read(ref _received);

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
        using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, _abort.Token);
        return (
            (int)answer.StatusCode,
            await ReadAsync(answer.Content),
            answer.Headers.NonValidated.TryGetValues("ETag", out var tag) ? tag.ToString() : null
        );
    }

    async Task<string> ReadAsync(HttpContent content)
    {
        using var from = await content.ReadAsStreamAsync(_abort.Token);
        using var text = new MemoryStream();
        var buffer = new byte[1 << 16];
        while (await from.ReadAsync(buffer, _abort.Token) is > 0 and var count)
        {
            text.Write(buffer, 0, count);
            Interlocked.Add(ref _received, count);
        }
        return Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length);
    }

    /// <summary>Abandons a response that hasn't arrived.</summary>
    public void Dispose()
    {
        _abort.Cancel();
        // Nobody will ask how it ended, so its error is observed here.
        _answer.ContinueWith(static answer => answer.Exception, TaskScheduler.Default);
    }
}
