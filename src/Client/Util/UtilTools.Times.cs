namespace Vela.Client;

public static partial class UtilTools // how long something takes and when it is, as panels write it
{
    /// <summary>The parts of a time; none for one that is over.</summary>
    static (long Days, long Hours, long Minutes, long Seconds) Parts(long seconds)
    {
        seconds = Math.Max(seconds, 0);
        return (seconds / Day, seconds % Day / Hour, seconds % Hour / Minute, seconds % Minute);
    }

    public static void ConvertSecondToDate(long time, out int day, out int hour, out int minute, out int second)
    {
        var (days, hours, minutes, seconds) = Parts(time);
        (day, hour, minute, second) = ((int)days, (int)hours, (int)minutes, (int)seconds);
    }

    // With colons

    /// <summary>"25:01:01": all hours, however many.</summary>
    public static string ConvertSecsToHMS(int t)
    {
        var (days, hours, minutes, seconds) = Parts(t);
        return $"{days * 24 + hours:00}:{minutes:00}:{seconds:00}";
    }

    public static string ConvertSecsToHours(int t) => ConvertSecsToHMS(t);
    public static string GetSurplusTime(int time) => ConvertSecsToHMS(time);

    /// <summary>Hours and minutes.</summary>
    public static string ConvertSecsToHour(int t) => ConvertSecsToHMS(t)[..^3];

    /// <summary>Minutes and seconds; hours are dropped. A long number gives hours and minutes.</summary>
    public static string ConvertSecsToMinute(int t) => ConvertSecsToTime(t);

    /// <summary>Hours and minutes; days are dropped. An int gives minutes and seconds.</summary>
    public static string ConvertSecsToMinute(long t)
    {
        var (_, hours, minutes, _) = Parts(t);
        return $"{hours:00}:{minutes:00}";
    }

    /// <summary>Minutes and seconds; hours are dropped.</summary>
    public static string ConvertSecsToTime(int t)
    {
        var (_, _, minutes, seconds) = Parts(t);
        return $"{minutes:00}:{seconds:00}";
    }

    /// <summary>From the largest part that isn't 0 down to the seconds.</summary>
    public static string ConvertSecsSemicolon(long t) => Parts(t) switch
    {
        (0, 0, 0, var seconds) => $"{seconds:00}",
        (0, 0, var minutes, var seconds) => $"{minutes:00}:{seconds:00}",
        (0, var hours, var minutes, var seconds) => $"{hours:00}:{minutes:00}:{seconds:00}",
        var (days, hours, minutes, seconds) => $"{days:00}:{hours:00}:{minutes:00}:{seconds:00}",
    };

    public static string ConvertSecsToDHMS(int t) => ConvertSecsSemicolon(t);

    /// <summary>Hours, minutes and seconds, as a clock shows them: days are dropped.</summary>
    public static string TimeFormat(int sceond) => ConvertSecsToHMS(Math.Max(sceond, 0) % Day);

    /// <summary>Minutes and seconds, with hours in front when there are any.</summary>
    public static string TimeFormatWithoutHour(int sceond) => Parts(sceond).Hours > 0 ? TimeFormat(sceond) : ConvertSecsToTime(sceond);

    /// <summary>From the largest part that isn't 0 down to the seconds; days are dropped. Empty when it is over.</summary>
    public static string LeftTimeFormat(int sceond) => Math.Max(sceond, 0) % Day is not 0 and var left ? ConvertSecsSemicolon(left) : "";

    // With words

    /// <summary>All four parts.</summary>
    public static string changeSecsToTime(int t)
    {
        var (days, hours, minutes, seconds) = Parts(t);
        return $"{days:00}{Local("Day")}{hours:00}{Local("Hour")}{minutes:00}{Local("Minute2")}{seconds:00}{Local("Second")}";
    }

