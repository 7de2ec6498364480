namespace Vela.Client;

/// <summary>
/// The server's clock. The device's own may be wrong: the game counts by it, corrected by what the server says.
/// </summary>
public static partial class UtilTools
{
    const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    static long _correction; // what turns ticks of the device's local time into ticks since 1970; 0 before the first answer
    static long _serverMilliseconds, _deviceMilliseconds;
    static TimeSpan _apart;

    /// <summary>The server has told its time since the role is ready.</summary>
    public static bool SynTimer { get; set; }

    /// <summary>Called after each correction.</summary>
    public static UserDelegate CorrectionTime { get; } = new();

    /// <summary>Calls at once, or with each correction from the next one on, until the caller takes that back.</summary>
    public static void WhenTimeIsKnown(UserDelegate.OnCallBack call)
    {
        if (SynTimer)
            call(null);
        else
            CorrectionTime.AppendCalls(call);
    }

    static long DeviceMilliseconds => Clock.Steady.Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>Before the first correction, what the device believes.</summary>
    static DateTime UtcNow => _correction == 0 ? Clock.Now.ToUniversalTime() : DateTime.UnixEpoch.AddTicks(Clock.Steady.Ticks + _correction);

    /// <param name="timer">The server's seconds since 1970.</param>
    /// <param name="pServerTicks">The server's own count of milliseconds, in which it tells when something cools down.</param>
    public static void CorrectLocalTime(long timer, long pServerTicks)
    {
        var part = pServerTicks / 1000 == timer ? pServerTicks % 1000 : 0; // of the second, where both count from 1970
        _correction = timer * TimeSpan.TicksPerSecond + part * TimeSpan.TicksPerMillisecond - Clock.Steady.Ticks;
        (_serverMilliseconds, _deviceMilliseconds) = (pServerTicks, DeviceMilliseconds);
        _apart = Apart;
        SynTimer = true;
        CorrectionTime.ExecuteCalls([]);
    }

    /// <summary>How far the device's own time is from the one that the game counts.</summary>
    static TimeSpan Apart => Clock.Now - Clock.Steady;

    /// <summary>
    /// True once after the device has slept, when what the game counts stood still. It may also be that somebody has set its clock: only the server knows what time it is.
    /// </summary>
    internal static bool MayHaveSlept()
    {
        const int mostSeconds = 2;
        if ((Apart - _apart).Duration().TotalSeconds <= mostSeconds)
            return false;
        _apart = Apart;
        return true;
    }

    /// <summary>Nobody waits for corrections any more: the scene is left.</summary>
    public static void UnInit() => CorrectionTime.ClearCalls();

    /// <summary>Where the server's count of milliseconds stands.</summary>
    public static long ServerNowTicks() => _serverMilliseconds + DeviceMilliseconds - _deviceMilliseconds;

    // Seconds since 1970. These count from the year 1 until the first correction: ask SynTimer first, or GetUtcSconds.

    /// <summary>The server's seconds since 1970, as ticks of a date that means nothing.</summary>
    public static DateTime GetServerDataTime() => new(Clock.Steady.Ticks + _correction);

    public static long GetTotleSeconds() => (Clock.Steady.Ticks + _correction) / TimeSpan.TicksPerSecond;
    public static long GetUTCTime() => GetTotleSeconds();
    public static long tick => GetTotleSeconds();

    /// <summary>Negative once it is over.</summary>
    public static long GetRemainingTime(long endTime) => endTime - GetTotleSeconds();

    /// <summary>Whether the moment is still to come, whatever the name says.</summary>
    public static bool IsAfterDayTime(long time_end) => GetRemainingTime(time_end) > 0;

