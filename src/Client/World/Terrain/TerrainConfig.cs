namespace Vela.Client;

/// <summary>How a scene is laid out, lit and seen. Its scene file says what differs from the usual.</summary>
public sealed class TerrainConfig
{
    /// <summary>Extent of the scene along x and z; it lies around the origin.</summary>
    public int sceneWidth = 480, sceneHeight = 480;

    // Regions are loaded one by one. Each is made of tiles, which come and go around the eye.
    public int regionSize = 160, reginRows = 3, reginColumns = 3, tileSize = 32, tileCountPerSide = 5, tileCountPerRegion;
    /// <summary>Cells of the nav grid for each unit of length.</summary>
    public int gridCountPerUnit = 1;
    public int gridResolution = 32;
    public float gridSize = 1;
    public float defaultTerrainHeight = 50, maxTerrainHeight = 200;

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

    public bool enableTerrain = true;
    public int weather = 1;
    public int navGridId;

    public bool useGlobalSkybox;
    /// <summary>How fast the sky turns, how thick its haze is and how high that reaches.</summary>
    public Vector3 skyboxScale = Vector3.One;
    public Color ambientColor = Color.White, diffuseColor = Color.White, specularColor = new(1, 1, 1, .4f);

    /// <summary>Works out what follows from the sizes in the scene file.</summary>
    public void Derive()
    {
        tileCountPerSide = tileSize == 0 ? 0 : regionSize / tileSize;
        tileCountPerRegion = tileCountPerSide * tileCountPerSide;
        gridResolution = tileSize * gridCountPerUnit;
        gridSize = gridResolution == 0 ? 1 : tileSize / (float)gridResolution;
        sceneWidth = regionSize * reginColumns;
        sceneHeight = regionSize * reginRows;
    }
}
