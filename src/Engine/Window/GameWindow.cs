using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vela.Engine;

/// <summary>
/// The window with its graphics device, or a place to draw out of sight; a headless game never opens it,
/// and everything but drawing works all the same.
/// </summary>
public static unsafe partial class GameWindow
{
    static SDL_Window* _window;
    internal static SDL_Window* Handle => _window;
    static SDL_GLContextState* _context;
    static RenderTexture? _picture;

    public static bool IsOpen => _window is not null;

    /// <summary>Whether it draws out of sight.</summary>
    public static bool IsHidden { get; private set; }

    /// <summary>Opens it. Fails with one line for the player when this computer can't draw.</summary>
    /// <param name="hidden">Draws out of sight, also where there is a screen.</param>
    /// <param name="asLeft">As large as the player has left it; the size then only gives its proportions.</param>
    public static bool Open(string title, int width, int height, bool hidden, out string problem, bool asLeft = false)
    {
        if (OperatingSystem.IsLinux())
        {
            KeepMemory();
            LetDriverWorkBeside();
            OutliveScreenErrors();
        }
        IsHidden = hidden;
        SDL_SetAppMetadata(title, null, title.ToLowerInvariant()); // by it the task bar knows the game
        if (!StartVideo())
        {
            problem = hidden ? $"Nothing can be drawn: {SDL_GetError()}" : $"There is no screen here: {SDL_GetError()}";
            return false;
        }
        var shape = Shape.Plain;
        _keepsShape = asLeft;
        if (asLeft)
            (width, height, shape) = LastShape(width, height);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY
            | (shape == Shape.FullScreen ? SDL_WindowFlags.SDL_WINDOW_FULLSCREEN : shape == Shape.Maximized ? SDL_WindowFlags.SDL_WINDOW_MAXIMIZED : 0);
        _window = SDL_CreateWindow(title, width, height, flags);
        _context = _window is null ? null : SDL_GL_CreateContext(_window);
        if (_context is null)
        {
            problem = $"The game needs a graphics driver with OpenGL 3.3: {SDL_GetError()}";
            Close();
            return false;
        }
        _plainSize = (width, height);
        SDL_GL_SetSwapInterval(IsHidden ? 0 : 1);
        var device = new GraphicsDevice(static name => SDL_GL_GetProcAddress(name));
        Log.Info($"Drawing with {device.Name}{(IsHidden ? ", out of sight" : "")}");
        if (OperatingSystem.IsLinux() && device.IsSoftware && !Clock.Stepped)
            MapAhead();
        FollowSize();
        SceneDrawing.Start();
        SkyClouds.DrawAhead();
        problem = "";
        return true;
    }

    /// <summary>Tells the player in a box of the system why there is no game. Only the window's thread can draw one: others wait for it, unless it hangs.</summary>
    public static void ShowProblem(string title, string text)
    {
        const int longestFrame = 5000;
        _problem = (title, text);
        if (SDL_RunOnMainThread(&ShowProblem, 0, false) && ProblemIsShown.Wait(longestFrame))
            ProblemIsRead.Wait();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void ShowProblem(nint nothing)
    {
        ProblemIsShown.Set();
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, _problem.Title, _problem.Text, _window);
        ProblemIsRead.Set();
    }

    static (string Title, string Text) _problem;
    static readonly ManualResetEventSlim ProblemIsShown = new(), ProblemIsRead = new();

    static bool StartVideo()
    {
        if (!IsHidden)
        {
            // Else each click comes twice where the window manager looks at it first, as most do. Fingers are a mouse then.
            SDL_SetHint("SDL_VIDEO_X11_XINPUT2", "0");
            return SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        }
        SDL_SetHint("SDL_VIDEO_DRIVER", "offscreen");
        return SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    public static void Close()
    {
        GraphicsDevice.Current?.Close();
        EngineObject.DestroyNow(_picture);
        _picture = null;
        _isPictureDue = false;
        if (_window is not null)
            KeepShape();
        if (_context is not null)
            SDL_GL_DestroyContext(_context);
        if (_window is not null)
            SDL_DestroyWindow(_window);
        _window = null;
        _context = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>What cameras draw into when they have no target of their own: it has the size of <see cref="Screen"/>, whatever the window's.</summary>
    internal static RenderTexture Picture
    {
        get
        {
            _picture ??= new(Screen.width, Screen.height) { name = "Screen" };
            _picture.Resize(Screen.width, Screen.height);
            return _picture;
        }
    }

    static void FollowSize()
    {
        var (width, height) = SizeInPixels;
        Screen.Resize(width, height);
    }

    static (int Width, int Height) SizeInPixels
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(_window, &width, &height);
            return (width, height);
        }
    }

    /// <summary>Has the finished picture shown: at once by a card, and by processors as soon as they have drawn it and the game has time to wait for them.</summary>
    internal static void Present(GraphicsDevice device)
    {
        if (!IsHidden)
        {
            var (width, height) = SizeInPixels;
            device.CopyToWindow(Picture, width, height);
            _isPictureDue = true;
        }
        if (device.IsSoftware)
            device.Gl.Flush(); // its thread begins with the rest at once
        else
            Show();
    }

    /// <summary>Shows the last picture if nobody has seen it yet.</summary>
    internal static void Show()
    {
        if (_isPictureDue)
            Loop.Idle(static () => SDL_GL_SwapWindow(_window));
        _isPictureDue = false;
    }

    static bool _isPictureDue;

    /// <summary>Lets the player compose text, with suggestions beside this area of the screen; null ends it.</summary>
    public static void TakeText(Rect? area)
    {
        if (!IsOpen)
            return;
        if (area is not { } a)
        {
            SDL_StopTextInput(_window);
            return;
        }
        var scale = PointsPerPixel;
        var place = new SDL_Rect
        {
            x = (int)(a.X * scale.X), y = (int)((Screen.height - a.Top) * scale.Y),
            w = (int)(a.Width * scale.X), h = (int)(a.Height * scale.Y),
        };
        SDL_SetTextInputArea(_window, &place, 0);
        SDL_StartTextInput(_window);
    }
}
