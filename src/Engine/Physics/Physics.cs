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
        BoxCollider? nearest = null;
        var face = Vector3.Zero;
        foreach (var box in Boxes)
        {
            if ((mask & 1 << box.sceneObject.layer) == 0)
                continue;
            // The box along the axes rules out most, at hardly any cost for those that stand still.
            var around = box.bounds;
            if (!Meets(around.Min, around.Max, ray.Origin, direction, out var enters, out _) || enters > length)
                continue;
            // In the box's own space the distance along the ray stays what it is in the world.
            var toLocal = box.transform.WorldToLocal;
            var half = Vector3.Abs(box.size) / 2;
            if (!Meets(box.center - half, box.center + half, Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(direction, toLocal), out enters, out var side) ||
                enters <= 0 || enters > length)
                continue;
            (nearest, length, face) = (box, enters, side);
        }
        if (nearest is null)
            return false;
        hit = new(nearest, ray.Origin + direction * length, Vector3.Normalize(nearest.transform.TransformDirection(face)), length);
        return true;
    }

    /// <summary>Where the line enters a box, below 0 when it starts inside, and the side through which it does.</summary>
    static bool Meets(Vector3 min, Vector3 max, Vector3 from, Vector3 way, out float enters, out Vector3 side)
    {
        (enters, side) = (float.NegativeInfinity, default);
        var leaves = float.PositiveInfinity;
        for (var axis = 0; axis < 3; axis++)
        {
            if (way[axis] == 0)
            {
                if (from[axis] < min[axis] || from[axis] > max[axis])
                    return false;
                continue;
            }
            var (a, b) = ((min[axis] - from[axis]) / way[axis], (max[axis] - from[axis]) / way[axis]);
            if (Math.Min(a, b) > enters)
            {
                enters = Math.Min(a, b);
                side = default;
                side[axis] = -MathF.Sign(way[axis]);
            }
            leaves = Math.Min(leaves, Math.Max(a, b));
        }
        return enters <= leaves && leaves >= 0;
    }
}
