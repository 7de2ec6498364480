/*
 * Cuts the course of a brook into strips of water and yields a placed prop for each. Line spaces
 * points along the course, Make groups them into pieces and drops those within lakes, and MeshOf
 * builds the strip, while PlaceOf tells SceneWater where a spot of it lies in the world. Make is
 * lazy: templates are made only as the caller enumerates.
 */
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>The water of a brook: a band along its points, in pieces that come and go with the ground around.</summary>
static class SceneBrook
{
    const float Step = 2;
    const int StepsPerPiece = 14;
    const float Overlap = 6; // with a lake, whose rim it meets aslant

    public static IEnumerable<SceneProp> Make(Batch batch, SceneGround ground, (Vector2[] Points, float Width) brook, string path, int firstId)
    {
        var line = Line(brook.Points);
        var lakes = ground.Lakes.ToArray();
        bool IsInLake(Vector2 at) => lakes.Any(l => MathF.Abs(at.X - l.At.X) < l.Size.X * .95f - Overlap && MathF.Abs(at.Y - l.At.Y) < l.Size.Y * .95f - Overlap); // its own water lies there
        var count = 0;
        for (var from = 0; from < line.Count - 1; from += StepsPerPiece)
        {
            // One point more than the steps, so neighbours share their border point and no gap
            // opens: points 0 to 14, then 14 to 28.
            var points = line.Skip(from).Take(StepsPerPiece + 1).Where(p => !IsInLake(p.At)).ToArray();
            if (points.Length < 2)
                continue;
            // Mesh and PlaceOf must get the same half width, or places would no longer match the
            // surface. Width 6 gives 4.5.
            var (middle, half) = (points[points.Length / 2].At, brook.Width * .5f + 1.5f);
            var template = SceneWater.Make(batch, ground, MeshOf(points, middle, half), part => PlaceOf(points, half, part), $"{path}_{count}");
            // The mesh is built around the middle, so the prop stands there. Skipped pieces don't
            // raise the count, which keeps ids and paths consecutive.
            yield return new(firstId + count++, template, new(middle.X, ground.WaterLevel, middle.Y), 0, 1, Step * StepsPerPiece / 2, 160, []);
        }
    }

    /// <summary>Evenly spaced, with the way on at each point.</summary>
    static List<(Vector2 At, Vector2 Way)> Line(Vector2[] points)
    {
        var line = new List<(Vector2, Vector2)>();
        for (var i = 0; i + 1 < points.Length; i++)
        {
            // A stretch of 7 gets 3 steps of 2.33; one shorter than a step still gets one.
            var steps = Math.Max((int)(Vector2.Distance(points[i], points[i + 1]) / Step), 1);
            // The way runs from the point before to the point after, which softens the bends.
            for (var s = 0; s < steps; s++)
                line.Add((Vector2.Lerp(points[i], points[i + 1], s / (float)steps), Vector2.Normalize(points[i + 1] - points[Math.Max(i - 1, 0)])));
        }
        return line;
    }

    static Vector2 PlaceOf((Vector2 At, Vector2 Way)[] points, float half, Vector2 part)
    {
        var along = part.Y * (points.Length - 1);
        // At part.Y 1 this keeps to the last pair: with 15 points, along is 14, i is 13 and the
        // blend is 1. It needs at least two points.
        var i = Math.Min((int)along, points.Length - 2);
        var (at, way) = (Vector2.Lerp(points[i].At, points[i + 1].At, along - i), Vector2.Lerp(points[i].Way, points[i + 1].Way, along - i));
        return at + new Vector2(way.Y, -way.X) * (half * (part.X * 2 - 1));
    }

    static Mesh MeshOf((Vector2 At, Vector2 Way)[] points, Vector2 middle, float half)
    {
        var mesh = new Mesh();
        var (positions, uv, corners) = (new List<Vector3>(), new List<Vector2>(), new List<uint>());
        foreach (var (i, (at, way)) in points.Index())
        {
            var side = new Vector2(way.Y, -way.X) * half;
            var (left, right) = (at - side - middle, at + side - middle);
            positions.AddRange([new(left.X, 0, left.Y), new(right.X, 0, right.Y)]);
            uv.AddRange([new(0, i / (points.Length - 1f)), new(1, i / (points.Length - 1f))]);
            if (i == 0)
                continue;
            // Each point adds a left and a right corner. For i = 1 the triangles are 0 2 3 and 0 3
            // 1, both wound the same way.
            var a = (uint)(i * 2 - 2);
            corners.AddRange([a, a + 2, a + 3, a, a + 3, a + 1]);
        }
        mesh.Positions.Set([.. positions]);
        mesh.Uv.Set([.. uv]);
        mesh.SetTriangles([.. corners]);
        return mesh;
    }
}
