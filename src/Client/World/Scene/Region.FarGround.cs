/*
 * Gives a region a single coarse ground that stands in for the grounds of its distant tiles. In
 * play, UpdateFarGround asks once for a prefab, the callback places a copy of it, and
 * InvisibleTiles then chooses between that copy and each tile's own ground. For changing a scene,
 * GenCombinTerrainMesh builds the same kind of mesh from the tiles, and BuildMaterial dresses it
 * when no object was there yet. Both ways share combinTerObj, which Place centres on the region,
 * and DestroyFarGround ends what the region made.
 */
namespace Vela.Client;

public sealed partial class Region // its ground as one coarse mesh, for those who are far away
{
    /// <summary>
    /// The first level that counts as coarse: level 0 keeps a tile's own ground.
    /// </summary>
    const int Coarse = 1;
    /// <summary>
    /// Share of the fog's end beyond which a region counts as hidden: with fog ending at 200 that
    /// is 150.
    /// </summary>
    const float AlmostGone = .75f;

    static Shader? terrainShader;

    /// <summary>
    /// Made by BuildMaterial and owned by this region, so it is destroyed with it.
    /// </summary>
    Material? terrainMat;

    /// <summary>None until it is loaded, or where there is none.</summary>
    public SceneObject? combinTerObj { get; private set; }
    /// <summary>
    /// Set only by GenCombinTerrainMesh. A loaded ground brings its own mesh and leaves this null.
    /// </summary>
    public Mesh? lowLevelCombinMesh { get; private set; }
    /// <summary>
    /// What the ground is drawn with: either the loaded prefab's shared material or terrainMat. As
    /// it may be shared, it is never destroyed through this property.
    /// </summary>
    public Material? matrial { get; private set; }
    /// <summary>From this level on, a tile's own ground is hidden in favour of the whole region's.</summary>
    public int lowestLevel { get; set; } = Coarse;
    /// <summary>It was asked for.</summary>
    public bool isVisible { get; private set; }

    partial void UpdateFarGround()
    {
        // Set even if nothing could be asked for, so a region without a ground doesn't ask again
        // at each update. It also keeps to one request while the load is under way, when
        // combinTerObj is still null.
        if (isVisible)
            return;
        VisibleCombinTerrain();
        isVisible = true;
    }

    public void VisibleCombinTerrain()
    {
        if (combinTerObj != null || scene is not { } world)
            return;
        // A scene without terrain has nothing to combine, so the flag is taken back and nothing is
        // loaded.
        if (!world.terrainConfig.enableTerrain)
        {
            world.terrainConfig.useTerrainCombine = false;
            return;
        }
        AssetManager.LoadAsync($"Scenes/{world.sceneID}/Prefabs/CombinTer/{regionX}_{regionY}CombinTer", AssetManager.TYPERES.ETE_PREFAB, OnVisibleCombinTerrainComplete, AssetManager.LoadingPriority.High);
    }

    public void OnVisibleCombinTerrainComplete(Args? args)
    {
        // Null when the load brought no object. The steps below then copy nothing.
        var template = args is [SceneObject loaded] ? loaded : null;
        // The load ends later than it was asked for, so the scene is tested again before anything
        // is put into it.
        if (template is not null && scene is not null)
        {
            // The region keeps a copy of its own, so the template can be given back below and the
            // copy destroyed with the region.
            combinTerObj = EngineObject.Copy(template);
            combinTerObj.isStatic = true;
            Place(combinTerObj);
            if (combinTerObj.Get<MeshRenderer>() is { } renderer)
            {
                (renderer.castsShadows, renderer.receivesShadows) = (false, false);
                matrial = renderer.sharedMaterial;
            }
            SetLightmap();
        }
        // Only after the copy is made, and also when the scene has gone meanwhile, so that the
        // template isn't kept.
        AssetManager.Unload(template);
        if (scene is { } world && combinTerObj.IsAlive())
            world.terrainConfig.useTerrainCombine = true; // each region asks for its own: one without doesn't speak for the others
    }

