namespace Vela.Client;

public readonly record struct RevengePlayerRecordItem(RecordItem Values) : IRecordItem
{
    public string uid => Values.GetString(column: 0, missing: "");
}

/// <summary>By name, those on whom the role has taken revenge already.</summary>
public sealed class RevengePlayerRecordData() : RecordData<string, RevengePlayerRecordItem>(columns: 1, static values => new(values));

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.revengePlayer)]
    public RevengePlayerRecordData revengeRecordData { get; } = new();
}
