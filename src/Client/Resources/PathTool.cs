namespace Vela.GameResource;

/// <summary>The folder that lasts between runs.</summary>
public static class PathTool
{
    public static string GetPersistentDataPath() => AppPaths.Data;
    public static string GetPackageName() => HostBridge.PackageName;
}
