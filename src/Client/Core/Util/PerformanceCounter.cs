namespace Vela.Client.Core.Util;

/// <summary>Adds up the time between each start and the next stop, in ticks of 100 ns.</summary>
public sealed class PerformanceCounter
{
    double? _started;
    double _before;

    public long ElapsedTicks => (long)((_before + (Clock.RealTime - _started ?? 0)) * TimeSpan.TicksPerSecond);

    public void Start() => _started ??= Clock.RealTime;

    public void Stop()
    {
        _before += Clock.RealTime - _started ?? 0;
        _started = null;
    }

    /// <summary>Answers the time so far, then stands at zero until the next start.</summary>
    public long Reset()
    {
        var ticks = ElapsedTicks;
        _started = null;
        _before = 0;
        return ticks;
    }
}
