namespace Vela.Engine;

/// <summary>Shows a whole texture, or a part of it: photos, backgrounds, and what cameras draw. Large ones take a draw of their own.</summary>
public class RawImage : UIGraphic
{
    [Authored] public virtual Texture? texture { get; set { if (!ReferenceEquals(field, value)) { field = value; SetVerticesDirty(); SetMaterialDirty(); } } }
    /// <summary>The part shown, from 0 to 1, from the lower left.</summary>
    [Authored] public Rect uvRect { get; set { if (field != value) { field = value; SetVerticesDirty(); } } } = new(0, 0, 1, 1);

    /// <summary>Keeps its shape when the place is lower than it: the top is cut off.</summary>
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
        if (isCropped && mainTexture is { width: > 0 and var width, height: > 0 and var height } && shape.Width > 0)
            uv = new(uv.X, uv.Y, uv.Width, Math.Min(uv.Height, uv.Width * width / height * shape.Height / shape.Width));
        var quad = mesh.AddQuad();
        quad[0] = new() { position = new(shape.Left, shape.Bottom, 0), color = color, uv0 = uv.Min };
        quad[1] = new() { position = new(shape.Left, shape.Top, 0), color = color, uv0 = new(uv.Left, uv.Top) };
        quad[2] = new() { position = new(shape.Right, shape.Top, 0), color = color, uv0 = uv.Max };
        quad[3] = new() { position = new(shape.Right, shape.Bottom, 0), color = color, uv0 = new(uv.Right, uv.Bottom) };
    }
}
