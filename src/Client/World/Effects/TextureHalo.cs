namespace Vela.Client;

/// <summary>A soft light around a thing, which fades as one comes near.</summary>
public sealed class TextureHalo : Script
{
    [Authored] public Color color { get; set; } = Color.White;
    [Authored] public Texture? texture { get; set; }
    /// <summary>Half of its width, in metres.</summary>
    [Authored] public float size { get; set; } = 1;

    protected override void Enabled() => TextureHaloDraw.Add(this);
    protected override void Disabled() => TextureHaloDraw.Remove(this);

    /// <summary>The house that it belongs to, if any.</summary>
    internal MeshRenderer? House { get; private set; }

    protected override void FirstFrame()
    {
        House = transform.parent.Alive()?.Get<MeshRenderer>();
        if (Camera.Main.Alive() is { } camera)
            camera.sceneObject.GetOrAdd<TextureHaloDraw>();
    }
}

/// <summary>Draws the halos that its camera sees: all of one picture at once.</summary>
public sealed class TextureHaloDraw : Script
{
    const int Corners = 9;
    /// <summary>The middle comes so far towards the eye, in parts of the size, or the thing itself would cover it.</summary>
    const float Ahead = .333f;
    /// <summary>In sizes: farther off it is a speck.</summary>
    const float Farthest = 80;

    static readonly List<TextureHalo> halos = [];
    static readonly Vector2[] Rim = [new(-1, 0), new(-1, -1), new(0, -1), new(1, -1), new(1, 0), new(1, 1), new(0, 1), new(-1, 1)];

    sealed record Group(Texture? Texture, Mesh Mesh, MeshRenderer Renderer);

    /// <summary>What a halo's size counts here: on a small stage less than in the world.</summary>
    public float scale { get; set; } = 1;

    readonly List<Group> _groups = [];
    readonly List<(TextureHalo Halo, float Strength)> _seen = [];

    internal static void Add(TextureHalo halo) => halos.Add(halo);
    internal static void Remove(TextureHalo halo) => halos.Remove(halo);

    protected override void LateFrame()
    {
        foreach (var halo in halos)
            if (!HasGroup(halo.texture))
                _groups.Add(Make(halo.texture, sceneObject.layer));
        for (var i = _groups.Count - 1; i >= 0; i--)
            if (IsWanted(_groups[i]))
                Build(_groups[i]);
            else
            {
                DestroyNow(_groups[i].Renderer.sceneObject); // the next scene loads its own picture
                DestroyNow(_groups[i].Mesh);
                _groups.RemoveAt(i);
            }
    }

    static bool IsWanted(Group group)
    {
        foreach (var halo in halos)
            if (ReferenceEquals(halo.texture, group.Texture))
                return true;
        return false;
    }

    bool HasGroup(Texture? texture)
    {
        foreach (var group in _groups)
            if (ReferenceEquals(group.Texture, texture))
                return true;
        return false;
    }

    static Group Make(Texture? texture, int layer)
    {
        var o = new SceneObject("Halos") { layer = layer };
        var mesh = new Mesh { name = "Halos" };
        var renderer = o.Add<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial, renderer.castsShadows) = (mesh, new Material("Particles/Add") { mainTexture = texture }, false);
        return new(texture, mesh, renderer);
    }

    void Build(Group group)
    {
        var eye = transform;
        var (right, up, forward) = (eye.right, eye.up, eye.forward);
        var mask = sceneObject.Get<Camera>()?.cullingMask ?? -1; // a film may hide those who have them
        _seen.Clear();
        foreach (var halo in halos)
            if (ReferenceEquals(halo.texture, group.Texture) && (mask >> halo.sceneObject.layer & 1) != 0 && Strength(halo, eye.position, forward) * ClearView.ShownOf(halo.House) is > 0 and var strength)
                _seen.Add((halo, strength));
        group.Renderer.enabled = _seen.Count > 0;
        if (_seen.Count == 0)
            return;
        if (_seen.Count * Corners != group.Mesh.Positions.Count)
            WriteCorners(group.Mesh, _seen.Count);
        var positions = group.Mesh.Positions.Write(_seen.Count * Corners);
        var colors = group.Mesh.Colors.Write(_seen.Count * Corners);
        for (var i = 0; i < _seen.Count; i++)
        {
            var ((halo, strength), first) = (_seen[i], i * Corners);
            var (middle, size) = (halo.transform.position, halo.size * scale);
            positions[first] = middle - forward * (Ahead * size);
            for (var j = 0; j < Rim.Length; j++)
                positions[first + 1 + j] = middle + (right * Rim[j].X + up * Rim[j].Y) * size;
            colors.Slice(first, Corners).Fill((halo.color * strength).Packed);
        }
    }

    /// <summary>All of it from two sizes on, and nothing at one; in the distance it fades, too.</summary>
    static float Strength(TextureHalo halo, Vector3 eye, Vector3 forward)
    {
        var depth = Vector3.Dot(halo.transform.position - eye, forward) / halo.size;
        return Math.Min(Math.Clamp(depth - 1, 0, 1), Math.Clamp((Farthest - depth) / (Farthest / 2), 0, 1));
    }

    static void WriteCorners(Mesh mesh, int count)
    {
        var uv = mesh.Uv.Write(count * Corners);
        var triangles = mesh.WriteTriangles(count * Rim.Length * 3);
        var to = 0;
        for (var halo = 0; halo < count; halo++)
        {
            var first = halo * Corners;
            uv[first] = new(.5f);
            for (var i = 0; i < Rim.Length; i++)
            {
                uv[first + 1 + i] = (Rim[i] + Vector2.One) / 2;
                (triangles[to], triangles[to + 1], triangles[to + 2]) = ((uint)first, (uint)(first + 1 + i), (uint)(first + 1 + (i + 1) % Rim.Length));
                to += 3;
            }
        }
    }

    protected override void Destroyed()
    {
        foreach (var (_, mesh, renderer) in _groups)
        {
            if (renderer != null)
            {
                DestroyNow(renderer.sharedMaterial);
                DestroyNow(renderer.sceneObject);
            }
            DestroyNow(mesh);
        }
        _groups.Clear();
    }
}
