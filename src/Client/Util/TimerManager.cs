namespace Vela.Client;

/// <summary>
/// All timed calls of the client, each known by a name: one name stands for one pending action, and a new timer takes
/// the place of the old one. Times are real seconds. One component of this class must be alive in the start scene.
/// </summary>
/// <remarks>
/// Handlers may add, replace and destroy any timer. What they ask for happens before the next frame's walk, so a timer
/// that was just destroyed can still fire once: handlers must stand a closed panel. Only <see cref="ClearTimer"/>
/// and <see cref="AddDelayTimer"/> act at once.
/// </remarks>
public class TimerManager : Script
{
    public delegate void TimerManagerHandler(Args? args);
    /// <summary>Gets the whole seconds that are left, 0 once the time is over.</summary>
    public delegate void TimerManagerCountHandler(int count, Args? args);

    enum Mode { Once, Repeat, Count, Delay }

    sealed class Timer
    {
        public Mode Mode;
        public float Duration;
        public Args? Args;
        public TimerManagerHandler? Handler;
        public TimerManagerCountHandler? CountHandler;
        public double Start, LastCount;
        public double? RestsSince;

        public double TimeLeft => Math.Max(Duration - (Clock.RealTime - Start), 0);
        public int SecondsLeft => (int)Math.Ceiling(TimeLeft);
    }

    static readonly DictionaryEx<string, Timer> Running = new();
    static readonly DictionaryEx<string, Timer> Coming = new();
    static readonly List<string> Going = [];
    static readonly Stack<Timer> Spare = [];

    static Timer Make(Mode mode, float duration, Args? args, TimerManagerHandler? handler, TimerManagerCountHandler? countHandler = null)
    {
        var timer = Spare.Count > 0 ? Spare.Pop() : new();
        (timer.Mode, timer.Duration, timer.Args, timer.Handler, timer.CountHandler) = (mode, duration, args, handler, countHandler);
        (timer.Start, timer.LastCount, timer.RestsSince) = (Clock.RealTime, double.NegativeInfinity, null);
        return timer;
    }

    /// <summary>A timer has gone that isn't being called now.</summary>
    static void GiveBack(DictionaryEx<string, Timer> from, string key)
    {
        if (!from.TryGetValue(key, out var timer))
            return;
        (timer.Args, timer.Handler, timer.CountHandler) = (null, null, null);
        Spare.Push(timer);
    }

    /// <summary>Fires once. A timer that it adds under its own name is lost: the name goes after the call.</summary>
    public static bool AddTimer(string? key, float duration, TimerManagerHandler? handler, Args? args = null) =>
        Add(key, Mode.Once, duration, args, handler);

    /// <summary>
    /// Fires again and again; each period begins when the last call has ended. With 0 it fires each frame. Its own call may destroy it, or start it anew with another time.
    /// </summary>
    public static bool AddTimerRepeat(string? key, float duration, TimerManagerHandler? handler, Args? args = null) =>
        Add(key, Mode.Repeat, duration, args, handler);

    /// <summary>Tells about once a second how many seconds are left, and goes on with 0 until it is destroyed.</summary>
    public static bool AddTimerCount(string? key, float duration, TimerManagerCountHandler? handler, Args? args = null) =>
        Add(key, Mode.Count, duration, args, null, handler);

    /// <summary>Tells about once a second how many seconds are left, and ends with 0. Without any time left, it only ends the count before it.</summary>
    public static void CountDown(string key, float left, Action<int> tell)
    {
        Destroy(key);
        if (left > 0)
            AddTimerCount(key, left, (seconds, _) =>
            {
                if (seconds == 0)
                    Destroy(key); // first: the last call may begin another count
                tell(seconds);
            });
    }

    /// <summary>Fires once, when more than its time has passed; within this call when the time is negative.</summary>
    public static bool AddDelayTimer(string? key, float duration, TimerManagerHandler? handler, Args? args = null)
    {
        if (string.IsNullOrEmpty(key))
            return false;
        if (duration < 0)
        {
            handler?.Invoke(args);
            return true;
        }
        Running[key] = Make(Mode.Delay, duration, args, handler);
        Going.Remove(key);
        return true;
    }

