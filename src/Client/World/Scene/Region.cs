namespace Vela.Client;

/// <summary>A square of the scene with a file of its own: its tiles, and what stands there.</summary>
public sealed partial class Region(GameScene owner)
{
    const int SceneTag = 10013;
    const string TileMark = "Tile";

    Tile?[] tiles = [];

    /// <summary>None once it is destroyed.</summary>
    public GameScene? scene { get; private set; } = owner;
    /// <summary>From the middle of the scene; the middle region has 0 and 0.</summary>
    public int regionX { get; private set; } = -1;
    public int regionY { get; private set; } = -1;
    /// <summary>Its middle in the world, along x and z.</summary>
    public float actualX { get; private set; }
    public float actualY { get; private set; }
    public Vector3 postion => new(actualX, 0, actualY);
    public int lightmapCount { get; private set; }
    internal bool isPlaced => tiles.Length > 0;

    /// <summary>Those that its file had.</summary>
    public IEnumerable<Tile> Tiles => tiles.OfType<Tile>();

    /// <summary>One without a file.</summary>
    public static Region Create(GameScene scene, int regionX, int regionY)
    {
        var region = new Region(scene);
        region.Place(regionX, regionY);
        var side = scene.terrainConfig.tileCountPerSide;
        for (var i = 0; i < region.tiles.Length; i++)
        {
            region.tiles[i] = Tile.Create(region, i % side - side / 2, i / side - side / 2);
            scene.allTileCount++;
        }
        return region;
    }

    void Place(int x, int y)
    {
        var config = scene!.terrainConfig;
        (regionX, regionY) = (x, y);
        (actualX, actualY) = (x * config.regionSize, y * config.regionSize);
        tiles = new Tile?[config.tileCountPerRegion];
    }

    /// <summary>Nothing is read for a scene that was left meanwhile.</summary>
    public Region Read(byte[] bytes)
    {
        if (scene is not { destroyed: false } world)
            return this;
        using var file = new SceneFileReader(bytes);
        if (file.Follows(SceneTag))
            file.ReadInt32();
        var config = world.terrainConfig;
        var (x, y) = (file.ReadInt32(), file.ReadInt32());
        if (Math.Abs(x) > (config.reginColumns - 1) / 2 || Math.Abs(y) > (config.reginRows - 1) / 2)
            throw new InvalidDataException($"region {x}, {y} lies outside of the scene");
        Place(x, y);
        lightmapCount = file.ReadInt32();
        var read = 0;
        for (; read < tiles.Length && !file.IsAtEnd && file.ReadString() == TileMark; read++)
        {
            world.allTileCount++;
            var tile = new Tile(this).Read(file);
            if (SlotOf(tile.tileX + config.tileCountPerSide / 2, tile.tileY + config.tileCountPerSide / 2) is not { } slot)
                throw new InvalidDataException($"tile {tile.tileX}, {tile.tileY} lies outside of its region");
            tiles[slot] = tile;
        }
        if (read < tiles.Length)
            LogHelper.Error("tile data missing!");
        return this;
    }

    int? SlotOf(int x, int y)
    {
        var side = scene?.terrainConfig.tileCountPerSide ?? 0;
        return (uint)x < (uint)side && (uint)y < (uint)side && tiles.Length > 0 ? x + side * y : null;
    }

    /// <summary>Counted from the region's corner.</summary>
    public Tile? GetTile(int tileX, int tileY) => SlotOf(tileX, tileY) is { } slot ? tiles[slot] : null;

    /// <summary>The tile at a place of the world that lies in this region.</summary>
    public Tile? GetTileAt(float x, float z)
    {
        if (scene?.terrainConfig is not { } config)
            return null;
        var last = config.tileCountPerSide - 1;
        return GetTile(Math.Min((int)MathF.Floor((x - actualX + config.regionSize * .5f) / config.tileSize), last),
            Math.Min((int)MathF.Floor((z - actualY + config.regionSize * .5f) / config.tileSize), last));
    }

    public Tile? FindTile(int key) => Array.Find(tiles, tile => tile?.key == key);

    /// <summary>A thing that stands here, by its number.</summary>
    public StaticUnit? FindUint(int createID)
    {
        foreach (var tile in tiles)
            if (tile?.FindUnit(createID) is { } unit)
                return unit;
        return null;
    }

    public void UpdateViewRange()
    {
        foreach (var tile in tiles)
            tile?.UpdateViewRange();
    }

    /// <summary>Hands what the eye comes near to the scene.</summary>
    public void Update(Vector3 eyePos)
    {
        if (scene is not { } world)
            return;
        foreach (var tile in tiles)
        {
            if (tile is null)
                continue;
            if (!tile.visible && !world.ContainTile(tile))
            {
                tile.viewDistance = MathUtils.Distance2D(eyePos, tile.position);
                if (!GameScene.isPlaying || world.terrainConfig.isShowAll || tile.viewDistance < tile.far)
                    world.AddTile(tile);
            }
            tile.UpdateUnitPerTile(eyePos);
        }
        UpdateFarGround();
    }

    /// <summary>Shows its ground as one mesh where that is far.</summary>
    partial void UpdateFarGround();

    public void Destroy()
    {
        foreach (var tile in tiles)
            if (tile is not null && scene?.ContainTile(tile) == true)
                scene.RemoveTile(tile, destroy: true);
            else
                tile?.Destroy();
        DestroyFarGround();
        (tiles, scene) = ([], null);
    }

    partial void DestroyFarGround();
}
