using System.Security.Cryptography;
using System.Text;

namespace Vela.Client;

public static partial class UtilTools // what texts stand for
{
    /// <summary>"true" or "false" however written, or a number, of which only 1 is true.</summary>
    public static bool BoolParse(string? text, bool defaultValue) =>
        bool.TryParse(text, out var value) ? value : int.TryParse(text, out var number) ? number == 1 : defaultValue;

    /// <summary>The key that the account service has, too: 32 characters, or none.</summary>
    public static string AesStr => Config.deviceTokenKey;

    /// <summary>Encrypted, as Base64; nothing for an empty text or without a key.</summary>
    public static string? AesEncrypt(string? str, string key)
    {
        if (string.IsNullOrEmpty(str) || key == "")
            return null;
        using var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(key);
        return Convert.ToBase64String(aes.EncryptEcb(Encoding.UTF8.GetBytes(str), PaddingMode.PKCS7));
    }
}
