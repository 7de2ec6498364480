namespace Vela.Client;

/// <summary>How often the role has been in a battle against other servers. The key is its number, such as 904 for matches and 907 for the chaos battle.</summary>
public readonly record struct CrossBattleRecordItem(RecordItem Values) : IRecordItem
{
    public int uid => Values.GetInt32(column: 0, missing: 0);
    public int jionTimes => Values.GetInt32(column: 1, missing: 0);
    public int winTimes => Values.GetInt32(column: 2, missing: 0);
    public int buyTimes => Values.GetInt32(column: 3, missing: 0);
}

public sealed class CrossBattleRecordData() : RecordData<int, CrossBattleRecordItem>(columns: 3, static values => new(values));

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.CrossBattleRecord)]
    public CrossBattleRecordData crossBattleRecordData { get; } = new();
}
