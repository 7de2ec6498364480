namespace Vela.Client;

/// <summary>Boxes full of falling rain, side by side. They share a few meshes that were made with the template.</summary>
public sealed class EffectRainManager : Script
{
    const float WidthOfSize = .215f;

    /// <summary>A box that has fallen below this height goes up again.</summary>
    [Authored] public float minYPosition { get; set; }
    [Authored] public int numberOfParticles { get; set; } = 400;
    /// <summary>Metres along each side of a box, and its height.</summary>
    [Authored] public float areaSize { get; set; } = 40;
    [Authored] public float areaHeight { get; set; } = 15;
    /// <summary>Metres a second.</summary>
    [Authored] public float fallingSpeed { get; set; } = 23;
    /// <summary>Half the length of a streak, and by how much some are longer.</summary>
    [Authored] public float particleSize { get; set; } = .2f;
    [Authored] public float flakeRandom { get; set; } = .1f;
    [Authored] public Mesh?[] preGennedMeshes { get; set; } = [];

    int preGennedIndex;

    public Mesh? GetPreGennedMesh() => preGennedMeshes.Length == 0 ? null : preGennedMeshes[preGennedIndex++ % preGennedMeshes.Length].Alive();

    /// <summary>Streaks by chance, as somebody sees them who looks ahead. The shader turns them to whoever looks.</summary>
    public Mesh CreateMesh(Random random)
    {
        var quads = new Quads(numberOfParticles);
        for (var i = 0; i < numberOfParticles; i++)
        {
            var middle = new Vector3(areaSize * (random.NextSingle() - .5f), areaHeight * random.NextSingle(), areaSize * (random.NextSingle() - .5f));
            var side = Vector3.UnitX * particleSize * WidthOfSize;
            var up = Vector3.UnitY * (particleSize + random.NextSingle() * flakeRandom);
            quads.Add(middle - side - up, middle + side - up, middle + side + up, middle - side + up, new(4 * random.Next(-2, 2), random.Next(-1, 1)));
        }
        return quads.Make();
    }
}

/// <summary>
/// One box of rain. Boxes that share a patch of ground fall as long as anything above it is seen: by itself, one that has
/// gone up out of sight would never come down.
/// </summary>
public sealed class EffectRainBox : Script
{
    /// <summary>In sizes of its streaks. Farther rain is finer than a pixel.</summary>
    const float SeenWithin = 125;

    float cachedMinY, cachedAreaHeight, cachedFallingSpeed, _seenWithin;
    MeshRenderer? _rain;

    protected override void FirstFrame()
    {
        if (transform.parent.Alive()?.Get<EffectRainManager>() is not { } manager)
            return;
        _rain = Get<MeshRenderer>();
        if (_rain != null)
            _rain.mesh = manager.GetPreGennedMesh();
        (cachedMinY, cachedAreaHeight, cachedFallingSpeed, _seenWithin) = (manager.minYPosition, manager.areaHeight, manager.fallingSpeed, manager.particleSize * SeenWithin);
    }

    protected override void Frame()
    {
        if (_rain.Alive() is not { bounds: var box } rain || Camera.Main.Alive()?.transform.position is not { } eye)
            return;
        rain.enabled = MathUtils.Distance2DLessEqual(Vector3.Clamp(eye, box.Min, box.Max), eye, _seenWithin);
        if (!rain.enabled || !Camera.IsSeen(new(box.Min with { Y = cachedMinY }, box.Max with { Y = cachedMinY + 2 * cachedAreaHeight }), sceneObject.layer))
            return;
        var y = transform.position.Y - cachedFallingSpeed * Clock.Delta;
        if (cachedMinY > y + cachedAreaHeight)
            y += 2 * cachedAreaHeight;
        transform.position = transform.position with { Y = y };
    }
}

/// <summary>Four-cornered faces that make a mesh.</summary>
sealed class Quads(int count)
{
    static readonly Vector2[] Corners = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];

    readonly List<Vector3> _places = new(count * 4);
    readonly List<Vector2> _chances = new(count * 4);

    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector2 chance)
    {
        _places.AddRange([a, b, c, d]);
        _chances.AddRange([chance, chance, chance, chance]);
    }

    public Mesh Make()
    {
        var mesh = new Mesh();
        var corners = mesh.WriteTriangles(_places.Count / 4 * 6);
        for (uint i = 0, at = 0; i < _places.Count; i += 4)
            foreach (var corner in (ReadOnlySpan<uint>)[0, 1, 2, 0, 2, 3])
                corners[(int)at++] = i + corner;
        mesh.Positions.Set([.. _places]);
        mesh.Normals.Set([.. _places.Select(static _ => -Vector3.UnitZ)]);
        mesh.Uv.Set([.. _places.Select(static (_, i) => Corners[i % 4])]);
        mesh.Uv2.Set([.. _chances]);
        return mesh;
    }
}
