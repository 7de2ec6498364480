/*
 * Gives names and types to the columns of player records. The sworn and nearby items read a column
 * out of the row's values at each access and hold nothing else. The friend lists work the other
 * way: they copy the columns into the fields of an item when its row is loaded, and copy a single
 * column again when it changes. Both of these paths go through ReadItemData, which a list
 * overrides when it has a column of its own to add.
 */
namespace Vela.Client;

/// <summary>Players who asked the role to be sworn friends.</summary>
public sealed class SwornRecordData() : RecordData<string, SwornRecordItem>(columns: 1, values => new(values));

public readonly record struct SwornRecordItem(RecordItem Values) : IRecordItem
{
    public string name => Values.GetWideStr(column: 0, missing: "");
}

/// <summary>Players near by who might suit the role.</summary>
public sealed class NearbyRecomRecordData() : RecordData<string, NearbyRecomRecordItem>(columns: 10, values => new(values));

public readonly record struct NearbyRecomRecordItem(RecordItem Values) : IRecordItem
{
    public string UID => Values.GetString(column: 0, missing: "");
    public string PlayerName => Values.GetWideStr(column: 1, missing: "");
    public int Level => Values.GetInt32(column: 2, missing: 0);
    public int Nation => Values.GetInt32(column: 3, missing: 0);
    public int Job => Values.GetInt32(column: 4, missing: 0);
    public int Sex => Values.GetInt32(column: 5, missing: 0);
    public int Power => Values.GetInt32(column: 6, missing: 0);
    public string GuildName => Values.GetWideStr(column: 7, missing: "");
    public int TeamID => Values.GetInt32(column: 8, missing: 0);
    public int VipLevel => Values.GetInt32(column: 9, missing: 0);
}

/// <summary>A record of players with their jobs as they are sent. It says when anything changed.</summary>
public abstract class FriendListRecordData(int columns) : RecordData<string, FriendRecordItem>(columns, static values => new() { Values = values })
{
    private protected UserDelegate Changed { get; } = new();

    // Writes one column into its field of the item. Columns from 7 on have no field here and give
    // false; both callers ignore the result, so such columns are simply passed over.
    private protected virtual bool ReadItemData(FriendRecordItem item, GameTable table, int row, int col) => col switch
    {
        0 => table.GetString(row, col, ref item.id),
        1 => table.GetWideStr(row, col, ref item.name),
        2 => table.GetInt(row, col, ref item.level),
        3 => table.GetInt(row, col, ref item.job),
        4 => table.GetInt(row, col, ref item.sex),
        5 => table.GetInt(row, col, ref item.power),
        6 => table.GetWideStr(row, col, ref item.guildname),
        _ => false,
    };

    protected override bool LoadRowData(out FriendRecordItem item, GameTable table, int nRow)
    {
        item = new() { Values = new(table.GetRow(nRow)) };
        // Stops at the smaller width: if 10 columns are expected and the table has 8, only 0 to 7
        // are read and the other fields keep their defaults.
        for (var column = 0; column < Math.Min(GetCols(), table.GetColCount()); column++)
            ReadItemData(item, table, nRow, column);
        return true;
    }

    protected override void OnChanged() => Changed.ExecuteCalls([]);

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        // A row whose key has no item yet is left alone, and the base isn't told of it either.
        if (GetValue(GetKey(table, nRow)) is not { } player)
            return;
        // Comes before the base call, so whatever runs from there finds the new value in the item.
        ReadItemData(player, table, nRow, nCol);
        base.OnRecordValueChanged(obj, table, nRow, nCol);
    }
}

/// <summary>Those with whom the role had to do last.</summary>
public sealed class FriendRecentRecordData() : FriendListRecordData(columns: 9)
{
    public UserDelegate FriendRecentRecordChange => Changed;
    /// <summary>
    /// A new list, so callers may sort or shorten it without touching the record.
    /// </summary>
    public List<FriendRecordItem> GetAllFriendList() => [.. GetData().Values];
}

/// <summary>Those who want to be friends.</summary>
public sealed class FriendApplyRecordData() : FriendListRecordData(columns: 10)
{
    public UserDelegate FriendApplyRecordChange => Changed;

    /// <summary>
    /// Only this list keeps column 8; the recent list is wide enough to have one too, but passes
    /// over it.
    /// </summary>
    private protected override bool ReadItemData(FriendRecordItem item, GameTable table, int row, int col) =>
        col == 8 ? table.GetInt(row, col, ref item.vipLevel) : base.ReadItemData(item, table, row, col);
}
