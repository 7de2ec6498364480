/*
 * Gives a tile its ground and links it to the eight tiles around it. Visible loads the ground at
 * first sight: in play as a finished mesh, while editing from a data file or from the scene's own
 * data. Either way Place binds it to the tile and Dress gives it light and material. Update then
 * runs for shown tiles, renewing the links and choosing the level of detail. DestroyGround ends
 * all this and clears the links.
 */
namespace Vela.Client;

public sealed partial class Tile // its ground, and the tiles around
{
    /// <summary>
    /// Set only for the mesh that is loaded in play; keeps Visible from asking for it twice.
    /// </summary>
    bool _isLoading;

    /// <summary>None until somebody sees it.</summary>
    public LODTerrain? terrain { get; private set; }

    // To the sides along x, and along z, where the top is ahead. None beyond the tiles that are shown.
    public Tile? left { get; private set; }
    public Tile? right { get; private set; }
    public Tile? top { get; private set; }
    public Tile? bot { get; private set; }
    public Tile? top_left { get; private set; }
    public Tile? top_right { get; private set; }
    public Tile? bot_left { get; private set; }
    public Tile? bot_right { get; private set; }

    /// <summary>A frame of a tile that the scene shows.</summary>
    public void Update(Vector3 eyePos)
    {
        // Tiles come before their ground, because the ground's neighbours are taken from the links
        // found here.
        CheckNeighborTile();
        CheckNeighborTerrain();
        UpdateTerrainLOD();
        if (!GameScene.isPlaying)
            water.Alive()?.ForcedUpdate();
    }

    void CheckNeighborTile()
    {
        if (scene is not { } world)
            return;
        // A link is kept while that tile has a scene and looked up again once it has none, so each
        // frame searches only for what is missing.
        left = Living(left) ?? world.GetNeighborTile(this, -1, 0);
        right = Living(right) ?? world.GetNeighborTile(this, 1, 0);
        top = Living(top) ?? world.GetNeighborTile(this, 0, 1);
        bot = Living(bot) ?? world.GetNeighborTile(this, 0, -1);
        top_left = Living(top_left) ?? world.GetNeighborTile(this, -1, 1);
        top_right = Living(top_right) ?? world.GetNeighborTile(this, 1, 1);
        bot_left = Living(bot_left) ?? world.GetNeighborTile(this, -1, -1);
        bot_right = Living(bot_right) ?? world.GetNeighborTile(this, 1, -1);
    }

    /// <summary>None when its region went, which comes back with other tiles.</summary>
    static Tile? Living(Tile? tile) => tile?.scene is null ? null : tile;

    void CheckNeighborTerrain()
    {
        if (terrain.Alive() is not { } own)
            return;
        // The ground next door may load later than this one, so a missing link is tried again each
        // frame.
        own.left = own.left.Alive() ?? left?.terrain.Alive();
        own.right = own.right.Alive() ?? right?.terrain.Alive();
        own.top = own.top.Alive() ?? top?.terrain.Alive();
        own.bot = own.bot.Alive() ?? bot?.terrain.Alive();
        own.top_left = own.top_left.Alive() ?? top_left?.terrain.Alive();
        own.top_right = own.top_right.Alive() ?? top_right?.terrain.Alive();
        own.bot_left = own.bot_left.Alive() ?? bot_left?.terrain.Alive();
        own.bot_right = own.bot_right.Alive() ?? bot_right?.terrain.Alive();
    }

    /// <summary>The level of detail that fits the distance. Where regions have coarse ground, too, edges must fit to it.</summary>
    public void UpdateTerrainLOD()
    {
        if (terrain.Alive() is not { } own || scene is not { } world)
            return;
        var ranges = world.terrainConfig.terrainLODConfig.lodDistanceRanges;
        var level = 0;
        // Counts the ranges that lie below the distance. With ranges 50 and 100, a distance of 50
        // gives level 0, 70 gives 1 and 120 gives 2, one more than the last index.
        while (level < ranges.Length && ranges[level] < viewDistance)
            level++;
        own.lodLevel = level;
        // Only ever switches it on; a value set elsewhere isn't taken back.
        own.enableLOD |= GameScene.isPlaying && world.terrainConfig.useTerrainCombine;
    }

    public void Visible()
    {
        if (!visible && terrain.Alive() is { } own)
        {
            if (scene is { terrainConfig.useTerrainCombine: false })
                own.sceneObject.SetActive(true); // otherwise the region knows whether it is needed
        }
        else if (!visible && !_isLoading && scene is { } world)
            LoadGround(world);
        // Set after the tests above, which need to know whether the tile was hidden until now.
        visible = true;
        ShowWater();
    }

