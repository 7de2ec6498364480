using Vela.Client;
using Vela.Engine;
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Content.Kinds;

/// <summary>
/// Where one can walk in a scene and above what one can fly. The game's <see cref="NavGridGenerater"/> finds ground, decks of bridges
/// and steps by rays that fall on the scene's models; further rays find water, and what stands in people's way.
/// </summary>
static class SceneGrid
{
    const float Above = 500, Deepest = .8f;
    const float Wet = .06f; // deeper, and one stands in water
    const float HalfStep = 1 / 32f; // heights are stored in sixteenths, rounded up
    const float Tall = 1.8f; // people fit below
    const float OneFloor = .4f; // planks lie over each other
    const int MostOfPocket = 2; // between a fence and a post: whoever squeezed in wouldn't find a way out
    const float NoRoom = .25f; // the least that can be stored: 0 stands for the open sky

    /// <summary>Rays fall through one scene at a time.</summary>
    static readonly Lock Stage = new();

    /// <summary>Changes with the way in which the game finds and writes its grids.</summary>
    public static string Format { get; } = FormatOf();

    /// <param name="ways">Those that nobody could find by walking: <c>from</c> a place <c>to</c> another, <c>by</c> flying, jumping and so on.</param>
    public static NavGridCells Make(Batch batch, SceneFiles files, SceneGround ground, SceneHands hands, List<Element> ways)
    {
        var solids = new SceneSolids(batch, ground);
        foreach (var prop in files.Props)
            solids.Add(prop);
        NavGridCells grid;
        lock (Stage)
        {
            var standing = solids.Stand(-HalfStep);
            try
            {
                grid = Measure(files.Config);
            }
            finally
            {
                standing.ForEach(EngineObject.DestroyNow);
            }
        }
        foreach (var cell in new NavGridAreas(grid).Pockets(MostOfPocket))
            grid.Cells[cell].surfaceType = SurfaceType.Edge;
        hands.Change(grid);
        foreach (var way in ways)
            grid.Paths.Add(PointOf(grid, way, "from"), PointOf(grid, way, "to"), Enum.TryParse<NavPath.ThrouthWay>(way.Take("by", "Fly"), ignoreCase: true, out var by) ? by
                : throw way.Error("one gets along by walk, jump, fly, swim or carry"));
        return grid;
    }

    static NavGridCells Measure(TerrainConfig config)
    {
        var found = NavGridGenerater.GenerateNavGrid(config, default, Vector2.One, GameLayer.Mask_Ground | GameLayer.Mask_Building, WalkEdits.Steepest);
        var (cells, runs) = (new NavGridCellData[found.cellCount], new List<NavGridCellData>());
        for (var x = 0; x < found.cellXCount; x++)
            for (var z = 0; z < found.cellZCount; z++)
            {
                var column = found.GetCellWithIndex(x, z);
                // Over an edge one can fly, over the rim of the scene nobody gets.
                var isRim = x == 0 || z == 0 || x == found.cellXCount - 1 || z == found.cellZCount - 1;
                var surfaces = isRim ? [NavGridCellData.GenerateData(SurfaceType.NoStanding, Math.Max(column[0].y, 1 / 16f), 0, 0)]
                    : ForPeople(column, new(x - found.cellXCount / 2f, Above, z - found.cellZCount / 2f));
                cells[x * found.cellZCount + z] = surfaces.Count == 1 ? surfaces[0] : NavGridCellData.GenerateIndex(runs.Count, surfaces.Count);
                if (surfaces.Count > 1)
                    runs.AddRange(surfaces);
            }
        return new(Vector2.One, found.cellXCount, found.cellZCount, cells, [.. runs]);
    }

