using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace Mrvn.Net;

public abstract partial class CsNetSession
{
    /// <summary>
    /// "host", "host:port" or either of them inside a URL. Two or more colons mean an IPv6 address, which needs brackets before a port.
    /// </summary>
    internal static bool TryParseEndPoint(string? address, out EndPoint endPoint)
    {
        endPoint = new IPEndPoint(IPAddress.None, DefaultPort);
        var host = HostAndPort(address ?? "");
        if (host.Length == 0)
            return false;
        var nPort = DefaultPort;
        var nColon = host.LastIndexOf(':');
        if (nColon > 0 && nColon < host.Length - 1 && (nColon == host.IndexOf(':') || host[nColon - 1] == ']'))
        {
            if (!int.TryParse(host[(nColon + 1)..], CultureInfo.InvariantCulture, out nPort) || nPort is < 1 or > IPEndPoint.MaxPort)
                return false;
            host = host[..nColon];
        }
        endPoint = IPAddress.TryParse(host, out var ip) ? new IPEndPoint(ip, nPort) : new DnsEndPoint(host, nPort);
        return true;
    }

    static string HostAndPort(string address)
    {
        address = After(After(address.Trim(), "://"), "@");
        var nEnd = address.IndexOfAny(['/', '?', '#']);
        return nEnd < 0 ? address : address[..nEnd];
    }

    static string After(string text, string mark) =>
        text.IndexOf(mark, StringComparison.Ordinal) is >= 0 and var n ? text[(n + mark.Length)..] : text;

    /// <summary>
    /// Looks up a host name. The game goes on meanwhile: without a network, it can take half a minute until the system gives up.
    /// </summary>
    internal static async Task<IPEndPoint> Find(EndPoint peer)
    {
        if (peer is not DnsEndPoint name)
            return (IPEndPoint)peer;
        try
        {
            if (Choose(await Dns.GetHostAddressesAsync(name.Host).ConfigureAwait(false)) is { } chosen)
                return new(chosen, name.Port);
        }
        catch (Exception failure)
        {
            Log.Error($"[Qulmar] 域名解析失败: {name.Host} ({failure.Message})");
            throw;
        }
        Log.Error($"[Qulmar] 域名解析失败: {name.Host}");
        throw new SocketException((int)SocketError.HostNotFound);
    }

    /// <summary>
    /// Prefers IPv4: a name such as "localhost" often resolves to an IPv6 address first, while the game server listens on the IPv4 one.
    /// </summary>
    internal static IPAddress? Choose(IPAddress[] addresses) =>
        Array.Find(addresses, address => address.AddressFamily == AddressFamily.InterNetwork) ?? addresses.FirstOrDefault();
}
