using Vela.GameResource;

namespace Vela.Client;

/// <summary>Where the files of the start come from.</summary>
public enum ConfigLoadFrom
{
    /// <summary>They came with the game.</summary>
    Local,
    /// <summary>From the addresses that the version server names.</summary>
    Web,
}

public enum ResourceUpdateMethod
{
    Never,
    /// <summary>Packages are brought up to date during the start.</summary>
    Launch,
    Require,
}

/// <summary>Settings of the launch, and what the client remembers: of this run, and on this device.</summary>
public static partial class Config
{
    /// <summary>The object of the first scene that starts the client.</summary>
    public const string LaunchName = "Launch";
    public const string assetbundleDirName = "abversion";

    // Megabytes that the game must find free, with a graphics driver below OpenGL ES 3.0 (GL) and from there on.
    public const int minRunMemory = 200, minUpdateMemory = 100, minGLRunMemory = 360, minGLUpdateMemory = 160;

    // The client is the one for Android phones, wherever it runs.
    public static bool bAndroid => true;
    public static bool bEditor => false;
    public static bool bIPhone => false;
    public static bool bWin => false;
    public static bool bMac => false;

    /// <summary>The settings come from an object of the first scene, and the two values below stand for those of the app.</summary>
    public static bool usePlatformObject { get; set; }
    public static string simPackageName { get; set; } = "";
    /// <summary>The app's identifier: it tells the stores' editions apart.</summary>
    public static string GetPackageName() => usePlatformObject ? simPackageName : HostBridge.PackageName;
    public static int simVersionCode { get; set; } = -1;

    /// <summary>The login screen lets players in by a list of names.</summary>
    public static bool useWriteListLogin { get; set; }

    public static ConfigLoadFrom configLoadFrom { get; set; }
    public static ResourceLoadFrom assetLoadFrom => ResourceConfig.loadFrom;
    public static ResourceUpdateMethod resourceUpdateMethod { get; set; }
    public static LogLevel logLevel { get; private set; }
    /// <summary>Each step of the login is logged.</summary>
    public static bool useLoginLog { get; private set; }
    /// <summary>The game looks for enough free memory.</summary>
    public static bool bLimitMemory { get; set; }

    /// <summary>Where the version server is asked, or the file that stands for it.</summary>
    public static string bdmConfig { get; set; } = "";
    public static PackageInfo packageInfo { get; set; } = new();

    public static string strRepairDLCLevels { get; set; } = "";
    /// <summary>Levels whose content is still to be repaired, ascending.</summary>
    public static List<int> repairDLCLevels { get; } = [];
    public static int GetCurRepairDLCLevel() => repairDLCLevels.FirstOrDefault();

    /// <summary>The game can't be entered.</summary>
    public static bool bGameInitFailed { get; set; }

    /// <summary>What the client may write: downloads, chat files and photos lie below it.</summary>
    public static string mstrLocalRootPath { get; private set; } = "";
    /// <summary>The files that came with the game for its start.</summary>
    public static string mstrStreamedRootPath { get; private set; } = "";
    public static string mstrStreamedABRootPath { get; private set; } = "";
    public static string localABRootPath => Path.Combine(mstrLocalRootPath, assetbundleDirName);

    /// <summary>Of the current scene's bundles: "scenes/" and the id of its resource.</summary>
    public static string sceneABPath { get; set; } = "";

    public static string GetStreamedUrl(string subPath) => Path.Combine(mstrStreamedRootPath, subPath);
    public static string GetRemotedABUrl(string subPath) => $"{mstrRemotedABRootUrl}/{assetbundleDirName}/bundle/{subPath}";

    /// <summary>What the package of the app says of itself.</summary>
    public sealed class PackageInfo
    {
        public int versionCode;
        public int dlc;
        public int patchVersion;
        public int dlcVersion;
        public string versionName = "";
        public string game = "";
        public int[] dlcLevels = [];
        public int obbCount;

        public bool isDLCPackage => dlc < 80;
    }

    /// <summary>What the publisher wants to know of the device.</summary>
    public sealed class PublisherSdkParams
    {
        public string uuid = "";
        public int device_os;
        public string device_imei = "";
        public string from_ch = "";
        public int ad_channel;
        public string ad_subchannel = "";
        public string nation = "";
        public string device_brand = "";
        public string device_model = "";
    }
}
