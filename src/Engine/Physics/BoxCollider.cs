namespace Vela.Engine;

/// <summary>A box that rays hit, turned and scaled with its object.</summary>
public class BoxCollider : Component
{
    Bounds _bounds;
    int _version = -1;

    [Authored] public Vector3 center { get; set { field = value; _version = -1; } }
    [Authored] public Vector3 size { get; set { field = value; _version = -1; } } = Vector3.One;

    /// <summary>Its box along the axes of the world.</summary>
    public Bounds bounds
    {
        get
        {
            var place = transform;
            if (_version != place.Version)
            {
                _bounds = new Bounds(center - size / 2, center + size / 2).Transformed(place.LocalToWorld);
                _version = place.Version;
            }
            return _bounds;
        }
    }

    protected override void Enabled() => Physics.Boxes.Add(this);
    protected override void Disabled() => Physics.Boxes.Remove(this);
}
