using System.Security.Cryptography;
using System.Text;

namespace Vela.Client;

/// <summary>Pictures from the web: the faces of other players, and those of events. Each is fetched once and then kept on the device.</summary>
static class WebPictures
{
    const float TimeOut = 30;
    const int MostBytes = 4 << 20, LongestSide = 2048;

    static readonly HashSet<string> Coming = [];

    /// <summary>Other players choose the address: only a digest of it names the file, in a folder of its own.</summary>
    static string FileOf(string address) => Path.Combine(AppPaths.Data, "Pictures", Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(address))));

    /// <summary>The picture if the device has it.</summary>
    public static Texture? Find(string address)
    {
        if (Config.cacheTextureDic.TryGetValue(address, out var known))
            return known;
        if (FileUtils.ReadBinary(FileOf(address)) is not { } bytes || Texture.FromFile(bytes, LongestSide) is not { } texture)
            return null;
        return Config.cacheTextureDic[address] = texture;
    }

    public static void Forget(string address) => FileUtils.DeleteFile(FileOf(address));

    /// <summary>Fetches it, once for all who wait for it. A failure is logged; <see cref="Find"/> then has nothing.</summary>
    public static IEnumerator Fetch(string address)
    {
        if (!Coming.Add(address))
        {
            while (Coming.Contains(address))
                yield return null;
            yield break;
        }
        using var request = WebRequest.Get(address);
        (request.TimeOut, request.MostBytes) = (TimeOut, MostBytes);
        yield return request.Send();
        Coming.Remove(address);
        if (request.IsError)
            LogHelper.Error($"{address}: {request.Error}");
        else if (Texture.FromFile(request.Bytes, LongestSide) is not { } texture)
            LogHelper.Error($"{address} is no picture");
        else
        {
            Config.cacheTextureDic[address] = texture;
            if (FileUtils.CreateDir(Path.GetDirectoryName(FileOf(address))!))
                FileUtils.WriteBytes(FileOf(address), request.Bytes);
        }
    }
}
