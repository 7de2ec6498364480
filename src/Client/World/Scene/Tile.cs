namespace Vela.Client;

/// <summary>A piece of ground, with the things that stand on it or reach into it.</summary>
public sealed partial class Tile(Region owner)
{
    const int LightmapScaleTag = 10007, SplatTag = 10006, UnitsLookedAt = 11;
    const float Highest = 300;
    const string UnitMark = "GameObject";

    readonly List<StaticUnit> units = [];
    readonly LightmapPrototype _light = new();
    int _next;

    public Region region => owner;
    public GameScene? scene => region.scene;

    /// <summary>Within its region, from the middle.</summary>
    public int tileX { get; private set; }
    public int tileY { get; private set; }
    public int key { get; private set; }
    public string name { get; private set; } = "";
    /// <summary>The beginning of its authors' files.</summary>
    public string path { get; private set; } = "";
    /// <summary>The middle of the tile.</summary>
    public Vector3 position { get; private set; }
    public Bounds bounds { get; private set; }
    public float viewDistance { get; set; }
    /// <summary>From here on it is shown.</summary>
    public float far { get; private set; }
    public bool visible { get; private set; }
    public int unitCount => units.Count;
    public IReadOnlyList<StaticUnit> Units => units;

    /// <summary>Where the baked light of its ground lies.</summary>
    public LightmapPrototype lightmapPrototype
    {
        get
        {
            if (terrain.Alive()?.terrainRenderer.Alive() is { } renderer) // somebody may have baked it anew
                (_light.lightmapIndex, _light.lightmapTilingOffset) = (renderer.lightmapIndex, renderer.lightmapPlace);
            return _light;
        }
    }
    /// <summary>The layers of its ground; none when it has only that of the scene.</summary>
    public LODTerrainData? terData { get; private set; }

    /// <summary>One without a file.</summary>
    public static Tile Create(Region region, int tileX, int tileY)
    {
        var tile = new Tile(region);
        tile.Place(tileX, tileY);
        return tile;
    }

    public static int TileIndexToKey(TerrainConfig config, int regionX, int regionY, int tileX, int tileZ) =>
        (regionX + config.reginRows) * 1000 + (regionY + config.reginColumns) * 100 + (tileX + config.tileCountPerSide) * 10 + tileZ + config.tileCountPerSide;

    void Place(int x, int y)
    {
        var config = scene!.terrainConfig;
        (tileX, tileY) = (x, y);
        key = TileIndexToKey(config, region.regionX, region.regionY, x, y);
        name = $"PerTile_{region.regionX}_{region.regionY}_{x}_{y}";
        path = $"Scenes/{scene.sceneID}/{region.regionX}_{region.regionY}/{x}_{y}";
        position = new(region.actualX + x * config.tileSize, config.defaultTerrainHeight, region.actualY + y * config.tileSize);
        var half = config.tileSize / 2f;
        bounds = new(new(position.X - half, 0, position.Z - half), new(position.X + half, Highest, position.Z + half));
        UpdateViewRange();
    }

    internal Tile Read(SceneFileReader file)
    {
        Place(file.ReadInt32(), file.ReadInt32());
        file.Skip(3 * sizeof(float) + sizeof(bool) + sizeof(int));
        for (var left = file.ReadInt32(); left > 0 && file.ReadString() == UnitMark; left--)
            ReadUnit(file);
        if (file.ReadBoolean())
        {
            _light.lightmapIndex = file.ReadInt32();
            if (file.Follows(LightmapScaleTag))
                _light.scale = file.ReadSingle();
            _light.lightmapTilingOffset = file.ReadVector4();
        }
        if (file.Follows(SplatTag))
        {
            terData = new(scene!.terrainConfig);
            terData.ReadSplats(file);
            if (GameScene.isPlaying && scene.terrainConfig.enableTerrain)
                foreach (var splat in terData.splats)
                    if (splat != scene.terrainConfig.baseSplat)
                        splat?.Load();
        }
        return this;
    }

    void ReadUnit(SceneFileReader file)
    {
        var id = file.ReadInt32();
        var unit = scene!.FindStaticUnit(id) ?? scene.CreateEmptyUnit(id); // what reaches into several tiles stands in each of them
        unit.Read(file);
        if (GameScene.isPlaying && !GameScene.SampleMode && (unit.combineParentUnitID >= 0 || unit.type == StaticUnit.Light))
        {
            scene.RemoveEmptyUnit(unit); // another one shows it, or its light is in the pictures of baked light
            return;
        }
        AddUnit(unit);
        scene.KeepStaticUnit(unit);
    }

    public void AddUnit(StaticUnit unit)
    {
        if (units.Contains(unit))
            return;
        units.Add(unit);
        unit.tiles.Add(this);
        scene?.CheckAllUnits(unit.createID);
    }

    public void RemoveUnit(StaticUnit unit)
    {
        if (units.Remove(unit))
            unit.tiles.Remove(this);
    }

    public StaticUnit? FindUnit(int createID) => units.Find(unit => unit.createID == createID);
    public bool ContainUnit(StaticUnit unit) => units.Contains(unit);

    public void UpdateViewRange()
    {
        if (scene?.terrainConfig is not { } config)
            return;
        far = config.tileCullingDistance * config.tileCullingFactor;
        foreach (var unit in units)
            unit.UpdateViewRange();
    }

    /// <summary>Looks at some of the things that stand here, and hands those near the eye to the scene. The next frame goes on from there.</summary>
    public void UpdateUnitPerTile(Vector3 eyePos)
    {
        if (scene is not { } world)
            return;
        if (_next >= units.Count)
            _next = 0;
        for (var end = Math.Min(_next + UnitsLookedAt, units.Count); _next < end;)
        {
            var unit = units[_next++];
            if (unit.active || unit.combineParentUnitID >= 0 && !GameScene.SampleMode)
                continue;
            unit.viewDistance = MathUtils.Distance2D(eyePos, unit.center);
            if (world.terrainConfig.enableCulling && unit.viewDistance >= unit.near && !world.terrainConfig.isShowAll)
                continue;
            unit.willRemoved = false;
            world.CreateStaticUnit(unit);
        }
    }

    public void Destroy()
    {
        DestroyGround();
        Drain();
        visible = false;
        while (units.Count > 0)
        {
            var unit = units[^1];
            scene?.RemoveStaticUnit(unit, destroy: true, cache: !scene.destroyed);
            units.Remove(unit);
        }
    }
}
