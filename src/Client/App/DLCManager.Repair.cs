using System.Collections.Concurrent;
using System.Security.Cryptography;
using Vela.GameResource;

namespace Vela.Client;

public sealed partial class DLCManager // a single bundle that no package holds is fetched on the spot
{
    /// <summary>Without a word from the server, and while the game stands still for a bundle.</summary>
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(5), LongestStandstill = TimeSpan.FromSeconds(15);

    static readonly System.Net.Http.HttpClient Web = new(new SameHost()) { Timeout = LongestWait };

    /// <summary>Who needs a bundle that is being fetched waits for it too.</summary>
    static readonly ConcurrentDictionary<string, Lazy<Task<string?>>> Repairs = [];

    /// <summary>
    /// The file that stands in for a bundle, by its name in the packaged tree; false when it can't be had. If it must be
    /// fetched, the caller waits, though not for ever: a large one may come for the next question. Main thread only.
    /// </summary>
    public static bool TryResolveBundle(string bundleName, out string fileName)
    {
        var repair = Resolve(bundleName, GetRoleLevel);
        fileName = repair.Wait(LongestStandstill) ? repair.Result ?? "" : "";
        return fileName != "" && MountRepaired();
    }

    /// <summary>Adds the folder of what was fetched to the packaged tree: the first such file made it.</summary>
    internal static bool MountRepaired() => ResourceManager.AutoMount(ResourceConfig.localABRootPath);

    /// <summary>
    /// The file that was fetched alone in place of a broken one. It counts until a newer package brings its own; then, and
    /// without any, there is nothing.
    /// </summary>
    internal static string? FindRepaired(string bundleName)
    {
        var name = $"{bundleName}.{Config.packageInfo.versionCode}";
        var file = ResourceConfig.GetLocalABPath(name);
        return File.Exists(file) && (!PhysFS.Exists(bundleName) || File.GetLastWriteTimeUtc(PhysFS.GetRealDir(bundleName)) <= File.GetLastWriteTimeUtc(file)) ? name : null;
    }

    /// <summary>The same without waiting, however long it takes; nothing when it can't be had.</summary>
    internal static Task<string?> Resolve(string bundleName, int roleLevel)
    {
        var name = $"{bundleName}.{Config.packageInfo.versionCode}";
        var target = ResourceConfig.GetLocalABPath(name);
        if (File.Exists(target))
            return Task.FromResult<string?>(name);
        // The task runs on no frame's account, so waiting for it holds up nobody but the caller.
        return Repairs.GetOrAdd(name, key => new(() => Task.Run(async () =>
        {
            try
            {
                return await Repair(bundleName, target, roleLevel) ? key : null;
            }
            finally
            {
                Repairs.TryRemove(key, out _); // the next question tries again
            }
        }))).Value;
    }

    static async Task<bool> Repair(string bundleName, string target, int roleLevel)
    {
        var part = target + ".tmp";
        try
        {
            if (string.IsNullOrEmpty(Config.mstrRemotedABRootUrl))
                throw new IOException("there is no address for it");
            if (!ResourceConfig.IsLocalABPath(target))
                throw new IOException("its name leads elsewhere");
            LogHelper.Info($">> Sync Repair Bundle to:{target},{roleLevel}");
            var folder = Path.GetDirectoryName(target)!;
            Directory.CreateDirectory(folder);
            foreach (var old in Directory.GetFiles(folder, Path.GetFileName(target) + ".*"))
                File.Delete(old);
            try
            {
                await Download($"{Config.GetRemotedABUrl(bundleName)}?repair={roleLevel}", part);
                if (!IsPlainFile(bundleName) && !Bundle.IsWhole(part))
                    throw new IOException("what came is no bundle");
                File.Move(part, target, overwrite: true);
                return true;
            }
            finally
            {
                File.Delete(part); // it may be large, and nobody may ask for it again
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or System.Net.Http.HttpRequestException or OperationCanceledException or InvalidOperationException or UriFormatException or ArgumentException)
        {
            LogHelper.WarningFormat("<< Repair Bundle: {0} Failed: {1}", bundleName, e.Message);
            return false;
        }
    }

    /// <summary>Scenes and their grids are packed as they are.</summary>
    static bool IsPlainFile(string bundleName) =>
        bundleName.EndsWith("/scene.bytes.ab", StringComparison.OrdinalIgnoreCase) || bundleName.EndsWith("/navgrid.bytes.ab", StringComparison.OrdinalIgnoreCase);

    /// <summary>Fetches a file. One that was cut short, or isn't what the server says it is, is refused.</summary>
    static async Task Download(string address, string file)
    {
        using var answer = await Web.GetAsync(address, System.Net.Http.HttpCompletionOption.ResponseHeadersRead);
        answer.EnsureSuccessStatusCode();
        using var md5 = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        using (var from = await answer.Content.ReadAsStreamAsync())
        using (var to = File.Create(file))
        {
            var block = new byte[81920];
            using var patience = new CancellationTokenSource();
            while (true)
            {
                patience.CancelAfter(LongestWait);
                var read = await from.ReadAsync(block, patience.Token);
                if (read == 0)
                    break;
                PhysFSFileStream.Believed(to.Length + read); // or it would fill the disk
                md5.AppendData(block, 0, read);
                await to.WriteAsync(block.AsMemory(0, read));
            }
            if (answer.Content.Headers.ContentLength is { } length && length != to.Length)
                throw new IOException($"{to.Length} bytes came of {length}");
        }
        if (answer.Content.Headers.ContentMD5 is { } digest && !digest.AsSpan().SequenceEqual(md5.GetHashAndReset()))
            throw new IOException("its digest is wrong");
    }
}
