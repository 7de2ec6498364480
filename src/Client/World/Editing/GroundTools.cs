namespace Vela.Client;

/// <summary>What a hand does to the ground of a scene: strokes of a brush, each of which can be undone.</summary>
public sealed class GroundTools(GameScene scene)
{
    const int Steps = 100, GrassAround = 24;

    /// <summary>The layers of the ground in the order of a tile's.</summary>
    public enum Layer { Grass, Earth, Sand, Rock }

    public Brush brush { get; } = new();
    public EditRecorder recorder { get; } = new(Steps);
    public Layer layer { get; set; }

    /// <summary>A round shape that is soft towards its rim.</summary>
    public void TakeRoundBrush(int size)
    {
        const int pixels = 64;
        var shape = new byte[pixels * pixels * 4];
        for (var i = 0; i < pixels * pixels; i++)
        {
            var away = Vector2.Distance(new(i % pixels + .5f, i / pixels + .5f), new(pixels / 2f)) / (pixels / 2f);
            var strength = Math.Clamp(1 - away, 0, 1);
            shape[i * 4 + 3] = (byte)(strength * strength * (3 - 2 * strength) * 255);
        }
        brush.Load(new Texture(pixels, pixels, shape), size);
    }

    /// <summary>Paints once. All of it until <see cref="EndStroke"/> is one step.</summary>
    /// <param name="amount">Metres up or down, or how strongly.</param>
    public void Paint(Vector3 at, float amount)
    {
        brush.place = at;
        var tiles = brush.coveredTiles.Select(scene.GetTile).OfType<Tile>().ToArray();
        if (brush.tool is LODTerrainTool.PaintTexture)
        {
            brush.strengthen = amount;
            foreach (var tile in tiles)
                if (tile.terrain.Alive() is { } terrain && terrain.lodTerrainData?.splats[(int)layer] is { } splat)
                {
                    TerrainSplatsmapTape.TrySnapshotWithTile(recorder.snapshot, tile);
                    brush.PaintSplatsmap(terrain, at, splat, -1);
                }
            return;
        }
        foreach (var tile in tiles)
            TerrainHeightmapTape.TrySnapshotWithTile(recorder.snapshot, tile);
        brush.strengthen = 1;
        brush.PaintHeightmap(scene.terrainData!, at, amount);
        foreach (var tile in tiles)
            TerrainEdits.Rebuild(tile, GrassAround);
    }

    public void EndStroke() => recorder.Push();
}
