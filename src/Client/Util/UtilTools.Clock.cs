namespace Vela.Client;

/// <summary>
/// The server's clock. The device's own may be wrong: the game counts by it, corrected by what the server says.
/// </summary>
public static partial class UtilTools
{
    static long _correction; // what turns ticks of the device's local time into ticks since 1970; 0 before the first answer
    static long _serverMilliseconds, _deviceMilliseconds;

    /// <summary>The server has told its time since the role is ready.</summary>
    public static bool SynTimer { get; set; }

    /// <summary>Called after each correction.</summary>
    public static UserDelegate CorrectionTime { get; } = new();

    static long DeviceMilliseconds => Clock.Now.Ticks / TimeSpan.TicksPerMillisecond;

    /// <param name="timer">The server's seconds since 1970.</param>
    /// <param name="pServerTicks">The server's own count of milliseconds, in which it tells when something cools down.</param>
    public static void CorrectLocalTime(long timer, long pServerTicks)
    {
        _correction = timer * TimeSpan.TicksPerSecond - Clock.Now.Ticks;
        (_serverMilliseconds, _deviceMilliseconds) = (pServerTicks, DeviceMilliseconds);
        SynTimer = true;
        CorrectionTime.ExecuteCalls([]);
    }

    /// <summary>Where the server's count of milliseconds stands.</summary>
    public static long ServerNowTicks() => _serverMilliseconds + DeviceMilliseconds - _deviceMilliseconds;

    /// <summary>The server's seconds since 1970; far too many before the first correction.</summary>
    public static long GetTotleSeconds() => (Clock.Now.Ticks + _correction) / TimeSpan.TicksPerSecond;

    /// <summary>What a right clock on the player's wall would show.</summary>
    public static DateTime GetLocalDataTime() =>
        _correction == 0 ? Clock.Now : DateTime.UnixEpoch.AddTicks(Clock.Now.Ticks + _correction).ToLocalTime();

    /// <summary>Seconds since 1970 by <see cref="GetLocalDataTime"/>.</summary>
    public static long GetSconds() => (GetLocalDataTime().Ticks - DateTime.UnixEpoch.ToLocalTime().Ticks) / TimeSpan.TicksPerSecond;

    const int Day = 24 * 60 * 60;

    /// <summary>Seconds after midnight of a time such as "20:30".</summary>
    public static int GetTotleSecondsByTime(string endTime)
    {
        var parts = endTime.Split(':');
        return int.Parse(parts[0]) * 3600 + int.Parse(parts[1]) * 60;
    }

    /// <summary>Seconds since 1970 of a weekday (1 to 7) and time in the week before this one, which began on Sunday.</summary>
    public static long GetTicksWithWeekdayAndTime(int weekday, string endTime)
    {
        var now = GetLocalDataTime();
        var midnight = GetSconds() - (int)now.TimeOfDay.TotalSeconds;
        return midnight + GetTotleSecondsByTime(endTime) - ((int)now.DayOfWeek - weekday % 7) * Day - 7 * Day;
    }
}
