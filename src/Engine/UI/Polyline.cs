namespace Vela.Engine;

/// <summary>Draws a line through points of its rectangle's space.</summary>
public class Polyline : UIGraphic
{
    [Authored] public List<Vector2> points { get; set { field = value; SetVerticesDirty(); } } = [];
    [Authored] public float thickness { get; set { field = value; SetVerticesDirty(); } } = 2;
    [Authored] public bool closed { get; set { field = value; SetVerticesDirty(); } }
}
