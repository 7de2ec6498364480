namespace Vela.Client;

/// <summary>
/// The grass of a scene: patches side by side over all of it, the kinds that grow there, and how the wind moves them. It lies
/// from the scene's low corner on, along x and z.
/// </summary>
public sealed partial class DetailDataBase
{
    public const int kResolutionPerPatch = 8;
    const int FewestSamples = 8, MostSamples = 1000, MostPatches = 10000;

    DetailPatch[] m_Patches = [];
    int m_PatchCount, m_PatchSamples = kResolutionPerPatch;
    Texture? m_AtlasTexture;

    /// <summary>Samples along a side, as they were asked for: of the scene, and of a patch.</summary>
    public int m_Resolution { get; private set; }
    /// <inheritdoc cref="m_Resolution"/>
    public int m_ResolutionPerPatch { get; private set; }
    public List<KDetailPrototype> m_DetailPrototypes { get; private set; } = [];

    public Color WavingGrassTint { get; set; } = Color.White;
    public float WavingGrassStrength { get; set; } = .11f;
    public float WavingGrassAmount { get; set; } = .3f;
    public float WavingGrassSpeed { get; set; } = 5;

    /// <summary>Empties it.</summary>
    public void DetailDatabase(TerrainData? terrainData) =>
        (m_AtlasTexture, m_Patches, m_PatchCount, m_PatchSamples) = (null, [], 0, kResolutionPerPatch);

    /// <summary>Lays out new patches, on which nothing grows.</summary>
    public void SetDetailResolution(int resolution, int resolutionPerPatch)
    {
        (m_Resolution, m_ResolutionPerPatch) = (resolution, resolutionPerPatch);
        m_PatchCount = resolutionPerPatch == 0 ? 0 : Math.Clamp(resolution / resolutionPerPatch, 0, MostPatches);
        m_PatchSamples = Math.Clamp(resolutionPerPatch, FewestSamples, MostSamples);
        m_Patches = new DetailPatch[m_PatchCount * m_PatchCount];
        for (var i = 0; i < m_Patches.Length; i++)
            m_Patches[i] = new(m_PatchSamples);
    }

    /// <summary>Along a side of the scene.</summary>
    public int GetPatchCount() => m_PatchCount;
    public DetailPatch GetPatch(int x, int y) => m_Patches[x + y * m_PatchCount];
    public int GetResolutionPerPatch() => m_PatchSamples;
    /// <summary>Samples along a side of the scene.</summary>
    public int GetResolution() => m_PatchCount * m_PatchSamples;
    /// <inheritdoc cref="GetResolution"/>
    public int GetWidth() => GetResolution();
    /// <inheritdoc cref="GetResolution"/>
    public int GetHeight() => GetResolution();
    /// <summary>The place of a sample in its patch.</summary>
    public int GetIndex(int x, int y) => x + y * m_PatchSamples;

    /// <summary>The picture that all kinds share, once it is there.</summary>
    public Texture? GetAtlasTexture() => m_AtlasTexture.Alive();

    public bool IsPatchEmpty(int x, int y) => GetPatch(x, y).IsEmpty();
    public bool IsPatchDirty(int x, int y) => GetPatch(x, y).dirty;

    public void ResetDirtyDetails()
    {
        foreach (var patch in m_Patches)
            patch.dirty = false;
    }

    // Kinds

    public void SetDetailPrototypes(List<KDetailPrototype> prototypes, bool rebuild)
    {
        m_DetailPrototypes = prototypes;
        RefreshPrototypes(rebuild);
    }

    public static void CleanupPrototype(KDetailPrototype prototype, string error) => prototype.Clear();
    public static void RemoveDetailPrototype(int index) => LogHelper.Error("only implemented in editor");

    // The counts of one sample, four bits for each layer

    public static int GetLayerNumbertOfObjects(int value, int layer) => layer < DetailPatch.MostLayers ? value >> 4 * layer & 15 : value;

    public static int SetLayerNumberOfObjects(int value, int layer, int count) =>
        layer < DetailPatch.MostLayers ? value & ~(15 << 4 * layer) | Math.Min(count, 15) << 4 * layer : value;

    /// <summary>Those above move down.</summary>
    public static int RemoveLayerNumberOfObjects(int value, int layer)
    {
        if (layer >= DetailPatch.MostLayers)
            return value;
        var below = (1 << 4 * layer) - 1;
        return value & below | value >> 4 & ~below;
    }
}
