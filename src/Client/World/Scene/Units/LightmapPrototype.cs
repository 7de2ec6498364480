namespace Vela.Client;

/// <summary>Where the baked light of a renderer lies.</summary>
public sealed class LightmapPrototype
{
    /// <summary>Which renderer of its model it is for.</summary>
    public int rendererChildIndex { get; set; } = -1;
    public float scale { get; set; } = 1;
    /// <summary>The picture of the scene; -1 for none.</summary>
    public int lightmapIndex { get; set; } = -1;
    /// <summary>Size and corner of its piece.</summary>
    public Vector4 lightmapTilingOffset { get; set; }
    public int size { get; set; } = 16;
}
