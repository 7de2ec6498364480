namespace Vela.Client;

public static partial class Config // what the account service must know, too
{
    /// <summary>Encrypts what the client says of its device: 32 characters, or none to say nothing.</summary>
    public static string deviceTokenKey { get; set; } = "";
    /// <summary>Sent with each login of an account, as a sign that it comes from the game.</summary>
    public static string webToken { get; set; } = "";

    static void ReadWebLogin(Dictionary<string, string> settings)
    {
        deviceTokenKey = settings.GetValueOrDefault("deviceTokenKey", "");
        webToken = settings.GetValueOrDefault("webToken", "");
    }
}
