namespace Vela.Client;

public partial class CRoleObject // when the activities of the guild take place
{
    public GuildActivityState GetActivityState(GuildActivityMode type) =>
        GuildLocalActivityData.GetActivityUnit((int)type) is { } row ? GetActivityState(type, row.OpenLv) : GuildActivityState.UnKnow;

    /// <param name="unLockLv">The guild's level from which on it has the activity.</param>
    public GuildActivityState GetActivityState(GuildActivityMode type, int unLockLv) => guildInfo is null || guildInfo.level < unLockLv ? GuildActivityState.NonMeet
        : GuildHours.StateAt(GetActivityUnit(type, GuildHours.Today), UtilTools.GetLocalTotleSecond(), UtilTools.GetTotleSeconds() - guildInfo.guildCreateTime);

    public static WeekDayUnit? GetActivityUnit(GuildActivityMode type, int day) =>
        GuildLocalActivityData.GetActivityUnit((int)type)?.Units.FirstOrDefault(unit => unit.Week == day);

    public static bool AllDay(WeekDayUnit day) => GuildHours.IsAllDay(day);

    /// <summary>Seconds until it begins; 0 while it goes on.</summary>
    public static int GetActivityTimeDown(GuildActivityMode type)
    {
        if (GetActivityUnit(type, GuildHours.Today) is not { } today)
            return 0;
        var now = UtilTools.GetLocalTotleSecond();
        return now >= today.Start && now < today.End ? 0 : (int)UtilTools.Lasting(today.Start - now + (now < today.Start ? 0 : GuildHours.SecondsOfDay));
    }

    /// <summary>Its hours today or, if it has none, on the next day on which it takes place.</summary>
    public static string GetActivityList(GuildActivityMode type)
    {
        if (GuildLocalActivityData.GetActivitys((int)type) is not { Count: > 0 } week)
            return "";
        if (week.Count == GuildHours.DaysOfWeek || week.ContainsKey(GuildHours.Today))
            return LabelTool.GreenString(GetActivityDetailTime(type, week.Count == GuildHours.DaysOfWeek ? 0 : GuildHours.Today));
        var next = Enumerable.Range(GuildHours.Today + 1, GuildHours.DaysOfWeek - 1).Select(static day => day % GuildHours.DaysOfWeek).First(week.ContainsKey);
        return LabelTool.GreenString(GetString(next, StringType.Day)) + LabelTool.RedString(GetActivityDetailTime(type, next));
    }

    public static string GetActivityDetailTime(GuildActivityMode type, int day) => GetActivityUnit(type, day) switch
    {
        null => "",
        { } unit when AllDay(unit) => Local("163"),
        { } unit => $"({UtilTools.ConvertSecsToMinute((long)unit.Start)}--{UtilTools.ConvertSecsToMinute((long)unit.End)})",
    };

    /// <summary>A day of its week by its place, and the hours.</summary>
    public static string GetActivityTime(GuildActivityMode type, int index) =>
        GuildLocalActivityData.GetActivityUnit((int)type)?.Units.ElementAtOrDefault(index) is not { } unit ? ""
        : AllDay(unit) ? GetString(unit.Week, StringType.Day) + GetActivityDetailTime(type, unit.Week)
        : LabelTool.GreenString(GetString(unit.Week, StringType.Day)) + LabelTool.RedString(GetActivityDetailTime(type, unit.Week));

    public static bool EnterActivity(GuildPosition position, GuildActivityMode type) => GuildLocalActivityData.GetActivityUnit((int)type)?.EnterPosition >= (int)position;

    /// <summary>How an activity in the hall stands, as the server has told it.</summary>
    public GuildActivitysState GetGuildActivityState(GuildActivityMode type) =>
        dicGuildActivityState.TryGetValue(type, out var state) ? state
        : type is GuildActivityMode.Plunder or GuildActivityMode.Occupy ? GetGuildSpecialActivityState(type) : GuildActivitysState.UnKnow;

    /// <summary>Fights for cities go by the plan alone.</summary>
    public static GuildActivitysState GetGuildSpecialActivityState(GuildActivityMode type)
    {
        var now = Clock.Now;
        return GuildLocalActivityData.GetActivitys((int)type)?.GetValueOrDefault((int)now.DayOfWeek) is not { } today ? GuildActivitysState.UnKnow
            : now.TimeOfDay.TotalSeconds < today.Start ? GuildActivitysState.NonOpen
            : now.TimeOfDay.TotalSeconds > today.End ? GuildActivitysState.End : GuildActivitysState.Open;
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
