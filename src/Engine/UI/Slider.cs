namespace Vela.Engine;

public enum SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

/// <summary>Picks a value by dragging a handle, or just shows one.</summary>
public class Slider : Selectable, IDragBegin, IDrag
{
    /// <summary>Its anchors, or the filled part if it is a filled image, follow the value.</summary>
    [Authored] public UIRect? fillRect { get; set; }
    [Authored] public UIRect? handleRect { get; set; }
    [Authored] public SliderDirection direction { get; set; }
    [Authored] public float minValue { get; set; }
    [Authored] public float maxValue { get; set; } = 1;
    [Authored] public bool wholeNumbers { get; set; }
    [Authored] public virtual float value { get; set; }
    public float normalizedValue { get; set; }
    public Signal<float> onValueChanged { get; } = new();

    /// <summary>Takes a value within the limits; with <paramref name="tell"/> listeners hear of a change.</summary>
    protected virtual void Set(float newValue, bool tell = true) { }

    public virtual void DragBegin(PointerEvent e) { }
    public virtual void Drag(PointerEvent e) { }
}
