using System.Diagnostics;

namespace Vela.Client;

public static partial class NavGrid
{
    /// <summary>None after the grid was changed by hand.</summary>
    static NavGridAreas? _areas;

    static NavGridAreas Areas => _areas ??= new(_grid);

    /// <summary>Cells that the last search looked at.</summary>
    public static int lastVisited { get; private set; }

    /// <summary>One search for a way, on a thread of its own. It keeps the grid that it began with.</summary>
    sealed class PathSearch(Vector3 start, Vector3 end, float agentHeight, int limit)
    {
        const float Diagonal = 1.41421f, Onward = 1.001f;

        static readonly (int X, int Z)[] Ways = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

        readonly NavGridCells _grid = NavGrid._grid;
        readonly NavGridAreas _areas = Areas;
        volatile bool _isCanceled;

        public void Cancel() => _isCanceled = true;

        /// <summary>Without a search.</summary>
        public bool HasWay() => _grid.CountX > 0 && FindStand(start) is { } from && FindStand(end) is { } goal && _areas.AreLinked(from, goal);

        /// <summary>The same as <see cref="Run"/>, and the log has how long it took.</summary>
        public int Measure(List<NavGridIndex> corners)
        {
            var began = Stopwatch.GetTimestamp();
            var result = Run(corners);
            LogHelper.DebugFormat("find path result:{3} form:{0} end:{1} took {2}ms", start, end, (int)Stopwatch.GetElapsedTime(began).TotalMilliseconds, result);
            return result;
        }

        /// <summary>Fills the corners and answers their number, or a <see cref="PathFindingError"/>.</summary>
        public int Run(List<NavGridIndex> corners)
        {
            lastVisited = 0;
            if (_grid.CountX == 0)
                return (int)PathFindingError.NO_NAVGRID_MAP;
            if (FindStand(start) is not { } from)
                return (int)PathFindingError.START_POS;
            if (FindStand(end) is not { } goal)
                return (int)PathFindingError.TARGET_POS;
            if (!_areas.AreLinked(from, goal))
                return (int)PathFindingError.NOT_FOUND;
            var notes = SearchNotes.Rent(_grid.Cells.Length + _grid.Runs.Length);
            try
            {
                if (!Search(from, goal, notes))
                    return (int)(_isCanceled ? PathFindingError.CANCELED_BY_USER : PathFindingError.NOT_FOUND);
                for (var at = goal; ; at = notes.From[Number(at)])
                {
                    corners.Add(at);
                    if (at == from)
                        break;
                }
            }
            finally
            {
                SearchNotes.Return(notes);
            }
            corners.Reverse();
            Straighten(corners);
            var found = corners.Count;
            if (found == 1)
                corners.Add(corners[0]); // a way has two ends
            return found;
        }

        int Number(NavGridIndex at) => NavGridAreas.NumberOf(_grid, at);

        bool Search(NavGridIndex from, NavGridIndex goal, SearchNotes notes)
        {
            var mustFly = !_areas.AreJoined(from, goal);
            notes.Reach(Number(from), from, 0);
            notes.Open.Enqueue(from, 0);
            for (var visited = 1; notes.Open.TryDequeue(out var at, out _);)
            {
                if (at == goal)
                    return true;
                var number = Number(at);
                if (!notes.Close(number))
                    continue;
                lastVisited = visited;
                if (_isCanceled || limit > 0 && visited > limit)
                    return false;
                visited++;
                var y = Surface(at).y;
                foreach (var (x, z) in Ways)
                {
                    if (Stand(at.x + x, at.z + z, y) is not { } next)
                        continue;
                    // Nobody squeezes through between two corners.
                    if (x != 0 && z != 0 && (Stand(at.x + x, at.z, y) is null || Stand(at.x, at.z + z, y) is null))
                        continue;
                    Reach(next, at, notes.Cost[number] + (x != 0 && z != 0 ? Diagonal : 1));
                }
                if (_grid.Paths.points.TryGetValue(at.innerWithoutExtra, out var others))
                    foreach (var other in others)
                        if (mustFly || (_grid.Paths.ways.GetValueOrDefault(NavPath.KeyOfPath(at.innerWithoutExtra, other)) & (byte)NavPath.ThrouthWay.Walk) != 0)
                            Reach(new(other), at, notes.Cost[number] + Distance(at, new(other)) + 1);
            }
            return false;

            void Reach(NavGridIndex next, NavGridIndex by, float cost)
            {
                if (notes.Reach(Number(next), by, cost))
                    notes.Open.Enqueue(next, cost + Distance(next, goal) * Onward); // of two equal ways it goes on with the one that got farther
            }
        }

        static float Distance(NavGridIndex a, NavGridIndex b)
        {
            var (x, z) = (Math.Abs(a.x - b.x), Math.Abs(a.z - b.z));
            return Math.Max(x, z) + (Diagonal - 1) * Math.Min(x, z);
        }

