/*
 * Holds the requests as rows of ten columns under a string key, and tells listeners when rows
 * come, go or are cleared. The table's events arrive in the overrides, which let the base handle a
 * row before they run the delegates. Item properties read their column from the wrapped values on
 * access, and fall back to 0 or an empty text when it is missing.
 */
namespace Vela.Client;

/// <summary>Somebody who asks the role something about teams, as the server keeps it.</summary>
public readonly record struct TeamRequestRecordItem(RecordItem Values) : IRecordItem
{
    public int index => Values.GetInt32(column: 0, missing: 0);
    public string name => Values.GetWideStr(column: 1, missing: "");
    public int type => Values.GetInt32(column: 2, missing: 0);
    public int time => Values.GetInt32(column: 3, missing: 0);
    public int state => Values.GetInt32(column: 4, missing: 0);
    public int job => Values.GetInt32(column: 5, missing: 0);
    public int power => Values.GetInt32(column: 6, missing: 0);
    public int sex => Values.GetInt32(column: 7, missing: 0);
    public int level => Values.GetInt32(column: 8, missing: 0);
    public int nation => Values.GetInt32(column: 9, missing: 0);
}

/// <summary>
/// The column count matches the item's properties, which read columns 0 to 9; a new property needs
/// both changed together.
/// </summary>
public sealed class TeamRequestRecordData() : RecordData<string, TeamRequestRecordItem>(columns: 10, static values => new(values))
{
    /// <summary>Gets the row that came, and nothing for one that went.</summary>
    public UserDelegate RequestChangeCallBack { get; } = new();
    /// <summary>
    /// Runs with empty arguments on a removal and on clearing, so a listener doesn't learn which
    /// row went.
    /// </summary>
    public UserDelegate RequestRemoveCallBack { get; } = new();

    public void RegistRemoveCallBack(UserDelegate.OnCallBack? callback) => RequestRemoveCallBack.AppendCalls(callback);
    public void UnRegistRemoveCallBack(UserDelegate.OnCallBack? callback) => RequestRemoveCallBack.RemoveCalls(callback);
    public void UnRegistAddMemberCallBack(UserDelegate.OnCallBack? callback) => RequestChangeCallBack.RemoveCalls(callback);

    public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        base.OnRecordNewRow(obj, table, nRow);
        // The pattern matches whatever the key is and just names it; HasKey is the real test. A
        // row whose key isn't held is not announced.
        if (GetKey(table, nRow) is var key && HasKey(key))
            RequestChangeCallBack.ExecuteCalls([GetValue(key)]);
    }

    public override void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        base.OnRecordRemovRow(obj, table, nRow);
        // Change listeners get three shapes of arguments: one item for a new row, null for a
        // removed one, and an empty list after clearing. They must check before they read an item.
        RequestChangeCallBack.ExecuteCalls(null);
        RequestRemoveCallBack.ExecuteCalls([]);
    }

    protected override void OnCleared()
    {
        RequestChangeCallBack.ExecuteCalls([]);
        RequestRemoveCallBack.ExecuteCalls([]);
    }
}
