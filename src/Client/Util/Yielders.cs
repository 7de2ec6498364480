namespace Vela.Client;

/// <summary>Waits for routines, each kind made once.</summary>
public static class Yielders
{
    static readonly Dictionary<int, Wait> Seconds = [];

    /// <summary>Whether waits are kept to be used again.</summary>
    public static bool Enabled { get; set; } = true;

    public static Wait EndOfFrame => Wait.FrameEnd;
    public static Wait FixedUpdate => Wait.FixedStep;

    /// <summary>Game seconds. Lengths that differ by less than a tenth of a millisecond share one wait.</summary>
    public static Wait GetWaitForSeconds(float seconds)
    {
        if (!Enabled)
            return Wait.Seconds(seconds);
        var key = (int)MathF.Round(seconds * 10_000);
        return Seconds.TryGetValue(key, out var wait) ? wait : Seconds[key] = Wait.Seconds(seconds);
    }

    public static void ClearWaitForSeconds() => Seconds.Clear();
}
