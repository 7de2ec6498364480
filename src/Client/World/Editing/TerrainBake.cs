namespace Vela.Client;

/// <summary>Draws the ground of tiles, as its layers lie over each other, into pictures of a pool. Whoever takes one gives it back.</summary>
public static class TerrainBake
{
    const int Free = -1;
    const float Above = 1000;

    static readonly List<RenderTexture> maps = [];
    /// <summary>For each picture its own number while it is in use.</summary>
    static readonly List<int> mapIndex = [];
    static GroundCamera? rttCamera;

    /// <summary>Pixels along a side.</summary>
    public static int size { get; set; } = 135;

    /// <summary>Drops all pictures.</summary>
    public static void Init()
    {
        foreach (var map in maps)
            EngineObject.DestroyNow(map);
        maps.Clear();
        mapIndex.Clear();
    }

    /// <summary>Sees to it that there are so many.</summary>
    public static int mapsCount
    {
        set
        {
            while (maps.Count < value)
            {
                maps.Add(new(size, size) { name = "Terrainmapping" + maps.Count });
                mapIndex.Add(Free);
            }
        }
    }

    public static RenderTexture GetMap(int index) => maps[index];

    public static void Cancel(int index)
    {
        if ((uint)index < (uint)mapIndex.Count)
            mapIndex[index] = Free;
    }

    /// <summary>Draws a tile's ground, in the size of all pictures. Answers the number of its picture; -1 when all are in use.</summary>
    public static int Bake(LODTerrain terrain, int _)
    {
        var index = mapIndex.IndexOf(Free);
        if (index < 0 || terrain.matrial.Alive() is not { } material)
            return -1;
        mapIndex[index] = index;
        if (rttCamera is not { IsAlive: true })
        {
            rttCamera = new("SplatsNormalmapCamera", default);
            rttCamera.Camera.transform.eulerAngles = new(90, 0, 0);
        }
        rttCamera.Camera.transform.position = terrain.transform.position with { Y = Above };
        material.SetKeyword("ENABLE_BAKE_COMBINE", true);
        rttCamera.Draw(material, maps[index], terrain.terrainConfig!.tileSize);
        material.SetKeyword("ENABLE_BAKE_COMBINE", false);
        return index;
    }
}
