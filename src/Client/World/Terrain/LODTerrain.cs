namespace Vela.Client;

/// <summary>
/// The ground of a tile as it stands in the scene. In play it shows a mesh that was made beforehand; for those who change the scene
/// it is made of the scene's heights, a step in each frame.
/// </summary>
public sealed partial class LODTerrain : Script
{
    const int Corners = 17, LastStep = 4;
    const float SharedSize = 32, SeenFromEverywhere = 1000;

    // Ground of its own begins flat, and all of it shares that.
    static Vector3[]? shareVertices;
    static uint[]? shareTriangles;
    static Vector2[]? shareUVS;

    int tick;

    public LODTerrainData? lodTerrainData { get; private set; }
    public TerrainConfig? terrainConfig { get; private set; }
    public Tile? tile { get; set; }
    public string splatsMapPath { get; set; } = "";

    // To the sides along x, and along z, where the top is ahead.
    public LODTerrain? left, right, top, bot, top_left, top_right, bot_left, bot_right;

    // All corners along x, row by row along z. They lie around the tile's middle.
    public Vector3[] vertices { get; private set; } = [];
    public Vector3[] normals { get; private set; } = [];
    public Vector4[] tangents { get; private set; } = [];
    public Vector2[] uvs { get; private set; } = [];
    public uint[] triangles { get; private set; } = [];
    public Mesh? mesh { get; private set; }
    public MeshRenderer? terrainRenderer { get; private set; }

    /// <summary>Places it in the middle of the scene. In play there is nothing to see before <see cref="Show"/>.</summary>
    public static LODTerrain CreateTerrainGameObject(LODTerrainData data)
    {
        var ground = new SceneObject(nameof(LODTerrain)) { isStatic = true, layer = GameLayer.Layer_Ground };
        ground.transform.AttachTo(GameScene.TerrainRoot);
        var terrain = ground.Add<LODTerrain>();
        (terrain.lodTerrainData, terrain.terrainConfig, data.lodT) = (data, data.terrainConfig, terrain);
        if (!GameScene.isPlaying || data.vertices.Length > 0)
            terrain.BuildOwnMesh(data);
        return terrain;
    }

    /// <summary>Draws a mesh that was made beforehand.</summary>
    public void Show(Mesh made)
    {
        mesh = made;
        terrainRenderer = sceneObject.Add<MeshRenderer>();
        (terrainRenderer.mesh, terrainRenderer.castsShadows, terrainRenderer.receivesShadows, terrainRenderer.enabled) = (made, false, true, false); // the next frame shows it
    }

    void BuildOwnMesh(LODTerrainData data)
    {
        mesh = new();
        vertices = data.vertices.Length > 0 ? data.vertices : shareVertices ??= SharedCorners(data.terrainConfig.defaultTerrainHeight);
        (normals, tangents) = (data.normals, data.tangents);
        mesh.Positions.Set(vertices);
        mesh.Tangents.Set(tangents);
        mesh.Normals.Set(normals);
        if (vertices.Length == Corners * Corners)
        {
            BuildUVs();
            BuildTriangles();
        }
        else // what all share wouldn't fit to it
        {
            (uvs, triangles) = (data.uvs, data.triangles);
            mesh.Uv.Set(uvs);
            mesh.SetTriangles(triangles);
        }
        mesh.bounds = new(mesh.bounds.Center - new Vector3(SeenFromEverywhere / 2), mesh.bounds.Center + new Vector3(SeenFromEverywhere / 2));
        terrainRenderer = sceneObject.Add<MeshRenderer>();
        (terrainRenderer.mesh, terrainRenderer.castsShadows) = (mesh, false);
    }

    static Vector3[] SharedCorners(float height)
    {
        var corners = new Vector3[Corners * Corners];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = new((i % Corners / (Corners - 1f) - .5f) * SharedSize, height, (i / Corners / (Corners - 1f) - .5f) * SharedSize);
        return corners;
    }

    /// <summary>All steps at once, for data that nothing was made of yet.</summary>
    public void Init()
    {
        BuildGeometry();
        BuildTriangles();
        BuildUVs();
        BuildMaterial();
    }

    public void BuildTriangles()
    {
        if (shareTriangles is null)
        {
            var corners = new List<uint>();
            for (var row = 0u; row < Corners - 1; row++)
                for (var column = 0u; column < Corners - 1; column++)
                {
                    var at = row * Corners + column;
                    corners.AddRange([at, at + Corners, at + Corners + 1, at, at + Corners + 1, at + 1]);
                }
            shareTriangles = [.. corners];
        }
        triangles = shareTriangles;
        mesh.Alive()?.SetTriangles(triangles);
    }

    public void BuildUVs()
    {
        if (shareUVS is null)
        {
            shareUVS = new Vector2[Corners * Corners];
            for (var i = 0; i < shareUVS.Length; i++)
                shareUVS[i] = new Vector2(i % Corners, i / Corners) / (Corners - 1);
        }
        uvs = shareUVS;
        mesh.Alive()?.Uv.Set(uvs);
        mesh.Alive()?.Uv2.Set(uvs);
    }

    public void ReceiveShadow() => terrainRenderer.Alive()?.receivesShadows = true;

    protected override void Frame()
    {
        if (GameScene.mainScene is null || terrainConfig is not { } config || terrainRenderer.Alive() is not { } renderer)
            return;
        if (!GameScene.isPlaying && tick < LastStep)
        {
            tick++;
            if (tick == 1 && uvs.Length == 0)
                BuildUVs();
            else if (tick == 2 && triangles.Length == 0)
                BuildTriangles();
            else if (tick == 3 && matrial == null)
                BuildMaterial();
        }
        if (GameScene.isPlaying || tick == LastStep)
            renderer.enabled = config.enableTerrain;
        KeepDressed();
        UpdateLOD();
    }

    /// <summary>Gives back what it holds; its object stays.</summary>
    public void Destroy()
    {
        lodTerrainData?.Release();
        var whole = _made.Alive() ?? mesh;
        DropLevels();
        if (GameScene.isPlaying)
            AssetManager.Unload(whole);
        else
            EngineObject.DestroyNow(mesh);
        EngineObject.DestroyNow(matrial);
        (lodTerrainData, mesh, matrial) = (null, null, null);
        (vertices, normals, tangents, uvs, triangles) = ([], [], [], [], []);
    }
}
