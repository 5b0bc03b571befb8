using System.Net;

namespace Engine;

/// <summary>
/// The system's proxy settings, except that this machine itself, where the game's own server runs, is never reached through a proxy.
/// </summary>
public sealed class WebRoute(IWebProxy? system = null) : IWebProxy
{
    IWebProxy System => system ?? HttpClient.DefaultProxy;

    public ICredentials? Credentials { get => System.Credentials; set => System.Credentials = value; }
    public bool IsBypassed(Uri to) => to.IsLoopback || System.IsBypassed(to);
    public Uri? GetProxy(Uri to) => IsBypassed(to) ? null : System.GetProxy(to);

    /// <summary>A client with these proxy settings. It has no timeout: callers must set their own limits.</summary>
    public static HttpClient NewClient(ServerKey key)
    {
        var handler = key.NewHandler();
        handler.Proxy = new WebRoute();
        return new(handler) { Timeout = Timeout.InfiniteTimeSpan };
    }
}
