namespace Vela.Engine;

/// <summary>A box that rays hit, turned and scaled with its object.</summary>
public class BoxCollider : Collider
{
    Bounds _bounds;
    int _version = -1;

    [Authored] public Vector3 center { get; set { field = value; Reshape(); } }
    [Authored] public Vector3 size { get; set { field = value; Reshape(); } } = Vector3.One;

    void Reshape()
    {
        _version = -1;
        Physics.IsOld = true;
    }

    public override Bounds bounds
    {
        get
        {
            var place = transform;
            if (_version != place.Version)
            {
                _bounds = new Bounds(center - size / 2, center + size / 2).Transformed(place.LocalToWorld);
                _version = place.Version;
            }
            return _bounds;
        }
    }

    internal override bool Meets(Vector3 from, Vector3 direction, float length, out float distance, out Vector3 normal)
    {
        // In the box's own space the distance along the ray stays what it is in the world.
        var toLocal = transform.WorldToLocal;
        var half = Vector3.Abs(size) / 2;
        normal = default;
        if (!Physics.Meets(center - half, center + half, Vector3.Transform(from, toLocal), Physics.WithoutZeros(Vector3.TransformNormal(direction, toLocal)), out distance) ||
            distance <= 0 || distance > length)
            return false;
        normal = SideAt(from + direction * distance);
        return true;
    }

    /// <summary>Which way the side looks on which a point of the box lies.</summary>
    Vector3 SideAt(Vector3 point)
    {
        var place = (transform.InverseTransformPoint(point) - center) / Vector3.Max(Vector3.Abs(size), new(1e-6f));
        var (x, y, z) = (MathF.Abs(place.X), MathF.Abs(place.Y), MathF.Abs(place.Z));
        var side = x >= y && x >= z ? new Vector3(MathF.Sign(place.X), 0, 0) : y >= z ? new(0, MathF.Sign(place.Y), 0) : new(0, 0, MathF.Sign(place.Z));
        return transform.TransformDirection(side);
    }
}
