namespace Vela.Engine;

/// <summary>Cuts all below it to the shape of the graphic on its object. Masks may lie in masks.</summary>
public class Mask : Script
{
    /// <summary>Whether the graphic itself is seen.</summary>
    [Authored] public bool showGraphic { get; set { field = value; Tell(); } } = true;

    /// <summary>Leaves its shape standing for effects that are drawn later, until a <see cref="MaskEnd"/> clears it.</summary>
    [Authored] public bool keepForEffects { get; set { field = value; Tell(); } }

    /// <summary>How many masks cut an object, up to a boundary above it; without one, up to the canvas that draws it.</summary>
    public static int Depth(Transform from, Transform? boundary = null)
    {
        boundary ??= Canvas.DrawerOf(from)?.transform;
        var depth = 0;
        for (var t = from.parent; t is not null; t = t.parent)
        {
            if (t is UIRect { Mask: not null, Graphic: not null })
                depth++;
            if (ReferenceEquals(t, boundary))
                break;
        }
        return depth;
    }

    /// <summary>An upright rectangle without a picture cuts without a stencil, and so without draws of its own.</summary>
    internal bool IsPlainRectangle => !keepForEffects && transform is UIRect { Graphic: Image { IsPlain: true } } && transform.rotation == Canvas.DrawerOf(transform)?.transform.rotation;

    void Tell()
    {
        if (IsActive)
            Canvas.TreeChanged(transform);
    }

    protected override void Enabled()
    {
        ((UIRect)transform).Mask = this;
        Tell();
    }

    protected override void Disabled()
    {
        ((UIRect)transform).Mask = null;
        Canvas.TreeChanged(transform);
    }
}

/// <summary>Clears, where its graphic lies, the shape that masks left standing. The graphic is not seen.</summary>
public class MaskEnd : Script
{
    protected override void Enabled()
    {
        ((UIRect)transform).MaskEnd = this;
        Canvas.TreeChanged(transform);
    }

    protected override void Disabled()
    {
        ((UIRect)transform).MaskEnd = null;
        Canvas.TreeChanged(transform);
    }
}

/// <summary>Cuts all below it to its upright rectangle, without a draw of its own.</summary>
public class RectMask : Script
{
    /// <summary>Left, bottom, right, top; more than 0 cuts further in.</summary>
    [Authored] public Vector4 padding { get; set { field = value; Tell(); } }

    public UIRect rect => (UIRect)transform;

    void Tell()
    {
        if (IsActive)
            Canvas.TreeChanged(transform);
    }

    protected internal override void RectChanged() => Tell();

    protected override void Enabled()
    {
        rect.Window = this;
        Tell();
    }

    protected override void Disabled()
    {
        rect.Window = null;
        Canvas.TreeChanged(transform);
    }
}
