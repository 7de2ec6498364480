/*
 * Fills the launch settings of Config, either from a table of texts or from an object of the first
 * scene. Both Init methods set the paths first, then take over the settings, and end in Finish,
 * which needs both to choose the version address and to pass the bundle paths to ResourceConfig.
 * When the first Init returns false, Finish hasn't run, but settings taken over before the error
 * stay changed.
 */
using System.Globalization;
using Vela.GameResource;

namespace Vela.Client;

public static partial class Config // reading the settings of the launch
{
    /// <summary>Reads "NAME.json" of the start's files. Without it, or with wrong values, the game can't start: the log says why.</summary>
    public static bool Init(string platformConfig)
    {
        SetPaths();
        if (PlatformUtils.GetPlatformConfig(platformConfig) is not { } settings)
            return false;
        if (settings.TryGetValue("assetLoadFrom", out var text))
            ResourceConfig.loadFrom = OfEnum<ResourceLoadFrom>(text);
        // A missing key keeps the present value, while an unknown text resets it: "web" in lower
        // case gives Local.
        if (settings.TryGetValue("configLoadFrom", out text))
            configLoadFrom = OfEnum<ConfigLoadFrom>(text);
        if (settings.TryGetValue("resourceUpdateMethod", out text))
            resourceUpdateMethod = OfEnum<ResourceUpdateMethod>(text);
        // A value set before Init wins over the one in the settings.
        if (strRepairDLCLevels == "")
            strRepairDLCLevels = settings.GetValueOrDefault("repairDLCLevels", "");
        ReadRepairLevels();
        // Only the exact text "true" switches this on; "True", "1" or a missing key mean off.
        useLoginLog = settings.GetValueOrDefault("useLoginLog") == "true";
        bLimitMemory = settings.GetValueOrDefault("enableLimitMemory") == "true";
        if (settings.TryGetValue("logLevel", out text))
        {
            if (!int.TryParse(text, CultureInfo.InvariantCulture, out var level))
            {
                LogHelper.Error($"The launch file {platformConfig}.json has a \"logLevel\" that is no number: {text}");
                return false;
            }
            LogHelper.logLevel = logLevel = (LogLevel)level;
        }
        // Has to follow the reading of configLoadFrom. Local needs no address, since Finish then
        // takes version.json.
        if (configLoadFrom == ConfigLoadFrom.Web && !settings.ContainsKey("bdm"))
        {
            LogHelper.Error($"The launch file {platformConfig}.json names no version server (\"bdm\")");
            return false;
        }
        ReadWebLogin(settings);
        Finish(settings.GetValueOrDefault("bdm", ""));
        return true;
    }

    /// <summary>The same with settings that are a part of the first scene.</summary>
    public static bool Init(Platform platformObj)
    {
        SetPaths();
        ResourceConfig.loadFrom = platformObj.assetLoadFrom;
        configLoadFrom = platformObj.configLoadFrom;
        resourceUpdateMethod = platformObj.resourceUpdateMethod;
        useLoginLog = platformObj.useLoginLog;
        LogHelper.logLevel = logLevel = platformObj.logLevel;
        bLimitMemory = platformObj.enableLimitMemory;
        Finish(platformObj.bdm);
        return true;
    }

    static void SetPaths()
    {
        mstrLocalRootPath = AppPaths.Data;
        mstrStreamedRootPath = PlatformUtils.streamingAssetsPath;
        mstrStreamedABRootPath = Path.Combine(mstrStreamedRootPath, assetbundleDirName);
    }

    static void Finish(string bdm)
    {
        // OfOwnServer may swap the start of the address for OwnUcServer, which therefore has to be
        // set before Init.
        bdmConfig = configLoadFrom == ConfigLoadFrom.Web ? OfOwnServer(bdm) : GetStreamedUrl("version.json");
        packageInfo = PlatformUtils.GetStreamedJsonConfig<PackageInfo>("package.json");
        ResourceConfig.localABRootPath = localABRootPath;
        ResourceConfig.mstrStreamedABRootPath = mstrStreamedABRootPath;
        ReplaceAssetRealtime.InitReplaceRT();
    }

    /// <summary>The value of exactly this name; the first one for any other text.</summary>
    public static T OfEnum<T>(string name) where T : struct, Enum => Enum.IsDefined(typeof(T), name) ? Enum.Parse<T>(name) : default;

    static void ReadRepairLevels()
    {
        if (strRepairDLCLevels == "")
            return;
        LogHelper.DebugFormat("Config - Repair DLC levels: {0}", strRepairDLCLevels);
        repairDLCLevels.Clear();
        // A part that is no number becomes 0, so one bad part rejects the whole list: "30,10"
        // gives 10 and 30, but "30,x" gives 30 and 0, and repairDLCLevels stays empty. The order
        // matters because GetCurRepairDLCLevel takes the first entry as the lowest.
        var levels = Array.ConvertAll(strRepairDLCLevels.Split(','), static part => int.TryParse(part, CultureInfo.InvariantCulture, out var level) ? level : 0);
        if (levels.All(static level => level > 0))
            repairDLCLevels.AddRange(levels.Order());
    }
}
