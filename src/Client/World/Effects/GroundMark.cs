namespace Vela.Client;

/// <summary>
/// Shows on the ground where a blow will fall, and fills until it does; then a pale trace tells for a moment where that was. It follows the ground, on hills too. The renderer beside it
/// brings the material.
/// </summary>
public sealed class GroundMark : Script
{
    const float Step = .8f, Above = .13f, Closed = 1000, Trace = 1, AmongGrey = 1; // floors lie on the ground, as that of the Dial

    readonly PropertyBlock _look = new();
    MeshRenderer _renderer = null!;
    float _seconds = -1, _wait;

    /// <summary>All around, between these distances, but for a gap of so many degrees to the right.</summary>
    [Authored] public float inner { get; set; }
    [Authored] public float outer { get; set; }
    [Authored] public float gap { get; set; }
    /// <summary>Or a lane ahead, so wide and long.</summary>
    [Authored] public float width { get; set; }
    [Authored] public float length { get; set; }
    /// <summary>Seconds until it is full, and the blow falls.</summary>
    [Authored] public float time { get; set; } = 2;
    /// <summary>Full, it waits.</summary>
    [Authored] public bool stays { get; set; }
    /// <summary>Seconds in which one only hears it coming.</summary>
    [Authored] public float delay { get; set; }

    protected override void Created() => _renderer = sceneObject.Get<MeshRenderer>()!;

    protected override void Enabled()
    {
        (_seconds, _wait) = (-1, delay); // its place comes after this
        _renderer.enabled = false;
    }

    protected override void LateFrame()
    {
        if ((_wait -= Clock.Delta) > 0)
            return;
        if (_seconds < 0)
        {
            Shape(_renderer.mesh ??= new Mesh());
            _renderer.enabled = true;
            _seconds = 0;
        }
        if (_seconds >= time + Trace)
            return;
        _seconds = stays ? Math.Min(_seconds + Clock.Delta, time * .99f) : _seconds + Clock.Delta;
        _look.SetFloat("_Amount", _seconds / time);
        _look.SetFloat("_Alpha", Math.Clamp((time + Trace - _seconds) / Trace, 0, 1) * (_seconds < time ? 1 + AmongGrey * FadingColors.Gone : 1));
        _renderer.SetBlock(_look);
        _renderer.enabled = _seconds < time + Trace && !SequenceControl.IsShowing; // a film has its own
    }

    protected override void Destroyed() => DestroyNow(_renderer.mesh);

    void Shape(Mesh mesh)
    {
        var isLane = length > 0;
        var across = Math.Max(2, (int)MathF.Ceiling((isLane ? width : MathF.Tau * outer) / Step));
        var along = Math.Max(2, (int)MathF.Ceiling((isLane ? length : outer - inner) / Step));
        var positions = mesh.Positions.Write((across + 1) * (along + 1));
        var uv = mesh.Uv.Write(positions.Length);
        var sizes = mesh.Uv2.Write(positions.Length); // in metres, so that all edges are equally wide
        var triangles = mesh.WriteTriangles(across * along * 6);
        var (scene, to) = (GameSceneManager.scene, 0);
        for (var i = 0; i <= along; i++)
            for (var j = 0; j <= across; j++)
            {
                var (u, v) = (j / (float)across, i / (float)along);
                var distance = inner + (outer - inner) * v;
                var (sin, cos) = MathF.SinCos(float.DegreesToRadians(90 + gap / 2 + (360 - gap) * u));
                var place = isLane ? new Vector3((u - .5f) * width, 0, v * length) : new(sin * distance, 0, cos * distance);
                var world = transform.TransformPoint(place);
                place.Y = (scene?.SampleHeight(world, interpolation: true) ?? world.Y) - world.Y + Above;
                var at = i * (across + 1) + j;
                positions[at] = place;
                uv[at] = new(u, v);
                sizes[at] = isLane ? new(width, length) : new(gap > 0 ? MathF.Tau * distance : Closed, outer - inner);
                if (i == along || j == across)
                    continue;
                var (right, next) = ((uint)at + 1, (uint)(at + across + 1));
                foreach (var corner in (ReadOnlySpan<uint>)[(uint)at, next, right, right, next, next + 1])
                    triangles[to++] = corner;
            }
    }
}
