/*
 * Holds a number between two limits and shows it by moving the anchors of a handle and a fill. A
 * change from code, a press, a drag or an arrow key ends in Set, which limits and stores it,
 * places the parts through ShowValue and then tells the listeners. PointerDown has to come before
 * Drag, since it takes the grip that Follow subtracts.
 */
namespace Vela.Engine;

public enum SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

/// <summary>Picks a value by dragging a handle, or just shows one.</summary>
public class Slider : Selectable, IDragBegin, IDrag
{
    float _value;
    /// <summary>
    /// The pressed point in the handle's own coordinates, or zero when the press fell beside the
    /// handle.
    /// </summary>
    Vector2 _grip;

    /// <summary>Spans from the start to the value; a filled image is filled so far instead.</summary>
    [Authored] public UIRect? fillRect { get; set { field = value; ShowValue(); } }
    [Authored] public UIRect? handleRect { get; set { field = value; ShowValue(); } }
    [Authored] public SliderDirection direction { get; set { field = value; ShowValue(); } }
    [Authored] public float minValue { get; set { field = value; Set(_value); } }
    [Authored] public float maxValue { get; set { field = value; Set(_value); } } = 1;
    [Authored] public bool wholeNumbers { get; set { field = value; Set(_value); } }
    [Authored] public virtual float value { get => _value; set => Set(value); }

    public float normalizedValue
    {
        get => maxValue > minValue ? Math.Clamp((_value - minValue) / (maxValue - minValue), 0, 1) : 0;
        set => this.value = minValue + (maxValue - minValue) * value;
    }

    public Signal<float> onValueChanged { get; } = new();

    int Axis => direction is SliderDirection.LeftToRight or SliderDirection.RightToLeft ? 0 : 1;
    bool IsReversed => direction is SliderDirection.RightToLeft or SliderDirection.TopToBottom;

    /// <summary>Takes a value within the limits; with <paramref name="tell"/> listeners hear of a change.</summary>
    protected virtual void Set(float newValue, bool tell = true)
    {
        // Math.Clamp throws if its limits are crossed, so a maxValue below minValue counts as
        // minValue.
        newValue = Math.Clamp(newValue, minValue, Math.Max(minValue, maxValue));
        if (wholeNumbers)
            newValue = MathF.Round(newValue);
        if (_value == newValue)
            return;
        // Stored first, because ShowValue and listeners read it back.
        _value = newValue;
        ShowValue();
        if (tell)
            onValueChanged.Raise(newValue);
    }

    void ShowValue()
    {
        // At a share of .3, a reversed fill spans the anchors .7 to 1 and the handle sits at .7.
        var share = normalizedValue;
        if (fillRect.Alive() is { } fill)
        {
            if (fill.IsAttached && fill.sceneObject.Get<Image>() is { type: ImageType.Filled } image)
                image.fillAmount = share;
            else
                Hold(fill, IsReversed ? 1 - share : 0, IsReversed ? 1 : share);
        }
        if (handleRect.Alive() is { } handle)
            Hold(handle, IsReversed ? 1 - share : share, IsReversed ? 1 - share : share);
    }

    void Hold(UIRect part, float from, float to)
    {
        // Both anchors are read whole and written back, so those across the axis stay as they are.
        var (min, max) = (part.anchorMin, part.anchorMax);
        (min[Axis], max[Axis]) = (from, to);
        (part.anchorMin, part.anchorMax) = (min, max);
    }

    protected override void Enabled()
    {
        base.Enabled();
        ShowValue();
    }

    public override void PointerDown(PointerEvent e)
    {
        base.PointerDown(e);
        if (e.button != PointerButton.Left || !IsInteractable)
            return;
        // Grabbed beside its middle, the handle doesn't jump.
        _grip = default;
        if (handleRect.Alive() is { } handle && handle.ContainsScreen(e.position, e.pressCamera))
            handle.ScreenToLocal(e.position, e.pressCamera, out _grip);
        else
            Follow(e);
    }

    /// <summary>
    /// Nothing to prepare, as PointerDown has taken the grip.
    /// </summary>
    public virtual void DragBegin(PointerEvent e) { }

    public virtual void Drag(PointerEvent e)
    {
        if (e.button == PointerButton.Left && IsInteractable)
            Follow(e);
    }

    void Follow(PointerEvent e)
    {
        // The track is the parent of the handle, else of the fill, else the slider itself; without
        // length it can't be divided by.
        if (((handleRect.Alive() ?? fillRect.Alive())?.parent ?? transform) is not UIRect way || way.size[Axis] <= 0 || !way.ScreenToLocal(e.position, e.pressCamera, out var at))
            return;
        // On a track from -100 to 100, a pointer at 60 with a grip of 10 gives (60 - 10 + 100) /
        // 200 = .75, or .25 if reversed.
        var share = Math.Clamp((at[Axis] - _grip[Axis] - way.rect.Min[Axis]) / way.size[Axis], 0, 1);
        normalizedValue = IsReversed ? 1 - share : share;
    }

    public override void Move(MoveDirection steer)
    {
        var along = steer is MoveDirection.Left or MoveDirection.Right ? 0 : 1;
        if (along != Axis || !IsInteractable)
        {
            base.Move(steer);
            return;
        }
        var step = wholeNumbers ? 1 : (maxValue - minValue) / 10;
        // Reversal flips the sign: Left raises the value of a RightToLeft slider.
        value += steer is MoveDirection.Right or MoveDirection.Up ^ IsReversed ? step : -step;
    }
}
