using static Vela.Client.TemplateUtilTools;

namespace Vela.Client;

/// <summary>Something that goes on in the world, with the level or the function that it takes, and the way there.</summary>
public sealed class Activity : ITemplate<int>
{
    public int ID, NeedCamp, IsNeedOrg, LimitLevel, Index, SubType;
    /// <summary>Also the name of its timer.</summary>
    public string ActivityTitle = "";
    public string CalendarTime = "", Icon = "", Time = "", ActivityDesc = "", ActivityRule = "", ActivitySimpleRule = "", AwardDesc = "", Award = "";
    /// <summary>For <see cref="CRoleObject.GoParam"/>.</summary>
    public string Param = "";
    /// <summary>The key of a text.</summary>
    public string OpenTime = "";
    /// <summary>A <see cref="CRoleObject.AFMFunction"/>; for any other number the level counts.</summary>
    public int FuncType;

    /// <summary>1 for a panel, 2 for a place, 3 for another activity.</summary>
    public int type { get; private set; }
    public string sceneId { get; private set; } = "";
    public Vector3 pos { get; private set; }

    void ITemplate.Init()
    {
        if (Param.Split(':') is not [var kind, .. var rest])
            return;
        type = IntParse(kind);
        if (type != 1 && rest is [var where, ..] && where.Split('|') is [var scene, var place])
            (sceneId, pos) = (scene, UtilTools.ParseVector3(place));
    }

    public int GetKey() => ID;
}

public sealed class ActivityData : TemplateDict<int, Activity>
{
    public static Activity? GetTpl(int id) => TemplateManager.GetTemplateData<ActivityData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>An activity of a whole server: times are "2026:6:1:20:30", or "0" for no bound.</summary>
public sealed class ActivityConfig : ITemplate<int>
{
    public int ID;
    public string activityName = "", startTime = "0", endTime = "0";

    public int GetKey() => ID;
}

public sealed class ActivityConfigData : TemplateDict<int, ActivityConfig>;

/// <summary>What the role is told of an activity that is open; of several the one for the highest level first.</summary>
public sealed class ActivityTip : ITemplate<int>
{
    public int ID, Level, CountType;
    [TemplateReference(typeof(ActivityData))] public int ActivityID;
    /// <summary>The key of a text.</summary>
    public string TipString = "";
    /// <summary>The way there, for <see cref="CRoleObject.GoParam"/>.</summary>
    public string Args = "";

    public int GetKey() => ID;
}

public sealed class ActivityTipData : TemplateDict<int, ActivityTip>;

/// <summary>The hours of a weekday, with the time for getting ready before each.</summary>
public sealed class ActivityTimeDownTpl : ITemplate<int>
{
    /// <summary>Sunday is 0.</summary>
    public int WeekUnit;
    [TemplateStrPool] public string sUnits = "";

    public IReadOnlyList<ActivityUnit> Units => field ??= TemplateRows.Inner<ActivityUnit>(sUnits);
    public int GetKey() => WeekUnit;
}

public sealed class ActivityUnit
{
    public int ID, ActivityID, PVP;
    /// <summary>Times of the day: "20:30:00".</summary>
    public string Start = "", End = "", Prepare = "", IconName = "", TipString = "";

    public long activityStart => SecondOf(Start);
    public long activityEnd => SecondOf(End);
    public long activityPrepare => SecondOf(Prepare);

    static long SecondOf(string time) => TimeSpan.TryParse(time, System.Globalization.CultureInfo.InvariantCulture, out var span) ? (long)span.TotalSeconds : 0;
}

public sealed class ActivityTimeDownData : TemplateDict<int, ActivityTimeDownTpl>
{
    public static IReadOnlyList<ActivityUnit>? GetActivityUnits(int day) => TemplateManager.GetTemplateData<ActivityTimeDownData>()?.GetTemplate(day, allowNull: true)?.Units;
    public static ActivityUnit? GetActivityUnit(int day, int id) => GetActivityUnits(day)?.FirstOrDefault(unit => unit.ID == id);
}

/// <summary>A box on the bar of the day, with its pictures for each state: "closed,ready,open".</summary>
public sealed class ActivityDegree : ITemplate<int>
{
    public int id, ActivityValue;
    public string Icon = "", Award = "";

    public string icon0 { get; private set; } = "";
    public string icon1 { get; private set; } = "";
    public string icon2 { get; private set; } = "";

    void ITemplate.Init()
    {
        if (Icon.Split(',') is [var first, var second, var third])
            (icon0, icon1, icon2) = (first, second, third);
        Icon = "";
    }

    public int GetKey() => ActivityValue;
}

public sealed class ActivityDegreeData : TemplateDict<int, ActivityDegree>;

/// <summary>Who leads members of a nation to an activity.</summary>
public sealed class ActivityFindPath : ITemplate<int>
{
    public int Id, ActivityType, Nation;
    public string GuideNpcUrl = "", TalkID = "", GuideNPC = "";

    public int GetKey() => Id;
}

public sealed class ActivityFindPathData : TemplateDict<int, ActivityFindPath>;

/// <summary>Activities that belong together: "3,1,2".</summary>
public sealed class TplActivityCalendar : ITemplate<int>
{
    public int ID;
    public string ActivityIDs = "";

    public int[] Ids { get; private set; } = [];

    void ITemplate.Init() => Ids = [.. ActivityIDs.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(static id => IntParse(id))];

