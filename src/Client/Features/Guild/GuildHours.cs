namespace Vela.Client;

public static class GuildHours
{
    internal const int DaysOfWeek = 7, SecondsOfDay = 86400;
    const int ShortestDay = 86398;

    /// <summary>The weekday by the server's clock: Sunday is 0.</summary>
    internal static int Today => (int)UtilTools.GetLocalDataTime().DayOfWeek;

    public static bool IsAllDay(WeekDayUnit day) => day.End - day.Start > ShortestDay;

    /// <summary>How an activity stands at a second of the day.</summary>
    /// <param name="today">None when it doesn't take place today.</param>
    /// <param name="age">Of the guild, in seconds: what began before it was founded isn't for it.</param>
    public static GuildActivityState StateAt(WeekDayUnit? today, int second, long age) =>
        today is null || second < today.Start ? GuildActivityState.NonOpen
        : second < today.Start + today.Prepare ? GuildActivityState.Prepare
        : second >= today.End ? GuildActivityState.End
        : IsAllDay(today) || second - age <= today.Start ? GuildActivityState.Open
        : GuildActivityState.NonOpen;

    /// <summary>Seconds until it may stand otherwise, at the latest until midnight.</summary>
    public static int ToNextChange(WeekDayUnit? today, int second)
    {
        int[] changes = today is null ? [SecondsOfDay] : [today.Start, today.Start + today.Prepare, today.End, SecondsOfDay];
        return changes.Where(change => change > second).Min() - second;
    }
}
