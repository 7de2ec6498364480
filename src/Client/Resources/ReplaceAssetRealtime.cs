using System.Text.Json;
using Vela.Client;

namespace Vela.GameResource;

/// <summary>Other assets for the version that goes to review, by a list that comes with the game.</summary>
public static class ReplaceAssetRealtime
{
    const string replaceRTPath = "replaceRT";

    public sealed record ReplaceInfo(string fileName, string replacePath, string replacePathRT);

    sealed record ReplaceInfoList(ReplaceInfo[]? infos);

    static Dictionary<string, ReplaceInfo>? _byPath;

    /// <summary>As the launch configuration says.</summary>
    public static bool isReviewVersion { get; set; }

    /// <summary>Reads the list, if there is one and it wasn't read before.</summary>
    public static void InitReplaceRT()
    {
        var file = Path.Combine(AppPaths.Content, replaceRTPath + ".json");
        if (_byPath is not null || !File.Exists(file))
            return;
        try
        {
            _byPath = JsonSerializer.Deserialize<ReplaceInfoList>(File.ReadAllBytes(file))?.infos?.ToDictionary(static i => i.replacePath);
        }
        catch (Exception e) when (e is IOException or JsonException or ArgumentException)
        {
            LogHelper.Error($"[ReplaceAssetRealtime] {file} can't be used: {e.Message}");
        }
    }

    /// <summary>What a path stands for in the version under review; in every other the path itself.</summary>
    public static string GetReplaceRTPath(string path) =>
        isReviewVersion && _byPath?.GetValueOrDefault(path.ToLowerInvariant()) is { } info ? info.replacePathRT : path;
}
