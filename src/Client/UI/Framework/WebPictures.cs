using System.Security.Cryptography;
using System.Text;

namespace Vela.Client;

/// <summary>
/// Pictures from the web: the faces of other players, and those of events. Each is fetched once and kept on the device, as
/// long as it is among those that were shown last.
/// </summary>
static class WebPictures
{
    const float TimeOut = 30;
    const int MostBytes = 4 << 20, LongestSide = 2048, MostKept = 50;

    static readonly HashSet<string> Coming = [];
    /// <summary>The addresses in <see cref="Config.cacheTextureDic"/>, the last shown at the end.</summary>
    static readonly List<string> Shown = [];

    static string Folder => Path.Combine(AppPaths.Data, "Pictures");

    /// <summary>Other players choose the address: only a digest of it names the file, in a folder of its own.</summary>
    static string FileOf(string address) => Path.Combine(Folder, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(address))));

    /// <summary>The picture if the device has it.</summary>
    /// <param name="side">Larger ones are made so small.</param>
    public static Texture? Find(string address, int side = LongestSide)
    {
        if (!Config.cacheTextureDic.TryGetValue(address, out var texture))
        {
            if (FileUtils.ReadBinary(FileOf(address)) is not { } bytes || Texture.FromFile(bytes, LongestSide) is not { } read)
                return null;
            read.ShrinkTo(side);
            if (side != LongestSide)
                read.MakeRound(); // as all faces of the game are
            Config.cacheTextureDic[address] = texture = read;
        }
        Shown.Remove(address);
        Shown.Add(address);
        while (Shown.Count > MostKept)
        {
            if (Config.cacheIconDic.Remove(Shown[0], out var sprite))
                EngineObject.Destroy(sprite);
            if (Config.cacheTextureDic.Remove(Shown[0], out var old))
                EngineObject.Destroy(old);
            Shown.RemoveAt(0);
        }
        return texture;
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
            EngineObject.Destroy(texture); // it is read again in the size that is wanted
            AssetFileUtils.WriteLocalAsset(FileOf(address), request.Bytes);
            foreach (var old in new DirectoryInfo(Folder).GetFiles().OrderByDescending(static file => file.LastWriteTimeUtc).Skip(MostKept))
                FileUtils.DeleteFile(old.FullName);
        }
    }
}
