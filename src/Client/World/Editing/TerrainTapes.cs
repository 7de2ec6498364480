namespace Vela.Client;

/// <summary>The heights of a tile, or of a rectangle of samples, to be brought back.</summary>
public sealed class TerrainHeightmapTape : Recordable
{
    const int NoTile = int.MaxValue, GrassAround = 64;

    Vector2 posBL;
    float[,] data = new float[0, 0];
    int tileId = NoTile;

    public string tag { get; set; } = "";

    static string TagOf(Tile tile) => "Heightmap:" + tile.key;

    public static TerrainHeightmapTape SnapTile(Tile tile) => new()
    {
        posBL = tile.scene!.terrainData!.WorldPostionToIndex(tile.bounds.Min), data = tile.scene.terrainData.GetHeights(tile) ?? new float[0, 0], tileId = tile.key, tag = TagOf(tile),
    };

    /// <summary>Keeps how a tile was before the step that goes on.</summary>
    public static void TrySnapshotWithTile(EditSnapshot snapshot, Tile tile)
    {
        if (!snapshot.HasRecorded(TagOf(tile)))
            snapshot.Record(SnapTile(tile));
    }

    public void Restore()
    {
        if (GameScene.mainScene is not { terrainData: { } heights } scene)
            return;
        heights.SetHeights((int)posBL.X, (int)posBL.Y, data);
        if (tileId != NoTile && scene.GetTile(tileId) is { } tile)
            TerrainEdits.Rebuild(tile, GrassAround);
    }

    public Recordable ShotCurrent()
    {
        if (GameScene.mainScene is not { terrainData: { } heights } scene)
            return this;
        return tileId != NoTile && scene.GetTile(tileId) is { } tile ? SnapTile(tile)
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
        if (GameScene.mainScene is not { terrainData: { } ground } scene || scene.GetTile(tileId) is not { } tile)
            return;
        ground.SetTilePixels(tile, pixels);
        if (tile.terrain.Alive() is { lodTerrainData: { } data } terrain)
        {
            splats.CopyTo(data.splats, 0); // a copy: later strokes must not change what this one remembers
            terrain.BuildMaterial();
        }
        ground.ApplySplats();
    }

    public Recordable ShotCurrent() => GameScene.mainScene?.GetTile(tileId) is { } tile ? SnapTile(tile) : this;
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
        if (grassAround > 0)
            tile.scene?.detailRenderer?.BuildMesh(tile.bounds.Center, grassAround, DetailRenderer.detailDensity);
    }
}
