using static Vela.Client.ActivityRules;

namespace Vela.Client;

/// <summary>
/// Looks at the clock every few seconds while a role is in the world. It tells of activities that have <see cref="DailyActivityTpl.MsgPush"/> shortly before they
/// begin, or when they go on already: one at a time, and once for each of their hours.
/// </summary>
[OfRole]
public static class TimedActivitiesManager
{
    /// <summary>Gets the activity and the seconds until it begins; 0 or less when it has begun.</summary>
    public delegate void TimedActivitiesCallback(int activity, int seconds);

    /// <summary>Hours of today.</summary>
    sealed record TimedActivityInfo(DailyActivityTpl Activity, long Start, long End)
    {
        public bool IsTold;
    }

    const string TIMEDACTIVITIESMANAGERTIMERKEY = "TimedActivitiesManagerTimerKey";
    const int StepSeconds = 5;

    static readonly List<TimedActivityInfo> list = [];
    static TimedActivitiesCallback? _callback;
    static DayOfWeek? day;

    public static void RegistTimerActivityCallback(TimedActivitiesCallback callback) => _callback += callback;
    public static void UnRegistTimerActivityCallback(TimedActivitiesCallback callback) => _callback -= callback;

    /// <summary>A role is ready; it may have come from another scene only.</summary>
    public static void InitTimedActivityPush()
    {
        if (!TimerManager.IsHaveTimer(TIMEDACTIVITIESMANAGERTIMERKEY))
            TimerManager.AddTimerRepeat(TIMEDACTIVITIESMANAGERTIMERKEY, StepSeconds, static _ => TimerHandler());
    }

    /// <summary>The world is left, and with it all timers.</summary>
    public static void CleanTimedActivityPush()
    {
        list.Clear();
        (day, _callback) = (null, null);
    }

    static void TimerHandler()
    {
        if (ObjectManager.mRole is not { } role || !UtilTools.SynTimer)
            return;
        var now = UtilTools.GetLocalDataTime();
        if (now.DayOfWeek != day)
            BeginDay(now.DayOfWeek);
        role.activityRecordData.LookAtClock();
        ActivityManager.LookAtClock(now);
        foreach (var hours in list)
            if (!hours.IsTold && IsDue(hours.Start, hours.End, UtilTools.GetLocalTotleSecond()) && IsUnlocked(hours.Activity) && _callback is not null)
            {
                hours.IsTold = true;
                _callback(hours.Activity.ID, (int)hours.Start - UtilTools.GetLocalTotleSecond());
                return;
            }
    }

    static void BeginDay(DayOfWeek today)
    {
        day = today;
        list.Clear();
        foreach (var row in TemplateManager.GetTemplateData<DailyActivityData>()?.QueryAll(static row => row.MsgPush == 1) ?? [])
            if (row.sEventDate.Length == 0 || row.sEventDate.Split(',').Contains(((int)today).ToString()))
                foreach (var (start, end) in row.sStartTime.Split(',').Zip(row.sEndTime.Split(',')))
                    list.Add(new(row, UtilTools.GetSecondByFormate(start), UtilTools.GetSecondByFormate(end)));
    }

    /// <summary>It begins soon, or goes on.</summary>
    static bool IsDue(long start, long end, int now) => start - now <= GameConfigManager.GetIntVal("TimedActivityPreview") && now < end;
}

public partial class CRoleObject
{
    partial void InitTimedActivities() => TimedActivitiesManager.InitTimedActivityPush();
}

public partial class FrameDriver
{
    partial void ClearActivities() => TimedActivitiesManager.CleanTimedActivityPush();
}
