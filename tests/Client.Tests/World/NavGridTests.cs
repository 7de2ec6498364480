/*
 * Checks the walking grid: how surfaces are packed, how places turn into cells, where a body can
 * stand and how ways are found. Most tests draw a small map with Use, which makes it the one
 * static grid that NavGrid answers from, and End unloads it again. Searches run either at once
 * with FindPathSync or over several frames with FindPathAsync, of which one at a time is let in.
 * The tests of the file format go through Write and Read of NavGridCells.
 */
using Vela.Engine.Tests;
using static Vela.Client.NavGridCellData;

namespace Vela.Client.Tests.World;

public class NavGridTests
{
    /// <summary>Cells by column and row from the low corner: "." ground at 10, "#" nothing to stand on, "2" ground at 12, "=" ground below a bridge at 15.</summary>
    static void Use(params string[] rows)
    {
        // Cells lie column after column: x times the number of rows, plus z. The first string is
        // the row with the lowest z.
        var cells = new NavGridCellData[rows[0].Length * rows.Length];
        var runs = new List<NavGridCellData>();
        for (var z = 0; z < rows.Length; z++)
            for (var x = 0; x < rows[z].Length; x++)
                cells[x * rows.Length + z] = rows[z][x] switch
                {
                    '.' => GenerateData(SurfaceType.Ground, 10, 0, 0),
                    '2' => GenerateData(SurfaceType.Ground, 12, 0, 0),
                    '=' => Bridge(runs),
                    _ => GenerateData(SurfaceType.NoStanding, 10, 0, 0),
                };
        // The map goes through Write and Read, so each test that draws one also uses the stored
        // form.
        NavGrid.Use(NavGridCells.Read(new NavGridCells(Vector2.One, rows[0].Length, rows.Length, cells, [.. runs]).Write()));
    }

    /// <summary>
    /// A cell with several surfaces holds only where its run begins and how long it is. The two
    /// surfaces are added first, so the run begins at Count - 2.
    /// </summary>
    static NavGridCellData Bridge(List<NavGridCellData> runs)
    {
        // The room above the ground is 4, up to 14, so between there and the deck at 15 the bridge
        // is solid.
        runs.Add(GenerateData(SurfaceType.Ground, 10, 4, 0));
        runs.Add(GenerateData(SurfaceType.Roof, 15, 0, 0));
        return GenerateIndex(runs.Count - 2, 2);
    }

    [TearDown]
    public void End() => NavGrid.UnloadNavGrid();

    [Test]
    public void ASurfaceKeepsItsValuesRoundedUp()
    {
        // 10.01 lies between 160 and 161 sixteenths and becomes 161, which is 10.0625. The height
        // of 1.8 goes up to 2.
        var surface = GenerateData(SurfaceType.Water, 10.01f, 1.8f, 5);
        Assert.That((surface.surfaceType, surface.y, surface.height, surface.userData, surface.storeType), Is.EqualTo((SurfaceType.Water, 10.0625f, 2f, 5, StoreType.Data)));
        surface.surfaceType = SurfaceType.Ground;
        surface.userData = 0;
        // Setting one value must leave the others' bits alone, so the changed surface equals one
        // made afresh.
        Assert.That(surface, Is.EqualTo(GenerateData(SurfaceType.Ground, 10.01f, 1.8f, 0)));
        Assert.That(new NavGridIndex(1023, 5, 15, 7), Is.EqualTo(new NavGridIndex(1023, 5, 15, 7)).And.Matches<NavGridIndex>(static i => (i.x, i.z, i.surfaceIndex, i.extra) == (1023, 5, 15, 7)));
    }

    [Test]
    public void TheGridLiesAroundTheOrigin()
    {
        Use("....", "....", "....", "....");
        NavGrid.WorldPositionToCellIndex(new(-.01f, 0, .5f), out var x, out var z);
        // Four cells reach from -2 to 2, so x = -.01 falls in cell 1 and z = .5 in cell 2. The way
        // back gives the low corner of cell (2, 2), which is the origin, and keeps the height it
        // was given.
        Assert.That((x, z, NavGrid.CellIndexToWorldPosition(2, 2, 3)), Is.EqualTo((1, 2, new Vector3(0, 3, 0))));
        Assert.That(NavGrid.GetNearestCellInWorld(new(50, 10, 0)).valid, Is.False);
    }

