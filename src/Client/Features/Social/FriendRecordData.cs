/*
 * Turns rows of the server's tables about other players into FriendRecordItem objects and keeps
 * them up to date. LoadRowData fills a new item cell by cell through ReadItemData, and
 * OnRecordValueChanged sends a single changed cell through the same method. Derived records
 * override ReadItemData, because their tables order the columns differently. The items are keyed
 * by id, so lookups by name go through the values.
 */
namespace Vela.Client;

/// <summary>A record of other players, such as those whom the server proposes. Its items are copies of the server's rows.</summary>
public class FriendBaseRecordData(int columns = 10) : RecordData<string, FriendRecordItem>(columns, static values => new() { Values = values })
{
    // The column whose change raises OnlineChange, in derived records too. For enemies it holds
    // online itself. For friends it holds lastTime, while online is column 7, so a listener may be
    // called before online has its new value; FriendOnlineChange waits with WhenAllIsTold for that
    // reason.
    const int ComesOrGoes = 8;

    /// <summary>The last column that most of these records share.</summary>
    private protected const int Guild = 6;

    /// <summary>Somebody came or has gone: gets the <see cref="FriendRecordItem"/>.</summary>
    public UserDelegate OnlineChange { get; } = new();

    /// <summary>Copies a cell. One that can't be read leaves the item as it is, and is answered by false.</summary>
    public virtual bool ReadItemData(FriendRecordItem item, GameTable table, int row, int col) => col switch
    {
        0 => table.GetString(row, col, ref item.id),
        1 => table.GetWideStr(row, col, ref item.name),
        2 => table.GetInt(row, col, ref item.level),
        3 => ReadJob(item, table, row, col),
        4 => table.GetInt(row, col, ref item.sex),
        5 => table.GetInt(row, col, ref item.power),
        6 => table.GetWideStr(row, col, ref item.guildname),
        7 => table.GetInt(row, col, ref item.vipLevel),
        8 => table.GetString(row, col, ref item.headIcon),
        _ => false,
    };

    /// <summary>The job without the rebirths.</summary>
    private protected static bool ReadJob(FriendRecordItem item, GameTable table, int row, int col)
    {
        // The last decimal digit is the job: 23 becomes 3, and so does 3.
        const int perRebirth = 10;
        if (!table.GetInt(row, col, ref item.job))
            return false;
        item.job %= perRebirth;
        return true;
    }

    // Cells that can't be read keep the defaults of a new item, and the row is accepted all the
    // same, since the answers of ReadItemData aren't looked at.
    protected override bool LoadRowData(out FriendRecordItem item, GameTable table, int nRow)
    {
        item = new() { Values = new(table.GetRow(nRow)) };
        // The smaller of the two counts, so that a table with fewer columns isn't read past its
        // end and surplus ones are left alone.
        for (var column = 0; column < Math.Min(GetCols(), table.GetColCount()); column++)
            ReadItemData(item, table, nRow, column);
        return true;
    }

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        // A row without an item gives null; then the base handling still runs, but nothing is
        // copied and OnlineChange stays quiet.
        var player = GetValue(GetKey(table, nRow));
        if (player is not null)
            ReadItemData(player, table, nRow, nCol);
        // Comes after the copy, so whatever the base handling calls finds the new value in the
        // item. OnlineChange follows last.
        base.OnRecordValueChanged(obj, table, nRow, nCol);
        if (nCol == ComesOrGoes && player is not null)
            OnlineChange.ExecuteCalls([player]);
    }
}

/// <summary>The role's friends.</summary>
public sealed class FriendRecordData() : FriendBaseRecordData(columns: 25)
{
    /// <summary>
    /// Columns 0 to 6 are as in the base; from 7 on the meaning differs, as 7 is online here but
    /// vipLevel there. Column 9 isn't copied and gives false. A new column needs its number here
    /// and must lie below the count given to the constructor.
    /// </summary>
    public override bool ReadItemData(FriendRecordItem item, GameTable table, int row, int col) => col switch
    {
        <= Guild => base.ReadItemData(item, table, row, col),
        7 => table.GetInt(row, col, ref item.online),
        8 => table.GetInt64(row, col, ref item.lastTime),
        10 => table.GetInt(row, col, ref item.intimacyExp),
        11 => table.GetInt(row, col, ref item.sumFlower),
        12 => table.GetInt(row, col, ref item.sumCharm),
        13 => table.GetInt(row, col, ref item.sendFlower),
        14 => table.GetInt(row, col, ref item.receiveFlower),
        15 => table.GetInt(row, col, ref item.teamID),
        16 => table.GetInt(row, col, ref item.relation),
        17 => table.GetWideStr(row, col, ref item.appellation),
        18 => table.GetInt64(row, col, ref item.sowrnAisTime),
        19 => table.GetInt(row, col, ref item.vipLevel),
        20 => table.GetInt(row, col, ref item.dailyIntimacy),
        21 => table.GetWideStr(row, col, ref item.sign),
        22 => table.GetInt(row, col, ref item.dailyReceveFlower),
        23 => table.GetString(row, col, ref item.headIcon),
        24 => table.GetString(row, col, ref item.guildUid),
        _ => false,
    };

