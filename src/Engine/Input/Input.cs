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

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger on the screen, or the mouse while its left button is down.</summary>
public readonly record struct Touch(int fingerId, Vector2 position, Vector2 deltaPosition, TouchPhase phase);

/// <summary>
/// The state of mouse, fingers and keyboard in this frame. It follows from <see cref="InputEvents"/> alone.
/// </summary>
public static partial class Input
{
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