    /// <summary>Seconds since 1970, right before the first correction too.</summary>
    public static long GetUtcSconds() => (UtcNow - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerSecond;
    public static long GetSconds() => GetUtcSconds();

    /// <summary>As web requests write their date: "Sat, 02 Jan 2021 08:00:00 GMT".</summary>
    public static string GetGMTTime() => UtcNow.ToString("R");

    // The player's wall clock, were it right

    public static DateTime GetLocalDataTime() => UtcNow.ToLocalTime();

    /// <summary>Seconds since midnight.</summary>
    public static int GetLocalTotleSecond() => (int)GetLocalDataTime().TimeOfDay.TotalSeconds;

    /// <summary>Seconds until a local date and time; negative once it has passed.</summary>
    public static int GetTotalSecond(int closeYear, int closeMonth, int closeDay, int closeHour, int closeMinute) =>
        GetSecondBetweenNowTime(closeYear, closeMonth, closeDay, closeHour, closeMinute, 0);

    public static int GetSecondBetweenNowTime(int Year, int Month, int Day, int Hour, int Minute, int Second) =>
        (int)(new DateTime(Year, Month, Day, Hour, Minute, Second, DateTimeKind.Local).ToUniversalTime() - UtcNow).TotalSeconds;

    /// <summary>The local date and time of seconds since 1970.</summary>
    public static DateTime ConvertSecsToDateTime(long timestamp) => DateTime.UnixEpoch.AddSeconds(timestamp).ToLocalTime();
    public static DateTime ConvertIntDateTime(long d) => ConvertSecsToDateTime(d);
    public static DateTime MathDateTime(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds).ToLocalTime();

    /// <summary>Seconds that the clock on the wall counts from now on, as they really pass: an hour less if summer time begins meanwhile, and one more if it ends.</summary>
    public static long Lasting(long seconds)
    {
        var now = GetLocalDataTime();
        return seconds + (long)(TimeZoneInfo.Local.GetUtcOffset(now) - TimeZoneInfo.Local.GetUtcOffset(now.AddSeconds(seconds))).TotalSeconds;
    }

    // Times of the day: "20:30"

    /// <summary>Seconds after midnight; 0 for a text of another form.</summary>
    public static long GetSecondByFormate(string time) =>
        time.Split(':') is [var hour, var minute] ? IntParse(hour) * (long)Hour + IntParse(minute) * (long)Minute : 0;

    /// <summary>Seconds after midnight. The text must be a time.</summary>
    public static int GetTotleSecondsByTime(string endTime) => SecondOfDay(endTime.Split(':'));

    /// <summary>Seconds until a time of today; negative once it has passed.</summary>
    public static long GetTimeWithoutWeekday(string endTime) => Lasting(GetTotleSecondsByTime(endTime) - GetLocalTotleSecond());

    /// <inheritdoc cref="GetTimeWithoutWeekday"/>
    /// <param name="endTime">With seconds: "20:30:15".</param>
    public static long GetTimeWithoutWeekdayHMS(string endTime)
    {
        var parts = endTime.Split(':');
        return Lasting(SecondOfDay(parts) + int.Parse(parts[2]) - GetLocalTotleSecond());
    }

    /// <summary>Whether a time of today has passed.</summary>
    public static bool IsAfterDayTimeWithoutWeekday(string endTime) => GetTimeWithoutWeekday(endTime) < 0;
    public static bool IsAfterDayTimeWithoutWeekdayHMS(string endTime) => GetTimeWithoutWeekdayHMS(endTime) < 0;
    public static bool IsAfterDayTime(int hour, int minute) => hour * Hour + minute * Minute < GetLocalTotleSecond();

    /// <summary>Whether a time of this week has passed: "3:20:30" is Wednesday evening. The week ends with Sunday, which is 7 or 0.</summary>
    public static bool IsAfterDayTime(string endTime)
    {
        var parts = endTime.Split(':');
        var now = GetLocalDataTime();
        return DayFromMonday((int)now.DayOfWeek) * Day + (int)now.TimeOfDay.TotalSeconds > DayFromMonday(int.Parse(parts[0])) * Day + SecondOfDay(parts.AsSpan(1));
    }

    static int DayFromMonday(int weekday) => weekday == 0 ? 6 : weekday - 1;
    static int SecondOfDay(ReadOnlySpan<string> parts) => int.Parse(parts[0]) * Hour + int.Parse(parts[1]) * Minute;

    /// <summary>Seconds since 1970 of a weekday (1 to 7) and time in the week before this one, which began on Sunday.</summary>
    public static long GetTicksWithWeekdayAndTime(int weekday, string endTime)
    {
        var now = GetLocalDataTime();
        var midnight = GetSconds() - (int)now.TimeOfDay.TotalSeconds;
        return midnight + GetTotleSecondsByTime(endTime) - ((int)now.DayOfWeek - weekday % 7) * Day - 7 * Day;
    }

    // When daily activities are open

    public static bool ActivityIsOpen(int id)
    {
        if (DailyActivityData.GetTpl(id) is not { } row || !IsOnToday(row))
            return false;
        var now = GetLocalTotleSecond();
        var ends = row.sEndTime.Split(',');
        return row.sStartTime.Split(',').Index().Any(start => GetSecondByFormate(start.Item) < now && now <= GetSecondByFormate(ends[start.Index]));
    }

    public static bool ActivityIsCurDay(int id) => DailyActivityData.GetTpl(id) is { } row && IsOnToday(row);

    static bool IsOnToday(DailyActivityTpl row) =>
        row.sEventDate != "" && row.sEventDate.Split(',').Any(static day => int.Parse(day) == (int)GetLocalDataTime().DayOfWeek);
}
