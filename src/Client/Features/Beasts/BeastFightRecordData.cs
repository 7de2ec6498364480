namespace Vela.Client;

/// <summary>The beasts that are out fighting, by their numbers.</summary>
public sealed class BeastFightRecordData() : RecordData<int, BeastFightRecordItem>(columns: 1, static values => new(values))
{
    public BeastFightRecordItem? GetItem(int id) => HasKey(id) ? GetValue(id) : null;
    public OrderedDictionary<int, BeastFightRecordItem> GetItems() => GetData();
}

public readonly record struct BeastFightRecordItem(RecordItem Values) : IRecordItem
{
    public int uid => Values.GetInt32(column: 0, missing: 0);
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.BeastFightRec)]
    public BeastFightRecordData beastFightRecordData { get; } = new();

    /// <summary>How many beasts can fight at once: some for nothing, others bought.</summary>
    public int BeastPlaces => beastExpendNum + GameConfigManager.GetIntVal("BeastFreeCarry");
}