    /// <summary>What of a cell's surfaces people can use.</summary>
    static List<NavGridCellData> ForPeople(NavGridCellData[] column, Vector3 sky)
    {
        var surfaces = new List<NavGridCellData> { InWater(column[0], sky) };
        for (var i = 1; i < column.Length; i++)
            if (i == column.Length - 1 || column[i + 1].y - column[i].y > OneFloor)
                surfaces.Add(column[i]);
        var top = Physics.RayCast(new(sky, -Vector3.UnitY), out var barrier, mask: 1 << GameLayer.Layer_NoStanding) ? barrier.Point.Y : 0;
        for (var i = 0; i < surfaces.Count; i++)
        {
            var surface = surfaces[i];
            if (surface.y < top - SceneSolids.Knee || surface.hasHeight && surface.height < Tall)
                surfaces[i] = surface with { surfaceType = SurfaceType.Edge };
        }
        if (surfaces.Count == 1 && surfaces[0].y < top && RoofOver(sky) is { } roof)
            return [surfaces[0] with { height = NoRoom }, NavGridCellData.GenerateData(SurfaceType.Edge, roof, 0, 0)];
        return surfaces;
    }

    /// <summary>People wade on the bed. Where it is too deep for them, they can only fly over the water.</summary>
    static NavGridCellData InWater(NavGridCellData bed, Vector3 sky)
    {
        if (!Physics.RayCast(new(sky, -Vector3.UnitY), out var water, mask: GameLayer.Mask_Water))
            return bed;
        var depth = water.Point.Y - bed.y;
        if (depth > Deepest)
            return NavGridCellData.GenerateData(SurfaceType.Edge, water.Point.Y, bed.hasHeight ? Math.Max(bed.height - depth, NoRoom) : 0, 0);
        return depth > Wet && bed.surfaceType == SurfaceType.Ground ? bed with { surfaceType = SurfaceType.Water } : bed;
    }

    /// <summary>The highest spot over a cell of what is as large as a house: cameras keep out of it.</summary>
    static float? RoofOver(Vector3 sky)
    {
        float? highest = null;
        foreach (var (x, z) in new[] { (.5f, .5f), (0, 0), (0, 1), (1, 0), (1, 1) })
            if (Physics.RayCast(new(sky + new Vector3(x, 0, z), -Vector3.UnitY), out var hit, mask: GameLayer.Mask_Default))
                highest = Math.Max(highest ?? 0, hit.Point.Y);
        return highest;
    }

    static uint PointOf(NavGridCells grid, Element way, string end)
    {
        var place = way.Take(end, 2, []);
        grid.Find(new(place[0], 0, place[1]), out var x, out var z);
        var column = grid.Column(x, z);
        for (var i = column.Length - 1; i >= 0; i--)
            if (column[i].surfaceType is SurfaceType.Ground or SurfaceType.Roof or SurfaceType.Road)
                return NavPath.KeyOfPoint(x, z, i);
        throw way.Error($"nobody can stand at {place[0]} {place[1]}");
    }

    /// <summary>The grid of a slope with a step and a bridge.</summary>
    static string FormatOf()
    {
        const int size = 8;
        var config = new TerrainConfig { regionSize = size, tileSize = size, reginRows = 1, reginColumns = 1 };
        config.Derive();
        static Vector3[] Square(float x, float y, float z, float half, float rise) =>
            [new(x - half, y, z - half), new(x - half, y + rise, z + half), new(x + half, y + rise, z + half), new(x - half, y, z - half), new(x + half, y + rise, z + half), new(x + half, y, z - half)];
        lock (Stage)
        {
            List<SceneObject> standing =
            [
                SceneSolids.Stand(GameLayer.Layer_Ground, [.. Square(0, 2, 0, size, 1), .. Square(-2, 4, 1, 1, 0)]),
                SceneSolids.Stand(GameLayer.Layer_Building, [.. Square(2, 6, 1, 1, 0), .. Enumerable.Reverse(Square(2, 5.9f, 1, 1, 0))]),
            ];
            var grid = Measure(config);
            standing.ForEach(EngineObject.DestroyNow);
            return Convert.ToHexString(grid.Write());
        }
    }
}
