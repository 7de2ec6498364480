namespace Vela.Engine;

/// <summary>Carries what mouse, fingers and keys do to the interface.</summary>
public static class UIEvents
{
    /// <summary>Seconds in which a tap is still meant for a control that has gone.</summary>
    const double LateTap = .5;
    const double QuickClick = .3;

    static readonly PointerEvent Mouse = new();
    static readonly List<PointerEvent> Fingers = [];
    static readonly List<PointerHit> Hits = [];
    /// <summary>The latest of them, round and round: when a page closes, all its controls go.</summary>
    static readonly (Rect Place, double Time)[] Gone = new (Rect, double)[256];
    static int _nextGone;
    static bool _keysWork;
    static Vector2? _mouseAt;

    /// <summary>Pixels that a press may wander before it drags.</summary>
    static float DragThreshold => Screen.height / 90f;

    /// <summary>The object that keys go to.</summary>
    public static SceneObject? selected { get => field.Alive(); private set; }

    /// <summary>Gives an object the keys, or none.</summary>
    public static void Select(SceneObject? o)
    {
        _keysWork = true;
        if (o == selected)
            return;
        var before = selected;
        selected = o.Alive();
        Raise<IDeselect, object?>(before, null, static (t, _) => t.Deselect());
        if (selected == o)
            Raise<ISelect, object?>(o, null, static (t, _) => t.Select());
    }

    /// <summary>Adds everything under a pixel to a list, the topmost first.</summary>
    public static void Raycast(Vector2 screen, List<PointerHit> hits) => Canvas.RaycastAll(screen, hits);

    internal static PointerHit? Topmost(Vector2 screen)
    {
        Hits.Clear();
        Raycast(screen, Hits);
        return Hits.Count > 0 ? Hits[0] : null;
    }

    /// <summary>Whether any interface lies under the mouse, or under a finger.</summary>
    public static bool IsOverInterface(int? finger = null) => Topmost(PositionOf(finger)) is not null;

