/*
 * Draws a camera-facing ribbon through the places where the object was lately. Enabling puts the
 * renderer into a shared list, and one layout callback rebuilds each listed ribbon: outlived
 * points drop out, the newest follows the object, and two vertices per point go into the mesh.
 * Points and vertices are in world space, which is why the draw record gets an identity matrix.
 */
namespace Vela.Engine;

/// <summary>A ribbon along the way that its object went lately, turned towards the main camera.</summary>
public sealed class TrailRenderer : Renderer
{
    readonly Mesh _mesh = new() { name = "Trail" };
    /// <summary>
    /// Oldest first, the object's own place last; Build drops outlived points from the front and
    /// relies on this order.
    /// </summary>
    readonly List<(Vector3 At, float Born)> _points = [];

    /// <summary>Seconds that each piece stays.</summary>
    [Authored] public float time { get; set; } = .5f;
    [Authored] public float startWidth { get; set; } = .2f;
    [Authored] public float endWidth { get; set; }
    /// <summary>From the object to the end, evenly spaced.</summary>
    [Authored] public Color[] colors { get; set; } = [Color.White, Color.White.WithAlpha(0)];
    [Authored] public float pieceLength { get; set; } = .1f;

    static readonly List<TrailRenderer> Running = [];
    static TrailRenderer() => Loop.On(FramePhase.Layout, static () =>
    {
        for (var i = 0; i < Running.Count; i++)
            Running[i].Build();
    });

    /// <summary>
    /// Needed when the object jumps, or the next Build joins the old place to the new one.
    /// </summary>
    public void Clear() => _points.Clear();

    protected override void Enabled()
    {
        base.Enabled();
        Running.Add(this);
    }

    protected override void Disabled()
    {
        base.Disabled();
        Running.Remove(this);
        Clear();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        DestroyNow(_mesh);
    }

    internal override Mesh? DrawnMesh => _points.Count > 1 ? _mesh : null;
    public override Bounds bounds => _mesh.bounds;

    void Build()
    {
        var here = transform.position;
        var gone = 0;
        while (gone < _points.Count && Clock.Time - _points[gone].Born > time)
            gone++;
        _points.RemoveRange(0, gone);
        // The last point goes with the object until it is a piece away from the one before.
        if (_points.Count > 1 && Vector3.Distance(_points[^2].At, here) < pieceLength)
            _points[^1] = (here, Clock.Time);
        else
            _points.Add((here, Clock.Time));
        if (_points.Count < 2)
            return;
        var eye = Camera.Main?.transform.position ?? here - Vector3.UnitZ;
        var positions = _mesh.Positions.Write(_points.Count * 2);
        var uv = _mesh.Uv.Write(_points.Count * 2);
        var tints = _mesh.Colors.Write(_points.Count * 2);
        for (var i = 0; i < _points.Count; i++)
        {
            var at = _points[i].At;
            // The direction between both neighbours, so that bends look smooth; an end point has
            // one neighbour and uses itself as the other.
            var way = _points[Math.Min(i + 1, _points.Count - 1)].At - _points[Math.Max(i - 1, 0)].At;
            var side = Vector3.Cross(way, eye - at);
            // Points that coincide, or a path straight towards the eye, give a cross product near
            // zero, which Normalize would turn into NaN.
            side = side.LengthSquared() < 1e-12f ? Vector3.UnitY : Vector3.Normalize(side);
            // 0 when new, 1 when outlived. With time .5 and an age of .25 it is .5, so widths .2
            // and 0 give .1, half of it to each side.
            var old = Math.Clamp((Clock.Time - _points[i].Born) / Math.Max(time, .001f), 0, 1);
            side *= (startWidth + (endWidth - startWidth) * old) / 2;
            (positions[i * 2], positions[i * 2 + 1]) = (at - side, at + side);
            (uv[i * 2], uv[i * 2 + 1]) = (new(old, 0), new(old, 1));
            tints[i * 2] = tints[i * 2 + 1] = Color.Along(colors, old).Packed;
        }
        var pieces = _points.Count - 1;
        // The indices depend on the number of pieces alone, so they stay while that is unchanged.
        if (_mesh.SubMeshCount > 0 && _mesh.Triangles().Length == pieces * 6)
            return;
        var corners = _mesh.WriteTriangles(pieces * 6);
        for (var i = 0; i < pieces; i++)
        {
            var a = (uint)i * 2;
            (corners[i * 6], corners[i * 6 + 1], corners[i * 6 + 2]) = (a, a + 1, a + 3);
            (corners[i * 6 + 3], corners[i * 6 + 4], corners[i * 6 + 5]) = (a, a + 3, a + 2);
        }
    }

    internal override int Write(DrawLists lists, Material material)
    {
        ref var record = ref lists.Objects.Add(1)[0];
        record.SetPlace(Matrix4x4.Identity);
        Fill(ref record, material);
        return 1;
    }
}
