namespace Vela.Client;

public enum EnumRotateAxis { X, Y, Z }
public enum RotateDirection { ClockWise, AntiClockWise }

/// <summary>Dragging beside the controls turns its object, with the figure on it. Left alone, it may turn by itself.</summary>
public class MoveWithMouse : Script
{
    const float ShortTap = .2f, Easing = .6f, UprightDegrees = 15, UsualWidth = 1280;

    /// <summary>Seconds since a touch began; below 0 while none is timed.</summary>
    float _touched = -1;
    float _wanted;
    Vector2 _from;
    bool _isDragging;
    /// <summary>The touch is meant for a button or another control.</summary>
    bool _isOnControl;
    Routine? _start;

    [Authored] public EnumRotateAxis targetAxis { get; set; } = EnumRotateAxis.Y;
    /// <summary>Degrees for each pixel across, where the screen is as wide as most layouts are.</summary>
    [Authored] public float speed { get; set; } = .5f;
    [Authored] public bool AutoRotate { get; set; }
    [Authored] public RotateDirection Direction { get; set; }
    /// <summary>Seconds for a quarter turn.</summary>
    [Authored] public float Duration { get; set; }
    /// <summary>Seconds without a touch until it turns by itself again.</summary>
    [Authored] public float DelayTime { get; set; }

    /// <summary>Whether drags turn it.</summary>
    public bool enableRot { get; set; } = true;
    /// <summary>Whether a touch may turn it now; none for always.</summary>
    public Func<bool>? handleAction { get; set; }
    /// <summary>It was only tapped.</summary>
    public Action? clickAction { get; set; }

    protected override void Created() => _wanted = transform.eulerAngles[(int)targetAxis];

    protected override void Enabled()
    {
        if (AutoRotate)
            DoStartRotate(0);
    }

    protected override void Disabled() => DoEndRotate();

    protected override void FixedStep()
    {
        if (!enableRot)
            return;
        if (Input.touchCount > 0 && !_isOnControl && handleAction?.Invoke() != false)
        {
            DoEndRotate();
            Follow(Input.GetTouch(0));
            return;
        }
        _isDragging = false;
        DoStartRotate(DelayTime);
    }

    void Follow(Touch touch)
    {
        if (!_isDragging)
        {
            (_isDragging, _from) = (true, touch.position);
            _wanted = transform.eulerAngles[(int)targetAxis];
            return;
        }
        var moved = Vector2.Abs(touch.deltaPosition);
        if (float.RadiansToDegrees(MathF.Atan2(moved.X, moved.Y)) < UprightDegrees && moved != Vector2.Zero)
            return; // up and down is not meant for it
        _wanted -= (touch.position.X - _from.X) * speed * UsualWidth / Screen.width;
        _from = touch.position;
        var angles = transform.eulerAngles;
        angles[(int)targetAxis] += MathF.IEEERemainder(_wanted - angles[(int)targetAxis], 360) * Easing;
        transform.eulerAngles = angles;
    }

    protected override void Frame()
    {
        if (_touched >= 0)
            _touched += Clock.Delta;
        if (Input.touchCount == 0)
            return;
        var touch = Input.GetTouch(0);
        if (touch.phase == TouchPhase.Began)
        {
            _isOnControl = UIEvents.IsOverInterface(touch.fingerId);
            _touched = 0;
        }
        else if (touch.phase == TouchPhase.Ended)
        {
            if (_touched <= ShortTap && !_isOnControl)
                clickAction?.Invoke();
            _touched = -1;
        }
    }

    public void DoStartRotate(float delay)
    {
        if (AutoRotate && _start is null)
            _start = StartRoutine(Turn(delay));
    }

    IEnumerator Turn(float delay)
    {
        yield return Wait.Seconds(delay);
        var step = targetAxis switch { EnumRotateAxis.X => Vector3.UnitX, EnumRotateAxis.Y => Vector3.UnitY, _ => Vector3.UnitZ } * 90;
        while (true)
        {
            var share = Clock.Delta / Math.Max(Duration, .01f);
            transform.eulerAngles += (Direction == RotateDirection.ClockWise ? step : -step) * share;
            yield return null;
        }
    }

    public void DoEndRotate()
    {
        StopRoutine(_start);
        _start = null;
    }
}
