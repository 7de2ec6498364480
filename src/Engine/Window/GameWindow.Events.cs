/*
 * Drains SDL's event queue and rewrites the events it knows as entries for InputEvents; those that
 * match no case are dropped. TakeEvents polls until the queue is empty and hands each event to
 * Take. On the way, positions change from SDL's, with y growing downward, to pixels of the picture
 * with y growing upward. Focus and pausing are also told to Loop directly, and a request to quit
 * may set IsClosing.
 */
using SDL;
using static SDL.SDL3;

namespace Vela.Engine;

public static unsafe partial class GameWindow
{
    /// <summary>The player closed the window, or the system asks the game to end.</summary>
    public static bool IsClosing { get => Volatile.Read(ref _isClosing); private set => Volatile.Write(ref _isClosing, value); }
    static bool _isClosing;

    /// <summary>Asked when the player closes the window: false keeps it open.</summary>
    public static Func<bool>? MayClose { get; set; }

    /// <summary>Window units, in which the system counts, for each pixel of the picture.</summary>
    static Vector2 PointsPerPixel
    {
        // A window 800 units wide with a picture of 1600 pixels gives 0.5, so dividing by this
        // turns units into pixels.
        get
        {
            int width, height;
            SDL_GetWindowSize(_window, &width, &height);
            return new Vector2(width, height) / new Vector2(Screen.width, Screen.height);
        }
    }

    /// <summary>Hands what happened since the last call to <see cref="InputEvents"/>.</summary>
    public static void TakeEvents()
    {
        if (!IsOpen)
            return;
        SDL_Event e;
        while (SDL_PollEvent(&e))
            Take(e);
    }

    static void Take(in SDL_Event e)
    {
        switch (e.Type)
        {
            // SDL can also report a touch as a mouse. Those doubles are left out here and for the
            // buttons, or one tap would count as both finger and mouse.
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when e.motion.which != SDL_TOUCH_MOUSEID:
                InputEvents.Add(new(InputKind.MouseMove, Place(e.motion.x, e.motion.y), Way(e.motion.xrel, e.motion.yrel)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.which != SDL_TOUCH_MOUSEID:
                InputEvents.Add(new(e.button.down ? InputKind.MouseDown : InputKind.MouseUp, Place(e.button.x, e.button.y), Code: e.button.button));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // A flipped wheel reports its steps with the opposite sign; -1 turns them back.
                var direction = e.wheel.direction == SDL_MouseWheelDirection.SDL_MOUSEWHEEL_FLIPPED ? -1 : 1;
                InputEvents.Add(new(InputKind.Wheel, Place(e.wheel.mouse_x, e.wheel.mouse_y), new Vector2(e.wheel.x, e.wheel.y) * direction));
                break;
            // Must stand before the general key case, which would match too. Press and release are
            // both swallowed, and repeats are ignored so that holding the key doesn't switch to
            // and fro.
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP when TurnsFullScreen(e.key):
                if (e.key.down && !e.key.repeat)
                    TurnFullScreen();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                InputEvents.Add(new(e.key.down ? InputKind.KeyDown : InputKind.KeyUp, Code: (long)e.key.key, Modifiers: Held(e.key.mod), Repeated: e.key.repeat));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                InputEvents.Add(new(InputKind.Text, Text: e.text.GetText()));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                InputEvents.Add(new(InputKind.Composition, Text: e.edit.GetText(), Code: e.edit.start));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN: AddFinger(InputKind.FingerDown, e.tfinger); break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION: AddFinger(InputKind.FingerMove, e.tfinger); break;
            // A cancelled touch ends as a lifted one, so that no finger stays down.
            case SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED: AddFinger(InputKind.FingerUp, e.tfinger); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED: TellFocus(true); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST: TellFocus(false); break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED: Loop.TellPaused(true); break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED: Loop.TellPaused(false); break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                FollowSize();
                NotePlainSize();
                InputEvents.Add(new(InputKind.Resized));
                break;
            case SDL_EventType.SDL_EVENT_QUIT:
                // Without a MayClose the comparison is null != false, which is true, so the window
                // closes. A refusal doesn't take back an earlier consent, and the Quit event is
                // added either way.
                IsClosing |= MayClose?.Invoke() != false;
                InputEvents.Add(new(InputKind.Quit));
                break;
        }
    }

    static void TellFocus(bool hasFocus)
    {
        InputEvents.Add(new(hasFocus ? InputKind.FocusGained : InputKind.FocusLost));
        Loop.TellFocus(hasFocus);
    }

    /// <summary>
    /// SDL gives fingers as fractions of the window, so they are scaled by the picture's size
    /// alone: (0.25, 0.25) in 800 by 600 becomes (200, 450).
    /// </summary>
    static void AddFinger(InputKind kind, in SDL_TouchFingerEvent finger)
    {
        var size = new Vector2(Screen.width, Screen.height);
        InputEvents.Add(new(kind, new Vector2(finger.x, 1 - finger.y) * size, new Vector2(finger.dx, -finger.dy) * size, (long)finger.fingerID));
    }

    /// <summary>
    /// With 0.5 units per pixel and a picture 1200 high, (100, 50) becomes (200, -100) in Way and
    /// (200, 1100) here. Movements use Way alone, as they have no origin to shift.
    /// </summary>
    static Vector2 Place(float x, float y) => new Vector2(0, Screen.height) + Way(x, y);
    static Vector2 Way(float x, float y) => new Vector2(x, -y) / PointsPerPixel;

    /// <summary>
    /// Each SDL mask covers the left and right key, so either one is enough.
    /// </summary>
    static KeyModifiers Held(SDL_Keymod keys) =>
        ((keys & SDL_Keymod.SDL_KMOD_SHIFT) != 0 ? KeyModifiers.Shift : 0) |
        ((keys & SDL_Keymod.SDL_KMOD_CTRL) != 0 ? KeyModifiers.Control : 0) |
        ((keys & SDL_Keymod.SDL_KMOD_ALT) != 0 ? KeyModifiers.Alt : 0) |
        ((keys & SDL_Keymod.SDL_KMOD_GUI) != 0 ? KeyModifiers.Command : 0);
}
