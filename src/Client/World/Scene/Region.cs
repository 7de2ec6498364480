namespace Vela.Client;

/// <summary>A square of the scene with a file of its own: its tiles, and what stands there.</summary>
public sealed class Region
{
    const int SceneTag = 10013;
    const string TileMark = "Tile";

    Tile?[] _tiles = [];

    public GameScene? scene { get; private set; }
    /// <summary>From the middle of the scene; the middle region has 0 and 0.</summary>
    public int regionX { get; private set; }
    public int regionY { get; private set; }
    /// <summary>Its middle in the world, along x and z.</summary>
    public float actualX { get; private set; }
    public float actualY { get; private set; }

    public Region Read(byte[] bytes)
    {
        using var file = new SceneFileReader(bytes);
        if (file.Follows(SceneTag))
            file.ReadInt32();
        scene = GameScene.mainScene ?? throw new InvalidDataException("no scene");
        var config = scene.terrainConfig;
        _tiles = new Tile?[config.tileCountPerRegion];
        (regionX, regionY) = (file.ReadInt32(), file.ReadInt32());
        (actualX, actualY) = (regionX * config.regionSize, regionY * config.regionSize);
        file.ReadInt32(); // lightmaps
        var read = 0;
        for (; read < _tiles.Length && !file.IsAtEnd && file.ReadString() == TileMark; read++)
        {
            var tile = new Tile(this).Read(file);
            var half = config.tileCountPerSide / 2;
            var (x, y) = (tile.tileX + half, tile.tileY + half);
            if ((uint)x >= (uint)config.tileCountPerSide || (uint)y >= (uint)config.tileCountPerSide)
                throw new InvalidDataException($"tile {tile.tileX}, {tile.tileY} lies outside of its region");
            _tiles[x + config.tileCountPerSide * y] = tile;
        }
        if (read < _tiles.Length)
            LogHelper.Error("tile data missing!");
        return this;
    }

    /// <summary>The tile at a place of the world that lies in this region.</summary>
    public Tile? GetTileAt(float x, float z)
    {
        var config = scene!.terrainConfig;
        var last = config.tileCountPerSide - 1;
        var column = Math.Min((int)MathF.Floor((x - actualX + config.regionSize * .5f) / config.tileSize), last);
        var row = Math.Min((int)MathF.Floor((z - actualY + config.regionSize * .5f) / config.tileSize), last);
        return column < 0 || row < 0 ? null : _tiles[column + config.tileCountPerSide * row];
    }

    public void UpdateViewRange()
    {
        foreach (var tile in _tiles)
            tile?.UpdateViewRange();
    }

    /// <summary>Hands what the eye comes near to the scene.</summary>
    public void Update(Vector3 eyePos)
    {
        foreach (var tile in _tiles)
        {
            if (tile is null || scene is not { } world)
                continue;
            if (!tile.visible && !world.ContainTile(tile))
            {
                tile.viewDistance = MathUtils.Distance2D(eyePos, tile.position);
                if (world.terrainConfig.isShowAll || tile.viewDistance < tile.far)
                    world.AddTile(tile);
            }
            tile.UpdateUnitPerTile(eyePos);
        }
    }

    public void Destroy()
    {
        foreach (var tile in _tiles)
            tile?.Destroy();
        (_tiles, scene) = ([], null);
    }
}
