using System.Net;

namespace Engine;

/// <summary>The system's way to web servers. It never leads through a proxy to this machine itself, where the game's own server is.</summary>
public sealed class WebRoute(IWebProxy? system = null) : IWebProxy
{
    IWebProxy System => system ?? HttpClient.DefaultProxy;

    public ICredentials? Credentials { get => System.Credentials; set => System.Credentials = value; }
    public bool IsBypassed(Uri to) => to.IsLoopback || System.IsBypassed(to);
    public Uri? GetProxy(Uri to) => IsBypassed(to) ? null : System.GetProxy(to);

    /// <summary>A client that goes this way. Whoever uses it watches the time.</summary>
    public static HttpClient NewClient() => new(new SocketsHttpHandler { Proxy = new WebRoute() }) { Timeout = Timeout.InfiniteTimeSpan };
}
