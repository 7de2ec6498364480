namespace Vela.Client;

public readonly record struct ActivityFuncRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>A <see cref="CRoleObject.AFMFunction"/>.</summary>
    public int type => Values.GetInt32(column: 0, missing: 0);
}

/// <summary>The functions that the server has opened to the role.</summary>
public sealed class ActivityFuncRecordData() : RecordData<int, ActivityFuncRecordItem>(columns: 1, values => new(values))
{
    /// <summary>Gets the row that came or changed, and nothing for one that went, or that is yet to come.</summary>
    public UserDelegate ActivityFuncDelegate { get; } = new();

    public bool CheckFuncOpen(int type) => HasKey(type);

    /// <summary>None at all without rows.</summary>
    public List<ActivityFuncRecordItem>? GetItemList() => GetData().Count == 0 ? null : [.. GetData().Values];

    public override void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        base.OnRecordRemovRow(obj, table, nRow);
        ActivityFuncDelegate.ExecuteCalls([null]);
    }

    protected override void OnCleared() => ActivityFuncDelegate.ExecuteCalls([null]);

    protected override void OnRowSet(int type) => ActivityFuncDelegate.ExecuteCalls([HasKey(type) ? GetValue(type) : null]);
}
