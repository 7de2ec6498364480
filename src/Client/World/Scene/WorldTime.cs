namespace Vela.Client;

/// <summary>
/// The pace of the world. Whoever slows it, as a boss that falls, says for how long, and the slowest counts. Nobody else sets
/// <see cref="Clock.Scale"/>: so it runs on as before whatever comes between, and leaving the world ends all of it.
/// </summary>
public static class WorldTime
{
    const string Timer = "WorldTime";

    static readonly Dictionary<string, float> Slowed = [];

    /// <param name="why">Who slows it; again under the same name begins anew.</param>
    /// <param name="pace">1 is usual, 0 stands still.</param>
    /// <param name="seconds">Real ones.</param>
    public static void Slow(string why, float pace, float seconds)
    {
        Slowed[why] = pace;
        TimerManager.AddTimer(Timer + why, seconds, _ => Release(why));
        Apply();
    }

    /// <summary>Ends it early.</summary>
    public static void Release(string why)
    {
        TimerManager.Destroy(Timer + why);
        if (Slowed.Remove(why))
            Apply();
    }

    public static void Reset()
    {
        foreach (var why in Slowed.Keys)
            TimerManager.Destroy(Timer + why);
        Slowed.Clear();
        Apply();
    }

    static void Apply()
    {
        var pace = 1f;
        foreach (var slowed in Slowed.Values)
            pace = Math.Min(pace, slowed);
        Clock.Scale = pace;
    }
}
