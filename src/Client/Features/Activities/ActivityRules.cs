namespace Vela.Client;

/// <summary>When the activities of the day can be joined.</summary>
public static class ActivityRules
{
    /// <summary>How <see cref="DailyActivityTpl.EventType"/> says when one is open; those that aren't open today come soon.</summary>
    public enum ActivityType { EVENT_SOON, EVENT_DAILY, EVENT_LIMIT }

    const int NeedsGuild = 130024, NotNow = 140003;

    static bool IsForLevel(DailyActivityTpl row) => ObjectManager.mRole?.mLevel >= row.LimitLevel;

    public static bool IsOpen(DailyActivityTpl row) => IsForLevel(row) && (row.EventType == (int)ActivityType.EVENT_DAILY || UtilTools.ActivityIsOpen(row.ID));

    /// <summary>At any hour of today.</summary>
    public static bool IsOpenToday(DailyActivityTpl row) => IsForLevel(row) && (row.EventType == (int)ActivityType.EVENT_DAILY || UtilTools.ActivityIsCurDay(row.ID));

    /// <summary>Some are for members of a guild only.</summary>
    public static bool IsForGuild(DailyActivityTpl row) => row.IsUnionActivity != 1 || ObjectManager.mRole is { mstrGuildName.Length: > 0 };

    /// <summary>The notice that says why the role can't join now; none when it can.</summary>
    public static int? WhyNot(DailyActivityTpl row) =>
        !IsOpen(row) || ObjectManager.mRole?.CheckFuncActivity(row.LinkID.ToString(), showTip: false) != true ? NotNow : !IsForGuild(row) ? NeedsGuild : null;

    /// <summary>Its last hour of today has ended.</summary>
    public static bool IsOver(DailyActivityTpl row) => row.sEndTime.Split(',').All(static end => UtilTools.GetSecondByFormate(end) <= UtilTools.GetLocalTotleSecond());
}

public partial class CRoleObject // which activities it can join
{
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
}
