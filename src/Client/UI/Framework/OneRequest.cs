namespace Vela.Client;

/// <summary>Keeps a second click from asking the server for the same thing again before it has answered, or a while has passed.</summary>
public struct OneRequest
{
    const double LongestWait = 2;

    double _until;
    object? _what;

    public readonly bool IsWaiting => Clock.RealTime < _until;

    /// <param name="what">A number or a text for what is asked, where one guard serves several things: another one is no second click.</param>
    public bool Begin(object? what = null)
    {
        if (IsWaitingFor(what))
            return false;
        (_until, _what) = (Clock.RealTime + LongestWait + GameCommand.LineSeconds, what);
        return true;
    }

    public readonly bool IsWaitingFor(object? what) => IsWaiting && Equals(what, _what);

    public void End() => _until = 0;
}
