/*
 * Turns the missing package names and the patch range into a question to the package service, and
 * its JSON answer into items that can be downloaded. QueryAddress builds the address, Query sends
 * it and hands a readable answer to its callback, and Read passes both lists of that answer
 * through Sound. Update in the same class waits for Query, then sorts the items by level and works
 * with their paths, sizes and checksums.
 */
using System.Text.Json;
using Vela.GameResource;
using Vela.ResMan;

namespace Vela.Client;

public sealed partial class GameUpdater // which packages to fetch
{
    const int Attempts = 3, LongestAnswer = 1 << 20;
    const float QueryTimeOut = 10;

    /// <summary>The answer of the service, as it comes.</summary>
    public sealed class ABQueryResult
    {
        public DLCPackageItem[] dlc = [];
        public PatchPackageItem[] patch = [];
    }

    /// <param name="kind">The service's folder for them.</param>
    public abstract class PackageItem(string kind) : IDownloadItem
    {
        public string name = "";
        /// <summary>
        /// A crc of 0 counts as none: DropBroken then removes a local package marked broken instead
        /// of keeping it to be checked.
        /// </summary>
        public uint crc, size;
        public int version;

        public string getName() => name;
        public uint getCrc() => crc;
        public long getSize() => size;
        public string getStoragePath() => Path.Combine(Config.localABRootPath, name);
        public string getURL() => $"{Config.mstrRemotedABRootUrl}/abversion/{kind}/{name}";
    }

    /// <summary>Content for roles of higher levels.</summary>
    public sealed class DLCPackageItem() : PackageItem("dlc")
    {
        public string md5 = "";
        /// <summary>
        /// Compared with Config.baseDLCLevel: with a base of 2, level 2 is fetched before the game
        /// goes on and level 3 in the background.
        /// </summary>
        public int level;
    }

    /// <summary>What has changed since.</summary>
    public sealed class PatchPackageItem() : PackageItem("patch");

    /// <summary>
    /// Missing packages a and b, base patch 3 and remote patch 5 give dlc=a,b&amp;patch=3,5. When
    /// only a patch is missing, dlc stays empty.
    /// </summary>
    static string QueryAddress(List<string> missing, int basePatch) =>
        $"{Config.abQueryUrl}/{Config.GetPackageName()}?v={Config.packageInfo.versionCode}&dlc={string.Join(',', missing)}&patch={basePatch},{Config.remotedPatchVersion}";

    /// <summary>Asks until there is an answer: after three times the player says when to go on.</summary>
    static IEnumerator Query(string address, Action<ABQueryResult> found)
    {
        while (true)
        {
            for (var left = Attempts; left > 0; left--)
            {
                using var request = WebRequest.Get(address);
                (request.TimeOut, request.MostBytes) = (QueryTimeOut, LongestAnswer);
                yield return request.Send();
                // Only network and HTTP errors lead to another attempt. An answer that Read
                // rejects leaves the loop at once, and the message box follows.
                if (request.IsNetworkError)
                    LogHelper.Warning($"network error:{request.Error} on http get:{address}");
                else if (request.IsHttpError)
                    LogHelper.Warning($"http error:{request.Error}on http get:{address}");
                else if (Read(request.Text) is { } answer)
                {
                    found(answer);
                    yield break;
                }
                else
                    break;
            }
            yield return SystemPrompt.WaitMessageBox(1, Config.GetUdpateLangage("QueryFailed"), Config.GetUdpateLangage("ReTryBtn"));
        }
    }

    /// <summary>Nothing when it makes no sense. Names become paths: only those of packages are taken.</summary>
    internal static ABQueryResult? Read(string text)
    {
        try
        {
            var answer = PlatformUtils.GetJsonConfig<ABQueryResult>(text);
            return new()
            {
                dlc = Sound(answer.dlc, static name => DLCPkgInfo.ParseFromName(name) is not null),
                patch = Sound(answer.patch, static name => ABPkgInfo.ParseFromName(name) is not null),
            };
        }
        catch (JsonException e)
        {
            LogHelper.Error($"[Update] the list of packages can't be read: {e.Message}");
            return null;
        }
    }

    static T[] Sound<T>(T[]? items, Func<string, bool> isName) where T : class, IDownloadItem => Array.FindAll(items ?? [], item =>
    {
        // JSON can put null into the array whatever T says, so the item is tested as well as its
        // name. A bad entry is dropped alone and the others stay.
        var isSound = item?.getName() is { } name && isName(name);
        if (!isSound)
            LogHelper.Error($"[Update] \"{item?.getName()}\" is no name of a package, and not fetched");
        return isSound;
    });
}
