namespace Vela.Client;

/// <summary>
/// How a scene is laid out, lit and seen. Its scene file says what differs from the usual, and everything that shows or
/// walks the scene reads it here. What only authors see stands in the other part.
/// </summary>
public sealed partial class TerrainConfig
{
    /// <summary>Pixels of the picture that blends the ground, along a tile.</summary>
    public const int TILE_PIXEL = 30;

    /// <summary>Extent of the scene along x and z; it lies around the origin.</summary>
    public int sceneWidth = 480, sceneHeight = 480;

    // Regions are loaded one by one. Each is made of tiles, which come and go around the eye.
    public int regionSize = 160, reginRows = 3, reginColumns = 3, tileSize = 32, tileCountPerSide = 5, tileCountPerRegion, tileRange = -1;
    /// <summary>Cells of the nav grid for each unit of length.</summary>
    public int gridCountPerUnit = 1;
    /// <summary>Cells along a tile, and their size.</summary>
    public int gridResolution = 32;
    public float gridSize = 1;

    // Heights, and samples of them along a side.
    public float defaultTerrainHeight = 50, maxTerrainHeight = 200, maxReachTerrainHeight = 500;
    public int tileHeightmapResolution = 32, sceneHeightmapResolution = 480;

    // What the ground is made of: one layer that all of it has, and up to three more on each tile.
    public bool enableTerrain = true;
    public Splat baseSplat = new();
    public int spaltsmapLayers = 4;
    /// <summary>Weights of the layers along a tile, and along the scene.</summary>
    public int splatmapResolution = 32, sceneSplatsmapWidth, sceneSplatsmapHeight;
    /// <summary>The picture that blends them, and the rim around each tile in it.</summary>
    public int splatsmapControlTextureSize = 512, splatsmapControlTexturePadding = 2;
    public Vector2 splatsmapControlTextureScale = Vector2.One;
    public TerrainLODConfig terrainLODConfig = new();
    /// <summary>Far ground is one mesh for each region.</summary>
    public bool useTerrainCombine;

    public Vector3 cameraPosition, cameraLocalEulerAngles;
    public float cameraFarClip = 2000;

    // How far things are seen. The factors follow the quality of the picture.
    public float tileCullingDistance = 100, tileLoadingFactor = 100, tileCullingFactor = 1;
    public float unitCullingDistance = 10, cullingBaseDistance = 1, defautCullingFactor = 2;
    public float dynamiCullingDistance = 15, dynamicCullingFactor = 1;
    /// <summary>Nearer than this, moving things block the cells on which they stand.</summary>
    public float collisionComputeRange = 10;
    public bool enableCulling = true;
    /// <summary>Everything shows, however far, until all of it has.</summary>
    public bool isShowAll;

    public int weather = 1;
    /// <summary>The scene has a nav grid of this number.</summary>
    public int navGridId;
    /// <summary>How high one steps.</summary>
    public float blockHeight = 1;
    public int bumpCount;
    public int mask = -1, occlusionMask = -1;

    public bool useGlobalSkybox, skyboxFollow;
    /// <summary>How fast the sky turns, how thick its haze is and how high that reaches.</summary>
    public Vector3 skyboxScale = Vector3.One;
    public Color ambientColor = Color.White, diffuseColor = Color.White, specularColor = new(1, 1, 1, .4f);
    public Color coolColor = Color.White, warmColor = Color.White;

    // Haze that lies low.
    public Color fogColor = new(.26666668f, .8156863f, 1);
    public float startDistance = 6, globalDensity = 1, heightScale = 1, height = 110;
    public Vector4 fogIntensity = Vector4.One;

    // Water
    public Vector4 sunLightDir = new(-.41f, .74f, .18f, 0), waveSpeed = new(2, 2, -2, -2);
    public float waterSpecRange = 46.3f, waterSpecStrength = .84f, waterDiffRange, waterDiffStrength, waterDiffValue;
    public float waveScale = .02f, defaultWaterHeight = 48, waterVisibleDepth = .5f, waterAlpha = 1, reflDistort = .44f, refrDistort = .2f;
    public int waterDepthmapResolution = 64;
    public Color horizonColor = Color.Clear;
    public Texture? colorControl, waterBumpMap;

    // Lamps, and the light that goes with the role.
    public bool enablePointLight = true;
    public float pointLightRangeMin = 2, pointLightRangeMax = 5.6f, pointLightIntensity = 1;
    public Color pointLightColor = Color.White, rolePointLightColor = Color.White;
    public Vector3 rolePointLightPostion = new(-100.12f, -12.86f, 270.2f);
    public float rolePointLightRange = 19.7f, rolePointLightIntensity = 2.68f;

    public int tWidth => reginRows * tileCountPerSide * tileSize;
    public int tHeight => reginColumns * tileCountPerSide * tileSize;
    public int tHalfWidth => tWidth / 2;
    public int tHalfHeight => tHeight / 2;

    /// <summary>Works out what follows from the sizes in the scene file.</summary>
    public void Derive()
    {
        tileCountPerSide = tileSize == 0 ? 0 : regionSize / tileSize;
        tileCountPerRegion = tileCountPerSide * tileCountPerSide;
        gridResolution = tileSize * gridCountPerUnit;
        tileHeightmapResolution = gridResolution;
        sceneHeightmapResolution = gridResolution * tileCountPerSide * Math.Max(reginRows, reginColumns);
        gridSize = gridResolution == 0 ? 1 : tileSize / (float)gridResolution;
        sceneSplatsmapWidth = reginColumns * tileCountPerSide * splatmapResolution;
        sceneSplatsmapHeight = reginRows * tileCountPerSide * splatmapResolution;
        sceneWidth = regionSize * reginColumns;
        sceneHeight = regionSize * reginRows;
        splatsmapControlTextureScale = new(splatmapResolution / (float)sceneSplatsmapWidth, splatmapResolution / (float)sceneSplatsmapHeight);
    }
}

/// <summary>Levels of detail of the ground, the finest first.</summary>
public sealed class TerrainLODConfig
{
    /// <summary>A tile that is no farther may take the level.</summary>
    public float[] lodDistanceRanges = [45, 1e16f];
    /// <summary>Squares along a tile, corners of the finest level from one to the next, and corners along a tile.</summary>
    public int[] lodSegments = [16, 8], lodSteps = [1, 2], lodPatchSize = [17, 9];
}
