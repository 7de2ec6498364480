namespace Vela.Engine;

/// <summary>Shows a whole texture, or a part of it: photos, backgrounds, and what cameras draw. Large ones take a draw of their own.</summary>
public class RawImage : UIGraphic
{
    [Authored] public virtual Texture? texture { get; set { if (!ReferenceEquals(field, value)) { field = value; SetVerticesDirty(); SetMaterialDirty(); } } }
    /// <summary>The part shown, from 0 to 1, from the lower left.</summary>
    [Authored] public Rect uvRect { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = new(0, 0, 1, 1);

    /// <summary>Keeps its shape in a place of another: the top or both sides are cut off.</summary>
    [Authored] public bool isCropped { get; set { if (field != value) { field = value; SetVerticesDirty(); } } }

    public override Texture? mainTexture => texture.Alive();
    internal override bool SharesPages => mainTexture is not { } t || t is { width: <= 256, height: <= 256 } && uvRect is { X: >= 0, Y: >= 0, Right: <= 1, Top: <= 1 };

    public override void SetNativeSize()
    {
        if (texture.Alive() is { } t)
            rect.SetSize(new Vector2(t.width, t.height) * uvRect.Size);
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        var (shape, uv) = (rect.rect, uvRect);
        if (isCropped && mainTexture is { width: > 0 and var width, height: > 0 and var height } && shape is { Width: > 0, Height: > 0 })
        {
            var fits = uv.Width * width / (uv.Height * height) * shape.Height / shape.Width; // so much of its height, or 1 / so much of its width
            uv = fits < 1 ? new(uv.X, uv.Y, uv.Width, uv.Height * fits) : new(uv.X + uv.Width * (1 - 1 / fits) / 2, uv.Y, uv.Width / fits, uv.Height);
        }
        var quad = mesh.AddQuad();
        quad[0] = new() { position = new(shape.Left, shape.Bottom, 0), color = color, uv0 = uv.Min };
        quad[1] = new() { position = new(shape.Left, shape.Top, 0), color = color, uv0 = new(uv.Left, uv.Top) };
        quad[2] = new() { position = new(shape.Right, shape.Top, 0), color = color, uv0 = uv.Max };
        quad[3] = new() { position = new(shape.Right, shape.Bottom, 0), color = color, uv0 = new(uv.Right, uv.Bottom) };
    }
}
