/*
 * Measures path searches and ground heights on a generated navigation grid: a long way over open
 * ground, a target behind a closed wall, and 100,000 height queries. Run makes the grid the
 * current one for the static NavGrid, which the queries then use, and unloads it at the end. The
 * first search is not timed, and the list of corners is used again by the later ones.
 */
using System.Diagnostics;
using Vela.Client;
using static Vela.Client.NavGridCellData;

namespace Vela.Bench;

[Bench("path", "ways over a grid of 480 x 480 cells with bridges")]
sealed class PathBench : IBench
{
    const int Side = 480;
    const float Ground = 10;

    public void Run(Report report)
    {
        NavGrid.Use(Grid());
        var corners = new List<NavGridIndex>();
        var (from, to) = (new Vector3(-200, Ground, -150), new Vector3(190, Ground, 120));
        NavGrid.FindPathSync(from, to, 1, 1, ref corners, 0); // compiled now
        var watch = Stopwatch.StartNew();
        var found = NavGrid.FindPathSync(from, to, 1, 1, ref corners, 0);
        report.Time("a way over open ground", watch.Elapsed.TotalMilliseconds, 30);
        // A plain search goes on in all directions until it meets the target.
        var plain = (int)(MathF.PI * MathF.Pow(Vector3.Distance(from, to), 2) / 2);
        // The points are 390 and 270 apart along the axes, so plain is about 353,000, more than
        // the 230,400 cells of the grid; the limit is a tenth of the smaller, 23,040. No way found
        // counts as int.MaxValue and so misses it.
        report.Count("cells that it looks at", found > 0 ? NavGrid.lastVisited : int.MaxValue, Math.Min(plain, Side * Side) / 10);

        watch.Restart();
        found = NavGrid.FindPathSync(from, new(100, Ground, -100), 1, 1, ref corners, 0);
        report.Time("the answer that an island can't be reached", watch.Elapsed.TotalMilliseconds, 1);
        // Here a way that is found is the failure. The limit of 0 asks for an answer without
        // looking at a single cell.
        report.Count("cells that this takes", found > 0 ? int.MaxValue : NavGrid.lastVisited, 0);

        var y = 0f;
        var before = GC.GetAllocatedBytesForCurrentThread();
        watch.Restart();
        for (var i = 0; i < 100000; i++)
            NavGrid.GetLerpedSurfaceY(new(i % 400 - 200, Ground, i % 311 - 150), ref y, SurfaceType.Ground, 2, 1.8f);
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        report.Time("100,000 heights of the ground", watch.Elapsed.TotalMilliseconds, 100);
        report.Count("bytes that they allocate", allocated, 0);
        NavGrid.UnloadNavGrid();
    }

    /// <summary>Even ground, a bridge now and then, and a walled island around 100, -100.</summary>
    static NavGridCells Grid()
    {
        var cells = new NavGridCellData[Side * Side];
        var runs = new List<NavGridCellData>();
        for (var x = 0; x < Side; x++)
            for (var z = 0; z < Side; z++)
            {
                // The larger of the two distances from cell (340, 140), so 12 gives a closed
                // square ring, 25 cells on a side and one thick.
                var away = Math.Max(Math.Abs(x - Side / 2 - 100), Math.Abs(z - Side / 2 + 100));
                if (away == 12)
                    cells[x * Side + z] = GenerateData(SurfaceType.NoStanding, Ground, 0, 0);
                else if (x % 40 < 4 && z % 40 < 12)
                {
                    runs.AddRange([GenerateData(SurfaceType.Ground, Ground, 3, 0), GenerateData(SurfaceType.Roof, Ground + 4, 0, 0)]);
                    // A cell with two floors holds the place of its first run and their number.
                    // Both were just added, so the first is at Count - 2: for the third such cell,
                    // 6 - 2 = 4.
                    cells[x * Side + z] = GenerateIndex(runs.Count - 2, 2);
                }
                else
                    cells[x * Side + z] = GenerateData(SurfaceType.Ground, Ground, 0, 0);
            }
        return new(Vector2.One, Side, Side, cells, [.. runs]);
    }
}
