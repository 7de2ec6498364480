namespace Vela.Engine;

/// <summary>Keys by their place on the keyboard, as far as the game asks for them.</summary>
public enum Key
{
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    D0, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Left, Up, Right, Down, Home, End, PageUp, PageDown, Insert, Delete,
    Backspace, Tab, Enter, Escape, Space, Shift, Control, Alt, Command,
}

public enum InputKind
{
    MouseMove, MouseDown, MouseUp, Wheel,
    TouchDown, TouchMove, TouchUp, TouchCancel,
    KeyDown, KeyUp,
    /// <summary>Finished text.</summary>
    Text,
    /// <summary>Text still being composed; empty when it ended.</summary>
    Composition,
    /// <summary>The window lost the keyboard: everything held is let go.</summary>
    FocusLost,
}

/// <summary>Something that mouse, fingers or keyboard did. Positions are pixels from the lower left of the window.</summary>
public readonly record struct InputEvent(InputKind Kind, Vector2 Position = default, PointerButton Button = default, long Finger = 0, Key Key = default, string? Text = null);

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger on the screen, or the mouse while its left button is down.</summary>
public readonly record struct Touch(int fingerId, Vector2 position, Vector2 deltaPosition, TouchPhase phase);

/// <summary>
/// The state of mouse, fingers and keyboard in this frame. It follows from events alone: the window pushes them, and
/// so do tests.
/// </summary>
public static partial class Input
{
    /// <summary>Takes an event for the next frame.</summary>
    public static void Push(in InputEvent e) { }

    public static Vector2 mousePosition { get; private set; }
    public static Vector2 wheel { get; private set; }
    public static int touchCount => 0;
    public static Touch GetTouch(int index) => default;

    public static bool GetMouse(PointerButton button) => false;
    public static bool GetMouseDown(PointerButton button) => false;
    public static bool GetMouseUp(PointerButton button) => false;
    public static bool GetKey(Key key) => false;
    public static bool GetKeyDown(Key key) => false;
    public static bool GetKeyUp(Key key) => false;

    /// <summary>From -1 to 1: "Horizontal" and "Vertical" follow the arrow keys and A, D, S, W.</summary>
    public static float GetAxis(string name) => 0;

    /// <summary>Lets everything go and forgets events not yet seen.</summary>
    public static void Reset() { }
}

/// <summary>The text that is copied and pasted. The window puts the system's in place of this own one.</summary>
public static class Clipboard
{
    static string _own = "";

    public static Func<string> Read { get; set; } = static () => _own;
    public static Action<string> Write { get; set; } = static text => _own = text;
}
