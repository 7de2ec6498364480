namespace Vela.Engine;

/// <summary>Keys that the game asks for; any other goes by its number in <see cref="InputEvent.Code"/>.</summary>
public enum Key
{
    None = 0, Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32, Delete = 127,
    D0 = '0', D1, D2, D3, D4, D5, D6, D7, D8, D9,
    A = 'a', B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    F1 = 0x4000003a, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Insert = 0x40000049, Home, PageUp, End = 0x4000004d, PageDown, Right, Left, Down, Up,
    KeypadEnter = 0x40000058,
    Control = 0x400000e0, Shift, Alt, Command, RightControl, RightShift, RightAlt, RightCommand,
}

public enum TouchPhase { Began, Moved, Stationary, Ended }

/// <summary>A finger on the screen, or the mouse while its left button is down.</summary>
public record struct Touch(int fingerId, Vector2 position, Vector2 deltaPosition, TouchPhase phase)
{
    /// <summary>What of the interface lay there as it began. In a slow frame that has been clicked by now, and may be gone.</summary>
    public SceneObject? beganOn { get; init; }
    /// <summary>It began where a control has just gone, and is still meant for that.</summary>
    public bool isLate { get; init; }
}

/// <summary>
/// The state of mouse, fingers and keyboard in this frame. It follows from <see cref="InputEvents"/> alone, so that
/// tests and scenarios play as a player does. While a text is written, keys belong to it.
/// </summary>
public static class Input
{
    const int MostTouches = 10;

    static readonly List<TouchState> Touches = [];
    static readonly HashSet<Key> Held = [], Pressed = [], Released = [];
    static readonly ButtonState[] Buttons = new ButtonState[3];

    struct ButtonState { public bool Held, Pressed, Released; }

    struct TouchState
    {
        public Touch Touch;
        public long Source;
        /// <summary>Down and up in one frame: the end is told in the next.</summary>
        public bool EndsNext;
    }

    /// <summary>The mouse among the fingers, which count from 0.</summary>
    const long Mouse = -1;

    static Input() => Loop.On(FramePhase.Input, Step);

    /// <summary>Pixels from the lower left of the screen.</summary>
    public static Vector2 mousePosition { get; private set; }
    /// <summary>Steps of the wheel in this frame: to the right, up.</summary>
    public static Vector2 wheel { get; private set; }
    public static int touchCount => Touches.Count;
    public static Touch GetTouch(int index) => Touches[index].Touch;

    public static bool GetMouse(PointerButton button) => Buttons[(int)button].Held;
    public static bool GetMouseDown(PointerButton button) => Buttons[(int)button].Pressed;
    public static bool GetMouseUp(PointerButton button) => Buttons[(int)button].Released;
    public static bool GetKey(Key key) => Held.Contains(key);
    public static bool GetKeyDown(Key key) => Pressed.Contains(key);
    public static bool GetKeyUp(Key key) => Released.Contains(key);
    /// <summary>Also while a text is written, whose keys are its own.</summary>
    internal static bool IsShiftHeld { get; private set; }
    /// <summary>A key went down in this frame, be it to write a text.</summary>
    public static bool anyKeyDown { get; private set; }

    /// <summary>From -1 to 1: "Horizontal" and "Vertical" follow A, D, S, W and the arrow keys, "Mouse ScrollWheel" the wheel.</summary>
    public static float GetAxis(string name) => name switch
    {
        "Horizontal" => Axis(Key.A, Key.Left, Key.D, Key.Right),
        "Vertical" => Axis(Key.S, Key.Down, Key.W, Key.Up),
        "Mouse ScrollWheel" => wheel.Y / 10,
        _ => 0,
    };

    static float Axis(Key less, Key orLess, Key more, Key orMore) =>
        (GetKey(more) || GetKey(orMore) ? 1 : 0) - (GetKey(less) || GetKey(orLess) ? 1 : 0);

    /// <summary>Starts with the first interface object.</summary>
    internal static void Start() { }

    static void Step()
    {
        StartFrame();
        while (InputEvents.Next(out var e))
            Take(e);
        UIEvents.EndInput();
    }

    static void StartFrame()
    {
        Pressed.Clear();
        Released.Clear();
        anyKeyDown = false;
        wheel = default;
        foreach (ref var button in Buttons.AsSpan())
            button.Pressed = button.Released = false;
        for (var i = Touches.Count - 1; i >= 0; i--)
        {
            var t = Touches[i];
            if (t.Touch.phase == TouchPhase.Ended)
            {
                Touches.RemoveAt(i);
                continue;
            }
            (t.Touch.phase, t.Touch.deltaPosition) = (t.EndsNext ? TouchPhase.Ended : TouchPhase.Stationary, default);
            Touches[i] = t;
        }
    }

