namespace Vela.Client;

/// <summary>What is known of graphics chips and processors, by their names.</summary>
public sealed class GPUInfos : DataAsset
{
    const int LongestName = 20, KeptOfLongName = 17;

    /// <summary>As long as <see cref="values"/>.</summary>
    [Authored] public List<string> names { get; set; } = [];
    [Authored] public List<string> values { get; set; } = [];

    /// <summary>The two lists together. A name that is there twice is an error of the asset.</summary>
    public Dictionary<string, string> dict => field ??= names.Zip(values).ToDictionary(static pair => pair.First, static pair => pair.Second);

    /// <summary>What is known of this device; none when it isn't listed. Long names are listed by their beginning.</summary>
    public string? GetValue()
    {
        var name = HostBridge.GraphicsName;
        return dict.GetValueOrDefault(name.Length > LongestName ? name[..KeptOfLongName] + "..." : name);
    }

    // The game counts as one on an Android phone.
    public static bool IsIPhoneX() => false;
    public static int GetIPhoneBigVersion() => 0;
}
