namespace Vela.Client;

/// <summary>An overlay with a window in it, through which pointers reach what lies below.</summary>
public class UIImageMask : Image
{
    readonly Material _look = new("UI/Mask");
    UIRect? m_maskObj;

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
        material = _look;
        MaterialSetup();
    }

    void MaterialSetup()
    {
        if (m_maskObj.Alive() is not { } window)
            return;
        var size = maskTexture.Alive() is { } shape ? new Vector2(shape.width, shape.height) : Vector2.Zero;
        window.anchoredPosition = new(positionScale.X, positionScale.Y);
        window.sizeDelta = size * new Vector2(positionScale.Z, positionScale.W);
        var own = rect.size;
        _look.SetVector("_SizeInfo", new(own.X, own.Y, own.X / Math.Max(own.Y, 1), own.Y / Math.Max(own.X, 1)));
        _look.SetVector("_PositionScale", positionScale);
        _look.SetTexture("_MaskTex", maskTexture);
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
        DestroyNow(_look);
    }
}
