namespace Vela.Client;

/// <summary>Turns fingers, mouse and the keys W, A, S, D into steps of a camera, for those who look at a scene without a role.</summary>
public sealed class SceneInputControl : Script
{
    readonly List<Touch> validFingers = [];
    Vector2? _lastPlace, _lastMouse;
    float? _lastSpacing;
    bool hasMotionFlag;

    /// <summary>Nothing happens without it.</summary>
    public Camera? targetCamera { get; set; }
    /// <summary>Left, up and ahead; at last once with nothing, and true.</summary>
    public Action<Camera, Vector3, bool>? onMotionAStep { get; set; }
    /// <summary>Degrees down and to the side.</summary>
    public Action<Camera, Vector3>? onRotateAStep { get; set; }
    public Action<Camera, Vector2>? onViewDraging { get; set; }
    public Action<Camera, Vector2>? onViewScaling { get; set; }
    /// <summary>After all else, with the seconds of the frame.</summary>
    public Action<Camera, float>? onUpdate { get; set; }
    /// <summary>Whether a place of the screen belongs to the interface.</summary>
    public Func<Vector2, bool>? isOnInterface { get; set; }

    public SceneTasterJoystick? joystick { get; set; }
    public float motionScale { get; set; } = .1f;
    public float scrollWheelScale { get; set; } = .1f;
    public float keyMotionScale { get; set; } = .1f;

    protected override void Frame()
    {
        if (targetCamera.Alive() is not { } camera)
            return;
        var move = joystick.Alive() is { } stick ? stick.MovePosiNorm + new Vector3(0, stick.flyValue, 0) : default;
        TakeTouches(camera);
        TakeMouse(camera);
        move += new Vector3(Keys(Key.A, Key.D), Keys(Key.E, Key.Q), Keys(Key.W, Key.S));
        if (move != Vector3.Zero)
            onMotionAStep?.Invoke(camera, move * keyMotionScale, false);
        else if (hasMotionFlag)
            onMotionAStep?.Invoke(camera, Vector3.Zero, true);
        hasMotionFlag = move != Vector3.Zero;
        onUpdate?.Invoke(camera, Clock.Delta);
    }

    static float Keys(Key more, Key less) => (Input.GetKey(more) ? 1 : 0) - (Input.GetKey(less) ? 1 : 0);

    bool IsOnInterface(Vector2 place) => isOnInterface?.Invoke(place) == true;

    void TakeTouches(Camera camera)
    {
        validFingers.Clear();
        if (!Input.GetMouse(PointerButton.Left)) // the mouse is among the fingers, and has its own ways
            for (var i = 0; i < Input.touchCount; i++)
                if (Input.GetTouch(i) is { phase: TouchPhase.Moved or TouchPhase.Stationary } touch && !IsOnInterface(touch.position))
                    validFingers.Add(touch);
        if (validFingers.Count == 1)
        {
            if (_lastPlace is { } last)
                Rotate(camera, validFingers[0].position - last);
            _lastPlace = validFingers[0].position;
        }
        else
            _lastPlace = null;
        if (validFingers.Count < 2)
        {
            _lastSpacing = null;
            return;
        }
        var spacing = 0f;
        for (var i = 1; i < validFingers.Count; i++)
            spacing += Vector2.Distance(validFingers[i - 1].position, validFingers[i].position) / (validFingers.Count - 1);
        if (_lastSpacing is { } before)
            onViewScaling?.Invoke(camera, new(0, (spacing - before) * scrollWheelScale * -.1f));
        _lastSpacing = spacing;
    }

    void Rotate(Camera camera, Vector2 delta) =>
        onRotateAStep?.Invoke(camera, new(-delta.Y / Screen.height * camera.fieldOfView, delta.X / Screen.width * camera.fieldOfView * (Screen.width / Math.Max(Screen.height, 1)), 0));

    /// <summary>The right button turns, the middle one drags the view, and the wheel zooms.</summary>
    void TakeMouse(Camera camera)
    {
        var (place, held) = (Input.mousePosition, Input.GetMouse(PointerButton.Right) || Input.GetMouse(PointerButton.Middle));
        if (!held)
            _lastMouse = null;
        else
        {
            if (_lastMouse is { } last && place != last)
            {
                var delta = place - last;
                if (Input.GetMouse(PointerButton.Right))
                    onRotateAStep?.Invoke(camera, new(-delta.Y * motionScale, delta.X * motionScale, 0));
                else
                    onViewDraging?.Invoke(camera, delta * motionScale);
            }
            if (_lastMouse is not null || !IsOnInterface(place))
                _lastMouse = place;
        }
        if (Input.wheel != Vector2.Zero && !IsOnInterface(place))
            onViewScaling?.Invoke(camera, -Input.wheel * scrollWheelScale);
    }

    /// <summary>The mouse is elsewhere: what was held isn't any more.</summary>
    public void MarkMouseLeaved() => (_lastMouse, _lastPlace, _lastSpacing) = (null, null, null);
}
