using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Vela.Engine;

/// <summary>A transformation as shaders read it.</summary>
[StructLayout(LayoutKind.Sequential)]
struct Rows
{
    public Vector4 X, Y, Z;

    public void Set(in Matrix4x4 m)
    {
        X = new(m.M11, m.M21, m.M31, m.M41);
        Y = new(m.M12, m.M22, m.M32, m.M42);
        Z = new(m.M13, m.M23, m.M33, m.M43);
    }

    /// <summary>By how much it makes things larger, in the direction in which it does so the most.</summary>
    public readonly float LargestScale
    {
        get
        {
            var sides = X * X + Y * Y + Z * Z;
            return MathF.Sqrt(Math.Max(sides.X, Math.Max(sides.Y, sides.Z)));
        }
    }
}

/// <summary>What shaders know of each object, in the order of Vertex.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
struct ObjectRecord
{
    public Rows Place;
    public Vector4 Color;
    /// <summary>Shine, amount, alpha, cut-off.</summary>
    public Vector4 Values;
    /// <summary>The part of the lightmap, or the number of the first bone.</summary>
    public Vector4 Extra;

    public void SetPlace(in Matrix4x4 toWorld) => Place.Set(toWorld);
}

/// <summary>The lists that shaders read of a draw's objects and bones.</summary>
sealed class DrawLists(GraphicsDevice device)
{
    public readonly CardList<ObjectRecord> Objects = new(device);
    public readonly CardList<Rows> Bones = new(device);

    /// <summary>Grows when bones may have moved; within one moment each skin writes them once.</summary>
    public int Moment => _moment;

    static int _moment; // it goes on where the window is opened anew
    int _sentBones;

    public void NextMoment()
    {
        _moment++;
        Bones.Clear();
        _sentBones = 0;
    }

    public void Send()
    {
        Objects.Send();
        if (Bones.Count != _sentBones)
            Bones.Send();
        _sentBones = Bones.Count;
    }

    public void Bind()
    {
        Objects.Bind(TextureUnits.Objects);
        Bones.Bind(TextureUnits.Bones);
    }
}

/// <summary>What must be alike for objects to be drawn together.</summary>
readonly record struct BatchKey(Mesh Mesh, int SubMesh, Material Material, MeshKind Kind, int Order, int Lightmap, bool TakesShadows, bool IsThin, bool ComesLast, Renderer? Alone)
{
    /// <summary>The same objects, not only equal ones: faster, and destroyed ones differ.</summary>
    public bool IsSame(in BatchKey o) => ReferenceEquals(Mesh, o.Mesh) && ReferenceEquals(Material, o.Material) && ReferenceEquals(Alone, o.Alone) &&
        (SubMesh, Kind, Order, Lightmap, TakesShadows, IsThin, ComesLast) == (o.SubMesh, o.Kind, o.Order, o.Lightmap, o.TakesShadows, o.IsThin, o.ComesLast);

    /// <summary>A record's own comparison would put the kind into an object each time, and figures change their mesh as they come nearer or go.</summary>
    public bool Equals(BatchKey other) => IsSame(other);
    public override int GetHashCode() => HashCode.Combine(Mesh, SubMesh, Material, (int)Kind, Order, Lightmap, (TakesShadows ? 1 : 0) + (IsThin ? 2 : 0) + (ComesLast ? 4 : 0), Alone);
}

/// <summary>Objects that are drawn together.</summary>
sealed class Batch
{
    public BatchKey Key;
    public readonly List<Renderer> Members = [];
    public float Nearest;

    /// <summary>The last pass that it was seen in; -1 once it is forgotten.</summary>
    public int Pass;

    /// <summary>All that its draws need is on the card: for itself, and for its shadow.</summary>
    public bool IsOnCard, IsShadowOnCard;
}

/// <summary>All renderers, and the way they are drawn for a camera: what it sees, in order, and equal ones together.</summary>
sealed class DrawQueue(DrawLists lists)
{
    /// <summary>From here on surfaces let others shine through and are drawn from the back to the front.</summary>
    const int FirstClearQueue = 2501;
    /// <summary>So much later come the solid things of <see cref="DrawOrder.LastLayers"/>: after all figures, and before grass.</summary>
    const int StepToLast = 100;
    /// <summary>Canvases and others that bring their own drawing stand among the clear things.</summary>
    const int DrawingQueue = 3000;
    /// <summary>Whoever wasn't drawn for so long holds meshes and pictures that may be gone from the world.</summary>
    const double SecondsToForget = 20;

    static readonly List<Renderer> Renderers = [];

