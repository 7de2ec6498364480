namespace Vela.Client;

/// <summary>The heights of a scene's ground, and what its tiles are made of: for those who change the scene.</summary>
public sealed class TerrainData
{
    const int HeightsTag = 20006, TilesTag = 20007;
    const int StepsPerUnit = 10;

    /// <summary>In tenths, along z and then x, from the corner of the scene.</summary>
    readonly short[,] _heights;
    readonly Dictionary<string, LODTerrainData> lodTDs = [];

    /// <summary>All of it is as high as the scene usually is.</summary>
    public TerrainData(TerrainConfig config)
    {
        var resolution = config.gridResolution * config.tileCountPerSide * Math.Max(config.reginRows, config.reginColumns);
        _heights = new short[resolution, resolution];
        Flat(config.defaultTerrainHeight);
    }

    public int heightmapResolution => _heights.GetLength(0);

    public void Flat(float height)
    {
        for (var z = 0; z < heightmapResolution; z++)
            for (var x = 0; x < heightmapResolution; x++)
                SetHeight(z, x, (short)MathF.Floor(height * StepsPerUnit));
    }

    /// <param name="value">In tenths.</param>
    public void SetHeight(int z, int x, short value) => _heights[z, x] = value;

    /// <summary>The nearest one for places outside.</summary>
    public float GetHeight(int x, int z) =>
        _heights[Math.Clamp(z, 0, heightmapResolution - 1), Math.Clamp(x, 0, heightmapResolution - 1)] / (float)StepsPerUnit;

    /// <param name="key">Of its region and its own, along x and z: "0_-1_1_2".</param>
    public LODTerrainData? GetLODTerrainData(string key) => lodTDs.GetValueOrDefault(key);
    public void SetLODTerrainData(LODTerrainData data, string key) => lodTDs[key] = data;

    /// <summary>What was read before the file turns out to be broken stays.</summary>
    public TerrainData Read(byte[] bytes)
    {
        using var file = new SceneFileReader(bytes);
        if (file.Follows(HeightsTag))
            ReadHeights(file);
        if (file.Follows(TilesTag))
            for (var left = (long)file.ReadInt32() * file.ReadInt32() * file.ReadInt32() * file.ReadInt32(); left > 0; left--)
                SetLODTerrainData(key: file.ReadString(), data: new LODTerrainData().Read(file));
        return this;
    }

    void ReadHeights(SceneFileReader file)
    {
        var (rows, columns) = (file.ReadInt32(), file.ReadInt32());
        if (rows > heightmapResolution || columns > heightmapResolution)
            throw new InvalidDataException($"{rows} x {columns} heights for a scene of {heightmapResolution}");
        for (var z = 0; z < rows; z++)
            for (var x = 0; x < columns; x++)
                SetHeight(z, x, file.ReadInt16());
    }
}
