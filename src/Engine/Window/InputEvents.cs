namespace Vela.Engine;

public enum InputKind
{
    MouseMove, MouseDown, MouseUp, Wheel,
    /// <summary><see cref="InputEvent.Code"/> is the key, <see cref="InputEvent.Modifiers"/> what is held with it.</summary>
    KeyDown, KeyUp,
    /// <summary>Finished text.</summary>
    Text,
    /// <summary>Text that is still being composed; empty when it ended.</summary>
    Composition,
    FingerDown, FingerMove, FingerUp,
    FocusGained, FocusLost, Resized, Quit,
}

/// <summary>One thing that the player or the window did. What a kind doesn't speak of is empty.</summary>
/// <param name="Position">Pixels of <see cref="Screen"/> from the lower left corner.</param>
/// <param name="Delta">How far it moved; for the wheel, steps to the right and up.</param>
/// <param name="Code">Mouse button from 1 (left, middle, right), key as SDL counts them, number of the finger, or start of the composed text's selection.</param>
/// <param name="Repeated">Sent again because the key is held.</param>
public readonly record struct InputEvent(
    InputKind Kind, Vector2 Position = default, Vector2 Delta = default, long Code = 0,
    KeyModifiers Modifiers = 0, string? Text = null, bool Repeated = false);

[Flags]
public enum KeyModifiers { None, Shift = 1, Control = 2, Alt = 4, Command = 8 }

/// <summary>Events on their way to the interface: from the window, or from scenarios and tests that play by themselves.</summary>
public static class InputEvents
{
    static readonly Queue<InputEvent> Waiting = new();

    public static void Add(in InputEvent e) => Waiting.Enqueue(e);
    public static bool Next(out InputEvent e) => Waiting.TryDequeue(out e);
}
