using System.Security.Cryptography;
using System.Text;

namespace Vela.Client.Core;

/// <summary>Texts to numbers and bytes to texts. What cannot be read is 0 or an empty text.</summary>
public static class StringUtil
{
    public static string BytesToString(byte[] bytes) => Convert.ToHexString(bytes);

    /// <summary>32 upper-case digits.</summary>
    public static string GetMD5String(string text) => BytesToString(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>32 upper-case digits of a file's content.</summary>
    public static string GetMD5File(string path)
    {
        try
        {
            using var file = File.OpenRead(path);
            return BytesToString(MD5.HashData(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return "";
        }
    }

    public static int StringToInt(string? text) => int.TryParse(text, out var number) ? number : 0;
    public static long StringToLong(string? text) => long.TryParse(text, out var number) ? number : 0;
    public static float StringToFloat(string? text) => float.TryParse(text, out var number) ? number : 0;
    public static double StringToDouble(string? text) => double.TryParse(text, out var number) ? number : 0;
}
