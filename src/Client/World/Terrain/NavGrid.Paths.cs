namespace Vela.Client;

public static partial class NavGrid // ways from one place to another
{
    /// <summary>What came of a search; above 0 there is a way.</summary>
    public enum PathFindingError
    {
        NOT_FOUND = 0, NO_NAVGRID_MAP = -1, START_POS = -2, TARGET_POS = -3, CANCELED_BY_USER = -4, INVALID_CELL_DATA = -5, BUSY = -6, TIMEOUT = -100,
        /// <summary>There is no grid, or another search runs.</summary>
        REFUSED = -999,
    }

    /// <summary>Gets the result and the corners of the way, from the start to the end.</summary>
    public delegate void OnPathFound(int result, List<NavGridIndex>? corners);

    static PathSearch? _search;
    static Routine? _watcher;

    /// <summary>Searches at once. Each corner stands for the low corner of its cell.</summary>
    /// <param name="limitArea">So many cells are looked at; 0 for all.</param>
    public static int FindPathSync(Vector3 start, Vector3 end, float agentHeight, float agentRadius, ref List<NavGridIndex> corners, int limitArea)
    {
        corners.Clear();
        return Tell(new PathSearch(start, end, agentHeight, limitArea).Run(corners));
    }

    /// <summary>Whether one gets there, or right beside it, on foot or by stored ways.</summary>
    public static bool HasWay(Vector3 start, Vector3 end, float agentHeight) => new PathSearch(start, end, agentHeight, limit: 0).HasWay();

    static int Tell(int result)
    {
        if (result < 0)
            LogHelper.Info(">>>> Find Path fail:" + result);
        return result;
    }

    /// <inheritdoc cref="FindPathSync(Vector3, Vector3, float, float, ref List{NavGridIndex}, int)"/>
    public static int FindPathSync(Vector3 start, Vector3 end, float agentHeight, float agentRadius, ref List<Vector3> corners, int limitStep)
    {
        var found = new List<NavGridIndex>();
        var result = FindPathSync(start, end, agentHeight, agentRadius, ref found, limitStep);
        corners.Clear();
        foreach (var corner in found.Take(result))
            corners.Add(CellIndexToWorldPosition(corner));
        return result;
    }

    /// <summary>Searches beside the game. One search runs at a time.</summary>
    /// <param name="timeout">In seconds; 0 for none.</param>
    public static void FindPathAsync(Vector3 start, Vector3 end, float agentHeight, float agentRadius, OnPathFound? onfinish, int limitStep, float timeout)
    {
        if (!ready || _search is not null)
        {
            if (ready)
                LogHelper.Warning("cancel find path, busy!");
            else
                LogHelper.Error("find path failed! nav grid not ready!");
            onfinish?.Invoke((int)PathFindingError.REFUSED, null);
            return;
        }
        CoroutineBehavior.StopCoroutineTask(_watcher); // nobody waits for one that was stopped
        _search = new(start, end, agentHeight, limitStep);
        _watcher = CoroutineBehavior.StartCoroutineTask(Watch(_search, onfinish, timeout));
    }

    static IEnumerator Watch(PathSearch search, OnPathFound? onfinish, float timeout)
    {
        List<NavGridIndex>? corners = [];
        var job = Jobs.Run(() => search.Measure(corners));
        var left = timeout;
        while (!job.Done)
        {
            yield return null;
            left -= Clock.Delta;
            if (timeout > 0 && left < 0)
                break;
        }
        var result = job.Done ? job.Result as int? ?? (int)PathFindingError.INVALID_CELL_DATA : (int)PathFindingError.TIMEOUT;
        if (!job.Done)
        {
            search.Cancel();
            corners = null;
        }
        if (_search == search)
            _search = null;
        Tell(result);
        try
        {
            onfinish?.Invoke(result, corners);
        }
        catch (Exception e)
        {
            LogHelper.ErrorFormat("path finding callback failed: {0}", e);
        }
    }

    /// <summary>Ends the search; its callback is not called.</summary>
    public static void StopPathAsync()
    {
        CoroutineBehavior.StopCoroutineTask(_watcher);
        _watcher = null;
        StopFindPath();
    }

    /// <summary>The search ends soon, and its callback tells so.</summary>
    public static void StopFindPath()
    {
        _search?.Cancel();
        _search = null;
    }

    /// <summary>
    /// Adds the way through the air between two surfaces: straight, and over the highest ground between them. Answers the number
    /// of its corners, or a <see cref="PathFindingError"/>.
    /// </summary>
    public static int GetClimbPaths(NavGridIndex from, NavGridIndex to, ref List<NavGridIndex> paths)
    {
        if (!ready)
            return (int)PathFindingError.NO_NAVGRID_MAP;
        if (!GetCellSurface(from).valid)
            return (int)PathFindingError.START_POS;
        if (!GetCellSurface(to).valid)
            return (int)PathFindingError.TARGET_POS;
        paths.Add(from);
        var (top, height) = (NavGridIndex.None, Math.Max(GetCellSurface(from).y, GetCellSurface(to).y));
        var steps = Math.Max(Math.Abs(to.x - from.x), Math.Abs(to.z - from.z));
        for (var i = 1; i < steps; i++)
        {
            var (x, z) = (from.x + (to.x - from.x) * i / steps, from.z + (to.z - from.z) * i / steps);
            var count = _grid.Column(x, z).Length;
            for (var surface = 0; surface < count && surface < MostSurfaces; surface++)
                if (GetCellSurface(x, z, surface).y > height)
                    (top, height) = (new(x, z, surface), GetCellSurface(x, z, surface).y);
        }
        if (top != NavGridIndex.None)
            paths.Add(top);
        paths.Add(to);
        return paths.Count;
    }

    /// <summary>Whether one can walk straight from one place to another.</summary>
    public static bool CheckBarrierBySegmentInWorld(Vector3 from, Vector3 to) => PathSearch.IsFree(_grid, 0, from, to);
}
