namespace Vela.Engine;

/// <summary>Everything that draws itself on a canvas: one on an object.</summary>
public abstract class UIGraphic : Script
{
    static readonly List<UIGraphic> Dirty = [];

    bool _isDirty;

    /// <summary>What it draws, and what lies right below that, such as the rims of letters.</summary>
    internal readonly GraphicMesh Mesh = new(), Below = new();
    /// <summary>Grows whenever the canvas must take its corners anew.</summary>
    internal int LookVersion { get; private set; }
    /// <summary>Grows whenever another texture or material may draw it.</summary>
    internal int MaterialVersion { get; private set; }

    [Authored] public virtual Color color { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = Color.White;
    /// <summary>Its own way to be drawn; without one it shares a draw with its neighbours.</summary>
    [Authored] public virtual Material? material { get; set { if (!ReferenceEquals(field, value)) { field = value; SetMaterialDirty(); } } }
    /// <summary>Whether pointers hit it.</summary>
    [Authored] public bool isHitTarget { get; set; } = true;
    /// <summary>Whether masks above cut it.</summary>
    [Authored] public bool maskable { get; set { field = value; if (IsActive) Canvas.TreeChanged(transform); } } = true;

    /// <summary>Comes on top of <see cref="color"/>, without making the mesh anew: for fades.</summary>
    public Color tint { get; set { if (field != value) { field = value; LookVersion++; } } } = Color.White;

    public virtual Texture? mainTexture => null;
    /// <summary>Its picture may lie with others in the interface's pages.</summary>
    internal virtual bool SharesPages => true;
    /// <summary>Its texture coordinates say where glyphs lie in the pages, instead of a part of its own picture.</summary>
    internal virtual bool HasPageCoordinates => false;
    public UIRect rect => (UIRect)transform;
    public Canvas? canvas => Canvas.Of(transform);

    /// <summary>The mesh is made anew before the next picture.</summary>
    public virtual void SetVerticesDirty()
    {
        if (_isDirty || !IsActive)
            return;
        _isDirty = true;
        Dirty.Add(this);
    }

    /// <summary>The next picture asks for material and texture again.</summary>
    public virtual void SetMaterialDirty() => MaterialVersion++;

    /// <summary>The layout asks for its sizes again.</summary>
    public virtual void SetLayoutDirty()
    {
        if (IsActive)
            Layout.MarkForRebuild(rect);
    }

    public void SetAllDirty()
    {
        SetLayoutDirty();
        SetVerticesDirty();
        SetMaterialDirty();
    }

    /// <summary>Fills the empty mesh. A class that overrides it may call the base first and then change the corners.</summary>
    protected abstract void BuildMesh(GraphicMesh mesh);

    /// <summary>Draws below the finished corners.</summary>
    protected virtual void BuildBelow(ReadOnlySpan<GraphicVertex> corners, GraphicMesh below) { }

    /// <summary>Makes all meshes anew that changed. What building one changes in others is done in the same round.</summary>
    internal static void BuildDirty()
    {
        const int enough = 100_000; // two that change each other for ever go on in the next frame
        var i = 0;
        for (; i < Dirty.Count && i < enough; i++)
        {
            Dirty[i]._isDirty = false;
            if (Dirty[i].IsActive)
                Guard.Run(Dirty[i], static g => g.Build());
        }
        Dirty.RemoveRange(0, i);
    }

    void Build()
    {
        Mesh.Clear();
        Below.Clear();
        LookVersion++;
        BuildMesh(Mesh);
        var parts = sceneObject.Components;
        for (var i = 1; i < parts.Count; i++)
            if (parts[i] is MeshEffect { IsActive: true } effect)
                effect.Change(Mesh);
        BuildBelow(Mesh.Vertices, Below);
    }

    /// <summary>Whether a pixel over its rectangle counts as hit: all filters on it and above agree.</summary>
    public virtual bool IsHit(Vector2 screen, Camera? camera)
    {
        for (Transform? t = transform; t is UIRect { Canvas: null }; t = t.parent)
        {
            var parts = t.sceneObject.Components;
            for (var i = 0; i < parts.Count; i++)
                if (parts[i] is IHitFilter filter && parts[i].IsActive && !filter.IsHit(screen, camera))
                    return false;
        }
        return true;
    }

    /// <summary>Takes the size that its picture has by itself.</summary>
    public virtual void SetNativeSize() { }

    /// <summary>Fades <see cref="tint"/>; in real time it goes on while game time stands still.</summary>
    public void FadeColor(Color to, float seconds, bool realTime = true)
    {
        _fade.Kill();
        if (seconds <= 0)
        {
            tint = to;
            return;
        }
        if (tint == to)
            return;
        _fade = Tween.To(this, static g => g.tint, static (g, c) => g.tint = c, to, seconds).Ease(Ease.Linear);
        if (realTime)
            _fade.InRealTime();
    }

    public void FadeAlpha(float to, float seconds, bool realTime = true) => FadeColor(tint.WithAlpha(to), seconds, realTime);

    Tween _fade;

    protected internal override void RectChanged() => SetVerticesDirty();

    protected override void Enabled()
    {
        if (rect.Graphic is { } other && other != this)
            Log.Warning($"{name} has two graphics, {other.GetType().Name} and {GetType().Name}: only the last one is drawn.");
        rect.Graphic = this;
        Canvas.TreeChanged(transform);
        SetAllDirty();
    }

    protected override void Disabled()
    {
        if (ReferenceEquals(rect.Graphic, this))
            rect.Graphic = null;
        Canvas.TreeChanged(transform);
        Layout.MarkForRebuild(rect);
        Mesh.Release();
        Below.Release();
    }
}

/// <summary>Decides whether a point counts as hit, as for round buttons.</summary>
public interface IHitFilter
{
    bool IsHit(Vector2 screen, Camera? camera);
}
