using System.Runtime.InteropServices;

namespace Vela.Engine;

public static unsafe partial class GameWindow
{
    /// <summary>Without a window that waits for the screen, frames come this often unless told otherwise.</summary>
    const int UsualFrameRate = 60;

    /// <summary>While nobody sees it: enough for the line, and for a server inside.</summary>
    const int UnseenFrameRate = 10;

    /// <summary>After a long stop, as while the computer slept, the game goes on with a short step.</summary>
    const double LongestFrame = .25;

    static double _nextFrame;

    /// <summary>Frames a second at most; 0 or less leaves it to the screen.</summary>
    public static int TargetFrameRate { get; set; }

    /// <summary>Has <see cref="Run"/> end after this frame.</summary>
    public static void Quit() => IsClosing = true;

    /// <summary>The program is to begin anew once <see cref="Run"/> has ended.</summary>
    public static bool IsRestarting { get; private set; }

    public static void Restart()
    {
        IsRestarting = true;
        Quit();
    }

    /// <summary>Runs the game, with or without a window, until the player closes it, the system asks it to end, or the game quits.</summary>
    public static void Run()
    {
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End); // the terminal was closed
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        var last = Clock.RealTime;
        while (!IsClosing)
        {
            WaitForFrame();
            var now = Clock.RealTime;
            TakeEvents();
            SceneDrawing.Paused = IsOutOfSight;
            Loop.Frame((float)Math.Min(now - last, LongestFrame));
            last = now;
        }
        Loop.TellQuit();
        Close();

        static void End(PosixSignalContext signal)
        {
            signal.Cancel = true; // the game ends by itself, with everything saved
            IsClosing = true;
        }
    }

    static void WaitForFrame()
    {
        var rate = SceneDrawing.Paused ? UnseenFrameRate : TargetFrameRate > 0 ? TargetFrameRate : IsOpen && !IsHidden ? 0 : UsualFrameRate;
        if (rate == 0)
            return;
        if (_nextFrame > Clock.RealTime)
            Show();
        var wait = _nextFrame - Clock.RealTime;
        if (wait > 0)
            Thread.Sleep((int)Math.Round(wait * 1000));
        _nextFrame = Math.Max(_nextFrame, Clock.RealTime - 1.0 / rate) + 1.0 / rate;
    }
}
