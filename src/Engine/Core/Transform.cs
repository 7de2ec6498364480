/*
 * Keeps an object's local position, rotation and scale, and works out its place in the world only
 * when someone asks. Setters store the value and call MarkStale, which flags this transform and
 * all below it; reading a world value calls Refresh, which brings the parents up to date first and
 * then combines them with the local values. The rule behind it is that below a stale transform
 * everything is stale, so code that changes a local value or a parent must keep it. SetParent,
 * Leave and AdoptSilently change both ends of a link, the child's parent and the parent's list,
 * together.
 */
namespace Vela.Engine;

/// <summary>The place of an object: position, rotation and scale within its parent, and its children in order.</summary>
public class Transform : Component
{
    /// <summary>
    /// Shared by transforms that never had a child, so nothing may be added to it. Code that adds
    /// makes a list in _children first.
    /// </summary>
    static readonly List<Transform> NoChildren = [];

    Vector3 _position, _scale = Vector3.One;
    Quaternion _rotation = Quaternion.Identity, _worldRotation = Quaternion.Identity;
    Matrix4x4 _world = Matrix4x4.Identity;
    /// <summary>
    /// True from the start, so the first read computes the matrix, and a new transform can be
    /// adopted without being marked.
    /// </summary>
    bool _stale = true;
    List<Transform>? _children;

    /// <summary>Grows each time the place in the world may have changed.</summary>
    public int Version { get; private set; }

    /// <summary>Rays hit something of this object, so they must know when it moves.</summary>
    internal bool IsHit { get; set; }

    internal List<Transform> Children => _children ?? NoChildren;
    public int childCount => Children.Count;
    public Transform? parent { get; private set; }
    public Transform root => parent?.root ?? this;
    public Transform GetChild(int index) => Children[index];

    [Authored]
    public virtual Vector3 localPosition
    {
        get => _position;
        set
        {
            // An equal value costs nothing: the tree below stays fresh and Version stands still.
            if (_position == value)
                return;
            _position = value;
            MarkStale();
        }
    }

    [Authored]
    public Quaternion localRotation
    {
        get => _rotation;
        set
        {
            if (_rotation == value)
                return;
            _rotation = value;
            MarkStale();
        }
    }

    [Authored]
    public Vector3 localScale
    {
        get => _scale;
        set
        {
            if (_scale == value)
                return;
            _scale = value;
            MarkStale();
        }
    }

