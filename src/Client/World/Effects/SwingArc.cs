namespace Vela.Client;

/// <summary>
/// The light of a blade that swings around its object: it grows from the first degree to the last, and fades behind the blade. It is thin at both ends, and lies as its object is turned.
/// The renderer beside it brings the material.
/// </summary>
public sealed class SwingArc : Script
{
    const float Step = 8, TipWhite = .12f;

    MeshRenderer _renderer = null!;
    Mesh? _mesh;
    float _seconds;

    /// <summary>Degrees to the right of ahead. They may go around more than once.</summary>
    [Authored] public float from { get; set; } = -80;
    /// <inheritdoc cref="from"/>
    [Authored] public float to { get; set; } = 80;
    /// <summary>Metres to the tip of the blade.</summary>
    [Authored] public float radius { get; set; } = 1.6f;
    /// <summary>Where it is widest.</summary>
    [Authored] public float width { get; set; } = .6f;
    /// <summary>Seconds until it begins, that the blade takes, and that each piece stays.</summary>
    [Authored] public float delay { get; set; }
    /// <inheritdoc cref="delay"/>
    [Authored] public float time { get; set; } = .16f;
    /// <inheritdoc cref="delay"/>
    [Authored] public float stay { get; set; } = .16f;
    /// <summary>From the blade to the end, evenly spaced. The tip's side is whiter.</summary>
    [Authored] public Color[] colors { get; set; } = [Color.White, Color.White.WithAlpha(0)];

    protected override void Created() => _renderer = sceneObject.Get<MeshRenderer>()!;

    protected override void Enabled()
    {
        _seconds = -delay;
        _renderer.enabled = false;
    }

    protected override void LateFrame()
    {
        _seconds += Clock.Delta;
        if (_renderer.enabled = _seconds > 0 && _seconds < time + stay)
            Paint(_mesh.Alive() ?? Shape());
    }

    protected override void Destroyed() => DestroyNow(_mesh);

    Mesh Shape()
    {
        var mesh = _mesh = new Mesh { name = "Swing" };
        var pieces = Math.Max(4, (int)MathF.Ceiling(MathF.Abs(to - from) / Step));
        var positions = mesh.Positions.Write((pieces + 1) * 2);
        var uv = mesh.Uv.Write(positions.Length);
        var corners = mesh.WriteTriangles(pieces * 6);
        for (var i = 0; i <= pieces; i++)
        {
            var share = i / (float)pieces;
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(from + (to - from) * share));
            var inner = radius - width * MathF.Sqrt(MathF.Sin(MathF.PI * share) + .0001f);
            (positions[i * 2], positions[i * 2 + 1]) = (new(sin * inner, 0, cos * inner), new(sin * radius, 0, cos * radius));
            (uv[i * 2], uv[i * 2 + 1]) = (new(share, 0), new(share, 1));
        }
        for (var i = 0; i < pieces; i++)
        {
            var a = (uint)i * 2;
            (corners[i * 6], corners[i * 6 + 1], corners[i * 6 + 2]) = (a, a + 1, a + 3);
            (corners[i * 6 + 3], corners[i * 6 + 4], corners[i * 6 + 5]) = (a, a + 3, a + 2);
        }
        _renderer.mesh = mesh;
        return mesh;
    }

    void Paint(Mesh mesh)
    {
        var places = mesh.Positions.Items;
        var tints = mesh.Colors.Write(places.Length);
        var last = tints.Length / 2 - 1;
        var foe = Instance.Get<LockTargetControl>()?.LockTarget is { Bulk: < 1 } small ? small : null;
        for (var i = 0; i <= last; i++)
        {
            var passed = time * (1 - MathF.Sqrt(1 - i / (float)last)); // the blade is fast first
            var age = (_seconds - passed) / stay;
            var color = age < 0 ? default : Color.Along(colors, Math.Min(age, 1));
            var tip = Color.Lerp(color, Color.White.WithAlpha(color.A), TipWhite);
            tints[i * 2] = color.WithAlpha(color.A * LeftOver(foe, places[i * 2])).Packed;
            tints[i * 2 + 1] = tip.WithAlpha(tip.A * LeftOver(foe, places[i * 2 + 1])).Packed;
        }
    }

    /// <summary>One sees a small foe through the light that lies over him: so much of it is left at this place.</summary>
    float LeftOver(CGameObject? foe, Vector3 place)
    {
        const float middle = .35f, half = .5f, least = .5f;
        if (foe is null || Camera.Main.Alive() is not { } eye)
            return 1;
        var from = eye.transform.position;
        var (body, way) = (foe.Position + Vector3.UnitY * foe.PlateHeight * middle - from, Vector3.Normalize(transform.TransformPoint(place) - from));
        var beside = (body - way * Vector3.Dot(body, way)).Length() / (foe.PlateHeight * half);
        return Math.Clamp(beside - 1 + least, least, 1);
    }
}
