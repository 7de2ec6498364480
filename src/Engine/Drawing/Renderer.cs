namespace Vela.Engine;

/// <summary>
/// Something that cameras draw at a place in the order: canvases, and whatever brings its own drawing.
/// Things of one order are sorted as the renderers are.
/// </summary>
public interface IOrderedDrawing
{
    int sortingOrder { get; }
    bool IsSeenBy(Camera camera);
    void Draw(DrawContext context);

    /// <summary>How far it lies along the camera's view: among things of one order the farther one draws first.</summary>
    float DistanceFrom(Camera camera) => 0;
}

/// <summary>Draws a mesh, a trail or particles with materials.</summary>
public abstract partial class Renderer : Component
{
    PropertyBlock? _block;
    bool _ownsMaterials;

    /// <summary>One for each sub-mesh; further ones draw the last sub-mesh again.</summary>
    [Authored]
    public Material?[] sharedMaterials
    {
        get;
        set
        {
            DropOwnMaterials();
            field = value;
        }
    } = [];

    /// <summary>Orders it between canvases; higher lies in front.</summary>
    [Authored] public int sortingOrder { get; set; }
    [Authored] public bool castsShadows { get; set; } = true;
    [Authored] public bool receivesShadows { get; set; } = true;
    /// <summary>Which picture of <see cref="Atmosphere.lightmaps"/> lights it; -1 for none.</summary>
    [Authored] public int lightmapIndex { get; set; } = -1;
    /// <summary>The part of the lightmap that is its own: scale in x and y, offset in z and w.</summary>
    [Authored] public Vector4 lightmapPlace { get; set; } = new(1, 1, 0, 0);

    public Material? sharedMaterial
    {
        get => sharedMaterials.Length > 0 ? sharedMaterials[0].Alive() : null;
        set
        {
            if (sharedMaterials is not [var same] || !ReferenceEquals(same, value))
                sharedMaterials = [value];
        }
    }

    /// <summary>Its own materials: copies of the shared ones from the first call on.</summary>
    public Material?[] materials
    {
        get
        {
            if (_ownsMaterials)
                return sharedMaterials;
            sharedMaterials = Array.ConvertAll(sharedMaterials, static m => m.IsAlive() ? Copy(m) : null);
            _ownsMaterials = true;
            return sharedMaterials;
        }
    }

    public Material? material
    {
        get => materials.Length > 0 ? materials[0].Alive() : null;
        set => sharedMaterials = [value];
    }

    void DropOwnMaterials()
    {
        if (!_ownsMaterials)
            return;
        _ownsMaterials = false;
        foreach (var own in sharedMaterials)
            DestroyNow(own);
    }

    /// <summary>Values that this object has apart from its materials; null or an empty block ends them.</summary>
    public void SetBlock(PropertyBlock? block)
    {
        if (block is null || block.IsEmpty)
        {
            _block?.Clear(); // kept: whoever was lit up once will be again
            (HasOwnUniforms, _shown) = (false, null);
            return;
        }
        (_block ??= new()).CopyFrom(block);
        HasOwnUniforms = _block.Textures.Count > 0;
        _shown = _block.Vectors.TryGetValue("_Alpha", out var alpha) ? alpha.X : null;
        foreach (var name in _block.Vectors.Keys)
            HasOwnUniforms |= name is not ("_Color" or "_ShineValue" or "_Amount" or "_Alpha" or "_Cutoff" or LineColor);
    }

    /// <summary>Fills a block with what <see cref="SetBlock"/> gave.</summary>
    public void GetBlock(PropertyBlock into)
    {
        if (_block is null) into.Clear();
        else into.CopyFrom(_block);
    }

    internal PropertyBlock? Block => _block;

    /// <summary>In a block: the colour of a line around the whole object, which sets it off from what is behind it.</summary>
    public const string LineColor = "_LineColor";

    static Material? _line;
    /// <summary>What draws the line around it; none around whoever is only partly there.</summary>
    internal Material? Line => _block is { } block && block.Vectors.ContainsKey(LineColor) && _shown is null or 1 && !(block.Vectors.TryGetValue("_Amount", out var gone) && gone.X > 0)
        ? _line = _line.Alive() ?? new("Standard/Outline") : null;

    float? _shown;
    /// <summary>How much of it is there, from 0 to 1.</summary>
    internal float ShownWith(Material material) => _shown ?? material.Values.OfObject.Z;

    /// <summary>Its block changes more than what travels with each object, so it can't be drawn together with others.</summary>
    internal bool HasOwnUniforms { get => field && _block is not null; private set; }

    /// <summary>All those that show, are drawn with this shader and whose boxes reach into this one.</summary>
    public static void CollectIn(in Bounds box, string shader, List<Renderer> found) => DrawQueue.CollectIn(box, shader, found);