    void LoadGround(GameScene world)
    {
        if (GameScene.isPlaying)
        {
            // Without terrain the tile still counts as visible, and its water is shown.
            if (!world.terrainConfig.enableTerrain)
                return;
            _isLoading = true;
            AssetManager.LoadAsync($"Scenes/{world.sceneID}/Model/Ter/{name}", AssetManager.TYPERES.ETE_ACTION, OnTerrainMeshLoadCompate, AssetManager.LoadingPriority.High);
        }
        else if (File.Exists($"{PlatformUtils.dataPath}/Data/{path}_terrainData.bytes"))
            AssetManager.LoadLODTerrainData(path + "_terrainData", OnTerrainLoadCompate);
        else
            CreateLODTerrain();
    }

    /// <summary>
    /// Without a mesh the terrain stays empty, and the next Visible after a hiding asks again.
    /// </summary>
    public void OnTerrainMeshLoadCompate(Args? args)
    {
        _isLoading = false;
        if (args is not [Mesh mesh])
            return;
        // The tile lost its scene during the load, so nobody would use the mesh and it is given
        // back.
        if (scene is null)
        {
            AssetManager.Unload(mesh);
            return;
        }
        Place(LODTerrain.CreateTerrainGameObject(terData ?? new(scene.terrainConfig))).Show(mesh);
        Dress();
        // The tile may have been hidden again before the mesh came.
        terrain!.sceneObject.SetActive(visible);
    }

    /// <summary>
    /// Must run before Dress, which relies on terrain being set.
    /// </summary>
    LODTerrain Place(LODTerrain ground)
    {
        (terrain, ground.tile) = (ground, this);
        (ground.sceneObject.name, ground.sceneObject.layer) = (name, GameLayer.Layer_Ground);
        // The ground stands at height 0, whatever the height of the tile.
        ground.transform.position = position with { Y = 0 };
        return ground;
    }

    void Dress()
    {
        // A negative index means that there is no baked light for this ground.
        if (_light.lightmapIndex >= 0 && terrain!.terrainRenderer.Alive() is { } renderer)
            (renderer.lightmapIndex, renderer.lightmapPlace) = (_light.lightmapIndex, _light.lightmapTilingOffset);
        terrain!.splatsMapPath = path + "Splats";
        terrain.BuildMaterial();
        if (!GameScene.isPlaying)
            terrain.sceneObject.GetOrAdd<MeshCollider>().mesh = terrain.mesh; // brushes and rays find it
    }

    // Ground that is made of the scene's data, for those who change it

    string DataKey => $"{region.regionX}_{region.regionY}_{tileX}_{tileY}";

    public void CreateLODTerrain()
    {
        if (scene?.terrainData is not { } ground)
            return;
        // Data is kept in the scene under region and tile, as "2_3_1_0" for tile 1,0 of region
        // 2,3, so ground made again for the same tile starts from what is known.
        if (ground.GetLODTerrainData(DataKey) is { } known)
        {
            Place(LODTerrain.CreateTerrainGameObject(known));
            Dress();
        }
        else
            CreateFresh(ground);
    }

    /// <summary>
    /// Stores the new data under the tile's key, where the next CreateLODTerrain finds it, and
    /// marks it as changed.
    /// </summary>
    void CreateFresh(TerrainData ground)
    {
        var data = terData ?? new LODTerrainData(scene!.terrainConfig);
        Place(LODTerrain.CreateTerrainGameObject(data)).Init();
        Dress();
        ground.SetLODTerrainData(data, DataKey);
        data.Dirty();
    }

    public void OnTerrainLoadCompate(Args? args)
    {
        if (scene?.terrainData is not { } ground)
            return;
        // A file that doesn't yield ground is treated like one that isn't there.
        if (args is not [LODTerrain loaded])
        {
            CreateFresh(ground);
            return;
        }
        Place(loaded);
        ground.SetLODTerrainData(loaded.lodTerrainData!, DataKey);
        Dress();
    }

    public void Invisible()
    {
        // Where regions combine their ground, its object is left alone here; the water is hidden
        // in either case.
        if (visible && scene is not { terrainConfig.useTerrainCombine: true })
            terrain.Alive()?.sceneObject.SetActive(false);
        water.Alive()?.sceneObject.SetActive(false);
        visible = false;
    }

    /// <summary>
    /// Clearing the links keeps this tile from holding its neighbours; their links to it lapse
    /// through Living once its scene is null.
    /// </summary>
    void DestroyGround()
    {
        if (terrain.Alive() is { } ground)
        {
            ground.Destroy();
            EngineObject.DestroyNow(ground.sceneObject);
        }
        terrain = null;
        terData?.Release(); // its layers were asked for before anybody saw the ground
        (left, right, top, bot, top_left, top_right, bot_left, bot_right) = (null, null, null, null, null, null, null, null);
    }
}