    /// <summary>Also where it ends right on the edge of a cell, or a hair beside it.</summary>
    [Test]
    public void EveryStraightWayOverOpenGroundIsFree()
    {
        Use([.. Enumerable.Repeat(new string('.', 12), 12)]);
        var random = new Random(1);
        for (var i = 0; i < 200000; i++)
        {
            // x falls on an eighth of a metre between -5 and 5, give or take half a millimetre, so
            // many ends lie on or just beside the edge of a cell. The grid reaches to 6, so no end
            // is outside. The fixed seed repeats the same ways in each run.
            Vector3 Somewhere() => new(MathF.Round(random.NextSingle() * 80 - 40) / 8 + (random.NextSingle() - .5f) * 1e-3f, 10, random.NextSingle() * 10 - 5);
            var (from, to) = (Somewhere(), Somewhere());
            Assert.That(NavGrid.CheckBarrierBySegmentInWorld(from, to), $"{from} to {to}");
        }
    }

    // Under a bridge, on it, between: where a body of a height that steps so high comes to stand.
    [TestCase(10f, 1.8f, 1.5f, true, 10f)]
    [TestCase(15.5f, 1.8f, 1.5f, true, 15f)]
    [TestCase(10f, 5f, 0f, true, 15f, Description = "too tall for below")]
    [TestCase(12.4f, 1.8f, 1.5f, false, 10f, Description = "too far from both")]
    [TestCase(12.4f, 1.8f, -1f, true, 10f)]
    public void ABodyStandsWhereItFits(float y, float height, float step, bool found, float surfaceY)
    {
        Use("==", "==");
        var surface = None;
        // At 12.4 the ground is 2.4 away and the deck 2.6, both more than a step of 1.5. With a
        // step of 0 or -1 the distance sets no limit. A body 5 tall doesn't fit into the 4 below
        // the deck and is put on top.
        Assert.That(NavGrid.FindNearestValidSurface(new(.5f, y, .5f), height, step, ref surface, [SurfaceType.Ground, SurfaceType.Roof]), Is.EqualTo(found));
        // Checked also when nothing was found, as the nearest surface is handed back even then.
        Assert.That(surface.y, Is.EqualTo(surfaceY));
    }

    [TestCase(10f, false, Description = "on the ground")]
    [TestCase(12f, false, Description = "below the bridge")]
    [TestCase(14.5f, true, Description = "within it")]
    [TestCase(20f, false, Description = "above all")]
    [TestCase(5f, true, Description = "below all")]
    public void SolidIsWhatLiesBetween(float y, bool solid)
    {
        Use("==", "==");
        Assert.That(NavGrid.PositionInClosedSolid(new(.5f, y, .5f), .1f), Is.EqualTo(solid));
    }

    [Test]
    public void HeightsRunEvenlyBetweenCells()
    {
        Use("..", "22");
        var y = 0f;
        // The place is halfway through a cell at 10 whose neighbour in z is at 12, which gives 11.
        // The difference of 2 is just within the cutoff.
        Assert.That(NavGrid.GetLerpedSurfaceY(new(-.5f, 10, -.5f), ref y, SurfaceType.Ground, edgeCutoff: 2, minSpace: 1.8f), Is.Zero);
        Assert.That(y, Is.EqualTo(11).Within(.01f));
        // Now the difference exceeds the cutoff, the neighbour is left out and the cell's own 10
        // remains.
        Assert.That(NavGrid.GetLerpedSurfaceY(new(-.5f, 10, -.5f), ref y, SurfaceType.Ground, edgeCutoff: 1, minSpace: 1.8f), Is.Zero);
        Assert.That(y, Is.EqualTo(10).Within(.01f), "a cliff is no slope");
    }