        /// <summary>Takes out the corners that one can pass by in a straight line.</summary>
        void Straighten(List<NavGridIndex> corners)
        {
            var kept = 1;
            for (var i = 1; i < corners.Count; i++)
                if (i == corners.Count - 1 || !IsFree(_grid, agentHeight, Place(corners[kept - 1]), Place(corners[i + 1])))
                    corners[kept++] = corners[i];
            corners.RemoveRange(kept, corners.Count - kept);
        }

        /// <summary>Whether one can walk straight from one place to another, over every cell that the line touches.</summary>
        public static bool IsFree(NavGridCells grid, float height, Vector3 from, Vector3 to)
        {
            var y = from.Y;
            for (float at = 0, next; at < 1; at = next)
            {
                next = Math.Min(Crossing(from.X, to.X, grid.Origin.X, grid.CellSize.X, at), Crossing(from.Z, to.Z, grid.Origin.Z, grid.CellSize.Y, at));
                grid.Find(Vector3.Lerp(from, to, (at + next) / 2), out var x, out var z);
                if (Stand(grid, height, x, z, y) is not { } index)
                    return false;
                y = Surface(grid, index).y;
            }
            return true;
        }

        /// <summary>The part of the way at which it gets into the next cell of a row, after another part; 1 at its end.</summary>
        static float Crossing(float from, float to, float origin, float size, float after)
        {
            const float least = 1e-4f;
            var way = to - from;
            if (Math.Abs(way) < least)
                return 1;
            var place = (from + way * after - origin) / size;
            var edge = way > 0 ? MathF.Floor(place + least) + 1 : MathF.Ceiling(place - least) - 1;
            return Math.Min(Math.Max((edge * size + origin - from) / way, after + least), 1);
        }

        Vector3 Place(NavGridIndex index) => _grid.MiddleOf(index.x, index.z, Surface(index).y);

        /// <summary>Where one can stand nearest to a place: a target is often a little within a wall.</summary>
        NavGridIndex? FindStand(Vector3 place)
        {
            const int farthest = 2;
            _grid.Find(place, out var x, out var z);
            for (var away = 0; away <= farthest; away++)
                for (var dx = -away; dx <= away; dx++)
                    for (var dz = -away; dz <= away; dz++)
                        if (Math.Max(Math.Abs(dx), Math.Abs(dz)) == away && Stand(x + dx, z + dz, place.Y, anyHeight: true) is { } found)
                            return found;
            return null;
        }

        /// <summary>The surface of a cell on which one can stand, coming from a height.</summary>
        static NavGridIndex? Stand(NavGridCells grid, float height, int x, int z, float y, bool anyHeight = false)
        {
            var column = grid.Column(x, z);
            var nearest = -1;
            for (var i = 0; i < column.Length && i < MostSurfaces; i++)
            {
                var away = Math.Abs(column[i].y - y);
                if (IsWalkable(column[i]) && (!column[i].hasHeight || column[i].height >= height) && (anyHeight || away <= HighestStep) &&
                    (nearest < 0 || away < Math.Abs(column[nearest].y - y)))
                    nearest = i;
            }
            return nearest < 0 ? null : new(x, z, nearest);
        }

        NavGridIndex? Stand(int x, int z, float y, bool anyHeight = false) => Stand(_grid, agentHeight, x, z, y, anyHeight);

        static NavGridCellData Surface(NavGridCells grid, NavGridIndex index) => grid.Column(index.x, index.z)[index.surfaceIndex];
        NavGridCellData Surface(NavGridIndex index) => Surface(_grid, index);
    }

    /// <summary>What a search notes of each surface. The next one writes over it.</summary>
    sealed class SearchNotes
    {
        static SearchNotes? _spare;

        public NavGridIndex[] From = [];
        public float[] Cost = [];
        public readonly PriorityQueue<NavGridIndex, float> Open = new();
        /// <summary>Twice the number of the search that reached a surface, and one more when it is done with it.</summary>
        int[] _marks = [];
        int _search;

        public static SearchNotes Rent(int surfaces)
        {
            var notes = Interlocked.Exchange(ref _spare, null) ?? new();
            if (notes.Cost.Length < surfaces || notes._search == int.MaxValue / 2)
                (notes.From, notes.Cost, notes._marks, notes._search) = (new NavGridIndex[surfaces], new float[surfaces], new int[surfaces], 0);
            notes._search++;
            return notes;
        }

        public static void Return(SearchNotes notes)
        {
            notes.Open.Clear();
            Interlocked.Exchange(ref _spare, notes);
        }

        /// <summary>The scene is left: the next one may be much smaller.</summary>
        public static void Forget() => Interlocked.Exchange(ref _spare, null);

        /// <summary>False when there is a way already that is as short.</summary>
        public bool Reach(int surface, NavGridIndex from, float cost)
        {
            if (_marks[surface] >= _search * 2 && (_marks[surface] > _search * 2 || Cost[surface] <= cost))
                return false;
            (_marks[surface], From[surface], Cost[surface]) = (_search * 2, from, cost);
            return true;
        }

        /// <summary>False when the search is done with it already.</summary>
        public bool Close(int surface)
        {
            if (_marks[surface] > _search * 2)
                return false;
            _marks[surface] = _search * 2 + 1;
            return true;
        }
    }
}
