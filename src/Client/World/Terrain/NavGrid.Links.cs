namespace Vela.Client;

public static partial class NavGrid // stored ways, and the corners of a path as one walks it
{
    public static void SetNavPathsData(NavPath? navPath)
    {
        if (navPath is null)
            return;
        if (!ready || navPath.points.Any(static point => point.Value.Append(point.Key).Any(static key => !GetCellSurface(new NavGridIndex(key)).valid)))
        {
            LogHelper.Error("设置导航路径失败");
            return;
        }
        UsePaths(navPath);
    }

    public static void CleanNavPaths()
    {
        if (ready)
            UsePaths(new());
        else
            LogHelper.Error("清空导航路径失败");
    }

    static void UsePaths(NavPath paths)
    {
        StopFindPath();
        var own = new NavPath(); // whoever handed them in goes on changing them
        Copy(paths, own);
        (_grid, _areas) = (_grid with { Paths = own }, null);
    }

    /// <summary>Adds the stored ways.</summary>
    public static void GetNavPaths(NavPath navPath) => Copy(_grid.Paths, navPath);

    static void Copy(NavPath from, NavPath to)
    {
        foreach (var (point, others) in from.points)
            foreach (var other in others)
                to.AddPoint(point, other);
        foreach (var (key, way) in from.ways)
            to.ways.TryAdd(key, way);
    }

    /// <summary>How one gets from one corner of a path to the next: flags of <see cref="NavPath.ThrouthWay"/>.</summary>
    public static byte ThrouthWayOfPath(NavGridIndex p0, NavGridIndex p1) =>
        _grid.Paths.ways.GetValueOrDefault(NavPath.KeyOfPath(p0.innerWithoutExtra, p1.innerWithoutExtra));

    /// <summary>Where the nearest stored way begins or ends.</summary>
    public static NavGridIndex FindClosestNavPathPoint(Vector3 wpos)
    {
        var (nearest, distance) = (NavGridIndex.None, float.MaxValue);
        foreach (var key in _grid.Paths.points.Keys)
        {
            var away = Vector3.DistanceSquared(CellMiddle(new(key)), wpos);
            if (away < distance)
                (nearest, distance) = (new(key), away);
        }
        return nearest;
    }

    public static bool CheckBarrierBySegment(NavGridIndex from, NavGridIndex to) =>
        GetCellSurface(from).valid && GetCellSurface(to).valid && CheckBarrierBySegmentInWorld(CellMiddle(from), CellMiddle(to));

    /// <summary>Whether one may leave out the next corner, and where to go then.</summary>
    public static bool OptimizeNextCornerPosition(NavGridIndex current, NavGridIndex next, NavGridIndex nnext, out Vector3 wpos)
    {
        wpos = CellIndexToWorldPosition(next);
        if (!nnext.valid || !(IsShared(current.z, next.z, nnext.z) || IsShared(current.x, next.x, nnext.x)))
            return false;
        wpos = CellIndexToWorldPosition(nnext);
        return true;

        static bool IsShared(int from, int over, int to) => to == from + 1 && over == from || to == from - 1 && over == to;
    }

    /// <summary>Where two neighbouring corners meet, at the height of the ground there.</summary>
    public static bool OptimizeNextCornerPosition(NavGridIndex next, NavGridIndex nnext, out Vector3 wpos)
    {
        const float edgeCutoff = 2, minSpace = 1.8f;
        wpos = CellIndexToWorldPosition(next);
        if (!nnext.valid || Math.Abs(nnext.x - next.x) > 1 || Math.Abs(nnext.z - next.z) > 1)
            return false;
        wpos += new Vector3(nnext.x > next.x ? cellSize.X : 0, 0, nnext.z > next.z ? cellSize.Y : 0);
        var y = wpos.Y;
        if (GetLerpedSurfaceY(wpos, ref y, NavGridCellData.SurfaceType.Ground, edgeCutoff, minSpace) != 0)
        {
            LogHelper.Error("Can not lerp position with ground @:" + wpos);
            return false;
        }
        wpos.Y = y;
        return true;
    }
}
