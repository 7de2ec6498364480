namespace Vela.Client;

/// <summary>How often a task was done that can be done again and again.</summary>
public readonly record struct TplQuestRecordItem(RecordItem Values) : IRecordItem
{
    public int taskID => Values.GetInt32(column: 0, missing: 0);
    public int type => Values.GetInt32(column: 1, missing: 0);
    public int times => Values.GetInt32(column: 2, missing: 0);
    public int maxTimes => Values.GetInt32(column: 3, missing: 0);
    /// <summary>Not 0 once it is done.</summary>
    public long tick => Values.GetInt64(column: 4, missing: 0);
}

public sealed class QuestRepeatRecordData() : RecordData<int, TplQuestRecordItem>(columns: 5, static values => new(values))
{
    public bool TaskIsComplete(int task) => GetValue(task).tick != 0;
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.QuestRepeatRecord)]
    public QuestRepeatRecordData questRepeatRecordData { get; } = new();
}
