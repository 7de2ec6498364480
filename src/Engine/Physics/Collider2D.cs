namespace Vela.Engine;

/// <summary>An outline around its object, in the object's plane: for buttons that are no rectangles.</summary>
public sealed class Collider2D : Component
{
    [Authored] public Vector2[] corners { get; set; } = [];

    public Vector2 size => corners.Length == 0 ? default : corners.Aggregate(Vector2.Max) - corners.Aggregate(Vector2.Min);

    /// <summary>Whether a point of the world lies within.</summary>
    public bool Contains(Vector3 world)
    {
        var local = transform.InverseTransformPoint(world);
        return Outline.Contains(corners, new(local.X, local.Y));
    }
}
