namespace Vela.Client;

public sealed partial class GameScene // what is shown around the eye, frame by frame
{
    const float LoadingStep = .01f, MovedFar = 6, StaysBeyond = 8, DropsBeyond = 10, NoHeight = 1e8f;
    const int RegionPause = 5, ModelPause = 30, DynamicPause = 3, MostTilesPerFrame = 16, HiddenPerFrame = 1, CleanUpPause = 12000, TickAfterCleanUp = 15;

    /// <summary>The game is played. Those who change a scene switch it off: then all tiles show, and whole ground is made of its data.</summary>
    public static bool isPlaying { get; set; } = true;
    /// <summary>For those who change it, <see cref="Statistic"/> counts its materials.</summary>
    public bool statisticMode { get; set; } = true;

    readonly List<Region> regions = [];
    readonly Dictionary<int, Region> regionsMap = [];
    readonly Dictionary<int, Tile> tilesMap = [];
    readonly List<Tile> tiles = [];
    Vector3 lastPos;
    int tick, tickD, visibleDynamicUnitPerFrame;
    bool bCreateRegions, preloadNoCullingStaticUnitComplate;

    /// <summary>Things that appeared while the scene was loaded, and how many fill the bar.</summary>
    int sceneLoadUnitTick, oldSceneLoadUnitTick;
    const int sceneMaxLoadUnitTick = 80;

    /// <summary>Behind the loading screen no frame has to be short.</summary>
    const int UnitsPerLoadingFrame = 40;
    /// <summary>What stands this near is there before the screen goes, unless it takes longer than so many frames.</summary>
    const int SeenAtOnce = 30, MostFramesToWait = 300;
    int _waitedForNear;
    const float preloadMaxProgress = .8f;

    public Vector3 eyePos { get; private set; }
    public Vector3 eyeForward { get; private set; } = Vector3.UnitZ;

    /// <summary>From 0 to 1.</summary>
    public float loadProgress { get; private set; }
    public bool loadSceneComplate { get; private set; }
    /// <summary>How many things that stand still may appear in a frame.</summary>
    public int visibleStaticUnitPerFrameLimit { get; private set; } = Math.Max(SystemSetting.visibleStaticUnitNumPerFrame, 1);

    /// <summary>Loads again behind the loading screen: the role is far from what was shown.</summary>
    public void ResetLoad() =>
        (loadSceneComplate, preloadNoCullingStaticUnitComplate, tick, sceneLoadUnitTick, oldSceneLoadUnitTick, loadProgress, _waitedForNear) = (false, false, 0, 0, 0, 0, 0);

    /// <summary>A frame.</summary>
    /// <param name="eyePos">Where the role stands, or what a cutscene looks at.</param>
    public void UpdateView(Vector3 eyePos, Vector3 eyeForward)
    {
        if (destroyed || !readCompalte || !loadTerrainTextureComplate)
            return;
        if (needPreload && !preloadComplate)
        {
            ShowWorld(false);
            PreLoad();
            return;
        }
        if (!loadSceneComplate)
            AdvanceLoading();
        MeasureFrames();
        eyePos.Y = SampleHeight(eyePos, interpolation: true);
        (this.eyePos, this.eyeForward) = (eyePos, eyeForward);
        if (tick == 0)
            LoadLightmap();
        if (!isPlaying || terrainConfig.isShowAll || tick % RegionPause == 0 || Vector3.DistanceSquared(eyePos, lastPos) > MovedFar * MovedFar)
        {
            UpdateRegions();
            lastPos = eyePos;
        }
        if (tick % RegionPause == 0)
            UpdatePicture();
        UpdateTiles();
        UpdateOwnTiles();
        foreach (var region in regions)
            region.InvisibleTiles();
        UpdateUnits();
        EndShowAll();
        UpdateGrowth();
        if (loadSceneComplate && !preloadNoCullingStaticUnitComplate && preloadNoCullingStaticUnits.TrueForAll(static unit => unit.isLoaded))
        {
            preloadNoCullingStaticUnitComplate = true; // first, or an error in the callback would come back in each frame
            sceneLoadCompleListener?.Invoke();
        }
        CleanUpNowAndThen();
        tick++;
    }

    void UpdateUnits()
    {
        UpdateUnitForStatic();
        UpdateUnitForDynamic();
        UpdateUnitForSpecStatic();
    }

    /// <summary>Frames a second, measured now and then; never told as fewer than 5. And the milliseconds of one.</summary>
    public float fps { get; private set; } = 30;
    public float ms { get; private set; } = 1;

    int frames;
    double lastInterval = Clock.RealTime;

    void MeasureFrames()
    {
        const float updateInterval = .2f, least = 5, whileEdited = 30;
        if (!isPlaying)
        {
            fps = whileEdited;
            return;
        }
        frames++;
        var passed = Clock.RealTime - lastInterval;
        if (passed <= updateInterval)
            return;
        var measured = (float)(frames / passed);
        (fps, ms, frames, lastInterval) = (Math.Max(measured, least), 1000 / Math.Max(measured, 1e-5f), 0, Clock.RealTime);
    }

