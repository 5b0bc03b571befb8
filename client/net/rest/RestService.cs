namespace Mrvn.Rest;

/// <summary>Sends requests to the web services. Each one ends with one call of one of its two handlers, inside a step.</summary>
public sealed class RestService : Component
{
    /// <summary>It outlives the scenes.</summary>
    public static RestService Instance => Util.One<RestService>();

    /// <summary>What the last login gave. A request keeps the one with which it was sent.</summary>
    public string? accessToken { get; set; }

    protected override void Created() => Node.Survive();

    public void Send<TResult>(RestRequestBase<TResult> request, Action<TResult>? onResult, Action<RestError>? onError) where TResult : IRestMessage, new() =>
        Run(SendRoutine(request, onResult, onError));

    IEnumerator<Wait> SendRoutine<TResult>(RestRequestBase<TResult> request, Action<TResult>? onResult, Action<RestError>? onError) where TResult : IRestMessage, new() =>
        RestClient.Process(request, accessToken, onResult, onError);
}
