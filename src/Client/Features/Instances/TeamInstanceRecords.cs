namespace Vela.Client;

/// <summary>How often the role went on adventures of a kind today, and how often more than usual it may.</summary>
public readonly record struct TeamInsChallengeRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>A <see cref="TeamInstanceType"/>.</summary>
    public int insType => Values.GetInt32(column: 0, missing: 0);
    public int insChallengeTime => Values.GetInt32(column: 1, missing: 0);
    /// <summary>More for gold, and by items.</summary>
    public int insBuyTime => Values.GetInt32(column: 2, missing: 0);
    public int itemBuyTime => Values.GetInt32(column: 3, missing: 0);
}

public sealed class TeamInsChallengeRecordData() : RecordData<int, TeamInsChallengeRecordItem>(columns: 4, static values => new(values))
{
    public UserDelegate TeamInsChallengeDelegate { get; } = new();

    public int GetTotalTimesByInsType(int type) => GetValue(type).insChallengeTime;
    public int GetBuyTimesByInsType(int type) => GetValue(type).insBuyTime;
    public int GetAllBuyTimesByInsType(int type) => GetValue(type).insBuyTime + GetValue(type).itemBuyTime;

    protected override void OnRowSet(int type) => TeamInsChallengeDelegate.ExecuteCalls([]);
}

/// <summary>What the role has got on the present adventure.</summary>
public readonly record struct TeamInsDropRecordItem(RecordItem Values) : IRecordItem
{
    public string itemID => Values.GetString(column: 0, missing: "");
    public long itemNum => Values.GetInt64(column: 1, missing: 0);
    public int itemColor => Values.GetInt32(column: 2, missing: 0);
    public int itemStar => Values.GetInt32(column: 3, missing: 0);
}

public sealed class TeamInsDropRecordData() : RecordData<string, TeamInsDropRecordItem>(columns: 4, static values => new(values))
{
    public UserDelegate TeamInsDropDelegate { get; } = new();

    protected override void OnRowSet(string item) => TeamInsDropDelegate.ExecuteCalls([]);
}

/// <summary>An adventure that the role has passed without a fault.</summary>
public sealed record TeamInsPerfectRecordItem(RecordItem Values) : IRecordItem
{
    public int insType => Values.GetInt32(column: 0, missing: 0);
    public int insID => Values.GetInt32(column: 1, missing: 0);
}

/// <summary>Each row is its own key: its cells may be written later.</summary>
public sealed class TeamInsPerfectRecordData() : RecordData<ValueList, TeamInsPerfectRecordItem>(columns: 2, static values => new(values))
{
    public UserDelegate TeamInsPerfectDelegate { get; } = new();

    public TeamInsPerfectRecordItem? GetItem(int insType, int id) => GetData().Values.FirstOrDefault(row => row.insType == insType && row.insID == id);

    public override ValueList GetKey(GameTable table, int nRow) => table.GetRow(nRow)!;

    protected override void OnChanged() => TeamInsPerfectDelegate.ExecuteCalls([]);
}
