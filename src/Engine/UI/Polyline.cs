/*
 * Builds one quad for each stretch between neighbouring points that differ. Setters mark the mesh
 * dirty; BuildMesh then gets half-width offsets from Side and bends them at joints through Corner.
 */
namespace Vela.Engine;

/// <summary>Draws a line through points of its rectangle's space, as for a way on a map.</summary>
public class Polyline : UIGraphic
{
    /// <summary>
    /// Has no equality check, so assigning the same list again after editing it in place marks the
    /// mesh dirty; the edit alone does not.
    /// </summary>
    [Authored] public List<Vector2> points { get; set { field = value; SetVerticesDirty(); } } = [];
    [Authored] public float thickness { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = 2;
    [Authored] public bool closed { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        // Three points give 3 pieces closed, 2 open; an empty list gives -1 and the loop never
        // runs.
        var pieces = closed && points.Count > 2 ? points.Count : points.Count - 1;
        for (var i = 0; i < pieces; i++)
        {
            var (a, b) = (points[i], points[(i + 1) % points.Count]);
            if (a == b)
                continue;
            // Corners meet half way between the two pieces.
            var side = Side(a, b);
            // The earlier piece's side goes first here and below, so both quads at a joint work
            // out the same edge.
            var start = i > 0 || closed ? Corner(Side(points[(i + points.Count - 1) % points.Count], a), side) : side;
            var end = i < pieces - 1 || closed ? Corner(side, Side(b, points[(i + 2) % points.Count])) : side;
            var quad = mesh.AddQuad();
            quad[0] = At(a - start);
            quad[1] = At(a + start);
            quad[2] = At(b + end);
            quad[3] = At(b - end);
        }
    }

    Vector2 Side(Vector2 a, Vector2 b)
    {
        var way = b - a;
        // With thickness 2, a way of (5, 0) gives (0, 1); the zero check avoids dividing by no
        // length.
        return way == Vector2.Zero ? Vector2.Zero : new Vector2(-way.Y, way.X) * (thickness / 2 / way.Length());
    }

    static Vector2 Corner(Vector2 one, Vector2 other)
    {
        // Sides (0, 1) and (-1, 0) sum to (-1, 1), squared length 2, factor 1: where the outer
        // edges cross.
        var middle = one + other;
        var length = middle.LengthSquared();
        // Very sharp corners would reach far out.
        return length < one.LengthSquared() * .3f ? other : middle * (2 * one.LengthSquared() / length);
    }

    GraphicVertex At(Vector2 p) => new() { position = new(p, 0), color = color, uv0 = new(.5f) };
}