    static void Take(in InputEvent e)
    {
        if (e.Kind is InputKind.KeyDown or InputKind.KeyUp)
            IsShiftHeld = e.Modifiers.HasFlag(KeyModifiers.Shift);
        switch (e.Kind)
        {
            case InputKind.MouseMove:
                MoveTouch(Mouse, e.Position);
                mousePosition = e.Position;
                UIEvents.MouseMoved(e.Position);
                break;
            case InputKind.MouseDown or InputKind.MouseUp when e.Code is >= 1 and <= 3:
                mousePosition = e.Position;
                TakeButton(e.Code switch { 1 => PointerButton.Left, 2 => PointerButton.Middle, _ => PointerButton.Right }, e);
                break;
            case InputKind.Wheel:
                wheel += e.Delta;
                UIEvents.MouseScrolled(e.Position, e.Delta);
                break;
            case InputKind.FingerDown when StartTouch(e.Code, e.Position) is >= 0 and var finger:
                UIEvents.FingerDown(finger, e.Position);
                break;
            case InputKind.FingerMove when MoveTouch(e.Code, e.Position) is >= 0 and var finger:
                UIEvents.FingerMoved(finger, e.Position);
                break;
            case InputKind.FingerUp when EndTouch(e.Code, e.Position) is >= 0 and var finger:
                UIEvents.FingerUp(finger, e.Position);
                break;
            case InputKind.KeyDown:
                anyKeyDown = true;
                if (!UIEvents.TakeKey(e) && Held.Add((Key)e.Code))
                    Pressed.Add((Key)e.Code);
                break;
            case InputKind.KeyUp:
                if (Held.Remove((Key)e.Code))
                    Released.Add((Key)e.Code);
                break;
            case InputKind.Text or InputKind.Composition:
                UIEvents.TakeText(e);
                break;
            case InputKind.FocusLost:
                LetGo();
                break;
        }
    }

    static void TakeButton(PointerButton button, in InputEvent e)
    {
        ref var state = ref Buttons[(int)button];
        if (e.Kind == InputKind.MouseDown)
        {
            state.Held = state.Pressed = true;
            var finger = button == PointerButton.Left ? StartTouch(Mouse, e.Position) : -1 - (int)button;
            UIEvents.MouseDown(button, finger, e.Position);
        }
        else
        {
            (state.Held, state.Released) = (false, true);
            if (button == PointerButton.Left)
                EndTouch(Mouse, e.Position);
            UIEvents.MouseUp(button, e.Position);
        }
    }

    /// <summary>The window lost the keyboard: nobody will tell what is let go meanwhile.</summary>
    static void LetGo()
    {
        Released.UnionWith(Held);
        Held.Clear();
        for (var b = PointerButton.Left; b <= PointerButton.Middle; b++)
            if (Buttons[(int)b].Held)
                TakeButton(b, new(InputKind.MouseUp, mousePosition));
    }

    static int IndexOf(long source)
    {
        for (var i = 0; i < Touches.Count; i++)
            if (Touches[i] is var t && t.Source == source && t.Touch.phase != TouchPhase.Ended && !t.EndsNext)
                return i;
        return -1;
    }

    /// <summary>Gives a finger the lowest number that is free.</summary>
    static int StartTouch(long source, Vector2 position)
    {
        if (Touches.Count >= MostTouches)
            return -1;
        var id = 0;
        for (var i = 0; i < Touches.Count; i++)
            if (Touches[i].Touch.fingerId == id)
                (id, i) = (id + 1, -1);
        Touches.Add(new() { Source = source, Touch = new(id, position, default, TouchPhase.Began) { beganOn = UIEvents.Topmost(position)?.SceneObject, isLate = UIEvents.IsLate(position) } });
        return id;
    }

    static int MoveTouch(long source, Vector2 position)
    {
        var i = IndexOf(source);
        if (i < 0)
            return -1;
        var t = Touches[i];
        t.Touch.deltaPosition += position - t.Touch.position;
        t.Touch.position = position;
        if (t.Touch.phase == TouchPhase.Stationary)
            t.Touch.phase = TouchPhase.Moved;
        Touches[i] = t;
        return t.Touch.fingerId;
    }

    static int EndTouch(long source, Vector2 position)
    {
        var id = MoveTouch(source, position);
        if (id < 0)
            return -1;
        var i = IndexOf(source);
        var t = Touches[i];
        if (t.Touch.phase == TouchPhase.Began) t.EndsNext = true;
        else t.Touch.phase = TouchPhase.Ended;
        Touches[i] = t;
        return id;
    }

    /// <summary>Lets everything go and forgets events not yet seen, as between two tests.</summary>
    public static void Reset()
    {
        while (InputEvents.Next(out _)) { }
        LetGo();
        Touches.Clear();
        StartFrame();
        UIEvents.Reset();
    }
}
