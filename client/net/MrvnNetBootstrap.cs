using System.IO.Pipelines;
using System.Net;
using ClientCommon.Wire;

namespace Mrvn.Net;

/// <summary>What the session is built on: the connection to a server and the clock for its pings.</summary>
public sealed class MrvnNetBootstrap
{
    readonly double m_dStart = (DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds - Time.ExactReal * 1000;

    public MrvnNetBootstrap() => Log.Info("[Qulmar] network base ready");

    public static MrvnNetBootstrap Ensure() => App.Single<MrvnNetBootstrap>();

    /// <summary>A socket, unless a test connects client and server inside the process.</summary>
    public Func<EndPoint, IDuplexPipe> Connect { get; set; } = peer =>
        SocketPipe.ConnectWhenFound(
            () => CsNetSession.Find(peer),
            App.Single<ServerKey>().GreetingFor(peer is DnsEndPoint name ? name.Host : $"{((IPEndPoint)peer).Address}")
        );

    /// <summary>Milliseconds since 1970, unaffected by changes to the system clock.</summary>
    public long Clock => (long)(m_dStart + Time.ExactReal * 1000);
}
