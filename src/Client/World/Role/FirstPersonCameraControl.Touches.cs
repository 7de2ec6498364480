namespace Vela.Client;

public partial class FirstPersonCameraControl // the player turns it with one finger, and comes nearer with two
{
    enum EnumRotate { RotateXY, RotateX, RotateY }

    const float WheelStep = 1.5f;
    /// <summary>Drags count in pixels of a screen of this size, whatever its own.</summary>
    const float RenderWidth = 1280, RenderHeight = 720;

    static readonly List<PointerHit> _hits = [];
    Joystick? _stick;
    bool _disableTouch, _drags;
    Vector2 _dragged;
    float _fingersApart;

    /// <summary>Others need the fingers for themselves.</summary>
    public void SetTouchState(bool disable) => _disableTouch = disable;

    bool TakesTouches => !_disableTouch && (_covers & WorldCover.Film) == 0;

    void TakeTouches()
    {
        if (!TakesTouches)
            return;
        _stick = _stick.Alive() ?? Joystick.Find("stick");
        var held = _stick.Alive()?.finger ?? -1;
        int count = 0, first = -1, second = -1;
        for (var i = 0; i < Input.touchCount; i++)
        {
            if (Input.GetTouch(i).fingerId == held)
                continue;
            if (count++ == 0)
                first = i;
            else if (count == 2)
                second = i;
        }
        if (count >= 2)
            Pinch(Input.GetTouch(first), Input.GetTouch(second));
        if (count == 1)
            Drag(Input.GetTouch(first).position);
        else if (Input.GetMouse(PointerButton.Right))
            Drag(Input.mousePosition);
        else
            _drags = false;
    }

    /// <summary>The wheel of a mouse does what two fingers do.</summary>
    protected override void Frame()
    {
        if (TakesTouches && Input.wheel.Y != 0 && !IsOnInterface(Input.mousePosition))
            Distance -= Input.wheel.Y * WheelStep;
    }

    void Drag(Vector2 place)
    {
        if (!_drags && IsOnInterface(place))
            return;
        if (!_drags)
        {
            (_drags, _dragged) = (true, place);
            return;
        }
        var way = place - _dragged;
        _dragged = place;
        if (way == Vector2.Zero)
            return;
        if (bEnableRotateFollow)
            bEnableRotateFollow = false;
        RotateCamera(way.X, way.Y);
    }

    /// <summary>Turns by a way on the screen. A way along one of its sides turns about one axis only.</summary>
    public void RotateCamera(float dx, float dy)
    {
        var kind = GetRotate(dx, dy);
        if (kind != EnumRotate.RotateY)
            Rotation += dx / Screen.width * RenderWidth * rotateSpeed;
        if (kind != EnumRotate.RotateX)
            Tilt -= dy / Screen.height * RenderHeight * tiltSpeed;
    }

    EnumRotate GetRotate(float dx, float dy)
    {
        var angle = MathF.Atan2(Math.Abs(dx), Math.Abs(dy)) * MathUtils.RAD_TO_DEG;
        return angle < _tiltJudgeAngle ? EnumRotate.RotateY : 90 - angle < _rotateJudgeAngle ? EnumRotate.RotateX : EnumRotate.RotateXY;
    }

    void Pinch(in Touch a, in Touch b)
    {
        if (a.phase != TouchPhase.Moved && b.phase != TouchPhase.Moved || IsOnInterface(a.position) || IsOnInterface(b.position))
            return;
        var apart = Vector2.Distance(a.position, b.position);
        if (a.phase != TouchPhase.Began && _fingersApart > 0)
            Distance += Math.Sign(_fingersApart - apart) * scaleSpeed * Clock.Delta;
        _fingersApart = apart;
    }

    /// <summary>The joystick's field lies under everything and lets the world be touched.</summary>
    public static bool IsOnInterface(Vector2 place)
    {
        _hits.Clear();
        UIEvents.Raycast(place, _hits);
        return _hits.Count > 0 && !IsGround(_hits[0].SceneObject);
    }

    /// <summary>It lies over the whole screen, and whoever touches it means the world.</summary>
    static bool IsGround(SceneObject part) => part.name == "RootNode";

    /// <summary>Whether a touch that begins is meant for the interface: it isn't for the joystick, behind whose field people can stand.</summary>
    public static bool TakesTap(in Touch touch) => UIManager.IsBetweenPanels || touch.isLate || touch.beganOn is { } seen && (seen.Alive() is not { } there || !IsGround(there) && there.GetInParent<Joystick>() is null);

    /// <inheritdoc cref="TakesTap(in Touch)"/>
    public static bool TakesTap(Vector2 place) => UIManager.IsBetweenPanels || IsOnInterface(place) && _hits[0].SceneObject.GetInParent<Joystick>() is null;
}
