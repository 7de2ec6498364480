using System.Globalization;
using SDL;
using static SDL.SDL3;

namespace Vela.Engine;

/// <summary>How large the window is: in proportion to the screen at first, and then as the player has left it.</summary>
public static unsafe partial class GameWindow
{
    const string ShapeKey = "Window";
    /// <summary>Of the screen, at first.</summary>
    const float UsualShare = .8f;
    const int LeastWidth = 640, LeastHeight = 360;

    enum Shape { Plain, Maximized, FullScreen }

    /// <summary>Width, height and <see cref="Shape"/> of the last run, if they fit the screen of today.</summary>
    static (int Width, int Height, Shape Shape) LastShape(int width, int height)
    {
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room))
            return (width, height, Shape.Plain);
        if (Preferences.GetText(ShapeKey).Split(' ') is [var w, var h, var shape]
            && int.TryParse(w, CultureInfo.InvariantCulture, out var lastWidth) && int.TryParse(h, CultureInfo.InvariantCulture, out var lastHeight) && Enum.TryParse<Shape>(shape, out var last))
            return (Math.Clamp(lastWidth, LeastWidth, Math.Max(room.w, LeastWidth)), Math.Clamp(lastHeight, LeastHeight, Math.Max(room.h, LeastHeight)), last);
        var share = Math.Min(room.w * UsualShare / width, room.h * UsualShare / height);
        if (share < 1)
            share = Math.Min(1, Math.Min((float)room.w / width, (float)room.h / height)); // a small screen is filled rather than a small window drawn
        return ((int)(width * share), (int)(height * share), Shape.Plain);
    }

    static void KeepShape()
    {
        if (!_keepsShape)
            return;
        var flags = SDL_GetWindowFlags(_window);
        var shape = (flags & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0 ? Shape.FullScreen : (flags & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0 ? Shape.Maximized : Shape.Plain;
        Preferences.SetText(ShapeKey, string.Create(CultureInfo.InvariantCulture, $"{_plainSize.X} {_plainSize.Y} {shape}"));
        Preferences.Save(); // the game may begin anew without an end
    }

    static bool _keepsShape;
    /// <summary>The size to which it comes back from the full screen.</summary>
    static (int X, int Y) _plainSize;

    static void NotePlainSize()
    {
        const SDL_WindowFlags large = SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_MINIMIZED;
        if ((SDL_GetWindowFlags(_window) & large) != 0)
            return;
        int width, height;
        SDL_GetWindowSize(_window, &width, &height);
        _plainSize = (width, height);
    }

    /// <summary>F11 and Alt+Enter: over the whole screen, and back.</summary>
    static bool TurnsFullScreen(in SDL_KeyboardEvent key) =>
        key.key == SDL_Keycode.SDLK_F11 || key.key == SDL_Keycode.SDLK_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0;

    static void TurnFullScreen() => SDL_SetWindowFullscreen(_window, (SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) == 0);

    /// <summary>Minimized or behind others: nothing of it can be seen.</summary>
    static bool IsOutOfSight => IsOpen && !IsHidden
        && (SDL_GetWindowFlags(_window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) != 0;

    /// <summary>The picture for the task bar.</summary>
    /// <param name="pixels">Red, green, blue and opacity, from the top left.</param>
    public static void SetIcon(ReadOnlySpan<byte> pixels, int size)
    {
        if (!IsOpen)
            return;
        fixed (byte* start = pixels)
        {
            var picture = SDL_CreateSurfaceFrom(size, size, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)start, size * 4);
            SDL_SetWindowIcon(_window, picture);
            SDL_DestroySurface(picture);
        }
    }
}
