using System.Text.Json;

namespace Vela.Client;

public static partial class PlayerInfoData
{
    /// <summary>What the account service says of the app's shop.</summary>
    public static Dictionary<string, JsonElement>? shopConfigInfo { get; set; }
    /// <summary>Whose area the shop is asked for.</summary>
    public static ServerInfo? mCurServerInfo { get; set; }

    /// <summary>What the shop says of the server's area; nothing when it names none.</summary>
    public static Dictionary<string, JsonElement>? GetAreaList()
    {
        if (mCurServerInfo is not { } server || shopConfigInfo?.GetValueOrDefault("areaList") is not { ValueKind: JsonValueKind.Array } areas)
            return null;
        foreach (var area in areas.EnumerateArray())
            if (area.ValueKind == JsonValueKind.Object && area.TryGetProperty("ip", out var ip) && ip.ValueKind == JsonValueKind.String && ip.ValueEquals(server.IP))
                return area.EnumerateObject().ToDictionary(static member => member.Name, static member => member.Value);
        return null;
    }
}
