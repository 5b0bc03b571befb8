namespace Mrvn.Rest;

/// <summary>Sends requests to the web services. Each ends with exactly one call to one of its two handlers, inside a step.</summary>
public sealed class RestService : Component
{
    /// <summary>It survives scene changes.</summary>
    public static RestService Instance => Util.One<RestService>();

    /// <summary>The token from the last login. A request keeps the one it was sent with.</summary>
    public string? accessToken { get; set; }

    protected override void Created() => Node.Survive();

    public void Send<TResult>(RestRequestBase<TResult> request, Action<TResult>? onResult, Action<RestError>? onError)
        where TResult : IRestMessage, new() => Run(SendRoutine(request, onResult, onError));

    IEnumerator<Wait> SendRoutine<TResult>(RestRequestBase<TResult> request, Action<TResult>? onResult, Action<RestError>? onError)
        where TResult : IRestMessage, new() => RestClient.Process(request, accessToken, onResult, onError);
}
