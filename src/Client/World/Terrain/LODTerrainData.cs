namespace Vela.Client;

/// <summary>What the ground of a tile is made of: its layers, and its mesh where one was made beforehand.</summary>
public sealed class LODTerrainData
{
    const int MeshTag = 10016, WeightsTag = 10013;
    const int Segments = 16;

    public LODTerrainData(TerrainConfig? config = null)
    {
        terrainConfig = config ?? GameScene.mainScene?.terrainConfig ?? new();
        size = new(terrainConfig.tileSize, terrainConfig.maxTerrainHeight, terrainConfig.tileSize);
        splats = FreshSplats();
    }

    public TerrainConfig terrainConfig { get; }
    /// <summary>The ground that shows it.</summary>
    public LODTerrain? lodT { get; set; }
    /// <summary>Squares along x and z when nothing is left out.</summary>
    public int segmentsW { get; } = Segments;
    public int segmentsH { get; } = Segments;
    public Vector3 size { get; }

    /// <summary>The first one is the scene's.</summary>
    public Splat?[] splats { get; private set; }
    public Vector3[] vertices { get; private set; } = [];
    public Vector3[] normals { get; private set; } = [];
    public Vector4[] tangents { get; private set; } = [];
    public Vector2[] uvs { get; private set; } = [];
    public uint[] triangles { get; private set; } = [];

    // Changed and not yet kept.
    public bool heightmapDirty { get; set; }
    public bool splatsmapDirty { get; private set; }
    public bool terMeshDirty { get; set; }
    public void Dirty() => (heightmapDirty, splatsmapDirty) = (true, true);

    /// <summary>Layers up to the first free place.</summary>
    public int splatsCount => Array.IndexOf(splats, null) is >= 0 and var free ? free : splats.Length;

    public void ClearSplats() => splats = FreshSplats();

    Splat?[] FreshSplats()
    {
        var fresh = new Splat?[terrainConfig.spaltsmapLayers];
        fresh[0] = terrainConfig.baseSplat;
        return fresh;
    }

    public LODTerrainData Read(byte[] bytes)
    {
        using var file = new SceneFileReader(bytes);
        return Read(file);
    }

    internal LODTerrainData Read(SceneFileReader file)
    {
        if (file.Follows(MeshTag))
        {
            ReadSplats(file);
            var (points, corners, places) = (file.ReadArray<Vector3>(), file.ReadArray<uint>(), file.ReadArray<Vector2>());
            if (corners.Length % 3 != 0 || corners.Any(corner => corner >= points.Length))
                throw new InvalidDataException("triangles without corners");
            (vertices, triangles, uvs) = (points, corners, places);
            (normals, tangents) = (file.ReadArray<Vector3>(), file.ReadArray<Vector4>());
        }
        if (file.Follows(WeightsTag)) // of the pictures on the ground, as they were kept before
            file.Skip((long)terrainConfig.splatmapResolution * terrainConfig.splatmapResolution * terrainConfig.spaltsmapLayers * sizeof(float));
        return this;
    }

    /// <summary>Reads as many layers as the file has, and keeps those that the ground can show.</summary>
    internal void ReadSplats(SceneFileReader file)
    {
        var count = file.ReadCount(entrySize: 1);
        for (var i = 0; i < count; i++)
        {
            var splat = file.ReadSplat();
            if (i < splats.Length)
                splats[i] = splat;
        }
        if (count > splats.Length)
            LogHelper.Warning($"[Scene] a tile has {count} layers of ground, {splats.Length} can be seen");
    }

    /// <summary>Gives its own layers back. The scene's stays: all others have it, too.</summary>
    public void Release()
    {
        foreach (var splat in splats)
            if (splat != terrainConfig.baseSplat)
                splat?.Unload();
        (vertices, normals, tangents, uvs, triangles, lodT) = ([], [], [], [], [], null);
    }
}
