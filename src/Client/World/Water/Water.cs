/*
 * Makes tile-sized water surfaces and keeps their materials up to date. A factory method adds the
 * renderer and enters the surface in a static list; BuildMaterial copies WaterData and the scene's
 * light into a material, and Frame moves the waves. UpdateDepthMap measures the ground with rays
 * and leaves a picture in WaterData, which is seen only once BuildMaterial has bound it. Destroy
 * takes the surface off the list, which tells when the shared mesh can go.
 */
namespace Vela.Client;

/// <summary>A flat surface of water, as large as a tile. All of them share one mesh.</summary>
public sealed class Water : Script
{
    const int DepthSide = 64, PixelSize = 4;

    static Mesh? mesh;
    static readonly List<Water> Shown = [];

    readonly float[,] depthMap = new float[DepthSide, DepthSide];
    Material? matrial;
    MeshRenderer? waterRenderer;

    /// <summary>Cells along its sides.</summary>
    public int segmentsW { get; } = 16;
    /// <inheritdoc cref="segmentsW"/>
    public int segmentsH { get; } = 16;
    public WaterData? waterData { get; private set; }

    /// <summary>
    /// Comes with fresh WaterData and no material, so ForcedUpdate does nothing until BuildMaterial
    /// has run.
    /// </summary>
    public static Water CreateWaterGameObject()
    {
        var water = new SceneObject(nameof(Water)) { layer = GameLayer.Layer_Water }.Add<Water>();
        if (mesh == null)
            water.BuildShareWaterMesh();
        var renderer = water.waterRenderer = water.sceneObject.Add<MeshRenderer>();
        (renderer.mesh, renderer.castsShadows, renderer.receivesShadows) = (mesh, false, false);
        water.waterData = new();
        Shown.Add(water);
        return water;
    }

    public static Water CreateWaterGameObject(WaterData waterData)
    {
        var water = CreateWaterGameObject();
        // From here on the surface owns this data: Destroy calls Release on it.
        water.waterData = waterData;
        water.BuildMaterial();
        return water;
    }

    // Its mesh and material

    public void BuildShareWaterMesh()
    {
        mesh = new() { name = nameof(Water) };
        // The tile size is taken when the mesh is built, and later surfaces get the same mesh
        // until the last one is destroyed. Without a main scene the side is 0.
        WaterMesh.BuildGeometry(mesh, segmentsW, segmentsH, GameScene.mainScene?.terrainConfig.tileSize ?? 0);
        WaterMesh.BuildUVs(mesh, segmentsW, segmentsH);
    }

    public void BuildMaterial()
    {
        if (waterData is not { } data || waterRenderer.Alive() is not { } renderer)
            return;
        if (matrial == null)
            renderer.sharedMaterial = matrial = new() { shader = "Common/Water" };
        matrial.SetTexture("_DeepTex", data.depthMap);
        matrial.SetTexture("_BumpMap", data.bumpMap);
        matrial.SetTexture("_ColorControl", data.colorControlMap);
        matrial.SetFloat("_WaveScale", data.waveScale);
        matrial.SetColor("_horizonColor", data.horizonColor);
        matrial.SetFloat("_RefrDistort", data.refrDistort);
        matrial.SetFloat("_Alpha", data.alpha);
        TakeLight(matrial);
    }

    static void TakeLight(Material material)
    {
        if (GameScene.mainScene?.terrainConfig is not { } config)
            return;
        material.SetVector("_SunLightDir", config.sunLightDir);
        material.SetFloat("_WaterSpecStrength", config.waterSpecStrength);
        material.SetFloat("_WaterSpecRange", config.waterSpecRange);
    }

    // Each frame

    protected override void Frame() => ForcedUpdate();

    /// <summary>Moves its waves: also called for tiles of a scene that isn't played.</summary>
    public void ForcedUpdate()
    {
        if (GameScene.mainScene is not { } scene || waterData is not { } data || waterRenderer.Alive()?.sharedMaterial is not { } material)
            return;
        // The scale is read back from the material, so that the offset fits the value the shader
        // works with.
        material.SetVector("_WaveOffset", WaterMesh.OffsetOf(data.waveSpeed, material.GetFloat("_WaveScale"), scene.time));
        if (!GameScene.isPlaying)
            TakeLight(material);
    }

    // Its depth

    /// <summary>Draws how deep the ground lies below it.</summary>
    public void UpdateDepthMap()
    {
        const float above = 500, reach = 2000;
        if (waterData is not { } data || GameScene.mainScene is not { } scene)
            return;
        var (side, ground, pixels) = (scene.terrainConfig.tileSize, 0f, new byte[DepthSide * DepthSide * PixelSize]);
        var corner = transform.position - new Vector3(side / 2f, 0, side / 2f);
        for (var i = 0; i < DepthSide; i++)
            for (var j = 0; j < DepthSide; j++)
            {
                var place = corner + new Vector3(i, 0, j) * side / DepthSide;
                // On a miss, ground keeps the height of the sample before, or 0 if nothing has
                // been hit yet.
                if (Physics.RayCast(new(place with { Y = above }, -Vector3.UnitY), out var hit, reach, GameLayer.Mask_Ground))
                    ground = hit.Point.Y;
                depthMap[i, j] = (data.height - ground) / data.waterVisibleDepth;
                // Rows run along z and columns along x, with the same byte in all four channels. A
                // surface at 48 over ground at 47.75 with a visible depth of .5 gives .5 and so
                // 127; ground above the surface gives 0, and anything deeper than the visible
                // depth 255.
                pixels.AsSpan((j * DepthSide + i) * PixelSize, PixelSize).Fill((byte)(Math.Clamp(depthMap[i, j], 0, 1) * 255));
            }
        EngineObject.Destroy(data.depthMap);
        data.depthMap = new(DepthSide, DepthSide, pixels);
    }

    /// <summary>Whether something so high is below the surface.</summary>
    public bool Underwater(float height) => waterData is { } data && height < data.height - data.waterDiffValue;

    /// <summary>Ends it. The last one takes the mesh with it that all share.</summary>
    public void Destroy()
    {
        waterData?.Release();
        waterData = null;
        // Taken off the renderer first, so that it isn't left holding a destroyed material.
        if (waterRenderer.Alive() is { } renderer)
            renderer.sharedMaterial = null;
        waterRenderer = null;
        EngineObject.Destroy(matrial);
        matrial = null;
        // Remove is false on a second run, as when Destroyed follows an explicit call, so only the
        // surface that empties the list goes on to the mesh.
        if (!Shown.Remove(this) || Shown.Count > 0)
            return;
        EngineObject.Destroy(mesh);
        // Cleared so that the next surface builds a new mesh, with the tile size of its own scene.
        mesh = null;
    }

    protected override void Destroyed() => Destroy();
}
