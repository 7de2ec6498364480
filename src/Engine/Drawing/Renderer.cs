namespace Vela.Engine;

/// <summary>
/// Something that cameras draw at a place in the order: canvases, and whatever brings its own drawing.
/// Things of one order are sorted as the renderers are.
/// </summary>
public interface IOrderedDrawing
{
    int sortingOrder { get; }
    bool IsSeenBy(Camera camera);
    void Draw(DrawContext context);

    /// <summary>How far it lies along the camera's view: among things of one order the farther one draws first.</summary>
    float DistanceFrom(Camera camera) => 0;
}

/// <summary>Draws a mesh, a trail or particles with materials.</summary>
public abstract partial class Renderer : Component
{
    [Authored] public Material?[] sharedMaterials { get; set; } = [];
    /// <summary>Orders it between canvases; higher lies in front.</summary>
    [Authored] public int sortingOrder { get; set; }

    public Material? sharedMaterial
    {
        get => sharedMaterials.Length > 0 ? sharedMaterials[0].Alive() : null;
        set => sharedMaterials = [value];
    }
}

