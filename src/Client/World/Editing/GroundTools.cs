namespace Vela.Client;

/// <summary>What a hand does to the ground of a scene: strokes of a brush, each of which can be undone.</summary>
public sealed class GroundTools(GameScene scene)
{
    const int Steps = 100, GrassAround = 24;
    const float Thick = 10; // in fifths: what a brush of full strength has grow on half a metre

    readonly WalkEdits _walk = new(scene);

    /// <summary>The layers of the ground in the order of a tile's.</summary>
    public enum Layer { Grass, Earth, Sand, Rock }

    public Brush brush { get; } = new();
    public EditRecorder recorder { get; } = new(Steps);
    public Layer layer { get; set; }
    /// <summary>What grows, in the order of the scene's kinds.</summary>
    public enum Plant { Meadow, Tall, Flowers, Reeds }
    public Plant plant { get; set; }
    /// <summary>Told of a tile on which one can walk in another way now.</summary>
    public Action<Tile>? walkChanged { get; set; }
    /// <summary>Somebody should save it.</summary>
    public bool hasChanges { get; set; }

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
        var old = brush.texture;
        brush.Load(new Texture(pixels, pixels, shape), size);
        EngineObject.Destroy(old);
    }

    /// <summary>Paints once. All of it until <see cref="EndStroke"/> is one step.</summary>
    /// <param name="amount">Metres up or down, or how strongly.</param>
    public void Paint(Vector3 at, float amount)
    {
        brush.place = at;
        if (brush.tool is LODTerrainTool.PaintDetail or LODTerrainTool.CleanDetail)
        {
            PaintGrass(at, amount);
            return;
        }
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

    void PaintGrass(Vector3 at, float amount)
    {
        if (scene.detailDatabase is not { } grass)
            return;
        GrassTape.TrySnapshotAround(recorder.snapshot, scene, at, brush.size / 2f + 1);
        brush.strengthen = amount * Thick;
        if (brush.tool == LODTerrainTool.PaintDetail)
            brush.PaintDetail(grass, at, (int)plant, erase: false);
        else
            for (var kind = 0; kind < grass.m_DetailPrototypes.Count; kind++)
                brush.PaintDetail(grass, at, kind, erase: true);
        scene.detailRenderer?.BuildMesh(at, brush.size / 2f, DetailRenderer.detailDensity);
    }

    public void EndStroke() => Do(recorder.Push);
    public void Undo() => EndAndDo(recorder.Undo);
    public void Redo() => EndAndDo(recorder.Redo);

    /// <summary>A stroke that still goes on is a step, too: else nobody could undo it any more.</summary>
    void EndAndDo(Action step)
    {
        EndStroke();
        Do(step);
    }

    void Do(Action step)
    {
        var (count, hadSteps) = (recorder.count, recorder.snapshot.valid);
        step();
        hasChanges |= hadSteps || recorder.count != count;
        foreach (var tile in _walk.Update())
            walkChanged?.Invoke(tile);
    }
}
