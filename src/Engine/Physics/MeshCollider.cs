/*
 * Finds where a ray first enters the front of a mesh's triangles. Setting the mesh only empties
 * the caches; the first ray that gets to Meets has Sort copy the triangles and spread them over a
 * grid of squares in the mesh's X and Z. Each ray is then taken into the mesh's space, cut to its
 * box, and tested by Crosses against the triangles of the squares it may pass over.
 */
namespace Vela.Engine;

/// <summary>The surface of a mesh that rays hit, from its front only: for ground, and for things that one walks on.</summary>
public sealed class MeshCollider : Collider
{
    const int MostSquares = 128;

    Bounds _bounds;
    int _placeVersion = -1;
    /// <summary>The first corners of the triangles over each square of the mesh, seen from above in its own space.</summary>
    List<int>[] _squares = [];
    int _side;
    Vector3[] _corners = [];

    /// <summary>Its triangles are taken when it is set; set it again after they changed.</summary>
    [Authored]
    public Mesh? mesh
    {
        get;
        set
        {
            // Empty squares make the next ray sort again, and version -1 makes the box be taken
            // anew.
            field = value;
            (_placeVersion, _corners, _squares) = (-1, [], []);
            Physics.IsOld = true;
        }
    }

    public override Bounds bounds
    {
        get
        {
            // Without a mesh the box has no size, and Meets hits nothing.
            if (mesh.Alive() is not { } shape)
                return new(transform.position, transform.position);
            if (_placeVersion != transform.Version)
                (_placeVersion, _bounds) = (transform.Version, shape.bounds.Transformed(transform.LocalToWorld));
            return _bounds;
        }
    }

    void Sort(Mesh shape)
    {
        var corners = new List<Vector3>();
        for (var i = 0; i < shape.SubMeshCount; i++)
            foreach (var corner in shape.Triangles(i))
                corners.Add(shape.Positions.Items[(int)corner]);
        _corners = [.. corners];
        // Aims at about four triangles a square: 4800 corners are 1600 triangles, so 20 squares a
        // side. An empty mesh still gets one square, and so isn't sorted again for each ray.
        _side = Math.Clamp((int)MathF.Sqrt(_corners.Length / 12f), 1, MostSquares);
        _squares = [.. Enumerable.Range(0, _side * _side).Select(static _ => new List<int>())];
        for (var i = 0; i < _corners.Length; i += 3)
        {
            var (a, b, c) = (SquareOf(shape, _corners[i]), SquareOf(shape, _corners[i + 1]), SquareOf(shape, _corners[i + 2]));
            // A triangle is listed in each square that its X and Z extent touches, so a ray may
            // test it twice, which does no harm.
            for (var z = Math.Min(a.Z, Math.Min(b.Z, c.Z)); z <= Math.Max(a.Z, Math.Max(b.Z, c.Z)); z++)
                for (var x = Math.Min(a.X, Math.Min(b.X, c.X)); x <= Math.Max(a.X, Math.Max(b.X, c.X)); x++)
                    _squares[z * _side + x].Add(i);
        }
    }

    (int X, int Z) SquareOf(Mesh shape, Vector3 place)
    {
        // The far edge gives _side itself and is clamped into the last square; the tiny least size
        // keeps a flat mesh from dividing by zero.
        var part = (place - shape.bounds.Min) / Vector3.Max(shape.bounds.Size, new(1e-6f)) * _side;
        return (Math.Clamp((int)part.X, 0, _side - 1), Math.Clamp((int)part.Z, 0, _side - 1));
    }

    internal override bool Meets(Vector3 from, Vector3 direction, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (length, default);
        if (mesh.Alive() is not { } shape)
            return false;
        if (_squares.Length == 0)
            Sort(shape);
        var toLocal = transform.WorldToLocal;
        // The direction is not normalized here, so distances along it remain those of the world.
        var (start, way) = (Vector3.Transform(from, toLocal), Vector3.TransformNormal(direction, toLocal));
        // The part of the ray within the mesh's box lies over few squares, mostly one.
        if (!Physics.Meets(shape.bounds.Min, shape.bounds.Max, start, Physics.WithoutZeros(way), out var enters, out var leaves) || enters > length)
            return false;
        // A ray that starts inside the box has a negative entry, hence the 0.
        var (a, b) = (SquareOf(shape, start + way * Math.Max(enters, 0)), SquareOf(shape, start + way * Math.Min(leaves, length)));
        var hit = -1;
        for (var z = Math.Min(a.Z, b.Z); z <= Math.Max(a.Z, b.Z); z++)
            for (var x = Math.Min(a.X, b.X); x <= Math.Max(a.X, b.X); x++)
                foreach (var i in _squares[z * _side + x])
                    if (Crosses(start, way, _corners[i], _corners[i + 1], _corners[i + 2], ref distance))
                        hit = i;
        if (hit < 0)
            return false;
        // Taken from the corners in the world, as uneven scale would tilt a normal that was merely
        // transformed like a direction.
        var (p, q, r) = (transform.TransformPoint(_corners[hit]), transform.TransformPoint(_corners[hit + 1]), transform.TransformPoint(_corners[hit + 2]));
        normal = Vector3.Normalize(Vector3.Cross(q - p, r - p));
        return true;
    }

    static bool Crosses(Vector3 from, Vector3 way, Vector3 a, Vector3 b, Vector3 c, ref float nearest)
    {
        var (ab, ac) = (b - a, c - a);
        var across = Vector3.Cross(ab, ac);
        // Positive only when the ray runs against the triangle's normal, that is, meets its front.
        var whole = -Vector3.Dot(way, across);
        if (whole <= 1e-12f) // along it, or from behind
            return false;
        var start = from - a;
        var distance = Vector3.Dot(start, across) / whole;
        if (distance <= 0 || distance > nearest)
            return false;
        var turned = Vector3.Cross(start, way);
        // Shares of the way from a to b and from a to c; within the triangle neither is negative
        // and their sum is at most 1.
        var u = Vector3.Dot(ac, turned) / whole;
        var v = -Vector3.Dot(ab, turned) / whole;
        const float rim = -1e-5f; // no ray slips through between two triangles
        if (u < rim || v < rim || u + v > 1 - rim)
            return false;
        nearest = distance;
        return true;
    }
}
