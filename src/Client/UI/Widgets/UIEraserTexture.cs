namespace Vela.Client;

/// <summary>A cover that the player wipes away with a finger.</summary>
public class UIEraserTexture : Script
{
    Texture? texRender;
    Vector2 _last = new(float.NaN);
    int _clear;

    /// <summary>The cover; its material shows it where <c>_RendTex</c> is not clear.</summary>
    [Authored] public RawImage? image { get; set; }
    /// <summary>Across, in pixels of the texture.</summary>
    [Authored] public int brushScale { get; set; } = 180;
    /// <summary>Without one, the canvas that it lies on.</summary>
    [Authored] public Canvas? canvas { get; set; }

    UIRect rect => (UIRect)transform;

    /// <summary>A new cover, as large as the image.</summary>
    public void Init()
    {
        var size = image!.rect.size;
        var pixels = new byte[(int)size.X * (int)size.Y * 4];
        Array.Fill(pixels, (byte)255);
        DestroyNow(texRender);
        texRender = new((int)size.X, (int)size.Y, pixels);
        (_clear, _last) = (0, new(float.NaN));
        Reset();
    }

    public void Reset()
    {
        if (image!.material == null)
            image.material = new("UI/Eraser");
        image.material.SetTexture("_RendTex", texRender);
    }

    /// <summary>The share that is wholly wiped away, from 0 to 1.</summary>
    public float GetTransparentPercent() => texRender.Alive() is { } cover ? (float)_clear / (cover.width * cover.height) : 0;

    public Vector2 ConvertSceneToUI(Vector2 screen) => rect.ScreenToLocal(screen, (canvas.Alive() ?? Canvas.Of(transform))?.camera, out var local) ? local : Vector2.Zero;

    protected override void Frame()
    {
        if (texRender == null || !Input.GetMouse(PointerButton.Left))
            return;
        var at = ConvertSceneToUI(Input.mousePosition) + image!.rect.size / 2;
        if (at == _last)
            return; // wiping twice changes nothing
        _last = at;
        Draw(new(at.X - brushScale / 2f, at.Y - brushScale / 2f, brushScale, brushScale));
    }

    /// <summary>Wipes in a circle with a soft edge. A brush that reaches over the cover's edge does nothing.</summary>
    public void Draw(Rect brush)
    {
        if (texRender.Alive() is not { } cover)
            return;
        var (left, right, bottom, top) = ((int)brush.Left, (int)brush.Right, (int)brush.Bottom, (int)brush.Top);
        if (left < 0 || bottom < 0 || right > cover.width || top > cover.height)
            return;
        var (middle, width) = (brush.Center, brush.Width);
        for (var y = bottom; y < top; y++)
            for (var x = left; x < right; x++)
            {
                var distance = Vector2.Distance(new(x, y), middle);
                if (distance > width / 2)
                    continue;
                ref var alpha = ref cover.Pixels[((cover.height - 1 - y) * cover.width + x) * 4 + 3];
                var rest = (byte)(Math.Clamp(4 * distance / width - 1, 0, 1) * 255);
                if (rest >= alpha)
                    continue;
                alpha = rest;
                if (alpha == 0)
                    _clear++;
            }
        cover.Changed();
    }

    protected override void Destroyed() => DestroyNow(texRender);
}