    [Test]
    public void AWayLeadsAroundWallsAndNotBetweenTwoCorners()
    {
        // The only gap in the sixth row is at its far end. The way goes up from (2, 4) to the
        // third row, along it to the last column, down to the last row and all the way back.
        Use(
            "..........",
            ".########.",
            ".#........",
            ".#.######.",
            "...#......",
            "#########.",
            "..........");
        var corners = new List<NavGridIndex>();
        var (from, to) = (NavGrid.CellIndexToWorldPosition(2, 4, 10), NavGrid.CellIndexToWorldPosition(0, 6, 10));
        // A search that succeeds returns the number of corners, one that fails a PathFindingError.
        Assert.That(NavGrid.FindPathSync(from, to, 1, 1, ref corners, 0), Is.EqualTo(corners.Count).And.GreaterThan(2));
        Assert.That((corners[0].x, corners[0].z, corners[^1].x, corners[^1].z), Is.EqualTo((2, 4, 0, 6)));
        // Each leg must be free by itself, since one walks straight from corner to corner.
        for (var i = 0; i + 1 < corners.Count; i++)
            Assert.That(NavGrid.CheckBarrierBySegmentInWorld(NavGrid.CellMiddle(corners[i]), NavGrid.CellMiddle(corners[i + 1])), $"corner {i}");
        // The two open cells touch only at a point, where no body gets through.
        Use(".#", "#.");
        Assert.That(NavGrid.FindPathSync(new(-.5f, 10, -.5f), new(.5f, 10, .5f), 1, 1, ref corners, 0), Is.EqualTo((int)NavGrid.PathFindingError.NOT_FOUND));
        Assert.That(NavGrid.HasWay(new(-.5f, 10, -.5f), new(.5f, 10, .5f), 1), Is.False, "and who asks without a search hears the same");
    }

    /// <summary>A wall that only a stored way crosses; it is kept with the grid, and nobody flies where he can walk.</summary>
    [Test]
    public void AStoredWayLeadsWhereNobodyCanWalk()
    {
        Use(".....#....", ".....#....", ".....#....");
        Vector3 Place(int x, int z) => NavGrid.CellMiddle(new(x, z, 0));
        var corners = new List<NavGridIndex>();
        Assert.That(NavGrid.FindPathSync(Place(0, 0), Place(9, 0), 1, 1, ref corners, 0), Is.EqualTo((int)NavGrid.PathFindingError.NOT_FOUND));
        Assert.That(NavGrid.lastVisited, Is.Zero, "nobody searches for what isn't connected");

        var paths = new NavPath();
        paths.Add(NavPath.KeyOfPoint(4, 2, 0), NavPath.KeyOfPoint(6, 2, 0), NavPath.ThrouthWay.Fly);
        NavGrid.SetNavPathsData(paths);
        // The corners are the start, both ends of the stored way, (4, 2) and (6, 2), and the goal.
        Assert.That(NavGrid.FindPathSync(Place(0, 0), Place(9, 0), 1, 1, ref corners, 0), Is.EqualTo(4));
        // Pairs each corner with the next and asks how that leg is passed: on foot, flying, on
        // foot.
        Assert.That(corners.Zip(corners.Skip(1), NavGrid.ThrouthWayOfPath), Is.EqualTo(new[] { 0, (byte)NavPath.ThrouthWay.Fly, 0 }));

        paths.Clear();
        // This way joins two places in the same open column, so walking is possible and must win.
        paths.Add(NavPath.KeyOfPoint(0, 0, 0), NavPath.KeyOfPoint(0, 2, 0), NavPath.ThrouthWay.Fly);
        NavGrid.SetNavPathsData(paths);
        NavGrid.FindPathSync(Place(0, 0), Place(0, 2), 1, 1, ref corners, 0);
        Assert.That(corners, Has.Count.EqualTo(2), "straight");
        Assert.That(NavGrid.FindPathSync(Place(0, 0), Place(9, 0), 1, 1, ref corners, 0), Is.EqualTo((int)NavGrid.PathFindingError.NOT_FOUND), "the old way is gone");
        var kept = new NavGridCells(Vector2.One, 2, 1, [GenerateData(SurfaceType.Ground, 1, 0, 0), GenerateData(SurfaceType.Ground, 1, 0, 0)], []);
        kept.Paths.Add(NavPath.KeyOfPoint(0, 0, 0), NavPath.KeyOfPoint(1, 0, 0), NavPath.ThrouthWay.Jump);
        Assert.That(NavGridCells.Read(kept.Write()).Paths.ways, Is.EqualTo(kept.Paths.ways));
        // The grid is 2 by 1 cells, so (9, 9) lies outside. Add and Write take it, and Read is
        // where it is refused.
        kept.Paths.Add(NavPath.KeyOfPoint(0, 0, 0), NavPath.KeyOfPoint(9, 9, 0), NavPath.ThrouthWay.Jump);
        Assert.That(() => NavGridCells.Read(kept.Write()), Throws.InstanceOf<InvalidDataException>(), "a way to nowhere");
    }