    readonly Dictionary<BatchKey, Batch> _batches = [];
    /// <summary>Forgotten ones. A renderer that still refers to one looks at its pass and its key.</summary>
    readonly Stack<Batch> _spare = [];
    readonly List<Batch> _seen = [];
    readonly List<Item> _items = [];
    readonly List<Draw> _draws = [];
    readonly Frustum _frustum = new();
    static int _pass; // as renderers remember it, it goes on where the window is opened anew
    /// <summary>The pass in which it last looked for what nobody draws any more, and when that was.</summary>
    int _lookedIn;
    double _lookedAt;

    /// <summary>Where the camera is, and from how far on it sees figures as <see cref="Mesh.Far"/> has them; their shadows are those of what it sees.</summary>
    public (Vector3 Place, float Distance) Far { get; set; }

    /// <summary>Whether the sun's view was drawn for this camera.</summary>
    public bool HasShadows { get; set; }

    public static void Add(Renderer renderer)
    {
        renderer.Number = Renderers.Count;
        Renderers.Add(renderer);
    }

    public static void Remove(Renderer renderer)
    {
        if (renderer.Number < 0)
            return;
        var last = Renderers[^1];
        Renderers[renderer.Number] = last;
        last.Number = renderer.Number;
        Renderers.RemoveAt(Renderers.Count - 1);
        renderer.Number = -1;
    }

    public static void CollectIn(in Bounds box, string shader, List<Renderer> found)
    {
        foreach (var renderer in CollectionsMarshal.AsSpan(Renderers))
            if (renderer.sharedMaterials is [{ IsDestroyed: false } material, ..] && material.shader == shader
                && renderer.bounds is var own && own.Min.X < box.Max.X && own.Max.X > box.Min.X && own.Min.Z < box.Max.Z && own.Max.Z > box.Min.Z && own.Min.Y < box.Max.Y && own.Max.Y > box.Min.Y)
                found.Add(renderer);
    }

    /// <summary>Something to draw and its place in the order: a batch, one clear object, or someone's own drawing.</summary>
    readonly record struct Item(ulong Place, int Sequence, Batch? Batch, Renderer? Single, IOrderedDrawing? Drawing);

    /// <summary>Items that compared themselves would each be put into an object for it, until the compiler has made its best code.</summary>
    static readonly Comparison<Item> InOrder = static (a, b) => a.Place != b.Place ? a.Place.CompareTo(b.Place) : a.Sequence.CompareTo(b.Sequence);

    /// <summary>One call to come, with its part of the list of objects.</summary>
    record struct Draw(Batch? Batch, int First, int Count, IOrderedDrawing? Drawing);

    /// <summary>How large triangles may be for haze to be reckoned at their corners, in metres: nobody can tell the difference.</summary>
    const float MostForHaze = 6;

    /// <summary>What tells which of a shader's programs fits things that are drawn together.</summary>
    /// <param name="Fades">Some thin out, dissolve or have values that their material has not.</param>
    /// <param name="IsFine">Their triangles are small.</param>
    readonly record struct Traits(bool Fades, bool IsFine);

    Traits TraitsOf(in Draw draw)
    {
        var key = draw.Batch!.Key;
        var (fades, largest) = (key.Alone is not null, key.Kind == MeshKind.Still ? 0f : 1);
        foreach (ref readonly var thing in lists.Objects.Items.Slice(draw.First, draw.Count))
        {
            fades |= thing.Values.Y > 0 || thing.Values.Z < 1;
            if (key.Kind == MeshKind.Still)
                largest = Math.Max(largest, thing.Place.LargestScale);
        }
        return new(fades, key.Kind == MeshKind.Particles || key.Mesh.LongestEdge * largest < MostForHaze);
    }

    static ulong Place(int order, int queue, float distance, bool farFirst)
    {
        var near = BitConverter.SingleToUInt32Bits(Math.Max(distance, 0)); // grows with the distance
        return (ulong)(Math.Clamp(order, -32768, 32767) + 32768) << 48 | (ulong)Math.Clamp(queue, 0, 65535) << 32 | (farFirst ? ~near : near);
    }

    /// <summary>How large a metre of an object is in the world.</summary>
    static float HeightOf(in Matrix4x4 place) => new Vector3(place.M21, place.M22, place.M23).Length();

