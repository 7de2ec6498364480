namespace Vela.Client;

/// <summary>Numbers of the client. "2D" means the ground: x and z of a position; y is height.</summary>
public static partial class MathUtils
{
    public const float PI = MathF.PI;
    public const float TwoPI = PI * 2;
    public const float DEG_TO_RAD = PI / 180;
    public const float RAD_TO_DEG = 180 / PI;

    const double Tiny = 1e-6;
    const float Near = 0.001f;

    public static bool FloatZero(float a) => Math.Abs(a) <= Tiny;
    public static bool FloatEquals(float a, float b) => Math.Abs(a - b) <= Tiny;
    public static bool FloatEquals(float a, float b, float tolerance) => Math.Abs(a - b) <= tolerance;

    public static bool Equals(float l, float r) => Math.Abs(l - r) < Near;
    public static bool Equals(Vector3 l, Vector3 r) => Equals2D(l, r) && Equals(l.Y, r.Y);
    public static bool Equals(Plane l, Plane r) => Equals(l.Normal, r.Normal) && Equals(l.D, r.D);
    public static bool Equals(Vector3 l, Vector3 r, float dis) => DistanceSqr(l, r) < dis * dis;
    public static bool Equals(Vector2 l, Vector2 r, float dis) => DistanceSqr(l, r) < dis * dis;
    public static bool Equals2D(Vector3 l, Vector3 r) => Equals(l.X, r.X) && Equals(l.Z, r.Z);
    public static bool Equals2D(Vector3 l, Vector3 r, float dis) => DistanceSqr2D(l, r) < dis * dis;

    public static float Distance(Vector3 l, Vector3 r) => Vector3.Distance(l, r);
    public static float DistanceSqr(Vector3 l, Vector3 r) => Vector3.DistanceSquared(l, r);
    public static float DistanceSqr(Vector2 l, Vector2 r) => Vector2.DistanceSquared(l, r);
    public static float DistanceSqr2D(Vector3 l, Vector3 r) => SqrMagnitude2D(l.X, l.Z, r.X, r.Z);

    public static float Distance2D(float x1, float y1, float x2, float y2) => MathF.Sqrt(SqrMagnitude2D(x1, y1, x2, y2));
    public static float Distance2D(Vector3 p, Vector3 q) => MathF.Sqrt(DistanceSqr2D(p, q));
    public static float Distance2D2(float x1, float y1, float x2, float y2) => SqrMagnitude2D(x1, y1, x2, y2);
    public static float SqrMagnitude2D(float x1, float y1, float x2, float y2) => (x2 - x1) * (x2 - x1) + (y2 - y1) * (y2 - y1);

    public static bool Distance2DLessEqual(float x1, float y1, float x2, float y2, float distance) =>
        SqrMagnitude2D(x1, y1, x2, y2) <= distance * distance;

    public static bool Distance2DLessEqual(Vector3 pos1, Vector3 pos2, float distance) => DistanceSqr2D(pos1, pos2) <= distance * distance;

    /// <summary>Farther than <paramref name="minDis"/>, but no farther than <paramref name="maxDis"/>.</summary>
    public static bool Distance2DAmongEqual(Vector3 pos1, Vector3 pos2, float minDis, float maxDis) =>
        Distance2DMoreEqual(pos1, pos2, minDis) && Distance2DLessEqual(pos1, pos2, maxDis);

    /// <summary>Farther than the distance. Exactly at it is not enough, whatever the name says.</summary>
    public static bool Distance2DMoreEqual(Vector3 pos1, Vector3 pos2, float distance) => DistanceSqr2D(pos1, pos2) > distance * distance;

    /// <summary>Within the distance on the ground and at most one unit higher or lower.</summary>
    public static bool Distance2DLessEqualY(Vector3 pos1, Vector3 pos2, float distance) =>
        Distance2DLessEqual(pos1, pos2, distance) && Math.Abs(pos1.Y - pos2.Y) <= 1;

    /// <summary>Whether a square cell and a circle meet; the cell counts as the circle inside it.</summary>
    public static bool Cube2CirIntersect(float gridX, float gridZ, float halfSideLen, Vector3 cirPosition, float radius) =>
        Distance2D(gridX, gridZ, cirPosition.X, cirPosition.Z) < halfSideLen + radius;

    /// <summary>The direction on the ground from <paramref name="q"/> to <paramref name="p"/>; zero when they are one above the other.</summary>
    public static Vector3 ComputerDirection(Vector3 p, Vector3 q)
    {
        var way = new Vector3(p.X - q.X, 0, p.Z - q.Z);
        var length = way.Length();
        return length > 1e-5f ? way / length : Vector3.Zero;
    }

    public static float Rad2Deg(float rad) => rad / DEG_TO_RAD;

    /// <summary>Degrees to radians.</summary>
    public static float Rad3Deg(float angle) => angle * DEG_TO_RAD;

    /// <summary>The angle in degrees from 0 to 360; full turns backwards give 360.</summary>
    public static float Deg(float deg) => deg < 0 ? 360 - -deg % 360 : deg % 360;

    /// <summary>The angle from 0 up to, but without, a full turn.</summary>
    public static float Constrain2Pi(float r)
    {
        if (r < 0)
            r += TwoPI * ((int)(-r / TwoPI) + 1);
        return r >= TwoPI ? r - TwoPI * (int)(r / TwoPI) : r;
    }

    /// <summary>Brings an angle that is at most one turn off to between minus and plus half a turn.</summary>
    public static float ConstrainPI(float r)
    {
        if (r < -PI)
            r += TwoPI;
        return r >= PI ? r - TwoPI : r;
    }

    /// <summary>Degrees counter-clockwise from a to b, from 0 up to 360.</summary>
    public static float AngleFromTo(float ax, float ay, float bx, float by) => RAD_TO_DEG * Constrain2Pi(Turn(ax, ay, bx, by));
    public static float AngleFromTo(Vector2 a, Vector2 b) => AngleFromTo(a.X, a.Y, b.X, b.Y);

    /// <summary>Degrees counter-clockwise from a to b, negative when b lies before a.</summary>
    public static float AngleFromTo2(float ax, float ay, float bx, float by) => RAD_TO_DEG * Turn(ax, ay, bx, by);

    static float Turn(float ax, float ay, float bx, float by) => (float)(Math.Atan2(by, bx) - Math.Atan2(ay, ax));

    public static Vector3 Vec2DFloor(Vector3 vec) => new(MathF.Floor(vec.X), vec.Y, MathF.Floor(vec.Z));

    public static Vector3 GetRandomPointWithOffset(Vector3 pos, float offset)
    {
        var x = Chance.Range(-offset, offset);
        return new(pos.X + x, pos.Y, pos.Z + Chance.Range(-offset, offset));
    }

    /// <summary>Where a point of the screen lies on the canvas; (0, 0, -1) when no camera shows it.</summary>
    public static Vector3 ScreenPositionToCanvas(Vector2 position, Canvas canvas)
    {
        if (Camera.Main == null || canvas.worldCamera.Alive() is not { } camera)
            return new(0, 0, -1);
        var world = camera.ScreenToWorld(new(position, canvas.planeDistance));
        return canvas.transform.InverseTransformPoint(world) with { Z = 0 };
    }

    /// <summary>The texts of <paramref name="a"/> that <paramref name="b"/> doesn't have.</summary>
    public static List<string> ArrayDiff(string[] a, string[] b) => [.. a.Where(text => !b.Contains(text))];
}
