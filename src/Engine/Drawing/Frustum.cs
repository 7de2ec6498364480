namespace Vela.Engine;

/// <summary>The part of the world that a view shows.</summary>
sealed class Frustum
{
    readonly Plane[] _sides = new Plane[6];

    /// <param name="view">From the world to the picture, with a depth from 0 to 1.</param>
    public void Set(in Matrix4x4 view)
    {
        // What is shown has -w <= x, y <= w and 0 <= z <= w after the transformation.
        var (x, y, z, w) = (Column(view, 0), Column(view, 1), Column(view, 2), Column(view, 3));
        ReadOnlySpan<Vector4> sides = [w + x, w - x, w + y, w - y, z, w - z];
        for (var i = 0; i < _sides.Length; i++)
            _sides[i] = Plane.Normalize(new(sides[i]));
    }

    static Vector4 Column(in Matrix4x4 m, int i) => new(m[0, i], m[1, i], m[2, i], m[3, i]);

    public bool Sees(in Bounds bounds)
    {
        var (center, half) = (bounds.Center, bounds.Size / 2);
        foreach (ref readonly var side in _sides.AsSpan())
            if (Plane.DotCoordinate(side, center) < -Vector3.Dot(Vector3.Abs(side.Normal), half))
                return false;
        return true;
    }

    public bool Sees(Vector3 center, float radius)
    {
        foreach (ref readonly var side in _sides.AsSpan())
            if (Plane.DotCoordinate(side, center) < -radius)
                return false;
        return true;
    }
}
