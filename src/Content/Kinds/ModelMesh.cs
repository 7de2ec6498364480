using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>
/// Builds a mesh of simple bodies, each with a <c>color</c> or two, from its foot to its head; <c>shade</c> makes that darker or lighter. A body that lies, as beasts have it, may have a
/// <c>back</c>: how much darker its last colour gets there, and all of them then go up to it from the belly. <c>box</c> and <c>prism</c>
/// stand on their place, and <c>top</c> makes them narrower or wider there; <c>ball</c> lies around it; <c>lathe</c> turns
/// <c>points</c> (radius and height, from the foot up) around its axis; <c>loft</c> goes through <c>rings</c> (half its width, half its
/// depth, height, and how far ahead), open at its ends, <c>bare</c> without the side that looks ahead, where it lies on something, and <c>folds</c> says for each ring how deep cloth falls in there, as a share of its width; <c>feather</c> stands on its tip, is seen from behind only, and its
/// <c>size</c> says how wide and long it is and how far its quill stands out; <c>field</c> is even ground in patches between its two colours;
/// <c>group</c> moves several together. What reaches over the joint of its bone goes over to the bone above it, as skin does: <c>bend</c> says how far from
/// the joint that begins.
/// </summary>
public sealed partial class ModelMesh
{
    public static readonly string[] Shapes = ["box", "prism", "ball", "lathe", "loft", "feather", "field", "group"];

    readonly List<Vector3> _positions = [];
    readonly List<uint> _colors = [], _corners = [];
    readonly List<BoneWeight> _bones = [];
    readonly List<Color[]> _palette = [];
    readonly List<(int Row, float Share)> _places = []; // of each corner's colour in the palette

    /// <summary>The corners of soft bodies, from one to another.</summary>
    readonly List<(int From, int To)> _soft = [];

    /// <summary>Behind the name of a mesh: what of it nobody walks through.</summary>
    public const string Solid = "-solid";

    public List<Matrix4x4> BindPoses { get; } = [];
    public int Count => _positions.Count;
    public Bounds Bounds => _positions.Aggregate(new Bounds(_positions[0], _positions[0]), static (box, p) => box.With(p));

    /// <summary>From the element to the one that holds it.</summary>
    public static Matrix4x4 PlaceOf(Element element, bool take)
    {
        Vector3 Read(string name, float otherwise)
        {
            var place = element.Attributes.GetValueOrDefault(name);
            var numbers = element.Take(name, 3, [otherwise, otherwise, otherwise]);
            if (!take && place.Value is not null)
                element.Attributes[name] = place;
            return new(numbers);
        }
        return Matrix4x4.CreateScale(Read("scale", 1)) * Matrix4x4.CreateFromQuaternion(Rotation.FromEuler(Read("turn", 0))) *
               Matrix4x4.CreateTranslation(Read("at", 0));
    }

    /// <param name="bone">What moves it, by its place in the skin; -1 for none.</param>
    public void Add(Element shape, Matrix4x4 place, int bone, string color = "#FFFFFF", Joint? joint = null, float shade = 1)
    {
        place = PlaceOf(shape, take: true) * place;
        color = shape.Take("color", color);
        shade *= shape.Take("shade", 1f);
        var (first, isSoft) = (_positions.Count, shape.Take("soft") == "true");
        if (shape.Kind == "group")
        {
            foreach (var child in shape.Children)
                Add(child, place, bone, color, joint, shade);
            shape.CheckAllRead();
            if (isSoft)
                _soft.Add((first, _positions.Count));
            return;
        }
        Color[] colors = [.. color.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(word =>
            Color.TryParse(word, out var c) ? (c * shade).WithAlpha(c.A) : throw shape.Error($"\"{word}\" is no colour"))];
        var back = shape.Take("back", 0f);
        var body = new Body(TakeForm(shape), back > 0 ? [.. colors, (colors[^1] * back).WithAlpha(colors[^1].A)] : [colors[0], colors[^1]], place, bone, joint, HasBack: back > 0);
        shape.CheckAllRead();
        Add(body);
        if (isSoft)
            _soft.Add((first, _positions.Count));
    }

    /// <summary>A body by itself, before it comes to its place.</summary>
    sealed record Body(Action<ModelMesh> Make, Color[] Colors, Matrix4x4 Place, int Bone, Joint? Joint, bool HasBack);

