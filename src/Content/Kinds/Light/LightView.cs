namespace Vela.Content.Kinds;

/// <summary>The scene as light from one direction meets it: whatever lies behind the first surface is in shadow.</summary>
sealed class LightView(int size)
{
    readonly float[] _depth = new float[size * size];
    Vector3 _right, _up, _along;
    Vector2 _corner;
    float _scale;

    /// <summary>Size of a pixel in the world.</summary>
    public float Pixel => 1 / _scale;

    /// <param name="along">The way of the light.</param>
    /// <param name="shift">Parts of a pixel by which all is moved, so that many views together have soft edges.</param>
    public void Draw(ReadOnlySpan<Vector3> corners, Vector3 along, Vector2 shift)
    {
        _along = along;
        _right = Vector3.Normalize(Vector3.Cross(MathF.Abs(along.Y) > .95f ? Vector3.UnitX : Vector3.UnitY, along));
        _up = Vector3.Cross(along, _right);
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in corners)
        {
            var at = new Vector2(Vector3.Dot(corner, _right), Vector3.Dot(corner, _up));
            (min, max) = (Vector2.Min(min, at), Vector2.Max(max, at));
        }
        _scale = (size - 4) / Math.Max(max.X - min.X, max.Y - min.Y);
        _corner = min - new Vector2(2 - shift.X, 2 - shift.Y) / _scale;
        Array.Fill(_depth, float.MaxValue);
        for (var i = 0; i < corners.Length; i += 3)
            Fill(See(corners[i]), See(corners[i + 1]), See(corners[i + 2]));
    }

    Vector3 See(Vector3 p) => new((Vector3.Dot(p, _right) - _corner.X) * _scale, (Vector3.Dot(p, _up) - _corner.Y) * _scale, Vector3.Dot(p, _along));

    void Fill(Vector3 a, Vector3 b, Vector3 c)
    {
        var whole = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        if (MathF.Abs(whole) < 1e-6f)
            return;
        var (top, bottom) = (Math.Max((int)MathF.Ceiling(MathF.Min(a.Y, MathF.Min(b.Y, c.Y)) - .5f), 0), Math.Min((int)MathF.Floor(MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) - .5f), size - 1));
        var (left, right) = (Math.Max((int)MathF.Ceiling(MathF.Min(a.X, MathF.Min(b.X, c.X)) - .5f), 0), Math.Min((int)MathF.Floor(MathF.Max(a.X, MathF.Max(b.X, c.X)) - .5f), size - 1));
        var (ux, vx) = ((c.Y - a.Y) / whole, -(b.Y - a.Y) / whole); // how the shares of b and c grow from pixel to pixel
        for (var y = top; y <= bottom; y++)
        {
            var (dx, dy) = (left + .5f - a.X, y + .5f - a.Y);
            var u = (dx * (c.Y - a.Y) - dy * (c.X - a.X)) / whole;
            var v = (dy * (b.X - a.X) - dx * (b.Y - a.Y)) / whole;
            for (var x = left; x <= right; x++, u += ux, v += vx)
            {
                if (u < 0 || v < 0 || u + v > 1)
                    continue;
                ref var depth = ref _depth[y * size + x];
                depth = MathF.Min(depth, a.Z + (b.Z - a.Z) * u + (c.Z - a.Z) * v);
            }
        }
    }

    /// <summary>Whether the light reaches a surface there.</summary>
    /// <param name="slope">How far its depth changes from pixel to pixel, or it would lie in its own shadow.</param>
    public bool Reaches(Vector3 place, float slope)
    {
        var at = See(place);
        var (x, y) = ((int)at.X, (int)at.Y);
        return (uint)x >= (uint)size || (uint)y >= (uint)size || at.Z <= _depth[y * size + x] + Pixel * (.5f + slope);
    }
}
