using System.Numerics;
using Vela.Client;
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Content.Kinds;

/// <summary>Where one can walk in a scene and above what one can fly: on ground that is not too steep, not too deep below water, and where nothing stands.</summary>
static class SceneWalk
{
    const float Steepest = WalkEdits.Steepest, Deepest = .8f, BodyRadius = .3f;
    const float Wet = .06f; // deeper, and one stands in water
    const float HalfStep = 1 / 32f; // heights are stored in sixteenths, rounded up
    const float LowestDeck = .2f; // lower, and it is the ground itself
    const float NoRoom = .25f; // the least that can be stored: 0 stands for the open sky

    /// <summary>Changes with the way in which the game writes its grids.</summary>
    public static string Format { get; } = Convert.ToHexString(new NavGridCells(Vector2.One, 1, 2,
        [NavGridCellData.GenerateIndex(0, 1), NavGridCellData.GenerateData(SurfaceType.Edge, 2.5f, NoRoom, 0)], [NavGridCellData.GenerateData(SurfaceType.Ground, 1, 0, 0)]).Write());

    /// <param name="ways">Those that nobody could find by walking: <c>from</c> a place <c>to</c> another, <c>by</c> flying, jumping and so on.</param>
    public static NavGridCells Make(SceneGround ground, List<SceneProp> props, List<Element> ways)
    {
        var size = ground.Size;
        var (solid, decks) = (Near(size, props, static p => p.Block.Length > 0), Near(size, props, static p => p.Deck.Length > 0));
        var (cells, roofed) = (new NavGridCellData[size * size], new List<NavGridCellData>());
        for (var x = 0; x < size; x++)
            for (var z = 0; z < size; z++)
            {
                // A cell is measured at its low corner, and blocked by what stands anywhere in it.
                var place = new Vector2(x - size / 2f, z - size / 2f);
                var y = ground.HeightAt(place.X, place.Y);
                var isRim = x == 0 || z == 0 || x == size - 1 || z == size - 1;
                var inTheWay = solid[x, z]?.FindAll(p => Touches(p, place)) ?? [];
                // Over an edge one can fly, over the rim of the scene nobody gets.
                var depth = ground.IsLake(place) ? ground.WaterLevel - y : 0;
                var isDeep = depth > Deepest;
                var kind = isRim ? SurfaceType.NoStanding
                    : isDeep || inTheWay.Count > 0 || ground.SlopeAt(place.X, place.Y) > Steepest ? SurfaceType.Edge
                    : depth > Wet ? SurfaceType.Water
                    : SurfaceType.Ground;
                y = Math.Max((isDeep ? ground.WaterLevel : y) - HalfStep, 1 / 16f);
                if (!isRim && decks[x, z]?.Select(p => p.DeckAt(place + new Vector2(.5f))).FirstOrDefault(static deck => deck is not null) is { } deckY && deckY > y + LowestDeck)
                {
                    cells[x * size + z] = NavGridCellData.GenerateIndex(roofed.Count, 2);
                    roofed.Add(NavGridCellData.GenerateData(kind, y, deckY - y, 0));
                    roofed.Add(NavGridCellData.GenerateData(SurfaceType.Roof, deckY - HalfStep, 0, 0));
                    continue;
                }
                var roof = inTheWay.Select(static p => p.Height).DefaultIfEmpty().Max();
                if (roof > 0)
                {
                    cells[x * size + z] = NavGridCellData.GenerateIndex(roofed.Count, 2);
                    roofed.Add(NavGridCellData.GenerateData(kind, y, NoRoom, 0));
                    roofed.Add(NavGridCellData.GenerateData(SurfaceType.Edge, y + roof, 0, 0));
                }
                else
                    cells[x * size + z] = NavGridCellData.GenerateData(kind, y, 0, 0);
            }
        var grid = new NavGridCells(Vector2.One, size, size, cells, [.. roofed]);
        foreach (var way in ways)
            grid.Paths.Add(PointOf(grid, way, "from"), PointOf(grid, way, "to"), Enum.TryParse<NavPath.ThrouthWay>(way.Take("by", "Fly"), ignoreCase: true, out var by) ? by
                : throw way.Error("one gets along by walk, jump, fly, swim or carry"));
        return grid;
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

    /// <summary>For each cell the things that may reach into it.</summary>
    static List<SceneProp>?[,] Near(int size, List<SceneProp> props, Predicate<SceneProp> wanted)
    {
        var near = new List<SceneProp>?[size, size];
        foreach (var prop in props.FindAll(wanted))
        {
            var reach = MathF.Max(prop.Radius, prop.Deck.DefaultIfEmpty().Max() * prop.Scale) * 1.5f + 2;
            var (fromX, fromZ) = ((int)(prop.At.X + size / 2f - reach), (int)(prop.At.Z + size / 2f - reach));
            for (var x = Math.Max(fromX, 0); x < Math.Min(fromX + reach * 2 + 1, size); x++)
                for (var z = Math.Max(fromZ, 0); z < Math.Min(fromZ + reach * 2 + 1, size); z++)
                    (near[x, z] ??= []).Add(prop);
        }
        return near;
    }

    static bool Touches(SceneProp prop, Vector2 cell)
    {
        for (var x = -BodyRadius; x <= 1 + BodyRadius; x += .4f)
            for (var z = -BodyRadius; z <= 1 + BodyRadius; z += .4f)
                if (prop.IsIn(cell + new Vector2(x, z)))
                    return true;
        return false;
    }
}
