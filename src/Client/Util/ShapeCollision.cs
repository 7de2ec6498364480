namespace Vela.Client;

public struct Cricle2D(Vector2 pos, float radius)
{
    public Vector2 pos = pos;
    public float radius = radius;

    public Cricle2D(Cricle2D other) : this(other.pos, other.radius) { }
}

/// <summary>A rectangle that may be turned: <see cref="height"/> runs along <see cref="orient"/>, <see cref="width"/> across.</summary>
public struct Rectangle2D(Vector2 pos, Vector2 orient, float width, float height)
{
    public Vector2 pos = pos;
    public Vector2 orient = orient.Length() > 1e-5f ? Vector2.Normalize(orient) : Vector2.Zero;
    public float width = width, height = height;

    /// <summary>At angle 0 it points along y; growing angles (radians) turn it towards x.</summary>
    public Rectangle2D(Vector2 pos, float angle, float width, float height)
        : this(pos, new Vector2(MathF.Sin(angle), MathF.Cos(angle)), width, height) { }
}

/// <summary>A slice of a circle around the direction <see cref="orient"/>, <see cref="angle"/> degrees wide.</summary>
public struct Sector2D(Vector2 pos, Vector2 orient, float radius, float angle)
{
    public Vector2 pos = pos, orient = orient;
    public float radius = radius, angle = angle;
}

/// <summary>Which targets an area covers. Everything lies on the ground: x and z of a position.</summary>
public static class ShapeCollision
{
    public static bool CheckPointToPointLessDist(Vector2 pt1, Vector2 pt2, float distance) =>
        Vector2.DistanceSquared(pt1, pt2) <= distance * distance;

    public static bool CheckPointInCricle(Vector2 pt, Cricle2D circle) => Vector2.Distance(pt, circle.pos) < circle.radius;

    public static bool CheckCricleInCricle(Cricle2D target, Cricle2D range) =>
        CheckPointToPointLessDist(target.pos, range.pos, target.radius + range.radius);

    public static bool CheckPointInRectangle(Vector2 pt, Rectangle2D rectangle) => Beyond(pt, rectangle) == Vector2.Zero;

    public static bool CheckPointInSector(Vector2 pt, Sector2D sector)
    {
        var way = pt - sector.pos;
        return way.Length() <= sector.radius && Angle(way, sector.orient) <= sector.angle / 2;
    }

    /// <summary>Whether any of the target lies in the rectangle.</summary>
    public static bool CheckCricleInRectangle(Cricle2D target, Rectangle2D rectangle)
    {
        var reach = (rectangle.width + rectangle.height) / 2 + target.radius;
        if (!CheckPointToPointLessDist(target.pos, rectangle.pos, reach))
            return false; // most targets of a fight end here
        var beyond = Beyond(target.pos, rectangle);
        return beyond == Vector2.Zero || beyond.LengthSquared() < target.radius * target.radius;
    }

    /// <summary>
    /// The distance from a point to the line from A to B. The answer says what is nearest:
    /// 0 an end that the point lies on, -2 end A, -1 end B, 1 a place between.
    /// </summary>
    public static int GetNearestDistance(Vector2 ptA, Vector2 ptB, Vector2 pt, out float dist)
    {
        const float same = 1e-5f;
        float toA = Vector2.Distance(ptA, pt), toB = Vector2.Distance(ptB, pt), length = Vector2.Distance(ptA, ptB);
        Vector2 line = ptB - ptA, way = pt - ptA;
        (dist, var nearest) =
            toA <= same || toB <= same ? (0, 0) :
            length <= same ? (toB, 1) :
            toB * toB >= toA * toA + length * length ? (toA, -2) :
            toA * toA >= toB * toB + length * length ? (toB, -1) :
            (MathF.Abs(line.X * way.Y - line.Y * way.X) / length, 1);
        return nearest;
    }

    /// <summary>How far a point lies beyond the edges, along and across the rectangle: zero inside and on the edge.</summary>
    static Vector2 Beyond(Vector2 pt, in Rectangle2D rectangle)
    {
        var way = pt - rectangle.pos;
        var along = MathF.Abs(Vector2.Dot(way, rectangle.orient));
        var across = MathF.Abs(Vector2.Dot(way, new(-rectangle.orient.Y, rectangle.orient.X)));
        return Vector2.Max(new(along - rectangle.height / 2, across - rectangle.width / 2), Vector2.Zero);
    }

    static float Angle(Vector2 a, Vector2 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector2.Dot(a, b) / lengths, -1, 1)) * MathUtils.RAD_TO_DEG;
    }
}