    /// <summary>A long stay gathers assets that nobody uses any more.</summary>
    void CleanUpNowAndThen()
    {
        if (tick <= CleanUpPause)
            return;
        UISpriteManager.UnLoadUnseen();
        GameResource.ResourceManager.UnloadUnusedAssets();
        Texture.PackUnseen();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        tick = TickAfterCleanUp;
    }

    /// <summary>The bar goes on with each frame, and twice as fast while things appear.</summary>
    void AdvanceLoading()
    {
        if (sceneLoadUnitTick > oldSceneLoadUnitTick)
        {
            oldSceneLoadUnitTick = sceneLoadUnitTick;
            if (loadProgress <= preloadMaxProgress + sceneLoadUnitTick / (float)sceneMaxLoadUnitTick)
                loadProgress = Math.Min(loadProgress + LoadingStep, 1);
            try
            {
                sceneLoadingListener?.Invoke();
            }
            catch (Exception e)
            {
                LogHelper.Error("场景加载中回调错误!错误内容:" + e.Message);
            }
        }
        if (loadProgress < 1)
            loadProgress = Math.Min(loadProgress + LoadingStep, 1);
        else
            loadSceneComplate = IsNearThere || ++_waitedForNear > MostFramesToWait;
        ShowWorld(loadSceneComplate); // nothing is drawn below the loading screen
    }

    bool IsNearThere => _regionsToCome == 0 && !_hasNewRegion && tiles.TrueForAll(static tile => tile.visible) && staticUnits.TrueForAll(static unit => !IsMissing(unit));

    /// <summary>Things that one would see grow out of the ground if the loading screen went now.</summary>
    public int MissingNearby => staticUnits.Count(static unit => IsMissing(unit));

    static bool IsMissing(StaticUnit unit) => !unit.isLoaded && unit.viewDistance <= Math.Min(SeenAtOnce, unit.near);

    static void ShowWorld(bool show) => Instance.Get<FirstPersonCameraControl>()?.Cover(FirstPersonCameraControl.WorldCover.Loading, !show);

    // Regions and tiles

    /// <summary>Its tiles haven't been looked at yet.</summary>
    bool _hasNewRegion;

    void UpdateRegions()
    {
        _hasNewRegion = false;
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
            {
                _regionsToCome++;
                var (regionX, regionY) = (x, z);
                var path = $"Scenes/{sceneID}/Regions/{x}_{z}_Region";
                AssetManager.LoadRegionData(path, args => OnRegion(args, regionX, regionY, path), this);
            }
    }

    void OnRegion(Args? args, int x, int z, string path)
    {
        _regionsToCome--;
        var region = args is [Region read] ? read : isPlaying ? null : Region.Create(this, x, z); // whoever edits the scene begins with bare ground
        if (region is not null && AddRegion(region))
            return;
        region?.Destroy();
        regionLostListener?.Invoke(path);
    }

    /// <summary>False when the scene is gone, or has one there, and when a broken file didn't even tell where that is.</summary>
    public bool AddRegion(Region region)
    {
        if (destroyed || !region.isPlaced || !regionsMap.TryAdd(GetRegionKey(region.regionX, region.regionY), region))
            return false;
        regions.Add(region);
        _hasNewRegion = true;
        return true;
    }

    /// <summary>Regions lie up to four from the middle one.</summary>
    public static int GetRegionKey(int regionX, int regionY) => regionY + 10 * regionX + 22;

    /// <summary>False outside of the scene.</summary>
    public bool WorldPositionToRegionIndex(Vector3 place, out int x, out int z)
    {
        var (width, height) = ((float)terrainConfig.sceneWidth, (float)terrainConfig.sceneHeight);
        (x, z) = (0, 0);
        if (MathF.Abs(place.X) > width / 2 || MathF.Abs(place.Z) > height / 2)
            return false;
        x = (int)MathF.Floor((place.X + width / 2) / (width / terrainConfig.reginColumns)) - terrainConfig.reginColumns / 2;
        z = (int)MathF.Floor((place.Z + height / 2) / (height / terrainConfig.reginRows)) - terrainConfig.reginRows / 2;
        return true;
    }

    /// <summary>The tile under a place of the world, once its region is there.</summary>
    public Tile? GetTileAt(Vector3 worldPosition)
    {
        var (x, z) = (MathF.Round(worldPosition.X), MathF.Round(worldPosition.Z));
        var size = (float)terrainConfig.regionSize;
        var key = GetRegionKey((int)MathF.Floor((size * .5f + x) / size), (int)MathF.Floor((size * .5f + z) / size));
        return regionsMap.GetValueOrDefault(key)?.GetTileAt(x, z);
    }

