using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client;

/// <summary>
/// Has what stands on the ground, and the cells on which one walks, follow ground that hands change, so that ways can be tried at
/// once. What lies under water is worked out with the next build.
/// </summary>
public sealed class WalkEdits(GameScene scene)
{
    /// <summary>Nobody walks up more from one cell to the next.</summary>
    public const float Steepest = NavGrid.HighestStep;
    const float TenthsPerMetre = 10, OnGround = .4f;

    short[,] _heights = (short[,])scene.terrainData!.heightmap!.Clone();

    /// <summary>Follows all that has changed since the last time. Answers the tiles on which it has.</summary>
    public List<Tile> Update()
    {
        var (before, now) = (_heights, scene.terrainData!.heightmap!);
        var side = now.GetLength(0);
        if (side != NavGrid.cellXCount || side != NavGrid.cellZCount)
            return [];
        var changed = new HashSet<(int X, int Z)>();
        for (var z = 1; z < side - 1; z++)
            for (var x = 1; x < side - 1; x++)
                if (now[z, x] != before[z, x])
                    for (var around = 0; around < 9; around++)
                        changed.Add((x + around % 3 - 1, z + around / 3 - 1)); // a step lies between two
        foreach (var (x, z) in changed)
            Follow(x, z, before, now);
        _heights = (short[,])now.Clone();
        List<Tile> tiles = [.. changed.Select(cell => scene.GetTileAt(NavGrid.CellIndexToWorldPosition(cell.X, cell.Z, 0))).OfType<Tile>().Distinct()];
        foreach (var thing in tiles.SelectMany(static tile => tile.Units).Distinct())
            Lift(thing, before, now);
        return tiles;
    }

    static void Lift(StaticUnit thing, short[,] before, short[,] now)
    {
        if (thing.prePath.StartsWith("Scenes/", StringComparison.Ordinal)) // water keeps its level
            return;
        NavGrid.WorldPositionToCellIndex(thing.position, out var x, out var z);
        if ((uint)x >= (uint)now.GetLength(1) || (uint)z >= (uint)now.GetLength(0) || now[z, x] == before[z, x])
            return;
        thing.position += Vector3.UnitY * ((now[z, x] - before[z, x]) / TenthsPerMetre);
        thing.ins.Alive()?.transform.position = thing.position;
    }

    static void Follow(int x, int z, short[,] before, short[,] now)
    {
        if (x < 1 || z < 1 || x >= now.GetLength(1) - 1 || z >= now.GetLength(0) - 1)
            return;
        var surface = NavGrid.GetCellSurface(x, z, 0);
        if (!surface.valid || MathF.Abs(surface.y - before[z, x] / TenthsPerMetre) > OnGround)
            return; // it floats, or lies on something
        surface.y += (now[z, x] - before[z, x]) / TenthsPerMetre - 1 / 32f; // it is rounded up
        var isSteep = HighestStep(now, x, z) > Steepest;
        if (surface.surfaceType == SurfaceType.Ground && isSteep)
            surface.surfaceType = SurfaceType.Edge;
        else if (surface.surfaceType == SurfaceType.Edge && !isSteep && HighestStep(before, x, z) > Steepest)
            surface.surfaceType = SurfaceType.Ground;
        NavGrid.SetCellSurface(x, z, 0, surface);
    }

    static float HighestStep(short[,] heights, int x, int z)
    {
        var highest = 0;
        for (var row = z - 1; row <= z + 1; row++)
            for (var column = x - 1; column <= x + 1; column++)
                highest = Math.Max(highest, Math.Abs(heights[row, column] - heights[z, x]));
        return highest / TenthsPerMetre;
    }
}
