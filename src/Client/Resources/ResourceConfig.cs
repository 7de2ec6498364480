namespace Vela.GameResource;

public enum ResourceLoadFrom
{
    /// <summary>Loads nothing.</summary>
    Resource,
    Bundle,
}

public enum LoadingPriority { Low, Normal, High }

/// <summary>How much of a frame loading may take.</summary>
public enum BackLoadingPriority { Low = 0, BelowNormal = 1, Normal = 2, High = 4 }

public enum DespawnType
{
    Destroy,
    /// <summary>Waits for its next use, inactive.</summary>
    Inactive,
    /// <summary>Waits for its next use, active but out of sight.</summary>
    Invisible,
}

/// <summary>Settings of the resource layer.</summary>
public static class ResourceConfig
{
    /// <summary>Milliseconds that a bundle stays open after its last use.</summary>
    public const long BUNDLE_TIME_OUT = 10_000;
    public const int MAX_POOL_COUNT = 1024;
    /// <summary>Released assets that stay loaded, in case they are wanted again.</summary>
    public const int MAX_ASSET_COUNT = 128;
    public const string NAME_BUNDLE_DIR = "bundle";
    public const string PATH_SCENE_DIR = "Scenes/";
    public static string PATH_ASSET_EDITOR_DIR_NAME { get; set; } = "Assets";
    public static string PATH_LUA_DIR_NAME { get; set; } = "Scripts/Lua";

    public static ResourceLoadFrom loadFrom { get; set; } = ResourceLoadFrom.Bundle;

    /// <summary>Holds downloaded bundles and packages.</summary>
    public static string localABRootPath { get; set; } = "";
    /// <summary>Holds the bundles that came with the game.</summary>
    public static string mstrStreamedABRootPath { get; set; } = "";

    /// <summary>New loads start only on every so many frames.</summary>
    public static int loadResFramePer { get; set; } = 1;
    /// <summary>So many loads start at once; raise it while nothing else is on the screen.</summary>
    public static int maxTryLoadNumPer { get; set; } = 5;

    public static string GetLocalABPath(string subPath) => Path.GetFullPath(Path.Combine(localABRootPath, subPath));
    /// <summary>Whether a full path lies below that folder: names that come from a server may lead elsewhere.</summary>
    public static bool IsLocalABPath(string path) => path.StartsWith(GetLocalABPath("") + Path.DirectorySeparatorChar, StringComparison.Ordinal);

    public static string FormatEditorPath(string name) => $"{PATH_ASSET_EDITOR_DIR_NAME}/{name}";
    public static string FormatLuaPath(string name) => $"{PathTool.GetPersistentDataPath()}/{PATH_LUA_DIR_NAME}/{name}";

    /// <summary>Milliseconds of a frame.</summary>
    public static long GetBackLoadingTime(BackLoadingPriority priority) => priority switch
    {
        BackLoadingPriority.Low => 1,
        BackLoadingPriority.BelowNormal => 5,
        BackLoadingPriority.High => 100,
        _ => 10,
    };

    /// <summary>How workers that load share the processor with all others.</summary>
    public static void SetBackgroundLoadingPriority(BackLoadingPriority priority) => Jobs.Priority = priority switch
    {
        BackLoadingPriority.Low => ThreadPriority.Lowest,
        BackLoadingPriority.BelowNormal => ThreadPriority.BelowNormal,
        BackLoadingPriority.High => ThreadPriority.Highest,
        _ => ThreadPriority.Normal,
    };
}
