namespace Vela.Engine;

public enum ImageType { Simple, Sliced, Tiled, Filled }
public enum FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 }

/// <summary>Shows a sprite.</summary>
public class Image : UIGraphic, ILayoutElement
{
    [Authored] public virtual Sprite? sprite { get; set { if (field != value) { field = value; SetAllDirty(); } } }
    /// <summary>Shown instead of <see cref="sprite"/> while set.</summary>
    public Sprite? overrideSprite { get => field ?? sprite; set { if (field != value) { field = value; SetAllDirty(); } } }
    [Authored] public ImageType type { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }
    /// <summary>Keeps the picture's proportions within the rectangle.</summary>
    [Authored] public bool preserveAspect { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }
    /// <summary>Whether a sliced or tiled picture has its middle.</summary>
    [Authored] public bool fillCenter { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = true;
    [Authored] public FillMethod fillMethod { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = FillMethod.Radial360;
    /// <summary>Shown part, from 0 to 1.</summary>
    [Authored] public float fillAmount { get; set { value = Math.Clamp(value, 0, 1); if (field != value) { field = value; SetVerticesDirty(); } } } = 1;
    [Authored] public bool fillClockwise { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = true;
    /// <summary>Where filling begins: sides and corners counted from the lower left on; a whole circle from the bottom, right, top, left.</summary>
    [Authored] public int fillOrigin { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }
    /// <summary>Pixels of the sprite for each unit of the canvas.</summary>
    [Authored] public float pixelsPerUnit { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = 1;

    public override Texture? mainTexture => overrideSprite.Alive()?.texture.Alive();
    public bool hasBorder => overrideSprite.Alive() is { } s && s.border != Vector4.Zero;

    public virtual float minWidth => 0;
    public virtual float minHeight => 0;
    public virtual float preferredWidth => 0;
    public virtual float preferredHeight => 0;
    public virtual float flexibleWidth => -1;
    public virtual float flexibleHeight => -1;
    public virtual int layoutPriority => 0;
}

/// <summary>Shows a whole texture, or a part of it, in a draw of its own.</summary>
public class RawImage : UIGraphic
{
    [Authored] public virtual Texture? texture { get; set { if (field != value) { field = value; SetAllDirty(); } } }
    /// <summary>The part shown, from 0 to 1, from the lower left.</summary>
    [Authored] public Rect uvRect { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = new(0, 0, 1, 1);

    public override Texture? mainTexture => texture.Alive();
}