    /// <summary>Where a bone hangs from the one above it, which moves the skin there, too.</summary>
    /// <param name="Above">Its place in the skin.</param>
    /// <param name="ToBone">From the model to the bone that hangs there.</param>
    /// <param name="Bend">Half the height of the skin that both move.</param>
    public sealed record Joint(int Above, Matrix4x4 ToBone, float Bend)
    {
        public BoneWeight At(Vector3 corner, int bone)
        {
            var share = (byte)(Math.Clamp(.5f + Vector3.Transform(corner, ToBone).Y / Bend / 2, 0, 1) * 255);
            return share == 0 ? new(bone) : share == 255 ? new(Above) : new((ushort)bone, (ushort)Above, 0, 0, (byte)(255 - share), share, 0, 0);
        }
    }

    readonly List<Body> _bodies = [];
    /// <summary>How large each of them looks at most.</summary>
    readonly List<float> _areas = [];

    void Add(Body body)
    {
        _bodies.Add(body);
        var (first, size) = (_positions.Count, new Vector3(body.Place.M11, body.Place.M12, body.Place.M13).Length());
        _trifle = _tolerance / Math.Max(size, 1e-3f);
        body.Make(this);
        Paint(body.Colors, first, body.HasBack);
        for (var i = first; i < _positions.Count; i++)
        {
            _positions[i] = Vector3.Transform(_positions[i], body.Place);
            if (body.Bone >= 0)
                _bones.Add(body.Joint?.At(_positions[i], body.Bone) ?? new(body.Bone));
        }
        var extent = _positions.Skip(first).Aggregate(new Bounds(_positions[first], _positions[first]), static (box, p) => box.With(p)).Size;
        _areas.Add(Math.Max(extent.X * extent.Y, Math.Max(extent.Y * extent.Z, extent.Z * extent.X)));
    }

    static Action<ModelMesh> TakeForm(Element shape)
    {
        switch (shape.Kind)
        {
            case "box":
                var (box, upper) = (shape.Take("size", 3, [1, 1, 1]), shape.Take("top", 2, [1, 1]));
                return mesh => mesh.AddBox(box, upper);
            case "prism":
                var (radius, height, top, corners) = (shape.Take("radius", .5f), shape.Take("height", 1f), shape.Take("top", 1f), (int)shape.Take("sides", 6f));
                return mesh => mesh.AddRings([new(radius, 0), new(radius * top, height)], corners);
            case "ball":
                var (size, rings, sides) = (shape.Take("radius", .5f), (int)shape.Take("rings", 5f), (int)shape.Take("sides", 8f));
                return mesh => mesh.AddBall(size, rings, sides);
            case "lathe":
                var (points, around) = (shape.Take("points", 0, []), (int)shape.Take("sides", 8f));
                return mesh => mesh.AddRings([.. points.Chunk(2).Select(static p => new Vector2(p[0], p[^1]))], around);
            case "loft":
                var numbers = shape.Take("rings", 0, []);
                if (numbers.Length is < 8 || numbers.Length % 4 != 0)
                    throw shape.Error("it needs two rings or more, of four numbers each");
                var inRing = (int)shape.Take("sides", 8f);
                var (folds, isBare) = (shape.Take("folds", 0, []), shape.Take("bare") == "true");
                if (folds.Length > 0 && (folds.Length != numbers.Length / 4 || inRing % 2 != 0))
                    throw shape.Error("folds need a number for each ring, and an even number of sides");
                return mesh => mesh.AddLoft([.. numbers.Chunk(4).Select(static r => new Vector4(r))], inRing, folds, isBare);
            case "feather":
                var feather = shape.Take("size", 3, [.1f, .3f, .01f]);
                return mesh => mesh.AddFeather(feather[0] / 2, feather[1], feather[2]);
            case "field":
                var (wide, cells) = (shape.Take("size", 10f), (int)shape.Take("cells", 10f));
                return mesh => mesh.AddField(wide, cells);
            default:
                throw shape.Error($"a {shape.Kind} is no body");
        }
    }

    void AddBall(float size, int rings, int sides)
    {
        rings = Fewest(rings, size, MathF.PI / 2);
        AddRings([.. Enumerable.Range(0, rings + 1).Select(i => new Vector2(MathF.Sin(MathF.PI * i / rings), -MathF.Cos(MathF.PI * i / rings)) * size)], sides);
    }

