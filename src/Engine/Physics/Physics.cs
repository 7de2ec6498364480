namespace Vela.Engine;

/// <summary>What a ray met.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public Transform transform => Collider.transform;
}

public static class Physics
{
    static readonly List<Collider> Colliders = [];
    /// <summary>Their boxes along the axes. A ray passes by most of them, so they lie together.</summary>
    static Bounds[] _boxes = [];

    /// <summary>A collider has come, gone, moved or changed its size since the boxes were taken.</summary>
    internal static bool IsOld { get; set; }

    internal static void Add(Collider collider)
    {
        Colliders.Add(collider);
        collider.transform.IsHit = IsOld = true;
    }

    internal static void Remove(Collider collider)
    {
        Colliders.Remove(collider);
        IsOld = true;
    }

    static void TakeBoxes()
    {
        if (_boxes.Length < Colliders.Count)
            _boxes = new Bounds[Colliders.Count * 2];
        for (var i = 0; i < Colliders.Count; i++)
            _boxes[i] = Colliders[i].bounds;
        IsOld = false;
    }

    /// <summary>The nearest thing that the ray enters, on the layers of the mask. What lies around its start is not hit.</summary>
    public static bool RayCast(Ray ray, out RayHit hit, float length = float.PositiveInfinity, int mask = -1)
    {
        hit = default;
        var direction = Vector3.Normalize(ray.Direction);
        var way = WithoutZeros(direction);
        if (IsOld)
            TakeBoxes();
        const float slack = 1.01f, farthest = 1e9f;
        var end = ray.Origin + direction * Math.Min(length * slack, farthest);
        var (least, most) = (Vector3.Min(ray.Origin, end), Vector3.Max(ray.Origin, end));
        var found = false;
        for (var i = 0; i < Colliders.Count; i++)
        {
            ref readonly var box = ref _boxes[i];
            if (box.Max.X < least.X || box.Min.X > most.X || box.Max.Z < least.Z || box.Min.Z > most.Z || box.Max.Y < least.Y || box.Min.Y > most.Y)
                continue;
            var collider = Colliders[i];
            if ((mask & 1 << collider.sceneObject.layer) == 0 || !Meets(box.Min, box.Max, ray.Origin, way, out var enters) || enters > length ||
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