    /// <summary>Remembers for a moment where a control was.</summary>
    internal static void ControlGone(UIRect control)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        control.GetWorldCorners(corners);
        var eye = Canvas.Of(control)?.camera;
        Vector3 from = corners[0], to = corners[2];
        if (eye != null)
            (from, to) = (eye.WorldToScreen(from), eye.WorldToScreen(to));
        Gone[_nextGone] = (new(from.X, from.Y, to.X - from.X, to.Y - from.Y), Clock.RealTime);
        _nextGone = (_nextGone + 1) % Gone.Length;
    }

    /// <summary>Whether a control lay under a pixel until a moment ago.</summary>
    public static bool IsLate(Vector2 screen)
    {
        foreach (var (place, time) in Gone)
            if (Clock.RealTime < time + LateTap && place.Contains(screen))
                return true;
        return false;
    }

    /// <summary>Whether a finger is down on something in there that a release would click.</summary>
    public static bool IsPressed(Transform within) => PresserOf(within) is not null;

    /// <summary>Something else will be seen there: the release clicks nothing.</summary>
    public static void ForgetPress(Transform within) => PresserOf(within)?.Clicked = null;

    static PointerEvent? PresserOf(Transform within)
    {
        foreach (var finger in Fingers)
            if (IsPressing(finger, within))
                return finger;
        return IsPressing(Mouse, within) ? Mouse : null;
    }

    static bool IsPressing(PointerEvent e, Transform within) => e.IsHeld && e.Clicked != null && e.Clicked.transform.IsBelow(within);

    static Vector2 PositionOf(int? finger)
    {
        for (var i = 0; i < Input.touchCount; i++)
            if (Input.GetTouch(i) is var touch && touch.fingerId == finger)
                return touch.position;
        return Input.mousePosition;
    }

    /// <summary>Calls every active component of an object that takes this kind of event; says whether there was one.</summary>
    public static bool Raise<T, A>(SceneObject? target, A argument, Action<T, A> call) where T : class, IEventTarget
    {
        if (target == null || !target.activeInHierarchy)
            return false;
        var taken = false;
        var parts = target.Components;
        for (var i = 0; i < parts.Count; i++)
        {
            if (parts[i] is not T t || !parts[i].IsActive)
                continue;
            taken = true;
            Guard.Run((t, argument, call), static c => c.call(c.t, c.argument));
        }
        return taken;
    }

    /// <summary>The nearest object, from this one upward, that takes a kind of event.</summary>
    public static SceneObject? TakerOf<T>(SceneObject? from) where T : class, IEventTarget
    {
        for (var t = from.Alive()?.transform; t is not null; t = t.parent)
        {
            var parts = t.sceneObject.Components;
            for (var i = 0; i < parts.Count; i++)
                if (parts[i] is T && parts[i].IsActive)
                    return t.sceneObject;
        }
        return null;
    }

    /// <summary>Raises it on the nearest object, from this one upward, that takes it; says which.</summary>
    public static SceneObject? RaiseUpward<T, A>(SceneObject? from, A argument, Action<T, A> call) where T : class, IEventTarget
    {
        var taker = TakerOf<T>(from);
        Raise(taker, argument, call);
        return taker;
    }

    /// <summary>A mouse tells of many places in one frame: only the last one counts.</summary>
    internal static void MouseMoved(Vector2 position) => _mouseAt = position;

    internal static void MouseDown(PointerButton button, int finger, Vector2 position)
    {
        Move(Mouse, position);
        if (Mouse.IsHeld)
            return; // one button at a time
        (Mouse.button, Mouse.id) = (button, finger);
        Press(Mouse);
    }

    internal static void MouseUp(PointerButton button, Vector2 position)
    {
        Move(Mouse, position);
        if (Mouse.IsHeld && Mouse.button == button)
            Release(Mouse);
    }

    internal static void MouseScrolled(Vector2 position, Vector2 steps)
    {
        Move(Mouse, position);
        Mouse.scroll = steps;
        RaiseUpward<IScroll, PointerEvent>(Mouse.hit?.SceneObject, Mouse, static (t, e) => t.Scroll(e));
        Mouse.scroll = default;
    }

    internal static void FingerDown(int finger, Vector2 position)
    {
        var pointer = Find(finger);
        if (pointer is null)
            Fingers.Add(pointer = new() { id = finger });
        pointer.position = position;
        Move(pointer, position);
        Press(pointer);
    }

    internal static void FingerMoved(int finger, Vector2 position)
    {
        if (Find(finger) is { } pointer)
            Move(pointer, position);
    }

    internal static void FingerUp(int finger, Vector2 position)
    {
        if (Find(finger) is not { } pointer)
            return;
        Move(pointer, position);
        Release(pointer);
        Enter(pointer, null); // a finger hovers over nothing
    }

    static PointerEvent? Find(int finger)
    {
        foreach (var pointer in Fingers)
            if (pointer.id == finger)
                return pointer;
        return null;
    }

    static void Move(PointerEvent e, Vector2 position)
    {
        if (e == Mouse)
            _mouseAt = null;
        e.delta = position - e.position;
        e.position = position;
        e.hit = Topmost(position);
        Enter(e, e.hit?.SceneObject);
        if (e.dragged == null || e.delta == Vector2.Zero)
            return;
        if (!e.isDragging)
        {
            if (Vector2.Distance(position, e.pressPosition) < DragThreshold)
                return;
            e.isDragging = true;
            Raise<IDragBegin, PointerEvent>(e.dragged, e, static (t, p) => t.DragBegin(p));
            if (e.pressed != e.dragged && e.dragged.Alive()?.Get<ScrollView>() is not { ShowsAll: true })
                EndPress(e); // what moves along with a list is not clicked
        }
        Raise<IDrag, PointerEvent>(e.dragged, e, static (t, p) => t.Drag(p));
    }

    /// <summary>Leaves a drag to another object, as one that can't follow it does when it begins. Whether there was anyone to take it.</summary>
    public static bool HandOver(PointerEvent e, SceneObject? taker)
    {
        if (taker == null)
            return false;
        e.dragged = taker;
        Raise<IDragBegin, PointerEvent>(taker, e, static (t, p) => t.DragBegin(p));
        return true;
    }

    static void EndPress(PointerEvent e)
    {
        var pressed = e.pressed;
        (e.pressed, e.Clicked) = (null, null);
        Raise<IPointerUp, PointerEvent>(pressed, e, static (t, p) => t.PointerUp(p));
    }

    /// <summary>Tells those left and those entered, each with all above them.</summary>
    static void Enter(PointerEvent e, SceneObject? now)
    {
        var entered = e.Entered;
        if (entered.Count > 0 ? ReferenceEquals(entered[0], now) : now is null)
            return;
        for (var i = 0; i < entered.Count; i++)
            if (entered[i] == null || now is null || !now.transform.IsBelow(entered[i].transform))
            {
                var left = entered[i];
                entered.RemoveAt(i--);
                Raise<IPointerExit, PointerEvent>(left, e, static (t, p) => t.PointerExit(p));
            }
        var known = entered.Count;
        var at = 0;
        for (var t = now?.transform; t is not null && (known == 0 || t.sceneObject != entered[^known]); t = t.parent)
            entered.Insert(at++, t.sceneObject);
        for (var i = at - 1; i >= 0 && i < entered.Count; i--)
            Raise<IPointerEnter, PointerEvent>(entered[i], e, static (t, p) => t.PointerEnter(p));
    }

    static void Press(PointerEvent e)
    {
        var target = e.hit?.SceneObject;
        (e.pressHit, e.pressPosition, e.delta, e.isDragging, e.IsHeld) = (e.hit, e.position, default, false, true);
        var control = TakerOf<ISelect>(target);
        if (control != selected)
            Select(null);
        if (control is not null)
            Button.EndRest(control);
        var clicked = TakerOf<IPointerClick>(target);
        var quick = clicked is not null && clicked == e.Clicked && Clock.RealTime - e.ClickTime < QuickClick;
        e.clickCount = quick ? e.clickCount + 1 : 1;
        e.ClickTime = Clock.RealTime;
        e.Clicked = clicked;
        e.dragged = TakerOf<IDrag>(target);
        e.pressed = TakerOf<IPointerDown>(target) ?? clicked;
        RaiseUpward<IDragReady, PointerEvent>(target, e, static (t, p) => t.DragReady(p));
        Raise<IPointerDown, PointerEvent>(e.pressed, e, static (t, p) => t.PointerDown(p));
        _keysWork = false; // walking with the arrow keys must not press buttons that were clicked before
    }

    static void Release(PointerEvent e)
    {
        var (clicked, dragged) = (e.Clicked, e.isDragging ? e.dragged : null);
        e.IsHeld = false; // what it does may show at once
        Raise<IPointerUp, PointerEvent>(e.pressed, e, static (t, p) => t.PointerUp(p));
        if (clicked != null && clicked == TakerOf<IPointerClick>(e.hit?.SceneObject))
            Raise<IPointerClick, PointerEvent>(clicked, e, static (t, p) => t.PointerClick(p));
        if (dragged != null)
        {
            RaiseUpward<IDrop, PointerEvent>(e.hit?.SceneObject, e, static (t, p) => t.Drop(p));
            Raise<IDragEnd, PointerEvent>(dragged, e, static (t, p) => t.DragEnd(p));
        }
        (e.pressed, e.dragged, e.isDragging, e.pressHit) = (null, null, false, null);
    }

    /// <summary>A field that is written in takes all keys. Others get what moves and presses controls.</summary>
    internal static bool TakeKey(in InputEvent e)
    {
        if (Writer is { } writer)
        {
            writer.TakeKey(e);
            return true;
        }
        if (!_keysWork || selected is not { } o)
            return false;
        switch ((Key)e.Code)
        {
            case Key.Enter or Key.KeypadEnter or Key.Space: return Raise<ISubmit, object?>(o, null, static (t, _) => t.Submit());
            case Key.Escape: return o.Components.Any(static part => part is ICancel { CanCancel: true }) && Raise<ICancel, object?>(o, null, static (t, _) => t.Cancel());
            case Key.Left: return Steer(o, MoveDirection.Left);
            case Key.Right: return Steer(o, MoveDirection.Right);
            case Key.Up: return Steer(o, MoveDirection.Up);
            case Key.Down: return Steer(o, MoveDirection.Down);
            default: return false;
        }
    }

    static bool Steer(SceneObject o, MoveDirection direction) => Raise<IMove, MoveDirection>(o, direction, static (t, d) => t.Move(d));

    internal static void TakeText(in InputEvent e) => Writer?.TakeText(e);

    /// <summary>The field that is being written in.</summary>
    static InputField? Writer => selected?.Get<InputField>() is { isFocused: true } writer ? writer : null;

    internal static void EndInput()
    {
        if (_mouseAt is { } position)
            Move(Mouse, position);
        Raise<IUpdateSelected, object?>(selected, null, static (t, _) => t.UpdateSelected());
    }

    internal static void Reset()
    {
        Select(null);
        Fingers.Clear();
        Array.Clear(Gone);
        Mouse.Entered.Clear();
        (Mouse.pressed, Mouse.dragged, Mouse.Clicked, Mouse.isDragging, Mouse.pressHit, Mouse.hit, Mouse.IsHeld) = (null, null, null, false, null, null, false);
    }
}