    void AddBox(float[] size, float[] top)
    {
        var first = (uint)_positions.Count;
        foreach (var (y, sx, sz) in new[] { (0f, 1f, 1f), (size[1], top[0], top[1]) })
            foreach (var (x, z) in new[] { (-1, -1), (-1, 1), (1, 1), (1, -1) })
                _positions.Add(new(x * sx * size[0] / 2, y, z * sz * size[2] / 2));
        uint[] corners = [0, 4, 7, 0, 7, 3, 3, 7, 6, 3, 6, 2, 2, 6, 5, 2, 5, 1, 1, 5, 4, 1, 4, 0, 4, 5, 6, 4, 6, 7, 3, 2, 1, 3, 1, 0];
        for (var i = 0; i < corners.Length; i += 3)
            AddTriangle(first + corners[i], first + corners[i + 1], first + corners[i + 2]); // a feather has no sides
    }

    void AddFeather(float half, float length, float quill)
    {
        const float broadest = .2f, root = .7f;
        if (quill <= _trifle)
            quill = 0;
        var first = (uint)_positions.Count;
        _positions.AddRange([new(0, 0, 0), new(-half, length * broadest, 0), new(half, length * broadest, 0), new(-half * root, length, 0), new(half * root, length, 0),
            new(0, length * broadest, -quill), new(0, length, -quill)]);
        uint[] corners = quill == 0 ? [0, 1, 2, 1, 3, 4, 1, 4, 2] : [0, 1, 5, 0, 5, 2, 1, 3, 6, 1, 6, 5, 5, 6, 4, 5, 4, 2];
        for (var i = 0; i < corners.Length; i += 3)
            AddTriangle(first + corners[i], first + corners[i + 1], first + corners[i + 2]);
    }

    void AddField(float size, int cells)
    {
        var first = (uint)_positions.Count;
        var random = new Random(3);
        var cell = size / cells;
        for (var z = 0; z <= cells; z++)
            for (var x = 0; x <= cells; x++)
            {
                // Corners stand a little out of line, or the patches would look laid by a mason.
                var inside = x % cells != 0 && z % cells != 0 ? cell * .35f : 0;
                _positions.Add(new(x * cell - size / 2 + (random.NextSingle() * 2 - 1) * inside, 0, z * cell - size / 2 + (random.NextSingle() * 2 - 1) * inside));
            }
        for (var z = 0; z < cells; z++)
            for (var x = 0; x < cells; x++)
            {
                var corner = (uint)(first + z * (cells + 1) + x);
                var above = (uint)(corner + cells + 1);
                _corners.AddRange([corner, above, above + 1, corner, above + 1, corner + 1]);
            }
    }

    /// <summary>Rings of corners around the axis, from the foot up; the ends are closed.</summary>
    void AddRings(IReadOnlyList<Vector2> rings, int sides) =>
        AddLoft([.. rings.Prepend(new(0, rings[0].Y)).Append(new(0, rings[^1].Y)).Select(static r => new Vector4(r.X, r.X, r.Y, 0))], sides);

    /// <summary>Rings of corners, each joined to the next.</summary>
    /// <param name="folds">How deep every second corner lies, the one in front among them; none for a smooth body.</param>
    /// <param name="isBare">Without the last side.</param>
    void AddLoft(Vector4[] rings, int sides, float[]? folds = null, bool isBare = false)
    {
        var fewest = Fewest(sides, rings.Max(static ring => Math.Max(ring.X, ring.Y)), MathF.PI);
        if (fewest < sides)
        {
            // With fewer corners it is as stout as before.
            static float Area(int corners) => corners * MathF.Sin(MathF.Tau / corners);
            var wider = MathF.Sqrt(Area(sides) / Area(fewest));
            rings = Array.ConvertAll(rings, ring => ring with { X = ring.X * wider, Y = ring.Y * wider });
            (sides, folds) = (fewest, null);
        }
        var isFolded = folds is { Length: > 0 };
        var first = (uint)_positions.Count;
        foreach (var (i, ring) in rings.Index())
            for (var side = 0; side < sides; side++)
            {
                var (sin, cos) = MathF.SinCos((isFolded ? side : side + .5f) / sides * MathF.Tau);
                var share = isFolded && side % 2 == 0 ? 1 - folds![i] : 1;
                _positions.Add(new(ring.X * share * sin, ring.Z, ring.Y * share * cos + ring.W));
            }
        for (var ring = 0; ring + 1 < rings.Length; ring++)
            for (var side = 0; side < (isBare ? sides - 1 : sides); side++)
            {
                var (low, high) = ((uint)(first + ring * sides), (uint)(first + (ring + 1) * sides));
                var (here, next) = ((uint)side, (uint)((side + 1) % sides));
                AddTriangle(high + next, high + here, low + here);
                AddTriangle(high + next, low + here, low + next);
            }
    }