    public int GetKey() => ID;
}

public sealed class ActivityCalendarData : TemplateDict<int, TplActivityCalendar>;

/// <summary>How a reward of an activity stands.</summary>
public readonly record struct DynamicActivityRecordItem(RecordItem Values) : IRecordItem
{
    public int ID => Values.GetInt32(column: 0, missing: 0);
    public int awardID => Values.GetInt32(column: 1, missing: 0);
    public int state => Values.GetInt32(column: 2, missing: 0);
    public long ticks => Values.GetInt64(column: 3, missing: 0);
}

/// <summary>Rows have keys such as "3_12": the activity, and its reward.</summary>
public sealed class DynamicActivityRecordData() : RecordData<string, DynamicActivityRecordItem>(columns: 4, static values => new(values))
{
    const int StateColumn = 2;

    /// <summary>Gets the key.</summary>
    public UserDelegate StateChangedCallBack { get; } = new();

    public void RegistStateChangedCallBack(UserDelegate.OnCallBack callback) => StateChangedCallBack.AppendCalls(callback);
    public void UnRegistStateChangedCallBack(UserDelegate.OnCallBack callback) => StateChangedCallBack.RemoveCalls(callback);

    public override string GetKey(GameTable table, int nRow)
    {
        var (activity, award) = (0, 0);
        table.GetInt(nRow, 0, ref activity);
        table.GetInt(nRow, 1, ref award);
        return $"{activity}_{award}";
    }

    /// <summary>A page for sums of payments shows by itself.</summary>
    public bool ShowCumulatePay() => false;

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        base.OnRecordValueChanged(obj, table, nRow, nCol);
        if (nCol == StateColumn)
            StateChangedCallBack.ExecuteCalls([GetKey(table, nRow)]);
    }
}

/// <summary>Tells features when activities of the whole server open and close.</summary>
[OfRole]
public static class ActivityManager
{
    static readonly Dictionary<int, UserDelegate> globalActivityCallbacks = [];
    const int Unknown = -1;
    static int _minute = Unknown;

    /// <summary>All is told anew.</summary>
    public static void Initialize() => _minute = Unknown;

    /// <summary>They open and close at full minutes. For whoever knows the server's time.</summary>
    internal static void LookAtClock(DateTime now)
    {
        if (now.Minute == _minute)
            return;
        _minute = now.Minute;
        OnActivityDataUpdate(null);
    }

    /// <summary>Whoever is new hears in some seconds how it stands.</summary>
    /// <param name="callback">Gets 1 while the activity is open, else 0.</param>
    public static void RegisterCallback(int id, UserDelegate.OnCallBack callback)
    {
        if (!globalActivityCallbacks.TryGetValue(id, out var callbacks))
            globalActivityCallbacks[id] = callbacks = new();
        callbacks.AppendCalls(callback);
        _minute = Unknown;
    }

    public static void UnRegisterCallback(int id, UserDelegate.OnCallBack callback) => globalActivityCallbacks.GetValueOrDefault(id)?.RemoveCalls(callback);

    public static bool IsActivityOpen(int id) => TemplateManager.GetTemplateData<ActivityConfigData>()?.GetTemplate(id, allowNull: true) is { } row &&
        SecondsTo(row.startTime) is not > 0 && SecondsTo(row.endTime) is not < 0;

    /// <summary>None where there is no bound.</summary>
    static int? SecondsTo(string time) => time.Split(':') is [var year, var month, var day, var hour, var minute]
        ? UtilTools.GetTotalSecond(IntParse(year), IntParse(month), IntParse(day), IntParse(hour), IntParse(minute)) : null;

    public static void OnActivityDataUpdate(Args? args)
    {
        foreach (var (id, callbacks) in globalActivityCallbacks.OrderBy(static entry => entry.Key).ToArray())
            callbacks.ExecuteCalls([IsActivityOpen(id) ? 1 : 0]);
    }
}

public partial class CRoleObject // activities by their row
{
    public DynamicActivityRecordData dynamicActivityRecordData { get; } = new();

    /// <summary>All functions that can be locked.</summary>
    static readonly HashSet<AFMFunction> funcTypesForFuncActivity = [.. Enum.GetValues<AFMFunction>().Where(static type => type != 0)];

    public static bool IsContainFuncType(int type) => funcTypesForFuncActivity.Contains((AFMFunction)type);

    public bool ActivityIsOpen(int id) => ActivityData.GetTpl(id) is { } row &&
        (IsContainFuncType(row.FuncType) ? CheckFuncActivity((AFMFunction)row.FuncType, showTip: false) : mLevel >= row.LimitLevel);

    /// <summary>What it could do just now, and would still get something for today.</summary>
    public IEnumerable<ActivityTip> GetActivityTips() => (TemplateManager.GetTemplateData<ActivityTipData>()?.GetData() ?? [])
        .Where(tip => ActivityIsOpen(tip.ActivityID) && activityRecordData.GetActivityItemByID(tip.ActivityID, out var item) && item.canJoin).OrderByDescending(static tip => tip.Level);

    /// <summary>Opens what a text names, or goes there: "1:UnionPanel,2" a panel with its tab, "2:11|3,0,4" a place, "3:27" an activity.</summary>
    public void GoParam(string param)
    {
        const string guild = "UnionPanel", guilds = "UnionListPanel";
        const float near = 2, beside = 1.5f;
        switch (param.Split(':'))
        {
            case ["1", var panel]:
                if (panel.Split(',') is [var name, .. var numbers] && numbers.Length is 1 or 2)
                    UIManager.CreatePanel(name == guild && !IsJionGuild() ? guilds : name, true, false, numbers is ["-1"] ? [] : [.. numbers.Select(static number => (object)IntParse(number))]);
                break;
            case ["2", var target] when target.Split(';')[0].Split('|') is [var scene, var place]:
                var at = UtilTools.ParseVector3(place);
                AutoMove(scene, at.X, at.Y, at.Z, near, null, beside, AutoMoveMode.PLANE);
                break;
            case ["3", var activity] when ActivityData.GetTpl(IntParse(activity)) is { } row:
                OnClickActivity(row);
                break;
        }
    }
}
