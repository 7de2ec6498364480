using System.Runtime.InteropServices;

namespace Vela.Client;

/// <summary>The heights of a scene's ground, and what its tiles are made of.</summary>
public sealed partial class TerrainData
{
    internal const int HeightsTag = 20006;
    const int TilesTag = 20007, StepsPerUnit = 10;

    readonly TerrainConfig _config;
    readonly Dictionary<string, LODTerrainData> lodTDs = [];

    /// <summary>All of it is as high as the scene usually is.</summary>
    public TerrainData(int heightmapResolution, float maxTerrainHeight, float defaultTerrainHeight, TerrainConfig config)
    {
        (this.heightmapResolution, this.maxTerrainHeight, _config) = (heightmapResolution, maxTerrainHeight, config);
        heightmap = new short[heightmapResolution, heightmapResolution];
        Flat(defaultTerrainHeight);
    }

    public int heightmapResolution { get; }
    public float maxTerrainHeight { get; }
    /// <summary>In tenths, along z and then x, from the corner of the scene. None after <see cref="Release"/>.</summary>
    public short[,]? heightmap { get; set; }
    /// <summary>Heights were changed and not yet kept.</summary>
    public bool heightmapDirty { get; set; } = true;

    static short Stored(float height) => (short)Math.Clamp(MathF.Floor(height * StepsPerUnit), short.MinValue, short.MaxValue);

    public void Flat(float height)
    {
        if (heightmap is { Length: > 0 } map)
            MemoryMarshal.CreateSpan(ref map[0, 0], map.Length).Fill(Stored(height));
        heightmapDirty = true;
    }

    /// <param name="value">In tenths.</param>
    public void SetHeight(int z, int x, short value)
    {
        if (heightmap is { } map)
            map[z, x] = value;
    }

    /// <summary>The nearest one for places outside.</summary>
    public float GetHeight(int x, int z) => heightmap is not { } map ? _config.defaultTerrainHeight
        : map[Math.Clamp(z, 0, heightmapResolution - 1), Math.Clamp(x, 0, heightmapResolution - 1)] / (float)StepsPerUnit;

    /// <summary>Between the samples.</summary>
    internal float GetHeightBetween(float x, float z)
    {
        var (column, row) = ((int)x, (int)z);
        return float.Lerp(float.Lerp(GetHeight(column, row), GetHeight(column + 1, row), x - column), float.Lerp(GetHeight(column, row + 1), GetHeight(column + 1, row + 1), x - column), z - row);
    }

    public bool ValidIndex(int x, int z) => (uint)x < (uint)heightmapResolution && (uint)z < (uint)heightmapResolution;

    /// <summary>The sample at a place, or behind it; the far rim of the scene has the number after the last.</summary>
    public Vector2 WorldPostionToIndex(Vector3 place) => new(
        Math.Clamp(MathF.Ceiling(_config.sceneHeightmapResolution / (float)_config.sceneWidth * (place.X + _config.sceneWidth * .5f)), 0, heightmapResolution),
        Math.Clamp(MathF.Ceiling(_config.sceneHeightmapResolution / (float)_config.sceneHeight * (place.Z + _config.sceneHeight * .5f)), 0, heightmapResolution));

    public float GetHeightInWorld(Vector3 place)
    {
        var at = WorldPostionToIndex(place);
        return GetHeight((int)at.X, (int)at.Y);
    }

    /// <summary>Along z and then x.</summary>
    public float[,]? GetHeights(int xBase, int yBase, int width, int height)
    {
        if (heightmap is null)
            return null;
        var heights = new float[height, width];
        for (var z = 0; z < height; z++)
            for (var x = 0; x < width; x++)
                heights[z, x] = GetHeight(xBase + x, yBase + z);
        return heights;
    }

    /// <summary>Samples beyond the rim of the scene are left out.</summary>
    public void SetHeights(int xBase, int yBase, float[,] heights)
    {
        for (var z = 0; z < heights.GetLength(0); z++)
            for (var x = 0; x < heights.GetLength(1); x++)
                if (ValidIndex(xBase + x, yBase + z))
                    SetHeight(yBase + z, xBase + x, Stored(heights[z, x]));
        heightmapDirty = true;
    }

    public void SetHeights(int xBase, int yBase, int width, int height, float value)
    {
        for (var z = yBase; z < yBase + height; z++)
            for (var x = xBase; x < xBase + width; x++)
                if (ValidIndex(x, z))
                    SetHeight(z, x, Stored(value));
        heightmapDirty = true;
    }

    /// <param name="key">Of its region and its own, along x and z: "0_-1_1_2".</param>
    public LODTerrainData? GetLODTerrainData(string key) => lodTDs.GetValueOrDefault(key);
    public void SetLODTerrainData(LODTerrainData data, string key) => lodTDs[key] = data;
    internal bool HasTiles => lodTDs.Count > 0;

    /// <summary>What was read before the file turns out to be broken stays.</summary>
    public TerrainData Read(byte[] bytes)
    {
        using var file = new SceneFileReader(bytes);
        if (file.Follows(HeightsTag))
            ReadHeights(file);
        if (file.Follows(TilesTag))
            for (var left = (long)file.ReadInt32() * file.ReadInt32() * file.ReadInt32() * file.ReadInt32(); left > 0; left--)
                SetLODTerrainData(key: file.ReadString(), data: new LODTerrainData(_config).Read(file));
        return this;
    }

    internal void ReadHeights(SceneFileReader file)
    {
        var (rows, columns) = (file.ReadInt32(), file.ReadInt32());
        if ((uint)rows > (uint)heightmapResolution || (uint)columns > (uint)heightmapResolution)
            throw new InvalidDataException($"{rows} x {columns} heights for a scene of {heightmapResolution}");
        if (heightmap is not { } map || columns == 0)
            file.Skip((long)rows * columns * sizeof(short));
        else
            for (var z = 0; z < rows; z++)
                file.BaseStream.ReadExactly(MemoryMarshal.AsBytes(MemoryMarshal.CreateSpan(ref map[z, 0], columns)));
    }

    public void Release()
    {
        heightmap = null;
        ReleaseSplats();
    }

    /// <summary>Asks for the picture that blends the layers of the ground.</summary>
    internal void LoadSplatsmap(int scene) => LoadSplats(scene);

    partial void LoadSplats(int scene);
    partial void ReleaseSplats();
}