    /// <summary>From the largest part that isn't 0 down to the seconds.</summary>
    public static string ConvertSecs(long t)
    {
        var (days, hours, minutes, seconds) = Parts(t);
        var text = $"{seconds:00}{Local("Second")}";
        if (t >= Minute)
            text = $"{minutes:00}{Local("Minute2")}{text}";
        if (t >= Hour)
            text = $"{hours:00}{Local("Hour")}{text}";
        return t >= Day ? $"{days:00}{Local("Day")}{text}" : text;
    }

    /// <summary>Days and hours, or minutes and seconds when it is less than an hour.</summary>
    public static string changeSecsToTimeDH(int t)
    {
        var (days, hours, minutes, seconds) = Parts(t);
        return (t >= Hour ? $"{days:00}{Local("Day")}{hours:00}{Local("Hour")}" : $"{minutes:00}{Local("Minute2")}{seconds:00}{Local("Second")}").TrimEnd();
    }

    /// <summary>The largest part that isn't 0, and the next one.</summary>
    public static string ConvertSecsToTwoParts(int t)
    {
        var (days, hours, minutes, seconds) = Parts(t);
        return (t >= Day ? $"{days}{Local("Day")}{hours}{Local("Hour")}"
            : t >= Hour ? $"{hours}{Local("Hour")}{minutes}{Local("Minute2")}"
            : t >= Minute ? $"{minutes}{Local("Minute2")}{seconds}{Local("Second")}"
            : $"{seconds}{Local("Second")}").TrimEnd();
    }

    /// <summary>Three parts: from days on, or from hours on when it is less than a day.</summary>
    public static string ChangeSecsToTime(int t)
    {
        var (days, hours, minutes, seconds) = Parts(t);
        var middle = $"{hours:00}{Local("PayShoppingPanel_Hour")}{minutes:00}{Local("PayShoppingPanel_minute")}";
        return days > 0 ? $"{days:00}{Local("PayShoppingPanel_Day")}{middle}" : $"{middle}{seconds:00}{Local("Second")}";
    }

    /// <summary>"59s", "59m", "23h"; nothing from a day on.</summary>
    public static string ConvertCountDown(int t) => Parts(t) switch
    {
        (0, 0, 0, var seconds) => $"{seconds}s",
        (0, 0, var minutes, _) => $"{minutes}m",
        (0, var hours, _, _) => $"{hours}h",
        _ => "",
    };

    /// <summary>Days alone, or hours and minutes, and seconds if asked for.</summary>
    public static string HandleTime(long t, bool hasSec) => Parts(t) switch
    {
        ( > 0 and var days, _, _, _) => $"{days}天",
        var (_, hours, minutes, seconds) => hasSec ? $"{hours}时{minutes}分{seconds}秒" : $"{hours}时{minutes}分",
    };

    /// <summary>The largest part that isn't 0, and the next one; days come alone.</summary>
    public static string HandleCountDownTime(long t) => Parts(t) switch
    {
        ( > 0 and var days, _, _, _) => $"{days}天",
        (_, > 0 and var hours, var minutes, _) => $"{hours}时{minutes}分",
        var (_, _, minutes, seconds) => $"{minutes}分{seconds}秒",
    };

    // When it is

    /// <summary>"06-01 18:05".</summary>
    public static string ConvertMoment(DateTime time) => Local("215", time.Month, time.Day, time.ToString("HH:mm"));

    // Seconds since 1970, in local time

    public static string ConverLocSecsToTime(long t) => ConvertSecsToDateTime(t).ToString("HH:mm:ss");
    public static string ConvertLocSecsToMinute(long t) => ConvertSecsToDateTime(t).ToString("HH:mm");
    public static string ConvertSecsToDay(long t) => ConvertSecsToDateTime(t).ToString("yyyy-MM-dd");
    public static string ConvertSecsToSecend(long t) => ConvertSecsToDateTime(t).ToString("yyyy-MM-dd H:mm:ss");
}
