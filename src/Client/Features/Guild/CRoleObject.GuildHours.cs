using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class CRoleObject // when the activities of the guild take place
{
    const int DaysOfWeek = 7, SecondsOfDay = 86400;

    static int Today => (int)UtilTools.GetLocalDataTime().DayOfWeek;

    public GuildActivityState GetActivityState(GuildActivityMode type) =>
        GuildLocalActivityData.GetActivityUnit((int)type) is { } row ? GetActivityState(type, row.OpenLv) : GuildActivityState.UnKnow;

    /// <param name="unLockLv">The guild's level from which on it has the activity.</param>
    public GuildActivityState GetActivityState(GuildActivityMode type, int unLockLv) => guildInfo is null || guildInfo.level < unLockLv ? GuildActivityState.NonMeet
        : GuildHours.StateAt(GetActivityUnit(type, Today), UtilTools.GetLocalTotleSecond(), UtilTools.GetTotleSeconds() - guildInfo.guildCreateTime);

    public static WeekDayUnit? GetActivityUnit(GuildActivityMode type, int day) =>
        GuildLocalActivityData.GetActivityUnit((int)type)?.Units.FirstOrDefault(unit => unit.Week == day);

    public static bool AllDay(WeekDayUnit day) => GuildHours.IsAllDay(day);

    /// <summary>Seconds until it begins; 0 while it goes on.</summary>
    public static int GetActivityTimeDown(GuildActivityMode type)
    {
        if (GetActivityUnit(type, Today) is not { } today)
            return 0;
        var now = UtilTools.GetLocalTotleSecond();
        return now < today.Start ? today.Start - now : now < today.End ? 0 : today.Start - now + SecondsOfDay;
    }

    /// <summary>Its hours today or, if it has none, on the next day on which it takes place.</summary>
    public static string GetActivityList(GuildActivityMode type)
    {
        if (GuildLocalActivityData.GetActivitys((int)type) is not { Count: > 0 } week)
            return "";
        if (week.Count == DaysOfWeek || week.ContainsKey(Today))
            return LabelTool.GreenString(GetActivityDetailTime(type, week.Count == DaysOfWeek ? 0 : Today));
        var next = Enumerable.Range(Today + 1, DaysOfWeek - 1).Select(static day => day % DaysOfWeek).First(week.ContainsKey);
        return LabelTool.GreenString(GetString(next, StringType.Day)) + LabelTool.RedString(GetActivityDetailTime(type, next));
    }

    public static string GetActivityDetailTime(GuildActivityMode type, int day) => GetActivityUnit(type, day) switch
    {
        null => "",
        { } unit when AllDay(unit) => GetString("163", StringType.CommonLocal),
        { } unit => $"({UtilTools.ConvertSecsToMinute((long)unit.Start)}--{UtilTools.ConvertSecsToMinute((long)unit.End)})",
    };

    /// <summary>Day and hours of one entry in its plan.</summary>
    public static string GetActivityTime(GuildActivityMode type, int index)
    {
        if (GuildLocalActivityData.GetActivityUnit((int)type)?.Units.ElementAtOrDefault(index) is not { } unit)
            return "";
        var (day, time) = (GetString("Day" + unit.Week, StringType.CommonLocal), GetActivityDetailTime(type, unit.Week));
        return AllDay(unit) ? day + time : LabelTool.GreenString(day) + LabelTool.RedString(time);
    }

    /// <summary>Whether somebody of that rank may come.</summary>
    public static bool EnterActivity(GuildPosition position, GuildActivityMode type) => GuildLocalActivityData.GetActivityUnit((int)type)?.EnterPosition >= (int)position;

    /// <summary>As the server has told it; of fights for cities as their hours say.</summary>
    public GuildActivitysState GetGuildActivityState(GuildActivityMode type) => dicGuildActivityState.TryGetValue(type, out var state) ? state
        : type is GuildActivityMode.Plunder or GuildActivityMode.Occupy ? GetGuildSpecialActivityState(type) : GuildActivitysState.UnKnow;

    public static GuildActivitysState GetGuildSpecialActivityState(GuildActivityMode type)
    {
        var now = Clock.Now;
        return GetActivityUnit(type, (int)now.DayOfWeek) is not { } unit ? GuildActivitysState.UnKnow
            : now.TimeOfDay.TotalSeconds < unit.Start ? GuildActivitysState.NonOpen
            : now.TimeOfDay.TotalSeconds > unit.End ? GuildActivitysState.End : GuildActivitysState.Open;
    }

    /// <param name="args">The <see cref="GuildActivityMode"/>, its <see cref="GuildActivitysState"/> and a number for those who listen.</param>
    public void SetGuildActivityState(Args? args)
    {
        if (args is not [GuildActivityMode type, GuildActivitysState state, var value])
            return;
        if (dicGuildActivityState.ContainsKey(type))
            dicGuildActivityState[type] = state;
        guildActivityStateCallBack.ExecuteCalls([type, value]);
    }
}
