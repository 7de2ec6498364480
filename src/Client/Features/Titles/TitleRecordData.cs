namespace Vela.Client;

/// <summary>The titles that the role holds.</summary>
public sealed class TitleRecordData() : RecordData<int, TitleRecordItem>(columns: 4, values => new(values))
{
    public TitleRecordItem? GetItem(int id) => GetValue(id);
}

public sealed record TitleRecordItem(RecordItem Values) : IRecordItem
{
    public int uid => Values.GetInt32(column: 0, missing: 0);
    public int stateTitle => Values.GetInt32(column: 1, missing: 0);
    /// <summary>When it ends, in seconds of the server's clock; 0 for never.</summary>
    public long timeTitle => Values.GetInt64(column: 2, missing: 0);
    public long timeGetTitle => Values.GetInt64(column: 3, missing: 0);
}
