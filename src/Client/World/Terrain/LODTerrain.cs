namespace Vela.Client;

/// <summary>What the ground of a tile is made of: its layers, and its mesh where one was made beforehand.</summary>
public sealed class LODTerrainData
{
    const int MeshTag = 10016, WeightsTag = 10013;
    const int Weights = 32 * 32 * 4;

    public LODTerrainData(TerrainConfig? config = null)
    {
        config ??= GameScene.mainScene?.terrainConfig ?? new();
        splats = new Splat?[config.spaltsmapLayers];
        splats[0] = config.baseSplat;
    }

    /// <summary>The first one is the scene's.</summary>
    public Splat?[] splats { get; }
    public Vector3[] vertices { get; private set; } = [];
    public Vector3[] normals { get; private set; } = [];
    public Vector4[] tangents { get; private set; } = [];
    public Vector2[] uvs { get; private set; } = [];
    public uint[] triangles { get; private set; } = [];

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
            file.Skip(Weights * sizeof(float));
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
}

/// <summary>The ground of a tile as it stands in the scene.</summary>
public sealed class LODTerrain : Component
{
    public LODTerrainData? lodTerrainData { get; private set; }

    /// <summary>Places it in the middle of the scene. Without a mesh in the data there is nothing to see yet.</summary>
    public static LODTerrain CreateTerrainGameObject(LODTerrainData data)
    {
        var ground = new SceneObject(nameof(LODTerrain)) { isStatic = true, layer = GameLayer.Layer_Ground };
        ground.transform.AttachTo(GameScene.TerrainRoot);
        var terrain = ground.Add<LODTerrain>();
        terrain.lodTerrainData = data;
        if (data.vertices.Length > 0)
            terrain.Show(MeshOf(data));
        return terrain;
    }

    /// <summary>Draws a mesh as ground.</summary>
    public void Show(Mesh mesh)
    {
        var renderer = sceneObject.Add<MeshRenderer>();
        (renderer.mesh, renderer.castsShadows) = (mesh, false);
        renderer.sharedMaterial = GameScene.mainScene?.GroundMaterial;
    }

    static Mesh MeshOf(LODTerrainData data)
    {
        var mesh = new Mesh();
        mesh.Positions.Set(data.vertices);
        mesh.Normals.Set(data.normals);
        mesh.Tangents.Set(data.tangents);
        mesh.Uv.Set(data.uvs);
        mesh.SetTriangles(data.triangles);
        return mesh;
    }
}
