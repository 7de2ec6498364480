/*
 * Records the heights or ground layers of terrain so that an edit can be taken back.
 * TrySnapshotWithTile has to run before a tile is changed and puts a tape into the snapshot,
 * unless one with the same tag is there. Restore writes a tape's content into the main scene and
 * refreshes what is seen, for heights through TerrainEdits. ShotCurrent records the same place as
 * it is now, so it must be called before Restore if the present state is to be kept.
 */
namespace Vela.Client;

/// <summary>The heights of a tile, or of a rectangle of samples, to be brought back.</summary>
public sealed class TerrainHeightmapTape : Recordable
{
    /// <summary>
    /// NoTile marks a tape of a bare rectangle, which belongs to no tile.
    /// </summary>
    const int NoTile = int.MaxValue, GrassAround = 64;

    /// <summary>
    /// The rectangle's lowest corner, counted in height samples and not in metres.
    /// </summary>
    Vector2 posBL;
    float[,] data = new float[0, 0];
    int tileId = NoTile;

    public string tag { get; set; } = "";

    /// <summary>
    /// The prefix keeps the two kinds of tape apart within a snapshot: tile 7 has "Heightmap:7"
    /// here and "Splatsmap:7" for its layers.
    /// </summary>
    static string TagOf(Tile tile) => "Heightmap:" + tile.key;

    public static TerrainHeightmapTape SnapTile(Tile tile) => new()
    {
        posBL = tile.scene!.terrainData!.WorldPostionToIndex(tile.bounds.Min), data = tile.scene.terrainData.GetHeights(tile) ?? new float[0, 0], tileId = tile.key, tag = TagOf(tile),
    };

    /// <summary>Keeps how a tile was before the step that goes on.</summary>
    public static void TrySnapshotWithTile(EditSnapshot snapshot, Tile tile)
    {
        // The first tape wins, so after many strokes on a tile it still holds the state before the
        // first one.
        if (!snapshot.HasRecorded(TagOf(tile)))
            snapshot.Record(SnapTile(tile));
    }

    public void Restore()
    {
        if (GameScene.mainScene is not { terrainData: { } heights } scene)
            return;
        // The heights go back even if the tile can't be found; only the rebuilding below depends
        // on it. They must come first, as the grass is lifted by them.
        heights.SetHeights((int)posBL.X, (int)posBL.Y, data);
        if (tileId == NoTile || scene.FindTile(tileId) is not { } tile)
            return;
        TerrainEdits.Rebuild(tile, GrassAround);
        if (tile.terrain.Alive()?.lodTerrainData is { } ground)
            (ground.heightmapDirty, ground.terMeshDirty) = (true, true);
        for (var x = -1; x <= 1; x++)
            for (var z = -1; z <= 1; z++)
                if ((x, z) != (0, 0) && scene.GetNeighborTile(tile, x, z) is { } beside) // they share its edges
                    TerrainEdits.Rebuild(beside, grassAround: 0);
    }

    public Recordable ShotCurrent()
    {
        if (GameScene.mainScene is not { terrainData: { } heights } scene)
            return this;
        // A tile that is there is recorded whole; otherwise the same rectangle is read again. Rows
        // are the first dimension of data, so an array [40, 65] asks for a width of 65 and a depth
        // of 40. If no heights come back, the old ones are kept.
        return tileId != NoTile && scene.FindTile(tileId) is { } tile ? SnapTile(tile)
            : new TerrainHeightmapTape { posBL = posBL, tag = tag, tileId = tileId, data = heights.GetHeights((int)posBL.X, (int)posBL.Y, data.GetLength(1), data.GetLength(0)) ?? data };
    }
}

/// <summary>The layers of a tile's ground, and where which of them lies.</summary>
public sealed class TerrainSplatsmapTape : Recordable
{
    Color[,] pixels = new Color[0, 0];
    Splat?[] splats = [];
    int tileId = int.MaxValue;

    public string tag { get; set; } = "";

