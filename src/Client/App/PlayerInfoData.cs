using System.Text.Json;

namespace Vela.Client;

public static partial class PlayerInfoData
{
    /// <summary>What the account service says of the app's shop.</summary>
    public static Dictionary<string, JsonElement>? shopConfigInfo { get; set; }
}
