using System.Net;
using System.Net.NetworkInformation;

namespace Server;

/// <summary>How other computers reach this one.</summary>
static class Networks
{
    /// <summary>
    /// The addresses in its networks, first those with a router. Without any, its name is all there is, though few home networks know it.
    /// </summary>
    public static IReadOnlyList<string> Hosts()
    {
        // In a network for containers or virtual machines, this computer is the router itself, and so has the first address.
        var hosts =
            from card in NetworkInterface.GetAllNetworkInterfaces()
            where card.OperationalStatus != OperationalStatus.Down && card.NetworkInterfaceType != NetworkInterfaceType.Loopback
            let network = card.GetIPProperties()
            let hasRouter = network.GatewayAddresses.Count > 0
            from address in network.UnicastAddresses
            where address.Address.GetAddressBytes() is [_, _, _, var last] and not [169, 254, ..] && (hasRouter || last > 1)
            orderby hasRouter descending
            select $"{address.Address}";
        return [.. hosts.DefaultIfEmpty(Dns.GetHostName())];
    }
}
