namespace Vela.Client;

public enum MirrorType { None, Horizontal, Vertical, Quarter }

/// <summary>
/// A picture that takes its sprite by name. It can be greyed, masked, trimmed and mirrored; all of that lies in its corners,
/// so that all pictures of the interface are still drawn together.
/// </summary>
public partial class UIImage : Image
{
    /// <summary>Added to the second set of texture coordinates of pictures that look so.</summary>
    internal static readonly Vector2 Greyed = new(2, 0), HasOwnAlpha = new(0, 2);

    string? _spriteName;

    /// <summary>An empty name changes nothing.</summary>
    public string spriteName
    {
        get => _spriteName ?? sprite.Alive()?.name ?? "";
        set
        {
            if (string.IsNullOrEmpty(value))
                return;
            _spriteName = value;
            sprite = UISpriteManager.GetSprite(value, out var look);
            material = look;
        }
    }

    /// <summary>False greys the picture.</summary>
    [Authored] public bool isEnabled { get; set => Change(ref field, value); } = true;
    /// <summary>Draws nothing, but is still hit by pointers.</summary>
    [Authored] public bool noGraphics { get; set => Change(ref field, value); }
    /// <summary>Whether the picture carries its own alpha, as a photo does.</summary>
    [Authored] public bool noAlphaTex { get; set => Change(ref field, value); }

    /// <summary>Whether <see cref="maskSprite"/>, a sprite of the same atlas, cuts the picture to its shape.</summary>
    [Authored] public bool enableMask { get; set => Change(ref field, value); }
    [Authored] public Sprite? maskSprite { get; set => Change(ref field, value); }

    [Authored] public MirrorType m_MirrorType { get; set => Change(ref field, value); }
    [Authored] public bool enableMirror { get; set => Change(ref field, value); }

    /// <summary>Whether so much at the sides of the sprite is left out.</summary>
    [Authored] public bool m_EnableAdjust { get; set => Change(ref field, value); }
    [Authored] public int m_AdjustLeft { get; set => Change(ref field, value); }
    [Authored] public int m_AdjustRight { get; set => Change(ref field, value); }
    [Authored] public int m_AdjustTop { get; set => Change(ref field, value); }
    [Authored] public int m_AdjustBottom { get; set => Change(ref field, value); }

    void Change<T>(ref T held, T value)
    {
        if (EqualityComparer<T>.Default.Equals(held, value))
            return;
        held = value;
        SetVerticesDirty();
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (noGraphics)
            return;
        base.BuildMesh(mesh);
        var flags = (isEnabled ? default : Greyed) + (noAlphaTex ? HasOwnAlpha : default);
        SetLook(mesh.Vertices, flags);
        if (type == ImageType.Simple && enableMask && maskSprite.Alive() is { } mask)
            SetMask(mesh.Vertices, flags, mask.OuterUv);
        if (m_EnableAdjust && overrideSprite?.texture.Alive() is { } picture)
            AdjustUV(mesh.Vertices, picture);
        if (enableMirror)
            DrawMirror(mesh);
    }

    internal static void SetLook(Span<GraphicVertex> corners, Vector2 flags)
    {
        foreach (ref var corner in corners)
            corner.uv1 = corner.uv0 + flags;
    }

    static void SetMask(Span<GraphicVertex> corners, Vector2 flags, Vector4 shape)
    {
        corners[0].uv1 = new Vector2(shape.X, shape.Y) + flags;
        corners[1].uv1 = new Vector2(shape.X, shape.W) + flags;
        corners[2].uv1 = new Vector2(shape.Z, shape.W) + flags;
        corners[3].uv1 = new Vector2(shape.Z, shape.Y) + flags;
    }

    /// <summary>The picture keeps its place and shows a smaller part of the texture.</summary>
    void AdjustUV(Span<GraphicVertex> corners, Texture picture)
    {
        const float near = .001f;
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (ref var corner in corners)
            (min, max) = (Vector2.Min(min, corner.uv0), Vector2.Max(max, corner.uv0));
        foreach (ref var corner in corners)
        {
            var uv = corner.uv0;
            var moved = Vector2.Zero;
            if (uv.X - min.X < near)
                moved.X = m_AdjustLeft;
            else if (max.X - uv.X < near)
                moved.X = -m_AdjustRight;
            if (max.Y - uv.Y < near)
                moved.Y = -m_AdjustTop;
            else if (uv.Y - min.Y < near)
                moved.Y = m_AdjustBottom;
            moved *= new Vector2(density / picture.width, density / picture.height);
            corner.uv0 += moved;
            corner.uv1 += moved;
        }
    }
}
