namespace Vela.Client;

/// <summary>How often the role was in a kind of vault today, and how often more than usual it may.</summary>
public readonly record struct SingleCoppyChallengeRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>A <see cref="SingleCoppyType"/>.</summary>
    public int coppyType => Values.GetInt32(column: 0, missing: 0);
    public int usedTimes => Values.GetInt32(column: 1, missing: 0);
    public int buyTimes => Values.GetInt32(column: 2, missing: 0);
}

/// <summary>What the role has found there.</summary>
public readonly record struct SingleCoppyDropRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>Of money its name, such as CapitalCopper.</summary>
    public string itemId => Values.GetString(column: 0, missing: "");
    public long num => Values.GetInt64(column: 1, missing: 0);
    public int color => Values.GetInt32(column: 2, missing: 0);
    public int star => Values.GetInt32(column: 3, missing: 0);
}

/// <summary>The vault in which the role is.</summary>
public readonly record struct SingleCoppyFightRecordItem(RecordItem Values) : IRecordItem
{
    public int type => Values.GetInt32(column: 0, missing: 0);
    public int id => Values.GetInt32(column: 1, missing: 0);
    /// <summary>In the seconds of <see cref="UtilTools.GetTotleSeconds"/>.</summary>
    public long beginTime => Values.GetInt64(column: 2, missing: 0);
    public int killNum => Values.GetInt32(column: 3, missing: 0);
}

/// <summary>How many of a kind it has beaten there.</summary>
public readonly record struct SingleCoppyKillRecordItem(RecordItem Values) : IRecordItem
{
    public string npcId => Values.GetString(column: 0, missing: "");
    public int killNum => Values.GetInt32(column: 1, missing: 0);
}

public sealed class SingleCoppyChallengeRecordData() : RecordData<int, SingleCoppyChallengeRecordItem>(columns: 3, static values => new(values))
{
    public SingleCoppyChallengeRecordItem? GetItem(int id) => Find(this, id);

    /// <summary>The row of a key; none where the server has written none.</summary>
    internal static TRow? Find<TKey, TRow>(RecordData<TKey, TRow> record, TKey key) where TKey : notnull where TRow : struct, IRecordItem =>
        record.GetData().TryGetValue(key, out var row) ? row : null;
}

public sealed class SingleCoppyDropRecordData() : RecordData<string, SingleCoppyDropRecordItem>(columns: 4, static values => new(values))
{
    public SingleCoppyDropRecordItem? GetItem(string itemId) => SingleCoppyChallengeRecordData.Find(this, itemId);
}

public sealed class SingleCoppyKillRecordData() : RecordData<string, SingleCoppyKillRecordItem>(columns: 2, static values => new(values))
{
    public SingleCoppyKillRecordItem? GetItem(string npcId) => SingleCoppyChallengeRecordData.Find(this, npcId);
}

public sealed class SingleCoppyFightRecordData : RecordData<int, SingleCoppyFightRecordItem>
{
    public SingleCoppyFightRecordData() : base(columns: 4, static values => new(values)) => RegistCallback((_, _, _) => SingleCoppyFightChangedCallBack.ExecuteCalls([]));

    /// <summary>A row has come, changed or gone.</summary>
    public UserDelegate SingleCoppyFightChangedCallBack { get; } = new();

    public SingleCoppyFightRecordItem? GetItem(int type) => SingleCoppyChallengeRecordData.Find(this, type);
}

public partial class CRoleObject // what the server notes down of its vaults
{
    [RoleTable(DataViewRecordNameDefine.SingleCoppyChallengeRecord)]
    public SingleCoppyChallengeRecordData singleCoppyChallengeRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.SingleCoppyDropRecord)]
    public SingleCoppyDropRecordData singleCoppyDropRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.SingleCoppyFightRecord)]
    public SingleCoppyFightRecordData singleCoppyFightRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.SingleCoppyKillRecord)]
    public SingleCoppyKillRecordData singleCoppyKillRecordData { get; } = new();
}
