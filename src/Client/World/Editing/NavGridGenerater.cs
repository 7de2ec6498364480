using System.Globalization;
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client;

/// <summary>
/// Makes the nav grid of a scene by rays that fall on all that stands there: ground, buildings, water, and what nobody may stand on,
/// each by its layer. What hands changed in the grid before is done again.
/// </summary>
public sealed partial class NavGridGenerater
{
    const float Sky = 1000, Fall = 999.9f, Endless = 2000, Further = .01f;
    const int CeilingMask = GameLayer.Mask_Building | GameLayer.Mask_Ground | 1 << GameLayer.Layer_NoStanding;

    static readonly (int X, int Z)[] Around = [(0, 1), (0, -1), (1, 0), (-1, 0), (-1, -1), (1, 1), (-1, 1), (1, -1)];

    /// <summary>A surface for each cell, or where its run of several lies in <see cref="data1"/>.</summary>
    public NavGridCellData[] data0 { get; private set; } = [];
    /// <summary>The lowest first.</summary>
    public NavGridCellData[] data1 { get; private set; } = [];
    public int cellXCount { get; private set; }
    public int cellZCount { get; private set; }
    public int cellCount => cellXCount * cellZCount;
    public Vector2 cellSize { get; private set; }
    public Vector3 center { get; private set; }

    /// <param name="surfaceMask">The layers on which one may stand, and those that keep others from it.</param>
    /// <param name="edgeDiffHight">Ground with a higher step beside it is an edge.</param>
    public static NavGridGenerater GenerateNavGrid(GameScene scene, Vector3 center, Vector2 cellSize, int surfaceMask, float edgeDiffHight) =>
        GenerateNavGrid(scene.terrainConfig, center, cellSize, surfaceMask, edgeDiffHight);

    /// <inheritdoc cref="GenerateNavGrid(GameScene, Vector3, Vector2, int, float)"/>
    public static NavGridGenerater GenerateNavGrid(TerrainConfig config, Vector3 center, Vector2 cellSize, int surfaceMask, float edgeDiffHight)
    {
        var (countX, countZ) = ((int)MathF.Ceiling(config.sceneWidth / cellSize.X), (int)MathF.Ceiling(config.sceneHeight / cellSize.Y));
        var made = new NavGridGenerater { center = center, cellSize = cellSize, cellXCount = countX, cellZCount = countZ, data0 = new NavGridCellData[countX * countZ] };
        var runs = new List<NavGridCellData>();
        for (var ix = 0; ix < countX; ix++)
            for (var iz = 0; iz < countZ; iz++)
            {
                var place = new Vector3(center.X - config.sceneWidth / 2f + ix * cellSize.X, center.Y, center.Z - config.sceneHeight / 2f + iz * cellSize.Y);
                made.data0[ix * countZ + iz] = SampleCellData(place, surfaceMask, 0, runs);
            }
        made.data1 = [.. runs];
        made.DetetionEdge(edgeDiffHight, 0);
        made.ApplyModifyMeta(resetMissingMatch: true);
        return made;
    }

