namespace Vela.Client;

/// <summary>
/// A timer of one owner, which starts it again and again: only the first starts make anything new. It never rings after it
/// was stopped.
/// </summary>
public sealed class Alarm(Action ring)
{
    static int _count;

    readonly string _name = $"Alarm{_count++}";
    TimerManager.TimerManagerHandler? _fired;
    double _start;
    float _seconds;

    public bool IsOn { get; private set; }

    /// <summary>Rings once after so many seconds, and not when it would have before.</summary>
    public void Start(float seconds)
    {
        (IsOn, _start, _seconds) = (true, Clock.RealTime, seconds);
        TimerManager.AddTimerRepeat(_name, seconds, _fired ??= _ => Fire());
    }

    public void Stop()
    {
        if (IsOn)
            TimerManager.Destroy(_name);
        IsOn = false;
    }

    void Fire()
    {
        if (!IsOn || Clock.RealTime - _start < _seconds)
            return;
        Stop();
        ring();
    }
}