    void Place(SceneObject ground)
    {
        ground.transform.AttachTo(GameScene.TerrainCombineRoot);
        // The middle of the region at height 0. GenCombinTerrainMesh counts its corners from the
        // same point, so the two must change together.
        ground.transform.position = new(actualX, 0, actualY);
    }

    /// <summary>Shows for each tile its own ground, or leaves it to the region's.</summary>
    public void InvisibleTiles()
    {
        // Until the coarse ground is there the tiles stay as they are, or there would be holes.
        if (combinTerObj.Alive() is not { } whole || scene is not { } world)
            return;
        var config = world.terrainConfig;
        // When it isn't used, the whole is hidden and each visible tile shows its own ground. When
        // it is, only visible tiles below lowestLevel do: with 1, level 0 is shown and level 1 is
        // left to the whole.
        var isUsed = !config.isShowAll && config.enableCulling && config.enableTerrain;
        // In the fog the whole is switched off while isUsed stays true, so coarse tiles don't come
        // back in its place and nothing is drawn for them.
        Switch(whole, isUsed && !IsLostInFog(world));
        foreach (var tile in tiles)
            if (tile?.terrain.Alive() is { } own)
                Switch(own.sceneObject, tile.visible && (!isUsed || own.lodLevel < lowestLevel));
    }

    /// <summary>At low quality, what the fog hides all but the outline of isn't drawn.</summary>
    bool IsLostInFog(GameScene world)
    {
        // Only linear fog is measured here, since the distance is compared with fogEnd.
        if (!Atmosphere.fog || Atmosphere.fogMode != FogMode.Linear || SystemSetting.maxShaderLOD >= LODTerrain.WholeDetail)
            return false;
        var half = world.terrainConfig.regionSize / 2f;
        // Distance from the eye to the nearest edge, 0 on an axis where the eye is within the
        // region. With a size of 100 and the eye 130 and 20 from the middle, it is 80 and 0:
        // beyond 75, so with fog ending at 100 the region is lost.
        var away = new Vector2(Math.Max(MathF.Abs(world.eyePos.X - actualX) - half, 0), Math.Max(MathF.Abs(world.eyePos.Z - actualY) - half, 0));
        return away.Length() > Atmosphere.fogEnd * AlmostGone;
    }

    static void Switch(SceneObject ground, bool on)
    {
        // Touches the object only on a real change, as this is run for every tile.
        if (ground.activeSelf != on)
            ground.SetActive(on);
    }

    // Making it of the tiles, for those who change the scene

    /// <summary>Whether no tile has a coarser neighbour, whose edge would not fit.</summary>
    public bool CanCombinTerrainMesh() => Array.TrueForAll(tiles, static tile => tile?.terrain.Alive() is not { } ground || !ground.NeighborDifferenLevel());

