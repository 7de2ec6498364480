namespace Vela.Engine;

public enum CanvasMode
{
    /// <summary>Fills the view of its camera; other things can be drawn between such canvases.</summary>
    Camera,
    /// <summary>Over everything that cameras draw, in pixels of the screen.</summary>
    Screen,
    /// <summary>Stands where it is put, as any other object.</summary>
    World,
}

/// <summary>
/// Draws the interface below it. A canvas below another is drawn in its place in the order, or goes by an order of its
/// own; where it lies and which camera sees it is up to the topmost one.
/// </summary>
public partial class Canvas : Script, IOrderedDrawing
{
    /// <summary>Those over the screen come after all that cameras sort.</summary>
    const int ScreenOrder = 1 << 20;

    static readonly List<Canvas> Active = [];

    bool _listIsStale = true;
    float _fittedScale = 1;

    [Authored] public CanvasMode mode { get; set { field = value; Fit(); } }
    [Authored] public Camera? worldCamera { get; set { field = value; Fit(); } }
    /// <summary>How far in front of its camera it lies.</summary>
    [Authored] public float planeDistance { get; set { field = value; Fit(); } } = 100;

    /// <summary>Whether a canvas below another goes by its own <see cref="sortingOrder"/>.</summary>
    [Authored]
    public bool overrideSorting
    {
        get;
        set
        {
            if (field == value)
                return;
            TreeChanged(IsAttached ? transform : null);
            field = value;
            TreeChanged(IsAttached ? transform : null);
        }
    }

    /// <summary>Higher lies in front.</summary>
    [Authored] public int sortingOrder { get; set; }

    /// <summary>The screen that layouts are made for. Others show all of it, with more room on the longer side; zero draws pixel by pixel.</summary>
    [Authored] public Vector2 referenceSize { get; set { field = value; Fit(); } } = new(1280, 720);

    public UIRect rect => (UIRect)transform;

    /// <summary>The topmost canvas above this one, or itself.</summary>
    public Canvas rootCanvas => Above is { } above ? above.rootCanvas : this;

    /// <summary>What pointers and drawing look through; none over the screen.</summary>
    public Camera? camera => rootCanvas is { mode: not CanvasMode.Screen } root ? root.worldCamera.Alive() ?? (root.mode == CanvasMode.World ? Camera.Main : null) : null;

    /// <summary>Pixels of the screen for each unit of the layout.</summary>
    public float scaleFactor => Above is { } above ? above.rootCanvas.scaleFactor : mode == CanvasMode.World ? 1 : ScaleFor(ViewSize);

    Canvas? Above => IsAttached && transform.parent is { } p ? Of(p) : null;

    /// <summary>The nearest active canvas on an object or above it.</summary>
    public static Canvas? Of(Transform? from)
    {
        for (var t = from; t is not null; t = t.parent)
            if (t is UIRect { Canvas: { } found })
                return found;
        return null;
    }

    /// <summary>The canvas that draws what lies on an object: the nearest with an order of its own.</summary>
    internal static Canvas? DrawerOf(Transform? from)
    {
        Canvas? drawer = null;
        for (var t = from; t is not null; t = t.parent)
        {
            if (t is not UIRect { Canvas: { } found })
                continue;
            drawer = found;
            if (found.overrideSorting)
                break;
        }
        return drawer;
    }

    /// <summary>Something came, went, or is shown in another way: its canvas gathers what it draws anew.</summary>
    internal static void TreeChanged(Transform? from)
    {
        if (DrawerOf(from) is { } drawer)
            drawer._listIsStale = true;
    }

    /// <summary>The same for all canvases below an object.</summary>
    internal static void AllChangedBelow(Transform top)
    {
        TreeChanged(top);
        foreach (var canvas in Active)
            if (canvas.transform.IsBelow(top))
                canvas._listIsStale = true;
    }

    Vector2 ViewSize => mode == CanvasMode.Camera && worldCamera.Alive() is { } c ? c.TargetSize * c.viewport.Size : new(Screen.width, Screen.height);

    float ScaleFor(Vector2 view) => referenceSize is { X: > 0, Y: > 0 } r ? Math.Min(view.X / r.X, view.Y / r.Y) : 1;

    internal static void FitAll()
    {
        for (var i = 0; i < Active.Count; i++)
            Active[i].Fit();
    }