    /// <summary>Takes in what a view contains.</summary>
    /// <param name="shadows">Only what casts shadows, for the sun's view.</param>
    public void Collect(in Matrix4x4 view, Vector3 eye, Vector3 forward, int layers, bool shadows)
    {
        _pass++;
        _items.Clear();
        _seen.Clear();
        _frustum.Set(view);
        foreach (var renderer in CollectionsMarshal.AsSpan(Renderers))
        {
            if ((layers & 1 << renderer.Owner!.layer) == 0 || shadows && !renderer.castsShadows || renderer.DrawnMesh is not { } mesh)
                continue;
            var bounds = renderer.bounds;
            if (!_frustum.Sees(bounds))
                continue;
            if (mesh.Far is not null) // what is twice as large shows as much from twice as far
                for (var from = Far.Distance * HeightOf(renderer.transform.LocalToWorld); mesh.Far is { } coarse && Vector3.DistanceSquared(bounds.Center, Far.Place) > from * from; from *= 2)
                    mesh = coarse;
            var distance = Vector3.Dot(bounds.Center - eye, forward);
            var materials = renderer.sharedMaterials;
            for (var i = 0; i < materials.Length; i++)
                if (materials[i] is { IsDestroyed: false } material)
                    Add(renderer, mesh, i, material, distance, shadows);
            if (!shadows && renderer.Line is { } line)
                Add(renderer, mesh, materials.Length, line, distance, shadows);
        }
        foreach (var batch in _seen)
            _items.Add(new(Place(batch.Key.Order, batch.Key.Material.Queue + (batch.Key.ComesLast ? StepToLast : 0), batch.Nearest, farFirst: false), _items.Count, batch, null, null));
        if (Math.Abs(Clock.RealTime - _lookedAt) < SecondsToForget)
            return;
        ForgetUnused();
        (_lookedIn, _lookedAt) = (_pass, Clock.RealTime);
    }

    void Add(Renderer renderer, Mesh mesh, int slot, Material material, float distance, bool shadows)
    {
        var shown = !shadows && material.Shader.Passes[0].Thins ? renderer.ShownWith(material) : 1;
        var queue = shown < 1 ? Math.Max(material.Queue, FirstClearQueue) : material.Queue;
        var clear = queue >= FirstClearQueue;
        if (shadows && clear || shown <= 0 || material.Shader.IsHidden)
            return;
        var batch = BatchOf(renderer, mesh, slot, material, shown < 1);
        if (clear)
        {
            _items.Add(new(Place(renderer.sortingOrder, queue, distance, farFirst: true), _items.Count, batch, renderer, null));
            batch.Pass = _pass;
            return;
        }
        if (batch.Pass != _pass)
        {
            batch.Pass = _pass;
            batch.Members.Clear();
            batch.Nearest = distance;
            _seen.Add(batch);
        }
        batch.Nearest = Math.Min(batch.Nearest, distance);
        batch.Members.Add(renderer);
    }

    Batch BatchOf(Renderer renderer, Mesh mesh, int slot, Material material, bool isThin)
    {
        if (slot >= renderer.Batches.Length)
            Array.Resize(ref renderer.Batches, slot + 1);
        var key = new BatchKey(mesh, Math.Min(slot, Math.Max(mesh.SubMeshCount - 1, 0)), material, renderer.Kind, renderer.sortingOrder,
            renderer.lightmapIndex, renderer.receivesShadows, isThin, (DrawOrder.LastLayers & 1 << renderer.Owner!.layer) != 0, renderer.HasOwnUniforms ? renderer : null);
        ref var batch = ref renderer.Batches[slot];
        if (batch is { Pass: >= 0 } && batch.Key.IsSame(key))
            return batch;
        if (!_batches.TryGetValue(key, out batch))
        {
            _batches[key] = batch = _spare.TryPop(out var spare) ? spare : new();
            (batch.Key, batch.Pass, batch.IsOnCard, batch.IsShadowOnCard) = (key, 0, false, false);
        }
        return batch;
    }

    void ForgetUnused()
    {
        foreach (var (key, batch) in _batches)
            if (batch.Pass < _lookedIn)
            {
                (batch.Key, batch.Pass) = (default, -1); // the key would hold figures that have gone
                batch.Members.Clear();
                _batches.Remove(key);
                _spare.Push(batch);
            }
    }

    /// <summary>Puts those in who bring their own drawing.</summary>
    public void Collect(List<IOrderedDrawing> drawings, Camera camera)
    {
        foreach (var drawing in drawings)
            if (drawing.IsSeenBy(camera))
                _items.Add(new(Place(drawing.sortingOrder, DrawingQueue, drawing.DistanceFrom(camera), farFirst: true), _items.Count, null, null, drawing));
    }

    /// <summary>The sky comes after all solid things.</summary>
    public void Add(SkyDrawing sky) => _items.Add(new(Place(0, FirstClearQueue - 1, 0, farFirst: true), _items.Count, null, null, sky));

