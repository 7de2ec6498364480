/*
 * Builds the corners of a partly filled picture from fillAmount, fillMethod and fillOrigin.
 * AddFilled adds nothing at 0 and one whole piece at 1, crops a single piece for straight fills,
 * and hands the radial ones to AddSector. That walks the angle from one corner of the unit square
 * to the next and adds a triangle for each stretch, with Edge finding the outer points. Positions
 * and texture coordinates come from the same shares of the rectangle, so the picture is cut and
 * never squeezed.
 */
namespace Vela.Engine;

public partial class Image
{
    void AddFilled(GraphicMesh mesh, Rect shape, Vector4 uv)
    {
        if (fillAmount <= 0)
            return;
        if (fillAmount >= 1)
        {
            Add(mesh, shape, uv);
            return;
        }
        if (fillMethod is FillMethod.Horizontal or FillMethod.Vertical)
        {
            var axis = fillMethod == FillMethod.Vertical ? 1 : 0;
            var (min, max) = (Vector2.Zero, Vector2.One);
            // From the far side, an amount of .25 gives min .75 and max 1: the last quarter.
            if (fillOrigin == 0) max[axis] = fillAmount;
            else min[axis] = 1 - fillAmount;
            Add(mesh, Rect.FromCorners(shape.Min + shape.Size * min, shape.Min + shape.Size * max),
                new(Between(uv.X, uv.Z, min.X), Between(uv.Y, uv.W, min.Y), Between(uv.X, uv.Z, max.X), Between(uv.Y, uv.W, max.Y)));
            return;
        }
        AddSector(mesh, shape, uv);
    }

    static float Between(float a, float b, float share) => a + (b - a) * share;

    /// <summary>
    /// Turns around a point of the rectangle. Angles count clockwise from the top, in a square that is then stretched:
    /// a quarter of the fill is a quarter of the picture, whatever its shape.
    /// </summary>
    void AddSector(GraphicMesh mesh, Rect shape, Vector4 uv)
    {
        var (center, start, whole) = fillMethod switch
        {
            FillMethod.Radial90 => fillOrigin switch
            {
                0 => (new Vector2(0, 0), 0, 90),
                1 => (new Vector2(0, 1), 90, 90),
                2 => (new Vector2(1, 1), 180, 90),
                _ => (new Vector2(1, 0), 270, 90),
            },
            FillMethod.Radial180 => fillOrigin switch
            {
                0 => (new Vector2(.5f, 0), 270, 180),
                1 => (new Vector2(0, .5f), 0, 180),
                2 => (new Vector2(.5f, 1), 90, 180),
                _ => (new Vector2(1, .5f), 180, 180),
            },
            _ => (new Vector2(.5f), fillOrigin switch { 0 => 180, 1 => 90, 2 => 0, _ => 270 }, 360),
        };
        // A lower left quarter filled to .5 runs from 0 to 45 degrees clockwise, otherwise from 45
        // to 90.
        float from = start, to = start + whole * fillAmount;
        if (!fillClockwise)
            (from, to) = (start + whole * (1 - fillAmount), start + whole);
        // Corners of the square lie on the way: the edge between two of them is straight.
        for (var angle = from; angle < to;)
        {
            var next = to;
            foreach (var corner in (ReadOnlySpan<Vector2>)[new(0, 0), new(0, 1), new(1, 1), new(1, 0)])
            {
                var way = corner - center;
                if (way == Vector2.Zero)
                    continue;
                // With x before y, 0 points up and angles grow clockwise.
                var at = MathF.Atan2(way.X, way.Y) * 180 / MathF.PI;
                // Brings the corner ahead of the angle. The margin keeps a corner just reached
                // from being chosen again, which would stop the walk from advancing. From 0 to 90
                // around the middle, the corner at 45 splits the sector into two triangles.
                while (at <= angle + .001f)
                    at += 360;
                next = Math.Min(next, at);
            }
            mesh.AddTriangle(At(center), At(Edge(center, angle)), At(Edge(center, next)));
            angle = next;
        }

        GraphicVertex At(Vector2 p) => Corner(shape.X + shape.Width * p.X, shape.Y + shape.Height * p.Y, Between(uv.X, uv.Z, p.X), Between(uv.Y, uv.W, p.Y));
    }

    /// <summary>Where a ray from a point meets the edge of the unit square.</summary>
    static Vector2 Edge(Vector2 from, float angle)
    {
        var (x, y) = MathF.SinCos(angle * MathF.PI / 180);
        var reach = float.PositiveInfinity;
        // A direction almost parallel to a side never meets it, and dividing by it would spoil the
        // reach.
        if (MathF.Abs(x) > 1e-5f) reach = Math.Min(reach, ((x > 0 ? 1 : 0) - from.X) / x);
        if (MathF.Abs(y) > 1e-5f) reach = Math.Min(reach, ((y > 0 ? 1 : 0) - from.Y) / y);
        return Vector2.Clamp(from + new Vector2(x, y) * reach, Vector2.Zero, Vector2.One);
    }
}
