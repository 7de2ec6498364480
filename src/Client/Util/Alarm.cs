namespace Vela.Client;

/// <summary>
/// A timer of one owner, which starts it again and again: only the first starts make anything new. It never rings after it
/// was stopped.
/// </summary>
public sealed class Alarm(Action ring)
{
    /// <summary>A timer can't start one of its own name, so these take turns.</summary>
    readonly string[] _names = new string[4];

    static int _count;

    readonly int _number = _count++;
    TimerManager.TimerManagerHandler? _fired;
    double _start;
    float _seconds;
    int _turn;

    public bool IsOn { get; private set; }

    /// <summary>Rings once after so many seconds, and not when it would have before.</summary>
    public void Start(float seconds)
    {
        Stop();
        (IsOn, _start, _seconds) = (true, Clock.RealTime, seconds);
        _turn = (_turn + 1) % _names.Length;
        TimerManager.AddTimer(_names[_turn] ??= $"Alarm{_number}.{_turn}", seconds, _fired ??= _ => Fire());
    }

    public void Stop()
    {
        if (IsOn)
            TimerManager.Destroy(_names[_turn]);
        IsOn = false;
    }

    void Fire()
    {
        if (!IsOn || Clock.RealTime - _start < _seconds)
            return;
        IsOn = false;
        ring();
    }
}
