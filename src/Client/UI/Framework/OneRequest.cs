namespace Vela.Client;

/// <summary>Keeps a second click from asking the server for the same thing again before it has answered, or a while has passed.</summary>
public struct OneRequest
{
    const double LongestWait = 2;

    /// <summary>What was asked for, and until when an answer is awaited.</summary>
    List<(object? What, double Until)>? _asked;

    public readonly bool IsWaiting => _asked?.Exists(static one => Clock.RealTime < one.Until) == true;

    /// <param name="what">A number or a text for what is asked, where one guard serves several things: another one is no second click.</param>
    public bool Begin(object? what = null)
    {
        if (IsWaitingFor(what))
            return false;
        End(what);
        (_asked ??= []).Add((what, Clock.RealTime + LongestWait + GameCommand.LineSeconds));
        return true;
    }

    public readonly bool IsWaitingFor(object? what) => _asked?.Exists(one => Clock.RealTime < one.Until && Equals(one.What, what)) == true;

    /// <returns>Whether anything was asked for, however long ago.</returns>
    public readonly bool End() => _asked?.RemoveAll(static _ => true) > 0;

    /// <summary>The answer says what it is about: others are still awaited.</summary>
    /// <returns>Whether that was asked for, however long ago.</returns>
    public readonly bool End(object? what) => _asked?.RemoveAll(one => Equals(one.What, what)) > 0;
}
