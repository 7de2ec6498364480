namespace Vela.Engine;

/// <summary>The parts of an object that its clips move, and where they are without any clip.</summary>
sealed class Rig(Transform root)
{
    static Pose _work = new(64), _other = new(64);

    const int MostBindings = 64;

    readonly Dictionary<string, int> _slots = [];
    readonly Dictionary<PoseSamples, ClipBinding> _bindings = [];
    readonly List<Transform> _parts = [];
    Pose _rest = new(16);
    bool _hasRects;

    /// <summary>From the object's place to the farthest part at rest.</summary>
    public float Reach { get; private set; } = 1;

    public int Count => _parts.Count;

    /// <summary>Two poses to work in; shared, as one figure is posed after the other.</summary>
    public (Pose Result, Pose Other) Scratch
    {
        get
        {
            if (_work.Size < _parts.Count)
                (_work, _other) = (new(_parts.Count * 2), new(_parts.Count * 2));
            return (_work, _other);
        }
    }

    public void WriteRest(in Pose pose) => pose.CopyFrom(_rest, Count);

    public void Show(in Pose pose)
    {
        for (var i = 0; i < _parts.Count; i++)
        {
            _parts[i].SetLocal(pose.Positions[i], pose.Rotations[i].AsQuaternion(), pose.Scales[i]);
            if (_hasRects && _parts[i] is UIRect rect)
                rect.anchoredPosition = new(pose.Positions[i].X, pose.Positions[i].Y);
        }
    }

    /// <summary>A figure that is copied while it moves begins in the middle of that. The other one knows where its parts belong.</summary>
    public void RestLike(Rig other)
    {
        if (root is UIRect)
            return; // layouts put their parts elsewhere
        foreach (var (path, known) in other._slots)
        {
            if (path.Length == 0)
                continue; // the figure itself stands elsewhere
            var slot = Slot(path);
            (_rest.Positions[slot], _rest.Rotations[slot], _rest.Scales[slot]) =
                (other._rest.Positions[known], other._rest.Rotations[known], other._rest.Scales[known]);
        }
    }

    public ClipBinding Bind(PoseSamples clip)
    {
        if (_bindings.TryGetValue(clip, out var binding))
            return binding;
        if (_bindings.Count >= MostBindings)
            _bindings.Clear(); // a figure from a pool outlives clips that were loaded anew
        _bindings[clip] = binding = new(Slots(clip.PositionPaths), Slots(clip.RotationPaths), Slots(clip.ScalePaths));
        return binding;
    }

    int[] Slots(string[] paths) => Array.ConvertAll(paths, Slot);

    int Slot(string path)
    {
        if (_slots.TryGetValue(path, out var slot))
            return slot;
        var part = path.Length == 0 ? root : root.Find(path) ?? (path.Contains('/') ? null : root.FindDeep(path));
        // A clip may move parts that this figure lacks: they get a place that nobody sees.
        part ??= new Transform();
        slot = _parts.IndexOf(part);
        if (slot < 0)
            slot = Add(part);
        return _slots[path] = slot;
    }

    int Add(Transform part)
    {
        var slot = _parts.Count;
        _parts.Add(part);
        if (_rest.Size < _parts.Count)
        {
            var larger = new Pose(_parts.Count * 2);
            larger.CopyFrom(_rest, slot);
            _rest = larger;
        }
        // A rectangle moves from its anchors, so that its clip fits screens of all shapes.
        _hasRects |= part is UIRect;
        _rest.Positions[slot] = part is UIRect rect ? new(rect.anchoredPosition, 0) : part.localPosition;
        _rest.Rotations[slot] = part.localRotation.AsVector4();
        _rest.Scales[slot] = part.localScale;
        if (part.IsAttached)
            Reach = Math.Max(Reach, Vector3.Distance(root.position, part.position) + 1);
        return slot;
    }
}
