namespace Vela.Engine;

/// <summary>The place of an interface object: a rectangle held by anchors in its parent's.</summary>
public partial class UIRect : Transform
{
    [Authored] public Vector2 anchorMin { get; set { field = value; MarkStale(); } } = new(.5f);
    [Authored] public Vector2 anchorMax { get; set { field = value; MarkStale(); } } = new(.5f);
    [Authored] public Vector2 pivot { get; set { field = value; MarkStale(); } } = new(.5f);
    [Authored] public Vector2 anchoredPosition { get; set { field = value; MarkStale(); } }
    [Authored] public Vector2 sizeDelta { get; set { field = value; MarkStale(); } } = new(100);
}
