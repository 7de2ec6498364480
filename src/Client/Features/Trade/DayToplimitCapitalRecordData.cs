namespace Vela.Client;

/// <summary>How much of a currency counts towards the most that a day brings.</summary>
public sealed class DayToplimitCapitalRecordItem(RecordItem values) : IRecordItem
{
    public RecordItem Values => values;

    public string capitalName => values.GetString(0, "");
    /// <summary>A <see cref="MoneyRecordData.CapitalType"/>.</summary>
    public int capitalType => values.GetInt32(1, 0);
    public long capitalCount => values.GetInt64(2, 0);
}

public sealed class DayToplimitCapitalRecordData() : RecordData<int, DayToplimitCapitalRecordItem>(columns: 3, static values => new(values), keyColumn: 1)
{
    public long GetValueByType(int type) => GetValue(type)?.capitalCount ?? 0;
}

public partial class CRoleObject
{
    public DayToplimitCapitalRecordData dayToplimitCapitalRecordData { get; } = new();
}
