namespace Vela.Engine;

/// <summary>What a ray met first.</summary>
public readonly record struct RayHit(BoxCollider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public Transform transform => Collider.transform;
}

public static class Physics
{
    internal static readonly List<BoxCollider> Boxes = [];

    /// <summary>The nearest box that the ray enters, on the layers of the mask. A box around its start is not hit.</summary>
    public static bool RayCast(Ray ray, out RayHit hit, float length = float.PositiveInfinity, int mask = -1)
    {
        hit = default;
        var direction = Vector3.Normalize(ray.Direction);
        var way = WithoutZeros(direction);
        BoxCollider? nearest = null;
        foreach (var box in Boxes)
        {
            if ((mask & 1 << box.sceneObject.layer) == 0)
                continue;
            // The box along the axes rules out most, at hardly any cost for those that stand still.
            var around = box.bounds;
            if (!Meets(around.Min, around.Max, ray.Origin, way, out var enters) || enters > length)
                continue;
            // In the box's own space the distance along the ray stays what it is in the world.
            var toLocal = box.transform.WorldToLocal;
            var half = Vector3.Abs(box.size) / 2;
            if (Meets(box.center - half, box.center + half, Vector3.Transform(ray.Origin, toLocal), WithoutZeros(Vector3.TransformNormal(direction, toLocal)), out enters) &&
                enters > 0 && enters <= length)
                (nearest, length) = (box, enters);
        }
        if (nearest is null)
            return false;
        var point = ray.Origin + direction * length;
        hit = new(nearest, point, Side(nearest, point), length);
        return true;
    }

    /// <summary>Which way the side looks on which a point of the box lies.</summary>
    static Vector3 Side(BoxCollider box, Vector3 point)
    {
        var place = (box.transform.InverseTransformPoint(point) - box.center) / Vector3.Max(Vector3.Abs(box.size), new(1e-6f));
        var (x, y, z) = (MathF.Abs(place.X), MathF.Abs(place.Y), MathF.Abs(place.Z));
        var side = x >= y && x >= z ? new Vector3(MathF.Sign(place.X), 0, 0) : y >= z ? new(0, MathF.Sign(place.Y), 0) : new(0, 0, MathF.Sign(place.Z));
        return box.transform.TransformDirection(side);
    }

    /// <summary>Where the line enters a box, below 0 when it starts inside.</summary>
    static bool Meets(Vector3 min, Vector3 max, Vector3 from, Vector3 way, out float enters)
    {
        var (a, b) = ((min - from) / way, (max - from) / way);
        var (near, far) = (Vector3.Min(a, b), Vector3.Max(a, b));
        enters = Math.Max(near.X, Math.Max(near.Y, near.Z));
        var leaves = Math.Min(far.X, Math.Min(far.Y, far.Z));
        return enters <= leaves && leaves >= 0;
    }

    /// <summary>A line along an axis, too, leaves that axis's sides somewhere: very far off.</summary>
    static Vector3 WithoutZeros(Vector3 way) => new(NotZero(way.X), NotZero(way.Y), NotZero(way.Z));
    static float NotZero(float v) => MathF.Abs(v) < 1e-20f ? 1e-20f : v;
}
