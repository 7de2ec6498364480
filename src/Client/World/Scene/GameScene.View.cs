namespace Vela.Client;

public sealed partial class GameScene // what is shown around the eye, frame by frame
{
    const float LoadingStep = .01f, MovedFar = 6, StaysBeyond = 8, DropsBeyond = 10, NoHeight = 1e8f;
    const int RegionPause = 5, ModelPause = 30, DynamicPause = 3, MostTilesPerFrame = 16, HiddenPerFrame = 1;

    readonly List<Region> regions = [];
    readonly Dictionary<int, Tile> tilesMap = [];
    readonly List<Tile> tiles = [];
    Vector3 lastPos;
    int tick, tickD, visibleDynamicUnitPerFrame;
    bool bCreateRegions, isComplete;

    public Vector3 eyePos { get; private set; }
    public Vector3 eyeForward { get; private set; } = Vector3.UnitZ;

    /// <summary>From 0 to 1.</summary>
    public float loadProgress { get; private set; }
    public bool loadSceneComplate { get; private set; }
    /// <summary>How many things that stand still may appear in a frame.</summary>
    public int visibleStaticUnitPerFrameLimit { get; private set; } = Math.Max(SystemSetting.visibleStaticUnitNumPerFrame, 1);

    /// <summary>Loads again behind the loading screen: the role is far from what was shown.</summary>
    public void ResetLoad() => (loadSceneComplate, isComplete, tick, loadProgress) = (false, false, 0, 0);

    /// <summary>A frame.</summary>
    /// <param name="eyePos">Where the role stands, or what a cutscene looks at.</param>
    public void UpdateView(Vector3 eyePos, Vector3 eyeForward)
    {
        if (destroyed || !readCompalte)
            return;
        if (!loadSceneComplate)
            AdvanceLoading();
        eyePos.Y = SampleHeight(eyePos, interpolation: true);
        (this.eyePos, this.eyeForward) = (eyePos, eyeForward);
        if (tick % RegionPause == 0 || Vector3.DistanceSquared(eyePos, lastPos) > MovedFar * MovedFar)
        {
            UpdateRegions();
            lastPos = eyePos;
        }
        UpdateTiles();
        UpdateUnitForStatic();
        UpdateUnitForDynamic();
        UpdateUnitForSpecStatic();
        if (loadSceneComplate && !isComplete && !staticUnits.Exists(static u => u.IsAwaited))
        {
            isComplete = true;
            sceneLoadCompleListener?.Invoke();
        }
        tick++;
    }

    void AdvanceLoading()
    {
        if (loadProgress < 1)
            loadProgress = Math.Min(loadProgress + LoadingStep, 1);
        else
            loadSceneComplate = true;
        ShowWorld(loadSceneComplate); // nothing is drawn below the loading screen
        try
        {
            sceneLoadingListener?.Invoke();
        }
        catch (Exception e)
        {
            LogHelper.Error("场景加载中回调错误!错误内容:" + e.Message);
        }
    }

    static void ShowWorld(bool show) => Instance.Get<FirstPersonCameraControl>()?.Cover(FirstPersonCameraControl.WorldCover.Loading, !show);

    // Regions and tiles

    void UpdateRegions()
    {
        CheckRegionsCreated();
        foreach (var region in regions)
            region.Update(eyePos);
    }

    void CheckRegionsCreated()
    {
        if (bCreateRegions)
            return;
        bCreateRegions = true;
        var (columns, rows) = ((terrainConfig.reginColumns - 1) / 2, (terrainConfig.reginRows - 1) / 2);
        for (var x = -columns; x <= columns; x++)
            for (var z = -rows; z <= rows; z++)
                AssetManager.LoadRegionData($"Scenes/{sceneID}/Regions/{x}_{z}_Region", OnRegion);
    }

    void OnRegion(Args? args)
    {
        if (args is not [Region region])
            return;
        if (destroyed)
            region.Destroy();
        else
            regions.Add(region);
    }

    public static int TileIndexToKey(TerrainConfig config, int regionX, int regionY, int tileX, int tileZ) =>
        (regionX + config.reginRows) * 1000 + (regionY + config.reginColumns) * 100 + (tileX + config.tileCountPerSide) * 10 + tileZ + config.tileCountPerSide;

    public bool ContainTile(Tile tile) => tilesMap.ContainsKey(tile.key);
    public Tile? GetTile(int key) => tilesMap.GetValueOrDefault(key);

    /// <summary>The tile under a place of the world, once its region is there.</summary>
    public Tile? GetTileAt(Vector3 worldPosition)
    {
        var (x, z) = (MathF.Round(worldPosition.X), MathF.Round(worldPosition.Z));
        var size = (float)terrainConfig.regionSize;
        var (column, row) = ((int)MathF.Floor((size * .5f + x) / size), (int)MathF.Floor((size * .5f + z) / size));
        return regions.Find(r => r.regionX == column && r.regionY == row)?.GetTileAt(x, z);
    }

