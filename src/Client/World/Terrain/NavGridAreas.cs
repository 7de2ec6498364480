namespace Vela.Client;

/// <summary>
/// Which surfaces of a grid are connected: whoever asks for a way to another area gets his answer without a search. Each
/// surface has a number: that of its cell, or behind all cells that of its place among the further surfaces.
/// </summary>
sealed class NavGridAreas
{
    readonly NavGridCells _grid;
    readonly int[] _areas;
    /// <summary>Areas between which stored ways lead have the same number here.</summary>
    readonly int[] _joined;

    public NavGridAreas(NavGridCells grid)
    {
        _grid = grid;
        _areas = new int[grid.Cells.Length + grid.Runs.Length];
        var count = Mark();
        _joined = [.. Enumerable.Range(0, count + 1)];
        foreach (var (point, others) in grid.Paths.points)
            foreach (var other in others)
                if (AreaOf(new(point)) is not 0 and var a && AreaOf(new(other)) is not 0 and var b)
                    _joined[Root(a)] = Root(b);
        for (var i = 0; i < _joined.Length; i++)
            _joined[i] = Root(i);
    }

    int Root(int area)
    {
        while (_joined[area] != area)
            area = _joined[area];
        return area;
    }

    public static int NumberOf(NavGridCells grid, NavGridIndex at)
    {
        var cell = at.x * grid.CountZ + at.z;
        return grid.Cells[cell].storeType == NavGridCellData.StoreType.Data ? cell : grid.Cells.Length + grid.Cells[cell].index + at.surfaceIndex;
    }

    int AreaOf(NavGridIndex at) => at.surfaceIndex < _grid.Column(at.x, at.z).Length ? _areas[NumberOf(_grid, at)] : 0;

    /// <summary>One can walk all the way, as far as steps go.</summary>
    public bool AreJoined(NavGridIndex a, NavGridIndex b) => AreaOf(a) == AreaOf(b) && AreaOf(a) != 0;
    /// <summary>The same with the help of stored ways.</summary>
    public bool AreLinked(NavGridIndex a, NavGridIndex b) => _joined[AreaOf(a)] == _joined[AreaOf(b)] && AreaOf(a) != 0;

    /// <summary>Cells below the open sky in areas of up to so many surfaces.</summary>
    public List<int> Pockets(int most)
    {
        var sizes = new int[_joined.Length];
        foreach (var area in _areas)
            sizes[area]++;
        return [.. Enumerable.Range(0, _grid.Cells.Length).Where(cell => _areas[cell] != 0 && sizes[_areas[cell]] <= most)];
    }

    /// <summary>Gives each walkable surface the number of its area, from 1 on. Answers how many there are.</summary>
    int Mark()
    {
        var count = 0;
        var open = new Stack<NavGridIndex>();
        for (var x = 0; x < _grid.CountX; x++)
            for (var z = 0; z < _grid.CountZ; z++)
                for (var i = 0; i < Surfaces(x, z); i++)
                {
                    if (!Take(new(x, z, i), count + 1, open))
                        continue;
                    count++;
                    while (open.TryPop(out var at))
                        Spread(at, count, open);
                }
        return count;
    }

    int Surfaces(int x, int z) => Math.Min(_grid.Column(x, z).Length, NavGrid.MostSurfaces);

    void Spread(NavGridIndex at, int area, Stack<NavGridIndex> open)
    {
        var y = _grid.Column(at.x, at.z)[at.surfaceIndex].y;
        for (var x = at.x - 1; x <= at.x + 1; x++)
            for (var z = at.z - 1; z <= at.z + 1; z++)
                if (x == at.x || z == at.z || HasStep(x, at.z, y) && HasStep(at.x, z, y)) // nobody squeezes through between two corners
                    for (var i = 0; i < Surfaces(x, z); i++)
                        if (IsStep(x, z, i, y))
                            Take(new(x, z, i), area, open);
    }

    bool IsStep(int x, int z, int surface, float y) => Math.Abs(_grid.Column(x, z)[surface].y - y) <= NavGrid.HighestStep;

    bool HasStep(int x, int z, float y)
    {
        for (var i = 0; i < Surfaces(x, z); i++)
            if (IsStep(x, z, i, y) && NavGrid.IsWalkable(_grid.Column(x, z)[i]))
                return true;
        return false;
    }

    bool Take(NavGridIndex at, int area, Stack<NavGridIndex> open)
    {
        ref var own = ref _areas[NumberOf(_grid, at)];
        if (own != 0 || !NavGrid.IsWalkable(_grid.Column(at.x, at.z)[at.surfaceIndex]))
            return false;
        own = area;
        open.Push(at);
        return true;
    }
}
