namespace Vela.Client;

/// <summary>How long a bounty has left: what its row says, and when that changes.</summary>
public static class BountyTime
{
    const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    /// <summary>The texts of the board, and those of the player's own bounties.</summary>
    public const string OnBoard = "WantedPanel_RemainTime", OfPlayer = "MyWantedItem_Time";

    public static string Text(long seconds, string texts)
    {
        var (key, most, less) = Rule(seconds, texts);
        return Local(key, most, less);
    }

    /// <summary>One rule for all rows, by the whole time: 29 hours are 29 hours.</summary>
    public static (string Key, long Most, long Less) Rule(long seconds, string texts) => seconds switch
    {
        < 1 => ($"{texts}_OutTime", 0, 0),
        < Minute => ($"{OnBoard}_Lessthen1min", 0, 0),
        < Hour => ($"{texts}_Min", seconds / Minute, seconds % Minute),
        < 2 * Day => ($"{texts}_H", seconds / Hour, seconds % Hour / Minute),
        _ => ($"{OnBoard}_Day", seconds / Day, seconds % Day / Hour),
    };

    /// <summary>Seconds until the row says something else: when a whole hour is reached and, a second later, left; below an hour the same with minutes. 0 when the time is up.</summary>
    public static long UntilChange(long seconds) => seconds < 1 ? 0 : Math.Max(seconds % (seconds >= Hour ? Hour : Minute), 1);
}
