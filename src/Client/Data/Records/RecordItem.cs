namespace Vela.Client;

/// <summary>
/// A handle of one row of a record table. It shows what the row holds now, and the given default where there is no row
/// or cell. The table owns the row: once that was removed, a handle shows the defaults.
/// </summary>
public readonly record struct RecordItem
{
    readonly ValueList? _row;
    readonly int _use;

    public RecordItem(ValueList? row) => (_row, _use) = (row, row?.Use ?? 0);

    public ValueList? m_pValues => _row?.Use == _use ? _row : null;

    public bool IsValid() => m_pValues is not null;

    public bool GetBool(int column, bool missing) => m_pValues?.GetBool(column, missing) ?? missing;
    public int GetInt32(int column, int missing) => m_pValues?.GetInt32(column, missing) ?? missing;
    public long GetInt64(int column, long missing) => m_pValues?.GetInt64(column, missing) ?? missing;
    public float GetFloat(int column, float missing) => m_pValues?.GetFloat(column, missing) ?? missing;
    public double GetDouble(int column, double missing) => m_pValues?.GetDouble(column, missing) ?? missing;
    public string GetString(int column, string missing) => m_pValues?.GetString(column, missing) ?? missing;
    public string GetWideStr(int column, string missing) => m_pValues?.GetWideStr(column, missing) ?? missing;
    public ObjectID GetObject(int column, ObjectID missing) => m_pValues?.GetObject(column, missing) ?? missing;
}

/// <summary>A row of a record view: names for the cells of its <see cref="Values"/>.</summary>
public interface IRecordItem
{
    RecordItem Values { get; }
}
