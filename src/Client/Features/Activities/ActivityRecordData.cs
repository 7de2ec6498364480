using static Vela.Client.ActivityRules;

namespace Vela.Client;

/// <summary>How far the role is today with an activity.</summary>
public readonly record struct ActivityRecordItem(RecordItem Values) : IRecordItem
{
    public int activityID => Values.GetInt32(column: 0, missing: 0);
    /// <summary>How often it joined.</summary>
    public int times => Values.GetInt32(column: 1, missing: 0);
    public int state => Values.GetInt32(column: 2, missing: 0);
    /// <summary>The activity value that it has earned.</summary>
    public int value => Values.GetInt32(column: 3, missing: 0);
    public int limitLv => Values.GetInt32(column: 4, missing: 0);

    public DailyActivityTpl? activityInfo => DailyActivityData.GetTpl(activityID);
    /// <summary>How often it may join; -1 for any number.</summary>
    public int limitTimes => activityInfo?.EventLimit ?? 0;
    /// <summary>It can, and it still brings activity value.</summary>
    public bool canJoin => activityInfo is { } row && times < row.RequireNum && WhyNot(row) is null && HasWay(row);

    static bool HasWay(DailyActivityTpl row)
    {
        if (TemplateManager.GetTemplateData<FuncRecData>()?.HasTemplate(row.LinkID.ToString()) == true)
            return true;
        LogHelper.Error($"FuncRec is error, id : {row.LinkID}");
        return false;
    }
}

/// <summary>The activities of the day, by their numbers.</summary>
public sealed class ActivityRecordData() : RecordData<int, ActivityRecordItem>(columns: 5, static values => new(values))
{
    long[]? _hours;
    int _seen;

    /// <summary>An activity has changed, or which of them are open.</summary>
    public UserDelegate ActivityDelegate { get; } = new();

    public bool GetActivityItemByID(int id, out ActivityRecordItem item) => GetData().TryGetValue(id, out item);

    /// <summary>Those of the day, those that are open at some hour of today, or those that aren't yet for the role.</summary>
    public List<ActivityRecordItem> GetActivityListByType(ActivityType type) => [.. GetData().Values.Where(item => TypeOf(item) == type)];

    static ActivityType? TypeOf(ActivityRecordItem item) => item.activityInfo is not { } row || ActivateFunctionData.GetTplByFuncID(row.LinkID.ToString()) is null ? null
        : IsOpenToday(row) && IsUnlocked(row) ? (ActivityType)row.EventType : ActivityType.EVENT_SOON;

    /// <summary>What is open for a while just now, and not used up.</summary>
    public List<ActivityRecordItem> GetTimeLimitActivityNum() => [.. GetData().Values.Where(static item => item.activityInfo is { EventType: (int)ActivityType.EVENT_LIMIT } row &&
        IsOpen(row) && IsUnlocked(row) && (row.EventLimit == -1 || item.times < row.EventLimit))];

    /// <summary>That an hour has come at which one begins or ends is a change, too, and so is midnight.</summary>
    internal void LookAtClock()
    {
        var (before, now) = (_seen, UtilTools.GetLocalTotleSecond());
        _seen = now;
        if (now < before || Array.Exists(_hours ??= FindHours(), hour => before <= hour && hour < now))
            ActivityDelegate.ExecuteCalls([]);
    }

    static long[] FindHours() => [.. (TemplateManager.GetTemplateData<DailyActivityData>()?.QueryAll(static row => row.EventType == (int)ActivityType.EVENT_LIMIT) ?? [])
        .SelectMany(static row => $"{row.sStartTime},{row.sEndTime}".Split(',')).Select(UtilTools.GetSecondByFormate).Distinct()];

    public override void OnRecordAdd(CGameObject obj, GameTable table)
    {
        base.OnRecordAdd(obj, table);
        BindPropManager.BindProp(obj, "Level", _ => OnOthersChange(null));
        BindPropManager.BindProp(obj, "GuildName", _ => OnOthersChange(null));
        (obj as CRoleObject)?.activityFuncRecordData.ActivityFuncDelegate.AppendCalls(OnOthersChange);
        UtilTools.CorrectionTime.AppendCalls(OnOthersChange);
    }

    /// <summary>The role's level, its guild, its functions or the clock: each opens and closes activities.</summary>
    void OnOthersChange(Args? args) => ActivityDelegate.ExecuteCalls([]);

    protected override void OnChanged() => ActivityDelegate.ExecuteCalls([]);

    /// <summary>The role leaves the scene.</summary>
    public override void OnUnRegist(CGameObject obj, string strName)
    {
        base.OnUnRegist(obj, strName);
        UtilTools.CorrectionTime.RemoveCalls(OnOthersChange);
    }
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.ActivityRecord)]
    public ActivityRecordData activityRecordData { get; } = new();
}
