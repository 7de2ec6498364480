using static Vela.Client.ActivityRules;

namespace Vela.Client;

public enum ActivityState { CanJoin, TimeLimit, LevelLimit, Close, Complete }

/// <summary>An activity, as a row of a list or the page about it shows it.</summary>
public sealed class ActivityParam
{
    /// <summary>Gets the row that was tapped.</summary>
    public delegate void ClickCallBack(UIBase item);

    public ActivityState activityState;
    public int activityID;
    public ActivityType activityType;
    public string activityName = "", activityIcon = "", activityDec = "", activityDec2 = "";
    /// <summary>How often the role may join today, and how often that brings activity value.</summary>
    public int activityMark, joinLimit, rewardLimit;
    /// <summary>Activity value: what a join brings, and the most of a day.</summary>
    public int activeNum, activeNumMax, resetLimit, levelLimit;
    public string timeLimit = "";
    public int memberLimit;
    public string memberLimitDec = "";
    public int activityRewardID, activityFunc;
    public ActivateFunctionTpl? aTpl;
    public DailyActivityTpl? dTpl;
    public int SortPriority;
    public ClickCallBack? onClick;

    ActivityRecordItem Today => ObjectManager.mRole?.activityRecordData.GetActivityItemByID(activityID, out var item) == true ? item : default;
    /// <summary>How often the role has joined today.</summary>
    public int joinCur => Today.times;
    /// <summary>The activity value that it has earned with it.</summary>
    public int activeCur => Today.value;

    /// <summary>So many more joins a VIP can buy in a day.</summary>
    public int joinVip => (int)VipRightData.GetVipRight(dTpl?.LinkID ?? 0);

    /// <summary>So many more joins are left today, with those that were bought; very many where nobody counts.</summary>
    public int JoinsLeft => joinLimit == -1 ? int.MaxValue : ObjectManager.mRole is not { } role ? 0
        : Math.Max(joinLimit + role.GetTotalBuyTimes(activityFunc) - joinCur - role.GetVipRightUesdTimes(activityFunc, joinLimit), 0);

    /// <summary>So many more can still be bought.</summary>
    public int JoinsToBuy => Math.Max(joinVip - (ObjectManager.mRole?.GetVipRightBuyTimes(activityFunc) ?? 0), 0);

    /// <summary>None when the table has no such row.</summary>
    public static ActivityParam? Of(ActivityRecordItem item) => item.activityInfo is { } row ? Of(row) : null;

    public static ActivityParam Of(DailyActivityTpl row) => new()
    {
        activityID = row.ID, activityType = (ActivityType)row.EventType, activityName = GetString(row.sEventName, StringType.Null), activityIcon = row.sEventIcon,
        activityDec = GetString(row.sEventIntroduction, StringType.Null), activityDec2 = GetString(row.sEventIntroduction2, StringType.Null), activityMark = row.EventMark, joinLimit = row.EventLimit,
        rewardLimit = row.RequireNum, activeNum = row.ActivityValue, activeNumMax = row.RequireNum * row.ActivityValue,
        resetLimit = row.Reset, levelLimit = row.LimitLevel, timeLimit = GetString(row.sTimeLimit, StringType.Null), memberLimit = row.TeamType,
        memberLimitDec = GetString(row.TeamType, StringType.TeamLimit), activityRewardID = row.ItemsID, activityFunc = row.LinkID, dTpl = row,
        aTpl = ActivateFunctionData.GetTpl(row.LinkID),
    };
}
