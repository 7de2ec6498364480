/*
 * Adds brooks, ridges and ledges to the height of the ground. The constructor hands TakeForm the
 * children it doesn't handle itself and builds the corners only afterwards, so the lists are full
 * by then. For a corner inside the rim, OntoWall may first move the place; Shape then passes its
 * height through ShapeForms, after hills, flats, lakes and rise. BrookAt reads the same brooks for
 * water, shore and sand.
 */
namespace Vela.Content.Kinds;

/// <summary>
/// Larger forms of the ground: a <c>brook</c> runs through <c>points</c>, a <c>ridge</c> rises along them, and a <c>ledge</c>
/// stands above its place with walls that nobody climbs.
/// </summary>
sealed partial class SceneGround
{
    const float Bank = .35f, WallWidth = 1.6f;

    sealed record Brook(Vector2[] Points, float Width, float Depth);
    sealed record Ridge(Vector2[] Points, float Width, float Height);
    sealed record Ledge(Vector2 At, float Radius, float Up);

    readonly List<Brook> _brooks = [];
    readonly List<Ridge> _ridges = [];
    readonly List<Ledge> _ledges = [];

    public IEnumerable<(Vector2[] Points, float Width)> Brooks => _brooks.Select(static b => (b.Points, b.Width));

    void TakeForm(Element child, Vector2 at)
    {
        // Numbers pair up as x and z; a last one without a partner serves as both.
        Vector2[] Points() => [.. child.Take("points", 0, []).Chunk(2).Select(static p => new Vector2(p[0], p[^1]))];
        if (child.Kind == "brook")
            _brooks.Add(new(Winding(Points()), child.Take("width", 5f), child.Take("depth", .6f)));
        else if (child.Kind == "ridge")
            _ridges.Add(new(Points(), child.Take("width", 20f), child.Take("height", 16f)));
        else if (child.Kind == "ledge")
            _ledges.Add(new(at, child.Take("radius", 5f), child.Take("up", 8f)));
    }

    /// <summary>The same points without corners between them.</summary>
    static Vector2[] Winding(Vector2[] points)
    {
        const int parts = 5;
        var line = new List<Vector2>();
        for (var i = 0; i + 1 < points.Length; i++)
            for (var part = 0; part < parts; part++)
            {
                var (a, b, c, d) = (points[Math.Max(i - 1, 0)], points[i], points[i + 1], points[Math.Min(i + 2, points.Length - 1)]);
                var t = part / (float)parts;
                // A Catmull-Rom curve from b to c: t = 0 gives b itself, so the line still meets
                // the given points. Three points become 2 * 5 + 1 = 11.
                line.Add((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) / 2);
            }
        return [.. line, points[^1]];
    }

    float ShapeForms(Vector2 at, float y)
    {
        foreach (var ridge in _ridges)
        {
            // Width counts to each side of the line, and noise scales the height by .5 to 1.5.
            var away = Away(at, ridge.Points) / ridge.Width;
            if (away < 1)
                y += (1 - Smooth(away)) * ridge.Height * (.5f + Noise(at * .07f + new Vector2(70)));
        }
        foreach (var brook in _brooks)
        {
            var away = Away(at, brook.Points) - brook.Width / 2;
            // Lowers high ground to the bank, fully up to 1 from the water's edge and, for a width
            // of 5, fading out at 10.
            y = float.Lerp(Math.Min(y, WaterLevel + Bank), y, Smooth((away - 1) / (brook.Width + 4)));
            // Cuts the bed: Depth below the water near the middle, Bank above it at the edge, then
            // a limit rising 2 per unit outwards.
            y = Math.Min(y, WaterLevel + Bank - (1 - Smooth((away + brook.Width * .35f) / (brook.Width * .35f))) * (brook.Depth + Bank) + Math.Max(away, 0) * 2);
        }
        // Ledges come last and replace what ridges and brooks made there.
        foreach (var ledge in _ledges)
            y = float.Lerp(WaterLevel + ledge.Up + Noise(at * .3f) * .3f, y, Smooth((Vector2.Distance(at, ledge.At) - ledge.Radius) / WallWidth));
        return y;
    }

    /// <summary>The squares around a ledge become rings, one on its edge and one at its foot: elsewhere its wall would have dark folds.</summary>
    Vector2? OntoWall(Vector2 corner)
    {
        const float half = Step / 2f;
        foreach (var ledge in _ledges)
        {
            var way = corner - ledge.At;
            var ring = Math.Max(MathF.Abs(way.X), MathF.Abs(way.Y)) - ledge.Radius;
            // With radius 5, a corner 4 aside goes to the edge at 5, one 6 aside to the foot at
            // 6.6, just where ShapeForms begins and ends the wall.
            if (ring is >= -half and < half * 3)
                return ledge.At + Vector2.Normalize(way) * (ledge.Radius + (ring < half ? 0 : WallWidth));
        }
        return null;
    }

    /// <summary>How near a brook is: 0 away from all, 1 in its water.</summary>
    public float BrookAt(Vector2 at)
    {
        var nearest = 0f;
        foreach (var brook in _brooks)
            nearest = Math.Max(nearest, 1 - Smooth((Away(at, brook.Points) - brook.Width * .5f) / 2));
        return nearest;
    }

    /// <summary>From the nearest point of a line.</summary>
    static float Away(Vector2 at, Vector2[] points)
    {
        // Stays this large for a single point, so such a form changes nothing.
        var nearest = float.MaxValue;
        for (var i = 0; i + 1 < points.Length; i++)
        {
            var (from, way) = (points[i], points[i + 1] - points[i]);
            nearest = Math.Min(nearest, Vector2.DistanceSquared(at, from + way * Math.Clamp(Vector2.Dot(at - from, way) / way.LengthSquared(), 0, 1)));
        }
        return MathF.Sqrt(nearest);
    }
}
