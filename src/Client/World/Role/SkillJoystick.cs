namespace Vela.Client;

/// <summary>
/// A skill's button: pressed and let go it casts, dragged it aims, and dragged far away it casts nothing.
/// </summary>
public sealed class SkillJoystick : Script, IPointerDown, IDrag, IPointerUp
{
    const int Locked = 527, Banned = 526;
    const float PressSeconds = .1f, UsualRadius = 50;

    string _showTimer = "SkillJoystickTimer";
    UIRect? _ring, _knob;
    double _banEnds;
    bool _active = true, _sure = true, _held;

    /// <summary>The key is unlocked.</summary>
    [Authored] public bool canUse { get; set; }
    /// <summary>Shows while the player aims: "back", the ring, and "front", its knob.</summary>
    [Authored] public SceneObject? joystick { get; set; }
    /// <summary>How far the knob goes; 0 for half the ring.</summary>
    [Authored] public float moveRadius { get; set; }
    /// <summary>From here on nothing is cast.</summary>
    [Authored] public float cancelRadius { get; set; } = 500;
    /// <summary>A quick press doesn't show the ring.</summary>
    [Authored] public float showDelayTime { get; set; } = .5f;
    [Authored] public Vector3 clickScale { get; set; } = new(.9f);
    [Authored] public float clickScaleFactor { get; set; } = 1.2f;
    /// <summary>Play when it was let go, and when it can be used again.</summary>
    [Authored] public SceneObject? clickEff { get; set; }
    /// <inheritdoc cref="clickEff"/>
    [Authored] public SceneObject? cdEff { get; set; }

    public float outerCircleRadius { get; private set; } = UsualRadius;

    // Both get the knob's place, in radii.
    public event Action<Vector2>? onJoystickDownEvent, onJoystickMoveEvent;
    /// <summary>Gets whether the player still wants it.</summary>
    public event Action<bool>? onJoystickUpEvent;
    /// <summary>Gets whether letting go now would cast nothing.</summary>
    public event Action<bool>? onCancelSkillEvent;
    /// <summary>Gets whether the ring shows.</summary>
    public event Action<bool>? onShowEvent;

    protected override void Created()
    {
        _showTimer += name;
        _ring = (UIRect)transform;
        if (joystick.Alive() is not { } stick)
            return;
        _ring = stick.FindChild("back")?.rect;
        _knob = stick.FindChild("front")?.rect;
        outerCircleRadius = moveRadius != 0 ? moveRadius : (_ring.Alive()?.size.X ?? 2 * UsualRadius) / 2;
    }

    public void PointerDown(PointerEvent e)
    {
        if (ObjectManager.mRole is { HasJustTalked: true } || !BeginPress())
            return;
        if (_ring.Alive()?.ScreenToLocal(e.position, e.enterCamera, out var at) == true)
            Hold(at);
        else
            OnCancel(true);
    }

    /// <summary>A key stands for the button: it presses in the middle.</summary>
    public void Press()
    {
        if (BeginPress())
            Hold(default);
    }

    bool BeginPress()
    {
        transform.ScaleTo(clickScale * clickScaleFactor, PressSeconds);
        if (canUse && _active)
            return true;
        if (canUse)
            SystemText.ShowTimingSystemText(Banned, null); // the button counts the seconds, and who fights needs the room for warnings
        else
            SystemText.ShowNoneSystemText(Locked, null);
        return false;
    }

    void Hold(Vector2 at)
    {
        _held = _sure = true;
        PutKnob(at);
        if (joystick != null && !joystick.activeSelf)
            TimerManager.AddTimer(_showTimer, showDelayTime, _ => ShowRing(true));
        onJoystickDownEvent?.Invoke(at / outerCircleRadius);
    }

    public void Drag(PointerEvent e)
    {
        if (!_held)
            return;
        if (_ring.Alive()?.ScreenToLocal(e.position, e.pressCamera, out var at) != true)
        {
            OnCancel(true);
            return;
        }
        var length = at.Length();
        if (length > outerCircleRadius)
            at *= outerCircleRadius / length;
        PutKnob(at);
        OnCancel(length >= cancelRadius);
        ShowRing(true);
        onJoystickMoveEvent?.Invoke(at / outerCircleRadius);
    }

    public void PointerUp(PointerEvent e) => Release();

    public void Release()
    {
        transform.ScaleTo(clickScale, PressSeconds);
        TimerManager.Destroy(_showTimer);
        ShowRing(false);
        if (!_held)
            return;
        _held = false;
        PutKnob(default);
        onJoystickUpEvent?.Invoke(_sure);
        Restart(clickEff);
    }

    void PutKnob(Vector2 at)
    {
        if (_knob != null)
            _knob.localPosition = new(at, 0);
    }

    void OnCancel(bool cancel)
    {
        _sure = !cancel;
        onCancelSkillEvent?.Invoke(cancel);
    }

    void ShowRing(bool show)
    {
        if (joystick == null || joystick.activeSelf == show)
            return;
        joystick.SetActive(show);
        onShowEvent?.Invoke(show);
    }

    static void Restart(SceneObject? effect)
    {
        if (effect == null)
            return;
        effect.SetActive(false);
        effect.SetActive(true);
    }

    /// <summary>For some seconds it can't be pressed.</summary>
    public void Ban(float seconds) => (_banEnds, _active) = (Clock.RealTime + Math.Abs(seconds), false);

    /// <summary>How far the knob is from the middle of the ring.</summary>
    public float GetMoveOffset() => _knob != null && _ring != null ? Vector3.Distance(_knob.localPosition, _ring.localPosition) : 0;

    protected override void Frame()
    {
        if (SequenceControl.IsShowing)
            GiveUp();
        if (_active || Clock.RealTime < _banEnds)
            return;
        _active = true;
        Restart(cdEff);
    }

    /// <summary>Hidden under the finger, or behind a film, it won't hear of its release: nothing is cast.</summary>
    void GiveUp()
    {
        if (!_held)
            return;
        OnCancel(true);
        Release();
    }

    protected override void Disabled()
    {
        GiveUp();
        clickEff.Alive()?.SetActive(false);
        cdEff.Alive()?.SetActive(false);
    }
}
