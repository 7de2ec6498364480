namespace Vela.Engine;

public enum ScrollMovement { Unrestricted, Elastic, Clamped }

/// <summary>Moves content that is larger than itself by dragging, wheel and code.</summary>
public class ScrollView : Script, IDragBegin, IDrag, IDragEnd, IScroll, IPointerDown
{
    [Authored] public UIRect? content { get; set; }
    /// <summary>What the content is seen through; without one, its own rectangle.</summary>
    [Authored] public UIRect? viewport { get; set; }
    [Authored] public bool horizontal { get; set; } = true;
    [Authored] public bool vertical { get; set; } = true;
    [Authored] public ScrollMovement movement { get; set; } = ScrollMovement.Elastic;
    /// <summary>Seconds that content pulled too far takes back.</summary>
    [Authored] public float elasticity { get; set; } = .1f;
    [Authored] public bool inertia { get; set; } = true;
    /// <summary>What is left of the speed after one second.</summary>
    [Authored] public float decelerationRate { get; set; } = .135f;
    /// <summary>Units for each step of the wheel.</summary>
    [Authored] public float scrollSensitivity { get; set; } = 40;
    /// <summary>Units a second.</summary>
    public Vector2 velocity { get; set; }
    public bool isDragging { get; private set; }

    /// <summary>From 0 (left, bottom) to 1 (right, top).</summary>
    public virtual Vector2 normalizedPosition { get; set; }
    public float horizontalNormalizedPosition { get => normalizedPosition.X; set => normalizedPosition = normalizedPosition with { X = value }; }
    public float verticalNormalizedPosition { get => normalizedPosition.Y; set => normalizedPosition = normalizedPosition with { Y = value }; }

    public Signal<Vector2> onValueChanged { get; } = new();
    public Signal<PointerEvent> onDragBegin { get; } = new();
    public Signal<PointerEvent> onDrag { get; } = new();
    public Signal<PointerEvent> onDragEnd { get; } = new();

    public virtual void StopMovement() => velocity = default;

    public virtual void DragBegin(PointerEvent e) { }
    public virtual void Drag(PointerEvent e) { }
    public virtual void DragEnd(PointerEvent e) { }
    public virtual void Scroll(PointerEvent e) { }
    public virtual void PointerDown(PointerEvent e) { }
}
