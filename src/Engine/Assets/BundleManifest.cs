using System.Text.Json;

namespace Vela.Engine;

/// <summary>All bundles of a build, and for each the places in this list of all that it needs, directly or through others.</summary>
public sealed class BundleManifest : DataAsset
{
    public const string AssetName = "manifest";

    public string[] bundles = [];
    public int[][] dependencies = [];

    public byte[] ToJson() => JsonSerializer.SerializeToUtf8Bytes(new { bundles, dependencies });
}
