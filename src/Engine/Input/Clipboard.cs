using static SDL.SDL3;

namespace Vela.Engine;

/// <summary>The text that is copied and pasted: the system's, or an own one where no window is seen.</summary>
public static class Clipboard
{
    static string _own = "";

    public static string text
    {
        get => IsSystem ? SDL_GetClipboardText() ?? "" : _own;
        set
        {
            _own = value;
            if (IsSystem)
                SDL_SetClipboardText(value);
        }
    }

    static bool IsSystem => GameWindow.IsOpen && !GameWindow.IsHidden;
}
