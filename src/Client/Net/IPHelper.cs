using System.Net;
using System.Net.Sockets;

namespace Vela.Client.Core.Net;

/// <summary>Finds the address behind a server's name.</summary>
public static class IPHelper
{
    const string Separator = "&&";

    /// <summary>
    /// How this system reaches the host: its name or address and the kind, "ipv4" or "ipv6", parted by "&amp;&amp;".
    /// A phone whose network has no IPv4 would name another address here.
    /// </summary>
    public static string GetIPv6(string mHost, string mPort) => mHost + Separator + "ipv4";

    /// <summary>The name or address to connect to, and of which kind it is.</summary>
    public static bool getIPType(string serverIp, string serverPorts, ref string newServerIp, ref AddressFamily mIPType)
    {
        (newServerIp, mIPType) = (serverIp, AddressFamily.InterNetwork);
        if (GetIPv6(serverIp, serverPorts).Split(Separator) is [var address, "ipv6", ..])
            (newServerIp, mIPType) = (address, AddressFamily.InterNetworkV6);
        return true;
    }

    /// <summary>The address as written, or else the host's first IPv4 address, or its first at all.</summary>
    public static IPAddress? GetIpAddress(string serverIp, int nPort)
    {
        var (host, kind) = (serverIp, AddressFamily.Unspecified);
        getIPType(serverIp, nPort.ToString(), ref host, ref kind);
        if (IPAddress.TryParse(host, out var literal))
            return literal;
        try
        {
            var found = Dns.GetHostAddresses(host);
            return found.FirstOrDefault(a => a.AddressFamily == AddressFamily.InterNetwork) ?? found.FirstOrDefault();
        }
        catch (SocketException) // nobody knows the name
        {
            return null;
        }
    }
}