    /// <summary>All three at once: for animation, which moves thousands of bones.</summary>
    public void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        (_position, _rotation, _scale) = (position, rotation, scale);
        MarkStale();
    }

    public Vector3 localEulerAngles
    {
        get => Rotation.ToEuler(_rotation);
        set => localRotation = Rotation.FromEuler(value);
    }

    public Vector3 eulerAngles
    {
        get => Rotation.ToEuler(rotation);
        set => rotation = Rotation.FromEuler(value);
    }

    public Vector3 position
    {
        get => LocalToWorld.Translation;
        // Goes through localPosition, which a subclass may override, rather than straight to the
        // field.
        set => localPosition = parent is { } p ? p.InverseTransformPoint(value) : value;
    }

    public Quaternion rotation
    {
        get
        {
            Refresh();
            return _worldRotation;
        }
        // Refresh computes world = parent * local, so local = inverse of parent * world.
        // Normalizing keeps rounding errors from adding up over many calls.
        set => localRotation = parent is { } p ? Quaternion.Normalize(Quaternion.Inverse(p.rotation) * value) : value;
    }

    /// <summary>The scale as seen from the world; with turned and unevenly scaled parents only near the truth.</summary>
    public Vector3 lossyScale
    {
        // The matrix is scale times rotation, so multiplying by the opposite rotation leaves the
        // scale on the diagonal: a scale of (2, 3, 4) under any turn gives back 2, 3, 4. Under the
        // conditions named above, something remains beside the diagonal and is dropped.
        get
        {
            var unturned = LocalToWorld * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(rotation));
            return new(unturned.M11, unturned.M22, unturned.M33);
        }
    }

    public Vector3 forward { get => Vector3.Transform(Vector3.UnitZ, rotation); set => rotation = Rotation.Look(value); }
    public Vector3 right => Vector3.Transform(Vector3.UnitX, rotation);
    public Vector3 up => Vector3.Transform(Vector3.UnitY, rotation);

    /// <summary>
    /// Hands out a reference to the field, not a copy: one that is kept will show other values
    /// after a later refresh.
    /// </summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            Refresh();
            return ref _world;
        }
    }

    /// <summary>
    /// A matrix with a scale of 0 has no inverse; then points come back from InverseTransformPoint
    /// unchanged.
    /// </summary>
    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : Matrix4x4.Identity;

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);
    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);
    public Vector3 TransformDirection(Vector3 local) => Vector3.Transform(local, rotation);
    public Vector3 InverseTransformDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Conjugate(rotation));

    public void LookAt(Vector3 point) => rotation = Rotation.Look(point - position);
    public void Translate(Vector3 local) => position += TransformDirection(local);

    public int siblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings)
                return;
            // Removing comes first, so the index counts among the others: of 4 siblings 3 remain,
            // and int.MaxValue is clamped to 3, the last place. An object without a parent ignores
            // the call.
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            parent!.ChildrenChanged();
        }
    }

    List<Transform>? Siblings => parent?._children;

    public void SetAsFirstSibling() => siblingIndex = 0;
    public void SetAsLastSibling() => siblingIndex = int.MaxValue;

    /// <summary>Goes below another object, or to none. Keeps its place in the world, or else its local values.</summary>
    public void SetParent(Transform? newParent, bool keepWorld = true)
    {
        if (newParent == parent)
            return;
        // A ring of parents would make Refresh, root and the loops upwards run without end. The
        // walk starts at the new parent itself, so an object can't become its own parent either.
        for (var t = newParent; t is not null; t = t.parent)
            if (t == this)
                throw new InvalidOperationException($"{name} can't go below itself.");
        // Must be read before the parent changes, as these values are worked out through the old
        // one.
        var (p, r, s) = keepWorld ? (position, rotation, lossyScale) : default;
        var before = parent;
        before?._children!.Remove(this);
        parent = newParent.Alive();
        if (parent is not null)
            (parent._children ??= []).Add(this);
        if (keepWorld)
        {
            position = p;
            rotation = r;
            // A world scale of 6 below a parent of scale 2 becomes a local scale of 3.
            var outer = parent?.lossyScale ?? Vector3.One;
            localScale = new(Ratio(s.X, outer.X), Ratio(s.Y, outer.Y), Ratio(s.Z, outer.Z));
        }
        // The setters above skip equal values, and a plain call stops at a transform that is stale
        // already. Force takes the change of parent through the whole tree below and raises
        // Version there.
        MarkStale(force: true);
        before?.ChildrenChanged();
        parent?.ChildrenChanged();
        sceneObject.ParentChanged(before, parent);
    }

    /// <summary>
    /// Below a parent squeezed to nearly 0 no local scale could restore the old one, so it is kept
    /// undivided instead of growing towards infinity.
    /// </summary>
    static float Ratio(float a, float b) => MathF.Abs(b) < 1e-9f ? a : a / b;

    /// <summary>A child by path ("Frame/Title"), inactive ones too. Blanks belong to names; a "/" at the end says nothing.</summary>
    public Transform? Find(string path)
    {
        var at = this;
        foreach (var range in path.AsSpan().TrimEnd('/').Split('/'))
        {
            // The ranges come from the trimmed path but fit the full one, since only its end was
            // cut. Empty steps are passed over, so "Frame//Title" finds the same as "Frame/Title".
            var step = path.AsSpan()[range];
            if (step is "..")
                at = at.parent;
            else if (!step.IsEmpty)
                at = at.Child(step);
            if (at is null)
                return null;
        }
        // Only "" and "/" mean this object itself; another path that ends where it began, such as
        // "//", counts as not found.
        return at == this && path.Length > 0 && path != "/" ? null : at;
    }

    Transform? Child(ReadOnlySpan<char> name)
    {
        foreach (var child in Children)
            if (name.SequenceEqual(child.name))
                return child;
        return null;
    }

    /// <summary>The first object of a name below this one, depth first, inactive ones too.</summary>
    public Transform? FindDeep(string name)
    {
        foreach (var child in Children)
        {
            if (child.name == name)
                return child;
            if (child.FindDeep(name) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>
    /// An object counts as below itself, since the walk starts here.
    /// </summary>
    public bool IsBelow(Transform other)
    {
        for (var t = this; t is not null; t = t.parent)
            if (ReferenceEquals(t, other))
                return true;
        return false;
    }

    /// <summary>The local position may follow from more than one value, as in a rectangle with anchors.</summary>
    private protected virtual Vector3 PlaceInParent() => _position;

    /// <summary>Children came, went or changed order.</summary>
    private protected virtual void ChildrenChanged() { }

    /// <summary>The place in the world changed, this object's own or that of one above it.</summary>
    internal void MarkStale(bool force = false)
    {
        // Several changes without a read between them raise Version only once, and the tree below
        // is walked only once.
        if (_stale && !force)
            return; // all below are stale already
        _stale = true;
        Version++;
        if (IsHit)
            Physics.IsOld = true;
        if (_children is null)
            return;
        foreach (var child in _children)
            child.MarkStale(force);
    }

    void Refresh()
    {
        if (!_stale)
            return;
        var local = Matrix4x4.CreateFromQuaternion(_rotation);
        var at = PlaceInParent();
        // Scales the rows of the rotation, which equals scale matrix times rotation without a full
        // multiplication: points are scaled first, then turned, then moved by the fourth row.
        local.M11 *= _scale.X; local.M12 *= _scale.X; local.M13 *= _scale.X;
        local.M21 *= _scale.Y; local.M22 *= _scale.Y; local.M23 *= _scale.Y;
        local.M31 *= _scale.Z; local.M32 *= _scale.Z; local.M33 *= _scale.Z;
        (local.M41, local.M42, local.M43) = (at.X, at.Y, at.Z);
        if (parent is { } p)
        {
            // Parents first, up to the nearest fresh one. This keeps the rule that a fresh
            // transform has no stale one above it.
            p.Refresh();
            _world = local * p._world;
            _worldRotation = p._worldRotation * _rotation;
        }
        else
        {
            _world = local;
            _worldRotation = _rotation;
        }
        _stale = false;
    }

    /// <summary>
    /// Only cuts the link and tells the old parent. World values aren't kept, nothing is marked
    /// stale and ParentChanged isn't called, unlike in SetParent(null).
    /// </summary>
    internal void Leave()
    {
        var before = parent;
        before?._children!.Remove(this);
        parent = null;
        before?.ChildrenChanged();
    }

    /// <summary>
    /// For trees still being built: no one is told and nothing is marked stale. The child must have
    /// no parent yet and still be stale, as a newly made one is.
    /// </summary>
    internal void AdoptSilently(Transform child)
    {
        (_children ??= []).Add(child);
        child.parent = this;
    }
}
