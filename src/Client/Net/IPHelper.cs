using System.Net;
using System.Net.Sockets;

namespace Vela.Client.Core.Net;

public static class IPHelper
{
    /// <summary>The address as written, or else the host's first IPv4 address, or its first at all.</summary>
    public static IPAddress? GetIpAddress(string host)
    {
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
