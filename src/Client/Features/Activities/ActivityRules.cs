namespace Vela.Client;

/// <summary>When the activities of the day can be joined.</summary>
public static class ActivityRules
{
    /// <summary>How <see cref="DailyActivityTpl.EventType"/> says when one is open; those that aren't open today come soon.</summary>
    public enum ActivityType { EVENT_SOON, EVENT_DAILY, EVENT_LIMIT }

    const int NeedsGuild = 130024, NotNow = 140003;
    const int Day = 86400;

    static bool IsForLevel(DailyActivityTpl row) => ObjectManager.mRole?.mLevel >= row.LimitLevel;

    public static bool IsOpen(DailyActivityTpl row) => IsForLevel(row) && (row.EventType == (int)ActivityType.EVENT_DAILY || UtilTools.ActivityIsOpen(row.ID));

    /// <summary>At any hour of today.</summary>
    public static bool IsOpenToday(DailyActivityTpl row) => IsForLevel(row) && (row.EventType == (int)ActivityType.EVENT_DAILY || UtilTools.ActivityIsCurDay(row.ID));

    public static bool PaysTwice(DailyActivityTpl row, DayOfWeek today) => row.TwiceOn.Split(',').Contains(((int)today).ToString());

    /// <summary>The function that it belongs to is open to the role.</summary>
    public static bool IsUnlocked(DailyActivityTpl row) => ObjectManager.mRole?.CheckFuncActivity(row.LinkID.ToString(), showTip: false) == true;

    /// <summary>Some are for members of a guild only.</summary>
    public static bool IsForGuild(DailyActivityTpl row) => row.IsUnionActivity != 1 || ObjectManager.mRole is { mstrGuildName.Length: > 0 };

    /// <summary>The notice that says why the role can't join now; none when it can.</summary>
    public static int? WhyNot(DailyActivityTpl row) => !IsOpen(row) || !IsUnlocked(row) ? NotNow : !IsForGuild(row) ? NeedsGuild : null;

    /// <summary>Its last hour of today has ended.</summary>
    public static bool IsOver(DailyActivityTpl row) => row.sEndTime.Split(',').All(static end => UtilTools.GetSecondByFormate(end) <= UtilTools.GetLocalTotleSecond());

    /// <summary>
    /// How an activity stands for the role just now, with what it waits for: a level (<see cref="ActivityState.LevelLimit"/>, 0 for a task), or so many
    /// seconds (<see cref="ActivityState.TimeLimit"/>).
    /// </summary>
    public static (ActivityState State, int Wait) Stand(ActivityParam activity)
    {
        var row = activity.dTpl!;
        if (!IsUnlocked(row) || !IsForLevel(row))
            return (ActivityState.LevelLimit, activity.aTpl is { Type: 1 } && !IsUnlocked(row) ? 0 : Math.Max(row.LimitLevel, activity.aTpl is { Type: 0 } function ? function.Value : 0));
        if (IsOpen(row))
            return (activity.JoinsLeft > 0 ? ActivityState.CanJoin : ActivityState.Complete, 0);
        var now = UtilTools.GetLocalDataTime();
        return GetDays(row, now) is > 0 and var days ? (ActivityState.TimeLimit, days * Day)
            : IsOver(row) ? (ActivityState.Close, 0)
            : (ActivityState.TimeLimit, GetSeconds(row, now));
    }

    /// <summary>What can be joined comes first, then what begins or opens soonest.</summary>
    public static int SortActivity(ActivityParam a, ActivityParam b) => a.activityState != b.activityState ? a.activityState.CompareTo(b.activityState)
        : a.activityState is ActivityState.TimeLimit or ActivityState.LevelLimit ? a.SortPriority.CompareTo(b.SortPriority)
        : a.dTpl!.Priority.CompareTo(b.dTpl!.Priority);

    /// <summary>Days until it comes again, 0 for today.</summary>
    public static int GetDays(DailyActivityTpl row, DateTime now)
    {
        const int week = 7;
        var days = week - 1;
        foreach (var day in row.sEventDate.Split(',', StringSplitOptions.RemoveEmptyEntries))
            days = Math.Min(days, (TemplateUtilTools.IntParse(day) + week - (int)now.DayOfWeek) % week);
        return days;
    }

    /// <summary>Seconds until it begins the next time, today or tomorrow.</summary>
    public static int GetSeconds(DailyActivityTpl row, DateTime now)
    {
        var wait = (int)UtilTools.GetSecondByFormate(GetTime(row, now)) - (int)now.TimeOfDay.TotalSeconds;
        return wait > 0 ? wait : wait + Day;
    }

    /// <summary>The hour at which it begins the next time, today or tomorrow.</summary>
    public static string GetTime(DailyActivityTpl row, DateTime now)
    {
        var starts = row.sStartTime.Split(',');
        return Array.Find(starts, start => UtilTools.GetSecondByFormate(start) > (int)now.TimeOfDay.TotalSeconds) ?? starts[0];
    }
}

public partial class CRoleObject // which activities it can join
{
    const int LevelTooLow = 104;

    public bool IsActivityOpen(DailyActivityTpl row) => ActivityRules.IsOpen(row);
    public bool IsActivityOpenCurDay(ActivityRecordItem item) => item.activityInfo is { } row && ActivityRules.IsOpenToday(row);
    public bool IsUnionActivityOpend(DailyActivityTpl row) => ActivityRules.IsForGuild(row);
    public bool CheckOver(DailyActivityTpl row) => ActivityRules.IsOver(row);

    public bool CheckActivity(DailyActivityTpl row, bool bShowTip)
    {
        if (ActivityRules.WhyNot(row) is not { } reason)
            return true;
        if (bShowTip)
            SystemText.ShowNoneSystemText(reason, null);
        return false;
    }

    /// <summary>Takes the role to an activity. False when it can't join, which the player is told.</summary>
    public bool JoinActivity(DailyActivityTpl row)
    {
        if (mLevel < row.LimitLevel)
        {
            SystemText.ShowNoneSystemText(LevelTooLow, null);
            return false;
        }
        var way = ActivateFunctionData.GetTpl(row.LinkID)?.Way;
        if (row.sBefore.Length > 0 && !ActivityRules.IsOpen(row) && way is not null)
        {
            UIManager.CreatePanel(way.UIPanel, true, false, []); // those without a guild have something to do there, too
            return true;
        }
        if (!CheckActivity(row, bShowTip: true))
            return false;
        if (way is not null)
            GoToEvent(way, []);
        else
            LogHelper.Error($"[Activity] no way leads to {row.ID}, function {row.LinkID}");
        return true;
    }
}
