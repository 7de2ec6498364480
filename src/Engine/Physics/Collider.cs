namespace Vela.Engine;

/// <summary>Something that rays hit.</summary>
public abstract class Collider : Component
{
    /// <summary>Its box along the axes of the world.</summary>
    public abstract Bounds bounds { get; }

    /// <summary>Where the ray enters it, nearer than <paramref name="length"/>, and which way its surface looks there.</summary>
    internal abstract bool Meets(Vector3 from, Vector3 direction, float length, out float distance, out Vector3 normal);

    protected override void Enabled() => Physics.Add(this);
    protected override void Disabled() => Physics.Remove(this);
}
