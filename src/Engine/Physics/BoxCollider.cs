namespace Vela.Engine;

/// <summary>A box that rays hit, turned and scaled with its object.</summary>
public class BoxCollider : Component
{
    [Authored] public Vector3 center { get; set; }
    [Authored] public Vector3 size { get; set; } = Vector3.One;

    /// <summary>Its box along the axes of the world.</summary>
    public Bounds bounds => new Bounds(center - size / 2, center + size / 2).Transformed(transform.LocalToWorld);
}