    /// <summary>The tile beside another one, also across the rim of its region; none while that isn't shown.</summary>
    public Tile? GetNeighborTile(Tile tile, int dirX, int dirY) =>
        GetTile(GetNeighborKey(tile.region.regionX, tile.region.regionY, tile.tileX, tile.tileY, dirX, dirY));

    public int GetNeighborKey(int regX, int regY, int tileX, int tileY, int dirX, int dirY)
    {
        Step(ref regX, ref tileX, dirX);
        Step(ref regY, ref tileY, dirY);
        return Tile.TileIndexToKey(terrainConfig, regX, regY, tileX, tileY);

        void Step(ref int region, ref int tile, int step)
        {
            var half = (terrainConfig.tileCountPerSide - 1) / 2;
            tile += step;
            if (Math.Abs(tile) <= half)
                return;
            region += Math.Sign(tile);
            tile = -Math.Sign(tile) * half;
        }
    }

    /// <param name="name">Of the object of a tile, its water or its marks: "water_PerTile_0_-1_1_0".</param>
    public Tile? FindTile(string name)
    {
        const string mark = "PerTile_";
        var at = name.IndexOf(mark, StringComparison.Ordinal);
        if (at < 0 || name[..at] is not ("" or "water_" or "GridData_"))
            return null;
        var numbers = name[(at + mark.Length)..].Split('_');
        return numbers.Length == 4 && int.TryParse(numbers[0], out var regionX) && int.TryParse(numbers[1], out var regionY) && int.TryParse(numbers[2], out var x) && int.TryParse(numbers[3], out var y)
            ? GetTile(Tile.TileIndexToKey(terrainConfig, regionX, regionY, x, y)) : null;
    }

    public bool ContainTile(Tile tile) => tilesMap.ContainsKey(tile.key);
    /// <summary>One near the eye.</summary>
    public Tile? GetTile(int key) => tilesMap.GetValueOrDefault(key);

    /// <summary>One wherever it lies, once its region is there.</summary>
    public Tile? FindTile(int key)
    {
        if (GetTile(key) is { } near)
            return near;
        foreach (var region in regionsMap.Values)
            if (region.FindTile(key) is { } tile)
                return tile;
        return null;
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
            {
                RemoveTile(tile, destroy: false);
                continue;
            }
            tile.Update(eyePos);
            if (!tile.visible && shown++ < MostTilesPerFrame)
                tile.Visible();
        }
    }

    // Things that stand still

    /// <summary>Things that were hidden in this frame.</summary>
    int hideStaticUnitPerFrame;
    readonly List<StaticUnit> _toShow = [];

    void UpdateUnitForStatic()
    {
        hideStaticUnitPerFrame = 0;
        StaticUnit? farthest = null;
        var most = loadSceneComplate ? visibleStaticUnitPerFrameLimit : Math.Max(visibleStaticUnitPerFrameLimit, UnitsPerLoadingFrame);
        foreach (var unit in staticUnits)
        {
            if (!isPlaying)
                unit.Update();
            unit.viewDistance = MathUtils.Distance2D(eyePos, unit.center);
            if (unit.visible)
            {
                if (hideStaticUnitPerFrame < HiddenPerFrame && terrainConfig.enableCulling && unit.viewDistance > unit.far)
                {
                    unit.willRemoved = !unit.needExtendCulling;
                    unit.Invisible();
                    hideStaticUnitPerFrame++;
                }
                else
                    unit.UpdateLOD(-1);
            }
            else if (unit.willRemoved && unit.viewDistance >= unit.near)
            {
                // By how much it is too far: one that is seen from afar must not keep the others here.
                if (farthest is null || unit.viewDistance - unit.far > farthest.viewDistance - farthest.far)
                    farthest = unit;
            }
            else if (!terrainConfig.enableCulling || unit.viewDistance < unit.near)
                _toShow.Add(unit);
        }
        if (_toShow.Count > most)
            _toShow.Sort(static (a, b) => a.viewDistance.CompareTo(b.viewDistance)); // the nearest come first, also after a leap
        for (var i = 0; i < _toShow.Count && i < most; i++)
        {
            _toShow[i].willRemoved = false;
            _toShow[i].Visible();
            if (!loadSceneComplate)
                sceneLoadUnitTick++;
        }
        _toShow.Clear();
        if (loadSceneComplate && farthest is not null && farthest.viewDistance > farthest.far + DropsBeyond)
            RemoveStaticUnit(farthest);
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
        UpdateViewRange();
        if (readCompalte)
            UpdateRegions();
        UpdateFog();
    }

    /// <summary>How far everything is seen follows the settings of the scene.</summary>
    public void UpdateViewRange()
    {
        foreach (var region in regions)
            region.UpdateViewRange();
        foreach (var unit in dynamicUnits)
            unit.SetCullingDistance(-1);
    }
}
