/*
 * Puts into one line what a navigation cell is: its indices, its surface type and, if walking is
 * blocked, the reason. `Of` collects facts about surface, things, slope and water as flags in a
 * `GridInformation` made for this one call, lets it work out its walk blocker, and asks `ReasonOf`
 * for words only when the cell blocks. Nothing is kept between calls.
 */
using Vela.Client;
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Workshop;

/// <summary>Says of a surface what it is, and why nobody walks there.</summary>
static class CellNotes
{
    const float Near = 1.5f;

    public static string Of(GameScene scene, int x, int z, int index)
    {
        var (surface, place) = (NavGrid.GetCellSurface(x, z, index), NavGrid.CellMiddle(new(x, z, index)));
        var thing = ThingAt(scene, place);
        var cell = new GridInformation
        {
            Data = Bit(EGridType.IsWalkBlocker, surface.surfaceType is SurfaceType.Edge or SurfaceType.NoStanding) | Bit(EGridType.IsDynamicWalkBlocker, surface.userData != 0) |
                Bit(EGridType.IsBuildBlocker, thing is not null) | Bit(EGridType.IsCliff, IsSteep(scene.terrainData!, place)) | Bit(EGridType.IsNoWater, !(WaterScript.SurfaceAt(place) > place.Y)),
        };
        cell.UpdateWalkBlocker();
        return $"cell {x}, {z}, {index}: {surface.surfaceType}{(cell.IsWalkBlocker(0) ? ", " + ReasonOf(cell, thing) : "")}";
    }

    /// <summary>
    /// The mark is a bit position, not a mask: a mark of value 3 gives 1 &lt;&lt; 3, which is 8.
    /// `ReasonOf` tests with the same shift.
    /// </summary>
    static int Bit(EGridType mark, bool isThere) => isThere ? 1 << (int)mark : 0;

    /// <summary>
    /// Several flags can be set at once, so the order decides: water, then a thing, then the slope,
    /// and "kept out" if none of these holds. `thing` can't be null where it is used, as `Of` sets
    /// IsBuildBlocker only when it found one.
    /// </summary>
    static string ReasonOf(GridInformation cell, string? thing)
    {
        bool Has(EGridType mark) => (cell.Data & Bit(mark, true)) != 0;
        return !Has(EGridType.IsNoWater) ? "too deep" : Has(EGridType.IsBuildBlocker) ? thing! : Has(EGridType.IsCliff) ? "too steep" : "kept out";
    }

    /// <summary>
    /// Takes the nearest unit that has a path, measured flat without height. Null if there is none
    /// or it is 1.5 or more away.
    /// </summary>
    static string? ThingAt(GameScene scene, Vector3 place)
    {
        var thing = scene.StaticUnits.Where(static unit => unit.prePath.Length > 0).MinBy(unit => Away(unit, place));
        return thing is not null && Away(thing, place) < Near ? Path.GetFileName(thing.prePath) : null;
    }

    static float Away(StaticUnit thing, Vector3 place) => Vector2.Distance(new(thing.position.X, thing.position.Z), new(place.X, place.Z));

    /// <summary>
    /// Compares the ground with four points one unit away along X and Z. One difference above the
    /// limit is enough, and diagonals aren't tried.
    /// </summary>
    static bool IsSteep(TerrainData ground, Vector3 place)
    {
        var middle = ground.GetHeightInWorld(place);
        foreach (var side in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
            if (MathF.Abs(ground.GetHeightInWorld(place + side) - middle) > WalkEdits.Steepest)
                return true;
        return false;
    }
}
