namespace Vela.Client;

/// <summary>Keeps a second click from asking the server again before it has answered, or a while has passed.</summary>
public struct OneRequest
{
    const double LongestWait = 2;

    double _until;

    public readonly bool IsWaiting => Clock.RealTime < _until;

    public bool Begin()
    {
        if (IsWaiting)
            return false;
        _until = Clock.RealTime + LongestWait + GameCommand.LineSeconds;
        return true;
    }

    public void End() => _until = 0;
}