    static bool Add(string? key, Mode mode, float duration, Args? args, TimerManagerHandler? handler, TimerManagerCountHandler? countHandler = null)
    {
        if (duration < 0 || string.IsNullOrEmpty(key))
            return false;
        GiveBack(Coming, key);
        Coming[key] = Make(mode, duration, args, handler, countHandler);
        Going.Remove(key);
        return true;
    }

    public static bool Destroy(string key)
    {
        if (!Going.Contains(key))
            Going.Add(key);
        GiveBack(Coming, key);
        Coming.Remove(key);
        return true;
    }

    public static bool IsHaveTimer(string key) => !Going.Contains(key) && (Running.ContainsKey(key) || Coming.ContainsKey(key));

    /// <summary>Whether it takes part in this frame, even if it was just destroyed.</summary>
    public static bool IsRunning(string key) => Running.ContainsKey(key);

    /// <summary>
    /// Gives a running timer another handler and leaves its time alone. That of a count-down gets the seconds and the arguments.
    /// </summary>
    public static void RefreshTimer(string key, TimerManagerHandler? handler)
    {
        if (Running.TryGetValue(key, out var timer))
            (timer.Handler, timer.CountHandler) = (handler, null);
    }

    /// <summary>Holds a timer, such as that of what nobody sees now; or lets it go on where it was, with a second at least.</summary>
    public static void Rest(string key, bool rests)
    {
        if (!Coming.TryGetValue(key, out var timer) && !Running.TryGetValue(key, out timer))
            return;
        if (timer.RestsSince is { } since && !rests)
            timer.Start = Math.Max(timer.Start + Clock.RealTime - since, Clock.RealTime + 1 - timer.Duration);
        timer.RestsSince = rests ? timer.RestsSince ?? Clock.RealTime : null;
    }

    /// <summary>Drops everything at once, as when the player leaves the world.</summary>
    public static void ClearTimer()
    {
        Running.Clear();
        Coming.Clear();
        Going.Clear();
    }

    /// <summary>Destroys a family of timers. One that was added in this frame is not among them yet.</summary>
    public static void ClearTimerWithPrefix(string prefix)
    {
        foreach (var key in Running.mList)
            if (key.StartsWith(prefix, StringComparison.Ordinal))
                Destroy(key);
    }

    protected override void Frame()
    {
        foreach (var key in Going)
        {
            GiveBack(Running, key);
            Running.Remove(key);
        }
        Going.Clear();
        foreach (var key in Coming.mList)
        {
            GiveBack(Running, key);
            Running[key] = Coming[key];
        }
        Coming.Clear();

        var keys = Running.mList;
        var count = keys.Count;
        for (var i = 0; i < count && i < keys.Count; i++)
            Run(keys[i], Running[keys[i]]);
    }

    static void Run(string key, Timer timer)
    {
        if (timer.RestsSince is not null)
            return;
        switch (timer.Mode)
        {
            case Mode.Once when timer.TimeLeft == 0:
                Call(timer, "Time event catch3 ");
                End(key, timer);
                break;
            case Mode.Repeat when timer.TimeLeft == 0:
                Call(timer, "Time event catch3 ");
                timer.Start = Clock.RealTime;
                break;
            case Mode.Delay when Clock.RealTime - timer.Start > timer.Duration:
                Call(timer, "Time event catch 1");
                End(key, timer);
                break;
            case Mode.Count when Clock.RealTime - timer.LastCount > 1:
                timer.LastCount = Clock.RealTime;
                if (!Call(timer, "Time event catch2 "))
                    Destroy(key);
                break;
        }
    }

    /// <summary>What was started under its name meanwhile goes with it.</summary>
    static void End(string key, Timer timer)
    {
        if (!Going.Contains(key) && (Coming.ContainsKey(key) || Running.TryGetValue(key, out var now) && now != timer))
            LogHelper.Error($"[Timer] {key} was started anew within its own call, and is lost: use AddTimerRepeat");
        Destroy(key);
    }

    static bool Call(Timer timer, string complaint)
    {
        try
        {
            if (timer.CountHandler is { } tell)
                tell(timer.SecondsLeft, timer.Args);
            else
                timer.Handler?.Invoke(timer.Mode == Mode.Count ? [timer.SecondsLeft, timer.Args] : timer.Args);
            return true;
        }
        catch (Exception e)
        {
            LogHelper.Error(complaint + e);
            return false;
        }
    }
}