    static string TagOf(Tile tile) => "Splatsmap:" + tile.key;

    /// <summary>
    /// The layers go into a new array, so swapping a layer on the tile doesn't reach the tape. The
    /// Splat objects themselves are shared.
    /// </summary>
    public static TerrainSplatsmapTape SnapTile(Tile tile) => new()
    {
        tag = TagOf(tile), tileId = tile.key, pixels = tile.scene!.terrainData!.GetTilePixels(tile), splats = [.. tile.terrain.Alive()?.lodTerrainData?.splats ?? []],
    };

    /// <inheritdoc cref="TerrainHeightmapTape.TrySnapshotWithTile"/>
    public static void TrySnapshotWithTile(EditSnapshot snapshot, Tile tile)
    {
        if (!snapshot.HasRecorded(TagOf(tile)))
            snapshot.Record(SnapTile(tile));
    }

    public void Restore()
    {
        if (GameScene.mainScene is not { terrainData: { } ground } scene || scene.FindTile(tileId) is not { } tile)
            return;
        ground.SetTilePixels(tile, pixels);
        if (tile.terrain.Alive() is { lodTerrainData: { } data } terrain)
        {
            // The tile's array must be at least as long as the recorded one, or CopyTo throws.
            splats.CopyTo(data.splats, 0); // a copy: later strokes must not change what this one remembers
            data.Dirty();
            terrain.BuildMaterial();
        }
        // Also needed when the tile has no live terrain, since its pixels have been changed by
        // then.
        ground.ApplySplats();
    }

    public Recordable ShotCurrent() => GameScene.mainScene?.FindTile(tileId) is { } tile ? SnapTile(tile) : this;
}

/// <summary>Shows the ground as it was changed.</summary>
public static class TerrainEdits
{
    /// <param name="grassAround">Metres around the tile in which grass stands up anew.</param>
    public static void Rebuild(Tile tile, float grassAround)
    {
        if (tile.terrain.Alive() is not { } terrain)
            return;
        terrain.BuildGeometry();
        terrain.UpdateLodMesh();
        if (grassAround <= 0)
            return;
        // The grass gets its new heights before its mesh is built.
        LiftGrass(tile);
        tile.scene?.detailRenderer?.BuildMesh(tile.bounds.Center, grassAround, DetailRenderer.detailDensity);
    }

    /// <summary>It knows how high it stands.</summary>
    static void LiftGrass(Tile tile)
    {
        // Goes on only if one patch of grass is as wide as one tile, because the patch is looked
        // up by the tile's place. With tiles of 64 and a scene 1024 wide that takes 16 patches.
        if (tile.scene is not { detailDatabase: { } grass, terrainData: { } ground, terrainConfig: { } config } || grass.GetPatchCount() * config.tileSize != config.sceneWidth)
            return;
        // World positions have their zero in the middle of the scene, patches count from its
        // corner. In a scene 1024 wide, a tile starting at X = -448 comes to 64, which is patch 1
        // with tiles of 64.
        var (corner, samples) = (tile.bounds.Min + new Vector3(config.sceneWidth, 0, config.sceneHeight) / 2, grass.GetResolutionPerPatch());
        var patch = grass.GetPatch((int)corner.X / config.tileSize, (int)corner.Z / config.tileSize);
        if (!patch.HasHeights)
            return;
        // Height samples for each step in the grass: 1024 against 2048 gives 0.5, so heights
        // between samples are needed.
        var perSample = ground.heightmapResolution / (float)grass.GetResolution();
        // Heights are stored as whole tenths with the rest cut off, 12.37 as 123, and z runs
        // fastest in the array.
        for (var x = 0; x < samples; x++)
            for (var z = 0; z < samples; z++)
                patch.Heights[z + x * samples] = (short)(ground.GetHeightBetween(corner.X / config.sceneWidth * ground.heightmapResolution + x * perSample, corner.Z / config.sceneHeight * ground.heightmapResolution + z * perSample) * 10);
    }
}