    /// <summary>Draws what was taken in, with each material's own shader or that of its shadow.</summary>
    public void DrawAll(DrawContext context, bool shadows)
    {
        _items.Sort(InOrder);
        _draws.Clear();
        lists.Objects.Clear();
        foreach (ref readonly var item in CollectionsMarshal.AsSpan(_items))
            Prepare(item);
        lists.Send();
        foreach (ref readonly var draw in CollectionsMarshal.AsSpan(_draws))
            if (draw.Drawing is { } drawing)
                Guard.Run((drawing, context), static d => d.drawing.Draw(d.context));
            else if (shadows ? draw.Batch!.IsShadowOnCard : draw.Batch!.IsOnCard)
                DrawBatch(context.Device, draw, shadows);
            else
                DrawFirst(context.Device, draw, shadows);
    }

    void Prepare(in Item item)
    {
        var first = lists.Objects.Count;
        if (item.Batch is not { } batch)
        {
            _draws.Add(new(null, 0, 0, item.Drawing));
            return;
        }
        if (item.Single is { } single)
        {
            var count = single.Write(lists, batch.Key.Material);
            if (_draws.Count > 0 && _draws[^1] is var last && last.Batch == batch)
                _draws[^1] = last with { Count = last.Count + count };
            else
                _draws.Add(new(batch, first, count, null));
            return;
        }
        foreach (var member in batch.Members)
            member.Write(lists, batch.Key.Material);
        _draws.Add(new(batch, first, lists.Objects.Count - first, null));
    }

    /// <summary>It waits for another frame when this one had enough of first draws.</summary>
    void DrawFirst(GraphicsDevice device, in Draw draw, bool shadows)
    {
        if (device.TimeForNew <= 0)
        {
            device.NewShadersLeft = -1;
            return;
        }
        var start = Stopwatch.GetTimestamp();
        DrawBatch(device, draw, shadows);
        if (device is { IsSoftware: true, TimeForNew: < double.PositiveInfinity } && !shadows && !draw.Batch!.Key.Material.Shader.Passes[0].CoversMuch)
            DrawBatch(device, draw, shadows, asFading: true); // so that the first one to come or go later holds nothing up
        device.TimeForNew -= Stopwatch.GetElapsedTime(start).TotalSeconds;
        if (device.NewShadersLeft >= 0)
            (shadows ? ref draw.Batch!.IsShadowOnCard : ref draw.Batch!.IsOnCard) = true;
    }

    void DrawBatch(GraphicsDevice device, in Draw draw, bool shadows, bool asFading = false)
    {
        if (draw.Count == 0)
            return;
        var key = draw.Batch!.Key;
        var values = key.Material.Values;
        var mesh = key.Mesh.OnCard(device);
        lists.Bind();
        var lightmap = key.Lightmap >= 0 && key.Lightmap < Atmosphere.lightmaps.Length ? Atmosphere.lightmaps[key.Lightmap].Alive() : null;
        if (lightmap is not null)
            device.Bind(TextureUnits.Lightmap, lightmap);
        var lighting = (lightmap is null ? Lighting.Plain : Lighting.Lightmap) | (HasShadows && key.TakesShadows && !key.Material.HasKeyword("CHEAP_LIGHTING") ? Lighting.Shadows : Lighting.Plain);
        var passes = shadows ? key.Material.Shader.ShadowPasses : key.Material.Shader.Passes;
        var traits = device.IsSoftware && !shadows ? TraitsOf(draw) : new(Fades: true, IsFine: false); // a card doesn't mind
        traits = traits with { Fades = traits.Fades || asFading };
        if (traits.IsFine)
            lighting |= Lighting.HazeOfCorners;
        for (var i = 0; i < passes.Length; i++)
        {
            var keywords = traits.Fades ? ShaderPass.AnyKeywords : values.Keywords(i);
            if (!passes[i].IsReady(device, key.Kind, lighting, ref keywords))
                break;
            var program = passes[i].Program(device, key.Kind, lighting, keywords);
            values.Apply(device, program, key.Alone?.Block);
            program.Set("firstObject", draw.First);
            var state = shadows ? passes[i].State : values.State(i);
            if (key.IsThin) // first how near it is, and then its colour: so nothing of it shines through itself
            {
                device.Apply(state with { ColorWrite = false });
                mesh.Draw(key.SubMesh, draw.Count);
                state = state with { Source = BlendFactor.SourceAlpha, Target = BlendFactor.OneMinusSourceAlpha };
            }
            device.Apply(state);
            mesh.Draw(key.SubMesh, draw.Count);
        }
    }
}
