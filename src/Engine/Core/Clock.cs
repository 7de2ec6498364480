namespace Vela.Engine;

/// <summary>
/// The one clock that feeds everything: engine, timers, heartbeat, log and sample server.
/// Live it follows the computer's clock; stepped by hand, a test plays a minute in a moment and twice alike.
/// </summary>
public static class Clock
{
    static readonly System.Diagnostics.Stopwatch Watch = System.Diagnostics.Stopwatch.StartNew();
    static readonly DateTime Start = DateTime.Now;
    static DateTime _steppedStart;
    static TimeSpan _ahead;
    static double _real, _time;

    /// <summary>Whether time moves only by <see cref="Step"/>.</summary>
    public static bool Stepped { get; private set; }

    /// <summary>Seconds since the start, unscaled; monotonic. Live it also moves within a frame and on other threads.</summary>
    public static double RealTime => Stepped ? Volatile.Read(ref _real) : Watch.Elapsed.TotalSeconds;

    /// <summary>Game seconds at the start of this frame, scaled by <see cref="Scale"/>.</summary>
    public static float Time => (float)_time;

    /// <summary>Scaled seconds that this frame covers.</summary>
    public static float Delta { get; private set; }

    /// <summary>Unscaled seconds that this frame covers.</summary>
    public static float RealDelta { get; private set; }

    /// <summary>Speed of game time: 1 is normal, 0 stands still.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Length of a fixed step in game seconds.</summary>
    public const float FixedDelta = 0.02f;

    /// <summary>How much of the next fixed step has passed, from 0 to 1: what moves in steps is shown on its way to the next.</summary>
    public static float FixedShare { get; internal set; }

    public static int FrameCount { get; private set; }

    /// <summary>Local date and time.</summary>
    public static DateTime Now => Stepped ? _steppedStart.AddSeconds(RealTime) : DateTime.Now + _ahead;

    /// <summary>The date and time at the start of the program, and what has passed since: nobody who sets the clock moves it.</summary>
    public static DateTime Steady => Stepped ? Now : Start + _ahead + Watch.Elapsed;

    /// <summary>From now on time moves only by <see cref="Step"/>; the calendar starts at a fixed moment, and <see cref="Chance"/> falls as it did the last time.</summary>
    public static void UseSteps(DateTime start)
    {
        _real = _time = 0;
        Delta = RealDelta = 0;
        FrameCount = 0;
        StepOn(start);
    }

    /// <summary>The same while something runs that knows what time it was: the calendar and <see cref="Chance"/> begin anew, the seconds go on.</summary>
    public static void StepOn(DateTime start)
    {
        _steppedStart = start.AddSeconds(-_real);
        Scale = 1;
        Chance.Seed(1);
        Stepped = true;
    }

    /// <summary>The calendar goes on from this moment, also while time follows the computer's clock: a test at midnight or on a Sunday is like any other.</summary>
    public static void SetCalendar(DateTime now) => _ahead = now - DateTime.Now;

    /// <summary>From now on time follows the computer's clock again.</summary>
    public static void UseRealTime() => Stepped = false;

    /// <summary>Starts the next frame, <paramref name="seconds"/> of real time after the last one.</summary>
    public static void Step(float seconds)
    {
        Volatile.Write(ref _real, _real + seconds);
        RealDelta = seconds;
        Delta = seconds * Scale;
        _time += Delta; // in a float, game time would stand still after some hours
        FrameCount++;
    }
}
