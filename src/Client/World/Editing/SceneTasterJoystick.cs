/*
 * Turns touches on a stick and two buttons into a direction and a flying value, and moves an
 * object in that direction. Pointer events reach ST_JoystackEventTriggerListener, which passes
 * them to the handlers that SceneTasterJoystick assigns in FirstFrame. OnDrag shifts the knob;
 * Frame then holds it within its circle and works out MovePosiNorm. ST_JoystackMotionControl reads
 * that value in its own Frame, as long as its movement is switched on.
 */
namespace Vela.Client;

/// <summary>The stick and the two buttons with which one walks and flies through a scene on a phone.</summary>
public sealed class SceneTasterJoystick : Script
{
    /// <summary>
    /// The knob's resting place in its parent's space, taken once in FirstFrame. Distances are
    /// measured from it, and the finger mask returns to it too.
    /// </summary>
    Vector3 Origin;
    Transform? mTrans;

    [Authored] public SceneObject? joystick { get; set; }
    [Authored] public SceneObject? btnFlyup { get; set; }
    [Authored] public SceneObject? btnFlydown { get; set; }
    /// <summary>Goes with the finger.</summary>
    [Authored] public SceneObject? fingerMask { get; set; }
    /// <summary>So far the knob moves.</summary>
    [Authored] public float MoveMaxDistance { get; set; } = 80;
    /// <summary>Less counts as nothing.</summary>
    [Authored] public float ActiveMoveDistance { get; set; } = 1;

    public bool drag { get; private set; }
    /// <summary>1 up, -1 down.</summary>
    public float flyValue { get; set; }
    /// <summary>To the left, and ahead.</summary>
    public Vector3 MovePosiNorm { get; private set; }

    protected override void FirstFrame()
    {
        // Without a knob the flying buttons stay unconnected as well, and mTrans stays null, on
        // which Frame gives up.
        if (joystick.Alive() is not { } knob)
            return;
        (mTrans, Origin) = (knob.transform, knob.transform.localPosition);
        // The listener sits on this script's own object, not on the knob, so touches count over
        // that whole object. Assigning replaces handlers that were set before.
        var events = ST_JoystackEventTriggerListener.Get(sceneObject)!;
        (events.onDrag, events.onDragOut, events.onDown) = (OnDrag, OnDragOut, OnMoveStart);
        Listen(btnFlyup, OnFlyup);
        Listen(btnFlydown, OnFlydown);
    }

    void Listen(SceneObject? button, Action<SceneObject> press)
    {
        // Get logs an error for a missing object, so the button is checked first: a scene may
        // leave it out.
        if (button.Alive() is { } there && ST_JoystackEventTriggerListener.Get(there) is { } events)
            (events.onDown, events.onUp) = (press, OnReleaseFly);
    }

    public void OnDrag(SceneObject o, Vector2 delta)
    {
        drag = true;
        var step = new Vector3(delta, 0);
        // Nothing limits the step here; Frame pulls the knob back afterwards. The finger mask
        // below is not pulled back and may leave the circle.
        mTrans!.localPosition += step;
        if (fingerMask.Alive() is { } finger)
            finger.transform.localPosition += step;
    }

    public void OnDragOut(SceneObject o)
    {
        drag = false;
        mTrans!.localPosition = Origin;
        if (fingerMask.Alive() is { } finger)
            finger.transform.localPosition = Origin;
    }

    public void OnMoveStart(SceneObject o) => drag = true;
    public void OnFlyup(SceneObject o) => flyValue = 1;
    public void OnFlydown(SceneObject o) => flyValue = -1;
    public void OnReleaseFly(SceneObject o) => flyValue = 0;

    protected override void Frame()
    {
        if (mTrans.Alive() is not { } knob)
            return;
        var way = knob.localPosition - Origin;
        // Beyond the limit the offset is shortened but keeps its direction, and the shortened one
        // is used below. With a limit of 80, (120, 160) has length 200, is multiplied by 0.4 and
        // becomes (48, 64).
        if (way.Length() >= MoveMaxDistance)
            knob.localPosition = Origin + (way *= MoveMaxDistance / way.Length());
        // The length is 1 however far the knob is out, so (48, 64) gives (-0.6, 0, 0.8). The
        // threshold also keeps a resting knob from a division by zero, as long as it isn't
        // negative.
        MovePosiNorm = way.Length() > ActiveMoveDistance ? new Vector3(-way.X, 0, way.Y) / way.Length() : Vector3.Zero;
    }
}

/// <summary>Hands what happens to a part of the interface to whoever asked for it.</summary>
public sealed class ST_JoystackEventTriggerListener : Script, IPointerClick, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IDragBegin, IDrag, IDragEnd, ISelect, IUpdateSelected
{
    public Action<SceneObject>? onClick { get; set; }
    public Action<SceneObject>? onDown { get; set; }
    public Action<SceneObject>? onUp { get; set; }
    public Action<SceneObject>? onEnter { get; set; }
    public Action<SceneObject>? onExit { get; set; }
    public Action<SceneObject>? onSelect { get; set; }
    public Action<SceneObject>? onUpdateSelect { get; set; }
    public Action<SceneObject>? onDragOut { get; set; }
    public Action<SceneObject, Vector2>? onDrag { get; set; }

    /// <summary>
    /// Answers the listener that the object already has, or adds one. Callers for the same object
    /// therefore share its handlers. Null comes back only for an object that is missing or dead.
    /// </summary>
    public static ST_JoystackEventTriggerListener? Get(SceneObject? o)
    {
        if (o.Alive() is { } there)
            return there.Get<ST_JoystackEventTriggerListener>() ?? there.Add<ST_JoystackEventTriggerListener>();
        Log.Error("no EventTriggerListener");
        return null;
    }

    public void PointerClick(PointerEvent e) => onClick?.Invoke(sceneObject);
    public void PointerDown(PointerEvent e) => onDown?.Invoke(sceneObject);
    public void PointerUp(PointerEvent e) => onUp?.Invoke(sceneObject);
    public void PointerEnter(PointerEvent e) => onEnter?.Invoke(sceneObject);
    public void PointerExit(PointerEvent e) => onExit?.Invoke(sceneObject);
    public void DragBegin(PointerEvent e) { }
    public void Drag(PointerEvent e) => onDrag?.Invoke(sceneObject, e.delta);
    public void DragEnd(PointerEvent e) => onDragOut?.Invoke(sceneObject);
    public void Select() => onSelect?.Invoke(sceneObject);
    public void UpdateSelected() => onUpdateSelect?.Invoke(sceneObject);
}

/// <summary>Moves its object as the stick says.</summary>
public sealed class ST_JoystackMotionControl : Script
{
    /// <summary>
    /// False at first, so nothing moves until the action from moveStart has been run.
    /// </summary>
    bool _turnBase;

    [Authored] public SceneTasterJoystick? _mJoystackCc { get; set; }
    [Authored] public float moveSpeed { get; set; } = 50;
    /// <summary>
    /// Reading this changes nothing: it hands out an action, which the caller has to invoke.
    /// </summary>
    public Action moveStart => () => _turnBase = true;
    public Action moveEnd => () => _turnBase = false;

    protected override void Frame()
    {
        if (!_turnBase || _mJoystackCc.Alive() is not { } stick)
            return;
        // The time since the last frame makes the speed independent of the frame rate. With
        // moveSpeed 50 and a frame of 0.02 s the factor is 0.1, which is 5 units a second.
        var way = stick.MovePosiNorm * (Clock.Delta * moveSpeed / 10);
        transform.localPosition += transform.forward * way.Z + transform.right * way.X;
    }
}
