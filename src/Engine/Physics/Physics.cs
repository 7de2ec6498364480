namespace Vela.Engine;

/// <summary>What a ray met.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public Transform transform => Collider.transform;
}

public static class Physics
{
    internal static readonly List<Collider> Colliders = [];

    /// <summary>The nearest thing that the ray enters, on the layers of the mask. What lies around its start is not hit.</summary>
    public static bool RayCast(Ray ray, out RayHit hit, float length = float.PositiveInfinity, int mask = -1)
    {
        hit = default;
        var direction = Vector3.Normalize(ray.Direction);
        var way = WithoutZeros(direction);
        var found = false;
        foreach (var collider in Colliders)
        {
            if ((mask & 1 << collider.sceneObject.layer) == 0)
                continue;
            // The box along the axes rules out most, at hardly any cost for those that stand still.
            var around = collider.bounds;
            if (!Meets(around.Min, around.Max, ray.Origin, way, out var enters) || enters > length ||
                !collider.Meets(ray.Origin, direction, length, out var distance, out var normal))
                continue;
            (found, length) = (true, distance);
            hit = new(collider, ray.Origin + direction * distance, normal, distance);
        }
        return found;
    }

    /// <summary>Where the line enters a box, below 0 when it starts inside.</summary>
    internal static bool Meets(Vector3 min, Vector3 max, Vector3 from, Vector3 way, out float enters) => Meets(min, max, from, way, out enters, out _);

    internal static bool Meets(Vector3 min, Vector3 max, Vector3 from, Vector3 way, out float enters, out float leaves)
    {
        var (a, b) = ((min - from) / way, (max - from) / way);
        var (near, far) = (Vector3.Min(a, b), Vector3.Max(a, b));
        enters = Math.Max(near.X, Math.Max(near.Y, near.Z));
        leaves = Math.Min(far.X, Math.Min(far.Y, far.Z));
        return enters <= leaves && leaves >= 0;
    }

    /// <summary>A line along an axis, too, leaves that axis's sides somewhere: very far off.</summary>
    internal static Vector3 WithoutZeros(Vector3 way) => new(NotZero(way.X), NotZero(way.Y), NotZero(way.Z));
    static float NotZero(float v) => MathF.Abs(v) < 1e-20f ? 1e-20f : v;
}
