using Vela.GameResource;

namespace Vela.Client;

/// <summary>Adds the packages that were downloaded before.</summary>
public sealed class GameUpdater : Script
{
    protected override void Created() => sceneObject.KeepAcrossScenes();

    public IEnumerator StartUpdate(Action<bool> onFinish)
    {
        MountAllDownloadedPKG();
        onFinish(true);
        yield return null;
        Destroy(sceneObject);
    }

    public static void MountAllDownloadedPKG()
    {
        if (Directory.Exists(Config.localABRootPath))
            foreach (var package in Directory.GetFiles(Config.localABRootPath, "*.pkg"))
                ResourceManager.AutoMount(package);
    }

    /// <summary>The large files that a store delivers beside the app: the main one first.</summary>
    public static List<string> GetExistedOBBFiles()
    {
        var folder = $"{PlatformUtils.externalStorageRoot}/Android/obb/{HostBridge.PackageName}";
        var name = $"{Config.packageInfo.versionCode}.{HostBridge.PackageName}.obb";
        return [.. new[] { $"{folder}/main.{name}", $"{folder}/patch.{name}" }.Where(File.Exists)];
    }
}
