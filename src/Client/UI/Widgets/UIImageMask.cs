namespace Vela.Client;

/// <summary>An overlay with a window in it, through which pointers reach what lies below.</summary>
public class UIImageMask : Image
{
    readonly Material _own = new("UI/Mask");
    UIRect? m_maskObj;

    /// <summary>Draws the overlay around its window: its own, unless code gives it another.</summary>
    public override Material? material
    {
        get => base.material.Alive() ?? _own;
        set
        {
            LogHelper.DebugFormat("{0} set mat", base.material.Alive()?.shader);
            base.material = value;
            MaterialSetup();
        }
    }

    /// <summary>The shape of the window.</summary>
    [Authored] public Texture? maskTexture { get; set { field = value; MaterialSetup(); } }

    /// <summary>The window's place from the middle, and its size as multiples of the texture's.</summary>
    [Authored] public Vector4 positionScale { get; set { field = value; MaterialSetup(); } } = new(0, 0, 1, 1);

    protected override void Created()
    {
        base.Created();
        var window = new SceneObject("maskObj", ui: true);
        window.transform.AttachTo(transform);
        m_maskObj = window.rect;
        material = _own; // a copy came with the original's
    }

    void MaterialSetup()
    {
        if (m_maskObj.Alive() is not { } window)
            return;
        var size = maskTexture.Alive() is { } shape ? new Vector2(shape.width, shape.height) : Vector2.Zero;
        window.anchoredPosition = new(positionScale.X, positionScale.Y);
        window.sizeDelta = size * new Vector2(positionScale.Z, positionScale.W);
        var (look, own) = (material!, rect.size);
        look.SetVector("_SizeInfo", new(own.X, own.Y, own.X / Math.Max(own.Y, 1), own.Y / Math.Max(own.X, 1)));
        look.SetVector("_PositionScale", positionScale);
        look.SetTexture("_MaskTex", maskTexture);
    }

    public override bool IsHit(Vector2 screen, Camera? camera) =>
        base.IsHit(screen, camera) && !(m_maskObj.Alive() is { } window && window.ContainsScreen(screen, camera));

    protected override void RectChanged()
    {
        base.RectChanged();
        MaterialSetup();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        DestroyNow(_own);
    }
}
