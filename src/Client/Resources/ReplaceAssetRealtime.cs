namespace Vela.GameResource;

/// <summary>Other assets for the version that goes to review, by a list that comes with the game.</summary>
public static class ReplaceAssetRealtime
{
    const string replaceRTPath = "replaceRT";

    public sealed record ReplaceInfo(string fileName, string replacePath, string replacePathRT);

    sealed class ReplaceInfoList
    {
        public ReplaceInfo?[]? infos = [];
    }

    static Dictionary<string, ReplaceInfo>? replaceRTMap;

    /// <summary>Reads the list, if there is one and it wasn't read before.</summary>
    public static void InitReplaceRT() => replaceRTMap ??= GetReplaceRTConfig();

    /// <summary>The list by the paths to be replaced; nothing without one, and when it names a path twice.</summary>
    public static Dictionary<string, ReplaceInfo>? GetReplaceRTConfig()
    {
        const string file = replaceRTPath + ".json";
        var infos = PlatformUtils.GetStreamedConfig(file) is null ? [] : PlatformUtils.GetStreamedJsonConfig<ReplaceInfoList>(file).infos;
        if (infos is null || Array.Exists(infos, static info => info?.replacePath is null || info.replacePathRT is null))
        {
            LogHelper.Error($"[ReplaceAssetRealtime] {file} is not used: it has no list, or an entry without its paths");
            return null;
        }
        var map = infos.DistinctBy(static info => info!.replacePath).ToDictionary(static info => info!.replacePath, static info => info!);
        if (map.Count < infos.Length)
            LogHelper.Error($"[ReplaceAssetRealtime] {file} is not used: it replaces a path twice");
        return map.Count == infos.Length && map.Count > 0 ? map : null;
    }

    /// <summary>What a path stands for in the version under review; in every other the path itself.</summary>
    public static string GetReplaceRTPath(string path) =>
        Config.mbVerifyVersion && replaceRTMap?.GetValueOrDefault(path.ToLowerInvariant()) is { } info ? info.replacePathRT : path;
}
