namespace Vela.Engine;

/// <summary>Everything that draws itself on a canvas.</summary>
public abstract partial class UIGraphic : Script
{
    [Authored] public virtual Color color { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = Color.White;
    /// <summary>Its own way to be drawn; without one it shares a draw with its neighbours.</summary>
    [Authored] public virtual Material? material { get; set { if (field != value) { field = value; SetMaterialDirty(); } } }
    /// <summary>Whether pointers hit it.</summary>
    [Authored] public bool isHitTarget { get; set; } = true;
    /// <summary>Whether masks above cut it.</summary>
    [Authored] public bool maskable { get; set; } = true;

    /// <summary>Fades without making the mesh anew; comes on top of <see cref="color"/>.</summary>
    public Color tint { get; set; } = Color.White;

    public virtual Texture? mainTexture => null;
    public UIRect rect => (UIRect)transform;
    public Canvas? canvas => GetInParent<Canvas>();

    /// <summary>The mesh is made anew before the next picture.</summary>
    public virtual void SetVerticesDirty() { }
    public virtual void SetMaterialDirty() { }
    public virtual void SetLayoutDirty() { }
    public void SetAllDirty()
    {
        SetLayoutDirty();
        SetVerticesDirty();
        SetMaterialDirty();
    }

    /// <summary>Fills the empty mesh. A class that overrides it may call the base first and then change the corners.</summary>
    protected virtual void BuildMesh(GraphicMesh mesh) { }

    /// <summary>Takes the size that its picture has by itself.</summary>
    public virtual void SetNativeSize() { }

    /// <summary>Fades <see cref="tint"/>; in real time it goes on while game time stands still.</summary>
    public void FadeColor(Color to, float seconds, bool realTime = true) { }
    public void FadeAlpha(float to, float seconds, bool realTime = true) => FadeColor(tint.WithAlpha(to), seconds, realTime);
}

/// <summary>Decides whether a point of the object's rectangle counts as hit, as for round buttons.</summary>
public interface IHitFilter
{
    bool IsHit(Vector2 screen, Camera? camera);
}
