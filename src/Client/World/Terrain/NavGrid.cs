using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client;

/// <summary>
/// Where in the scene one can stand: columns of cells, each with its surfaces one above the other. It lies around the origin
/// of the world. Answers of many surfaces share one list, which holds until the next question.
/// </summary>
public static partial class NavGrid
{
    internal const int MostSurfaces = 16;
    /// <summary>That one walks up or down.</summary>
    internal const float HighestStep = 1.5f;

    static readonly NavGridCellData[] tmpSwaper = new NavGridCellData[MostSurfaces];
    static readonly float[] Distances = new float[MostSurfaces];

    static NavGridCells _grid = NavGridCells.None;

    public static int cellXCount => _grid.CountX;
    public static int cellZCount => _grid.CountZ;
    /// <summary>Along x and z.</summary>
    public static Vector2 cellSize => _grid.CellSize;
    public static Vector2 sceneSize => cellSize * new Vector2(cellXCount, cellZCount);
    /// <summary>The low corner of the first cell.</summary>
    public static Vector3 origin => _grid.Origin;
    /// <summary>A grid is loaded, and ways can be searched in it.</summary>
    public static bool ready { get; private set; }

    // Cells and places

    public static Vector3 CellIndexToWorldPosition(int ix, int iz, float y) => _grid.PlaceOf(ix, iz, y);
    public static Vector3 CellIndexToWorldPosition(NavGridIndex index) => CellIndexToWorldPosition(index, out _);

    public static Vector3 CellIndexToWorldPosition(NavGridIndex index, out NavGridCellData surface)
    {
        surface = GetCellSurface(index);
        return CellIndexToWorldPosition(index.x, index.z, surface.y);
    }

    /// <summary>Where one stands in a cell without touching others.</summary>
    public static Vector3 CellMiddle(NavGridIndex index) => _grid.MiddleOf(index.x, index.z, CellIndexToWorldPosition(index).Y);

    public static void WorldPositionToCellIndex(Vector3 pos, out int ix, out int iz) => _grid.Find(pos, out ix, out iz);

    // Columns

    /// <summary>The surfaces of a cell as they are stored, the lowest first.</summary>
    public static int GetCellWithIndex(int ix, int iz, out NavGridCellData[] data)
    {
        data = tmpSwaper;
        var column = _grid.Column(ix, iz);
        column = column[..Math.Min(column.Length, MostSurfaces)];
        column.CopyTo(tmpSwaper);
        return column.Length;
    }

    public static int GetCellInWorld(Vector3 postion, out NavGridCellData[] data)
    {
        WorldPositionToCellIndex(postion, out var ix, out var iz);
        return GetCellWithIndex(ix, iz, out data);
    }

    /// <summary>The surfaces of one kind, those nearest in height first.</summary>
    public static int GetSortedCellWithIndex(int ix, int iz, float height, out NavGridCellData[] data, SurfaceType surfaceType = SurfaceType.None)
    {
        data = tmpSwaper;
        var count = 0;
        foreach (var surface in _grid.Column(ix, iz))
        {
            if (count == MostSurfaces)
                break;
            if (surfaceType != SurfaceType.None && surface.surfaceType != surfaceType)
                continue;
            var distance = Math.Abs(height - surface.y);
            var at = count++;
            for (; at > 0 && Distances[at - 1] >= distance; at--)
                (Distances[at], tmpSwaper[at]) = (Distances[at - 1], tmpSwaper[at - 1]);
            (Distances[at], tmpSwaper[at]) = (distance, surface);
        }
        return count;
    }

    public static int GetSortedCellInWorld(Vector3 postion, out NavGridCellData[] data, SurfaceType surfaceType = SurfaceType.None)
    {
        WorldPositionToCellIndex(postion, out var ix, out var iz);
        return GetSortedCellWithIndex(ix, iz, postion.Y, out data, surfaceType);
    }

    // Single surfaces; none is NavGridCellData.None

    public static NavGridCellData GetNearestCellWithIndex(int ix, int iz, float height, SurfaceType surfaceType = SurfaceType.None) =>
        GetSortedCellWithIndex(ix, iz, height, out var data, surfaceType) > 0 ? data[0] : NavGridCellData.None;

    public static NavGridCellData GetNearestCellInWorld(Vector3 pos, SurfaceType surfaceType = SurfaceType.None) =>
        GetSortedCellInWorld(pos, out var data, surfaceType) > 0 ? data[0] : NavGridCellData.None;

    public static NavGridCellData GetNearestGround(Vector3 postion) => GetNearestCellInWorld(postion, SurfaceType.Ground);

