namespace Vela.Engine;

/// <summary>What a camera hands to those who draw: the graphics device and the view.</summary>
public sealed class DrawContext(GraphicsDevice device)
{
    public GraphicsDevice Device { get; } = device;
    public Camera Camera { get; internal set; } = null!;

    /// <summary>From the world to the card's clip space; a shader writes <c>matrix * vec4(position, 1)</c>.</summary>
    public Matrix4x4 ViewProjection { get; internal set; }

    /// <summary>The picture that is drawn into.</summary>
    public RenderTexture? Target { get; internal set; }
}

/// <summary>Those who bring their own drawing and take their place among the renderers.</summary>
public static class DrawOrder
{
    internal static readonly List<IOrderedDrawing> Drawings = [];

    /// <summary>Solid figures on them come after all others, as a mask: what is drawn in between can tell who else hides them.</summary>
    public static int LastLayers { get; set; }

    public static void Add(IOrderedDrawing drawing) => Drawings.Add(drawing);
    public static void Remove(IOrderedDrawing drawing) => Drawings.Remove(drawing);
}