    [Test]
    public void OneSearchRunsAtATimeAndOneThatIsStoppedKeepsQuiet()
    {
        Clock.UseRealTime(); // on the stepped clock a search is over at once
        var heard = new List<string>();
        void Find(string name) => NavGrid.FindPathAsync(new(-1, 10, -1), new(1, 10, 1), 1, 1, (result, corners) => heard.Add($"{name} {result} {corners?.Count}"), 0, timeout: 0);
        // No grid is loaded yet, so this one fails with -999.
        Find("early");
        Use("....", "....", "....", "....");
        Find("stopped");
        NavGrid.StopPathAsync();
        Find("first");
        // Refused with -999 because "first" is still running. "stopped" is never heard of, and its
        // end makes room for "first".
        Find("second");
        Frames.Until(() => heard.Count == 3);
        Assert.That(heard, Is.EqualTo(new[] { "early -999 ", "second -999 ", "first 2 2" }));
    }

    [TestCase(false, 0, TestName = "A search ends when the next place is near enough")]
    [TestCase(true, 2, TestName = "A search ends when the next way goes through the air")]
    public void ASearchEndsWithItsRequest(bool inFly, int next)
    {
        Clock.UseRealTime();
        Use("....", "....", "....", "....");
        static Vector3 Place(int x) => NavGrid.CellMiddle(new(x, 0, 0));
        var heard = new List<string>();
        var road = new SameSceneFindRoad();
        road.StartFindPath("1", Place(0), Place(3), distance: .5f, _ => heard.Add("old"), null);
        // The flag changes between the two requests, so the second one takes the way through the
        // air while the first one's search is still under way.
        road.inFly = inFly;
        road.StartFindPath("1", Place(0), Place(next), distance: .5f, _ => heard.Add("new"), null);
        // If the old search were still running, this one would be refused. The result 2 shows that
        // the new request has ended it.
        NavGrid.FindPathAsync(Place(0), Place(3), 1, 1, (result, _) => heard.Add($"later {result}"), 0, timeout: 0);
        Frames.Until(() => heard.Count == 2);
        Assert.That(heard, Is.EqualTo(new[] { "new", "later 2" }));
    }

    [Test]
    public void ABrokenFileIsRefused()
    {
        var good = new NavGridCells(Vector2.One, 2, 2, new NavGridCellData[4], []).Write();
        Assert.Multiple(() =>
        {
            Assert.That(() => NavGridCells.Read(good[..^1]), Throws.InstanceOf<InvalidDataException>());
            Assert.That(() => NavGridCells.Read(good[..10]), Throws.InstanceOf<IOException>());
            // The cell points to a run of three surfaces, but only one is stored.
            Assert.That(() => NavGridCells.Read(new NavGridCells(Vector2.One, 1, 1, [GenerateIndex(0, 3)], [default]).Write()), Throws.InstanceOf<InvalidDataException>());
        });
    }
}
