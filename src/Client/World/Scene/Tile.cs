namespace Vela.Client;

/// <summary>A piece of ground, with the things that stand on it or reach into it.</summary>
public sealed class Tile(Region owner)
{
    const int LightmapScaleTag = 10007, SplatTag = 10006, UnitsLookedAt = 11;
    const string UnitMark = "GameObject";

    readonly List<StaticUnit> units = [];
    SceneObject? _ground;
    int _next;
    bool _isLoading;

    public Region region => owner;
    GameScene? Scene => region.scene;

    /// <summary>Within its region, from the middle.</summary>
    public int tileX { get; private set; }
    public int tileY { get; private set; }
    public int key { get; private set; }
    public string name { get; private set; } = "";
    /// <summary>The middle of the tile.</summary>
    public Vector3 position { get; private set; }
    public float viewDistance { get; set; }
    /// <summary>From here on it is shown.</summary>
    public float far { get; private set; }
    public bool visible { get; private set; }

    internal Tile Read(SceneFileReader file)
    {
        var scene = Scene!;
        var config = scene.terrainConfig;
        (tileX, tileY) = (file.ReadInt32(), file.ReadInt32());
        key = GameScene.TileIndexToKey(config, region.regionX, region.regionY, tileX, tileY);
        name = $"PerTile_{region.regionX}_{region.regionY}_{tileX}_{tileY}";
        position = new(region.actualX + tileX * config.tileSize, config.defaultTerrainHeight, region.actualY + tileY * config.tileSize);
        file.Skip(3 * sizeof(float) + sizeof(bool) + sizeof(int));
        for (var left = file.ReadInt32(); left > 0 && file.ReadString() == UnitMark; left--)
        {
            var id = file.ReadInt32();
            var known = scene.FindStaticUnit(id);
            var unit = new StaticUnit(scene, id).Read(file);
            units.Add(known ?? scene.KeepStaticUnit(unit)); // what reaches into several tiles stands in each of them
        }
        if (file.ReadBoolean())
        {
            file.ReadInt32();
            if (file.Follows(LightmapScaleTag))
                file.ReadSingle();
            file.Skip(4 * sizeof(float));
        }
        if (file.Follows(SplatTag))
            file.SkipSplats();
        UpdateViewRange();
        return this;
    }

    public void UpdateViewRange()
    {
        if (Scene?.terrainConfig is not { } config)
            return;
        far = config.tileCullingDistance * config.tileCullingFactor;
        foreach (var unit in units)
            unit.UpdateViewRange();
    }

    /// <summary>Looks at some of the things that stand here, and hands those near the eye to the scene. The next frame goes on from there.</summary>
    public void UpdateUnitPerTile(Vector3 eyePos)
    {
        if (Scene is not { } scene)
            return;
        for (var left = Math.Min(UnitsLookedAt, units.Count); left > 0; left--)
        {
            var unit = units[_next];
            _next = (_next + 1) % units.Count;
            if (unit.active)
                continue;
            unit.viewDistance = MathUtils.Distance2D(eyePos, unit.center);
            if (scene.terrainConfig.enableCulling && unit.viewDistance >= unit.near && !scene.terrainConfig.isShowAll)
                continue;
            unit.willRemoved = false;
            scene.AddUnit(unit);
        }
    }

    public void Visible()
    {
        visible = true;
        if (_ground.Alive() is { } ground)
            ground.SetActive(true);
        else if (!_isLoading && Scene is { terrainConfig.enableTerrain: true } scene)
        {
            _isLoading = true;
            AssetManager.LoadAsync($"Scenes/{scene.sceneID}/Model/Ter/{name}", AssetManager.TYPERES.ETE_ACTION, OnTerrainMeshLoadCompate, AssetManager.LoadingPriority.High);
        }
    }

    void OnTerrainMeshLoadCompate(Args? args)
    {
        _isLoading = false;
        if (args is not [Mesh mesh])
            return;
        if (Scene is null)
        {
            AssetManager.Unload(mesh);
            return;
        }
        var terrain = LODTerrain.CreateTerrainGameObject(new());
        terrain.Show(mesh);
        _ground = terrain.sceneObject;
        _ground.name = name;
        _ground.transform.position = position with { Y = 0 };
        _ground.SetActive(visible);
    }

    public void Invisible()
    {
        _ground.Alive()?.SetActive(false);
        visible = false;
    }

    public void Destroy()
    {
        if (_ground.Alive() is { } ground)
        {
            AssetManager.Unload(ground.Get<MeshRenderer>()!.mesh);
            EngineObject.DestroyNow(ground);
        }
        (_ground, visible) = (null, false);
        units.Clear();
    }
}