    /// <summary>The box around it in the world.</summary>
    public abstract Bounds bounds { get; }

    /// <summary>What kind of vertices it brings.</summary>
    internal virtual MeshKind Kind => MeshKind.Still;
    internal abstract Mesh? DrawnMesh { get; }

    /// <summary>Writes the records of what it draws, and tells their number.</summary>
    internal abstract int Write(DrawLists lists, Material material);

    /// <summary>With whom it was drawn last, for each material.</summary>
    internal Batch?[] Batches = new Batch?[1];

    protected override void Enabled() => DrawQueue.Add(this);
    protected override void Disabled() => DrawQueue.Remove(this);
    protected override void Destroyed() => DropOwnMaterials();

    /// <summary>Its place among all renderers.</summary>
    internal int Number = -1;

    private protected void Fill(ref ObjectRecord record, Material material)
    {
        var values = material.Values;
        record.Color = values.Color;
        record.Values = values.OfObject;
        if (_block is null)
            return;
        if (ReferenceEquals(material, _line))
        {
            var middle = bounds.Center;
            record.Color = _block.Vectors[LineColor];
            record.Extra = new(record.Extra.X, middle.X, middle.Y, middle.Z);
            return;
        }
        foreach (var (name, value) in _block.Vectors)
            switch (name)
            {
                case "_Color": record.Color = value; break;
                case "_ShineValue": record.Values.X = value.X; break;
                case "_Amount": record.Values.Y = value.X; break;
                case "_Alpha": record.Values.Z = value.X; break;
                case "_Cutoff": record.Values.W = value.X; break;
            }
    }
}

/// <summary>Draws a mesh where its object is. Equal meshes with equal materials are drawn together.</summary>
public class MeshRenderer : Renderer
{
    Bounds _bounds, _meshBounds;
    int _placeVersion = -1;

    [Authored] public Mesh? mesh { get; set; }

    internal override Mesh? DrawnMesh => mesh.Alive();

    public override Bounds bounds
    {
        get
        {
            if (DrawnMesh is not { } m)
                return new(transform.position, transform.position);
            var place = transform;
            ref readonly var toWorld = ref place.LocalToWorld;
            if (_placeVersion == place.Version && _meshBounds == m.bounds)
                return _bounds;
            (_placeVersion, _meshBounds) = (place.Version, m.bounds);
            return _bounds = _meshBounds.Transformed(toWorld);
        }
    }

    internal override int Write(DrawLists lists, Material material)
    {
        ref var record = ref lists.Objects.Add(1)[0];
        record.SetPlace(transform.LocalToWorld);
        record.Extra = lightmapPlace;
        Fill(ref record, material);
        return 1;
    }
}

/// <summary>
/// Draws a mesh that bones move. Bones are ordinary transforms, one for each bind pose of the mesh; an empty slot stays
/// as the mesh has it. Figures of one mesh are drawn together, each in its own pose.
/// </summary>
public sealed class SkinnedMeshRenderer : Renderer
{
    int _firstBone, _moment = -1;

    [Authored] public Mesh? mesh { get; set; }
    [Authored] public Transform?[] bones { get; set; } = [];

    /// <summary>The box that its poses stay in, around its object; without one, the mesh's.</summary>
    [Authored] public Bounds? localBounds { get; set; }
    /// <summary>The one of its bones that the box goes with; without one, the object itself.</summary>
    [Authored] public Transform? rootBone { get; set; }

    internal override Mesh? DrawnMesh => mesh.Alive();
    internal override MeshKind Kind => MeshKind.Skinned;
    public override Bounds bounds
    {
        get
        {
            var box = localBounds ?? DrawnMesh?.bounds ?? default;
            return rootBone.Alive() is { } root && Array.IndexOf(bones, root) is >= 0 and var at && at < DrawnMesh?.BindPoses.Length
                ? box.Transformed(DrawnMesh.BindPoses[at] * root.LocalToWorld) : box.Transformed(transform.LocalToWorld);
        }
    }

    internal override int Write(DrawLists lists, Material material)
    {
        if (_moment != lists.Moment)
            WriteBones(lists);
        ref var record = ref lists.Objects.Add(1)[0];
        record.Extra = new(_firstBone, 0, 0, 0);
        Fill(ref record, material);
        return 1;
    }

    void WriteBones(DrawLists lists)
    {
        _moment = lists.Moment;
        _firstBone = lists.Bones.Count;
        var poses = mesh!.BindPoses;
        var rows = lists.Bones.Add(poses.Length);
        ref readonly var still = ref transform.LocalToWorld;
        for (var i = 0; i < poses.Length; i++)
        {
            if (i < bones.Length && bones[i] is { IsDestroyed: false } bone)
                rows[i].Set(poses[i] * bone.LocalToWorld);
            else
                rows[i].Set(still);
        }
    }
}
