namespace Vela.Client;

/// <summary>A reward for the points of a day.</summary>
public readonly record struct ActivityDegreeRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>The points that it takes.</summary>
    public int value => Values.GetInt32(column: 0, missing: 0);
    /// <summary>A <see cref="MessageDefine.DailyActAwdState"/>, or -1 for none yet.</summary>
    public int state => Values.GetInt32(column: 1, missing: 0);
}

public sealed class ActivityDegreeRecordData() : RecordData<int, ActivityDegreeRecordItem>(columns: 2, static values => new(values))
{
    /// <summary>A reward came, goes or changed.</summary>
    public UserDelegate ActivityDegreeChange { get; } = new();

    protected override void OnChanged() => ActivityDegreeChange.ExecuteCalls([]);

    /// <summary>The points of the last reward.</summary>
    public int GetMaxValue() => GetData().Keys.DefaultIfEmpty().Max();
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.ActivityAwardRecord)]
    public ActivityDegreeRecordData activityDegreeRecordData { get; } = new();
}

/// <summary>What so many points of a day bring.</summary>
public sealed class DailyRewardTpl : ITemplate<int>
{
    public int ID;
    public short ActivityValue;
    public int RewardID;

    public int GetKey() => ID;
}

public sealed class DailyRewardData : TemplateDict<int, DailyRewardTpl>
{
    readonly Dictionary<int, DailyRewardTpl> dic_activityValue = [];

    public static DailyRewardTpl? GetTpl(int id) => TemplateManager.GetTemplateData<DailyRewardData>()?.GetTemplate(id, allowNull: true);
    public static DailyRewardTpl? GetTplByActivityValue(int points) => TemplateManager.GetTemplateData<DailyRewardData>()?.dic_activityValue.GetValueOrDefault(points);

    protected override void OnRowFinished(DailyRewardTpl row) => dic_activityValue.TryAdd(row.ActivityValue, row);
}
