namespace Vela.Engine;

/// <summary>
/// The place of an interface object: a rectangle held by anchors in its parent's. y grows upward, sizes are in units
/// of the canvas.
/// </summary>
public class UIRect : Transform
{
    Vector2 _size = new(100);

    // Active parts that layout and drawing meet at every step, so that they need not search for them.
    internal LayoutGroup? Group;
    internal SizeFitter? Fitter;
    internal UIGraphic? Graphic;
    internal Canvas? Canvas;
    internal CanvasGroup? Fade;
    internal Mask? Mask;
    internal MaskEnd? MaskEnd;
    internal RectMask? Window;
    internal bool LayoutIsDirty;

    /// <summary>Where the lower left corner is held in the parent, from 0 to 1.</summary>
    [Authored] public Vector2 anchorMin { get; set { if (field != value) { field = value; Refit(); } } } = new(.5f);
    /// <summary>Where the upper right corner is held in the parent, from 0 to 1.</summary>
    [Authored] public Vector2 anchorMax { get; set { if (field != value) { field = value; Refit(); } } } = new(.5f);
    /// <summary>The point of the rectangle, from 0 to 1, that positions, turns and scales go by.</summary>
    [Authored]
    public Vector2 pivot
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkStale();
            // Children are placed from the pivot, and the mesh is drawn around it.
            SizeChanged();
        }
    } = new(.5f);
    /// <summary>From the anchors to the pivot.</summary>
    [Authored] public Vector2 anchoredPosition { get; set { if (field != value) { field = value; MarkStale(); } } }
    /// <summary>How much larger the rectangle is than the anchors span.</summary>
    [Authored] public Vector2 sizeDelta { get; set { if (field != value) { field = value; Refit(); } } } = new(100);

    public Vector2 size => _size;

    /// <summary>The rectangle around its own pivot.</summary>
    public Rect rect => new(-pivot.X * _size.X, -pivot.Y * _size.Y, _size.X, _size.Y);

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 offsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var moved = value - offsetMin;
            sizeDelta -= moved;
            anchoredPosition += moved * (Vector2.One - pivot);
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 offsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var moved = value - offsetMax;
            sizeDelta += moved;
            anchoredPosition += moved * pivot;
        }
    }

    public override Vector3 localPosition
    {
        get => PlaceInParent();
        set
        {
            base.localPosition = value;
            var anchor = AnchorPoint;
            anchoredPosition = new(value.X - anchor.X, value.Y - anchor.Y);
        }
    }

    /// <summary>Sets the size on one axis (0 or 1), whatever the anchors.</summary>
    public void SetSize(int axis, float length)
    {
        var anchored = (anchorMax - anchorMin) * ParentSize;
        var delta = sizeDelta;
        delta[axis] = length - anchored[axis];
        sizeDelta = delta;
    }

    public void SetSize(Vector2 wanted) => sizeDelta = wanted - (anchorMax - anchorMin) * ParentSize;

    /// <summary>Fills the parent, or leaves a margin around.</summary>
    public void Stretch(float margin = 0)
    {
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        (anchoredPosition, sizeDelta) = (Vector2.Zero, new(-2 * margin));
    }

    /// <summary>In the world, wherever the pivot is.</summary>
    public Vector3 middle => TransformPoint(new(rect.Center, 0));

    /// <summary>The corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        foreach (ref var corner in corners[..4])
            corner = Vector3.Transform(corner, LocalToWorld);
    }

    /// <summary>The corners around the pivot: lower left, upper left, upper right, lower right.</summary>
    public void GetLocalCorners(Span<Vector3> corners)
    {
        var r = rect;
        corners[0] = new(r.Left, r.Bottom, 0);
        corners[1] = new(r.Left, r.Top, 0);
        corners[2] = new(r.Right, r.Top, 0);
        corners[3] = new(r.Right, r.Bottom, 0);
    }

    /// <summary>The point of this rectangle's plane under a pixel; <paramref name="camera"/> is the canvas's, or none.</summary>
    public bool ScreenToLocal(Vector2 screen, Camera? camera, out Vector2 local)
    {
        local = default;
        if (!ScreenToWorld(screen, camera, out var world))
            return false;
        var p = InverseTransformPoint(world);
        local = new(p.X, p.Y);
        return true;
    }

    public bool ScreenToWorld(Vector2 screen, Camera? camera, out Vector3 world)
    {
        world = new(screen, 0);
        if (camera == null)
            return true; // a canvas over the screen lies in pixels
        var ray = camera.ScreenRay(screen);
        var normal = Vector3.Transform(Vector3.UnitZ, rotation);
        var steepness = Vector3.Dot(ray.Direction, normal);
        if (MathF.Abs(steepness) < 1e-6f)
            return false;
        var distance = Vector3.Dot(position - ray.Origin, normal) / steepness;
        world = ray.At(distance);
        return distance >= 0;
    }

    public bool ContainsScreen(Vector2 screen, Camera? camera) =>
        ScreenToLocal(screen, camera, out var local) && rect.Contains(local);

    /// <summary>Mirrors anchors, pivot and position on an axis, as where a list must open upward; also below it if asked.</summary>
    public void Flip(int axis, bool keepPosition = false, bool deep = false)
    {
        if (deep)
            foreach (var child in Children)
                (child as UIRect)?.Flip(axis, keepPosition: false, deep: true);
        var (min, max, middle, at) = (anchorMin, anchorMax, pivot, anchoredPosition);
        middle[axis] = 1 - middle[axis];
        pivot = middle;
        if (keepPosition)
            return;
        (min[axis], max[axis]) = (1 - max[axis], 1 - min[axis]);
        at[axis] = -at[axis];
        (anchorMin, anchorMax, anchoredPosition) = (min, max, at);
    }

    Vector2 ParentSize => (parent as UIRect)?._size ?? Vector2.Zero;

    /// <summary>The point of the parent that the pivot is held from, in the parent's own space.</summary>
    Vector2 AnchorPoint => parent is UIRect p
        ? p._size * (anchorMin + (anchorMax - anchorMin) * pivot - p.pivot)
        : Vector2.Zero;

    private protected override Vector3 PlaceInParent() => new(AnchorPoint + anchoredPosition, base.localPosition.Z);

    /// <summary>Follows a change of the anchors, the wished size or the parent's size.</summary>
    void Refit()
    {
        MarkStale();
        var now = (anchorMax - anchorMin) * ParentSize + sizeDelta;
        if (now == _size)
            return;
        _size = now;
        SizeChanged();
    }

    void SizeChanged()
    {
        for (var i = 0; i < Children.Count; i++)
            (Children[i] as UIRect)?.Refit();
        if (!IsAttached)
            return;
        Layout.MarkForRebuild(this);
        var parts = sceneObject.Components;
        for (var i = 1; i < parts.Count; i++)
            if (parts[i] is Script { IsActive: true } script)
                Guard.Run(script, static s => s.RectChanged());
    }

    protected internal override void ParentChanged()
    {
        Refit();
        Canvas.AllChangedBelow(this);
    }

    private protected override void ChildrenChanged()
    {
        Canvas.TreeChanged(this);
        Layout.MarkForRebuild(this);
    }
}