    public bool AddTile(Tile tile)
    {
        if (!tilesMap.TryAdd(tile.key, tile))
            return false;
        tiles.Add(tile);
        return true;
    }

    public void RemoveTile(Tile tile, bool destroy)
    {
        tilesMap.Remove(tile.key);
        tiles.Remove(tile);
        tile.Invisible();
        if (destroy)
            tile.Destroy();
    }

    void UpdateTiles()
    {
        var shown = 0;
        for (var i = tiles.Count - 1; i >= 0; i--)
        {
            var tile = tiles[i];
            tile.viewDistance = MathUtils.Distance2D(eyePos, tile.position);
            if (terrainConfig.enableCulling && tile.viewDistance > tile.far + StaysBeyond)
                RemoveTile(tile, destroy: false);
            else if (!tile.visible && shown++ < MostTilesPerFrame)
                tile.Visible();
        }
    }

    // Things that stand still

    void UpdateUnitForStatic()
    {
        var (shown, hidden) = (0, 0);
        StaticUnit? farthest = null;
        foreach (var unit in staticUnits)
        {
            unit.viewDistance = MathUtils.Distance2D(eyePos, unit.center);
            if (unit.visible)
            {
                if (hidden < HiddenPerFrame && terrainConfig.enableCulling && unit.viewDistance > unit.far)
                {
                    unit.willRemoved = true;
                    unit.Invisible();
                    hidden++;
                }
            }
            else if (unit.willRemoved && unit.viewDistance >= unit.near)
            {
                if (farthest is null || unit.viewDistance > farthest.viewDistance)
                    farthest = unit;
            }
            else if (shown < visibleStaticUnitPerFrameLimit && (!terrainConfig.enableCulling || unit.viewDistance < unit.near))
            {
                unit.willRemoved = false;
                unit.Visible();
                shown++;
            }
        }
        if (farthest is null || farthest.viewDistance <= farthest.far + DropsBeyond)
            return;
        RemoveUnit(farthest);
        farthest.DestroyStaticIns();
    }

    // Things that move

    void UpdateUnitForDynamic()
    {
        if (tickD % DynamicPause == 0)
            visibleDynamicUnitPerFrame = 0;
        DynamicUnit? nearest = null, leaving = null;
        for (var i = 0; i < dynamicUnits.Count; i++) // a body may go when it is hidden
        {
            var unit = dynamicUnits[i];
            unit.viewDistance = MathUtils.Distance2D(eyePos, unit.position);
            if (unit.position.Y > NoHeight)
                unit.position = unit.position with { Y = SampleHeight(unit.position with { Y = eyePos.Y }, interpolation: true) };
            if (unit.willRemoved)
            {
                if (leaving is null || unit.viewDistance > leaving.viewDistance)
                    leaving = unit;
                continue;
            }
            if (!unit.visible && (nearest is null || unit.viewDistance < nearest.viewDistance))
                nearest = unit;
            if (unit.visible && terrainConfig.enableCulling && unit.viewDistance > unit.far)
                unit.Invisible();
            unit.Update();
            if (enableDynamicGrid && unit.isCollider && unit.viewDistance < terrainConfig.collisionComputeRange)
                UpdateCollisionForDynamic(unit, true);
        }
        if (nearest is not null && visibleDynamicUnitPerFrame == 0 && (!terrainConfig.enableCulling || nearest.viewDistance < nearest.near))
        {
            nearest.Visible();
            visibleDynamicUnitPerFrame++;
        }
        if (leaving is not null)
            RemoveDynamicUnit(leaving, cache: true, immediately: true);
        if (tickD % ModelPause == 0)
            for (var i = 0; i < dynamicUnits.Count; i++)
                if (dynamicUnits[i].visible)
                    dynamicUnits[i].createFbxListene?.Invoke();
        tickD++;
    }

    // The quality of the picture changed

    public void UpdateVisibleStaticUnitPerFrameLimit(Args? args) => visibleStaticUnitPerFrameLimit = Math.Max(SystemSetting.visibleStaticUnitNumPerFrame, 1);

    public void UpdateCullingDis(Args? args)
    {
        (terrainConfig.tileCullingFactor, terrainConfig.dynamicCullingFactor) = (SystemSetting.tileCullingFactor, SystemSetting.dynamicCullingFactor);
        foreach (var region in regions)
            region.UpdateViewRange();
        foreach (var unit in dynamicUnits)
            unit.SetCullingDistance(-1);
    }
}
