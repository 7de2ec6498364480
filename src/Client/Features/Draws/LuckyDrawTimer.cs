namespace Vela.Client;

/// <summary>Takes a number of steps, each after a wait of its own or all after the same. At most one in a frame.</summary>
public sealed class LuckyDrawTimer : Script
{
    Action<float>? evens;
    Action? end;
    float timeCD, timeNows, timeEvens, forceTimeCD;
    float[]? arry;
    int num;
    bool isTimers;

    /// <summary>Steps so far.</summary>
    public int Count { get; private set; }
    public float TimeNows => timeNows;

    /// <param name="t">The wait before each step, in seconds.</param>
    /// <param name="evens">A step: gets the wait that is over.</param>
    public void Add(float t, int num, Action<float> evens, Action end)
    {
        forceTimeCD = 0;
        Begin(t, null, num, evens, end);
    }

    /// <summary>Whoever was in a hurry before still is.</summary>
    public void Add(float[] arry, int num, Action<float> evens, Action end) => Begin(forceTimeCD > 0 ? forceTimeCD : arry.FirstOrDefault(), arry, num, evens, end);

    void Begin(float first, float[]? waits, int steps, Action<float> step, Action done)
    {
        (timeCD, arry, num, evens, end) = (first, waits, steps, step, done);
        (Count, timeNows, timeEvens, isTimers) = (0, 0, 0, true);
    }

    /// <summary>From now on each wait is so long.</summary>
    public void SetForceTimeCD(float cd) => forceTimeCD = timeCD = cd;

    public void Kill() => (isTimers, forceTimeCD) = (false, 0);

    protected override void Frame()
    {
        if (!isTimers)
            return;
        timeNows += Clock.Delta;
        if (timeNows - timeEvens >= timeCD && Count < num)
        {
            evens?.Invoke(timeCD);
            timeEvens = timeNows;
            if (arry is not null)
                timeCD = arry[Count];
            if (forceTimeCD > 0)
                timeCD = forceTimeCD;
            Count++;
        }
        if (Count < num)
            return;
        isTimers = false;
        end?.Invoke();
    }
}
