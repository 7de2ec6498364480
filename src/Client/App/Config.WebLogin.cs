using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Vela.Client;

public static partial class Config // what the account service must know, too
{
    /// <summary>Encrypts what the client says of its device: 32 characters, or none to say nothing.</summary>
    public static string deviceTokenKey { get; set; } = "";
    /// <summary>Sent with each login of an account, as a sign that it comes from the game.</summary>
    public static string webToken { get; set; } = "";

    /// <summary>Names this device to the servers.</summary>
    public static string GetMacAddress() => PlatformUtils.GetDeviceID();

    public static string GetLocalIPAddress()
    {
        foreach (var card in NetworkInterface.GetAllNetworkInterfaces())
            if (card is { OperationalStatus: OperationalStatus.Up, NetworkInterfaceType: not NetworkInterfaceType.Loopback })
                foreach (var address in card.GetIPProperties().UnicastAddresses)
                    if (address.Address.AddressFamily == AddressFamily.InterNetwork)
                        return address.Address.ToString();
        return NoAddress;
    }

    const string NoAddress = "0.0.0.0";

    static void ReadWebLogin(Dictionary<string, string> settings)
    {
        deviceTokenKey = settings.GetValueOrDefault("deviceTokenKey", "");
        webToken = settings.GetValueOrDefault("webToken", "");
        if (deviceTokenKey.Length is 0 or 32)
            return;
        LogHelper.Error("The launch file's \"deviceTokenKey\" needs 32 characters: the account service is told nothing of the device");
        deviceTokenKey = "";
    }
}
