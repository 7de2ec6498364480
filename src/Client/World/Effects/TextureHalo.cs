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
    const float Farthest = 70;

    static readonly List<TextureHalo> halos = [];
    static readonly Vector2[] Rim = [new(-1, 0), new(-1, -1), new(0, -1), new(1, -1), new(1, 0), new(1, 1), new(0, 1), new(-1, 1)];

    sealed record Group(Texture? Texture, Mesh Mesh, MeshRenderer Renderer);

    readonly List<Group> _groups = [];
    readonly List<(TextureHalo Halo, float Strength)> _seen = [];

    internal static void Add(TextureHalo halo) => halos.Add(halo);
    internal static void Remove(TextureHalo halo) => halos.Remove(halo);

    protected override void LateFrame()
    {
        foreach (var halo in halos)
            if (!HasGroup(halo.texture))
                _groups.Add(Make(halo.texture));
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

    static Group Make(Texture? texture)
    {
        var o = new SceneObject("Halos");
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
            if (ReferenceEquals(halo.texture, group.Texture) && (mask >> halo.sceneObject.layer & 1) != 0 && Strength(halo, eye.position, forward) * OutOfTheWay(halo, eye.position) is > 0 and var strength)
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
            var middle = halo.transform.position;
            positions[first] = middle - forward * (Ahead * halo.size);
            for (var j = 0; j < Rim.Length; j++)
                positions[first + 1 + j] = middle + (right * Rim[j].X + up * Rim[j].Y) * halo.size;
            colors.Slice(first, Corners).Fill((halo.color * strength).Packed);
        }
    }

    /// <summary>All of it from two sizes on, and nothing at one; in the distance it fades, too.</summary>
    static float Strength(TextureHalo halo, Vector3 eye, Vector3 forward)
    {
        var depth = Vector3.Dot(halo.transform.position - eye, forward);
        return Math.Min(Math.Clamp(depth / halo.size - 1, 0, 1), Math.Clamp((Farthest - depth) / (Farthest / 2), 0, 1));
    }

    /// <summary>A house that hides whom the eye follows thins out, and the light of its windows goes with it: the shader "Scene/SeeThrough" reckons alike.</summary>
    static float OutOfTheWay(TextureHalo halo, Vector3 eye)
    {
        var followed = ShaderValues.GetVector("followed");
        var (way, here) = (followed.AsVector3() - eye, halo.transform.position - eye);
        var far = way.Length();
        var along = Vector3.Dot(here, way) / far;
        if (followed.W <= 0 || along < .1f)
            return 1;
        var aside = (here - way * (along / far)).Length() * far / along;
        along *= WallsBefore(halo, eye, halo.transform.position).Begin;
        if (along > far - Math.Min(followed.W, 1.5f))
            return 1;
        var (begin, end) = WallsBefore(halo, eye, followed.AsVector3());
        var middle = halo.House.Alive() is { } house ? Vector3.Dot(house.bounds.Center - eye, way) / far : along;
        var near = Math.Clamp(Math.Max((.75f - middle / far) / .4f, (end - begin) * far / 1.5f), 0, 1);
        return Math.Clamp((aside / (followed.W * (1 + 4 * near)) - .5f) / .8f, 0, 1);
    }

    /// <summary>Where on the way from the eye the walls of its house begin and end, from 0 to 1; at 1 both when they aren't in between.</summary>
    static (float Begin, float End) WallsBefore(TextureHalo halo, Vector3 eye, Vector3 place)
    {
        if (halo.House.Alive() is not { } house || house.sharedMaterial.Alive()?.GetVector("_Walls").AsVector3() is not { Y: > 0 } walls)
            return (1, 1);
        var toHouse = house.transform.WorldToLocal;
        var from = Vector3.Transform(eye, toHouse);
        var way = Vector3.Transform(place, toHouse) - from + new Vector3(1e-5f);
        var (low, high) = ((walls * new Vector3(-1, 0, -1) - from) / way, (walls - from) / way);
        var (into, outOf) = (Vector3.Min(low, high), Vector3.Max(low, high));
        var first = Math.Max(Math.Max(into.X, into.Y), Math.Max(into.Z, 0));
        var last = Math.Min(Math.Min(outOf.X, outOf.Y), Math.Min(outOf.Z, 1));
        return first < last ? (first, last) : (1, 1);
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