    /// <summary>The word of a cell. Its surfaces go to the list when there are several.</summary>
    public static NavGridCellData SampleCellData(Vector3 wpos, int surfaceMask, int userData, List<NavGridCellData> data1)
    {
        var hits = CastAllEveryStep(new(wpos with { Y = Sky }, -Vector3.UnitY), Fall, surfaceMask);
        if (hits.Count == 0)
            return NavGridCellData.GenerateEmpty();
        hits.Sort(static (a, b) => b.Point.Y.CompareTo(a.Point.Y));
        var ground = hits.FindIndex(static hit => hit.Collider.sceneObject.layer == GameLayer.Layer_Ground);
        if (ground >= 0)
            hits.RemoveRange(ground + 1, hits.Count - ground - 1); // nobody gets below the ground
        var (highest, lowest) = (hits[0], hits[^1]);
        if (hits.Count == 1)
            return NavGridCellData.GenerateData(ComputeSurfaceTypeWithHit(highest), highest.Point.Y, 0, userData);
        if (!Physics.RayCast(new(lowest.Point, Vector3.UnitY), out var ceiling, Endless, CeilingMask))
            return NavGridCellData.GenerateData(ComputeSurfaceTypeWithHit(highest), highest.Point.Y, IsWater(highest) ? highest.Point.Y - lowest.Point.Y : 0, userData);
        if (!Physics.RayCast(new(ceiling.Point, -Vector3.UnitY), out var floor, Endless, surfaceMask))
            throw new InvalidOperationException(string.Format(CultureInfo.InvariantCulture,
                "生成格子失败! 在坐标:({0:0.0}, {1:0.0}, {2:0.0}) 位置, 存在两个物件之间的Y坐标位置关系无法确定, 可能由于两物件上下表面太过贴合, 请检查!!!", ceiling.Point.X, ceiling.Point.Y, ceiling.Point.Z));
        var start = data1.Count;
        for (var i = hits.Count - 1; i >= 0; i--)
        {
            var hit = hits[i];
            if (hit.Point.Y <= floor.Point.Y)
                continue;
            var below = i < hits.Count - 1 ? hits[i + 1].Point.Y : float.NaN;
            if (data1.Count == start)
                Add(floor, IsWater(floor) && !float.IsNaN(below) ? floor.Point.Y - below : ceiling.Point.Y - floor.Point.Y);
            Add(hit, IsWater(hit) && !float.IsNaN(below) ? hit.Point.Y - below
                : Physics.RayCast(new(hit.Point, Vector3.UnitY), out var above, Endless, CeilingMask) ? above.Point.Y - hit.Point.Y : 0);
        }
        if (data1.Count == start) // what is above is no surface itself, such as a crown over a pond
            Add(floor, IsWater(floor) ? floor.Point.Y - lowest.Point.Y : ceiling.Point.Y - floor.Point.Y);
        return NavGridCellData.GenerateIndex(start, data1.Count - start);

        void Add(RayHit hit, float room) => data1.Add(NavGridCellData.GenerateData(ComputeSurfaceTypeWithHit(hit), hit.Point.Y, room, userData));
    }

    static bool IsWater(RayHit hit) => hit.Collider.sceneObject.layer == GameLayer.Layer_Water;

    /// <summary>All that a ray meets, one after the other.</summary>
    public static List<RayHit> CastAllEveryStep(Ray ray, float distance, int surfaceMask)
    {
        var hits = new List<RayHit>();
        while (Physics.RayCast(ray, out var hit, distance, surfaceMask))
        {
            hits.Add(hit);
            ray = ray with { Origin = hit.Point + ray.Direction * Further };
        }
        return hits;
    }

    public static SurfaceType ComputeSurfaceTypeWithHit(RayHit hit)
    {
        if (hit.Collider.Alive() is not { } thing)
            return SurfaceType.NoStanding;
        var isBare = GameScene.mainScene?.terrainConfig.enableTerrain == false;
        return isBare && thing.sceneObject.layer == GameLayer.Layer_Ground && thing.sceneObject.name.StartsWith("PerTile_", StringComparison.Ordinal)
            ? SurfaceType.Edge : LayerToSurfaceType(thing.sceneObject.layer);
    }

    public static SurfaceType LayerToSurfaceType(int layer) => layer switch
    {
        GameLayer.Layer_Building => SurfaceType.Roof,
        GameLayer.Layer_Ground => SurfaceType.Ground,
        GameLayer.Layer_Water => SurfaceType.Water,
        _ => SurfaceType.NoStanding,
    };

    /// <summary>Ground at the rim of the grid, or with too high a step beside it, is an edge.</summary>
    public void DetetionEdge(float diff, int edgeSize)
    {
        for (var ix = 0; ix < cellXCount; ix++)
            for (var iz = 0; iz < cellZCount; iz++)
            {
                var cell = Surfaces(ix, iz);
                for (var s = 0; s < cell.Length; s++)
                {
                    if (!cell[s].valid || cell[s].surfaceType is not (SurfaceType.Ground or SurfaceType.Edge))
                        continue;
                    if (IsEdge(ix, iz, cell[s].y, diff))
                        cell[s].surfaceType = SurfaceType.Edge;
                    break; // only the lowest one
                }
            }
    }

