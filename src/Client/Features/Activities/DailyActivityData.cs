namespace Vela.Client;

/// <summary>Something that players can join on some days, or at some hours of them.</summary>
public sealed class DailyActivityTpl : ITemplate<int>
{
    public int ID;
    /// <summary>How many joins a day bring <see cref="ActivityValue"/>.</summary>
    public short RequireNum;
    public short ActivityValue, LimitLevel;
    /// <summary>1 for all day, 2 for its hours alone.</summary>
    public int EventType;
    [TemplateStrPool] public string sEventName = "", sEventIcon = "", sEventMarkBG = "", sEventIntroduction = "", sEventIntroduction2 = "", sTimeLimit = "";
    public int EventMark;
    /// <summary>How many joins a day there may be; -1 for any number.</summary>
    public int EventLimit;
    public int Reset;
    /// <summary>Hours of the day, "12:00,20:00", and to each the one at which it ends.</summary>
    [TemplateStrPool] public string sStartTime = "", sEndTime = "";
    /// <summary>Weekdays, "0,6": Sunday is 0.</summary>
    [TemplateStrPool] public string sEventDate = "";
    /// <summary>Weekdays on which it brings its reward once more; none for most.</summary>
    public string TwiceOn = "";
    public int TeamType;
    /// <summary>What one can do there on the same day before it begins, and from when on, as "00:00 EventCitiesBid,19:00 EventCitiesBet"; nothing for most.</summary>
    [TemplateStrPool] public string sBefore = "";
    /// <summary>The reward that is shown.</summary>
    [TemplateReference(typeof(RewardData))] public int ItemsID;
    /// <summary>The function that unlocks it and leads there.</summary>
    public int LinkID;
    /// <summary>1 for members of a guild only.</summary>
    public byte IsUnionActivity;
    public int Priority, MsgPush;

    public int GetKey() => ID;
}

public sealed class DailyActivityData : TemplateDict<int, DailyActivityTpl>
{
    readonly Dictionary<int, DailyActivityTpl> dicDilActivityTpls = [];

    public static DailyActivityTpl? GetTpl(int id) => TemplateManager.GetTemplateData<DailyActivityData>()?.GetTemplate(id, allowNull: true);

    /// <summary>By the function that leads there.</summary>
    public static DailyActivityTpl? GetTplByFunRec(int funcRecID) => TemplateManager.GetTemplateData<DailyActivityData>()?.dicDilActivityTpls.GetValueOrDefault(funcRecID);

    protected override void OnRowFinished(DailyActivityTpl template)
    {
        if (template.LinkID != 0 && !dicDilActivityTpls.TryAdd(template.LinkID, template))
            LogHelper.WarningFormat("The {0} is already exist in dic", template.LinkID);
    }
}

/// <summary>A day of a weekly plan, as <see cref="TemplateRows.Inner{T}"/> reads it.</summary>
public sealed class WeekDayUnit
{
    /// <summary>The weekday: Sunday is 0.</summary>
    public int Week;
    /// <summary>Seconds after midnight.</summary>
    public int Start, End;
    /// <summary>So many seconds after the start are for getting ready.</summary>
    public int Prepare;
}