    /// <summary>
    /// The list is new at each call, but its items are the record's own objects, so they go on
    /// changing with the server's rows.
    /// </summary>
    public List<FriendRecordItem> GetAllFriendList() => [.. GetData().Values];

    /// <summary>By name.</summary>
    public Dictionary<string, FriendRecordItem> GetAllFriendDic()
    {
        // Built anew at each call, so a loop should fetch it once beforehand, as
        // OnMsgSearchPlayers does. If two friends bear one name, the later one stays.
        var byName = new Dictionary<string, FriendRecordItem>();
        foreach (var friend in GetData().Values)
            byName[friend.name] = friend;
        return byName;
    }

    public List<FriendRecordItem> GetOnlineFriendList() => [.. GetData().Values.Where(static friend => friend.online == 1)];

    /// <summary>Those who are there and close enough to marry.</summary>
    public List<FriendRecordItem> GetEnableMarriedList()
    {
        // Read once, not for each friend. The limit itself is enough: with 500 needed, 500 passes
        // and 499 doesn't.
        var needed = GameConfigManager.GetIntVal("MarriedNeed");
        return [.. GetData().Values.Where(friend => friend is { relation: (int)FriendRelation.FRIEND_RELATION_DOUBLE, online: 1 } && friend.intimacyExp >= needed)];
    }

    public bool CheckIsSworn(int sex, string name) => GetData().Values.Any(friend => friend.relation == (int)FriendRelation.FRIEND_RELATION_SWORN && friend.sex == sex && friend.name == name);
    public bool CheckIsMarried(int sex, string name) => GetData().Values.Any(friend => friend.relation == (int)FriendRelation.FRIEND_RELATION_SWORN && friend.sex != sex && friend.name == name);

    /// <summary>
    /// The record's keys are ids, so a name takes a search through the values. It ends at the first
    /// match and builds no dictionary; null means that nobody has the name.
    /// </summary>
    public FriendRecordItem? TryGetMyFriend(string name)
    {
        foreach (var friend in GetData().Values) // asked for each line of a list
            if (friend.name == name)
                return friend;
        return null;
    }
}

/// <summary>Players who are near.</summary>
public sealed class FriendNearRecordData() : FriendBaseRecordData(columns: 12)
{
    /// <summary>
    /// After the shared columns this table has teamID at 7 and vipLevel at 8, and it brings no
    /// online, so that field keeps its default in these items.
    /// </summary>
    public override bool ReadItemData(FriendRecordItem item, GameTable table, int row, int col) => col switch
    {
        <= Guild => base.ReadItemData(item, table, row, col),
        7 => table.GetInt(row, col, ref item.teamID),
        8 => table.GetInt(row, col, ref item.vipLevel),
        9 => table.GetString(row, col, ref item.headIcon),
        10 => table.GetString(row, col, ref item.guildUid),
        _ => false,
    };
}

/// <summary>Players whom this one doesn't want to hear.</summary>
public sealed class BlackListRecordData() : FriendBaseRecordData(columns: 7)
{
    /// <summary>
    /// This table has no level, so the job moves up to column 2 and the later ones shift with it.
    /// Only 0 and 1 may go to the base, which would store the job as a level. ReadJob still takes
    /// off the rebirths.
    /// </summary>
    public override bool ReadItemData(FriendRecordItem item, GameTable table, int row, int col) => col switch
    {
        0 or 1 => base.ReadItemData(item, table, row, col),
        2 => ReadJob(item, table, row, col),
        3 => table.GetInt(row, col, ref item.sex),
        4 => table.GetInt(row, col, ref item.vipLevel),
        5 => table.GetWideStr(row, col, ref item.guildname),
        _ => false,
    };

    public List<FriendRecordItem> GetBlackList() => [.. GetData().Values];
    public FriendRecordItem? TryGetMyBlack(string name) => GetData().Values.FirstOrDefault(player => player.name == name);
}