    bool IsEdge(int ix, int iz, float y, float diff)
    {
        if (ix == 0 || iz == 0 || ix == cellXCount - 1 || iz == cellZCount - 1)
            return true;
        foreach (var (dx, dz) in Around)
        {
            var gap = float.MaxValue;
            foreach (var other in Surfaces(ix + dx, iz + dz))
                if (other.valid && other.surfaceType is SurfaceType.Ground or SurfaceType.Edge or SurfaceType.Roof)
                    gap = Math.Min(gap, MathF.Abs(other.y - y));
            if (gap > diff)
                return true;
        }
        return false;
    }

    // Cells

    Span<NavGridCellData> Surfaces(int ix, int iz)
    {
        var at = ix * cellZCount + iz;
        var cell = data0[at];
        return cell.storeType == NavGridCellData.StoreType.Index ? data1.AsSpan(cell.index, cell.data1Count) : data0.AsSpan(at, 1);
    }

    /// <summary>The surfaces of each cell, along x and then z.</summary>
    public IEnumerable<NavGridCellData[]> visit
    {
        get
        {
            for (var ix = 0; ix < cellXCount; ix++)
                for (var iz = 0; iz < cellZCount; iz++)
                    yield return GetCellWithIndex(ix, iz);
        }
    }

    public NavGridCellData[] GetCellInWorld(Vector3 worldPosition) => GetCellWithIndex(
        (int)((worldPosition.X - center.X + cellSize.X * cellXCount * .5f) / cellSize.X),
        (int)((worldPosition.Z - center.Z + cellSize.Y * cellZCount * .5f) / cellSize.Y));

    /// <summary>Copies; an empty cell has one surface that isn't valid.</summary>
    public NavGridCellData[] GetCellWithIndex(int ix, int iz) => Surfaces(ix, iz).ToArray();

    public void SetNavGridCellData(NavGridCellData cell, int ix, int iz, int index)
    {
        var surfaces = Surfaces(ix, iz);
        if ((uint)index < (uint)surfaces.Length)
            surfaces[index] = cell;
        else
            LogHelper.Error("error set nav grid cell data, out of set index." + index);
    }

    // Files

    /// <summary>Hands the grid to the game's, and writes it; 0 when all went well.</summary>
    public int Save(string filename, bool zip, NavPath? navPath)
    {
        if (NavGrid.Create(cellSize.X, cellSize.Y, cellXCount, cellZCount) is not 0 and var created)
            return Report("Create Grid failed:", created);
        if (NavGrid.SetData(Array.ConvertAll(data0, static c => c.data), Array.ConvertAll(data1, static c => c.data)) is not 0 and var filled)
            return Report("Sava Grid failed, set data error:", filled);
        if (navPath is not null)
            NavGrid.SetNavPathsData(navPath);
        return NavGrid.Save(filename, zip) is not 0 and var saved ? Report("Sava Grid failed :", saved) : 0;
    }

    static int Report(string text, int result)
    {
        LogHelper.Error(text + result);
        return result;
    }

    /// <summary>Takes a grid that was written without packing; none when the file is missing.</summary>
    public static NavGridGenerater? Load(string filename)
    {
        if (!File.Exists(filename))
        {
            LogHelper.Warning($"Missing NavGrid data at:{filename}");
            return null;
        }
        var grid = NavGridCells.Read(File.ReadAllBytes(filename));
        return new() { cellSize = grid.CellSize, cellXCount = grid.CountX, cellZCount = grid.CountZ, data0 = grid.Cells, data1 = grid.Runs };
    }

    public static Color ColorOfSurface(SurfaceType type) => type switch
    {
        SurfaceType.NoStanding => new(1, 0, 0),
        SurfaceType.Ground => new(0, 1, 0),
        SurfaceType.Roof => new(0, 0, 1),
        SurfaceType.Water => new(1, .9215686f, .0156863f),
        _ => Color.Black,
    };

    /// <summary>In play, one on which something stands is red.</summary>
    public static Color ColorOfSurface(NavGridCellData cell) => GameScene.isPlaying && cell.userData != 0 ? new(1, 0, 0) : ColorOfSurface(cell.surfaceType);
}