    public static NavGridCellData GetNearestCellInWorld(Vector3 pos, out NavGridIndex navPos, SurfaceType surfaceType = SurfaceType.None)
    {
        WorldPositionToCellIndex(pos, out var ix, out var iz);
        var column = _grid.Column(ix, iz);
        var nearest = -1;
        for (var i = 0; i < column.Length && i < MostSurfaces; i++)
            if ((surfaceType == SurfaceType.None || column[i].surfaceType == surfaceType) &&
                (nearest < 0 || Math.Abs(column[i].y - pos.Y) < Math.Abs(column[nearest].y - pos.Y)))
                nearest = i;
        navPos = nearest < 0 ? NavGridIndex.None : new(ix, iz, nearest);
        return nearest < 0 ? NavGridCellData.None : column[nearest];
    }

    public static NavGridCellData GetTallestSurface(Vector3 wpos)
    {
        WorldPositionToCellIndex(wpos, out var ix, out var iz);
        return GetCellSurface(ix, iz, -1);
    }

    public static NavGridCellData FindClosestWalkableSurface(float x, float y, float z, float yDiffLimit) => FindClosestWalkableSurface(x, y, z, yDiffLimit, out _);

    public static NavGridCellData FindClosestWalkableSurface(float x, float y, float z, float yDiffLimit, out int surfaceIndex)
    {
        WorldPositionToCellIndex(new(x, y, z), out var ix, out var iz);
        surfaceIndex = 0;
        var column = _grid.Column(ix, iz);
        var found = NavGridCellData.None;
        for (var i = 0; i < column.Length; i++)
            if (IsWalkable(column[i]) && Math.Abs(column[i].y - y) <= yDiffLimit && (!found.valid || Math.Abs(column[i].y - y) < Math.Abs(found.y - y)))
                (found, surfaceIndex) = (column[i], i);
        return found;
    }

    internal static bool IsWalkable(NavGridCellData surface) => surface.surfaceType is SurfaceType.Ground or SurfaceType.Roof or SurfaceType.Water or SurfaceType.Road;

    /// <summary>The nearest surface of these kinds on which a body fits and to which it can step.</summary>
    /// <param name="angentHeight">How tall it is; 0 fits anywhere.</param>
    /// <param name="stepoverHeight">How high it can step; any height with 0 or less.</param>
    /// <param name="surface">Without an answer, the nearest of any kind.</param>
    public static bool FindNearestValidSurface(Vector3 worldPos, float angentHeight, float stepoverHeight, ref NavGridCellData surface, SurfaceType[] types)
    {
        WorldPositionToCellIndex(worldPos, out var ix, out var iz);
        if (FindNearestValidSurface(ix, iz, worldPos.Y, angentHeight, stepoverHeight, ref surface, types))
            return true;
        surface = GetNearestCellWithIndex(ix, iz, worldPos.Y);
        return false;
    }

    /// <summary>The same for a cell; without an answer there is no surface.</summary>
    public static bool FindNearestValidSurface(int ix, int iz, float height, float angentHeight, float stepoverHeight, ref NavGridCellData surface, SurfaceType[] types)
    {
        surface = NavGridCellData.None;
        var count = GetSortedCellWithIndex(ix, iz, height, out var column);
        for (var i = 0; i < count; i++)
        {
            if (Array.IndexOf(types, column[i].surfaceType) < 0)
                continue;
            if (stepoverHeight > 0 && Distances[i] > stepoverHeight)
                return false;
            if (angentHeight != 0 && column[i].hasHeight && column[i].height < angentHeight)
                continue;
            surface = column[i];
            return true;
        }
        return false;
    }

    /// <summary>Whether a place lies within rock or a wall, and not above a surface.</summary>
    public static bool PositionInClosedSolid(Vector3 feetPos, float height) => PositionInClosedSolid(feetPos, out _, height);

    /// <param name="cellBounds">The free room of the cell around the place.</param>
    public static bool PositionInClosedSolid(Vector3 feetPos, out Bounds cellBounds, float height)
    {
        const float farAway = 9999;
        cellBounds = default;
        WorldPositionToCellIndex(feetPos, out var ix, out var iz);
        var column = _grid.Column(ix, iz);
        if (column.Length == 0)
            return true;
        NavGridCellData below = default, above = default;
        foreach (var surface in column[..Math.Min(column.Length, MostSurfaces)])
        {
            if (surface.y == feetPos.Y)
                return false;
            if (surface.y < feetPos.Y && (!below.valid || surface.y > below.y))
                below = surface;
            else if (surface.y > feetPos.Y && (!above.valid || surface.y < above.y))
                above = surface;
        }
        var floor = below.valid ? below.y : -farAway;
        var corner = CellIndexToWorldPosition(ix, iz, floor);
        cellBounds = new(corner, corner + new Vector3(cellSize.X, above.valid ? above.y - floor : farAway, cellSize.Y));
        return !below.valid || above.valid && feetPos.Y >= below.y + below.height && feetPos.Y + height < above.y;
    }