    void AddTriangle(uint a, uint b, uint c)
    {
        var (pa, pb, pc) = (_positions[(int)a], _positions[(int)b], _positions[(int)c]);
        if (Vector3.Cross(pb - pa, pc - pa).LengthSquared() > 1e-12f)
            _corners.AddRange([a, b, c]);
    }

    void Paint(Color[] colors, int first, bool hasBack)
    {
        var heights = _positions.Skip(first).Select(p => hasBack ? -p.Z : p.Y).ToArray();
        var random = new Random(5);
        var (foot, head) = (heights.Min(), heights.Max());
        if (_palette.FindIndex(known => known.AsSpan().SequenceEqual(colors)) is var row && row < 0)
        {
            row = _palette.Count;
            _palette.Add(colors);
        }
        foreach (var height in heights)
        {
            var share = head > foot ? (height - foot) / (head - foot) : random.NextSingle();
            _colors.Add(Fade(colors, share).Packed);
            _places.Add((row, share));
        }
    }

    static Color Fade(Color[] colors, float share)
    {
        var steps = colors.Length - 1;
        var step = Math.Min((int)(share * steps), steps - 1);
        return Color.Lerp(colors[step], colors[step + 1], share * steps - step);
    }

    /// <summary>All its colours as a picture, for those who keep none at its corners: a line for each row that fades into each other.</summary>
    public Texture Palette()
    {
        var pixels = new byte[_palette.Count * PaletteWidth * 4];
        for (var i = 0; i < _palette.Count * PaletteWidth; i++)
            BitConverter.TryWriteBytes(pixels.AsSpan(i * 4), Fade(_palette[i / PaletteWidth], i % PaletteWidth / (PaletteWidth - 1f)).Packed);
        return new(PaletteWidth, _palette.Count, pixels);
    }

    const int PaletteWidth = 16;

    /// <summary>Where each corner has its colour in the palette; the whole part of u says which of several palettes it is.</summary>
    Vector2[] PlacesInPalette(int palette) =>
        [.. _places.Select(p => new Vector2(palette + (.5f + p.Share * (PaletteWidth - 1)) / PaletteWidth, 1 - (p.Row + .5f) / _palette.Count))];

    /// <summary>The mesh without its soft bodies; none where there are none.</summary>
    public byte[]? WriteSolid()
    {
        if (_soft.Count == 0)
            return null;
        var mesh = new Mesh();
        mesh.Positions.Set(_positions.ToArray());
        mesh.SetTriangles([.. _corners.Where(corner => !_soft.Exists(soft => corner >= soft.From && corner < soft.To))]);
        using var file = new MemoryStream();
        mesh.Write(file);
        return file.ToArray();
    }

    /// <param name="palette">Its number, for a mesh that can be merged with others.</param>
    public byte[] Write(int? palette = null)
    {
        var mesh = ToMesh(palette);
        if (_bones.Count > 0)
            AddFar(mesh, palette);
        using var file = new MemoryStream();
        mesh.Write(file);
        return file.ToArray();
    }

    public Mesh ToMesh(int? palette)
    {
        var mesh = new Mesh { BindPoses = [.. BindPoses] };
        mesh.Positions.Set(_positions.ToArray());
        mesh.Colors.Set(_colors.ToArray());
        mesh.Uv2.Set(_lightPlaces.ToArray());
        if (palette is { } number)
            mesh.Uv.Set(PlacesInPalette(number));
        mesh.BoneWeights.Set(_bones.ToArray());
        mesh.SetTriangles(_corners.ToArray());
        return mesh;
    }
}
