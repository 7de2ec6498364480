using Vela.GameResource;
using Vela.ResMan;

namespace Vela.Client;

/// <summary>
/// Gets the content that this device lacks: what is needed at once before the game goes on, the rest while one plays. Then
/// it adds all packages to the game.
/// </summary>
public sealed partial class GameUpdater : Script
{
    public GameLoader? mGameLoader { get; private set; }

    bool _goesOn;

    protected override void Created()
    {
        mGameLoader = sceneObject.Add<GameLoader>();
        sceneObject.KeepAcrossScenes();
    }

    protected override void Destroyed()
    {
        forceDownloader?.Dispose();
        backDownloader?.Dispose();
    }

    public IEnumerator StartUpdate(Action<bool> onFinish)
    {
        MountAllDownloadedPKG(); // what can't be added goes, and is missing then
        if (CheckUpdateList(out var missing, out var basePatch))
            yield return Update(missing, basePatch);
        MountAllDownloadedPKG();
        onFinish(true);
        yield return null;
        if (!_goesOn)
            Destroy(sceneObject);
    }

    IEnumerator Update(List<string> missing, int basePatch)
    {
        if (Config.abQueryUrl == "")
        {
            LogHelper.Warning("[Update] nobody can be asked for the missing content");
            yield break;
        }
        var found = new ABQueryResult();
        yield return Query(QueryAddress(missing, basePatch), answer => found = answer);
        var (now, later) = (new List<IDownloadItem>(), new List<IDownloadItem>());
        foreach (var package in found.dlc)
            (package.level > Config.baseDLCLevel ? later : now).Add(package);
        now.AddRange(found.patch);
        DropBroken(now.Concat(later));
        var (nowBytes, laterBytes) = (now.Sum(static item => item.getSize()), later.Sum(static item => item.getSize()));
        if (nowBytes + laterBytes > 0)
            yield return OnTipForcegroundDownload(nowBytes, laterBytes);
        yield return StartDLOnForceground(now, nowBytes);
        _goesOn = later.Count > 0;
        StartRoutine(StartDLOnBackground(later, laterBytes));
    }

    /// <summary>A package in which something was broken is checked by its checksum. One that has none here goes.</summary>
    static void DropBroken(IEnumerable<IDownloadItem> offered)
    {
        var known = offered.Where(static item => item.getCrc() != 0).Select(static item => item.getStoragePath()).ToHashSet();
        foreach (var package in Directory.Exists(Config.localABRootPath) ? Directory.GetFiles(Config.localABRootPath, "*.pkg") : [])
            if (DLCManager.IsMarkedBroken(package) && !known.Contains(package))
                DLCManager.Remove(package);
    }

    /// <summary>What is missing on this device: names of packages, and whether there is a later patch than the one that is returned.</summary>
    public static bool CheckUpdateList(out List<string> DLCs, out int basePatch)
    {
        var app = Config.packageInfo;
        DLCs = [];
        basePatch = app.patchVersion;
        var isComplete = app.obbCount == GetExistedOBBFiles().Count;
        foreach (var level in app.dlcLevels)
        {
            if (app.dlc >= level && isComplete)
                continue;
            if (DLCManager.PackagesOf(level) is { Count: > 0 } packages)
            {
                basePatch = Math.Min(basePatch, packages.MaxBy(static package => package.apkVersionCode).patchVersionCode);
                continue;
            }
            var name = $"dlc.{app.dlcVersion}.{app.versionCode}.{level}.{app.patchVersion}.pkg";
            LogHelper.Warning($"Missing DLC:{name} in local storage, will query and download it.");
            DLCs.Add(name);
        }
        basePatch = Math.Max(basePatch, DLCManager.LatestPatch);
        if (basePatch < Config.remotedPatchVersion)
            LogHelper.Warning($"Missing ab patch:{basePatch}-{Config.remotedPatchVersion} in local storage, will query and download it.");
        return DLCs.Count > 0 || basePatch < Config.remotedPatchVersion;
    }

    /// <summary>
    /// Adds all packages of this device. What is none is deleted, and fetched by the next start. One in which something was
    /// broken waits until it has been checked; if the game uses it already, it goes on with it.
    /// </summary>
    public static void MountAllDownloadedPKG()
    {
        if (PhysFS.GetSearchPath().Length > 0 && Directory.Exists(Config.localABRootPath))
            foreach (var package in Directory.GetFiles(Config.localABRootPath, "*.pkg"))
                if (!DLCManager.IsMarkedBroken(package) && !ResourceManager.AutoMount(package) && IsOurs(Path.GetFileName(package)))
                    DLCManager.Remove(package);
        DLCManager.LookAgain();
    }

    static bool IsOurs(string name) => DLCPkgInfo.ParseFromName(name) is not null || ABPkgInfo.ParseFromName(name) is not null;

    /// <summary>The large files that a store delivers beside the app: the main one first.</summary>
    public static List<string> GetExistedOBBFiles()
    {
        var folder = $"{PlatformUtils.externalStorageRoot}/Android/obb/{HostBridge.PackageName}";
        var name = $"{Config.packageInfo.versionCode}.{HostBridge.PackageName}.obb";
        return [.. new[] { $"{folder}/main.{name}", $"{folder}/patch.{name}" }.Where(File.Exists)];
    }
}