    /// <summary>The topmost canvas fills the view.</summary>
    void Fit()
    {
        if (!IsActive || mode == CanvasMode.World || Above is not null || transform is not UIRect r)
            return;
        var view = ViewSize;
        var scale = ScaleFor(view);
        if (scale != _fittedScale)
            RedrawAll();
        _fittedScale = scale;
        r.pivot = r.anchorMin = r.anchorMax = new(.5f);
        r.sizeDelta = view / scale;
        if (mode == CanvasMode.Screen)
        {
            r.position = new(view / 2, 0);
            r.localScale = new(scale);
        }
        else if (worldCamera.Alive() is { } c)
        {
            var height = c.orthographic ? 2 * c.orthographicSize : 2 * planeDistance * MathF.Tan(c.fieldOfView * MathF.PI / 360);
            var eye = c.transform;
            r.position = eye.position + eye.forward * planeDistance;
            r.rotation = eye.rotation;
            r.localScale = new(height / r.size.Y / Math.Max(r.parent?.lossyScale.Y ?? 1, 1e-6f));
        }
    }

    /// <summary>Glyphs are made for one size of the screen.</summary>
    void RedrawAll()
    {
        for (var i = 0; i < Active.Count; i++)
            if (Active[i].rootCanvas == this)
                foreach (ref readonly var item in Active[i].Items)
                    item.Graphic.SetAllDirty();
    }

    protected override void Enabled()
    {
        rect.Canvas = this;
        Active.Add(this);
        DrawOrder.Add(this);
        TreeChanged(transform.parent);
        AllChangedBelow(transform);
        Fit();
    }

    protected override void Disabled()
    {
        rect.Canvas = null;
        Active.Remove(this);
        DrawOrder.Remove(this);
        AllChangedBelow(transform);
        FreeDrawing();
    }

    /// <summary>In front of all that have the same order, as if it had come last.</summary>
    public void ComeForward()
    {
        if (!Active.Remove(this))
            return;
        Active.Add(this);
        DrawOrder.Remove(this);
        DrawOrder.Add(this);
    }

    protected internal override void ParentChanged() => Fit();

    int IOrderedDrawing.sortingOrder => rootCanvas.mode == CanvasMode.Screen ? sortingOrder + ScreenOrder : sortingOrder;

    bool IsDrawer => overrideSorting || Above is null;

    public bool IsSeenBy(Camera eye)
    {
        if (!IsDrawer || (eye.cullingMask >> sceneObject.layer & 1) == 0)
            return false;
        var root = rootCanvas;
        return root.mode switch
        {
            CanvasMode.World => true,
            CanvasMode.Camera => root.worldCamera == eye,
            _ => eye.target == null && eye == LastOverScreen,
        };
    }

    static Camera? LastOverScreen
    {
        get
        {
            for (var i = Camera.All.Count - 1; i >= 0; i--)
                if (Camera.All[i].target == null)
                    return Camera.All[i];
            return null;
        }
    }

    public float DistanceFrom(Camera eye) => Vector3.Dot(transform.position - eye.transform.position, eye.transform.forward);
}

/// <summary>Fades and switches all interface below it together.</summary>
public class CanvasGroup : Script
{
    [Authored] public float alpha { get; set { if (field != value) { field = value; Tell(); } } } = 1;

    [Authored]
    public bool interactable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            TellControls();
        }
    } = true;

    /// <summary>Whether clicks stop here; otherwise they pass through all of it.</summary>
    [Authored] public bool blocksHits { get; set { if (field != value) { field = value; Tell(); } } } = true;
    /// <summary>Whether groups further up count no more.</summary>
    [Authored] public bool ignoreParentGroups { get; set { if (field != value) { field = value; Tell(); TellControls(); } } }

    void Tell()
    {
        if (IsActive)
            Canvas.AllChangedBelow(transform);
    }

    void TellControls()
    {
        if (!IsActive)
            return;
        var controls = new List<Selectable>();
        sceneObject.GetAll(controls, children: true);
        foreach (var control in controls)
            control.InteractableChanged();
    }

    /// <summary>Whether no group on an object or above switches its controls off.</summary>
    internal static bool AllowsControls(Transform from)
    {
        for (var t = from; t is not null; t = t.parent)
            if (t is UIRect { Fade: { } group })
            {
                if (!group.interactable)
                    return false;
                if (group.ignoreParentGroups)
                    return true;
            }
        return true;
    }

    protected override void Enabled()
    {
        ((UIRect)transform).Fade = this;
        Tell();
        if (!interactable)
            TellControls();
    }

    protected override void Disabled()
    {
        ((UIRect)transform).Fade = null;
        Canvas.AllChangedBelow(transform);
    }
}
