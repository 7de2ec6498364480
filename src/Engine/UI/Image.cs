namespace Vela.Engine;

public enum ImageType { Simple, Sliced, Tiled, Filled }
public enum FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 }

/// <summary>Shows a sprite, or a plain rectangle without one.</summary>
public partial class Image : UIGraphic, ILayoutElement
{
    [Authored] public virtual Sprite? sprite { get; set { if (!ReferenceEquals(field, value)) { field = value; SetAllDirty(); } } }
    /// <summary>Shown instead of <see cref="sprite"/> while set.</summary>
    public Sprite? overrideSprite { get => field.Alive() ?? sprite.Alive(); set { if (!ReferenceEquals(field, value)) { field = value; SetAllDirty(); } } }
    [Authored] public ImageType type { get; set { if (field != value) { field = value; SetAllDirty(); } } }
    /// <summary>Keeps the picture's proportions within the rectangle.</summary>
    [Authored] public bool preserveAspect { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }
    /// <summary>Whether a sliced or tiled picture has its middle.</summary>
    [Authored] public bool fillCenter { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = true;
    [Authored] public FillMethod fillMethod { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = FillMethod.Radial360;
    /// <summary>Shown part, from 0 to 1.</summary>
    [Authored] public float fillAmount { get; set { value = Math.Clamp(value, 0, 1); if (field != value) { field = value; SetVerticesDirty(); } } } = 1;
    [Authored] public bool fillClockwise { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = true;
    /// <summary>
    /// Where filling begins. Horizontal: left, right. Vertical: bottom, top. A quarter: lower left corner, upper left, upper right,
    /// lower right. A half: bottom, left, top, right. A whole circle: bottom, right, top, left.
    /// </summary>
    [Authored] public int fillOrigin { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }
    /// <summary>Pixels of the sprite for each unit of the canvas.</summary>
    [Authored] public float pixelsPerUnit { get; set { if (field != value && value > 0) { field = value; SetAllDirty(); } } } = 1;

    /// <summary>What <see cref="pixelsPerUnit"/> comes to with the sprite that is shown: fine ones have more pixels.</summary>
    public float density => pixelsPerUnit * (overrideSprite?.density ?? 1);

    /// <summary>Without a sprite it is that of the material.</summary>
    public override Texture? mainTexture => overrideSprite is { } s ? s.texture.Alive() : material.Alive()?.mainTexture;
    public bool hasBorder => overrideSprite is { } s && s.border != Vector4.Zero;

    /// <summary>A large picture that is one sprite, such as a background, would fill a page alone.</summary>
    internal override bool SharesPages => mainTexture is not { } t || t.width * t.height <= 512 * 512 || overrideSprite is { } s && s.area.Size != new Vector2(t.width, t.height);

    /// <summary>A mask of this shape is its rectangle.</summary>
    internal bool IsPlain => overrideSprite is null && material == null && color.A > 0 && GetType() == typeof(Image);

    public virtual float minWidth => 0;
    public virtual float minHeight => 0;
    public virtual float preferredWidth => Preferred.X;
    public virtual float preferredHeight => Preferred.Y;
    public virtual float flexibleWidth => -1;
    public virtual float flexibleHeight => -1;
    public virtual int layoutPriority => 0;

    Vector2 Preferred => overrideSprite is not { } s ? Vector2.Zero
        : (type is ImageType.Sliced or ImageType.Tiled ? new Vector2(s.border.X + s.border.Z, s.border.Y + s.border.W) : s.area.Size) / density;

    public override void SetNativeSize()
    {
        if (overrideSprite is { } s)
            rect.SetSize(s.area.Size / density);
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        var shape = rect.rect;
        if (overrideSprite is not { } s)
        {
            if (type == ImageType.Filled) AddFilled(mesh, shape, new(0, 0, 1, 1));
            else Add(mesh, shape, new(0, 0, 1, 1));
            return;
        }
        switch (type)
        {
            case ImageType.Sliced when hasBorder: AddSliced(mesh, shape, s); break;
            case ImageType.Tiled: AddTiled(mesh, shape, s); break;
            case ImageType.Filled: AddFilled(mesh, Proportional(shape, s), s.OuterUv); break;
            default: Add(mesh, Proportional(shape, s), s.OuterUv); break;
        }
    }

    Rect Proportional(Rect shape, Sprite s)
    {
        if (!preserveAspect || s.area.Width <= 0 || s.area.Height <= 0)
            return shape;
        var size = s.area.Size * Math.Min(shape.Width / s.area.Width, shape.Height / s.area.Height);
        var min = shape.Min + (shape.Size - size) * rect.pivot;
        return new(min.X, min.Y, size.X, size.Y);
    }

    /// <summary>One piece: its corners from the lower left, clockwise.</summary>
    void Add(GraphicMesh mesh, Rect shape, Vector4 uv)
    {
        var quad = mesh.AddQuad();
        quad[0] = Corner(shape.Left, shape.Bottom, uv.X, uv.Y);
        quad[1] = Corner(shape.Left, shape.Top, uv.X, uv.W);
        quad[2] = Corner(shape.Right, shape.Top, uv.Z, uv.W);
        quad[3] = Corner(shape.Right, shape.Bottom, uv.Z, uv.Y);
    }

    GraphicVertex Corner(float x, float y, float u, float v) => new() { position = new(x, y, 0), color = color, uv0 = new(u, v) };

    /// <summary>The sprite's border in units; where the rectangle is smaller, the two sides share it.</summary>
    Vector4 FittingBorder(Rect shape, Sprite s)
    {
        var border = s.border / density;
        if (border.X + border.Z is > 0 and var across && across > shape.Width)
            (border.X, border.Z) = (border.X * shape.Width / across, border.Z * shape.Width / across);
        if (border.Y + border.W is > 0 and var up && up > shape.Height)
            (border.Y, border.W) = (border.Y * shape.Height / up, border.W * shape.Height / up);
        return border;
    }

    void AddSliced(GraphicMesh mesh, Rect shape, Sprite s)
    {
        var b = FittingBorder(shape, s);
        var (outer, inner) = (s.OuterUv, s.InnerUv);
        ReadOnlySpan<float> xs = [shape.Left, shape.Left + b.X, shape.Right - b.Z, shape.Right];
        ReadOnlySpan<float> ys = [shape.Bottom, shape.Bottom + b.Y, shape.Top - b.W, shape.Top];
        ReadOnlySpan<float> us = [outer.X, inner.X, inner.Z, outer.Z];
        ReadOnlySpan<float> vs = [outer.Y, inner.Y, inner.W, outer.W];
        for (var x = 0; x < 3; x++)
            for (var y = 0; y < 3; y++)
                if ((fillCenter || x != 1 || y != 1) && xs[x + 1] > xs[x] && ys[y + 1] > ys[y])
                    Add(mesh, Rect.FromCorners(new(xs[x], ys[y]), new(xs[x + 1], ys[y + 1])), new(us[x], vs[y], us[x + 1], vs[y + 1]));
    }

    void AddTiled(GraphicMesh mesh, Rect shape, Sprite s)
    {
        var b = FittingBorder(shape, s);
        var (outer, inner) = (s.OuterUv, s.InnerUv);
        var middle = Rect.FromCorners(new(shape.Left + b.X, shape.Bottom + b.Y), new(shape.Right - b.Z, shape.Top - b.W));
        var tile = (s.area.Size - new Vector2(s.border.X + s.border.Z, s.border.Y + s.border.W)) / density;
        if (fillCenter)
            Tile(mesh, middle, tile, inner);
        if (!hasBorder)
            return;
        Tile(mesh, new(shape.Left, middle.Bottom, b.X, middle.Height), new(b.X, tile.Y), new(outer.X, inner.Y, inner.X, inner.W));
        Tile(mesh, new(middle.Right, middle.Bottom, b.Z, middle.Height), new(b.Z, tile.Y), new(inner.Z, inner.Y, outer.Z, inner.W));
        Tile(mesh, new(middle.Left, shape.Bottom, middle.Width, b.Y), new(tile.X, b.Y), new(inner.X, outer.Y, inner.Z, inner.Y));
        Tile(mesh, new(middle.Left, middle.Top, middle.Width, b.W), new(tile.X, b.W), new(inner.X, inner.W, inner.Z, outer.W));
        Tile(mesh, new(shape.Left, shape.Bottom, b.X, b.Y), new(b.X, b.Y), new(outer.X, outer.Y, inner.X, inner.Y));
        Tile(mesh, new(middle.Right, shape.Bottom, b.Z, b.Y), new(b.Z, b.Y), new(inner.Z, outer.Y, outer.Z, inner.Y));
        Tile(mesh, new(shape.Left, middle.Top, b.X, b.W), new(b.X, b.W), new(outer.X, inner.W, inner.X, outer.W));
        Tile(mesh, new(middle.Right, middle.Top, b.Z, b.W), new(b.Z, b.W), new(inner.Z, inner.W, outer.Z, outer.W));
    }

    void Tile(GraphicMesh mesh, Rect area, Vector2 tile, Vector4 uv)
    {
        if (area.Width <= 0 || area.Height <= 0 || tile.X <= 0 || tile.Y <= 0)
            return;
        // A speck over the whole screen would be a million pieces.
        while (area.Width / tile.X * (area.Height / tile.Y) > 4000)
            tile *= 2;
        for (var y = area.Bottom; y < area.Top - .01f; y += tile.Y)
            for (var x = area.Left; x < area.Right - .01f; x += tile.X)
            {
                var size = Vector2.Min(tile, area.Max - new Vector2(x, y));
                var share = size / tile;
                Add(mesh, new(x, y, size.X, size.Y), new(uv.X, uv.Y, uv.X + (uv.Z - uv.X) * share.X, uv.Y + (uv.W - uv.Y) * share.Y));
            }
    }
}