    /// <summary>Adds the surfaces within a box, each as column, row and place in the column.</summary>
    /// <param name="tranform">With it, the box is the unit box of this place.</param>
    public static int GetSurfacesInBounds(Bounds bounds, List<Vector3> surfaces, Transform? tranform)
    {
        var middle = bounds.Center.Y;
        var toLocal = tranform.Alive()?.WorldToLocal;
        for (var z = (int)MathF.Floor(bounds.Min.Z); z < MathF.Ceiling(bounds.Max.Z); z++)
            for (var x = (int)MathF.Floor(bounds.Min.X); x < MathF.Ceiling(bounds.Max.X); x++)
            {
                WorldPositionToCellIndex(new(x, middle, z), out var ix, out var iz);
                var column = _grid.Column(ix, iz);
                var nearest = -1;
                for (var i = 0; i < column.Length && i < MostSurfaces; i++)
                {
                    var point = new Vector3(x, column[i].y, z);
                    var inside = toLocal is { } local ? IsInUnitBox(Vector3.Transform(point, local)) : bounds.With(point) == bounds;
                    if (inside && (nearest < 0 || Math.Abs(point.Y - middle) < Math.Abs(column[nearest].y - middle)))
                        nearest = i;
                }
                if (nearest >= 0)
                    surfaces.Add(new(ix, iz, nearest));
            }
        return surfaces.Count;
    }

    static bool IsInUnitBox(Vector3 p) => Math.Abs(p.X) <= .5f && Math.Abs(p.Y) <= .5f && Math.Abs(p.Z) <= .5f;

    /// <summary>
    /// The height between the cells, for what walks over them: 0 when there is one. Neighbours count that are no farther up
    /// or down than <paramref name="edgeCutoff"/> and have this much room above.
    /// </summary>
    public static int GetLerpedSurfaceY(Vector3 wpos, ref float y, SurfaceType surfaceType, float edgeCutoff, float minSpace)
    {
        // Cells are measured at their low corners.
        var (x, z) = ((wpos.X - origin.X) / cellSize.X, (wpos.Z - origin.Z) / cellSize.Y);
        var (ix, iz) = ((int)MathF.Floor(x), (int)MathF.Floor(z));
        float sum = 0, weights = 0;
        for (var dx = 0; dx < 2; dx++)
            for (var dz = 0; dz < 2; dz++)
            {
                var weight = (dx == 0 ? 1 - (x - ix) : x - ix) * (dz == 0 ? 1 - (z - iz) : z - iz);
                var surface = GetNearestCellWithIndex(ix + dx, iz + dz, wpos.Y, surfaceType);
                if (!surface.valid && surfaceType is (SurfaceType.Ground or SurfaceType.Water)) // a shore has no step
                    surface = GetNearestCellWithIndex(ix + dx, iz + dz, wpos.Y, surfaceType == SurfaceType.Water ? SurfaceType.Ground : SurfaceType.Water);
                if (!surface.valid || Math.Abs(surface.y - wpos.Y) > edgeCutoff || surface.hasHeight && surface.surfaceType != SurfaceType.Water && surface.height < minSpace)
                    continue;
                sum += surface.y * weight;
                weights += weight;
            }
        y = weights > 0 ? sum / weights : 0;
        return weights > 0 ? 0 : -1;
    }

    // One cell

    /// <param name="si">The place in the column; -1 for the highest surface.</param>
    public static NavGridCellData GetCellSurface(int ix, int iz, int si)
    {
        var column = _grid.Column(ix, iz);
        if (si != -1)
            return (uint)si < (uint)column.Length ? column[si] : NavGridCellData.None;
        var highest = NavGridCellData.None;
        foreach (var surface in column)
            if (!highest.valid || surface.y > highest.y)
                highest = surface;
        return highest;
    }

    public static NavGridCellData GetCellSurface(NavGridIndex index) => GetCellSurface(index.x, index.z, index.surfaceIndex);

    public static NavGridCellData GetCellSurface(NavGridIndex index, out Vector3 wpos)
    {
        wpos = CellIndexToWorldPosition(index, out var surface);
        return surface;
    }

    /// <summary>Answers what stands there now.</summary>
    public static NavGridCellData SetCellSurface(int ix, int iz, int si, NavGridCellData surface)
    {
        var column = _grid.Column(ix, iz);
        if ((uint)si >= (uint)column.Length)
            return NavGridCellData.None;
        if (IsWalkable(column[si]) != IsWalkable(surface) || column[si].y != surface.y)
            _areas = null;
        return column[si] = surface;
    }

    public static int SetCellUserData(int ix, int iz, int index, int value0_15)
    {
        SetCellSurface(ix, iz, index, GetCellSurface(ix, iz, index) with { userData = value0_15 });
        return value0_15;
    }

    public static int SetCellSurfaceType(int ix, int iz, int index, int value0_7)
    {
        SetCellSurface(ix, iz, index, GetCellSurface(ix, iz, index) with { surfaceType = (SurfaceType)value0_7 });
        return value0_7;
    }
}