    public void GenCombinTerrainMesh()
    {
        if (scene is not { } world)
            return;
        var config = world.terrainConfig;
        // Tiles are counted from the middle, and half moves that to begin at 0: of 5 tiles in a
        // row, tileX -2 becomes 0 and 2 becomes 4.
        var (count, half) = (config.tileCountPerSide, (config.tileCountPerSide - 1) / 2);
        var (corners, normals, places, lightPlaces, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<Vector2>(), new List<Vector2>(), new List<uint>());
        foreach (var tile in tiles)
        {
            if (tile?.terrain.Alive() is not { } ground)
                continue;
            ground.GenerateLODMesh(lowestLevel, TerrainIndexGenerator.kDirectionDirectNeighbourMask, out var points, out var upwards, out var uvs, out var indices);
            // Taken before this tile's corners are added. Its indices begin at 0, so they are
            // moved by the corners already there: after a tile with 25 corners, index 0 becomes
            // 25.
            var first = (uint)corners.Count;
            normals.AddRange(upwards);
            var (x, y) = (tile.tileX + half, tile.tileY + half);
            for (var i = 0; i < points.Length; i++)
            {
                // From the tile's own place to that in the region, with the middle tile at the
                // origin.
                corners.Add(points[i] + new Vector3(tile.tileX * config.tileSize, 0, tile.tileY * config.tileSize));
                // Spreads the tile's 0 to 1 over its share of the region: of 5 tiles, x 0 with .5
                // gives .1.
                places.Add((new Vector2(x, y) + uvs[i]) / count);
                // For light the rows run the other way, though not within a tile: of 5 rows, row 0
                // covers .8 to 1 and row 4 covers 0 to .2.
                lightPlaces.Add(new((x + uvs[i].X) / count, 1 + (uvs[i].Y - y - 1) / count));
            }
            foreach (var index in indices)
                triangles.Add(first + (uint)index);
        }
        // The mesh of an earlier run belongs to this region and would otherwise be left over.
        EngineObject.DestroyNow(lowLevelCombinMesh);
        lowLevelCombinMesh = new();
        lowLevelCombinMesh.Positions.Set([.. corners]);
        lowLevelCombinMesh.Normals.Set([.. normals]);
        lowLevelCombinMesh.Uv.Set([.. places]);
        lowLevelCombinMesh.Uv2.Set([.. lightPlaces]);
        lowLevelCombinMesh.Tangents.Set(new Vector4[corners.Count]);
        lowLevelCombinMesh.SetTriangles([.. triangles]);
        // An object that is already there keeps its place and material and only gets the new mesh.
        if (combinTerObj == null)
        {
            combinTerObj = new($"{regionX}_{regionY}CombinTer");
            Place(combinTerObj);
            combinTerObj.Add<MeshRenderer>();
            // Needs the renderer just added, for without one it returns at once.
            BuildMaterial();
        }
        combinTerObj.Get<MeshRenderer>()!.mesh = lowLevelCombinMesh;
    }

    public void BuildMaterial()
    {
        if (combinTerObj.Alive()?.Get<MeshRenderer>() is not { } renderer || scene is not { } world)
            return;
        terrainShader = terrainShader.Alive() ?? Shader.Find("Scene/TerrainCombine");
        // Reused while it lives, so building again sets the pictures anew without leaving a second
        // material behind.
        matrial = terrainMat = terrainMat.Alive() ?? new(terrainShader!.name);
        matrial.SetTexture("_MainTex", world.terrainData?.farPicture);
        matrial.SetTexture("_DetailTex", world.terrainData?.detailPicture);
        // Scale, then offset, of the region within a picture of the whole scene: with 5 columns,
        // regionX 0 gets a width of .2 beginning at .4.
        matrial.SetVector("_MainTex_ST", PlaceInScene(world.terrainConfig));
        renderer.sharedMaterial = matrial;
        SetLightmap();
    }

    /// <summary>Its part of a picture of all the scene.</summary>
    Vector4 PlaceInScene(TerrainConfig config) => new(1f / config.reginColumns, 1f / config.reginRows,
        (regionX + (config.reginColumns - 1) / 2) / (float)config.reginColumns, (regionY + (config.reginRows - 1) / 2) / (float)config.reginRows);

    /// <summary>One picture of light lies over the ground of all regions: that of any tile tells which.</summary>
    public void SetLightmap()
    {
        // At least one tile must exist by now, or the light stays unset.
        if (combinTerObj.Alive()?.Get<MeshRenderer>() is not { } renderer || scene is not { } world || Array.Find(tiles, static tile => tile is not null) is not { } tile)
            return;
        (renderer.lightmapIndex, renderer.lightmapPlace) = (tile.lightmapPrototype.lightmapIndex, PlaceInScene(world.terrainConfig));
    }

    partial void DestroyFarGround()
    {
        EngineObject.DestroyNow(combinTerObj);
        EngineObject.DestroyNow(lowLevelCombinMesh);
        // With it goes matrial if that was built here. A loaded one is merely let go below.
        EngineObject.DestroyNow(terrainMat);
        (combinTerObj, lowLevelCombinMesh, terrainMat, matrial) = (null, null, null, null);
    }
}
