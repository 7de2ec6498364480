namespace Vela.Client;

/// <summary>How many of a good the role has bought and sold today.</summary>
public readonly record struct CommerceRecordItem(RecordItem Values) : IRecordItem
{
    public string itemId => Values.GetString(column: 0, missing: "");
    public int buyCount => Values.GetInt32(column: 1, missing: 0);
    public int sellCount => Values.GetInt32(column: 2, missing: 0);
}

public sealed class CommerceRecordData() : RecordData<string, CommerceRecordItem>(columns: 3, values => new(values), missingKey: "")
{
    /// <summary>Gets the row that came or changed.</summary>
    public UserDelegate CommerceChangedCallBack { get; } = new();

    protected override void OnRowSet(string key)
    {
        if (HasKey(key))
            CommerceChangedCallBack.ExecuteCalls([GetValue(key)]);
    }
}
